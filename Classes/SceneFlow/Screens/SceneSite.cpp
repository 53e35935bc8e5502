#include "SceneSite.h"

#include "Accounts.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "GuiSystem.h"
#include "HttpInvoke.h"
#include "ITV.h"
#include "LoadingView.h"
#include "LobbyData.h"
#include "SceneFlow.h"
#include "SysFunc.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include "Log.h"

#include <cstdlib>
#include <utility>

using web::stored;

namespace {

constexpr int kQuickStartBox = 5;
constexpr char kNoSuchRoom[] = "这个房间暂时进不去，请选择其他房间。";

void count(const char* action)
{
    CDataCollect::sharedData()->pushFirstAct("房间", action);
}

} // namespace

// ---- The scene

BOOL SceneSite::init()
{
    if (!SceneOf::init())
        return FALSE;
    // The login makes this screen ahead. When the user's record has come, it is shown.
    if (CSceneFlow::instance().cameFrom(SCENE_SITE) == SCENE_LOGGING_IN) {
        engine::log("LoadUserInfo");
        SysFunc::SaveIntData("ReLoginFirstRoom", 2);
        ILobby::CreateLobby()->LoadUserInfo();
    }
    return TRUE;
}

void SceneSite::onEnter()
{
    SceneOf::onEnter();
    root()->OnReturn();
}

// ---- The screen

