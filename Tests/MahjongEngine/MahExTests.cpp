/*
 * Checks the variant's own rules: which hands win, which split of a hand may be declared, and how
 * fans become points and base scores. VariantTable connects the data with CMahRuleEx and
 * CMahFanEx. A test usually lays out a hand with win() and compares the text from fans(), which
 * lists each fan of the chosen split as id and count. The play mode has to be set before
 * configure() runs, because the setup depends on it.
 */
#include "ScoredTable.h"

#include <gtest/gtest.h>

namespace {

constexpr int16_t SEAT = ScoredTable::SEAT;

// The objects of one side of a table, set up as the variant has them. The joker is the five of
// dots, the red dragon a tile that is set aside.
struct VariantTable : ScoredTable
{
    CMahRuleEx exRule;
    CMahFanEx exFan;

    explicit VariantTable(int32_t playMode = 0)
    {
        data.play_mode = playMode;
        configure();
        setJoker(0x35);
        exFan.init(&data, &exRule);
    }
    void configure()
    {
        InitMahCfg(&data, &exRule, &exFan);
        // The rule gets its melds from the lists that InitMahCfg has just filled in the data, so
        // these two calls must come after it.
        exRule.addchows(data.getgdd().chows);
        exRule.addpungs(data.getgdd().pungs);
    }
    std::string fans()
    {
        std::vector<TCOMB> combs;
        std::vector<TFANCNT> counted;
        std::string text;
        exFan.countfan(SEAT, combs, counted);
        exFan.fancnts_s(counted, text);
        return text;
    }
};

// Counts the pairs of fans that may occur together. Taking a < b counts each pair once, and it
// must be allowed in both directions.
int combinablePairs(const CMahFan& fan)
{
    std::vector<int32_t> ids = {106};
    for (int32_t id = 1003; id <= LAST_FAN; ++id)
        ids.push_back(id);
    int pairs = 0;
    for (const int32_t a : ids)
        for (const int32_t b : ids)
            pairs += a < b && fan.can_fan_fan_con(a, b) && fan.can_fan_fan_con(b, a);
    return pairs;
}

} // namespace

TEST(Variant, isSetUpTheSameHoweverOften)
{
    VariantTable table(1);
    EXPECT_EQ(combinablePairs(table.exFan), 158);
    table.data.play_mode = 2;
    // A second setup must replace the first. If lists were appended to, the counts below would
    // grow in the second round.
    for (int times = 0; times < 2; ++times) {
        table.configure();
        MahList tiles;
        table.exRule.get_all_mahs(tiles);
        // There are 34 kinds with four copies each.
        EXPECT_EQ(tiles.size(), 136u);
        EXPECT_TRUE(table.exRule.ishua(MAH_RED) && table.exRule.isjian(MAH_GREEN));
        EXPECT_EQ(table.data.getgdd().sep_types,
                  std::vector<int16_t>({SEP_3N2, SEP_ALL_258, SEP_ALL_HONOURS}));
        // Three suits with seven runs each make 21, as honours form no chows here.
        EXPECT_EQ(table.data.getgdd().chows.size(), 21u);
        EXPECT_EQ(table.data.getgdd().pungs.size(), 36u) << "two dragons are listed twice";
        EXPECT_EQ(table.data.getgdd().kongs.size(), 36u);
        EXPECT_EQ(combinablePairs(table.exFan), 145);
    }
    // Leaving mode 2 must also bring back the pairs which that mode forbids, so the count returns
    // from 145 to 158.
    table.data.play_mode = 3;
    table.configure();
    EXPECT_EQ(combinablePairs(table.exFan), 158);
    EXPECT_EQ(table.exFan.get_ft_name(1016), "清一色");
    InitMahCfg(nullptr, &table.exRule, &table.exFan);
}

TEST(Variant, aSmallWinNeedsAPairOfTwoFiveOrEight)
{
    // A star in a hand is a joker, so 8*s is an eight and a joker. Fan 1009 appears only in hands
    // where no joker stands for another tile: 2*58p has it while the joker is the five of dots
    // itself, but loses it when the joker is 0x34.
    const struct
    {
        const char* what;
        const char* melds;
        const char* groups;
        const char* won;
        const char* fans; // empty: no win
        MahCode joker = 0x35;
    } cases[] = {
        {"a pair of fives", "", "123m 456m 789s 234p 55s", "5s", "1005,1;1007,1;1009,1"},
        {"a pair of fours", "", "123m 456m 789s 234p 44s", "4s", ""},
        {"pungs with any pair", "222m 444m", "888s 333p 44s", "4s", "1017,1;1008,1;1009,1"},
        {"one suit with any pair", "", "123m 456m 789m 345m 44m", "4m", "1016,1;1009,1"},
        {"one joker in the pair", "", "123m 456m 789s 234p 8*s", "8s", "1005,1;1007,1"},
        {"two jokers are too many for a small win", "", "1*3m 4*6m 789s 234p 55s", "5s", ""},
        {"but not for a big one", "", "1*3m 4*6m 789m 234m 44m", "4m", "1016,1"},
        {"twos, fives (the joker is one) and eights in no order", "222m", "2258m 258s 2*58p", "8p",
         "1003,1;1008,1;1009,1"},
        {"a joker that is none of them", "222m", "2258m 258s 2*58p", "8p", "1003,1;1008,1", 0x34},
        {"such a joker in the pair", "", "123m 456m 789s 234p 8*s", "8s", "1005,1;1007,1", 0x41},
        {"honours in no order", "", "1122333z 44466*7z", "6z", "1004,1"},
        {"an all-honours hand with a suited meld", "123m", "1122333z 444*z", "1z", ""},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        VariantTable table;
        table.setJoker(test.joker);
        table.win(test.melds, test.groups, test.won, true);
        EXPECT_EQ(table.fans(), test.fans);
        std::vector<TSEPHAND> hands;
        EXPECT_EQ(table.exFan.sep_hu_stands(SEAT, hands), *test.fans != 0);
        std::vector<TFANCNT> tried;
        // This variant of the call also reports fans for hands that may not be declared. It shows
        // that the refusals above come from the rules on pairs and jokers, not from the shape.
        table.exFan.try_sep_hu_stands(SEAT, tried);
        EXPECT_FALSE(tried.empty()) << "every hand here has a winning shape";
    }
}

