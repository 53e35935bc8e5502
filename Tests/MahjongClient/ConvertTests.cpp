/*
 * Checks the conversions between the plain tiles and melds of the rules and the ones that are
 * shown, and what is derived from both. The tests call the converters directly and compare whole
 * values, so a lost field fails them.
 */
#include "LogicTest.h"

#include "TileText.h"

namespace {

TEST_F(LogicTest, JokersAreMarkedByTheirPlaceInTheList)
{
    data().setjokers(tiles("35m"));
    // The fourth number is the place among the jokers, counted from 1: 3m is first, 5m second, and
    // 4m, which is none, keeps 0.
    EXPECT_EQ(logic->tiles().MAHS_MAHCS(tiles("345m")),
              (std::vector<TMAH_C>{{0x13, 0, 0, 1, {}}, {0x14}, {0x15, 0, 0, 2, {}}}));
}

TEST_F(LogicTest, TilesAreGreyedAllOrNone)
{
    std::vector<TMAH_C> shown{{0x11}, {0x12}, {0x11}};
    // Three are asked for and two are there, so neither may be greyed.
    EXPECT_FALSE(CCMahTiles::DISABLE_MAHCS(shown, tiles("111m")));
    EXPECT_FALSE(shown[0].disabled);
    EXPECT_TRUE(CCMahTiles::DISABLE_MAHCS(shown, tiles("11m")));
    EXPECT_TRUE(shown[0].disabled && !shown[1].disabled && shown[2].disabled);
    // Both copies are grey by now, so there is none left to take.
    EXPECT_FALSE(CCMahTiles::DISABLE_MAHC(shown, 0x11));
}

TEST_F(LogicTest, MeldsKeepTheirSeatOnEveryWay)
{
    const TCOMB pung{tiles("777s"), tiles("777s"), tiles("7s"), 3, COMB_PUNG};
    const TCOMB_C shown = logic->tiles().COMB_COMBC(pung);
    EXPECT_EQ(shown.local, 0);
    EXPECT_EQ(logic->tiles().COMBC_COMB(shown), pung);
    EXPECT_EQ(logic->tiles().COMBCS_COMBS({shown, shown}), (std::vector{pung, pung}));

    msgComb message = Comb_Comb(pung);
    EXPECT_EQ(Comb_Comb(message), pung);
    message.fromSeat = 255;
    EXPECT_EQ(Comb_Comb(message).seat, 255);
}

TEST_F(LogicTest, FourCopiesAreInSightInMeldsAndDiscards)
{
    data().setcombs(1, {{tiles("777s"), tiles("777s"), tiles("7s"), 3, COMB_PUNG}});
    data().sethands(0, tiles("7s"));
    // Three in the pung and one in the own hand don't make four here; the discard does.
    EXPECT_FALSE(logic->hints().CheckAlready4(0x27));
    data().setouts(2, tiles("17s"));
    EXPECT_TRUE(logic->hints().CheckAlready4(0x27));
}

} // namespace
