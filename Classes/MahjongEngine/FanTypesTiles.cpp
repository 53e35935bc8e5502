#include "FanHand.h"

#include <bit>

// Fans by the tiles that a hand is made of.

namespace {

using Hand = const FanHand&;

bool isOneSuit(TileKinds classes)
{
    return std::has_single_bit(classes & SUITED);
}

bool allIn(Hand h, std::initializer_list<MahCode> mahs)
{
    return h.allTiles(
        [&](MahCode mah) { return std::find(mahs.begin(), mahs.end(), mah) != mahs.end(); });
}

bool eachGroupHas(Hand h, TileKinds wanted)
{
    return h.mf.allcombs([&](const TCOMB& comb) { return h.holds(comb, wanted); });
}

// Suited tiles of these ranks only.
bool allOfRanks(Hand h, std::initializer_list<int> list)
{
    return h.allTilesAre(ranks(list)) &&
           h.mf.allcombs([&](const TCOMB& comb) { return h.firstIs(comb, SUITED); });
}

// One suit, concealed, as 1112345678999 before the winning tile.
int16_t jiuLianBaoDeng(Hand h)
{
    const MahList won = h.winningTiles();
    if (h.mf.countcombs() != 5 || !h.melds().empty() || won.empty() || !h.is(won[0], SUITED))
        return 0;
    TJOKERDATA jokerdata;
    h.md.get_joker_data(jokerdata);
    MahList hand;
    h.md.gethands(h.seat, hand);
    MahCounts counts;
    uint8_t jokers = 0;
    h.mr.format_each_count(hand, jokerdata, counts, jokers);
    const MahCode zero = won[0] & 0xF0;
    for (int rank = 1; rank <= 9; ++rank)
        if (counts[zero + rank] != (rank == 1 || rank == 9 ? 3 : 1))
            return 0;
    return 1;
}

// Honours only. Jokers among themselves stand for east winds, and stay so when the fan is asked for
// alone.
int16_t ziYiSe(Hand h)
{
    const auto isHonour = [&](MahCode mah) { return h.is(mah, HONOURS); };
    const auto allHonours = [&](const TCOMB& comb) {
        return std::all_of(comb.patmahs.begin(), comb.patmahs.end(), isHonour);
    };
    const std::vector<TCOMB>& fixes = h.mf.getfixes();
    std::vector<TCOMB> unfixes = h.mf.getunfixes();
    for (TCOMB& comb : unfixes)
        if (isOneOf(comb.flag, {COMB_SEP_JOKERS, COMB_SEP_JOKER_PAIR})) {
            comb.flag = comb.flag == COMB_SEP_JOKERS ? COMB_SEP_PUNG : COMB_SEP_PAIR;
            std::replace_if(comb.patmahs.begin(), comb.patmahs.end(), std::not_fn(isHonour),
                            MAH_EAST);
        }
    if (!std::all_of(fixes.begin(), fixes.end(), allHonours) ||
        !std::all_of(unfixes.begin(), unfixes.end(), allHonours))
        return 0;
    if (!h.test)
        h.mf.setunfixes(unfixes);
    return 1;
}

// Groups by their first tile that is no joker. A substitute is read as the face that became one.
int16_t qingYiSe(Hand h)
{
    MahList jokers;
    h.md.getjokers(jokers);
    const TileKinds classes = h.classes([&](MahCode mah) -> MahCode {
        if (h.md.isjoker(mah))
            return 0;
        return h.md.isinstd(mah) && !jokers.empty() ? jokers.front() : mah;
    });
    return h.mf.countcombs() > 1 && isOneSuit(classes) && !(classes & HONOURS);
}

// Chows and a pair: the pair of one kind, a key tile in every chow.
bool chowsWith(Hand h, TileKinds key, TileKinds pair)
{
    return h.mf.allcombs([&](const TCOMB& comb) {
        if (isTriple(comb) || (isPair(comb) && !h.firstIs(comb, pair)))
            return false;
        // A short group is a pair, which was looked at; of a long one the first tiles decide.
        return comb.patmahs.size() < 3 ||
               std::any_of(comb.patmahs.begin(), comb.patmahs.begin() + 3,
                           [&](MahCode mah) { return h.is(mah, key); });
    });
}

// No honours, pungs and kongs, and one rank at least six times.
int16_t fuFuTong(Hand h)
{
    if (h.triples() != 0 || h.anyTileIs(HONOURS))
        return 0;
    std::array<int, 16> counts{};
    h.eachGroup([&](const TCOMB& comb) {
        for (const MahCode mah : comb.patmahs)
            if (h.is(mah, SUITED))
                ++counts[rankOf(mah)];
    });
    return *std::max_element(counts.begin(), counts.end()) > 5;
}

constexpr MahCode WIND_CODES[] = {MAH_EAST, MAH_SOUTH, MAH_WEST, MAH_NORTH};

bool allWindsIn(const MahList& mahs)
{
    return std::all_of(std::begin(WIND_CODES), std::end(WIND_CODES),
                       [&](MahCode wind) { return CMahBaseFunc::is_sub_mah(mahs, wind); });
}

// False when the hand was won by a tile that is no wind.
bool wonOnWind(Hand h)
{
    if (h.onDiscard())
        return h.is(h.md.get_just_played(), WINDS);
    return !h.selfDrawn() || h.is(h.md.get_just_took(), WINDS);
}

int16_t ruanSiXi(Hand h)
{
    MahList mahs;
    h.eachGroup([&](const TCOMB& comb) { CMahBaseFunc::addmahs(mahs, comb.patmahs); });
    return allWindsIn(mahs) && wonOnWind(h);
}

// The concealed form of a fan. As the two fans that it asks for stand, one needs a discard and
// the other a draw, so no hand has it.
template <class PLAIN> int16_t concealed(Hand h)
{
    return h.has<_IsFanTypeMenQianQing>() && h.has<_IsFanTypeZiMo>() && h.has<PLAIN>();
}

constexpr FanRule RULES[] = {
    // Certain tiles
    {_IsFanTypeLvYiSe::ID,
     [](Hand h) {
         return h.shape(SEP_3N2) && allIn(h, {0x22, 0x23, 0x24, 0x26, 0x28, 0x52});
     }},
    {_IsFanTypeTuiBuDao::ID,
     [](Hand h) {
         return allIn(h, {0x31, 0x32, 0x33, 0x34, 0x35, 0x38, 0x39, 0x22, 0x24, 0x25, 0x26, 0x28,
                          0x29, 0x53});
     }},

    // Suits
    {_IsFanTypeJiuLianBaoDeng::ID, jiuLianBaoDeng},
    {_IsFanTypeQingYiSe::ID, qingYiSe},
    {_IsFanTypeAnQingYiSe::ID, concealed<_IsFanTypeQingYiSe>},
    {_IsFanTypeHunYiSe::ID,
     [](Hand h) {
         const TileKinds classes = h.classes(
             [&](MahCode mah) -> MahCode { return h.is(mah, SUITED | HONOURS) ? mah : 0; });
         return isOneSuit(classes) && (classes & HONOURS) != 0;
     }},
    {_IsFanTypeQueYiMen::ID,
     [](Hand h) {
         const TileKinds suits =
             h.classes([&](MahCode mah) -> MahCode { return h.is(mah, SUITED) ? mah : 0; });
         return std::popcount(suits) == 2;
     }},
    {_IsFanTypeWuMenQi::ID,
     [](Hand h) {
         return h.mf.countcombs() != 1 && h.anyTileIs(CHARACTERS) && h.anyTileIs(BAMBOOS) &&
                h.anyTileIs(DOTS) && h.anyTileIs(WINDS) && h.anyTileIs(DRAGONS);
     }},

    // Honours
    {_IsFanTypeZiYiSe::ID, ziYiSe},
    {_IsFanTypeFengHu::ID, [](Hand h) { return h.allTilesAre(HONOURS); }},
    {_IsFanTypeAnFengHu::ID, concealed<_IsFanTypeFengHu>},
    {_IsFanTypeWuZi::ID, [](Hand h) { return !h.anyTileIs(HONOURS); }},
    {_IsFanTypeSanDaYuan::ID,
     [](Hand h) {
         const auto counts = h.tileCounts();
         return counts[MAH_RED] >= 3 && counts[MAH_GREEN] >= 3 && counts[MAH_WHITE] >= 3;
     }},
    {_IsFanTypeAnSanDaYuan::ID, concealed<_IsFanTypeSanDaYuan>},
    {_IsFanTypeRuanSiXi::ID, ruanSiXi},
    {_IsFanTypeAnRuanSiXi::ID,
     [](Hand h) { return !h.onDiscard() && allWindsIn(h.hand()) && wonOnWind(h); }},
    {_IsFanTypeYingSiXi::ID,
     [](Hand h) { return !h.has<_IsFanTypeDanDiaoJiang>() && h.has<_IsFanTypeRuanSiXi>(); }},
    {_IsFanTypeAnYingSiXi::ID,
     [](Hand h) { return !h.has<_IsFanTypeDanDiaoJiang>() && h.has<_IsFanTypeAnRuanSiXi>(); }},

    // Ones, nines and honours
    {_IsFanTypeQingYaoJiu::ID,
     [](Hand h) { return h.shape(SEP_3N2) && h.allTilesAre(TERMINALS) && h.anyTileIs(TERMINALS); }},
    {_IsFanTypeHunYaoJiu::ID,
     [](Hand h) {
         return h.shape(SEP_3N2) && h.allTilesAre(TERMINALS | HONOURS) && h.anyTileIs(TERMINALS) &&
                h.anyTileIs(HONOURS);
     }},
    {_IsFanTypeQuanDaiYao::ID, [](Hand h) { return eachGroupHas(h, TERMINALS | HONOURS); }},
    {_IsFanTypeDuanYao::ID, [](Hand h) { return !h.anyTileIs(TERMINALS | HONOURS); }},
    {_IsFanTypeQingYao::ID, [](Hand h) { return chowsWith(h, TERMINALS, TERMINALS); }},
    {_IsFanTypeAnQingYao::ID, concealed<_IsFanTypeQingYao>},
    {_IsFanTypeHunYao::ID, [](Hand h) { return chowsWith(h, TERMINALS, HONOURS); }},
    {_IsFanTypeAnHunYao::ID, concealed<_IsFanTypeHunYao>},

    // Other ranks
    {_IsFanTypeQuanDa::ID,
     [](Hand h) {
         return allOfRanks(h, {7, 8, 9});
     }},
    {_IsFanTypeQuanZhong::ID,
     [](Hand h) {
         return allOfRanks(h, {4, 5, 6});
     }},
    {_IsFanTypeQuanXiao::ID,
     [](Hand h) {
         return allOfRanks(h, {1, 2, 3});
     }},
    {_IsFanTypeDaYuWu::ID,
     [](Hand h) {
         return h.allTilesAre(ranks({6, 7, 8, 9}));
     }},
    {_IsFanTypeXiaoYuWu::ID,
     [](Hand h) {
         return h.allTilesAre(ranks({1, 2, 3, 4}));
     }},
    {_IsFanTypeQuanDaiWu::ID,
     [](Hand h) { return h.mf.countcombs() != 1 && eachGroupHas(h, ranks({5})); }},
    {_IsFanTypeFuFuJian::ID,
     [](Hand h) {
         return chowsWith(h, ranks({3, 7}), ranks({3, 7}));
     }},
    {_IsFanTypeAnFuFuJian::ID, concealed<_IsFanTypeFuFuJian>},
    {_IsFanTypeFuFuTong::ID, fuFuTong},
    {_IsFanTypeAnFuFuTong::ID, concealed<_IsFanTypeFuFuTong>},
    {_IsFanTypeFuFuQuan::ID,
     [](Hand h) {
         return h.has<_IsFanTypeFuFuTong>() && h.anyTileIs(CHARACTERS) && h.anyTileIs(BAMBOOS) &&
                h.anyTileIs(DOTS);
     }},
    {_IsFanTypeAnFuFuQuan::ID, concealed<_IsFanTypeFuFuQuan>},

    // Four of a tile without a kong
    {_IsFanTypeSiGuiYi::ID,
     [](Hand h) {
         auto counts = h.tileCounts();
         h.eachGroup([&](const TCOMB& comb) {
             if (isKong(comb))
                 for (const MahCode mah : comb.patmahs)
                     --counts[mah];
         });
         return std::count(counts.begin(), counts.end(), 4);
     }},
};

} // namespace

std::span<const FanRule> fansByTiles()
{
    return RULES;
}
