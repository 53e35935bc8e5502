/*
 * Checks whom the window counts as sitting at its table, from the moment they arrive until they
 * leave, and what the faces and the game are told about them. Messages go in through sitDown(),
 * leave() and tell(); the result is read from the lookups by seat, from the shown controls and
 * from the lines the test game has heard. The game's own numbering places seat 0 at face 1, seat 2
 * at face 3 and seat 3 at face 0, which explains the keys used here. The last test needs no window
 * and works on the player record alone.
 */
#include "WindowTest.h"

#include "BMText.h"

using testing::ElementsAre;
using testing::IsEmpty;

class PlayerTest : public WindowTest
{
protected:
    // Asks for the player and for the user id, which must agree on whether there is somebody. When
    // there is nobody, the id keeps the 77 it came with and the pointer is null.
    std::string atSeat(int16_t seat)
    {
        uint64_t user = 77;
        GCFW::IPLAYER* player = nullptr;
        if (!window->GetPlayingPlayerBySeat(seat, player)) {
            EXPECT_FALSE(window->GetPlayingUserIDBySeat(seat, user));
            EXPECT_EQ(user, 77u);
            EXPECT_FALSE(player);
            return "nobody";
        }
        EXPECT_TRUE(window->GetPlayingUserIDBySeat(seat, user));
        EXPECT_EQ(user, GCFW::MAKEUSERID(1, player->getNumberID()));
        return player->getNickName();
    }
    void leave(uint32_t number)
    {
        msgPlayerLeave message;
        message.brandID = 1;
        message.numberID = number;
        setText(message.reason, "bye");
        tell(message);
    }
};

TEST_F(PlayerTest, TheOwnPlayerIsTheFirstThatCounts)
{
    open();
    // Somebody who arrives before the own player is not kept and has to be announced again.
    sitDown(2000, 1);
    EXPECT_EQ(atSeat(1), "nobody");
    sitDown(kSelf, 0);
    sitDown(2000, 1);
    // Three people claim seat 1. The lookup by seat passes over the watcher, although 1500 is the
    // lowest number, and takes 2000 rather than 3000.
    sitDown(1500, 1, USER_WATCHER);
    sitDown(3000, 1);
    EXPECT_EQ(atSeat(0), "玩家1000");
    EXPECT_EQ(atSeat(1), "玩家2000");
    EXPECT_EQ(atSeat(2), "nobody");

    GCFW::IPLAYER* player = nullptr;
    EXPECT_TRUE(window->GetPlayerByFilter(0, 1, 0, player)); // the game decides
    EXPECT_EQ(player->getNumberID(), 1500u);
    // The pointer still holds 1500 from the search before, so this also shows that a failed search
    // sets it to null.
    EXPECT_FALSE(window->GetPlayerByFilter(0, 3, 0, player));
    EXPECT_FALSE(player);
}

TEST_F(PlayerTest, AreFoundByThePlatformsNumber)
{
    open();
    sitDown(kSelf, 0);
    msgPlayerData player;
    player.numberID = 7;
    // The platform's number comes as text and is too big for 32 bits, so the search must compare
    // it in a wider type.
    setText(player.ptNumberID, "12345678901");
    tell(player);
    ASSERT_TRUE(window->FindUserByPTNumID(12345678901));
    EXPECT_EQ(window->FindUserByPTNumID(12345678901)->getNumberID(), 7u);
    EXPECT_FALSE(window->FindUserByPTNumID(5));
}

TEST_F(PlayerTest, OthersLeaveAloneAndTheOwnPlayerWithAll)
{
    open();
    for (const uint32_t number : {kSelf, 1002u, 1001u, 1003u})
        sitDown(number, static_cast<int16_t>(number - kSelf));
    EXPECT_TRUE(shown("KW_PLAYER_FACE_3"));
    game().heard.clear();
    leave(1002);
    // Nobody has this number. The game hears of it all the same, and the players stay as they are.
    leave(4711);
    EXPECT_FALSE(shown("KW_PLAYER_FACE_3"));
    EXPECT_EQ(atSeat(2), "nobody");

    // The game may ask for everybody until the last has gone.
    Log names;
    // Runs inside the game's callback, so it sees the table in the middle of the farewells. The
    // own player must be found until the last of them, and the others follow by number, not in the
    // order they sat down.
    game().onHeard = [&](const std::string&) { names.push_back(atSeat(0)); };
    leave(kSelf);
    EXPECT_THAT(game().heard, ElementsAre("leave 1002 bye", "leave 4711 bye", "leave 1000 bye",
                                          "leave 1001 bye", "leave 1003 bye"));
    EXPECT_THAT(names, ElementsAre("玩家1000", "玩家1000", "玩家1000"));
    EXPECT_EQ(atSeat(0), "nobody");
    EXPECT_FALSE(shown("KW_PLAYER_FACE_1"));
}

