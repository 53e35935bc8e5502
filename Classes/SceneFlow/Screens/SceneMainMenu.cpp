#include "SceneMainMenu.h"

#include "DataAcq.h"
#include "DataCollect.h"
#include "GameSettings.h"
#include "GuiCommands.h"
#include "GuiSystem.h"
#include "HttpInvoke.h"
#include "LobbyData.h"
#include "SceneFlow.h"
#include "SysFunc.h"
#include "WebInvoke.h"
#include "WebValues.h"

using web::stored;

namespace {

void count(const char* action)
{
    CDataCollect::sharedData()->pushFirstAct("主场", action);
}

void go(int scene)
{
    ISceneFlow::goScene(SCENE_MAIN_MENU, scene, 0);
}

// An account that was made on this device logs in by itself when the game starts.
void takeRegisteredIdentity()
{
    const std::string identity = stored("LOGIN_USER_IDENTIFY");
    const std::string anonymous = std::to_string(ILobby::USER_ANONYMOUS);
    if (identity.empty() || stored(accounts::kCurrentKind) == anonymous)
        return;
    SysFunc::SaveStringData(accounts::kCurrentKind, anonymous.c_str());
    SysFunc::SaveStringData(accounts::kCurrentName, identity.c_str());
    SysFunc::SaveStringData(accounts::kCurrentScore, "");
    SysFunc::SaveStringData(accounts::kCurrentSex, stored("LOGIN_USER_IDENTIFY_SEX").c_str());
}

} // namespace

void SceneMainMenu::onEnter()
{
    SceneOf::onEnter();
    static_cast<uiMainMenu*>(GetRootGui())->ShowUser();
}

uiMainMenu::~uiMainMenu()
{
    // The next menu may have registered already; then leave its registration alone.
    ILobby* lobby = ILobby::CreateLobby();
    if (lobby->GetAnnounce() == this)
        lobby->SetAnnounce(nullptr);
    if (lobby->GetMain() == this)
        lobby->SetMain(nullptr);
}

BOOL uiMainMenu::OnCreate(LONG width, LONG height)
{
    if (CSceneFlow::instance().cameFrom(SCENE_MAIN_MENU) == SCENE_SPLASH)
        takeRegisteredIdentity();
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    HttpInvoke::ObtainGameInfo();
    HttpInvoke::ObtainLogAppVersion();
    HttpInvoke::ObtainLogAnnounce();
    static const bool isReported = [] { // once in a run
        HttpInvoke::ObtainLogOpenApp();
        return true;
    }();
    (void)isReported;

    createPanels();
    createLogin();
    SetText("KW_TEXT_BUNDLE", "版本号:" + web::appVersion());
    ShowUser();
    startMusic();

    ILobby* lobby = ILobby::CreateLobby();
    lobby->SetAnnounce(this);
    lobby->SetMain(this);
    CDataCollect::sharedData()->pushTimePoint1("主场");
    CDataCollect::sharedData()->pushSceneFlow("主场");
    return TRUE;
}

// Once in a run: it plays on while the player looks at other screens.
void uiMainMenu::startMusic()
{
    static bool plays = false;
    if (std::exchange(plays, true))
        return;
    const bool savesPower = loadSetting("KW_DATA_LESS_ELEC") != 0;
    PlayBackGroundMusic("MainMenu.LiangZhu", TRUE);
    SetBackgroundMusicVolume(savesPower ? 0 : loadSetting("KW_DATA_MUSIC") / 100.0f);
}

BOOL uiMainMenu::OnUpdate(FLOAT dt)
{
    followKeyboard();
    if (m_announceScaling == kNoAction && !m_announcement.empty())
        ParseAnnoucement(std::exchange(m_announcement, {}));
    markHiddenAnnouncements();
    return uiRoot::OnUpdate(dt);
}

// ---- The lobby

int uiMainMenu::OnRespConnect(int result, const std::string& /*message*/)
{
    if (result == 0)
        go(SCENE_LOGGING_IN);
    return 1;
}

// ---- Controls

