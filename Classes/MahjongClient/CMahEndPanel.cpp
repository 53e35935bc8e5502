#include "CMahEndPanel.h"

#include "DelayObj.h"
#include "FanTable.h"
#include "PlayerMahUI.h"
#include "TextCtrl.h"

#include <algorithm>
#include <bit>

namespace {

constexpr const char* kRowNames[] = {"自家", "下家", "对家", "上家"};

// What a seat has won, and what it has not.
constexpr DWORD kGold = 0xf3c765;
constexpr DWORD kMist = 0xa9c7b8;

// The marks in a seat's row. They are hidden at first; SetEndInfo shows those that fit the hand.
constexpr const char* kFlags[] = {
    "KW_END_FLAG_HU_",       "KW_END_FLAG_FQ_",        "KW_END_FLAG_CB_", "KW_END_FLAG_LJ_",
    "KW_END_FLAG_BACK_RED_", "KW_END_FLAG_BACK_GREY_", "KW_END_FLAG_LZ_",
};

} // namespace

int16_t CCMahEndPanel::EndSeatToLocal(int16_t seat) const
{
    const int16_t count = m_table.get_max_player();
    return (m_table.GetLocalBySeat(seat, m_ownSeat) + count - 1) % count;
}

std::string CCMahEndPanel::endKey(const char* prefix, int16_t seat) const
{
    return prefix + std::to_string(EndSeatToLocal(seat));
}

int16_t CCMahEndPanel::lastWinner() const
{
    int16_t seat = m_table.get_max_player() - 1;
    while (seat >= 0 && !m_table.getmd()->get_hu_idx(seat))
        --seat;
    return seat;
}

void CCMahEndPanel::OnMsgResult(const msgResult& message)
{
    SetHuDanFang(message.winTile);
    m_ownSeat = m_table.GetMySeatNo();
    for (int16_t seat = 0; seat < m_table.get_max_player(); ++seat) {
        m_table.GetNickName(seat, m_strEndNickName[EndSeatToLocal(seat)]);
        if (const GCFW::IPLAYER* const player = m_table.GetPlayerBySeat(seat))
            m_table.SetGUIFrame(endKey("KW_END_FACE_", seat), player->IsMale());
    }
}

void CCMahEndPanel::markHuDanFang()
{
    const int16_t winner = lastWinner();
    const std::string key = "KW_PLAYER_MAH_" + std::to_string(m_table.GetLocalBySeat(winner));
    auto* const hand = dynamic_cast<PlayerMahUI*>(m_table.GetCfgGui(key));
    if (!hand)
        return;
    // What he had claimed before lies first.
    for (int16_t comb = m_table.getmd()->countcombs(winner) - 1; comb >= 0; --comb)
        for (const int16_t index : {3, 2, 1, 0})
            if (MahUI* const tile = hand->GetAlready4(comb, index, m_nHuDanFang)) {
                tile->SetHintExist(TRUE);
                return;
            }
}

// --- The rows ----------------------------------------------------------------------------------

// Shows only what was stored when the hand ended. The table has gone on since then.
void CCMahEndPanel::fill()
{
    m_endFlags.clear();
    for (int16_t seat = 0; seat < m_table.get_max_player(); ++seat) {
        for (const char* flag : kFlags)
            m_table.SetRender(endKey(flag, seat), false);
        m_table.SetRender(endKey("KW_END_PLAYER_BACK_", seat), true);
        m_table.SetRender(endKey("KW_END_PLAYER_", seat), true);
        m_table.SetRender(endKey("KW_END_ZHUANG_", seat), false);
    }
    const int16_t banker = m_table.getmd()->getbanker();
    m_table.showBankerBadge(endKey("KW_END_ZHUANG_", banker));
    m_table.showBankerBadge(endKey("KW_END_FLAG_LZ_", banker), 3);
    m_table.SetRender("KW_END_BTN_START", !m_table.IsSelfLooker());

    const int16_t winner = lastWinner();
    m_fans.SetFanInfo(std::max<int16_t>(winner, 0));
    for (int16_t seat = 0; seat < m_table.get_max_player(); ++seat)
        SetEndInfo(seat);
    if (winner < 0) {
        m_table.SetRender("KW_END_FLAG_BACK_RED_0", true);
        m_endFlags.push_back("KW_END_FLAG_LJ_0");
    }
    SetEndResult();
    showCountdown(0, false);
}

