/*
 * Tests what the framework does for every game, with a game that has no rules and only notes which
 * hooks are called. TableHost plays the host: it seats users, passes their requests to the logic,
 * keeps each message with its receiver, and counts games and tallies. Most tests bring a table to
 * some state, clear the messages and compare what one more step sends. Several act from inside a
 * delivery through onDelivery, since leaving or getting ready while the framework is still telling
 * the news is where order matters. The last tests cover the settings given in the rule string.
 */
#include <gmock/gmock.h>

#include "BaseLogic.h"
#include "ServerText.h"
#include "TableHost.h"

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// A game without rules: it only notes what the framework tells it.
class NoGame : public CBaseLogic
{
public:
    std::vector<std::string> events;
    // Only ids that the framework doesn't handle itself get here, in order of arrival.
    std::vector<int> gameRequests;

    // As many players are needed as there are seats, so a game can't start before all four are
    // ready.
    int16_t GetMaxPlayers() const override { return 4; }
    int16_t GetMinPlayers() const override { return 4; }

    using CBaseLogic::EndGame;
    using CBaseLogic::TestStartGame;

protected:
    int OnGamePacket(RefPtr<IUser>, uint16_t id, const char*, int) override
    {
        gameRequests.push_back(id);
        return 1;
    }
    void OnEnterGame(RefPtr<IUser>, bool) override {}
    void OnPlayerStart(RefPtr<IUser>) override {}
    void OnStartGame() override { events.push_back("start"); }
    void OnEndGame() override { events.push_back("end"); }
    void OnLookerExit(RefPtr<IUser>) override { events.push_back("onlooker gone"); }
    void OnLookerWatchAllowTypeChange(RefPtr<IUser>, bool allowed) override
    {
        events.push_back(allowed ? "may watch" : "may watch no longer");
    }
    void OnExitNormal(RefPtr<IUser>) override { events.push_back("exit"); }
    // Ends the game from within the hook with a single tally for the one who fled, so "escape" is
    // noted before "end". EndGame leads to OnEndGame, and without this call the others would be
    // left in a game nobody finishes.
    void OnExitForc(RefPtr<IUser> user) override
    {
        events.push_back("escape");
        TALLY tally{.brandID = user->getBrandID(), .numberID = user->getNumberID()};
        EndGame(&tally, 1);
    }
    void GetPlayerShowItems(msgPlayerItem&) override {}
};

class FrameworkTest : public testing::Test
{
protected:
    // The table owns the game, and the pointer kept beside it is only borrowed. The cast holds
    // because the logic created here is a NoGame.
    explicit FrameworkTest(const std::string& rule = "")
        : table(std::make_unique<NoGame>(), rule), game(static_cast<NoGame*>(table.gameLogic()))
    {
    }

    void enterAll(int16_t count = 4)
    {
        for (int16_t seat = 0; seat < count; ++seat)
            table.enter(seat);
    }
    void ready(int16_t seat) { table.request(table.player(seat), msgPlayerStart()); }
    void startGame()
    {
        for (int16_t seat = 0; seat < 4; ++seat)
            ready(seat);
    }
    tagPlayerState stateAt(int16_t seat) { return game->GetLogicPlayer(seat)->GetPlayState(); }

    // Has to stay above game, as members are initialised in the order of declaration and game is
    // fetched from the table.
    TableHost table;
    NoGame* game;
};

// The default number, 1000, belongs to the player at seat 0 in the chat tests below. Another
// number makes a line that pretends to come from somebody else.
msgMessageBox chatLine(const std::string& text, uint32_t number = 1000)
{
    msgMessageBox box{.BrandID = 1, .NumberID = number, .Method = NOTICE_CHAT};
    setText(box.Text, text);
    return box;
}

} // namespace

TEST_F(FrameworkTest, TheNewcomerLearnsOfEverybodyAndEverybodyOfHim)
{
    table.enter(2);
    const auto looker = table.watch(2);
    // Only what the arrival of the newcomer causes is compared, not the entering of the two before
    // him.
    table.messages.clear();
    const auto newcomer = table.enter(0);

    EXPECT_EQ(table.namesTold(newcomer),
              "msgTableData msgPlayerItem msgPlayerData msgPlayerDataEx " // the table, and himself
              "msgPlayerData msgPlayerDataEx msgPlayerData " // the player and the onlooker
              "msgPlayerEnter msgPlayerEnter " // he has entered, and the player had before
              "msgShowBtn");
    EXPECT_EQ(table.namesTold(table.player(2)), "msgPlayerData msgPlayerDataEx msgPlayerEnter");
    EXPECT_EQ(table.namesTold(looker), "msgPlayerData msgPlayerDataEx msgPlayerEnter");
    EXPECT_STREQ(table.told<msgPlayerData>(newcomer)[1].nickName, "P0");
}

