#include "MahRule.h"

#include <algorithm>
#include <cstdlib>
#include <span>

// What a robot discards and claims.

namespace {

// The melds that a robot has made of a hand, complete or partial ones, and the tiles left over.
struct Shape
{
    std::array<uint8_t, 256> copies{}; // left over, by tile code
    std::size_t left = 0;
    std::size_t melds = 0;

    bool take(std::span<const MahCode> meld)
    {
        std::size_t taken = 0;
        while (taken < meld.size() && copies[meld[taken]] > 0)
            --copies[meld[taken++]];
        if (taken == meld.size()) {
            left -= taken;
            ++melds;
            return true;
        }
        while (taken > 0)
            ++copies[meld[--taken]];
        return false;
    }
    void takeAll(std::span<const MahCode> meld)
    {
        for (int times = 0; times < 4 && take(meld); ++times) {
        }
    }
};

// Splits a hand greedily, tile by tile in ascending order.
class Splits
{
public:
    Splits(const MahList& hand, const MahMelds& chows, const MahMelds& pungs)
        : m_hand(hand), m_chows(chows), m_pungs(pungs)
    {
        CMahBaseFunc::somes_ones(hand, m_kinds);
        m_whole.left = hand.size();
        for (const MahCode mah : hand)
            ++m_whole.copies[mah];
    }

    Shape chowsFirst() const
    {
        Shape shape = m_whole;
        takeChows(shape);
        takePungs(shape);
        return shape;
    }
    Shape pungsFirst() const
    {
        Shape shape = m_whole;
        takePungs(shape);
        takeChows(shape);
        return shape;
    }
    // Two tiles of a chow, from what another split has left over.
    Shape partialChows(const Shape& from) const
    {
        Shape shape = from;
        shape.melds = 0;
        for (const MahCode mah : m_kinds)
            if (from.copies[mah] > 0)
                for (const MahList& chow : m_chows[mah]) {
                    const auto self = std::find(chow.begin(), chow.end(), mah);
                    for (auto other = chow.begin(); other != chow.end(); ++other)
                        if (other != self)
                            shape.takeAll(std::array{mah, *other});
                }
        return shape;
    }
    Shape partialPungs(const Shape& from) const
    {
        Shape shape = from;
        shape.melds = 0;
        for (const MahCode mah : m_kinds)
            if (from.copies[mah] > 0)
                for (const MahList& pung : m_pungs[mah])
                    if (!takeAllButOne(shape, pung, mah))
                        break;
        return shape;
    }
    // In the order of the hand. Melds take the first copies of a tile, the last ones are left.
    MahList rest(Shape shape) const
    {
        MahList mahs(shape.left);
        auto place = mahs.rbegin();
        for (auto mah = m_hand.rbegin(); mah != m_hand.rend(); ++mah)
            if (shape.copies[*mah] > 0) {
                --shape.copies[*mah];
                *place++ = *mah;
            }
        return mahs;
    }

private:
    void takeChows(Shape& shape) const
    {
        for (const MahCode mah : m_kinds)
            for (const MahList& chow : m_chows[mah])
                shape.takeAll(chow);
    }
    void takePungs(Shape& shape) const
    {
        for (const MahCode mah : m_kinds)
            for (const MahList& pung : m_pungs[mah])
                if (!shape.take(pung))
                    break;
    }
    // With one more of the tile that the meld may lack.
    static bool takeAllButOne(Shape& shape, const MahList& meld, MahCode mah)
    {
        ++shape.copies[mah];
        ++shape.left;
        if (shape.take(meld))
            return true;
        --shape.copies[mah];
        --shape.left;
        return false;
    }

    const MahList& m_hand;
    const MahMelds& m_chows;
    const MahMelds& m_pungs;
    MahList m_kinds; // ascending
    Shape m_whole;
};

// What is left over when as many melds as possible are made, and of equal splits the one that
// leaves more partial melds.
MahList looseTiles(const Splits& splits)
{
    const Shape byChows = splits.chowsFirst();
    const Shape byPungs = splits.pungsFirst();
    if (byChows.melds != byPungs.melds)
        return splits.rest(byChows.melds > byPungs.melds ? byChows : byPungs);
    const auto partial = [&](const Shape& from) {
        return std::max(splits.partialChows(from).melds, splits.partialPungs(from).melds);
    };
    return splits.rest(partial(byPungs) > partial(byChows) ? byPungs : byChows);
}

} // namespace

bool CMahRule::get_ai_auto_play(const MahList& hand, MahCode& out) const
{
    const Splits splits(hand, m_chows, m_pungs);
    const Shape byChows = splits.chowsFirst();
    const Shape byPungs = splits.pungsFirst();
    // The split with more melds decides; when there is none, the one that leaves fewer loose tiles.
    const Shape& one = byPungs.melds > byChows.melds ? byPungs : byChows;
    const Shape& other = byChows.melds > byPungs.melds ? byChows : byPungs;
    if (one.left == 0)
        return false;

    struct Choice
    {
        Shape shape;
        const Shape& from;
    };
    const auto better = [&](auto partial) {
        const Choice first{(splits.*partial)(one), one};
        if (&one == &other)
            return first;
        const Choice second{(splits.*partial)(other), other};
        return second.shape.left < first.shape.left ? second : first;
    };
    const Choice chows = better(&Splits::partialChows);
    const Choice pungs = better(&Splits::partialPungs);
    const Choice& choice = chows.shape.melds > pungs.shape.melds ? chows : pungs;
    const MahList loose = splits.rest(choice.shape.left > 0 ? choice.shape : choice.from);
    if (loose.empty())
        return false;
    out = loose[lrand48() % loose.size()];
    return true;
}

bool CMahRule::get_ai_auto_chow(const MahList& hand, MahCode claimed, int16_t seat,
                                std::vector<TCOMB>& out) const
{
    return !hand.empty() && testchow(looseTiles({hand, m_chows, m_pungs}), claimed, seat, out);
}

bool CMahRule::get_ai_auto_pung(const MahList& hand, MahCode claimed, int16_t seat,
                                std::vector<TCOMB>& out) const
{
    return !hand.empty() && testpung(looseTiles({hand, m_chows, m_pungs}), claimed, seat, out);
}
