/*
 * Plays out what may follow a discard: chows, pungs, kongs and wins, weighed against each other,
 * passed up, timed out or refused. Each test deals fixed hands with HandTable::play, lets a seat
 * discard and answers for the other seats through claim, win, pass, tick or a raw request. It then
 * reads the state of the hand and the messages told to the seats. The order matters: an answer
 * counts only after the discard has opened the offer, and only the first one of a seat.
 */
#include <gmock/gmock.h>

#include "HandTable.h"

#include <sstream>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Thirteen tiles each, with nothing but the characters to use on a 5m: here 4 and 6 give 456m as
// the only chow. The pair of fives below gives a pung and no chow, as it has no neighbours of the
// five.
const std::string MAY_CHOW = "469m 258s 369p 1234z";
const std::string MAY_PUNG = "155m 258s 369p 1234z";
// Three fives serve a pung or a kong of a discarded 5m, and a concealed kong if the seat draws the
// fourth itself.
const std::string MAY_KONG = "555m 258s 369p 1234z";
// Wait for the 2 and the 5 of bamboos.
const std::string WAITING = "[333p] 22m 345m 678m 34s";

struct Claims
{
    const char* name;
    const char* answers; // C chow by seat 1, P pung by seat 2, x1 and x2 pass, t the time is over
    uint8_t state;
    // The seat after the discarder stands here even while a claim is pending, as in
    // ChowWaitsForPung, so a 1 proves nothing without the state.
    int16_t whoPlay;
};

class ClaimTest : public testing::TestWithParam<Claims>
{
};

} // namespace

// Seat 0 discards what seat 1 may chow and seat 2 may pung.
TEST_P(ClaimTest, IsDecidedByWeight)
{
    HandTable table;
    // Seats 0 and 3 have nothing to claim, so the hand goes on once seats 1 and 2 have answered.
    table.play({DULL, MAY_CHOW, MAY_PUNG, DULL}, 0, "5m");
    table.discard(0, "5m");
    std::istringstream answers(GetParam().answers);
    // Answers are split at blanks and given in that order; "x2 C" is a pass by seat 2, then the
    // chow of seat 1.
    for (std::string answer; answers >> answer;) {
        if (answer == "C")
            table.claim(1, COMB_CHOW, "456m");
        else if (answer == "P")
            table.claim(2, COMB_PUNG, "555m");
        else if (answer == "t")
            table.tick(11);
        else
            table.pass(static_cast<uint8_t>(answer[1] - '0'));
    }
    EXPECT_EQ(table.data.getstate(0), GetParam().state);
    EXPECT_EQ(table.data.get_who_play(), GetParam().whoPlay);
    EXPECT_EQ(table.data.get_sub_step_id(), SUB_WAIT);
}

// In NoClaimAfterPass the pung comes after seat 2 has passed and is ignored, so the pass of seat 1
// ends the offer and seat 1 draws. NoPassAfterClaim is the reverse: x1 can't take back the chow,
// which is carried out at x2.
INSTANTIATE_TEST_SUITE_P(Discards, ClaimTest,
                         testing::Values(Claims{"PungDoesNotWaitForChow", "P", TURN_PUNG, 2},
                                         Claims{"ChowWaitsForPung", "C", TURN_PLAY, 1},
                                         Claims{"ChowAfterPass", "C x2", TURN_CHOW, 1},
                                         Claims{"PassBeforeChow", "x2 C", TURN_CHOW, 1},
                                         Claims{"PungBeatsChow", "C P", TURN_PUNG, 2},
                                         Claims{"AllPass", "x2 x1", TURN_TAKE, 1},
                                         Claims{"NoPassAfterClaim", "C x1 x2", TURN_CHOW, 1},
                                         Claims{"NoClaimAfterPass", "x2 P x1", TURN_TAKE, 1},
                                         Claims{"SilenceIsPass", "t", TURN_TAKE, 1},
                                         Claims{"ClaimSurvivesSilence", "C t", TURN_CHOW, 1}),
                         [](const auto& info) { return info.param.name; });

