/*
 * Puts the table logic into a state, by its data, by direct calls or by messages, and checks what
 * it then tells a recording window to show, fly or play. The first tests need no nodes: they read
 * the recorded commands by event and key, and window.forget() drops old ones where a result must
 * come from the latest call. The number that ends a player's key is a position, not a seat: in
 * LogicTest his own seat 0 stands at position 1, so seat 3 is at position 0. TableNodesTest
 * registers real nodes with the window, so that places, sizes, frames and taps can be checked too.
 */
#include "LogicTest.h"

#include "GuiTest.h"
#include "TileText.h"
#include "TileViewInterfaces.h"

#include <utility>

// What stands around the tiles, and which tiles are shown how.

namespace {

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;
using testing::ElementsAre;
using testing::IsEmpty;

// ACT_CKONG and ACT_TKONG share the KONG button, and ACT_PLAY has none: alone it leaves the whole
// panel hidden, as the first case shows.
TEST_F(LogicTest, OnlyOpenActionsHaveButtons)
{
    const struct
    {
        int32_t power;
        std::vector<std::string> buttons;
    } cases[] = {
        {ACT_PLAY, {}},
        {ACT_CANCEL | ACT_PUNG, {"KW_ACT_BTN_CANCEL", "KW_ACT_BTN_PUNG"}},
        {ACT_CANCEL | ACT_CKONG | ACT_PLAY, {"KW_ACT_BTN_CANCEL", "KW_ACT_BTN_KONG"}},
        {ACT_CANCEL | ACT_TKONG | ACT_HU,
         {"KW_ACT_BTN_CANCEL", "KW_ACT_BTN_HU", "KW_ACT_BTN_KONG"}},
        {ACT_CHOW | ACT_PWAIT, {"KW_ACT_BTN_CHOW", "KW_ACT_BTN_WAIT"}},
        {ACT_REPLACE, {"KW_ACT_BTN_REPLACE"}},
    };
    data().set_game_step_id(STEP_PLAY_MAH);
    for (const auto& each : cases) {
        data().set_act_power(0, each.power);
        // Seat 1 holds exactly the bits that seat 0 lacks, so reading the wrong seat would show a
        // different set of buttons.
        data().set_act_power(1, ~each.power); // not his
        logic->ShowActionPanel(true);
        EXPECT_EQ(window.shown("KW_ACT_BTN_"), each.buttons) << each.power;
        EXPECT_EQ(window.isShown("KW_ACT_PANEL"), !each.buttons.empty()) << each.power;
    }
    // Seat 0 still holds ACT_REPLACE from the last case. At STEP_WIN_LOST the call must send
    // nothing at all, not even a command to hide the panel.
    window.forget();
    data().set_game_step_id(STEP_WIN_LOST);
    logic->ShowActionPanel(true);
    EXPECT_THAT(window.commands, IsEmpty());
}

TEST_F(LogicTest, TheClockRestsWhileTheHandIsPrepared)
{
    // Of these steps, 1, 4 and 9 leave the clock hidden, while 0 and those from 10 on show it. A
    // step that shows the clock has to come last, because forget() empties the record in each
    // round and the clock checked below is the one from step 12.
    for (const int step : {0, 1, 4, 9, 10, 12}) {
        window.forget();
        data().set_game_step_id(step);
        logic->ShowClock(2, 15);
        EXPECT_EQ(window.isShown("KW_MAH_CLOCK"), step == 0 || step >= 10) << step;
    }
    const auto clock = window.last<EventSetClock>(EVENT_SET_CLOCK, "KW_MAH_CLOCK");
    EXPECT_EQ(clock.local, 2);
    EXPECT_EQ(clock.seconds, 15u);
}

TEST_F(LogicTest, LightFallsOnThePlayerWhoseTurnItIs)
{
    logic->ShowClock(2, 15);
    // The second call has to take the light from position 2 as well as give it to position 3, or
    // two would be lit.
    logic->ShowClock(3, 15);
    EXPECT_THAT(window.shown("KW_TURN_"), ElementsAre("KW_TURN_3"));
    logic->KillClock();
    EXPECT_THAT(window.shown("KW_TURN_"), IsEmpty());
}

// While a discard can be claimed, the table already counts the time of the next seat.
TEST_F(LogicTest, ThePlayersOwnTurnBeginsWhenHeMayAct)
{
    const auto pointsAt = [this] {
        return window.last<EventSetClock>(EVENT_SET_CLOCK, "KW_MAH_CLOCK").local;
    };
    data().set_game_step_id(STEP_PLAY_MAH);
    // The clock is for his own seat 0, yet nothing lights up: a clock alone doesn't begin his
    // turn, and local is -1 instead of 1.
    tell(msgClock{.seat = 0, .seconds = 10});
    EXPECT_THAT(window.shown("KW_TURN_"), IsEmpty());
    EXPECT_EQ(pointsAt(), -1) << "the clock goes on pointing at who has discarded";
    // ACT_PLAY is what opens his turn. The light at his position and the one on his hand come on
    // together, and the clock turns to position 1.
    tell(msgPower{.power = ACT_PLAY});
    EXPECT_THAT(window.shown("KW_TURN_"), ElementsAre("KW_TURN_1", "KW_TURN_HAND"));
    EXPECT_EQ(pointsAt(), 1);
    // An empty power closes his turn without a new clock message: both lights go out and playing
    // from the hand is disabled.
    tell(msgPower{});
    EXPECT_THAT(window.shown("KW_TURN_"), IsEmpty()) << "others may rob his kong";
    EXPECT_EQ(window.last<EventSetEnableOut>(EVENT_SET_ENABLE_OUT, kOwnMahs).enable, 0);
    tell(msgPower{.power = ACT_PLAY});
    // Automatic play puts out the light on his hand, but the one at his position stays, since the
    // turn is still his.
    logic->SetTrust(true);
    EXPECT_THAT(window.shown("KW_TURN_"), ElementsAre("KW_TURN_1"));
    logic->OnPlayerLeave(guests[1].id());
    EXPECT_THAT(window.shown("KW_TURN_"), IsEmpty()) << "the hand has ended with him";
}

// The last tiles of the wall are dealt out without a message.
TEST_F(LogicTest, TheLastDiscardJoinsTheOthersWhenNobodyHasClaimedIt)
{
    const struct
    {
        // The newest state when the end comes. After TURN_PLAY the discard still lies in the
        // middle and has to go somewhere; after TURN_TAKE no flight is expected.
        uint8_t turn;
        uint8_t end;
        const char* target; // of the tile in the middle
    } cases[] = {{TURN_PLAY, HU_NONE, "KW_OUT_MAH_0"},
                 {TURN_PLAY, HU_ON_DISCARD, "KW_PLAYER_MAH_"},
                 {TURN_TAKE, HU_SELF_DRAWN, ""}};
    for (const auto& each : cases) {
        window.forget();
        // Seat 3 starts without discards, so the count at position 0 is 1 if the end of the hand
        // added the tile and 0 if not. The comparison with a bool below relies on that.
        data().setouts(3, {});
        data().set_just_seat(3);
        data().set_just_played(0x15);
        data().addstate(each.turn);
        tell(msgEndGame{.endType = each.end});
        const std::string target =
            window.last<EventFlyShowingMah>(EVENT_FLY_SHOWING_MAH, "KW_SHOWING_MAH_0").target;
        // For a win on the discard just the beginning of the key is compared, which leaves open at
        // which position the tile arrives.
        EXPECT_TRUE(*each.target ? target.starts_with(each.target) : target.empty()) << target;
        EXPECT_EQ(window.last<EventSetOutMahs>(EVENT_SET_OUT_MAHS, "KW_OUT_MAH_0").count,
                  each.end == HU_NONE)
            << int(each.end);
    }
}

TEST_F(LogicTest, SeatWindsStandRoundFromTheBanker)
{
    tell(msgPanData{.quanFeng = MAH_WEST, .banker = 3, .baseScore = 5}); // he is at position 0
    // The two pictures order the winds differently: west is frame 2 here, but frame 1 in the seat
    // winds below.
    EXPECT_EQ(window.frame("KW_QUAN_FENG"), 2);
    // With the banker at position 0, positions 0 to 3 are east, south, west and north, which gives
    // the frames 0, 2, 1 and 3.
    const int frames[] = {0, 2, 1, 3}; // the picture has west before south
    for (int position = 0; position < 4; ++position)
        EXPECT_EQ(window.frame("GAME_LAOZHUANG_" + std::to_string(position)), frames[position]);
    EXPECT_EQ(window.text("GAME_BASE_TEXT"), "底: 5");
    logic->ShowMenFeng(false);
    EXPECT_THAT(window.shown("GAME_"), IsEmpty());
}

TEST_F(LogicTest, DiceThatDontExistShowNothing)
{
    // The values 0 and 7 are on no die and are left out. The others keep their places, so the 1
    // stays at KW_CHIP_3 and doesn't move up beside the 6.
    logic->ThrowChip({{6, 0, 7, 1}, 2});
    std::vector<std::string> dice;
    for (const RecordingWindow::Command& command : window.commands)
        if (command.id == EVENT_SET_CHIP_ANI)
            dice.push_back(command.key + " " +
                           window.last<EventSetChipAni>(EVENT_SET_CHIP_ANI, command.key).resName);
    EXPECT_THAT(dice, ElementsAre("KW_CHIP_0 Game.Chip6", "KW_CHIP_3 Game.Chip1"));
    EXPECT_THAT(window.sounds, ElementsAre("Ui.Dice"));
}

TEST_F(LogicTest, TheWallCountsDownToWhatNobodyDraws)
{
    data().set_game_step_id(STEP_PLAY_MAH);
    data().set_drawn_cnt(8);
    data().setopens({{12, 0x25}});
    // The number shown isn't simply what is left: 13 tiles show 13, but 12 and 10 both show 8, the
    // value given to set_drawn_cnt.
    for (const auto& [left, shown] : {std::pair{13, 13}, {12, 8}, {10, 8}}) {
        data().setwalls(MahList(left, MAH_HIDDEN));
        logic->ShowWall(true);
        EXPECT_EQ(window.last<EventSetNumberUI>(EVENT_SET_NUMBER_UI, "WALL_MAH_NUM").number, shown);
    }
    EXPECT_EQ(window.last<EventSetWallMahs>(EVENT_SET_WALL_MAHS, "GAME_WALL_MAH").mahs[3].mah,
              0x25);
    window.forget();
    // At this step a request to show the wall is dropped without a command.
    data().set_game_step_id(STEP_THROW_CHIP3);
    logic->ShowWall(true);
    EXPECT_THAT(window.commands, IsEmpty());
}

TEST_F(LogicTest, PlatesShowWhoSitsThere)
{
    // Too large for a signed 32-bit integer, which ends at 2147483647, so a score cut on its way
    // to the text would be noticed.
    guests[0].score = 3'000'000'000;
    guests[1].score = 1200;
    // Seat 2 is empty and seat 3 holds a watcher; they would be positions 3 and 0. That leaves
    // plates for seats 0 and 1 at positions 1 and 2.
    window.guests[2] = nullptr;
    guests[3].state = USER_WATCHER;
    logic->ShowPlayerName(4, true);
    EXPECT_THAT(window.shown("KW_PLAYER_NAME_"),
                ElementsAre("KW_PLAYER_NAME_1", "KW_PLAYER_NAME_2"));
    EXPECT_EQ(window.text("KW_PLAYER_NAME_1"), "P0（3000000000）");
    EXPECT_EQ(window.text("KW_PLAYER_NAME_2"), "P1（开心豆:1200）");
}

TEST_F(LogicTest, AutomaticPlayCanBeEndedOnlyWhileItIsOn)
{
    // Reads, in this order, whether the panel is shown, whether the button that ends automatic
    // play is shown, and whether the button that starts it can be pressed.
    const auto trustControls = [this] {
        return std::array{window.isShown("KW_TRUST_PANEL"), window.isShown("KW_BTN_NOT_TRUST"),
                          window.last<EventSetEnabled>(EVENT_SET_ENABLED, "KW_BTN_TRUST").enabled ==
                              TRUE};
    };
    logic->SetTrust(false);
    EXPECT_EQ(trustControls(), (std::array{false, false, false})); // no hand is played
    data().set_game_step_id(STEP_PLAY_MAH);
    logic->SetTrust(true);
    EXPECT_EQ(trustControls(), (std::array{true, true, false}));
    logic->SetTrust(false);
    EXPECT_EQ(trustControls(), (std::array{false, false, true}));

    // Who comes back to a hand hears of its start first.
    for (const uint8_t trust : {1, 0}) {
        // The second round sends no msgTrust, so it passes only if the automatic play of the first
        // round is gone by then. That is why 1 has to come before 0.
        data().set_game_step_id(STEP_NONE);
        tell(msgStartGame());
        tell(msgGameStep{.step = STEP_PLAY_MAH});
        if (trust)
            tell(msgTrust{.trust = trust});
        tell(msgRelinkEnter());
        EXPECT_EQ(trustControls(), (std::array{trust == 1, trust == 1, trust == 0}));
    }
    logic->SetTrust(true);
    logic->OnPlayerLeave(guests[0].id()); // the table may remove whom it plays for
    EXPECT_FALSE(window.isShown("KW_TRUST_PANEL"));

    // For a watcher the request must leave the data unchanged too, not just the display.
    guests[0].state = USER_WATCHER;
    logic->SetTrust(true);
    EXPECT_FALSE(data().istrust(0));
    EXPECT_FALSE(window.isShown("KW_TRUST_PANEL"));
}

TEST_F(LogicTest, AutomaticPlayHoldsOffersBack)
{
    data().set_game_step_id(STEP_PLAY_MAH);
    tell(msgPower{.power = ACT_CANCEL | ACT_CHOW});
    logic->ShowCombList(true);
    // Automatic play has to take away both the panel and the list of melds that was open.
    tell(msgTrust{.trust = 1});
    EXPECT_FALSE(window.isShown("KW_ACT_PANEL") || window.isShown("KW_COMB_LIST"));
    // A new offer is kept but not shown while automatic play is on. When it ends, the buttons
    // follow the newest power, so PUNG appears and the earlier CHOW doesn't.
    tell(msgPower{.power = ACT_CANCEL | ACT_PUNG});
    EXPECT_FALSE(window.isShown("KW_ACT_PANEL"));
    tell(msgTrust{.trust = 0});
    EXPECT_TRUE(window.isShown("KW_ACT_PANEL"));
    EXPECT_THAT(window.shown("KW_ACT_BTN_"), ElementsAre("KW_ACT_BTN_CANCEL", "KW_ACT_BTN_PUNG"));
}

// Gives the tile codes of the first count entries. The count must not exceed the length of the
// span, which is what first() requires.
std::vector<int> codes(std::span<const EventTMahs> entries, int count)
{
    std::vector<int> mahs;
    for (const EventTMahs& entry : entries.first(count))
        mahs.push_back(entry.mah);
    return mahs;
}

TEST_F(LogicTest, AConcealedKongShowsOneFace)
{
    // Nothing was taken for this kong, and its seat is -1. On the table it becomes three hidden
    // tiles with the face, 0x35, at the end.
    const TCOMB kong{tiles("5555p"), tiles("5555p"), {}, -1, COMB_CKONG};
    const TCOMB pung{tiles("777s"), tiles("777s"), tiles("7s"), 1, COMB_PUNG};
    data().setcombs(0, {kong, pung});
    logic->ShowPlayerMahs(1, true, 0);
    const auto shown = window.last<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, "KW_PLAYER_MAH_1");
    ASSERT_EQ(shown.combCount, 2);
    EXPECT_THAT(codes(shown.combs[0].mahs, shown.combs[0].count),
                ElementsAre(MAH_HIDDEN, MAH_HIDDEN, MAH_HIDDEN, 0x35));
    EXPECT_THAT(codes(shown.combs[1].mahs, shown.combs[1].count), ElementsAre(0x27, 0x27, 0x27));
    // The meld names seat 1, which has to be translated to position 2.
    EXPECT_EQ(shown.combs[1].local, 2);

