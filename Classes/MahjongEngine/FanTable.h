#pragma once

#include "FanTypes.h"

#include <algorithm>
#include <array>

// The fans of this game, one row each: what the rules, the table and the screen know of a fan.
//
// They are tried in this order. Of two that may not be counted together the first one counts, so a
// fan that always comes with a lesser one stands before it. Which big fans may be counted together
// is listed in MahExConfig.cpp.

enum class FanKind : uint8_t {
    Big,      // a hand of its own kind
    SmallWin, // how a small win came about: never with a big fan
    Extra,
    Kong // a seat collects these during the hand, and pays by them too
};

// What a fan is worth by itself.
struct FanPoints
{
    // In the play modes 1 to 3 (CMahDataEx::play_mode) every other seat pays this, and the extra
    // when the winner drew the tile himself or got it from that seat. In other games a fan that has
    // points here counts 1.
    std::array<int32_t, 3> each{};
    std::array<int32_t, 3> extra{};
    // For getDiFen, which no table pays by: when the tile was drawn, from the discarder, from
    // others.
    std::array<int32_t, 3> plain{};
    int32_t rank = 0; // to choose the best of several hands
};

struct FanRow
{
    int32_t id = 0;
    FanKind kind = FanKind::Extra;
    const char* name = "";
    int32_t factor = 1; // multiplies the hand; CSMahSettlementEx says for whom
    FanPoints points{};
    bool anyPair = false; // the hand wins whatever its pair
};

// clang-format off
inline constexpr FanRow kFans[] = {
    {_IsSDFanTypeFengYiSe::ID, FanKind::Big, "风一色", 1,
     {.each = {30, 600, 10}, .extra = {5, 0, 5}, .plain = {30, 30, 30}, .rank = 30}, true},
    {_IsSDFanTypeQingYiSe::ID, FanKind::Big, "清一色", 1,
     {.each = {15, 10, 10}, .extra = {5, 5, 5}, .plain = {15, 15, 10}, .rank = 10}, true},
    {_IsSDFanTypeJiangYiSe::ID, FanKind::Big, "将一色", 1,
     {.each = {15, 10, 10}, .extra = {5, 5, 5}, .plain = {15, 15, 10}, .rank = 10}, true},
    {_IsSDFanTypePengPengHu::ID, FanKind::Big, "碰碰胡", 1,
     {.each = {10, 10, 10}, .extra = {5, 5, 5}, .plain = {15, 15, 10}, .rank = 10}, true},
    {_IsSDFanTypeGangShangKaiHua::ID, FanKind::Big, "杠开", 1,
     {.each = {10, 10, 10}, .plain = {10, 0, 0}}},
    {_IsSDFanTypeQuanQiuRen::ID, FanKind::Big, "全求人", 1,
     {.each = {10, 10, 10}, .plain = {0, 15, 10}}},
    {_IsSDFanTypeHaiDiLaoYue::ID, FanKind::Big, "海捞", 1,
     {.each = {10, 10, 10}, .plain = {10, 0, 0}, .rank = 10}},
    {_IsSDFanTypeQiangGangHe::ID, FanKind::Big, "抢杠和", 1, {.each = {10, 10, 10}, .rank = 10}},

    {_IsSDFanTypePiHu::ID, FanKind::SmallWin, "屁胡", 1, {.each = {1, 1, 1}}},
    {_IsSDFanTypeZuoZhuang::ID, FanKind::SmallWin, "坐庄", 2},
    {_IsSDFanTypeZiMoPIHU::ID, FanKind::SmallWin, "屁胡自摸", 2},

    {_IsSDFanTypeKaiKou::ID, FanKind::Extra, "开口", 2},
    {_IsSDFanTypeYingHu::ID, FanKind::Extra, "硬胡", 2},

    {_IsSDFanTypeHongZhongGang::ID, FanKind::Kong, "红中杠", 2},
    {_IsSDFanTypeFaCaiGang::ID, FanKind::Kong, "发财杠", 2},
    {_IsSDFanTypeBaiBanGang::ID, FanKind::Kong, "白板杠", 2},
    {_IsSDFanTypeLaiZiPiGang::ID, FanKind::Kong, "赖子皮杠", 2},
    {_IsSDFanTypeMingGang::ID, FanKind::Kong, "明杠", 2},
    {_IsSDFanTypeLaZiGang::ID, FanKind::Kong, "赖子杠", 4},
    {_IsFanTypeAnGang::ID, FanKind::Kong, "暗杠", 4},
};
// clang-format on

// What a fan that is none of these is worth: nothing.
inline const FanRow& fanRow(int32_t id)
{
    static constexpr FanRow kNone{};
    const auto* row = std::ranges::find(kFans, id, &FanRow::id);
    return row == std::end(kFans) ? kNone : *row;
}

// What a hand is worth to one payer before anything multiplies it. game is the play mode; a table
// that is none of the three counts its fans.
inline int32_t basePoints(const std::vector<TFANCNT>& fans, int32_t game, bool gaveTheTile)
{
    int32_t sum = 0;
    for (const TFANCNT& fan : fans) {
        const FanPoints& points = fanRow(fan.id).points;
        sum += game >= 1 && game <= 3 ? points.each[game - 1] + gaveTheTile * points.extra[game - 1]
                                      : points.each[0] > 0;
    }
    return sum;
}

// Adds what a seat has collected during the hand: that it has opened its hand, and its kongs.
// Concealed kongs are listed as exposed ones.
inline void listCollectedFans(CMahFan& engine, int16_t seat, std::vector<TFANCNT>& fans)
{
    if (count_fan(_IsSDFanTypeKaiKou::ID, engine, seat, true) > 0)
        fans.push_back({_IsSDFanTypeKaiKou::ID, 1});
    for (const FanRow& fan : kFans) {
        if (fan.kind != FanKind::Kong)
            continue;
        const bool isConcealed = fan.id == _IsFanTypeAnGang::ID;
        if (const int16_t count = count_fan(fan.id, engine, seat, true))
            fans.push_back({isConcealed ? _IsSDFanTypeMingGang::ID : fan.id, count});
    }
}
