/*
 * Runs the timed actions of a GUI node update by update and checks where they end and what they
 * report. ActionTest puts a Card into an Owner, which stores each command that its child sends. A
 * test starts an action on the card, lets frames pass and then takes the stored reports. Besides
 * plain actions it covers resizing, stopping, removing and deleting nodes while they move, showing
 * and hiding with effects, and the tick timer.
 */
#include "GuiTest.h"

#include "TickTimer.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Heard
{
    UINT command;
    const void* node;
    LPARAM detail;

    friend bool operator==(const Heard&, const Heard&) = default;
    // Lets GoogleTest print readable values when a comparison of reports fails.
    friend std::ostream& operator<<(std::ostream& out, const Heard& heard)
    {
        return out << heard.command << " " << heard.node << " " << heard.detail;
    }
};

class Owner : public GUI
{
public:
    std::vector<Heard> heard;

    LRESULT OnChildCommand(GUI*, UINT id, WPARAM w, LPARAM l) override
    {
        // The node is taken from w and not from the sender, so a report that passes no node there
        // is seen as nullptr.
        heard.push_back({id, reinterpret_cast<const void*>(w), l});
        return 0;
    }
};

class Card : public GUI
{
public:
    // As a member the timer is destroyed before the GUI part of the card, so the node it was given
    // is still there at that moment.
    CTickTimer timer{this};
};

} // namespace

class ActionTest : public GuiTest
{
protected:
    void SetUp() override
    {
        // Has to come first, as root is used below.
        GuiTest::SetUp();
        owner = new Owner;
        owner->Create("owner", 400, 301, nullptr, nullptr);
        root->AppendChild(owner, 0, 0);
        card = new Card;
        card->Create("card", 40, 20, nullptr, nullptr);
        // The tests count from this place: the card is 40 by 20 and starts at 10, 10.
        owner->AppendChild(card, 10, 10);
    }
    // Empties the list while returning it, so each check sees only what came since the last one.
    std::vector<Heard> reports() { return std::exchange(owner->heard, {}); }

    Owner* owner = nullptr;
    Card* card = nullptr;
};

