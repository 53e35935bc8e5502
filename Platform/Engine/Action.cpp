/*
 * Changes nodes over time. The makers at the end return pooled actions; whoever runs one calls
 * start with the node, then step with the frame's time until done, then stop. IntervalAction turns
 * the elapsed time into a progress from 0 to 1 for update. The moves, fades, turns and tints are
 * Change objects, whose two functions first note the node's state and then set it for each
 * progress. Sequence and Ease wrap other actions and drive them in turn or along a curve.
 */
#include "Action.h"

#include "Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace engine {

namespace {

// A duration of n frames is over after n steps, whatever the steps' rounding adds up to.
constexpr double kTolerance = 1e-4;

template <class T> T* pooled(T* action)
{
    action->autorelease();
    return action;
}

class Sequence : public Action
{
public:
    explicit Sequence(std::initializer_list<Action*> steps) : m_steps(steps.begin(), steps.end()) {}

    void start(Node* target) override
    {
        Action::start(target);
        m_current = 0;
        if (!done())
            m_steps[0]->start(target);
    }

    // A call-back may stop the whole sequence.
    void step(float dt) override
    {
        // Time left over passes down the line: a 0.1 second delay stepped by 0.25 leaves 0.15,
        // which the next step gets in the same frame.
        m_surplus = dt;
        while (target() && !done()) {
            const Ref<Action> action = m_steps[m_current];
            action->step(m_surplus);
            // Stopping the sequence clears its target, so this check after the step keeps the next
            // one from being started.
            if (!target() || !action->done())
                return;
            m_surplus = action->surplus();
            action->stop();
            if (++m_current < m_steps.size())
                m_steps[m_current]->start(target());
        }
    }

    bool done() const override { return m_current >= m_steps.size(); }

    void stop() override
    {
        Action::stop();
        if (!done())
            m_steps[m_current]->stop();
    }

    float surplus() const override { return m_surplus; }

private:
    std::vector<Ref<Action>> m_steps;
    size_t m_current = 0;
    float m_surplus = 0;
};

class CallBack : public Action
{
public:
    explicit CallBack(std::function<void(Node*)> function) : m_function(std::move(function)) {}

    void start(Node* target) override
    {
        Action::start(target);
        m_done = false;
    }

    void step(float dt) override
    {
        m_surplus = dt;
        // Marked as done before the call, so a function that leads back into step doesn't run
        // twice.
        if (!std::exchange(m_done, true) && m_function)
            m_function(target());
    }

    bool done() const override { return m_done; }
    float surplus() const override { return m_surplus; }

private:
    std::function<void(Node*)> m_function;
    bool m_done = false;
    float m_surplus = 0;
};

// Reads where the node stands when it starts and gives the way from there, step by step.
class Change : public IntervalAction
{
public:
    using Step = std::function<void(Node&, float progress)>;
    using Begin = std::function<Step(const Node&)>;

    Change(float seconds, Begin begin) : IntervalAction(seconds), m_begin(std::move(begin)) {}

    void start(Node* target) override
    {
        IntervalAction::start(target);
        // Runs at every start, so a moveTo that comes second in a sequence sets out from where the
        // first step left the node.
        m_step = m_begin(*target);
    }

    void update(float progress) override { m_step(*target(), progress); }

private:
    Begin m_begin;
    Step m_step;
};

IntervalAction* change(float seconds, Change::Begin begin)
{
    return pooled(new Change(seconds, std::move(begin)));
}

// Bends the progress of an inner action, which is started and stopped but never stepped: its own
// clock stands still and only its update is called.
class Ease : public IntervalAction
{
public:
    Ease(IntervalAction* inner, float (*curve)(float))
        : IntervalAction(inner->duration()), m_inner(inner), m_curve(curve)
    {
    }

    void start(Node* target) override
    {
        IntervalAction::start(target);
        m_inner->start(target);
    }

    void update(float progress) override
    {
        // The curves miss their ends, 2^-10 instead of 0 and 1 - 2^-10 instead of 1, so both ends
        // bypass them.
        m_inner->update(progress <= 0 || progress >= 1 ? progress : m_curve(progress));
    }

    void stop() override
    {
        IntervalAction::stop();
        m_inner->stop();
    }

private:
    Ref<IntervalAction> m_inner;
    float (*m_curve)(float);
};

class Blink : public IntervalAction
{
public:
    Blink(float seconds, int times) : IntervalAction(seconds), m_times(times) {}

    void update(float progress) override
    {
        // Each round is dark first: with 2 times, progress 0.1 gives 0.2 and hides, 0.3 gives 0.6
        // and shows, 0.6 gives 0.2 and hides again.
        m_hidden = progress < 1 && std::fmod(progress * m_times, 1.0f) < 0.5f;
        target()->setVisible(!m_hidden);
    }

