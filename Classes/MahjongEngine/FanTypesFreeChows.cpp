#include "FanHand.h"

// Fans by chows that no earlier fan has claimed. Most of them claim what they count, so that the
// same two chows don't score twice: here the order in which fans are tried matters most.

namespace {

using Hand = const FanHand&;

struct FreeChows
{
    CMahFan& mf;

    const std::vector<TCOMB>& free() const { return mf.getunfixes(); }
    int freeCount(MahCode from) const { return mf.get_chow_cnt(mf.getunfixes(), from); }
    int claimedCount(MahCode from) const { return mf.get_chow_cnt(mf.getfixes(), from); }
    // The first free chow from each of these tiles on.
    std::vector<TCOMB> firstOf(std::initializer_list<MahCode> tiles) const
    {
        std::vector<TCOMB> chows;
        for (const MahCode from : tiles)
            mf.get_chowcombs(chows, from, 0);
        return chows;
    }
    std::vector<TCOMB> allOf(MahCode from) const
    {
        std::vector<TCOMB> chows;
        mf.get_chowcombs(chows, from);
        return chows;
    }
    void claim(const std::vector<TCOMB>& chows) const
    {
        CMahBaseFunc::delcombs(mf.getunfixes(), chows);
        CMahBaseFunc::addcombs(mf.getfixes(), chows);
    }
};

// The free chows in turn. After a claim the walk starts over, unless a single group is left.
class FreeChowWalk
{
public:
    explicit FreeChowWalk(const CMahFan& fan) : m_free(fan.getunfixes()) {}