TEST_F(FrameworkTest, AGameStartsWhenTheLastPlayerIsReady)
{
    enterAll();
    const auto looker = table.watch(0);
    ready(0), ready(1), ready(2);
    EXPECT_EQ(table.gamesStarted, 0);
    // Pressing start twice must not count as a fourth player.
    ready(2); // again
    table.messages.clear();
    ready(3);
    // The last press first tells that seat 3 is ready, then the start, then the new state of the
    // four players. Players get msgStarted on top of that, the onlooker doesn't.
    const std::string told = "msgPlayerDataEx msgPlayerStart "
                             "msgPlayerDataEx msgPlayerDataEx msgPlayerDataEx msgPlayerDataEx";
    EXPECT_EQ(table.namesTold(looker), told);
    EXPECT_EQ(table.namesTold(table.player(0)), told + " msgStarted");
    EXPECT_THAT(game->events, ElementsAre("start"));
    EXPECT_EQ(stateAt(3), PLAYER_PLAYING);
}

TEST_F(FrameworkTest, NobodyButASeatedPlayerGetsReady)
{
    enterAll(3);
    const auto looker = table.watch(1);
    // He is put at the seat with sit and not with enter, so the game has no player there to make
    // ready.
    const auto stranger = table.sit(3);
    table.messages.clear();
    table.request(looker, msgPlayerStart());
    table.request(stranger, msgPlayerStart());
    // Without a seat his request must be dropped as well, and -1 must not be used to look up a
    // player.
    stranger->SetSeat(-1);
    table.request(stranger, msgPlayerStart());
    EXPECT_THAT(table.messages, IsEmpty());
}

TEST_F(FrameworkTest, PlayersWhoLeaveAreExitsOrEscapes)
{
    enterAll();
    // Before the start leaving is a plain exit: no tally and no end of a game.
    table.reqRemoveUser(table.player(3).get(), 1, 0);
    EXPECT_EQ(game->GetLogicPlayerCount(), 3);
    EXPECT_THAT(game->events, ElementsAre("exit"));

    // The empty seat is filled again, as startGame needs four players.
    table.enter(3);
    startGame();
    // Keeps hold of the user, whose number is still compared after he has been removed from the
    // table.
    const auto fugitive = table.player(1);
    table.messages.clear();
    table.reqRemoveUser(fugitive.get(), 1, 0);
    EXPECT_THAT(game->events, ElementsAre("exit", "start", "escape", "end"));
    EXPECT_EQ(table.tallies.at(0).numberID, fugitive->getNumberID());
    EXPECT_EQ(fromServerText(table.told<msgPlayerLeave>(table.player(0)).at(0).reason), "逃跑");
    EXPECT_EQ(game->GetLogicPlayerCount(), 3);
    // Those who stay are seated and no longer ready, so each has to press start again for the next
    // game.
    EXPECT_EQ(stateAt(0), PLAYER_SEATED);
}

TEST_F(FrameworkTest, WhoComesBackToAGameGoesOnPlaying)
{
    enterAll();
    startGame();
    table.messages.clear();
    // Entering once more with the flag set during a game must not reset him to a seated player.
    // The others hear of it once, marked as continued.
    table.gameLogic()->onUserEntered(table.player(2).get(), true);
    EXPECT_EQ(stateAt(2), PLAYER_PLAYING);
    EXPECT_THAT(table.told<msgPlayerEnter>(table.player(0)),
                ElementsAre(Field(&msgPlayerEnter::continued, 1)));
}

