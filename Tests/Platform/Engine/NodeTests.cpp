/*
 * Checks the tree of nodes: drawing order, entering and leaving, updates by priority, changes made
 * during a walk, and the conversion between node and world space. Probes write their name and the
 * event to one static string and can run a handler at that moment. A test starts with an empty
 * scene that is already running, so a probe enters as soon as it is added. The helper frame()
 * empties the string, runs one frame and returns what was written.
 */
#include "CalledFrom.h"
#include "Director.h"

#include <functional>
#include <map>
#include <string>

using namespace engine;

namespace {

// Writes down what happens to it and may do something about it.
class Probe : public Node
{
public:
    explicit Probe(std::string name) : m_name(std::move(name)) {}

    void draw() override { note("draw"); }
    void update(float) override { note("update"); }
    void onEnter() override
    {
        Node::onEnter();
        note("enter");
    }
    void onEnterTransitionDidFinish() override
    {
        Node::onEnterTransitionDidFinish();
        note("shown");
    }
    void onExit() override
    {
        // The base goes first and passes the exit on to the children, so a child is written down
        // before its parent: "b.exit a.exit".
        Node::onExit();
        note("exit");
    }

    std::map<std::string, std::function<void()>> handlers;
    static inline std::string history;

private:
    void note(const std::string& event)
    {
        history += m_name + "." + event + " ";
        // The handler is taken out of the map before the call, so it runs once even if it causes
        // the same event again. Nothing of the probe is used after the call, since the handler may
        // have removed it.
        if (const auto handler = std::exchange(handlers[event], {}))
            handler();
    }

    std::string m_name;
};

class NodeTest : public ::testing::Test
{
protected:
    void SetUp() override
    {
        Director::instance().openWindow(100, 100, Director::Display::None);
        auto* scene = new Scene;
        Director::instance().runScene(scene);
        // The director keeps the scene from here on, so the reference from new can go.
        scene->release();
        Director::instance().frame(0);
        Probe::history.clear();
    }

    void TearDown() override { Director::instance().closeWindow(); }

    static Scene& scene() { return *Director::instance().runningScene(); }

    // The parent holds the one reference that is left. The returned pointer is valid until the
    // probe is removed, unless the caller keeps a Ref.
    static Probe* add(const std::string& name, int order = 0, Node* parent = nullptr)
    {
        auto* probe = new Probe(name);
        (parent ? parent : &scene())->addChild(probe, order);
        probe->release();
        return probe;
    }

    static std::string frame()
    {
        Probe::history.clear();
        Director::instance().frame(0.1f);
        return Probe::history;
    }
};

// The tolerance covers rounding: a turn by 90 degrees goes through sines and cosines that are not
// exact in floats.
void expectNear(Point actual, Point expected, const CalledFrom& = {})
{
    EXPECT_NEAR(actual.x, expected.x, 0.001f);
    EXPECT_NEAR(actual.y, expected.y, 0.001f);
}

} // namespace

TEST_F(NodeTest, DrawsByOrderAndThenByTheTimeOfAdding)
{
    add("a", 1);
    Probe* b = add("b", 0);
    add("c", 1);
    Probe* d = add("d", -1);
    EXPECT_EQ(frame(), "d.draw b.draw a.draw c.draw ");
    // A reordered child goes behind those that already have the same order, as if it were newly
    // added: "b" comes after "a" and "c".
    scene().reorderChild(b, 1);
    scene().reorderChild(d, 5);
    EXPECT_EQ(frame(), "a.draw c.draw b.draw d.draw ");

    // Children with a negative order are drawn before their parent, those from zero on after it.
    // An invisible node hides its children too.
    add("below", -1, b);
    add("above", 0, b);
    d->setVisible(false);
    add("hidden", 0, d);
    EXPECT_EQ(frame(), "a.draw c.draw below.draw b.draw above.draw ");
}

TEST_F(NodeTest, EntersAndLeavesWithTheScene)
{
    Probe* parent = add("a");
    Probe* child = add("b", 0, parent);
    EXPECT_EQ(Probe::history, "a.enter a.shown b.enter b.shown ");
    EXPECT_TRUE(child->running());
    Probe::history.clear();
    // Without this reference the removal would destroy the parent and its child, and the checks
    // below would read freed memory.
    const Ref<Probe> kept(parent);
    parent->removeFromParent();
    EXPECT_EQ(Probe::history, "b.exit a.exit ");
    EXPECT_EQ(parent->parent(), nullptr);
    EXPECT_FALSE(child->running());
    scene().addChild(parent);
    scene().addChild(parent); // refused
    EXPECT_EQ(scene().children().size(), 1u);
    EXPECT_TRUE(child->running());
}

