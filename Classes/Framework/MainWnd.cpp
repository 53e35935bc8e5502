/*
 * Builds the table window, feeds messages to it and runs its time. Creation puts up the layout
 * first, then the game inside it, then the panels. Messages of a room server and of a table in
 * this process meet in OnPacketFromServer, which splits them by id between the window and the
 * game. OnUpdate drives the rest: the table in this process, the countdowns and the status panels.
 * Both a removal by the server and a finished close countdown leave through SetCloseElapse.
 */
#include "MainWnd.h"

#include "BaseFunc.h"
#include "DataCollect.h"
#include "ISceneFlow.h"
#include "TurnClock.h"

#include <cstdarg>
#include <cstdio>
#include <utility>

namespace {

// Seconds
constexpr uint32_t kCloseAfterRemoval = 10;
constexpr FLOAT kIndicatorInterval = 10;

MainWnd* createWindow(LONG width, LONG height, bool online)
{
    auto* window = new MainWnd(online);
    // A window that can't be built is deleted here, so callers get a complete one or null.
    if (window->Create("MainWnd", width, height, nullptr, nullptr))
        return window;
    delete window;
    return nullptr;
}

// The window plays at a table in this process.
IMainView* createAtOwnTable(LONG width, LONG height, int seat, bool keepTable)
{
    MainWnd* window = createWindow(width, height, false);
    if (!window)
        return nullptr;
    // When no console can be made the window is still returned. Its m_console stays null, and
    // UserEnter and OnUpdate then skip the table.
    if (IConsoleClient* console =
            IConsoleClient::CreateConsoleClient(window, seat, false, keepTable)) {
        window->SetConsole(console);
        window->SetSelfUserID(console->GetMyBrandID(), console->GetMyNumID());
    }
    return window;
}

} // namespace

// ---- Life

IMainView* IMainView::createOnLine(LONG width, LONG height)
{
    return createWindow(width, height, true);
}

IMainView* IMainView::createConsole(LONG width, LONG height)
{
    return createAtOwnTable(width, height, 0, false);
}

IMainView* IMainView::createMutiConsole(LONG width, LONG height, int seat)
{
    return createAtOwnTable(width, height, seat, true);
}

// The game goes first: it may still ask for players and controls.
MainWnd::~MainWnd()
{
    // Both members are emptied before their objects go, so a call that comes back into the window
    // meanwhile finds null instead of something half destroyed.
    delete std::exchange(m_game, nullptr);
    if (IConsoleClient* console = std::exchange(m_console, nullptr))
        IConsoleClient::ReleaseConsoleClient(console);
}

BOOL MainWnd::OnCreate(LONG /*width*/, LONG /*height*/)
{
    PlayerLibrary::LoadXml();
    // The layout has to come first, because createGame looks for its area among the layout's
    // controls.
    if (!createLayout() || !createGame())
        return FALSE;
    m_game->OnFrameworkCreated();
    InitHistoryPanel();
    InitCommonPanel();
    InitWifiNetPanel();
    InitBatteryPanel();
    return TRUE;
}

bool MainWnd::createLayout()
{
    if (!m_layout.Create(*this, this)) {
        WriteLog(0, "创建游戏外框窗口失败");
        return false;
    }
    std::string file, node, update;
    ISceneFlow::getSceneNode(m_online ? SCENE_ONLINE_TABLE : SCENE_OFFLINE_TABLE, file, node,
                             update);
    if (!m_layout.CreateCfgGui(file, node)) {
        WriteLog(0, "[CreateCfgGui] Fail! File = %s, Node = %s", file.c_str(), node.c_str());
        return false;
    }
    m_layout.UpdateCfgGui(file, node, update);
    return true;
}

bool MainWnd::createGame()
{
    GUI* area = GetCfgGui("KW_GAME_AREA");
    if (!area) {
        WriteLog(0, "游戏区主GUI获取失败");
        return false;
    }
    GCFW::uiGameInterface* game =
        GCFW::uiGameInterface::CreateGameInterface(area->GetGuiW(), area->GetGuiH(), area, this);
    if (!game) {
        WriteLog(0, "错误 : 创建游戏区失败!");
        return false;
    }
    if (!area->AppendChild(game, 0, 0)) {
        WriteLog(0, "添加游戏区GUI失败!");
        return false;
    }
    // Set only once the game hangs in the tree. Until then GetMaxUser answers 0 and the game's
    // messages are just logged.
    m_game = game;
    return true;
}

