/*
 * Checks how the game logic turns touches into requests to the table and changes on the screen. A
 * test sets up a situation with offer() or with messages through tell(), plays the player's part
 * with notify(), click() or choose(), and then reads what the recording window has kept: packets
 * for the table and commands for the controls. Seat 0 is the player's own. Since the window keeps
 * the packets until forget(), tests that don't call offer() again count them from the start.
 */
#include "LogicTest.h"

#include "PlayerMahUI.h"
#include "TileText.h"

// What the player touches, and what the table hears of it.

namespace {

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;
using testing::ElementsAre;
using testing::IsEmpty;

class ClickTest : public LogicTest
{
protected:
    // The player before has discarded, or he himself has drawn.
    void offer(int32_t power, const std::string& hand, const std::string& offered)
    {
        data().set_game_step_id(STEP_PLAY_MAH);
        logic->getmj()->initgroups();
        data().sethands(0, tiles(hand));
        data().set_just_played(tile(offered));
        data().set_just_seat(3);
        data().set_act_power(0, power);
        window.forget();
    }
    void click(const char* button) { notify(GCMD_BUTTON_CLICK, button); }
    // The control passes the chosen meld as a pointer in the id. It points to a local variable, so
    // the meld has to be used before notify() returns. The claimed tile is fixed as 3m from seat
    // 3, which fits the offers above it in the tests.
    void choose(uint32_t event, const std::string& meld)
    {
        TCOMB_C comb = logic->tiles().COMB_COMBC({tiles(meld), {}, tiles("3m"), 3, COMB_CHOW});
        notify(GCMD_COMB_CHOSEN, "KW_COMB_LIST", event, PointerToId(&comb));
    }
    std::vector<int> sent() const
    {
        std::vector<int> ids;
        for (const RecordingWindow::Packet& packet : window.packets)
            ids.push_back(packet.id);
        return ids;
    }
    // Reads the body of a packet back into its message. A missing packet makes at() throw, which
    // is why the tests check sent() with ASSERT first.
    template <IsRecord Message> Message request(std::size_t index = 0) const
    {
        const std::string& body = window.packets.at(index).body;
        return readRecord<Message>(body.data(), static_cast<int>(body.size()));
    }
};

} // namespace

TEST_F(ClickTest, OneMeldIsClaimedAtOnceSeveralAreOffered)
{
    offer(ACT_CHOW | ACT_CANCEL, "12m 999p", "3m");
    click("KW_ACT_BTN_CHOW");
    ASSERT_THAT(sent(), ElementsAre(msgAction::ID));
    const msgComb claimed = request<msgAction>().comb;
    EXPECT_EQ(claimed.tiles.get(), tiles("123m"));
    EXPECT_EQ(claimed.claimedTiles.get(), tiles("3m"));
    EXPECT_EQ(claimed.fromSeat, 3);

    // With 1, 2, 4 and 5 in hand the 3 fits into 123, 234 and 345, so nothing may go out until he
    // picks one.
    offer(ACT_CHOW | ACT_CANCEL, "1245m 999p", "3m");
    click("KW_ACT_BTN_CHOW");
    EXPECT_THAT(sent(), IsEmpty());
    EXPECT_TRUE(window.isShown("KW_COMB_LIST"));
    EXPECT_FALSE(window.isShown("KW_ACT_PANEL"));
    choose(GCMD_MOUSE_LBUTTON, "234m");
    EXPECT_FALSE(window.isShown("KW_COMB_LIST"));
    ASSERT_THAT(sent(), ElementsAre(msgAction::ID));
    EXPECT_EQ(request<msgAction>().comb.tiles.get(), tiles("234m"));

    // What can't be claimed leaves him the other buttons.
    offer(ACT_CHOW | ACT_CANCEL, "999p", "3m");
    click("KW_ACT_BTN_CHOW");
    EXPECT_THAT(window.commands, IsEmpty());
}

