#include "SMahLogic.h"

#include "TableClock.h"

#include <algorithm>
#include <cstdlib>
#include <random>

// How a hand gets from the shuffle to the settlement. Each step and sub-step does its work and says
// what follows; goOn() carries that out until the table has to wait for somebody.

using Next = CSMahLogic::Next;

// --- From one to the next ----------------------------------------------------------------------

void CSMahLogic::goOn(Next next)
{
    while (next.kind != Next::WAIT) {
        const uint32_t before = m_moves;
        const bool isStep = next.kind == Next::STEP;
        if (isStep ? OnWillStartGameStep(next.id) : OnWillStartSubStep(next.id))
            return;
        next = isStep ? startStep(next.id) : startSubStep(next.id);
        // An answer that came while the step was announced has moved the hand on already.
        if (m_moves != before + 1)
            return;
        if (next.kind == Next::DONE)
            next = followingUp();
    }
}

// What follows the sub-step or step at which the hand is now.
Next CSMahLogic::followingUp()
{
    const int32_t subStep = getmd()->get_sub_step_id();
    if (subStep != SUB_NONE) {
        if (OnWillStopSubStep(subStep))
            return Next::wait();
        const Next next = afterSubStep(subStep);
        if (next.kind != Next::DONE)
            return next;
    }
    const int32_t step = getmd()->get_game_step_id();
    return OnWillStopGameStep(step) ? Next::wait() : afterStep(step);
}

void CSMahLogic::StopGameStep(int32_t step)
{
    if (getmd()->get_game_step_id() == step && !OnWillStopGameStep(step))
        goOn(afterStep(step));
}

void CSMahLogic::StopSubStep(int32_t subStep)
{
    if (getmd()->get_sub_step_id() == subStep)
        goOn(followingUp());
}

// --- Steps -----------------------------------------------------------------------------------

Next CSMahLogic::startStep(int32_t step)
{
    getmd()->set_game_step_id(step);
    getmd()->set_sub_step_id(SUB_NONE);
    getmd()->set_game_step_time(tableTime());
    const uint32_t here = ++m_moves;
    m_sender.SendStepStart();
    return m_moves == here ? runStep(step) : Next::wait();
}

Next CSMahLogic::runStep(int32_t step)
{
    switch (step) {
    case STEP_START_GAME:
        // Otherwise whoever knows the second in which the table was made knows who deals.
        if (!isTableRepeatable())
            srand48(std::random_device()());
        m_judge->startgame();
        if (!isTableRepeatable())
            mixSecretly();
        m_sender.SendStartGame();
        m_sender.SendWallMah(true);
        m_sender.SendPanData();
        return Next::done();
    case STEP_SPECF_MAH:
        return m_specf.Start() ? Next::done() : Next::wait();
    case STEP_THROW_CHIP1:
    case STEP_THROW_CHIP2:
    case STEP_THROW_CHIP3:
        m_judge->chip(step);
        // A client may answer inside the send, so the table has to be waiting by then.
        StartSubStep(SUB_WAIT_RESP);
        m_sender.SendThrowChip(step);
        return Next::wait();
    case STEP_TAKE_FIRST:
        return dealHands();
    case STEP_OPEN_MAH:
        m_judge->initopens();
        m_judge->initjokers();
        m_judge->init_joker_groups();
        m_judge->make_act_power();
        m_sender.SendOpenWalls();
        m_sender.SendJokers();
        return Next::done();
    case STEP_FIRST_REPLACE:
        return replaceFirstFlowers();
    case STEP_PLAY_MAH: {
        const uint32_t here = m_moves;
        for (int16_t seat = 0; seat < getmd()->get_max_player() && m_moves == here; ++seat)
            m_sender.SendSpecfPower(seat, SPECF_REQUEST);
        return Next::subStep(SUB_WAIT);
    }
    case STEP_WIN_LOST:
        return settle();
    case STEP_END_GAME:
        m_judge->endgame();
        m_sender.SendEndGame();
    }
    return Next::wait();
}

