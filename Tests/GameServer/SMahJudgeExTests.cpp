/*
 * Checks the variant's judge: which jokers and laizi-pi follow from the opened tile, and when a
 * chow, a win or a kong is allowed. The first test drives a bare CSMahJudgeEx without a table. The
 * others that need a position lay it with play(), then read a seat's powers or change the data and
 * ask the judge again.
 */
#include <gmock/gmock.h>

#include "FanTypes.h"
#include "HandTable.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// In a suit the joker follows the opened tile and the laizi-pi are that tile and the one before,
// round the corner if need be: 9s gives 1s and 98s. Among honours, dragons set aside are passed
// over, so 4z with 567 gives the joker 1z, and an opened 5z that is set aside itself leaves only
// the 4z as laizi-pi.
struct Opened
{
    const char* tile;
    const char* setAside; // dragons
    const char* joker;
    const char* lzps;
};

class OpenedTile : public testing::TestWithParam<Opened>
{
};

} // namespace

TEST_P(OpenedTile, NamesTheJokerAndTheLaiZiPi)
{
    CSMahJudgeEx judge;
    judge.oncreate();
    CMahDataEx& data = *judge.getmdx();
    const std::string flags = GetParam().setAside;
    data.hong_zhong_gang = flags.find('5') != flags.npos;
    data.fa_cai_gang = flags.find('6') != flags.npos;
    data.bai_ban_gang = flags.find('7') != flags.npos;
    InitMahCfg(&data, judge.getmrx(), judge.getmfx());
    // Both rounds use one judge, so the second also shows that initjokers drops the laizi-pi of
    // the first.
    for (const bool qiPi : {true, false}) {
        SCOPED_TRACE(qiPi ? "with laizi-pi" : "without laizi-pi");
        data.qi_pi = qiPi;
        data.setopens(std::vector<TWALLMAH>{{0, tile(GetParam().tile)}});
        judge.initjokers();
        const MahList lzps = qiPi ? tiles(GetParam().lzps) : MahList();
        EXPECT_EQ(data.getgdd().jokerdata.jokers, tiles(GetParam().joker));
        EXPECT_EQ(data.lzps, lzps);

        // They are laid aside like flowers, and nobody makes melds of them.
        EXPECT_EQ(judge.getmr()->get_hua_num(), 4 * static_cast<int>(flags.size() + lzps.size()));
        // The set keeps its 34 kinds of four tiles, even where three dragons and two laizi-pi make
        // 4 * (3 + 2) = 20 of them flowers.
        MahList all;
        judge.getmr()->get_all_mahs(all);
        EXPECT_EQ(all.size(), 136);
        for (const MahCode mah : lzps) {
            EXPECT_FALSE(judge.getmr()->canpung(MahList(3, mah), mah));
            EXPECT_FALSE(judge.getmr()->canmkong(MahList(3, mah), mah));
            EXPECT_FALSE(judge.getmr()->canchow(tiles("123456789m 123456789s 123456789p"), mah));
        }
    }
}

INSTANTIATE_TEST_SUITE_P(
    Of, OpenedTile,
    testing::Values(Opened{"9s", "5", "1s", "98s"}, Opened{"1m", "5", "2m", "19m"},
                    Opened{"4p", "56", "5p", "43p"}, Opened{"2z", "", "3z", "21z"},
                    Opened{"1z", "7", "2z", "16z"}, Opened{"1z", "567", "2z", "14z"},
                    Opened{"4z", "5", "6z", "43z"}, Opened{"4z", "567", "1z", "43z"},
                    Opened{"5z", "", "6z", "54z"}, Opened{"5z", "567", "1z", "4z"},
                    Opened{"6z", "6", "7z", "5z"}, Opened{"6z", "", "7z", "6z"},
                    Opened{"7z", "7", "1z", "6z"}, Opened{"7z", "567", "1z", "4z"}),
    [](const auto& info) {
        return std::string("T") + info.param.tile + "X" + info.param.setAside;
    });

TEST(VariantJudge, ChowsTakeNoJokers)
{
    const auto mayChow = [](const std::string& hand, const std::string& discard) {
        VariantTable table;
        table.play({DULL, hand + " 1119m 11z", DULL, DULL}, 0, discard);
        table.data.addjoker(tile("4p"));
        table.discard(0, discard);
        return (table.power(1) & ACT_CHOW) != 0;
    };
    // 1244p passes because 1 and 2 make the chow and the jokers stay out of it. 45p fails although
    // 456 would fit, as the 4 is a joker.
    EXPECT_TRUE(mayChow("12p 99s 777s", "3p"));
    EXPECT_FALSE(mayChow("24p 99s 777s", "3p")) << "the 4 is the joker";
    EXPECT_TRUE(mayChow("1244p 9s 777s", "3p"));
    EXPECT_FALSE(mayChow("45p 99s 777s", "6p"));
    EXPECT_TRUE(mayChow("78p 99s 777s", "6p"));
}