BOOL uiSite::OnCreate(LONG width, LONG height)
{
    SysFunc::SaveIntData("KW_NEED_RELINK", 0);
    m_sitePlace.take(this);
    m_roomPlace.take(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    HttpInvoke::ObtainLogDataCollect();
    if (ITV::isTV()) {
        waitOnTV();
        return TRUE;
    }
    m_rooms.create();
    m_signIn.create();
    m_matches.create();
    m_activities.create();
    if (CSceneFlow::instance().cameFrom(SCENE_SITE) == SCENE_LOGGING_IN)
        SetText("KW_TEXT_SCORE", "正在获取...");
    ShowUser();
    hideUnwanted();
    return TRUE;
}

// There another program has chosen the room, but not for who comes from the menu. Nothing else may
// take the remote's OK.
void uiSite::waitOnTV()
{
    ShowEnter(CSceneFlow::instance().cameFrom(SCENE_SITE) != SCENE_LOGGING_IN);
    for (const char* key :
         {"KW_MESSAGE_BOX_CLOSE", "KW_BTN_BACK", "KW_BTN_SET", "KW_TEXT_NAME", "KW_TEXT_SCORE",
          "KW_PLAYER_SEX", "KW_BTN_STORE", "KW_BTN_SALTMERE_GIFT", "KW_BTN_SIGNIN",
          "KW_BTN_DAILY_PRESENT", "KW_BTN_ACTIVITY", "KW_BTN_MATCH_SIGNIN", "KW_BTN_MATCH_INFO",
          "KW_SITE_TABS"})
        SetRender(key, false);
}

// What is not for this player, or not for this version.
void uiSite::hideUnwanted()
{
    ILobby* lobby = ILobby::CreateLobby();
    if (lobby->GetIsHideShopBtnFlag()) {
        SetRender("KW_BTN_STORE", false);
    } else { // it blinks
        LayoutCommands::ReStartAni("KW_ANI_STORE", -1, 1, true);
        SetRender("KW_ANI_STORE", true);
    }
    SetRender("KW_BTN_SALTMERE_GIFT",
              stored(accounts::kCurrentKind) == std::to_string(ILobby::USER_PARTNER_1156));
    std::vector<std::string> hidden;
    lobby->GetHideGuis(hidden);
    for (const std::string& key : hidden)
        if (!key.empty())
            SetRender(key, false);
}

void uiSite::OnReturn()
{
    engine::log("Site UpdateName");
    ShowUser();
    m_mayNeedLogin = true;
}

// The profile screen has changed the account, or a room server doesn't know the player any more:
// the menu logs him in anew.
void uiSite::leaveWithoutLogin()
{
    if (std::exchange(m_mayNeedLogin, false) && SysFunc::LoadIntData("KW_NEED_RELINK") == 1) {
        SysFunc::SaveIntData("KW_NEED_RELINK", 0);
        goBack();
    }
}

BOOL uiSite::OnUpdate(FLOAT dt)
{
    m_rooms.update();
    relink();
    followEntering();
    leaveWithoutLogin();
    claimPurchases();
    return uiRoot::OnUpdate(dt);
}

// ---- The way to the table

void uiSite::enterRoom(int16_t room)
{
    ILobby* lobby = ILobby::CreateLobby();
    DataAcq::add_dataacq(13, 2);
    CDataCollect::sharedData()->pushTimePoint1("房间");
    count("房间");
    if (lobby->IsNeedSignCard(room)) {
        if (m_matches.offer())
            return;
    } else if (lobby->IsMustSignCard(room)) {
        return HttpInvoke::ObtainAshgroveIsSigned(room);
    }
    ShowEnter(true);
    if (!lobby->EnterRoom(room))
        OnRespRoom(ROOM_NOTICE, kNoSuchRoom);
}

// Who hasn't waited for it has chosen another one.
int uiSite::ShowMustSignNotice(int /*status*/)
{
    if (!isEntering())
        MsgBoxInvoke::SysMessageBox("", "这个房间只对会员开放，请选择其他房间。");
    return 1;
}

void uiSite::quickStart()
{
    ShowEnter(true);
    if (!ILobby::CreateLobby()->QuickSitDown(m_rooms.area()))
        OnRespRoom(ROOM_NOTICE, kNoSuchRoom);
}

int uiSite::ShowEnter(signed char show)
{
    GUI* box = GetCfgGui("KW_MSGBOX_ENTER");
    if (!box)
        return 1;
    SetRender("KW_MSGBOX_ENTER", show);
    if (ITV::isTV())
        SetRender("KW_BTN_QUICK_START", !show); // the way on for who doesn't get in
    m_enterFrames = show ? 1 : 0;
    if (!show) {
        SysFunc::RemoveLoadingView();
        return 1;
    }
    const GUI* middle = GetCfgGui("KW_SITE_ENTER_ANI");
    addLoadingView(middle ? *middle : *box, 1);
    return 1;
}

int uiSite::OnRespSitDown(int code, const std::string& text)
{
    m_hasSeat = code == 0;
    if (code == 1 || code == 2) {
        ShowEnter(false);
        MsgBoxInvoke::SysMessageBox(code == 1 ? "错误" : "坐下失败", web::refusal(text).c_str());
    }
    return 1;
}

int uiSite::OnRespRoom(int code, const std::string& text)
{
    if (code <= ROOM_ENTERED || code > ROOM_GIVEN_UP)
        return 1;
    m_hasSeat = false;
    m_looksForPurchases = true;
    m_mayNeedLogin = true;
    ShowEnter(false);
    if (code == ROOM_GIVEN_UP || text.empty())
        return 1;
    if (code == ROOM_HINT_FCGR)
        MsgBoxInvoke::SysMessageBox("进入房间失败", text.c_str(), this, "快速开始|取消",
                                    kQuickStartBox);
    else
        MsgBoxInvoke::SysMessageBox("进入房间失败", text.c_str());
    return 1;
}

void uiSite::OnMessageBoxNotify(int boxId, int button)
{
    if (boxId == kQuickStartBox && button == 0)
        quickStart();
}

// Once the player sees the screen.
void uiSite::relink()
{
    constexpr int kFramesToShowTheScreen = 4;
    if (CSceneFlow::instance().takeRelinkRequest()) {
        m_relinkFrames = 1;
    } else if (m_relinkFrames > 0 && ++m_relinkFrames > kFramesToShowTheScreen) {
        m_relinkFrames = 0;
        m_hasSeat = false; // it was lost with the connection
        engine::log("RelinkRoom");
        ShowEnter(true);
        ILobby::CreateLobby()->RelinkRoom();
    }
}

// Making the table takes a moment, so it is done while the lobby looks for a seat, as soon as the
// player sees the box that tells him to wait. The table opens when this screen is in front.
void uiSite::followEntering()
{
    constexpr int kFramesToShowTheBox = 4;
    if (m_enterFrames > 0 && ++m_enterFrames > kFramesToShowTheBox) {
        m_enterFrames = 0;
        ISceneFlow::preScene(SCENE_ROOM, SCENE_ONLINE_TABLE);
    }
    if (std::exchange(m_hasSeat, false)) {
        ShowEnter(false);
        ISceneFlow::goScene(SCENE_ROOM, SCENE_ONLINE_TABLE, 0);
    }
}

// What was paid may have to wait: the login, the table and the way there need the connection.
void uiSite::claimPurchases()
{
    if (m_looksForPurchases && !isEntering())
        m_looksForPurchases = !ILobby::CreateLobby()->ClaimPurchases();
}

void uiSite::cancelEntering()
{
    m_hasSeat = false;
    m_looksForPurchases = true;
    ShowEnter(false);
    ILobby::CreateLobby()->CancelEnterRoom();
    ISceneFlow::removePreScene();
}

// ---- The player's points

int uiSite::OnUserInfo()
{
    PlayerInfoX player;
    ILobby::CreateLobby()->GetUserInfo(player);
    SysFunc::SaveStringData(accounts::kCurrentScore, std::to_string(player.points).c_str());
    showNewScore();
    m_signIn.OnUserInfo();
    CDataCollect::sharedData()->onPlayerInfo(player);
    claimTaskReward();
    return 1;
}

int uiSite::OnReqTempSession(bool ok)
{
    m_signIn.OnReqTempSession(ok);
    return 1;
}

int uiSite::OnRespSignIn(int code, const std::string& message, bool signedToday, int times,
                         int todaySend, int allSend, int rankNumber, int rankAward)
{
    if (m_signIn.OnRespSignIn(code, {SysFunc::GetToday(), signedToday, times, todaySend, allSend,
                                     message, rankNumber, rankAward})) {
        addToScore(todaySend); // known also while no room server answers
        if (!isEntering())     // the room brings the record, too
            ILobby::CreateLobby()->LoadUserInfo();
    }
    return 1;
}

int uiSite::OnDailyPresent(int code, int amount, const std::string& message)
{
    const std::string text = code == 0 ? message : web::refusal(message);
    if (!text.empty())
        MsgBoxInvoke::SysMessageBox("", text.c_str());
    if (code == 0)
        addToScore(amount);
    return 1;
}

// Another program on this device may have left a task that is done. The second store outlives the
// game's own, so that nobody is rewarded again after installing it anew.
void uiSite::claimTaskReward()
{
    const auto state = [](const std::string& key, int highest) {
        int value = SysFunc::LoadIntData(key.c_str());
        std::string kept;
        if (value != 0 || !SysFunc::LoadStorageData(key.c_str(), kept))
            return value;
        value = std::atoi(kept.c_str());
        if (value < 1 || value > highest)
            return 0;
        SysFunc::SaveIntData(key.c_str(), value);
        return value;
    };
    const std::string game = configured<&LobbyData::GetDefKeyword>();
    if (state(game + "_KW_DATA_CONSOLETASK_0", 2) == 1 &&
        state(game + "_" + stored(accounts::kTypedName) + "_KW_DATA_CONSOLETASK_RE_0", 1) == 0)
        HttpInvoke::ObtainTaskReward();
}

// ---- Controls

void uiSite::goBack()
{
    cancelEntering();
    ILobby::CreateLobby()->SetSite(nullptr); // this frame goes on, and the menu is there
    ISceneFlow::goScene(SCENE_SITE, SCENE_MAIN_MENU, 0);
}

void uiSite::OnBack()
{
    if (isShown("KW_MSGBOX_ENTER") && !ITV::isTV())
        cancelEntering();
    else if (!m_activities.close() && !m_signIn.close() && !m_matches.close())
        goBack();
}

void uiSite::OnEventChildCommand(const std::string& key, UINT command, UINT wparam, UINT lparam)
{
    m_signIn.OnChildCommand(key, command, wparam);
    m_matches.OnChildCommand(key, command);
    m_activities.OnChildCommand(key, command, lparam);
    if (command == GCMD_BUTTON_CLICK) {
        if (const auto room = m_rooms.roomAt(key, static_cast<int16_t>(lparam)))
            enterRoom(*room);
        else
            OnClick(key);
    } else if (command == GCMD_RADIO_CHANGED) {
        m_rooms.OnBtnRoomPage(key);
    } else if (command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN && key == "KW_PLAYER_SEX") {
        ISceneFlow::goScene(SCENE_SITE, SCENE_USER_INFO, 0);
        count("头像");
    }
}

void uiSite::OnClick(const std::string& key)
{
    if (key == "KW_BTN_BACK") {
        goBack();
    } else if (key == "KW_BTN_QUICK_START") {
        quickStart();
        DataAcq::add_dataacq(13, 1);
        count("快速开始");
        CDataCollect::sharedData()->pushTimePoint1("快速");
    } else if (key == "KW_MESSAGE_BOX_CLOSE") {
        if (!ITV::isTV())
            cancelEntering();
    } else if (key == "KW_BTN_SET") {
        ShowEnter(false);
        ISceneFlow::goScene(SCENE_SITE, SCENE_SETTINGS, 0);
        count("设置");
    } else if (key == "KW_BTN_STORE") {
        ShowEnter(false);
        DataAcq::add_dataacq(12, 1);
        CDataCollect::sharedData()->pushTimePoint1("按商");
        count("商城");
        CDataCollect::sharedData()->pushTimes("商城按钮");
        ISceneFlow::goScene(SCENE_SITE, SCENE_STORE, 0);
    } else if (key == "KW_BTN_DAILY_PRESENT") {
        HttpInvoke::ObtainDailyPresent();
    } else if (key == "KW_BTN_SALTMERE_GIFT") {
        const std::string url = configured<&LobbyData::GetGiftPageURL>();
        if (!url.empty())
            WebInvoke::openURL(url.c_str());
    }
}