// The felt is larger than the window, and must not cover that of another seat beside this one.
void MainWnd::OnBeforeRender(LONG x, LONG y, LONG w, LONG h)
{
    RECT seen;
    GetWorldRectInScale(seen);
    // Stays in force while the children are drawn; OnAfterRender lifts it, so the two must remain
    // a pair.
    SetClipBound(&seen, nullptr);
    GUI::OnBeforeRender(x, y, w, h);
}

void MainWnd::OnAfterRender(LONG x, LONG y, LONG w, LONG h)
{
    GUI::OnAfterRender(x, y, w, h);
    SetClipBound(nullptr, nullptr);
}

void MainWnd::OutDebugInfo(int /*level*/, const char* format, ...)
{
    char line[1024];
    va_list values;
    va_start(values, format);
    // A longer line is cut to 1023 characters.
    std::vsnprintf(line, sizeof line, format, values);
    va_end(values);
    std::puts(line);
}

// ---- Scene

void MainWnd::UserEnter(bool noRobots)
{
    // Nobody is seated while a hand is running.
    if (m_console && !m_isPlaying)
        m_console->UserEnter(noRobots);
}

int16_t MainWnd::GetMaxUser()
{
    return static_cast<int16_t>(m_game ? m_game->GetMaxPlayer() : 0);
}

void MainWnd::SetSelfUserID(int32_t brandId, int32_t numberId)
{
    m_selfBrandId = static_cast<uint32_t>(brandId);
    m_selfNumberId = static_cast<uint32_t>(numberId);
}

int MainWnd::OnPlayerLeaveEx()
{
    clearSeats();
    m_startsElsewhere = false;
    show("KW_BTN_START_GAME", false);
    // The player stays for the countdown and can read why before the window goes to the room.
    return GameClientClose(kCloseAfterRemoval);
}

void MainWnd::OnEnter()
{
    CDataCollect& collect = *CDataCollect::sharedData();
    collect.pushSceneFlow(playMode());
    collect.pushTimes(m_online ? "联机进入" : "单机进入");
    // A game that answers true has taken over the entering, so the settings and hints are not
    // prepared here. OnExit asks in the same way, and then counts nothing.
    if (m_game && m_game->OnSceneEnter())
        return;
    m_settings.InitSetScrollBar();
    m_hints.InitAllFramePos();
}

void MainWnd::OnExit()
{
    if (m_game && m_game->OnSceneExit())
        return;
    CDataCollect& collect = *CDataCollect::sharedData();
    if (m_online) {
        collect.pushTimePoint2("退游");
        collect.pushSituation("退出游戏区");
        collect.pushSceneFlow("房间");
    }
    collect.pushFirstAct(playMode(), "退出");
}

void MainWnd::OnShake()
{
    if (m_game)
        m_game->OnShake();
}

// ---- Messages

int MainWnd::SendMsg(int id, const char* data, int length)
{
    // Only a table in this process may deliver here. Its message is handled before the call
    // returns.
    if (m_online)
        return 1;
    OnPacketFromServer(static_cast<uint16_t>(id), data, static_cast<uint16_t>(length));
    return 0;
}

void MainWnd::OnPacketFromServer(uint16_t id, const char* data, uint16_t length)
{
    constexpr uint16_t kLastFrameworkMessage = 255;
    if (id == 0)
        return;
    // Messages of the own table don't pass through Recv, so they need this guard here. Ids 1 to
    // 255 are the window's, those from 256 on the game's.
    handleMessage(id, [&] {
        if (id <= kLastFrameworkMessage)
            OnPacketFramework(id, data, length);
        else if (m_game)
            m_game->OnReceivePacket(id, data, length);
        else
            WriteLog(0, "PacketFromServer => ID:%d, SIZE:%d", id, length);
    });
}

// ---- Time

