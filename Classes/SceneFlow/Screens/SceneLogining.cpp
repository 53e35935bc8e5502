/*
 * Shows a login in progress as a growing bar and leads on to the room list, to the registration or
 * back to the menu. The login and loading answers set flags and a target width, which OnUpdate
 * acts on frame by frame. A good login first has the room list made ahead; when the loading answer
 * is good too, the bar gets its full target and a few frames later the screen changes.
 */
#include "SceneLogining.h"

#include "Accounts.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "GameDataCache.h"
#include "GuiCommands.h"
#include "HttpInvoke.h"
#include "SceneMainMenu.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <algorithm>
#include <cstdlib>

using web::stored;

namespace {

void backToMenu(const char* title, const std::string& message)
{
    ISceneFlow::goScene(SCENE_LOGGING_IN, SCENE_MAIN_MENU, 0);
    if (*title)
        MsgBoxInvoke::SysMessageBox(title, web::refusal(message).c_str());
}

void countLogin(int kind)
{
    // Usage items of category 11
    static constexpr std::pair<int, short> kItems[] = {{ILobby::USER_PASS, 3},
                                                       {ILobby::USER_PLATFORM, 2},
                                                       {ILobby::USER_MAKER, 1},
                                                       {ILobby::USER_GUEST, 5},
                                                       {ILobby::USER_PARTNER_100, 4}};
    // A kind that isn't in the table, such as USER_ANONYMOUS, isn't counted.
    for (const auto& [counted, item] : kItems)
        if (counted == kind)
            DataAcq::add_dataacq(11, item);
}

// The name that the screens show.
std::string shownName(int kind, const PlayerInfoX& player)
{
    std::string name;
    if (kind == ILobby::USER_GUEST) {
        name = stored(accounts::kGuestName);
        // GetDeviceName fills name itself; the lobby's name is used only if there is neither a
        // stored nor a device name.
        if (name.empty() && !SysFunc::GetDeviceName(name))
            name = player.name;
    } else if (kind == ILobby::USER_ANONYMOUS) {
        name = player.name;
        GameDataCache::GetRealNickName(name);
    } else {
        name = stored(accounts::kTypedName);
    }
    return name;
}

} // namespace

