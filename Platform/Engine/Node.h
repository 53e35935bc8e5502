#pragma once

#include "Geometry.h"
#include "Object.h"

#include <cstdint>
#include <vector>

namespace engine {

class Action;

// A place in the scene graph: a position, a size, children in drawing order.
//
// Children may be added, moved, removed and destroyed at any time, also from inside visit, update,
// an action's call-back or an input handler.
class Node : public Object
{
public:
    Node() = default;
    ~Node() override;

    // Children, ascending by order, equal orders by the time of adding. The parent holds one
    // reference. A child that already has a parent is refused.
    void addChild(Node* child, int order = 0);
    // cleanUp also stops all actions and scheduled updates of the child and its whole subtree,
    // without any call-back.
    void removeChild(Node* child, bool cleanUp = true);
    void removeFromParent(bool cleanUp = true);
    void removeAllChildren(bool cleanUp = true);
    void reorderChild(Node* child, int order);
    const std::vector<Node*>& children() const { return m_children; }
    Node* parent() const { return m_parent; }
    int order() const { return m_order; }
    void cleanUp();

    int tag() const { return m_tag; }
    void setTag(int tag) { m_tag = tag; }

    // Where the anchor is in the parent's space.
    virtual void setPosition(Point position) { m_position = position; }
    Point position() const { return m_position; }
    // The same for timed moves. A node whose parent measures from another corner says so here.
    virtual Point place() const { return m_position; }
    virtual void setPlace(Point place) { setPosition(place); }
    // Fraction of the size; the point that the position names and that scale and rotation turn
    // about. A centred anchor sits on a whole pixel, so that children of a parent of odd size
    // are not one pixel off.
    virtual void setAnchor(Point anchor) { m_anchor = anchor; }
    Point anchor() const { return m_anchor; }
    Point anchorInPixels() const;
    // Only stores the size. Nothing is moved or drawn again.
    virtual void setContentSize(Size size) { m_size = size; }
    Size contentSize() const { return m_size; }

    virtual void setScaleX(float scale) { m_scaleX = scale; }
    virtual void setScaleY(float scale) { m_scaleY = scale; }
    void setScale(float scale);
    float scaleX() const { return m_scaleX; }
    float scaleY() const { return m_scaleY; }
    // Degrees, clockwise.
    virtual void setRotation(float degrees) { m_rotation = degrees; }
    float rotation() const { return m_rotation; }

    // An invisible node skips its subtree when drawing, nothing else.
    virtual void setVisible(bool visible) { m_visible = visible; }
    bool visible() const { return m_visible; }
    // The opacity of this node alone; children have their own.
    virtual void setOpacity(uint8_t opacity) { m_opacity = opacity; }
    uint8_t opacity() const { return m_opacity; }
    virtual void setColour(Colour colour) { m_colour = colour; }
    Colour colour() const { return m_colour; }

    Transform toParent() const;
    Transform toWorld() const;
    Point toWorldSpace(Point local) const { return toWorld().apply(local); }
    Point toNodeSpace(Point world) const { return toWorld().inverse().apply(world); }
    // In the parent's space.
    Rect boundingBox() const;

    // Draws this node and its subtree: children with a negative order, the node, the others.
    virtual void visit();
    // The node's own picture.
    virtual void draw() {}
    // The pieces of visit, for those who arrange them anew. visitChildren goes over all of them.
    void pushTransform();
    void popTransform();
    void visitChildren();

    // Life in the running scene. The overrides call the base.
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();
    virtual void onExit();
    bool running() const { return m_running; }

    // Actions advance only while the node is in the running scene. The node's side holds a
    // reference until the action has ended; keep one yourself to name it later.
    Action* runAction(Action* action);
    // Harmless for an action that has ended. No call-back runs.
    void stopAction(Action* action);
    void stopAllActions();

    // update runs once a frame, lower priorities earlier, while the node is in the running scene.
    void scheduleUpdate(int priority = 0);
    void unscheduleUpdate();
    virtual void update(float) {}

private:
    void detach(Node* child, bool cleanUp);
    template <class Step> void walkChildren(Step step);

    std::vector<Node*> m_children;
    Node* m_parent = nullptr;
    Point m_position;
    Point m_anchor;
    Size m_size;
    float m_scaleX = 1;
    float m_scaleY = 1;
    float m_rotation = 0;
    int m_order = 0;
    int m_tag = -1;
    Colour m_colour;
    uint8_t m_opacity = 255;
    bool m_visible = true;
    bool m_running = false;
    bool m_transitionFinished = false;
};

} // namespace engine
