/*
 * Tests a player's hand of tiles: choosing and playing by touch, dragging, and the flights of a
 * deal, a draw, a sort and jokers. The fixture puts the hand into a Seat that owns it, and the
 * commands of the hand reach Seat::OnChildCommand, which logs them and then lets a test react
 * through onCommand. Tests act with tap(), press() and drag(), let time pass with frame(), and
 * compare reports() with what should have been told. One long random test also checks that no
 * sequence of operations leaves traces in the picture.
 */
#include "TileTest.h"

#include <array>
#include <random>

namespace {

// What the seat view hears from a hand.
class Seat : public GUI
{
public:
    explicit Seat(Log& log) : m_log(log) {}
    LRESULT OnChildCommand(GUI*, UINT id, WPARAM w, LPARAM l) override
    {
        // Commands with a lower number leave no entry. Higher ones without a text of their own are
        // logged by number, so an unexpected one makes a comparison fail.
        if (id < GCMD_MAH_OUT)
            return 0;
        // wparam is the index: 0 is a key, 1 a touch and 2 a drag. With at() any other value
        // throws instead of reading past the array.
        constexpr std::array kGestures = {" by key", " by touch", " by drag"};
        const std::string tile = std::to_string(l);
        m_log.push_back(id == GCMD_MAH_CHOSEN    ? (w ? "raised " : "let down ") + tile
                        : id == GCMD_MAH_OUT     ? "played " + tile + kGestures.at(w)
                        : id == GCMD_MAH_FLY_END ? (l ? "landed after a sort" : "landed")
                                                 : "command " + std::to_string(id));
        // Runs after the entry is written, so whatever the action causes is logged behind it. The
        // copy keeps the function alive even if onCommand is replaced while it runs.
        if (const auto action = onCommand)
            action(id);
        return 0;
    }
    std::function<void(UINT)> onCommand;

private:
    Log& m_log;
};

} // namespace

// The own hand, at the lower edge of the window: tiles of 40 x 56, a chosen one 18 higher.
class HandMahTest : public TileTest
{
protected:
    void SetUp() override
    {
        TileTest::SetUp();
        seat = new Seat(told);
        // 74 is the 56 of a tile plus the 18 that a chosen one rises. With the seat at 500, a
        // resting tile spans 518 to 574 in the window and a raised one 500 to 556.
        seat->Create("seat", 700, 74, nullptr, nullptr);
        root->AppendChild(seat, 0, 500);
        hand = addView();
        seat->AppendChild(hand, 0, 0);
        hand->SetOwner(seat);
    }

    void show(int count)
    {
        hand->SetMahs(mahs(count));
        frame();
        // Drops what the new tiles may have caused, so that a test starts with an empty log.
        reports();
    }
    // What the hand has sent since the last call.
    Log reports() { return std::exchange(told, {}); }
    // The middle of a tile that isn't raised.
    static float middle(int index) { return static_cast<float>(40 * index + 20); }
    // 550 lies in the span of a resting tile and in that of a raised one, so the same touch hits
    // either.
    void press(int index) { down(middle(index), 550); }
    void tap(int index)
    {
        press(index);
        up(middle(index), 550);
    }
    // Drags the tile that the finger is on.
    void drag(float x, float y)
    {
        move(x, y);
        frame();
    }
    std::string shown()
    {
        std::string text;
        for (const MahUI* mah : hand->GetMahUIs())
            text += mah->IsVisible() ? 'x' : '-';
        return text;
    }
    int framesUntilHeard(int most)
    {
        // Gives the number of the first frame after which the log holds something, or 0 if it
        // stays empty. The log has to be empty beforehand, or the answer is 1 whatever happens,
        // and it is left for reports() to fetch.
        for (int count = 1; count <= most; ++count) {
            frame();
            if (!told.empty())
                return count;
        }
        return 0;
    }

    Log told;
    Seat* seat = nullptr;
    HandMahUI* hand = nullptr;
};

// ---- Whatever has happened to a view, it ends as a new one with the same tiles would look.

