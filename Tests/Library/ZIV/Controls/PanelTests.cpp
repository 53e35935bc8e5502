/*
 * Tests of a scrolling panel of buttons, driven by touches in screen pixels and by frames run by
 * hand. build() makes a new panel from a sample entry and a sample sign, and buildList() turns it
 * into a list of ten entries. drag() plays one touch from press to rest, after which the tests
 * compare the panel's place, the clicks its owner collected and the signs of its pages. The place
 * is negative when scrolled and, at rest, lies between the window's size less the panel's and 0.
 * Many case tables carry on from where the case before stopped, so their order matters.
 */
#include "Browse.h"

#include "PictureTest.h"

// Entries of 100 x 50 in a window of 300 x 200 at 100, 100; frames of its sign: another page, this
// one.
class PanelTest : public PictureTest
{
protected:
    struct Owner : GUI
    {
        LRESULT OnChildCommand(GUI*, UINT id, WPARAM, LPARAM entry) override
        {
            if (id == GCMD_BUTTON_CLICK)
                clicks.push_back(static_cast<int>(entry));
            return 0;
        }
        std::vector<int> clicks;
    };

    void SetUp() override
    {
        PictureTest::SetUp();
        animate("Entry", R"(size="100,50")", {R"(texrange="0,0,90,50")"});
        animate("Sign", R"(size="20,20")", {R"(texrange="0,0,20,20")", R"(texrange="9,0,20,20")"});
        window = new Owner;
        window->Create("window", 300, 200, nullptr, nullptr);
        root->AppendChild(window, 100, 100);
    }
    void build(UINT count, ScrollSizeStyle style, BOOL sideways)
    {
        // A test may build more than once, so the panel before is taken out of the window first.
        if (panel)
            panel->RemoveSelf(TRUE);
        panel = new uiBrowse;
        panel->Create("panel", 0, 0, nullptr, nullptr);
        window->AppendChild(panel, 0, 0);
        panel->SetScrollSizeStyle(style);
        panel->EnableScrollHor(sideways);
        panel->EnableScrollVer(!sideways);
        auto* entry = new uiButton;
        entry->FromAnimate("", "Test.Entry", nullptr);
        // The sample entry and sign are children of the panel and must be set before CreateButtons
        // and CreateSign make the others from them.
        panel->AppendChild(entry, 0, 0);
        panel->SetLPPanelBtn(entry);
        auto* sign = new GUI;
        sign->FromAnimate("", "Test.Sign", 0, 0, nullptr, nullptr);
        panel->AppendChild(sign, 5, 150);
        panel->SetLPPanelSign(sign);
        panel->SetDistanceX(95);
        panel->SetDistanceY(sideways ? 60 : 0);
        panel->SetStartXHor(0);
        panel->CreateButtons(count);
        panel->Arrange();
        panel->CreateSign();
    }
    // A list that is 590 high.
    void buildList()
    {
        build(10, SCROLL_CLAMPED, FALSE);
        // Entries are 50 high and 60 apart, which leaves gaps of 10 and ends at 9 * 60 + 50 = 590.
        for (UINT i = 0; i < 10; ++i)
            panel->GetButton(i)->SetStartPos(0, static_cast<LONG>(i) * 60);
        panel->SetSize(300, 590);
    }
    // One step a frame; where the panel rests in the end.
    POINT drag(POINT from, std::initializer_list<POINT> steps, bool restsInTheEnd = false)
    {
        float x = static_cast<float>(from.x), y = static_cast<float>(from.y);
        down(x, y);
        for (const POINT& step : steps) {
            move(x += static_cast<float>(step.x), y += static_cast<float>(step.y));
            frame();
        }
        // A frame without movement before the release takes away the speed, so the panel does not
        // glide on.
        if (restsInTheEnd)
            frame();
        up(x, y);
        // Long enough for a glide or a snap to end before the place is read.
        frame(65);
        return panel->GetStartPos();
    }
    // Empties the list as it is read, so a check sees the clicks since the last one.
    std::vector<int> clicked() { return std::exchange(window->clicks, {}); }

