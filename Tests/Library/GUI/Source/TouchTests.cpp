/*
 * Checks how touches, drags and keys find their node and what that node and its parents hear about
 * them. The helpers down, move, up and touch feed in window coordinates; probes log their hooks,
 * and heard returns the log and empties it, which is why it is also called just to drop entries. A
 * touch enters the topmost node under it, presses it, and ends in a click only on the node that
 * took the down. The last group checks which touches are ignored because the screen changed just
 * before them.
 */
#include "GuiTest.h"

#include "Input.h"

using testing::ElementsAre;
using testing::IsEmpty;

class TouchTest : public GuiTest
{
protected:
    void SetUp() override
    {
        GuiTest::SetUp();
        panel = add(root, "panel", 100, 100, 400, 300);
        a = add(panel, "a", 10, 10, 100, 50);
        b = add(panel, "b", 210, 10, 100, 50);
    }

    Probe* panel = nullptr;
    Probe* a = nullptr; // 110,110 to 210,160 on the screen
    Probe* b = nullptr; // 310,110 to 410,160
};

TEST_F(TouchTest, DeepestNodeTakesTheTouchAndAllAboveKnowOfIt)
{
    for (Probe* node : {root, panel, a, b})
        node->logsCursors = true;
    down(120, 130);
    // The cursor down goes through the tree before a node is chosen, and reaches even b, which the
    // touch misses. b comes before a because the later sibling lies on top. Only the nodes from
    // root down to a are entered. The point 120,130 is 10,20 inside a.
    EXPECT_THAT(heard(),
                ElementsAre("root cursor down 120,130", "panel cursor down 120,130",
                            "b cursor down 120,130", "a cursor down 120,130", "root cursor enter",
                            "panel cursor enter", "a cursor enter", "a enter", "panel hears a 33 0",
                            "a button1 10,20", "panel hears a 36 1"));
    // Off the button, still on the panel.
    move(120, 200);
    // The point with button4 is counted from the node now under the finger: 120,200 is 20,100 in
    // the panel. The panel's "from" is the previous point, 120,130, in its own coordinates.
    EXPECT_THAT(heard(), ElementsAre("a cursor leave", "a cursor release", "a button4 20,100",
                                     "panel hears a 36 4", "a leave", "panel hears a 35 0",
                                     "panel enter", "root hears panel 33 0", "panel cursor enter",
                                     "panel from 20,30", "panel move 20,100"));
}

TEST_F(TouchTest, ClickNeedsTheFingerBackOnTheNodeThatTookTheDown)
{
    down(120, 130);
    heard();
    up(121, 130);
    // The click, button2, comes last, after the release and the leave.
    EXPECT_THAT(heard(),
                ElementsAre("a button0 11,20", "panel hears a 36 0", "a leave",
                            "panel hears a 35 0", "a button2 11,20", "panel hears a 36 2"));
    down(120, 130);
    heard();
    move(320, 130);
    // b did not take the down, so it gets enter and move but no button1. Its "from" is negative
    // because the finger came from the left: 120 - 310 = -190.
    EXPECT_THAT(heard(), ElementsAre("a button4 10,20", "panel hears a 36 4", "a leave",
                                     "panel hears a 35 0", "b enter", "panel hears b 33 0",
                                     "b from -190,20", "b move 10,20"));
    up(320, 130);
    // Lifting over b gives a release without a click.
    EXPECT_THAT(heard(), ElementsAre("b button0 10,20", "panel hears b 36 0", "b leave",
                                     "panel hears b 35 0"));
    // Leaving the node and coming back before lifting still makes a click.
    down(120, 130);
    move(320, 130);
    move(120, 130);
    heard();
    up(120, 130);
    EXPECT_THAT(heard(), testing::Contains("panel hears a 36 2"));
}