TEST_F(HandMahTest, EndsLikeANewOne)
{
    // The fixed seed repeats the same run, so a round that fails can be looked at again.
    std::mt19937 random(20240);
    const auto below = [&](size_t limit) { return static_cast<int>(random() % limit); };
    const auto some = [&] {
        // From 0 to 14 tiles in any order, some of them chosen, greyed or jokers of kind 1 to 3.
        std::vector<TMAH_C> records = mahs(below(15));
        std::ranges::shuffle(records, random);
        for (TMAH_C& record : records) {
            record.chosen = below(8) == 0;
            record.disabled = below(4) == 0;
            record.joker = below(6) == 0 ? static_cast<BYTE>(below(3) + 1) : 0;
        }
        return records;
    };
    // The index goes up to 13 however few tiles there are, so the operations are also asked about
    // a tile that the hand lacks.
    const auto any = [&] { return hand->GetMahUI(static_cast<size_t>(below(14))); };
    const auto again = [&] {
        // The tiles that the hand holds right now, with other marks. FlyJokerMah refuses records
        // that don't match the hand, so random ones would seldom get anywhere.
        std::vector<TMAH_C> records;
        hand->GetMahs(records);
        for (TMAH_C& record : records) {
            record.disabled = below(2);
            record.joker = record.mah % 5 == 0;
        }
        return records;
    };
    // Each of these has to be harmless at any moment: in mid-flight, with an empty hand, or with a
    // finger that moves or lifts without having touched. The touches fall from 470 to 589, so
    // above, on and below the tiles.
    const std::function<void()> operations[] = {
        [&] { hand->SetMahs(some()); },
        [&] { hand->AddOneMah(mahs(27)[static_cast<size_t>(below(27))]); },
        [&] { hand->AddMahs(some()); },
        [&] { hand->SetChosenMah(some()); },
        [&] { hand->StopMahMoving(); },
        [&] { hand->FlyNext4Mah(static_cast<size_t>(below(20))); },
        [&] { hand->ClearSleepMahUIs(); },
        [&] { hand->UpdateShadow(); },
        [&] { hand->SetDisable(again()); },
        [&] { hand->ClearDisabledMahs(); },
        [&] { hand->SetChooseMahUI(any(), below(2)); },
        [&] { hand->ClearChosenMah(); },
        [&] { hand->SetEnableOut(below(2)); },
        [&] { hand->OutMah(any(), 0); },
        [&] { hand->GetMahCount() >= 4 ? hand->FlyTakeFirstMahs() : hand->FlyLastMah(); },
        [&] { hand->FlyLastMah(); },
        [&] { hand->FlySortMahs(static_cast<BYTE>(below(4))); },
        [&] { hand->FlyJokerMah(again()); },
        [&] { hand->SetGatherID(static_cast<BYTE>(below(4) + 1)); },
        [&] { hand->SetGroupID(static_cast<BYTE>(below(2) + 1)); },
        [&] { hand->SetMahOrder(below(4) == 0); },
        [&] { hand->SetMahArr(below(4) == 0); },
        [&] { down(middle(below(15)), static_cast<float>(470 + below(120))); },
        [&] { drag(static_cast<float>(below(700)), static_cast<float>(below(640))); },
        [&] { up(static_cast<float>(below(700)), static_cast<float>(below(640))); },
        [&] { frame(below(40)); },
        [&] { frame(); },
    };
    // The table takes each tile that is played.
    seat->onCommand = [&](UINT id) {
        // Changes the hand while it is still telling of the played tile, so the hand must cope
        // with losing its tiles inside its own command. Which tile goes doesn't matter here, just
        // that there is one less.
        if (id != GCMD_MAH_OUT)
            return;
        std::vector<TMAH_C> rest;
        hand->GetMahs(rest);
        rest.pop_back();
        hand->SetEnableOut(FALSE);
        hand->SetMahs(rest);
    };
    for (int round = 0; round < 300; ++round) {
        // Between 1 and 25 operations. The hand is not renewed between rounds, so each round
        // starts from what the last one left.
        for (int step = below(25); step >= 0; --step)
            operations[below(std::size(operations))]();
        // Ends a touch that may still be going on, far from the hand, and then leaves enough time
        // for every flight to finish. Only a hand at rest can be compared.
        up(900, 10);
        hand->SetEnableOut(FALSE);
        frame(400);

        std::vector<TMAH_C> records;
        hand->GetMahs(records);
        // With an order set, GetMahs gives the tiles the other way round than SetMahs takes them.
        // Without this the new view would show them reversed.
        if (hand->GetMahOrder() != 0)
            std::ranges::reverse(records);
        // Gather, group, order and direction may all have been changed by now, so the new view
        // takes them from the hand.
        auto* fresh = addView(0, 0, hand->GetMahParam());
        fresh->SetMahs(records);
        frame();
        ASSERT_EQ(picture(hand), picture(fresh)) << "round " << round;
        ASSERT_EQ(hand->GetSize(), fresh->GetSize());
        // A joker flight switches touches off for a while, and they have to be back on at the end.
        ASSERT_TRUE(hand->IsCapture());
        // Otherwise 300 views would pile up under the root.
        fresh->RemoveSelf(TRUE);
    }
}

