/*
 * Checks the panel at the end of a hand, from the result message to the start of the next hand.
 * Seats, win types, fans and melds go into the data, a message or ShowEndPanel opens the panel,
 * and texts, frames and visible keys are read from the recorded window. With a winner, the result
 * first starts an animation, and the notice of its end opens the panel; without one it opens at
 * once. EndPanelTest uses real nodes where movement over frames matters, LogicTest the window
 * alone, and FanPageTest reads the lines of the fan list.
 */
#include "LogicTest.h"

#include "FanTypes.h"
#include "FrameworkPlayer.h"
#include "GuiTest.h"
#include "JavaShell.h"
#include "PlayerMahUI.h"
#include "ShippedResources.h"
#include "SysFunc.h"
#include "TileText.h"

#include <optional>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The flags of the end panel are nodes, to see which of them fall onto it.
class EndPanelTest : public GuiTest
{
protected:
    void SetUp() override
    {
        GuiTest::SetUp();
        table.emplace();
        // One node for each kind of flag and each row, such as KW_END_FLAG_HU_0, 16 in all.
        for (const char* flag : {"HU", "FQ", "CB", "LJ"})
            for (const char* row : {"0", "1", "2", "3"}) {
                const std::string key = std::string("KW_END_FLAG_") + flag + "_" + row;
                table->window.nodes[key] = add(root, key.c_str(), 0, 0, 10, 10);
            }
    }
    void TearDown() override
    {
        // The window holds plain pointers to the nodes, so the table has to go before the GUI
        // takes them down.
        table.reset();
        GuiTest::TearDown();
    }

    struct Win
    {
        int16_t seat;
        uint8_t type;
        int16_t giver = 0;
        std::vector<TFANCNT> fans = {};
        std::vector<TCOMB> combs = {};
    };
    // The panel after a hand with these wins; the flags in the order in which they fall.
    std::string flagsAfter(const std::vector<Win>& wins)
    {
        // Starting a hand clears the wins of the last one, so the cases can follow each other on
        // one table.
        table->tell(msgStartGame());
        uint8_t place = 0;
        for (const Win& win : wins) {
            CMahDataEx& data = table->data();
            // Winners are numbered from 1 in the order of the list, as 0 stands for a seat that
            // hasn't won.
            data.set_hu_idx(win.seat, ++place);
            data.set_hu_type(win.seat, win.type);
            data.setdiscard(win.seat, win.giver);
            data.set_hu_fancnts(win.seat, win.fans);
            data.setcombs(win.seat, win.combs);
        }
        table->logic->ShowEndPanel(true);
        std::string fallen;
        for (int passed = 0; passed < 180; ++passed) {
            frame();
            // A flag falls by shrinking to scale 1. It is noted while it is larger and reported in
            // the frame in which it gets to 1; erase() then drops it, so it is reported once.
            // Flags that rest at 1 from the start were never noted and don't appear. The prefix
            // KW_END_FLAG_ has 12 characters, so KW_END_FLAG_FQ_3 is reported as "FQ_3 ".
            for (const auto& [key, node] : table->window.nodes)
                if (node->GetScaleX() == 1 && m_waiting.erase(key))
                    fallen += key.substr(12) + " ";
                else if (node->GetScaleX() > 1)
                    m_waiting.insert(key);
        }
        return fallen;
    }

    std::optional<LogicTable> table;

private:
    // Keys of the flags that have been seen enlarged and haven't landed yet.
    std::set<std::string> m_waiting;
};

// The tiles are the same for every flag, even for a chow or a kong, because these cases turn on
// the kind of meld and its giver.
TCOMB exposed(CombFlag flag, int16_t from)
{
    return {tiles("111m"), tiles("111m"), tiles("1m"), from, flag};
}

