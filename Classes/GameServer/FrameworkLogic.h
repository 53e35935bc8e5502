#pragma once

#include "FrameworkPlayer.h"
#include "FrameworkSender.h"
#include "IGameLogic.h"
#include "VideoChat.h"

// What every table does, whatever is played at it: settings, packets, notices, users who come and
// go, the ready signal. CBaseLogic keeps the players, the game module answers the rest.
class CFrameworkLogic : public IGameLogic, public CFrameworkSender
{
public:
    int onCreate(ITable* table, const std::string& rule) override;
    int onDestory() override { return 0; }
    int onReset(const std::string&) override { return 0; }
    int onUpdateUserInfo(RefPtr<IUser> user, int) override;
    bool onTestPlayerEnter(RefPtr<IUser>, int16_t, bool, std::string&) override { return true; }
    bool onTestSeeerEnter(RefPtr<IUser> user, int16_t seat, std::string& reason) override;
    int onUserEntered(RefPtr<IUser> user, bool isContinue) override;
    int onUserWillLeave(RefPtr<IUser> user, int reason, int detail) override;
    int onUserWireBreak(RefPtr<IUser> user, int seconds) override;
    int onReciveGameCommand(RefPtr<IUser>, int, const std::string&) override { return 0; }
    int onReciveServerCommand(RefPtr<IUser> user, int command, const std::string& text) override;
    bool onSocketMessage(RefPtr<IUser> user, int16_t id, const char* data,
                         uint16_t length) override;
    int onUserTuoGuanLeave(RefPtr<IUser> user);

    // A value of the table's rule string; the fallback when the key is missing or empty.
    int32_t GetLuaValue(const std::string& rule, const std::string& key, int32_t fallback) const;
    std::string GetLuaValue(const std::string& rule, const std::string& key,
                            const std::string& fallback) const;

    // A notice of the table in UTF-8; an empty user means everyone. What is too long is cut.
    void SendHintInfo(RefPtr<IUser> to, const std::string& text, NoticeMethod method);
    // What the others may call him, in UTF-8.
    std::string shownName(const RefPtr<IUser>& user) const;
    static constexpr uint32_t GetTalkColor() { return 0xFFFF0000; }

    // Records of a player in the table's list; an empty receiver means everyone.
    void SendPlayerData(uint32_t brandID, uint32_t numberID, RefPtr<IUser> to);
    void SendPlayerDataEx(uint32_t brandID, uint32_t numberID, RefPtr<IUser> to);
    void SendPlayerLeave(uint32_t brandID, uint32_t numberID, const std::string& reason,
                         RefPtr<IUser> to);
    void SendLookerData(RefPtr<IUser> looker, RefPtr<IUser> to);
    void SendLookerLeave(RefPtr<IUser> looker, RefPtr<IUser> to);
    void SetPlayerTimer(RefPtr<IUser> user, uint32_t seconds);

    bool isGameStarted() const { return m_gameStarted; }
    uint32_t gameCount() const { return m_gameCount; }

    virtual int16_t GetMaxPlayers() const = 0;
    virtual int16_t GetMinPlayers() const = 0;

protected:
    // The players, kept by CBaseLogic.
    virtual CFrameworkPlayer* GetFrameworkPlayer(int16_t seat) = 0;
    virtual CFrameworkPlayer* GetFrameworkPlayer(uint32_t brandID, uint32_t numberID) = 0;
    virtual bool AppendLogicPlayer(uint32_t brandID, uint32_t numberID) = 0;
    virtual bool RemoveLogicPlayer(uint32_t brandID, uint32_t numberID) = 0;
    virtual bool TestStartGame() = 0;
    virtual bool EndGame(TALLY* tallies, int count) = 0;

    // Requests of the clients.
    void OnPlayerReady(RefPtr<IUser> user);
    void OnTalk(RefPtr<IUser> user, msgTalkMsg talk);
    virtual void OnMessageBox(RefPtr<IUser> user, const msgMessageBox& box);
    virtual void OnQueryAction(RefPtr<IUser> user, const msgQueryAction& query) = 0;
    virtual void OnReplyAction(RefPtr<IUser> user, const msgReplyAction& reply) = 0;
    virtual void OnReplyActionSetup(RefPtr<IUser> user, const msgReplyActionSetup& setup) = 0;
    virtual int OnGamePacket(RefPtr<IUser> user, uint16_t id, const char* data, int length) = 0;

    // The game's part in what happens at the table.
    virtual void OnEnterGame(RefPtr<IUser> user, bool isLooker) = 0;
    virtual void OnPlayerStart(RefPtr<IUser> user) = 0;
    virtual void OnStartGame() = 0;
    virtual void OnEndGame() = 0;
    virtual void OnLookerExit(RefPtr<IUser> user) = 0;
    virtual void OnExitNormal(RefPtr<IUser> user) = 0;
    virtual void OnExitForc(RefPtr<IUser> user) = 0; // left a running game
    virtual void OnExitEarly(RefPtr<IUser>) {}       // the same, with permission
    virtual bool CanPlayerLeave(uint32_t, uint32_t) { return true; }
    virtual bool CanExitEarly(uint32_t, uint32_t) { return false; }
    virtual void GetPlayerShowItems(msgPlayerItem& items) = 0;

    // After a game: who stays is seated again, who left during the game goes for good.
    void ArrangePlayer();
    void UpdatePlayer();

    int32_t falseName() const { return m_falseName; }
    bool canChat() const { return m_canChat == 1; }

    bool m_gameStarted = false;
    uint32_t m_gameCount = 0;

private:
    int OnProcessPacket(RefPtr<IUser> user, uint16_t id, const char* data, int length);
    void OnFramePacket(RefPtr<IUser> user, uint16_t id, const char* data, int length);

    void sendPlayer(uint32_t brandID, uint32_t numberID, RefPtr<IUser> to); // both records
    void introduceTable(RefPtr<IUser> user, bool isContinue);
    void sendAdvertisements(RefPtr<IUser> user);
    void playerLeaves(RefPtr<IUser> user);

    CVideoChat m_video{*this};
    int32_t m_falseName = 0;
    int32_t m_canChat = 0;
    std::string m_adUrl;
    std::string m_adTop;
    std::string m_adGame;
    std::string m_adMode;
    std::string m_btnToRoom;
};
