/*
 * Drives a scroll bar and a message box with simulated touches and checks where their parts stand
 * and what their owner is told. PartsTest puts an Owner under root that writes button commands
 * into the commands log; a test places controls in it, touches them with down, move and up, and
 * reads the log with told(), which also empties it. ScrollBarTest builds one bar out of three
 * buttons, lying or upright, so that one set of figures along the bar serves both. The message box
 * reads its time from wallClock, which the test moves on by hand.
 */
#include "MessageBox.h"
#include "ScrollBar.h"

#include "CommandName.h"
#include "PictureTest.h"

#include "Clock.h"

// A global: the value outlives the test that set it, so a test that depends on the time sets it
// first.
engine::TimeOfDay wallClock{}; // for all tests of this program

// Stands in for the engine's: the linker takes the program's own function first.
bool engine::timeOfDay(TimeOfDay& time)
{
    time = wallClock;
    return true;
}

class PartsTest : public PictureTest
{
protected:
    // Writes the second parameter of a command down too.
    struct Owner : GUI
    {
        explicit Owner(Log& log) : m_log(log) {}
        LRESULT OnChildCommand(GUI*, UINT id, WPARAM w, LPARAM l) override
        {
            // Commands with smaller ids are not written down. An entry is the name and both
            // parameters, as in "HORZ_SCROLL 41 0".
            if (id >= GCMD_BUTTON_CLICK)
                m_log.push_back(commandName(id) + " " + std::to_string(w) + " " +
                                std::to_string(l));
            // The action is taken out before it runs. So it runs once, and a command that it
            // raises itself does not start it again. It goes off at any id, also one that the log
            // leaves out.
            if (onCommand)
                std::exchange(onCommand, nullptr)();
            return 0;
        }
        std::function<void()> onCommand;

    private:
        Log& m_log;
    };

    void SetUp() override
    {
        PictureTest::SetUp();
        host = new Owner(commands);
        host->Create("host", 960, 640, nullptr, nullptr);
        root->AppendChild(host, 0, 0);
    }
    template <class Node> Node* place(GUI* parent, LONG x, LONG y, LONG w, LONG h)
    {
        auto* node = new Node;
        // The qualified call goes to GUI's own Create, even if Node has another one.
        node->GUI::Create("", w, h, nullptr, nullptr);
        parent->AppendChild(node, x, y);
        return node;
    }
    void tap(float x, float y)
    {
        down(x, y);
        up(x, y);
    }
    Log told() { return std::exchange(commands, {}); }

    Log commands;
    Owner* host = nullptr;
};

class ScrollBarTest : public PartsTest
{
protected:
    // From 100 on: an arrow of 20, 200 pixels for a thumb of 30, an arrow of 20.
    void build(BOOL isVertical)
    {
        vertical = isVertical;
        // Reads vertical and bar when it is called, not here: vertical has to be set before, and
        // bar has to exist before the first part is made.
        const auto part = [this](LONG start, LONG length) {
            return vertical ? place<uiButton>(bar, 0, start, 20, length)
                            : place<uiButton>(bar, start, 0, length, 20);
        };
        bar = vertical ? place<uiScrollBar>(host, 100, 100, 20, 240)
                       : place<uiScrollBar>(host, 100, 100, 240, 20);
        bar->SetVertical(vertical);
        bar->SetLPLast(part(0, 20));
        thumb = part(20, 30);
        bar->SetLPMove(thumb);
        bar->SetLPNext(part(220, 20));
        bar->SetScrollRange(100, 10, 1);
    }
    // Takes a place on the screen, which is 100 more than the place in the bar. 110 is the middle
    // of the bar's width of 20.
    engine::Point at(float along) const
    {
        return vertical ? engine::Point{110, along} : engine::Point{along, 110};
    }
    void tapAt(float along) { tap(at(along).x, at(along).y); }
    LONG thumbAt() const { return vertical ? thumb->GetStartPosY() : thumb->GetStartPosX(); }

    BOOL vertical = FALSE;
    uiScrollBar* bar = nullptr;
    uiButton* thumb = nullptr;
};

