#pragma once

#include "FrameworkLogic.h"

#include <optional>

// A table with its players: who is ready, when a game starts and ends, who may watch whom.
class CBaseLogic : public CFrameworkLogic
{
public:
    CBaseLogic() = default;
    ~CBaseLogic() override;

    int onCreate(ITable* table, const std::string& rule) override;
    void OnTimer() override;
    // Forgets whom the table waits for.
    void Reset() { m_awaited.reset(); }

    // The game settles a hand that has ended.
    virtual bool OnWinLostResult() { return true; }

    // Null when there is none. A pointer is good until the next message is sent.
    CLogicPlayer* GetLogicPlayer(int16_t seat) const;
    CLogicPlayer* GetLogicPlayer(uint32_t brandID, uint32_t numberID) const;
    bool isRobot(int16_t seat) const;
    bool AppendLogicPlayer(uint32_t brandID, uint32_t numberID) override;
    bool RemoveLogicPlayer(uint32_t brandID, uint32_t numberID) override;
    bool UpdateLogicPlayer(uint32_t brandID, uint32_t numberID);
    bool IsLogicPlayer(uint32_t brandID, uint32_t numberID) const;
    int GetLogicPlayerCount() const { return static_cast<int>(m_players.size()); }
    int GetLogicPlayerCountByPlayState(uint8_t state) const;

    // What the player at the user's seat lets onlookers see. The user may be that player, or
    // somebody who watches him.
    bool SetWatchAllowType(RefPtr<IUser> user, uint8_t type);
    uint8_t GetWatchAllowType(RefPtr<IUser> user) const;
    bool AppendWatchLooker(RefPtr<IUser> looker);
    bool RemoveWatchLooker(RefPtr<IUser> looker);
    bool IsWatchLooker(RefPtr<IUser> looker) const;
    // The first onlooker after the given one who watches this seat.
    RefPtr<IUser> GetNextLookerAtSeat(int16_t seat, RefPtr<IUser> from) const;
    RefPtr<IUser> GetNextLookerAtPlayer(uint32_t brandID, uint32_t numberID,
                                        RefPtr<IUser> from) const;

    bool ExchangeSeat(int16_t seatA, int16_t seatB);
    // Reports the result of a player who leaves a running game; his seat stays taken.
    bool EscapePlayer(RefPtr<IUser> user, TALLY& tally);

protected:
    CFrameworkPlayer* GetFrameworkPlayer(int16_t seat) override { return GetLogicPlayer(seat); }
    CFrameworkPlayer* GetFrameworkPlayer(uint32_t brandID, uint32_t numberID) override
    {
        return GetLogicPlayer(brandID, numberID);
    }

    bool TestStartGame() override;
    bool EndGame(TALLY* tallies, int count) override;

    void OnQueryAction(RefPtr<IUser> user, const msgQueryAction& query) override;
    void OnReplyAction(RefPtr<IUser> user, const msgReplyAction& reply) override;
    void OnReplyActionSetup(RefPtr<IUser> user, const msgReplyActionSetup& setup) override;
    virtual void OnLookerWatchAllowTypeChange(RefPtr<IUser>, bool /*allowed*/) {}
    virtual void OnPlayerWatchAllowTypeChange(RefPtr<IUser>, uint8_t /*type*/) {}

    // Seconds that the last player has to press start.
    virtual int32_t GetWaitLastReadyTime() const { return 60; }

    // What happens to him when he doesn't.
    enum WaitLastReadyType : uint8_t { LAST_MAY_WAIT, LAST_IS_MADE_READY, LAST_IS_REMOVED };
    static WaitLastReadyType toWaitLastReadyType(int32_t value);
    WaitLastReadyType m_waitLastReadyType = LAST_MAY_WAIT;

private:
    void startGame();
    void waitForLastPlayer();
    void OnWaitLastReady(RefPtr<IUser> user);
    void lastPlayerIsLate();

    std::vector<CLogicPlayer::Ptr> m_players; // in the order of their coming

    // The player who hasn't pressed start, and since when the others wait for him.
    struct Awaited
    {
        uint32_t brandID, numberID;
        int32_t since;
    };
    std::optional<Awaited> m_awaited;

    // The hand that ends a game still has to close when the game is over for the framework, and
    // clients get ready meanwhile. The next game starts on a tick, when the old hand is gone.
    bool m_closing = false;
    bool m_startAsked = false;
};
