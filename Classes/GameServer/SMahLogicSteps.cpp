#include "SMahLogic.h"
#include "TableClock.h"

#include <algorithm>

// How a hand gets from the shuffle to the settlement. Starts and stops call each other until the
// table has to wait for somebody.

// --- Steps -----------------------------------------------------------------------------------

void CSMahLogic::StartGameStep(int32_t step)
{
    if (OnWillStartGameStep(step))
        return;
    getmd()->set_game_step_id(step);
    getmd()->set_sub_step_id(SUB_NONE);
    getmd()->set_game_step_time(tableTime());
    const uint32_t here = ++m_moves;
    SendStepStart();
    if (m_moves != here)
        return;
    switch (step) {
    case STEP_START_GAME:
        return StartStepStartGame();
    case STEP_SPECF_MAH:
        return StartStepSpecfMah();
    case STEP_THROW_CHIP1:
    case STEP_THROW_CHIP2:
    case STEP_THROW_CHIP3:
        return StartStepThrowChip(step);
    case STEP_TAKE_FIRST:
        return StartStepTakeFirst();
    case STEP_OPEN_MAH:
        return StartStepOpenMah();
    case STEP_FIRST_REPLACE:
        return StartStepFirstReplace();
    case STEP_PLAY_MAH:
        return StartStepPlayMah();
    case STEP_WIN_LOST:
        return StartStepWinLost();
    case STEP_END_GAME:
        return StartStepEndGame();
    }
}

void CSMahLogic::StopGameStep(int32_t step)
{
    if (getmd()->get_game_step_id() != step || OnWillStopGameStep(step))
        return;
    switch (step) {
    case STEP_START_GAME:
        return StartGameStep(getmd()->canspecf() ? STEP_SPECF_MAH : STEP_THROW_CHIP1);
    case STEP_SPECF_MAH:
        return StartGameStep(STEP_THROW_CHIP1);
    case STEP_THROW_CHIP1:
        return StartGameStep(STEP_THROW_CHIP2);
    case STEP_THROW_CHIP2:
        return StartGameStep(STEP_TAKE_FIRST);
    case STEP_TAKE_FIRST:
        return StopStepTakeFirst();
    case STEP_THROW_CHIP3:
        return StartGameStep(STEP_OPEN_MAH);
    case STEP_OPEN_MAH:
        return StartGameStep(replacesFirst() ? STEP_FIRST_REPLACE : STEP_PLAY_MAH);
    case STEP_FIRST_REPLACE:
        return StartGameStep(STEP_PLAY_MAH);
    case STEP_PLAY_MAH:
        return StartGameStep(STEP_WIN_LOST);
    case STEP_WIN_LOST:
        return StartGameStep(STEP_END_GAME);
    }
}

bool CSMahLogic::replacesFirst() const
{
    return getmr()->get_hua_num() != 0 && getmd()->get_auto_replace();
}

void CSMahLogic::StartStepStartGame()
{
    m_judge->startgame();
    SendStartGame();
    SendWallMah(true);
    SendPanData();
    StopGameStep(STEP_START_GAME);
}

void CSMahLogic::StartStepThrowChip(int32_t step)
{
    m_judge->chip(step);
    // A client may answer inside the send, so the table has to be waiting by then.
    StartSubStep(SUB_WAIT_RESP);
    SendThrowChip(step);
}

void CSMahLogic::StartStepTakeFirst()
{
    m_judge->initfirst();
    m_judge->takefirst();
    const uint32_t here = m_moves;
    for (const int16_t seat : seats())
        SendPlayerMah(seat);
    SendWallMah(false);
    if (m_moves != here)
        return;
    StartSubStep(SUB_WAIT_RESP);
    SendTakeFirst();
}

void CSMahLogic::StopStepTakeFirst()
{
    if (getmd()->get_have_joker())
        StartGameStep(STEP_THROW_CHIP3);
    else
        StartGameStep(replacesFirst() ? STEP_FIRST_REPLACE : STEP_PLAY_MAH);
}

void CSMahLogic::StartStepOpenMah()
{
    m_judge->initopens();
    m_judge->initjokers();
    m_judge->init_joker_groups();
    m_judge->make_act_power();
    SendOpenWalls();
    SendJokers();
    StopGameStep(STEP_OPEN_MAH);
}