Next CSMahLogic::afterStep(int32_t step) const
{
    const auto play = [this] {
        return Next::step(replacesFirst() ? STEP_FIRST_REPLACE : STEP_PLAY_MAH);
    };
    switch (step) {
    case STEP_START_GAME:
        return Next::step(getmd()->canspecf() ? STEP_SPECF_MAH : STEP_THROW_CHIP1);
    case STEP_SPECF_MAH:
        return Next::step(STEP_THROW_CHIP1);
    case STEP_THROW_CHIP1:
        return Next::step(STEP_THROW_CHIP2);
    case STEP_THROW_CHIP2:
        return Next::step(STEP_TAKE_FIRST);
    case STEP_TAKE_FIRST:
        return getmd()->get_have_joker() ? Next::step(STEP_THROW_CHIP3) : play();
    case STEP_THROW_CHIP3:
        return Next::step(STEP_OPEN_MAH);
    case STEP_OPEN_MAH:
        return play();
    case STEP_FIRST_REPLACE:
        return Next::step(STEP_PLAY_MAH);
    case STEP_PLAY_MAH:
        return Next::step(STEP_WIN_LOST);
    case STEP_WIN_LOST:
        return Next::step(STEP_END_GAME);
    default:
        return Next::wait();
    }
}

bool CSMahLogic::replacesFirst() const
{
    return m_judge->getmr()->get_hua_num() != 0 && getmd()->get_auto_replace();
}

// The judge's random numbers follow from one short seed. A player could find it by his own tiles,
// and with it everybody's.
void CSMahLogic::mixSecretly()
{
    MahList wall;
    getmd()->getwalls(wall);
    std::random_device random;
    std::shuffle(wall.begin(), wall.end(), random);
    getmd()->setwalls(wall);
}

Next CSMahLogic::dealHands()
{
    m_judge->initfirst();
    m_judge->takefirst();
    const uint32_t here = m_moves;
    for (const int16_t seat : seats())
        m_sender.SendPlayerMah(seat);
    m_sender.SendWallMah(false);
    if (m_moves == here) {
        StartSubStep(SUB_WAIT_RESP);
        m_sender.SendTakeFirst();
    }
    return Next::wait();
}

// From the banker on, every seat sets its flowers aside and draws new tiles from the back of the
// wall.
Next CSMahLogic::replaceFirstFlowers()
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
            m_sender.SendReplace(seat, flower);
            m_sender.SendTake(seat, mah);
            if (m_moves != here)
                return Next::wait();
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
    return Next::done();
}

Next CSMahLogic::settle()
{
    const uint32_t here = m_moves;
    for (int16_t seat = 0; seat < getmd()->get_max_player() && m_moves == here; ++seat)
        showHand(seat);
    if (m_moves == here)
        m_base->OnWinLostResult();
    return Next::done();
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
    m_sender.SendPlayerMahHu(seat);
}

// --- Sub-steps -------------------------------------------------------------------------------

Next CSMahLogic::startSubStep(int32_t subStep)
{
    getmd()->set_sub_step_id(subStep);
    getmd()->set_game_step_time(tableTime());
    ++m_moves;
    return runSubStep(subStep);
}

Next CSMahLogic::runSubStep(int32_t subStep)
{
    switch (subStep) {
    case SUB_WAIT_RESP:
        for (const int16_t seat : seats())
            SetEndWait(seat, false);
        return Next::wait();
    case SUB_WAIT:
        return offer();
    case SUB_TAKE:
        return draw();
    case SUB_PLAY:
        return play();
    case SUB_CHOW:
        return claim(ACT_CHOW, &CSMahJudge::chow);
    case SUB_PUNG:
        return claim(ACT_PUNG, &CSMahJudge::pung);
    case SUB_TKONG:
        return claim(ACT_TKONG, &CSMahJudge::tkong);
    case SUB_MKONG:
        return claim(ACT_MKONG, &CSMahJudge::mkong);
    case SUB_CKONG:
        return claim(ACT_CKONG, &CSMahJudge::ckong);
    case SUB_CANCEL:
        m_judge->make_act_power();
        return Next::done();
    case SUB_REPLACE:
        return replace();
    case SUB_TWAIT:
        return declareWait();
    case SUB_CWAIT:
    case SUB_PWAIT:
        return Next::done();
    case SUB_HU:
        return win();
    case SUB_DRAWN:
        m_judge->drawn();
        return Next::done();
    case SUB_HU_WAIT:
        m_judge->hu_all_wait();
        return Next::done();
    default:
        return Next::wait();
    }
}