// Rows: 0 the own player at seat 0, 1 seat 1, 2 seat 2, 3 seat 3.
TEST_F(EndPanelTest, FlagsTellHowTheHandEnded)
{
    const std::vector<TFANCNT> oneSuit{{_IsSDFanTypeQingYiSe::ID, 1}};
    const std::vector<TFANCNT> allClaimed{{_IsSDFanTypeQingYiSe::ID, 1},
                                          {_IsSDFanTypeQuanQiuRen::ID, 1}};
    // The third entry is from seat 1, but the expected flag is for seat 2: one of the first three
    // doesn't count, which makes the kong from 2 the third.
    const std::vector<TCOMB> thirdFrom2{exposed(COMB_PUNG, 1), exposed(COMB_CKONG, 1),
                                        exposed(COMB_CHOW, 1), exposed(COMB_TKONG, 2),
                                        exposed(COMB_PUNG, 3)};
    // The third meld has 255 for its giver, which is no seat, so nobody can be made liable by it.
    const std::vector<TCOMB> thirdFromNobody{exposed(COMB_PUNG, 1), exposed(COMB_PUNG, 1),
                                             exposed(COMB_PUNG, 255)};
    // Each case names the wins and the flags they let fall, in order. Two winners on one discard
    // share a single FQ for the discarder. A robbed kong gives its seat both FQ and CB. The last
    // draw has a giver too, but its fan keeps the FQ away, and a win on a flower lets no flag
    // fall. When nobody is liable by the third meld, a hand with the second fan of allClaimed
    // makes the discarder liable instead.
    const struct
    {
        const char* end;
        std::vector<Win> wins;
        const char* flags;
    } cases[] = {
        {"drawn hand", {}, "LJ_0 "},
        {"self-drawn", {{0, HU_SELF_DRAWN}}, "HU_0 "},
        {"on a discard", {{1, HU_ON_DISCARD, 3}}, "HU_1 FQ_3 "},
        {"two on one discard", {{1, HU_ON_DISCARD, 0}, {2, HU_ON_DISCARD, 0}}, "HU_1 FQ_0 HU_2 "},
        {"robbed kong", {{3, HU_ROBBED_KONG, 2}}, "HU_3 FQ_2 CB_2 "},
        {"last draw", {{1, HU_ON_DISCARD, 3, {{_IsSDFanTypeHaiDiLaoYue::ID, 1}}}}, "HU_1 "},
        {"on a flower", {{1, HU_ON_FLOWER, 3}}, ""},
        {"third meld is liable", {{0, HU_SELF_DRAWN, 0, oneSuit, thirdFrom2}}, "HU_0 CB_2 "},
        {"nobody gave it", {{0, HU_SELF_DRAWN, 0, oneSuit, thirdFromNobody}}, "HU_0 "},
        {"then the discarder is",
         {{0, HU_ON_DISCARD, 3, allClaimed, thirdFromNobody}},
         "HU_0 FQ_3 CB_3 "},
    };
    for (const auto& each : cases)
        EXPECT_EQ(flagsAfter(each.wins), each.flags) << each.end;
}

TEST_F(EndPanelTest, OnlyTheBankerHasHisMarks)
{
    // The second banker also shows that the mark of the first is taken away. His count of 4 gives
    // frame 3, and 7 is held at five, which is frame 4. The rows of the panel count from 0 and the
    // badges on the table from 1, so banker 1 has KW_END_ZHUANG_1 and KW_LAO_ZHUANG_2.
    for (const uint8_t banker : {1, 2}) {
        table->tell(msgPanData{.banker = banker, .laoZhuang = banker == 1 ? 4 : 7});
        table->logic->ShowEndPanel(true);
        const std::string row = std::to_string(banker);
        EXPECT_THAT(table->window.shown("KW_END_ZHUANG_"), ElementsAre("KW_END_ZHUANG_" + row));
        // The same badge as on the table. It can't count further than five.
        EXPECT_EQ(table->window.frame("KW_END_ZHUANG_" + row), banker == 1 ? 3 : 4);
        EXPECT_EQ(table->window.frame("KW_LAO_ZHUANG_" + std::to_string(banker + 1)),
                  table->window.frame("KW_END_ZHUANG_" + row));
    }
}

