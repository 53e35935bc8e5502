/*
 * Steps the director by hand, in frames of a fixed length and without a visible window, and checks
 * how actions change a node, when they end and what stopping or removing does to them. The fixture
 * puts one node into a fresh running scene; a test starts actions on it, lets frames pass and
 * reads the node's properties. The director is a single shared object, so each test opens its
 * window and closes it again.
 */
#include "Action.h"

#include "Director.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// This has no exact value as a float, so adding up many frames gives a rounding error that an
// action's end mustn't show.
constexpr float kFrame = 1.0f / 60;

class ActionTest : public ::testing::Test
{
protected:
    void SetUp() override
    {
        Director::instance().openWindow(100, 100, Director::Display::None);
        const auto scene = Ref<Scene>::adopt(new Scene);
        scene->addChild(m_node.get());
        Director::instance().runScene(scene.get());
        // A frame without length: no time has passed yet when a test starts its first action.
        Director::instance().frame(0);
    }

    void TearDown() override { Director::instance().closeWindow(); }

    static void frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Director::instance().frame(kFrame);
    }

    // The reference keeps the node alive while a test has it outside the scene.
    const Ref<Node> m_node = Ref<Node>::adopt(new Node);
};

} // namespace

// Screens count in frames, so an action of n frames is over after exactly n of them.
TEST_F(ActionTest, LastsExactlyItsFrames)
{
    for (const int count : {0, 1, 2, 7, 30, 59, 60, 600, 3601}) {
        bool over = false;
        m_node->runAction(sequence({delay(static_cast<float>(count) / 60),
                                    moveTo(static_cast<float>(count) / 60, {50, 20}),
                                    callBack([&](Node*) { over = true; })}));
        // Delay and movement last count frames each. For 7 the end comes with frame 14, so after
        // 13 it mustn't have come. For 0 no frame passes here, and the next single one ends
        // everything.
        frames(std::max(0, 2 * count - 1));
        EXPECT_EQ(over, false) << count;
        frames(1);
        EXPECT_EQ(over, true) << count;
        EXPECT_EQ(m_node->position(), (Point{50, 20}));
    }
}

TEST_F(ActionTest, ChangesFollowTheirCurves)
{
    // Returns in the middle of an action of one second, which goes on running. The caller lets 30
    // more frames pass to end it before the next one starts.
    const auto halfWay = [this](Action* action) {
        m_node->setPosition({10, 0});
        m_node->runAction(action);
        frames(30);
        return m_node->position();
    };
    const Point end{110, 50};
    const auto move = [&] { return moveTo(1, end); };
    EXPECT_NEAR(halfWay(move()).x, 60, 0.01);
    frames(30);
    // Half of the time covers less than 5 of the 100 to go; easeOut below mirrors this with more
    // than 95.
    EXPECT_LT(halfWay(easeIn(move())).x, 15);
    frames(30);
    EXPECT_EQ(m_node->position(), end);
    EXPECT_GT(halfWay(easeOut(move())).x, 105);
    frames(30);
    EXPECT_EQ(m_node->position(), end);
    // Half of the way up to 50 is 25, and a single jump is at its full height of 40 there.
    EXPECT_NEAR(halfWay(jumpTo(1, end, 40, 1)).y, 25 + 40, 0.01);
    frames(30);
    EXPECT_EQ(m_node->position(), end);
    // The middle of a cubic curve weighs its four points 1, 3, 3, 1 over 8. With heights 0, 80, 80
    // and 50 that is 530 / 8 = 66.25.
    EXPECT_NEAR(halfWay(bezierTo(1, end, {10, 80}, {110, 80})).y, (3 * 80 * 2 + 50) / 8.0, 0.01);
    frames(30);
    EXPECT_EQ(m_node->position(), end);
    // No duration and no jumps: neither may spoil the position by a division by zero.
    halfWay(jumpTo(0, {1, 2}, 0, 0));
    EXPECT_EQ(m_node->position(), (Point{1, 2}));
}

