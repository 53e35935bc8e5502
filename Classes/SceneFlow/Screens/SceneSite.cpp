#include "SceneSite.h"

#include "Accounts.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "GuiSystem.h"
#include "HttpInvoke.h"
#include "ITV.h"
#include "LobbyData.h"
#include "PanelBinders.h"
#include "PushButton.h"
#include "SceneFlow.h"
#include "SysFunc.h"
#include "TickCount.h"
#include "WebValues.h"

#include <algorithm>

using web::stored;

namespace {

constexpr int kQuickStartBox = 5;
constexpr char kPageKey[] = "KW_DATA_ROOM_PAGE";

std::string tabKey(size_t page)
{
    return "KW_BTN_PANEL_" + std::to_string(page);
}

} // namespace

// ---- The scene

BOOL SceneSite::init()
{
    if (!SceneOf::init())
        return FALSE;
    // The login makes this screen ahead. When the user's record has come, it is shown.
    if (CSceneFlow::instance().cameFrom(SCENE_SITE) == SCENE_LOGGING_IN) {
        SysFunc::SaveIntData("ReLoginFirstRoom", 2);
        ILobby::CreateLobby()->LoadUserInfo();
    }
    return TRUE;
}

void SceneSite::onEnter()
{
    SceneOf::onEnter();
    static_cast<uiSite*>(GetRootGui())->OnReturn();
}

// ---- The screen

uiSite::~uiSite()
{
    ILobby* lobby = ILobby::CreateLobby();
    if (lobby->GetSite() == this)
        lobby->SetSite(nullptr);
    if (lobby->GetRoom() == this)
        lobby->SetRoom(nullptr);
    MsgBoxInvoke::ReleaseListener(this);
}