    Owner* window = nullptr;
    uiBrowse* panel = nullptr;
};

TEST_F(PanelTest, AListFollowsGlidesAndStopsAtItsEnds)
{
    buildList();
    const POINT finger{150, 250};
    // Cases go on from one another. A quick release glides ten times the step: 11 adds 110, and 30
    // followed by 12 adds 300, not 120. The list ends at 200 - 590 = -390, and at 0 on the other
    // side, where -48 + 70 is cut back.
    const struct
    {
        std::initializer_list<POINT> steps;
        bool rests;
        LONG stopsAt;
    } cases[] = {
        {{{0, -20}, {0, -20}}, true, -40},
        {{{0, -8}, {0, -10}, {0, -10}}, false, -68}, // too slow to glide
        {{{6, -11}}, false, -68 - 11 - 110},         // one frame is enough, and it may go askew
        {{{0, -15}, {0, -90}}, false, -390},         // the end
        {{{0, -60}}, true, -390},
        {{{0, 30}, {0, 12}}, false, -390 + 42 + 300},
        {{{0, 70}}, true, 0},
    };
    for (const auto& test : cases)
        EXPECT_EQ(drag(finger, test.steps, test.rests), (POINT{0, test.stopsAt}))
            << "first moved by " << test.steps.begin()->y;
    EXPECT_EQ(clicked(), std::vector<int>());
    EXPECT_EQ(panel->GetScrollPosY(), 0);

    // Out of the window at once
    drag({150, 110}, {{0, -15}});
    EXPECT_EQ(panel->GetStartPosY(), -165);
    // It stays where it came to rest, and where a finger stops it.
    panel->SetSize(300, 600);
    EXPECT_EQ(panel->GetStartPosY(), -165);
    // Moved by 20, the list stands at -185 and would glide to -385. The second touch stops it in
    // between, and a change of size must not move it from there.
    down(150, 250);
    move(150, 230);
    up(150, 230);
    frame(5);
    down(150, 250);
    const LONG stopped = panel->GetStartPosY();
    EXPECT_LT(stopped, -185);
    EXPECT_GT(stopped, -385);
    frame(5);
    panel->SetSize(300, 590);
    EXPECT_EQ(panel->GetStartPosY(), stopped);
    up(150, 250);

    // Without automatic scrolling the list has to be back at 0 when the release returns, as no
    // frame runs here.
    panel->SetAutoScroll(FALSE);
    panel->SetStartPos(0, 0);
    down(150, 250);
    move(150, 290);
    up(150, 290);
    EXPECT_EQ(panel->GetStartPosY(), 0);
}

TEST_F(PanelTest, AListThatFitsStaysAtTheTop)
{
    buildList();
    panel->SetSize(300, 180);
    // The list of 180 is lower than the window of 200, so there is nowhere to scroll.
    for (const LONG step : {0, -30, 30})
        EXPECT_EQ(drag({150, 150}, {{0, step}}).y, 0) << step;
}

TEST_F(PanelTest, AnEntryOutOfSightIsScrolledTo)
{
    buildList();
    // The list moves no further than needed. Entry 3 ends at 230, 30 below the window, hence -30;
    // entry 7 is in sight at -390; entry 5 starts at 300 and is brought to the top.
    const std::pair<UINT, LONG> cases[] = {{2, 0}, {3, -30}, {9, -390}, {7, -390}, {5, -300}};
    for (const auto& [entry, place] : cases) {
        panel->ShowEntry(entry);
        frame(65);
        EXPECT_EQ(panel->GetStartPosY(), place) << "entry " << entry;
    }
    // Also one that is in sight as the list glides by.
    panel->SetStartPos(0, 0);
    down(150, 250);
    move(150, 220);
    up(150, 220);
    frame();
    // Left alone, the list would glide on to -30 - 300 = -330, and entry 2, which starts at 120,
    // would be gone.
    panel->ShowEntry(2);
    frame(65);
    EXPECT_GE(panel->GetStartPosY(), -120);
    panel->SetStartPos(0, -300);
    down(150, 250);
    // While a finger is down the list belongs to it, and the request is dropped, not kept for
    // later.
    panel->ShowEntry(0); // not now
    frame(65);
    EXPECT_EQ(panel->GetStartPosY(), -300);
    up(150, 250);
}