TEST(Claims, NearerWinnerComesFirst)
{
    for (const bool nearerWins : {true, false}) {
        SCOPED_TRACE(nearerWins ? "both win" : "the nearer seat passes");
        HandTable table;
        table.play({DULL, DULL, WAITING, WAITING}, 0, "5s");
        table.discard(0, "5s");
        // The bit survives both masks only if seats 2 and 3 were each offered the win.
        ASSERT_TRUE(table.power(2) & table.power(3) & ACT_HU);
        // The farther seat answers first. Its win has to be kept until seat 2, which comes before
        // it in turn, has decided.
        table.win(3);
        EXPECT_THAT(table.told<msgHu>(), IsEmpty()) << "the nearer seat has not answered";
        if (nearerWins)
            table.win(2);
        else
            table.pass(2);
        const uint8_t winner = nearerWins ? 2 : 3;
        ASSERT_THAT(table.told<msgHu>(table.player(0)), SizeIs(1));
        EXPECT_EQ(table.told<msgHu>(table.player(0))[0].seat, winner);
        EXPECT_EQ(table.data.get_hu_idx(winner), 1);
        EXPECT_EQ(table.data.get_hu_idx(5 - winner), 0);
    }
}

TEST(Claims, ManyMayWinOnOneDiscard)
{
    HandTable table;
    // Counted from the discarder, seat 2, the turn goes 3, 0, 1. Seat 3 is therefore the first
    // winner although seat 1 answers earlier.
    table.play({DULL, WAITING, DULL, WAITING}, 2, "5s");
    table.data.setduoxiang(true);
    table.discard(2, "5s");
    table.win(1);
    table.win(3);
    const auto winners = table.told<msgHuEx>(table.player(0));
    ASSERT_THAT(winners, SizeIs(1));
    EXPECT_THAT(winners[0].seats.get(), ElementsAre(3, 1)) << "from the seat to play on";
    EXPECT_EQ(table.data.get_hu_idx(3), 1);
    EXPECT_EQ(table.data.get_hu_idx(1), 2);
}

// Whoever may claim something can't lay down something else.
TEST(Claims, ForgedMeldsAreRefused)
{
    HandTable table;
    const auto refuse = [&](const char* what, auto claim) {
        // With 4, 6 and 7 seat 1 can chow 456m or 567m. The 4m is made a joker below, which rules
        // out the first and leaves the second, so the seat still has an offer to answer.
        table.play({DULL, "4679m 58s 369p 1234z", MAY_KONG, DULL}, 0, "5m");
        table.data.addjoker(tile("4m"));
        table.discard(0, "5m");
        // A claim that is accepted would add a sub step, so an unchanged count shows that nothing
        // was started.
        const uint32_t subSteps = table.logic.subSteps.size();
        claim();
        EXPECT_EQ(table.logic.subSteps.size(), subSteps) << what;
        EXPECT_THAT(table.told<msgAction>(), IsEmpty()) << what;
        table.pass(2); // nothing was taken for an answer
        table.pass(1);
        EXPECT_EQ(table.data.getstate(0), TURN_TAKE) << what;
    };
    // The sender and the seat in the record are given apart, so that one seat can write in the
    // name of another.
    const auto request = [&](uint8_t by, msgAction record) {
        table.request(table.player(by), record);
    };
    const auto record = [](uint8_t seat, uint8_t flag, const char* meld, const char* claimed,
                           uint8_t from) {
        msgAction action{.seat = seat, .comb = {.combFlag = flag, .fromSeat = from}};
        action.comb.tiles.set(tiles(meld));
        action.comb.claimedTiles.set(tiles(claimed));
        return action;
    };
    refuse("pung of three kinds", [&] { table.claim(2, COMB_PUNG, "258s"); });
    refuse("pung with other tiles", [&] { table.claim(2, COMB_PUNG, "556m"); });
    refuse("a tile nobody played", [&] { request(2, record(2, COMB_PUNG, "555m", "5s", 0)); });
    refuse("from another seat", [&] { request(2, record(2, COMB_PUNG, "555m", "5m", 3)); });
    refuse("own kong out of turn", [&] { request(2, record(2, COMB_CKONG, "5555m", "", 2)); });
    refuse("added kong without pung",
           [&] { request(2, record(2, COMB_TKONG, "5555m", "555m", 0)); });
    refuse("no meld", [&] { request(2, record(2, COMB_NONE, "555m", "5m", 0)); });
    refuse("a flag of the settlement",
           [&] { request(2, record(2, COMB_SEP_CHOW, "555m", "5m", 0)); });
    refuse("for another seat", [&] { request(3, record(2, COMB_PUNG, "555m", "5m", 0)); });
    refuse("chow with a joker", [&] { table.claim(1, COMB_CHOW, "456m"); });
    refuse("chow by a seat that may pung", [&] { table.claim(2, COMB_CHOW, "456m"); });
    refuse("no tiles", [&] { request(2, record(2, COMB_PUNG, "", "", 0)); });
}

