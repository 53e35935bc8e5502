#pragma once

#include "FrameMessages.h"
#include "ITable.h"

#include <memory>
#include <string>
#include <vector>

// What a player is doing at this table.
enum tagPlayerState : uint8_t {
    PLAYER_NONE,
    PLAYER_SEATED,
    PLAYER_READY, // has pressed start
    PLAYER_PLAYING,
    PLAYER_ESCAPED,    // left a running game; his seat stays taken until it ends
    PLAYER_LEFT_EARLY, // the same, with permission
};

// What a player lets onlookers see.
enum WatchAllowType : uint8_t { WATCH_ASK, WATCH_REFUSE, WATCH_ALLOW };

// The user's fields as the clients get them. What the host doesn't know stays as it was.
void GetPlayerMsg(msgPlayerData& record, RefPtr<IUser> user);
void GetTableMsg(msgTableData& record, const ITable* table);
uint64_t MakeUserID(uint64_t brandID, uint64_t numberID);
// What a player is called at a table that hides names, in UTF-8.
std::string hiddenName(int16_t seat);

// The table's view of a player: a snapshot of the host's user and his play state.
class CFrameworkPlayer
{
public:
    virtual ~CFrameworkPlayer() = default;
    virtual void reset();

    // With hideNames 1 the players are named after their seats.
    int UpdatePlayer(RefPtr<IUser> user, int hideNames);
    bool ComparePlayer(uint32_t brandID, uint32_t numberID) const;
    // Only players with a name and an id are shown to the clients.
    bool isNamed() const { return m_data.nickName[0] && (m_data.brandID || m_data.numberID); }

    const msgPlayerData& record() const { return m_data; }
    const msgPlayerDataEx& recordEx() const { return m_ex; }

    uint32_t getBrandID() const { return m_data.brandID; }
    uint32_t getNumberID() const { return m_data.numberID; }
    const char* getNickName() const { return m_data.nickName; }
    const char* getPTNumberID() const { return m_data.ptNumberID; }
    uint8_t getSex() const { return m_data.sex; }
    int32_t getVipID() const { return m_data.vipID; }
    int64_t getBankRich() const { return m_data.bankRich; }
    int32_t getRight() const { return m_data.right; }
    int32_t getCharm() const { return m_data.charm; }
    int32_t getContribution() const { return m_data.contribution; }
    int32_t getYuanBao() const { return m_data.yuanBao; }
    uint32_t getFamily() const { return m_data.family; }
    int16_t getFamilyDatePower() const { return m_data.familyDatePower; }
    uint32_t getFaceID() const { return m_data.faceID; }
    int64_t getPlayTypeScore() const { return m_data.playTypeScore; }
    int64_t getGameRich() const { return m_data.gameRich; }
    int64_t getGameScore() const { return m_data.gameScore; }
    int64_t getGameDou() const { return m_data.gameDou; }
    int32_t getGameExp() const { return m_data.gameExp; }
    int32_t getWin() const { return m_data.win; }
    int32_t getLose() const { return m_data.lose; }
    int32_t getDraw() const { return m_data.draw; }
    int32_t getEscape() const { return m_data.escape; }
    int16_t getState() const { return m_data.state; }
    int16_t getSeat() const { return m_data.seat; }
    int32_t isClientEntered() const { return m_data.clientEntered; }
    int32_t getIP() const { return m_data.ip; }
    const char* getIPName() const { return m_data.ipName; }
    int16_t getNetSpeed() const { return m_data.netSpeed; }
    int32_t getClientType() const { return m_data.clientType; }
    int32_t getHardWareFlag() const { return m_data.hardWareFlag; }
    int32_t getLeftBreakCount() const { return m_data.leftBreakCount; }
    bool isRobot() const { return m_data.robot != 0; }
    bool isAnonymity() const { return m_data.anonymity; }

    void SetPlayState(tagPlayerState state) { m_ex.playState = state; }
    tagPlayerState GetPlayState() const { return static_cast<tagPlayerState>(m_ex.playState); }
    void SetEscapePlayTypeScore(int64_t amount) { m_data.playTypeScore = amount; }

private:
    msgPlayerData m_data;
    msgPlayerDataEx m_ex;
};

// A player and the onlookers he has allowed to see his tiles. Tables come and go with every
// hand of a match, so the objects sleep in a pool that all tables share.
class CLogicPlayer : public CFrameworkPlayer
{
public:
    struct Recycler
    {
        void operator()(CLogicPlayer* player) const { RecycleOneLogicPlayer(player); }
    };
    using Ptr = std::unique_ptr<CLogicPlayer, Recycler>;

    static Ptr GetOneLogicPlayer();
    static void RecycleOneLogicPlayer(CLogicPlayer* player);
    static void ClearSleepLogicPlayers();

    void reset() override;

    bool SetWatchAllowType(uint8_t type);
    uint8_t GetWatchAllowType() const { return m_watchAllowType; }
    bool AppendWatchLooker(RefPtr<IUser> looker);
    bool RemoveWatchLooker(RefPtr<IUser> looker);
    bool IsWatchLooker(RefPtr<IUser> looker) const;

private:
    using Pool = std::vector<std::unique_ptr<CLogicPlayer>>;
    static Pool& sleepers();

    uint8_t m_watchAllowType = WATCH_ASK;
    std::vector<RefPtr<IUser>> m_watchLookers;
};
