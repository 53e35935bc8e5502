/*
 * Counts the fans from 1001 to LAST_FAN for hands whose joker is 0x35. A table of hands covers
 * each of them, with rule settings and the course of play written into CMahDataEx after the hand
 * is laid out. The other tests show that what one fan makes of the jokers changes what the next
 * one finds, and that some fans can be counted for a seat other than the winner, from its own
 * melds and tiles.
 */
#include "ScoredTable.h"

#include <gtest/gtest.h>

namespace {

constexpr int16_t SEAT = ScoredTable::SEAT;
constexpr bool DRAWN = true;
constexpr bool DISCARD = false;

struct Win
{
    const char* what;
    const char* melds;
    const char* groups;
    const char* won;
    bool drawn;
    const char* fans; // all of 1001 to 1021
    // Sets rule switches as well as the course of play. With kou_kou_fan at 1 four open melds
    // count 1008:4, where the same melds in an earlier row count it once.
    void (*also)(CMahDataEx& data) = nullptr;
};

// The joker is the five of dots.
const Win WINS[] = {
    {"2, 5 and 8 only", "222m 555s", "888p 222s 55m", "5m", DISCARD, "1003 1005 1008 1009 1017"},
    {"honours only", "222z 3333z", "444z 777z 6*z", "6z", DRAWN,
     "1001 1004 1005 1007 1008 1013 1017"},
    {"honours beside a chow", "123m", "222z 444z 777z 66z", "2z", DISCARD, "1005 1008 1009"},
    {"one suit with jokers among themselves", "", "234m 567m 999m *** 44m", "4m", DISCARD,
     "1005 1009 1016"},
    {"one suit with a pair of jokers", "111s 234s", "567s 888s **", "*", DRAWN,
     "1001 1005 1007 1008 1009 1016"},
    {"one suit, a draw after the banker's concealed kong", "(2222s)", "345s 678s 1*1s 99s", "9s",
     DRAWN, "1005 1006 1007 1016 1019",
     [](CMahDataEx& data) {
         data.setbanker(SEAT);
         data.setstates({TURN_TAKE, TURN_CKONG});
     }},
    {"all from others", "123m 567s 888p 333+3z", "4*m", "4m", DISCARD, "1005 1008 1013 1015"},
    {"all from others, to a pair of jokers", "123m 567s 888p 333+3z", "**", "*", DISCARD,
     "1005 1008 1009 1013 1015"},
    {"the pair drawn, every open meld counts", "123m 567s 888p 333+3z", "4*m", "4m", DRAWN,
     "1001 1005 1007 1008:4 1013", [](CMahDataEx& data) { data.kou_kou_fan = 1; }},
    {"jokers discarded while one waited", "123m 567s", "888p 333z 4*m", "4m", DRAWN,
     "1001 1002:2 1005 1007 1008",
     [](CMahDataEx& data) {
         data.set_played_jokers(SEAT, {0x35, 0x35});
     }},
    {"red dragons, laizi-pi tiles and a joker set aside", "", "123m 456s 789p 234p 66s", "6s",
     DISCARD, "1005 1009 1010:2 1012:3 1014",
     [](CMahDataEx& data) {
         // Of the nine tiles set aside, 4p, 4p and 3p match lzps and give 1012:3, the 5p is the
         // joker and gives 1014, and 1010:2 comes from a pair of dragons.
         data.lzps = {0x34, 0x33};
         data.setflowers(SEAT, tiles("55667z443p5p"));
     }},
    {"the other dragons", "", "123m 456s 789p 234p 66s", "6s", DISCARD,
     "1005 1009 1011:2 1014 1021",
     [](CMahDataEx& data) {
         // With the same tiles set aside, these switches decide what counts: 1010 and 1012 go,
         // 1011:2 and 1021 come, and 1014 for the joker stays.
         data.hong_zhong_gang = data.qi_pi = 0;
         data.fa_cai_gang = data.bai_ban_gang = 1;
         data.lzps = {0x34, 0x33};
         data.setflowers(SEAT, tiles("55667z443p5p"));
     }},
    {"one of the last four draws", "", "123m 456s 789p 234p 66s", "6s", DRAWN,
     "1005 1007 1009 1018",
     [](CMahDataEx& data) {
         // At 56 draws 1018 counts and takes the place of 1019, although a kong came just before;
         // at 55, two rows on, only 1019 counts. A win on a discard at 56 gets neither.
         data.set_drawn_cnt(56);
         data.set_hu_type(SEAT, HU_SELF_DRAWN);
         data.setstates({TURN_TAKE, TURN_MKONG});
     }},
    {"one of the last four, discarded", "", "123m 456s 789p 234p 66s", "6s", DISCARD, "1005 1009",
     [](CMahDataEx& data) {
         data.set_drawn_cnt(56);
         data.set_hu_type(SEAT, HU_ON_DISCARD);
     }},
    {"the draw before them, after a tile was set aside", "", "123m 456s 789p 234p 66s", "6s", DRAWN,
     "1005 1007 1009 1019",
     [](CMahDataEx& data) {
         data.set_drawn_cnt(55);
         data.set_hu_type(SEAT, HU_SELF_DRAWN);
         data.setstates({TURN_TAKE, TURN_REPLACE});
     }},
    {"a kong robbed", "", "123m 456s 789p 234p 66s", "6s", DISCARD, "1005 1009 1020",
     [](CMahDataEx& data) {
         // 0x26 is the 6s that the hand wins with. Here the kong as the last action leads to 1020;
         // the next row gets there by the type of win instead.
         data.setstates({TURN_TKONG});
         data.set_just_kong(0x26);
     }},
    {"the same after the win was entered", "", "123m 456s 789p 234p 66s", "6s", DISCARD,
     "1005 1009 1020", [](CMahDataEx& data) { data.set_hu_type(SEAT, HU_ROBBED_KONG); }},
};

TEST(FanVariant, EveryFanOfAHandIsCounted)
{
    FanCounts seen;
    for (const Win& win : WINS) {
        SCOPED_TRACE(win.what);
        ScoredTable table;
        table.setJoker(0x35);
        table.win(win.melds, win.groups, win.won, win.drawn);
        if (win.also)
            win.also(table.data);
        const FanCounts expected = fansOf(win.fans);
        const FanCounts counted = table.countAll(table.split(SEP_3N2, win.groups), 1001, LAST_FAN);
        EXPECT_EQ(onlyIn(expected, counted), "") << "missing";
        EXPECT_EQ(onlyIn(counted, expected), "") << "too many";
        seen.insert(counted.begin(), counted.end());
    }
    EXPECT_EQ(seen.size(), 21u);
}

// Three jokers beside melds of others' tiles count for that only until they are read as a pung.
TEST(FanVariant, PungsAreTriedBeforeAllFromOthers)
{
    ScoredTable table;
    table.setJoker(0x35);
    table.win("111m 222s 333p", "*** 99p", "9p", DISCARD);
    const TSEPHAND hand = table.split(SEP_3N2, "*** 99p");
    EXPECT_EQ(table.count(hand, 1015), 1);
    EXPECT_EQ(table.count(hand, 1017), 1);
    // count() starts from the split hand each time, while countNow() goes on from what the last
    // fan left, here jokers that 1017 has already read as a pung.
    EXPECT_EQ(table.countNow(1015), 0);
    EXPECT_EQ(table.count(hand, 1015), 1);
}

// The end panel lists the fans of a robbed seat, whose hand no engine has split.
TEST(FanVariant, SomeFansReadASeatThatIsNotScored)
{
    const struct
    {
        const char* melds;
        const char* hand;
        const char* fans;
    } seats[] = {
        {"222m 555s", "88p222s55m5p", "1003 1008"},     {"123m 555s", "88p222s55m5p", "1008"},
        {"222m 555s", "88p222s45m5p", "1008"},          {"222z 333p", "444z777z5p", "1008"},
        {"222z 3333z", "444z777z5p", "1004 1008 1013"}, {"234s 3333z", "444z777z5p", "1008 1013"},
        {"222z 3333z", "444z77z12m", "1008 1013"},
    };
    for (const auto& robbed : seats) {
        SCOPED_TRACE(std::string(robbed.melds) + " " + robbed.hand);
        ScoredTable table;
        table.setJoker(0x35);
        table.win("", "123m 456s 789p 234p 66s", "6s", DISCARD);
        // The fan object is set up for the winner, while the tiles to be judged belong to
        // DISCARDER; a fan that read the split groups would answer for the wrong hand.
        table.fan.initvar(SEAT, table.split(SEP_3N2, "123m 456s 789p 234p 66s"));
        table.data.setcombs(DISCARDER, meldsOf(robbed.melds));
        table.data.sethands(DISCARDER, tiles(robbed.hand));
        FanCounts counted;
        // No row expects 1010, 1011, 1014, 1018 or 106, so these have to come out as zero, and a
        // zero is not entered in counted.
        for (const int32_t fan : {1003, 1004, 1008, 1010, 1011, 1013, 1014, 1018, 106})
            if (const int16_t times = count_fan(fan, table.fan, DISCARDER, true))
                counted[fan] = times;
        const FanCounts expected = fansOf(robbed.fans);
        EXPECT_EQ(onlyIn(expected, counted), "") << "missing";
        EXPECT_EQ(onlyIn(counted, expected), "") << "too many";
    }
}

} // namespace