// As a finger does that goes down on the button.
TEST_F(ClickTest, PointingAtAClaimWithSeveralMeldsOpensTheChoice)
{
    offer(ACT_CHOW | ACT_CANCEL, "1245m 999p", "3m");
    // offer() only sets the right to act, so the panel has to be opened here for its hiding and
    // its return to mean anything.
    logic->ShowActionPanel(true);
    notify(GCMD_MOUSE_ENTER, "KW_ACT_BTN_CHOW");
    EXPECT_TRUE(window.isShown("KW_COMB_LIST"));
    EXPECT_FALSE(window.isShown("KW_ACT_PANEL"));
    click("KW_BTN_COMB_LIST_CANCEL");
    EXPECT_FALSE(window.isShown("KW_COMB_LIST"));
    EXPECT_TRUE(window.isShown("KW_ACT_PANEL"));
    EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(ClickTest, PointingAtAClaimGreysTheOtherTiles)
{
    offer(ACT_PUNG, "33399m", "3m");
    data().setdanfang(0, tiles("1z"));
    // The hand may lie face down while it is sorted.
    window.onCommand = [](UINT command, void* record) {
        if (command != EVENT_REQUEST_PLAYER_MAHS_DATA)
            return;
        auto& answer = *static_cast<EventRequestPlayerMahsData*>(record);
        answer.filled = 1;
        // The field is its own loop counter and ends at 5, the number of tiles in the hand. All of
        // them are hidden, so the faces expected below can't come from this answer.
        for (answer.handCount = 0; answer.handCount < 5; ++answer.handCount)
            answer.hand[answer.handCount].mah = MAH_HIDDEN;
    };
    notify(GCMD_MOUSE_ENTER, "KW_ACT_BTN_PUNG");
    const auto shown = window.last<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, "KW_PLAYER_MAH_1");
    MahList hand;
    std::string greyed;
    for (const EventTMahs& mah : std::span(shown.hand.mahs).first(shown.hand.count)) {
        hand.push_back(mah.mah);
        greyed += mah.disabled ? '-' : 'o';
    }
    EXPECT_EQ(hand, tiles("33399m"));
    // Two of the 3s make the pung with the discard and stay bright; the third 3 and both 9s turn
    // grey, as does the single tile beside the hand.
    EXPECT_EQ(greyed, "oo---");
    EXPECT_EQ(shown.single.mahs[0].mah, MAH_EAST);
    EXPECT_TRUE(shown.single.mahs[0].disabled);
}

// He has chosen as his time ended, and the table didn't take it any more.
TEST_F(ClickTest, ANewOfferEndsTheChoiceForTheOneBefore)
{
    offer(ACT_REPLACE, "1m 5z 9p", "1m");
    // Counts the grey tiles in the latest update of the hand, so it falls to 0 only when the logic
    // has sent a new one.
    const auto greyed = [this] {
        const auto shown =
            window.last<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, "KW_PLAYER_MAH_1");
        return std::ranges::count_if(std::span(shown.hand.mahs).first(shown.hand.count),
                                     [](const EventTMahs& mah) { return mah.disabled != 0; });
    };
    click("KW_ACT_BTN_REPLACE");
    EXPECT_GT(greyed(), 0);
    // Opened by hand, so that the new offer has both a list to close and grey tiles to clear.
    logic->ShowCombList(true);
    tell(msgPower{.power = ACT_PLAY});
    EXPECT_EQ(greyed(), 0);
    EXPECT_FALSE(window.isShown("KW_COMB_LIST"));
}

