/*
 * Checks the yes or no answers of the rule's win tests. Random hands are turned into counts per
 * tile code, and the rule's answer for melds, with and without a pair, must equal that of
 * splitsWithJokers, which puts real tiles in place of the jokers and leaves the rest to splits.
 * Both searches change the counts while they run and restore them before they return, so the same
 * counts then go to the rule. Fixed tables cover the special shapes, the counting of odd tile
 * codes and the order of a hand.
 */
#include "RuleTable.h"

#include <gtest/gtest.h>

// The win tests against a search that knows nothing but the melds: every joker is tried as every
// tile, and the lowest tile has to go into some meld.

namespace {

// Without joker codes 0x35 is counted as a plain tile; the tests that use this pass the number of
// jokers separately.
const TJOKERDATA kNoJokers;

std::vector<MahList> usualMelds()
{
    std::vector<MahList> melds;
    for (const MahCode mah : RuleTable::kinds()) {
        melds.push_back(MahList(3, mah));
        if (startsChow(mah))
            melds.push_back(chowFrom(mah));
    }
    return melds;
}

// Any three of the four winds, which makes four chows, and the three dragons. The lowest tile has
// to stand first in each, since splits() finds a meld by its front.
std::vector<MahList> meldsWithHonourChows()
{
    std::vector<MahList> melds = usualMelds();
    melds.insert(melds.end(), {{0x41, 0x42, 0x43},
                               {0x41, 0x42, 0x44},
                               {0x41, 0x43, 0x44},
                               {0x42, 0x43, 0x44},
                               {0x51, 0x52, 0x53}});
    return melds;
}

// Tells whether the counted tiles divide into melds, plus exactly one pair if pair is set. No
// tiles at all divide into no melds, so the empty hand succeeds only when no pair is still owed.
bool splits(MahCounts& counts, const std::vector<MahList>& melds, bool pair)
{
    const auto lowest = std::find_if(counts.begin(), counts.end(), [](int n) { return n > 0; });
    if (lowest == counts.end())
        return !pair;
    const auto mah = static_cast<MahCode>(lowest - counts.begin());
    // Takes the group out, searches the rest and puts the group back, on success too, because the
    // callers go on using the same counts.
    const auto without = [&](const MahList& group, bool pairLeft) {
        for (const MahCode tile : group)
            --counts[tile];
        // A count taken below zero wraps round to a high value: a pung out of two tiles runs 2, 1,
        // 0, 255. Anything from 128 up therefore means that a tile was missing.
        const bool enough = std::all_of(group.begin(), group.end(),
                                        [&](MahCode tile) { return counts[tile] < 128; });
        const bool found = enough && splits(counts, melds, pairLeft);
        for (const MahCode tile : group)
            ++counts[tile];
        return found;
    };
    if (pair && without({mah, mah}, false))
        return true;
    // All lower tiles are used up, so the lowest one left can only be the first tile of its meld.
    return std::any_of(melds.begin(), melds.end(), [&](const MahList& meld) {
        return meld.front() == mah && without(meld, pair);
    });
}

// Puts each joker in as a real tile and then asks splits(). Nothing limits the copies, so a joker
// may become a fifth tile of a kind.
bool splitsWithJokers(MahCounts& counts, int jokers, const std::vector<MahList>& melds, bool pair,
                      std::size_t from = 0)
{
    if (jokers == 0)
        return splits(counts, melds, pair);
    for (std::size_t i = from; i < RuleTable::kinds().size(); ++i) {
        ++counts[RuleTable::kinds()[i]];
        // Passing i on, not 0, keeps the chosen tiles in rising order. Two jokers are tried as
        // 0x11 and 0x12, but not again as 0x12 and 0x11.
        const bool found = splitsWithJokers(counts, jokers - 1, melds, pair, i);
        --counts[RuleTable::kinds()[i]];
        if (found)
            return true;
    }
    return false;
}

MahCounts countsOf(const CMahRule& rule, const MahList& mahs)
{
    MahCounts counts;
    uint8_t jokers;
    rule.format_each_count(mahs, kNoJokers, counts, jokers);
    return counts;
}

} // namespace

