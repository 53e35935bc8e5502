/*
 * Compares the hand splits that a CMahRule produces with those of a slow, direct search, list
 * against list, so that a missing, extra or misplaced split fails. PlainSplitter keeps its own
 * meld tables and gives the expected list, while splitsOf asks the rule and checks what it reports
 * on the way. The rule gets a hand with its jokers in front; the plain search gets the other tiles
 * and the jokers as a number. Fixed cases cover the other shapes, and one oversized hand must
 * yield no split at all.
 */
#include "RuleTable.h"

#include <gtest/gtest.h>

// Every split of a hand, in its order. The order decides which of two equal splits is scored.

namespace {

constexpr MahCode kJoker = 0x35;
// The first list holds the joker codes, the second the tiles that stand in for the joker's face.
// There are none of those here, so 0x53 is an ordinary tile.
const TJOKERDATA kJokers{{kJoker}, {}};
using Groups = std::vector<TCOMB>;

// Leaves out the seat: the tiles held, the tiles they count as and the kind of group are what make
// two groups equal.
bool same(const TCOMB& a, const TCOMB& b)
{
    return a.mahs == b.mahs && a.patmahs == b.patmahs && a.flag == b.flag;
}

void print(std::ostream& out, const std::vector<Groups>& splits)
{
    for (const Groups& groups : splits) {
        std::string text;
        CMahBaseFunc::combs_s(groups, text);
        out << text << "\n";
    }
}

// The splits as one would write them down: take any pair, then meld the first tile that is left
// with the melds of the table in their order, jokers in place of missing tiles.
class PlainSplitter
{
public:
    // Chows go before pungs and each table keeps its given order, because melds() walks them like
    // this and the expected list has to come out in the rule's order.
    PlainSplitter(const std::vector<MahList>& chows, const std::vector<MahList>& pungs)
        : m_melds{{COMB_SEP_CHOW, chows}, {COMB_SEP_PUNG, pungs}}
    {
    }

    // The hand must come without its jokers, which are passed as a number. Clearing m_found lets
    // one splitter serve many hands.
    std::vector<Groups> split(const MahList& hand, int jokers)
    {
        m_found.clear();
        MahList kinds;
        CMahBaseFunc::somes_ones(hand, kinds);
        // used is the number of jokers in the pair. With 0x11 0x11 0x12 and two jokers, the first
        // round can only pair 0x11, the second pairs 0x11 or 0x12 with a joker, and the pair of
        // two jokers follows after the loop.
        for (int used = 0; used <= std::min(jokers, 1); ++used)
            for (const MahCode mah : kinds) {
                MahList rest = hand;
                if (!CMahBaseFunc::delmahs(rest, MahList(2 - used, mah)))
                    continue;
                const MahList pair = {mah, used ? kJoker : mah};
                melds(rest, jokers - used, {{pair, {mah, mah}, {}, -1, COMB_SEP_PAIR}});
            }
        if (jokers >= 2) {
            const MahList pair(2, kJoker);
            melds(hand, jokers - 2, {{pair, pair, {}, -1, COMB_SEP_JOKER_PAIR}});
        }
        return m_found;
    }

private:
    // Searches depth first. Each call has its own copy of groups, so branches don't disturb each
    // other, and each step removes at least hand.front(), which ends the recursion.
    void melds(const MahList& hand, int jokers, Groups groups)
    {
        // Jokers left over must form whole groups of three: of four jokers with one in the pair,
        // the other three make one group. With one or two left the branch yields nothing, and with
        // none resize() adds nothing.
        if (hand.empty() && jokers % 3 == 0) {
            const MahList three(3, kJoker);
            groups.resize(groups.size() + jokers / 3, {three, three, {}, -1, COMB_SEP_JOKERS});
            m_found.push_back(groups);
        }
        if (hand.empty())
            return;
        for (const auto& [flag, table] : m_melds)
            for (const MahList& meld : table) {
                if (!CMahBaseFunc::is_sub_mah(meld, hand.front()))
                    continue;
                MahList rest = hand;
                MahList mahs;
                int missing = 0;
                // A joker takes the position of the tile it replaces: 0x12 and 0x14 against 0x12
                // 0x13 0x14 give 0x12 0x35 0x14, while patmahs keeps the whole chow.
                for (const MahCode mah : meld) {
                    const bool held = CMahBaseFunc::delmah(rest, mah);
                    missing += !held;
                    mahs.push_back(held ? mah : kJoker);
                }
                if (missing > jokers)
                    continue;
                Groups more = groups;
                more.push_back({mahs, meld, {}, -1, flag});
                melds(rest, jokers - missing, more);
            }
    }