TEST_F(PanelTest, FewEntriesStandInTheMiddle)
{
    // Three rows fit, so four entries take two columns: 95 + 100 = 195 wide, and (300 - 195) / 2
    // gives 52. Twenty entries are wider than the window and start at 0.
    for (const auto& [count, first, last] :
         {std::tuple{1u, 100, 100}, {4u, 52, 147}, {20u, 0, 570}}) {
        SCOPED_TRACE(testing::Message() << count << " entries");
        build(count, SCROLL_CLAMPED, TRUE);
        panel->CentreEntries();
        EXPECT_EQ(panel->GetButton(0)->GetStartPosX(), first);
        EXPECT_EQ(panel->GetButton(count - 1)->GetStartPosX(), last);
    }
}

TEST_F(PanelTest, OnlyATapClicks)
{
    buildList();
    // What counts is how far the finger has been from its start, not where it ends, so going 30
    // away and back is no tap. The sideways moves from 120 to 180 stay on the entry and still
    // don't click.
    const struct
    {
        POINT from;
        std::initializer_list<POINT> steps;
        std::vector<int> clicks;
    } cases[] = {
        {{150, 125}, {}, {0}},
        {{150, 285}, {{0, 4}}, {3}},
        {{150, 125}, {{0, 5}, {0, 9}}, {0}}, // half a finger is 20
        {{150, 125}, {{0, 9}, {0, 9}, {0, 9}}, {}},
        {{150, 125}, {{0, -30}, {0, 30}}, {}}, // and back
        {{120, 125}, {{60, 0}}, {}},           // sideways, where it can't go
        {{120, 125}, {{60, 0}, {-60, 0}}, {}},
        {{150, 155}, {}, {}}, // between two
        {{250, 125}, {}, {}}, // beside them
    };
    for (const auto& test : cases) {
        panel->SetStartPos(0, 0);
        drag(test.from, test.steps, true);
        EXPECT_EQ(clicked(), test.clicks) << test.from.x << ',' << test.from.y;
    }
    // A touch that stops a list; the next one is for an entry.
    down(150, 225);
    move(150, 205);
    up(150, 205);
    frame(10);
    // The first tap stops the gliding list and must not click, which the check at the start of the
    // second turn shows. The entry's place is read anew because the list has moved.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(clicked(), std::vector<int>());
        RECT entry;
        panel->GetButton(4)->GetWorldRect(entry);
        drag({entry.left + 20, entry.top + 20}, {});
    }
    EXPECT_EQ(clicked(), std::vector{4});
    panel->SetStartPos(0, 0);
    // All in one frame
    down(150, 225);
    move(150, 205);
    up(150, 205);
    EXPECT_EQ(clicked(), std::vector<int>());
}

TEST_F(PanelTest, AFingerThatComesAcrossMovesNothing)
{
    buildList();
    // The press is outside the window, so the panel ignores the moves that later cross it.
    down(50, 50);
    for (const float y : {120.f, 160.f, 240.f})
        move(150, y);
    up(150, 240);
    frame(65);
    EXPECT_EQ(panel->GetStartPos(), POINT());
    EXPECT_EQ(clicked(), std::vector<int>());
}

