/*
 * Keeps a tree of counted nodes, turns each node's place into transforms, draws the tree and tells
 * it about entering and leaving the running scene. A parent owns one reference to each child, and
 * the child points back without owning. The running flags decide which notices a child still
 * needs, and walks go over a held copy of the child list, so that call-backs may change the tree.
 * Actions and updates are passed on to the Scheduler.
 */
#include "Node.h"

#include "Gl.h"
#include "Log.h"
#include "Scheduler.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

Node::~Node()
{
    stopAllActions();
    unscheduleUpdate();
    // detach takes the child out of the list before it calls anything, so the loop comes to an
    // end. Children held elsewhere live on with their actions and updates.
    while (!m_children.empty())
        detach(m_children.back(), false);
}

// ---- Tree

void Node::addChild(Node* child, int order)
{
    if (!child || child == this || child->m_parent) {
        log("a node without a place can be added, and no other");
        return;
    }
    const Ref<Node> hold(child); // what it does on entering may remove it again
    child->retain();
    child->m_parent = this;
    child->m_order = order;
    // upper_bound puts the child behind those of equal order: with orders 0, 0 and 1, a new 0 goes
    // in third.
    m_children.insert(std::ranges::upper_bound(m_children, order, {}, &Node::m_order), child);
    if (m_running)
        child->onEnter();
    // Asks m_running again, because the child's onEnter may have taken it out of the tree.
    if (m_transitionFinished && child->m_running)
        child->onEnterTransitionDidFinish();
}

void Node::removeChild(Node* child, bool cleanUp)
{
    if (child && child->m_parent == this)
        detach(child, cleanUp);
}

void Node::removeFromParent(bool cleanUp)
{
    if (m_parent)
        m_parent->detach(this, cleanUp);
}

void Node::removeAllChildren(bool cleanUp)
{
    walkChildren([=, this](Node& child) { detach(&child, cleanUp); });
}

void Node::detach(Node* child, bool cleanUp)
{
    const Ref<Node> hold = Ref<Node>::adopt(child); // the reference that the list had
    std::erase(m_children, child);
    // Out of the list and without a parent before onExit runs, so whatever that calls finds the
    // tree already changed and cannot detach the child twice.
    child->m_parent = nullptr;
    if (child->m_running)
        child->onExit();
    if (cleanUp)
        child->cleanUp();
}

void Node::reorderChild(Node* child, int order)
{
    if (!child || child->m_parent != this || child->m_order == order)
        return;
    std::erase(m_children, child);
    child->m_order = order;
    m_children.insert(std::ranges::upper_bound(m_children, order, {}, &Node::m_order), child);
}

void Node::cleanUp()
{
    stopAllActions();
    unscheduleUpdate();
    walkChildren([](Node& child) { child.cleanUp(); });
}

// What a walk calls may change the children: it goes over those that were there when it began
// and leaves out the ones that have gone.
template <class Step> void Node::walkChildren(Step step)
{
    const std::vector<Ref<Node>> children(m_children.begin(), m_children.end());
    for (const Ref<Node>& child : children) {
        if (child->m_parent == this)
            step(*child);
    }
}

// ---- Place

void Node::setScale(float scale)
{
    setScaleX(scale);
    setScaleY(scale);
}

// Halves are rounded away from the top left corner, where the screens' layouts begin.
Point Node::anchorInPixels() const
{
    // A centred anchor in a size of 5 x 5 gives 2 and 3.
    return {m_anchor.x == 0.5f ? std::floor(m_size.width / 2) : m_size.width * m_anchor.x,
            m_anchor.y == 0.5f ? std::ceil(m_size.height / 2) : m_size.height * m_anchor.y};
}

Transform Node::toParent() const
{
    Transform result{m_scaleX, 0, 0, m_scaleY, 0, 0};
    if (m_rotation != 0) {
        const float angle = m_rotation * std::numbers::pi_v<float> / 180;
        const float sine = std::sin(angle);
        const float cosine = std::cos(angle);
        result = {cosine * m_scaleX, -sine * m_scaleX, sine * m_scaleY, cosine * m_scaleY, 0, 0};
    }
    // result has no offset yet, so apply gives the anchor scaled and turned; the difference moves
    // it onto the position.
    const Point offset = m_position - result.apply(anchorInPixels());
    result.tx = offset.x;
    result.ty = offset.y;
    return result;
}

Transform Node::toWorld() const
{
    Transform result = toParent();
    for (const Node* node = m_parent; node; node = node->m_parent)
        result = result.then(node->toParent());
    return result;
}

Rect Node::boundingBox() const
{
    return toParent().apply(Rect{0, 0, m_size.width, m_size.height});
}

// ---- Drawing

void Node::visit()
{
    if (!m_visible)
        return;
    pushTransform();
    bool drawn = false;
    walkChildren([&](Node& child) {
        // Relies on the ascending order: children at -1, 0 and 2 are drawn as -1, the node, 0, 2.
        if (child.m_order >= 0 && !drawn) {
            drawn = true;
            draw();
        }
        child.visit();
    });
    // Still to do when there are no children or all have a negative order.
    if (!drawn)
        draw();
    popTransform();
}

void Node::pushTransform()
{
    gl::pushTransform(toParent());
}

void Node::popTransform()
{
    gl::popTransform();
}

void Node::visitChildren()
{
    walkChildren([](Node& child) { child.visit(); });
}

// ---- Life in the running scene

void Node::onEnter()
{
    // Set before the walk, so that addChild enters a child that is added meanwhile; the check
    // below keeps one that was removed and added again from entering twice.
    m_running = true;
    walkChildren([this](Node& child) {
        if (m_running && !child.m_running)
            child.onEnter();
    });
}

void Node::onEnterTransitionDidFinish()
{
    m_transitionFinished = true;
    walkChildren([this](Node& child) {
        if (m_running && child.m_running && !child.m_transitionFinished)
            child.onEnterTransitionDidFinish();
    });
}

void Node::onExit()
{
    m_running = false;
    m_transitionFinished = false;
    walkChildren([](Node& child) {
        if (child.m_running)
            child.onExit();
    });
}

Action* Node::runAction(Action* action)
{
    Scheduler::instance().run(this, action);
    return action;
}

void Node::stopAction(Action* action)
{
    if (action)
        Scheduler::instance().stop(action);
}

void Node::stopAllActions()
{
    Scheduler::instance().stopAll(this);
}

void Node::scheduleUpdate(int priority)
{
    Scheduler::instance().schedule(this, priority);
}

void Node::unscheduleUpdate()
{
    Scheduler::instance().unschedule(this);
}

} // namespace engine