TEST_F(EndPanelTest, ThePanelComesFromBelowAndSaysWhenItIsThere)
{
    GUI* const panel = table->window.nodes["KW_END_PANEL"] = add(root, "panel", 0, 0, 500, 300);
    // Never moved itself: it marks where the panel has to come to rest.
    table->window.nodes["KW_END_REFPANEL"] = add(root, "place", 120, 90, 500, 300);
    // Drops the notices from before, lets 15 frames pass and tells whether a new one came.
    const auto arrives = [&] {
        heard();
        frame(15);
        return !heard().empty();
    };
    table->data().set_hu_idx(0, 1);
    table->logic->ShowEndPanel(true);
    // The panel starts straight below its place: 90 + 600 = 690.
    EXPECT_EQ(panel->GetStartPos(), (POINT{120, 690}));
    EXPECT_TRUE(arrives());
    EXPECT_EQ(panel->GetStartPos(), (POINT{120, 90}));
    table->guests[0].score = 1200;
    table->logic->ShowOutMahs(4, true, 0);
    // The GUI's notice is passed on by hand, since the table isn't wired to these nodes. The score
    // and the clearing of the discards are checked after it.
    table->notify(GCMD_MOVE_FINISHED, "KW_END_PANEL");
    EXPECT_EQ(table->window.text("KW_MY_SCORE"), "开心豆: 1200");
    EXPECT_THAT(table->window.shown("KW_OUT_MAH_"), IsEmpty()) << "it would cut through them";

    // Taken by reference to read it twice. Setting it to 0 in between proves that the second 8 was
    // set anew by the switch.
    uint32_t& timer = table->window.timers[CCMahLogicEx::NEXT_HAND_TIMER];
    EXPECT_EQ(std::exchange(timer, 0), 8u);
    table->notify(GCMD_CHECK_CHANGED, "KW_BTN_AUTO_START");
    EXPECT_EQ(timer, 8u) << "the next hand shall begin by itself after all";

    // Who presses start while it is still moving hears nothing of it in the next hand.
    table->logic->ShowEndPanel(true);
    // Three frames are too few to arrive, so the panel is still on its way when it is sent off. A
    // notice after that would belong to a hand that is over.
    frame(3);
    table->logic->MoveEndPanelII(1);
    EXPECT_FALSE(arrives());

    // Nobody has won: the last tiles can be seen for a moment.
    table->data().set_hu_idx(0, 0);
    table->logic->ShowEndPanel(true);
    // After 60 frames it hasn't moved yet. It arrives within the next 35.
    frame(60);
    EXPECT_EQ(panel->GetStartPos(), (POINT{120, 690}));
    frame(20);
    EXPECT_TRUE(arrives());
}

// As the table lays the winner's tiles out: what he had claimed first. His view puts the pair last.
TEST_F(EndPanelTest, TheTileThatWonStandsOutInTheOpenedHand)
{
    GUI::LoadRes("Table.xml");
    auto* const hand = new PlayerMahUI;
    hand->Create("hand", 0, 0, nullptr, nullptr);
    root->AppendChild(hand, 0, 0);
    hand->SetMahParam({1, 1});
    table->window.nodes["KW_PLAYER_MAH_2"] = hand;
    // Tile 0x14 is the 4m, and both chows hold one: the claimed 345m and the 456m from the hand.
    // Matching the tile alone would mark the wrong one as well.
    const std::vector<TCOMB> melds{{tiles("345m"), tiles("345m"), tiles("3m"), 0, COMB_CHOW},
                                   {tiles("88s"), tiles("88s"), {}, -1, COMB_SEP_PAIR},
                                   {tiles("456m"), tiles("456m"), {}, -1, COMB_SEP_CHOW}};
    table->data().setcombs(1, melds);
    table->data().set_hu_idx(1, 1);
    std::vector<TCOMB_C> shown = table->logic->tiles().COMBS_COMBCS(melds);
    std::vector<TMAH_C> none;
    hand->SetMahs(shown, none, none, PLAYER_MAHS_END);

    table->tell(msgResult{.winTile = 0x14});
    table->tell(msgEndGame());
    // Colour of the child that lies on a tile of the meld with this index in the view, not in the
    // list above.
    const auto colour = [&](int16_t comb, int16_t index) {
        return hand->GetAlready4(comb, index, 0x14)->GetNextChild(nullptr)->GetColor();
    };
    EXPECT_EQ(colour(0, 1), 0xffffffu);
    // The 456m is entry 2 in the list but meld 1 here, because the view moves the pair to the end.
    // Its first tile is the 4m that won, so it is tinted, while the claimed 4m stays white.
    EXPECT_NE(colour(1, 0), 0xffffffu);
}

