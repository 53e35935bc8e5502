/*
 * Runs the same questions about chows, jokers and tiles set aside through MahJudgeEx over both of
 * its base judges. The fixture creates the judge and applies the variant's rules, and judgeChow
 * then stages a discard by seat 0 and returns the answer for seat 1. One plain test covers chow1,
 * the request itself, for CSMahJudge alone. Together they check that judging, offering and
 * carrying out a chow agree about jokers.
 */
#include "CMahJudge.h"
#include "JudgeTable.h"
#include "MahJudgeEx.h"

#include <gtest/gtest.h>

// What both sides of a table of the wild-tile variant answer alike.

namespace {

template <class Base> class VariantSides : public testing::Test
{
protected:
    VariantSides()
    {
        judge.oncreate();
        // This casts the judge's data, rule and fan objects to their Ex classes without a check,
        // so the judge must really hold those classes.
        setVariantRules(judge);
    }

    // Seat 0 discards; answers what seat 1 hears.
    JudgeCode judgeChow(MahCode discard, const MahList& hand)
    {
        CMahData& data = *judge.getmd();
        data.addstate(TURN_PLAY);
        data.set_just_seat(0);
        data.set_just_played(discard);
        data.sethands(1, hand);
        return judge.judgechow(1);
    }

    MahJudgeEx<Base> judge;
};

using Sides = testing::Types<CSMahJudge, CCMahJudge>;
TYPED_TEST_SUITE(VariantSides, Sides);

TYPED_TEST(VariantSides, AJokerIsNoTileOfAChow)
{
    // The same tiles make a chow while there is no joker, so the refusals below are due to the
    // joker alone.
    EXPECT_EQ(this->judgeChow(0x25, {0x24, 0x26}), JUDGE_OK);
    this->judge.getmd()->addjoker(0x24);
    // With 0x24 as the joker, the runs that need it are closed. 0x25 can still join 0x26 and 0x27,
    // and 0x23 can join 0x21 and 0x22. A discarded joker gets its own answer.
    const struct
    {
        MahCode discard;
        MahList hand;
        JudgeCode answer;
    } cases[] = {
        {0x25, {0x24, 0x26}, JUDGE_FORBIDDEN},
        {0x25, {0x23, 0x26}, JUDGE_FORBIDDEN},
        {0x25, {0x26, 0x27}, JUDGE_OK},
        {0x26, {0x27, 0x28}, JUDGE_OK},
        {0x26, {0x25, 0x27}, JUDGE_OK},
        {0x23, {0x25, 0x26}, JUDGE_FORBIDDEN}, // nothing left to make one with
        {0x23, {0x21, 0x22}, JUDGE_OK},
        {0x24, {0x25, 0x26}, JUDGE_JOKER},
        {0x15, {0x11, 0x19}, JUDGE_NO_MELD}, // far from the joker
        {0x41, {0x42, 0x43}, JUDGE_FORBIDDEN},
    };
    for (const auto& [discard, hand, answer] : cases)
        EXPECT_EQ(this->judgeChow(discard, hand), answer) << std::hex << int(discard);
}

// Otherwise a player could choose what the table refuses.
TYPED_TEST(VariantSides, OnlyChowsWithoutJokersAreOffered)
{
    this->judge.getmd()->addjoker(0x24);
    // By rank alone this hand could take 0x25 in three ways, but two of them use 0x24. Only 5-6-7
    // may be offered.
    ASSERT_EQ(this->judgeChow(0x25, {0x23, 0x24, 0x26, 0x27}), JUDGE_OK);
    this->judge.getmd()->set_act_power(1, ACT_CHOW);
    std::vector<TCOMB> chows;
    EXPECT_TRUE(this->judge.testchow(1, chows));
    ASSERT_EQ(chows.size(), 1u);
    EXPECT_EQ(chows.front().mahs, (MahList{0x25, 0x26, 0x27}));
}

TEST(VariantTable, RefusesARequestedChowWithAJoker)
{
    MahJudgeEx<CSMahJudge> judge;
    judge.oncreate();
    setVariantRules(judge);
    CMahData& data = *judge.getmd();
    data.addjoker(0x24);
    data.sethands(1, {0x23, 0x24, 0x26, 0x27});
    data.addstate(TURN_PLAY);
    data.set_just_played(0x25);
    const auto chow = [](const MahList& mahs) { return TCOMB{mahs, mahs, {0x25}, 0, COMB_CHOW}; };
    EXPECT_EQ(judge.chow1(1, chow({0x25, 0x26, 0x27})), JUDGE_OK);
    // The hand holds both 0x24 and 0x26, so the refusal comes from the joker and not from a
    // missing tile.
    EXPECT_EQ(judge.chow1(1, chow({0x24, 0x25, 0x26})), JUDGE_NO_MELD);
    EXPECT_EQ(judge.chow1(1, chow({0x23, 0x24, 0x25})), JUDGE_NO_MELD);
}

TYPED_TEST(VariantSides, LaiZiPiTilesAreSetAside)
{
    this->judge.getmd()->setjokers({0x11});
    this->judge.getmdx()->lzps = {0x19};
    // This carries the tiles in lzps over to the rule, so it has to follow the assignment. The red
    // dragon stays set aside beside the new 0x19.
    this->judge.updatelaizipi();
    const CMahRule& rule = *this->judge.getmr();
    EXPECT_TRUE(rule.ishua(0x19) && rule.ishua(MAH_RED) && !rule.ishua(MAH_GREEN));
    EXPECT_FALSE(rule.canpung(MahList(2, 0x19), 0x19));
    EXPECT_FALSE(rule.canchow({0x17, 0x18}, 0x19));
    EXPECT_TRUE(rule.canchow({0x17, 0x16}, 0x18));
    EXPECT_FALSE(rule.canckong(MahList(3, 0x11), 0x11)) << "jokers make no melds either";
    EXPECT_TRUE(rule.canchow({0x11, 0x12}, 0x13)) << "but may count as themselves";

    this->judge.getmd()->sethands(0, {0x11, 0x19, 0x12});
    this->judge.getmd()->setdanfang(0, MahCode{0x11});
    MahList jokers;
    this->judge.getjokers(0, jokers);
    // One joker is in the hand and one is held apart, and both are reported.
    EXPECT_EQ(jokers, MahList(2, 0x11));
}

} // namespace
