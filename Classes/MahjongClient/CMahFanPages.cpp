/*
 * Shows a winner's fans in pages of eight lines and, apart from that, turns the groups of a
 * finished hand back into standing tiles. SetFanInfo stores the seat and starts at the first fan;
 * TurnFanPages fetches the fans of that seat anew and moves the start. Both hand their list to
 * showPage, which takes each text from fanLine. Turning and the texts rely on the seat stored
 * last.
 */
#include "CMahFanPages.h"

#include "FanTable.h"

#include <algorithm>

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

void CCMahFanPages::TurnFanPages(bool previous)
{
    std::vector<TFANCNT> fans;
    m_table.getmd()->get_hu_fancnts(m_nFanPageSeat, fans);
    // Start of the last page: 17 fans give (17 - 1) / 8 * 8 = 16, while 16 fans give 8, so a full
    // last page isn't followed by an empty one. An empty list counts as one fan and gives 0.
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
    // The points below are indexed by game - 1, so only games 1 to 3 may go on.
    if (game < 1 || game > 3)
        return name;
    const bool isForKong = fan.id == _IsSDFanTypeQiangGangHe::ID ||
                           (game == 1 && fan.id == _IsSDFanTypeGangShangKaiHua::ID);
    if (isForKong && m_table.getmd()->get_hu_type(m_nFanPageSeat) == HU_ROBBED_KONG)
        return "抢杠[10]";
    const FanPoints& points = fanRow(fan.id).points;
    const int32_t least = points.each[game - 1];
    // A least of 8 with an extra of 2 shows as 8或10, without an extra as 8. Where both are 0, the
    // fan is shown as a factor instead.
    const int32_t most = least + points.extra[game - 1];
    if (most > least)
        return name + "[" + std::to_string(least) + "或" + std::to_string(most) + "]";
    if (least > 0)
        return name + "[" + std::to_string(least) + "]";
    return name + "(x" + std::to_string(m_table.getmf()->count_fan_point({fan})) + ")";
}

// Works on its own copy, so the caller's data keeps the groups. Melds that stay keep their order.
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
