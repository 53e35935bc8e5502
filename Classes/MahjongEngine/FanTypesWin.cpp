#include "FanHand.h"

// Fans by how the hand was won, by jokers and flowers, and by the tile that won.

namespace {

using Hand = const FanHand&;

bool isLastTile(Hand h)
{
    return h.md.get_drawn_cnt() >= h.md.countwalls();
}

bool hasMeld(Hand h, std::initializer_list<uint8_t> flags)
{
    return h.mf.anycomb([&](const TCOMB& comb) { return isOneOf(comb.flag, flags); });
}

// Whether the winning tile stands at this place of a concealed chow, and at none of the others in
// any.
bool closesOnly(Hand h, MahCode won, int place, std::initializer_list<int> notAt)
{
    const auto chowWith = [&](int at) {
        return h.mf.anycomb([&](const TCOMB& comb) {
            return comb.flag == COMB_SEP_CHOW && comb.patmahs.size() == 3 &&
                   comb.patmahs[at] == won;
        });
    };
    return chowWith(place) && std::none_of(notAt.begin(), notAt.end(), chowWith);
}

// The end of a chow that could be completed at one side only.
int16_t bianZhang(Hand h)
{
    const MahList won = h.winningTiles();
    if (won.empty())
        return 0;
    return (h.is(won[0], ranks({3})) && closesOnly(h, won[0], 2, {0})) ||
           (h.is(won[0], ranks({7})) && closesOnly(h, won[0], 0, {2}));
}

int16_t kanZhang(Hand h)
{
    const MahList won = h.winningTiles();
    return won.size() == 1 && closesOnly(h, won[0], 1, {0, 2});
}

// The other three of the winning tile lie open.
int16_t huJueZhang(Hand h)
{
    const MahList won = h.winningTiles();
    if (won.size() != 1)
        return 0;
    MahList open;
    h.md.get_all_playeds(open);
    for (int16_t seat = 0; seat < h.md.get_max_player(); ++seat)
        for (const TCOMB& comb : h.md.playerOrEmpty(seat).combs)
            if (isOneOf(comb.flag, {COMB_CHOW, COMB_PUNG}))
                CMahBaseFunc::addmahs(open, comb.mahs);
    return CMahBaseFunc::countmah(open, won[0]) == 3;
}

// A joker waited for the other half of the pair, so any tile would have won.
int16_t baoTou(Hand h)
{
    return h.selfDrawn() && h.mf.anycomb([&](const TCOMB& comb) {
        if (!isOneOf(comb.flag, {COMB_SEP_PAIR, COMB_SEP_JOKER_PAIR}))
            return false;
        MahList rest = comb.mahs;
        return CMahBaseFunc::delmah(rest, h.md.get_just_took()) && !rest.empty() &&
               h.md.isjoker(rest[0]);
    });
}

// The jokers that were discarded while waiting so.
int16_t caiPiao(Hand h)
{
    return h.has<_IsFanTypeBaoTou>() ? h.md.count_played_jokers(h.seat) : 0;
}
template <int COUNT> int16_t isCaiPiao(Hand h)
{
    return h.count<_IsFanTypeCaiPiao>() == COUNT;
}

// The same with a kong so many actions ago and a draw now.
int16_t caiPiaoWithKong(Hand h, int jokers, int ago)
{
    return h.isKongAction(h.md.getstate(ago)) && h.selfDrawn() ? jokers : 0;
}

int16_t quanQiuRen(Hand h)
{
    return h.shape(SEP_3N2) && h.mf.allcombs([&](const TCOMB& comb) {
        return isExposed(comb.flag) || (isPair(comb) && h.onDiscard());
    });
}

int16_t buQiuRen(Hand h)
{
    return h.selfDrawn() && h.mf.allcombs([&](const TCOMB& comb) {
        return isOneOf(comb.flag,
                       {COMB_CKONG, COMB_SEP_CHOW, COMB_SEP_PUNG, COMB_SEP_PAIR, COMB_SEP_SPECIAL});
    });
}

template <int COUNT> int16_t hasJokers(Hand h)
{
    return h.standingJokers() == COUNT;
}
template <int COUNT> int16_t hasFlowers(Hand h)
{
    return h.md.countflowers(h.seat) == COUNT;
}

constexpr FanRule RULES[] = {
    {_IsFanTypeWuFanHu::ID, [](Hand) { return 1; }},
    {_IsFanTypeXiaoHu::ID, [](Hand) { return 1; }},

    // The last actions
    {_IsFanTypeZiMo::ID, [](Hand h) { return h.selfDrawn(); }},
    {_IsFanTypeGangShangKaiHua::ID,
     [](Hand h) { return h.isKongAction(h.md.getstate(1)) && h.selfDrawn(); }},
    {_IsFanTypeXiaoGangKai::ID,
     [](Hand h) { return h.md.getstate(1) == TURN_REPLACE && h.selfDrawn() && !hasFlowers<0>(h); }},
    {_IsFanTypeQiangGangHu::ID, [](Hand h) { return h.md.get_hu_type(h.seat) == HU_ROBBED_KONG; }},
    {_IsFanTypeMiaoShouHuiChun::ID, [](Hand h) { return h.selfDrawn() && isLastTile(h); }},
    {_IsFanTypeHaiDiLaoYue::ID, [](Hand h) { return h.onDiscard() && isLastTile(h); }},

    // Wins before the first round of the table is over
    {_IsFanTypeTianHu::ID,
     [](Hand h) {
         return h.selfDrawn() && h.md.getbanker() == h.seat && h.md.count_all_playeds() == 0;
     }},
    {_IsFanTypeDiHu::ID,
     [](Hand h) {
         return h.onDiscard() && h.md.getbanker() == h.md.get_just_seat() &&
                h.md.count_all_playeds() == 0;
     }},
    {_IsFanTypeDiHu2::ID,
     [](Hand h) {
         return h.selfDrawn() && h.md.getbanker() != h.seat && h.md.counttooks(h.seat) == 1;
     }},
    {_IsFanTypeDiHu3::ID,
     [](Hand h) { return h.md.getbanker() != h.seat && h.md.counttooks(h.seat) == 0; }},

    // The winning tile
    {_IsFanTypeBianZhang::ID, bianZhang},
    {_IsFanTypeKanZhang::ID, kanZhang},
    {_IsFanTypeDanDiaoJiang::ID,
     [](Hand h) {
         const MahList won = h.winningTiles();
         return won.size() == 1 && h.mf.anycomb([&](const TCOMB& comb) {
             return isPair(comb) && first(comb) == won[0];
         });
     }},
    {_IsFanTypeHuJueZhang::ID, huJueZhang},

    // Melds on the table
    {_IsFanTypeMenQing::ID,
     [](Hand h) {
         return !hasMeld(h, {COMB_CHOW, COMB_PUNG, COMB_MKONG});
     }},
    {_IsFanTypeMenQing2::ID,
     [](Hand h) {
         return !hasMeld(h, {COMB_CHOW, COMB_PUNG});
     }},
    {_IsFanTypeMenQianQing::ID,
     [](Hand h) {
         return !h.mf.anycomb([](const TCOMB& comb) { return isExposed(comb.flag); }) &&
                h.hand().size() == 14 && h.onDiscard();
     }},
    {_IsFanTypeBuQiuRen::ID, buQiuRen},
    {_IsFanTypeQuanQiuRen::ID, quanQiuRen},
    {_IsFanTypeDaDiaoChe::ID, [](Hand h) { return h.md.counthands(h.seat) == 1; }},

    // Flowers
    {_IsFanTypeHuaPai::ID, [](Hand h) { return h.md.countflowers(h.seat); }},
    {_IsFanTypeWuHuaGuo::ID, hasFlowers<0>},
    {_IsFanTypeMingHua::ID, hasFlowers<1>},
    {_IsFanTypeAnHua::ID, hasFlowers<2>},

    // Jokers
    {_IsFanTypeLingCaiShen::ID, hasJokers<0>},
    {_IsFanTypeYiCaiShen::ID, hasJokers<1>},
    {_IsFanTypeErCaiShen::ID, hasJokers<2>},
    {_IsFanTypeSanCaiShen::ID, hasJokers<3>},
    {_IsFanTypeSanJinDao::ID, [](Hand h) { return h.standingJokers() >= 3; }},
    {_IsFanTypeCaiShenGuiWei::ID,
     [](Hand h) {
         return h.standingJokers() > 0 && h.mf.allcombs([](const TCOMB& comb) {
             MahList same;
             CMahBaseFunc::intermahs(comb.mahs, comb.patmahs, same);
             return same.size() == comb.mahs.size();
         });
     }},
    {_IsFanTypeBaoTou::ID, baoTou},
    {_IsFanTypeGangBao::ID,
     [](Hand h) { return h.has<_IsFanTypeGangShangKaiHua>() ? h.count<_IsFanTypeBaoTou>() : 0; }},
    {_IsFanTypeCaiPiao::ID, caiPiao},
    {_IsFanTypeYiCaiPiao::ID, isCaiPiao<1>},
    {_IsFanTypeErCaiPiao::ID, isCaiPiao<2>},
    {_IsFanTypeSanCaiPiao::ID, isCaiPiao<3>},
    {_IsFanTypeSiCaiPiao::ID, isCaiPiao<4>},
    // Each discarded joker was a round ago, and a round is a draw and a discard of four seats.
    {_IsFanTypeGangPiao::ID,
     [](Hand h) {
         const int jokers = h.count<_IsFanTypeCaiPiao>();
         return caiPiaoWithKong(h, jokers, 8 * jokers + 1);
     }},
    {_IsFanTypePiaoGang::ID,
     [](Hand h) { return caiPiaoWithKong(h, h.count<_IsFanTypeCaiPiao>(), 1); }},
};

} // namespace

std::span<const FanRule> fansByWin()
{
    return RULES;
}
