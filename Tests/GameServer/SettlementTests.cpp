/*
 * Checks what each seat gains or loses when a hand is settled. The tests fill the data directly
 * with the kind of win, points or fans, melds and flowers, call a method of settlement() and
 * compare the scores; only the last one plays a hand out to its win. Totals add up over calls on
 * the same table. HandTable settles by factors passed to resultfan, VariantTable by fans, melds,
 * red dragons and play_mode.
 */
#include <gmock/gmock.h>

#include "FanTypes.h"
#include "HandTable.h"

using testing::ElementsAre;

namespace {

using Scores = CSMahSettlement::Scores;

template <class Table> Scores scoresOf(const Table& table)
{
    Scores scores;
    for (int16_t seat = 0; seat < 4; ++seat)
        scores.push_back(table.data.get_win_lost(seat));
    return scores;
}

// Adds one pung for each entry of givers. The giver matters as well as the number, since a seat
// that gave enough melds can be made to pay for everybody.
void addPungs(CMahData& data, int16_t seat, std::initializer_list<int16_t> givers)
{
    for (const int16_t giver : givers)
        data.addcomb(seat, {.mahs = tiles("333p"),
                            .patmahs = tiles("333p"),
                            .takemahs = tiles("3p"),
                            .seat = giver,
                            .flag = COMB_PUNG});
}

} // namespace

// --- By the general rules ----------------------------------------------------------------------

TEST(Settlement, WinsArePaidByTheGeneralRules)
{
    struct
    {
        const char* what;
        HuType type;
        int16_t winner;
        bool waited;
        // On a drawn win each payer owes f1; on a discard the discarder owes f2 and the others f3.
        // f4 multiplies when the winner is the banker, f5 when the payer is. With 2 points, "on a
        // discard, all pay" costs seat 0 1 * 2 * 2 = 4, seat 2 3 * 2 = 6 and seat 3 2. A declared
        // wait doubles the drawn win.
        int32_t f1, f2, f3, f4, f5;
        const char* result;
    } const cases[] = {
        {"drawn", HU_SELF_DRAWN, 1, false, 1, 0, 0, 1, 2, "FS,-4'8'-2'-2"},
        {"drawn by the banker", HU_SELF_DRAWN, 0, false, 3, 0, 0, 2, 1, "FS,36'-12'-12'-12"},
        {"drawn after a declared wait", HU_SELF_DRAWN, 1, true, 1, 0, 0, 1, 1, "FS,-4'12'-4'-4"},
        {"on a discard", HU_ON_DISCARD, 1, false, 0, 1, 0, 1, 1, "FS,0'2'-2'0"},
        {"on a discard, all pay", HU_ON_DISCARD, 1, false, 0, 3, 1, 1, 2, "FS,-4'12'-6'-2"},
        {"on a discard, the banker", HU_ROBBED_KONG, 0, false, 0, 3, 1, 2, 1, "FS,20'-4'-12'-4"},
    };
    for (const auto& c : cases) {
        HandTable table;
        table.data.set_hu_type(c.winner, c.type);
        table.data.set_hu_idx(c.winner, 1);
        table.data.set_hu_ftpoint(c.winner, 2);
        table.data.setwaiting(c.winner, c.waited);
        table.data.setdiscard(c.winner, 2);
        table.logic.settlement().resultfan(c.f1, c.f2, c.f3, c.f4, c.f5, 1, "FS");
        std::string result;
        table.data.getresult(result);
        EXPECT_THAT(result, testing::HasSubstr(c.result)) << c.what;
    }
}

TEST(Settlement, WhoeverHasWonPaysNoLaterWinner)
{
    HandTable table;
    for (const int16_t seat : {2, 1}) {
        table.data.set_hu_type(seat, HU_SELF_DRAWN);
        // Seat 2 wins first and takes 1 from all three. Seat 1 comes second and takes 1 from seats
        // 0 and 3 only, which leaves it with 2 - 1.
        table.data.set_hu_idx(seat, seat == 2 ? 1 : 2);
        table.data.set_hu_ftpoint(seat, 1);
    }
    table.logic.settlement().resultfan(1, 0, 0, 1, 1, 1, "");
    EXPECT_THAT(scoresOf(table), ElementsAre(-2, 2 - 1, 3, -2));
}