// The server had no seat left, or the connection was lost: nobody has said farewell.
TEST_F(PlayerTest, TheNextTableHasItsOwnPlayers)
{
    open(true);
    tell(msgTableData());
    sitDown(kSelf, 0);
    sitDown(2001, 1);
    sitDown(2002, 2);
    // A second msgTableData clears the seats without a msgPlayerLeave. If 2001 were still there,
    // it would hide 3001 at the same seat, and face 3 would still show 2002.
    tell(msgTableData());
    sitDown(kSelf, 0);
    sitDown(3001, 1);
    EXPECT_EQ(atSeat(1), "玩家3001");
    EXPECT_EQ(atSeat(2), "nobody");
    EXPECT_FALSE(shown("KW_PLAYER_FACE_3"));
}

TEST_F(PlayerTest, FacesShowWhoIsThere)
{
    open();
    msgPlayerData player;
    player.brandID = 1;
    player.numberID = kSelf;
    player.clientType = 2;
    tell(player);
    EXPECT_TRUE(shown("KW_SIGN_MOBILE_1"));
    // Each face has a text with this key, and the search finds that of face 0. The player is at
    // face 1 so far, so it is empty.
    EXPECT_STREQ(at<uiBMText>("KW_PF_TEXT_WINLOST").GetText(), "");
    const auto rate = [&](int win, int lose, int escape) {
        player.seat = 3; // the first face of the layout
        player.clientType = 0;
        player.win = win;
        player.lose = lose;
        player.escape = escape;
        tell(player);
        return std::string(at<uiBMText>("KW_PF_TEXT_WINLOST").GetText());
    };
    EXPECT_EQ(rate(0, 0, 0), "0％");
    EXPECT_EQ(rate(3, 1, 0), "75％");
    // The three add up to 4,000,000,001, more than a signed 32-bit int holds. The rate is just
    // under 50 and is cut, not rounded. Escapes count in the total here.
    EXPECT_EQ(rate(2'000'000'000, 1, 2'000'000'000), "49％");
    EXPECT_FALSE(shown("KW_SIGN_MOBILE_0"));
}

TEST_F(PlayerTest, StartIsHiddenWhenTheOwnPlayerIsReady)
{
    open();
    sitDown(kSelf, 0);
    sitDown(1001, 1);
    const auto ready = [&](uint32_t number) {
        // Shown again before each message, so that a hidden button can only come from this one.
        at("KW_BTN_START_GAME").SetRender(TRUE);
        msgPlayerStart message;
        message.brandID = 1;
        message.numberID = number;
        tell(message);
        return !shown("KW_BTN_START_GAME");
    };
    EXPECT_FALSE(ready(1001));
    EXPECT_TRUE(ready(kSelf));
}

TEST_F(PlayerTest, TellsTheGameWhoAsksWhom)
{
    open();
    game().heard.clear();
    msgQueryAction query;
    query.askerNumberID = 1;
    query.playerNumberID = 2;
    query.action = 3;
    query.param = 4;
    tell(query);
    msgReplyAction reply;
    reply.askerNumberID = 1;
    reply.playerNumberID = 2;
    reply.action = 3;
    reply.answer = 5;
    tell(reply);
    msgPlayerTimer timer;
    timer.numberID = 6;
    timer.seconds = 15;
    tell(timer);
    // The reply names its two people the other way round: it goes from the one who was asked, 2,
    // to the one who had asked, 1.
    EXPECT_THAT(game().heard, ElementsAre("query 1 2 3 4", "reply 2 1 3 5", "clock 6 15"));
}

TEST(PlayerLibrary, KnowsRatesSexAndTitle)
{
    PlayerLibrary player;
    EXPECT_EQ(player.GetWinPro(), 0);
    // Without any data, both answers are yes.
    EXPECT_TRUE(player.IsMale() && player.IsFemale());
    EXPECT_STREQ(player.GetTitleMoney(), "");
    EXPECT_THAT(*player.getCountProps(), IsEmpty());
    EXPECT_THAT(*player.getTimeProps(), IsEmpty());

    msgPlayerData data;
    data.escape = 5;
    player.Set(data);
    EXPECT_EQ(player.GetWinPro(), 0);
    EXPECT_EQ(player.GetEscapePro(), 1);
    data.win = 3;
    data.draw = 1;
    data.gameRich = 100;
    player.Set(data);
    // 3 of 4 rounds: the draw counts, the 5 escapes don't. With them it would be 3 of 9.
    EXPECT_EQ(player.GetWinPro(), 0.75f);
    EXPECT_EQ(player.GetRoundCount(), 4);

    // Each number is the highest sum for its title, and it still belongs to it: 100 is a merchant,
    // 101 is past the list and gets the last title.
    PlayerLibrary::ms_richTitles = {{{99, "beggar"}, {100, "merchant"}}, "king"};
    EXPECT_STREQ(player.GetTitleMoney(), "merchant");
    data.gameRich = 101;
    player.Set(data);
    EXPECT_STREQ(player.GetTitleMoney(), "king");
    // The titles are static and would stay for the tests that follow. Loading replaces them, and
    // here no title is left.
    PlayerLibrary::LoadXml();
    EXPECT_STREQ(player.GetTitleMoney(), "");
}
