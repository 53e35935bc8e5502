/*
 * Puts the table's judge into a chosen position by writing to its data, then asks what it allows
 * or lets it act. Methods ending in 1 only check a request, those ending in 2 only carry it out,
 * and the plain name does both. Most answers depend on the last action recorded, so the fixture's
 * discarded() and drew() set that up without playing a hand. The tests go from the deal through
 * requests and their refusals to wins, declared waits and powers.
 */
#include "CMahJudge.h"
#include "CalledFrom.h"
#include "JudgeTable.h"
#include "TileText.h"

namespace {

TCOMB meld(uint8_t flag, const MahList& mahs, const MahList& taken, int16_t from)
{
    TCOMB comb;
    comb.flag = flag;
    // The pattern is simply the tiles themselves, so a test can spoil the tiles, the taken tile or
    // the seat one at a time.
    comb.mahs = comb.patmahs = mahs;
    comb.takemahs = taken;
    comb.seat = from;
    return comb;
}

// Each test gets a new judge with the variant's rules but no hand started: there are only the
// tiles that the test puts there.
class TableJudge : public testing::Test
{
protected:
    TableJudge()
    {
        judge.oncreate();
        setVariantRules(judge);
    }

    void discarded(int16_t seat, MahCode mah)
    {
        // Makes the discard the latest action, which is what claims are judged by. The tile is
        // neither taken from the seat's hand nor laid among its outs.
        data().addstate(TURN_PLAY);
        data().set_just_seat(seat);
        data().set_just_played(mah);
        data().set_who_play(judge.nextseat(seat));
    }
    void drew(int16_t seat, MahCode mah)
    {
        data().addstate(TURN_TAKE);
        data().set_who_play(seat);
        data().set_just_took(mah);
        // The drawn tile is held apart from the hand, and the wall isn't touched. Hands are set
        // with sethands.
        data().setdanfang(seat, mah);
    }
    CMahData& data() { return *judge.getmd(); }