    std::vector<std::pair<uint8_t, std::vector<MahList>>> m_melds;
    std::vector<Groups> m_found;
};

// The return value must say whether there are splits, and each split must carry the type asked
// for. A failure here doesn't stop the test, so the caller can still compare the list.
std::vector<Groups> splitsOf(const CMahRule& rule, int16_t type, const MahList& mahs,
                             const TJOKERDATA& data = kJokers)
{
    std::vector<TSEPHAND> hands;
    const bool found = rule.sep_hu_stands(type, mahs, data, hands);
    EXPECT_EQ(found, !hands.empty());
    std::vector<Groups> splits;
    for (const TSEPHAND& hand : hands) {
        EXPECT_EQ(hand.septype, type);
        splits.push_back(hand.combs);
    }
    return splits;
}

} // namespace

TEST(HandSplit, everySplitInOrderWhateverMeldsAreAllowed)
{
    std::vector<MahList> usualChows, jokerlessChows, pungs;
    for (const MahCode mah : RuleTable::kinds()) {
        pungs.push_back(MahList(3, mah));
        if (!startsChow(mah))
            continue;
        usualChows.push_back(chowFrom(mah));
        if (!CMahBaseFunc::is_sub_mah(usualChows.back(), kJoker))
            jokerlessChows.push_back(usualChows.back());
    }
    // The white dragon in the joker's place, and winds in a row.
    std::vector<MahList> substituteChows = jokerlessChows;
    substituteChows.insert(substituteChows.end(), {{0x33, 0x34, 0x53},
                                                   {0x34, 0x53, 0x36},
                                                   {0x53, 0x36, 0x37},
                                                   {0x41, 0x42, 0x43},
                                                   {0x42, 0x43, 0x44}});

    HandMaker maker(2);
    std::size_t found = 0;
    for (const auto* chows : {&usualChows, &jokerlessChows, &substituteChows}) {
        CMahRule rule;
        rule.addchows(*chows);
        rule.addpungs(pungs);
        PlainSplitter plain(*chows, pungs);
        for (int i = 0; i < 3000; ++i) {
            // Every hundredth hand gets four jokers, the others none to two: i = 7 gives 1, i =
            // 300 gives 4. Only the hands with four can contain a group of three jokers.
            const int jokers = i % 100 ? i % 3 : 4;
            MahList mahs = maker.hand(1 + maker.below(4), jokers);
            // A dealt 0x35 would be a joker that the number doesn't include. Without it the tiles
            // may no longer add up to a hand, and then both sides must find nothing.
            std::erase(mahs, kJoker);
            const auto expected = plain.split(mahs, jokers);
            mahs.insert(mahs.begin(), jokers, kJoker);
            const auto splits = splitsOf(rule, SEP_3N2, mahs);
            ASSERT_EQ(rule.has_hu_stands(SEP_3N2, mahs, kJokers), !expected.empty());
            // With both ends given, std::equal also compares the lengths, so a split too many or
            // too few fails like a wrong order.
            if (!std::equal(splits.begin(), splits.end(), expected.begin(), expected.end(),
                            [](const Groups& a, const Groups& b) {
                                return std::equal(a.begin(), a.end(), b.begin(), b.end(), same);
                            })) {
                print(std::cout << "found\n", splits);
                print(std::cout << "expected\n", expected);
                FAIL();
            }
            found += splits.size();
        }
    }
    // Two empty lists match as well, so this makes sure that enough hands really had splits to
    // compare.
    EXPECT_GT(found, 20000u);
}

