#pragma once

#include "FanTypes.h"
#include "MahData.h"
#include "MahFan.h"

#include <initializer_list>
#include <span>

// Helpers with which the rules of the fans are written. Only FanTypes*.cpp use them.

// Kinds of tiles, to be combined: classes as the rules of the table have them, ranks of the suits.
using TileKinds = uint32_t;
inline constexpr TileKinds CHARACTERS = 1 << SUIT_CHARACTERS;
inline constexpr TileKinds BAMBOOS = 1 << SUIT_BAMBOOS;
inline constexpr TileKinds DOTS = 1 << SUIT_DOTS;
inline constexpr TileKinds WINDS = 1 << SUIT_WINDS;
inline constexpr TileKinds DRAGONS = 1 << SUIT_DRAGONS;
inline constexpr TileKinds SUITED = CHARACTERS | BAMBOOS | DOTS;
inline constexpr TileKinds HONOURS = WINDS | DRAGONS;
constexpr TileKinds ranks(std::initializer_list<int> list)
{
    TileKinds kinds = 0;
    for (const int rank : list)
        kinds |= 0x100 << rank;
    return kinds;
}
inline constexpr TileKinds TERMINALS = ranks({1, 9});

// Kinds of groups: melds on the table and groups of the separated hand alike.
inline bool isOneOf(uint8_t flag, std::initializer_list<uint8_t> flags)
{
    return std::find(flags.begin(), flags.end(), flag) != flags.end();
}
inline bool isChow(const TCOMB& comb)
{
    return comb.flag == COMB_CHOW || comb.flag == COMB_SEP_CHOW;
}
inline bool isKong(const TCOMB& comb)
{
    return isOneOf(comb.flag, {COMB_MKONG, COMB_CKONG, COMB_TKONG});
}
// Three or four of a tile.
inline bool isTriple(const TCOMB& comb)
{
    return isKong(comb) || comb.flag == COMB_PUNG || comb.flag == COMB_SEP_PUNG;
}
inline bool isPair(const TCOMB& comb)
{
    return comb.flag == COMB_SEP_PAIR;
}
inline bool isConcealedTriple(const TCOMB& comb)
{
    return comb.flag == COMB_CKONG || comb.flag == COMB_SEP_PUNG;
}
inline MahCode first(const TCOMB& comb)
{
    return comb.patmahs.empty() ? 0 : comb.patmahs.front();
}

// The split of a winning hand that the engine is scoring, as a fan's rule sees it. A group's tiles
// are those it counts as; the hand means the standing tiles and the winning one, as they lie.
struct FanHand
{
    CMahFan& mf;
    const CMahData& md;
    const CMahRule& mr;
    int16_t seat;
    bool test; // in the engine's pass over all its fans

    // Another fan in the same split.
    template <class FAN> int16_t count() const { return count_fan(FAN::ID, mf, seat, test); }
    template <class FAN> bool has() const { return count<FAN>() != 0; }

    TileKinds kinds(MahCode mah) const
    {
        const int rank = isSuited(mah) ? rankOf(mah) : 0;
        return 1 << mr.getsuit(mah) | (rank ? 0x100 << rank : 0);
    }
    bool is(MahCode mah, TileKinds wanted) const { return (kinds(mah) & wanted) != 0; }

    // Tiles
    template <class Test> bool anyTile(Test test) const
    {
        return mf.anycomb([&](const TCOMB& comb) {
            return std::any_of(comb.patmahs.begin(), comb.patmahs.end(), test);
        });
    }
    template <class Test> bool allTiles(Test test) const
    {
        return !anyTile([&](MahCode mah) { return !test(mah); });
    }
    bool anyTileIs(TileKinds wanted) const
    {
        return anyTile([&](MahCode mah) { return is(mah, wanted); });
    }
    bool allTilesAre(TileKinds wanted) const
    {
        return allTiles([&](MahCode mah) { return is(mah, wanted); });
    }
    std::array<uint8_t, 256> tileCounts() const;
    // The tiles as they stand, with the winning tile last.
    MahList hand() const;
    template <class Test> bool anyInHand(Test test) const
    {
        const MahList mahs = hand();
        return std::any_of(mahs.begin(), mahs.end(), test);
    }
    MahList winningTiles() const;

