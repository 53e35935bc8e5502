/*
 * Answers whether tile counts form a winning shape, without saying how they split, and puts a hand
 * in its display order. format_each_count() turns a hand into counts and a number of jokers, which
 * the HuTest methods take. Most of these first mask the counts with inrange(). Shapes of threes
 * are looked up in the win table, while the others are counted directly.
 */
#include "WinTable.h"

#include <algorithm>
#include <bitset>
#include <numeric>

namespace {

constexpr MahCode kOrphans[] = {0x11, 0x19, 0x21, 0x29, 0x31, 0x39, 0x41,
                                0x42, 0x43, 0x44, 0x51, 0x52, 0x53};

// Single suited tiles, the ranks of a suit as far apart as allowed(rank, previous rank) says.
template <class Allowed> bool singles(const MahCounts& counts, Allowed allowed)
{
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_DOTS; ++suit) {
        uint8_t previous = 0;
        for (uint8_t rank = 1; rank <= 9; ++rank) {
            const uint8_t copies = counts[suit << 4 | rank];
            if (copies == 0)
                continue;
            if (copies > 1 || !allowed(rank, previous))
                return false;
            previous = rank;
        }
    }
    return true;
}

// Ranks 1-4-7 and 1-5-9 pass, 1-3 does not. A previous rank of 0 means that the suit has had no
// tile yet.
bool unconnected(const MahCounts& counts)
{
    return singles(counts, [](uint8_t rank, uint8_t previous) {
        return previous == 0 || rank - previous >= 3;
    });
}

// Every rank in one suit only, 1-4-7, 2-5-8 and 3-6-9 together.
bool knitted(const MahCounts& counts, std::bitset<10>& ranks)
{
    return singles(counts, [&](uint8_t rank, uint8_t previous) {
        const bool free = !ranks[rank] && (previous == 0 || (rank - previous) % 3 == 0);
        ranks.set(rank);
        return free;
    });
}

} // namespace

bool CMahRule::format_each_count(const MahList& mahs, const TJOKERDATA& data, MahCounts& counts,
                                 uint8_t& jokers) const
{
    // Both results are reset here, so callers may pass an array that was never filled.
    counts.fill(0);
    jokers = 0;
    for (const MahCode mah : mahs) {
        if (!ismah(mah))
            continue;
        const MahCode value = mahval(mah, data);
        if (value == MAH_AS_JOKER)
            ++jokers;
        else if (value < counts.size()) // tiles that come in messages can have any code
            ++counts[value];
    }
    return true;
}

// Flowers do not belong to a winning shape, except where one lies between the tiles of a suit.
MahCounts CMahRule::inrange(const MahCounts& counts) const
{
    MahCounts result;
    // A bitwise mask: an entry must have all bits set to keep a count. With a mere 1, two copies
    // would become 2 & 1 = 0.
    for (std::size_t i = 0; i < counts.size(); ++i)
        result[i] = counts[i] & m_inRange[i];
    return result;
}

int32_t CMahRule::GetCardCount(const MahCounts& counts) const
{
    const MahCounts tiles = inrange(counts);
    return std::accumulate(tiles.begin(), tiles.end(), 0);
}

bool CMahRule::HuTest_3n2(const MahCounts& counts, int32_t jokers) const
{
    const MahCounts tiles = inrange(counts);
    // fitTable() has to come first: it guards the lookup that follows.
    return fitTable(tiles) && lackOf(tiles).splits3n2(jokers);
}

bool CMahRule::HuTest_3n2Ex(const MahCounts& counts, int32_t jokers) const
{
    const MahCounts tiles = inrange(counts);
    return fitTable(tiles) && lackWithHonourChows(tiles).splits3n2(jokers);
}

bool CMahRule::HuTest_3n(const MahCounts& counts, int32_t jokers) const
{
    const MahCounts tiles = inrange(counts);
    return fitTable(tiles) && lackOf(tiles).splits3n(jokers);
}

bool CMahRule::HuTest_3nEx(const MahCounts& counts, int32_t jokers) const
{
    const MahCounts tiles = inrange(counts);
    return fitTable(tiles) && lackWithHonourChows(tiles).splits3n(jokers);
}