    // The first tile of the next chow, or 0 at the end.
    MahCode next()
    {
        while (m_next < m_free.size()) {
            const TCOMB& comb = m_free[m_next++];
            if (isChow(comb) && comb.patmahs.size() == 3)
                return first(comb);
        }
        return 0;
    }
    void restart() { m_next = m_free.size() > 1 ? 0 : m_free.size(); }

private:
    const std::vector<TCOMB>& m_free;
    std::size_t m_next = 0;
};

// The groups that are claimed and free, to be put back after a fan that was only asked.
class SavedClaims
{
public:
    explicit SavedClaims(CMahFan& fan)
        : m_fan(fan), m_fixes(fan.getfixes()), m_unfixes(fan.getunfixes())
    {
    }
    void putBack() const
    {
        m_fan.setfixes(m_fixes);
        m_fan.setunfixes(m_unfixes);
    }

private:
    CMahFan& m_fan;
    std::vector<TCOMB> m_fixes;
    std::vector<TCOMB> m_unfixes;
};

// Members of pairs were counted one by one.
int halved(int count)
{
    return count % 2 ? count : count / 2;
}

// The same chow three times.
int16_t yiSeSanTongShun(Hand h)
{
    const FreeChows chows{h.mf};
    for (const TCOMB& comb : chows.free())
        if (isChow(comb) && chows.freeCount(first(comb)) == 3) {
            chows.claim(chows.allOf(first(comb)));
            return 1;
        }
    return 0;
}

// A whole straight: 123, 456 and 789.
int16_t qingLong(Hand h)
{
    const FreeChows chows{h.mf};
    for (const TCOMB& comb : chows.free()) {
        const MahCode one = first(comb);
        if (isChow(comb) && h.is(one, ranks({1})) && chows.freeCount(one) &&
            chows.freeCount(one + 3) && chows.freeCount(one + 6)) {
            if (h.test)
                chows.claim(chows.firstOf({one, MahCode(one + 3), MahCode(one + 6)}));
            return 1;
        }
    }
    return 0;
}

// The same chow in all three suits. Gives back whatever earlier fans had claimed.
int16_t sanSeSanTongShun(Hand h)
{
    const FreeChows chows{h.mf};
    for (const TCOMB& comb : chows.free()) {
        const MahCode from = first(comb);
        const auto [one, other] = h.otherSuits(from);
        if (chows.freeCount(from) && chows.freeCount(one) && chows.freeCount(other)) {
            const std::vector<TCOMB> three = chows.firstOf({from, one, other});
            std::vector<TCOMB> rest;
            h.mf.getcombs(rest);
            CMahBaseFunc::delcombs(rest, three);
            h.mf.setfixes(three);
            h.mf.setunfixes(rest);
            return 1;
        }
    }
    return 0;
}

// The same chow twice.
int16_t yiBanGao(Hand h)
{
    const FreeChows chows{h.mf};
    FreeChowWalk walk(h.mf);
    int count = 0;
    while (const MahCode from = walk.next()) {
        const int claimed = chows.claimedCount(from);
        const int free = chows.freeCount(from);
        if (!free || claimed + free != 2)
            continue;
        ++count;
        if (claimed) {
            chows.claim(chows.allOf(from));
            walk.restart();
        }
    }
    // Two pairs count as one, since each of their four members was counted.
    return count == 4 ? 1 : halved(count);
}

// With two groups left, a straight and a pair of chows over all groups have used up the hand. When
// that is so the claims stay as those two fans made them.
bool isUsedUp(Hand h)
{
    if (h.mf.getunfixes().size() != 2)
        return false;
    const SavedClaims saved(h.mf);
    std::vector<TCOMB> all;
    h.mf.getcombs(all);
    h.mf.setfixes({});
    h.mf.setunfixes(all);
    if (h.count<_IsFanTypeQingLong>() == 1 && h.count<_IsFanTypeYiBanGao>() == 1)
        return true;
    saved.putBack();
    return false;
}

// Two chows that go on from one another, as 123 and 456.
int16_t lianLiu(Hand h)
{
    if (isUsedUp(h))
        return 0;
    const FreeChows chows{h.mf};
    FreeChowWalk walk(h.mf);
    int count = 0;
    while (const MahCode from = walk.next()) {
        const MahCode next = from + 3;
        const MahCode last = from + 6;
        const int free = chows.freeCount(from);
        if (!free)
            continue;
        const bool isOne = h.is(from, ranks({1}));
        const int claimedBefore = h.is(from, ranks({1, 2, 3})) ? 0 : chows.claimedCount(from - 3);
        const int claimed = chows.claimedCount(from);
        const int claimedNext = chows.claimedCount(next);
        const int claimedLast = isOne ? chows.claimedCount(last) : 0;
        const int freeNext = chows.freeCount(next);
        const int freeLast = isOne ? chows.freeCount(last) : 0;

        std::vector<TCOMB> used;
        const auto use = [&](MahCode tile) { h.mf.get_chowcombs(used, tile); };
        if (!claimedBefore && !claimed && !claimedNext && !claimedLast) {
            if (freeLast || !freeNext) // in a whole straight 456 and 789 go first
                continue;
            if (free == 2 && freeNext == 2)
                return 2;
            if (free + freeNext == 3)
                return 1;
            count += free == 1 && freeNext == 1;
            use(from);
            use(next);
        } else { // each free chow counts that stands beside a claimed one
            if (claimedBefore || claimedNext) {
                count += free;
                use(from);
            }
            if (freeNext && (claimed || claimedLast)) {
                count += freeNext;
                use(next);
            }
            if (freeLast && claimedNext) {
                count += freeLast;
                use(last);
            }
        }
        if (!used.empty()) {
            chows.claim(used);
            walk.restart();
        }
    }
    return count;
}

// The two ends of a suit, 123 and 789.
int16_t laoShaoFu(Hand h)
{
    if (isUsedUp(h))
        return 0;
    const FreeChows chows{h.mf};
    FreeChowWalk walk(h.mf);
    int count = 0;
    while (const MahCode from = walk.next()) {
        if (!h.is(from, ranks({1, 7})) || !chows.freeCount(from))
            continue;
        const MahCode low = h.is(from, ranks({1})) ? from : from - 6;
        const MahCode high = low + 6;
        const int claimedLow = chows.claimedCount(low);
        const int claimedHigh = chows.claimedCount(high);
        const int freeLow = chows.freeCount(low);
        const int freeHigh = chows.freeCount(high);
        if (!claimedLow && !claimedHigh) {
            if (freeLow == 2 && freeHigh == 2)
                return 2;
            if (freeLow && freeHigh && freeLow + freeHigh == 3)
                return 1;
            count += freeLow == 1 && freeHigh == 1;
        } else {
            count += (claimedHigh ? freeLow : 0) + (claimedLow ? freeHigh : 0);
        }
    }
    return halved(count);
}

// Whether this fan would be counted twice if it were tried now.
template <class FAN> bool wouldCountTwice(Hand h)
{
    const SavedClaims saved(h.mf);
    const int count = h.count<FAN>();
    saved.putBack();
    return count == 2;
}

// The same chow in two suits.
int16_t xiXiangFeng(Hand h)
{
    const FreeChows chows{h.mf};
    FreeChowWalk walk(h.mf);
    int count = 0;
    while (const MahCode from = walk.next()) {
        if (!h.chows(from))
            continue;
        const auto [one, other] = h.otherSuits(from);
        const int claimedOne = chows.claimedCount(one);
        const int claimedOther = chows.claimedCount(other);
        const int free = chows.freeCount(from);
        const int freeOne = chows.freeCount(one);
        const int freeOther = chows.freeCount(other);
        const bool twice = freeOne == 2 || freeOther == 2;
        const bool once = freeOne == 1 || freeOther == 1;
        if (claimedOne || claimedOther) {
            if (free == 2 && (claimedOne == 2 || claimedOther == 2))
                return 1;
            count += free;
            if (free) {
                chows.claim(chows.allOf(from));
                walk.restart();
            }
        } else if (free == 1 && twice) {
            return 1;
        } else if (free == 1 && once) {
            // Two runs of six or two pairs of ends over the same chows go first.
            if (wouldCountTwice<_IsFanTypeLianLiu>(h) || wouldCountTwice<_IsFanTypeLaoShaoFu>(h))
                return 1;
            ++count;
        } else if (free == 2 && (twice || once)) {
            return twice ? 2 : 1;
        }
    }
    return halved(count);
}

// Ones and nines in two suits, the fives of the third as a pair.
int16_t sanSeShuangLongHui(Hand h)
{
    TileKinds pair = 0;
    TileKinds ones = 0;
    h.eachGroup([&](const TCOMB& comb) {
        if (!pair && isPair(comb) && h.firstIs(comb, ranks({5})))
            pair = h.kinds(first(comb)) & SUITED;
        if (h.firstIs(comb, ranks({1})))
            ones |= h.kinds(first(comb)) & SUITED;
    });
    return pair && (pair | ones) == SUITED && wouldCountTwice<_IsFanTypeLaoShaoFu>(h);
}

constexpr FanRule RULES[] = {
    {_IsFanTypeYiSeSanTongShun::ID, yiSeSanTongShun},
    {_IsFanTypeQingLong::ID, qingLong},
    {_IsFanTypeSanSeShuangLongHui::ID, sanSeShuangLongHui},
    {_IsFanTypeSanSeSanTongShun::ID, sanSeSanTongShun},
    {_IsFanTypeYiBanGao::ID, yiBanGao},
    {_IsFanTypeXiXiangFeng::ID, xiXiangFeng},
    {_IsFanTypeLianLiu::ID, lianLiu},
    {_IsFanTypeLaoShaoFu::ID, laoShaoFu},
};

} // namespace

std::span<const FanRule> fansByFreeChows()
{
    return RULES;
}
