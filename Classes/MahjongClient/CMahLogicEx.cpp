/*
 * Creates the table logic of this variant and wraps its own steps around the handlers of
 * CCMahLogic. Where an override calls the base, the place of that call counts: what stands before
 * it prepares the table, and what follows relies on what the base has just stored or drawn. Two
 * members tie the end of a hand together: m_nEndState says whether a winner's animation still
 * runs, and m_endPanel holds the result that appears after it. OnNotifyMessage takes the notices
 * for both and passes on what it doesn't use up.
 */
#include "CMahLogicEx.h"

#include "FanTypes.h"
#include "GameArea.h"
#include "GameSettings.h"

// The caller owns the object and gives it back to release_mah_logic. oncreate runs when the
// constructor is done, so virtual calls inside it already reach the overrides of CCMahLogicEx.
CCMahLogic* CCMahLogic::create_mah_logic(GCFW::uiFrameworkInterface* framework)
{
    auto* logic = new CCMahLogicEx;
    logic->oncreate(framework);
    return logic;
}

void CCMahLogic::release_mah_logic(CCMahLogic* logic)
{
    delete logic;
}

bool CCMahLogicEx::IsAutoStart() const
{
    return loadSetting("KW_DATA_AUTO_START") != 0;
}

void CCMahLogicEx::ShowStartButtons(bool start, bool changeTable)
{
    const bool plays = !IsSelfLooker();
    SetRender("KW_BTN_START_GAME", start && plays);
    SetRender("KW_BTN_CHANGE_SEAT", changeTable && plays && getfw()->IsOnlineGame());
    Arrange("KW_BUFFER_ENTER_BTNS");
}

// --- Players ---------------------------------------------------------------------------------

void CCMahLogicEx::OnPlayerData(uint64_t userId)
{
    if (const GCFW::IPLAYER* const player = GetSeatedPlayer(userId))
        ShowPlayerName(GetLocalBySeat(player->getSeat()), true);
    CCMahLogic::OnPlayerData(userId);
    // Robots are ready at once. Their signs wait until the player has seen how the hand has ended.
    if (m_nEndState == END_CELEBRATING || m_endPanel.isOpen())
        ShowPlayerReady(get_max_player(), false);
}

void CCMahLogicEx::OnPlayerEnter(uint64_t userId, bool continued)
{
    CCMahLogic::OnPlayerEnter(userId, continued);
    if (continued)
        SetRender("KW_BTN_CHANGE_SEAT", false);
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    if (!player)
        return;
    // For another player this ends with the particle at his place. What follows prepares the table
    // for the own player.
    if (player != GetSelfPlayer())
        return effects().playActAniParticle(GetLocalBySeat(player->getSeat()),
                                            CCMahEffects::PARTICLE_ENTER);
    SetEnabled("BtnRobot", !getfw()->IsOnlineGame());
    SetTrust(false);
    ShowHistory(true);
    ShowMyScore();
    // The next hand may begin inside this call.
    if (IsAutoStart())
        getfw()->SetReadyStart();
}

void CCMahLogicEx::OnPlayerLeave(uint64_t userId)
{
    CCMahLogic::OnPlayerLeave(userId);
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    if (!player)
        return;
    if (player != GetSelfPlayer())
        return effects().playActAniParticle(GetLocalBySeat(player->getSeat()),
                                            CCMahEffects::PARTICLE_LEAVE);
    // Reset before ShowHistory, which writes this number on the table.
    m_nTotalScore = 0;
    ShowHistory(true);
    SetTrust(false); // nobody plays for him any more
}

// --- Messages --------------------------------------------------------------------------------

void CCMahLogicEx::OnMsgStartGame(const msgStartGame& message)
{
    haveSomeOneHu = -1;
    getfw()->PlayEffect("Game.snd_Start", FALSE);
    ShowMyScore();
    MovePlayerFace(true);
    CCMahLogic::OnMsgStartGame(message);
}

void CCMahLogicEx::OnMsgEndGame(const msgEndGame& message)
{
    MovePlayerFace(false);
    SetRender("MessageClose", false); // whether to give the hand up
    CCMahLogic::OnMsgEndGame(message);
    // The base handler redraws the hands of all places, so the mark goes on after it.
    m_endPanel.markHuDanFang();
}

void CCMahLogicEx::OnMsgRelinkEnter(const msgRelinkEnter& message)
{
    CCMahLogic::OnMsgRelinkEnter(message);
    ShowStartButtons(false, false);
}