// ---- The settlement

msgResult settled(int64_t own)
{
    msgResult message;
    // What the own seat gains, seat 1 loses, so the scores sum to 0 and no fee can be read from
    // them.
    message.scores = {own, -own, 0, 0};
    return message;
}

TEST_F(LogicTest, ADrawnHandOpensThePanelAtOnce)
{
    tell(settled(0));
    EXPECT_THAT(window.sounds, ElementsAre("Game.snd_Drawn"));
    EXPECT_TRUE(window.isShown("KW_END_PANEL"));
    EXPECT_TRUE(window.isShown("KW_END_FLAG_BACK_RED_0"));
    EXPECT_THAT(window.calls, ElementsAre("ClosePanels")); // they would lie over it
}

TEST_F(LogicTest, AWinIsCelebratedFirst)
{
    msgHuEx winners;
    winners.seats.set({1, 2});
    tell(winners);
    window.self = &guests[1];
    tell(settled(-8));
    EXPECT_THAT(window.sounds, ElementsAre("Game.snd_Face"));
    EXPECT_TRUE(window.isShown("ANITYPE_MJJ_2"));
    EXPECT_FALSE(window.isShown("KW_END_PANEL"));

    // The winner has left before the panel opens, and so has the player himself.
    window.self = window.guests[1] = window.guests[2] = nullptr;
    // The end of the animation is what opens the panel. By then the seats are empty, so the names
    // must come from what was kept before.
    notify(GCMD_ANI_FRAME, "ANITYPE_MJJ_2");
    EXPECT_FALSE(window.isShown("ANITYPE_MJJ_2"));
    EXPECT_TRUE(window.isShown("KW_END_PANEL"));
    EXPECT_EQ(window.text("KW_END_NAME_1"), "下家：P2");
    EXPECT_EQ(window.frame("KW_END_FACE_1"), 1) << "a man's";
    EXPECT_EQ(window.text("KW_END_NAME_0") + window.text("KW_END_SCORE_0"), "自家：P18");
}

TEST_F(LogicTest, WhoIsReadyIsToldWhenTheEndHasBeenSeen)
{
    // Seat 2 wins; the animations count seats from 1, so its key ends in 3.
    data().set_hu_idx(2, 1);
    tell(settled(-8));
    guests[1].playState = PLAYER_READY;
    logic->OnPlayerData(guests[1].id());
    EXPECT_THAT(window.shown("KW_PLAYER_READY_"), IsEmpty()) << "the winner is celebrated";
    notify(GCMD_ANI_FRAME, "ANITYPE_MJJ_3");
    EXPECT_THAT(window.shown("KW_PLAYER_READY_"), IsEmpty()) << "the panel is open";
    // The news that came too early was held back, not lost: it shows as soon as the panel goes.
    logic->MoveEndPanelII(1);
    EXPECT_THAT(window.shown("KW_PLAYER_READY_"), ElementsAre("KW_PLAYER_READY_2"));
}

// Who watches doesn't press start: the others may play again before the winner's animation ends.
// The player himself may be ready, on his way to another table or there already.
TEST_F(LogicTest, ThePanelStaysAwayWhenTheTableIsClearedBeforeIt)
{
    // Four ways in which the table moves on while the winner is still celebrated: a new hand, the
    // player's own start, a change of seat and new rules.
    const std::function<void()> clears[] = {
        [this] { tell(msgStartGame()); },
        [this] { logic->OnPlayerStart(guests[0].id()); },
        [this] { notify(GCMD_BUTTON_CLICK, "KW_BTN_CHANGE_SEAT"); },
        [this] { tell(msgGameRule()); },
    };
    for (const auto& clear : clears) {
        data().set_hu_idx(2, 1);
        tell(settled(-8));
        clear();
        // The notice comes late, after the table was cleared. It must still take the animation
        // away, but not open a panel for a hand that is gone.
        notify(GCMD_ANI_FRAME, "ANITYPE_MJJ_3");
        EXPECT_FALSE(window.isShown("ANITYPE_MJJ_3"));
        EXPECT_FALSE(window.isShown("KW_END_PANEL")) << &clear - clears;
    }
}

