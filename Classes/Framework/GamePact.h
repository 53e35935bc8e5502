#pragma once

#include "GUI.h"
#include "IUser.h"

#include <cstdint>
#include <string>

// What a table window and the game it hosts have agreed on. The window offers the game
// uiFrameworkInterface: the table, its players, chat, timers and the layout. The game offers the
// window uiGameInterface: it hears messages, players and controls. Neither knows the other's class.
//
// Seats are the table's, 0 to 3. A local position is a seat as the own player sees it: 1 he
// himself, 2 the next, 3 the one opposite, 0 the one before him.
namespace GCFW {

// Both ids of a user in one number; 0 is the system.
constexpr uint64_t MAKEUSERID(uint64_t brandId, uint64_t numberId)
{
    return brandId << 32 | numberId;
}

// A user at the table. Texts are UTF-8 and hold until the same getter is called again, for
// whichever player. The pointer holds until the user leaves.
class IPLAYER : public IUser
{
public:
    virtual const char* GetTitleMoney() const = 0;
    virtual const char* GetTitleScore() const = 0;
    virtual const char* GetTitleExp() const = 0;
    virtual int32_t GetRoundCount() const = 0;
    virtual bool IsMale() const = 0;
    virtual bool IsFemale() const = 0;
    virtual uint8_t GetPlayState() const = 0; // 2: ready
    // Shares of 1
    virtual float GetWinPro() const = 0;
    virtual float GetLosePro() const = 0;
    virtual float GetDrawPro() const = 0;
    virtual float GetEscapePro() const = 0;
};

struct TTABLEDATA
{
    uint32_t gameId = 0;
    uint32_t roomId = 0;
    uint16_t tableId = 0;
    uint16_t roomMode = 0;
    uint16_t playType = 0;
    uint16_t reserved = 0;
};

// Colours of chat lines, ARGB.
inline constexpr uint32_t kOwnChatColour = 0xff000000;
inline constexpr uint32_t kSystemChatColour = 0xffff0000;

// The table window, as the game sees it.
//
// window names a layout of the window: "FW" its own, "GV" the game's; empty asks all of them.
class uiFrameworkInterface : public GUI
{
public:
    using GUI::SetRender;

    // ---- Table. Offline all answers arrive before SendPacket returns.
    virtual int SendPacket(uint16_t id, const char* data, uint16_t length) = 0;
    virtual bool GetTableData(TTABLEDATA& data) = 0;
    virtual bool IsOnlineGame() = 0;
    virtual bool SetReadyStart() = 0; // the own player wants the next hand
    // OnGameTimer follows once a second; 0 seconds stop it. The window needs 100, 200 and 400
    // itself.
    virtual bool SetGameTimer(uint32_t id, uint32_t seconds) = 0;
    virtual int GameClientClose(uint32_t seconds) = 0; // leaves the table, after a countdown
    virtual int ReqSignup() = 0;                       // another table
    virtual bool EnableAccelerometer() = 0;
    virtual int ReqConsoleToOnline() = 0;
    virtual int ReqConsoleResetGame() = 0;

    // ---- Players. False, and null, when there is none.
    virtual bool GetPlayerByFilter(uint32_t kind, uint32_t value, uint32_t extra,
                                   IPLAYER*& player) = 0;
    virtual bool GetPlayerData(uint64_t userId, IPLAYER*& player) = 0;
    virtual bool GetSelfPlayer(IPLAYER*& player) = 0;
    virtual bool GetPlayingPlayerBySeat(int16_t seat, IPLAYER*& player) = 0; // no watcher
    virtual bool GetSelfUserID(uint64_t& userId) = 0;
    virtual bool GetPlayingUserIDBySeat(int16_t seat, uint64_t& userId) = 0;
    virtual bool SendQueryAction(uint64_t from, uint64_t to, int32_t action, int32_t value) = 0;
    virtual bool SendReplyAction(uint64_t from, uint64_t to, int32_t action, int32_t value) = 0;
    virtual bool SendReplyActionSetup(int32_t action, int32_t value) = 0;

    // ---- Chat
    virtual bool SetChatLimit(int32_t windowMs, int16_t count) = 0;
    virtual bool SendChat(uint32_t colour, const std::string& text) = 0;
    virtual bool ShowChat(uint32_t colour, const std::string& text, uint64_t userId) = 0;
    virtual bool SendTalk(uint32_t colour, int16_t phrase) = 0;
    virtual bool ShowTalk(uint32_t colour, int16_t phrase, uint64_t userId) = 0;
    virtual bool ResetChatTo(uint64_t userId) = 0;