TEST(Settlement, DeclaredWaitsArePaidByThoseWithout)
{
    HandTable table;
    for (const int16_t seat : {0, 2, 3})
        table.data.set_hu_type(seat, HU_DRAWN_HAND);
    table.data.set_hu_type(1, HU_WAITING);
    // Seats without a wait pay the waiting one its 3 points, and seat 0 pays double as the banker,
    // by the factor 2 below.
    table.data.set_hu_ftpoint(1, 3);
    table.logic.settlement().resultfan(1, 0, 0, 1, 2, 1, "");
    EXPECT_THAT(scoresOf(table), ElementsAre(-6, 12, -3, -3));
}

TEST(Settlement, LiableSeatsPayForAll)
{
    HandTable table;
    const auto share = [&](const std::vector<int16_t>& liable) {
        Scores scores = {-4, 10, -3, -3};
        // The liable seats share the whole 10 and the others pay nothing: three of them owe 10 / 3
        // = 3 each, and the last one 4.
        table.data.setcbseats(1, liable);
        table.logic.settlement().reschengbao(1, scores);
        return scores;
    };
    EXPECT_THAT(share({}), ElementsAre(-4, 10, -3, -3));
    EXPECT_THAT(share({3}), ElementsAre(0, 10, 0, -10));
    EXPECT_THAT(share({0, 2, 3}), ElementsAre(-3, 10, -3, -4)) << "the last pays the remainder";

    Scores scores = {-4, 10, -3, -3};
    table.data.setfcbseats(1, {0});
    // This kind of liability leaves the other payments alone and multiplies that of the listed
    // seat: 4 * 3 = 12, with the additional 8 going to the winner.
    table.data.set_fcb_mult(3);
    table.logic.settlement().resfchengbao(1, scores);
    EXPECT_THAT(scores, ElementsAre(-12, 18, -3, -3));
}

TEST(Settlement, EverybodyPaysForKongs)
{
    HandTable table;
    // Two COMB_MKONG at 1 cost each payer 2, and one COMB_CKONG at 2 costs 2 more on top of the
    // first totals.
    for (const CombFlag flag : {COMB_MKONG, COMB_MKONG, COMB_CKONG})
        table.data.addcomb(2, {.mahs = tiles("3333p"), .flag = flag});
    table.logic.settlement().resultmkong(1, "MK");
    EXPECT_THAT(scoresOf(table), ElementsAre(-2, -2, 6, -2));
    table.logic.settlement().resultckong(2, "");
    EXPECT_THAT(scoresOf(table), ElementsAre(-4, -4, 12, -4));
    table.logic.settlement().resultex({1, 2, 3}, "no such table");
    EXPECT_THAT(scoresOf(table), ElementsAre(-4, -4, 12, -4));
}

// --- As the variant pays -----------------------------------------------------------------------

namespace {

constexpr int32_t SMALL = _IsSDFanTypePiHu::ID;
constexpr int32_t NO_JOKER = _IsSDFanTypeYingHu::ID;
constexpr int32_t ONE_SUIT = _IsSDFanTypeQingYiSe::ID;
constexpr int32_t PUNGS = _IsSDFanTypePengPengHu::ID;
constexpr int32_t HONOURS = _IsSDFanTypeFengYiSe::ID;
constexpr int32_t ALL_CLAIMED = _IsSDFanTypeQuanQiuRen::ID;

// Seat 1 wins, seat 2 may have discarded, seat 0 is the banker.
struct Win
{
    const char* name;
    int32_t mode;
    HuType type;
    std::vector<int32_t> fans;
    const char* melds; // of each seat
    const char* kongs; // red dragons set aside by each seat
    Scores scores;
};

class VariantWin : public testing::TestWithParam<Win>
{
};

} // namespace

