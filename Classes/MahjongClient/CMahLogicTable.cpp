#include "CMahLogic.h"

#include "PlayerMahUI.h"

void CCMahLogic::ShowBtn(const std::string& key, bool show, bool enable)
{
    SetRender(key, show);
    SetEnabled(key, enable);
}

void CCMahLogic::ShowPlayerName(int16_t local, bool show)
{
    for (const int16_t position : positions(local)) {
        const std::string key = "KW_PLAYER_NAME_" + std::to_string(position);
        const GCFW::IPLAYER* const player = GetPlayerByLocal(position);
        if (show && !player)
            continue;
        if (show) {
            // A wide colon would leave a large score no room on the plate, the label a larger one.
            constexpr size_t kMostBesideLabel = 9;
            const std::string score = std::to_string(player->getPlayTypeScore());
            const char* const label = score.size() > kMostBesideLabel ? "（" : "（开心豆:";
            SetText(key, player->getNickName() + (label + score) + "）");
        }
        Show(key, show);
    }
}

void CCMahLogic::ShowPlayerReady(int16_t local, bool show)
{
    for (const int16_t position : positions(local))
        if (!show || GetPlayerByLocal(position))
            Show("KW_PLAYER_READY_" + std::to_string(position), show);
}

void CCMahLogic::ShowClock(int16_t local, uint32_t seconds)
{
    m_turn = local;
    showTurn();
    SetClock("KW_MAH_CLOCK", turn(), 0, seconds);
    Show("KW_MAH_CLOCK");
}

// The position of the player whom the table waits for, -1 for none. The table names the next seat
// while a discard can still be claimed. The own player's turn comes when he can do something,
// and lasts until the table has answered his claim.
int16_t CCMahLogic::turn() const
{
    constexpr int16_t OWN = 1;
    if (m_isOffering || m_mayDiscard || m_hasClaimed)
        return OWN;
    return m_turn == OWN && !IsSelfLooker() ? int16_t{-1} : m_turn;
}

void CCMahLogic::showTurn()
{
    constexpr uint32_t GOES_ON = 0; // the clock only points elsewhere
    for (const int16_t position : positions(get_max_player()))
        SetRender("KW_TURN_" + std::to_string(position), position == turn());
    SetClock("KW_MAH_CLOCK", turn(), 0, GOES_ON);
    SetRender("KW_TURN_HAND", m_mayDiscard && !getmd()->istrust(GetMySeatNo()));
}

void CCMahLogic::keepTurn()
{
    m_hasClaimed = true;
    showTurn();
}

void CCMahLogic::KillClock()
{
    KillClock("KW_MAH_CLOCK", 0);
    m_turn = -1;
    m_hasClaimed = false;
    showTurn();
}

void CCMahLogic::ClearTable()
{
    const int16_t all = get_max_player();
    ShowPlayerMahs(all, false, PLAYER_MAHS_CLEAR);
    ShowOutMahs(all, false, OUT_MAHS_CLEAR);
    ShowFlowers(all, false);
    ShowWaitSign(all, false);
    ShowWall(false);
    // Who has lost his seat can't tell any more at whose side the played tile lies.
    for (const int16_t position : positions(all))
        SetRender("KW_SHOWING_MAH_" + std::to_string(position), false);
    ShowCombList(false);
    ShowActionPanel(false);
    ShowQuanFeng(false);
    ShowMenFeng(false);
    ShowLaoZhuang(false);
    ShowBaseScore(false);
    ShowEndPanel(false);
    offersChanged();
    enableDiscards(false);
    KillClock();
    m_specf.hide();
}

void CCMahLogic::ThrowChip(const TCHIPGROUP& dice)
{
    getfw()->PlayEffect("Ui.Dice", FALSE); // one throw, one sound
    for (size_t i = 0; i < dice.chips.size(); ++i) {
        const int value = dice.chips[i];
        if (value < 1 || value > 6)
            continue;
        const std::string key = "KW_CHIP_" + std::to_string(i);
        SetChipAni(key, "Game.Chip" + std::to_string(value), 1);
        Arrange(key);
    }
}

void CCMahLogic::ShowBaseScore(bool show)
{
    if (!show) {
        SetRender("KW_BASE_SCORE_BACK", false);
        SetRender("KW_BASE_SCORE", false);
        return;
    }
    // The control is a number or a text: one of the two commands is for it.
    const int32_t score = getmd()->get_base_score();
    SetNumberUI("KW_BASE_SCORE", score, false, 0);
    SetText("KW_BASE_SCORE", std::to_string(score));
    SetRender("KW_BASE_SCORE_BACK", true);
    Arrange("KW_BASE_SCORE");
}

void CCMahLogic::ShowQuanFeng(bool show)
{
    const MahCode wind = getmd()->get_quan_feng();
    const bool isKnown = wind >= MAH_EAST && wind <= MAH_NORTH;
    if (isKnown)
        SetGUIFrame("KW_QUAN_FENG", wind - MAH_EAST);
    Show("KW_QUAN_FENG", show && isKnown);
}

void CCMahLogic::ShowLaoZhuang(bool show)
{
    if (!show) {
        for (const int16_t position : positions(get_max_player()))
            SetRender("KW_LAO_ZHUANG_" + std::to_string(position), false);
        return;
    }
    if (getmd()->get_lao_zhuang() > 0)
        showBankerBadge("KW_LAO_ZHUANG_" + std::to_string(GetLocalBySeat(getmd()->getbanker())));
}