TEST_F(NodeTest, UpdatesByPriorityWhileInTheRunningScene)
{
    Probe* late = add("late");
    late->scheduleUpdate(3);
    add("a")->scheduleUpdate();
    Probe* early = add("early");
    early->scheduleUpdate(-10);
    add("b")->scheduleUpdate();
    late->setVisible(false);
    // Lower priorities come first, equal ones in the order of scheduling. A hidden node is updated
    // all the same. The 43 characters are the four updates, 13 + 9 + 9 + 12; the drawing behind
    // them does not matter here.
    EXPECT_EQ(frame().substr(0, 43), "early.update a.update b.update late.update ");

    const Ref<Probe> kept(early);
    // With false the update is kept while the node is outside and goes on when it returns; with
    // true it is dropped and would have to be scheduled again.
    early->removeFromParent(false);
    EXPECT_EQ(frame().find("early"), std::string::npos);
    scene().addChild(early);
    EXPECT_NE(frame().find("early.update"), std::string::npos);
    early->removeFromParent(true);
    scene().addChild(early);
    EXPECT_EQ(frame().find("early.update"), std::string::npos);
}

// Whatever a handler does to the tree, the walk that called it goes on and reaches nobody who is
// gone. The sanitizers watch.
TEST_F(NodeTest, HandlersMayChangeTheTreeUnderTheWalk)
{
    for (const std::string event : {"draw", "update", "exit", "enter"}) {
        SCOPED_TRACE(event);
        scene().removeAllChildren();
        Probe* first = add("first");
        Probe* actor = add("actor");
        Probe* victim = add("victim");
        for (Probe* probe : {first, actor, victim})
            probe->scheduleUpdate();
        add("below", 0, actor);
        // Adds a node, moves one that was already visited, removes one still to come and then
        // removes the actor itself, all from within the actor's own event.
        actor->handlers[event] = [=] {
            add("new")->scheduleUpdate(-1);
            scene().reorderChild(first, 7);
            scene().removeChild(victim);
            actor->removeFromParent();
        };
        // A frame causes "draw" and "update" by itself; exit and enter have to be provoked here.
        // For "enter" the actor is held by a reference, as it leaves the scene before it is added
        // again.
        if (event == "exit")
            scene().removeChild(actor);
        if (event == "enter") {
            const Ref<Probe> kept(actor);
            scene().removeChild(actor, false);
            scene().addChild(actor);
        }
        const std::string history = frame();
        EXPECT_EQ(history.find("victim.draw"), std::string::npos);
        // The first and the last find are the same place, or both nothing: the victim leaves at
        // most once.
        EXPECT_EQ(history.find("victim.exit"), history.rfind("victim.exit"));
        EXPECT_EQ(scene().children().size(), 2u);
        // "new" is updated first for its priority of -1, and drawn first because "first" was moved
        // to order 7.
        EXPECT_EQ(frame(), "new.update first.update new.draw first.draw ");
    }
}

TEST_F(NodeTest, ConvertsPointsThroughAllAncestors)
{
    Probe* parent = add("parent");
    parent->setContentSize({20, 10});
    parent->setAnchor({0.5f, 0.5f});
    parent->setPosition({50, 50});
    parent->setRotation(90); // clockwise: its right is down
    parent->setScaleX(2);
    // The anchor lies at 10,5 and stays at the position. The point 20,5 is 10 to its right, 20
    // after scaling, and the turn makes that 20 down: 50,30. The point 10,10 is 5 above it, which
    // becomes 5 to the right: 55,50.
    expectNear(parent->toWorldSpace({10, 5}), {50, 50});
    expectNear(parent->toWorldSpace({20, 5}), {50, 30});
    expectNear(parent->toWorldSpace({10, 10}), {55, 50});
    // The box is upright in the parent's space: the width of 20 * 2 = 40 becomes its height,
    // around the centre 50,50.
    const Rect box = parent->boundingBox();
    expectNear({box.x, box.y}, {45, 30});
    expectNear({box.width, box.height}, {10, 40});

    Probe* child = add("child", 0, parent);
    child->setPosition({20, 5});
    child->setScale(0.5f);
    expectNear(child->toWorldSpace({0, 0}), {50, 30});
    expectNear(child->toNodeSpace(child->toWorldSpace({3, 4})), {3, 4});
    child->setScaleX(0);
    expectNear(child->toNodeSpace({7, 8}), {7, 8}); // flat: no way back
}

TEST_F(NodeTest, CentresOddSizesOnWholePixels)
{
    Probe* node = add("a");
    node->setContentSize({15, 9});
    node->setAnchor({0.5f, 0.5f});
    // Half of 15 is 7.5 and becomes 7, half of 9 is 4.5 and becomes 5: x is rounded down and y up.
    EXPECT_EQ(node->anchorInPixels(), (Point{7, 5}));
    node->setAnchor({0, 1});
    EXPECT_EQ(node->anchorInPixels(), (Point{0, 9}));
}