TEST_F(HandMahTest, TellsWhatItHolds)
{
    show(5);
    // The hand holds 17 to 21, each once. The second 20 finds no partner, so just two tiles are
    // chosen.
    EXPECT_TRUE(hand->SetChosenMah(mahs({18, 20, 20})));
    EXPECT_EQ(reports(), Log{}); // nobody has touched them
    std::vector<TMAH_C> chosen;
    EXPECT_TRUE(hand->GetChosenMah(chosen));
    EXPECT_EQ(chosen.size(), 2u);
    frame();
    EXPECT_EQ(hand->GetMahUI(1)->GetStartPos(), (POINT{40, 0}));
    EXPECT_FALSE(hand->SetChosenMah({}));

    hand->GetMahUI(1)->SetDisable(TRUE);
    hand->GetMahUI(4)->SetDisable(TRUE);
    using testing::ElementsAre;
    using testing::Pair;
    const auto view = [&](size_t index) { return hand->GetMahUI(index); };
    EXPECT_THAT(hand->GetDisabledMahUIs(), ElementsAre(Pair(1, view(1)), Pair(4, view(4))));
    EXPECT_THAT(hand->GetEnabledMahUIs(),
                ElementsAre(Pair(0, view(0)), Pair(2, view(2)), Pair(3, view(3))));
    BYTE index = 9;
    EXPECT_TRUE(hand->GetMahUIIndex(view(3), index));
    // The 9 from above has been overwritten. For a view that is no tile of the hand the index
    // becomes 0, so the return value has to be looked at first.
    EXPECT_EQ(index, 3);
    EXPECT_FALSE(hand->GetMahUIIndex(hand, index));
    EXPECT_EQ(index, 0);
    std::vector<BYTE> codes;
    hand->GetMahs(codes);
    EXPECT_THAT(codes, ElementsAre(17, 18, 19, 20, 21));
}

// The tile may have been made elsewhere. Where it will stand is known before it comes.
TEST_F(HandMahTest, TakesMoreTiles)
{
    for (const BYTE column : {0, 1}) {
        hand->SetMahArr(column);
        hand->SetMahs({});
        for (int count = 0; count < 3; ++count) {
            frame();
            // The place is given in the coordinates of the window, so it can be compared with
            // GetWorldPos below.
            const POINT place = hand->GetAddMahPos();
            MahUI* mah = hand->GetOneMahUI(hand);
            mah->SetMah(mahs(1).front());
            EXPECT_TRUE(hand->AddOneMahUI(mah));
            // A tile that is already in the hand is not taken a second time.
            EXPECT_FALSE(hand->AddOneMahUI(mah));
            frame();
            EXPECT_EQ(mah->GetWorldPos(), place);
        }
        EXPECT_EQ(hand->AddMahs(mahs(4)), 4);
        // Three single tiles and the four added together.
        EXPECT_EQ(hand->GetMahCount(), 7);
    }
    EXPECT_FALSE(hand->AddOneMahUI(nullptr));
}