    CSMahJudge judge;
};

// --- The deal --------------------------------------------------------------------------------

TEST(TableJudgeLife, AJudgeWithoutItsObjectsRefuses)
{
    CSMahJudge judge;
    EXPECT_EQ(judge.get_max_player(), 4);
    // Without oncreate there is no data to ask. Each kind of answer has its own way to refuse, and
    // judgekong says JUDGE_FORBIDDEN, not JUDGE_NOT_READY.
    EXPECT_EQ(judge.judgehu(0), JUDGE_NOT_READY);
    EXPECT_EQ(judge.play1(0, 0x11), JUDGE_NOT_READY);
    EXPECT_EQ(judge.judgekong(0), JUDGE_FORBIDDEN);
    EXPECT_FALSE(judge.can_act_power(0, ACT_PLAY));
    EXPECT_FALSE(judge.drawn());
}

TEST(TableJudgeLife, WhatAVariantSetsForEachHandHoldsFromTheStart)
{
    struct Variant : CSMahJudge
    {
        void resetpan() override
        {
            // The base class comes first, since it would otherwise reset the joker set below.
            CSMahJudge::resetpan();
            getmd()->setjokers({MAH_RED});
        }
    } judge;
    judge.oncreate();
    // No hand has been started, so oncreate itself must have called the override.
    EXPECT_TRUE(judge.getmd()->isjoker(MAH_RED));
}

// The same seed has to deal the same tiles everywhere: nothing else may draw in between.
TEST_F(TableJudge, ADealDrawsInAFixedOrder)
{
    srand48(7);
    // 2000 numbers for the shuffle, one for the banker, two dice for each of three throws, and one
    // more to show that nothing else was drawn.
    std::vector<long> draws(2000 + 1 + 3 * 2 + 1);
    for (long& draw : draws)
        draw = lrand48();
    MahList wall;
    judge.getmr()->get_all_mahs(wall);
    // The shuffle is 1000 swaps of two drawn places, so two numbers go into each.
    for (int i = 0; i < 2000; i += 2)
        std::swap(wall[draws[i] % 136], wall[draws[i + 1] % 136]);

    srand48(7);
    judge.startgame();
    EXPECT_EQ(tileText(data().getgdd().walls), tileText(wall));
    EXPECT_EQ(data().getbanker(), draws[2000] % 4);
    for (const int32_t number : {4, 5, 7})
        judge.chip(number);
    TCHIPGROUP chips;
    data().getchips(7, chips);
    // The banker used number 2000 and the throws for 4 and 5 used 2001 to 2004, which leaves 2005
    // and 2006 for this one. The remainder by 6 plus one gives a die from 1 to 6.
    EXPECT_EQ(chips.chips, (std::vector<uint8_t>{static_cast<uint8_t>(draws[2005] % 6 + 1),
                                                 static_cast<uint8_t>(draws[2006] % 6 + 1)}));
    EXPECT_EQ(lrand48(), draws.back());
}

TEST_F(TableJudge, TheBankerGetsTheExtraTileAndPlaysFirst)
{
    srand48(3);
    for (const int16_t players : {4, 3}) {
        judge.set_max_player(players);
        dealHand(judge);
        const int16_t banker = data().getbanker();
        for (int16_t seat = 0; seat < players; ++seat) {
            SCOPED_TRACE(testing::Message() << "seat " << seat << " of " << players);
            EXPECT_EQ(data().counthands(seat), 13);
            EXPECT_EQ(data().countdanfang(seat), seat == banker);
            EXPECT_EQ(judge.can_act_power(seat, ACT_PLAY), seat == banker);
        }
        // With four players 136 - 52 - 1 - 1 = 82 tiles are left: one went to the banker and one
        // was turned over to name the joker. With three players it is 95.
        EXPECT_EQ(data().countwalls(), 136 - 13 * players - 1 - 1);
        EXPECT_EQ(data().countopens(), 1);
        EXPECT_TRUE(data().isjoker(data().getgdd().opens.front().mah));
    }
}

TEST_F(TableJudge, ArrangedTilesAreDealtToTheirSeat)
{
    srand48(3);
    judge.startgame();
    const int16_t banker = data().getbanker();
    // Has to happen between startgame and takefirst, so the deal isn't made with dealHand here.
    // The rest of the thirteen comes from the wall.
    data().setspecfs(2, {0x11, 0x11, 0x11, 0x11});
    data().set_specf_danfang(banker, {0x25});
    judge.takefirst();
    EXPECT_TRUE(data().havehands(2, {0x11, 0x11, 0x11, 0x11}));
    EXPECT_EQ(data().counthands(2), 13);
    EXPECT_TRUE(data().havedanfang(banker, 0x25));
}

TEST_F(TableJudge, AWallThatDoesNotFitTheTilesDealsNothing)
{
    // Four times 36 makes 144 places, but only 136 tiles are in play.
    data().set_wall_nums("36,36,36,36");
    dealHand(judge);
    EXPECT_EQ(data().countwalls(), 0);
    EXPECT_EQ(data().get_wall_all(), 144);
    EXPECT_EQ(data().counthands(0), 0);
}

TEST_F(TableJudge, DiceBreakTheWall)
{
    const struct
    {
        int16_t thrower;
        uint8_t first, second; // sums of the dice
        int16_t front, back;
    } cases[] = {{2, 7, 5, 43, 44}, {0, 6, 6, 111, 112}, {1, 11, 6, 135, 0}};
    // In these cases the back is 34 times the thrower less twice both sums, modulo 136, and the
    // front is the place before it. For the first, 68 - 24 gives 44 and 43. For the third, 34 - 34
    // gives 0, so the front wraps round to 135.
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << int{test.first} << " and " << int{test.second});
        // Only the sum counts, so one die is fixed at 1 and the other may be more than 6.
        data().addchips(4, {{1, static_cast<uint8_t>(test.first - 1)}, 0});
        data().addchips(5, {{1, static_cast<uint8_t>(test.second - 1)}, test.thrower});
        judge.initfirst();
        EXPECT_EQ(data().getasc(), test.front);
        EXPECT_EQ(data().getdesc(), test.back);
    }
    // The throws set by hand have to go before real ones are made.
    data().clearchips();
    data().setbanker(2);
    for (int throws = 0; throws < 50; ++throws) {
        judge.chip(4);
        judge.chip(5);
        TCHIPGROUP first, second;
        data().getchips(4, first);
        data().getchips(5, second);
        EXPECT_EQ(first.seat, 2);
        // The second thrower is counted off from the banker, who is number one: from seat 2 a sum
        // of 5 comes back to seat 2.
        EXPECT_EQ(second.seat, (2 + first.chips[0] + first.chips[1] - 1) % 4);
    }
}

