/*
 * Finds the melds that a hand can make by testing the allowed ones from the tables against its
 * tile counts. The can functions stop at the first fit, while the test functions list the fits as
 * TCOMB records. Chows, pungs and mkongs are looked up by the claimed tile, ckongs and tkongs by
 * the tiles in hand.
 */
#include "MahRule.h"

#include <algorithm>

namespace {

// Whether a hand and one more tile hold a meld.
bool holds(const MahList& hand, MahCode more, const MahList& meld)
{
    return std::all_of(meld.begin(), meld.end(), [&](MahCode mah) {
        // Copies are compared tile by tile: a pung of equal tiles needs three, so two in hand and
        // the claimed one fit, as 3 <= 2 + 1.
        return std::count(meld.begin(), meld.end(), mah) <=
               std::count(hand.begin(), hand.end(), mah) + (mah == more);
    });
}

bool holdsAny(const MahList& hand, MahCode more, const std::vector<MahList>& melds)
{
    return std::any_of(melds.begin(), melds.end(),
                       [&](const MahList& meld) { return holds(hand, more, meld); });
}

bool listClaims(const MahMelds& table, const MahList& hand, MahCode claimed, int16_t seat,
                CombFlag flag, std::vector<TCOMB>& out)
{
    out.clear();
    // Melds filed under the claimed tile contain it, so none is listed that the hand makes without
    // it.
    for (const MahList& meld : table[claimed])
        if (holds(hand, claimed, meld))
            out.push_back({meld, meld, {claimed}, seat, flag});
    return !out.empty();
}

// With four equal tiles in hand, a kong of them is listed once and not four times.
MahList kindsOf(const MahList& mahs)
{
    MahList kinds;
    CMahBaseFunc::somes_ones(mahs, kinds);
    return kinds;
}

// Whether a meld that lies on the table becomes a kong with one more tile.
bool extends(const TCOMB& meld, MahCode more, const MahList& kong)
{
    // The size test is needed because holds accepts spare tiles: without it a kong already on the
    // table would count as extended.
    return kong.size() == meld.mahs.size() + 1 && holds(meld.mahs, more, kong);
}

} // namespace

bool CMahRule::canchow(const MahList& hand, MahCode claimed) const
{
    return holdsAny(hand, claimed, m_chows[claimed]);
}

bool CMahRule::canpung(const MahList& hand, MahCode claimed) const
{
    return holdsAny(hand, claimed, m_pungs[claimed]);
}

bool CMahRule::canmkong(const MahList& hand, MahCode claimed) const
{
    return holdsAny(hand, claimed, m_mkongs[claimed]);
}

bool CMahRule::canckong(const MahList& hand, MahCode drawn) const
{
    // The drawn tile must not be in hand yet, or it would be counted twice.
    return std::any_of(hand.begin(), hand.end(),
                       [&](MahCode mah) { return holdsAny(hand, drawn, m_ckongs[mah]); });
}

bool CMahRule::cantkong(const std::vector<TCOMB>& melds, const MahList& hand) const
{
    return std::any_of(melds.begin(), melds.end(), [&](const TCOMB& meld) {
        return std::any_of(hand.begin(), hand.end(), [&](MahCode mah) {
            return std::any_of(m_tkongs[mah].begin(), m_tkongs[mah].end(),
                               [&](const MahList& kong) { return extends(meld, mah, kong); });
        });
    });
}

bool CMahRule::testchow(const MahList& hand, MahCode claimed, int16_t seat,
                        std::vector<TCOMB>& out) const
{
    return listClaims(m_chows, hand, claimed, seat, COMB_CHOW, out);
}

bool CMahRule::testpung(const MahList& hand, MahCode claimed, int16_t seat,
                        std::vector<TCOMB>& out) const
{
    return listClaims(m_pungs, hand, claimed, seat, COMB_PUNG, out);
}

bool CMahRule::testmkong(const MahList& hand, MahCode claimed, int16_t seat,
                         std::vector<TCOMB>& out) const
{
    return listClaims(m_mkongs, hand, claimed, seat, COMB_MKONG, out);
}

bool CMahRule::testckong(const MahList& hand, int16_t seat, std::vector<TCOMB>& out) const
{
    // Here the drawn tile has to be in hand already, as 0 stands for no extra tile.
    for (const MahCode mah : kindsOf(hand))
        for (const MahList& kong : m_ckongs[mah])
            if (holds(hand, 0, kong))
                out.push_back({kong, kong, {}, seat, COMB_CKONG});
    return !out.empty();
}

bool CMahRule::testtkong(const std::vector<TCOMB>& melds, const MahList& hand,
                         std::vector<TCOMB>& out) const
{
    out.clear();
    // The record takes its seat from the meld on the table and keeps that meld's tiles where a
    // claim has the claimed tile.
    for (const MahCode mah : kindsOf(hand))
        for (const MahList& kong : m_tkongs[mah])
            for (const TCOMB& meld : melds)
                if (extends(meld, mah, kong))
                    out.push_back({kong, kong, meld.mahs, meld.seat, COMB_TKONG});
    return !out.empty();
}