bool MainWnd::Stopwatch::hasPassed(FLOAT seconds, FLOAT dt)
{
    m_elapsed += dt;
    if (m_elapsed < seconds)
        return false;
    // The excess is dropped: at 0.4 seconds a frame, one second is reported after 1.2, and
    // counting restarts at 0. A very long frame also counts once.
    m_elapsed = 0;
    return true;
}

BOOL MainWnd::OnUpdate(FLOAT dt)
{
    if (!m_isTouched)
        m_closedByTouch.clear();
    if (m_console && m_tableSecond.hasPassed(1, dt))
        tickOwnTable();
    if (auto* clock = m_online ? find<uiClock>("KW_MAH_CLOCK") : nullptr)
        clock->CatchUp();
    runGameTimers(dt);
    if (m_indicators.hasPassed(kIndicatorInterval, dt)) {
        InitWifiNetPanel();
        InitBatteryPanel();
    }
    return TRUE;
}

// The table in this process waits while a panel lies over it.
void MainWnd::tickOwnTable()
{
    const bool waits = isPanelOpen();
    if (auto* clock = find<uiClock>("KW_MAH_CLOCK"))
        clock->PauseClock(0, waits);
    // Without this call the table's time stands still, and the clock is paused to match.
    if (!waits)
        m_console->OnTimer();
}

// The game may start and stop timers while it is told of one.
void MainWnd::runGameTimers(FLOAT dt)
{
    // The ids are gathered first, because erasing a timer inside that loop would break the walk
    // through the map. Each is looked up again below, since an earlier report may have removed it.
    std::vector<uint32_t> due;
    for (auto& [id, timer] : m_timers)
        if (timer.second.hasPassed(1, dt))
            due.push_back(id);
    for (const uint32_t id : due) {
        const auto timer = m_timers.find(id);
        if (timer == m_timers.end())
            continue;
        // A timer set to 2 reports 2, 1 and 0, about a second apart. The entry is changed before
        // the report, so if the game sets the same id anew during it, the new time holds, unless
        // the answer is true.
        const uint32_t remaining = timer->second.remaining;
        if (remaining == 0)
            m_timers.erase(timer);
        else
            --timer->second.remaining;
        if (OnGameTickTimer(id, remaining))
            m_timers.erase(id);
    }
}

// True ends the timer.
bool MainWnd::OnGameTickTimer(uint32_t id, uint32_t remaining)
{
    switch (id) {
    case CLOSE_TIMER:
        if (remaining > 0)
            ShowMessageBox(true, GetFormatString("自动关闭倒计时，剩余%d秒", remaining));
        else
            SetCloseElapse(0);
        return false;
    case START_TIMER:
        // At 0 this only closes the box; the hand is not started from here.
        ShowMessageBox(remaining > 0, GetFormatString("自动开始倒计时，剩余%d秒", remaining));
        return false;
    case RESERVED_TIMER:
        return false;
    default:
        // Without a game the answer is false, and the timer runs down unheard.
        return m_game && m_game->OnGameTimer(id, remaining);
    }
}

bool MainWnd::SetGameTimer(uint32_t id, uint32_t seconds)
{
    // Erasing also discards the part of a second already counted, so a restarted timer begins with
    // a full one. With 0 seconds it is just stopped.
    m_timers.erase(id);
    if (seconds > 0)
        m_timers[id].remaining = seconds;
    return true;
}

uint32_t MainWnd::SetStartElapse(uint32_t seconds)
{
    if (seconds > 0)
        SetGameTimer(START_TIMER, seconds);
    return seconds;
}

// What the countdown has announced will not happen, so its box closes, too.
void MainWnd::endCountdown(OwnTimer timer)
{
    // The box is touched only if the timer was running, so one shown for another reason stays
    // open.
    if (m_timers.erase(timer) > 0)
        ShowMessageBox(false);
}

int MainWnd::SetCloseElapse(uint32_t seconds)
{
    // With 0 this stops a countdown that is still running, so it can't fire again after the window
    // has left.
    SetGameTimer(CLOSE_TIMER, seconds);
    if (seconds > 0)
        return 0;
    // The offline table is still there when the player comes back from the menu.
    ShowMessageBox(false);
    goTo(m_online ? SCENE_ROOM : SCENE_MAIN_MENU);
    return 1;
}
