#include "FanHand.h"

// Fans by chows, whether earlier fans used them or not.

namespace {

using Hand = const FanHand&;

// Chows of one suit that start at this tile and at every step further.
bool chowsFrom(Hand h, MahCode mah, int count, int step)
{
    for (int i = 0; i < count; ++i)
        if (!h.chows(mah + i * step))
            return false;
    return true;
}

// 123, 456 and 789, each in a suit of its own.
int16_t huaLong(Hand h)
{
    constexpr MahCode straights[][3] = {{0x11, 0x24, 0x37}, {0x11, 0x34, 0x27}, {0x21, 0x14, 0x37},
                                        {0x21, 0x34, 0x17}, {0x31, 0x24, 0x17}, {0x31, 0x14, 0x27}};
    return h.shape(SEP_3N2) &&
           std::any_of(std::begin(straights), std::end(straights), [&](const auto& chow) {
               return h.chows(chow[0]) && h.chows(chow[1]) && h.chows(chow[2]);
           });
}

int16_t yiSeShuangLongHui(Hand h)
{
    if (h.mf.countcombs() != 5)
        return 0;
    for (const MahCode suit : {0x10, 0x20, 0x30})
        if (h.chows(suit + 1) == 2 && h.pairs(suit + 5) == 1 && h.chows(suit + 7) == 2)
            return 1;
    return 0;
}

// Four chows and a pair that is no honour.
int16_t pingHu(Hand h)
{
    const auto spoils = [&](const TCOMB& comb) {
        return isTriple(comb) || comb.flag == COMB_LKONG ||
               (isPair(comb) && h.firstIs(comb, HONOURS));
    };
    return !h.mf.anycomb(spoils) && h.mf.countcombs(isChow) == 4;
}

bool suitHasChows(Hand h, int count)
{
    const auto inSuit = [&](TileKinds suit) {
        return h.mf.countcombs([&](const TCOMB& comb) {
            return isChow(comb) && h.firstIs(comb, suit);
        }) == count;
    };
    return inSuit(CHARACTERS) || inSuit(BAMBOOS) || inSuit(DOTS);
}

// Reads the hand three tiles at a time, as it is stored.
bool suitHasChowsInHand(Hand h, int count)
{
    std::array<int, SUIT_COUNT> counts{};
    const MahList hand = h.hand();
    for (std::size_t i = 0; i < hand.size(); i += 3)
        if (h.chows(hand[i]))
            ++counts[h.mr.getsuit(hand[i])];
    return std::find(counts.begin(), counts.end(), count) != counts.end();
}

bool inChow(Hand h, MahCode mah)
{
    return h.chows(mah) || h.chows(mah - 1) || h.chows(mah - 2);
}

// All four of a tile: a pung and a chow through it, a pair and two chows, or two pairs. Of the two
// chows one has to start with the tile.
bool isSiHeYi(Hand h, MahCode mah)
{
    return h.pungs(mah) && inChow(h, mah);
}
bool isSiHeEr(Hand h, MahCode mah)
{
    return h.pairs(mah) &&
           (h.chows(mah) >= 2 || (h.chows(mah) && (h.chows(mah - 1) || h.chows(mah - 2))));
}
bool isSiHeSi(Hand h, MahCode mah)
{
    return isSiHeYi(h, mah) || h.pairs(mah) >= 2;
}

// How many fives of each suit lie in chows.
std::array<int, 3> fivesInChows(Hand h)
{
    std::array<int, 3> counts{};
    h.eachGroup([&](const TCOMB& comb) {
        if (isChow(comb))
            for (int i = 0; i < 3; ++i)
                counts[i] += CMahBaseFunc::countmah(comb.patmahs, 0x15 + i * 0x10);
    });
    return counts;
}

// Fives of the hand through which some chow runs.
int fivesInHand(Hand h)
{
    const MahList hand = h.hand();
    return std::count_if(hand.begin(), hand.end(),
                         [&](MahCode mah) { return h.is(mah, ranks({5})) && inChow(h, mah); });
}

// The concealed form of a fan asks the same of a tile, but the tile has to stand in the hand.
template <bool (*TEST)(Hand h, MahCode mah)> int16_t ofAnyTile(Hand h)
{
    return h.anyTile([&](MahCode mah) { return TEST(h, mah); });
}
template <bool (*TEST)(Hand h, MahCode mah)> int16_t ofHandTile(Hand h)
{
    return h.anyInHand([&](MahCode mah) { return TEST(h, mah); });
}
bool isTwin(Hand h, MahCode mah)
{
    return h.chows(mah) >= 2;
}
template <int COUNT> bool isStair(Hand h, MahCode mah)
{
    return chowsFrom(h, mah, COUNT, 1) || chowsFrom(h, mah, COUNT, 2);
}
template <int COUNT> bool isStraight(Hand h, MahCode mah)
{
    return chowsFrom(h, mah, COUNT, 3);
}

constexpr FanRule RULES[] = {
    // The same chow
    {_IsFanTypeYiSeSiTongShun::ID,
     [](Hand h) {
         return h.mf.anycomb([&](const TCOMB& comb) {
             return isChow(comb) && h.mf.get_comb_cnt(comb.patmahs) == 4;
         });
     }},
    {_IsFanTypeZiMeiFu::ID, ofAnyTile<isTwin>},
    {_IsFanTypeAnZiMeiFu::ID, ofHandTile<isTwin>},
    {_IsFanTypeAnSanFuTong::ID,
     [](Hand h) {
         return h.anyInHand([&](MahCode mah) {
             return h.chows(mah) && h.chows(mah + 0x10) && h.chows(mah + 0x20);
         });
     }},

    // Chows one or two ranks apart
    {_IsFanTypeYiSeSiBuGao::ID, ofAnyTile<isStair<4>>},
    {_IsFanTypeYiSeSanBuGao::ID, ofAnyTile<isStair<3>>},
    {_IsFanTypeSanSeSanBuGao::ID,
     [](Hand h) {
         return h.anyTile([&](MahCode mah) {
             return h.stairOverSuits(mah, [&](MahCode from) { return h.chows(from) > 0; });
         });
     }},

    // Chows that go on from one another
    {_IsFanTypeHuaLong::ID, huaLong},
    {_IsFanTypeBanTiaoLong::ID, ofAnyTile<isStraight<2>>},
    {_IsFanTypeAnBanTiaoLong::ID, ofHandTile<isStraight<2>>},
    {_IsFanTypeYiTiaoLong::ID, ofAnyTile<isStraight<3>>},
    {_IsFanTypeAnYiTiaoLong::ID, ofHandTile<isStraight<3>>},
    {_IsFanTypeYiSeShuangLongHui::ID, yiSeShuangLongHui},

    // How many
    {_IsFanTypePingHu::ID, pingHu},
    {_IsFanTypeQingSanFu::ID, [](Hand h) { return suitHasChows(h, 3); }},
    {_IsFanTypeQingSiFu::ID, [](Hand h) { return suitHasChows(h, 4); }},
    {_IsFanTypeAnQingSanFu::ID, [](Hand h) { return suitHasChowsInHand(h, 3); }},
    {_IsFanTypeAnQingSiFu::ID, [](Hand h) { return suitHasChowsInHand(h, 4); }},

    // Four of a tile in different groups
    {_IsFanTypeSiHeYi::ID, ofAnyTile<isSiHeYi>},
    {_IsFanTypeAnSiHeYi::ID, ofHandTile<isSiHeYi>},
    {_IsFanTypeSiHeEr::ID, ofAnyTile<isSiHeEr>},
    {_IsFanTypeAnSiHeEr::ID, ofHandTile<isSiHeEr>},
    {_IsFanTypeSiHeSi::ID, ofAnyTile<isSiHeSi>},
    {_IsFanTypeAnSiHeSi::ID, ofHandTile<isSiHeSi>},

    // Chows through a five. In hand, three fives of one suit do as well as one of each.
    {_IsFanTypeSanFuWu::ID,
     [](Hand h) {
         const auto [characters, bamboos, dots] = fivesInChows(h);
         return characters && bamboos && dots;
     }},
    {_IsFanTypeSiFuWu::ID,
     [](Hand h) {
         const auto [characters, bamboos, dots] = fivesInChows(h);
         return characters + bamboos + dots >= 4;
     }},
    {_IsFanTypeAnSanFuWu::ID, [](Hand h) { return fivesInHand(h) >= 3; }},
    {_IsFanTypeAnSiFuWu::ID, [](Hand h) { return fivesInHand(h) >= 4; }},
};

} // namespace

std::span<const FanRule> fansByChows()
{
    return RULES;
}
