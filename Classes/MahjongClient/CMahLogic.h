#pragma once

#include "CMahEffects.h"
#include "CMahHints.h"
#include "CMahSpecf.h"
#include "TableMessages.h"
#include "TickTimer.h"

#include <span>
#include <string>
#include <vector>

// The own player's side of a table. It applies every message of the table to its copy of the game,
// shows that through the commands of the layout, and sends what the player wants.
//
// CCMahLogic has what every mahjong game needs, CCMahLogicEx what this one adds. Only the second is
// ever made.
//
// A discard goes this way: HandMahUI reports GCMD_MAH_OUT, which the window and uiGameArea pass on
// to OnNotifyMessage. SendPlay asks the table (CSMahLogic::OnMsgPlay). The table's answer goes to
// all players alike: OnMsgPlay applies it here, and the Show functions put it on the screen.
//
// Offline a request is answered inside the call that sends it, and the answer may start the next
// hand: touch nothing after a Send, and read the state anew after every call that leaves the class.
class CCMahLogic : public CMahBaseFunc, public CCMahTable
{
public:
    // Made by the rule variant.
    static CCMahLogic* create_mah_logic(GCFW::uiFrameworkInterface* framework);
    static void release_mah_logic(CCMahLogic* logic);

    CCMahLogic() = default;
    CCMahLogic(const CCMahLogic&) = delete;
    CCMahLogic& operator=(const CCMahLogic&) = delete;

    void init();
    CCMahTiles& tiles() { return m_tiles; }
    CCMahEffects& effects() { return m_effects; }
    CCMahHints& hints() { return m_hints; }
    CCMahSpecf& specf() { return m_specf; }

    void ClearWaitAniKey() { m_waitAniKey.clear(); }
    void SetWaitAniKey(const std::string& key) { m_waitAniKey = key; }
    bool TestWaitAniKey(const std::string& key) const { return m_waitAniKey == key; }

    // ---- CMahLogic.cpp: the object, and what the window tells its game

    virtual void OnPlayerData(uint64_t userId);
    virtual void OnPlayerEnter(uint64_t userId, bool continued);
    virtual void OnPlayerLeave(uint64_t userId);
    void OnPlayerStart(uint64_t userId);

    // ---- CMahLogicMessages.cpp: what the table says. Each message is decoded whole before it is
    // applied; a body that is cut short or holds nonsense changes nothing.

    void OnReceivePacket(uint16_t id, const char* data, uint16_t length);

    // ---- CMahLogicNotify.cpp: what a control of the layout says

    virtual void OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                 const std::string& key);
    void OnDealEnd(); // of the own hand
    void OnSortEnd();

    // ---- CMahLogicRequests.cpp. What the player may not do now is not sent.

    void SendEndWait();
    void SendTrust(bool trust);
    void SendAction(const TCOMB& comb);
    void SendPlay(MahCode mah);
    void SendCancel();
    void SendHu();
    void SendTWait();
    void SendReplace(MahCode mah);
    void SendRobotLevel(uint8_t level);

    // ---- CMahLogicTable.cpp: players and the state of the table

    void ShowBtn(const std::string& key, bool show, bool enable);
    void ShowPlayerName(int16_t local, bool show);
    void ShowPlayerReady(int16_t local, bool show);
    virtual void SetTrust(bool trust) = 0;
    virtual void ShowClock(int16_t local, uint32_t seconds);
    using TableCommands::KillClock;
    void KillClock(); // the one clock of the table
    virtual void ClearTable();
    void ThrowChip(const TCHIPGROUP& dice);
    virtual void ShowWall(bool show) = 0;
    void ShowBaseScore(bool show);
    void ShowQuanFeng(bool show);
    virtual void ShowMenFeng(bool show) = 0;
    void ShowLaoZhuang(bool show);

    // ---- CMahLogicTiles.cpp: hands, discards and melds

    // Modes are those of the views: PLAYER_MAHS_MODE, OUT_MAHS_MODE and FLY_MAH_MODE.
    void ShowPlayerMahs(int16_t local, bool show, uint8_t mode);
    void ShowOutMahs(int16_t local, bool show, uint8_t mode);
    void ShowFlowers(int16_t local, bool show);
    void ShowWaitSign(int16_t local, bool show);
    void ShowShowingMah(bool show, uint8_t flyMode, int16_t targetSeat);
    void ShowCombList(const std::vector<TCOMB>& combs);
    void ShowCombList(bool show);
    virtual void ShowActionPanel(bool show);

    // ---- CMahLogicClicks.cpp: the own hand and the action buttons

    // Greys what a meld would not take from the hand.
    void TestComb(const TCOMB& comb);
    void TestCombs(const std::vector<TCOMB>& combs);
    void OnSelfMahClick(MahCode mah, uint8_t gesture);
    virtual void OnCombListCommand(uint32_t event, const TCOMB_C& comb);
    // Pointing at a claim shows which tiles it would take.
    void OnBtnChowEnter() { previewClaim(ACT_CHOW); }
    void OnBtnPungEnter() { previewClaim(ACT_PUNG); }
    void OnBtnKongEnter() { previewClaim(ACT_KONG); }
    void OnBtnChowLeave() { endPreview(); }
    void OnBtnPungLeave() { endPreview(); }
    void OnBtnKongLeave() { endPreview(); }
    void OnBtnChowClick() { claim(ACT_CHOW); }
    void OnBtnPungClick() { claim(ACT_PUNG); }
    void OnBtnKongClick() { claim(ACT_KONG); }
    void OnBtnWaitClick();
    void OnBtnHuClick();
    void OnBtnCancelClick();
    virtual void OnBtnReplaceClick() = 0;
    void OnBtnCombCancel();
    void OnBtnOut();

    // ---- The end of a hand is the variant's.

    virtual void ShowEndPanel(bool show) = 0;

