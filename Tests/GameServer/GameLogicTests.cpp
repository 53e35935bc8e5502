/*
 * Runs a whole CGameLogic inside a TableHost and checks what comes out at its edges: the messages
 * delivered, the tallies of scores, the log and the number of games. A GameTable is built from a
 * rule string, its seats are filled, the players send msgPlayerStart, and tick then moves the
 * clock by hand. The host gathers messages until a test clears them, so many tests clear them just
 * before the act they examine. Some tests write scores or points straight into the users or getmdx
 * instead of playing until they arise.
 */
#include <gmock/gmock.h>

#include "GameLogic.h"
#include "ServerText.h"
#include "TableHost.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::SizeIs;

namespace {

// The base holds the logic that is made here, and game is only a typed reference to that same
// object, so it must not be used after the table is gone.
class GameTable : public TableHost
{
public:
    // The base is constructed before game, so gameLogic() already has its object when the
    // reference is bound. The static_cast is unchecked and holds because this constructor itself
    // made a CGameLogic.
    explicit GameTable(const std::string& rule = "")
        : TableHost(std::make_unique<CGameLogic>(), rule),
          game(static_cast<CGameLogic&>(*gameLogic()))
    {
    }
    // Seats that are taken stay as they are. It can therefore be called before the first game,
    // after robots were seated, or again once somebody has left.
    void startGame()
    {
        // The seats are filled in a loop of their own, so nobody asks to start while a later seat
        // is still empty.
        for (int16_t seat = 0; seat < 4; ++seat)
            if (!player(seat))
                enter(seat);
        for (int16_t seat = 0; seat < 4; ++seat)
            request(player(seat), msgPlayerStart());
    }
    // Turns the texts back from the server's form, so that they compare with the literals written
    // here.
    std::vector<std::string> notices(const IUser* user = nullptr) const
    {
        std::vector<std::string> texts;
        for (const msgMessageBox& box : told<msgMessageBox>(user))
            texts.push_back(fromServerText(box.Text));
        return texts;
    }

    CGameLogic& game;
};

} // namespace

TEST(GameLogic, PlayModeFollowsFromTheFlags)
{
    // The mode follows from the flags together, not from a single one. The last row adds only
    // BaiBanGang to the second, and that alone turns mode 2 into 0.
    const struct
    {
        const char* rule;
        int32_t mode;
    } cases[] = {
        {"HongZhongGang='0';QiPi='1'", 1},
        {"HongZhongGang='1';FaCaiGang='1';QiPi='0'", 2},
        {"HongZhongGang='1';QiPi='1';KouKouFan='1'", 3},
        {"HongZhongGang='1';FaCaiGang='1';BaiBanGang='1';QiPi='0'", 0},
    };
    for (const auto& [rule, mode] : cases)
        EXPECT_EQ(GameTable(rule).game.getmdx()->play_mode, mode) << rule;
}

TEST(GameLogic, SettingsOfTheRuleAndTheirFallbacks)
{
    GameTable plain;
    EXPECT_EQ(plain.game.getmdx()->get_min_fan(), 32);
    EXPECT_EQ(plain.game.GetLpLogic()->settings().get_time_play_mah(), 20);
    EXPECT_EQ(plain.game.GetLpLogic()->settings().get_time_trust(), 3);

    // TimeTrust='0' comes out as 3, just as without a rule, and BasePlayTypeScore='-3' comes out
    // as a base of 1. The other values are taken as they are given.
    GameTable table(
        "FanHu='16';TimePlayMah='7';TimeTrust='0';BasePlayTypeScore='-3';FengDing='500'");
    EXPECT_EQ(table.game.getmdx()->get_min_fan(), 16);
    EXPECT_EQ(table.game.getmdx()->feng_ding, 500);
    EXPECT_EQ(table.game.getmdx()->get_base_score(), 1);
    EXPECT_EQ(table.game.GetLpLogic()->settings().get_time_play_mah(), 7);
    EXPECT_EQ(table.game.GetLpLogic()->settings().get_time_trust(), 3);
    EXPECT_EQ(GetInterfaceVersion(), 0x01110505);
}

TEST(GameLogic, RobotsNeverFillATable)
{
    GameTable table;
    for (int16_t seat = 0; seat < 3; ++seat)
        table.enter(seat, true);
    // The fourth robot is turned away, so the count stays at 3, while a person may still take that
    // last seat.
    table.enter(3, true);
    EXPECT_EQ(table.getPlayerCount(), 3);
    table.enter(3);
    EXPECT_EQ(table.getPlayerCount(), 4);
}