// From the banker on, every seat sets its flowers aside and draws new tiles from the back of the
// wall.
void CSMahLogic::StartStepFirstReplace()
{
    CMahData& data = *getmd();
    const int16_t banker = data.getbanker();
    data.set_who_play(banker);
    int16_t seat = banker;
    do {
        MahList flowers;
        while (m_judge->gethuas(seat, flowers) && !flowers.empty()) {
            const MahCode flower = flowers.front();
            if (m_judge->replace(seat, flower))
                break;
            const MahCode mah = data.takedesc();
            m_judge->take(seat, mah);
            const uint32_t here = m_moves;
            SendReplace(seat, flower);
            SendTake(seat, mah);
            if (m_moves != here)
                return;
            flowers.clear();
        }
        seat = m_judge->nextplaying(seat);
        data.set_who_play(seat);
    } while (seat != banker);

    MahList drawn;
    data.getdanfang(banker, drawn);
    if (drawn.size() == 1)
        data.set_just_took(drawn.front());
    m_judge->make_act_power();
    StopGameStep(STEP_FIRST_REPLACE);
}

void CSMahLogic::StartStepPlayMah()
{
    constexpr uint8_t ARRANGE_WALL = 8;
    const uint32_t here = m_moves;
    for (const int16_t seat : seats())
        SendSpecfPower(seat, ARRANGE_WALL);
    if (m_moves == here)
        StartSubStep(SUB_WAIT);
}

void CSMahLogic::StartStepWinLost()
{
    const uint32_t here = m_moves;
    for (int16_t seat = 0; seat < get_max_player() && m_moves == here; ++seat)
        showHand(seat);
    if (m_moves != here)
        return;
    m_base->OnWinLostResult();
    StopGameStep(STEP_WIN_LOST);
}

// A winner has been shown already. The others lay down their melds, their hand and their last tile.
void CSMahLogic::showHand(int16_t seat)
{
    CMahData& data = *getmd();
    const uint8_t type = data.get_hu_type(seat);
    if (type == HU_NONE || type == HU_DRAWN_HAND) {
        m_judge->orderhand(seat);
        std::vector<TCOMB> groups;
        MahList hand, drawn;
        data.getcombs(seat, groups);
        data.gethands(seat, hand);
        data.getdanfang(seat, drawn);
        if (!hand.empty())
            groups.push_back(
                {.mahs = hand, .patmahs = hand, .seat = seat, .flag = COMB_SEP_SPECIAL});
        if (!drawn.empty())
            groups.push_back({.mahs = drawn, .patmahs = drawn, .flag = COMB_SEP_SINGLE});
        data.set_hu_combs(seat, groups);
    } else if (type != HU_WAITING) {
        return;
    }
    SendPlayerMahHu(seat);
}

void CSMahLogic::StartStepEndGame()
{
    m_judge->endgame();
    SendEndGame();
}

// --- Sub-steps -------------------------------------------------------------------------------

void CSMahLogic::StartSubStep(int32_t subStep)
{
    if (OnWillStartSubStep(subStep))
        return;
    getmd()->set_sub_step_id(subStep);
    getmd()->set_game_step_time(tableTime());
    ++m_moves;
    switch (subStep) {
    case SUB_WAIT_RESP:
        return StartSubStepWaitResp();
    case SUB_WAIT:
        return StartSubStepWait();
    case SUB_TAKE:
        return StartSubStepTake();
    case SUB_PLAY:
        return StartSubStepPlay();
    case SUB_CHOW:
        return StartSubStepMeld(ACT_CHOW, &CSMahJudge::chow);
    case SUB_PUNG:
        return StartSubStepMeld(ACT_PUNG, &CSMahJudge::pung);
    case SUB_TKONG:
        return StartSubStepMeld(ACT_TKONG, &CSMahJudge::tkong);
    case SUB_MKONG:
        return StartSubStepMeld(ACT_MKONG, &CSMahJudge::mkong);
    case SUB_CKONG:
        return StartSubStepMeld(ACT_CKONG, &CSMahJudge::ckong);
    case SUB_CANCEL:
        m_judge->make_act_power();
        return StopSubStep(SUB_CANCEL);
    case SUB_REPLACE:
        return StartSubStepReplace();
    case SUB_TWAIT:
        return StartSubStepTWait();
    case SUB_CWAIT:
    case SUB_PWAIT:
        return StopSubStep(subStep);
    case SUB_HU:
        return StartSubStepHu();
    case SUB_DRAWN:
        m_judge->drawn();
        return StopSubStep(SUB_DRAWN);
    case SUB_HU_WAIT:
        m_judge->hu_all_wait();
        return StopSubStep(SUB_HU_WAIT);
    }
}