bool CMahRule::HuTest_2n(const MahCounts& counts, int32_t jokers) const
{
    const MahCounts tiles = inrange(counts);
    const auto singles =
        std::count_if(tiles.begin(), tiles.end(), [](uint8_t copies) { return copies % 2 == 1; });
    // Each kind with an odd count needs one joker, and the jokers left over must pair among
    // themselves. Three odd kinds pass with five jokers but not with four.
    return singles <= jokers && (jokers - singles) % 2 == 0;
}

bool CMahRule::HuTest_13Yao(const MahCounts& counts, int32_t jokers) const
{
    int32_t tiles = jokers;
    int32_t pairs = 0;
    for (const MahCode mah : kOrphans) {
        if (counts[mah] > 2)
            return false;
        tiles += counts[mah];
        pairs += counts[mah] == 2;
    }
    // Any other tile in a hand of 14 makes the sum fall short. The limit on pairs is needed too:
    // two pairs and ten singles also make 14, but cover only 12 of the 13 kinds.
    return tiles == 14 && pairs <= 1;
}

bool CMahRule::honourcopies(const MahCounts& counts, uint8_t least, uint8_t most) const
{
    // The range also runs over the codes between the winds and the dragons; m_inRange decides
    // which ones count.
    for (int mah = MAH_EAST; mah <= MAH_WHITE; ++mah)
        if (m_inRange[mah] && (counts[mah] < least || counts[mah] > most))
            return false;
    return true;
}

bool CMahRule::HuTest_BuDa(const MahCounts& counts) const
{
    return unconnected(inrange(counts)) && honourcopies(counts, 0, 1);
}

bool CMahRule::HuTest_BuDa_ALL(const MahCounts& counts) const
{
    std::bitset<10> ranks;
    // All nine ranks, each once, use nine of the 14 tiles and leave five for single honours.
    return GetCardCount(counts) == 14 && honourcopies(counts, 0, 1) &&
           knitted(inrange(counts), ranks) && ranks.count() == 9;
}

bool CMahRule::HuTest_BuDa_Part(const MahCounts& counts) const
{
    return unconnected(inrange(counts));
}

bool CMahRule::HuTest_7Xing_BuKao(const MahCounts& counts) const
{
    std::bitset<10> ranks;
    // With all seven honours in play, one of each leaves seven suited tiles.
    return GetCardCount(counts) == 14 && honourcopies(counts, 1, 1) &&
           knitted(inrange(counts), ranks);
}

bool CMahRule::HuTest_7Xing_BuKao_Part(const MahCounts& counts) const
{
    return honourcopies(counts, 1, 1) && unconnected(inrange(counts));
}

bool CMahRule::ordermahs(MahList& mahs, const TJOKERDATA& data)
{
    auto rest = mahs.begin();
    // Moves the jokers to the front, in the order of data.jokers. The tile swapped back was
    // already passed over in this round, so no joker is missed.
    for (const MahCode joker : data.jokers)
        for (auto mah = rest; mah != mahs.end(); ++mah)
            if (*mah == joker)
                std::iter_swap(rest++, mah);
    if (data.instds.empty()) {
        std::sort(rest, mahs.end());
        return true;
    }
    // Both sides of a game must agree on the order, so this stays an exchange sort: with several
    // substitutes each pass sees other values.
    for (auto place = rest; place != mahs.end(); ++place)
        for (const MahCode instd : data.instds) {
            // With joker 0x15 and substitute 0x53, a 0x53 sorts as 0x15, between 0x14 and 0x16.
            const auto value = [&](MahCode mah) {
                return mah == instd && !data.jokers.empty() ? data.jokers.back() : mah;
            };
            for (auto mah = place + 1; mah != mahs.end(); ++mah) {
                // Without a joker a substitute has no tile to stand for, so it is never compared
                // with an ordinary tile.
                const bool comparable =
                    !data.jokers.empty() || (*place == instd) == (*mah == instd);
                if (comparable && value(*mah) < value(*place))
                    std::iter_swap(place, mah);
            }
        }
    return true;
}