    logic->ShowCombList({kong});
    const auto offered =
        window.last<EventSetAddCombListItem>(EVENT_SET_ADD_COMB_LIST_ITEM, "KW_COMB_LIST");
    // In the list of offers the same kong shows its four faces.
    EXPECT_THAT(codes(offered.comb.mahs, offered.comb.count), ElementsAre(0x35, 0x35, 0x35, 0x35));
}

TEST_F(LogicTest, LimitsGreyOneCopyEach)
{
    data().sethands(0, tiles("133m"));
    data().setdanfang(0, tiles("3m"));
    // One limit greys one copy: the 1 and the first 3 of the hand. The second 3 and the single 3
    // can still be played.
    data().set_play_lmts(0, tiles("13m"));
    logic->ShowPlayerMahs(1, true, 0);
    auto shown = window.last<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, "KW_PLAYER_MAH_1");
    EXPECT_TRUE(shown.hand.mahs[0].disabled && shown.hand.mahs[1].disabled);
    EXPECT_FALSE(shown.hand.mahs[2].disabled || shown.single.mahs[0].disabled);

    // Three limits on the 3 use up both copies in the hand and then reach the single one. The 1
    // has no limit now.
    data().set_play_lmts(0, tiles("333m"));
    logic->ShowPlayerMahs(1, true, 0);
    shown = window.last<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, "KW_PLAYER_MAH_1");
    EXPECT_TRUE(shown.hand.mahs[1].disabled && shown.hand.mahs[2].disabled &&
                shown.single.mahs[0].disabled);
}

