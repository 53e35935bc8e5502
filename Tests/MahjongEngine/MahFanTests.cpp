/*
 * Tests the general fan engine with made-up fans, whose counts come from a function that each test
 * supplies. win() lays out a hand, add() registers a fan with its rule and points, and fans() lets
 * the engine try the splits, keeps the groups of the best one in m_combs and returns its fans as
 * text. Other tests put groups into the engine directly and ask how it finds and counts them. Fans
 * combine only where a test allows it, so the order of add() calls matters.
 */
#include "ScoredTable.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>

namespace {

constexpr int16_t SEAT = ScoredTable::SEAT;

// A fan that no pool knows. It is there as often as the test says.
class TestFan : public _IsFanType
{
public:
    TestFan(int32_t id, std::function<int(CMahFan&)> count) : m_id(id), m_count(std::move(count)) {}
    int32_t getid() const override { return m_id; }
    // The count function gets the engine from getmf() and can therefore look at the split being
    // tried. The counter shows whether the engine asked this fan at all.
    int16_t operator()(int16_t, bool) override
    {
        ++tried;
        return static_cast<int16_t>(m_count(*getmf()));
    }
    int tried = 0;

private:
    int32_t m_id;
    std::function<int(CMahFan&)> m_count;
};

// The engine gives its fans back when it ends, so they outlive it.
struct TestFans
{
    std::vector<std::unique_ptr<TestFan>> fans;
};

// Bases are destroyed in reverse order. TestFans must stay in front of ScoredTable, or the engine
// would hand back fans that are already gone.
class FanEngine : public testing::Test, private TestFans, protected ScoredTable
{
protected:
    static constexpr int32_t A = 2001, B = 2002, C = 2003;

    FanEngine() { data.add_sep_type(SEP_3N2); }

    TestFan& add(int32_t id, int32_t point, std::function<int(CMahFan&)> count)
    {
        // Each fan has its own allocation, so the pointer given to the engine and the returned
        // reference stay valid when the vector grows.
        TestFans::fans.push_back(std::make_unique<TestFan>(id, std::move(count)));
        fan.add_fan_func(id, TestFans::fans.back().get());
        fan.addfan(id, "fan " + std::to_string(id), point);
        return *TestFans::fans.back();
    }
    TestFan& add(int32_t id, int32_t point, int count)
    {
        return add(id, point, [count](CMahFan&) { return count; });
    }
    // The fans of the best split.
    std::string fans()
    {
        std::vector<TFANCNT> counted;
        std::string text;
        m_combs.clear();
        fan.countfan(SEAT, m_combs, counted);
        fan.fancnts_s(counted, text);
        return text;
    }
    // testfan works on the split the engine currently holds, so fans() has to run first.
    int32_t total()
    {
        std::vector<TFANCNT> counted;
        int32_t points = 0;
        fan.testfan(counted, points);
        return points;
    }

    std::vector<TCOMB> m_combs;
};

} // namespace

TEST_F(FanEngine, pointsAddUpOrMultiply)
{
    win("", "123m 456m 789m 234p 55p", "5p", true);
    add(A, 3, 1);
    add(B, 2, 2);
    fan.add_fan_fan_con(A, B, 1);
    EXPECT_EQ(fans(), "2001,1;2002,2");
    // Added up, 3 points once and 2 points twice give 3 + 4 = 7.
    EXPECT_EQ(total(), 7);
    EXPECT_EQ(fan.count_fan_point({{A, 1}, {B, 2}}), 7);
    fan.set_fan_flag(1);
    // Multiplied, a fan's points double for each repetition: 3 * (2 * 2) = 12. With C, worth 2 and
    // there three times, another 2 * 2 * 2 makes 96. The list form multiplies by the count
    // instead, so 3 * 2 * 3 = 18.
    EXPECT_EQ(total(), 12);
    EXPECT_EQ(fan.count_fan_point({{A, 1}, {B, 3}}), 18) << "a list multiplies by the count";
    add(C, 2, 3);
    fan.add_fan_fan_con(A, C, 1);
    fan.add_fan_fan_con(B, C, 1);
    EXPECT_EQ(total(), 96) << "a repeated fan doubles";
    // Points this large overflow as soon as they are doubled, so the total must stop at the limit.
    add(2004, 1 << 30, 9);
    fan.set_fan_fan_flag(1);
    EXPECT_EQ(total(), INT32_MAX);

    std::string text;
    fan.fancnts_fanstr({{A, 1}, {2999, 2}}, text);
    // Each entry is name, points and count. An unknown id keeps its count but has an empty name
    // and 0 points.
    EXPECT_EQ(text, "fan 2001,3,1;,0,2");
    EXPECT_TRUE(fan.reach_min_fan(SEAT));
    EXPECT_EQ(fan.isfan(SEAT, 1), 0);
}