TEST_F(LogicTest, WithoutAnAnimationThePanelOpensAtOnce)
{
    // Without its node the animation can't report its end, so waiting for it would keep the panel
    // shut for good.
    window.missing.insert("ANITYPE_MJJ_1");
    data().set_hu_idx(0, 1);
    tell(settled(8));
    EXPECT_THAT(window.sounds, ElementsAre("Game.snd_Face"));
    EXPECT_TRUE(window.isShown("KW_END_PANEL"));
}

TEST_F(LogicTest, TheTotalGrowsWithEveryHandThatOnePlays)
{
    tell(settled(30));
    tell(settled(-50));
    EXPECT_TRUE(window.isShown("GAME_TOTAL_NUM"));
    // 30 - 50 = -20. The 7 below is won at a table he merely watches and isn't added.
    EXPECT_EQ(window.text("GAME_TOTAL_NUM"), "总输赢: -20");
    guests[0].state = USER_WATCHER;
    tell(settled(7));
    EXPECT_EQ(window.text("GAME_TOTAL_NUM"), "总输赢: -20");
}

// The total of the fans and his own factor tell what a seat pays.
TEST_F(LogicTest, EachPayerSeesHisFactor)
{
    constexpr int32_t SMALL = _IsSDFanTypePiHu::ID, PUNGS = _IsSDFanTypePengPengHu::ID;
    // Seat 3 wins with a total of 4, set below. With the small fan a factor is worth 4: losses of
    // 16, 32 and 64 give ×4, ×8 and ×16. With PUNGS it is worth 40, or 60 for the discarder and on
    // a self-drawn win: 320 / 40 and 480 / 60 are both ×8. A loss of 500 is the cap, and 12 is no
    // proper factor of 4, so those rows stay empty. With the fee the scores sum to -40, which is
    // 10 a seat: 26 - 10 = 16 is ×4 again.
    const struct
    {
        int32_t fan;
        uint8_t type;
        std::array<int64_t, 4> scores; // seat 3 wins, and 2 has discarded
        std::array<std::string, 3> factors;
    } cases[] = {
        {SMALL, HU_ON_DISCARD, {-16, -32, -64, 112}, {"×4", "×8", "×16"}},
        {PUNGS, HU_ON_DISCARD, {-80, -320, -480, 880}, {"×2", "×8", "×8"}},
        {PUNGS, HU_SELF_DRAWN, {-120, -500, -240, 860}, {"×2", "", "×4"}}, // the cap
        {SMALL, HU_ROBBED_KONG, {0, 0, -64, 64}, {"", "", ""}},
        {SMALL, HU_ON_DISCARD, {0, -12, -64, 76}, {"", "", "×16"}},        // all that he had
        {SMALL, HU_ON_DISCARD, {-26, -42, -74, 102}, {"×4", "×8", "×16"}}, // with a fee of 10
    };
    data().play_mode = 2;
    // The cap that the 500 in the self-drawn case runs into.
    data().feng_ding = 500;
    for (const auto& each : cases) {
        data().set_hu_idx(3, 1);
        data().set_hu_type(3, each.type);
        data().setdiscard(3, 2);
        data().set_hu_fancnts(3, {{each.fan, 1}});
        data().set_hu_ftpoint(3, 4);
        msgResult message;
        message.scores = {each.scores[0], each.scores[1], each.scores[2], each.scores[3]};
        tell(message);
        logic->ShowEndPanel(true);
        for (int row = 0; row < 3; ++row) {
            const std::string key = "KW_END_TIMES_" + std::to_string(row);
            // A hidden row counts as an empty text, so an old factor under a hidden key does no
            // harm.
            EXPECT_EQ(window.isShown(key) ? window.text(key) : "", each.factors[row])
                << &each - cases << " " << row;
        }
        // The winner pays nothing and has no factor.
        EXPECT_FALSE(window.isShown("KW_END_TIMES_3"));
        EXPECT_EQ(window.text("KW_END_SCORE_3"), std::to_string(each.scores[3]));
    }
}

