/*
 * Checks what each receiver gets to know of a hand: which tiles are hidden from him, which limits
 * he is told, and what somebody receives who comes back or starts to watch. It also covers hands
 * arranged before the deal and the rates of the robots. Hands either run from start or are laid
 * out with play, which takes the tiles of each seat, the seat that has the turn and the tile it
 * has drawn. Sequences are compared as one string of message names, so their order is part of the
 * expectation.
 */
#include <gmock/gmock.h>

#include "HandTable.h"

using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Without the framework's messages.
std::string toldOfHand(HandTable& table, const IUser* user)
{
    // Erases from the table's own list and not from a copy, so later calls of told miss the
    // framework's messages too.
    std::erase_if(table.messages, [](const auto& message) { return message.id < 512; });
    return table.namesTold(user);
}

} // namespace

TEST(HandMessages, OnlyTheOwnerSeesHisTiles)
{
    HandTable table;
    table.play({DULL, DULL, DULL, DULL}, 0, "5m");
    const RefPtr<CPlayer> watcher = table.watch(1);
    table.messages.clear();
    table.discard(0, "5m"); // seat 1 draws
    // The true tile comes from the table's data, since the hands give no hint which one is drawn.
    const MahCode drawn = table.data.getgdd().actiondata.just_took;
    EXPECT_EQ(table.told<msgTake>(table.player(1))[0].tile, drawn);
    // The watcher sits behind seat 1 itself and still gets only a hidden tile.
    for (const IUser* other : {table.player(0).get(), table.player(2).get(), watcher.get()}) {
        const auto takes = table.told<msgTake>(other);
        ASSERT_THAT(takes, SizeIs(1));
        EXPECT_EQ(takes[0].tile, MAH_HIDDEN);
    }
}

TEST(HandMessages, LimitsAreToldOnce)
{
    HandTable table;
    table.play({DULL, DULL, DULL, DULL}, 0, "5m");
    EXPECT_THAT(table.told<msgPlayLmts>(), IsEmpty());
    // Writing the limit into the data sends nothing. The first SendPower tells it, and the second
    // finds it already told.
    table.data.set_play_lmts(0, tiles("5m"));
    table.logic.sender().SendPower(0);
    table.logic.sender().SendPower(0);
    const auto limits = table.told<msgPlayLmts>();
    ASSERT_THAT(limits, SizeIs(1));
    EXPECT_EQ(limits[0].tiles.get(), tiles("5m"));

    table.messages.clear();
    table.logic.OnEnterGame(table.player(0).get(), false);
    EXPECT_THAT(table.told<msgPlayLmts>(), SizeIs(1)) << "a new window has heard of none";
    // Seat 0 holds this 5m, but the limit names it, so the discard is refused and nobody hears of
    // one.
    table.discard(0, "5m");
    EXPECT_THAT(table.told<msgPlay>(), IsEmpty());
}

TEST(HandMessages, WhoeverComesBackGetsTheWholeHand)
{
    HandTable table;
    // SetContinue has to come before LogicEnterPlayer, so that he is taken for a player who
    // returns to his hand. Only what he himself is told goes into the result.
    const auto comeBack = [&](RefPtr<CPlayer> user) {
        table.messages.clear();
        user->SetContinue(true);
        table.LogicEnterPlayer(user);
        return toldOfHand(table, user);
    };
    table.start();
    EXPECT_EQ(comeBack(table.player(2)),
              "msgStartGame msgWallMah msgPanData msgGameStep msgThrowChip msgRelinkEnter");
    // Two throws of the dice are seen, after which the tiles are dealt. From here on the answer
    // contains hands: his own open as the third, the others as backs.
    table.see();
    table.see();
    EXPECT_EQ(comeBack(table.player(2)),
              "msgStartGame msgPanData msgGameStep "
              "msgPlayerBack msgPlayerBack msgPlayerMah msgPlayerBack msgWallMah msgRelinkEnter");

    // Brings many kinds of state together, from a concealed kong and a discard to flowers, jokers,
    // waits and trust, so that the messages that restore them show up in one list.
    table.play({DULL, DULL, DULL, "4444z 258s 369p 147m"}, 3, "5m");
    table.claim(3, COMB_CKONG, "4444z");
    table.discard(3, "1m");
    table.pass(0);
    table.data.addflower(1, tile("5z"));
    table.data.addjoker(tile("9p"));
    table.data.settrust(2, true);
    table.data.setwaiting(0, true);
    table.data.set_just_waiting(1, true);
    EXPECT_EQ(comeBack(table.player(2)),
              "msgStartGame msgPanData msgGameStep "
              "msgPlayerBack msgPlayerBack msgPlayerMah msgPlayerBack "
              "msgWallMah msgOpenWall msgJoker msgFlower msgOutMah msgClock msgTurnData "
              "msgJustWaiting msgWaiting msgPower msgTrust msgRelinkEnter");
    EXPECT_EQ(table.told<msgOutMah>(table.player(2))[0].tiles.get(), tiles("1m"));
    EXPECT_EQ(table.told<msgWallMah>(table.player(2))[0].wallCount, table.data.countwalls() + 1)
        << "he will take out the opened tile";
    const auto backs = table.told<msgPlayerBack>(table.player(2));
    // His own hand is left out, so the three backs are those of seats 0, 1 and 3, and index 2 is
    // seat 3. Its kong is known to the others, but not the tile it is made of.
    ASSERT_THAT(backs, SizeIs(3));
    EXPECT_EQ(backs[2].seat, 3);
    EXPECT_EQ(backs[2].combs[0].tiles.get(), MahList(4, MAH_HIDDEN));

    // A watcher sees no hand.
    table.messages.clear();
    // Even the seat he watches comes as a back, which makes four. msgPower and msgTrust are
    // missing, as he has nothing to decide.
    const RefPtr<CPlayer> watcher = table.watch(3);
    EXPECT_EQ(toldOfHand(table, watcher),
              "msgStartGame msgPanData msgGameStep "
              "msgPlayerBack msgPlayerBack msgPlayerBack msgPlayerBack "
              "msgWallMah msgOpenWall msgJoker msgFlower msgOutMah msgTurnData msgClock "
              "msgJustWaiting msgWaiting msgLookerEnter");
}