TEST(GameLogic, AnEscapeCostsNoMoreThanThePlayerHas)
{
    // Without a rule the price is 800. If the host keeps scores above zero, it is cut to what the
    // player has: 300 gives -300, 900 still gives -800, and a score of -5 gives 0 instead of
    // paying him. In the last row the price is 10 times the base score 7, thus 70.
    const struct
    {
        const char* what;
        bool keepsScoresAboveZero;
        int32_t score;
        const char* rule;
        int64_t penalty;
    } cases[] = {
        {"he may owe", false, 300, "", -800},
        {"he has less", true, 300, "", -300},
        {"he has enough", true, 900, "", -800},
        {"he owes already", true, -5, "", 0},
        {"the rule's price", false, 300, "EscapeTimes='10';BasePlayTypeScore='7'", -70},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.what);
        GameTable table(expected.rule);
        table.keepsScoresAboveZero = expected.keepsScoresAboveZero;
        table.startGame();
        const auto fugitive = table.player(2);
        // Set after the start, so it is what he has at the moment he leaves, whatever he came
        // with.
        fugitive->SetScore(expected.score);
        fugitive->SetUsrNickName(toServerText("小李"));
        table.messages.clear();
        table.reqRemoveUser(fugitive.get(), 1, 0);

        ASSERT_THAT(table.tallies, SizeIs(1));
        EXPECT_EQ(table.tallies[0].numberID, fugitive->getNumberID());
        EXPECT_EQ(table.tallies[0].result, TALLY::ESCAPED);
        EXPECT_EQ(table.tallies[0].score, expected.penalty);
        // The number in the text keeps its sign, so the notice reads 扣-800, and 扣0 for the one who
        // owes already.
        EXPECT_EQ(table.notices(table.player(0)).at(0),
                  "小李逃跑,扣" + std::to_string(expected.penalty) + "开心豆.游戏结束!");
        EXPECT_EQ(table.game.getmdx()->get_game_step_id(), STEP_NONE);

        // The others go on with the next who comes.
        table.tick();
        // Only seat 2 is empty here, so a single new player comes in and all four ask to start
        // again.
        table.startGame();
        EXPECT_EQ(table.gamesStarted, 2);
    }
}

// Neither his record nor any notice or line of the table tells it.
TEST(GameLogic, AHiddenNameNeverLeavesTheTable)
{
    // The second setting has the table put out the player who is last to get ready, which is one
    // more occasion for a notice to name somebody.
    GameTable table("FalseName='1';WaitLastReadyType='2'");
    const std::string name = toServerText("小李");
    // The name is set between sitting down and LogicEnterPlayer, so the logic knows the real name
    // before it sends its first message about him.
    const auto enter = [&](int16_t seat, int16_t state) {
        const auto user = table.sit(seat, state);
        user->SetUsrNickName(name);
        table.LogicEnterPlayer(user);
        return user;
    };
    for (int16_t seat = 0; seat < 4; ++seat)
        enter(seat, USER_SEATED);
    // A watcher bears the name too, since the notices about watchers take another wording.
    const auto looker = enter(2, USER_WATCHER);
    for (int16_t seat = 0; seat < 3; ++seat)
        table.request(table.player(seat), msgPlayerStart());
    table.tick(16); // seat 3 is late
    enter(3, USER_SEATED);
    table.startGame();
    table.game.onUserWireBreak(looker.get(), 60);
    table.reqRemoveUser(table.player(2).get(), 1, 0);

    // Players are called by their seat, counted from zero: seat 3 is 玩家3号. The watcher is just
    // 旁观者, and the 60 seconds of his broken line are told as one minute.
    EXPECT_THAT(table.notices(table.player(0)),
                IsSupersetOf({"玩家3号 在规定时间内未开始游戏，自动退出！",
                              "旁观者断线,请等待1分钟.", "玩家2号逃跑,扣-800开心豆.游戏结束!"}));
    // The bodies are searched as raw bytes for the name in the server's form, over all receivers
    // and message types, so a new message that carries the name fails here as well.
    for (const TableHost::Message& message : table.messages)
        EXPECT_EQ(message.body.find(name), std::string::npos) << "message " << message.id;
}