TEST_F(TableJudge, TheDealPassesOnByTheEndOfTheHand)
{
    const struct
    {
        int16_t type; // of passing on the banker
        uint8_t end;
        int16_t winner, banker;
        int32_t inARow;
    } cases[] = {
        {0, HU_SELF_DRAWN, 1, 1, 2}, {0, HU_ON_DISCARD, 3, 2, 1}, {0, HU_DRAWN_HAND, 0, 2, 1},
        {0, HU_ON_FLOWER, 3, 1, 2},  {1, HU_ON_DISCARD, 3, 3, 1}, {1, HU_DRAWN_HAND, 0, 1, 2},
    };
    // With type 0 the deal stays when the banker wins and goes to the next seat when another wins
    // on a discard or the hand is drawn, but a win on a flower leaves it in place. With type 1 the
    // winner takes it, and a drawn hand leaves it.
    for (const auto& test : cases) {
        judge.resetju();
        data().set_banker_type(test.type);
        // The first initpan opens a hand, whose banker and end are then set by hand. The second
        // reads them to pass on the deal.
        judge.initpan();
        data().setbanker(1);
        data().set_first_banker(0);
        data().set_end_type(test.end);
        // A drawn hand has no winner to record.
        if (test.end != HU_DRAWN_HAND)
            data().set_hu_idx(test.winner, 1);
        judge.initpan();
        EXPECT_EQ(data().getbanker(), test.banker) << int(test.end);
        EXPECT_EQ(data().get_lao_zhuang(), test.inARow) << int(test.end);
        EXPECT_EQ(data().getpan(), 2);
    }
}

TEST_F(TableJudge, AWindPrevailsUntilEverybodyHasDealt)
{
    judge.resetju();
    judge.initpan();
    MahList winds;
    // Each turn notes the wind of the current hand, ends it as drawn and opens the next, so the
    // last turn already opens the seventeenth.
    for (int hand = 0; hand < 16; ++hand) {
        winds.push_back(data().get_quan_feng());
        EXPECT_EQ(data().getju(), 0);
        data().set_end_type(HU_DRAWN_HAND);
        judge.initpan();
    }
    // Four hands for each wind: hands 0 to 3 have east, and hand 15 has the fourth wind, as 15 / 4
    // is 3.
    for (int hand = 0; hand < 16; ++hand)
        EXPECT_EQ(winds[hand], MAH_EAST + hand / 4);
    // A new game with a banker of its own
    EXPECT_EQ(data().getju(), 1);
    EXPECT_EQ(data().getpan(), 1);
    EXPECT_EQ(data().get_quan_feng(), MAH_EAST);
    EXPECT_EQ(data().get_first_banker(), data().getbanker());
}

TEST_F(TableJudge, JokersLeaveTheMeldsThatTheyMustNotForm)
{
    data().setjokers({0x25});
    const MahList hand = {0x23, 0x24, 0x25, 0x25, 0x25, 0x26, 0x53};
    EXPECT_TRUE(judge.getmr()->canchow(hand, 0x25));
    // Setting the jokers alone doesn't touch the registered melds, as the check before this shows.
    // This call takes out those that contain the joker, and other chows stay.
    judge.init_joker_groups();
    EXPECT_FALSE(judge.getmr()->canchow(hand, 0x25));
    EXPECT_FALSE(judge.getmr()->canpung(hand, 0x25));
    EXPECT_FALSE(judge.getmr()->canmkong(hand, 0x25));
    EXPECT_TRUE(judge.getmr()->canchow({0x21, 0x22}, 0x23));

    // The white dragon is played in the joker's place.
    EXPECT_FALSE(judge.getmr()->canchow(hand, 0x53));
    data().set_have_instd(true);
    data().setinstds({0x53});
    // Puts back the full set of melds first, so the jokers' melds are worked out again with the
    // new tile.
    judge.initgroups();
    judge.init_joker_groups();
    // 0x53 counts as 0x25 here, so it fits at the end, in the middle and at the start of a chow.
    for (const MahList& others : {MahList{0x23, 0x24}, {0x24, 0x26}, {0x26, 0x27}})
        EXPECT_TRUE(judge.getmr()->canchow(others, 0x53));
}

// --- Requests --------------------------------------------------------------------------------

