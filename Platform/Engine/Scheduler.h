#pragma once

#include "Action.h"
#include "Node.h"

#include <vector>

namespace engine {

// The actions and scheduled updates of all nodes. Nodes leave it by themselves when they die.
class Scheduler
{
public:
    static Scheduler& instance();

    void run(Node* node, Action* action);
    void stop(Action* action);
    void stopAll(Node* node);
    void schedule(Node* node, int priority);
    void unschedule(Node* node);

    // Both skip nodes outside the running scene. Actions that a call-back adds start in the next
    // frame; those that it stops don't run any more.
    void stepActions(float dt);
    void update(float dt);

private:
    struct Running
    {
        Node* node; // null: stopped, to be taken off after the walk
        Ref<Action> action;
    };
    struct Scheduled
    {
        Node* node;
        int priority;
    };

    template <class Condition> void endWhere(Condition condition);

    std::vector<Running> m_actions;
    std::vector<Scheduled> m_updates; // ascending by priority
    std::vector<Scheduled> m_newUpdates;
    bool m_stepping = false;
    bool m_updating = false;
};

} // namespace engine