TEST_F(FanEngine, aFanWithoutPointsDoesNotMakeAHandWorthWinning)
{
    win("", "123m 456m 789m 234p 55p", "5p", true);
    add(A, 0, 1);
    // The fan is listed, but the total of 0 does not reach the minimum. Having a fan and being
    // worth a win are separate questions.
    EXPECT_EQ(fans(), "2001,1");
    EXPECT_FALSE(fan.reach_min_fan(SEAT));
    add(B, 1, -1);
    fan.add_fan_fan_con(A, B, 1);
    EXPECT_EQ(fans(), "2001,1") << "below 0 is absent, too";
    EXPECT_FALSE(fan.reach_min_fan(SEAT));
}

TEST_F(FanEngine, aFanWithoutARuleIsNamed)
{
    win("", "123m 456m 789m 234p 55p", "5p", true);
    testing::internal::CaptureStderr();
    // Adding the fan succeeds all the same. The missing rule is only reported on stderr, and the
    // fan then counts as absent.
    EXPECT_TRUE(fan.addfan(LAST_FAN + 1, "forgotten", 8));
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("forgotten"));
    EXPECT_EQ(fans(), "");
    EXPECT_EQ(count_fan(LAST_FAN + 1, fan, SEAT, true), 0);
}

TEST_F(FanEngine, theFanTriedFirstWinsAConflict)
{
    win("", "123m 456m 789m 234p 55p", "5p", true);
    add(A, 1, 1);
    TestFan& b = add(B, 100, 1);
    add(C, 1, 1);
    // A is tried first and B may not join it, so B's 100 points do not help. Order decides here,
    // not value.
    EXPECT_EQ(fans(), "2001,1");
    EXPECT_EQ(b.tried, 0) << "a fan that may not join claims no groups either";
    fan.add_fan_fan_con(A, C, 1);
    EXPECT_EQ(fans(), "2001,1;2003,1");
    // Permission in one direction is enough to let B in. C is then shut out, because nothing
    // allows it beside B.
    fan.add_fan_fan_con(B, A, 1);
    EXPECT_EQ(fans(), "2001,1;2002,1");
    fan.add_fan_fan_con(A, B, 0);
    EXPECT_EQ(fans(), "2001,1;2003,1");
    // Everything but the listed pairs, for the fan that is counted first.
    fan.set_fan_fan_flag(A, 1);
    fan.add_fan_fan_rep(C, A, 1);
    EXPECT_EQ(fans(), "2001,1;2002,1");
    // Added again it is tried again, and keeps its points.
    fan.addfan(A, "", 50);
    EXPECT_EQ(fan.get_ft_point(A), 1);
    fan.add_fan_fan_con(A, B, 1);
    EXPECT_EQ(fans(), "2001,1;2002,1;2001,1");
}