TEST_F(ClickTest, WhatHeMayNotDoIsNotSent)
{
    // Each request is tried three times: with just its own right, with all rights but that one,
    // and as a watcher who has the right. A power of 0 marks requests that need no right, so these
    // go out in the second round too, but still not for a watcher.
    const struct
    {
        int32_t power;
        int id;
        std::function<void()> ask;
    } requests[] = {
        {ACT_PLAY, msgPlay::ID, [this] { notify(GCMD_MAH_OUT, "KW_PLAYER_MAH_1", 0, 0x11); }},
        {ACT_CANCEL, msgCancel::ID, [this] { click("KW_ACT_BTN_CANCEL"); }},
        {ACT_HU, msgHu::ID, [this] { click("KW_ACT_BTN_HU"); }},
        {ACT_TWAIT, msgTWait::ID, [this] { click("KW_ACT_BTN_WAIT"); }},
        {0, msgTrust::ID, [this] { click("KW_BTN_TRUST"); }},
        {0, msgEndWait::ID, [this] { notify(GCMD_SORT_END, "KW_PLAYER_MAH_1"); }},
    };
    for (const auto& each : requests) {
        // The round before has left him a watcher.
        guests[0].state = USER_PLAYING;
        offer(each.power, "1m", "1m");
        each.ask();
        EXPECT_THAT(sent(), ElementsAre(each.id));
        offer(~each.power, "1m", "1m");
        each.ask();
        EXPECT_EQ(sent().size(), each.power ? 0u : 1u) << each.id;
        guests[0].state = USER_WATCHER;
        offer(each.power, "1m", "1m");
        each.ask();
        EXPECT_THAT(sent(), IsEmpty()) << each.id;
    }
}

// Automatic play covers them, and the remote's OK ends it.
TEST_F(ClickTest, TheRemoteBeginsAtTilesThatThePlayerPlaysHimself)
{
    for (const bool isTrusted : {false, true}) {
        data().settrust(0, isTrusted);
        // Without this the focus command of the first round would be counted again in the second.
        window.forget();
        notify(GCMD_SORT_END, "KW_PLAYER_MAH_1");
        EXPECT_EQ(std::ranges::count(window.commands, UINT{EVENT_SET_TV_KEY_FOCUS},
                                     &RecordingWindow::Command::id),
                  isTrusted ? 0 : 1);
    }
}

TEST_F(ClickTest, FlowersAreSetAsideBeforeJokers)
{
    tell(msgGameRule{.hongZhongGang = 1, .faCaiGang = 1});
    // The 6z goes before the joker 9p, the joker goes when no such tile is left, and a hand of 1m
    // alone has nothing to replace.
    for (const auto& [hand, first] :
         {std::pair{"1m 56z 9p", "6z"}, {"1m 9p", "9p"}, {"1m", nullptr}}) {
        offer(ACT_REPLACE, hand, "1m");
        // The jokers are set after offer(), and before the click that picks the tile by them.
        data().setjokers(tiles("9p"));
        click("KW_ACT_BTN_REPLACE");
        if (first)
            EXPECT_EQ(request<msgReplace>().tile, tile(first)) << hand;
        else
            EXPECT_THAT(sent(), IsEmpty());
    }
}

TEST_F(ClickTest, TheTableHearsWhenTheDiceLie)
{
    data().set_game_step_id(STEP_THROW_CHIP1);
    msgThrowChip dice{.seat = 1};
    dice.dice.set({3, 4});
    tell(dice);
    // Frames from other controls don't count; only KW_CHIP_0 reports that the throw is over.
    notify(GCMD_ANI_FRAME, "");
    notify(GCMD_ANI_FRAME, "KW_CHIP_1");
    EXPECT_THAT(sent(), IsEmpty());
    notify(GCMD_ANI_FRAME, "KW_CHIP_0");
    ASSERT_THAT(sent(), ElementsAre(msgEndWait::ID));
    EXPECT_EQ(request<msgEndWait>().step, STEP_THROW_CHIP1);
    // Once the first tiles are taken, late frames of the dice must not send a second answer. The
    // count covers the whole test, so it stays at 1.
    tell(msgTakeFirst());
    notify(GCMD_ANI_FRAME, "KW_CHIP_0");
    notify(GCMD_ANI_FRAME, "");
    EXPECT_EQ(sent().size(), 1u);
}

// The table hears of him when his hand has been sorted.
TEST_F(ClickTest, WhoComesBackDuringTheDealSeesItsEnd)
{
    for (const uint8_t step : {STEP_TAKE_FIRST, STEP_PLAY_MAH}) {
        tell(msgGameStep{.step = step});
        tell(msgRelinkEnter());
        const uint8_t mode = window.last<EventSetPlayerMahs>(EVENT_SET_PLAYER_MAHS, kOwnMahs).mode;
        // One comparison covers both steps: the sorting has to run during the deal and must not
        // run in play. Its end is what sends msgEndWait, so without it the table would not hear of
        // him.
        EXPECT_EQ(mode == PLAYER_MAHS_SORT, step == STEP_TAKE_FIRST);
    }
}

