#pragma once

#include <cstdint>
#include <vector>

// A tile: suit in the high nibble, rank from 1 in the low; 0 is no tile. Characters 0x11-0x19,
// bamboos 0x21-0x29, dots 0x31-0x39, winds east, south, west, north 0x41-0x44, dragons red,
// green, white 0x51-0x53, flowers 0x61-0x6D. Which tiles are flowers, jokers and substitutes
// is decided by the rules of the table, not by the code.
using MahCode = uint8_t;
using MahList = std::vector<MahCode>;

enum MahSuit : uint8_t {
    SUIT_CHARACTERS = 1,
    SUIT_BAMBOOS,
    SUIT_DOTS,
    SUIT_WINDS,
    SUIT_DRAGONS,
    SUIT_FLOWERS,
    SUIT_OUTSIDE, // never part of the playing set
    SUIT_COUNT
};

struct MahSuitRange
{
    MahCode first;
    MahCode last;
};

inline constexpr MahSuitRange MAH_SUITS[SUIT_COUNT] = {
    {0, 0},       {0x11, 0x19}, {0x21, 0x29}, {0x31, 0x39},
    {0x41, 0x44}, {0x51, 0x53}, {0x61, 0x6D}, {0x71, 0x76},
};

constexpr uint8_t suitOf(MahCode mah)
{
    return mah >> 4;
}
constexpr uint8_t rankOf(MahCode mah)
{
    return mah & 0x0F;
}
// One of the three suits with ranks from 1 to 9.
constexpr bool isSuited(MahCode mah)
{
    return suitOf(mah) >= SUIT_CHARACTERS && suitOf(mah) <= SUIT_DOTS;
}

// The chow that begins with this tile.
inline MahList chowFrom(int first)
{
    return {static_cast<MahCode>(first), static_cast<MahCode>(first + 1),
            static_cast<MahCode>(first + 2)};
}

inline constexpr MahCode MAH_EAST = 0x41;
inline constexpr MahCode MAH_SOUTH = 0x42;
inline constexpr MahCode MAH_WEST = 0x43;
inline constexpr MahCode MAH_NORTH = 0x44;
inline constexpr MahCode MAH_RED = 0x51;
inline constexpr MahCode MAH_GREEN = 0x52;
inline constexpr MahCode MAH_WHITE = 0x53;
inline constexpr MahCode MAH_HIDDEN = 0x72;   // a tile whose face is not known
inline constexpr MahCode MAH_AS_JOKER = 0x76; // what a joker counts as

// The kind of a meld, or of a group of a separated hand.
enum CombFlag : uint8_t {
    COMB_NONE = 0,
    COMB_CHOW = 1,
    COMB_PUNG = 2,
    COMB_MKONG = 3, // on another seat's discard
    COMB_CKONG = 4, // concealed
    COMB_TKONG = 5, // fourth tile added to one's own exposed pung
    COMB_SEP_CHOW = 6,
    COMB_SEP_PUNG = 7,
    COMB_LKONG = 8, // counted apart from the other kongs
    COMB_SEP_PAIR = 9,
    COMB_SEP_JOKERS = 10,     // three jokers
    COMB_SEP_JOKER_PAIR = 11, // two jokers
    COMB_SEP_SPECIAL = 12,    // a whole hand of a special shape, or a knitted straight
    COMB_SEP_SINGLE = 13,     // the odd tile of the pairs-plus-single shape
};

// Of a meld with another seat's tile.
constexpr bool isExposed(uint8_t flag)
{
    return flag == COMB_CHOW || flag == COMB_PUNG || flag == COMB_MKONG || flag == COMB_TKONG;
}

// A meld that lies on the table, a meld that is offered as a choice, or one group of a hand.
struct TCOMB
{
    MahList mahs;      // as they lie, jokers by their own codes
    MahList patmahs;   // as they count, jokers replaced; not part of texts and messages
    MahList takemahs;  // taken from another seat
    int16_t seat = -1; // whom they were taken from
    uint8_t flag = COMB_NONE;

    void reset() { *this = TCOMB(); }
    // Order counts in all three lists: a chow is found again only as it was stored.
    bool operator==(const TCOMB& other) const = default;
};

// One way of splitting a winning hand.
struct TSEPHAND
{
    int16_t septype = 0;
    std::vector<TCOMB> combs;

    void reset() { *this = TSEPHAND(); }
};

struct TFANCNT
{
    int32_t id;
    int16_t count;
};

struct TJOKERDATA
{
    MahList jokers;
    MahList instds; // substitutes: played as the tile that became the joker

    void reset() { *this = TJOKERDATA(); }
};

// One marked position of the wall.
struct TWALLMAH
{
    int16_t index = 0;
    MahCode mah = 0;
};

// One throw of the dice.
struct TCHIPGROUP
{
    std::vector<uint8_t> chips; // in the order thrown
    int16_t seat = 0;

    void reset() { *this = TCHIPGROUP(); }
};