void CCMahLogicEx::OnMsgTake(const msgTake& message)
{
    getfw()->PlayEffect("Game.snd_Take", FALSE);
    CCMahLogic::OnMsgTake(message);
}

// The last tiles of the wall are dealt out without a message. A win with one of them is self-drawn,
// although the last thing that this client saw was somebody's discard.
void CCMahLogicEx::OnMsgFanCnt(const msgFanCnt& message)
{
    CCMahLogic::OnMsgFanCnt(message);
    for (const msgFanData& fan : std::span(message.fans).first(message.fanCount))
        if (fan.fanId == _IsSDFanTypeHaiDiLaoYue::ID) {
            // The win type and the stored discard are changed together. Otherwise the seat would
            // count as self-drawn and still keep the tile of somebody else.
            getmd()->set_hu_type(message.seat, HU_SELF_DRAWN);
            getmd()->setdiscard(message.seat, 0);
        }
}

// The first message to a player who sits down. If a hand is running, its messages follow.
void CCMahLogicEx::OnMsgGameRule(const msgGameRule& message)
{
    SetEndState(END_IDLE); // who has won at the last table is no news here
    haveSomeOneHu = -1;
    renewJudge();
    // Fetched after renewJudge, so that the rules go into the data that is in use from then on.
    CMahDataEx& data = *getmdx();
    data.hong_zhong_gang = message.hongZhongGang;
    data.fa_cai_gang = message.faCaiGang;
    data.bai_ban_gang = message.baiBanGang;
    data.qi_pi = message.qiPi;
    data.kou_kou_fan = message.kouKouFan;
    data.feng_ding = message.fengDing;
    data.jin_ding = message.jinDing;
    data.guang_ming_ding = message.guangMingDing;
    data.zuan_shi_ding = message.zuanShiDing;
    data.set_min_fan(message.minFan);
    data.play_mode = message.playMode;
    // Comes last, because it is given the data and expects the rules of this table in it.
    InitMahCfg(&data, getmrx(), getmfx());
}

void CCMahLogicEx::OnSynLaiZiPiData(const synLaiZiPiData& message)
{
    // updatelaizipi takes no argument, so the new tiles must be stored before it is called.
    getmdx()->lzps = message.tiles.get();
    getmjx()->updatelaizipi();
}

// --- Controls --------------------------------------------------------------------------------

void CCMahLogicEx::OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                   const std::string& key)
{
    // A case that returns has used the message up. One that breaks lets the base class see it,
    // too.
    switch (command) {
    case GCMD_ANI_FRAME:
        if (effects().CloseHuAni(key)) {
            // Reads and resets the state in one step, so one celebration opens the panel once. If
            // ShowEndPanel(false) has set END_IDLE meanwhile, the animation still closes here, but
            // no panel follows.
            if (std::exchange(m_nEndState, END_IDLE) == END_CELEBRATING)
                ShowEndPanel(true);
            return;
        }
        break;
    case GCMD_MOVE_FINISHED:
        if (key == "KW_END_PANEL")
            return OnEndPanelMoveFinish();
        if (hints().hopAgain(key))
            return;
        break;
    case GCMD_BUTTON_CLICK:
        if (onEndPanelClick(key))
            return;
        break;
    case GCMD_CHECK_CHANGED:
        onSettings();
        break;
    }
    CCMahLogic::OnNotifyMessage(command, wparam, lparam, key);
}

void CCMahLogicEx::OnCombListCommand(uint32_t event, const TCOMB_C& comb)
{
    if (event == GCMD_MOUSE_LBUTTON)
        getfw()->PlayEffect("Game.snd_CombList", FALSE);
    CCMahLogic::OnCombListCommand(event, comb);
}

// The last flower goes first, then the jokers.
void CCMahLogicEx::OnBtnReplaceClick()
{
    if (!check())
        return;
    // The offers go before it is known whether there is a tile to send.
    hideOffers();
    MahList flowers;
    MahList jokers;
    getmj()->gethuas(GetMySeatNo(), flowers);
    getmjx()->getjokers(GetMySeatNo(), jokers);
    TCOMB aside{.mahs = flowers, .flag = COMB_SEP_SPECIAL};
    addmahs(aside.mahs, jokers);
    // TestComb takes takemahs away from mahs. Here takemahs is empty, so all flowers and jokers
    // stay wanted and the other tiles are drawn as disabled.
    TestComb(aside);
    // With two flowers and one joker, the second flower is sent. With no flower it is the last
    // joker, and with neither nothing is sent.
    const MahList& first = flowers.empty() ? jokers : flowers;
    if (!first.empty())
        SendReplace(first.back());
}
