/*
 * Runs a delay as an action on the host's sprite and keeps its outcome as a state to poll.
 */
#include "TickTimer.h"

#include "GUI.h"

BOOL CTickTimer::SetTimer(FLOAT seconds)
{
    CBaseSprite* sprite = m_lpHost ? m_lpHost->GetSprite() : nullptr;
    if (!sprite)
        return FALSE;
    m_state = State::Running;
    m_fTickLen = seconds;
    // Holds the timer weakly: once it is destroyed, lock gives null and the delay ends without
    // effect.
    const auto finish = [timer = std::weak_ptr(m_lpSelf)](engine::Node*) {
        if (const auto alive = timer.lock())
            alive->Finish();
    };
    m_lpAction =
        sprite->runAction(engine::sequence({engine::delay(seconds), engine::callBack(finish)}));
    return TRUE;
}

BOOL CTickTimer::StartTickCount(LONG ms)
{
    // Dividing by 1000.0 keeps fractions: 1500 ms become 1.5 s, not 1.
    return SetTimer(static_cast<FLOAT>(ms / 1000.0));
}

void CTickTimer::StopTickCount()
{
    CBaseSprite* sprite = m_lpHost ? m_lpHost->GetSprite() : nullptr;
    if (!sprite)
        return;
    m_state = State::Idle;
    sprite->stopAction(m_lpAction.get());
    m_lpAction = {};
}

void CTickTimer::Finish()
{
    m_state = State::TimeUp;
    m_lpAction = {};
}
