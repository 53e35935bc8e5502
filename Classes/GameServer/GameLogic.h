#pragma once

#include "BaseLogic.h"
#include "SMahLogicSwitch.h"

#include <array>

// The game at a table: the framework knows the people, the game-running logic knows the tiles,
// and this class makes one out of both. Settings come from the table's rule string.
class CGameLogic : public CBaseLogic, public CSMahLogicSwitch
{
public:
    int onCreate(ITable* table, const std::string& rule) override;
    bool onTestPlayerEnter(RefPtr<IUser> user, int16_t seat, bool isContinue,
                           std::string& reason) override;
    int onReciveServerCommand(RefPtr<IUser> user, int command, const std::string& text) override;
    void OnTimer() override;

    bool OnWinLostResult() override;

    int16_t GetMaxPlayers() const override { return 4; }
    int16_t GetMinPlayers() const override { return 4; }

    using Scores = std::array<int64_t, 4>;
    // At a table that keeps scores at or above zero nobody pays more than he has, and the winners
    // share what there is.
    static void limitScores(Scores& scores, const Scores& available);

protected:
    CBaseLogic* GetLpBaseLogic() override { return this; }
    int16_t GetMaxPlayerCount() const override { return GetMaxPlayers(); }

    int OnGamePacket(RefPtr<IUser> user, uint16_t id, const char* data, int length) override;
    void OnMessageBox(RefPtr<IUser> user, const msgMessageBox& box) override;
    void OnEnterGame(RefPtr<IUser> user, bool isLooker) override;
    void OnPlayerStart(RefPtr<IUser>) override {}
    void OnStartGame() override;
    void OnEndGame() override {}
    void OnLookerExit(RefPtr<IUser>) override {}
    void OnExitNormal(RefPtr<IUser> user) override;
    void OnExitForc(RefPtr<IUser> user) override;
    int32_t GetWaitLastReadyTime() const override { return 15; }
    void GetPlayerShowItems(msgPlayerItem& items) override;

private:
    void readVariant(const std::string& rule);
    void closeHand();
    Scores payScores();
    void sendResult(const Scores& scores);
    std::vector<TALLY> makeTallies(const Scores& scores) const;

    int32_t m_basePlayTypeScore = 1;    // what every win and loss is counted in
    int32_t m_servicePayStartPoint = 0; // the fee of one game, paid by everybody
    int32_t m_escapeTimes = 800;        // what an escape costs, in base scores
};

// For hosts that load the game as a library.
extern "C" {
int GetInterfaceVersion();
IGameLogic* CreateGameLogicObject();
void DestoryGameLogicObject(IGameLogic* logic);
}
