#include "FanTypes.h"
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

struct Fan
{
    int32_t id;
    const char* name;
    int32_t point;
};

// In the order in which they are tried.
constexpr Fan kBigFans[] = {
    {FENG_YI_SE, "风一色", 1},   {QING_YI_SE, "清一色", 1}, {JIANG_YI_SE, "将一色", 1},
    {PENG_PENG_HU, "碰碰胡", 1}, {GANG_KAI, "杠开", 1},     {QUAN_QIU_REN, "全求人", 1},
    {HAI_LAO, "海捞", 1},        {QIANG_GANG, "抢杠和", 1},
};
// How a small win came about. These don't go with a big fan.
constexpr Fan kSmallWinFans[] = {
    {_IsSDFanTypePiHu::ID, "屁胡", 1},
    {_IsSDFanTypeZuoZhuang::ID, "坐庄", 2},
    {_IsSDFanTypeZiMoPIHU::ID, "屁胡自摸", 2},
};
constexpr Fan kExtraFans[] = {
    {_IsSDFanTypeKaiKou::ID, "开口", 2},
    {_IsSDFanTypeYingHu::ID, "硬胡", 2},
    {_IsSDFanTypeHongZhongGang::ID, "红中杠", 2},
    {_IsSDFanTypeFaCaiGang::ID, "发财杠", 2},
    {_IsSDFanTypeBaiBanGang::ID, "白板杠", 2},
    {_IsSDFanTypeLaiZiPiGang::ID, "赖子皮杠", 2},
    {_IsSDFanTypeMingGang::ID, "明杠", 2},
    {_IsSDFanTypeLaZiGang::ID, "赖子杠", 4},
    {AN_GANG, "暗杠", 4},
};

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
        if (suit <= SUIT_DOTS)
            data.add_chow_by_suit(suit);
        data.add_pung_by_suit(suit);
        data.add_kong_by_suit(suit);
    }
    // The melds of dragons that stay in the hand are listed twice.
    const std::pair<int32_t, MahCode> dragons[] = {
        {data.hong_zhong_gang, MAH_RED},
        {data.fa_cai_gang, MAH_GREEN},
        {data.bai_ban_gang, MAH_WHITE},
    };
    for (const auto& [setAside, dragon] : dragons)
        if (!setAside) {
            data.addpung(MahList(3, dragon));
            data.addkong(MahList(4, dragon));
        }
}

void initOptions(CMahDataEx& data)
{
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
    data.set_drawn_cnt(10);
    data.set_ckong_after(true);
    data.set_tkong_after(true);
}

void initFans(const CMahDataEx& data, CMahFanEx& fan)
{
    fan.set_fan_flag(1);
    const auto add = [&fan](const Fan& added) {
        if (!fan.hasfan(added.id))
            fan.addfan(added.id, added.name, added.point);
    };
    std::for_each(std::begin(kBigFans), std::end(kBigFans), add);
    std::for_each(std::begin(kSmallWinFans), std::end(kSmallWinFans), add);
    std::for_each(std::begin(kExtraFans), std::end(kExtraFans), add);

    // Only the first and the third game let an all-honours hand count anything else.
    const auto allow = [&](int32_t a, int32_t b) {
        const bool alone = a == FENG_YI_SE && data.play_mode != 1 && data.play_mode != 3;
        fan.add_fan_fan_con(a, b, alone ? 0 : 1);
    };
    for (const auto& [a, b] : kBigPairs)
        allow(a, b);
    for (const Fan& extra : kExtraFans) {
        for (const Fan& big : kBigFans)
            if (big.id != QUAN_QIU_REN || extra.id != AN_GANG)
                allow(big.id, extra.id);
        for (const Fan& small : kSmallWinFans)
            allow(small.id, extra.id);
        for (const Fan& other : kExtraFans)
            if (&other < &extra)
                allow(other.id, extra.id);
    }
    for (const Fan& one : kSmallWinFans)
        for (const Fan& other : kSmallWinFans)
            if (&one < &other)
                allow(one.id, other.id);
}

} // namespace

void InitMahTiles(const CMahDataEx& data, CMahRuleEx& rule)
{
    rule.clearmahs();
    for (const uint8_t suit : {SUIT_CHARACTERS, SUIT_BAMBOOS, SUIT_DOTS, SUIT_WINDS})
        rule.add_by_suit(suit);
    rule.add(data.hong_zhong_gang ? SUIT_FLOWERS : SUIT_DRAGONS, MAH_RED, 4);
    rule.add(data.fa_cai_gang ? SUIT_FLOWERS : SUIT_DRAGONS, MAH_GREEN, 4);
    rule.add(data.bai_ban_gang ? SUIT_FLOWERS : SUIT_DRAGONS, MAH_WHITE, 4);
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
