#include "MahRule.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Whether a hand and one more tile hold a meld.
bool holds(const MahList& hand, MahCode more, const MahList& meld)
{
    return std::all_of(meld.begin(), meld.end(), [&](MahCode mah) {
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
    for (const MahList& meld : table[claimed])
        if (holds(hand, claimed, meld))
            out.push_back({meld, meld, {claimed}, seat, flag});
    return !out.empty();
}

MahList kindsOf(const MahList& mahs)
{
    MahList kinds;
    CMahBaseFunc::somes_ones(mahs, kinds);
    return kinds;
}

MahList without(MahList mahs, MahCode mah)
{
    CMahBaseFunc::delmah(mahs, mah);
    return mahs;
}

// What a robot makes of some tiles: complete or partial melds, and the tiles that are left over.
struct Shape
{
    std::vector<MahList> melds;
    MahList rest;

    explicit Shape(const MahList& mahs) : rest(mahs) {}
    bool take(const MahList& meld)
    {
        if (!CMahBaseFunc::delmahs(rest, meld))
            return false;
        melds.push_back(meld);
        return true;
    }
    void takeAll(const MahList& meld)
    {
        for (int copies = 0; copies < 4 && take(meld); ++copies) {
        }
    }
};

void takeChows(Shape& shape, const MahMelds& chows)
{
    for (const MahCode mah : kindsOf(shape.rest))
        for (const MahList& chow : chows[mah])
            shape.takeAll(chow);
}

void takePungs(Shape& shape, const MahMelds& pungs)
{
    for (const MahCode mah : kindsOf(shape.rest))
        for (const MahList& pung : pungs[mah])
            if (!shape.take(pung))
                break;
}

Shape sepchow(const MahList& mahs, const MahMelds& chows, const MahMelds& pungs)
{
    Shape shape(mahs);
    takeChows(shape, chows);
    takePungs(shape, pungs);
    return shape;
}

Shape seppung(const MahList& mahs, const MahMelds& chows, const MahMelds& pungs)
{
    Shape shape(mahs);
    takePungs(shape, pungs);
    takeChows(shape, chows);
    return shape;
}

// Two tiles of a chow.
Shape sepsubchow(const MahList& mahs, const MahMelds& chows)
{
    Shape shape(mahs);
    for (const MahCode mah : kindsOf(mahs))
        for (const MahList& chow : chows[mah])
            for (const MahCode other : without(chow, mah))
                shape.takeAll({mah, other});
    return shape;
}

// Two tiles of a pung.
Shape sepsubpung(const MahList& mahs, const MahMelds& pungs)
{
    Shape shape(mahs);
    for (const MahCode mah : kindsOf(mahs))
        for (const MahList& pung : pungs[mah])
            if (!shape.take(without(pung, mah)))
                break;
    return shape;
}

// What is left over when as many melds as possible are made, and of equal splits the one that
// leaves more partial melds.
MahList sepchowpung(const MahList& mahs, const MahMelds& chows, const MahMelds& pungs)
{
    const Shape byChows = sepchow(mahs, chows, pungs);
    const Shape byPungs = seppung(mahs, chows, pungs);
    if (byChows.melds.size() != byPungs.melds.size())
        return byChows.melds.size() > byPungs.melds.size() ? byChows.rest : byPungs.rest;
    const auto partial = [&](const MahList& rest) {
        return std::max(sepsubchow(rest, chows).melds.size(), sepsubpung(rest, pungs).melds.size());
    };
    return partial(byPungs.rest) > partial(byChows.rest) ? byPungs.rest : byChows.rest;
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
    return std::any_of(hand.begin(), hand.end(),
                       [&](MahCode mah) { return holdsAny(hand, drawn, m_ckongs[mah]); });
}

bool CMahRule::cantkong(const std::vector<TCOMB>& melds, const MahList& hand) const
{
    std::vector<TCOMB> found;
    return testtkong(melds, hand, found);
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
    for (const MahCode mah : kindsOf(hand))
        for (const MahList& kong : m_tkongs[mah])
            for (const TCOMB& meld : melds)
                if (mahsequalex(without(kong, mah), meld.mahs))
                    out.push_back({kong, kong, meld.mahs, meld.seat, COMB_TKONG});
    return !out.empty();
}

bool CMahRule::get_ai_auto_play(const MahList& hand, MahCode& out) const
{
    const Shape byChows = sepchow(hand, m_chows, m_pungs);
    const Shape byPungs = seppung(hand, m_chows, m_pungs);
    // The split with more melds decides; when there is none, the one that leaves fewer loose tiles.
    const bool pungsLose = byChows.melds.size() > byPungs.melds.size();
    const bool chowsLose = byPungs.melds.size() > byChows.melds.size();
    const MahList& one = chowsLose ? byPungs.rest : byChows.rest;
    const MahList& other = pungsLose ? byChows.rest : byPungs.rest;
    if (one.empty())
        return false;

    struct Choice
    {
        Shape shape;
        const MahList& from;
    };
    const auto better = [&](auto split) {
        Choice first{split(one), one};
        Choice second{split(other), other};
        return first.shape.rest.size() > second.shape.rest.size() ? second : first;
    };
    const Choice chows = better([&](const MahList& rest) { return sepsubchow(rest, m_chows); });
    const Choice pungs = better([&](const MahList& rest) { return sepsubpung(rest, m_pungs); });
    const Choice& choice = chows.shape.melds.size() > pungs.shape.melds.size() ? chows : pungs;
    const MahList& loose = choice.shape.rest.empty() ? choice.from : choice.shape.rest;
    if (loose.empty())
        return false;
    out = loose[lrand48() % loose.size()];
    return true;
}

bool CMahRule::get_ai_auto_chow(const MahList& hand, MahCode claimed, int16_t seat,
                                std::vector<TCOMB>& out) const
{
    return !hand.empty() && testchow(sepchowpung(hand, m_chows, m_pungs), claimed, seat, out);
}

bool CMahRule::get_ai_auto_pung(const MahList& hand, MahCode claimed, int16_t seat,
                                std::vector<TCOMB>& out) const
{
    return !hand.empty() && testpung(sepchowpung(hand, m_chows, m_pungs), claimed, seat, out);
}
