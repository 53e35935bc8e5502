/*
 * Exercises the rule object alone: how tiles are classed, which melds the registered groups offer
 * for a hand, and what the automatic player throws or claims. The first two tests fill a bare rule
 * themselves, the others start from a RuleTable that already knows the usual chows, pungs and
 * kongs. Offered melds are turned into text so that a whole list is compared at once. The
 * automatic discard draws from lrand48, so its tests seed that sequence first.
 */
#include "RuleTable.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

// "mahs,takemahs,seat,flag" of each meld.
std::string textOf(const std::vector<TCOMB>& melds)
{
    std::string text;
    for (const TCOMB& meld : melds) {
        std::string mahs, taken;
        CMahBaseFunc::mahs_s(meld.mahs, mahs);
        CMahBaseFunc::mahs_s(meld.takemahs, taken);
        // Codes appear in decimal, joined by apostrophes: 0x11 is 17, so the chow from 0x11 reads
        // 17'18'19. A list without tiles leaves its field empty, as in a concealed kong.
        text += (text.empty() ? "" : " ") + mahs + "," + taken + "," + std::to_string(meld.seat) +
                "," + std::to_string(meld.flag);
        // Every meld that is printed must also have its own tiles as its pattern, so a text
        // comparison can fail here although the text is right.
        EXPECT_EQ(meld.patmahs, meld.mahs);
    }
    return text;
}

} // namespace

TEST(TileClasses, aDragonCanBeAFlower)
{
    CMahRule rule;
    // Stops before the dragons, which are added one by one below because the red one goes to
    // another suit.
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_WINDS; ++suit)
        EXPECT_TRUE(rule.add_by_suit(suit));
    rule.add(SUIT_FLOWERS, MAH_RED, 4);
    rule.add(SUIT_DRAGONS, MAH_GREEN, 4);
    rule.add(SUIT_DRAGONS, MAH_WHITE, 4);

    EXPECT_TRUE(rule.ishua(MAH_RED));
    EXPECT_EQ(rule.getsuit(MAH_RED), SUIT_FLOWERS);
    EXPECT_FALSE(rule.isjian(MAH_RED) || rule.iszi(MAH_RED));
    EXPECT_TRUE(rule.ismah(MAH_RED) && rule.iszi(MAH_GREEN) && rule.isxu(0x25));
    EXPECT_EQ(rule.suitfirst(SUIT_DRAGONS), MAH_GREEN);
    EXPECT_EQ(rule.suitlast(SUIT_WINDS), MAH_NORTH);
    EXPECT_TRUE(rule.isfirst(MAH_GREEN) && rule.islast(0x19) && !rule.islast(0x18));
    EXPECT_EQ(rule.get_hua_num(), 4);
    MahList all, found;
    rule.get_all_mahs(all);
    // 27 suited kinds, 4 winds and 3 dragons make 34 kinds, four of each. The red dragon still
    // counts, but it comes last, with the flowers.
    EXPECT_EQ(all.size(), 136u);
    EXPECT_EQ(all.back(), MAH_RED);
    // The red dragon is passed over as a flower, and the result comes in tile order, not in the
    // order asked.
    EXPECT_TRUE(rule.findzis({MAH_WHITE, 0x11, MAH_RED, MAH_EAST}, found));
    EXPECT_EQ(found, MahList({MAH_EAST, MAH_WHITE}));
    EXPECT_FALSE(rule.findxus({MAH_WHITE}, found));

    // Taking out more copies than there are fails as a whole: the four stay in play.
    EXPECT_FALSE(rule.del(0x11, 5));
    EXPECT_TRUE(rule.iswan(0x11));
    EXPECT_TRUE(rule.del(0x11, 4));
    EXPECT_FALSE(rule.ismah(0x11));
    EXPECT_TRUE(rule.isyao(0x11)) << "ranks don't depend on what is in play";
    EXPECT_FALSE(rule.add(SUIT_OUTSIDE, 0x71, 1) || rule.add_by_suit(0) || rule.del(0x11, 1));

    // First the joker, then the tile played in its place. That tile is worth the joker's own face,
    // 0x35, but keeps its own value when there is no joker.
    const TJOKERDATA data{{0x35}, {0x11}};
    EXPECT_EQ(rule.mahval(0x35, data), MAH_AS_JOKER);
    EXPECT_EQ(rule.mahval(0x11, data), 0x35);
    EXPECT_EQ(rule.mahval(0x11, {{}, {0x11}}), 0x11);
    EXPECT_TRUE(rule.check(0x6D) && rule.check(0x76) && !rule.check(0x45) && !rule.check(0x10));
}