// As the settlement caps them. The fee for the hand isn't counted in base scores.
TEST_F(LogicTest, LossesAtACapHaveABadge)
{
    const msgGameRule free{.playMode = 1};
    // The four caps share three badges: the first two have 0, the third 1 and the fourth 2.
    const msgGameRule second{
        .fengDing = 500, .jinDing = 600, .guangMingDing = 700, .zuanShiDing = 800, .playMode = 2};
    const msgGameRule third{.fengDing = 800,
                            .jinDing = 1000,
                            .guangMingDing = 1200,
                            .zuanShiDing = 1500,
                            .playMode = 3};
    // Equal caps in pairs: 500 gives badge 0, and 700 gives 1, the lower of the two that it could
    // stand for.
    const msgGameRule twoCaps{
        .fengDing = 500, .jinDing = 500, .guangMingDing = 700, .zuanShiDing = 700, .playMode = 2};
    // The loss is compared per base score: 14000 / 20 = 700 has badge 1, 16000 / 20 = 800 has 2,
    // and 640 / 20 = 32 has none. Who pays for all carries three shares: 48000 / 20 = 2400 is
    // three times 800, while 600 is less than three times 500 and stays without a badge.
    const struct
    {
        const msgGameRule& game;
        int32_t base;
        int32_t fee;
        int32_t paid;
        int badge; // -1: none
        bool paysForAll = false;
    } cases[] = {{second, 1, 0, 500, 0},           {twoCaps, 1, 0, 500, 0},
                 {second, 1, 10, 600, 0},          {twoCaps, 1, 10, 700, 1},
                 {second, 1, 20, 480, -1},         {second, 20, 10, 14000, 1},
                 {second, 20, 0, 16000, 2},        {second, 20, 0, 640, -1},
                 {second, 1, 0, 600, -1, true},    {second, 1, 0, 1900, 0, true},
                 {second, 20, 10, 48000, 2, true}, {third, 1, 0, 600, -1},
                 {third, 1, 10, 1000, 0},          {third, 2, 0, 2400, 1},
                 {third, 1, 0, 1500, 2},           {free, 1, 0, 800, -1}};
    for (const auto& each : cases) {
        tell(each.game);
        data().set_base_score(each.base);
        data().set_hu_idx(1, 1);
        // A robbed kong is the win in which one seat pays for everybody.
        data().set_hu_type(1, each.paysForAll ? HU_ROBBED_KONG : HU_ON_DISCARD);
        // Every seat loses the fee, the winner too, so it has to be taken off before comparing.
        // With 480 and a fee of 20 the payer is down by 500, which looks like the cap but isn't.
        tell(msgResult{
            .scores = {-each.paid - each.fee, each.paid - each.fee, -each.fee, -each.fee}});
        logic->ShowEndPanel(true);
        EXPECT_EQ(window.isShown("KW_END_DING_0"), each.badge >= 0) << &each - cases;
        if (each.badge >= 0) {
            EXPECT_EQ(window.frame("KW_END_DING_0"), each.badge) << &each - cases;
        }
        // The bool serves as the number expected: one badge or none, so no other row may have one.
        EXPECT_THAT(window.shown("KW_END_DING_"), testing::SizeIs(each.badge >= 0));
    }
}

TEST_F(LogicTest, RowsCanShowTheTilesWithTheWinningOneApart)
{
    using namespace ClientInterface::EVENT;
    using namespace ClientInterface::EVENT::BASIC;
    // The records hold arrays of fixed size, and just the first count entries are filled.
    const auto codes = [](std::span<const EventTMahs> entries, int count) {
        MahList mahs;
        for (const EventTMahs& entry : entries.first(count))
            mahs.push_back(entry.mah);
        return mahs;
    };
    // As the table lays them out when the hand is over
    data().setcombs(2, {{tiles("111m"), tiles("111m"), tiles("1m"), 1, COMB_PUNG},
                        {tiles("345p"), tiles("345p"), {}, -1, COMB_SEP_CHOW},
                        {tiles("55s"), tiles("55s"), {}, -1, COMB_SEP_PAIR}});
    data().setflowers(2, tiles("6z"));
    data().set_hu_idx(2, 1);
    msgResult message;
    // 0x34 is the 4p, which sits in the middle of the 345p.
    message.winTile = 0x34;
    tell(message);
    logic->endPanel().SetEndMahs(2);
    const auto row = window.last<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, "KW_END_MAH_2");
    // The claimed pung is the one meld left standing. The chow and the pair from the hand are
    // opened into loose tiles, and the winning 4p is taken out: 35p 55s, with 4p apart.
    EXPECT_EQ(row.combCount, 1);
    EXPECT_EQ(codes(row.hand.mahs, row.hand.count), tiles("35p 55s"));
    EXPECT_EQ(codes(row.single.mahs, row.single.count), tiles("4p"));
    const auto flowers = window.last<EventSetOutMahs>(EVENT_SET_OUT_MAHS, "KW_END_FLOWER_2");
    EXPECT_EQ(codes(flowers.mahs, flowers.count), tiles("6z"));
}