TEST_F(ScrollBarTest, TheThumbStandsAndMovesOnItsTrack)
{
    for (const BOOL isVertical : {FALSE, TRUE}) {
        build(isVertical);
        const std::string command = isVertical ? "VERT_SCROLL " : "HORZ_SCROLL ";
        SCOPED_TRACE(isVertical ? "upright" : "lying");
        // Half of the way: 20 + 170 / 2 = 105. The 300 below is cut to 100, which gives 20 + 170 =
        // 190. Setting the position from code tells the owner nothing.
        bar->SetScrollPos(50);
        EXPECT_EQ(thumbAt(), 105);
        bar->SetScrollPos(300);
        EXPECT_EQ(thumbAt(), 190);
        EXPECT_EQ(told(), Log{});

        // The track, a page towards the finger.
        bar->SetScrollPos(95);
        // 125 lies before the thumb, so a page goes off: 95 - 10 = 85. 318 lies behind it: 95, and
        // then 100, because 105 is cut to the range.
        tapAt(125);
        tapAt(318);
        tapAt(318);
        EXPECT_EQ(told(), (Log{command + "85 0", command + "95 0", command + "100 0"}));

        // The arrows; the owner hears of a click that changes nothing too.
        bar->SetScrollPos(1);
        tapAt(105);
        tapAt(105);
        tapAt(325);
        // The second number tells the source: 1 for the first arrow, 3 for the last one, 0 for the
        // track.
        EXPECT_EQ(told(), (Log{command + "0 1", command + "0 1", command + "1 3"}));

        // The thumb goes along with the finger, as far as it can.
        bar->SetScrollPos(0);
        // The finger takes the thumb at 130, which is 10 pixels into it. 215 is 85 pixels on, half
        // of the 170, hence 50. 900 is far past the end.
        const engine::Point ways[] = {at(130), at(215), at(900), {900, 600}};
        down(ways[0].x, ways[0].y);
        for (const engine::Point& way : ways)
            move(way.x, way.y);
        EXPECT_EQ(thumbAt(), 190);
        EXPECT_EQ(isVertical ? thumb->GetStartPosX() : thumb->GetStartPosY(), 0);
        move(0, 0);
        EXPECT_EQ(thumbAt(), 20);
        up(0, 0);
        const Log said = told();
        // A move that leaves the position as it was is silent: the first way is the touch itself,
        // and the last one is still past the end. Letting go sends the position once more, with a
        // 2.
        EXPECT_EQ(said,
                  (Log{command + "50 0", command + "100 0", command + "0 0", command + "0 2"}));
        // The next round builds its bar at the same place, so the old one must not take its
        // touches.
        bar->RemoveSelf(TRUE);
    }
}

// Screens show their layouts at any scale.
TEST_F(ScrollBarTest, TheThumbKeepsToItsTrackAtAnyScale)
{
    for (const auto& [page, own] : {std::pair(0.5f, 1.0f), {1.0f, 1.5f}, {1.2f, 0.75f}}) {
        build(FALSE);
        host->SetScale(page);
        bar->SetScale(own);
        // Both scales multiply, as in 1.2 * 0.75 = 0.9. The finger's 85 pixels have to grow with
        // them to be half of the way again, while thumbAt() stays in units of the layout.
        const float scale = page * own;
        SCOPED_TRACE(scale);
        tagRECT before, now;
        thumb->GetWorldRectInScale(before);
        down(static_cast<float>(before.left + 5), static_cast<float>(before.top + 2));
        move(static_cast<float>(before.left + 5) + 85 * scale, static_cast<float>(before.top + 2));
        thumb->GetWorldRectInScale(now);
        EXPECT_NEAR(now.left - before.left, 85 * scale, 2);
        EXPECT_NEAR(now.top, before.top, 1);
        EXPECT_NEAR(bar->GetScrollPos(), 50, 2);
        move(959, 639);
        EXPECT_NEAR(thumbAt(), 190, 1);
        EXPECT_EQ(bar->GetScrollPos(), 100);
        move(0, 0);
        EXPECT_NEAR(thumbAt(), 20, 1);
        EXPECT_EQ(bar->GetScrollPos(), 0);
        up(0, 0);
        bar->RemoveSelf(TRUE);
    }
}