BOOL uiSite::OnCreate(LONG width, LONG height)
{
    SysFunc::SaveIntData("KW_NEED_RELINK", 0);
    ILobby* lobby = ILobby::CreateLobby();
    lobby->SetSite(this);
    lobby->SetRoom(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    HttpInvoke::ObtainLogDataCollect();
    if (ITV::isTV()) { // another program has chosen the room
        ShowEnter(true);
        for (const char* key :
             {"KW_MESSAGE_BOX_CLOSE", "KW_BTN_BACK", "KW_BTN_SET", "KW_TEXT_NAME", "KW_TEXT_SCORE",
              "KW_PLAYER_SEX", "KW_BTN_STORE", "KW_BTN_SALTMERE_GIFT"})
            SetRender(key, false);
        return TRUE;
    }
    createPages();
    createSidePanels();
    HttpInvoke::ObtainRoomInfo();
    m_roomsAskedAt = GetTickCount();
    if (CSceneFlow::instance().cameFrom(SCENE_SITE) == SCENE_LOGGING_IN)
        SetText("KW_TEXT_SCORE", "正在获取...");
    ShowUser();
    SetRender("KW_BTN_SALTMERE_GIFT",
              stored(accounts::kCurrentKind) == std::to_string(ILobby::USER_PARTNER_1156));

    m_page = SysFunc::LoadIntData(kPageKey);
    if (m_page >= m_pages.size() || !m_pages[m_page].panel)
        m_page = 0;
    if (auto* tab = find<uiPushButton>(tabKey(m_page)))
        tab->SetCheck(TRUE, TRUE);
    OnBtnRoomPage(tabKey(m_page));

    blink("KW_ANI_STORE", !lobby->GetIsHideShopBtnFlag());
    if (lobby->GetIsHideShopBtnFlag())
        SetRender("KW_BTN_STORE", false);
    std::vector<std::string> hidden;
    lobby->GetHideGuis(hidden);
    for (const std::string& key : hidden)
        if (!key.empty())
            blink(key.c_str(), false);
    return TRUE;
}

void uiSite::OnReturn()
{
    ShowUser();
    if (SysFunc::LoadIntData("KW_NEED_RELINK") == 1) { // the profile screen has changed the account
        SysFunc::SaveIntData("KW_NEED_RELINK", 0);
        ISceneFlow::goScene(SCENE_SITE, SCENE_MAIN_MENU, 0);
    }
}

BOOL uiSite::OnUpdate(FLOAT dt)
{
    constexpr UINT kRoomsMs = 60'000;
    constexpr int kRelinkFrames = 4;
    if (!m_pages.empty() && GetTickCount() - m_roomsAskedAt >= kRoomsMs) {
        m_roomsAskedAt = GetTickCount();
        HttpInvoke::ObtainRoomInfo();
    }
    if (CSceneFlow::instance().takeRelinkRequest())
        m_relinkFrames = 1;
    else if (m_relinkFrames > 0 && ++m_relinkFrames > kRelinkFrames) {
        m_relinkFrames = 0;
        ShowEnter(true);
        ILobby::CreateLobby()->RelinkRoom();
    }
    followEntering();
    markHiddenRooms();
    return uiRoot::OnUpdate(dt);
}

int uiSite::OnUserInfo()
{
    PlayerInfoX player;
    ILobby::CreateLobby()->GetUserInfo(player);
    SysFunc::SaveStringData(accounts::kCurrentScore, std::to_string(player.points).c_str());
    ShowUser();
    CDataCollect::sharedData()->onPlayerInfo(player);
    claimTaskReward();
    return 1;
}

// ---- Rooms

// A page for each area of the room list. A layout has a panel for each page, or a single one for
// the first page. A panel that names a game shows only that game's rooms.
void uiSite::createPages()
{
    const auto panelOf = [this](size_t page) {
        auto* panel = find<CCfgSitePanel>("KW_SITE_PANEL_" + std::to_string(page));
        return panel || page > 0 ? panel : find<CCfgSitePanel>("KW_SITE_PANEL");
    };
    std::string configured;
    LobbyData::sharedLobbyData()->GetDefKeyword(configured);
    std::vector<RoomInfoX> rooms;
    ILobby::CreateLobby()->GetRoomInfos(rooms);
    for (size_t i = 0; i < rooms.size(); ++i) {
        const auto page = static_cast<size_t>(std::max(rooms[i].area, 0));
        std::string game = configured;
        if (const CCfgSitePanel* panel = panelOf(page))
            panel->GetGameKey(game);
        if (rooms[i].keyword != game && rooms[i].keyword != configured)
            continue;
        m_pages.resize(std::max(m_pages.size(), page + 1));
        m_pages[page].rooms.push_back(static_cast<int>(i));
    }
    for (size_t page = 0; page < m_pages.size(); ++page) {
        m_pages[page].panel = panelOf(page);
        fillPage(page);
    }
    for (size_t page = m_pages.size(); auto* tab = find<uiPushButton>(tabKey(page)); ++page) {
        tab->SetEnabled(FALSE);
        tab->SetRender(FALSE, FALSE, FALSE);
    }
}

void uiSite::fillPage(size_t page)
{
    const Page& shown = m_pages[page];
    auto* tab = find<uiPushButton>(tabKey(page));
    if (tab) {
        tab->SetEnabled(shown.panel && !shown.rooms.empty());
        // The room list may name a picture for the tab, which the lobby has downloaded.
        auto picture = std::make_unique<GUI>();
        if (picture->FromTextureEx("rpgbtnpic", (tabKey(page) + ".png").c_str(), nullptr,
                                   nullptr)) {
            picture->SetCapture(FALSE);
            tab->AppendChild(picture.get(), 0, 0);
            picture.release()->SetReference(tab, HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
        }
    }
    if (!shown.panel || shown.rooms.empty())
        return;
    shown.panel->SetRoomCount(static_cast<UINT>(shown.rooms.size()));
    for (UINT i = 0; i < shown.rooms.size(); ++i) {
        RoomInfoX room;
        ILobby::CreateLobby()->GetRoomInfo(shown.rooms[i], room);
        const std::pair<uiBMText*, std::string> texts[] = {
            {shown.panel->GetTextCaption(i), room.roomName},
            {shown.panel->GetTextName(i), room.caption},
            {shown.panel->GetTextInfo(i), "..."}};
        for (const auto& [control, text] : texts)
            if (control)
                control->SetText(text.c_str(), 0);
        shown.panel->ArrangeButton(i);
    }
}

int uiSite::OnRoomInfo(int index)
{
    RoomInfoX room;
    for (const Page& page : m_pages) {
        const auto found = std::ranges::find(page.rooms, index);
        if (found == page.rooms.end())
            continue;
        if (!page.panel)
            return 0;
        if (!ILobby::CreateLobby()->GetRoomInfo(index, room))
            return 1;
        const auto entry = static_cast<UINT>(found - page.rooms.begin());
        if (uiBMText* info = page.panel->GetTextInfo(entry))
            info->SetText(("(" + std::to_string(room.playerCount) + " 人)").c_str(), 0);
        if (GUI* full = page.panel->GetMaxLogo(entry))
            full->SetRender(room.playerCount >= room.maxPlayers, FALSE, FALSE);
        page.panel->ArrangeButton(entry);
    }
    return 1;
}

void uiSite::OnBtnRoomPage(const std::string& key)
{
    for (size_t page = 0; page < m_pages.size(); ++page) {
        if (tabKey(page) != key)
            continue;
        m_page = page;
        SysFunc::SaveIntData(kPageKey, static_cast<int>(page));
        for (const Page& other : m_pages)
            if (other.panel) {
                const bool isShown = &other == &m_pages[page];
                other.panel->SetRender(isShown, FALSE, FALSE);
                other.panel->ShowSignGuis(isShown);
            }
        // The list lies in front of all tabs but its own.
        for (const std::string& top : {std::string("KW_SITE_PANEL_BACK"), key})
            if (GUI* control = GetCfgGui(top))
                control->BringToTop();
    }
}

void uiSite::markHiddenRooms()
{
    if (m_page >= m_pages.size() || !m_pages[m_page].panel)
        return;
    const uiSitePanel& panel = *m_pages[m_page].panel;
    const bool scrolls = panel.GetParent() && panel.GetGuiW() > panel.GetParent()->GetGuiW();
    if (GUI* left = GetCfgGui("KW_BTN_ROOM_LEFT"))
        left->SetRender(scrolls && panel.GetScrollPosX() > 0.01f, FALSE, FALSE);
    if (GUI* right = GetCfgGui("KW_BTN_ROOM_RIGHT"))
        right->SetRender(scrolls && panel.GetScrollPosX() < 0.99f, FALSE, FALSE);
}

// ---- The way to the table

void uiSite::enterRoom(size_t page, int entry)
{
    if (page >= m_pages.size() || entry < 0 ||
        static_cast<size_t>(entry) >= m_pages[page].rooms.size())
        return;
    ILobby* lobby = ILobby::CreateLobby();
    const auto room = static_cast<int16_t>(m_pages[page].rooms[entry]);
    DataAcq::add_dataacq(13, 2);
    CDataCollect::sharedData()->pushTimePoint1("房间");
    count("房间");
    if (lobby->IsNeedSignCard(room)) {
        if (SysFunc::LoadIntData("KW_MATCH_FILLUP") == -1 && IsShowMatchInfo())
            return ShowSignUp(true);
    } else if (lobby->IsMustSignCard(room)) {
        return HttpInvoke::ObtainAshgroveIsSigned(room);
    }
    ShowEnter(true);
    lobby->EnterRoom(room);
}

void uiSite::quickStart()
{
    ShowEnter(true);
    ILobby::CreateLobby()->QuickSitDown(static_cast<int>(m_page));
}

int uiSite::ShowEnter(signed char show)
{
    GUI* box = GetCfgGui("KW_MSGBOX_ENTER");
    if (!box)
        return 1;
    SetRender("KW_MSGBOX_ENTER", show);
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
    if (code == 0) {
        m_entering = Entering::Seated;
    } else if (code == 1 || code == 2) {
        MsgBoxInvoke::SysMessageBox(code == 1 ? "错误" : "坐下失败", text.c_str());
        m_entering = Entering::Failed;
    }
    return 1;
}

int uiSite::OnRespRoom(int code, const std::string& text)
{
    constexpr int kRoomIsFull = 7;
    constexpr int kGivenUp = 8;
    if (code < 1 || code > kGivenUp)
        return 1;
    ShowEnter(false);
    if (code == kGivenUp)
        return 1;
    m_entering = Entering::Failed;
    if (text.empty())
        return 1;
    if (code == kRoomIsFull)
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

void uiSite::makeTable()
{
    ISceneFlow::preScene(SCENE_ROOM, SCENE_ONLINE_TABLE);
    m_isTableMade = true;
}

// Making the table takes a moment, so it is done while the lobby looks for a seat, as soon as the
// player sees the box that tells him to wait.
void uiSite::followEntering()
{
    constexpr int kFramesToShowTheBox = 4;
    if (m_entering == Entering::Failed) {
        m_entering = Entering::No;
        return void(ShowEnter(false));
    }
    if (m_enterFrames > 0 && ++m_enterFrames > kFramesToShowTheBox) {
        m_enterFrames = 0;
        makeTable();
    }
    if (m_entering != Entering::Seated)
        return;
    if (!m_isTableMade)
        makeTable();
    m_entering = Entering::No;
    m_isTableMade = false;
    ShowEnter(false);
    ISceneFlow::goScene(SCENE_ROOM, SCENE_ONLINE_TABLE, 0);
}

// ---- Controls

void uiSite::count(const char* action)
{
    CDataCollect::sharedData()->pushFirstAct("房间", action);
}

void uiSite::goBack()
{
    ShowEnter(false);
    ILobby::CreateLobby()->CancelEnterRoom();
    ISceneFlow::goScene(SCENE_SITE, SCENE_MAIN_MENU, 0);
}

void uiSite::OnBack()
{
    const GUI* activities = GetCfgGui("KW_ACTIVITY_PANEL_BACK");
    if (activities && activities->IsRender())
        SetRender("KW_ACTIVITY_PANEL_BACK", false);
    else
        goBack();
}

void uiSite::OnEventChildCommand(const std::string& key, UINT command, UINT wparam, UINT lparam)
{
    if (command == GCMD_BUTTON_CLICK) {
        OnClick(key, wparam, lparam);
    } else if (command == GCMD_RADIO_CHANGED) {
        OnBtnRoomPage(key);
    } else if (command == GCMD_MOUSE_ENTER) {
        OnSideTouch(key);
    } else if (command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN && key == "KW_PLAYER_SEX") {
        ISceneFlow::goScene(SCENE_SITE, SCENE_USER_INFO, 0);
        count("头像");
    }
}

void uiSite::OnClick(const std::string& key, UINT wparam, UINT lparam)
{
    const auto entry = static_cast<int16_t>(lparam);
    for (size_t page = 0; page < m_pages.size(); ++page)
        if (key == "KW_SITE_PANEL_" + std::to_string(page))
            return enterRoom(page, entry);
    if (key == "KW_SITE_PANEL") {
        enterRoom(0, entry);
    } else if (key == "KW_BTN_BACK") {
        goBack();
    } else if (key == "KW_BTN_QUICK_START") {
        quickStart();
        DataAcq::add_dataacq(13, 1);
        count("快速开始");
        CDataCollect::sharedData()->pushTimePoint1("快速");
    } else if (key == "KW_MESSAGE_BOX_CLOSE") {
        if (ITV::isTV())
            return;
        ILobby::CreateLobby()->CancelEnterRoom();
        ISceneFlow::removePreScene();
        m_isTableMade = false;
        ShowEnter(false);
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
    } else {
        OnSideClick(key, wparam, lparam);
    }
}