TEST_F(LogicTest, ThePlayedTileFliesToWhoeverTakesIt)
{
    data().set_just_seat(3);
    data().set_just_played(0x15);
    logic->ShowShowingMah(true, 0, -1);
    EXPECT_EQ(window.last<EventSetShowingMahs>(EVENT_SET_SHOWING_MAHS, "KW_SHOWING_MAH_0").mah.mah,
              0x15);
    const auto target = [this] {
        return std::string(
            window.last<EventFlyShowingMah>(EVENT_FLY_SHOWING_MAH, "KW_SHOWING_MAH_0").target);
    };
    // With -1 nobody takes the tile, and it goes to the discards of seat 3, at position 0. With 0
    // as the last argument, below, it goes to the tiles at position 1, where seat 0 stands.
    logic->ShowShowingMah(false, 2, -1);
    EXPECT_EQ(target(), "KW_OUT_MAH_0");
    logic->ShowShowingMah(false, 1, 0);
    EXPECT_EQ(target(), "KW_PLAYER_MAH_1");
    EXPECT_TRUE(window.isShown("KW_SHOWING_MAH_0")); // it is still on its way
}

// After a pause many messages come at once.
TEST_F(LogicTest, OnlyTheLastTileLiesInTheMiddle)
{
    for (const int16_t seat : {1, 2, 3}) {
        window.forget();
        data().set_just_seat(seat);
        // One call has to do both: lay down the newest tile and send off whatever lies at the
        // other three positions, to the discards of each. Otherwise tiles whose messages arrive
        // together would lie side by side.
        logic->ShowShowingMah(true, 0, -1);
        for (const int16_t other : {0, 1, 2, 3}) {
            const std::string local = std::to_string((other + 1) % 4);
            const auto sent =
                window.last<EventFlyShowingMah>(EVENT_FLY_SHOWING_MAH, "KW_SHOWING_MAH_" + local);
            EXPECT_EQ(sent.target, other == seat ? "" : "KW_OUT_MAH_" + local);
        }
    }
}