// DONE: the step is over, too.
Next CSMahLogic::afterSubStep(int32_t subStep) const
{
    switch (subStep) {
    case SUB_WAIT_RESP:
    case SUB_HU_WAIT:
        return Next::done();
    case SUB_WAIT:
        return afterOffer();
    case SUB_REPLACE:
        return Next::subStep(SUB_TAKE);
    case SUB_HU: {
        const bool isLast =
            !getmd()->isxuezhan() || getmd()->counthu() == getmd()->get_max_player() - 1;
        return isLast ? Next::done() : Next::subStep(SUB_TAKE);
    }
    case SUB_DRAWN:
        return getmd()->is_hu_wait() ? Next::subStep(SUB_HU_WAIT) : Next::done();
    default:
        return Next::subStep(SUB_WAIT);
    }
}

// A player may answer inside SendPower, so all offers are recorded before the first one is sent.
Next CSMahLogic::offer()
{
    if (replaceFlower())
        return Next::done();
    m_claims->ResetWaitConAction();
    const bool isOffering = m_claims->InitConActions();
    const uint32_t here = m_moves;
    m_sender.SendClock();
    for (int16_t seat = 0; seat < getmd()->get_max_player() && m_moves == here; ++seat)
        m_sender.SendPower(seat);
    return isOffering ? Next::wait() : Next::done();
}

// Where flowers are replaced without asking, the first seat that holds one does it now.
bool CSMahLogic::replaceFlower()
{
    if (!replacesFirst())
        return false;
    for (const int16_t seat : seats()) {
        MahList flowers;
        if (!getmd()->is_act_power(seat, ACT_REPLACE) || !m_judge->gethuas(seat, flowers) ||
            flowers.empty() || m_judge->replace1(seat, flowers.front()))
            continue;
        m_claims->SetWaitConAction(
            {.power = ACT_REPLACE,
             .seat = seat,
             .body = msgReplace{.seat = static_cast<uint8_t>(seat), .tile = flowers.front()}});
        return true;
    }
    return false;
}

// A claim, a win or a pass has its own sub-step. Otherwise the last turn says what comes next: who
// has drawn or claimed a tile now discards one, and after a discard the next seat draws.
Next CSMahLogic::afterOffer() const
{
    static constexpr std::pair<int32_t, SubStep> CLAIMS[] = {
        {ACT_CANCEL, SUB_CANCEL}, {ACT_CHOW, SUB_CHOW},      {ACT_PUNG, SUB_PUNG},
        {ACT_HU, SUB_HU},         {ACT_MKONG, SUB_MKONG},    {ACT_CKONG, SUB_CKONG},
        {ACT_TKONG, SUB_TKONG},   {ACT_TWAIT, SUB_TWAIT},    {ACT_CWAIT, SUB_CWAIT},
        {ACT_PWAIT, SUB_PWAIT},   {ACT_REPLACE, SUB_REPLACE}};
    for (const auto& [power, subStep] : CLAIMS)
        if (power == m_claims->GetWaitConActionPowerID())
            return Next::subStep(subStep);
    switch (getmd()->getstate(0)) {
    case TURN_TAKE:
    case TURN_CHOW:
    case TURN_PUNG:
        return Next::subStep(SUB_PLAY);
    case TURN_REPLACE:
    case TURN_PLAY:
    case TURN_MKONG:
    case TURN_CKONG:
    case TURN_TKONG:
        return Next::subStep(SUB_TAKE);
    default:
        return Next::wait();
    }
}

// After a flower or a kong the tile comes from the back of the wall.
Next CSMahLogic::draw()
{
    if (m_judge->isdrawn())
        return Next::subStep(SUB_DRAWN);
    const uint8_t state = getmd()->getstate(0);
    MahCode mah = 0;
    if (state == TURN_PLAY || state == TURN_HU)
        mah = getmd()->takeasc();
    else if (state == TURN_REPLACE || state == TURN_MKONG || state == TURN_CKONG ||
             state == TURN_TKONG)
        mah = getmd()->takedesc();
    else
        return Next::wait();
    const int16_t seat = getmd()->get_who_play();
    if (m_judge->take(seat, mah))
        return Next::wait();
    m_sender.SendTake(seat, mah);
    return Next::done();
}