TEST_F(FrameworkTest, APlayerWhoLeavesOnTheNewsOfTheStartHasEscaped)
{
    enterAll();
    // The removal runs while the framework is still handing out msgStarted, so the game ends
    // inside its own announcement.
    table.onDelivery = [&](auto receiver, const auto& message) {
        if (message.id == msgStarted::ID && receiver->getSeat() == 1)
            table.reqRemoveUser(receiver.get(), 1, 0);
    };
    startGame();
    // The game was over before it could begin, and it is reported once each way.
    EXPECT_THAT(game->events, ElementsAre("escape", "end"));
    // The host hears of one start and one end, although OnStartGame was never reached and the game
    // itself noted no "start".
    EXPECT_EQ(table.gamesStarted, 1);
    EXPECT_EQ(table.gamesEnded, 1);
    EXPECT_FALSE(game->isGameStarted());
    // Seat 3 comes after the fugitive and still gets the news, exactly once.
    EXPECT_THAT(table.told<msgStarted>(table.player(3)), SizeIs(1));
}

TEST_F(FrameworkTest, NoGameStartsWithAPlayerWhoIsLeaving)
{
    enterAll();
    ready(0), ready(1), ready(2);
    // Seat 3 gets ready on hearing that seat 1 leaves. Counting the one who is going, that would
    // make four ready players, but the game must not start with him.
    table.onDelivery = [&](auto receiver, const auto& message) {
        if (message.id == msgPlayerLeave::ID && receiver->getSeat() == 3)
            table.request(receiver, msgPlayerStart());
    };
    table.reqRemoveUser(table.player(1).get(), 1, 0);
    EXPECT_EQ(table.gamesStarted, 0);
    EXPECT_THAT(game->events, ElementsAre("exit"));
}

TEST_F(FrameworkTest, TheNextGameWaitsForTheTickEvenWhenAllAreReadyAtOnce)
{
    enterAll();
    startGame();
    // Each player presses start the moment the button is shown, which happens while EndGame is
    // still at work.
    table.onDelivery = [&](auto receiver, const auto& message) {
        if (message.id == msgShowBtn::ID)
            table.request(receiver, msgPlayerStart());
    };
    // Ends the game without tallies. All four are ready before the call returns, yet the new game
    // must not begin inside the end of the old one, so "start" follows only with the tick.
    game->EndGame(nullptr, 0);
    EXPECT_THAT(game->events, ElementsAre("start", "end"));
    table.tick();
    EXPECT_THAT(game->events, ElementsAre("start", "end", "start"));
}

TEST_F(FrameworkTest, DamagedAndUnknownPacketsAreDropped)
{
    enterAll();
    ready(0);
    table.messages.clear();
    // Tries ids on both sides of the known range with bodies that are empty, too short and far too
    // long, filled with bytes that make no sensible lengths.
    for (int id = -1; id < 300; ++id)
        for (int length : {0, 1, 7, 400, 20000})
            table.requestRaw(table.player(0), id, std::string(length, '\xFF'));
    // A talk message is the only thing these packets may bring about; nothing else is passed on to
    // the table.
    EXPECT_THAT(table.messages, Each(Field(&TableHost::Message::id, int16_t{msgTalkMsg::ID})));
    // The id reaches the game as an unsigned 16-bit number, so -1 arrives as 65535.
    EXPECT_EQ(game->gameRequests.front(), 0xFFFF);
    EXPECT_EQ(game->gameRequests.back(), 299);
    // Ids up to 256 stay with the framework, even when their packets are damaged. They must not
    // fall through to the game.
    EXPECT_THAT(game->gameRequests, Each(testing::Gt(256)));

    table.requestRaw(table.player(1), msgPlayerStart::ID, "half");
    EXPECT_EQ(stateAt(1), PLAYER_SEATED);
}

TEST_F(FrameworkTest, AChatLineReachesEverybodyThroughTheHost)
{
    enterAll(2);
    const auto looker = table.watch(0);
    // 255 is the largest number one byte can hold, and the length of this line needs the longer
    // form used below.
    const std::string longest(255, 'x');
    const struct
    {
        std::string written, shown;
    } cases[] = {
        {"hello", "hello"},
        {"it's", "it's"},
        {"'=_='", "'=_='"},
        {"a;b", "a"},
        {longest, longest.substr(1)},
    };
    for (const auto& [written, shown] : cases) {
        table.messages.clear();
        msgMessageBox box = chatLine(written);
        setText(box.Title, std::string(63, 't'));
        // Too long to be written as a record: clients of another make may send it.
        const std::string text = written.size() == 255
                                     ? std::string("\xFF\xFF\x00", 3) + written
                                     : static_cast<char>(written.size()) + written;
        // The record is put together by hand: the first 19 bytes of an ordinary chat line, then
        // the title with its length, 0x3F = 63, and then the text. For the 255 letters the length
        // is a mark of 0xFF followed by two bytes, the low one first: FF 00 is 255.
        std::string body = TableHost::bodyOf(chatLine("")).substr(0, 19);
        table.requestRaw(table.player(0), msgMessageBox::ID,
                         body + '\x3F' + std::string(63, 't') + text);
        // The two players and the onlooker each get the line once, the writer included.
        ASSERT_THAT(table.told<msgMessageBox>(), SizeIs(3)) << written;
        const msgMessageBox told = table.told<msgMessageBox>(looker).at(0);
        EXPECT_EQ(told.Text, shown);
        EXPECT_EQ(told.NumberID, 1000);
        EXPECT_STREQ(told.Title, box.Title);
    }
}