TEST_F(LogicTest, OnlyATileThatNobodyClaimedFliesToTheDiscards)
{
    data().set_just_seat(3);
    data().set_just_played(0x15);
    data().setouts(3, tiles("5m"));
    // A draw straight after TURN_PLAY means that the discard was left unclaimed. After a kong or a
    // replacement the draw follows another move, so a flight would bring up an old discard again.
    constexpr std::pair<uint8_t, bool> draws[] = {
        {TURN_PLAY, true}, {TURN_MKONG, false}, {TURN_CKONG, false}, {TURN_REPLACE, false}};
    for (const auto& [after, flies] : draws) {
        window.commands.clear();
        data().setwalls(MahList(20, MAH_HIDDEN));
        // The state added last is the one that the draw follows. The draw then adds its own, so
        // getstate(0), the newest, is TURN_TAKE afterwards.
        data().addstate(after);
        char body[recordSize<msgTake>()];
        const size_t length = writeRecord(msgTake{.seat = 2, .tile = MAH_HIDDEN}, body);
        logic->OnReceivePacket(msgTake::ID, body, static_cast<uint16_t>(length));
        // The count is compared with a bool, so exactly one flight is expected where flies is
        // true, and none otherwise.
        EXPECT_EQ(std::ranges::count(window.commands, UINT{EVENT_FLY_SHOWING_MAH},
                                     &RecordingWindow::Command::id),
                  flies)
            << int(after);
        EXPECT_EQ(data().getstate(0), TURN_TAKE);
    }
}

