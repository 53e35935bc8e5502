#include "GameArea.h"

#include "DelayObj.h"
#include "FrameMessages.h"
#include "ISceneFlow.h"
#include "MahConfig.h"
#include "SysFunc.h"

#include <algorithm>

int32_t haveSomeOneHu = -1;
bool isOnEndPanel = false;

// The panel that sets how well the robots play. Layouts name its controls in one of two ways.
struct uiGameArea::RobotPanel
{
    const char* button;
    const char* panel;
    const char* bar;
    const char* text;
    const char* crop; // shows as much of the fill as the bar says
    const char* fill;
};

const uiGameArea::RobotPanel uiGameArea::kRobotPanels[] = {
    {"BtnRobot", "RobotPanel", "ScrollBarRobot", "RobotText", "CropRobot", "RobotScrollBack"},
    {"KW_BTN_ROBOT", "KW_ROBOT_PANEL", "KW_ROBOT_SCROLL_BAR", "KW_ROBOT_TEXT", "KW_ROBOT_CROP",
     "KW_ROBOT_SCROLL_BACK"},
};

GCFW::uiGameInterface* GCFW::uiGameInterface::CreateGameInterface(LONG width, LONG height,
                                                                  GUI* parent,
                                                                  uiFrameworkInterface* framework)
{
    auto area = std::make_unique<uiGameArea>(framework);
    if (!area->Create("GameArea", width, height, parent, nullptr))
        return nullptr;
    area->loadTiles();
    return area.release();
}

// The first deal must not wait for the pictures of the tiles: a hidden one keeps them at hand.
void uiGameArea::loadTiles()
{
    const tagMahGatherConfig* hand = MahConfig::GetMahGatherConfig(1, 1);
    auto tile = std::make_unique<GUI>();
    if (!hand || !tile->FromAnimate("", hand->mah.block.c_str(), 0, 0, nullptr, nullptr))
        return;
    tile->SetRender(FALSE);
    AppendChild(tile.release(), 0, 0);
}

// Both may still hold what the last table has set, and that would hide this table's start button.
uiGameArea::uiGameArea(GCFW::uiFrameworkInterface* framework) : m_framework(framework)
{
    haveSomeOneHu = -1;
    isOnEndPanel = false;
    CreateGameLogic();
}

int uiGameArea::OnReceivePacket(uint16_t id, const char* data, uint16_t length)
{
    CCMahLogicSwitch::OnReceivePacket(id, data, length);
    return 0;
}

bool uiGameArea::OnGameTimer(uint32_t id, uint32_t remaining)
{
    GetLpLogic()->onNextHandTimer(id, remaining);
    return false;
}

bool uiGameArea::GetClientVersion(uint32_t& version)
{
    version = 120110329;
    return true;
}

// Who touches the button that leads here once too often must not play a tile of a hand that waits.
bool uiGameArea::OnSceneEnter()
{
    constexpr int32_t kSecond = 59;
    if (GUI* const hand = GetLpLogic()->GetCfgGui("KW_HAND_CARDS_1")) {
        hand->SetCapture(FALSE);
        DelayObj::pushDelayObj(hand, kSecond, DelayObj::TOUCH);
    }
    GetLpLogic()->onSettings(); // they have a screen of their own, too
    StopBackGroundMusic();
    PlayBackGroundMusic("MainMenu.LiangZhu1", TRUE);
    return false;
}

// The menus start their music only once in a run, so it has to come back here.
bool uiGameArea::OnSceneExit()
{
    StopBackGroundMusic();
    PlayBackGroundMusic("MainMenu.LiangZhu", TRUE);
    return false;
}

BOOL uiGameArea::OnUpdate(FLOAT dt)
{
    m_clockAge += dt;
    if (m_clockAge >= 1)
        showClock();
    DelayObj::objDelayShow();
    return GUI::OnUpdate(dt);
}

void uiGameArea::showClock()
{
    m_clockAge = 0;
    int year, month, day, second;
    int hour = -1;
    int minute = 0;
    SysFunc::GetCurCalendar(year, month, day, hour, minute, second);
    if (hour < 0) // the phone told no time
        return;
    int place = 0;
    for (const int digit : {hour / 10, hour % 10, minute / 10, minute % 10})
        GetLpLogic()->SetGUIFrame("KW_TIME_" + std::to_string(place++), digit);
}

// --- Players ---------------------------------------------------------------------------------

int uiGameArea::OnPlayerFilter(uint32_t kind, uint32_t value, uint32_t, GCFW::IPLAYER* player)
{
    const bool qualifies = kind == 0 && static_cast<uint32_t>(player->getSeat()) == value &&
                           player->getState() != USER_WATCHER;
    return qualifies ? 0 : -1;
}