BOOL uiLogining::OnCreate(LONG width, LONG height)
{
    // Without a layout the answers still lead on.
    m_place.take(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    if (GUI* animation = GetCfgGui("KW_LOGINING_ANI"))
        animation->ReStartAni(-1, 1, FALSE, TRUE);
    std::vector<std::string> tips;
    ISceneFlow::getLoginingTips(tips);
    if (!tips.empty())
        SetText("KW_LOGINING_TIP", tips[lrand48() % tips.size()]);
    m_crop = GetCfgGui("KW_CROP_LOADING");
    m_bar = GetCfgGui("KW_GUI_LOADING");
    SetLoadingWidth(0);
    ArrangeCfgGui("KW_CROP_LOADING");
    // The bar must be found by now, or part gives 0. On a bar 500 wide the first target lies
    // between 300 and 395, so it stops short of the end until the login is answered.
    m_target = part(60 + static_cast<int>(lrand48() % 20));
    return TRUE;
}

// ---- The bar

LONG uiLogining::part(int percent) const
{
    return m_bar ? m_bar->GetGuiW() * percent / 100 : 0;
}

void uiLogining::SetLoadingWidth(LONG width)
{
    if (!m_crop || !m_bar)
        return;
    m_crop->SetSize(std::max(width, 1), m_bar->GetGuiH()); // 0 would keep the size
}

BOOL uiLogining::OnUpdate(FLOAT dt)
{
    constexpr LONG kStep = 10;
    constexpr int kFullBarFrames = 6; // the player sees that it is done
    // The flag is cleared before the call, so the room list is made once. This stands before the
    // failure check, so that a loading answer that comes during it is handled in the same frame.
    if (std::exchange(m_makesSite, false))
        ISceneFlow::preScene(SCENE_LOGGING_IN, SCENE_SITE);
    if (std::exchange(m_hasFailed, false))
        backToMenu("登陆失败", "服务器太忙，获取个人信息失败，请稍后再试。");
    // Counts frames since the loading answer, not the bar's width. The move happens at exactly 6,
    // so later frames don't repeat it.
    if (m_isLoaded && ++m_framesLoaded == kFullBarFrames) {
        ISceneFlow::goScene(SCENE_LOGGING_IN, SCENE_SITE, 0);
        CDataCollect::sharedData()->pushTimePoint1("登进");
        HttpInvoke::ObtainLogLogin();
    }
    if (m_crop)
        SetLoadingWidth(std::min(m_crop->GetGuiW() + kStep, m_target));
    return uiRoot::OnUpdate(dt);
}

// ---- The lobby's answers

int uiLogining::OnRespLogin(int result, const std::string& message)
{
    switch (result) {
    case LOGIN_DONE:
        keepUser();
        m_makesSite = true;
        // The bar jumps to the first target if it hasn't got there, then creeps towards 90 to 94
        // percent.
        SetLoadingWidth(m_target);
        m_target = part(90 + static_cast<int>(lrand48() % 5));
        break;
    case LOGIN_OLD_CLIENT:
    case 2: // not used by the lobby, nor is 3
    case 3:
        backToMenu("登陆失败", message);
        break;
    case LOGIN_REFUSED:
        // The move makes the menu, so the lobby is asked for it only afterwards.
        backToMenu("错误", message);
        if (auto* menu = dynamic_cast<uiMainMenu*>(ILobby::CreateLobby()->GetMain()))
            menu->askAgain();
        break;
    case LOGIN_INCOMPLETE:
        ISceneFlow::goScene(SCENE_LOGGING_IN, SCENE_REGISTER, 0);
        break;
    case LOGIN_EXPLAINED:
        backToMenu("", "");
        break;
    }
    return 1;
}

int uiLogining::OnReqTempSession(bool ok)
{
    if (!ok)
        MsgBoxInvoke::SysMessageBox("访问失败",
                                    "获取SessionID错误,可能导致活动、签到、充值不正常!");
    return 1;
}

// May come while the room list is still being made.
int uiLogining::OnRespPreLoad(bool ok)
{
    // Only flags and the target are set here: a move to the menu drops the scene made ahead, but
    // during preScene that would be undone when the finished scene is stored.
    m_isLoaded = ok;
    m_hasFailed = !ok;
    if (ok)
        m_target = part(100);
    return 1;
}

void uiLogining::keepUser()
{
    ILobby* lobby = ILobby::CreateLobby();
    PlayerInfoX player;
    lobby->GetUserInfo(player);
    const int kind = lobby->GetUserType();
    const std::string name = shownName(kind, player), kindText = std::to_string(kind);
    // Compared before the new values are saved. The same name with another kind is another user,
    // so the former one's score and other data must go; an empty name changes nothing here.
    if (!name.empty() &&
        (name != stored(accounts::kCurrentName) || kindText != stored(accounts::kCurrentKind))) {
        for (const char* former :
             {accounts::kCurrentScore, "KW_GUI_USER_INFO_PTID", "KW_GUI_USER_INFO_WIN",
              "KW_GUI_USER_INFO_GAME_COUNT", "KW_DATA_CUR_PHONE"})
            SysFunc::RemoveData(former);
        SysFunc::SaveStringData(accounts::kCurrentKind, kindText.c_str());
        SysFunc::SaveStringData(accounts::kCurrentName, name.c_str());
    }
    const std::string typed = stored(accounts::kTypedName);
    if (accounts::hasPassword(kind) && !typed.empty()) {
        accounts::addRecentName(kind, typed);
        accounts::remember(kind, typed, stored(accounts::kTypedPassword));
    }
    SysFunc::RemoveData(accounts::kTypedKind);
    countLogin(kind);
    SysFunc::SaveStringData(accounts::kCurrentSex,
                            std::string(1, static_cast<char>(player.sex)).c_str());
}

// ---- The player doesn't want to wait

void uiLogining::OnEventChildCommand(const std::string& key, UINT command, UINT /*wparam*/,
                                     UINT /*lparam*/)
{
    if (command == GCMD_BUTTON_CLICK && key == "KW_BTN_LOGINING_CANCEL")
        cancel();
}

void uiLogining::cancel()
{
    ILobby* lobby = ILobby::CreateLobby();
    lobby->CancelLogin();
    lobby->CancelEnterRoom();
    // Otherwise this could be the sixth loaded frame, and OnUpdate would ask for the room list
    // after the menu was chosen.
    m_isLoaded = false; // this frame may still be updated
    ISceneFlow::goScene(SCENE_LOGGING_IN, SCENE_MAIN_MENU, 0);
}