TEST_F(HandMahTest, TilesMayTakeNoTouch)
{
    hand->SetMahs(mahs(3));
    hand->SetSubUICapture(FALSE);
    frame();
    tap(1);
    EXPECT_EQ(reports(), Log{});
    // New tiles take touches again, although SetSubUICapture had switched them off for the old
    // ones.
    show(3);
    // The tap before was at the same place, and without this the next one would pass for the
    // second half of a double touch.
    endDoubleTouch();
    tap(1);
    EXPECT_EQ(reports(), Log{"raised 18"});
}

TEST_F(HandMahTest, TheShadowLiesBelowAllTiles)
{
    hand->SetMahParam({2, 3});
    show(4);
    // The first child is drawn first, hence below all the tiles.
    GUI* shadow = hand->GetNextChild(nullptr);
    EXPECT_EQ(shadow->GetCaption(), "阴影");
    EXPECT_EQ(shadow->GetGuiW(), hand->GetGuiW() + 10);
    hand->ShowShadow(FALSE);
    EXPECT_FALSE(shadow->IsVisible());
    // Updating undoes ShowShadow(FALSE), but an empty hand has no visible shadow, and for a gather
    // of 99 there is none to be made.
    EXPECT_TRUE(hand->UpdateShadow());
    EXPECT_TRUE(shadow->IsVisible());
    show(0);
    EXPECT_FALSE(shadow->IsVisible());
    hand->SetGatherID(99);
    EXPECT_FALSE(hand->UpdateShadow());
}

// ---- Playing a tile

TEST_F(HandMahTest, TwoTouchesPlayATile)
{
    show(13);
    tap(2);
    EXPECT_EQ(reports(), Log{"raised 19"});
    tap(4);
    // One tile at a time is raised, and the old one is let down before the new one is told.
    EXPECT_EQ(reports(), (Log{"let down 19", "raised 21"}));
    tap(4); // not yet our turn
    EXPECT_EQ(reports(), Log{});
    frame(10);
    // The refused tap has left the tile raised: 4 * 40 is 160, and 0 is the raised height.
    EXPECT_EQ(hand->GetChosenMahUI()->GetStartPos(), (POINT{160, 0}));

    hand->SetEnableOut(TRUE);
    // Playing doesn't take the tile away here, it merely ends the turn. That alone has to stop the
    // drag and the tap that follow.
    seat->onCommand = [&](UINT id) {
        if (id == GCMD_MAH_OUT)
            hand->SetEnableOut(FALSE);
    };
    down(middle(4), 530);
    move(middle(4), 300);
    up(middle(4), 300); // neither played twice by the way that the finger takes
    tap(4);
    EXPECT_EQ(reports(), Log{"played 21 by touch"});
}

// A raised tile leaves a gap below it, where the finger still is.
TEST_F(HandMahTest, TwoTouchesAtItsLowerEdgePlayATile)
{
    const auto touch = [this](int index) {
        // 570 is within a resting tile, which ends at 574, but below a raised one, which ends at
        // 556. The second touch therefore falls into the gap.
        down(middle(index), 570);
        up(middle(index), 570);
        frame(12);
        return reports();
    };
    show(13);
    hand->SetEnableOut(TRUE);
    EXPECT_EQ(touch(2), Log{"raised 19"});
    EXPECT_EQ(touch(2), Log{"played 19 by touch"});
    // Nobody has removed the played 19, so it is still the raised tile and is let down now.
    EXPECT_EQ(touch(4), (Log{"let down 19", "raised 21"}));

    // The new hand has the same codes but is a new set of tiles, so a touch that follows at once
    // must not raise the one that now stands there.
    seat->onCommand = [this](UINT) { hand->SetMahs(mahs(13)); };
    EXPECT_EQ(touch(4), Log{"played 21 by touch"});
    EXPECT_EQ(touch(4), Log{}) << "meant for the tile that was there";
}