TEST_F(TouchTest, LiftedOutsideTheWindowTheNodeLosesButtonAndTouch)
{
    down(120, 130);
    heard();
    up(-3.5f, 700);
    // Outside the window no node is hit, so the point stays in window coordinates, with -3.5 cut
    // to -3. Neither a release nor a click follows.
    EXPECT_THAT(heard(), ElementsAre("a button4 -3,700", "panel hears a 36 4", "a leave",
                                     "panel hears a 35 0"));
    // The last pixel's far edge is inside.
    down(120, 130);
    heard();
    root->SetCapture(FALSE);
    // Since 960,640 counts as inside, a does not get the button4 of a touch lifted outside.
    // Nothing else hears it either, as root takes no touches.
    up(960, 640);
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(TouchTest, HiddenAndBarredNodesShutTheirChildrenOut)
{
    panel->SetVisible(FALSE);
    heard();
    down(120, 130);
    EXPECT_THAT(heard(), testing::Not(testing::Contains("a enter")));
    panel->SetVisible(TRUE);
    panel->SetCapture(FALSE);
    down(120, 130);
    EXPECT_THAT(heard(), testing::Contains("root enter"));
    panel->SetCapture(TRUE);
    // Outside its parent a child cannot be reached.
    a->SetStartPos(-50, 10);
    // a now spans 50 to 150 on the screen, but the panel begins at 100. At 60 the touch is on a
    // yet outside the panel, so root gets it.
    down(60, 130);
    EXPECT_THAT(heard(), testing::Contains("root enter"));
}

TEST_F(TouchTest, ScaledAndTurnedNodesAreHitWhereTheyAreSeen)
{
    a->SetScale(2); // about 160,135: now 60,85 to 260,185, inside the panel from 100 on
    EXPECT_TRUE(a->TestPointIn(65, 90));
    EXPECT_FALSE(a->TestPointIn(55, 90));
    a->SetScale(1);
    a->SetRotation(90); // now 135,85 to 185,185
    EXPECT_TRUE(a->TestPointIn(160, 90));
    // This point lay in the node before it was turned, so the test must not use the unturned box.
    EXPECT_FALSE(a->TestPointIn(115, 130));
    // The turned node begins at 135,85, so a rectangle up to 140,90 just reaches its corner and
    // one up to 130 does not.
    RECT rect{0, 0, 140, 90};
    EXPECT_TRUE(a->TestRectOverlap(&rect));
    rect.right = 130;
    EXPECT_FALSE(a->TestRectOverlap(&rect));
    EXPECT_FALSE(a->TestRectOverlap(nullptr));
}

TEST_F(TouchTest, DraggedNodeFollowsTheFingerInWholePixels)
{
    a->SetDragDrop(TRUE);
    down(120, 130);
    EXPECT_TRUE(a->IsDragging());
    heard();
    // The finger holds the node at 10,20 from its corner, so 130.7 asks for 120.7, which is cut to
    // 120. "from" is already counted from the new place: 120 - 120 = 0.
    move(130.7f, 130);
    EXPECT_EQ(a->GetWorldPos(), (POINT{120, 110}));
    EXPECT_THAT(heard(),
                ElementsAre("a drag test 120,110", "panel child drag test 120,110", "a dragging",
                            "panel child dragging", "a from 0,20", "a move 10,20"));
    // The parent is asked in its child drag test and may change the target; here it holds x at 150
    // while the finger goes on to 500.
    panel->clampDragX = 150;
    move(500, 130);
    EXPECT_EQ(a->GetWorldPos(), (POINT{150, 110}));
    heard();
    up(161, 130);
    const Log log = heard();
    // Only the end of the log matters here, as the move before the drop leaves entries of its own.
    EXPECT_THAT((Log{log.end() - 2, log.end()}), ElementsAre("a drop", "panel child drop"));
    EXPECT_FALSE(a->IsDragging());
    EXPECT_EQ(CBaseSprite::ms_lpDrag, nullptr);
}

TEST_F(TouchTest, DragFromCodeStartsAtTheLastTouchAndCanBeCancelled)
{
    down(450, 350);
    heard();
    EXPECT_TRUE(b->SetDragging());
    EXPECT_THAT(heard(), ElementsAre("b enter", "panel hears b 33 0"));
    // Only one node can be dragged at a time, and a node that is not dragged has nothing to
    // cancel.
    EXPECT_FALSE(a->SetDragging());
    EXPECT_FALSE(a->CancelDragging());
    move(455, 360);
    // The node moves by the finger's way since the last touch, 5 across and 10 down, although the
    // finger was never on it.
    EXPECT_EQ(b->GetWorldPos(), (POINT{315, 120}));
    heard();
    // Cancelling again from inside the drop hook must neither recurse nor report a second drop.
    b->on("drop", [this] { EXPECT_TRUE(b->CancelDragging()); });
    EXPECT_TRUE(b->CancelDragging());
    EXPECT_THAT(heard(), ElementsAre("b drop", "panel child drop"));
    EXPECT_FALSE(b->IsDragging());
    // A dragged node that is taken away is not dragged any more.
    EXPECT_TRUE(b->SetDragging());
    b->RemoveSelf(FALSE);
    EXPECT_FALSE(b->IsDragging());
    EXPECT_TRUE(a->SetDragging());
    // RemoveSelf(FALSE) left b without an owner; the panel takes it back.
    panel->AppendChild(b, 0, 0);
}

TEST_F(TouchTest, ACancelledTouchLetsGoOfEverything)
{
    a->SetDragDrop(TRUE);
    a->logsCursors = true;
    down(120, 130);
    move(125, 130);
    heard();
    touch(engine::Input::TouchPhase::Cancelled, 125, 130);
    EXPECT_THAT(heard(),
                ElementsAre("a cursor cancel 125,130", "a button4 125,130", "panel hears a 36 4",
                            "a leave", "panel hears a 35 0", "a drop", "panel child drop"));
    EXPECT_FALSE(a->IsDragging());
    // The map of running touches is shared by all sprites, so an entry left behind would outlive
    // this touch.
    EXPECT_THAT(CBaseSprite::ms_mapCursors, IsEmpty());
}

TEST_F(TouchTest, ATouchEndsWithItsScreen)
{
    a->SetDragDrop(TRUE);
    down(120, 130);
    move(125, 130);
    heard();
    const auto next = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    // Another scene takes over while the finger is still down, so no up arrives to end the drag.
    engine::Director::instance().pushScene(next.get());
    frame();
    EXPECT_THAT(heard(), testing::Contains("a drop"));
    EXPECT_FALSE(a->IsDragging());
}

TEST_F(TouchTest, KeysGoToTheFocusUntilItsNodeLeaves)
{
    engine::Input::keyPressed(engine::KeyUp);
    EXPECT_THAT(heard(), IsEmpty());
    b->SetKeyFocus();
    EXPECT_TRUE(b->IsKeyEnable());
    engine::Input::keyPressed(engine::KeyUp);
    EXPECT_THAT(heard(), ElementsAre("b key 19"));
    panel->RemoveSelf(TRUE); // takes b along
    engine::Input::keyPressed(engine::KeyUp);
    EXPECT_THAT(heard(), IsEmpty());
    // The focus must be cleared, or the next key would go to a deleted node.
    EXPECT_EQ(scene->GetKeyFocus(), nullptr);
    // Outside of a scene the focus does not move.
    auto* lone = new Probe(log, "lone");
    lone->Create("lone", 1, 1, nullptr, nullptr);
    lone->SetKeyFocus();
    EXPECT_TRUE(lone->IsKeyEnable());
    EXPECT_EQ(scene->GetKeyFocus(), nullptr);
}

// Whoever goes in the middle of whatever, the rest of the dispatch finds no freed memory. The
// sanitizer build is the judge.
TEST_F(TouchTest, NodesMayDieInsideEveryHook)
{
    const char* const hooks[] = {"cursor down",    "cursor enter",
                                 "enter",          "hears",
                                 "button1",        "cursor leave",
                                 "cursor release", "from",
                                 "move",           "button4",
                                 "leave",          "drag test",
                                 "dragging",       "child drag test",
                                 "child dragging", "cursor up",
                                 "button0",        "button2",
                                 "drop",           "child drop",
                                 "update",         "moving",
                                 "moved",          "sizing",
                                 "sized",          "hide",
                                 "child hide"};
    enum Way { Queued, AtOnce };
    // Every hook is tried with both ways of removal, three victims and three actors, 27 * 2 * 3 *
    // 3 = 486 rounds, so a node may remove itself, its parent, its child or its sibling.
    for (const char* hook : hooks) {
        for (const Way way : {Queued, AtOnce}) {
            for (int victim = 0; victim < 3; ++victim) {
                for (int actor = 0; actor < 3; ++actor) {
                    Probe* box = add(root, "box", 600, 100, 200, 200);
                    Probe* inner = add(box, "inner", 0, 0, 100, 200);
                    Probe* other = add(box, "other", 100, 0, 100, 200);
                    Probe* const nodes[] = {box, inner, other};
                    inner->SetDragDrop(TRUE);
                    // A link turns null when its node dies, so the hook and the later steps can
                    // tell who is left.
                    std::vector<GuiLink> alive(std::begin(nodes), std::end(nodes));
                    nodes[actor]->on(hook, [&alive, victim, way] {
                        GUI* node = alive[static_cast<size_t>(victim)];
                        if (!node)
                            return;
                        // TRUE leaves the deletion to a later frame, FALSE hands the node to the
                        // caller, which deletes it at once while the hook is still running.
                        node->RemoveSelf(way == Queued);
                        if (way == AtOnce)
                            delete node;
                    });
                    // The link is tested right before each action, because the action on one node
                    // may have killed the next.
                    const auto each = [&](auto action) {
                        for (const GuiLink& node : alive)
                            if (node)
                                action(*node);
                    };
                    // Down on inner, a drag over to other and back, and the release bring up the
                    // touch and drag hooks; the setters below bring up those for place, size and
                    // hiding.
                    down(620, 120);
                    move(640, 130);
                    move(750, 130);
                    move(640, 130);
                    up(640, 130);
                    frame();
                    each([](GUI& node) { node.SetStartPos(3, 4); });
                    each([](GUI& node) { node.SetSize(90, 91); });
                    each([](GUI& node) { node.SetVisible(FALSE); });
                    root->RemoveChildByCaption("box", TRUE, TRUE);
                    frame();
                    // A node that survived would lie under the next round's touches, so the test
                    // stops here.
                    for (const GuiLink& node : alive)
                        ASSERT_EQ(node, nullptr) << hook;
                    log.clear();
                }
            }
        }
    }
}

// ---- What the player can't have meant

class DoubleTouchTest : public TouchTest
{
protected:
    // Whether the panel heard a click of this node.
    bool clicks(const char* name, float x, float y)
    {
        // Older entries must go first, as the answer depends on finding exactly one click message.
        heard();
        down(x, y);
        frame(3);
        up(x, y);
        const Log all = heard();
        return std::ranges::count(all, std::string("panel hears ") + name + " 36 2") == 1;
    }
};

TEST_F(DoubleTouchTest, TheSecondTouchPressesNothingThatTheFirstHasBroughtThere)
{
    add(panel, "below", 10, 10, 100, 50)->BringToBottom();
    const auto hide = [this] { a->SetRender(FALSE); };
    const auto cover = [this] { add(panel, "new", 0, 0, 400, 300); };
    const auto moveThere = [this] {
        a->SetStartPos(10, 100);
        b->SetStartPos(10, 10);
    };
    const auto renew = [this] { // like the view of a tile, which then shows another one
        a->RemoveSelf(FALSE);
        panel->AppendChild(a, 10, 10);
    };
    // Covering comes last because its node is never removed and would hide the others. The name is
    // the node that a later touch at the same place must reach.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"below", hide}, {"b", moveThere}, {"a", renew}, {"new", cover}};
    for (const auto& [name, change] : cases) {
        SCOPED_TRACE(name);
        a->SetStartPos(10, 10);
        b->SetStartPos(210, 10);
        a->SetRender(TRUE);
        a->on("button2", change);
        // Without this the first click of a round could be taken for the second touch of the
        // previous one.
        endDoubleTouch();
        ASSERT_TRUE(clicks("a", 120, 130));
        frame(6);
        // The second touch lands 5 pixels away a few frames later. It is ignored as a whole,
        // including its move and its release elsewhere, until the finger is lifted.
        down(125, 135);
        EXPECT_THAT(heard(), IsEmpty());
        move(300, 130);
        up(300, 130);
        EXPECT_THAT(heard(), IsEmpty());
        endDoubleTouch();
        EXPECT_TRUE(clicks(name, 125, 135));
    }
}

TEST_F(DoubleTouchTest, QuickTouchesCountWhereNothingHasChanged)
{
    // The button covers 215 to 265 on the screen, right beside a, so the two places are only 15
    // pixels apart.
    Probe* close = add(panel, "close", 115, 10, 50, 50);
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(clicks("a", 205, 130));
        EXPECT_TRUE(clicks("close", 220, 130)) << "beside the first";
    }
    close->on("button2", [&] { close->SetRender(FALSE); });
    // After this click the button is gone, but the next touch is 100 pixels away and therefore
    // counts.
    EXPECT_TRUE(clicks("close", 220, 130));
    EXPECT_TRUE(clicks("b", 320, 130)) << "far from what has gone";
}

