/*
 * Sets up a hand in CMahData: counts the rounds, chooses the banker, shuffles the wall, breaks it
 * by dice and deals up to the banker's first turn. startgame does the shuffle and the counting;
 * the dice, the break, the deal, the opened tile and the jokers are separate calls after it. Each
 * step finds the results of the earlier ones in the shared data: the break needs throws 4 and 5,
 * the opened tile needs throw 7 and the wall end that the break set.
 */
#include "SMahJudge.h"

#include <cstdlib>
#include <numeric>

// From the shuffle to the first discard. Every draw of lrand48 counts: a seeded hand has to deal
// the same tiles everywhere.

namespace {

// The steps of the table that throw the dice.
constexpr int32_t CHIP_FIRST = 4;
constexpr int32_t CHIP_SECOND = 5;
constexpr int32_t CHIP_OPEN = 7;

// A number from 0 to count - 1. lrand48 is never negative, so neither is the remainder. count is
// the divisor and must not be 0.
int32_t draw(std::size_t count)
{
    return static_cast<int32_t>(lrand48() % static_cast<long>(count));
}

int32_t sumOf(const TCHIPGROUP& chips)
{
    return std::accumulate(chips.chips.begin(), chips.chips.end(), 0);
}

} // namespace

int16_t CSMahJudge::randomSeat() const
{
    return static_cast<int16_t>(draw(get_max_player()));
}

// --- Banker, wind and counters ---------------------------------------------------------------

void CSMahJudge::resetju()
{
    if (getmd())
        getmd()->setpan(0);
    CMahJudge::resetju();
}

void CSMahJudge::resetpan()
{
    CMahJudge::resetpan();
    if (getmd())
        getmd()->setresult("");
}

void CSMahJudge::initpan()
{
    if (!check())
        return;
    CMahData& data = *getmd();
    // With banker type 0 the deal goes from seat to seat and the winds are counted; otherwise a
    // change gives it to get_hu_seat(1).
    const bool byRounds = data.get_banker_type() == 0;
    data.setpan(data.getpan() + 1);
    if (data.getpan() == 1) {
        data.setbanker(randomSeat());
        data.set_first_banker(data.getbanker());
        if (byRounds) {
            data.set_quan_feng(MAH_EAST);
            data.setquan(data.getquan() + 1);
        }
        data.set_lao_zhuang(1);
    } else if (changebanker()) {
        data.setbanker(byRounds ? nextseat(data.getbanker()) : data.get_hu_seat(1));
        if (byRounds && data.getbanker() == data.get_first_banker())
            startRound();
        data.set_lao_zhuang(1);
    } else {
        data.set_lao_zhuang(data.get_lao_zhuang() + 1);
    }
    CMahJudge::initpan();
}

// The deal has passed every seat: the next wind prevails, and after north a new game starts.
void CSMahJudge::startRound()
{
    CMahData& data = *getmd();
    resetquan();
    data.setquan(data.getquan() + 1);
    data.set_quan_feng(next_quan_feng(data.get_quan_feng()));
    if (data.get_quan_feng() != MAH_EAST)
        return;
    // resetju puts the hand counter back to 0, although initpan has already counted this hand. It
    // has to become 1 again, or the next hand would count as the first and draw another banker.
    resetju();
    data.setju(data.getju() + 1);
    data.setpan(1);
    data.setbanker(randomSeat());
    data.set_first_banker(data.getbanker());
}

void CSMahJudge::startgame()
{
    resetpan();
    mixmah();
    initpan();
    initgroups();
}

// --- Wall and dice ---------------------------------------------------------------------------

// Without wall sizes that fit the tiles the wall stays empty.
void CSMahJudge::mixmah()
{
    CMahData& data = *getmd();
    // Emptied before the sizes are checked, so that an early return leaves no old tiles; takefirst
    // then deals nothing.
    data.clearwalls();
    MahList mahs;
    getmr()->get_all_mahs(mahs);
    std::vector<int16_t> sizes;
    stovn(data.getgdd().wall_nums, ",", sizes);
    const int32_t total = std::accumulate(sizes.begin(), sizes.end(), 0);
    data.set_wall_all(static_cast<uint8_t>(total));
    if (total == 0 || total != static_cast<int32_t>(mahs.size()))
        return;
    for (int swap = 0; swap < 1000; ++swap) {
        // Two statements keep the order of the draws fixed. Equal positions change nothing but
        // still use up two draws.
        const int32_t a = draw(mahs.size());
        const int32_t b = draw(mahs.size());
        std::swap(mahs[a], mahs[b]);
    }
    data.setwalls(mahs);
}

