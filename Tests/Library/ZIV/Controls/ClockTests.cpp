/*
 * Tests of a number made of picture digits, of the turn clock that holds two such numbers, and of
 * moving notices. ClockTest makes the pictures and a host, and the other two fixtures call its
 * SetUp before adding their own control. The tests run frames or move the wall clock, then read
 * which children render, which frames the digits show and what the host has heard. Digits are
 * written as frame numbers, with the first look starting at 0 and the second at 12. Reading the
 * heard lines or the sounds also empties them, so an earlier read decides what a later one counts.
 */
#include "MovingText.h"
#include "Number.h"
#include "TurnClock.h"

#include "PictureTest.h"

#include "Clock.h"

extern engine::TimeOfDay wallClock;

class ClockTest : public PictureTest
{
protected:
    void SetUp() override
    {
        PictureTest::SetUp();
        // Two looks of twelve frames: a digit d is frame d or 12 + d, and the signs follow the
        // digits, as in 22 for a plus and 11 for a minus. The frames may share one texrange
        // because the tests compare frame numbers, not pixels.
        std::vector<std::string> looks(24, R"(texrange="0,0,8,10")");
        animate("Digits", R"(size="8,10")", looks);
        animate("Face", R"(size="60,60")",
                {R"(texrange="0,0,60,60")", R"(texrange="0,0,60,60" waittime="30")"});
        host = add(root, "host", 0, 0, 400, 400);
    }
    uiNumber* number(GUI* parent)
    {
        auto* node = new uiNumber;
        node->Create("number", 0, 10, nullptr, nullptr);
        parent->AppendChild(node, 0, 0);
        EXPECT_TRUE(node->CreateEx("Test.Digits"));
        return node;
    }
    // The frames that show, and the width.
    static std::string shown(const uiNumber& number)
    {
        std::string text;
        for (GUI* node = number.GetNextChild(nullptr); node; node = number.GetNextChild(node))
            if (node->IsRender())
                text += std::to_string(node->GetAniFrameFocus()) + " ";
        return text + "/ " + std::to_string(number.GetGuiW());
    }

    Probe* host = nullptr;
};