TEST(VariantJudge, WinsNeedAnExposedMeldAndNothingSetAside)
{
    struct
    {
        const char* hand;
        const char* drawn;
        bool wins;
    } const cases[] = {
        {"[333p] 22m 345m 678m 34s", "5s", true},
        {"333p 22m 345m 678m 34s", "5s", false},   // concealed
        {"[333p] 33m 345m 678m 34s", "5s", false}, // no pair of 2, 5 or 8
        {"[333p] 111m 777s 444s 5z", "5z", false}, // red dragons are set aside
        {"[333p] 111m 777s 444s 7z", "7z", true},
    };
    // The last two hands differ only in the pair: with four pungs it need not be a 2, 5 or 8, so
    // 7z will do, but 5z is set aside.
    for (const auto& [hand, drawn, wins] : cases) {
        VariantTable table;
        table.play({DULL, hand, DULL, DULL}, 1, drawn);
        EXPECT_EQ((table.power(1) & ACT_HU) != 0, wins) << hand;
    }

    // A concealed kong does not open the hand.
    VariantTable table;
    table.play({DULL, "[333p] 22m 345m 678m 34s", DULL, DULL}, 1, "5s");
    std::vector<TCOMB> combs;
    table.data.getcombs(1, combs);
    // With the pung this hand wins in the first case above, so the refusal can only come from the
    // concealed kong.
    combs.front() = {.mahs = tiles("3333p"), .patmahs = tiles("3333p"), .flag = COMB_CKONG};
    table.data.setcombs(1, combs);
    EXPECT_EQ(table.judge.judgehu(1), JUDGE_FORBIDDEN);
}

// A small win has to cost everybody the minimum.
TEST(VariantJudge, EveryPayerMustReachTheMinimum)
{
    VariantTable table;
    // Seats 0 and 2 have a meld on the table and seat 3 becomes the banker, so each of them owes 8
    // * 2 = 16.
    table.play({"[111s] 47m 258s 369p 12z", "[333p] 22m 345m 678m 34s", "[777s] 47m 258s 369p 12z",
                "147m 258s 369p 1234z"},
               1, "5s");
    table.data.setbanker(3);
    // Worth 8: drawn, opened, without a joker. All others pay twice that, the banker for his deal.
    const auto judge = [&](int32_t least) {
        table.data.set_min_fan(least);
        return table.judge.judgehu(1);
    };
    EXPECT_EQ(judge(8), JUDGE_OK);
    EXPECT_EQ(judge(16), JUDGE_OK);
    EXPECT_EQ(judge(17), JUDGE_MIN_FAN);
    // The red dragon raises what seat 3 owes, but seats 0 and 2 stay at 16, short of 17. Once its
    // meld is cleared, seat 0 owes only 8, short of 16.
    table.data.setflowers(3, tiles("5z"));
    EXPECT_EQ(judge(17), JUDGE_MIN_FAN) << "only one of them pays more";
    table.data.clearcombs(0);
    EXPECT_EQ(judge(16), JUDGE_MIN_FAN) << "one of them pays less";

    // A big win is worth it in any case.
    table.play({DULL, "[333p] 111m 777s 444s 9m", DULL, DULL}, 1, "9m");
    EXPECT_EQ(judge(10000), JUDGE_OK);
}

TEST(VariantJudge, WhoeverPassesOnAWinWaitsForHisNextTile)
{
    VariantTable table;
    // Seat 0 keeps a pair of 5s so that it can claim the second one, which holds that discard open
    // while seat 3, having passed on the first, is judged. The tile from take3 then lifts the bar.
    table.play({"55s 147m 28s 369p 124z", DULL, DULL, "[333p] 22m 345m 678m 34s"}, 0, "5s");
    table.discard(0, "5s");
    ASSERT_TRUE(table.power(3) & ACT_HU);
    table.pass(3);
    table.data.setdanfang(1, tile("5s"));
    table.discard(1, "5s");
    ASSERT_TRUE(table.power(0) & ACT_PUNG);
    EXPECT_EQ(table.judge.judgehu(3), JUDGE_LIMITED);
    table.judge.take3(3, tile("9m"));
    EXPECT_FALSE(table.data.is_hu_lmt(3, tile("5s")));
}

TEST(VariantJudge, NoKongTakesTheLastTilesAway)
{
    for (const int16_t left : {15, 14}) {
        VariantTable table;
        table.play({"555m 258s 369p 1234z", "999m 258s 369p 1234z", DULL, DULL}, 0, "5m");
        // The wall is cut after play, so the judge is asked afresh: 15 tiles left allow the kong
        // of 5m, 14 do not.
        table.data.setwalls(MahList(left, tile("1p")));
        EXPECT_EQ(table.judge.judgeckong(0) == JUDGE_OK, left == 15) << left << " tiles left";
    }
}

TEST(VariantJudge, FansOfARobbedKongCountInTheirOrder)
{
    const auto points = [](const std::vector<int32_t>& ids) {
        std::vector<TFANCNT> fans;
        for (const int32_t id : ids)
            fans.push_back({id, 1});
        return CSMahJudgeEx::getFanPoint(fans);
    };
    constexpr int32_t oneSuit = _IsSDFanTypeQingYiSe::ID;
    constexpr int32_t noJoker = _IsSDFanTypeYingHu::ID;
    // The no-joker fan doubles what stands before it: 10 becomes 20, and 10 + 10 becomes 40. At
    // the front it finds nothing to double, and 10 is left.
    EXPECT_EQ(points({oneSuit, noJoker}), 20);
    EXPECT_EQ(points({noJoker, oneSuit}), 10);
    EXPECT_EQ(points({oneSuit, _IsSDFanTypeFengYiSe::ID, noJoker}), 40);
}