TEST_F(HandMahTest, ATileIsDraggedOut)
{
    struct Way
    {
        const char* what;
        std::vector<POINT> path; // from the middle of the third tile
        bool enabled;
        const char* played;
    };
    // The third tile has its middle at 40 * 2 + 20 = 100 and is pressed at 550. The trembling
    // finger goes up by just 20, while the last way goes far enough but comes without the right to
    // play.
    const Way ways[] = {
        {"out of the hand", {{100, 480}, {300, 300}}, true, "played 19 by drag"},
        {"back again", {{100, 480}, {300, 300}, {100, 560}}, true, ""},
        {"a trembling finger", {{100, 530}}, true, ""},
        {"not his turn", {{100, 300}}, false, ""},
    };
    for (const Way& way : ways) {
        SCOPED_TRACE(way.what);
        show(13);
        hand->SetEnableOut(way.enabled);
        // Each way presses the same spot, which would otherwise count as a double touch.
        endDoubleTouch();
        press(2);
        for (const POINT& point : way.path)
            drag(static_cast<float>(point.x), static_cast<float>(point.y));
        up(static_cast<float>(way.path.back().x), static_cast<float>(way.path.back().y));
        EXPECT_EQ(reports(), *way.played ? (Log{"raised 19", way.played}) : Log{"raised 19"});
        frame(10);
        if (!*way.played) {
            // A tile that is not played returns to its own column and stays raised.
            EXPECT_EQ(hand->GetMahUI(2)->GetStartPos(), (POINT{80, 0}));
            // It also has to be back between its neighbours in the order of the children, or it
            // would be drawn over the wrong ones.
            EXPECT_EQ(hand->GetNextChild(hand->GetMahUI(1)), hand->GetMahUI(2));
        }
    }
}

TEST_F(HandMahTest, ADraggedTileFloatsAboveTheFinger)
{
    for (const FLOAT scale : {1.0f, 0.5f}) {
        seat->SetScale(scale);
        show(13);
        hand->SetEnableOut(TRUE);
        const auto seen = [&] {
            RECT rect;
            return hand->GetMahUI(2)->GetWorldRectInScale(rect);
        };
        const RECT start = seen();
        const LONG height = start.bottom - start.top;
        // The finger takes the tile 3 from its left edge and 3 above its lower one. Sideways this
        // grip is kept, so at 300 the left edge is at 297. Upwards the tile is moved clear of the
        // finger by half its height: at full scale 200 - 56 / 2 is 172, at half scale 200 - 28 / 2
        // is 186.
        down(static_cast<float>(start.left + 3), static_cast<float>(start.bottom - 3));
        drag(300, 200);
        EXPECT_NEAR(seen().left, 297, 1);
        EXPECT_NEAR(seen().bottom, 200 - height / 2, 1);
        up(300, 200);
    }
}

// The turn ends, or other tiles come, while the finger holds one.
TEST_F(HandMahTest, ADraggedTileMayLoseItsRightToBePlayed)
{
    for (const bool otherTiles : {false, true}) {
        SCOPED_TRACE(otherTiles ? "other tiles come" : "his turn is over");
        show(13);
        hand->SetEnableOut(TRUE);
        press(2);
        drag(100, 300);
        // With other tiles the hand may still play, so it is the exchange itself that has to end
        // the drag.
        if (otherTiles)
            hand->SetMahs(mahs(13));
        else
            hand->SetEnableOut(FALSE);
        drag(100, 200);
        up(100, 200);
        EXPECT_EQ(reports(), Log{"raised 19"});
        frame(10);
        // A tile that lost its turn stays raised at 0, while the new one in its place was never
        // chosen and rests at 18.
        EXPECT_EQ(hand->GetMahUI(2)->GetStartPos(), (POINT{80, otherTiles ? 18 : 0}));
    }
}

TEST_F(HandMahTest, ATileWhoseTouchIsTakenAwayGoesBack)
{
    show(13);
    hand->SetEnableOut(TRUE);
    press(2);
    drag(100, 300);
    // The finger is where letting go would play the tile, but a cancelled touch is not a release.
    touch(engine::Input::TouchPhase::Cancelled, 100, 300);
    EXPECT_EQ(reports(), Log{"raised 19"}); // not played
    frame(10);
    EXPECT_EQ(hand->GetMahUI(2)->GetStartPos(), (POINT{80, 0}));
}