TEST(WinTest, agreesWithTryingEveryTileForEveryJoker)
{
    const RuleTable table;
    const auto usual = usualMelds();
    const auto withHonours = meldsWithHonourChows();
    // Each further joker multiplies the search by the number of kinds, so the hands get fewer as
    // the jokers get more.
    const int hands[] = {6000, 3000, 600, 40}; // by number of jokers
    int wins = 0;
    HandMaker maker(1);
    for (int jokers = 0; jokers < 4; ++jokers)
        for (int i = 0; i < hands[jokers]; ++i) {
            const MahList mahs = maker.hand(1 + maker.below(4), jokers);
            MahCounts counts = countsOf(table.rule, mahs);
            std::string text;
            CMahBaseFunc::mahs_s(mahs, text);
            SCOPED_TRACE(text + " and " + std::to_string(jokers) + " jokers");

            // The usual melds go with HuTest_3n2 and HuTest_3n, those with honour chows with the
            // two Ex tests.
            const bool won = splitsWithJokers(counts, jokers, usual, true);
            wins += won;
            ASSERT_EQ(table.rule.HuTest_3n2(counts, jokers), won);
            ASSERT_EQ(table.rule.HuTest_3n2Ex(counts, jokers),
                      splitsWithJokers(counts, jokers, withHonours, true));

            // A joker more makes it a hand without a pair, as it is asked when any tile would do.
            if (jokers > 2)
                continue;
            // Five tiles and one joker, for example, have to make two melds. Hands with three
            // jokers are skipped above, as they would need a search with four.
            ASSERT_EQ(table.rule.HuTest_3n(counts, jokers + 1),
                      splitsWithJokers(counts, jokers + 1, usual, false));
            ASSERT_EQ(table.rule.HuTest_3nEx(counts, jokers + 1),
                      splitsWithJokers(counts, jokers + 1, withHonours, false));
        }
    // Of the 9640 hands more than 3000 must win, or the comparison would mostly see hands that
    // both sides turn down.
    EXPECT_GT(wins, 3000);
}

TEST(WinTest, shapes)
{
    const RuleTable table;
    using Test = std::function<bool(const CMahRule&, const MahCounts&)>;
    // Binds the number of jokers for tests that take one. The others fit Test as they are, because
    // std::function calls a member function pointer on its first argument.
    const auto jokers = [](auto test, int count) {
        return Test([=](const CMahRule& rule, const MahCounts& counts) {
            return (rule.*test)(counts, count);
        });
    };
    const MahList pairs = {0x11, 0x11, 0x12, 0x12, 0x13, 0x13, 0x14, 0x14, 0x15, 0x15, 0x16, 0x16};
    // Twelve kinds, with 0x53 left out. Adding 0x53 and a second 0x11 completes the shape; with
    // only the second 0x11, a joker has to be the 0x53.
    const MahList orphans = {0x11, 0x19, 0x21, 0x29, 0x31, 0x39,
                             0x41, 0x42, 0x43, 0x44, 0x51, 0x52};
    // All seven honours and four suit tiles, so three more make 14. In the knitted case the ranks
    // leave rest 1, 2 and 0 when divided by three, one rest for each suit; 0x26 beside 0x22 breaks
    // that.
    const MahList stars = {0x41, 0x42, 0x43, 0x44, 0x51, 0x52, 0x53, 0x11, 0x14, 0x17, 0x22};
    // Each rank from 1 to 9 once, spread over three suits. The stars with 0x25, 0x33 and 0x36
    // reach only ranks 1 to 7, so they fail the test for all ranks.
    const MahList ranks = {0x11, 0x14, 0x17, 0x22, 0x25, 0x28, 0x33, 0x36, 0x39};
    const auto with = [](MahList mahs, const MahList& more) {
        mahs.insert(mahs.end(), more.begin(), more.end());
        return mahs;
    };
    const struct
    {
        const char* name;
        MahList mahs;
        Test test;
        bool wins;
    } cases[] = {
        {"one tile is no hand", {0x11}, jokers(&CMahRule::HuTest_3n2, 0), false},
        {"a pair is one", {0x11, 0x11}, jokers(&CMahRule::HuTest_3n2, 0), true},
        {"three tiles are none", {0x11, 0x11, 0x11}, jokers(&CMahRule::HuTest_3n2, 0), false},
        {"four jokers are none", {}, jokers(&CMahRule::HuTest_3n2, 4), false},
        {"five jokers are one", {}, jokers(&CMahRule::HuTest_3n2, 5), true},
        {"seven pairs", with(pairs, {0x17, 0x17}), jokers(&CMahRule::HuTest_2n, 0), true},
        {"a joker completes a pair", with(pairs, {0x17}), jokers(&CMahRule::HuTest_2n, 1), true},
        {"four of a kind are two pairs", MahList(4, 0x11), jokers(&CMahRule::HuTest_2n, 0), true},
        {"two singles, one joker", with(pairs, {0x17, 0x18}), jokers(&CMahRule::HuTest_2n, 1),
         false},
        {"orphans", with(orphans, {0x53, 0x11}), jokers(&CMahRule::HuTest_13Yao, 0), true},
        {"orphans, one a joker", with(orphans, {0x11}), jokers(&CMahRule::HuTest_13Yao, 1), true},
        {"orphans, two pairs", with(orphans, {0x11, 0x19}), jokers(&CMahRule::HuTest_13Yao, 0),
         false},
        {"two apart", {0x11, 0x13}, &CMahRule::HuTest_BuDa, false},
        {"three apart", {0x11, 0x14}, &CMahRule::HuTest_BuDa, true},
        {"an honour twice", {0x41, 0x41}, &CMahRule::HuTest_BuDa, false},
        {"honours don't matter", {0x41, 0x41}, &CMahRule::HuTest_BuDa_Part, true},
        {"knitted stars", with(stars, {0x25, 0x33, 0x36}), &CMahRule::HuTest_7Xing_BuKao, true},
        {"other rests in a suit", with(stars, {0x26, 0x33, 0x39}), &CMahRule::HuTest_7Xing_BuKao,
         false},
        {"a rank in two suits", with(stars, {0x25, 0x31, 0x36}), &CMahRule::HuTest_7Xing_BuKao,
         false},
        {"stars apart", with(stars, {0x26, 0x31}), &CMahRule::HuTest_7Xing_BuKao_Part, true},
        {"a star missing", ranks, &CMahRule::HuTest_7Xing_BuKao_Part, false},
        {"all ranks and five honours", with(ranks, {0x41, 0x42, 0x43, 0x44, 0x51}),
         &CMahRule::HuTest_BuDa_ALL, true},
        {"a rank missing", with(stars, {0x25, 0x33, 0x36}), &CMahRule::HuTest_BuDa_ALL, false},
    };
    for (const auto& test : cases)
        EXPECT_EQ(test.test(table.rule, countsOf(table.rule, test.mahs)), test.wins) << test.name;
}