TEST_F(LogicTest, TheNextHandBeginsByItselfIfThePlayerWantsThat)
{
    JavaShell::instance().registerClass("com/cv/vodariro/SysFunc");
    // Ends a hand under the given setting and plays the timer down, first with 1 second left, then
    // with 0. Returns the text of the button between the two calls. The calls are cleared after
    // the panel opened, so what remains comes from the timer.
    const auto passes = [this](const char* setting) {
        SysFunc::SaveStringData("KW_DATA_AUTO_START", setting);
        tell(settled(0));
        window.calls.clear();
        logic->onNextHandTimer(CCMahLogicEx::NEXT_HAND_TIMER, 1);
        const std::string button = window.text("KW_END_TEXT_START");
        EXPECT_TRUE(window.isShown("KW_END_PANEL"));
        logic->onNextHandTimer(CCMahLogicEx::NEXT_HAND_TIMER, 0);
        return button;
    };
    EXPECT_EQ(passes("0"), "下一局");
    EXPECT_TRUE(window.isShown("KW_END_PANEL"));
    EXPECT_THAT(window.calls, IsEmpty());

    EXPECT_EQ(passes("1"), "下一局 1");
    // At 0 the panel goes and the player is reported ready, once.
    EXPECT_FALSE(window.isShown("KW_END_PANEL"));
    EXPECT_THAT(window.calls, ElementsAre("SetReadyStart"));

    // The others are ready while the next winner is celebrated.
    logic->onNextHandTimer(CCMahLogicEx::LAST_PLAYER_TIMER, 9);
    EXPECT_THAT(window.calls, ElementsAre("SetReadyStart")) << "he would miss the end panel";

    // He would flee from the hand that begins at the table he leaves.
    window.online = true;
    window.calls.clear();
    // The count is running again when the button is pressed. Changing the seat must stop it and
    // not report him ready.
    logic->countToNextHand();
    notify(GCMD_BUTTON_CLICK, "KW_BTN_CHANGE_SEAT");
    EXPECT_THAT(window.calls, IsEmpty());
    EXPECT_EQ(window.timers[CCMahLogicEx::NEXT_HAND_TIMER], 0u);

    // He has lost his seat, and perhaps doesn't want it back.
    window.self = nullptr;
    // The setting is on, but without a seat there is nothing to count to: the button has no number
    // and nobody is reported ready. The same holds for a watcher below.
    EXPECT_EQ(passes("1"), "下一局");
    EXPECT_THAT(window.calls, IsEmpty());
    window.self = &guests[0];

    guests[0].state = USER_WATCHER;
    EXPECT_EQ(passes("1"), "下一局");
    EXPECT_THAT(window.calls, IsEmpty());
    EXPECT_FALSE(window.isShown("KW_END_BTN_START"));
    // Setting and class outlive the test, so both are put back. The setting goes first, while the
    // class can still take it.
    SysFunc::SaveStringData("KW_DATA_AUTO_START", "");
    JavaShell::instance().unregister();
}

TEST_F(LogicTest, ThePanelGoesWithEverythingOnTheTable)
{
    tell(settled(0));
    logic->ShowOutMahs(4, true, 0);
    // Other numbers than the known directions leave the panel where it is.
    logic->MoveEndPanelII(2); // no direction
    EXPECT_TRUE(window.isShown("KW_END_PANEL"));
    logic->MoveEndPanelII(1);
    EXPECT_FALSE(window.isShown("KW_END_PANEL"));
    EXPECT_THAT(window.shown("KW_OUT_MAH_"), IsEmpty());
}

