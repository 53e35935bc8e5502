/*
 * Checks the helpers for separated text and for lists of tiles against small worked examples. The
 * text tests go both ways, splitting and joining, and the meld test at the end writes and reads
 * the same melds. Tile lists count their copies, and a removal that can't be completed has to
 * leave the list as it was.
 */
#include "MahBaseFunc.h"
#include "TileText.h"

#include <gtest/gtest.h>

namespace {

using Texts = std::vector<std::string>;

TEST(BaseFunc, SplitsTextAtEverySeparator)
{
    const struct
    {
        const char* text;
        const char* sep;
        Texts pieces;
    } cases[] = {
        {"", ",", {}},
        {"a", ",", {"a"}},
        {"a,b", ",", {"a", "b"}},
        {",a,,b,", ",", {"", "a", "", "b", ""}},
        {"a###b#", "###", {"a", "b#"}}, // a tail that only begins the separator stays text
        {"#", "###", {"#"}},
        {"1||2", "||", {"1", "2"}},
    };
    for (const auto& test : cases) {
        // The old entry shows that stovs replaces the contents instead of adding to them.
        Texts pieces = {"old"};
        CBaseFunc::stovs(test.text, test.sep, pieces);
        EXPECT_EQ(pieces, test.pieces) << test.text;
        std::string joined;
        // Joining gives the text back because empty pieces are kept: ",a,,b," has five.
        CBaseFunc::vstos(pieces, test.sep, joined);
        EXPECT_EQ(joined, test.text);
    }
}

TEST(BaseFunc, NumbersAreCutToTheirWidth)
{
    std::vector<uint8_t> bytes;
    // What isn't a number becomes 0, as does an empty piece. For eight bits 300 becomes 300 - 256
    // = 44, and -1 becomes 255.
    CBaseFunc::stovn("17,x,,300,-1", ",", bytes);
    EXPECT_EQ(bytes, (std::vector<uint8_t>{17, 0, 0, 44, 255}));
    std::string text;
    CBaseFunc::vntos(std::vector<int16_t>{-5, 0, 7}, " ", text);
    EXPECT_EQ(text, "-5 0 7");
}

TEST(BaseFunc, ReplacedTextIsNotSearchedAgain)
{
    std::string text = "aXaXa";
    EXPECT_EQ(CBaseFunc::replace(text, "a", "aa"), "aaXaaXaa");
    EXPECT_EQ(text, "aaXaaXaa");
}

TEST(MahBaseFunc, RemovalIsAllOrNothing)
{
    MahList hand = {0x11, 0x12, 0x11, 0x13};
    // The hand has a single 0x12 but two are asked for, so not even the 0x11 may go.
    EXPECT_FALSE(CMahBaseFunc::delmahs(hand, {0x11, 0x12, 0x12}));
    EXPECT_EQ(hand, (MahList{0x11, 0x12, 0x11, 0x13}));
    // The first 0x11 goes and the rest keep their order; removing the later one would leave 0x11,
    // 0x12.
    EXPECT_TRUE(CMahBaseFunc::delmahs(hand, {0x13, 0x11}));
    EXPECT_EQ(hand, (MahList{0x12, 0x11}));
}

TEST(MahBaseFunc, ForcedRemovalTakesTheLastTileInstead)
{
    MahList hidden(4, MAH_HIDDEN);
    // Hidden tiles match neither code, so one is taken from the end for each.
    EXPECT_TRUE(CMahBaseFunc::del_mahs_forc(hidden, {0x15, 0x16}));
    EXPECT_EQ(hidden, MahList(2, MAH_HIDDEN));
    EXPECT_FALSE(CMahBaseFunc::del_mahs_forc(hidden, {0x15, 0x16, 0x17}));
    EXPECT_EQ(hidden.size(), 2u);
}

TEST(MahBaseFunc, TileListsAreMultisets)
{
    const MahList a = {0x13, 0x11, 0x11, 0x12};
    const MahList b = {0x11, 0x12, 0x14};
    MahList out;
    CMahBaseFunc::somes_ones(a, out);
    EXPECT_EQ(out, (MahList{0x11, 0x12, 0x13}));
    CMahBaseFunc::intermahs(a, b, out);
    EXPECT_EQ(out, (MahList{0x11, 0x12}));
    // One 0x11 and the 0x12 are taken off, which leaves the second 0x11.
    CMahBaseFunc::subtrmahs(a, b, out);
    EXPECT_EQ(out, (MahList{0x13, 0x11}));
    // The union follows a and adds only what b has beyond it, 0x14.
    CMahBaseFunc::unionmahs(a, b, out);
    EXPECT_EQ(out, (MahList{0x13, 0x11, 0x11, 0x12, 0x14}));
    CMahBaseFunc::findmahs(a, {0x11}, out);
    EXPECT_EQ(out, (MahList{0x11, 0x11}));
    EXPECT_TRUE(CMahBaseFunc::is_sub_mahs(a, {0x11, 0x11}));
    EXPECT_FALSE(CMahBaseFunc::is_sub_mahs(a, {0x12, 0x12}));
    EXPECT_FALSE(CMahBaseFunc::is_sub_mahs(a, {}));
    EXPECT_TRUE(CMahBaseFunc::mahsequalex(a, {0x11, 0x12, 0x13, 0x11}));
    EXPECT_FALSE(CMahBaseFunc::mahsequalex(a, {0x11, 0x12, 0x13, 0x13}));
}

TEST(MahBaseFunc, MeldsReadBackAsWritten)
{
    TCOMB chow;
    chow.flag = COMB_CHOW;
    chow.seat = 3;
    chow.mahs = chow.patmahs = {0x13, 0x14, 0x15};
    chow.takemahs = {0x14};
    TCOMB kong;
    kong.flag = COMB_CKONG;
    kong.mahs = kong.patmahs = MahList(4, 0x35);
    std::string text;
    CMahBaseFunc::combs_s({chow, kong}, text);
    // Codes are written in decimal, so 0x13 is 19. The fields are tiles, taken tiles, seat and
    // flag; the kong has no taken tiles and keeps the default seat, -1.
    EXPECT_EQ(text, "19'20'21.20.3.1,53'53'53'53..-1.4");
    std::vector<TCOMB> read;
    CMahBaseFunc::s_combs(text, read);
    EXPECT_EQ(read, (std::vector<TCOMB>{chow, kong}));
}

} // namespace