TEST(Melds, countTheSameInAnyOrder)
{
    CMahRule rule;
    const MahList hand = {0x11, 0x12};
    std::vector<TCOMB> melds;
    rule.addchow({0x11, 0x12, 0x13});
    // The same chow in another order adds nothing: one meld is offered below, and one delchow, in
    // a third order, is enough to remove it.
    rule.addchow({0x13, 0x12, 0x11});
    EXPECT_FALSE(rule.addchow({}));
    rule.testchow(hand, 0x13, 2, melds);
    EXPECT_EQ(textOf(melds), "17'18'19,19,2,1");
    EXPECT_TRUE(rule.delchow({0x12, 0x11, 0x13}));
    EXPECT_FALSE(rule.testchow(hand, 0x13, 2, melds));
    EXPECT_TRUE(melds.empty());
}

TEST(Claims, onlyWithWhatTheHandHolds)
{
    const RuleTable table;
    const CMahRule& rule = table.rule;
    // Pairs the quick question with the method that lists the melds, since both must agree. An
    // empty text means a refused claim.
    const struct
    {
        bool (CMahRule::*can)(const MahList&, MahCode) const;
        bool (CMahRule::*test)(const MahList&, MahCode, int16_t, std::vector<TCOMB>&) const;
        MahList hand;
        MahCode claimed;
        std::string melds;
    } cases[] = {
        {&CMahRule::canchow,
         &CMahRule::testchow,
         {0x11, 0x12, 0x14, 0x15},
         0x13,
         "17'18'19,19,3,1 18'19'20,19,3,1 19'20'21,19,3,1"},
        {&CMahRule::canchow, &CMahRule::testchow, {0x12, 0x21}, 0x19, ""},
        {&CMahRule::canchow, &CMahRule::testchow, {0x41, 0x42}, 0x43, ""},
        {&CMahRule::canpung, &CMahRule::testpung, {0x11, 0x12, 0x11}, 0x11, "17'17'17,17,3,2"},
        {&CMahRule::canpung, &CMahRule::testpung, {0x11, 0x12}, 0x11, ""},
        {&CMahRule::canmkong, &CMahRule::testmkong, {0x11, 0x11, 0x11}, 0x11, "17'17'17'17,17,3,3"},
        {&CMahRule::canmkong, &CMahRule::testmkong, {0x11, 0x11}, 0x11, ""},
    };
    for (const auto& test : cases) {
        // Starts with a meld in the list, so a method that doesn't clear it fails even where
        // nothing is offered.
        std::vector<TCOMB> melds(1);
        EXPECT_EQ((rule.*test.test)(test.hand, test.claimed, 3, melds), !test.melds.empty());
        EXPECT_EQ((rule.*test.can)(test.hand, test.claimed), !test.melds.empty());
        EXPECT_EQ(textOf(melds), test.melds);
    }

    EXPECT_TRUE(rule.canckong({0x11, 0x11, 0x11}, 0x11));
    EXPECT_FALSE(rule.canckong({0x11, 0x11, 0x11}, 0x12));
    std::vector<TCOMB> melds = {{{0x41}, {0x41}, {}, 0, COMB_PUNG}};
    EXPECT_TRUE(rule.testckong({0x22, 0x11, 0x22, 0x22, 0x22}, 1, melds));
    EXPECT_EQ(textOf(melds), "65,,0,2 34'34'34'34,,1,4") << "adds to what is there";

    // This pung has no pattern of its own, yet the kong made from it needs one. The kong replaces
    // what was in the list, takes over the pung's three tiles as taken and keeps seat 2.
    const std::vector<TCOMB> lying = {{{0x22, 0x22, 0x22}, {}, {0x22}, 2, COMB_PUNG}};
    EXPECT_TRUE(rule.testtkong(lying, {0x11, 0x22}, melds));
    EXPECT_EQ(textOf(melds), "34'34'34'34,34'34'34,2,5");
    EXPECT_TRUE(rule.cantkong(lying, {0x22}));
    EXPECT_FALSE(rule.cantkong(lying, {0x11}) || rule.cantkong({}, {0x22}));
}

