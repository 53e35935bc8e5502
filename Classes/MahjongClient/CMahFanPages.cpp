#include "CMahFanPages.h"

#include "FanTable.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

constexpr int32_t kPageLines = 8;
constexpr char kLineKey[] = "KW_END_FAN_0_";

} // namespace

void CCMahFanPages::SetFanInfo(int16_t seat)
{
    m_nFanPageSeat = seat;
    m_nFanPageStart = 0;
    std::vector<TFANCNT> fans;
    m_table.getmd()->get_hu_fancnts(seat, fans);
    showPage(fans);
    m_table.SetText("KW_END_FAN_CNT_0",
                    "番数总计:" + std::to_string(m_table.getmd()->get_hu_ftpoint(seat)));
    m_table.SetRender("KW_END_FAN_CNT_0", !fans.empty());
    // The line below says what the total leaves out. A robbed kong is paid in another way.
    m_table.SetRender("KW_END_FAN_TIMES_0",
                      !fans.empty() && m_table.getmd()->get_hu_type(seat) != HU_ROBBED_KONG);
    m_table.SetRender("KW_END_FANS_0", !fans.empty());
    m_table.ArrangeEx("KW_END_FANS_0");
}

// A robbed kong is paid for by what its own seat had in hand. The pages after the first list that.
void CCMahFanPages::TurnFanPages(bool previous)
{
    std::vector<TFANCNT> fans;
    if (m_table.getmd()->get_hu_type(m_nFanPageSeat) == HU_ROBBED_KONG)
        fans = findTFANCNATS(m_table.getmd()->getdiscard(m_nFanPageSeat));
    else
        m_table.getmd()->get_hu_fancnts(m_nFanPageSeat, fans);
    const int32_t lastPage = (std::max<int32_t>(fans.size(), 1) - 1) / kPageLines * kPageLines;
    m_nFanPageStart =
        std::clamp(m_nFanPageStart + (previous ? -kPageLines : kPageLines), 0, lastPage);
    showPage(fans);
}

void CCMahFanPages::showPage(const std::vector<TFANCNT>& fans)
{
    const auto count = static_cast<int32_t>(fans.size());
    m_table.SetRender("KW_FAN_PAGES_PRE", m_nFanPageStart > 0);
    m_table.SetRender("KW_FAN_PAGES_NEXT", m_nFanPageStart + kPageLines < count);
    for (int32_t line = 0; line < kPageLines; ++line) {
        const std::string key = kLineKey + std::to_string(line);
        const int32_t index = m_nFanPageStart + line;
        if (index < count)
            m_table.SetText(key, fanLine(fans[index]));
        m_table.SetRender(key, index < count);
    }
}

std::string CCMahFanPages::fanLine(const TFANCNT& fan) const
{
    const int32_t game = m_table.getmdx()->play_mode;
    const std::string name = m_table.getmf()->get_ft_name(fan.id);
    if (game < 1 || game > 3)
        return name;
    const bool isForKong = fan.id == _IsSDFanTypeQiangGangHe::ID ||
                           (game == 1 && fan.id == _IsSDFanTypeGangShangKaiHua::ID);
    if (isForKong && m_table.getmd()->get_hu_type(m_nFanPageSeat) == HU_ROBBED_KONG)
        return "抢杠[10]";
    const FanPoints& points = fanRow(fan.id).points;
    const int32_t least = points.each[game - 1];
    const int32_t most = least + points.extra[game - 1];
    if (most > least)
        return name + "[" + std::to_string(least) + "或" + std::to_string(most) + "]";
    if (least > 0)
        return name + "[" + std::to_string(least) + "]";
    return name + "(x" + std::to_string(m_table.getmf()->count_fan_point({fan})) + ")";
}

// --- The fans of a hand that nobody has split ----------------------------------------------------

TPLAYERMAHDATA CCMahFanPages::standing(TPLAYERMAHDATA player)
{
    std::vector<TCOMB> melds;
    for (const TCOMB& comb : player.combs)
        if (comb.flag <= COMB_TKONG || comb.flag == COMB_LKONG)
            melds.push_back(comb);
        else
            CMahBaseFunc::addmahs(player.hands, comb.mahs);
    player.combs = melds;
    return player;
}

