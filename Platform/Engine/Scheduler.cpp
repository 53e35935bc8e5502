/*
 * Steps the actions and per-frame updates of nodes from two lists that their own call-backs may
 * change. While a list is walked, an ended entry only loses its node and newcomers are held back;
 * the blanks are erased after the walk. The lists hold plain node pointers, so a node has to be
 * taken out before it dies.
 */
#include "Scheduler.h"

#include <algorithm>
#include <utility>

namespace engine {

// Never destroyed: nodes may still die while the program ends.
Scheduler& Scheduler::instance()
{
    static Scheduler& scheduler = *new Scheduler;
    return scheduler;
}

void Scheduler::run(Node* node, Action* action)
{
    if (action->target())
        stop(action);
    m_actions.push_back({node, action});
    action->start(node);
}

void Scheduler::stop(Action* action)
{
    endWhere([action](const Running& entry) { return entry.action.get() == action; });
}

void Scheduler::stopAll(Node* node)
{
    endWhere([node](const Running& entry) { return entry.node == node; });
}

// Destroying an action may destroy nodes, and these stop their own actions in here. So the list is
// put in order first.
template <class Condition> void Scheduler::endWhere(Condition condition)
{
    // Holds the last references until the return, so no action is destroyed while the list is
    // being changed.
    std::vector<Ref<Action>> ended;
    for (Running& entry : m_actions) {
        if (entry.node && condition(entry)) {
            entry.node = nullptr;
            ended.push_back(std::exchange(entry.action, {}));
        }
    }
    if (!m_stepping)
        std::erase_if(m_actions, [](const Running& entry) { return !entry.node; });
    for (const Ref<Action>& action : ended)
        action->stop();
}

void Scheduler::stepActions(float dt)
{
    if (m_stepping)
        return;
    m_stepping = true;
    // step may append to m_actions, so the walk uses indexes, and the fixed count leaves new
    // actions to the next frame.
    const size_t count = m_actions.size();
    for (size_t i = 0; i < count; ++i) {
        const Ref<Node> node = m_actions[i].node;
        if (!node || !node->running())
            continue;
        const Ref<Action> action = m_actions[i].action;
        action->step(dt);
        // The node is null here if step has stopped this very action.
        if (m_actions[i].node && action->done())
            stop(action.get());
    }
    m_stepping = false;
    std::erase_if(m_actions, [](const Running& entry) { return !entry.node; });
}

void Scheduler::schedule(Node* node, int priority)
{
    unschedule(node);
    if (m_updating) {
        m_newUpdates.push_back({node, priority});
        return;
    }
    // Behind entries of equal priority: a 0 added to 0, 0, 5 lands at index 2.
    const auto place = std::ranges::upper_bound(m_updates, priority, {}, &Scheduled::priority);
    m_updates.insert(place, {node, priority});
}

void Scheduler::unschedule(Node* node)
{
    const auto isNode = [node](const Scheduled& entry) { return entry.node == node; };
    std::erase_if(m_newUpdates, isNode);
    if (!m_updating) {
        std::erase_if(m_updates, isNode);
        return;
    }
    const auto entry = std::ranges::find_if(m_updates, isNode);
    if (entry != m_updates.end())
        entry->node = nullptr;
}

void Scheduler::update(float dt)
{
    if (m_updating)
        return;
    m_updating = true;
    for (size_t i = 0; i < m_updates.size(); ++i) {
        if (m_updates[i].node && m_updates[i].node->running()) {
            const Ref<Node> node = m_updates[i].node;
            node->update(dt);
        }
    }
    m_updating = false;
    std::erase_if(m_updates, [](const Scheduled& entry) { return !entry.node; });
    // schedule erases from m_newUpdates, so the walk needs a list that was moved out. m_updating
    // must be false by now, or the nodes would be queued again.
    for (const Scheduled& entry : std::exchange(m_newUpdates, {}))
        schedule(entry.node, entry.priority);
}

} // namespace engine