TEST_F(ActionTest, ActionsReachTheirGoalAndReport)
{
    const tagPOINT near{9, 80}, far{100, 51}, bend{90, 0};
    // The card grows about its middle: 40 wide at x 100, its middle is at 120, so at a width of 80
    // it starts at x 80.
    const tagSIZE size{80, 60};
    // The inner lambda keeps its own copy of goal, which is gone once isAt returns.
    const auto isAt = [](tagPOINT goal) { return [=](GUI& n) { return n.GetStartPos() == goal; }; };
    // The cases share one card and depend on their order. The moves go to far and near in turn, so
    // that each has a way to go, fade in needs the card that fade out has hidden, and the size
    // case starts from where the curve ended.
    struct
    {
        const char* name;
        UINT command;
        LPARAM detail;
        std::function<UINT(GUI&)> start;
        std::function<bool(GUI&)> reached;
    } const cases[] = {
        {"move", GCMD_MOVE_FINISHED, 0, [&](GUI& n) { return n.AutoMoveTo(far.x, far.y, 30, 0); },
         isAt(far)},
        {"speed up", GCMD_MOVE_FINISHED, 0,
         [&](GUI& n) { return n.AutoSpeedUpMoveTo(near.x, near.y, 30, 0); }, isAt(near)},
        {"slow down", GCMD_MOVE_FINISHED, 0,
         [&](GUI& n) { return n.AutoSlowDownMoveTo(far.x, far.y, 30, 0); }, isAt(far)},
        {"jump", GCMD_MOVE_FINISHED, 0, [&](GUI& n) { return n.AutoJumpTo(30, near, 40, 2, 0); },
         isAt(near)},
        {"curve", GCMD_MOVE_FINISHED, 0,
         [&](GUI& n) { return n.AutoBezierTo(30, far, {}, bend, 0); }, isAt(far)},
        {"fade out", GCMD_FADE_FINISHED, 0,
         [](GUI& n) { return n.AutoFaceOut(30, 0, FALSE, TRUE); },
         [](GUI& n) { return n.GetAlpha() == 0 && !n.IsVisible(); }},
        {"fade in", GCMD_FADE_FINISHED, 1, [](GUI& n) { return n.AutoFaceIn(30, 0, FALSE, TRUE); },
         [](GUI& n) { return n.GetAlpha() == 255 && n.IsVisible(); }},
        {"scale twice", GCMD_SCALE_FINISHED, 1,
         [](GUI& n) { return n.AutoTwiceScaleTo(10, 9, 9, 20, 2, 3, 0); },
         [](GUI& n) { return n.GetScaleX() == 2 && n.GetScaleY() == 3; }},
        {"scale", GCMD_SCALE_FINISHED, 0, [](GUI& n) { return n.AutoScaleTo(30, 1, 1, 0); },
         [](GUI& n) { return n.GetScaleX() == 1; }},
        {"rotate", GCMD_ROTATE_FINISHED, 0, [](GUI& n) { return n.AutoRotateTo(30, 90, 0); },
         [](GUI& n) { return n.GetRotation() == 90; }},
        {"tint", GCMD_TINT_FINISHED, 0, [](GUI& n) { return n.AutoTintTo(30, 0xFF0102, 0); },
         [](GUI& n) { return n.GetColor() == 0xFF0102; }},
        {"size", GCMD_SIZE_FINISHED, 0, [&](GUI& n) { return n.AutoSizeTo(30, size, 0); },
         [&](GUI& n) { return n.GetSize() == size && n.GetStartPosX() == 80; }},
        {"blink", GCMD_BLINK_FINISHED, 0, [](GUI& n) { return n.AutoBlink(30, 3, 0); },
         [](GUI& n) { return n.GetBaseSprite()->visible(); }},
    };
    // Actions of a node are numbered from 0 in the order they start, so the number of the case is
    // also the id of its action.
    UINT id = 0;
    for (const auto& [name, command, detail, start, reached] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(start(*card), id);
        // Each action lasts 30 updates in all, the double scale as 10 and 20. After 29 nothing may
        // be reported, and two more must bring exactly one report.
        frame(29);
        EXPECT_THAT(reports(), IsEmpty());
        frame(2);
        EXPECT_THAT(reports(), ElementsAre(Heard{command, card, detail}));
        EXPECT_TRUE(reached(*card));
        // A finished action can no longer be stopped. The increment moves on to the id of the next
        // case.
        EXPECT_FALSE(card->StopAction(id++));
    }
}

TEST_F(ActionTest, MoveWaitsAndKeepsItsGoalWhenTheParentGrows)
{
    card->AutoMoveTo(100, 10, 10, 60);
    // The move counts as running during its delay of 60 updates already, though the card still
    // stands at x 10.
    EXPECT_TRUE(card->IsAutoMoving());
    frame(60);
    EXPECT_EQ(card->GetStartPosX(), 10);
    frame(11);
    EXPECT_FALSE(card->IsAutoMoving());
    // The height goes from 301 to 200 when the move is over, and the card must keep its start
    // position.
    owner->SetSize(400, 200);
    EXPECT_EQ(card->GetStartPos(), (tagPOINT{100, 10}));
}

// A panel that slides in while it grows to hold its lines.
TEST_F(ActionTest, MoveReachesItsGoalWhateverGrowsMeanwhile)
{
    const tagPOINT goal{100, 50};
    const std::function<void()> moves[] = {
        [&] { card->AutoMoveTo(goal.x, goal.y, 20, 0); },
        [&] { card->AutoSlowDownMoveTo(goal.x, goal.y, 20, 0); },
        [&] { card->AutoJumpTo(20, goal, 30, 1, 0); },
    };
    for (const auto& move : moves) {
        // Each round leaves the card larger and at the goal, so both are set back. The owner is
        // not: it gains another 33 in height each time.
        card->SetSize(40, 20);
        card->SetStartPos(10, 10);
        move();
        frame(5);
        card->SetSize(80, 61);
        owner->SetSize(500, owner->GetGuiH() + 33);
        frame(5);
        EXPECT_LT(card->GetStartPosY(), goal.y); // a jump goes up
        // 5, 5 and 11 updates make 21, one more than the moves last.
        frame(11);
        EXPECT_EQ(card->GetStartPos(), goal);
    }
}