void CSMahJudge::chip(int32_t number)
{
    CMahData& data = *getmd();
    TCHIPGROUP chips;
    for (int die = 0; die < 2; ++die)
        chips.chips.push_back(static_cast<uint8_t>(draw(6) + 1));
    // Stays for other throws, and for throw 5 when throw 4 is missing. Example with four seats:
    // banker 1 throws 3 and 4, so seat (1 + 7 - 1) % 4 = 3 throws next.
    chips.seat = data.get_will_chip_seat();
    TCHIPGROUP first;
    if (number == CHIP_FIRST) {
        chips.seat = data.getbanker();
    } else if (number == CHIP_SECOND && data.getchips(CHIP_FIRST, first)) {
        // The banker counts itself as one.
        chips.seat = static_cast<int16_t>((first.seat + sumOf(first) - 1) % get_max_player());
    }
    data.addchips(number, chips);
}

// Breaks the wall: the second throw names the wall, both throws count the stacks from its end.
void CSMahJudge::initfirst()
{
    CMahData& data = *getmd();
    TCHIPGROUP first, second;
    std::vector<int16_t> sizes;
    stovn(data.getgdd().wall_nums, ",", sizes);
    if (!data.getchips(CHIP_FIRST, first) || !data.getchips(CHIP_SECOND, second) ||
        sizes.size() != static_cast<std::size_t>(get_max_player()) || !checkseat(second.seat))
        return;
    // The tiles in the walls before the named one. A stack has two tiles: with walls of 34, second
    // seat 1 and throws of 7 and 5, the hand starts at 34 - 24 - 1 = 9. For seat 0 the result is
    // -25, which wraps to 111 in a wall of 136.
    const int32_t wall = std::accumulate(sizes.begin(), sizes.begin() + second.seat, 0);
    int32_t asc = wall - 2 * (sumOf(first) + sumOf(second)) - 1;
    if (asc < 0)
        asc += data.get_wall_all();
    const int16_t front = static_cast<int16_t>(asc);
    const int16_t back = data.get_next_desc(front);
    data.setasc(front);
    data.setdesc(back);
    data.set_first_asc(front);
    data.set_first_desc(back);
    data.set_first_seat(data.getbanker());
}

void CSMahJudge::takefirst()
{
    CMahData& data = *getmd();
    if (data.countwalls() == 0)
        return;
    // Fills a hand up to a size, so the arranged tiles dealt first count towards the full hand.
    const auto deal = [&data](int16_t seat, int32_t upTo) {
        while (data.counthands(seat) < upTo)
            data.addhand(seat, data.takeasc());
    };
    const int16_t banker = data.getbanker();
    for (int16_t seat = 0; seat < get_max_player(); ++seat) {
        MahList arranged;
        data.getspecfs(seat, arranged);
        data.specify(arranged);
        deal(seat, static_cast<int32_t>(arranged.size()));
    }
    // The banker's extra tile waits at the end of the wall until everybody has a hand.
    MahList extra;
    data.get_specf_danfang(banker, extra);
    data.specify(extra);
    // Held back so that the deal below can't hand it out.
    const MahCode kept = data.popwall();
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        deal(seat, data.get_first_count() - 1);
    data.pushwall(kept);
    data.specify(extra);
    data.setdanfang(banker, data.takeasc());
    data.set_who_play(banker);
    data.addstate(TURN_TAKE);
    make_act_power();
}

// --- Jokers ----------------------------------------------------------------------------------

// Turns up the first tile that is no flower.
void CSMahJudge::initopens()
{
    TCHIPGROUP chips;
    if (!check() || !getmd()->getchips(CHIP_OPEN, chips))
        return;
    CMahData& data = *getmd();
    const MahList& walls = data.getgdd().walls;
    const auto tile = std::find_if(walls.begin(), walls.end(),
                                   [this](MahCode mah) { return !getmr()->ishua(mah); });
    if (tile == walls.end())
        return;
    // Counted in stacks from the back end. With the end at 130 and a sum of 7 this is 143, beyond
    // a wall of 136, and becomes 7.
    int32_t position = data.getdesc() + 2 * sumOf(chips) - 1;
    if (position >= data.get_wall_all())
        position -= data.get_wall_all();
    data.specify(*tile);
    data.addopen({static_cast<int16_t>(position), data.popwall()});
}

void CSMahJudge::initjokers()
{
    CMahData& data = *getmd();
    data.clear_joker_data();
    // Takes the first opened tile, so initopens has to run before this.
    if (data.get_have_joker() && data.countopens() > 0)
        data.addjoker(data.getgdd().opens.front().mah);
    if (data.get_have_instd())
        data.addinstd(MAH_WHITE);
}