// A player's request is checked here and nowhere else.
TEST_F(TableJudge, OnlyOfferedMeldsAreAccepted)
{
    // Holds three 0x15, four 0x22 and only two 0x31, so that both real and false melds can be
    // asked for.
    data().sethands(1,
                    {0x14, 0x16, 0x15, 0x15, 0x15, 0x41, 0x53, 0x22, 0x22, 0x22, 0x22, 0x31, 0x31});
    discarded(0, 0x15);
    const auto chow = [this](const TCOMB& comb) { return judge.chow1(1, comb); };
    const auto pung = [this](const TCOMB& comb) { return judge.pung1(1, comb); };
    const auto mkong = [this](const TCOMB& comb) { return judge.mkong1(1, comb); };
    EXPECT_EQ(chow(meld(COMB_CHOW, {0x14, 0x15, 0x16}, {0x15}, 0)), JUDGE_OK);
    EXPECT_EQ(chow(meld(COMB_CHOW, {0x15, 0x16, 0x14}, {0x15}, 0)), JUDGE_OK);
    // All of these tiles are there, but they form no registered chow. That is a different refusal
    // from the one for 0x17 below, which the hand lacks.
    EXPECT_EQ(chow(meld(COMB_CHOW, {0x15, 0x41, 0x53}, {0x15}, 0)), JUDGE_NO_MELD);
    EXPECT_EQ(chow(meld(COMB_CHOW, {0x15, 0x15, 0x15}, {0x15}, 0)), JUDGE_NO_MELD);
    EXPECT_EQ(chow(meld(COMB_CHOW, {0x15, 0x16, 0x17}, {0x15}, 0)), JUDGE_NOT_HELD);
    // The meld has to name the very tile that was discarded, and in the next request the seat that
    // discarded it.
    EXPECT_EQ(chow(meld(COMB_CHOW, {0x14, 0x15, 0x16}, {0x14}, 0)), JUDGE_UNFIT);
    EXPECT_EQ(chow(meld(COMB_CHOW, {0x14, 0x15, 0x16}, {0x15}, 3)), JUDGE_UNFIT);
    EXPECT_EQ(chow(meld(COMB_CHOW, {}, {}, 0)), JUDGE_UNFIT);
    EXPECT_EQ(chow(meld(COMB_NONE, {}, {}, 0)), JUDGE_UNFIT);
    EXPECT_EQ(pung(meld(COMB_PUNG, {0x15, 0x15, 0x15}, {0x15}, 0)), JUDGE_OK);
    EXPECT_EQ(pung(meld(COMB_PUNG, {0x15, 0x14, 0x16}, {0x15}, 0)), JUDGE_NO_MELD);
    EXPECT_EQ(mkong(meld(COMB_MKONG, MahList(4, 0x15), {0x15}, 0)), JUDGE_OK);
    EXPECT_EQ(mkong(meld(COMB_MKONG, {0x15, 0x22, 0x22, 0x22}, {0x15}, 0)), JUDGE_NO_MELD);

    drew(1, 0x31);
    const auto ckong = [this](const TCOMB& comb) { return judge.ckong1(1, comb); };
    EXPECT_EQ(ckong(meld(COMB_CKONG, MahList(4, 0x22), {}, 1)), JUDGE_OK);
    EXPECT_EQ(ckong(meld(COMB_CKONG, {0x22, 0x22, 0x22, 0x31}, {}, 1)), JUDGE_NO_MELD);
    EXPECT_EQ(ckong(meld(COMB_CKONG, {0x14, 0x16, 0x41, 0x53}, {}, 1)), JUDGE_NO_MELD);
    // With the drawn one there are three 0x31, one too few.
    EXPECT_EQ(ckong(meld(COMB_CKONG, MahList(4, 0x31), {}, 1)), JUDGE_NOT_HELD);
}

TEST_F(TableJudge, AnAddedKongExtendsItsPung)
{
    const TCOMB pung = meld(COMB_PUNG, MahList(3, 0x15), {0x15}, 3);
    data().addcomb(1, pung);
    data().sethands(1, {0x12, 0x13, 0x14, 0x21, 0x22, 0x23, 0x31, 0x31, 0x41, 0x42});
    drew(1, 0x15);
    const MahList three(3, 0x15);
    // The three taken tiles fit the pung, but 0x12 doesn't. The next two requests have a proper
    // kong and fail because the seat or the taken tiles aren't those of the pung.
    EXPECT_EQ(judge.tkong1(1, meld(COMB_TKONG, {0x12, 0x15, 0x15, 0x15}, three, 3)), JUDGE_NO_MELD);
    EXPECT_EQ(judge.tkong1(1, meld(COMB_TKONG, MahList(4, 0x15), three, 2)), JUDGE_UNFIT);
    EXPECT_EQ(judge.tkong1(1, meld(COMB_TKONG, MahList(4, 0x15), {0x15}, 3)), JUDGE_UNFIT);
    EXPECT_EQ(judge.tkong1(1, meld(COMB_NONE, {}, {}, 3)), JUDGE_UNFIT);
    EXPECT_EQ(judge.tkong(1, meld(COMB_TKONG, MahList(4, 0x15), three, 3)), JUDGE_OK);
    // The kong takes the pung's place instead of lying beside it. The fourth tile was the one held
    // apart, so the hand keeps its ten.
    EXPECT_EQ(data().player(1)->combs,
              std::vector<TCOMB>{meld(COMB_TKONG, MahList(4, 0x15), three, 3)});
    EXPECT_EQ(data().counthands(1), 10);
    // Remembered so that another seat can still win on this tile.
    EXPECT_EQ(data().get_just_kong(), 0x15);
}