// Screens show their layouts at any scale.
TEST_F(PanelTest, AListKeepsToItsAxisAtAnyScale)
{
    for (const float scale : {0.42f, 0.625f, 1.1f}) {
        SCOPED_TRACE(scale);
        buildList();
        root->SetScale(scale);
        RECT seen;
        panel->GetButton(2)->GetWorldRectInScale(seen);
        // Five drags of 13 screen pixels make 65, which at a scale of 0.625 is 104 in the panel.
        // The tolerance is one screen pixel a drag. The slight sideways part must not show.
        for (int i = 0; i < 5; ++i)
            drag({seen.left + 20, seen.top + 9}, {{1, -7}, {2, -6}}, true);
        EXPECT_EQ(panel->GetStartPosX(), 0);
        EXPECT_NEAR(panel->GetStartPosY(), -65 / scale, 5 / scale);
        panel->SetStartPos(0, 0);
        // Drags this short may count as taps, so their clicks are dropped before the real tap.
        clicked();
        drag({seen.left + 20, seen.top + 9}, {});
        EXPECT_EQ(clicked(), std::vector{2});
        root->SetScale(1);
    }
}

TEST_F(PanelTest, PagesSnapAndTheirSignsFollow)
{
    build(20, SCROLL_PAGES, TRUE); // nine on a page
    // Twenty entries at nine a page need three pages of 300.
    EXPECT_EQ(panel->GetGuiW(), 900);
    EXPECT_EQ(panel->GetColCount(), 3u);
    EXPECT_EQ(panel->GetRowCount(), 7u);
    const auto signs = [&] {
        std::string all;
        // The signs hang in the window as siblings after the panel, so they stay in place while it
        // scrolls.
        for (GUI* sign = panel; (sign = window->GetNextChild(sign));)
            all += std::to_string(sign->GetAniFrameFocus()) + "@" +
                   std::to_string(sign->GetStartPosX()) + " ";
        return all;
    };
    EXPECT_EQ(signs(), "1@105 0@145 0@185 ");
    // Cases go on from one another. A slow drag turns the page after more than half of its 300, so
    // 150 falls back and 151 goes on. A quick one turns it even after 5, unless the panel is at
    // its end.
    const struct
    {
        std::initializer_list<POINT> steps;
        bool rests;
        LONG stopsAt;
        const char* signs;
    } cases[] = {
        {{{-149, 0}}, true, 0, "1@105 0@145 0@185 "},
        {{{-150, 0}}, true, 0, "1@105 0@145 0@185 "},
        {{{-151, 0}}, true, -300, "0@105 1@145 0@185 "},
        {{{-20, 0}}, false, -600, "0@105 0@145 1@185 "},
        {{{-90, 0}}, false, -600, "0@105 0@145 1@185 "},
        {{{5, 0}}, false, -300, "0@105 1@145 0@185 "},
        {{{9, 0}, {90, 0}}, false, 0, "1@105 0@145 0@185 "},
        {{{90, 0}}, false, 0, "1@105 0@145 0@185 "},
        {{{-20, 0}}, false, -300, "0@105 1@145 0@185 "},
        {{{-700, 0}}, false, -600, "0@105 0@145 1@185 "}, // out over the left edge
        {{{700, 0}}, false, 0, "1@105 0@145 0@185 "},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << "first moved by " << test.steps.begin()->x);
        EXPECT_EQ(drag({250, 200}, test.steps, test.rests), (POINT{test.stopsAt, 0}));
        EXPECT_EQ(signs(), test.signs);
    }
    panel->SetAutoScroll(FALSE);
    // Without automatic scrolling the page still snaps: 160 is past the half.
    EXPECT_EQ(drag({250, 200}, {{-160, 0}}), (POINT{-300, 0}));
    EXPECT_EQ(signs(), "0@105 1@145 0@185 ");

    // Smaller than its page, it can't leave it.
    build(1, SCROLL_PAGES, TRUE);
    panel->SetSize(150, 200);
    EXPECT_EQ(drag({150, 120}, {{-30, 0}}), POINT());
}
