// What the window shows around the game: network and battery, the players' faces, boxes and menus.

#include "MainWnd.h"

#include "BaseFunc.h"
#include "PlayerFace.h"
#include "SysFunc.h"

#include <algorithm>

// ---- Indicators. The phone doesn't always say how much a full scale is.

namespace {

constexpr int kUsualScale = 100;

} // namespace

// Frame 0 is no network; the others show how good it is.
void MainWnd::InitWifiNetPanel()
{
    GUI* panel = GetCfgGui("KW_WIFI_NET_PANEL");
    // Frames count from 0, so best is the number of the last one. A missing panel gives 0 as well,
    // and the check below then leaves before the pointer is used.
    const int best = panel ? static_cast<int>(panel->GetAniFrameTotal()) - 1 : 0;
    if (best < 1)
        return;
    int type = 0, level = 0, levels = kUsualScale;
    SysFunc::GetCurNet(type, level, levels);
    // With five frames best is 4: a level of 50 out of 100 gives 4 * 50 / 100 + 1 = 3. A full
    // level gives 5, which the clamp below brings back to 4. A scale of 0 would divide by zero, so
    // the usual one takes its place.
    const int frame = type == 0 ? 0 : best * level / (levels ? levels : kUsualScale) + 1;
    panel->GoAniFrame(std::clamp(frame, 0, best), TRUE, FALSE);
}

void MainWnd::InitBatteryPanel()
{
    const GUI* panel = GetCfgGui("KW_BATTERY_PANEL");
    GUI* fill = GetCfgGui("KW_CROP_BATTERY");
    if (!panel || !fill)
        return;
    // Taken only while it is still empty, so every later width is worked out from the same full
    // size.
    if (m_batterySize == SIZE())
        m_batterySize = panel->GetSize();
    int level = 0, scale = kUsualScale, status = 0, plugged = 0;
    SysFunc::GetCurBattery(level, scale, status, plugged);
    // A full width of 40 at level 25 of 100 gives 10.
    const int width = m_batterySize.cx * level / (scale ? scale : kUsualScale);
    fill->SetSize(std::clamp(width, 0, m_batterySize.cx), m_batterySize.cy);
    ArrangeCfgGui("KW_BATTERY_PANEL");
}

// ---- Players

void MainWnd::ShowFaceInfo(const GCFW::IPLAYER& player, bool show)
{
    auto* face = find<uiPlayerFace>("KW_PLAYER_FACE_" + std::to_string(localOf(player)));
    if (!face)
        return;
    // Hiding needs nothing more, so the texts keep their last values until the face is shown
    // again.
    face->SetRender(show);
    if (!show)
        return;
    const int32_t win = player.getWin(), lose = player.getLose(), draw = player.getDraw(),
                  escape = player.getEscape();
    // Summed in 64 bits, as four 32-bit counts together may be too large for 32.
    const int64_t games = int64_t{win} + lose + draw + escape;
    const std::string score = std::to_string(player.getPlayTypeScore());
    const std::string id =
        std::to_string(player.getBrandID()) + "." + std::to_string(player.getNumberID());
    constexpr uint16_t kForMoney = 2;

    face->SetSex(player.IsMale());
    face->SetNameText(player.getNickName());
    face->SetIDText(id.c_str());
    face->SetScoreText(score.c_str());
    face->SetRankText(m_table.playType == kForMoney ? player.GetTitleMoney()
                                                    : player.GetTitleScore());
    face->SetWinlostText(percentOf(win, games).c_str());
    face->SetEscapeText(percentOf(escape, games).c_str());
    face->SetPlayerInfo(player.IsMale(), player.getNickName(), id.c_str(), score.c_str(), win, lose,
                        draw, escape);
}

void MainWnd::ShowSignMobile(const GCFW::IPLAYER& player, bool show)
{
    constexpr int32_t kMobile = 2;
    // The parameter hides the method of the same name, hence this->. With show false the sign goes
    // for every type of client.
    this->show("KW_SIGN_MOBILE_" + std::to_string(localOf(player)),
               show && player.getClientType() == kMobile);
}

// ---- Boxes and menus

void MainWnd::ShowMessageBox(bool show, const std::string& text)
{
    this->show("KW_MSGBOX_MAIN", show);
    // On hiding, the control keeps its old text.
    if (show)
        SetText("KW_TEXT_MAIN", text);
    ArrangeCfgGui("KW_MSGBOX_MAIN");
}

void MainWnd::ShowExitMenu(bool show)
{
    this->show("KW_BUFFER_EXIT_BTNS", show);
    this->show("KW_BTN_LEAVE_GAME", show);
}

// While a panel lies over the own hand.
void MainWnd::SetSelfCardsCapture(bool capture)
{
    if (GUI* hand = GetCfgGui("KW_HAND_CARDS_1"))
        hand->SetCapture(capture);
}
