#pragma once

#include "Geometry.h"
#include "Object.h"

#include <functional>
#include <initializer_list>

namespace engine {

class Node;

// Something that changes a node over time. Every make function gives a pooled object.
class Action : public Object
{
public:
    virtual void start(Node* target) { m_target = target; }
    virtual void step(float dt) = 0;
    virtual bool done() const = 0;
    virtual void stop() { m_target = nullptr; }
    // Null once the action has ended or was stopped.
    Node* target() const { return m_target; }
    // How much of the last step was left when the action ended. The next action of a sequence gets
    // it.
    virtual float surplus() const { return 0; }

private:
    Node* m_target = nullptr;
};

// An action with a duration in seconds. update gets 0 to 1; its last call gets exactly 1, also
// for a duration of 0.
class IntervalAction : public Action
{
public:
    explicit IntervalAction(float duration) : m_duration(duration) {}

    float duration() const { return m_duration; }
    void start(Node* target) override;
    void step(float dt) override;
    bool done() const override { return m_done; }
    virtual void update(float progress) = 0;
    float surplus() const override;

private:
    float m_duration;
    double m_elapsed = 0;
    bool m_done = false;
};

// One after the other; steps of no duration run in the same frame.
Action* sequence(std::initializer_list<Action*> steps);
Action* delay(float seconds);
// Runs once. It may remove or destroy the node.
Action* callBack(std::function<void(Node*)> function);

IntervalAction* moveTo(float seconds, Point position);
IntervalAction* jumpTo(float seconds, Point position, float height, int hops);
// All three points are absolute in the parent's space.
IntervalAction* bezierTo(float seconds, Point end, Point control1, Point control2);
// From 0 to 255 and back, whatever the opacity was.
IntervalAction* fadeIn(float seconds);
IntervalAction* fadeOut(float seconds);
IntervalAction* scaleTo(float seconds, float x, float y);
// The shorter way round.
IntervalAction* rotateTo(float seconds, float degrees);
IntervalAction* tintTo(float seconds, Colour colour);
// Switches the visible flag; visible at the end.
IntervalAction* blink(float seconds, int times);
// Exponential: start slow, end slow. Both end exactly where the inner action ends.
IntervalAction* easeIn(IntervalAction* inner);
IntervalAction* easeOut(IntervalAction* inner);

} // namespace engine
