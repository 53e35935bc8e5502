#include "ScoredTable.h"

#include <gtest/gtest.h>

namespace {

// Words for groups, in the order of the list.
std::string textOf(const std::vector<TCOMB>& combs)
{
    std::string text;
    for (const TCOMB& comb : combs) {
        text += text.empty() ? "" : " ";
        for (const MahCode mah : comb.patmahs)
            text += static_cast<char>('0' + rankOf(mah));
        text += "?mspzz"[suitOf(comb.patmahs[0])];
    }
    return text;
}

class FanClaims : public testing::Test
{
protected:
    ScoredTable table;

    void start(const char* groups)
    {
        table.win("", groups, wordsOf(groups).back(), true);
        table.fan.initvar(ScoredTable::SEAT, table.split(SEP_3N2, groups));
    }
    // As if an earlier fan had used these chows.
    void claim(const char* chows)
    {
        for (const std::string& word : wordsOf(chows)) {
            std::vector<TCOMB> chow;
            table.fan.get_chowcombs(chow, tile(word), 0);
            CMahBaseFunc::delcombs(table.fan.getunfixes(), chow);
            CMahBaseFunc::addcombs(table.fan.getfixes(), chow);
        }
    }
    std::string claimed() const { return textOf(table.fan.getfixes()); }
    std::string open() const { return textOf(table.fan.getunfixes()); }
};

TEST_F(FanClaims, ChowsAreCountedByWhatIsLeft)
{
    const struct
    {
        const char* groups;
        const char* claimed;
        int32_t fan;
        int count;
        const char* claimedAfter;
    } cases[] = {
        // The same chow twice. Pairs that were counted before a claim are counted again after it.
        {"123m 123m 456s 456s 99p", "", 108, 1, ""},
        {"123m 123m 456s 789s 99p", "123m", 108, 1, "123m 123m"},
        {"123m 123m 456s 456s 99p", "123m", 108, 3, "123m 123m"},
        // The same chow in two suits. Two runs of six go first.
        {"123m 123m 123s 123s 99p", "", 109, 2, ""},
        {"123m 456m 123s 456s 99p", "", 109, 1, ""},
        {"123m 123s 456p 789p 55m", "123m", 109, 1, "123m 123s"},
        {"123m 123m 123s 123s 99p", "123m 123m", 109, 1, "123m 123m"},
        {"123m 123m 123s 456p 99p", "123m 123m", 109, 1, "123m 123m 123s"},
        // Six in a row.
        {"123m 123m 456m 456m 99s", "", 110, 2, ""},
        {"123m 123m 456m 789s 99s", "", 110, 1, ""},
        {"123m 456m 789m 234s 55s", "456m", 110, 2, "456m 123m 789m"},
        {"123m 456m 789m 234s 55s", "123m", 110, 2, "123m 456m 789m"},
        {"123m 123m 456m 789m 99p", "456m", 110, 3, "456m 123m 123m 789m"},
        // Both ends.
        {"123m 123m 789m 789m 99s", "", 111, 2, ""},
        {"123m 789m 789m 456s 99s", "", 111, 1, ""},
        {"123m 789m 234s 456s 99s", "123m", 111, 1, "123m"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.fan) + " in " + c.groups + " after " + c.claimed);
        start(c.groups);
        claim(c.claimed);
        EXPECT_EQ(table.countNow(c.fan), c.count);
        EXPECT_EQ(claimed(), c.claimedAfter);
    }
}

TEST_F(FanClaims, AStraightIsUsedUpOnlyInThePass)
{
    start("123m 456m 789m 234s 55s");
    EXPECT_EQ(table.countNow(75, false), 1);
    EXPECT_EQ(claimed(), "");
    EXPECT_EQ(table.countNow(75), 1);
    EXPECT_EQ(claimed(), "123m 456m 789m");
    EXPECT_EQ(table.countNow(110), 0);
    EXPECT_EQ(table.countNow(111), 0);
    EXPECT_EQ(open(), "55s 234s");
}

// With a straight and a pair of chows in four, no run and no ends are left.
TEST_F(FanClaims, AStraightAndATwinUseUpTheHand)
{
    for (const int32_t fan : {110, 111}) {
        start("123m 123m 456m 789m 55s");
        EXPECT_EQ(table.countNow(75), 1);
        EXPECT_EQ(table.countNow(fan), 0);
        EXPECT_EQ(open(), "55s");
    }
}

TEST_F(FanClaims, ThreeOfAChowAreUsedUp)
{
    start("123s 123s 123s 789s 11p");
    EXPECT_EQ(table.countNow(70), 1);
    EXPECT_EQ(claimed(), "123s 123s 123s");
    EXPECT_EQ(table.countNow(70), 0);
}

TEST_F(FanClaims, AChowInThreeSuitsGivesBackWhatWasClaimed)
{
    start("234m 234s 234p 567m 88s");
    claim("567m");
    EXPECT_EQ(table.countNow(87), 1);
    EXPECT_EQ(claimed(), "234m 234s 234p");
    EXPECT_EQ(open(), "567m 88s");
}

TEST_F(FanClaims, AFanThatOnlyAsksOthersLeavesTheGroups)
{
    start("123m 789m 123s 789s 55p");
    const std::string before = open();
    EXPECT_EQ(table.countNow(76), 1);
    EXPECT_EQ(table.countNow(109), 1);
    EXPECT_EQ(open(), before);
}

// A peer may send its chow in any order. The walk over the free chows has to end all the same.
TEST_F(FanClaims, AMeldInAnotherOrderEndsTheCount)
{
    table.win("312m", "345m 345s 789p 99p", "9p", true);
    table.fan.initvar(ScoredTable::SEAT, table.split(SEP_3N2, "345m 345s 789p 99p"));
    claim("345s");
    EXPECT_EQ(table.countNow(109), 1);
    EXPECT_EQ(claimed(), "345s 345m");
}

// Three jokers are read as the pung that they have to be.
TEST_F(FanClaims, JokersStayWhatAFanMadeOfThem)
{
    table.setJoker(0x27);
    start("111z 222z 444z *** 55z");
    EXPECT_EQ(table.countNow(11, true), 1);
    EXPECT_EQ(table.fan.get_comb_cnt(COMB_SEP_JOKERS), 1);
    EXPECT_EQ(table.countNow(11, false), 1);
    EXPECT_EQ(table.fan.get_comb_cnt(COMB_SEP_JOKERS), 0);
    EXPECT_NE(open().find("111z 222z 444z 111z"), std::string::npos) << open();

    start("111z 222z 444z *** 55z");
    EXPECT_EQ(table.countNow(12, false), 1);
    EXPECT_EQ(table.fan.get_comb_cnt(COMB_SEP_PUNG), 4);
    start("111z 222z 444z *** 55z");
    EXPECT_EQ(table.countNow(23, true), 1);
    EXPECT_EQ(table.fan.get_comb_cnt(COMB_SEP_PUNG), 4);
}

} // namespace