// ---- The fans

class FanPageTest : public LogicTest
{
protected:
    // Texts of the fan lines that are visible now, so a change of page shows in them.
    std::vector<std::string> lines()
    {
        std::vector<std::string> texts;
        for (const std::string& key : window.shown("KW_END_FAN_0_"))
            texts.push_back(window.text(key));
        return texts;
    }
    // The one line for a single fan of seat 0 under the given rules. at(0) throws if no line is
    // shown, which fails the test. The win type isn't touched and stays from one call to the next.
    std::string line(int32_t playMode, const TFANCNT& fan)
    {
        data().play_mode = playMode;
        data().set_hu_fancnts(0, {fan});
        logic->endPanel().fans().SetFanInfo(0);
        return lines().at(0);
    }
};

TEST_F(FanPageTest, EightLinesMakeAPage)
{
    std::vector<TFANCNT> fans;
    for (const int32_t id : {1016, 1017, 1008, 1009, 1010, 1011, 1013, 1014})
        fans.push_back({id, 1});
    data().set_hu_fancnts(1, fans);
    data().set_hu_ftpoint(1, 96);
    logic->endPanel().fans().SetFanInfo(1);
    EXPECT_THAT(lines(), testing::SizeIs(8));
    EXPECT_THAT(window.shown("KW_FAN_PAGES"), IsEmpty());
    EXPECT_EQ(window.text("KW_END_FAN_CNT_0"), "番数总计:96");
    EXPECT_TRUE(window.isShown("KW_END_FAN_TIMES_0"));

    // The ninth fan doesn't fit on the page, so the button to the next one appears and this fan
    // stands there alone.
    fans.push_back({106, 1});
    data().set_hu_fancnts(1, fans);
    logic->endPanel().fans().SetFanInfo(1);
    const auto first = lines();
    EXPECT_THAT(window.shown("KW_FAN_PAGES"), ElementsAre("KW_FAN_PAGES_NEXT"));
    // false turns forwards and true back. At either end just the button that leads away from it is
    // shown.
    logic->endPanel().fans().TurnFanPages(false);
    EXPECT_THAT(lines(), ElementsAre("暗杠"));
    EXPECT_THAT(window.shown("KW_FAN_PAGES"), ElementsAre("KW_FAN_PAGES_PRE"));
    logic->endPanel().fans().TurnFanPages(true);
    EXPECT_EQ(lines(), first);

    logic->endPanel().fans().SetFanInfo(2); // who has won nothing
    EXPECT_THAT(lines(), IsEmpty());
    EXPECT_FALSE(window.isShown("KW_END_FANS_0") || window.isShown("KW_END_FAN_CNT_0"));
}

TEST_F(FanPageTest, LinesSayWhatAFanIsWorthInThisGame)
{
    // Without a known worth in mode 0 the name stands alone.
    EXPECT_EQ(line(0, {1016, 1}), "清一色");
    EXPECT_EQ(line(1, {1016, 1}), "清一色[15或20]");
    EXPECT_EQ(line(2, {1004, 1}), "风一色[600]");
    EXPECT_EQ(line(3, {1005, 1}), "屁胡[1]");
    // Two copies double twice: 2 × 2 = 4.
    EXPECT_EQ(line(3, {1010, 2}), "红中杠(x4)");
    EXPECT_EQ(line(1, {1019, 1}), "杠开[10]");
    data().set_hu_type(0, HU_ROBBED_KONG);
    // In mode 1 the same fan covers both ways to win and takes its name from the win type. Mode 2
    // has a fan of its own for the robbed kong, 1020, so there 1019 keeps its name although the
    // type is still set.
    EXPECT_EQ(line(1, {1019, 1}), "抢杠[10]");
    EXPECT_FALSE(window.isShown("KW_END_FAN_TIMES_0")) << "only the robbed seat pays";
    EXPECT_EQ(line(2, {1019, 1}), "杠开[10]");
    EXPECT_EQ(line(2, {1020, 1}), "抢杠[10]");
}

} // namespace