TEST_F(ClockTest, ANumberShowsItsDigits)
{
    struct Case
    {
        LONG value;
        BOOL isSigned;
        BYTE look;
        const char* shown; // null: refused
    };
    // Nine characters are the limit, sign included: 999999999 fits in 9 * 8 = 72 pixels, while
    // -100000000 has nine digits and a sign and is refused. In the second look a signed 25 is 12 +
    // 10, 12 + 2 and 12 + 5. Zero gets no sign, and a negative value is refused when it is not
    // signed.
    const Case cases[] = {
        {12345, FALSE, 0, "1 2 3 4 5 / 40"},
        {7, FALSE, 0, "7 / 8"},
        {0, FALSE, 1, "12 / 8"},
        {25, TRUE, 1, "22 14 17 / 24"},
        {-7, TRUE, 0, "11 7 / 16"},
        {0, TRUE, 0, "0 / 8"},
        {-1, FALSE, 0, nullptr},
        {1'000'000'000, FALSE, 0, nullptr},
        {-100'000'000, TRUE, 0, nullptr},
        {INT32_MIN, TRUE, 0, nullptr},
        {999'999'999, FALSE, 0, "9 9 9 9 9 9 9 9 9 / 72"},
    };
    uiNumber& node = *number(host);
    std::string last;
    for (const Case& test : cases) {
        node.SetGroupType(test.look);
        EXPECT_EQ(node.SetNumber(test.value, test.isSigned), test.shown != nullptr) << test.value;
        // A refused value has to leave the number as it was, so the text of the case before is
        // expected again.
        EXPECT_EQ(shown(node), test.shown ? test.shown : last) << test.value;
        last = shown(node);
    }
    uiNumber& blank = *new uiNumber;
    blank.Create("", 30, 10, nullptr, nullptr);
    host->AppendChild(&blank, 0, 0);
    // Without its pictures the number still accepts a value, but it shows no digit and keeps the
    // width of 30 from Create.
    EXPECT_FALSE(blank.CreateEx("Test.Missing"));
    EXPECT_TRUE(blank.SetNumber(5, FALSE));
    EXPECT_EQ(shown(blank), "/ 30");
}

// ---- The clock

class TurnClockTest : public ClockTest
{
protected:
    void SetUp() override
    {
        ClockTest::SetUp();
        clock = new uiClock;
        ASSERT_TRUE(clock->FromAnimate("clock", "Test.Face", 0, 0, nullptr, nullptr));
        host->AppendChild(clock, 0, 0);
        clock->SetLeftNum(number(clock));
        clock->SetRightNum(number(clock));
        plate = add(clock, "plate", 0, 0, 10, 10);
        pointer = add(clock, "pointer", 0, 0, 10, 10);
        clock->SetBlinkBack(plate);
        clock->SetAspect(pointer);
        clock->SetEffect("Test.Click");
        // Drops what was logged while the clock was put together, so that the tests count from
        // here.
        heard();
    }
    // Frames of both digits.
    std::string digits() const
    {
        // For one digit shown() gives a text like "0 / 8", and the part before the first space is
        // the frame.
        const std::string left = shown(*clock->GetLeftNum()), right = shown(*clock->GetRightNum());
        return left.substr(0, left.find(' ')) + " " + right.substr(0, right.find(' '));
    }
    // A second of the clock takes a frame more than one of ours.
    void second(int count = 1) { frame(62 * count); }
    int timeouts(int id)
    {
        const Log said = heard();
        // Whole lines are compared, so the parent must be named host and the clock itself clock.
        return static_cast<int>(
            std::ranges::count(said, "host hears clock 1106 " + std::to_string(id)));
    }

    uiClock* clock = nullptr;
    Probe* plate = nullptr;
    Probe* pointer = nullptr;
};

TEST_F(TurnClockTest, WarnsAndTellsWhenTheTimeIsUp)
{
    clock->SetClock(7, 100);
    // Zero seconds replace the running 100 and send no timeout.
    clock->SetClock(7, 0);
    second(2);
    EXPECT_EQ(timeouts(7), 0);

    sounds();
    clock->SetClock(3, 7);
    EXPECT_EQ(digits(), "0 7");
    second();
    EXPECT_EQ(digits(), "0 6");
    EXPECT_FALSE(clock->IsAniPlaying());
    // With five seconds left the digits change to the second look, 12 + 0 and 12 + 5, and the face
    // starts to play. The sound and the plate wait until four are left.
    second();
    EXPECT_EQ(digits(), "12 17"); // the second look
    EXPECT_TRUE(clock->IsAniPlaying());
    EXPECT_FALSE(plate->IsRender());
    EXPECT_EQ(sounds(), 0u);
    for (int left = 4; left > 0; --left) {
        const std::string wanted = "12 " + std::to_string(12 + left);
        // Goes frame by frame to the change of the digit, because the 47 frames below count from
        // there. The bound of 62 makes a clock that stands still fail the check instead of hanging
        // the test.
        for (int i = 0; i < 62 && digits() != wanted; ++i)
            frame();
        EXPECT_EQ(digits(), wanted);
        EXPECT_EQ(sounds(), 1u);
        EXPECT_TRUE(plate->IsRender());
        frame(47);
        EXPECT_FALSE(plate->IsRender());
        EXPECT_EQ(timeouts(3), 0);
    }
    second();
    EXPECT_EQ(timeouts(3), 1);
    EXPECT_EQ(digits(), "12 12");
    EXPECT_TRUE(clock->IsRender());
    EXPECT_FALSE(plate->IsRender());
    EXPECT_FALSE(clock->IsAniPlaying());
    second(3);
    EXPECT_EQ(timeouts(3), 0);
}

TEST_F(TurnClockTest, CanBeHeldAndStopped)
{
    clock->SetClock(1, 7);
    second();
    clock->PauseClock(0, TRUE);
    second(4);
    EXPECT_EQ(digits(), "0 6");
    // Held time is not made up. Four more seconds would have left 2, yet the first frame after the
    // hold shows 5, one less than before.
    clock->PauseClock(0, FALSE);
    frame();
    EXPECT_EQ(digits(), "12 17");
    // The clock runs under id 1 and still stops for 99, so the argument does not have to match.
    clock->KillClock(99);
    EXPECT_FALSE(clock->IsRender());
    second(6);
    EXPECT_EQ(timeouts(1), 0);
}

// As while the player looks at another program.
TEST_F(TurnClockTest, CatchesUpWithATableThatHasGoneOn)
{
    clock->SetClock(1, 19);
    // No frame runs in this test: the wall clock is moved by hand and CatchUp takes over the
    // difference. 19 - 13 gives 6, and another 0.7 seconds leave 5.3, shown as 5.
    clock->CatchUp();
    EXPECT_EQ(digits(), "1 9");
    wallClock.seconds += 13;
    clock->CatchUp();
    EXPECT_EQ(digits(), "0 6");
    wallClock.microseconds += 700'000;
    clock->CatchUp();
    EXPECT_EQ(digits(), "12 17") << "the answer needs its time, too";
    EXPECT_EQ(timeouts(1), 0);
    wallClock.seconds += 60;
    clock->CatchUp();
    EXPECT_EQ(digits(), "12 12");
    EXPECT_EQ(timeouts(1), 1);
}

// The next turn starts while the last one ends, and a clock that was taken away goes on.
TEST_F(TurnClockTest, StartsAgainFromItsOwnCommandAndInAnotherPlace)
{
    // The restart happens inside the command that ends the first countdown. Its 2 seconds must
    // survive the rest of that ending, hence 12 + 2 on the right.
    host->on("hears clock 1106", [this] { clock->SetClock(2, 2); });
    clock->SetClock(1, 1);
    second();
    EXPECT_EQ(digits(), "12 14");
    clock->RemoveSelf(FALSE);
    second(3);
    // The new parent is named host too, so that timeouts() finds its lines. It has no handler yet,
    // so the end of countdown 2 starts nothing new.
    Probe* other = add(root, "host", 0, 0, 100, 100);
    other->AppendChild(clock, 0, 0);
    heard();
    second(2);
    EXPECT_EQ(timeouts(2), 1);

    // The clock is deleted from within its own command, so it must not touch its members once the
    // command is sent. The pointer dangles from then on, and timeouts() reads just the log.
    other->on("hears clock 1106", [&] { delete clock; });
    clock->SetClock(4, 1);
    second(2);
    EXPECT_EQ(timeouts(4), 1);
}

// The way over the middle, and where the pointer ends.
TEST_F(TurnClockTest, PointsAtTheSeatAndAlwaysTurnsTheSameWay)
{
    // Seat n lies at -90 * n degrees, brought into 0 to 360: seat 1 at 270, seat 3 at 90.
    const int angles[] = {0, 270, 180, 90};
    for (int16_t from = 0; from < 4; ++from) {
        for (int16_t to = 0; to < 4; ++to) {
            clock->SetLocal(from);
            frame(25);
            ASSERT_FLOAT_EQ(pointer->GetRotation(), static_cast<float>(angles[from]));
            clock->SetLocal(to);
            float turned = 0, before = pointer->GetRotation();
            for (int i = 0; i < 25; ++i) {
                frame();
                // The remainder lies within -180 to 180, so a pass from 0 to 350 counts as -10 and
                // not as +350.
                const float step = std::remainder(pointer->GetRotation() - before, 360.0f);
                EXPECT_LE(step, 0.01f) << from << " to " << to;
                turned += step;
                before = pointer->GetRotation();
            }
            EXPECT_FLOAT_EQ(before, static_cast<float>(angles[to]));
            // From seat 1 to seat 0 it is (0 - 1 + 4) % 4 = 3 quarters, so -270 and not the short
            // way of +90.
            EXPECT_NEAR(turned, -90 * ((to - from + 4) % 4), 0.1f);
        }
    }
    // Seats outside 0 to 3 are ignored: the pointer stays at the 90 degrees of seat 3, where the
    // loops ended.
    clock->SetLocal(4);
    clock->SetLocal(-1);
    frame(25);
    EXPECT_FLOAT_EQ(pointer->GetRotation(), 90);
    // A new turn before the last one has ended.
    clock->SetLocal(1);
    frame(4);
    clock->SetLocal(3);
    frame(45);
    EXPECT_FLOAT_EQ(pointer->GetRotation(), 90);
}

// ---- Notices

class MovingTextTest : public ClockTest
{
protected:
    void SetUp() override
    {
        ClockTest::SetUp();
        notices = new uiMovingText;
        notices->Create("notices", 300, 100, nullptr, nullptr);
        host->AppendChild(notices, 0, 0);
    }
    // Of the texts that show.
    std::string shown() const
    {
        std::string all;
        for (GUI* node = notices->GetNextChild(nullptr); node; node = notices->GetNextChild(node))
            if (node->IsRender())
                all += static_cast<uiBMText*>(node)->GetText();
        return all;
    }

    uiMovingText* notices = nullptr;
};

TEST_F(MovingTextTest, EachTextWaitsForRoom)
{
    notices->SetDistanceY(60);
    notices->PushOneText("a");
    notices->PushOneText("b");
    frame(5);
    EXPECT_EQ(shown(), "a");
    GUI* first = notices->GetNextChild(nullptr);
    // The middle of the text lies at half the control's width of 300.
    EXPECT_EQ(first->GetStartPosX() + first->GetGuiW() / 2, 150);
    frame(35); // half a second has passed, but 60 pixels have not
    EXPECT_EQ(notices->GetChildTotal(), 2u);
    EXPECT_EQ(shown(), "a");
    frame(90);
    EXPECT_EQ(shown(), "ab");
    frame(225); // the first is fading away
    // This is the last use of first, as the text has left the container by the next count.
    EXPECT_LT(first->GetAlpha(), 200);
    frame(60);
    EXPECT_EQ(shown(), "b");
    EXPECT_EQ(notices->GetChildTotal(), 1u);
    frame(140);
    EXPECT_EQ(notices->GetChildTotal(), 0u);
}

TEST_F(MovingTextTest, TextsGoOnAfterTheControlHasMoved)
{
    notices->SetMoveFrame(5); // 10 at least, and no time to fade
    notices->PushOneText("a");
    frame(2);
    EXPECT_EQ(shown(), "a");
    notices->RemoveSelf(FALSE);
    // Frames go by while the control is detached. Back in the tree, the old text must no longer
    // show, and the new one must not have to wait for it.
    frame(30);
    root->AppendChild(notices, 0, 0);
    notices->PushOneText("b");
    frame(2);
    EXPECT_EQ(shown(), "b");
    frame(15);
    EXPECT_EQ(notices->GetChildTotal(), 0u);
}
