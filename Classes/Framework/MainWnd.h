#pragma once

#include "ChatLimit.h"
#include "GamePact.h"
#include "HintBanner.h"
#include "LayoutWindow.h"
#include "MainView.h"
#include "PlayerLibrary.h"
#include "SettingsPanel.h"
#include "TalkList.h"

#include "IConsoleClient.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

// One table window: it builds the layout of the table, hosts the game inside "KW_GAME_AREA" and
// keeps what every game needs: the players, the chat, the settings and the ways in and out. The
// game reaches it through GamePact.h, the scene through IMainView.h.
//
// A window plays at a room server, or at a table in this process. Such a table answers before
// SendPacket returns, and its answer may change everything here.
class MainWnd : public GCFW::uiFrameworkInterface,
                public IGameShell,
                public CMainView,
                public IConsoleSender,
                private LayoutCommands
{
    GUI_CLASS(MainWnd, GUI)
public:
    explicit MainWnd(bool online) : m_online(online) {}
    ~MainWnd() override;

    // ---- MainWnd.cpp: the window, its time, and messages as they come in

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    void OnBeforeRender(LONG x, LONG y, LONG w, LONG h) override;
    void OnAfterRender(LONG x, LONG y, LONG w, LONG h) override;

    GUI* getMainView() override { return this; }
    void UserEnter(bool noRobots) override;
    int16_t GetMaxUser() override;
    void SetSelfUserID(int32_t brandId, int32_t numberId) override;
    int OnPlayerLeaveEx() override;
    void OnEnter() override;
    void OnExit() override;
    void OnShake() override;
    void OnKeyBackClickedInGame() override;

    int SendMsg(int id, const char* data, int length) override;
    void SetConsole(IConsoleClient* console) override { m_console = console; }
    IConsoleClient* GetConsole() const { return m_console; } // null online

    bool SetGameTimer(uint32_t id, uint32_t seconds) override;
    int GameClientClose(uint32_t seconds) override { return SetCloseElapse(seconds); }
    // Leaves the table when the seconds are over. 1: at once.
    int SetCloseElapse(uint32_t seconds);
    // Shows how long the table waits before it starts the next hand by itself. The answer is the
    // seconds; 0 changes nothing.
    uint32_t SetStartElapse(uint32_t seconds);
    // One line to the standard output. The level makes no difference.
    static void OutDebugInfo(int level, const char* format, ...)
        __attribute__((format(printf, 2, 3)));

    // ---- MainWndPlayers.cpp: who sits here, and what the window asks of the table and the scene

    int SendPacket(uint16_t id, const char* data, uint16_t length) override;
    bool SetReadyStart() override;
    bool IsOnlineGame() override { return m_online; }
    bool GetTableData(GCFW::TTABLEDATA& data) override;
    int ReqSignup() override;
    bool EnableAccelerometer() override;
    int ReqConsoleToOnline() override;
    int ReqConsoleResetGame() override;

    bool GetPlayerByFilter(uint32_t kind, uint32_t value, uint32_t extra,
                           GCFW::IPLAYER*& player) override;
    bool GetPlayerData(uint64_t userId, GCFW::IPLAYER*& player) override;
    bool GetSelfPlayer(GCFW::IPLAYER*& player) override;
    bool GetPlayingPlayerBySeat(int16_t seat, GCFW::IPLAYER*& player) override;
    bool GetSelfUserID(uint64_t& userId) override;
    bool GetPlayingUserIDBySeat(int16_t seat, uint64_t& userId) override;
    GCFW::IPLAYER* FindUserByPTNumID(int64_t number) const; // the platform's number; or null
    bool SendQueryAction(uint64_t from, uint64_t to, int32_t action, int32_t value) override;
    bool SendReplyAction(uint64_t from, uint64_t to, int32_t action, int32_t value) override;
    bool SendReplyActionSetup(int32_t action, int32_t value) override;

    // ---- MainWndChat.cpp

    bool SetChatLimit(int32_t windowMs, int16_t count) override;
    bool SendChat(uint32_t colour, const std::string& text) override;
    bool ShowChat(uint32_t colour, const std::string& text, uint64_t userId) override;
    bool SendTalk(uint32_t colour, int16_t phrase) override;
    bool ShowTalk(uint32_t colour, int16_t phrase, uint64_t userId) override;
    bool ResetChatTo(uint64_t userId) override;
    int OnPacketChatMsg(const char* data, int length) override;

    // ---- MainWndControls.cpp: what the controls of the layout say

    int SendNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                          const std::string& text, int32_t value, const std::string& key) override;
    void OnCursorDown(UINT button, LONG x, LONG y) override;
    void OnCursorUp(UINT /*button*/, LONG /*x*/, LONG /*y*/) override { m_isTouched = false; }
    void OnCursorCancel(UINT /*button*/, LONG /*x*/, LONG /*y*/) override { m_isTouched = false; }

    // ---- MainWndLayout.cpp: what the layouts are told

    // One more layout, on top of what is there, in place of the one that had the name before. Null
    // when it can't be made.
    IGameView* CreateCfgWnd(const std::string& name, const std::string& file,
                            const std::string& node);
    IGameView* GetGameView(const std::string& window);
    bool LoadCfgRes(const std::string& first, const std::string& second, const std::string& third,
                    const std::string& last)
    {
        return m_layout.LoadCfgRes(first, second, third, last);
    }

    GUI* GetCfgGui(const std::string& window, const std::string& key) override;
    bool UpdateCfgGui(const std::string& window, const std::string& file, const std::string& node,
                      const std::string& update) override;
    bool ArrangeCfgGui(const std::string& window, const std::string& key) override;
    bool ArrangeCfgGuiEx(const std::string& window, const std::string& key) override;
    using uiFrameworkInterface::SetRender;
    bool SetRender(const std::string& window, const std::string& key, bool show,
                   bool fade) override;
    bool SetText(const std::string& window, const std::string& key, const std::string& text,
                 uint32_t length) override;
    int Invoke(const std::string& window, uint32_t command, void* record, uint32_t length) override;
    void ClosePanels() override;                // MainWndControls.cpp
    void SetOffering(bool isOffering) override; // MainWndControls.cpp

    // The layouts' events come in here.
    int Invoke(IClientUnknown* from, UINT id, void* record, UINT length) override;