// Whatever the others answer while they hear of it.
TEST(GameLogic, NobodyPlaysOnAfterAnEscape)
{
    for (const bool byHost : {false, true}) {
        SCOPED_TRACE(byHost ? "ended by the host" : "a player has left");
        GameTable table;
        table.startGame();
        const CMahDataEx* data = table.game.getmdx();
        // Nobody answers the dice here, so the time limits alone carry the hand to the first
        // discard.
        while (data->get_game_step_id() != STEP_PLAY_MAH)
            table.tick();
        const auto seat = static_cast<uint8_t>(data->get_who_play());
        table.messages.clear();
        // Runs inside each delivery. Whoever has the turn throws his last tile as soon as a
        // framework message, one with an id below 512, reaches him, so his request comes in while
        // the table is still telling of the end. The hand is read anew each time because it may be
        // empty by then.
        table.onDelivery = [&](auto receiver, const auto& message) {
            MahList hand;
            data->getstands(seat, hand);
            if (receiver->getSeat() == seat && message.id < 512 && !hand.empty())
                table.request(receiver, msgPlay{.seat = seat, .tile = hand.back()});
        };
        // The player who leaves is the neighbour, so the one who has the turn stays and goes on
        // answering.
        if (byHost)
            table.game.onReciveServerCommand({}, COMMAND_END_GAME, "");
        else
            table.reqRemoveUser(table.player((seat + 1) % 4).get(), 1, 0);
        EXPECT_THAT(table.told<msgPlay>(), IsEmpty());
        EXPECT_EQ(data->get_game_step_id(), STEP_NONE);
    }
}