TEST_P(VariantWin, IsPaid)
{
    const Win& win = GetParam();
    VariantTable table;
    CMahDataEx& data = table.data;
    data.play_mode = win.mode;
    // In mode 3 each meld doubles: three of the winner's and two of seat 3's make seat 3 pay 8 * 4
    // = 32 in "EachMeldInModeThree".
    data.kou_kou_fan = win.mode == 3;
    // Four different caps, so the expected payment tells which one applied. In "OneAtTheCap" seat
    // 0 would owe 240 * 32 for its five dragons and is cut to 500, while the others pay 240. When
    // all payers reach the cap with an honours hand, each pays 800 if none has a meld; otherwise
    // those with melds pay 600 and the rest 700.
    data.feng_ding = 500;
    data.jin_ding = 600;
    data.guang_ming_ding = 700;
    data.zuan_shi_ding = 800;
    data.setbanker(0);
    for (int16_t seat = 0; seat < 4; ++seat) {
        for (int i = win.melds[seat] - '0'; i > 0; --i)
            addPungs(data, seat, {3});
        // The winner's red dragons double every payment, a payer's only his own. In "Kongs" the
        // winner's two turn a plain 2 into 8; the banker doubles that for his deal and again for
        // his dragon to 32, and seats 2 and 3 pay 16 for the discard and a dragon.
        data.setflowers(seat, MahList(win.kongs[seat] - '0', MAH_RED));
    }
    std::vector<TFANCNT> fans;
    for (const int32_t id : win.fans)
        fans.push_back({id, 1});
    data.set_hu_type(1, win.type);
    data.set_hu_fancnts(1, fans);
    data.setdiscard(1, win.type == HU_ON_DISCARD ? 2 : 0);
    // The general factors are all 0, so the expected amounts can only come from the fans, melds
    // and flowers set above.
    table.logic.settlement().resultfan(0, 0, 0, 0, 0, 0, "FS");
    EXPECT_EQ(scoresOf(table), win.scores);
}

// A small win on a discard costs 2, doubled for the banker and for the discarder; a drawn one
// doubles all payments. One suit charges the banker no more than seat 3. In "ThirdMeldGiven" seat
// 3 gave all three melds and pays for everybody, in "LastTileGiven" the discarder does. The scores
// of every row add up to zero.
INSTANTIATE_TEST_SUITE_P(
    By, VariantWin,
    testing::Values(
        Win{"Discard", 1, HU_ON_DISCARD, {SMALL}, "0100", "0000", {-4, 10, -4, -2}},
        Win{"DrawnTile", 1, HU_SELF_DRAWN, {SMALL}, "0100", "0000", {-8, 16, -4, -4}},
        Win{"HandWithoutJoker",
            1,
            HU_ON_DISCARD,
            {SMALL, NO_JOKER},
            "0101",
            "0000",
            {-8, 24, -8, -8}},
        Win{"Kongs", 2, HU_ON_DISCARD, {SMALL}, "0100", "1201", {-32, 64, -16, -16}},
        Win{"EachMeldInModeThree", 3, HU_ON_DISCARD, {SMALL}, "0302", "0000", {-16, 64, -16, -32}},
        Win{"OneSuitInModeOne", 1, HU_ON_DISCARD, {ONE_SUIT}, "0100", "0000", {-30, 100, -40, -30}},
        Win{"OneSuitInModeTwo", 2, HU_SELF_DRAWN, {ONE_SUIT}, "0100", "0000", {-30, 90, -30, -30}},
        Win{"PungsInNoMode", 0, HU_SELF_DRAWN, {PUNGS, ONE_SUIT}, "0100", "0000", {-2, 6, -2, -2}},
        Win{"NoCapInModeOne",
            1,
            HU_SELF_DRAWN,
            {HONOURS},
            "0100",
            "0400",
            {-1120, 3360, -1120, -1120}},
        Win{"OneAtTheCap", 2, HU_SELF_DRAWN, {PUNGS}, "0100", "5300", {-500, 980, -240, -240}},
        Win{"AllAtTheCapClosed",
            3,
            HU_SELF_DRAWN,
            {HONOURS},
            "0100",
            "0500",
            {-800, 2400, -800, -800}},
        Win{"AllAtTheCapOneOpen",
            2,
            HU_SELF_DRAWN,
            {HONOURS},
            "1100",
            "0000",
            {-600, 2000, -700, -700}},
        Win{"AllAtTheCapOpen",
            2,
            HU_SELF_DRAWN,
            {HONOURS},
            "1111",
            "0000",
            {-600, 1800, -600, -600}},
        Win{"ThirdMeldGiven", 1, HU_SELF_DRAWN, {ONE_SUIT}, "0300", "0000", {0, 120, 0, -120}},
        Win{"LastTileGiven", 1, HU_ON_DISCARD, {ALL_CLAIMED}, "0100", "0000", {0, 60, -60, 0}},
        Win{"Nobody", 2, HU_NONE, {}, "0100", "0000", {0, 0, 0, 0}}),
    [](const auto& info) { return info.param.name; });