void uiMainMenu::OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                                     UINT /*lparam*/)
{
    switch (command) {
    case GCMD_MOUSE_LBUTTON:
        if (wparam == MOUSE_DOWN)
            OnPress(key);
        break;
    case GCMD_BUTTON_CLICK:
        OnClick(key, wparam);
        break;
    case GCMD_RADIO_CHANGED:
        for (const accounts::Kind& kind : accounts::offeredKinds()) {
            if (kind.button != key)
                continue;
            OnBtnUserType(kind.kind);
            LoadListName(kind.kind);
            if (key == "KW_BTN_CORVANE")
                CDataCollect::sharedData()->pushTimes("登录按钮");
        }
        break;
    case GCMD_LIST_OPEN:
        pickName(static_cast<int>(wparam));
        break;
    case GCMD_LIST_DELETE:
        accounts::removeRecentName(m_kind, static_cast<int>(wparam));
        break;
    case GCMD_MOVE_FINISHED:
        OnMoved(key);
        break;
    case GCMD_SCALE_FINISHED:
        if (key == "KW_GUI_ANNOUNCE_BACK") {
            m_announceScaling = kNoAction;
            if (m_announcePanel.control->GetAlpha() != 0)
                m_announcePanel.control->SetScale(1);
        }
        break;
    case GCMD_EDIT_ATTACH_IME:
        m_keyboardOwner = key;
        if (key == "KW_EDIT_QUICK_REG_SMG")
            MoveQuickReg(true);
        break;
    case GCMD_KEYBOARD_WILL_HIDE:
        m_keyboardOwner.clear();
        if (key == "KW_EDIT_QUICK_REG_SMG")
            MoveQuickReg(false);
        break;
    }
}

void uiMainMenu::OnPress(const std::string& key)
{
    if (key == "KW_GUI_LOGIN_BACK") {
        ShowLoginPanel(false);
        ShowListUser(false);
    } else if (key == "KW_GUI_EDIT_BACK") {
        ShowListUser(false);
    } else if (key == "KW_PLAYER_SEX") {
        go(SCENE_USER_INFO);
        count("头像");
    } else if (key == "KW_MAIN_MENU_BACK" && m_announcePanel.control &&
               m_announcePanel.control->IsRender()) {
        ShowAnnoucement(false);
        DataAcq::add_dataacq(1, 2);
    }
}

void uiMainMenu::OnClick(const std::string& key, UINT wparam)
{
    if (key == "KW_BTN_SET") {
        go(SCENE_SETTINGS);
        DataAcq::add_dataacq(3, 1);
        count("设置");
    } else if (key == "KW_BTN_CONSOLE") {
        go(SCENE_OFFLINE_TABLE);
        count("单机");
    } else if (key == "KW_BTN_HELP") {
        go(SCENE_HELP);
        DataAcq::add_dataacq(2, 1);
        count("帮助");
    } else if (key == "KW_BTN_ONLINE") {
        CDataCollect::sharedData()->pushTimePoint1("联网");
        count("联网");
        goOnline();
    } else if (key == "KW_BTN_SAVE_KEY" || key == "KW_BTN_UNSAVE_KEY") {
        const bool remembers = key == "KW_BTN_UNSAVE_KEY";
        SetRender("KW_BTN_SAVE_KEY", remembers);
        SetRender("KW_BTN_UNSAVE_KEY", !remembers);
    } else if (key == "KW_BTN_QUICK_REG_OK" || key == "KW_BTN_QUICK_REG_CLOSE") {
        SetRender("KW_GUI_QUICK_REG_BACK", false);
        LoginAnony();
    } else if (key == "KW_BTN_QUICK_REG_SMG_SEND") {
        sendAccountToPhone();
    } else if (key.find("KW_BTN_REG") != std::string::npos) {
        openRegistration();
    } else if (key == "KW_BTN_LOGIN_CORVANE") {
        ShowListUser(false);
        DataAcq::add_dataacq(11, 6);
        Login();
    } else if (key == "KW_BTN_LOGIN_ANONYMITY") {
        ShowListUser(false);
        LoginAnony();
    } else if (key == "KW_BTN_CHANGE_USER") {
        ShowLoginPanel(true);
        const std::string name = stored(accounts::kCurrentName);
        if (!name.empty() && stored(accounts::kCurrentKind) == std::to_string(m_kind))
            AutoLoad(m_kind, name);
        count("切换");
    } else if (key == "KW_BTN_USER_LIST") {
        LoadListName(m_kind);
        ShowListUser(true);
    } else if (key == "KW_BTN_USER_NO_LIST") {
        ShowListUser(false);
    } else if (key == "KW_BTN_BACK") {
        ShowLoginPanel(false);
        ShowListUser(false);
    } else if (key == "KW_BTN_ANNOUNCE") {
        ShowAnnoucement(true);
        DataAcq::add_dataacq(1, 1);
        CDataCollect::sharedData()->pushTimes("显示公告");
    } else if (key == "KW_BTN_ANNOUNCE_CLOSE") {
        if (wparam == 1) {
            ShowAnnoucement(false);
            DataAcq::add_dataacq(1, 2);
        }
        count("公告");
        CDataCollect::sharedData()->pushTimes("收起公告");
    }
}

void uiMainMenu::openRegistration()
{
    constexpr int kOnAWebPage = 2;
    std::string url, name;
    int type = 0;
    LobbyData::sharedLobbyData()->GetRegisterURL(url, type, name);
    if (type == kOnAWebPage)
        WebInvoke::openURL(url.c_str());
    else
        go(SCENE_REGISTER);
}