// The second goes when he hears of the first.
TEST(GameLogic, TwoEscapesEndOneGame)
{
    GameTable table;
    // The robot sits down first, and startGame then leaves his seat alone.
    table.enter(0, true);
    table.startGame();
    const auto first = table.player(1);
    const auto second = table.player(2);
    bool isGone = false;
    // The second escape runs nested in the first. std::exchange raises the flag before
    // reqRemoveUser is called, so further notices to the same player don't remove him again. It
    // stands last in the condition, so other messages leave the flag untouched.
    table.onDelivery = [&](auto receiver, const auto& message) {
        if (receiver == second && message.id == msgMessageBox::ID && !std::exchange(isGone, true))
            table.reqRemoveUser(second.get(), 1, 0);
    };
    table.reqRemoveUser(first.get(), 1, 0);
    EXPECT_EQ(table.gamesEnded, 1);
    ASSERT_THAT(table.tallies, SizeIs(2));
    // The inner removal is finished while the outer one is still sending, so the second player is
    // tallied before the first.
    EXPECT_EQ(table.tallies[0].numberID, second->getNumberID());
    EXPECT_EQ(table.tallies[1].numberID, first->getNumberID());
    for (const auto& fugitive : {first, second}) {
        EXPECT_EQ(fugitive->getEscape(), 1);
        // Each pays the 800 once from the 10,000 he came with, though the two removals overlap.
        EXPECT_EQ(fugitive->getPlayTypeScore(), 10'000 - 800);
    }
    EXPECT_EQ(table.game.GetLogicPlayer(0)->GetPlayState(), PLAYER_READY) << "a robot always is";
}

TEST(GameLogic, NobodyPaysMoreThanHeHas)
{
    // In the first row seat 2 owes 2 but has 1, so the losers bring 7 and the winner gets 7
    // instead of 8. What a winner has doesn't matter, as the second row shows. In the third, 4 and
    // 20 make 24 of the 30 lost, shared in proportion: 24 * 20 / 30 = 16 and 24 * 10 / 30 = 8. A
    // negative amount available counts as nothing to pay with.
    const struct
    {
        CGameLogic::Scores scores, available, paid;
    } cases[] = {
        {{8, -2, -2, -4}, {100, 100, 1, 100}, {7, -2, -1, -4}},
        {{8, -2, -2, -4}, {0, 100, 100, 100}, {8, -2, -2, -4}},
        {{-10, 20, 10, -20}, {4, 0, 0, 20}, {-4, 16, 8, -20}},
        {{6, -6, 0, 0}, {0, -3, -3, 5}, {0, 0, 0, 0}}, // who can't even pay the fee
        {{0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}},
    };
    // The row is copied, not referenced, because limitScores changes the scores in place.
    for (auto [scores, available, paid] : cases) {
        CGameLogic::limitScores(scores, available);
        EXPECT_EQ(scores, paid);
    }
}

TEST(GameLogic, AHandIsSettledInBaseScoresAndTheFeeIsForEverybody)
{
    GameTable table("BasePlayTypeScore='10';ServicePayStartPoint='3'");
    table.startGame();
    EXPECT_THAT(table.notices(table.player(1)),
                testing::IsSupersetOf({"本局游戏开始 , 底:10.", "本局游戏开始 , 对局费3开心豆."}));
    CMahDataEx* data = table.game.getmdx();
    // Written into the data as if a hand had been played, with a sum of zero. OnWinLostResult then
    // settles it without a discard.
    const int32_t points[] = {6, -2, 0, -4};
    for (int16_t seat = 0; seat < 4; ++seat)
        data->set_win_lost(seat, points[seat]);
    data->set_end_type(5);
    table.game.OnWinLostResult();

    const msgResult result = table.told<msgResult>(table.player(0)).at(0);
    // Points times the base of 10, less the fee of 3: 6 * 10 - 3 = 57, and even seat 2 with no
    // points goes down to -3. The tallies below keep score and fee apart, so there the 60 stands
    // without the fee.
    EXPECT_THAT(result.scores, ElementsAre(57, -23, -3, -43));
    EXPECT_EQ(result.endTypeFive, 1);
    EXPECT_EQ(result.winTile, 0);
    ASSERT_THAT(table.tallies, SizeIs(4));
    const uint32_t results[] = {TALLY::WON, TALLY::LOST, TALLY::DRAWN, TALLY::LOST};
    for (int seat = 0; seat < 4; ++seat) {
        SCOPED_TRACE(testing::Message() << "seat " << seat);
        EXPECT_EQ(table.tallies[seat].score, points[seat] * 10);
        EXPECT_EQ(table.tallies[seat].fee, 3);
        EXPECT_EQ(table.tallies[seat].result, results[seat]);
    }
}

TEST(GameLogic, NobodyActsForAnotherSeat)
{
    GameTable table;
    table.startGame();
    const CMahDataEx* data = table.game.getmdx();
    while (data->get_game_step_id() != STEP_PLAY_MAH)
        table.tick();
    const auto seat = static_cast<uint8_t>(data->get_who_play());
    const auto stranger = table.player((seat + 1) % 4);
    // He watches the very seat that has the turn, so comparing seat numbers alone would let his
    // requests through.
    const auto looker = table.watch(seat);
    MahList hand;
    data->getstands(seat, hand);
    table.messages.clear();
    for (const auto& user : {stranger, looker}) {
        table.request(user, msgTrust{.seat = seat, .trust = 1});
        table.request(user, msgCancel{.seat = seat});
        table.request(user, msgHu{.seat = seat});
        table.request(user, msgTWait{.seat = seat});
        for (const MahCode mah : hand) {
            table.request(user, msgPlay{.seat = seat, .tile = mah});
            table.request(user, msgReplace{.seat = seat, .tile = mah});
        }
    }
    EXPECT_THAT(table.messages, IsEmpty());
    // The owner sends the same kind of message and is heard. So the requests above failed because
    // of who sent them, not because of the step or the tile.
    table.request(table.player(seat), msgPlay{.seat = seat, .tile = hand.back()});
    EXPECT_FALSE(table.messages.empty());
}

// Elsewhere one message would keep them from ever winning, and a friend who watches could send it.
TEST(GameLogic, OnlyWhoPlaysAloneSetsTheRobots)
{
    for (const int32_t gameID : {0, 7}) {
        GameTable table;
        table.gameID = gameID;
        // The table's gameID is set before anybody enters. With 0 the player's level 1 brings the
        // rate down to 0, and with 7 neither the player nor the watcher moves it from 1000.
        table.request(table.enter(0), msgRobotLevel{.level = 1});
        table.request(table.watch(0), msgRobotLevel{.level = 1});
        const int32_t rate = table.game.GetLpLogic()->settings().robotRates().mahjong;
        EXPECT_EQ(rate, gameID == 0 ? 0 : 1000) << "game " << gameID;
    }
}

// Those of the game always, the framework's only when they make no sense.
TEST(GameLogic, TheHostsLogListsRequests)
{
    GameTable table;
    const auto user = table.enter(0);
    table.log.clear();
    table.request(user, msgPlayerStart());
    // Three bytes under the id 0 are no known request and leave two lines, while the proper
    // msgPlayerStart before them leaves none. The robot level is logged although it is well
    // formed, as cmdid 554 with its one byte.
    table.requestRaw(user, 0, "abc");
    table.request(user, msgRobotLevel{.level = 3});
    EXPECT_THAT(table.log,
                ElementsAre("Rev error:xyid=0,nLen=3",
                            "err_code:OnProcessPacket(userid=1-1000,cmdid=0,nLen=3)\n",
                            "err_code:OnProcessPacket(userid=1-1000,cmdid=554,nLen=1)\n"));
}

TEST(GameLogic, TheHostMayEndAGameWithItsHand)
{
    GameTable table;
    table.startGame();
    table.messages.clear();
    table.game.onReciveServerCommand({}, COMMAND_END_GAME, "message='维护'");
    EXPECT_THAT(table.notices(table.player(3)), ElementsAre("维护"));
    EXPECT_THAT(table.told<msgEndGame>(table.player(3)), SizeIs(1));
    // A hundred seconds pass without a step, so no time limit of the ended hand is still running.
    table.tick(100);
    EXPECT_EQ(table.game.getmdx()->get_game_step_id(), STEP_NONE);
    // Nobody has left, so this seats no one and only sends the four requests to start.
    table.startGame();
    EXPECT_EQ(table.gamesStarted, 2);
}

TEST(GameLogic, ATableMayForbidItsPlayersToChat)
{
    for (const char* canChat : {"0", "1"}) {
        GameTable table(std::string("CanChat='") + canChat + "'");
        const auto user = table.enter(0);
        table.messages.clear();
        table.request(user, msgMessageBox{.BrandID = 1, .NumberID = 1000, .Method = NOTICE_CHAT});
        // The comparison gives 0 or 1 and serves as the expected count: the only player at the
        // table gets his own line back once, or not at all.
        EXPECT_EQ(table.told<msgMessageBox>().size(), *canChat == '1') << "CanChat " << canChat;
    }
}

TEST(GameLogic, TheWatchersOfAPlayerAreToldWhenHeLeaves)
{
    GameTable table;
    const auto user = table.enter(1);
    const auto looker = table.watch(1);
    // Watches another seat, so he must not hear that seat 1 is left.
    const auto other = table.watch(0);
    table.reqRemoveUser(user.get(), 1, 0);
    EXPECT_THAT(table.told<msgGameClose>(looker), SizeIs(1));
    EXPECT_THAT(table.told<msgGameClose>(other), IsEmpty());
}

TEST(GameLogic, PlayersShowOtherItemsAtOtherTables)
{
    // With hidden names itemCount is 1, yet the string of items still has 11 characters, so the
    // count and the length are checked apart.
    const struct
    {
        const char* what;
        int32_t playType;
        const char* rule;
        int count;
        uint8_t fifth, value;
    } cases[] = {{"for scores", 1, "", 11, 0x0F, 60},
                 {"for something else", 2, "", 11, 0x0E, 60},
                 {"with hidden names", 1, "FalseName='1'", 1, 2, 200}};
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.what);
        GameTable table(expected.rule);
        table.playType = expected.playType;
        const auto items = table.told<msgPlayerItem>(table.enter(0)).at(0);
        EXPECT_EQ(items.itemCount, expected.count);
        EXPECT_EQ(strlen(items.items), 11u);
        EXPECT_EQ(static_cast<uint8_t>(items.items[4]), expected.fifth);
        // Compared as an unsigned byte, because 200 doesn't fit into a signed char.
        EXPECT_EQ(static_cast<uint8_t>(items.itemValues[4]), expected.value);
    }
}