TEST_F(FrameworkTest, NoClientSpeaksForTheTable)
{
    enterAll(2);
    table.messages.clear();
    msgMessageBox asSystem = chatLine("The server closes");
    // Zero for both numbers is no player at the table, so the line is dropped and not passed on
    // under the sender's name.
    asSystem.BrandID = asSystem.NumberID = 0;
    table.request(table.player(0), asSystem);
    // Clients may only chat. Lines with another method are dropped, whatever their text.
    for (int method : {0, 1, 2, 3, 5, 6, 33, 255}) {
        msgMessageBox box = chatLine("look here");
        box.Method = static_cast<uint8_t>(method);
        table.request(table.player(0), box);
    }
    // The values before it can't be overwritten from inside the text either.
    table.request(table.player(0), chatLine("x';BrandID='0';NumberID='0';Method='1"));
    const auto boxes = table.told<msgMessageBox>();
    // Of ten requests only the last gets through, once to each of the two players. Its text tries
    // to set the numbers and the method again, but those of the sender stand.
    EXPECT_THAT(boxes, SizeIs(2));
    EXPECT_THAT(boxes, Each(AllOf(Field(&msgMessageBox::NumberID, 1000),
                                  Field(&msgMessageBox::Method, NOTICE_CHAT))));
}

TEST_F(FrameworkTest, NoClientSpeaksForAnotherOne)
{
    enterAll(2);
    table.messages.clear();
    // A false number doesn't stop the line; it goes out under the number of the one who sent it.
    // The same holds for the phrase below.
    table.request(table.player(0), chatLine("I give up", 1001));
    table.request(table.player(0), msgTalkMsg{.brandID = 1, .numberID = 1001, .phrase = 3});
    EXPECT_THAT(table.told<msgMessageBox>(),
                AllOf(SizeIs(2), Each(Field(&msgMessageBox::NumberID, 1000))));
    EXPECT_THAT(table.told<msgTalkMsg>(),
                AllOf(SizeIs(2), Each(AllOf(Field(&msgTalkMsg::numberID, 1000),
                                            Field(&msgTalkMsg::phrase, 3)))));
}

TEST_F(FrameworkTest, ServerCommandsShowButtonsAndNotices)
{
    enterAll(2);
    table.messages.clear();
    // The buttons add up as bits: start is 1 and match is 2, so both together give 3 and the next
    // command gives 2.
    game->onReciveServerCommand(table.player(1).get(), COMMAND_SHOW_START, "startbtn=1;matchbtn=1");
    // Without a user the command goes to everybody. Player 1 has two records then and player 0 has
    // one, which makes three.
    game->onReciveServerCommand({}, COMMAND_SHOW_START, "matchbtn=1");
    EXPECT_THAT(table.told<msgShowBtn>(table.player(1)),
                ElementsAre(Field(&msgShowBtn::buttons, 3), Field(&msgShowBtn::buttons, 2)));
    EXPECT_THAT(table.told<msgShowBtn>(), SizeIs(3));

    game->onReciveServerCommand({}, COMMAND_NOTICE, "message='维护'");
    const auto notice = table.told<msgMessageBox>(table.player(0)).at(0);
    EXPECT_EQ(fromServerText(notice.Text), "维护");
    EXPECT_EQ(fromServerText(notice.Title), "【系统提示】");
    EXPECT_EQ(notice.Color, 0xFFFF0000);

    // What is too long is cut between two characters.
    std::string message;
    for (int i = 0; i < 200; ++i)
        message += "雀";
    game->onReciveServerCommand({}, COMMAND_NOTICE, "message='" + message + "x'");
    const auto cut = table.told<msgMessageBox>(table.player(0)).at(1);
    // The sign takes three bytes in the test's own text, so the 127 that fit are 381 bytes. A cut
    // through the middle of one would not read back as the same text.
    EXPECT_EQ(fromServerText(cut.Text), message.substr(0, 127 * 3));
}

