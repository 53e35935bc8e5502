#include "CMahLogicEx.h"
#include "FrameworkPlayer.h"
#include "GameArea.h"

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
    constexpr uint32_t kReadSeconds = 8;
    getfw()->SetGameTimer(NEXT_HAND_TIMER, show ? kReadSeconds : 0);
    if (!show) {
        SetEndState(END_IDLE); // one that waits for the animation doesn't come either
        isOnEndPanel = false;
        return m_endPanel.hide();
    }
    m_endPanel.fill();
    MoveEndPanelII(0);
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

void CCMahLogicEx::onNextHandTimer(uint32_t remaining)
{
    const bool startsByItself = IsAutoStart() && !IsSelfLooker();
    m_endPanel.showCountdown(startsByItself ? remaining : 0);
    if (startsByItself && remaining == 0)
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
        const bool startsByItself = getfw()->IsOnlineGame() && IsAutoStart();
        ShowStartButtons(!startsByItself, true);
        if (startsByItself)
            getfw()->SetReadyStart();
    } else {
        return false;
    }
    return true;
}