// Seats choose their tiles in turn; robots take what comes.
TEST(HandMessages, TilesMayBeArranged)
{
    HandTable table("", {1, 3});
    // Has to be set before the two persons ask to start, as the last request already brings the
    // table into this step.
    table.data.set_can_specf(true);
    table.request(table.player(0), msgPlayerStart());
    table.request(table.player(2), msgPlayerStart());
    ASSERT_EQ(table.data.get_game_step_id(), STEP_SPECF_MAH);
    table.tick(100);
    ASSERT_EQ(table.data.get_game_step_id(), STEP_SPECF_MAH) << "no time limit";
    const MahList wanted = tiles("1111m 2222m 333m 44m");
    const auto arrange = [&](const MahList& mahs, uint8_t seat) {
        msgSpecfHand hand{.seat = seat};
        hand.tiles.set(mahs);
        table.request(table.player(seat), hand);
    };
    arrange(tiles("11111m"), 0);
    EXPECT_EQ(table.data.countspecfs(0), 0) << "there are four of a tile";
    arrange(wanted, 0);
    table.request(table.player(2), msgSpecfEnd{.seat = 2});
    EXPECT_EQ(table.logic.specf().GetNowSpecfSeat(), 0) << "not his turn";
    table.request(table.player(0), msgSpecfEnd{.seat = 0});
    // The turn goes from seat 0 to seat 2, past the robot at seat 1.
    EXPECT_EQ(table.logic.specf().GetNowSpecfSeat(), 2);
    // Seat 2 may choose from what is left after the first 13 tiles, 123 of 136.
    EXPECT_THAT(table.told<msgSpecfData>(table.player(2))[0].tiles.get(), SizeIs(136 - 13));
    arrange(tiles("1m"), 2);
    EXPECT_EQ(table.data.countspecfs(2), 0) << "already taken";
    table.request(table.player(2), msgSpecfEnd{.seat = 2});
    EXPECT_EQ(table.data.get_game_step_id(), STEP_THROW_CHIP1);

    // Relies on the steps being numbered in their order. By the third throw of the dice the hands
    // are dealt, so the wish of seat 0 can be compared.
    while (table.data.get_game_step_id() < STEP_THROW_CHIP3)
        table.see();
    MahList hand;
    table.data.gethands(0, hand);
    EXPECT_TRUE(CMahBaseFunc::mahsequalex(hand, wanted));
}

TEST(HandMessages, AnyoneSetsTheRobots)
{
    HandTable table;
    const auto rateAt = [&](uint8_t level) {
        table.request(table.player(1), msgRobotLevel{.level = level});
        EXPECT_EQ(table.logic.settings().GetRobotAutoOutAIPlayProp(),
                  table.logic.settings().GetRobotAutoOutAutoMakeMahjongProp());
        return table.logic.settings().GetRobotAutoOutAutoPungProp();
    };
    // Levels outside the range give the rate of the nearest one: 11 yields 900 like 10, and 0
    // yields 0 like 1.
    EXPECT_EQ(rateAt(10), 900);
    EXPECT_EQ(rateAt(11), 900);
    EXPECT_EQ(rateAt(1), 0);
    EXPECT_EQ(rateAt(0), 0);
}
