#include "FanHand.h"

// Fans by pungs and kongs.

namespace {

using Hand = const FanHand&;

// Of some honours that follow one another: all but one of them three or four times, that one twice.
bool allButOne(Hand h, MahCode from, MahCode to)
{
    int pairs = 0;
    int triples = 0;
    for (MahCode mah = from; mah <= to; ++mah) {
        pairs += h.pairs(mah);
        triples += h.pungs(mah) ? h.pungs(mah) : h.kongs(mah);
    }
    return h.mf.countcombs() == 5 && pairs == 1 && triples == to - from;
}

// Four concealed pungs or kongs and the pair. A pung of jokers is one; a win by another's tile has
// to complete the pair. Asked for alone, it leaves the jokers as the pungs they stand for.
int16_t siAnKe(Hand h)
{
    if (h.mf.countcombs() != 5)
        return false;
    const MahList won = h.selfDrawn() ? MahList() : h.winningTiles();
    const auto fits = [&](const TCOMB& comb) {
        return isConcealedTriple(comb) ||
               (isPair(comb) && (won.empty() || CMahBaseFunc::is_sub_mahs(comb.mahs, won)));
    };
    std::vector<TCOMB> unfixes = h.mf.getunfixes();
    for (TCOMB& comb : unfixes)
        if (comb.flag == COMB_SEP_JOKERS)
            comb.flag = COMB_SEP_PUNG;
    const std::vector<TCOMB>& fixes = h.mf.getfixes();
    if (!std::all_of(fixes.begin(), fixes.end(), fits) ||
        !std::all_of(unfixes.begin(), unfixes.end(), fits))
        return false;
    if (!h.test)
        h.mf.setunfixes(unfixes);
    return true;
}

// No chows. Three jokers become the pung that they have to be, for the later fans too.
int16_t pengPengHu(Hand h)
{
    if (!h.shape(SEP_3N2) || h.mf.anycomb(isChow))
        return false;
    for (TCOMB& comb : h.mf.getunfixes())
        if (comb.flag == COMB_SEP_JOKERS)
            comb.flag = COMB_SEP_PUNG;
    return true;
}

// How many pungs or kongs in a row start with this tile's.
int run(Hand h, MahCode mah)
{
    int length = 0;
    while (h.hasTriple(mah + length))
        ++length;
    return length;
}

// The most groups of one class that hold a tile of a pung or kong. A chow through such a tile
// counts as well.
int triplesOfOneClass(Hand h)
{
    std::array<int, SUIT_COUNT> counts{};
    h.eachGroup([&](const TCOMB& comb) {
        for (const MahCode mah : comb.patmahs)
            if (h.is(mah, SUITED | HONOURS) && h.hasTriple(mah)) {
                ++counts[h.mr.getsuit(mah)];
                break;
            }
    });
    return *std::max_element(counts.begin(), counts.end());
}

// The same read off the hand, which has to be sorted: a pung met takes three tiles, a kong four.
int handTriplesOfOneClass(Hand h)
{
    std::array<int, SUIT_COUNT> counts{};
    const MahList hand = h.hand();
    for (std::size_t i = 0; i < hand.size();) {
        const MahCode mah = hand[i];
        if (h.is(mah, SUITED | HONOURS) && h.hasTriple(mah)) {
            ++counts[h.mr.getsuit(mah)];
            i += h.pungs(mah) ? 3 : 4;
        } else {
            ++i;
        }
    }
    return *std::max_element(counts.begin(), counts.end());
}

// The one and the nine of a suit, both as pungs or both as kongs.
bool isTianDi(Hand h, MahCode mah)
{
    return h.is(mah, ranks({1})) &&
           ((h.pungs(mah) && h.pungs(mah + 8)) || (h.kongs(mah) && h.kongs(mah + 8)));
}

MahCode seatWind(Hand h)
{
    const int players = 4;
    return MAH_EAST + (h.seat - h.md.getbanker() + players) % players;
}

constexpr FanRule RULES[] = {
    // Winds and dragons
    {_IsFanTypeSiFengHui::ID,
     [](Hand h) {
         return h.triples(WINDS) == 4 && !h.mf.anycomb([&](const TCOMB& comb) {
             return isPair(comb) && h.firstIs(comb, WINDS);
         });
     }},
    {_IsFanTypeDaSanYuan::ID, [](Hand h) { return h.triples(DRAGONS) == 3; }},
    {_IsFanTypeXiaoSiFengHui::ID, [](Hand h) { return allButOne(h, MAH_EAST, MAH_NORTH); }},
    {_IsFanTypeXiaoSanYuan::ID, [](Hand h) { return allButOne(h, MAH_RED, MAH_WHITE); }},
    {_IsFanTypeSanFengKe::ID, [](Hand h) { return h.triples(WINDS) >= 3; }},
    {_IsFanTypeShuangJianKe::ID, [](Hand h) { return h.triples(DRAGONS) >= 2; }},
    {_IsFanTypeJianKe::ID,
     [](Hand h) {
         return h.anyTile([&](MahCode mah) { return h.is(mah, DRAGONS) && h.hasTriple(mah); });
     }},
    {_IsFanTypeQuanFengKe::ID, [](Hand h) { return h.hasTriple(h.md.get_quan_feng()); }},
    {_IsFanTypeMenFengKe::ID, [](Hand h) { return h.hasTriple(seatWind(h)); }},

    // Kongs. Robbed ones count where the groups are counted, not where the seat's kongs are.
    {_IsFanTypeSiGang::ID, [](Hand h) { return h.mf.countcombs(isKong) > 3; }},
    {_IsFanTypeSanGang::ID, [](Hand h) { return h.mf.countcombs(isKong) >= 3; }},
    {_IsFanTypeGang::ID, [](Hand h) { return h.md.countkong(h.seat); }},
    {_IsFanTypeGangPai::ID,
     [](Hand h) {
         return h.md.countmkong(h.seat) + 2 * h.md.countckong(h.seat) + h.md.counttkong(h.seat) +
                h.md.countlkong(h.seat);
     }},
    {_IsFanTypeAnGang::ID, [](Hand h) { return h.md.countckong(h.seat); }},
    {_IsFanTypeShuangAnGang::ID, [](Hand h) { return h.md.countckong(h.seat) >= 2; }},
    {_IsFanTypeShuangMingGang::ID, [](Hand h) { return h.md.countmkong(h.seat) >= 2; }},
    {_IsFanTypeMingGang::ID, [](Hand h) { return h.mf.get_comb_cnt(COMB_MKONG); }},

    // Concealed ones
    {_IsFanTypeSiAnKe::ID, siAnKe},
    {_IsFanTypeSanAnKe::ID, [](Hand h) { return h.mf.countcombs(isConcealedTriple) >= 3; }},
    {_IsFanTypeShuangAnKe::ID, [](Hand h) { return h.mf.countcombs(isConcealedTriple) / 2; }},

    // How many
    {_IsFanTypePengPengHu::ID, pengPengHu},
    {_IsFanTypeKanKanHu::ID,
     [](Hand h) { return h.has<_IsFanTypeMenQianQing>() && h.has<_IsFanTypePengPengHu>(); }},
    {_IsFanTypeQingDaDui::ID,
     [](Hand h) { return h.has<_IsFanTypeQingYiSe>() && h.triples() >= 4; }},
    {_IsFanTypeLaoZiGe::ID, [](Hand h) { return h.triples(); }},
    {_IsFanTypeYingSanKan::ID, [](Hand h) { return h.triples() == 3; }},
    {_IsFanTypeQingSanDui::ID, [](Hand h) { return triplesOfOneClass(h) >= 3; }},
    {_IsFanTypeQingSiDui::ID, [](Hand h) { return triplesOfOneClass(h) >= 4; }},
    {_IsFanTypeAnQingSanDui::ID, [](Hand h) { return handTriplesOfOneClass(h) >= 3; }},
    {_IsFanTypeAnQingSiDui::ID, [](Hand h) { return handTriplesOfOneClass(h) >= 4; }},

    // Ranks that follow one another. Three in hand may also be winds or dragons.
    {_IsFanTypeYiSeSiJieGao::ID,
     [](Hand h) {
         return h.mf.anycomb([&](const TCOMB& comb) {
             return isTriple(comb) && h.firstIs(comb, SUITED) && run(h, first(comb)) >= 4;
         });
     }},
    {_IsFanTypeYiSeSanJieGao::ID,
     [](Hand h) {
         return h.mf.countcombs([&](const TCOMB& comb) {
             return isTriple(comb) && h.firstIs(comb, SUITED) && run(h, first(comb)) >= 3;
         });
     }},
    {_IsFanTypeAnQingSanLianDui::ID,
     [](Hand h) {
         return h.anyInHand(
             [&](MahCode mah) { return h.pungs(mah) && h.pungs(mah + 1) && h.pungs(mah + 2); });
     }},
    {_IsFanTypeSanSeSanJieGao::ID,
     [](Hand h) {
         return h.mf.anycomb([&](const TCOMB& comb) {
             return isOneOf(comb.flag, {COMB_PUNG, COMB_SEP_PUNG}) &&
                    h.stairOverSuits(first(comb), [&](MahCode mah) { return h.pungs(mah) > 0; });
         });
     }},

    // One rank in several suits
    {_IsFanTypeSanTongKe::ID,
     [](Hand h) {
         return h.anyTile([&](MahCode mah) {
             return suitOf(mah) == SUIT_CHARACTERS && h.hasTriple(mah) && h.hasTriple(mah + 0x10) &&
                    h.hasTriple(mah + 0x20);
         });
     }},
    {_IsFanTypeShuangTongKe::ID,
     [](Hand h) {
         const int partners = h.mf.countcombs([&](const TCOMB& comb) {
             const auto [one, other] = h.otherSuits(first(comb));
             return h.firstIs(comb, SUITED) && h.hasTriple(first(comb)) &&
                    (h.hasTriple(one) || h.hasTriple(other));
         });
         return partners / 2;
     }},
    {_IsFanTypeAnSanDuiTong::ID,
     [](Hand h) {
         return h.anyInHand([&](MahCode mah) {
             return (h.pungs(mah) && h.pungs(mah + 0x10) && h.pungs(mah + 0x20)) ||
                    (h.kongs(mah) && h.kongs(mah + 0x10) && h.kongs(mah + 0x20));
         });
     }},

    // Ends and honours
    {_IsFanTypeQuanShuangKe::ID,
     [](Hand h) {
         return h.shape(SEP_3N2) && h.mf.allcombs([&](const TCOMB& comb) {
             return (isTriple(comb) || isPair(comb)) && h.firstIs(comb, ranks({2, 4, 6, 8}));
         });
     }},
    {_IsFanTypeYaoJiuKe::ID, [](Hand h) { return h.triples(HONOURS | TERMINALS); }},
    {_IsFanTypeTianDiPeng::ID,
     [](Hand h) { return h.anyTile([&](MahCode mah) { return isTianDi(h, mah); }); }},
    {_IsFanTypeAnTianDiPeng::ID,
     [](Hand h) { return h.anyInHand([&](MahCode mah) { return isTianDi(h, mah); }); }},
};

} // namespace

std::span<const FanRule> fansByTriples()
{
    return RULES;
}
