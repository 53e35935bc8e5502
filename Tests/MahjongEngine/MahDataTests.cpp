/*
 * Exercises CMahData, which holds the state of one table: melds, the wall, the seats with their
 * tiles, the last actions and the counters. The tests set that state through its setters and read
 * it back through queries, and the later ones also send it through its text forms into a second
 * object. Tiles are codes with the suit in the high half and the rank in the low half, so 0x37 is
 * the seven of dots. GoogleTest builds a new fixture for each test, so no state carries over.
 */
#include "MahEx.h"

#include <gtest/gtest.h>

namespace {

class MahData : public testing::Test
{
protected:
    CMahData data;
};

TEST_F(MahData, SuitsGiveTheirUsualMelds)
{
    // These numbers name no suit. The calls must refuse them and leave the lists empty, which
    // getchows confirms below.
    for (const uint8_t suit : {0, 6, 7}) {
        EXPECT_FALSE(data.add_chow_by_suit(suit));
        EXPECT_FALSE(data.add_pung_by_suit(suit));
        EXPECT_FALSE(data.add_kong_by_suit(suit));
    }
    std::vector<MahList> melds;
    data.getchows(melds);
    EXPECT_TRUE(melds.empty());

    data.add_chow_by_suit(SUIT_DOTS);
    data.getchows(melds);
    // A suit of nine ranks has runs starting at 1 to 7, hence seven chows with 7-8-9 as the last.
    ASSERT_EQ(melds.size(), 7u);
    EXPECT_EQ(melds.back(), (MahList{0x37, 0x38, 0x39}));
    data.clearchows();
    // Honours do not run in sequence. Any three different winds form a chow, which gives four, and
    // the three dragons give one more.
    data.add_chow_by_suit(SUIT_WINDS);
    data.add_chow_by_suit(SUIT_DRAGONS);
    data.getchows(melds);
    EXPECT_EQ(melds, (std::vector<MahList>{{0x41, 0x42, 0x43},
                                           {0x41, 0x42, 0x44},
                                           {0x41, 0x43, 0x44},
                                           {0x42, 0x43, 0x44},
                                           {0x51, 0x52, 0x53}}));
    // The chow is found although its tiles come in another order than 0x41, 0x42, 0x44. The second
    // call fails because the first removed it, and an empty list is never a chow.
    EXPECT_TRUE(data.delchow({0x44, 0x41, 0x42}));
    EXPECT_FALSE(data.delchow({0x44, 0x41, 0x42}));
    EXPECT_FALSE(data.delchow({}));
    EXPECT_FALSE(data.addchow({}));

    data.add_pung_by_suit(SUIT_CHARACTERS);
    data.getpungs(melds);
    // The vector still held five chows, so a size of nine also shows that getpungs replaces the
    // contents instead of appending.
    ASSERT_EQ(melds.size(), 9u);
    EXPECT_EQ(melds.front(), MahList(3, 0x11));
}

TEST_F(MahData, WallSizesCountTheWall)
{
    data.set_wall_nums("36,36,36,36");
    EXPECT_EQ(data.get_wall_all(), 144);
}

TEST_F(MahData, DrawsWalkTheWallFromBothEnds)
{
    // Both ends hand out the front tile of this list, so 0x11 to 0x14 come in order whichever end
    // draws. The ends differ only in the position they report.
    data.setwalls({0x11, 0x12, 0x13, 0x14});
    data.setasc(1);
    data.setdesc(134);
    data.addopen({1, 0x51});
    data.addinvld({135, 0x52});
    // The ascending end stands at 1, but an open tile lies there, so the draw reports position 0.
    // This end walks downwards and wraps, which is why getasc then gives 135.
    EXPECT_EQ(data.takeasc(), 0x11);
    EXPECT_EQ(data.get_just_index(), 0);
    EXPECT_EQ(data.getasc(), 135);
    EXPECT_EQ(data.takedesc(), 0x12);
    EXPECT_EQ(data.get_just_index(), 134);
    EXPECT_EQ(data.takedesc(), 0x13); // past 135, which is out of play, to the start of the ring
    EXPECT_EQ(data.get_just_index(), 0);
    // The ascending end skips 135, which is out of play, and reports 134.
    EXPECT_EQ(data.takeasc(), 0x14);
    EXPECT_EQ(data.get_just_index(), 134);
    // An empty wall yields 0, and the tile remembered as just taken is reset to 0 as well.
    EXPECT_EQ(data.takeasc(), 0);
    EXPECT_EQ(data.get_just_took(), 0);
}

// A peer may send such positions.
TEST_F(MahData, AWallWithoutLegalPositionsEndsTheSearch)
{
    // Two sides of two make a ring of four positions, and the loop below puts all four out of
    // play. A search that only stopped at a legal position would run forever, so the draws must
    // give up and still hand out their tiles.
    data.set_wall_nums("2,2");
    data.setwalls({0x11, 0x12});
    for (int16_t position = 0; position < 4; ++position)
        data.addinvld({position, 0});
    EXPECT_EQ(data.takeasc(), 0x11);
    EXPECT_EQ(data.takedesc(), 0x12);

    // There are far more tiles than the four positions, and both ends lie outside the ring. The
    // view must still consist of the two configured sides.
    data.setwalls(MahList(200, 0x11));
    data.setasc(-7);
    data.setdesc(9000);
    std::vector<MahList> walls;
    data.get_wall_mahs(walls);
    EXPECT_EQ(walls.size(), 2u);
    // With a ring of size 0 the draws only have to return, so their results are not checked.
    data.set_wall_all(0);
    data.takeasc();
    data.takedesc();
}

TEST_F(MahData, ArrangedTilesComeFirst)
{
    // Each wanted tile is swapped into the next front place. The first 0x13 gives 13 12 11 14 13,
    // the second 13 13 11 14 12, and 0x12 gives 13 13 12 14 11. The absent 0x19 and the third 0x13
    // are skipped without using up a place.
    data.setwalls({0x11, 0x12, 0x13, 0x14, 0x13});
    data.specify({0x13, 0x19, 0x13, 0x13, 0x12});
    MahList wall;
    data.getwalls(wall);
    EXPECT_EQ(wall, (MahList{0x13, 0x13, 0x12, 0x14, 0x11}));
}

TEST_F(MahData, WallsAreShownAsTheyLie)
{
    // The ring has positions 0 to 7. The three tiles lie at 6, 7 and 1, because the open tile
    // covers 0 in between. Position 70 is outside the ring and shows nothing. A 0 in the result is
    // an empty place.
    data.set_wall_nums("4,4");
    data.setwalls({0x11, 0x12, 0x13});
    data.setasc(1);
    data.setdesc(5);
    data.addopen({0, 0x51});
    data.addopen({70, 0x51});
    std::vector<MahList> walls;
    data.get_wall_mahs(walls);
    ASSERT_EQ(walls.size(), 2u);
    EXPECT_EQ(walls[0], (MahList{0x51, 0x13, 0, 0}));
    EXPECT_EQ(walls[1], (MahList{0, 0, 0x11, 0x12}));
}

TEST_F(MahData, JokersAreCountedWhereTheyLie)
{
    // The second argument of the counting calls below is an index into this list, so 0 asks for
    // 0x35 and 1 for 0x53.
    data.setjokers({0x35, 0x53});
    TCOMB pung;
    pung.mahs = {0x35, 0x35, 0x21};
    data.addcomb(0, pung);
    data.sethands(0, {0x35, 0x53, 0x11});
    data.setdanfang(0, 0x53);
    data.setplayeds(0, {0x35, 0x35, 0x12});
    data.setouts(0, {0x35});
    EXPECT_EQ(data.get_comb_joker_cnt(0, 0), 2);
    // One 0x53 is in the hand and one is held apart. Together with the 0x35 in the hand this makes
    // the three standing jokers of the next line.
    EXPECT_EQ(data.get_stand_joker_cnt(0, 1), 2);
    EXPECT_EQ(data.get_stand_jokers_cnt(0), 3);
    EXPECT_EQ(data.get_played_jokers_cnt(0), 2);
    EXPECT_EQ(data.get_player_joker_cnt(0, 0), 4); // not the discard that somebody claimed
    // Two jokers in the meld, three standing and two discarded make seven, less the claimed 0x35
    // in the outs.
    EXPECT_EQ(data.get_player_jokers_cnt(0), 6);
    // Index 2 is past the two jokers, and seat 3 below has no player. Both count as 0.
    EXPECT_EQ(data.get_player_joker_cnt(0, 2), 0);
    EXPECT_EQ(data.get_player_jokers_cnt(3), 0);
    EXPECT_TRUE(data.isjokers({0x53, 0x35}));
    EXPECT_FALSE(data.isjokers({0x53, 0x36}));
    EXPECT_FALSE(data.isjokers({}));
}

TEST_F(MahData, OnlyTheLastActionsAreRemembered)
{
    // Thirty actions are kept, and index 0 is the newest. After 31 of them index 29 holds action
    // 2, while action 1 has dropped out and index 30 reads as 0.
    for (uint8_t state = 1; state <= 31; ++state)
        data.addstate(state);
    EXPECT_EQ(data.getstate(0), 31);
    EXPECT_EQ(data.getstate(29), 2);
    EXPECT_EQ(data.getstate(30), 0);
}

TEST_F(MahData, UnknownSeatsAnswerNothing)
{
    // The vectors start with one entry so that the test can tell a call that leaves its output
    // alone, such as getcombs, from one that empties it, such as getcbseats.
    std::vector<TCOMB> combs(1);
    std::vector<int16_t> seats(1);
    MahList hand = {0x11};
    EXPECT_FALSE(data.getcombs(2, combs));
    EXPECT_EQ(combs.size(), 1u);
    data.getcbseats(2, seats);
    EXPECT_TRUE(seats.empty());
    EXPECT_FALSE(data.gethands(2, hand));
    EXPECT_EQ(hand.size(), 1u);
    for (const int16_t seat : {-1, 4}) {
        EXPECT_FALSE(data.checkseat(seat));
        EXPECT_FALSE(data.addhand(seat, 0x11));
        EXPECT_FALSE(data.set_act_power(seat, ACT_PLAY));
        EXPECT_EQ(data.player(seat), nullptr);
        // sethands creates the player it is given, even for -1 and 4, whereas addhand and
        // set_act_power refuse and leave the pointer null.
        EXPECT_TRUE(data.sethands(seat, {0x11}));
        EXPECT_NE(data.player(seat), nullptr);
    }
}

TEST_F(MahData, StandingTilesIncludeTheOneHeldApart)
{
    data.sethands(1, {0x11, 0x12});
    data.setdanfang(1, 0x11);
    MahList stands;
    data.getstands(1, stands);
    // The tile held apart comes last. havestands counts copies, so two 0x11 are found only because
    // one is in the hand and the other apart.
    EXPECT_EQ(stands, (MahList{0x11, 0x12, 0x11}));
    EXPECT_TRUE(data.havestands(1, {0x11, 0x11}));
    EXPECT_FALSE(data.havestands(1, {}));
    EXPECT_EQ(data.getplayed(1, 0), 0);
    data.addplayed(1, 0x31);
    data.addplayed(1, 0x32);
    // The index counts back from the newest discard. Past the oldest one, or below 0, the answer
    // is 0.
    EXPECT_EQ(data.getplayed(1, 0), 0x32);
    EXPECT_EQ(data.getplayed(1, 1), 0x31);
    EXPECT_EQ(data.getplayed(1, 2), 0);
    EXPECT_EQ(data.getplayed(1, -1), 0);
}

// Which tile a win would take depends on what happened last.
TEST_F(MahData, TheLastActionNamesTheWinningTile)
{
    // Each source gets a different tile, so the result shows which one was read.
    data.set_just_took(0x21);
    data.set_just_played(0x22);
    data.set_just_replaced(0x23);
    data.set_just_kong(0x24);
    data.set_just_seat(1);
    data.set_who_play(2);
    for (const int16_t seat : {1, 2})
        data.sethands(seat, {0x11});
    // After TURN_TAKE and TURN_PLAY the tile joins the hand of seat 2 and not that of the acting
    // seat 1. After TURN_REPLACE and TURN_CKONG it joins seat 1 and not seat 2, which is set as
    // who_play. A pung offers no tile.
    const struct
    {
        TurnState state;
        MahList winner1, winner2, tile;
    } cases[] = {
        {TURN_TAKE, {0x11}, {0x11, 0x21}, {0x21}},
        {TURN_PLAY, {0x11}, {0x11, 0x22}, {0x22}},
        {TURN_REPLACE, {0x11, 0x23}, {0x11}, {0x23}},
        {TURN_CKONG, {0x11, 0x24}, {0x11}, {0x24}},
        {TURN_PUNG, {0x11}, {0x11}, {}},
    };
    for (const auto& test : cases) {
        data.addstate(test.state);
        MahList mahs;
        data.get_hu_stands(1, mahs);
        EXPECT_EQ(mahs, test.winner1) << test.state;
        data.get_hu_stands(2, mahs);
        EXPECT_EQ(mahs, test.winner2) << test.state;
        data.get_hu_danfang(1, mahs);
        EXPECT_EQ(mahs, test.tile) << test.state;
    }
    // In a drawn hand the last action no longer matters: the tile the player holds apart is added
    // instead.
    data.set_end_type(HU_DRAWN_HAND);
    data.setdanfang(1, 0x31);
    MahList mahs;
    data.get_hu_stands(1, mahs);
    EXPECT_EQ(mahs, (MahList{0x11, 0x31}));
}

TEST_F(MahData, DiscardLimitsCountCopies)
{
    data.sethands(0, {0x13, 0x14});
    // One copy of 0x13 is limited and one is held, so it may not be discarded. 0x15 is refused as
    // well, because it is not in the hand. Once a second 0x13 arrives, the spare copy is free.
    data.set_play_lmts(0, {0x13});
    EXPECT_TRUE(data.is_update_play_lmt(0));
    EXPECT_TRUE(data.is_play_lmt(0, 0x13));
    EXPECT_FALSE(data.is_play_lmt(0, 0x14));
    EXPECT_TRUE(data.is_play_lmt(0, 0x15));
    data.addhand(0, 0x13);
    EXPECT_FALSE(data.is_play_lmt(0, 0x13));
    // Limits that are not all held limit nothing.
    data.set_play_lmts(0, {0x13, 0x13, 0x13});
    EXPECT_FALSE(data.is_play_lmt(0, 0x13));

    data.set_update_play_lmt(0, false);
    // Clearing limits that exist raises the update flag again. The second clear finds nothing to
    // remove and leaves the flag down.
    data.clear_play_lmts(0);
    EXPECT_TRUE(data.is_update_play_lmt(0));
    data.set_update_play_lmt(0, false);
    data.clear_play_lmts(0);
    EXPECT_FALSE(data.is_update_play_lmt(0));
}

TEST_F(MahData, RobbedKongsDoNotCountAsTheirKind)
{
    for (const uint8_t flag : {COMB_MKONG, COMB_MKONG, COMB_CKONG, COMB_TKONG, COMB_LKONG}) {
        TCOMB kong;
        kong.flag = flag;
        data.addcomb(0, kong);
    }
    // One of the two melded kongs is robbed, so one remains of that kind and four of the five in
    // total.
    data.add_invld_mkong(0, 1);
    EXPECT_EQ(data.countmkong(0), 1);
    EXPECT_EQ(data.countckong(0), 1);
    EXPECT_EQ(data.countlkong(0), 1);
    EXPECT_EQ(data.countkong(0), 4);
    data.add_invld_tkong(0, 2); // by two winners
    // Two robberies of a single kong would give -1, so the count stops at 0.
    EXPECT_EQ(data.counttkong(0), 0);
}

TEST_F(MahData, PowersAreBits)
{
    data.set_act_power(1, ACT_CHOW | ACT_PUNG | ACT_CANCEL);
    data.del_act_power(1, ACT_CHOW);
    int32_t powers = 0;
    data.get_act_power(1, powers);
    EXPECT_EQ(powers, ACT_PUNG | ACT_CANCEL);
    // One matching bit is enough: the pung is still allowed although the chow bit was removed.
    EXPECT_TRUE(data.is_act_power(1, ACT_CHOW | ACT_PUNG));
    EXPECT_FALSE(data.is_act_power(1, ACT_CHOW));
    EXPECT_FALSE(data.is_act_power(0, ACT_CANCEL));
}

TEST_F(MahData, AResetSeatKeepsItsName)
{
    data.setname(2, "player");
    data.set_win_lost(2, 40);
    data.add_win_lost(2, -50);
    EXPECT_EQ(data.get_win_lost(2), -10);
    data.resetplayer(2);
    std::string name;
    data.getname(2, name);
    EXPECT_EQ(name, "player");
    EXPECT_EQ(data.get_win_lost(2), 0);
    // The four winds are 0x41 to 0x44, so 0x45 is refused and the round wind stays east.
    EXPECT_FALSE(data.set_quan_feng(0x45));
    EXPECT_EQ(data.get_quan_feng(), MAH_EAST);
    data.addresult("a");
    data.addresult("b");
    std::string result;
    data.getresult(result);
    EXPECT_EQ(result, "a;b");
}

// --- Text forms ------------------------------------------------------------------------------

TEST_F(MahData, TheWallIsWrittenForThoseWhoSeeItAndThoseWhoDoNot)
{
    data.setwalls({0x11, 0x12, 0x13});
    data.setasc(26);
    data.setdesc(27);
    data.set_first_asc(28);
    data.set_first_desc(29);
    data.set_first_seat(2);
    data.addopen({12, 0x35});
    // The first field is the kind: 0 and 1 write only the number of tiles, 2 and 3 the tiles
    // themselves, and the odd kinds add the positions and the open tiles. Codes are decimal, so
    // 0x11 becomes 17 and 12'53 is 0x35 at position 12.
    const char* const texts[] = {"0;3", "1;3;26;27;28;29;2;12'53;", "2;17'18'19",
                                 "3;17'18'19;26;27;28;29;2;12'53;"};
    for (int16_t kind = 0; kind < 4; ++kind) {
        std::string text;
        EXPECT_TRUE(data.get_wall_data(kind, text));
        EXPECT_EQ(text, texts[kind]);
        CMahData copy;
        // A text without positions must reset them to 0, and a leftover 99 would show if it did
        // not.
        copy.setasc(99);
        EXPECT_TRUE(copy.set_wall_data(text));
        EXPECT_EQ(copy.countwalls(), 3);
        EXPECT_EQ(copy.popwall(), kind < 2 ? MAH_HIDDEN : 0x11);
        EXPECT_EQ(copy.getasc(), kind % 2 ? 26 : 0);
        EXPECT_EQ(copy.countopens(), kind % 2);
    }
    std::string text;
    EXPECT_FALSE(data.get_wall_data(4, text));
    // A text that is refused must leave the wall as it was, which the count of three checks
    // afterwards.
    for (const char* const bad : {"", "5;90", "1;3;26", "3;17"})
        EXPECT_FALSE(data.set_wall_data(std::string(bad))) << bad;
    EXPECT_EQ(data.countwalls(), 3);
}

TEST_F(MahData, HiddenTilesAreNotWritten)
{
    TCOMB kong;
    kong.flag = COMB_CKONG;
    kong.mahs = MahList(4, 0x35);
    data.addcomb(1, kong);
    data.sethands(1, {0x11, 0x12});
    data.setdanfang(1, 0x13);
    std::string text;
    data.get_player_data(1, text, 0);
    // The concealed kong shows one of its tiles (53 is 0x35) and 114 for the others. The hand is
    // written openly as 17'18, with 19 for the tile held apart.
    EXPECT_EQ(text, "0;1;114'114'114'53..-1.4;17'18;19");
    data.get_player_data(1, text, 1);
    // Here the kong is hidden completely, and 2 and 1 are just the numbers of tiles in the hand
    // and apart. A copy read from this text therefore holds three hidden tiles.
    EXPECT_EQ(text, "1;1;114'114'114'114..-1.4;2;1");
    CMahData copy;
    copy.set_player_data(text);
    MahList hand;
    copy.getstands(1, hand);
    EXPECT_EQ(hand, MahList(3, MAH_HIDDEN));
    data.get_player_data(1, text, 2);
    EXPECT_EQ(text, "1;1;;0;0");
    EXPECT_FALSE(data.get_player_data(4, text, 0));

    data.setstates(std::vector<uint8_t>{2, 3});
    data.set_just_played(0x11);
    data.set_just_took(0x12);
    data.get_turn_data(1, text);
    // The discard 0x11 was seen by everybody and appears as 17, but the drawn 0x12 is written as
    // 114. The form read back below, with argument 0, does contain it.
    EXPECT_EQ(text, "2,3;114,17,114,114,0,0,0");
    data.get_turn_data(0, text);
    EXPECT_TRUE(copy.set_turn_data(text));
    EXPECT_EQ(copy.getstate(1), 3);
    EXPECT_EQ(copy.get_just_took(), 0x12);
    // Too few numbers follow the states, so the call fails, but the states in front of them have
    // been taken over already.
    EXPECT_FALSE(copy.set_turn_data("7;1,2,3"));
    EXPECT_EQ(copy.getstate(0), 7);
}

TEST_F(MahData, CountersThrowsAndSettingsReadBack)
{
    std::string text;
    data.get_pan_data(text);
    // The fifth field is the round wind as a decimal code: 65 is 0x41, east, and the 66 below is
    // south. The sixth is the banker.
    EXPECT_EQ(text, "0;0;0;0;65;0;0");
    EXPECT_TRUE(data.set_pan_data("5;2;1;3;66;2;4"));
    EXPECT_FALSE(data.set_pan_data("9;9"));
    EXPECT_EQ(data.getpan(), 5);
    EXPECT_EQ(data.get_quan_feng(), MAH_SOUTH);
    EXPECT_EQ(data.getbanker(), 2);

    // Groups are separated by two bars. The second one has only its first field and is dropped, so
    // 7 is unknown later.
    EXPECT_TRUE(data.set_chip_groups("4;3,5;2||7"));
    EXPECT_EQ(data.countchips(), 1);
    EXPECT_TRUE(data.getchips(4, text));
    EXPECT_EQ(text, "4;3,5;2");
    EXPECT_FALSE(data.getchips(7, text));

    // The entry 7 has a position but no tile, so it is left out.
    data.setopens("12'53,7");
    data.getopens(text);
    EXPECT_EQ(text, "12'53");

    data.set_can_chow(false);
    data.set_mah_cfg("34,34;14;1;1;1;1;1;0;0;0;0;0"); // a field is missing
    EXPECT_FALSE(data.get_can_chow());
    // With all 13 fields the text is accepted. The empty third field is written back as 1, and the
    // two sides of 34 set the size of the wall to 68.
    data.set_mah_cfg("34,34;13;;0;1;1;1;0;0;0;1;0;0");
    EXPECT_TRUE(data.get_can_chow());
    data.get_mah_cfg(text);
    EXPECT_EQ(text, "34,34;13;1;0;1;1;1;0;0;0;1;0;0");
    EXPECT_EQ(data.get_wall_all(), 68);
}

} // namespace