TEST_F(ActionTest, ChangesLooks)
{
    m_node->setOpacity(90);
    m_node->setRotation(350);
    m_node->setColour({255, 0, 100});
    m_node->runAction(fadeIn(1));
    m_node->runAction(scaleTo(1, 3, 0.5f));
    m_node->runAction(rotateTo(1, 10));
    m_node->runAction(tintTo(1, {55, 200, 100}));
    m_node->runAction(blink(1, 2));
    frames(30);
    // fadeIn starts from 0 and not from the 90 set above: half of 255 is 127.5, rounded up. From
    // 90 it would be about 172.
    EXPECT_EQ(m_node->opacity(), 128);
    EXPECT_NEAR(m_node->scaleX(), 2, 0.001);
    EXPECT_NEAR(m_node->scaleY(), 0.75, 0.001);
    EXPECT_NEAR(m_node->rotation(), 360, 0.001); // the shorter way
    EXPECT_EQ(m_node->colour(), (Colour{155, 100, 100}));
    // Each of the two blinks takes 30 frames and begins hidden. One frame past the middle the
    // second has surely begun.
    frames(1);
    EXPECT_FALSE(m_node->visible());
    frames(29);
    EXPECT_EQ(m_node->opacity(), 255);
    // The turn went from 350 up to 370, yet the node ends with the angle that was asked for.
    EXPECT_EQ(m_node->rotation(), 10);
    EXPECT_TRUE(m_node->visible());
    m_node->runAction(fadeOut(0));
    frames(1);
    EXPECT_EQ(m_node->opacity(), 0);
}

TEST_F(ActionTest, StoppedActionsStayWhereTheyAreAndCallNobody)
{
    bool called = false;
    const Ref<Action> action =
        m_node->runAction(sequence({blink(1, 1), callBack([&called](Node*) { called = true; })}));
    // Ten frames lie within the first half of the blink, when the node is hidden.
    frames(10);
    EXPECT_EQ(action->target(), m_node.get());
    EXPECT_FALSE(m_node->visible());
    m_node->stopAction(action.get());
    // Stopping an action that has already been stopped does nothing.
    m_node->stopAction(action.get());
    EXPECT_EQ(action->target(), nullptr);
    // A blink stopped while the node is hidden has to make it visible again.
    EXPECT_TRUE(m_node->visible());
    frames(60);
    EXPECT_FALSE(called);
}

TEST_F(ActionTest, RunsOnlyInTheRunningSceneButAlsoHidden)
{
    m_node->setVisible(false);
    m_node->runAction(moveTo(1, {60, 0}));
    frames(10);
    // 60 in 60 frames is 1 a frame, which makes the position count the frames that the action has
    // run.
    EXPECT_NEAR(m_node->position().x, 10, 0.001);
    Node* scene = m_node->parent();
    // With false the node keeps its actions. They stand still outside the scene and go on from 10
    // once it is back; with true, further down, they are gone for good.
    m_node->removeFromParent(false);
    frames(10);
    EXPECT_NEAR(m_node->position().x, 10, 0.001);
    scene->addChild(m_node.get());
    frames(10);
    EXPECT_NEAR(m_node->position().x, 20, 0.001);
    m_node->removeFromParent(true);
    scene->addChild(m_node.get());
    frames(10);
    EXPECT_NEAR(m_node->position().x, 20, 0.001);
}

// Call-backs do whatever the game needs at the end of a movement. The sanitizers watch.
TEST_F(ActionTest, CallBacksMayRemoveDestroyAndStartAnything)
{
    Node* scene = m_node->parent();
    int called = 0;
    std::vector<Node*> nodes;
    // Each sequence takes no time, so all eight run in the same frame, in the order in which their
    // nodes were added. That order decides what a call-back finds done already.
    for (int i = 0; i < 8; ++i) {
        const auto node = Ref<Node>::adopt(new Node);
        scene->addChild(node.get());
        nodes.push_back(node.get());
        const Ref<Action> itself = node->runAction(
            sequence({delay(0), callBack([&, i](Node* self) {
                          ++called;
                          if (i == 1)
                              scene->removeChild(nodes[2]); // not reached yet
                          if (i == 3)
                              scene->removeChild(nodes[0]); // has been
                          if (i == 4)
                              self->stopAllActions();
                          if (i == 5)
                              self->runAction(callBack([&called](Node*) { called += 100; }));
                          if (i == 6)
                              self->removeFromParent();
                          if (i == 7)
                              scene->removeAllChildren();
                      }),
                      callBack([&called](Node*) { called += 10; })}));
    }
    frames(1);
    // The first call-back runs for all but node 2, which node 1 removes before its turn. The
    // second is missed by 4, 6 and 7, which stop their own sequences; node 0 had ended before 3
    // removed it.
    EXPECT_EQ(called, 7 + 4 * 10); // 0, 1, 3 and 5 reach their end
    frames(2);
    EXPECT_EQ(called, 7 + 4 * 10); // what 5 started went with its node
}