TEST_F(FanEngine, theBestSplitCountsAndOfEqualOnesTheLast)
{
    win("", "111m 222m 333m 444p 55p", "5p", true);
    const auto pungs = [](CMahFan& engine) { return engine.get_comb_cnt(COMB_SEP_PUNG); };
    const auto flagOfFirstMeld = [this] { return m_combs.at(1).flag; };
    int chow = 0, pung = 0;
    // The two counts are captured by reference, so the assignments below change what the fan
    // answers. The threshold is 1 because 444p is a pung in both splits, while the characters are
    // either three pungs or three times 1-2-3.
    add(A, 1, [&](CMahFan& engine) { return pungs(engine) > 1 ? pung : chow; });
    chow = 5, pung = 5;
    EXPECT_EQ(fans(), "2001,5");
    EXPECT_EQ(flagOfFirstMeld(), COMB_SEP_PUNG);
    chow = 5, pung = 4;
    EXPECT_EQ(fans(), "2001,5");
    EXPECT_EQ(flagOfFirstMeld(), COMB_SEP_CHOW);
    EXPECT_EQ(m_combs.at(1).seat, SEAT);
    // The chow split won, but the pung split was tried last and is still loaded. A caller that
    // needs the winning groups must use the returned list.
    EXPECT_EQ(pungs(fan), 4) << "the engine stays on the last split";
    chow = 0, pung = 0;
    EXPECT_EQ(fans(), "");
    EXPECT_FALSE(m_combs.empty()) << "a hand that wins has groups, also without a fan";

    win("", "111m 222m 333m 444p 5p7p", "5p", true);
    std::vector<TFANCNT> counted = {{A, 1}};
    fan.countfan(SEAT, m_combs, counted);
    EXPECT_EQ(counted.size(), 1u) << "nothing is written for a hand that does not win";
    EXPECT_FALSE(fan.reach_min_fan(SEAT));
}

TEST_F(FanEngine, showsTheGroupsToTheFans)
{
    setJoker(0x39);
    win("123m", "123m 123m *** **", "1m", false);
    fan.initvar(SEAT, split(SEP_3N2, "123m 123m *** **"));
    // The declared chow and the two in the hand count together, whereas COMB_SEP_CHOW below covers
    // only the two in the hand.
    EXPECT_EQ(fan.get_chow_cnt(0x11), 3);
    EXPECT_EQ(fan.get_chow_cnt(0x18), 0);
    EXPECT_EQ(fan.get_jokcmb_cnt() + fan.get_jokdbl_cnt(), 2);
    EXPECT_EQ(fan.countcombs(), 5);
    EXPECT_EQ(fan.get_comb_cnt(COMB_SEP_CHOW), 2);
    EXPECT_TRUE(fan.testfixs({}));
    EXPECT_FALSE(fan.testfixs({{0x11, 0x12, 0x13}}));

    // A fan takes the first chow for itself.
    fan.getfixes().push_back(fan.getunfixes().front());
    fan.getunfixes().erase(fan.getunfixes().begin());
    EXPECT_EQ(fan.get_chow_cnt(0x11), 3);
    EXPECT_TRUE(fan.testfixs({{0x11, 0x12, 0x13}}));
    std::vector<TCOMB> found;
    fan.get_chowcombs(found, 0x11, 2);
    fan.get_chowcombs(found, 0x11, -1);
    EXPECT_TRUE(found.empty());
    fan.get_chowcombs(found, 0x11, 1);
    EXPECT_EQ(found.size(), 1u);

    // Jokers stand in for a group that is not there, once each.
    const MahList chow = {0x11, 0x12, 0x13}, pung = {0x41, 0x41, 0x41};
    // The chow is there, and the three jokers serve as the pung of east winds.
    EXPECT_TRUE(fan.testunfixs({chow, pung}, found));
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[1].patmahs, pung);
    EXPECT_TRUE(fan.testcombs({chow, chow, chow}, found));
    EXPECT_EQ(found.size(), 2u) << "the claimed one is found, but not listed";
    // There is only one joker pung for three wanted ones. A failed search also empties the list
    // left by the previous call.
    EXPECT_FALSE(fan.testunfixs({pung, pung, pung}, found));
    EXPECT_TRUE(found.empty());

    // Groups are listed once, in the order of their texts: 100 before 17.
    const auto group = [](const MahList& mahs) {
        return TCOMB{mahs, mahs, {}, 0, COMB_SEP_SPECIAL};
    };
    fan.setunfixes(
        {group({17, 18, 19}), group({17, 17, 17}), group({17, 17}), group({100}), group({17, 17})});
    fan.setfixes({});
    // The groups were replaced directly, so the counters have to be rebuilt before get_dbl_cnt can
    // find both pairs of 17.
    fan.flesh_comb_cnt();
    std::vector<MahList> groups;
    fan.get_comb_groups(groups);
    EXPECT_EQ(groups, std::vector<MahList>({{100}, {17, 17}, {17, 17, 17}, {17, 18, 19}}));
    EXPECT_EQ(fan.get_dbl_cnt(17), 2);
}
