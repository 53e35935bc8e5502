#include "FanHand.h"

// Fans by the shape that the hand was split into.

namespace {

using Hand = const FanHand&;

template <int16_t TYPE> int16_t isShape(Hand h)
{
    return h.shape(TYPE);
}

// Seven pairs of one suit in a row.
int16_t lianQiDui(Hand h)
{
    if (!h.shape(SEP_2N))
        return 0;
    for (const MahCode suit : {0x10, 0x20, 0x30})
        for (MahCode from = suit + 1; from <= suit + 3; ++from) {
            int length = 0;
            while (length < 7 && h.pairs(from + length) == 1)
                ++length;
            if (length == 7)
                return 1;
        }
    return 0;
}

// A knitted straight: with groups of three and a pair, or with five honours.
int16_t zuHeLong(Hand h)
{
    if (!h.shape(SEP_BUKAO))
        return h.shape(SEP_ZUHELONG);
    const std::vector<TCOMB>& groups =
        h.mf.getfixes().empty() ? h.mf.getunfixes() : h.mf.getfixes();
    const MahList& mahs = groups.front().patmahs;
    return std::count_if(mahs.begin(), mahs.end(),
                         [&](MahCode mah) { return h.is(mah, HONOURS); }) == 5;
}

int16_t qiXingBuKao(Hand h)
{
    const MahList hand = h.hand();
    return h.has<_IsFanTypeBuKao>() &&
           CMahBaseFunc::is_sub_mahs(
               hand, {MAH_EAST, MAH_SOUTH, MAH_WEST, MAH_NORTH, MAH_RED, MAH_GREEN, MAH_WHITE});
}

// Tiles of which the seven pairs hold all four. Each pair of jokers can be the second pair of one.
int fourOfAKind(Hand h)
{
    std::vector<MahList> groups;
    h.mf.get_comb_groups(groups);
    const int twice = std::count_if(groups.begin(), groups.end(), [&](const MahList& group) {
        return h.mf.get_comb_cnt(group) >= 2;
    });
    const int once = static_cast<int>(groups.size()) - twice;
    return twice + std::min<int>(once, h.mf.get_jokdbl_cnt());
}
template <int COUNT> int16_t haoHuaQiDui(Hand h)
{
    return h.shape(SEP_2N) && fourOfAKind(h) >= COUNT;
}

bool isUnequalPair(const TCOMB& comb)
{
    return comb.mahs.size() == 2 && comb.mahs[0] != comb.mahs[1];
}

bool holdsFourOfDiscard(Hand h)
{
    return CMahBaseFunc::countmah(h.hand(), h.md.get_just_played()) >= 4;
}

constexpr FanRule RULES[] = {
    {_IsFanTypePingHu2::ID, isShape<SEP_3N2>},
    {_IsFanTypeQiDui::ID, isShape<SEP_2N>},
    {_IsFanTypeBaDuiBan::ID, isShape<SEP_2N1>},
    {_IsFanTypeBuDa::ID, isShape<SEP_BUDA>},
    {_IsFanTypeBuKao::ID, isShape<SEP_BUKAO>},
    {_IsFanTypeQuanBuKao::ID, isShape<SEP_BUKAO>},
    {_IsFanTypeQiXingBuKao::ID, qiXingBuKao},
    {_IsFanTypeZuHeLong::ID, zuHeLong},
    {_IsFanTypeShiSanYao::ID, isShape<SEP_13YAO>},
    {_IsFanTypeCaiShenHui::ID, [](Hand h) { return h.selfDrawn() && h.shape(SEP_CAISHENHUI); }},

    // Seven pairs
    {_IsFanTypeLianQiDui::ID, lianQiDui},
    {_IsFanTypeHaoHuaQiDui::ID, haoHuaQiDui<1>},
    {_IsFanTypeChaoHaoHuaQiDui::ID, haoHuaQiDui<2>},
    {_IsFanTypeChaoChaoHaoHuaQiDui::ID, haoHuaQiDui<3>},
    {_IsFanTypeQingLongBei::ID,
     [](Hand h) { return h.has<_IsFanTypeQingYiSe>() && h.has<_IsFanTypeHaoHuaQiDui>(); }},
    {_IsFanTypeMingQiDui::ID, [](Hand h) { return h.has<_IsFanTypeQiDui>() && h.onDiscard(); }},
    {_IsFanTypeAnQiDui::ID, [](Hand h) { return h.has<_IsFanTypeQiDui>() && h.selfDrawn(); }},
    {_IsFanTypeQiDuiAnJue::ID,
     [](Hand h) {
         return h.has<_IsFanTypeAnQiDui>() && h.has<_IsFanTypeHaoHuaQiDui>() &&
                holdsFourOfDiscard(h);
     }},
    {_IsFanTypeQiDuiAnAnJue::ID,
     [](Hand h) { return h.has<_IsFanTypeAnQiDui>() && holdsFourOfDiscard(h); }},

    // Eight pairs and a single tile, without or with a joker in a pair
    {_IsFanTypeYingBaDui::ID,
     [](Hand h) { return h.shape(SEP_2N1) && !h.mf.anycomb(isUnequalPair); }},
    {_IsFanTypeRuanBaDui::ID,
     [](Hand h) { return h.shape(SEP_2N1) && h.mf.anycomb(isUnequalPair); }},
};

} // namespace

std::span<const FanRule> fansByShape()
{
    return RULES;
}