TEST_F(ActionTest, StoppedMoveStaysWhereItIs)
{
    const UINT id = card->AutoMoveTo(110, 10, 10, 0);
    frame(5);
    EXPECT_TRUE(card->StopAction(id));
    // The first call has removed the action, so the same id finds nothing.
    EXPECT_FALSE(card->StopAction(id));
    EXPECT_FALSE(card->IsAutoMoving());
    const LONG x = card->GetStartPosX();
    EXPECT_GT(x, 10);
    // Resizing the parent must not bring the stopped move back to life.
    owner->SetSize(500, 500);
    frame(20);
    EXPECT_EQ(card->GetStartPosX(), x);
    EXPECT_THAT(reports(), IsEmpty());
}

TEST_F(ActionTest, RemovedNodeReportsNothingAndComesBackWhole)
{
    card->AutoMoveTo(100, 50, 30, 0);
    card->SetRender(FALSE, TRUE, TRUE);
    frame(15);
    // FALSE keeps the card alive, as it is used and appended again below. The move and the hiding
    // are both half done here.
    owner->RemoveChild(card, FALSE);
    EXPECT_FALSE(card->IsAutoMoving());
    frame(60);
    owner->AppendChild(card, 0, 0);
    frame(60);
    EXPECT_THAT(reports(), IsEmpty());
    // The broken-off hiding leaves no trace: scale and visibility are as before it began.
    EXPECT_EQ(card->GetScaleX(), 1);
    EXPECT_TRUE(card->IsVisible());
    // The move had id 0 and has not survived the removal.
    EXPECT_FALSE(card->StopAction(0));
}

TEST_F(ActionTest, ReportMayDeleteTheNode)
{
    class Host : public GUI
    {
        LRESULT OnChildCommand(GUI* sender, UINT, WPARAM, LPARAM) override
        {
            // The node goes away in the middle of its own report, so whatever sends the report
            // must not touch the node afterwards.
            delete sender;
            return 0;
        }
    };
    auto* host = new Host;
    host->Create("host", 10, 10, nullptr, nullptr);
    root->AppendChild(host, 0, 0);
    for (int i = 0; i < 2; ++i) {
        Probe* node = add(host, "node", 0, 0, 5, 5);
        // One node reports at the end of a path and the other at the end of a fade. The cast gives
        // both branches the type void.
        i ? static_cast<void>(node->AutoFaceOut(1, 0, FALSE, TRUE)) : node->AppendPathPoint(1, 1);
    }
    frame(5);
    EXPECT_EQ(host->GetChildTotal(), 0u);
}

TEST_F(ActionTest, PathTakesOneStepAnUpdate)
{
    for (int i = 0; i < 3; ++i)
        card->AppendPathPoint(10, i);
    tagPOINT end;
    EXPECT_EQ(card->CountPathPoint(&end), 3u);
    // Path points are steps relative to the place before: 10 + 3 * 10 is 40, and 10 + 0 + 1 + 2 is
    // 13.
    EXPECT_EQ(end, (tagPOINT{40, 13}));
    frame(2);
    EXPECT_EQ(card->GetStartPos(), (tagPOINT{30, 11}));
    EXPECT_THAT(reports(), IsEmpty());
    frame();
    // The end of a path is reported without the node, unlike the other moves.
    EXPECT_THAT(reports(), ElementsAre(Heard{GCMD_MOVE_FINISHED, nullptr, 0}));

    card->AppendPathPoint(1, 1);
    card->InsertPathPoint(-5, 0);
    // Takes the remaining steps at once and reports nothing: 40 + 1 - 5 is 36, and 13 + 1 + 0 is
    // 14.
    EXPECT_EQ(card->FlushPathPoint(), 0u);
    EXPECT_EQ(card->GetStartPos(), (tagPOINT{36, 14}));
    frame();
    EXPECT_EQ(card->GetStartPos(), (tagPOINT{36, 14}));
    EXPECT_THAT(reports(), IsEmpty());
}

// ---- Showing and hiding with effects