std::vector<TFANCNT> CCMahFanPages::findTFANCNATS(int16_t seat)
{
    CMahData& data = *m_table.getmd();
    std::vector<TFANCNT> fans;
    TPLAYERMAHDATA player;
    data.get_player_data(seat, player);
    data.set_player_data(seat, standing(player));

    const auto count = [&](int32_t fan) { return count_fan(fan, *m_table.getmf(), seat, true); };
    const auto addIf = [&](bool has, int32_t fan) {
        if (has)
            fans.push_back({fan, 1});
    };
    MahList stands;
    data.getstands(seat, stands);

    addIf(true, _IsSDFanTypeGangShangKaiHua::ID);
    if (count(_IsSDFanTypeFengYiSe::ID))
        addIf(true, _IsSDFanTypeFengYiSe::ID);
    else {
        addIf(_IsSDFanTypeQingYiSe(seat), ::_IsSDFanTypeQingYiSe::ID);
        addIf(count(_IsSDFanTypeJiangYiSe::ID), _IsSDFanTypeJiangYiSe::ID);
        addIf(_IsSDFanTypePengPengHu(seat), ::_IsSDFanTypePengPengHu::ID);
        addIf(count(_IsSDFanTypeHaiDiLaoYue::ID), _IsSDFanTypeHaiDiLaoYue::ID);
    }
    addIf(data.get_mahs_jokers_cnt(stands) == 0, _IsSDFanTypeYingHu::ID);
    listCollectedFans(*m_table.getmf(), seat, fans);
    std::erase_if(fans, [](const TFANCNT& fan) { return !fanRow(fan.id).onPanel; });
    data.set_player_data(seat, player);
    return fans;
}

// One suit, jokers aside.
bool CCMahFanPages::_IsSDFanTypeQingYiSe(int16_t seat) const
{
    const CMahData& data = *m_table.getmd();
    const CMahRule& rule = *m_table.getmr();
    MahList mahs;
    std::vector<TCOMB> combs;
    data.getstands(seat, mahs);
    data.getcombs(seat, combs);
    for (const TCOMB& comb : combs)
        CMahBaseFunc::addmahs(mahs, comb.patmahs);
    std::erase_if(mahs, [&data](MahCode mah) { return data.isjoker(mah); });
    return !rule.havezi(mahs) &&
           rule.havewan(mahs) + rule.havetiao(mahs) + rule.havetong(mahs) == 1;
}

// No chow lies on the table, and the jokers complete the standing tiles to pungs and a pair.
bool CCMahFanPages::_IsSDFanTypePengPengHu(int16_t seat) const
{
    const CMahData& data = *m_table.getmd();
    MahList mahs;
    std::vector<TCOMB> combs;
    data.getstands(seat, mahs);
    data.getcombs(seat, combs);
    if (std::any_of(combs.begin(), combs.end(),
                    [](const TCOMB& comb) { return comb.flag == COMB_CHOW; }))
        return false;

    int jokers = 0;
    std::map<MahCode, int> copies;
    for (const MahCode mah : mahs)
        data.isjoker(mah) ? ++jokers : ++copies[mah];
    std::map<int, int> runs; // how many tiles are there once, twice ...
    for (const auto& [mah, count] : copies)
        ++runs[count];
    const std::array<int, 3> open{runs[1], runs[2], runs[4]};
    if (open == std::array{0, 1, 0})
        return true;
    if (jokers >= 3)
        return open[0] <= 2;
    static const std::set<std::array<int, 3>> kOneJoker{{0, 0, 1}, {0, 2, 0}};
    static const std::set<std::array<int, 3>> kTwoJokers{
        {0, 1, 1}, {0, 3, 0}, {1, 1, 0}, {1, 0, 1}, {1, 2, 0}};
    return jokers == 1 ? kOneJoker.count(open) : jokers == 2 && kTwoJokers.count(open);
}