void CSMahLogic::StopSubStep(int32_t subStep)
{
    if (getmd()->get_sub_step_id() != subStep || OnWillStopSubStep(subStep))
        return;
    switch (subStep) {
    case SUB_WAIT_RESP:
        return StopGameStep(getmd()->get_game_step_id());
    case SUB_WAIT:
        return StopSubStepWait();
    case SUB_REPLACE:
        return StartSubStep(SUB_TAKE);
    case SUB_HU:
        return StopSubStepHu();
    case SUB_DRAWN:
        return getmd()->is_hu_wait() ? StartSubStep(SUB_HU_WAIT) : StopGameStep(STEP_PLAY_MAH);
    case SUB_HU_WAIT:
        return StopGameStep(STEP_PLAY_MAH);
    default:
        return StartSubStep(SUB_WAIT);
    }
}

void CSMahLogic::StartSubStepWaitResp()
{
    for (const int16_t seat : seats())
        SetEndWait(seat, false);
}

// A player may answer inside SendPower, so all offers are recorded before the first one is sent.
void CSMahLogic::StartSubStepWait()
{
    if (replaceFlower())
        return;
    ResetWaitConAction();
    InitConActions();
    const bool isOffering = !m_conActions.empty();
    const uint32_t here = m_moves;
    SendClock();
    for (int16_t seat = 0; seat < get_max_player() && m_moves == here; ++seat)
        SendPower(seat);
    if (!isOffering)
        StopSubStep(SUB_WAIT);
}

// Where flowers are replaced without asking, the first seat that holds one does it now.
bool CSMahLogic::replaceFlower()
{
    if (!replacesFirst())
        return false;
    for (const int16_t seat : seats()) {
        MahList flowers;
        if (!HaveActionPower(seat, ACT_REPLACE) || !m_judge->gethuas(seat, flowers) ||
            flowers.empty() || m_judge->replace1(seat, flowers.front()))
            continue;
        SetWaitConAction(
            {.power = ACT_REPLACE,
             .seat = seat,
             .body = msgReplace{.seat = static_cast<uint8_t>(seat), .tile = flowers.front()}});
        StopSubStep(SUB_WAIT);
        return true;
    }
    return false;
}

// A claim, a win or a pass has its own sub-step. Otherwise the last turn says what comes next: who
// has drawn or claimed a tile now discards one, and after a discard the next seat draws.
void CSMahLogic::StopSubStepWait()
{
    switch (GetWaitConActionPowerID()) {
    case ACT_CANCEL:
        return StartSubStep(SUB_CANCEL);
    case ACT_CHOW:
        return StartSubStep(SUB_CHOW);
    case ACT_PUNG:
        return StartSubStep(SUB_PUNG);
    case ACT_HU:
        return StartSubStep(SUB_HU);
    case ACT_MKONG:
        return StartSubStep(SUB_MKONG);
    case ACT_CKONG:
        return StartSubStep(SUB_CKONG);
    case ACT_TKONG:
        return StartSubStep(SUB_TKONG);
    case ACT_TWAIT:
        return StartSubStep(SUB_TWAIT);
    case ACT_CWAIT:
        return StartSubStep(SUB_CWAIT);
    case ACT_PWAIT:
        return StartSubStep(SUB_PWAIT);
    case ACT_REPLACE:
        return StartSubStep(SUB_REPLACE);
    }
    switch (getmd()->getstate(0)) {
    case TURN_TAKE:
    case TURN_CHOW:
    case TURN_PUNG:
        return StartSubStep(SUB_PLAY);
    case TURN_REPLACE:
    case TURN_PLAY:
    case TURN_MKONG:
    case TURN_CKONG:
    case TURN_TKONG:
        return StartSubStep(SUB_TAKE);
    }
}

