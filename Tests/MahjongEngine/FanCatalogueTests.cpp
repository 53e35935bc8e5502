/*
 * Checks how fans are counted, each for itself and regardless of the others. Every test lays a
 * hand out with ScoredTable::win, splits it into the groups it names and compares the counts. A
 * large table of hands covers most of the catalogue, and smaller tests cover what depends on the
 * way of winning, the wait, the discarded jokers or the order of the tiles. The order of calls
 * matters: a joker is set before the hand is laid out, and changes to the data come after it.
 */
#include "ScoredTable.h"

#include <gtest/gtest.h>

namespace {

constexpr bool DRAWN = true;
constexpr bool DISCARD = false;

// One hand and what it must count. In the rows, brackets hold a concealed kong, a plus adds the
// fourth tile to a pung, and an asterisk is a joker. Among the fans, 112:4 means that fan 112
// counts four times, and a number alone means once.
struct Win
{
    const char* what;
    const char* melds;
    // The concealed part with the winning tile already in it: in the first row 222z 333z 444z 55m
    // are eleven tiles, and with the meld 111z they make fourteen.
    const char* groups;
    const char* won;
    bool drawn;
    const char* fans; // every fan of the catalogue that is in the hand, each for itself
    int16_t type = SEP_3N2;
    const char* joker = "";
    // Runs after the hand is laid out and before it is split, so it replaces whatever win() left
    // in the data.
    void (*also)(ScoredTable& table) = nullptr;
};

const Win WINS[] = {
    // Winds and dragons
    {"four winds", "111z", "222z 333z 444z 55m", "5m", DISCARD,
     "1 20 23 31 38 48 80 84 89 100 101 105 112:4 115 118 121:4 141 142 143 145"},
    {"three winds and a pair of the fourth", "555z", "111z 222z 333z 44z", "4z", DRAWN,
     "9 11 20 23 38 48 80 84 89 96 99 100 101 105 112:4 115 116 118 121:4 141 142 145 146 147 156"},
    {"three dragons, one as a kong", "5555z", "666z 777z 123m 99p", "3m", DRAWN,
     "2 20 24 25 26 27 30 38 48 89 95 96 99 105 112:3 113 116 118 121:3 122 141 154"},
    {"two dragons and a pair of the third", "123m", "456m 555z 666z 77z", "7z", DISCARD,
     "10 20 31 38 48 89 95 99 105 110 112:2 115 118 121:2 131"},
    {"three winds and a pair, a wind discarded", "111z", "333z 444z 22z 123m", "4z", DISCARD,
     "9 20 31 38 48 84 89 96 100 105 112:3 118 121:3 122 141 146 148"},
    {"two winds, three fives of one suit", "222z", "333z 567m 123s 55m", "5m", DISCARD,
     "20 26 38 48 89 101 112:2 115 118 121:2 159"},
    {"the own wind, west, as another seat deals", "", "333z 123m 456s 678p 99s", "6s", DISCARD,
     "20 29 30 38 48 89 101 102 112 118 121", SEP_3N2, "",
     [](ScoredTable& table) { table.data.setbanker(3); }},
    {"all five classes, a concealed kong, a flower replaced", "(1111z)", "777z 234m 567s 99p", "9p",
     DRAWN, "20 22 24 25:2 29 30 40 48 89 92 97 99 100 105 106 112:2 115 116 118 121:2 170",
     SEP_3N2, "",
     [](ScoredTable& table) {
         table.data.setflowers(ScoredTable::SEAT, {0x61});
         // The action just before the win picks the fan for the draw: this row ends in
         // TURN_REPLACE and expects 40, while the rows that end in TURN_CKONG expect 39.
         table.data.setstates({TURN_TAKE, TURN_REPLACE});
     }},

    // Kongs
    {"four kongs, a draw after the last", "(3333p) (5555s) 7777m 999+9s", "11z", "1z", DRAWN,
     "5 20 23 24:4 25:6 30 33 38 39 48 66 89 94 105 106:2 112 113 115 116 118 121:4", SEP_3N2, "",
     [](ScoredTable& table) {
         // Fan 24 counts each kong once, but fan 25 counts a concealed one twice: two concealed
         // and two open kongs give 24:4 and, for 25, 2 + 2 + 1 + 1 = 6.
         table.data.setstates({TURN_TAKE, TURN_CKONG});
     }},
    {"three kongs, the nines among them, and a pung of ones", "9999m 2222s 3333p", "111m 55s", "5s",
     DRAWN, "20 23 24:3 25:3 30 38 48 66 89 98 112:2 113:3 114 115 116 118 121:4"},
    {"two kongs on discards", "2222m 8888s 345p", "567m 99p", "9p", DISCARD,
     "20 24:2 25:2 38 48 89 98 113:2 114 115 118 121:2"},
    {"everything from others, one rank in three suits", "111m 111s 1111p 999m", "22z", "2z",
     DISCARD, "20 23 24 25 33 38 48 67 79 89 93 96 104 112:4 113 115 118 121:4 168"},
    {"four ranks in a row, one as an added kong", "222p 333p 444+4p", "555p 88m", "5p", DISCARD,
     "20 23 24 25 26 38 48 64 71:2 89 107 114 118 121:4 141 143"},

    // Pungs
    {"four concealed pungs of even ranks", "", "222m 444s 666p 888p 44m", "8p", DRAWN,
     "12 20 23 29 30 38 48 69 80 89 97 105:2 107 114 116 118 121:4"},
    {"the same on a discard that completes a pung", "", "222m 444s 666p 888p 44m", "8p", DISCARD,
     "20 23 29 30 38 48 69 80 89 102 105:2 107 114 118 121:4 123"},
    {"ones and nines only", "111m 999m", "111s 999s 99p", "9p", DISCARD,
     "8 20 23 38 48 89 96 104:2 105 112:4 114 115 118 121:4 168 169"},
    {"pungs of one suit", "111s 444s", "777s 999s 22s", "2s", DISCARD,
     "20 23 32 38 48 89 105 112:2 114 115 118 119 121:4 141 143 168"},
    {"one rank concealed in three suits", "", "666m 666s 666p 234s 88s", "2s", DRAWN,
     "20 29 30 38 48 79 80 89 97 104 105 107 114 116 118 121:3 122 172"},
    {"three ranks in a row over the suits", "", "333m 444s 555p 123m 99s", "2m", DISCARD,
     "20 28 29 30 38 48 80 88 89 102 103 105 114 118 121:3 122 135 137 138 140"},
    {"the same, with winds for the third suit", "", "111s 222p 333z 456m 99m", "4m", DISCARD,
     "20 29 30 38 48 80 88 89 102 105 112:2 118 121:3 122"},
    {"nine lanterns", "", "111m 234m 55m 678m 999m", "5m", DISCARD,
     "4 20 29 30 32 38 48 89 102 105 112:2 114 115 118 121:2 168 169"},

    // Chows
    {"green tiles", "", "234s 234s 666s 888s 66z", "3s", DISCARD,
     "3 20 28 29 30 31 38 48 89 102 105 108 118 121:2 124 125"},
    {"both ends twice and fives", "", "123m 123m 55m 789m 789m", "5m", DRAWN,
     "13 20 29 30 32 38 48 89 97 108 111:2 114 115 116 117 118 124 125 128"},
    {"both ends, one of them twice", "", "123m 123m 55m 789m 456s", "5m", DRAWN,
     "20 26 29 30 38 48 89 97 108 111 114 115 116 117 118 124 125 126"},
    {"both ends in two suits, fives in the third", "", "123m 789m 123s 789s 55p", "2m", DISCARD,
     "20 28 29 30 38 48 76 89 102 109 111:2 114 117 118"},
    {"four of a chow", "", "234p 234p 234p 234p 88p", "4p", DRAWN,
     "20 29 30 32 38 48 63 86 89 97 103:3 107 114 116 117 118 124 125 128"},
    {"the same tiles as pungs", "", "222p 333p 444p 234p 88p", "4p", DRAWN,
     "20 29 30 32 38 48 71 80 86 89 97 103:3 105 107 114 116 118 121:3 122 135 137 138 140 141 142 "
     "143 144 145"},
    {"three of a chow", "", "123s 123s 123s 789s 11p", "9s", DRAWN,
     "20 26 29 30 38 48 70 89 96 97 114 116 117 118 124 125 128 150"},
    {"four chows one rank apart", "123s", "234s 345s 456s 99s", "9s", DISCARD,
     "20 32 38 48 65 77 89 110 114 115 117 118 128 131"},
    {"a straight", "", "123m 456m 789m 234s 55s", "5s", DISCARD,
     "20 26 29 30 38 48 75 89 102 110:2 111 114 115 117 118 126 127 131 132 133 134"},
    {"a straight over three suits", "", "123m 456s 789p 222z 11z", "8p", DISCARD,
     "20 28 29 30 38 48 85 89 101 102 112 118 121"},
    {"one chow in three suits", "", "234m 234s 234p 567m 88s", "7m", DISCARD,
     "20 29 30 38 48 87 89 102 107 109:3 110 114 117 118 130 131 132"},
    {"a pair that two chows start with", "", "33s 345s 345s 678m 999p", "9p", DRAWN,
     "20 29 30 38 48 89 97 103 108 112 114 116 118 121 124 125 136 139"},

    // Ranks
    {"fives everywhere", "", "345m 567m 345s 456p 55s", "4p", DRAWN,
     "20 29 30 38 48 78 89 91 97 107 109 114 116 117 118 158 159 160 161 164 166"},
    {"four fives in chows", "", "345m 456m 567s 345p 99s", "4m", DRAWN,
     "20 29 30 38 48 89 91 97 109 114 116 117 118 158 159 160 161"},
    {"threes and sevens", "", "123m 567m 345s 789p 77s", "6m", DISCARD,
     "20 28 29 30 38 48 89 102 114 117 118 162"},
    {"ends with a pair of honours", "", "123m 789m 123s 789p 11z", "3s", DRAWN,
     "20 27 29 30 38 48 89 96 97 109:2 111 116 118 152"},
    {"sevens to nines", "", "789m 789m 888s 999p 77p", "8m", DRAWN,
     "20 28 29 30 38 48 72 82 89 97 105 108 112 114 116 118 121:2 124 125"},
    {"fours to sixes", "", "456m 456m 456s 666p 55p", "5s", DRAWN,
     "20 28 29 30 38 48 73 89 97 107 108 109 114 116 118 121 124 125 159"},
    {"ones to threes", "", "123m 123s 123p 111s 33s", "2p", DISCARD,
     "20 28 29 30 38 48 74 83 87 89 102 103 109:3 112 114 118 121 130 135 137 138 140"},

    // Pairs
    {"seven pairs in a row", "", "22p 33p 44p 55p 66p 77p 88p", "5p", DRAWN,
     "6 14 29 30 32 38 48 89 97 107 114 115 116 118 175", SEP_2N},
    {"seven pairs, two of them double", "", "11m 11m 77s 88s 55p 55p 11z", "8s", DISCARD,
     "14 29 30 34 35 38 48 89 102 103:2 115 118 137 140 174", SEP_2N},
    {"three double pairs of one suit, the last discard among them", "",
     "11s 11s 33s 33s 44s 44s 77s", "7s", DRAWN,
     "14 29 30 32 34 35 36 38 48 89 97 103:3 114 115 116 118 120 137 140 175 176 177", SEP_2N, "",
     [](ScoredTable& table) { table.data.set_just_played(0x21); }},
    {"a joker makes a double pair of three", "", "11s 1*s 33s 33s 44s 55m 77p", "7p", DRAWN,
     "14 29 30 34 35 38 49 89 97 103:2 114 115 116 118 137 140 175", SEP_2N, "9p",
     [](ScoredTable& table) { table.data.set_just_played(0x21); }},
    {"eight pairs and a tile", "", "11m 33m 55m 77m 99m 22s 44s 66s 8s", "8s", DISCARD,
     "15 26 29 30 38 45 48 89 114 118", SEP_2N1},
    {"the same with a joker", "", "11m 33m 55m 77m 99m 22s 44s 6*s 8s", "8s", DISCARD,
     "15 26 29 30 38 46 49 89 114 118", SEP_2N1, "9p"},

    // Whole hands
    {"thirteen orphans", "", "19m19s19p11234567z", "1z", DRAWN,
     "7 29 30 38 48 89 96 97 116 118 146 147 148 149 150 152", SEP_13YAO},
    {"unconnected tiles", "", "147m258s369p12345z", "5z", DISCARD,
     "16 29 30 38 48 89 96 102 118 150 152 162", SEP_BUDA},
    {"knitted tiles with all honours", "", "147m25s36p1234567z", "1z", DRAWN,
     "17 29 30 38 48 68 81 89 96 97 116 118 146 147 148 149 150 152 162", SEP_BUKAO},
    {"knitted tiles with five honours", "", "147m258s369p12345z", "9p", DRAWN,
     "17 18 29 30 38 48 81 89 96 97 116 118 150 152 162", SEP_BUKAO},
    {"a knitted straight with a pung and a pair", "", "147m258s369p 111z 55z", "5z", DISCARD,
     "18 29 30 31 38 48 89 92 96 100 102 112 115 118 121", SEP_ZUHELONG},

    // Jokers
    {"three jokers win by themselves", "", "12589m346s268p***", "8p", DRAWN,
     "19 21 29 30 38 47 51 89 96 97 116 118", SEP_CAISHENHUI, "5z"},
    {"a joker as itself", "", "123m 456m 789s 3*5p 66s", "6s", DISCARD,
     "20 29 30 38 47 49 89 102 110 114 115 117 118 131 132", SEP_3N2, "4p"},
    {"three jokers as the fourth pung", "", "222m 444s 666p *** 88m", "8m", DRAWN,
     "12 20 21 23 29 30 38 47 51 80 89 105 115 116 118 121:3 122", SEP_3N2, "7z"},
    {"three jokers beside a straight", "", "123m 456m 789m *** 55m", "5m", DISCARD,
     "20 21 26 28 29 30 32 38 47 51 75 89 102 110:2 111 114 115 118 126 131 132 133 134 159",
     SEP_3N2, "2p"},
    {"a pair of jokers, the second one drawn", "", "123m 456m 111s 999s **", "*", DRAWN,
     "20 26 29 30 38 47 50 59 89 105 110 112:2 116 118 121:2 131 132 168 169", SEP_3N2, "7z"},
    {"a joker waits for anything after a kong, one was discarded", "(2222p)", "123m 456m 789s 5*p",
     "5p", DRAWN,
     "20 24 25:2 29 30 38 39 49 54 58 59 60 62 89 97 106 110 114 115 116 118 121 131 132", SEP_3N2,
     "9p",
     [](ScoredTable& table) {
         table.data.setstates({TURN_TAKE, TURN_CKONG});
         // 0x39 is the nine of dots, the joker of this row. One discarded joker gives 54 and 58
         // here but not 61, which DiscardedJokersCount reaches with eight more actions for each
         // joker.
         table.data.set_played_jokers(ScoredTable::SEAT, {0x39});
     }},
};

TEST(FanCatalogue, EveryFanOfAHandIsCounted)
{
    FanCounts seen;
    for (const Win& win : WINS) {
        SCOPED_TRACE(win.what);
        ScoredTable table;
        if (*win.joker)
            table.setJoker(tile(win.joker));
        table.win(win.melds, win.groups, win.won, win.drawn);
        if (win.also)
            win.also(table);
        const FanCounts expected = fansOf(win.fans);
        // The row dictates the split, as the same tiles can be grouped in several ways: 222p 333p
        // 444p 234p and four times 234p hold the same tiles but expect different fans.
        const FanCounts counted = table.countAll(table.split(win.type, win.groups));
        EXPECT_EQ(onlyIn(expected, counted), "") << "missing";
        EXPECT_EQ(onlyIn(counted, expected), "") << "too many";
        seen.insert(counted.begin(), counted.end());
    }
    // The gaps are pinned exactly, so a row that stops reaching its fan can fail here, and a row
    // that reaches a new one must shorten the text. TheWayToWinCounts covers 37, 41 to 44, 52, 53,
    // 90 and 171, DiscardedJokersCount covers 55 to 57 and 61, and
    // TheOrderOfTheHandDecidesConcealedChows covers 129.
    std::string unseen;
    for (int32_t id = 1; id <= LAST_CATALOGUE_FAN; ++id)
        if (!seen.count(id))
            unseen += std::to_string(id) + " ";
    // How a hand is won and in which order it is kept has tests of its own. The eight from 151 to
    // 173 but 171 ask for a win by discard and by draw at once.
    EXPECT_EQ(unseen, "37 41 42 43 44 52 53 55 56 57 61 90 129 "
                      "151 153 155 157 163 165 167 171 173 ");
}

// The fans that an ordinary hand has more and fewer for the way in which it is won.
TEST(FanCatalogue, TheWayToWinCounts)
{
    constexpr int16_t SEAT = ScoredTable::SEAT;
    // Each way changes the data of one ordinary hand, and more and fewer list the only differences
    // allowed against the unchanged hand.
    const struct
    {
        const char* what;
        bool drawn;
        void (*set)(CMahData& data);
        const char* more;
        const char* fewer;
    } ways[] = {
        {"the other three of the tile lie open", DISCARD,
         [](CMahData& data) {
             // Two nines of suit s lie among the discards and the third in the chow of seat 3,
             // which makes the three that fan 37 asks for.
             data.set_all_playeds(tiles("9s1m9s"));
             data.setcombs(3, meldsOf("789s"));
         },
         "37", ""},
        {"one of them lies in a kong", DISCARD,
         [](CMahData& data) {
             data.set_all_playeds(tiles("9s1m9s"));
             // The discards are the same as above, but a kong of nines at seat 3 does not bring
             // fan 37.
             data.setcombs(3, meldsOf("9999s"));
         },
         "", ""},
        {"the banker's first draw", DRAWN,
         [](CMahData& data) {
             // With no tile played yet, a draw by a seat that is itself the banker gives 41;
             // below, with the banker as the discarder, the win on a discard gives 42.
             data.setbanker(SEAT);
             data.clear_all_playeds();
         },
         "41", ""},
        {"the banker's first discard", DISCARD,
         [](CMahData& data) {
             data.setbanker(DISCARDER);
             data.clear_all_playeds();
         },
         "42", ""},
        {"the first draw", DRAWN, [](CMahData& data) { data.settooks(SEAT, {0x11}); }, "43", ""},
        {"before the first draw", DISCARD, [](CMahData& data) { data.cleartooks(SEAT); }, "44", ""},
        {"the last draw", DRAWN, [](CMahData& data) { data.set_drawn_cnt(60); }, "52", ""},
        {"the last discard", DISCARD, [](CMahData& data) { data.set_drawn_cnt(60); }, "53", ""},
        {"a robbed kong", DISCARD, [](CMahData& data) { data.set_hu_type(SEAT, HU_ROBBED_KONG); },
         "90", ""},
        {"two flowers", DRAWN,
         [](CMahData& data) {
             // Two flowers count fan 22 twice and add 171, and they end fan 38, the one fan that
             // any of these ways takes away.
             data.setflowers(SEAT, {0x61, 0x62});
         },
         "22:2 171", "38"},
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(way.what);
        const char* groups = "123m 456s 222p 678p 99s";
        ScoredTable table;
        table.win("", groups, "9s", way.drawn);
        // Split once, before the change, so both counts use the same groups and differ only by
        // what way.set did to the data.
        const TSEPHAND hand = table.split(SEP_3N2, groups);
        const FanCounts ordinary = table.countAll(hand);
        way.set(table.data);
        const FanCounts counted = table.countAll(hand);
        EXPECT_EQ(onlyIn(counted, ordinary), way.more);
        EXPECT_EQ(onlyIn(ordinary, counted), way.fewer);
    }
}

// Edge wait, middle wait and single wait ask whether no other chow could have taken the tile.
TEST(FanCatalogue, TheWaitCounts)
{
    // The rows come in contrasts. The 3m completes 123m at its end and gives 27, but with 345m in
    // the hand that chow could have taken it as well, and no fan counts. The 8s sits in the middle
    // of 789s and gives 28, the 5z completes the pair and gives 115, and the 4p completes a pung
    // and gives none.
    const struct
    {
        const char* groups;
        const char* won;
        int32_t fan; // 0: none of the three
    } waits[] = {
        {"123m 789s 222p 444p 55z", "3m", 27}, {"123m 789s 222p 444p 55z", "7s", 27},
        {"123m 789s 222p 444p 55z", "1m", 0},  {"123m 345m 222p 444p 55z", "3m", 0},
        {"567s 789s 222p 444p 55z", "7s", 0},  {"123m 789s 222p 444p 55z", "8s", 28},
        {"123m 234m 222p 444p 55z", "2m", 0},  {"123m 789s 222p 444p 55z", "5z", 115},
        {"123m 789s 222p 444p 55z", "4p", 0},
    };
    for (const auto& wait : waits) {
        SCOPED_TRACE(std::string(wait.groups) + " on " + wait.won);
        ScoredTable table;
        table.win("", wait.groups, wait.won, DRAWN);
        const TSEPHAND hand = table.split(SEP_3N2, wait.groups);
        // All three fans are asked for every row, so a wait that counts as one kind must not count
        // as another; the comparison yields 1 or 0, which is the count that is due.
        for (const int32_t fan : {27, 28, 115})
            EXPECT_EQ(table.count(hand, fan), fan == wait.fan) << fan;
    }
}

// A peer tells which melds a seat has, and may leave out their tiles.
TEST(FanCatalogue, AMeldWithoutTilesSpoilsNoOtherFan)
{
    const char* groups = "123m 789s 222p 444p 55z";
    ScoredTable table;
    table.win("", groups, "3m", DRAWN);
    const TSEPHAND hand = table.split(SEP_3N2, groups);
    // Only the flag is set, so the meld's lists of tiles are empty for each kind from COMB_NONE to
    // COMB_SEP_SINGLE. A fan may not take the first tile of a meld for granted.
    for (uint8_t flag = COMB_NONE; flag <= COMB_SEP_SINGLE; ++flag) {
        table.data.setcombs(ScoredTable::SEAT, std::vector<TCOMB>{{.flag = flag}});
        // The whole catalogue is counted, to lead every fan past the empty meld, although only 27,
        // the edge wait of 3m in 123m, is compared.
        EXPECT_EQ(table.countAll(hand)[27], 1);
    }
}

// Jokers discarded while a joker waited for its pair. A round of the table, eight actions, lies
// between each of them and the kong before.
TEST(FanCatalogue, DiscardedJokersCount)
{
    for (int jokers = 0; jokers <= 4; ++jokers) {
        SCOPED_TRACE(jokers);
        ScoredTable table;
        table.setJoker(0x39);
        table.win("", "123m 456m 789s 222p 5*p", "5p", DRAWN);
        table.data.set_played_jokers(ScoredTable::SEAT, MahList(jokers, 0x39));
        // For two jokers this makes 8 * 2 + 2 = 18 actions: a take, sixteen plays and a kong at
        // the end. With no joker the take and the kong remain, so front() and back() are still two
        // different entries.
        std::vector<uint8_t> states(8 * jokers + 2, TURN_PLAY);
        states.front() = TURN_TAKE;
        states.back() = TURN_MKONG;
        table.data.setstates(states);
        const TSEPHAND hand = table.split(SEP_3N2, "123m 456m 789s 222p 5*p");
        // Fans 54 to 57 stand for exactly one to four discarded jokers and exclude each other:
        // with two, 55 counts and 54 does not.
        for (int count = 1; count <= 4; ++count)
            EXPECT_EQ(table.count(hand, 53 + count), jokers == count);
        // Fans 58 and 61 count once for each joker instead, so no jokers must give zero.
        EXPECT_EQ(table.count(hand, 58), jokers);
        EXPECT_EQ(table.count(hand, 61), jokers);
    }
}

// Chows in the hand are read three tiles at a time, so they show only as they are kept.
TEST(FanCatalogue, TheOrderOfTheHandDecidesConcealedChows)
{
    const char* groups = "123m 123m 456m 789m 55s";
    ScoredTable table;
    table.win("", groups, "5s", DRAWN);
    const TSEPHAND hand = table.split(SEP_3N2, groups);
    EXPECT_EQ(table.count(hand, 127), 1);
    EXPECT_EQ(table.count(hand, 129), 0);
    // The tiles are the same thirteen, now laid out chow by chow. The split hand is unchanged, so
    // the move from fan 127 to fan 129 comes only from the order of the seat's tiles in the data.
    table.data.sethands(ScoredTable::SEAT, tiles("123m123m456m789m5s"));
    EXPECT_EQ(table.count(hand, 127), 0);
    EXPECT_EQ(table.count(hand, 129), 1);
}

TEST(FanCatalogue, ASubstituteWithoutAJokerIsItself)
{
    const char* groups = "123m 456m 789m 222m 55m";
    ScoredTable table;
    table.win("", groups, "5m", DRAWN);
    // 0x11 is the 1m of the first chow, named as a substitute while no joker is set. It must still
    // count as its own suit, or fan 32, one suit throughout, would be lost.
    table.data.setinstds({0x11});
    EXPECT_EQ(table.count(table.split(SEP_3N2, groups), 32), 1);
}

} // namespace
