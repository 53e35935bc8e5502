#pragma once

#include "CMahJudgeEx.h"
#include "GuiLink.h"
#include "MahLogic.h"

#include <array>

// The wild-tile variant at the table: its short wall, its voices and effects, its end of a hand.
class CCMahLogicEx : public CCMahLogic
{
public:
    // Effects with particles (playActAniParticle).
    enum ParticleKind {
        PARTICLE_CLAIM = 1,
        PARTICLE_HU = 2,
        PARTICLE_ENTER = 4,
        PARTICLE_LEAVE = 5
    };

    // ---- MahLogicEx.cpp: the object, its settings, players, messages and controls

    CMahDataEx* getmdx() const { return static_cast<CMahDataEx*>(getmd()); }
    CMahRuleEx* getmrx() const { return static_cast<CMahRuleEx*>(getmr()); }
    CMahFanEx* getmfx() const { return static_cast<CMahFanEx*>(getmf()); }
    CCMahJudgeEx* getmjx() const { return static_cast<CCMahJudgeEx*>(getmj()); }

    // The player's settings
    bool GetLanFlag() const;
    bool IsAutoStart() const;
    bool IsOpenAniSwitch() const;

    void SetWillShowBtnStart(bool show) { m_bWillShowBtnStart = show; }
    bool IsWillShowBtnStart() const { return m_bWillShowBtnStart; }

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

    // ---- MahLogicExSound.cpp

    void PlayMahSound(int16_t local, MahCode mah) override;
    void PlayActSound(int16_t local, uint8_t action) override;
    void PlayActAni(int16_t local, uint8_t action) override;
    void playActAniParticle(int16_t local, ParticleKind kind);
    // True: the key is that of a win animation, which is hidden now.
    bool CloseHuAni(const std::string& key);

    // ---- MahLogicExEnd.cpp: the end panel. Its rows: 0 the own player, 1 next, 2 opposite, 3
    // before.

    int16_t EndSeatToLocal(int16_t seat) const;
    void ShowEndPanel(bool show) override;
    void SetEndInfo(int16_t seat);
    void SetEndResult();
    void findChengbao(int16_t seat);    // who pays for the others
    void MoveEndPanelII(int direction); // 0 in, 1 out
    void OnEndPanelMoveFinish();

    // ---- MahLogicExFans.cpp: its list of fans

    void SetFanInfo(int16_t seat);
    void TurnFanPages(bool previous);
    void findTFANCNATS(int16_t seat, std::vector<TFANCNT>& fans);
    bool _IsSDFanTypeQingYiSe(int16_t seat) const;
    bool _IsSDFanTypePengPengHu(int16_t seat) const;

protected:
    void OnInit() override; // MahLogicExSound.cpp
    void OnMsgStartGame() override;
    void OnMsgEndGame(const msgEndGame& message) override;
    void OnMsgRelinkEnter() override;
    void OnMsgPower(const msgPower& message) override;
    void OnMsgTake(const msgTake& message) override;
    void OnMsgResult(const msgResult& message) override; // MahLogicExEnd.cpp
    void OnMsgGameRule(const msgGameRule& message) override;
    void OnSynLaiZiPiData(const synLaiZiPiData& message) override;

private:
    // An arrow that hops at a hinted tile, with a bubble that explains it, the first few times.
    struct Guide
    {
        const char* arrowKey;
        const char* bubbleKey;
        const char* counterKey; // of the store: hops shown so far
        int32_t action = -1;    // the running hop
        bool flipped = false;   // below the tile, pointing up
    };
    void showGuide(Guide& guide, bool show, int32_t x, int32_t y);
    void hopAgain(Guide& guide);
    static int32_t guideCount(const Guide& guide);

    Guide m_existGuide{"GuiderArrowExist", "GuiderHintMahExist", "KW_DATA_HINT_MAH_EXIST"};
    Guide m_already4Guide{"GuiderArrowAlready4", "GuiderHintMahAlready4",
                          "KW_DATA_HINT_MAH_ALREADY4"};

    // ---- The end of a hand
    int32_t m_nEndPanelMove = 0; // as for MoveEndPanelII
    int32_t m_nEndState = 0;     // 1 while the win is celebrated
    int32_t m_nTotalScore = 0;   // won and lost since the player sat down
    int32_t m_nLastScore = 0;
    std::array<std::string, 4> m_strEndNickName; // by row: players may leave before it is shown
    MahCode m_nHuDanFang = 0;                    // the tile that won
    bool m_bStartFromEndPanel = false;
    bool m_bWillShowBtnStart = false; // when the end panel goes
    int32_t m_nFanPageStart = 0;
    int16_t m_nFanPageSeat = 0;
    bool m_bReplacePicking = false;

    static constexpr int kParticleKinds = 6;
    std::array<GuiLink, 32> m_vParticleGui; // by position and kind
};