TEST(HandSplit, otherShapes)
{
    const RuleTable table;
    const MahList sixPairs = {0x11, 0x11, 0x12, 0x12, 0x13, 0x13,
                              0x14, 0x14, 0x15, 0x15, 0x16, 0x16};
    const MahList apart = {0x11, 0x14, 0x17, 0x22, 0x25, 0x28, 0x33,
                           0x36, 0x39, 0x41, 0x42, 0x43, 0x44, 0x51};
    const MahList orphans = {0x11, 0x11, 0x19, 0x21, 0x29, 0x31, 0x39,
                             0x41, 0x42, 0x43, 0x44, 0x51, 0x52, 0x53};
    // Puts the added tiles in front, so that a joker among them leads the hand.
    const auto with = [](MahList mahs, const MahList& more) {
        mahs.insert(mahs.begin(), more.begin(), more.end());
        return mahs;
    };
    const struct
    {
        const char* name;
        int16_t type;
        MahList mahs;
        // Codes are written in decimal: 65'53|65'65 is a 0x41 and the joker 0x35 that count as two
        // 0x41. In the knitted straight the joker, 53, counts as 57, which is 0x39.
        std::vector<std::string> splits; // "tiles|tiles they count as" of each group
    } cases[] = {
        {"pairs, one with the joker",
         SEP_2N,
         with(sixPairs, {kJoker, 0x41}),
         {"17'17|17'17 65'53|65'65 18'18|18'18 19'19|19'19 20'20|20'20 21'21|21'21 22'22|22'22"}},
        {"six pairs are too few", SEP_2N, sixPairs, {}},
        {"eight pairs and a single",
         SEP_2N1,
         with(sixPairs, {0x41, 0x41, 0x42, 0x42, 0x43}),
         {"67|67 65'65|65'65 66'66|66'66 17'17|17'17 18'18|18'18 19'19|19'19 20'20|20'20 "
          "21'21|21'21 22'22|22'22"}},
        {"knitted straight, its last tile a joker",
         SEP_ZUHELONG,
         {kJoker, 0x11, 0x14, 0x17, 0x22, 0x25, 0x28, 0x33, 0x36, 0x41, 0x41, 0x41, 0x51, 0x51},
         {"17'20'23'34'37'40'51'54'53|17'20'23'34'37'40'51'54'57 81'81|81'81 65'65'65|65'65'65"}},
        {"nothing connected", SEP_BUDA, apart, {"*"}},
        {"one knitted row and honours", SEP_BUKAO, apart, {"*"}},
        {"three jokers are enough", SEP_CAISHENHUI, {kJoker, kJoker, kJoker, 0x11, 0x15}, {"*"}},
        {"two are not", SEP_CAISHENHUI, {kJoker, kJoker, 0x11, 0x15}, {}},
        {"orphans", SEP_13YAO, orphans, {"*"}},
        {"a shape that nobody knows", 99, orphans, {}},
        {"a pair of what a peer may send", SEP_3N2, {0xF0, 0xF0}, {"240'240|240'240"}},
    };
    for (const auto& test : cases) {
        std::vector<std::string> texts;
        for (const Groups& groups : splitsOf(table.rule, test.type, test.mahs)) {
            std::string text;
            for (const TCOMB& group : groups) {
                std::string mahs, patmahs;
                CMahBaseFunc::mahs_s(group.mahs, mahs);
                CMahBaseFunc::mahs_s(group.patmahs, patmahs);
                text += (text.empty() ? "" : " ") + mahs + "|" + patmahs;
            }
            // Some shapes come back as a single special group that holds the hand unchanged,
            // jokers included; the star stands for that.
            const bool whole = groups.size() == 1 && groups[0].flag == COMB_SEP_SPECIAL &&
                               groups[0].mahs == test.mahs && groups[0].patmahs == test.mahs;
            texts.push_back(whole ? "*" : text);
        }
        EXPECT_EQ(texts, test.splits) << test.name;
    }
}

// A peer can send hands that would keep a player's game busy for years.
TEST(HandSplit, handsThatNobodyCanHold)
{
    const RuleTable table;
    // With two each of nine kinds this makes 26 + 18 = 44 tiles, or 3 * 14 + 2, so the number of
    // tiles alone doesn't rule the hand out.
    MahList mahs(26, kJoker);
    for (int copies = 0; copies < 2; ++copies)
        for (const MahCode mah : {0x12, 0x14, 0x16, 0x18, 0x22, 0x24, 0x26, 0x28, 0x34})
            mahs.push_back(mah);
    int splits = 0;
    // Returning false asks the walk to stop, so a rule that did split this hand would fail the
    // check below instead of running on.
    table.rule.each_hu_stands(SEP_3N2, mahs, {{kJoker}, {}},
                              [&splits](const TSEPHAND&) { return ++splits < 100'000; });
    EXPECT_EQ(splits, 0);
}
