/*
 * Checks when robots act and what they choose. The timing tests lay a position, let seconds pass
 * with tick, and then look at the messages or at the table's state, which shows whether it still
 * waits or which claim went through. The later tests call the robots' choosing methods directly,
 * so no clock plays a part in the answer.
 */
#include <gmock/gmock.h>

#include "HandTable.h"

using testing::AnyOf;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Thirteen tiles each, made to answer a discarded 5m: a pair for a pung, a 4 and a 6 for a chow,
// and an opened hand that wins with 456m.
const std::string MAY_PUNG = "55m 1479s 369p 1234z";
const std::string MAY_CHOW = "46m 1479s 369p 1234z";
const std::string WAITING = "[333p] 22s 345s 678s 46m";

} // namespace

TEST(Robots, AnswerWhenTheyHaveThought)
{
    // With 2 seconds to think the robot is silent for two ticks and discards on the third; with 0
    // it still needs one tick.
    for (const int seconds : {0, 2}) {
        SCOPED_TRACE(testing::Message() << seconds << " seconds");
        VariantTable table("TimeRobot='" + std::to_string(seconds) + "';MaxTimeRobot='1'", {2});
        table.play({DULL, DULL, DULL, DULL}, 2, "9m");
        table.tick(seconds);
        EXPECT_THAT(table.told<msgPlay>(), IsEmpty());
        table.tick(1);
        EXPECT_THAT(table.told<msgPlay>(table.player(0)), SizeIs(1));
    }
}

TEST(Robots, WaitForPeopleWhoCouldDoMoreThanChow)
{
    // The person sits at seat 1 and the robot at seat 2. A person who may only chow does not hold
    // up the robot's pung, but one who may win does. With no robot's claim to settle, the chow
    // keeps its time.
    struct
    {
        const char* what;
        std::string next; // a person, then a robot
        std::string robot;
        int turn; // after the robot's time
    } const cases[] = {
        {"may chow", MAY_CHOW, MAY_PUNG, TURN_PUNG},
        {"may win", WAITING, MAY_PUNG, TURN_PLAY},
        {"may chow, and no robot has a say", MAY_CHOW, DULL, TURN_PLAY},
    };
    for (const auto& c : cases) {
        VariantTable table("MaxTimeRobot='1'", {2, 3});
        table.play({DULL, c.next, c.robot, "258m 1479s 369p 123z"}, 0, "5m");
        table.discard(0, "5m");
        ASSERT_TRUE(table.power(1) & (ACT_CHOW | ACT_HU));
        table.tick(1);
        EXPECT_EQ(table.data.getstate(0), c.turn) << c.what;
    }
}

TEST(Robots, LeaveAPersonHisTimeToChow)
{
    VariantTable table("MaxTimeRobot='1';RobotAutoOutAutoPungProp='0'", {2, 3});
    table.play({DULL, MAY_CHOW, MAY_PUNG, "258m 1479s 369p 123z"}, 0, "5m");
    table.discard(0, "5m");
    // Nine ticks stay below the eleven that a late player gets in ActByTheirRates. The pung rate
    // of 0 keeps the robot with two 5m from taking the tile first.
    table.tick(9);
    ASSERT_EQ(table.power(1), ACT_CANCEL | ACT_CHOW);
    table.claim(1, COMB_CHOW, "456m");
    EXPECT_EQ(table.data.getstate(0), TURN_CHOW);
}

TEST(Robots, DontWaitForWhoHasAnswered)
{
    VariantTable table("MaxTimeRobot='1'", {2});
    table.play({DULL, MAY_PUNG, WAITING, "258m 1479s 369p 123z"}, 0, "5m");
    table.discard(0, "5m");
    ASSERT_TRUE(table.power(2) & ACT_HU);
    table.claim(1, COMB_PUNG, "555m");
    table.tick(1);
    EXPECT_NE(table.data.getstate(0), TURN_PLAY);
}

// Robots act as often as their rates say, and so does the table for people who are late.
TEST(Robots, ActByTheirRates)
{
    // A negative level sends no message and leaves the robots as they are. One tick is enough for
    // a robot to answer, while eleven use up a person's time. A win is read from the end type and
    // turned into TURN_HU, so that all outcomes compare alike.
    const auto turnAfter = [](bool robot, const std::string& hand, int level) {
        VariantTable table("MaxTimeRobot='1'",
                           robot ? std::vector<int16_t>{1} : std::vector<int16_t>{});
        if (level >= 0)
            table.request(table.player(0), msgRobotLevel{.level = static_cast<uint8_t>(level)});
        table.play({DULL, hand, DULL, DULL}, 0, "5m");
        table.discard(0, "5m");
        table.tick(robot ? 1 : 11);
        return table.data.get_end_type() == HU_ON_DISCARD ? int{TURN_HU} : table.data.getstate(0);
    };
    EXPECT_EQ(turnAfter(true, WAITING, -1), TURN_HU);
    EXPECT_EQ(turnAfter(true, MAY_PUNG, -1), TURN_PUNG);
    EXPECT_EQ(turnAfter(true, MAY_CHOW, -1), TURN_CHOW);
    EXPECT_EQ(turnAfter(true, "555m 1479s 369p 123z", -1), TURN_TAKE) << "draws for its kong";
    for (const std::string& hand : {WAITING, MAY_PUNG, MAY_CHOW}) {
        EXPECT_EQ(turnAfter(true, hand, 0), TURN_TAKE) << "a weak robot with " << hand;
        EXPECT_EQ(turnAfter(false, hand, -1), TURN_TAKE) << "a late player with " << hand;
    }

    // A table may claim for people, too, or only for who has left his hand to it.
    const struct
    {
        const char* rule;
        const std::string& hand;
        // With ClaimForLate='0' the same rate of 1000 passes over a late player's pung but still
        // claims for a seat in trust, and then after 4 ticks instead of 11.
        bool trusts;
        int turn;
    } cases[] = {
        {"PlayerAutoOutAutoChowProp='1000'", MAY_CHOW, false, TURN_CHOW},
        {"PlayerAutoOutAutoPungProp='1000'", MAY_PUNG, false, TURN_PUNG},
        {"PlayerAutoOutAutoPungProp='1000';ClaimForLate='0'", MAY_PUNG, false, TURN_TAKE},
        {"PlayerAutoOutAutoPungProp='1000';ClaimForLate='0'", MAY_PUNG, true, TURN_PUNG},
    };
    for (const auto& c : cases) {
        VariantTable table(c.rule);
        table.play({DULL, c.hand, DULL, DULL}, 0, "5m");
        table.data.settrust(1, c.trusts);
        table.discard(0, "5m");
        table.tick(c.trusts ? 4 : 11);
        EXPECT_EQ(table.data.getstate(0), c.turn) << c.rule;
    }
}

