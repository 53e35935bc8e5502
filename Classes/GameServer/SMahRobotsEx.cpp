#include "SMahRobotsEx.h"

#include "MahEx.h"

#include <algorithm>

namespace {

// How many 2s, 5s and 8s a hand holds exactly so often.
int32_t count258(const MahList& hand, uint8_t copies)
{
    MahList kinds;
    CMahBaseFunc::somes_ones(hand, kinds);
    return static_cast<int32_t>(std::ranges::count_if(kinds, [&](MahCode mah) {
        return is258(mah) && CMahBaseFunc::countmah(hand, mah) == copies;
    }));
}

} // namespace

// Nobody wins with a flower in his hand, and a small win has room for one joker. What is in the way
// is set aside, which also brings a new tile and raises the score.
bool CSMahRobotsEx::findHindrance(int16_t seat, MahCode& mah) const
{
    MahList stands;
    m_data.getstands(seat, stands);
    const bool hasSpareJoker = m_data.get_mahs_jokers_cnt(stands) >= 2;
    const auto found = std::ranges::find_if(stands, [&](MahCode tile) {
        const bool isInTheWay =
            m_judge.getmr()->ishua(tile) || (hasSpareJoker && m_data.isjoker(tile));
        return isInTheWay && !m_data.is_play_lmt(seat, tile);
    });
    if (found == stands.end())
        return false;
    mah = *found;
    return true;
}

// A robot that would discard a 2, 5 or 8 thinks again while it has too few of them for a pair. The
// tries are counted on from turn to turn, for all robots together, so now and then one lets it go.
bool CSMahRobotsEx::GetAIAutoPlay(int16_t seat, MahCode& mah) const
{
    constexpr int MAX_TRIES = 4;
    static int tries = 0;
    if (findHindrance(seat, mah))
        return true;
    MahList hand;
    m_data.gethands(seat, hand);
    do {
        ++tries;
        if (!CSMahRobots::GetAIAutoPlay(seat, mah))
            return false;
        if (!is258(mah) || count258(hand, 2) > 0 || count258(hand, 1) >= 2)
            return true;
    } while (tries < MAX_TRIES);
    tries = 0;
    return true;
}

// Jokers are too good for a chow or pung, and the last pair of 2s, 5s or 8s is kept.
bool CSMahRobotsEx::GetAIAutoAction(int16_t seat, TCOMB& comb) const
{
    TCOMB choice;
    if (!CSMahRobots::GetAIAutoAction(seat, choice))
        return false;
    if (choice.flag == COMB_CHOW || choice.flag == COMB_PUNG) {
        MahList jokers;
        if (m_data.get_mahs_jokers(choice.mahs, jokers) && !jokers.empty())
            return false;
        if (choice.flag == COMB_PUNG && is258(choice.mahs.front()) &&
            m_data.countcombs(seat) >= 3) {
            MahList rest;
            m_data.gethands(seat, rest);
            CMahBaseFunc::delmahs(rest, MahList(2, choice.mahs.front()));
            if (count258(rest, 2) == 0 && m_data.get_mahs_jokers_cnt(rest) != 1)
                return false;
        }
    }
    comb = choice;
    return true;
}