GCFW::IPLAYER* uiGameArea::playerOf(uint64_t userId)
{
    GCFW::IPLAYER* player = nullptr;
    return m_framework->GetPlayerData(userId, player) ? player : nullptr;
}

void uiGameArea::say(const std::string& text)
{
    m_framework->ShowChat(GCFW::kSystemChatColour, "【系统提示】" + text, 0);
}

int uiGameArea::OnPlayerData(uint64_t userId, uint32_t)
{
    CCMahLogicSwitch::OnPlayerData(userId);
    return 0;
}

int uiGameArea::OnPlayerEnter(uint64_t userId, int8_t continued)
{
    if (const GCFW::IPLAYER* const player = playerOf(userId)) {
        const std::string name = player->getNickName();
        say(player == GetLpLogic()->GetSelfPlayer() ? "欢迎" + name + "进入麻将框架游戏."
                                                    : name + " 进来了.");
    }
    CCMahLogicSwitch::OnPlayerEnter(userId, continued != 0);
    return 0;
}

int uiGameArea::OnPlayerLeave(uint64_t userId, const std::string&)
{
    CCMahLogicSwitch::OnPlayerLeave(userId);
    const GCFW::IPLAYER* const player = playerOf(userId);
    if (!player)
        return 0;
    say(player->getNickName() + std::string(" 离开了."));
    if (player->getState() != USER_WATCHER && isHandOpen()) { // it ends with him
        show("MessageClose", false);
        GetLpLogic()->ShowStartButtons(true, true);
    }
    return 0;
}

int uiGameArea::OnPlayerStart(uint64_t userId, uint32_t)
{
    CCMahLogicSwitch::OnPlayerStart(userId);
    if (const GCFW::IPLAYER* const player = playerOf(userId);
        player && player == GetLpLogic()->GetSelfPlayer())
        show("MessageBoxHint2", false);
    return 0;
}

int uiGameArea::OnPlayerTimer(uint64_t userId, uint32_t, uint32_t seconds)
{
    const GCFW::IPLAYER* const player = playerOf(userId);
    if (!player)
        return 0;
    const int16_t local = GetLocalBySeat(player->getSeat());
    GetLpLogic()->SetClock("KW_MAH_CLOCK", local, static_cast<uint32_t>(local), seconds);
    m_framework->ArrangeCfgGui("", "KW_MAH_CLOCK");
    if (player == GetLpLogic()->GetSelfPlayer())
        m_framework->SetGameTimer(CCMahLogicEx::LAST_PLAYER_TIMER, seconds);
    return 0;
}

// --- Start and end of a stay -----------------------------------------------------------------

// It has begun, and nobody has won yet.
bool uiGameArea::isHandOpen() const
{
    const int32_t step = GetLpData()->get_game_step_id();
    return step != STEP_NONE && step < STEP_WIN_LOST;
}

// True: the window leaves its own buttons alone. After a win the end panel brings them back.
bool uiGameArea::OnShowBtn(uint8_t flags)
{
    CCMahLogicEx& logic = *GetLpLogic();
    if (isOnEndPanel || logic.IsSelfLooker()) {
        logic.ShowStartButtons(false, false);
        return true;
    }
    if (!(flags & BUTTON_START))
        return false;
    if (!m_framework->IsOnlineGame() && logic.IsAutoStart()) {
        logic.SetWillShowBtnStart(false);
        logic.ShowStartButtons(false, false);
        return true;
    }
    if (haveSomeOneHu != -1) {
        logic.ShowStartButtons(false, false);
        haveSomeOneHu = -1;
        return true;
    }
    logic.countToNextHand(); // no panel will: somebody has fled, or the player has just come
    if (!logic.IsWillShowBtnStart())
        return false;
    logic.ShowStartButtons(true, true);
    return true;
}

// While he is asked whether to leave, it means that he stays.
int uiGameArea::OnKeyBackClickedInGame()
{
    const GUI* question = GetLpLogic()->GetCfgGui("MessageClose");
    if (question && question->IsRender())
        show("MessageClose", false);
    else
        leave();
    return 1;
}

bool uiGameArea::asksToLeave()
{
    const CCMahLogicEx& logic = *GetLpLogic();
    const int32_t step = GetLpData()->get_game_step_id();
    const bool asks = m_framework->IsOnlineGame() && step != STEP_NONE && step != STEP_END_GAME &&
                      logic.GetSelfPlayer() && !logic.IsSelfLooker();
    show("KW_BUFFER_EXIT_BTNS", false);
    if (asks)
        show("MessageClose", true);
    return asks;
}

void uiGameArea::leave()
{
    m_isForMenu = false;
    if (!asksToLeave())
        m_framework->GameClientClose(0);
}