TEST(GameLogic, EverybodyHearsWhatAPlayerHasNow)
{
    GameTable table;
    for (int16_t seat = 0; seat < 2; ++seat)
        table.enter(seat);
    const auto buyer = table.player(0);
    const int64_t before = table.told<msgPlayerData>(table.player(1).get()).back().gameScore;
    buyer->SetScore(static_cast<int32_t>(before) + 500);
    buyer->SetUsrNickName(toServerText("小李"));
    table.messages.clear();
    // The user object already holds the new score and name. This call makes the table pass them
    // on, both in a single msgPlayerData to seat 1.
    table.game.onUpdateUserInfo(RefPtr<IUser>(buyer.get()), 0);
    const auto told = table.told<msgPlayerData>(table.player(1).get());
    ASSERT_THAT(told, SizeIs(1));
    EXPECT_EQ(told.back().gameScore, before + 500);
    EXPECT_EQ(fromServerText(told.back().nickName), "小李");
}

TEST(GameLogic, HostsMakeItThroughItsLibrary)
{
    // The library makes the object and takes it back, and no table is needed in between.
    IGameLogic* logic = CreateGameLogicObject();
    ASSERT_NE(logic, nullptr);
    DestoryGameLogicObject(logic);
    // The table takes over the second object through IGameLogic alone, without knowing its class,
    // and a player can enter.
    TableHost table{std::unique_ptr<IGameLogic>(CreateGameLogicObject())};
    EXPECT_TRUE(table.enter(0));
    EXPECT_EQ(table.getPlayerCount(), 1);
}