TEST(Robots, ClaimWithoutJokersAndKeepTheirPair)
{
    struct
    {
        // In the third hand the pung would use up the only pair beside three melds. A second pair,
        // a joker to make one (the 9s beside the 1s) or fewer melds leave the robot free to claim.
        // Two 5m that are jokers themselves are kept.
        const char* hand;
        const char* joker;
        bool claims;
    } const cases[] = {
        {"55m 1479s 369p 1234z", "9m", true},        {"55m 1479s 369p 1234z", "5m", false},
        {"[333p][444p][666p] 55m 14s", "9m", false}, // the only pair for a small win
        {"[333p][444p][666p] 55m 22s", "9m", true},  {"[333p][444p][666p] 55m 19s", "9s", true},
        {"[333p][444p] 55m 147s 19s", "9m", true},
    };
    for (const auto& c : cases) {
        VariantTable table;
        const std::string hand = c.hand;
        // Without a bracket rfind gives npos, and adding 1 wraps to 0: the whole hand stands and
        // the loop adds nothing. Three melds of six characters give 18, read at 0, 6 and 12.
        const std::size_t standing = hand.rfind(']') + 1;
        table.play({DULL, hand.substr(standing), DULL, DULL}, 0, "5m");
        for (std::size_t i = 0; i < standing; i += 6) {
            const MahList pung = tiles(hand.substr(i + 1, 4));
            table.data.addcomb(1, {.mahs = pung, .patmahs = pung, .seat = 0, .flag = COMB_PUNG});
        }
        table.discard(0, "5m");
        table.data.addjoker(tile(c.joker));
        // The pung is offered by hand, even when the 5m is the joker, so a refusal has to come
        // from the robot and not from the judge.
        table.data.set_act_power(1, ACT_CANCEL | ACT_PUNG);
        TCOMB comb;
        EXPECT_EQ(table.logic.robots().GetAIAutoAction(1, comb), c.claims)
            << hand << " " << c.joker;
        EXPECT_EQ(comb.mahs, c.claims ? tiles("555m") : MahList());
    }
}

// Nothing but such a tile keeps these hands from a win.
TEST(Robots, SetAsideWhatIsInTheWayOfAWin)
{
    struct
    {
        const char* hand;
        const char* drawn;
        const char* discard;
    } const cases[] = {
        {"123m 456m 789s 55s 5z 9p", "6m", "5z"}, // 红中
        {"123m 456m 789s 55s 99p", "6m", "9p"},
    };
    // The first hand holds a red dragon and one joker and must part with the dragon; the second
    // holds two jokers and gives up one.
    for (const auto& c : cases) {
        VariantTable table;
        table.play({c.hand, DULL, DULL, DULL}, 0, c.drawn);
        table.data.addjoker(tile("9p"));
        MahCode mah = 0;
        EXPECT_TRUE(table.logic.robots().GetAIAutoPlay(0, mah));
        EXPECT_EQ(mah, tile(c.discard)) << c.hand;
    }
}

TEST(Robots, DiscardWhatFitsLeast)
{
    VariantTable table;
    const auto discard = [&](const std::string& hand, const std::string& drawn) {
        table.play({hand, DULL, DULL, DULL}, 0, drawn);
        table.data.addjoker(tile("9p"));
        MahCode mah = 0;
        EXPECT_TRUE(table.logic.robots().GetAIAutoPlay(0, mah));
        return mah;
    };
    // Repeated because two answers are allowed: the lone 3z and 6z fit nothing, and fifty rounds
    // give a rare wrong choice a chance to show.
    for (int i = 0; i < 50; ++i) {
        EXPECT_THAT(discard("123m 456m 789s 55s 3z 9p", "6z"), AnyOf(tile("3z"), tile("6z")));
        EXPECT_EQ(discard("9999p", "9p"), tile("9p")) << "a joker when there is nothing else";
    }

    // What is barred stays, unless everything is.
    table.data.sethands(0, tiles("1m"));
    table.data.setdanfang(0, tile("2m"));
    table.data.set_play_lmts(0, tiles("1m"));
    for (int i = 0; i < 20; ++i) {
        MahCode mah = 0;
        EXPECT_TRUE(table.logic.robots().GetNormalAutoPlay(0, mah));
        EXPECT_EQ(mah, tile("2m"));
    }
}
