#pragma once

#include "CMahEndPanel.h"
#include "CMahLogic.h"

// The wild-tile variant at the table: its short wall, and what happens between two hands.
class CCMahLogicEx : public CCMahLogic
{
public:
    // ---- CMahLogicEx.cpp: the object, its settings, players, messages and controls

    // The player's settings
    bool IsAutoStart() const;

    void SetWillShowBtnStart(bool show) { m_bWillShowBtnStart = show; }
    bool IsWillShowBtnStart() const { return m_bWillShowBtnStart; }

    // The buttons between two hands: one starts the next hand, the other changes the table, which
    // is only possible online. Who only watches gets neither.
    void ShowStartButtons(bool start, bool changeTable);

    void OnPlayerData(uint64_t userId) override;
    void OnPlayerEnter(uint64_t userId, bool continued) override;
    void OnPlayerLeave(uint64_t userId) override;
    void OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                         const std::string& key) override;
    void OnCombListCommand(uint32_t event, const TCOMB_C& comb) override;
    void OnBtnReplaceClick() override;

    // ---- CMahLogicExTable.cpp: what stands around the tiles

    void SetTrust(bool trust) override;
    void ShowClock(int16_t local, uint32_t seconds) override;
    void ClearTable() override;
    void ShowWall(bool show) override;
    void ShowMenFeng(bool show) override;
    void SetCurrentBase(int32_t base, bool show);
    void SetLaoZhuangNum(int16_t local, bool show);
    void ShowActionPanel(bool show) override;
    // The plates of the other players move closer while a hand is played.
    void MovePlayerFace(bool playing);
    void ShowHistory(bool show);
    void ShowMyScore();
    // Moves a control so that it lies inside the window. False for none.
    bool CheckGUIInScene(GUI* control) const;

    // ---- CMahLogicExEnd.cpp: from the result of a hand to the next one

    CCMahEndPanel& endPanel() { return m_endPanel; }
    // While the winner's animation plays, the panel waits for its end.
    enum EndState { END_IDLE = 0, END_CELEBRATING = 1 };
    void SetEndState(int32_t state) { m_nEndState = state; }
    void ShowEndPanel(bool show) override;
    void MoveEndPanelII(int direction); // 0 in, 1 out
    void OnEndPanelMoveFinish();
    // The first runs while the table waits for the player. At its end the next hand begins, if he
    // wants that. The second runs with the table's clock when all others are ready.
    enum NextHandTimer : uint32_t { NEXT_HAND_TIMER = 1, LAST_PLAYER_TIMER = 2 };
    void countToNextHand();
    void onNextHandTimer(uint32_t id, uint32_t remaining);
    void onSettings(); // the player may have changed them

protected:
    void OnMsgStartGame(const msgStartGame& message) override;
    void OnMsgEndGame(const msgEndGame& message) override;
    void OnMsgRelinkEnter(const msgRelinkEnter& message) override;
    void OnMsgTake(const msgTake& message) override;
    void OnMsgFanCnt(const msgFanCnt& message) override;
    void OnMsgResult(const msgResult& message) override; // CMahLogicExEnd.cpp
    void OnMsgGameRule(const msgGameRule& message) override;
    void OnSynLaiZiPiData(const synLaiZiPiData& message) override;

private:
    bool onEndPanelClick(const std::string& key);
    void startNextHand();

    CCMahEndPanel m_endPanel{*this, tiles()};
    int32_t m_nEndState = END_IDLE;
    uint32_t m_readSeconds = 0;       // left of the first timer
    int64_t m_nTotalScore = 0;        // won and lost since the player sat down
    bool m_bWillShowBtnStart = false; // instead of the window, once a win was celebrated
};