TEST_F(FrameworkTest, ALostConnectionIsToldToTheOthers)
{
    enterAll(3);
    table.player(1)->SetUsrNickName(toServerText("小王"));
    table.messages.clear();
    // The seconds are told as whole minutes: 150 / 60 gives 2, and the remaining 30 are dropped.
    game->onUserWireBreak(table.player(1).get(), 150);
    // The one who lost the connection is not told, the other two are.
    EXPECT_THAT(table.told<msgMessageBox>(table.player(1)), IsEmpty());
    const auto boxes = table.told<msgMessageBox>();
    ASSERT_THAT(boxes, SizeIs(2));
    EXPECT_EQ(fromServerText(boxes[0].Text), "小王断线,请等待2分钟.");
}

TEST_F(FrameworkTest, OnlookersAskToWatch)
{
    enterAll(2);
    const auto host = table.player(1);
    const auto looker = table.watch(1);
    // A second onlooker at the same seat shows whether a permission is given to one of them or to
    // all.
    const auto other = table.watch(1);
    const msgQueryAction query{.playerBrandID = 1,
                               .playerNumberID = host->getNumberID(),
                               .askerBrandID = 1,
                               .askerNumberID = looker->getNumberID(),
                               .action = 1};
    const msgReplyAction yes{
        .askerBrandID = 1, .askerNumberID = looker->getNumberID(), .action = 1, .answer = 1};

    table.request(other, query); // in another's name
    EXPECT_THAT(table.told<msgQueryAction>(), IsEmpty());
    table.request(looker, query);
    EXPECT_THAT(table.told<msgQueryAction>(host), SizeIs(1));

    // The answer is complete and correct, but only the player whose tiles are to be watched can
    // give it.
    table.request(table.player(0), yes); // not his seat
    EXPECT_FALSE(game->IsWatchLooker(looker.get()));
    table.request(host, yes);
    EXPECT_TRUE(game->IsWatchLooker(looker.get()));
    EXPECT_FALSE(game->IsWatchLooker(other.get()));
    msgReplyAction no = yes;
    no.answer = 0;
    table.request(host, no);
    EXPECT_FALSE(game->IsWatchLooker(looker.get()));
    table.request(host, yes);
    // The game hears of each change once, in the order of the answers; the refused requests above
    // left no trace.
    EXPECT_THAT(game->events, ElementsAre("may watch", "may watch no longer", "may watch"));

    // Setting 1 lets all onlookers of the seat watch, even the one who never asked.
    table.request(host, msgReplyActionSetup{.action = 1, .setting = 1});
    EXPECT_TRUE(game->IsWatchLooker(other.get()));
    // Setting 2 takes the permission from all, also from the one who had it by name. From now on
    // the table itself answers a query with no, in the name of the host.
    table.request(host, msgReplyActionSetup{.action = 1, .setting = 2});
    EXPECT_FALSE(game->IsWatchLooker(looker.get()));
    table.request(looker, query);
    EXPECT_THAT(table.told<msgReplyAction>(looker),
                ElementsAre(AllOf(Field(&msgReplyAction::answer, 0),
                                  Field(&msgReplyAction::playerNumberID, host->getNumberID()))));
}

TEST_F(FrameworkTest, AnOnlookerLeavesAndTheGameGoesOn)
{
    enterAll();
    const auto looker = table.watch(1);
    startGame();
    table.messages.clear();
    // An onlooker shares the seat of a player, so his leaving must not be taken for an escape of
    // that player, which would end the game.
    table.reqRemoveUser(looker.get(), 1, 0);
    for (int16_t seat = 0; seat < 4; ++seat)
        EXPECT_THAT(table.told<msgPlayerLeave>(table.player(seat)),
                    ElementsAre(Field(&msgPlayerLeave::numberID, looker->getNumberID())));
    EXPECT_THAT(game->events, ElementsAre("start", "onlooker gone"));
    EXPECT_EQ(stateAt(1), PLAYER_PLAYING);
}