TEST_F(ClickTest, ARaisedTileMarksItsCopies)
{
    const auto marked = [this] {
        return window.last<EventSetHintMahsExist>(EVENT_SET_HINT_MAHS_EXIST, "KW_OUT_MAH_2");
    };
    notify(GCMD_MAH_CHOSEN, "KW_PLAYER_MAH_1", 1, 0x15);
    EXPECT_EQ(marked().mah, 0x15);
    EXPECT_TRUE(marked().show);
    // Lowering a different tile must leave the mark alone; only lowering the marked one takes it
    // away.
    notify(GCMD_MAH_CHOSEN, "KW_PLAYER_MAH_1", 0, 0x16);
    EXPECT_TRUE(marked().show) << "another tile";
    notify(GCMD_MAH_CHOSEN, "KW_PLAYER_MAH_1", 0, 0x15);
    EXPECT_FALSE(marked().show);
}

TEST_F(ClickTest, TilesCanBePlayedOnceForEachTurn)
{
    const auto canPlay = [this] {
        return window.last<EventSetEnableOut>(EVENT_SET_ENABLE_OUT, "KW_PLAYER_MAH_1").enable == 1;
    };
    offer(0, "12m", "3m");
    tell(msgPower{.power = ACT_CANCEL});
    EXPECT_FALSE(canPlay());
    tell(msgPower{.power = ACT_PLAY});
    EXPECT_TRUE(canPlay());
    // The right ends with the move itself, before any answer of the table, so a second tile can't
    // follow in the same turn.
    notify(GCMD_MAH_OUT, "KW_PLAYER_MAH_1", 1, 0x11);
    EXPECT_FALSE(canPlay());
    EXPECT_THAT(sent(), ElementsAre(msgPlay::ID));
}

TEST_F(ClickTest, TheButtonPlaysOnlyARaisedTile)
{
    bool isHandRaised = false;
    bool isDrawnRaised = false;
    // Stands for the control that knows which tiles are raised: one in the hand and one just
    // drawn. The flags are captured by reference, so each request gets their present values.
    window.onCommand = [&](UINT command, void* record) {
        if (command != EVENT_REQUEST_PLAYER_MAHS_DATA)
            return;
        auto& own = *static_cast<EventRequestPlayerMahsData*>(record);
        own.filled = own.handCount = own.single.count = 1;
        own.hand[0].chosen = isHandRaised;
        own.single.mahs[0].chosen = isDrawnRaised;
    };
    const auto isGolden = [this] {
        return window.last<EventSetEnabled>(EVENT_SET_ENABLED, "KW_BTN_OUT").enabled == TRUE;
    };
    const auto raise = [&](bool& tile, bool up) {
        // The flag changes before the notice, because the logic may ask for the tiles while it
        // handles it.
        tile = up;
        notify(GCMD_MAH_CHOSEN, "KW_PLAYER_MAH_1", up, 0x11);
    };
    offer(0, "12m", "3m");
    raise(isHandRaised, true);
    EXPECT_FALSE(isGolden()) << "it isn't his turn";
    tell(msgPower{.power = ACT_PLAY});
    EXPECT_TRUE(isGolden()) << "raised before his turn";
    EXPECT_TRUE(window.isShown("KW_TURN_HAND"));
    raise(isHandRaised, false);
    EXPECT_FALSE(isGolden());
    raise(isDrawnRaised, true);
    EXPECT_TRUE(isGolden());
    // The drawn tile still counts as raised in the window's answer, so the button goes dark
    // because the turn is over.
    notify(GCMD_MAH_OUT, "KW_PLAYER_MAH_1", 1, 0x11);
    EXPECT_FALSE(isGolden());
    EXPECT_FALSE(window.isShown("KW_TURN_HAND"));
}

