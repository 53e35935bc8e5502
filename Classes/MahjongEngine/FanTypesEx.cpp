#include "FanHand.h"
#include "MahEx.h"

// The fans of the wild-tile variant.

namespace {

using Hand = const FanHand&;

const CMahDataEx& table(Hand h)
{
    return static_cast<const CMahDataEx&>(h.md);
}

// The tiles that the seat laid aside: dragons, laizi-pi tiles and jokers.
const MahList& setAside(Hand h)
{
    return h.md.playerOrEmpty(h.seat).flowers;
}
int countDragon(Hand h, MahCode dragon)
{
    return table(h).setsAside(dragon) ? CMahBaseFunc::countmah(setAside(h), dragon) : 0;
}

// As the tiles lie, jokers aside.
bool lieAs(Hand h, const MahList& mahs, TileKinds wanted)
{
    return std::all_of(mahs.begin(), mahs.end(),
                       [&](MahCode mah) { return h.is(mah, wanted) || h.md.isjoker(mah); });
}

// These two look at the seat's tiles, not at the split: the end panel asks for them with a seat
// whose hand nobody has split.
int16_t jiangYiSe(Hand h)
{
    const TileKinds key = ranks({2, 5, 8});
    return std::all_of(h.melds().begin(), h.melds().end(),
                       [&](const TCOMB& comb) { return lieAs(h, comb.mahs, key); }) &&
           lieAs(h, h.hand(), key);
}

// Jokers don't help a meld on the table.
int16_t fengYiSe(Hand h)
{
    return std::all_of(
               h.melds().begin(), h.melds().end(),
               [&](const TCOMB& comb) { return isTriple(comb) && h.firstIs(comb, HONOURS); }) &&
           lieAs(h, h.hand(), HONOURS);
}

int16_t qingYiSe(Hand h)
{
    if (!h.shape(SEP_3N2))
        return 0;
    const TileKinds classes =
        h.classes([&](MahCode mah) -> MahCode { return h.md.isjoker(mah) ? 0 : mah; });
    return classes == CHARACTERS || classes == BAMBOOS || classes == DOTS;
}

// Only melds of others' tiles, and the pair completed by a discard. Three jokers may still stand.
int16_t quanQiuRen(Hand h)
{
    return h.mf.allcombs([&](const TCOMB& comb) {
        if (isOneOf(comb.flag, {COMB_SEP_PAIR, COMB_SEP_JOKER_PAIR}))
            return h.onDiscard();
        return isExposed(comb.flag) || comb.flag == COMB_SEP_JOKERS;
    });
}

// No joker stands for another tile.
int16_t yingHu(Hand h)
{
    return h.mf.allcombs([](const TCOMB& comb) {
        return comb.patmahs.size() <= comb.mahs.size() &&
               std::equal(comb.patmahs.begin(), comb.patmahs.end(), comb.mahs.begin());
    });
}

int16_t gangShangKaiHua(Hand h)
{
    const uint8_t before = h.md.getstate(1);
    return !table(h).isLastDraw() && h.selfDrawn() &&
           (h.isKongAction(before) || before == TURN_REPLACE);
}

int16_t kaiKou(Hand h)
{
    const int exposed = std::ranges::count_if(h.melds(), isExposed, &TCOMB::flag);
    return table(h).kou_kou_fan ? exposed : exposed > 0;
}

constexpr FanRule RULES[] = {
    {_IsSDFanTypeBaoTou::ID, [](Hand h) { return h.count<_IsFanTypeBaoTou>(); }},
    {_IsSDFanTypeCaiPiao::ID, [](Hand h) { return h.count<_IsFanTypeCaiPiao>(); }},

    // Big fans, which make a hand worth winning with any pair
    {_IsSDFanTypeFengYiSe::ID, fengYiSe},
    {_IsSDFanTypeJiangYiSe::ID, jiangYiSe},
    {_IsSDFanTypeQingYiSe::ID, qingYiSe},
    {_IsSDFanTypePengPengHu::ID, [](Hand h) { return h.count<_IsFanTypePengPengHu>(); }},
    {_IsSDFanTypeQuanQiuRen::ID, quanQiuRen},
    {_IsSDFanTypeHaiDiLaoYue::ID,
     [](Hand h) { return table(h).isLastDraw() && h.md.get_hu_type(h.seat) == HU_SELF_DRAWN; }},
    {_IsSDFanTypeGangShangKaiHua::ID, gangShangKaiHua},
    {_IsSDFanTypeQiangGangHe::ID,
     [](Hand h) {
         return h.md.getstate(0) == TURN_TKONG || h.md.get_hu_type(h.seat) == HU_ROBBED_KONG;
     }},

    // Small fans
    {_IsSDFanTypePiHu::ID, [](Hand h) { return h.shape(SEP_3N2); }},
    {_IsSDFanTypeZuoZhuang::ID, [](Hand h) { return h.md.getbanker() == h.seat; }},
    {_IsSDFanTypeZiMoPIHU::ID, [](Hand h) { return h.selfDrawn(); }},
    {_IsSDFanTypeKaiKou::ID, kaiKou},
    {_IsSDFanTypeYingHu::ID, yingHu},
    {_IsSDFanTypeHongZhongGang::ID, [](Hand h) { return countDragon(h, MAH_RED); }},
    {_IsSDFanTypeFaCaiGang::ID, [](Hand h) { return countDragon(h, MAH_GREEN); }},
    {_IsSDFanTypeBaiBanGang::ID, [](Hand h) { return countDragon(h, MAH_WHITE); }},
    {_IsSDFanTypeLaiZiPiGang::ID,
     [](Hand h) { return table(h).qi_pi ? table(h).countlzps(setAside(h)) : 0; }},
    {_IsSDFanTypeMingGang::ID,
     [](Hand h) {
         return std::ranges::count_if(
             h.melds(), [](const TCOMB& comb) { return isKong(comb) && isExposed(comb.flag); });
     }},
    {_IsSDFanTypeLaZiGang::ID,
     [](Hand h) {
         const MahList& mahs = setAside(h);
         return std::count_if(mahs.begin(), mahs.end(),
                              [&](MahCode mah) { return h.md.isjoker(mah); });
     }},
};

static_assert(std::ranges::all_of(RULES, [](const FanRule& rule) { return rule.id <= LAST_FAN; }),
              "LAST_FAN in FanTypes.h is the last one");

} // namespace

std::span<const FanRule> fansOfVariant()
{
    return RULES;
}