TEST_F(ActionTest, FadesOutAndInAgainHalfWay)
{
    EXPECT_FALSE(card->SetRender(TRUE, TRUE, TRUE)); // it is there already
    EXPECT_TRUE(card->SetRender(FALSE, TRUE));
    frame(10);
    // A second call does not start the fade afresh: the 10 updates before it and the 21 after it
    // are enough to finish.
    EXPECT_TRUE(card->SetRender(FALSE, TRUE)); // goes on
    EXPECT_TRUE(card->IsVisible());
    EXPECT_LT(card->GetAlpha(), 200);
    frame(21);
    EXPECT_FALSE(card->IsVisible());
    EXPECT_THAT(reports(), ElementsAre(Heard{GCMD_FADE_FINISHED, card, 0}));
    EXPECT_FALSE(card->SetRender(FALSE, TRUE, TRUE));

    // Without effects the card is back at once, with the full alpha that the fade had taken away.
    card->SetRender(TRUE);
    EXPECT_EQ(card->GetAlpha(), 255);
    card->SetRender(FALSE, TRUE);
    frame(15);
    EXPECT_TRUE(card->SetRender(TRUE, TRUE));
    frame(31);
    EXPECT_TRUE(card->IsVisible());
    EXPECT_EQ(card->GetAlpha(), 255);
    // Only the fade in reports. The fade out that it replaced at half way stays silent.
    EXPECT_THAT(reports(), ElementsAre(Heard{GCMD_FADE_FINISHED, card, 1}));
}

TEST_F(ActionTest, PopsUpPastItsScale)
{
    card->SetScale(2);
    card->SetVisible(FALSE);
    EXPECT_TRUE(card->SetRender(TRUE, TRUE, TRUE));
    EXPECT_TRUE(card->IsVisible());
    EXPECT_EQ(card->GetAlpha(), 0);
    EXPECT_EQ(card->GetScaleX(), 1);
    frame(24);
    // The scale overshoots its goal of 2 before it settles there.
    EXPECT_NEAR(card->GetScaleX(), 2.1, 0.05);
    frame(8);
    EXPECT_EQ(card->GetScaleX(), 2);
    EXPECT_EQ(card->GetAlpha(), 255);
    // Fade and pop are separate actions with a report each, and their order is left open.
    EXPECT_THAT(reports(), testing::UnorderedElementsAre(Heard{GCMD_FADE_FINISHED, card, 1},
                                                         Heard{GCMD_SCALE_FINISHED, card, 1}));

    card->SetRender(FALSE, FALSE, TRUE); // a pop alone hides too
    frame(20);
    EXPECT_LT(card->GetScaleX(), 2);
    card->SetRender(TRUE, FALSE, TRUE); // and is turned back
    frame(32);
    EXPECT_TRUE(card->IsVisible());
    EXPECT_EQ(card->GetScaleX(), 2);
    card->SetRender(FALSE, FALSE, TRUE);
    frame(32);
    EXPECT_FALSE(card->IsVisible());
    // Hiding shrinks the card but gives it back its own scale at the end, so the next showing
    // still knows where to go.
    EXPECT_EQ(card->GetScaleX(), 2);
}

// ---- Tick timer

TEST_F(ActionTest, TimerIsUpOnceItsTimeHasPassed)
{
    CTickTimer& timer = card->timer;
    const auto state = [&] { return std::pair{bool(timer.IsRunning()), bool(timer.IsTimeUp())}; };
    // A timer without a node cannot be started.
    EXPECT_FALSE(CTickTimer().SetTimer(1));
    EXPECT_TRUE(timer.StartTickCount(667));
    EXPECT_FLOAT_EQ(timer.GetTickLen(), 0.667f);
    // At 60 updates a second, 40 are 0.6667 s, just short of 0.667 s, and 42 are 0.7 s.
    frame(40);
    EXPECT_EQ(state(), (std::pair{true, false}));
    frame(2);
    EXPECT_EQ(state(), (std::pair{false, true}));
    // Stopping also clears a time that is already up.
    timer.StopTickCount();
    EXPECT_EQ(state(), (std::pair{false, false}));

    timer.SetTimer(0.1f);
    timer.StopTickCount();
    // Ten updates are more than 0.1 s, but a timer stopped early must not come up later.
    frame(10);
    EXPECT_EQ(state(), (std::pair{false, false}));

    { // gone before its time
        // The timer is destroyed while it still counts and its node lives on. The updates that
        // follow must not reach it any more.
        CTickTimer shortLived(card);
        shortLived.SetTimer(0.1f);
    }
    frame(10);
}
