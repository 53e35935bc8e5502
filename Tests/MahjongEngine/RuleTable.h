#pragma once

#include "MahRule.h"

#include <algorithm>
#include <random>

inline bool startsChow(MahCode mah)
{
    return isSuited(mah) && rankOf(mah) <= 7;
}

// A rule object with the usual tiles and melds, and hands to try it with.
struct RuleTable
{
    CMahRule rule;

    RuleTable()
    {
        for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_DRAGONS; ++suit)
            rule.add_by_suit(suit);
        for (const MahCode mah : kinds()) {
            if (startsChow(mah))
                rule.addchow(chowFrom(mah));
            rule.addpung(MahList(3, mah));
            rule.addmkong(MahList(4, mah));
            rule.addckong(MahList(4, mah));
            rule.addtkong(MahList(4, mah));
        }
    }

    // The 34 kinds of tiles that hands are made of.
    static const MahList& kinds()
    {
        static const MahList all = [] {
            MahList mahs;
            for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_DRAGONS; ++suit)
                for (int mah = MAH_SUITS[suit].first; mah <= MAH_SUITS[suit].last; ++mah)
                    mahs.push_back(static_cast<MahCode>(mah));
            return mahs;
        }();
        return all;
    }
};

// Random hands that win about half of the time, never with more than four of a tile. The tiles are
// drawn from a few neighbours, so that they combine in many ways.
class HandMaker
{
public:
    explicit HandMaker(uint32_t seed) : m_random(seed) {}

    int below(int limit) { return static_cast<int>(m_random() % limit); }

    // Groups of three and a pair, some tiles taken away for jokers, now and then one exchanged.
    MahList hand(int groups, int jokers)
    {
        MahList mahs;
        do {
            mahs.clear();
            const int from = below(34);
            const int width = 3 + below(12);
            const auto kind = [&] { return RuleTable::kinds()[(from + below(width)) % 34]; };
            const MahCode pair = kind();
            mahs = {pair, pair};
            while (groups * 3 + 2 > static_cast<int>(mahs.size())) {
                const MahCode mah = kind();
                const bool chow = startsChow(mah) && below(4) > 0;
                for (int i = 0; i < 3; ++i)
                    mahs.push_back(static_cast<MahCode>(mah + (chow ? i : 0)));
            }
            std::shuffle(mahs.begin(), mahs.end(), m_random);
            mahs.resize(mahs.size() - jokers);
            if (below(2) && !mahs.empty())
                mahs.back() = kind();
        } while (std::any_of(mahs.begin(), mahs.end(), [&](MahCode mah) {
            return std::count(mahs.begin(), mahs.end(), mah) > 4;
        }));
        std::sort(mahs.begin(), mahs.end());
        return mahs;
    }

private:
    std::mt19937 m_random;
};
