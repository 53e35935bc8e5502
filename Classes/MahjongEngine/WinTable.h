#pragma once

#include "MahRule.h"

#include <span>

// What counted tiles lack to be nothing but chows and pungs: the fewest jokers that complete them,
// without a pair and with one. Three jokers more always make another group.
struct TLACK
{
    int32_t groups = 0;
    int32_t withPair = 0;

    bool splits3n(int32_t jokers) const { return fills(groups, jokers); }
    bool splits3n2(int32_t jokers) const { return fills(withPair, jokers); }

private:
    static bool fills(int32_t lack, int32_t jokers)
    {
        return jokers >= lack && (jokers - lack) % 3 == 0;
    }
};

// Copies by tile code, as in MahCounts.
using MahCountsView = std::span<const uint8_t, std::tuple_size_v<MahCounts>>;

// The most copies of a tile that the table knows: as many as a wall has.
inline constexpr uint8_t MAH_COPIES = 4;
bool fitTable(MahCountsView counts);

// Both need counts that fit. Chows in the three suits, pungs everywhere. Tiles of other suits are
// not looked at.
TLACK lackOf(MahCountsView counts);
// Honours form chows too: any three winds, the three dragons.
TLACK lackWithHonourChows(MahCountsView counts);