    // ---- Layout
    virtual int SendNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                  const std::string& text, int32_t value,
                                  const std::string& key) = 0;
    virtual GUI* GetCfgGui(const std::string& window, const std::string& key) = 0;
    virtual bool UpdateCfgGui(const std::string& window, const std::string& file,
                              const std::string& node, const std::string& update) = 0;
    virtual bool ArrangeCfgGui(const std::string& window, const std::string& key) = 0;
    virtual bool ArrangeCfgGuiEx(const std::string& window, const std::string& key) = 0;
    virtual bool SetRender(const std::string& window, const std::string& key, bool show,
                           bool fade) = 0;
    virtual bool SetText(const std::string& window, const std::string& key, const std::string& text,
                         uint32_t length) = 0;
    // A numbered command (LayoutEvents.h). 0 when a layout took it.
    virtual int Invoke(const std::string& window, uint32_t command, void* record,
                       uint32_t length) = 0;
    // The panels, the menu and the players' cards, which lie over the game.
    virtual void ClosePanels() = 0;
    // The player is offered something, or no longer. Online his time runs, so no panel may hide it.
    virtual void SetOffering(bool isOffering) = 0;
};

// The game, as the window sees it. An answer of true (or not 0) means that the game has dealt with
// it and the window does nothing more.
class uiGameInterface : public GUI
{
public:
    // Defined by the game that this program plays. Null when it can't be made.
    static uiGameInterface* CreateGameInterface(LONG width, LONG height, GUI* parent,
                                                uiFrameworkInterface* framework);

    // ---- Table
    virtual int OnReceivePacket(uint16_t, const char* /*data*/, uint16_t /*length*/) { return 0; }
    virtual int OnReplayPacket(uint16_t, const char*, uint16_t, int /*status*/) { return 0; }
    virtual bool OnGameTimer(uint32_t /*id*/, uint32_t /*remaining*/) { return false; }
    virtual bool GetClientVersion(uint32_t& /*version*/) { return false; }
    virtual int OnRptAttUpdate(uint32_t, uint32_t, int32_t, int32_t, uint8_t, int32_t*)
    {
        return 0;
    }
    virtual int GetMaxPlayer() { return 4; }
    virtual int16_t GetSeatByLocal(int16_t local) = 0;
    virtual int16_t GetLocalBySeat(int16_t seat) = 0;

    // ---- Controls of the window's layout
    virtual int OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                const std::string& text, int32_t value, const std::string& key) = 0;
    virtual bool OnShowBtn(uint8_t /*flags*/) { return false; } // see TableButton

    // ---- Players
    virtual int OnPlayerFilter(uint32_t /*kind*/, uint32_t /*value*/, uint32_t, IPLAYER*)
    {
        return 0; // this player qualifies
    }
    virtual int OnPlayerData(uint64_t /*userId*/, uint32_t) { return 0; }
    virtual int OnPlayerEnter(uint64_t /*userId*/, int8_t /*continued*/) { return 0; }
    virtual int OnPlayerLeave(uint64_t /*userId*/, const std::string& /*reason*/) { return 0; }
    virtual int OnPlayerStart(uint64_t /*userId*/, uint32_t) { return 0; }
    virtual int OnPlayerTimer(uint64_t /*userId*/, uint32_t, uint32_t /*seconds*/) { return 0; }
    virtual int OnQueryAction(uint64_t /*from*/, uint64_t /*to*/, int32_t, int32_t) { return 0; }
    virtual int OnReplyAction(uint64_t /*from*/, uint64_t /*to*/, int32_t, int32_t) { return 0; }
    virtual bool IsMale(uint8_t sex) { return sex == '1'; }
    virtual bool IsFemale(uint8_t sex) { return sex != '1'; }

    // ---- Chat. inLimit: the player has not said too much lately.
    virtual int OnSendChat(uint32_t /*colour*/, const std::string&, bool /*inLimit*/) { return 0; }
    virtual int OnShowChat(uint64_t /*userId*/, uint32_t /*colour*/, const std::string&)
    {
        return 0;
    }
    virtual int OnSendTalk(uint32_t /*colour*/, int16_t /*phrase*/, const std::string&,
                           bool /*inLimit*/)
    {
        return 0;
    }
    virtual int OnShowTalk(uint64_t /*userId*/, uint32_t /*colour*/, int16_t /*phrase*/,
                           const std::string&)
    {
        return 0;
    }
    virtual int OnWillSendPlayerChat(uint32_t& /*colour*/, std::string& /*text*/) { return 0; }
    virtual int OnChatMsg(uint64_t /*userId*/, uint8_t /*type*/, uint32_t /*colour*/,
                          const std::string&)
    {
        return 0;
    }
    virtual int OnTalkMsg(uint64_t /*userId*/, uint8_t /*type*/, uint32_t /*colour*/,
                          int16_t /*phrase*/)
    {
        return 0;
    }

    // ---- Scene
    virtual int OnFrameworkCreated() { return 0; }
    virtual bool OnSceneEnter() { return false; }
    virtual bool OnSceneExit() { return false; }
    virtual int OnShake() { return 0; }
    virtual int OnKeyBackClickedInGame() { return 0; }
};

} // namespace GCFW