// Like a tile beside the settings: the touch that closes them counts for the tile, too.
TEST_F(DoubleTouchTest, QuickTouchesCountWhereTheFirstHasClosedAPanel)
{
    a->SetCapture(FALSE);
    // The panel hears the cursor down before the touched node is chosen, so even the first click
    // lands on a.
    panel->on("cursor down 120,130", [this] { a->SetCapture(TRUE); });
    EXPECT_TRUE(clicks("a", 120, 130));
    EXPECT_TRUE(clicks("a", 120, 130));
}

// Like the thumb of a scroll bar, which comes to the finger and can be dragged on at once.
TEST_F(DoubleTouchTest, QuickTouchesCountForAPartOfWhatTheFirstHasGot)
{
    Probe* thumb = add(a, "thumb", 60, 0, 40, 50);
    // The click brings the thumb from 170 to 110 on the screen, under the finger. It is inside a,
    // which had the first touch, so it may be pressed at once.
    a->on("button2", [thumb] { thumb->SetStartPos(0, 0); });
    EXPECT_TRUE(clicks("a", 120, 130));
    down(120, 130);
    EXPECT_THAT(heard(), testing::Contains("thumb enter"));
}

TEST_F(DoubleTouchTest, WhatCoversTheWindowTakesNoTouchAtFirst)
{
    Probe* veil = add(root, "veil", 0, 0, 960, 640);
    veil->SetRender(FALSE);
    frame(20);
    veil->SetRender(TRUE);
    // 17 frames after it appeared the veil still ignores a touch, which stays ignored to its end;
    // three frames later it takes the next one.
    frame(17);
    down(600, 500);
    frame(3);
    up(600, 500);
    EXPECT_THAT(heard(), IsEmpty());
    down(600, 500);
    EXPECT_THAT(heard(), testing::Contains("veil enter"));
}