// An action button shows what it would take as soon as the finger is on it.
TEST_F(HandMahTest, ADraggedTileIsPlayedAlsoOverAnActionButton)
{
    std::vector<TMAH_C> greyed = mahs(13);
    for (TMAH_C& mah : greyed)
        mah.disabled = TRUE;
    show(13);
    hand->SetEnableOut(TRUE);
    press(2);
    drag(100, 300);
    // All tiles turn grey in the middle of the drag. A grey tile can't be played afresh, as the
    // next test shows, but one that is already under way still can.
    hand->SetDisable(greyed);
    up(100, 300);
    EXPECT_EQ(reports(), (Log{"raised 19", "played 19 by drag"}));
}

TEST_F(HandMahTest, OnlyATileThatMayBePlayedIs)
{
    show(3);
    hand->SetEnableOut(TRUE);
    MahUI* mah = hand->GetMahUI(1);
    // Never added to the hand, so the hand must refuse it just as it refuses null.
    MahUI stranger;
    EXPECT_FALSE(hand->OutMah(nullptr, 0));
    EXPECT_FALSE(hand->OutMah(&stranger, 0));
    mah->SetDisable(TRUE);
    EXPECT_FALSE(hand->OutMah(mah, 0));
    // A greyed tile can't even be raised.
    tap(1);
    EXPECT_EQ(reports(), Log{});
    // Tells how many tiles were grey.
    EXPECT_EQ(hand->ClearDisabledMahs(), 1);
    EXPECT_TRUE(hand->OutMah(mah, 0));
    EXPECT_EQ(reports(), Log{"played 18 by key"});
}

// A button beside the hand plays the raised tile, so that has to wait for the end of the touch.
TEST_F(HandMahTest, ATouchElsewhereLetsTheTileDown)
{
    show(13);
    hand->SetEnableOut(TRUE);
    tap(3);
    reports();
    // This is outside the seat view, which is 700 wide. The tile is let down one frame after the
    // release, so whatever the release sets off still finds it raised.
    down(900, 100);
    frame();
    EXPECT_TRUE(hand->GetChosenMahUI());
    up(900, 100);
    EXPECT_TRUE(hand->GetChosenMahUI());
    frame();
    EXPECT_EQ(reports(), Log{"let down 20"});

    tap(3);
    reports();
    // 13 tiles end at 520, so 690 is beside them. Here the tile is let down as soon as the finger
    // touches.
    down(690, 550); // beside the tiles, but on the seat view
    EXPECT_EQ(reports(), Log{"let down 20"});
    up(690, 550);
}

// ---- Flights

TEST_F(HandMahTest, ADealComesInFours)
{
    hand->SetPutDownEffect("Test.Click");
    struct Deal
    {
        int count;
        std::vector<std::string> steps; // what is to be seen after each group has started
    };
    // The last group takes what is left, as 14 is 4 + 4 + 4 + 2. Three tiles don't make a group:
    // nothing starts, and they are still hidden.
    const Deal deals[] = {
        {14, {"xxxx----------", "xxxxxxxx------", "xxxxxxxxxxxx--", "xxxxxxxxxxxxxx"}},
        {8, {"xxxx----", "xxxxxxxx"}},
        {3, {"---"}},
    };
    for (const Deal& deal : deals) {
        SCOPED_TRACE(testing::Message() << deal.count << " tiles");
        show(deal.count);
        // Clears the count, so that just the sounds of this deal are compared below.
        sounds();
        hand->FlyTakeFirstMahs();
        for (size_t step = 0; step < deal.steps.size(); ++step) {
            EXPECT_EQ(shown(), deal.steps[step]);
            // The second group follows sooner than the later ones.
            if (step + 1 < deal.steps.size())
                frame(step == 0 ? 12 : 42);
        }
        frame(100);
        // The end is told once for the whole deal, but there is one sound for each group.
        EXPECT_EQ(reports(), deal.count < 4 ? Log{} : Log{"landed"});
        EXPECT_EQ(sounds(), deal.count < 4 ? 0 : deal.steps.size());
    }
}

