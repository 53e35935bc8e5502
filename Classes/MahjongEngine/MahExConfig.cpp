/*
 * Fills the three objects with the rule set: tiles, melds, table options, and the fans with the
 * pairs that may be counted together. InitMahCfg runs the steps, which read the dragon flags and
 * play_mode of the data, so these have to be set first. The lists filled here are emptied first or
 * guarded against repeats, which is what allows a second call after the flags change.
 */
#include "FanTable.h"
#include "MahEx.h"

// The rule table of the wild-tile variant. Both sides of a table configure themselves with it, from
// the same flags.

namespace {

constexpr int32_t FENG_YI_SE = _IsSDFanTypeFengYiSe::ID;
constexpr int32_t QING_YI_SE = _IsSDFanTypeQingYiSe::ID;
constexpr int32_t JIANG_YI_SE = _IsSDFanTypeJiangYiSe::ID;
constexpr int32_t PENG_PENG_HU = _IsSDFanTypePengPengHu::ID;
constexpr int32_t GANG_KAI = _IsSDFanTypeGangShangKaiHua::ID;
constexpr int32_t QUAN_QIU_REN = _IsSDFanTypeQuanQiuRen::ID;
constexpr int32_t HAI_LAO = _IsSDFanTypeHaiDiLaoYue::ID;
constexpr int32_t QIANG_GANG = _IsSDFanTypeQiangGangHe::ID;
constexpr int32_t AN_GANG = _IsFanTypeAnGang::ID;

// A pair is listed once, in either order. Two big fans missing here are not allowed together:
// PENG_PENG_HU may join GANG_KAI, but GANG_KAI may not join HAI_LAO.
constexpr int32_t kBigPairs[][2] = {
    {FENG_YI_SE, PENG_PENG_HU},   {FENG_YI_SE, GANG_KAI},      {FENG_YI_SE, QUAN_QIU_REN},
    {FENG_YI_SE, HAI_LAO},        {QING_YI_SE, PENG_PENG_HU},  {QING_YI_SE, GANG_KAI},
    {QING_YI_SE, QUAN_QIU_REN},   {QING_YI_SE, HAI_LAO},       {JIANG_YI_SE, PENG_PENG_HU},
    {JIANG_YI_SE, GANG_KAI},      {JIANG_YI_SE, QUAN_QIU_REN}, {JIANG_YI_SE, HAI_LAO},
    {QIANG_GANG, PENG_PENG_HU},   {QIANG_GANG, GANG_KAI},      {QIANG_GANG, QUAN_QIU_REN},
    {QIANG_GANG, HAI_LAO},        {QIANG_GANG, QING_YI_SE},    {PENG_PENG_HU, GANG_KAI},
    {PENG_PENG_HU, QUAN_QIU_REN}, {PENG_PENG_HU, HAI_LAO},     {GANG_KAI, QUAN_QIU_REN},
};

void initMelds(CMahDataEx& data)
{
    data.clearchows();
    data.clearpungs();
    data.clearkongs();
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_DRAGONS; ++suit) {
        // Chows exist for the number suits alone; winds and dragons get pungs and kongs.
        if (suit <= SUIT_DOTS)
            data.add_chow_by_suit(suit);
        data.add_pung_by_suit(suit);
        data.add_kong_by_suit(suit);
    }
    // The melds of dragons that stay in the hand are listed twice.
    for (const MahCode dragon : {MAH_RED, MAH_GREEN, MAH_WHITE})
        if (!data.setsAside(dragon)) {
            data.addpung(MahList(3, dragon));
            data.addkong(MahList(4, dragon));
        }
}

void initOptions(CMahDataEx& data)
{
    // The order of the types is the order in which splits are tried, and countfan keeps the later
    // of two equal totals.
    data.clear_sep_types();
    for (const int16_t type : {SEP_3N2, SEP_ALL_258, SEP_ALL_HONOURS})
        data.add_sep_type(type);
    data.set_can_specf(false);
    data.set_wall_nums("34,34,34,34");
    data.set_first_count(14);
    data.set_have_joker(true);
    data.set_banker_type(0);
    data.setchengbao(3);
    data.set_auto_replace(false);
    data.set_can_rob_tkong(true);
    // With 10 here and four seats, isLastDraw becomes true once 10 + 4 = 14 tiles are left.
    data.set_drawn_cnt(10);
    data.set_ckong_after(true);
    data.set_tkong_after(true);
}

// Whether the two may be counted together. Big fans are listed, small wins go with all but these.
bool goTogether(const FanRow& a, const FanRow& b)
{
    if (a.kind == FanKind::Big && b.kind == FanKind::Big)
        return std::ranges::any_of(kBigPairs, [&](const int32_t(&pair)[2]) {
            return (pair[0] == a.id && pair[1] == b.id) || (pair[0] == b.id && pair[1] == a.id);
        });
    // From here on the first argument decides, so the order matters; initFans passes the row that
    // stands earlier in kFans.
    if (a.kind == FanKind::Big)
        return b.kind != FanKind::SmallWin && (a.id != QUAN_QIU_REN || b.id != AN_GANG);
    return true;
}

void initFans(const CMahDataEx& data, CMahFanEx& fan)
{
    fan.set_fan_flag(1);
    // addfan would list a known id a second time, so a repeated call has to skip it.
    for (const FanRow& row : kFans)
        if (!fan.hasfan(row.id))
            fan.addfan(row.id, row.name, row.factor);

    // Only the first and the third game let an all-honours hand count anything else.
    const bool honoursAlone = data.play_mode != 1 && data.play_mode != 3;
    // Each pair is visited once, since add_fan_fan_con stores both directions. The honours fan
    // gets an explicit 0 where it stands alone, which replaces a 1 left by a call under another
    // play mode.
    for (const FanRow& a : kFans)
        for (const FanRow* b = &a + 1; b != std::end(kFans); ++b)
            if (goTogether(a, *b))
                fan.add_fan_fan_con(a.id, b->id, a.id == FENG_YI_SE && honoursAlone ? 0 : 1);
}

} // namespace

void InitMahTiles(const CMahDataEx& data, CMahRuleEx& rule)
{
    rule.clearmahs();
    for (const uint8_t suit : {SUIT_CHARACTERS, SUIT_BAMBOOS, SUIT_DOTS, SUIT_WINDS})
        rule.add_by_suit(suit);
    for (const MahCode dragon : {MAH_RED, MAH_GREEN, MAH_WHITE})
        rule.add(data.setsAside(dragon) ? SUIT_FLOWERS : SUIT_DRAGONS, dragon, 4);
}

void InitMahCfg(CMahDataEx* data, CMahRuleEx* rule, CMahFanEx* fan)
{
    if (!data || !rule || !fan)
        return;
    InitMahTiles(*data, *rule);
    initMelds(*data);
    initOptions(*data);
    initFans(*data, *fan);
}
