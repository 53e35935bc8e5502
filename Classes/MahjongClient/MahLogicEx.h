#pragma once

#include "MahLogic.h"
#include "TileGuide.h"

#include <array>

// The wild-tile variant at the table: its short wall, its voices and effects, its end of a hand.
class CCMahLogicEx : public CCMahLogic
{
public:
    // ---- MahLogicEx.cpp: the object, its settings, players, messages and controls

    // The player's settings
    bool IsAutoStart() const;

    void SetWillShowBtnStart(bool show) { m_bWillShowBtnStart = show; }
    bool IsWillShowBtnStart() const { return m_bWillShowBtnStart; }

    // The buttons between two hands: one starts the next hand, the other changes the table, which
    // is only possible online.
    void ShowStartButtons(bool start, bool changeTable);

    void OnPlayerData(uint64_t userId) override;
    void OnPlayerEnter(uint64_t userId, bool continued) override;
    void OnPlayerLeave(uint64_t userId) override;
    void OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                         const std::string& key) override;
    void OnCombListCommand(uint32_t event, const TCOMB_C& comb) override;
    void OnBtnReplaceClick() override;

    // ---- MahLogicExTable.cpp: what stands around the tiles, and the hints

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
    bool SetHintMahExist(const std::string& key, uint8_t mah, bool show, uint8_t view) override;
    bool SetHintMahAlready4(const std::string& key, const ALREADY4DATA& data,
                            uint8_t view) override;
    // Moves a control so that it lies inside the window. False for none.
    bool CheckGUIInScene(GUI* control) const;

    // ---- MahLogicExEnd.cpp: the end panel. Its rows: 0 the own player, 1 next, 2 opposite, 3
    // before.

    int16_t EndSeatToLocal(int16_t seat) const;
    // While the winner's animation plays, the panel waits for its end.
    enum EndState { END_IDLE = 0, END_CELEBRATING = 1 };
    void SetEndState(int32_t state) { m_nEndState = state; }
    void SetHuDanFang(MahCode mah) { m_nHuDanFang = mah; } // the tile that won the hand
    void ShowEndPanel(bool show) override;
    void SetEndMahs(int16_t seat); // for panels that show tiles
    void SetEndInfo(int16_t seat);
    void SetEndResult();
    void MoveEndPanelII(int direction); // 0 in, 1 out
    void OnEndPanelMoveFinish();

    // ---- MahLogicExFans.cpp: its list of fans

    void SetFanInfo(int16_t seat);
    void TurnFanPages(bool previous);
    void findTFANCNATS(int16_t seat, std::vector<TFANCNT>& fans);
    bool _IsSDFanTypeQingYiSe(int16_t seat) const;
    bool _IsSDFanTypePengPengHu(int16_t seat) const;

protected:
    void OnMsgStartGame(const msgStartGame& message) override;
    void OnMsgEndGame(const msgEndGame& message) override;
    void OnMsgRelinkEnter(const msgRelinkEnter& message) override;
    void OnMsgTake(const msgTake& message) override;
    void OnMsgFanCnt(const msgFanCnt& message) override;
    void OnMsgResult(const msgResult& message) override; // MahLogicExEnd.cpp
    void OnMsgGameRule(const msgGameRule& message) override;
    void OnSynLaiZiPiData(const synLaiZiPiData& message) override;

private:
    bool onEndPanelClick(const std::string& key);

    TileGuide m_existGuide{*this, "GuiderArrowExist", "GuiderHintMahExist",
                           "KW_DATA_HINT_MAH_EXIST"};
    TileGuide m_already4Guide{*this, "GuiderArrowAlready4", "GuiderHintMahAlready4",
                              "KW_DATA_HINT_MAH_ALREADY4"};
    MahList m_already4Guided; // the tiles that it has pointed at in this hand

    // ---- The end of a hand
    // At the end of a hand its tiles lie in groups beside the melds. Here they stand again.
    static TPLAYERMAHDATA standing(TPLAYERMAHDATA player);
    int16_t lastWinner() const;
    std::string endKey(const char* prefix, int16_t seat) const; // of a control in the seat's row
    void showCap(int16_t seat);
    void addEndFlag(const char* prefix, int16_t seat);
    void popEndFlags();
    void bringEndPanel();
    void takeEndPanel();
    void showFanPage(const std::vector<TFANCNT>& fans);
    std::string fanLine(const TFANCNT& fan) const;

    int32_t m_nEndState = END_IDLE;
    MahCode m_nHuDanFang = 0;
    int32_t m_nEndPanelMove = 0;                 // as for MoveEndPanelII
    int64_t m_nTotalScore = 0;                   // won and lost since the player sat down
    std::array<std::string, 4> m_strEndNickName; // by row: players may leave before it is shown
    bool m_bStartFromEndPanel = false;
    bool m_bWillShowBtnStart = false;    // the start button appears when the end panel has gone
    std::vector<std::string> m_endFlags; // keys, in the order in which they pop up
    int32_t m_nFanPageStart = 0;
    int16_t m_nFanPageSeat = 0;
};