// Also right after the tiles have come.
TEST_F(HandMahTest, ADealMayGoOnInTheMiddle)
{
    hand->SetMahs(mahs(8));
    // The argument is the index of the first tile that flies: 0 to 3 stand at 18 already, and 4
    // starts 100 higher, at -82.
    hand->FlyNext4Mah(4);
    frame();
    EXPECT_EQ(hand->GetMahUI(3)->GetStartPos(), (POINT{120, 18}));
    EXPECT_EQ(hand->GetMahUI(4)->GetStartPos(), (POINT{160, 18 - 100}));
    EXPECT_EQ(framesUntilHeard(60), 41);
    EXPECT_EQ(reports(), Log{"landed"});
}

TEST_F(HandMahTest, TheDrawnTileFallsIntoItsPlace)
{
    show(14);
    hand->FlyLastMah();
    const MahUI* last = hand->GetMahUI(13);
    EXPECT_EQ(last->GetStartPos(), (POINT{520, 18 - 100}));
    // The tile starts invisible and is fully opaque again when it lands.
    EXPECT_EQ(last->GetNextChild(nullptr)->GetAlpha(), 0);
    EXPECT_EQ(framesUntilHeard(60), 40);
    EXPECT_EQ(reports(), Log{"landed"});
    EXPECT_EQ(last->GetStartPos(), (POINT{520, 18}));
    EXPECT_EQ(last->GetNextChild(nullptr)->GetAlpha(), 255);
}

TEST_F(HandMahTest, ASortWaitsAndThenFalls)
{
    show(13);
    hand->FlySortMahs(1);
    // The two calls are two steps: the first is reported as the end of a sort, the second as a
    // plain landing. Nothing may be told after that.
    EXPECT_NEAR(framesUntilHeard(60), 31, 1);
    EXPECT_EQ(reports(), Log{"landed after a sort"});
    hand->FlySortMahs(2);
    EXPECT_EQ(framesUntilHeard(60), 20);
    EXPECT_EQ(reports(), Log{"landed"});
    frame(60);
    EXPECT_EQ(reports(), Log{});

    // New tiles have nothing to do with what the old ones were waiting for.
    hand->FlySortMahs(1);
    // Setting tiles drops the pending end of the sort, so no message may come from it later.
    show(13);
    EXPECT_EQ(framesUntilHeard(60), 0);
}

// The rest of a deal that is stopped is there at once, and its end is told.
TEST_F(HandMahTest, MovesCanBeStopped)
{
    show(13);
    const std::string still = picture(hand);
    hand->FlyTakeFirstMahs();
    frame(5);
    // Only the first group has started by now. Stopping has to show the others as well and report
    // the end at once, without a frame in between, and it must not be reported again later.
    hand->StopMahMoving();
    EXPECT_EQ(shown(), "xxxxxxxxxxxxx");
    EXPECT_EQ(reports(), Log{"landed"});
    frame(60);
    EXPECT_EQ(picture(hand), still);
    EXPECT_EQ(reports(), Log{});
}

TEST_F(HandMahTest, JokersMoveToTheFront)
{
    show(5);
    std::vector<TMAH_C> records = mahs(5);
    // The codes are 17 to 21, so 19 and 21 become jokers of kind 1 and move, and 20 gets kind 2.
    // The order afterwards is 19, 21, 17, 18, 20: jokers and the others each keep their own
    // sequence.
    records[2].joker = records[4].joker = 1;
    records[3].joker = 2; // marked, but it stays
    // Four records don't fit a hand of five, so nothing is moved.
    EXPECT_FALSE(hand->FlyJokerMah(mahs(4)));
    EXPECT_TRUE(hand->FlyJokerMah(records));
    // The hand takes no touches while the tiles change places, and takes them again once they have
    // landed.
    EXPECT_FALSE(hand->IsCapture());
    frame(70);
    EXPECT_TRUE(hand->IsCapture());
    std::vector<TMAH_C> now;
    hand->GetMahs(now);
    EXPECT_EQ(now,
              (std::vector<TMAH_C>{records[2], records[4], records[0], records[1], records[3]}));
    EXPECT_EQ(hand->GetMahUI(0)->GetStartPos(), (POINT{0, 18}));

    // This counts as success, but no flight starts, so touches are not switched off.
    EXPECT_TRUE(hand->FlyJokerMah(now)); // they are there already
    EXPECT_TRUE(hand->IsCapture());
}