// After a flower or a kong the tile comes from the back of the wall.
void CSMahLogic::StartSubStepTake()
{
    if (m_judge->isdrawn())
        return StartSubStep(SUB_DRAWN);
    const uint8_t state = getmd()->getstate(0);
    MahCode mah = 0;
    if (state == TURN_PLAY || state == TURN_HU)
        mah = getmd()->takeasc();
    else if (state == TURN_REPLACE || state == TURN_MKONG || state == TURN_CKONG ||
             state == TURN_TKONG)
        mah = getmd()->takedesc();
    else
        return;
    const int16_t seat = getmd()->get_who_play();
    if (m_judge->take(seat, mah))
        return;
    SendTake(seat, mah);
    StopSubStep(SUB_TAKE);
}

void CSMahLogic::StartSubStepPlay()
{
    const auto request = GetWaitConAction<msgPlay>(ACT_PLAY);
    if (!request)
        return;
    if (m_judge->play(request->seat, request->tile))
        return offerAgain();
    SendPlay(request->seat, request->tile);
    StopSubStep(SUB_PLAY);
}

void CSMahLogic::StartSubStepMeld(int32_t power,
                                  JudgeCode (CSMahJudge::*claim)(int16_t, const TCOMB&))
{
    const int32_t subStep = getmd()->get_sub_step_id();
    const auto request = GetWaitConAction<msgAction>(power);
    if (!request)
        return;
    if ((m_judge.get()->*claim)(request->seat, Comb_Comb(request->comb)))
        return offerAgain();
    SendAction(request->seat, Comb_Comb(request->comb));
    StopSubStep(subStep);
}

void CSMahLogic::StartSubStepReplace()
{
    const auto request = GetWaitConAction<msgReplace>(ACT_REPLACE);
    if (!request)
        return;
    if (m_judge->replace(request->seat, request->tile))
        return offerAgain();
    SendReplace(request->seat, request->tile);
    StopSubStep(SUB_REPLACE);
}

void CSMahLogic::StartSubStepTWait()
{
    const auto request = GetWaitConAction<msgTWait>(ACT_TWAIT);
    if (!request)
        return;
    if (m_judge->twait(request->seat))
        return offerAgain();
    SendTWait(request->seat);
    StopSubStep(SUB_TWAIT);
}

// The judge has refused an action that was offered by mistake. Everybody chooses again, or the hand
// would stand still.
void CSMahLogic::offerAgain()
{
    clearAnswers();
    StartSubStep(SUB_WAIT);
}

void CSMahLogic::clearAnswers()
{
    getmd()->clear_all_cancel();
    for (const int16_t seat : seats())
        getmd()->set_just_hu(seat, false);
    m_judge->make_act_power();
    InitConActions();
}

// --- Winning ---------------------------------------------------------------------------------

void CSMahLogic::StartSubStepHu()
{
    CMahData& data = *getmd();
    std::vector<int16_t> winners;
    if (data.isduoxiang()) {
        int16_t seat = data.get_who_play();
        for (int16_t i = 0; i < get_max_player(); ++i, seat = m_judge->nextseat(seat))
            if (data.is_just_hu(seat))
                winners.push_back(seat);
    } else {
        winners.push_back(GetWaitConActionSeat());
    }
    std::erase_if(winners, [this, &data](int16_t seat) {
        const auto place = static_cast<uint8_t>(data.counthu() + 1);
        if (m_judge->mahjong(seat))
            return true;
        data.set_hu_idx(seat, place);
        return false;
    });
    for (const int16_t seat : seats())
        data.set_just_hu(seat, false);
    if (winners.empty())
        return offerAgain();

    if (data.get_hu_type(data.get_who_play()) != HU_NONE)
        data.set_who_play(m_judge->nextplaying(data.get_who_play()));
    data.addstate(TURN_HU);
    for (const int16_t seat : winners)
        SendPlayerMahHu(seat);
    if (winners.size() == 1)
        SendHu(winners.front());
    else
        SendHuEx(winners);
    StopSubStep(SUB_HU);
}

void CSMahLogic::StopSubStepHu()
{
    if (!getmd()->isxuezhan() || getmd()->counthu() == get_max_player() - 1)
        StopGameStep(STEP_PLAY_MAH);
    else
        StartSubStep(SUB_TAKE);
}