    // Stopped in its dark half, it must not leave the node hidden for good.
    void stop() override
    {
        // Comes before the base class's stop, which clears the target. A node that this action
        // hasn't hidden is left as it is.
        if (target() && std::exchange(m_hidden, false))
            target()->setVisible(true);
        IntervalAction::stop();
    }

private:
    int m_times;
    bool m_hidden = false;
};

// Exactly the end at progress 1.
float between(float from, float to, float progress)
{
    return progress >= 1 ? to : from + (to - from) * progress;
}

Point between(Point from, Point to, float progress)
{
    return {between(from.x, to.x, progress), between(from.y, to.y, progress)};
}

uint8_t between(uint8_t from, uint8_t to, float progress)
{
    return static_cast<uint8_t>(
        std::lround(between(static_cast<float>(from), static_cast<float>(to), progress)));
}

IntervalAction* fade(float seconds, uint8_t from, uint8_t to)
{
    return change(seconds, [=](const Node&) {
        return [=](Node& node, float progress) { node.setOpacity(between(from, to, progress)); };
    });
}

} // namespace

// ---- Intervals

void IntervalAction::start(Node* target)
{
    Action::start(target);
    m_elapsed = 0;
    m_done = false;
}

void IntervalAction::step(float dt)
{
    if (m_done)
        return;
    m_elapsed += dt;
    // With a duration of 0 the first step is done at once, so the division below is never reached.
    m_done = m_elapsed + kTolerance >= m_duration;
    update(m_done ? 1.0f : static_cast<float>(m_elapsed / m_duration));
}

float IntervalAction::surplus() const
{
    // The tolerance can end an action slightly early, at 0.99995 of 1 second; that must not become
    // negative time for the next one.
    return static_cast<float>(std::max(0.0, m_elapsed - m_duration));
}

// ---- Makers

Action* sequence(std::initializer_list<Action*> steps)
{
    return pooled(new Sequence(steps));
}

Action* delay(float seconds)
{
    return change(seconds, [](const Node&) { return [](Node&, float) {}; });
}

Action* callBack(std::function<void(Node*)> function)
{
    return pooled(new CallBack(std::move(function)));
}

IntervalAction* moveTo(float seconds, Point position)
{
    return change(seconds, [=](const Node& start) {
        // The start is taken once and every frame is worked out from it, so rounding doesn't pile
        // up.
        return [=, from = start.place()](Node& node, float progress) {
            node.setPlace(between(from, position, progress));
        };
    });
}

IntervalAction* jumpTo(float seconds, Point position, float height, int hops)
{
    return change(seconds, [=](const Node& start) {
        return [=, from = start.place()](Node& node, float progress) {
            Point place = between(from, position, progress);
            const float hop = progress >= 1 ? 0 : std::fmod(progress * hops, 1.0f);
            // A parabola for each hop: with 2 hops and height 20, progress 0.25 is halfway through
            // the first, 4 * 0.5 * 0.5 is 1 and the node is 20 up.
            place.y += height * 4 * hop * (1 - hop);
            node.setPlace(place);
        };
    });
}

IntervalAction* bezierTo(float seconds, Point end, Point control1, Point control2)
{
    return change(seconds, [=](const Node& start) {
        return [=, from = start.place()](Node& node, float t) {
            const float s = 1 - t;
            node.setPlace(from * (s * s * s) + control1 * (3 * s * s * t) +
                          control2 * (3 * s * t * t) + end * (t * t * t));
        };
    });
}

IntervalAction* fadeIn(float seconds)
{
    return fade(seconds, 0, 255);
}

IntervalAction* fadeOut(float seconds)
{
    return fade(seconds, 255, 0);
}

IntervalAction* scaleTo(float seconds, float x, float y)
{
    return change(seconds, [=](const Node& start) {
        return [=, from = Point{start.scaleX(), start.scaleY()}](Node& node, float progress) {
            node.setScaleX(between(from.x, x, progress));
            node.setScaleY(between(from.y, y, progress));
        };
    });
}

IntervalAction* rotateTo(float seconds, float degrees)
{
    return change(seconds, [=](const Node& start) {
        // remainder gives -180 to 180: from 350 to 10 degrees it is 20, not -340. The turn passes
        // 360, and the last step sets the plain 10.
        const float way = std::remainder(degrees - start.rotation(), 360.0f);
        return [=, from = start.rotation()](Node& node, float progress) {
            node.setRotation(progress >= 1 ? degrees : from + way * progress);
        };
    });
}

IntervalAction* tintTo(float seconds, Colour colour)
{
    return change(seconds, [=](const Node& start) {
        return [=, from = start.colour()](Node& node, float progress) {
            node.setColour({between(from.red, colour.red, progress),
                            between(from.green, colour.green, progress),
                            between(from.blue, colour.blue, progress)});
        };
    });
}

IntervalAction* blink(float seconds, int times)
{
    return pooled(new Blink(seconds, times));
}

IntervalAction* easeIn(IntervalAction* inner)
{
    // Halfway through the time this has covered 1/32 of the way, easeOut 31/32.
    return pooled(new Ease(inner, [](float t) { return std::exp2(10 * (t - 1)); }));
}

IntervalAction* easeOut(IntervalAction* inner)
{
    return pooled(new Ease(inner, [](float t) { return 1 - std::exp2(-10 * t); }));
}

} // namespace engine