// Positions are counted from his seat, and he may have lost that.
TEST(LogicTableTest, NoTileFromTheLastTableLiesInTheMiddle)
{
    LogicTable table(1);
    table.data().set_just_seat(2);
    table.logic->ShowShowingMah(true, 0, -1);
    ASSERT_THAT(table.window.shown("KW_SHOWING_MAH_"), ElementsAre("KW_SHOWING_MAH_2"));
    // Without his seat, the position of the last tile can't be worked out any more, so the middle
    // has to be cleared without it.
    table.window.self = nullptr;
    table.notify(GCMD_BUTTON_CLICK, "KW_BTN_CHANGE_SEAT");
    EXPECT_THAT(table.window.shown("KW_SHOWING_MAH_"), IsEmpty());
}

TEST_F(LogicTest, AClearedTableIsEmpty)
{
    data().set_game_step_id(STEP_PLAY_MAH);
    tell(msgPower{.power = ACT_CANCEL | ACT_HU | ACT_PLAY});
    data().sethands(0, tiles("19m"));
    data().set_quan_feng(MAH_SOUTH);
    data().set_lao_zhuang(1);
    logic->ShowPlayerMahs(4, true, 0);
    logic->ShowOutMahs(4, true, 0);
    logic->ShowFlowers(4, true);
    logic->ShowQuanFeng(true);
    logic->ShowLaoZhuang(true);
    logic->ShowMenFeng(true);
    logic->ShowBaseScore(true);
    logic->ShowActionPanel(true);
    logic->ShowEndPanel(true);
    // Makes sure that something was on show. Otherwise the checks below could pass on a table that
    // had been empty from the start.
    EXPECT_THAT(window.shown("KW_PLAYER_MAH_"), testing::SizeIs(4));

    logic->ClearTable();
    for (const char* prefix : {"KW_PLAYER_MAH_", "KW_OUT_MAH_", "KW_FLOWER_", "KW_QUAN", "KW_LAO",
                               "GAME_", "KW_BASE", "KW_ACT_PANEL", "KW_END_PANEL", "KW_TURN_"})
        EXPECT_THAT(window.shown(prefix), IsEmpty()) << prefix;
}