TEST(Robot, keepsItsMelds)
{
    const RuleTable table;
    const CMahRule& rule = table.rule;
    srand48(7);
    const struct
    {
        MahList hand;
        MahList discards; // one of them
    } cases[] = {
        {{0x11, 0x12, 0x13, 0x19}, {0x19}},
        {{0x11, 0x11, 0x11, 0x12, 0x13, 0x41, 0x51}, {0x41, 0x51, 0x12, 0x13}},
        {{0x11, 0x12, 0x21, 0x22, 0x31}, {0x31}},
        {{0x11, 0x11, 0x41, 0x41, 0x53}, {0x53}},
        {{0x11, 0x12, 0x13}, {}},
        {{}, {}},
    };
    // The choice is random, hence the repetitions. In the second hand the pung uses up every 0x11,
    // so 0x12 and 0x13 have no chow left and may go too.
    for (const auto& test : cases)
        for (int i = 0; i < 20; ++i) {
            MahCode discard = 0;
            ASSERT_EQ(rule.get_ai_auto_play(test.hand, discard), !test.discards.empty());
            ASSERT_TRUE(test.discards.empty() || CMahBaseFunc::is_sub_mah(test.discards, discard))
                << int(discard);
        }

    std::vector<TCOMB> melds;
    // 0x12 and 0x13 would fit 0x14, but they already belong to a finished chow. With 0x19 in place
    // of 0x11 they are free.
    EXPECT_FALSE(rule.get_ai_auto_chow({0x11, 0x12, 0x13}, 0x14, 1, melds));
    EXPECT_TRUE(rule.get_ai_auto_chow({0x12, 0x13, 0x19}, 0x14, 1, melds));
    EXPECT_EQ(textOf(melds), "18'19'20,20,1,1");
    EXPECT_TRUE(rule.get_ai_auto_pung({0x12, 0x12, 0x31, 0x32, 0x33}, 0x12, 1, melds));
    EXPECT_FALSE(rule.get_ai_auto_pung({0x12, 0x12, 0x12}, 0x12, 1, melds));
    EXPECT_FALSE(rule.get_ai_auto_pung({}, 0x12, 1, melds));
}

// Seeded games have to go on in the same way everywhere: one draw, from the loose tiles as they
// stand in the hand.
TEST(Robot, drawsOnceForADiscard)
{
    RuleTable table;
    table.rule.addpung({0x11, 0x11, 0x53});
    const struct
    {
        // The draw is an index into loose, so its order matters: the chow uses the first 0x11 and
        // leaves 0x41, the later 0x11 and 0x51.
        MahList hand, loose;
    } cases[] = {
        {{0x11, 0x41, 0x12, 0x13, 0x11, 0x51}, {0x41, 0x11, 0x51}},
        // It begins the second pung of 0x11 but not the first: then no later one counts.
        {{0x11, 0x53, 0x29}, {0x11, 0x53, 0x29}},
    };
    for (const auto& [hand, loose] : cases)
        for (long seed = 0; seed < 20; ++seed) {
            srand48(seed);
            const MahCode expected = loose[lrand48() % loose.size()];
            // The number after the draw is kept, and meeting it again at the end shows that
            // exactly one was used.
            const long next = lrand48();
            srand48(seed);
            MahCode discard = 0;
            table.rule.get_ai_auto_play(hand, discard);
            EXPECT_EQ(discard, expected);
            EXPECT_EQ(lrand48(), next);
        }
}