// A watcher sits at a player's seat.
TEST(Claims, WatchersHaveNoSay)
{
    HandTable table;
    table.play({DULL, DULL, MAY_PUNG, DULL}, 0, "5m");
    const RefPtr<CPlayer> watcher = table.watch(0);
    table.request(watcher, msgPlay{.seat = 0, .tile = tile("5m")});
    EXPECT_EQ(table.data.getstate(0), TURN_TAKE);
    table.request(watcher, msgTrust{.seat = 0, .trust = 1});
    EXPECT_FALSE(table.data.istrust(0));
}

// What the judge refuses in the end is offered again: the hand never waits for nobody.
TEST(Claims, RefusedClaimIsOfferedAgain)
{
    HandTable table;
    table.play({DULL, DULL, MAY_PUNG, DULL}, 0, "5m");
    table.discard(0, "5m");
    // Puts a chow without tiles straight into the waiting claims, past the checks of a request, so
    // that it fails only when SUB_CHOW carries it out.
    table.logic.claims().SetWaitConAction(
        {.power = ACT_CHOW, .seat = 1, .body = msgAction{.seat = 1}});
    table.messages.clear();
    table.logic.StartSubStep(SUB_CHOW);
    EXPECT_EQ(table.data.get_sub_step_id(), SUB_WAIT);
    EXPECT_THAT(table.told<msgPower>(table.player(2)), SizeIs(1));
    table.claim(2, COMB_PUNG, "555m");
    EXPECT_EQ(table.data.getstate(0), TURN_PUNG);
}

// Kongs of all kinds draw from the back of the wall.
TEST(Claims, KongsGetAnotherTile)
{
    HandTable table;
    table.play({DULL, DULL, MAY_KONG, DULL}, 0, "5m");
    table.discard(0, "5m");
    const int16_t back = table.data.getdesc();
    table.claim(2, COMB_MKONG, "5555m");
    EXPECT_EQ(table.data.countmkong(2), 1);
    EXPECT_EQ(table.data.getstate(0), TURN_TAKE);
    EXPECT_EQ(table.data.get_who_play(), 2);
    EXPECT_NE(table.data.getdesc(), back);

    // A new hand at the same table: seat 3 draws the fourth five itself, so this kong is
    // concealed.
    table.play({DULL, DULL, DULL, MAY_KONG}, 3, "5m");
    table.claim(3, COMB_CKONG, "5555m");
    EXPECT_EQ(table.data.countckong(3), 1);
    // Others see that it is one, not of which tile.
    const auto others = table.told<msgAction>(table.player(0));
    ASSERT_THAT(others, SizeIs(1));
    EXPECT_EQ(others[0].comb.tiles.get(), MahList(4, MAH_HIDDEN));
    EXPECT_EQ(others[0].comb.fromSeat, 3) << "whatever his client says";
    EXPECT_EQ(table.told<msgAction>(table.player(3))[0].comb.tiles.get(), tiles("5555m"));
}