// ---- With nodes

class TableNodesTest : public GuiTest
{
protected:
    void SetUp() override
    {
        // The GUI has to stand before the table is built. TearDown goes the other way round, so
        // the table ends while the GUI is still there.
        GuiTest::SetUp();
        table.emplace();
    }
    void TearDown() override
    {
        table.reset();
        GuiTest::TearDown();
    }
    // Adds a node under root, or under parent if one is given, and enters it in the window's nodes
    // by key, where the tests also look it up.
    GUI* node(const std::string& key, LONG x, LONG y, LONG w, LONG h, GUI* parent = nullptr)
    {
        return table->window.nodes[key] = add(parent ? parent : root, key.c_str(), x, y, w, h);
    }

    // Optional, so that it is built in SetUp and destroyed in TearDown; a plain member would be
    // built before SetUp has run.
    std::optional<LogicTable> table;
};

TEST_F(TableNodesTest, ShownButtonsCloseUpBehindThePassButton)
{
    GUI* const panel = node("KW_ACT_PANEL", 100, 400, 1, 1);
    GUI* const pass = node("KW_ACT_BTN_CANCEL", 0, 0, 150, 80, panel);
    GUI* const chow = node("KW_ACT_BTN_CHOW", 0, 0, 120, 80, panel);
    GUI* const pung = node("KW_ACT_BTN_PUNG", 0, 0, 120, 80, panel);
    GUI* const kong = node("KW_ACT_BTN_KONG", 0, 0, 100, 80, panel);
    chow->SetRender(FALSE);
    // The hidden CHOW takes no room. PUNG starts 46 behind the pass button, at 150 + 46 = 196, and
    // KONG 6 behind PUNG, at 196 + 120 + 6 = 322. The panel ends with KONG, at 322 + 100 = 422.
    table->logic->ShowActionPanel(false);
    EXPECT_EQ(pass->GetStartPosX(), 0);
    EXPECT_EQ(pung->GetStartPosX(), 196);
    EXPECT_EQ(kong->GetStartPosX(), 322);
    EXPECT_EQ(panel->GetSize(), (SIZE{422, 182}));
}