void CCMahEndPanel::SetEndInfo(int16_t seat)
{
    CMahDataEx& data = *m_table.getmdx();
    const TPLAYERMAHDATA& player = data.playerOrEmpty(seat);
    m_table.SetRender(endKey("KW_END_FLAG_", seat), true);
    const bool isLastDraw =
        std::ranges::count(player.hu_fancnts, _IsSDFanTypeHaiDiLaoYue::ID, &TFANCNT::id) > 0;
    const uint8_t type = isLastDraw ? uint8_t(HU_SELF_DRAWN) : player.hu_type;
    if (type != HU_SELF_DRAWN && type != HU_ON_DISCARD && type != HU_ROBBED_KONG)
        return;
    addEndFlag("KW_END_FLAG_HU_", seat);
    if (type != HU_SELF_DRAWN) {
        m_table.SetGUIFrame(endKey("KW_END_FLAG_FQ_", player.discard), 1);
        addEndFlag("KW_END_FLAG_FQ_", player.discard);
    }
    data.findChengbao(seat);
    for (const int16_t payer : player.cbseats)
        addEndFlag("KW_END_FLAG_CB_", payer);
}

void CCMahEndPanel::addEndFlag(const char* prefix, int16_t seat)
{
    m_table.SetRender(endKey("KW_END_FLAG_BACK_GREY_", seat), true);
    const std::string key = endKey(prefix, seat);
    // Two winners on one discard mark its player only once.
    if (std::find(m_endFlags.begin(), m_endFlags.end(), key) == m_endFlags.end())
        m_endFlags.push_back(key);
}

// The winning tile lies apart from the hand.
void CCMahEndPanel::SetEndMahs(int16_t seat)
{
    TPLAYERMAHDATA player;
    m_table.getmd()->get_player_data(seat, player);
    player = CCMahFanPages::standing(player);
    if (player.hu_idx && CMahBaseFunc::delmah(player.hands, m_nHuDanFang))
        player.danfang.push_back(m_nHuDanFang);
    m_tiles.ShowPlayerMahs(endKey("KW_END_MAH_", seat), player.combs, player.hands, player.danfang);
    m_tiles.ShowOutMahs(endKey("KW_END_FLOWER_", seat), player.flowers);
}

void CCMahEndPanel::SetEndResult()
{
    for (int16_t seat = 0; seat < m_table.get_max_player(); ++seat) {
        const int16_t row = EndSeatToLocal(seat);
        const int32_t points = m_table.getmd()->get_win_lost(seat);
        const std::string score = endKey("KW_END_SCORE_", seat);
        m_table.SetText(score, std::to_string(points));
        if (auto* const text = m_table.find<uiTextCtrl>(score))
            text->SetTextColor(points > 0 ? kGold : kMist);
        const int32_t cap = capOf(seat);
        m_table.SetGUIFrame(endKey("KW_END_DING_", seat), std::max(cap, 0));
        m_table.SetRender(endKey("KW_END_DING_", seat), cap >= 0);
        const int32_t factor = factorOf(seat);
        m_table.SetText(endKey("KW_END_TIMES_", seat), "×" + std::to_string(factor));
        m_table.SetRender(endKey("KW_END_TIMES_", seat), factor > 0);
        m_table.SetText(endKey("KW_END_NAME_", seat),
                        std::string(kRowNames[row]) + "：" + m_strEndNickName[row]);
    }
}

// What a seat has paid to the winner. The table may also have taken a fee for the hand, the same
// from everybody: that is what all losses leave over.
int64_t CCMahEndPanel::paymentOf(int16_t payer) const
{
    const CMahData& data = *m_table.getmd();
    int64_t sum = 0;
    for (const int16_t seat : data.seats())
        sum += data.get_win_lost(seat);
    return sum / data.get_max_player() - data.get_win_lost(payer);
}

// The badge of the cap that a seat's payment has reached, -1 for none. Who is liable pays for all,
// and has reached it when each of their payments has.
int32_t CCMahEndPanel::capOf(int16_t payer) const
{
    const CMahDataEx& data = *m_table.getmdx();
    const int64_t payment = paymentOf(payer);
    if (payment <= 0 || (data.play_mode != 2 && data.play_mode != 3))
        return -1;
    const bool isLiable = !data.playerOrEmpty(lastWinner()).cbseats.empty();
    const int64_t count = isLiable ? data.get_max_player() - 1 : 1;
    const auto reaches = [&](int32_t cap) {
        return payment >= count * cap * std::max(data.get_base_score(), 1);
    };
    if (!reaches(data.feng_ding))
        return -1;
    const int32_t first = std::max(data.feng_ding, data.jin_ding); // a table need not have more
    const int32_t second = std::max(first, data.guang_ming_ding);
    if (data.zuan_shi_ding > second && reaches(data.zuan_shi_ding))
        return 2;
    return second > first && reaches(second) ? 1 : 0;
}