// Whatever a peer sends, the second phase leaves the game as it was.
TEST_F(TableJudge, MeldsWithoutTilesMoveNothing)
{
    CCMahJudge follower;
    follower.oncreate();
    // Hidden tiles can't be compared with a meld, so the hand itself gives this judge no reason to
    // refuse.
    follower.getmd()->sethands(1, MahList(13, MAH_HIDDEN));
    const TCOMB empty = meld(COMB_MKONG, {}, {}, 0);
    const TCOMB kong = meld(COMB_TKONG, MahList(4, 0x15), MahList(3, 0x15), 0);
    for (CMahJudge* const each :
         {static_cast<CMahJudge*>(&judge), static_cast<CMahJudge*>(&follower)}) {
        // Seats 4 and -1 don't exist and must be refused before anything is looked up for them.
        for (const int16_t seat : {1, 4, -1}) {
            SCOPED_TRACE(testing::Message()
                         << (each == &judge ? "table" : "follower") << ", seat " << seat);
            EXPECT_EQ(each->chow2(seat, empty), JUDGE_UNFIT);
            EXPECT_EQ(each->mkong2(seat, empty), JUDGE_UNFIT);
            EXPECT_EQ(each->mkong2(seat, meld(COMB_MKONG, MahList(4, 0x15), {}, 0)), JUDGE_UNFIT);
            EXPECT_EQ(each->ckong2(seat, empty), JUDGE_UNFIT);
            EXPECT_EQ(each->tkong2(seat, empty), JUDGE_UNFIT);
            EXPECT_EQ(each->tkong2(seat, kong), JUDGE_UNFIT); // no pung to extend
        }
    }
    EXPECT_EQ(follower.mkong(1, empty), JUDGE_UNFIT);
    EXPECT_EQ(follower.getmd()->counthands(1), 13);
    EXPECT_EQ(follower.getmd()->countcombs(1), 0);
}

TEST_F(TableJudge, TheLastActionDecidesWhatMayFollow)
{
    data().sethands(1, {0x11, 0x11, 0x12, 0x13});
    // Nothing has been recorded yet, so no discard is due.
    EXPECT_EQ(judge.play1(1, 0x11), JUDGE_STATE);
    drew(1, 0x14);
    EXPECT_EQ(judge.play1(1, 0x14), JUDGE_OK);
    EXPECT_EQ(judge.play1(1, 0x15), JUDGE_NOT_HELD);
    EXPECT_EQ(judge.play1(2, 0x11), JUDGE_SEAT);
    EXPECT_EQ(judge.play1(7, 0x11), JUDGE_UNFIT);
    // Covers the hand but not the drawn 0x14, which may still be played.
    data().set_play_lmts(1, {0x11, 0x11, 0x12, 0x13});
    EXPECT_EQ(judge.play1(1, 0x11), JUDGE_LIMITED);
    EXPECT_EQ(judge.play1(1, 0x14), JUDGE_OK);
    data().cleardanfang(1);
    EXPECT_EQ(judge.judgeplay(1), JUDGE_NO_DANFANG);
    for (const TurnState state : {TURN_CHOW, TURN_PUNG}) {
        // After a chow or pung the seat discards without drawing, so an empty place for the drawn
        // tile is no obstacle now.
        data().addstate(state);
        EXPECT_EQ(judge.take1(1, 0x11), JUDGE_STATE);
        EXPECT_EQ(judge.judgeplay(1), JUDGE_OK);
    }
    // These actions leave the seat a tile short: it has to take one before it may discard.
    for (const TurnState state : {TURN_REPLACE, TURN_MKONG, TURN_CKONG, TURN_TKONG}) {
        data().addstate(state);
        EXPECT_EQ(judge.take1(1, 0x11), JUDGE_OK);
        EXPECT_EQ(judge.play1(1, 0x11), JUDGE_STATE);
    }
    data().set_hu_idx(1, 1);
    EXPECT_EQ(judge.judgeplay(1), JUDGE_HAS_WON);
}