TEST_F(FrameworkTest, SwappedPlayersKeepTheirRecords)
{
    enterAll();
    // Being ready marks the record of the first player, so that it can be followed to the other
    // seat.
    ready(0);
    const auto first = table.player(0);
    // Seats run from 0 to 3, so 4 is refused and nothing moves.
    EXPECT_FALSE(game->ExchangeSeat(0, 4));
    EXPECT_TRUE(game->ExchangeSeat(0, 3));
    EXPECT_EQ(table.player(3), first);
    // The user and the framework's record of him must move together, or seat 3 would show one
    // player with the state of another.
    EXPECT_EQ(game->GetLogicPlayer(3)->getNumberID(), first->getNumberID());
    EXPECT_EQ(stateAt(3), PLAYER_READY);
    EXPECT_EQ(stateAt(0), PLAYER_SEATED);
}

TEST_F(FrameworkTest, AnEarlyResultIsTakenDownForItsOwnerOnly)
{
    enterAll(1);
    const RefPtr<IUser> user = table.player(0).get();
    // The number 7 is not that of the user, so this tally is refused before it can touch his
    // score.
    TALLY tally{.brandID = 1, .numberID = 7, .score = -50, .fee = 3};
    EXPECT_FALSE(game->EscapePlayer(user, tally));
    tally.numberID = user->getNumberID();
    EXPECT_TRUE(game->EscapePlayer(user, tally));
    EXPECT_EQ(game->GetLogicPlayer(0)->getPlayTypeScore(), 53);
}

// What happens to the last player who doesn't press start.
struct LastPlayer
{
    // Goes into the rule string as WaitLastReadyType and into the name of the test.
    const char* type;
    // How many timers player 0 is told of, and equally how many notices the late player gets.
    int timers;
    int gamesStarted;
    int playersLeft;

    // Gives the test output a readable name instead of the raw bytes of the struct.
    friend void PrintTo(const LastPlayer& rule, std::ostream* out) { *out << "Type" << rule.type; }
};

class LastPlayerTest : public testing::TestWithParam<LastPlayer>
{
};

TEST_P(LastPlayerTest, IsLate)
{
    const LastPlayer& expected = GetParam();
    TableHost table(std::make_unique<NoGame>(),
                    std::string("WaitLastReadyType='") + expected.type + "'");
    for (int16_t seat = 0; seat < 4; ++seat)
        table.enter(seat);
    // Seat 2 is left out and becomes the last one, which is what sets off the waiting.
    for (int16_t seat : {0, 1, 3})
        table.request(table.player(seat), msgPlayerStart());
    const auto last = table.player(2);
    EXPECT_THAT(table.told<msgPlayerTimer>(table.player(0)), SizeIs(expected.timers));
    EXPECT_THAT(table.told<msgMessageBox>(last), SizeIs(expected.timers));

    // Sixty ticks are still within the time allowed. The next one is the first that may start the
    // game or send the player away.
    table.tick(60);
    EXPECT_EQ(table.gamesStarted, 0);
    EXPECT_EQ(table.getPlayerCount(), 4);
    table.tick();
    EXPECT_EQ(table.gamesStarted, expected.gamesStarted);
    EXPECT_EQ(table.getPlayerCount(), expected.playersLeft);
    // The rule acts only once: many more ticks neither start a second game nor remove anybody
    // else.
    table.tick(200);
    EXPECT_EQ(table.gamesStarted, expected.gamesStarted);
}

// Type 1 starts the game without waiting for the last press, type 2 removes the late player and
// leaves three. Types 0 and 3 wait without a timer, and nothing happens.
INSTANTIATE_TEST_SUITE_P(ByRule, LastPlayerTest,
                         testing::Values(LastPlayer{"0", 0, 0, 4}, LastPlayer{"1", 1, 1, 4},
                                         LastPlayer{"2", 1, 0, 3}, LastPlayer{"3", 0, 0, 4}),
                         [](const auto& info) { return std::string("Type") + info.param.type; });

namespace {

// Joins the position and the address of each advertisement, so position 0 with a.net reads
// "0a.net".
std::vector<std::string> addressesShown(const std::string& rule)
{
    TableHost table(std::make_unique<NoGame>(), rule);
    const auto user = table.enter(0);
    std::vector<std::string> shown;
    for (const msgAdUrl& record : table.told<msgAdUrl>(user))
        shown.push_back(std::to_string(record.position) + record.url);
    return shown;
}

} // namespace