TEST_F(DoubleTouchTest, AScreenTakesNoTouchThatBeganBefore)
{
    // This reference keeps the scene alive while it has no parent.
    engine::Ref<CBaseScene> first(scene);
    engine::Node* host = scene->parent();
    down(120, 130);
    scene->removeFromParent();
    host->addChild(first.get());
    heard();
    up(120, 130);
    frame(17);
    // The wait starts when the screen is shown again: a touch after 17 frames is ignored, one
    // after 19 is taken.
    down(120, 130);
    up(120, 130);
    EXPECT_THAT(heard(), IsEmpty());
    frame(2);
    down(120, 130);
    EXPECT_THAT(heard(), testing::Contains("a enter"));
}

// The finger may be on a control when its screen gives way to another one.
TEST_F(DoubleTouchTest, ADragEndsWithItsTouchOnAnyScreen)
{
    const engine::Ref<CBaseScene> first(scene);
    engine::Node* host = scene->parent();
    a->SetDragDrop(TRUE);
    down(120, 130);
    scene->removeFromParent();
    host->addChild(first.get());
    // The touch began before the screen was taken away, yet its end must still end the drag.
    // Otherwise a would follow the next finger, which the last lines rule out.
    up(120, 130);
    EXPECT_FALSE(a->IsDragging());
    frame(20);
    down(320, 130);
    move(380, 140);
    EXPECT_EQ(a->GetStartPos(), (POINT{10, 10}));
}
