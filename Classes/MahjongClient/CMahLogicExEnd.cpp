#include "CMahLogicEx.h"
#include "FrameworkPlayer.h"
#include "GameArea.h"
#include "TurnClock.h"

// From the result of a hand to the next one.

void CCMahLogicEx::OnMsgResult(const msgResult& message)
{
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        getmd()->set_win_lost(seat, static_cast<int32_t>(message.scores[seat]));
    m_endPanel.OnMsgResult(message);
    if (!IsSelfLooker())
        m_nTotalScore += getmd()->get_win_lost(GetMySeatNo());
    ShowHistory(true);

    const int16_t winner = m_endPanel.lastWinner();
    getfw()->PlayEffect(winner < 0 ? "Game.snd_Drawn" : "Game.snd_Face", FALSE);
    // The end of the winner's animation opens the panel.
    const bool isCelebrated = winner >= 0 && effects().celebrate(GetLocalBySeat(winner));
    SetEndState(isCelebrated ? END_CELEBRATING : END_IDLE);
    if (isCelebrated)
        SetWillShowBtnStart(true);
    else
        ShowEndPanel(true);
}

void CCMahLogicEx::ShowEndPanel(bool show)
{
    if (!show) {
        for (const uint32_t timer : {NEXT_HAND_TIMER, LAST_PLAYER_TIMER})
            getfw()->SetGameTimer(timer, 0);
        SetEndState(END_IDLE); // one that waits for the animation doesn't come either
        isOnEndPanel = false;
        return m_endPanel.hide();
    }
    countToNextHand();
    m_endPanel.fill();
    MoveEndPanelII(0);
}

void CCMahLogicEx::countToNextHand()
{
    constexpr uint32_t kReadSeconds = 8;
    m_readSeconds = kReadSeconds;
    getfw()->SetGameTimer(NEXT_HAND_TIMER, kReadSeconds);
}

// Whoever has read for longer may want only now that the next hand begins by itself.
void CCMahLogicEx::onSettings()
{
    if (m_endPanel.isOpen() || isShown("KW_BTN_START_GAME"))
        countToNextHand();
}

void CCMahLogicEx::MoveEndPanelII(int direction)
{
    if (direction == 0) {
        getfw()->ClosePanels();
        m_endPanel.comeIn();
        ShowPlayerReady(get_max_player(), false);
        hints().hideGuides();
        hideOffers();
        isOnEndPanel = true;
    } else if (direction == 1) {
        effects().removeParticles();
        ClearTable();
        haveSomeOneHu = -1;
        for (const int16_t position : positions(get_max_player()))
            if (const GCFW::IPLAYER* const player = GetPlayerByLocal(position))
                ShowPlayerReady(position, player->GetPlayState() == PLAYER_READY);
    }
}

void CCMahLogicEx::OnEndPanelMoveFinish()
{
    ShowMyScore();
    if (m_endPanel.isOpen()) { // it cuts through what lies around the middle
        for (const int16_t position : positions(get_max_player()))
            SetRender("KW_OUT_MAH_" + std::to_string(position), false);
        if (m_endPanel.covers("KW_FLOWER_1"))
            SetRender("KW_FLOWER_1", false);
    }
}

// The panel covers the clock, so its button shows the seconds that end first. Whom the table would
// remove in a moment, although he wants the next hand to begin by itself, gets it now. Who has lost
// his seat decides himself about another one: he may just have declined to reconnect.
void CCMahLogicEx::onNextHandTimer(uint32_t id, uint32_t remaining)
{
    if (id == NEXT_HAND_TIMER)
        m_readSeconds = remaining;
    const auto* const clock = find<uiClock>("KW_MAH_CLOCK");
    const uint32_t tableWaits = clock ? clock->GetSeconds() : 0;
    const bool startsByItself = IsAutoStart() && GetSelfPlayer() && !IsSelfLooker();
    const bool isOwnFirst = startsByItself && (tableWaits == 0 || m_readSeconds < tableWaits);
    m_endPanel.showCountdown(isOwnFirst ? m_readSeconds : tableWaits, startsByItself);
    const bool hasRead = id == NEXT_HAND_TIMER && remaining == 0;
    const bool isLastMoment = tableWaits == 1 || tableWaits == 2; // slow frames skip a second
    if (startsByItself && (hasRead || isLastMoment))
        startNextHand();
}

void CCMahLogicEx::startNextHand()
{
    MoveEndPanelII(1);
    ShowStartButtons(false, true);
    getfw()->SetReadyStart();
}

bool CCMahLogicEx::onEndPanelClick(const std::string& key)
{
    if (key == "KW_END_BTN_RETURN") {
        getfw()->GameClientClose(0);
    } else if (key == "KW_FAN_PAGES_PRE") {
        m_endPanel.fans().TurnFanPages(true);
    } else if (key == "KW_FAN_PAGES_NEXT") {
        m_endPanel.fans().TurnFanPages(false);
    } else if (key == "KW_END_BTN_START") {
        startNextHand();
    } else if (key == "KW_BTN_CHANGE_SEAT") {
        MoveEndPanelII(1);
        ShowStartButtons(true, true); // not ready here: he would flee from the hand that begins
    } else {
        return false;
    }
    return true;
}