// The light must not fall on the next seat and come back while the answer is on its way.
TEST_F(ClickTest, WhoHasClaimedKeepsTheTurnUntilTheTableAnswers)
{
    for (const int32_t action : {ACT_PUNG, ACT_HU}) {
        tell(msgClock{.seat = 3, .seconds = 10});
        // The lights are noted as the clock for seat 3 sets them, to be compared when the same
        // seat gets the clock again.
        const std::vector<std::string> next = window.shown("KW_TURN_");
        offer(action, "33399m", "3m");
        click(action == ACT_HU ? "KW_ACT_BTN_HU" : "KW_ACT_BTN_PUNG");
        EXPECT_THAT(window.shown("KW_TURN_"), ElementsAre("KW_TURN_1"));
        tell(msgClock{.seat = 3, .seconds = 20}); // another claim went before his
        EXPECT_EQ(window.shown("KW_TURN_"), next);
    }
}

// Somebody else's win takes the offer away, and only the next step says so.
TEST_F(ClickTest, OffersGoWithTheirStep)
{
    offer(ACT_CHOW | ACT_CANCEL | ACT_PLAY, "12m", "3m");
    logic->ShowActionPanel(true);
    EXPECT_TRUE(window.isShown("KW_ACT_PANEL"));
    tell(msgGameStep{.step = STEP_WIN_LOST});
    EXPECT_FALSE(window.isShown("KW_ACT_PANEL"));
    // All bits of -1 are set, so the question covers each right that was offered.
    EXPECT_FALSE(logic->HaveActionPower(-1));
}

// --- Tiles that a player chooses himself

TEST_F(ClickTest, HandsAreArrangedTileByTile)
{
    offer(0, "", "1m");
    // offer() has set the step to STEP_PLAY_MAH, so this one has to come after it.
    data().set_game_step_id(STEP_SPECF_MAH);
    data().set_first_count(4);
    msgSpecfData pool;
    pool.tiles.set(tiles("11123m"));
    tell(pool);
    tell(msgSpecfPower{.rights = 3});
    EXPECT_THAT(window.shown("KW_BTN_SPECF_"),
                ElementsAre("KW_BTN_SPECF_DF", "KW_BTN_SPECF_END", "KW_BTN_SPECF_HAND"));

    // The pool has no 9m, and 2m would be the fourth tile, so 1m, 1m and 3m are laid out. Taking
    // one 1m back leaves 13m, which is two tiles and therefore too many for KW_BTN_SPECF_DF.
    for (const char* chosen : {"1m", "9m", "1m", "3m", "2m"}) // one he hasn't, one too many
        notify(GCMD_MAH_OUT, "KW_TO_SPECF_MAH", 0, tile(chosen));
    notify(GCMD_MAH_OUT, "KW_SPECF_MAH", 0, 0x11);
    click("KW_BTN_SPECF_DF");
    EXPECT_THAT(sent(), IsEmpty());
    EXPECT_STREQ(
        window.last<EventSetMovingText>(EVENT_SET_MOVING_TEXT, "KW_MATCH_MOVING_TEXT").text,
        "有且只有选择一张麻将子时才能做单放....");
    click("KW_BTN_SPECF_HAND");
    ASSERT_THAT(sent(), ElementsAre(msgSpecfHand::ID));
    EXPECT_EQ(request<msgSpecfHand>().tiles.get(), tiles("13m"));
    // Sending has emptied the choice, so neither a second click nor an empty list given directly
    // may reach the table.
    click("KW_BTN_SPECF_HAND");
    logic->specf().SendSpecfHand({});
    EXPECT_EQ(sent().size(), 1u) << "nothing is chosen any more";

    click("KW_BTN_SPECF_END");
    EXPECT_THAT(window.shown("KW_BTN_SPECF_"), IsEmpty());
    EXPECT_THAT(sent(), ElementsAre(msgSpecfHand::ID, msgSpecfEnd::ID));
    data().set_game_step_id(STEP_PLAY_MAH);
    tell(msgSpecfPower{.rights = 12});
    EXPECT_THAT(window.shown("KW_BTN_SPECF_"), ElementsAre("KW_BTN_SPECF_REQ"));
    EXPECT_TRUE(window.isShown("KW_TO_SPECF_PANEL"));
    tell(msgSpecfEnd());
    EXPECT_FALSE(window.isShown("KW_TO_SPECF_PANEL"));
}