TEST_F(TableJudge, AClaimIsRefusedForItsFirstReason)
{
    data().sethands(1, {0x14, 0x16, 0x15, 0x15});
    discarded(0, 0x15);
    const auto expect = [this](JudgeCode chow, JudgeCode pung, const CalledFrom& = {}) {
        EXPECT_EQ(judge.judgechow(1), chow);
        EXPECT_EQ(judge.judgepung(1), pung);
    };
    expect(JUDGE_OK, JUDGE_OK);
    // Two in the hand and the discard make three, which is enough for a pung but not for a kong.
    EXPECT_EQ(judge.judgemkong(1), JUDGE_NO_MELD);
    EXPECT_EQ(judge.judgechow(2), JUDGE_SEAT);
    EXPECT_EQ(judge.judgepung(0), JUDGE_SEAT);
    // From here on each step adds a reason and removes none, so a changed answer shows which one
    // is checked first. For a chow the order is forbidden, cancelled, waiting, limited, joker.
    data().addjoker(0x15);
    expect(JUDGE_JOKER, JUDGE_JOKER);
    // A limit on chows has no effect on the pung, which still fails because of the joker.
    data().add_chow_lmt(1, 0x15);
    expect(JUDGE_LIMITED, JUDGE_JOKER);
    data().setwaiting(1, true);
    expect(JUDGE_WAITING, JUDGE_WAITING);
    data().set_pung_lmting(1, true);
    expect(JUDGE_WAITING, JUDGE_FORBIDDEN);
    EXPECT_EQ(judge.cancel(1), JUDGE_OK);
    expect(JUDGE_CANCELLED, JUDGE_CANCELLED);
    data().set_can_chow(false);
    expect(JUDGE_FORBIDDEN, JUDGE_CANCELLED);
}

TEST_F(TableJudge, TilesMoveBetweenHandAndTheTileHeldApart)
{
    data().sethands(0, {0x11, 0x12, 0x13, 0x14});
    judge.take2(0, 0x15);
    EXPECT_TRUE(data().havedanfang(0, 0x15));
    // The discard comes out of the hand, and the tile held apart then moves into it, in order:
    // 0x15 goes to the end.
    judge.play2(0, 0x12);
    EXPECT_EQ(data().getgdd().players.at(0).hands, (MahList{0x11, 0x13, 0x14, 0x15}));
    EXPECT_EQ(data().countdanfang(0), 0);
    EXPECT_EQ(judge.play2(0, 0x19), JUDGE_NOT_HELD);
    judge.take2(0, 0x16);
    // When the drawn tile itself is thrown, the hand stays as it was.
    judge.play2(0, 0x16);
    EXPECT_EQ(data().counthands(0), 4);

    // A discard stays on the table only once nobody has claimed it.
    discarded(3, 0x21);
    EXPECT_EQ(data().countouts(3), 0);
    judge.take2(0, 0x17);
    EXPECT_TRUE(data().haveout(3, 0x21));
    EXPECT_EQ(data().count_all_playeds(), 1);
}

// --- Winning ---------------------------------------------------------------------------------

const MahList WAITS_ON_3_AND_6 = {0x14, 0x15, 0x21, 0x22, 0x23, 0x31, 0x32,
                                  0x33, 0x37, 0x38, 0x39, 0x25, 0x25};

TEST_F(TableJudge, WhoMayWinOnWhichTile)
{
    data().set_have_joker(false);
    // 0x14 and 0x15 lack 0x13 or 0x16. The rest is already three chows and a pair of 0x25.
    data().sethands(1, WAITS_ON_3_AND_6);
    discarded(0, 0x16);
    EXPECT_EQ(judge.judgehu(1), JUDGE_OK);
    EXPECT_EQ(judge.judgehu(2), JUDGE_NO_HU);
    EXPECT_EQ(judge.judgehu(0), JUDGE_SEAT);
    data().add_hu_lmt(1, 0x16);
    EXPECT_EQ(judge.judgehu(1), JUDGE_LIMITED);
    // The answer for the discarder changes from JUDGE_SEAT to this refusal, so winning on discards
    // is ruled out before the seat is looked at.
    data().set_can_discard(false);
    EXPECT_EQ(judge.judgehu(0), JUDGE_NO_ROB);

    data().set_just_kong(0x16);
    data().set_who_play(0);
    data().addstate(TURN_CKONG);
    EXPECT_EQ(judge.judgehu(1), JUDGE_NO_ROB);
    data().addstate(TURN_TKONG);
    // The limit on 0x16 set above still stands, but it doesn't keep the seat from robbing an added
    // kong.
    EXPECT_EQ(judge.judgehu(1), JUDGE_OK);
    data().set_min_fan(100);
    EXPECT_EQ(judge.judgehu(1), JUDGE_MIN_FAN);
    data().set_hu_idx(1, 1);
    EXPECT_EQ(judge.judgehu(1), JUDGE_HAS_WON);
}