TEST(Settlement, TheLargestWinStillFitsItsPayment)
{
    // Without caps, and with caps that are too high for the base score.
    for (const auto& [mode, baseScore] : {std::pair{1, 1000}, std::pair{2, 1'000'000}}) {
        SCOPED_TRACE(testing::Message() << "mode " << mode);
        VariantTable table;
        table.data.play_mode = mode;
        table.data.feng_ding = 500;
        table.data.zuan_shi_ding = 800;
        table.data.set_base_score(baseScore);
        addPungs(table.data, 1, {0});
        // Twenty doublings, multiplied by the base score, go far beyond an int32_t. Even the cap
        // of 800 is too high in mode two: three payers make 2400 * 1,000,000, more than the
        // 2,147,483,647 that fits, so the payments must be cut further.
        table.data.setflowers(1, MahList(20, MAH_RED));
        table.data.set_hu_type(1, HU_SELF_DRAWN);
        table.data.set_hu_fancnts(1, {{HONOURS, 1}});
        table.logic.settlement().resultfan(0, 0, 0, 0, 0, 0, "FS");
        const Scores scores = scoresOf(table);
        EXPECT_EQ(scores[1], -scores[0] - scores[2] - scores[3]);
        // Multiplied as int64_t so that the check itself cannot overflow. The lower bound makes
        // sure that payments are not cut far more than they have to be.
        EXPECT_GT(int64_t{scores[1]} * baseScore, 1'000'000'000);
        EXPECT_LE(int64_t{scores[1]} * baseScore, INT32_MAX);
    }
}

// Raised caps of an all-honours hand when nobody reaches the first one, only the first otherwise.
TEST(Settlement, HonoursOfModeTwoRaiseTheCaps)
{
    for (const int32_t reds : {0, 1}) {
        SCOPED_TRACE(reds ? "seat 3 reaches the first cap" : "nobody reaches the first cap");
        VariantTable table;
        table.data.play_mode = 2;
        table.data.feng_ding = 2000;
        table.data.jin_ding = 600;
        table.data.guang_ming_ding = 700;
        table.data.zuan_shi_ding = 800;
        addPungs(table.data, 1, {0});
        table.data.setflowers(3, MahList(reds, MAH_RED));
        table.data.set_hu_type(1, HU_SELF_DRAWN);
        table.data.set_hu_fancnts(1, {{HONOURS, 1}});
        table.logic.settlement().resultfan(0, 0, 0, 0, 0, 0, "FS");
        // Without dragons each seat owes 1200, less than the first cap of 2000, and pays the
        // raised cap of 800. One dragon makes seat 3 owe 2400, cut to 2000, and seat 0 then pays
        // its 1200 in full.
        EXPECT_EQ(table.data.get_win_lost(0), reds ? -1200 : -800);
        EXPECT_EQ(table.data.get_win_lost(3), reds ? -2000 : -800);
    }
}

TEST(Settlement, ARobbedKongIsPaidByItsSeat)
{
    VariantTable table;
    table.data.play_mode = 1;
    // Seat 0 adds to its pung and waits for the 2 and 5 of bamboos itself.
    table.play({"[555m] 22m 345p 678p 34s", DULL, "[333p] 46m 22s 678s 234p", DULL}, 0, "5m");
    // Written out because claim() takes tile and giver from the last discard, and here there is
    // none. The giver is seat 1, as play() lets a meld come from the next seat.
    msgAction kong{.seat = 0, .comb = {.combFlag = COMB_TKONG, .fromSeat = 1}};
    kong.comb.tiles.set(tiles("5555m"));
    kong.comb.claimedTiles.set(tiles("555m"));
    table.request(table.player(0), kong);
    // The kong has to stop for seat 2, whose 46m waits for this very 5m.
    ASSERT_TRUE(table.power(2) & ACT_HU);
    table.win(2);
    EXPECT_EQ(table.data.get_end_type(), HU_ROBBED_KONG);

    table.logic.settlement().resultfan(0, 0, 0, 0, 0, 0, "FS");
    // 10 for the robbed kong, times 4 for seat 0's kong and meld; seat 2 would have paid double.
    EXPECT_THAT(scoresOf(table), ElementsAre(-160, 0, 160, 0));
}