// By which factor of his own, always a power of two, a seat pays more than the fans and the base
// score say. 0 when something else decides: a cap, an empty purse, liability or a robbed kong.
int32_t CCMahEndPanel::factorOf(int16_t payer) const
{
    const CMahDataEx& data = *m_table.getmdx();
    const TPLAYERMAHDATA& winner = data.playerOrEmpty(lastWinner());
    const int64_t payment = paymentOf(payer);
    if (payment <= 0 || !winner.cbseats.empty() || capOf(payer) >= 0)
        return 0;
    const bool gaveTheTile = winner.hu_type == HU_SELF_DRAWN || winner.discard == payer;
    const int64_t share = int64_t{std::max(data.get_base_score(), 1)} *
                          basePoints(winner.hu_fancnts, data.play_mode, gaveTheTile) *
                          winner.hu_ftpoint;
    const int64_t factor = share > 0 && payment % share == 0 ? payment / share : 0;
    return std::has_single_bit(static_cast<uint64_t>(factor)) ? static_cast<int32_t>(factor) : 0;
}

// When the next hand doesn't begin by itself, he has so long to be ready for it: after that he may
// lose his seat.
void CCMahEndPanel::showCountdown(uint32_t seconds, bool startsByItself)
{
    const std::string word = seconds == 0 || startsByItself ? "下一局" : "准备";
    m_table.SetText("KW_END_TEXT_START", word + (seconds > 0 ? " " + std::to_string(seconds) : ""));
}

// --- In and out --------------------------------------------------------------------------------

// From below the window. In a drawn hand every seat has just got one of the last tiles, and the
// player wants to see them first.
void CCMahEndPanel::comeIn()
{
    constexpr UINT kFrames = 12, kLookFrames = 80;
    const UINT delay = lastWinner() < 0 ? kLookFrames : 0;
    m_table.Show("KW_END_PANEL");
    if (GUI* const panel = m_table.GetCfgGui("KW_END_PANEL")) {
        const GUI* const place = m_table.GetCfgGui("KW_END_REFPANEL");
        const POINT to = (place ? place : panel)->GetStartPos();
        panel->SetStartPos(to.x, to.y + 2 * panel->GetGuiH());
        m_entry = panel->AutoSlowDownMoveTo(to.x, to.y, kFrames, delay);
    }
    popEndFlags(delay);
}

bool CCMahEndPanel::isOpen() const
{
    const GUI* const panel = m_table.GetCfgGui("KW_END_PANEL");
    return panel && panel->IsRender();
}

bool CCMahEndPanel::covers(const std::string& key) const
{
    const GUI* const panel = m_table.GetCfgGui("KW_END_PANEL");
    const GUI* const control = m_table.GetCfgGui(key);
    if (!panel || !control)
        return false;
    RECT a, b;
    panel->GetWorldRectInScale(a);
    control->GetWorldRectInScale(b);
    return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

// A move that went on would report its end during the next hand.
void CCMahEndPanel::hide()
{
    m_table.SetRender("KW_END_PANEL", false);
    if (GUI* const panel = m_table.GetCfgGui("KW_END_PANEL"))
        panel->StopAction(m_entry);
}

// The marks fall onto the panel, one after the other.
void CCMahEndPanel::popEndFlags(UINT delay)
{
    constexpr UINT kFirst = 60, kNext = 20, kFall = 10; // frames
    constexpr FLOAT kHeight = 5.52f;
    delay += kFirst;
    for (const std::string& key : std::exchange(m_endFlags, {})) {
        if (GUI* const flag = m_table.GetCfgGui(key)) {
            m_table.SetRender(key, false);
            flag->SetScale(kHeight);
            flag->AutoScaleTo(kFall, 1, 1, delay);
            DelayObj::pushDelayObj(flag, static_cast<int32_t>(delay), DelayObj::SHOW);
        }
        delay += kNext;
    }
}
