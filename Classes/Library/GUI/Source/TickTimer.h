#pragma once

#include "GuiTypes.h"

#include "Action.h"

#include <memory>

class GUI;

// A one-shot timer that a node keeps as a member and polls in its OnUpdate. It runs as an action
// on the node's sprite, so it stands still while the node is outside the running scene.
class CTickTimer
{
public:
    CTickTimer() = default;
    explicit CTickTimer(GUI* host) : m_lpHost(host) {}
    CTickTimer(const CTickTimer&) = delete;
    CTickTimer& operator=(const CTickTimer&) = delete;
    virtual ~CTickTimer() = default;

    void Init(GUI* host) { m_lpHost = host; }
    // Stop a running delay first, or it still calls Finish. FALSE when the host has no sprite.
    BOOL SetTimer(FLOAT seconds);
    BOOL StartTickCount(LONG ms);
    void StopTickCount();
    void Finish();

    BOOL IsRunning() const { return m_state == State::Running; }
    // True from the end of the time until the next start or stop.
    BOOL IsTimeUp() const { return m_state == State::TimeUp; }
    FLOAT GetTickLen() const { return m_fTickLen; }

private:
    enum class State { Idle, Running, TimeUp };
    State m_state = State::Idle;
    FLOAT m_fTickLen = 0; // seconds
    GUI* m_lpHost = nullptr;
    engine::Ref<engine::Action> m_lpAction;
    // A delay may outlive the timer. Owns nothing.
    std::shared_ptr<CTickTimer> m_lpSelf{this, [](CTickTimer*) {}};
};