// --- What the players have chosen. If the judge refuses it, it was offered by mistake.

Next CSMahLogic::play()
{
    const auto request = m_claims->GetWaitConAction<msgPlay>(ACT_PLAY);
    if (!request)
        return Next::wait();
    if (m_judge->play(request->seat, request->tile))
        return offerAgain();
    m_sender.SendPlay(request->seat, request->tile);
    return Next::done();
}

Next CSMahLogic::claim(int32_t power, JudgeCode (CSMahJudge::*take)(int16_t, const TCOMB&))
{
    const auto request = m_claims->GetWaitConAction<msgAction>(power);
    if (!request)
        return Next::wait();
    TCOMB comb = Comb_Comb(request->comb);
    if (comb.flag == COMB_CKONG)
        comb.seat = request->seat; // the others' clients would drop a kong from no seat
    if ((m_judge.get()->*take)(request->seat, comb))
        return offerAgain();
    m_sender.SendAction(request->seat, comb);
    return Next::done();
}

Next CSMahLogic::replace()
{
    const auto request = m_claims->GetWaitConAction<msgReplace>(ACT_REPLACE);
    if (!request)
        return Next::wait();
    if (m_judge->replace(request->seat, request->tile))
        return offerAgain();
    m_sender.SendReplace(request->seat, request->tile);
    return Next::done();
}

Next CSMahLogic::declareWait()
{
    const auto request = m_claims->GetWaitConAction<msgTWait>(ACT_TWAIT);
    if (!request)
        return Next::wait();
    if (m_judge->twait(request->seat))
        return offerAgain();
    m_sender.SendTWait(request->seat);
    return Next::done();
}

// Everybody chooses again, or the hand would stand still.
Next CSMahLogic::offerAgain()
{
    clearAnswers();
    return Next::subStep(SUB_WAIT);
}

void CSMahLogic::clearAnswers()
{
    getmd()->clear_all_cancel();
    for (const int16_t seat : seats())
        getmd()->set_just_hu(seat, false);
    m_judge->make_act_power();
    m_claims->InitConActions();
}

// --- Winning ---------------------------------------------------------------------------------

// Those who win on the same tile, from the seat to play on.
std::vector<int16_t> CSMahLogic::winners() const
{
    const CMahData& data = *getmd();
    if (!data.isduoxiang())
        return {m_claims->GetWaitConActionSeat()};
    std::vector<int16_t> found;
    int16_t seat = data.get_who_play();
    for (int16_t i = 0; i < data.get_max_player(); ++i, seat = m_judge->nextseat(seat))
        if (data.is_just_hu(seat))
            found.push_back(seat);
    return found;
}

// From here a win goes this way: the judge's mahjong() splits the hand, counts its fans and keeps
// them in the data, for a robbed kong those of the robbed seat. At the end of the hand the
// settlement pays by them (CGameLogic::OnWinLostResult), and SendFanCnt tells them to the clients.
// There OnMsgFanCnt puts them into the client's own data, from which CCMahFanPages writes the lines
// of the end panel.
Next CSMahLogic::win()
{
    CMahData& data = *getmd();
    std::vector<int16_t> won;
    for (const int16_t seat : winners()) {
        const auto place = static_cast<uint8_t>(data.counthu() + 1);
        if (m_judge->mahjong(seat))
            continue;
        data.set_hu_idx(seat, place);
        won.push_back(seat);
    }
    for (const int16_t seat : seats())
        data.set_just_hu(seat, false);
    if (won.empty())
        return offerAgain();

    if (data.get_hu_type(data.get_who_play()) != HU_NONE)
        data.set_who_play(m_judge->nextplaying(data.get_who_play()));
    data.addstate(TURN_HU);
    for (const int16_t seat : won)
        m_sender.SendPlayerMahHu(seat);
    if (won.size() == 1)
        m_sender.SendHu(won.front());
    else
        m_sender.SendHuEx(won);
    return Next::done();
}