private:
    // ---- MainWnd.cpp

    // Counts seconds of play: while the window is not updated its time stands still.
    class Stopwatch
    {
    public:
        // True when so many have passed since the last time.
        bool hasPassed(FLOAT seconds, FLOAT dt);

    private:
        FLOAT m_elapsed = 0;
    };
    // The window's own timers. The game hears of all others.
    enum OwnTimer : uint32_t {
        CLOSE_TIMER = 100,
        START_TIMER = 200,
        RESERVED_TIMER = 400, // nothing happens
    };
    struct GameTimer
    {
        uint32_t remaining = 0;
        Stopwatch second;
    };

    bool createLayout();
    bool createGame();
    void tickOwnTable();
    void runGameTimers(FLOAT dt);
    void endCountdown(OwnTimer timer);
    bool OnGameTickTimer(uint32_t id, uint32_t remaining);
    void OnPacketFromServer(uint16_t id, const char* data, uint16_t length) override;
    const char* playMode() const { return m_online ? "联网" : "单机"; } // as usage is counted

    // ---- MainWndMessages.cpp: the messages that every game has

    void OnPacketFramework(uint16_t id, const char* data, uint16_t length);
    template <class Message> bool take(uint16_t id, const char* data, uint16_t length);
    void on(const msgMessageBox& message);
    void on(const msgTableData& message);
    void on(const msgPlayerData& message);
    void on(const msgPlayerDataEx& message);
    void on(const msgPlayerEnter& message);
    void on(const msgPlayerLeave& message);
    void on(const msgPlayerStart& message);
    void on(const msgPlayerTimer& message);
    void on(const msgStarted& message);
    void on(const msgEnding& message);
    void on(const msgQueryAction& message);
    void on(const msgReplyAction& message);
    void on(const msgShowBtn& message);
    void on(const msgTalkMsg& message);
    bool PushMovingMsg(const std::string& text);

    // ---- MainWndPlayers.cpp

    template <IsRecord T> void SendPacketToServer(const T& record)
    {
        char body[recordSize<T>()];
        SendPacket(T::ID, body, static_cast<uint16_t>(writeRecord(record, body)));
    }
    void OnUserReset(uint64_t userId, const msgPlayerData* data, const msgPlayerDataEx* dataEx);
    void OnUserEnter(uint64_t userId, int8_t continued);
    void OnUserLeave(uint64_t userId, const std::string& reason);
    void clearSeats();
    void hideUser(uint64_t userId, const std::string& reason);
    void OnUserStart(uint64_t userId, uint32_t value);
    void OnUserTimer(uint64_t userId, uint32_t value, uint32_t seconds);
    uint64_t selfId() const { return GCFW::MAKEUSERID(m_selfBrandId, m_selfNumberId); }
    PlayerLibrary* findPlayer(uint64_t userId) const;
    int16_t localOf(const GCFW::IPLAYER& player) const; // his side of the screen

    // ---- MainWndChat.cpp

    const Talk* findTalk(int phrase) const;
    uint64_t chatTarget() const; // 0: everybody
    void showBubble(const GCFW::IPLAYER& speaker, const std::string& text);
    void showEmotion(const GCFW::IPLAYER& speaker, int emotion);
    void openBubble(GUI& bubble, const std::string& backKey);
    void closeBubble(const GCFW::IPLAYER& speaker);
    bool ParseChatMsgToHint(const std::string& text);
    void InitCommonPanel();
    void InitHistoryPanel();
    void addToHistory(const std::string& line);
    std::string historyLine(UINT index);

    // ---- MainWndControls.cpp

    int OnEventChildCommand(const ClientInterface::EVENT::BASIC::EventChildCmd& event);
    struct Button;
    static const Button kButtons[];
    void onClick(const std::string& key, UINT entry); // of a list, the entry that was touched
    void onTab(const std::string& key);
    void count(const char* firstAct, const char* times); // null is not counted
    void changeTable();
    void goTo(int scene);
    void openSettings();
    void closeSettings();
    struct Panel;
    static const Panel kPanels[];
    bool isPanelOpen();
    // Close those for which picks is true. A card is picked by its player's face.
    using Choice = std::function<bool(const GUI& control)>;
    static bool isAny(const GUI&) { return true; }
    std::string closePanels(const Choice& picks); // the key of the last one; empty: closed none
    bool closePlayerCards(const Choice& picks);   // false: closed none
    // False when the touch on the panel's button has just closed the panel, as every touch beside
    // it does. Then the click must not open it again.
    bool mayOpen(const char* panel) const { return m_closedByTouch != panel; }
    void closeChat();
    void sendTyped();
    void sendPhrase(UINT phrase);
    void sendEmotion(UINT emotion);
    void repeatLine(UINT line); // of the history, to be sent once more

    // ---- MainWndPanels.cpp: what the window shows by itself

    void InitWifiNetPanel();
    void InitBatteryPanel();
    void ShowFaceInfo(const GCFW::IPLAYER& player, bool show);
    void ShowSignMobile(const GCFW::IPLAYER& player, bool show);
    void ShowMessageBox(bool show, const std::string& text = "");
    void ShowExitMenu(bool show);
    void SetSelfCardsCapture(bool capture);

    // ---- MainWndLayout.cpp

    LayoutWindow* findLayout(const std::string& window);
    LayoutCommands& layoutOf(const std::string& window);
    // To all layouts in turn, until one takes it.
    int command(uint32_t id, void* record, uint32_t length) override;
    bool ShowBtn(const std::string& key, bool show, bool enabled);
    using LayoutCommands::ArrangeCfgGui;
    using LayoutCommands::GetCfgGui;
    using LayoutCommands::SetRender;
    using LayoutCommands::SetText;
    void show(const std::string& key, bool show = true) { SetRender(key, show); }

    const bool m_online;
    uint32_t m_selfBrandId = 0;
    uint32_t m_selfNumberId = 0;
    IConsoleClient* m_console = nullptr; // offline: the seat at the table
    LayoutWindow m_layout;
    std::map<std::string, LayoutWindow> m_moreLayouts; // by their names
    GCFW::uiGameInterface* m_game = nullptr;           // a node below this one
    std::map<uint64_t, std::unique_ptr<PlayerLibrary>> m_players;
    GCFW::TTABLEDATA m_table;
    bool m_isPlaying = false;       // a hand is running
    bool m_startsElsewhere = false; // is ready for a hand, but waits for a table

    std::map<uint32_t, GameTimer> m_timers;
    Stopwatch m_tableSecond;
    Stopwatch m_indicators;

    std::vector<Talk> m_talks;
    ChatLimit m_chatLimit;
    uint64_t m_chatTo = 0;
    HintBanner m_hints{*this};
    SettingsPanel m_settings{SettingsPanel::Place::TABLE,
                             [this](const std::string& key) { return GetCfgGui(key); }};
    bool m_isTouched = false;
    std::string m_closedByTouch; // the panel; forgotten in the first frame after the touch
    SIZE m_batterySize;          // full
};