// The buttons that he taps may ask him something else by then.
TEST_F(TableNodesTest, ATapThatWasMeantForOneOfferDoesntAnswerTheNext)
{
    table->window.Create("window", 960, 640, nullptr, nullptr);
    root->AppendChild(&table->window, 0, 0);
    table->data().set_game_step_id(STEP_PLAY_MAH);
    const auto press = [&] { table->notify(GCMD_MOUSE_LBUTTON, "KW_ACT_BTN_CANCEL", MOUSE_DOWN); };
    // Gives the number of packets sent so far, not just those of this tap.
    const auto release = [&] {
        table->notify(GCMD_BUTTON_CLICK, "KW_ACT_BTN_CANCEL");
        return table->window.packets.size();
    };
    const msgPower offer{.power = ACT_CANCEL | ACT_HU};
    table->tell(offer);
    press();
    EXPECT_EQ(release(), 0u) << "too early";
    frame(20);
    // This press belongs to the first offer, and the second arrives before the release. The
    // release itself comes late enough, so the start of the tap has to decide.
    press();
    table->tell(offer);
    frame(20);
    EXPECT_EQ(release(), 0u) << "begun before";
    press();
    EXPECT_EQ(release(), 1u);

    // The tile may have been raised while others played.
    table->window.packets.clear();
    for (const auto gesture : {OUT_BY_TOUCH, OUT_BY_KEY}) {
        // The exchange empties the packets, so the result counts this one attempt alone.
        const auto playRaisedTile = [&] {
            table->notify(GCMD_MAH_OUT, "KW_PLAYER_MAH_1", gesture, 0x11);
            return std::exchange(table->window.packets, {}).size();
        };
        table->tell(msgPower{.power = ACT_PLAY});
        EXPECT_EQ(playRaisedTile(), 0u);
        frame(20);
        EXPECT_EQ(playRaisedTile(), 1u);
    }
    // The window is part of the table, so it has to leave root's tree before TearDown destroys it.
    table->window.RemoveSelf(FALSE);
}

TEST_F(TableNodesTest, ControlsAreMovedIntoTheWindow)
{
    table->window.Create("window", 960, 640, nullptr, nullptr);
    root->AppendChild(&table->window, 0, 0);
    GUI* const parent = add(root, "parent", 100, 100, 800, 500);
    // Places are relative to the parent at (100, 100), but the limit is the window of 960 x 640.
    // In the third case the right edge would be at 100 + 840 + 50 = 990, so x drops by 30 to 810,
    // even beyond the parent's width of 800. In the last the right edge wins: x becomes 960 - 1000
    // - 100 = -140, and the left side sticks out.
    const struct
    {
        POINT from;
        SIZE size;
        POINT to;
    } cases[] = {
        {{10, 20}, {50, 60}, {10, 20}},
        {{-130, -101}, {50, 60}, {-100, -100}},
        {{840, 500}, {50, 60}, {810, 480}},
        {{0, 0}, {1000, 60}, {-140, 0}}, // wider than the window
    };
    for (const auto& each : cases) {
        GUI* const control =
            add(parent, "control", each.from.x, each.from.y, each.size.cx, each.size.cy);
        EXPECT_TRUE(table->logic->CheckGUIInScene(control));
        EXPECT_EQ(control->GetStartPos(), each.to);
    }
    EXPECT_FALSE(table->logic->CheckGUIInScene(nullptr));
    table->window.RemoveSelf(FALSE);
}

TEST_F(TableNodesTest, FacesComeCloserForTheHand)
{
    for (const char* position : {"0", "2", "3"}) {
        // The digit gives the place: 0, 200 and 300. The ORI node marks this home, and the other
        // reference node, 30 further right, marks where the face goes for the hand.
        const LONG home = 100 * (position[0] - '0');
        node(std::string("PlayerFaceBack") + position, home, 0, 10, 10);
        node(std::string("KW_PLAYER_REFFACE_ORI_") + position, home, 0, 10, 10);
        node(std::string("KW_PLAYER_REFFACE_") + position, home + 30, 40, 10, 10);
    }
    const auto places = [this] {
        std::vector<LONG> found;
        for (const char* key : {"PlayerFaceBack0", "PlayerFaceBack2", "PlayerFaceBack3"})
            found.push_back(table->window.nodes[key]->GetStartPosX());
        return found;
    };
    table->logic->MovePlayerFace(true);
    frame(70);
    EXPECT_THAT(places(), ElementsAre(30, 230, 330));
    // The way back is checked without a frame in between, so it must happen at once, while the way
    // out above is given frames to finish.
    table->logic->MovePlayerFace(false);
    EXPECT_THAT(places(), ElementsAre(0, 200, 300));

    // If one reference node is missing, none of the three faces may move, not just the one at
    // position 3.
    table->window.nodes.erase("KW_PLAYER_REFFACE_3");
    table->logic->MovePlayerFace(true);
    frame(70);
    EXPECT_THAT(places(), ElementsAre(0, 200, 300));
}

} // namespace