TEST_F(TableJudge, AWaitOnAJokerAloneNeedsItsOwnDraw)
{
    data().setjokers({0x53});
    // The chow is complete and the joker pairs with anything, so every tile would win. That is why
    // a discard is refused, while the same tile drawn by the seat itself is accepted.
    data().sethands(1, {0x14, 0x15, 0x16, 0x53});
    discarded(0, 0x22);
    EXPECT_TRUE(judge.iscaidiao(1));
    EXPECT_EQ(judge.judgehu(1), JUDGE_CAIDIAO);
    drew(1, 0x22);
    EXPECT_EQ(judge.judgehu(1), JUDGE_OK);
}

TEST_F(TableJudge, AWinRecordsWhoseTileItTook)
{
    const struct
    {
        const char* what;
        TurnState state;
        HuType type;
        int16_t from;
        int16_t mkongs;
    } cases[] = {{"drawn", TURN_TAKE, HU_SELF_DRAWN, 0, 1},
                 {"discarded", TURN_PLAY, HU_ON_DISCARD, 3, 1},
                 {"robbed", TURN_MKONG, HU_ROBBED_KONG, 2, 0},
                 {"set aside", TURN_REPLACE, HU_ON_FLOWER, 2, 1}};
    // All four remembered tiles are 0x16, so only the last state decides the kind of win and who
    // gave the tile: seat 3 for a discard, and seat 2, whose turn it is, for a robbed kong or a
    // flower.
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        judge.resetpan();
        for (int16_t seat = 0; seat < 4; ++seat)
            data().resetplayer(seat);
        // The kong that can be robbed. Its owner loses it in that case only, so the count falls to
        // 0 there and stays at 1 elsewhere.
        data().addcomb(2, meld(COMB_MKONG, MahList(4, 0x16), {0x16}, 0));
        const TCOMB pung = meld(COMB_PUNG, MahList(3, 0x41), {0x41}, 0);
        data().addcomb(1, pung);
        data().sethands(1, {0x14, 0x15, 0x21, 0x22, 0x23, 0x31, 0x32, 0x33, 0x25, 0x25});
        data().addstate(test.state);
        data().set_who_play(test.state == TURN_TAKE ? 1 : 2);
        data().set_just_seat(3);
        data().set_just_took(0x16);
        data().set_just_played(0x16);
        data().set_just_kong(0x16);
        data().set_just_replaced(0x16);
        EXPECT_EQ(judge.mahjong(1), JUDGE_NOT_HU);
        data().set_just_hu(1, true);
        EXPECT_EQ(judge.mahjong(1), JUDGE_OK);
        EXPECT_EQ(data().get_hu_type(1), test.type);
        EXPECT_EQ(data().get_end_type(), test.type);
        EXPECT_EQ(data().getdiscard(1), test.from);
        EXPECT_EQ(data().countmkong(2), test.mkongs);
        const std::vector<TCOMB>& combs = data().player(1)->hu_combs;
        // The pung that already lay there comes first, then three chows and the pair from the ten
        // tiles in the hand and 0x16.
        ASSERT_EQ(combs.size(), 5u);
        EXPECT_EQ(combs.front(), pung);
    }
    // Seat 1 has won in the last case, so it is passed over. Once the hand is drawn nobody is left
    // to play, and the seat that was asked about comes back.
    EXPECT_EQ(judge.nextplaying(0), 2);
    EXPECT_TRUE(judge.drawn());
    EXPECT_EQ(data().get_hu_type(1), HU_ON_FLOWER);
    EXPECT_EQ(data().get_hu_type(0), HU_DRAWN_HAND);
    EXPECT_EQ(judge.nextplaying(0), 0);
    EXPECT_EQ(judge.nextplaying(7), 7); // no such seat
}