// Tiles that come in messages can have any code; the tables have room for the real ones.
TEST(WinTest, countsOnlyTilesInPlay)
{
    // 0x51 moves from the ordinary tiles to the flowers, which is what sets it aside for the last
    // check.
    RuleTable table;
    table.rule.add(SUIT_FLOWERS, 0xF0, 1);
    table.rule.del(0x51, 4);
    table.rule.add(SUIT_FLOWERS, 0x51, 4);
    MahCounts counts;
    uint8_t jokers;
    const TJOKERDATA data{{0x35}, {0x53}};
    table.rule.format_each_count({0x11, 0x35, 0x53, 0x72, 0xF0, 0x51, 0x52}, data, counts, jokers);
    EXPECT_EQ(jokers, 1);
    EXPECT_EQ(counts[0x35], 1) << "a substitute counts as the joker's face";
    EXPECT_EQ(counts[0x72], 0);
    EXPECT_EQ(counts[0x51], 1);
    // The three are 0x11, the 0x53 counted as 0x35, and 0x52. The joker is counted apart, and
    // 0x72, 0xF0 and 0x51 don't add to the sum.
    EXPECT_EQ(table.rule.GetCardCount(counts), 3) << "a dragon that is set aside is no tile to win";
}

// In the second case 0x53 stands for 0x15 and so lands between 0x14 and 0x16. Without a joker code
// it goes to the front. In the last case 0x41 leads, though 0x11 is the lower code.
TEST(HandOrder, jokersFirstAndSubstitutesInTheJokersPlace)
{
    const struct
    {
        MahList mahs;
        TJOKERDATA data;
        MahList ordered;
    } cases[] = {
        {{0x22, 0x35, 0x11, 0x35}, {{0x35}, {}}, {0x35, 0x35, 0x11, 0x22}},
        {{0x53, 0x22, 0x16, 0x11, 0x14, 0x53},
         {{0x15}, {0x53}},
         {0x11, 0x14, 0x53, 0x53, 0x16, 0x22}},
        {{0x53, 0x11}, {{}, {0x53}}, {0x53, 0x11}},
        {{0x41, 0x12, 0x41, 0x11}, {{0x41, 0x11}, {}}, {0x41, 0x41, 0x11, 0x12}},
    };
    // Copies each case, because ordermahs() reorders the list it is given and the table is const.
    for (auto [mahs, data, ordered] : cases) {
        CMahRule::ordermahs(mahs, data);
        EXPECT_EQ(mahs, ordered);
    }
}