protected:
    // An offer is the row of buttons, or the choice among several melds.
    void hideOffers();
    void offersChanged(); // call it when one is shown or hidden
    void showTurn();      // and this when it may be another seat's, or when trust has changed

    // One handler for each message of the table, in CMahLogicMessages.cpp.
    virtual void OnMsgStartGame(const msgStartGame& message);
    virtual void OnMsgEndGame(const msgEndGame& message);
    virtual void OnMsgRelinkEnter(const msgRelinkEnter& message);
    void OnMsgLookEnter(const msgLookerEnter& message);
    void OnMsgTrust(const msgTrust& message);
    void OnMsgPower(const msgPower& message);
    void OnMsgGameStep(const msgGameStep& message);
    void OnMsgClock(const msgClock& message);
    void OnMsgWallMah(const msgWallMah& message);
    void OnMsgOpenWall(const msgOpenWall& message);
    void OnMsgInvldWall(const msgInvldWall& message);
    void OnMsgThrowChip(const msgThrowChip& message);
    void OnMsgTakeFirst(const msgTakeFirst& message);
    void OnMsgPlayerMah(const msgPlayerMah& message);
    void OnMsgPlayerBack(const msgPlayerBack& message);
    void OnMsgJoker(const msgJoker& message);
    void OnMsgReplace(const msgReplace& message);
    virtual void OnMsgTake(const msgTake& message);
    void OnMsgPlay(const msgPlay& message);
    void OnMsgHu(const msgHu& message);
    void OnMsgHuEx(const msgHuEx& message);
    void OnMsgAction(const msgAction& message);
    void OnMsgPanData(const msgPanData& message);
    void OnMsgTurnData(const msgTurnData& message);
    void OnMsgFlower(const msgFlower& message);
    void OnMsgOutMah(const msgOutMah& message);
    virtual void OnMsgFanCnt(const msgFanCnt& message);
    void OnMsgEndResult(const msgEndResult& message);
    void OnMsgTWait(const msgTWait& message);
    void OnMsgJustWaiting(const msgJustWaiting& message);
    void OnMsgWaiting(const msgWaiting& message);
    void OnMsgPlayLmts(const msgPlayLmts& message);
    // What only the variant's tables say.
    virtual void OnMsgResult(const msgResult& message) = 0;
    virtual void OnMsgGameRule(const msgGameRule& message) = 0;
    virtual void OnSynLaiZiPiData(const synLaiZiPiData& message) = 0;

private:
    bool mayAnswer(int32_t action) const;
    void restOffers();
    bool isTooEarly(uint32_t command, uint32_t wparam, const std::string& key);
    // A message names only seats that the table has.
    template <class Message> bool isSound(const Message& message) const;
    int16_t turn() const;
    void keepTurn(); // until the table answers the claim that is sent
    void previewClaim(int32_t action);
    void endPreview();
    void claim(int32_t action);
    void enableDiscards(bool enable);
    void updateOutButton();
    bool isTileRaised(); // of the own hand
    void countDiscard(MahCode mah, uint8_t gesture) const;
    void redrawHand();
    void setCombs(int16_t seat, std::span<const msgComb> records);
    void dropOffers();
    void beginTurns();
    void applyWin(int16_t seat);
    void passTurnAfterWin();
    void declareWait(int16_t seat, JudgeCode (CCMahJudge::*declare)(int16_t, bool), uint8_t mode);

    CCMahTiles m_tiles{*this};
    CCMahEffects m_effects{*this};
    CCMahHints m_hints{*this};
    CCMahSpecf m_specf{*this, m_tiles};
    std::string m_waitAniKey; // the table waits until this animation is over
    bool m_mayDiscard = false;
    bool m_isOffering = false;
    bool m_hasClaimed = false; // and the table hasn't answered yet
    int16_t m_turn = -1;       // position of the player whose time runs
    CTickTimer m_offerRest;    // while it runs, the offer is too new to be answered
    bool m_isTooEarly = false; // the touch on its buttons began before that
};