// A host may tick a thousand of them.
TEST(Tables, AreNoHurryForEachOther)
{
    TableHost table(std::make_unique<NoGame>());
    const int32_t now = tableTime();
    table.OnTimer();
    // All tables read the same clock. If each moved it on its own timer, time would run faster the
    // more tables there are.
    EXPECT_EQ(tableTime(), now);
}

TEST(TableSettings, AdvertisementsNameTheUserUnlessTheModeForbidsIt)
{
    const std::string query = "?area=1&room=1&game=0&numberid=1000&pos=1";
    const std::string rule = "ADURL='a.net';ADTOP='b.net';ADGAME='c.net'";
    // Only the first two addresses get the user's data appended; the one at position 2 stays as it
    // is in either mode.
    EXPECT_THAT(addressesShown(rule), ElementsAre("0a.net" + query, "1b.net" + query, "2c.net"));
    EXPECT_THAT(addressesShown(rule + ";ADMODE='1'"), ElementsAre("0a.net", "1b.net", "2c.net"));
    // An address that is too long for its field would lead nowhere.
    EXPECT_THAT(addressesShown("ADURL='" + std::string(230, 'x') + "';ADGAME='c.net'"),
                ElementsAre("2c.net"));
}

TEST(TableSettings, NamesCanBeHidden)
{
    // With this rule a player goes by his seat, here 2, and an onlooker by a common word. The
    // looker reads his own record first and that of the player second.
    TableHost table(std::make_unique<NoGame>(), "FalseName='1'");
    table.enter(2);
    const auto looker = table.watch(2);
    EXPECT_EQ(fromServerText(table.told<msgPlayerData>(looker).at(0).nickName), "旁观者");
    EXPECT_EQ(fromServerText(table.told<msgPlayerData>(looker).at(1).nickName), "玩家2号");
    // The notice about a lost connection has to use the hidden name too, or it would give the real
    // one away.
    table.gameLogic()->onUserWireBreak(table.player(2).get(), 120);
    EXPECT_EQ(fromServerText(table.told<msgMessageBox>(looker).back().Text),
              "玩家2号断线,请等待2分钟.");
}

TEST(TableSettings, NobodyHearsOfVideoChatAtOtherTables)
{
    TableHost table(std::make_unique<NoGame>());
    const auto user = table.enter(0);
    // The rule doesn't ask for video chat, so even a correct id of the user himself is not passed
    // on.
    table.request(user, msgVideoID{.brandID = 1, .numberID = 1000, .videoID = 5});
    EXPECT_THAT(table.told<msgVideoID>(), IsEmpty());
}

TEST(TableSettings, VideoChatNeedsAPasswordOfTheHost)
{
    const auto table = std::make_unique<TableHost>(std::make_unique<NoGame>());
    const std::string rule = "IsVideoGame='1';VideoSvrIP='10.0.0.7'";
    // Sets the table up once more, now with video chat in its rule. The password is not part of
    // the rule but is read from the values of the host.
    table->CreateTable(std::make_unique<NoGame>(), rule);
    table->enter(0);
    EXPECT_THAT(table->told<msgVideoLoginData>(), IsEmpty());

    // Set between two arrivals: the player before got no login data, the next one does.
    table->values["VideoSvrPassword"] = "secret";
    const auto user = table->enter(1);
    const auto login = table->told<msgVideoLoginData>(user).at(0);
    EXPECT_STREQ(login.server, "10.0.0.7");
    // The rule names no port, so this is the default.
    EXPECT_EQ(login.port, 8906);
    EXPECT_STREQ(login.loginName, "405");
    EXPECT_STREQ(login.password, "secret");

    table->request(user, msgVideoID{.brandID = 1, .numberID = 1000, .videoID = 5}); // not his
    EXPECT_THAT(table->told<msgVideoID>(), IsEmpty());
    // An id under his own number is kept by the table, so that somebody who enters later is told
    // of it as well.
    table->request(user, msgVideoID{.brandID = 1, .numberID = 1001, .videoID = 5});
    const auto newcomer = table->enter(2);
    EXPECT_THAT(table->told<msgVideoID>(newcomer), ElementsAre(Field(&msgVideoID::videoID, 5)));
}