    // Groups
    template <class Visit> void eachGroup(Visit visit) const
    {
        for (const std::vector<TCOMB>* combs : {&mf.getfixes(), &mf.getunfixes()})
            std::for_each(combs->begin(), combs->end(), visit);
    }
    // The classes that occur, each group by the first of its tiles that read doesn't turn into 0.
    template <class Read> TileKinds classes(Read read) const
    {
        TileKinds found = 0;
        eachGroup([&](const TCOMB& comb) {
            for (const MahCode mah : comb.patmahs)
                if (const MahCode face = read(mah)) {
                    found |= kinds(face);
                    break;
                }
        });
        return found & (SUITED | HONOURS);
    }
    bool firstIs(const TCOMB& comb, TileKinds wanted) const { return is(first(comb), wanted); }
    bool holds(const TCOMB& comb, TileKinds wanted) const;
    int triples(TileKinds wanted = ~0u) const;
    int chows(MahCode from) const { return mf.get_chow_cnt(from); }
    int pungs(MahCode mah) const { return mf.get_pung_cnt(mah); }
    int kongs(MahCode mah) const { return mf.get_kong_cnt(mah); }
    int pairs(MahCode mah) const { return mf.get_dbl_cnt(mah); }
    bool hasTriple(MahCode mah) const { return pungs(mah) > 0 || kongs(mah) > 0; }
    // The same rank in the other two suits.
    static std::array<MahCode, 2> otherSuits(MahCode mah);
    // Whether test holds for this tile and the next two ranks, each in a suit of its own. Winds and
    // dragons go on from the dots as further suits: 1s, 2p and the third wind will do.
    template <class Test> static bool stairOverSuits(MahCode mah, Test test)
    {
        constexpr int steps[][2] = {{0x11, 0x22},  {0x12, 0x21},   {-0x0F, 0x12},
                                    {-0x0E, 0x11}, {-0x0F, -0x1E}, {-0x0E, -0x1F}};
        return test(mah) && std::any_of(std::begin(steps), std::end(steps), [&](const auto& step) {
                   return test(mah + step[0]) && test(mah + step[1]);
               });
    }
    const std::vector<TCOMB>& melds() const { return md.playerOrEmpty(seat).combs; }

    // How it was won
    bool selfDrawn() const { return md.getstate(0) == TURN_TAKE; }
    bool onDiscard() const { return md.getstate(0) == TURN_PLAY; }
    static bool isKongAction(uint8_t action)
    {
        return action >= TURN_MKONG && action <= TURN_TKONG;
    }
    bool shape(int16_t type) const { return mf.get_sep_type() == type; }
    int standingJokers() const { return md.get_stand_jokers_cnt(seat); }
};

// How often a fan is in a hand. A rule is a function or a lambda without a capture; true counts 1.
struct FanRule
{
    int32_t id;
    int16_t (*count)(const FanHand& hand);

    constexpr FanRule(int32_t fan, int16_t (*rule)(const FanHand&)) : id(fan), count(rule) {}
    template <class Rule>
    constexpr FanRule(int32_t fan, Rule)
        : id(fan), count([](const FanHand& hand) { return static_cast<int16_t>(Rule{}(hand)); })
    {
        static_assert(std::is_empty_v<Rule>, "a named rule returns int16_t");
    }
};

// The tables, by what their fans look at.
std::span<const FanRule> fansByTiles();
std::span<const FanRule> fansByTriples();
std::span<const FanRule> fansByChows();
std::span<const FanRule> fansByFreeChows();
std::span<const FanRule> fansByShape();
std::span<const FanRule> fansByWin();
std::span<const FanRule> fansOfVariant();