// Whoever reads the engine's groups after a win finds a split that may be declared, also when the
// last one that was tried may not.
TEST(Variant, theEngineStaysOnASplitThatMayBeDeclared)
{
    VariantTable table;
    // The joker can complete the threes and leave the fives as the pair, which is legal, or
    // complete the fives and leave a pair of threes, which is not.
    table.win("", "123m 456m 789s 55m 33*p", "1m", true);
    std::vector<TSEPHAND> all;
    // The base class lists the splits without the variant's check. The assertion makes sure that
    // the forbidden one is tried last, otherwise the test would prove nothing.
    table.exFan.CMahFan::sep_hu_stands(SEAT, all);
    ASSERT_FALSE(table.exFan.is_legal_hand(SEAT, all.back()));
    EXPECT_NE(table.fans(), "");
    std::vector<TCOMB> combs;
    table.exFan.getcombs(combs);
    EXPECT_TRUE(table.exFan.is_legal_hand(SEAT, {SEP_3N2, combs}));
}

TEST(Variant, theLastTilesOfTheWallAreJudgedAlone)
{
    VariantTable table;
    table.win("", "123m 456m 789s 234p 55s", "5s", false);
    // The tile held apart, 0x25, completes the pair of fives, but the last discard 0x41 does not.
    // The hand wins only once the sub-step makes the engine judge the former.
    table.data.setdanfang(SEAT, MahList{0x25});
    table.data.set_just_played(0x41);
    EXPECT_EQ(table.fans(), "");
    table.data.set_sub_step_id(101);
    EXPECT_EQ(table.fans(), "1005,1;1009,1");
}

TEST(Variant, pointsMultiplyAsPowers)
{
    VariantTable table;
    // The points are exponents of two. 1013 doubles three times for 8, 106 quadruples twice for
    // 16, and 1005 and 1006 together give 2.
    EXPECT_EQ(table.exFan.count_fan_point({{1005, 1}, {1006, 1}, {1013, 3}, {106, 2}}), 2 * 8 * 16);
    EXPECT_EQ(table.exFan.count_fan_point({}), 1);
    std::vector<TFANCNT> all = {{106, 1}};
    for (int32_t id = 1003; id <= LAST_FAN; ++id)
        all.push_back({id, 1});
    EXPECT_EQ(table.exFan.count_fan_point(all), (1 << 9) * 4 * 4) << "nine double, two quadruple";
    // Forty multiplications would overflow, so the result is capped.
    EXPECT_EQ(table.exFan.count_fan_point({{1014, 40}}), INT32_MAX);
    table.exFan.set_fan_flag(0);
    // Without the power flag the points are simply added, and 1005 has none. Under the flag it
    // would still count as 1.
    EXPECT_EQ(table.exFan.count_fan_point({{1005, 1}}), 0);
}

TEST(Variant, baseScoresDependOnWhoDiscarded)
{
    VariantTable table;
    // Starting from -1 shows whether getDiFen wrote anything. It does not until the kind of win is
    // known.
    const std::vector<int32_t> none(4, -1);
    std::vector<int32_t> scores = none;
    table.exFan.getDiFen(SEAT, {{1004, 1}}, scores);
    EXPECT_EQ(scores, none);
    table.data.set_hu_type(SEAT, HU_SELF_DRAWN);
    table.exFan.getDiFen(SEAT, {{1004, 1}, {1019, 1}, {1009, 1}}, scores);
    EXPECT_EQ(scores, std::vector<int32_t>(4, 40));
    table.data.set_hu_type(SEAT, HU_ON_DISCARD);
    table.data.setdiscard(SEAT, 3);
    table.exFan.getDiFen(SEAT, {{1015, 1}}, scores);
    // Every entry is filled, the winner's too, and the discarder at seat 3 carries 15 instead of
    // 10.
    EXPECT_EQ(scores, std::vector<int32_t>({10, 10, 10, 15}));
}