// --- Time ------------------------------------------------------------------------------------

int16_t CSMahLogic::GetStepTimeLen() const
{
    switch (getmd()->get_game_step_id()) {
    case STEP_START_GAME:
        return get_time_start_game();
    case STEP_SPECF_MAH:
        return get_time_specf();
    case STEP_THROW_CHIP1:
    case STEP_THROW_CHIP2:
    case STEP_THROW_CHIP3:
        return get_time_throw_chip();
    case STEP_TAKE_FIRST:
        return get_time_take_first();
    case STEP_OPEN_MAH:
        return get_time_open_mah();
    case STEP_FIRST_REPLACE:
        return get_time_first_replace();
    case STEP_PLAY_MAH:
        for (const int16_t seat : seats())
            if (HaveActionPower(seat, ACT_CANCEL))
                return get_time_wait_action();
        return get_time_play_mah();
    case STEP_WIN_LOST:
        return get_time_win_lost();
    case STEP_END_GAME:
        return get_time_end_game();
    default:
        return 10;
    }
}

bool CSMahLogic::OnTestTimeOut() const
{
    int32_t limit = GetStepTimeLen();
    if (getmd()->get_game_step_id() == STEP_PLAY_MAH) {
        bool onlyTrusted = true;
        for (const int16_t seat : seats()) {
            int32_t power = 0;
            getmd()->get_act_power(seat, power);
            onlyTrusted = onlyTrusted && (power <= 0 || getmd()->istrust(seat));
        }
        if (onlyTrusted)
            limit = get_time_trust();
    }
    return tableTime() - getmd()->get_game_step_time() > limit;
}

void CSMahLogic::OnTimer()
{
    if (OnTestTimeOut())
        DealTimeOut(false);
    else if (OnTestRobotTimeOut())
        DealTimeOut(true);
}

void CSMahLogic::DealTimeOut(bool onlyRobots)
{
    const int32_t step = getmd()->get_game_step_id();
    if (step == STEP_PLAY_MAH)
        DealTimeOutOfPlayMah(onlyRobots);
    else if (step != STEP_SPECF_MAH) // ends by its requests only
        StopGameStep(step);
}

// Answers for everybody who hasn't, until that moves the hand on. When it is only the robots' time
// that is over, people keep what their clock shows.
void CSMahLogic::DealTimeOutOfPlayMah(bool onlyRobots)
{
    const uint32_t here = m_moves;
    for (int16_t seat = 0; seat < get_max_player() && m_moves == here; ++seat)
        if (!HadRespConAction(seat) && (isRobot(seat) || !onlyRobots))
            answerFor(seat);
    const bool waitsForPeople = onlyRobots && std::ranges::any_of(seats(), [this](int16_t seat) {
                                    return !isRobot(seat) && owesAnswer(seat);
                                });
    if (m_moves != here || waitsForPeople)
        return;
    clearAnswers();
    for (int16_t seat = 0; seat < get_max_player() && m_moves == here; ++seat)
        passFor(seat);
}

void CSMahLogic::answerFor(int16_t seat)
{
    const uint32_t here = m_moves;
    TCOMB comb;
    if (TestAutoHu(seat))
        OnMsgHu({.seat = static_cast<uint8_t>(seat)});
    else if (TestAutoAction(seat, comb))
        OnMsgAction({.seat = static_cast<uint8_t>(seat), .comb = Comb_Comb(comb)});
    if (m_moves == here && !HadRespConAction(seat))
        passFor(seat);
}

// A player who had to discard and didn't is in trust from now on.
void CSMahLogic::passFor(int16_t seat)
{
    const uint32_t here = m_moves;
    MahCode mah = 0;
    if (TestAutoCancel(seat)) {
        OnMsgCancel({.seat = static_cast<uint8_t>(seat)});
    } else if (TestAutoPlay(seat, mah)) {
        if (!getmd()->istrust(seat)) {
            getmd()->settrust(seat, true);
            SendTrust(seat, true);
        }
        if (m_moves == here)
            OnMsgPlay({.seat = static_cast<uint8_t>(seat), .tile = mah});
    }
}