TEST_F(ScrollBarTest, TheRangeDecidesAboutPageLineAndUse)
{
    build(FALSE);
    const struct
    {
        LONG range, page, line;
        LONG wantedPage, wantedLine;
    } cases[] = {{100, 0, 0, 10, 1}, {5, 10, 7, 5, 5}, {0, 3, 3, 5, 5}, {20, -1, 4, 10, 4}};
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << "range " << test.range);
        bar->SetScrollPos(100);
        bar->SetScrollRange(test.range, test.page, test.line);
        EXPECT_EQ(bar->GetScrollPage(), test.wantedPage);
        EXPECT_EQ(bar->GetScrollLine(), test.wantedLine);
        EXPECT_EQ(bar->GetScrollPos(), std::min(test.range, bar->GetScrollPos()));
        EXPECT_EQ(bar->IsRender(), test.range > 0);
        EXPECT_EQ(thumb->IsEnabled(), test.range > 0);
    }
}

TEST_F(ScrollBarTest, TheOwnerMayDropItWhileItMoves)
{
    for (const bool atOnce : {false, true}) {
        SCOPED_TRACE(atOnce ? "at once" : "after the frame");
        build(FALSE);
        down(130, 110);
        // Runs inside the command that the next move raises, while the bar is still busy with that
        // move.
        host->onCommand = [&] { atOnce ? delete bar : static_cast<void>(bar->RemoveSelf(TRUE)); };
        move(200, 110);
        frame();
        move(220, 110);
        up(220, 110);
        // 70 pixels / 1.7 gives 41. The later move and the release find no bar and add nothing.
        EXPECT_EQ(told(), Log{"HORZ_SCROLL 41 0"});
    }
}

// ---- Message box

TEST_F(PartsTest, AMessageBoxClosesWithItsButtonsAndInTime)
{
    auto* box = place<uiMessageBox>(host, 10, 10, 200, 100);
    uiButton* ok = place<uiButton>(box, 0, 0, 20, 20);
    place<uiButton>(box, 50, 0, 20, 20); // of the layout
    auto* text = new uiBMText;
    text->Create("", 0, 0, nullptr, nullptr);
    box->AppendChild(text, 0, 50);
    box->SetLPOK(ok);
    box->SetLPOutText(text);

    wallClock = {1000, 0};
    EXPECT_EQ(uiMessageBox::CURRENT_SECOND(), 1000u);
    box->SetOutTime(2, 9);
    EXPECT_TRUE(text->IsRender());
    frame();
    EXPECT_STREQ(text->GetText(), "2秒后关闭");
    box->SetOutTime(0, 4);
    EXPECT_FALSE(text->IsRender());

    // Hits the second button, which was not given to SetLPOK, so the box stays open.
    tap(65, 15);
    EXPECT_TRUE(box->IsRender());
    box->SetReverseCenter(TRUE);
    // The button is still found at its old place: the box gets centred with the closing, not with
    // the call before. (960 - 200) / 2 = 380 and (640 - 100) / 2 = 270.
    tap(15, 15);
    EXPECT_FALSE(box->IsRender());
    EXPECT_EQ(box->GetStartPos(), (tagPOINT{380, 270}));
    EXPECT_EQ(told(), Log{});

    // Closed or not, the time runs, also past the last number that the clock has.
    wallClock = {4294966, 900'000};
    box->SetOutTime(2, 9);
    for (const char* words : {"2秒后关闭", "1秒后关闭", "0秒后关闭"}) {
        frame();
        EXPECT_STREQ(text->GetText(), words);
        ++wallClock.seconds;
    }
    EXPECT_EQ(told(), Log{});
    // Three frames, but one command: the timeout is told once, with the 9 from SetOutTime.
    frame(3);
    EXPECT_EQ(told(), Log{"MSGBOX_TIMEOUT 9 0"});
}