TEST_F(TableJudge, FeedingMeldsMakesLiable)
{
    data().setchengbao(3);
    data().setfchengbao(2);
    const uint8_t flags[] = {COMB_CHOW, COMB_CKONG, COMB_PUNG, COMB_TKONG, COMB_MKONG};
    // A concealed kong takes nothing from anybody and doesn't count. Chow, pung and added kong
    // make the three that set liability, and chow and pung the two for the reverse.
    const std::size_t liable[] = {0, 0, 0, 1, 1};
    const std::size_t reverse[] = {0, 0, 1, 1, 1};
    for (std::size_t i = 0; i < std::size(flags); ++i) {
        data().addcomb(1, meld(flags[i], {}, {}, 3));
        judge.countchengbao(1, 3);
        judge.countfchengbao(3, 1);
        EXPECT_EQ(data().getgdd().players.at(1).cbseats.size(), liable[i]) << i;
        EXPECT_EQ(data().getgdd().players.at(3).fcbseats.size(), reverse[i]) << i;
    }
    EXPECT_TRUE(data().iscbseat(1, 3));
    data().clearcbseats(1);
    judge.countchengbao(1, 3); // already past the number
    EXPECT_FALSE(data().iscbseat(1, 3));
}

TEST_F(TableJudge, ADeclaredWaitBindsTheSeat)
{
    data().set_can_twait(true);
    data().sethands(1, WAITS_ON_3_AND_6);
    drew(1, 0x41);
    EXPECT_EQ(judge.judgetwait(1), JUDGE_OK);
    MahList outs;
    judge.test_twait_outs(1, outs);
    // Throwing 0x41 is the only way to keep the wait.
    EXPECT_EQ(outs, (MahList{0x41}));
    EXPECT_EQ(judge.twait(1), JUDGE_OK);
    EXPECT_EQ(judge.judgehu(1), JUDGE_STATE);
    // A declared seat must throw a tile that leaves it waiting, and 0x14 is part of the wait. Only
    // the discard turns the declaration into waiting and records the waits.
    EXPECT_EQ(judge.play(1, 0x14), JUDGE_LIMITED);
    EXPECT_EQ(judge.play(1, 0x41), JUDGE_OK);
    EXPECT_TRUE(data().iswaiting(1));
    EXPECT_EQ(data().getgdd().players.at(1).waits, (MahList{0x13, 0x16}));
    drew(1, 0x14);
    EXPECT_EQ(judge.judgetwait(1), JUDGE_WAITING);
    // From now on the seat may throw only the tile it has just drawn.
    EXPECT_EQ(judge.play1(1, 0x15), JUDGE_LIMITED);
    EXPECT_EQ(judge.play(1, 0x14), JUDGE_OK);

    data().sethands(2, {0x11, 0x14, 0x17, 0x22});
    drew(2, 0x41);
    // No discard leaves this hand waiting, and a refused declaration must not leave its mark.
    EXPECT_EQ(judge.twait(2), JUDGE_NO_WAIT);
    EXPECT_FALSE(data().is_just_waiting(2));

    judge.drawn();
    EXPECT_EQ(judge.huwait(2), JUDGE_STATE);
    // Comes after drawn(), which gives each seat that hasn't won the same end. This then changes
    // it for the seats that declared a wait.
    judge.hu_all_wait();
    EXPECT_EQ(data().get_hu_type(1), HU_WAITING);
    EXPECT_EQ(data().get_hu_type(2), HU_DRAWN_HAND);
}

TEST_F(TableJudge, PowersTellWhatASeatMayRequest)
{
    data().sethands(1,
                    {0x14, 0x16, 0x15, 0x15, 0x15, 0x41, 0x53, 0x22, 0x22, 0x22, 0x22, 0x31, 0x31});
    discarded(0, 0x15);
    // Works out the powers and stores them in the data, where get_act_power reads them as bits.
    judge.make_act_power();
    int32_t powers = 0;
    data().get_act_power(1, powers);
    EXPECT_EQ(powers, ACT_CANCEL | ACT_CHOW | ACT_PUNG | ACT_MKONG);
    std::vector<TCOMB> combs;
    // ACT_KONG asks for every kind of kong. Only the one with the discard is offered, since the
    // four 0x22 would need the seat's own draw.
    EXPECT_TRUE(judge.test_act_power(1, ACT_KONG, combs));
    EXPECT_EQ(combs.size(), 1u);
    // The kong found before must not remain in the list when there is nothing to offer.
    EXPECT_FALSE(judge.test_act_power(1, ACT_HU, combs));
    EXPECT_TRUE(combs.empty());
    EXPECT_FALSE(judge.testckong(1, combs));

    data().sethands(2, {0x11});
    drew(2, 0x12);
    judge.make_act_power();
    data().get_act_power(2, powers);
    EXPECT_EQ(powers, ACT_PLAY); // nothing to pass on
}

} // namespace