// --- Controls --------------------------------------------------------------------------------

int uiGameArea::OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                const std::string&, int32_t, const std::string& key)
{
    // The end panel has moved in, or a touch on it has ended. The next hand may have begun before
    // that touch ended.
    if (key == "KW_END_PANEL" && !isHandOpen()) {
        isOnEndPanel = false;
        GetLpLogic()->ShowStartButtons(true, true);
    }
    if (command == GCMD_BUTTON_CLICK) {
        if (key == "KW_TITLE_BAR_BTN_CLOSE")
            return m_framework->GameClientClose(0), 1;
        if (key == "KW_BACKLOGIN")
            return leave(), 1;
        if (key == "KW_BTN_LEAVE") {
            m_isForMenu = true;
            return asksToLeave(); // else the window goes there itself
        }
        onClick(key);
    }
    CCMahLogicSwitch::OnNotifyMessage(command, wparam, lparam, key);

    const bool isDown = command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN;
    for (const RobotPanel& panel : kRobotPanels) {
        if (command == GCMD_BUTTON_CLICK && key == panel.button && !m_framework->IsOnlineGame())
            show(panel.panel, true);
        else if (isDown && key == panel.panel)
            show(panel.panel, false);
        else if (command == GCMD_HORZ_SCROLL && key == panel.bar)
            setRobotLevel(panel, static_cast<int32_t>(wparam));
    }
    if (isDown && key == "KW_BTN_START_GAME") {
        GetLpLogic()->ShowStartButtons(false, true);
        m_framework->SetReadyStart();
    }
    return 0;
}

void uiGameArea::onClick(const std::string& key)
{
    static constexpr const char* closes[][2] = {
        {"HintBtnCancel1", "MessageBoxHint1"},
        {"HintBtnOk2", "MessageBoxHint2"},
        {"SetBtnCancel", "MessageBoxSet"},
        {"BtnRobot", "MenuPanel"},
    };
    for (const auto& [button, box] : closes)
        if (key == button)
            show(box, false);

    // Other boxes have such a button too.
    if (key == "KW_MESSAGE_BOX_OK") {
        const GUI* const button = GetLpLogic()->GetCfgGui(key);
        GUI* const box = GetLpLogic()->GetCfgGui("MessageClose");
        if (button && box && button->GetParent() == box) {
            show("MessageClose", false);
            if (m_isForMenu)
                ISceneFlow::goScene(SCENE_ONLINE_TABLE, SCENE_MAIN_MENU, 0);
            else
                m_framework->GameClientClose(0);
        }
    } else if (key == "HintBtnOk1") {
        m_framework->GameClientClose(0);
    }
}

// --- How well the robots play ----------------------------------------------------------------

int uiGameArea::OnFrameworkCreated()
{
    constexpr int32_t BEST = 100;
    CCMahLogicEx& logic = *GetLpLogic();
    const bool isOnline = m_framework->IsOnlineGame();
    show("KW_ROBOT_LEVEL", !isOnline); // there it would decide about points
    if (const GUI* const level = logic.GetCfgGui("KW_ROBOT_LEVEL"); level && isOnline) {
        GUI* const settings = level->GetParent(); // end above it
        settings->SetSize(settings->GetGuiW(), settings->GetGuiH() - level->GetGuiH());
    }
    for (const RobotPanel& panel : kRobotPanels) {
        if (!logic.GetCfgGui(panel.bar))
            continue;
        int32_t width, height;
        if (logic.GetSize(panel.fill, width, height)) {
            logic.SetSize(panel.crop, width, height);
            m_framework->ArrangeCfgGui("", panel.crop);
        }
        logic.SetScrollBarPos(panel.bar, BEST);
        setRobotLevel(panel, BEST);
    }
    return 0;
}

void uiGameArea::setRobotLevel(const RobotPanel& panel, int32_t position)
{
    constexpr int MAX_LEVEL = 10;
    CCMahLogicEx& logic = *GetLpLogic();
    const int32_t range = logic.GetScrollBarRange(panel.bar);
    position = std::clamp(position, 0, std::max(range, 0));
    int level = 1;
    if (range > 0) {
        const float share = static_cast<float>(position) / static_cast<float>(range);
        level = std::min(static_cast<int>(share * 10.0) + 1, MAX_LEVEL);
        int32_t width, height;
        if (logic.GetSize(panel.fill, width, height))
            logic.SetSize(panel.crop, width * position / range, height);
    }
    logic.SetText(panel.text, "Level  " + std::to_string(level));
    show(panel.fill, position != 0);
    logic.SendRobotLevel(static_cast<uint8_t>(level));
}
