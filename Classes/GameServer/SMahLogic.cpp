/*
 * Takes in users, their requests and timer ticks, and turns them into progress of the hand. An
 * answer to an offer is matched to its handler, checked against the sender's seat and given to the
 * claims; once these decide, the sub-step stops and the hand goes on. When time runs out, the same
 * handlers are called with answers picked by the robots' code, so these meet the same conditions
 * as a player's own. m_moves shows the timeout code whether an answer has already moved the hand
 * on.
 */
#include "SMahLogic.h"

#include "TableClock.h"

#include <algorithm>
#include <utility>

// What comes from outside: users, their requests, and the time.

namespace {

void printVersions(ITable* table)
{
    table->debugString("==逻辑库版本===================");
    table->debugString("BaseFuncVersion:%s", "2.00.708.00");
    table->debugString("MahRuleVersion:%s", "1.05.0409.0");
    table->debugString("MahProVersion:%s", "1.04.1124.00");
    table->debugString("SMahLogicVersion:%s", "1.05.0409.00");
    table->debugString("===============================");
}

// It may chow or pass, nothing else.
bool mayOnlyChow(const CMahData& data, int16_t seat)
{
    int32_t powers = 0;
    data.get_act_power(seat, powers);
    // An exact match, not a bit test: a pung or a win among the powers makes this false.
    return powers == (ACT_CANCEL | ACT_CHOW);
}

} // namespace

// Members are built in the order in which the class declares them, so m_judge has to stand ahead
// of m_specf, which is given *m_judge.
CSMahLogic::CSMahLogic(CBaseLogic* base)
    : m_base(base), m_judge(CSMahJudge::create_mah_judge(), &CSMahJudge::release_mah_judge),
      m_sender(*base, *getmd(), m_settings), m_specf(*base, *m_judge, m_sender)
{
    playBy(std::make_unique<CSMahClaims>(*getmd()),
           std::make_unique<CSMahRobots>(*base, *m_judge, m_settings),
           std::make_unique<CSMahSettlement>(*m_judge));
    static bool hasPrinted = false;
    // The flag is shared by all tables. It is raised only when there is a table to print to, so a
    // logic without one does not use up the single printing.
    if (base->GetTable() && !std::exchange(hasPrinted, true))
        printVersions(base->GetTable());
}

// A later call puts other rules in place and lets go of the former three objects, so nobody may
// keep a pointer to them.
void CSMahLogic::playBy(std::unique_ptr<CSMahClaims> claims, std::unique_ptr<CSMahRobots> robots,
                        std::unique_ptr<CSMahSettlement> settlement)
{
    m_claims = std::move(claims);
    m_robots = std::move(robots);
    m_settlement = std::move(settlement);
}

// --- Users who come and go ---------------------------------------------------------------------

void CSMahLogic::OnEnterGame(RefPtr<IUser> user, bool isLooker)
{
    if (getmd()->get_game_step_id() == STEP_NONE)
        return;
    if (isLooker)
        LookerEnter(user);
    else
        RelinkEnter(user);
}

void CSMahLogic::OnExitNormal(RefPtr<IUser>)
{
    m_judge->resetju();
    m_judge->resetpan();
}

void CSMahLogic::OnExitForc(RefPtr<IUser> user)
{
    OnExitNormal(user);
    StartGameStep(STEP_END_GAME);
}

void CSMahLogic::RelinkEnter(RefPtr<IUser> user)
{
    const int16_t seat = user->getSeat();
    const int32_t step = getmd()->get_game_step_id();
    sendState(user);
    if (step == STEP_SPECF_MAH && seat == m_specf.GetNowSpecfSeat()) {
        m_specf.SendOffer(seat);
    } else if (step == STEP_PLAY_MAH) {
        m_sender.SendClock(user);
        m_sender.SendTurnData(user);
        sendWaits(user);
        // His client no longer knows which tiles he may not discard, so they are sent again.
        getmd()->set_update_play_lmt(seat, getmd()->count_play_lmts(seat) != 0);
        m_sender.SendPower(seat);
    }
    // Coming back does not end trust; the player has to ask for that with msgTrust.
    if (getmd()->istrust(seat))
        m_sender.SendTrust(seat, true);
    OnRelinkEnter(user);
    m_sender.SendRelinkEnter(user);
}

void CSMahLogic::LookerEnter(RefPtr<IUser> user)
{
    const int32_t step = getmd()->get_game_step_id();
    sendState(user);
    if (step == STEP_PLAY_MAH) {
        m_sender.SendTurnData(user);
        m_sender.SendClock(user);
        sendWaits(user);
    }
    OnLookerEnter(user);
    m_sender.SendLookerEnter(user);
}

// The hand as it stands, in the order in which a client builds it up.
void CSMahLogic::sendState(RefPtr<IUser> user)
{
    const int32_t step = getmd()->get_game_step_id();
    if (step >= STEP_WIN_LOST)
        return;
    // Steps are compared by number, so their values must follow the course of the hand. The third
    // throw is excluded by name and handled like the other throws.
    const bool isDealt = step >= STEP_TAKE_FIRST && step != STEP_THROW_CHIP3;
    if (step == STEP_START_GAME)
        m_sender.SendStepStart(user);
    m_sender.SendStartGame(user);
    if (!isDealt)
        m_sender.SendWallMah(true, user);
    m_sender.SendPanData(user);
    if (step != STEP_START_GAME)
        m_sender.SendStepStart(user);
    // Before the deal the seats have no tiles to send, so the throw is the last thing to go out.
    if (!isDealt) {
        m_sender.SendThrowChip(step, user);
        return;
    }
    for (const int16_t seat : seats())
        m_sender.SendPlayerMah(seat, user);
    m_sender.SendWallMah(false, user);
    if (step >= STEP_OPEN_MAH) {
        m_sender.SendOpenWalls(user);
        m_sender.SendJokers(user);
    }
    if (step >= STEP_FIRST_REPLACE)
        for (const int16_t seat : seats()) {
            m_sender.SendFlower(seat, user);
            m_sender.SendOutMah(seat, user);
        }
}

void CSMahLogic::sendWaits(RefPtr<IUser> user)
{
    for (const int16_t seat : seats())
        m_sender.SendJustWaiting(seat, user);
    for (const int16_t seat : seats())
        m_sender.SendWaiting(seat, user);
}

// --- Trust -------------------------------------------------------------------------------------

void CSMahLogic::SetTrust(int16_t seat, bool trust)
{
    CMahData& data = *getmd();
    if (data.istrust(seat) == trust || !m_base->GetPlayerUser(seat))
        return;
    data.settrust(seat, trust);
    // Without trust the player has the full step time again in OnTestTimeOut(). With 3 for trust
    // and 15 for the step, his limit grows from 3 to 15, and he is told what is left of it.
    if (!trust && data.get_who_play() == seat &&
        m_settings.get_time_trust() < m_settings.GetStepTimeLen(data))
        m_sender.SendTimeLeft(seat);
    m_sender.SendTrust(seat, trust);
}

// --- Requests ----------------------------------------------------------------------------------

void CSMahLogic::OnMahLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length)
{
    // The request type follows from the handler's parameter, and a handler runs only when its
    // Request::ID equals id. A new message of this form needs just one more line below.
    const auto on = [&]<class Owner, class Request>(Owner& owner,
                                                    void (Owner::*handle)(const Request&)) {
        if (id != Request::ID)
            return;
        const Request request = readRecord<Request>(data, length);
        // A player may only act for his own seat.
        if constexpr (requires { request.seat; })
            if (!CheckPlayer(user, request.seat))
                return;
        (owner.*handle)(request);
    };
    on(*this, &CSMahLogic::OnMsgTrust);
    on(*this, &CSMahLogic::OnMsgEndWait);
    on(*this, &CSMahLogic::OnMsgReplace);
    on(*this, &CSMahLogic::OnMsgPlay);
    on(*this, &CSMahLogic::OnMsgCancel);
    on(*this, &CSMahLogic::OnMsgHu);
    on(*this, &CSMahLogic::OnMsgAction);
    on(*this, &CSMahLogic::OnMsgTWait);
    on(m_settings, &CSMahSettings::OnMsgRobotLevel);
    on(*this, &CSMahLogic::OnMsgSpecfEnd);
    on(m_specf, &CSMahSpecf::OnMsgSpecfReq);
    on(m_specf, &CSMahSpecf::OnMsgSpecfHand);
    on(m_specf, &CSMahSpecf::OnMsgSpecfDanFang);
    // This handler takes the seat as a separate argument, so it doesn't fit on(). Checking the
    // user against his own seat still keeps out watchers and invalid seats.
    if (id == msgSpecfWall::ID && CheckPlayer(user, user->getSeat()))
        m_specf.OnMsgSpecfWall(user->getSeat(), readRecord<msgSpecfWall>(data, length));
}

bool CSMahLogic::CheckPlayer(RefPtr<IUser> user, int16_t seat) const
{
    return m_judge->checkseat(seat) && user->getSeat() == seat && user->getState() != USER_WATCHER;
}

void CSMahLogic::OnMsgTrust(const msgTrust& request)
{
    SetTrust(request.seat, request.trust == 1);
}

// The step is over when every player has seen it. Robots have no screen, so nobody waits for them.
void CSMahLogic::OnMsgEndWait(const msgEndWait& request)
{
    // An answer may arrive after the step it was meant for, and must not count towards the present
    // one.
    if (request.step != getmd()->get_game_step_id() || getmd()->get_sub_step_id() != SUB_WAIT_RESP)
        return;
    SetEndWait(request.seat, true);
    const auto hasSeen = [this](int16_t seat) { return IsEndWait(seat) || m_base->isRobot(seat); };
    if (std::ranges::all_of(seats(), hasSeen))
        StopSubStep(SUB_WAIT_RESP);
}

void CSMahLogic::OnMsgSpecfEnd(const msgSpecfEnd& request)
{
    if (m_specf.OnMsgSpecfEnd(request))
        StopGameStep(STEP_SPECF_MAH);
}

// --- Answers to an offer

// Whether the table waits for this answer of the seat.
bool CSMahLogic::isAwaited(int16_t seat, int32_t power) const
{
    // Powers last until the claims are decided, but a seat's first answer removes its other
    // offers. The test of the offer is therefore what refuses a seat that has passed and then asks
    // for a pung.
    return getmd()->get_sub_step_id() == SUB_WAIT && getmd()->is_act_power(seat, power) &&
           m_claims->isOffered(power, seat);
}

// Goes on as soon as the answers decide what happens.
void CSMahLogic::takeAnswer(int32_t power, int16_t seat, const ConActionBody& body)
{
    if (m_claims->OnConAction(power, seat, body))
        StopSubStep(SUB_WAIT);
}

void CSMahLogic::OnMsgReplace(const msgReplace& request)
{
    if (isAwaited(request.seat, ACT_REPLACE) && !m_judge->replace1(request.seat, request.tile))
        takeAnswer(ACT_REPLACE, request.seat, request);
}

void CSMahLogic::OnMsgPlay(const msgPlay& request)
{
    if (isAwaited(request.seat, ACT_PLAY) && !m_judge->play1(request.seat, request.tile))
        takeAnswer(ACT_PLAY, request.seat, request);
}

void CSMahLogic::OnMsgCancel(const msgCancel& request)
{
    // cancel() is more than a test: the wild-tile judge bars the passed tile there. So isAwaited()
    // must come first, or a stale pass would set that bar.
    if (isAwaited(request.seat, ACT_CANCEL) && !m_judge->cancel(request.seat))
        takeAnswer(ACT_CANCEL, request.seat, request);
}

void CSMahLogic::OnMsgHu(const msgHu& request)
{
    if (!isAwaited(request.seat, ACT_HU))
        return;
    // Marked before the answer is taken, because takeAnswer() may move the hand on at once.
    getmd()->set_just_hu(request.seat, true);
    takeAnswer(ACT_HU, request.seat, request);
}

void CSMahLogic::OnMsgAction(const msgAction& request)
{
    using Test = JudgeCode (CSMahJudge::*)(int16_t, const TCOMB&) const;
    // Indexed by the meld's flag, so the order must follow the COMB_ values. A flag without an
    // entry has power 0, which isAwaited() refuses before the lookup is reached.
    static constexpr Test tests[] = {nullptr,
                                     &CSMahJudge::chow1,
                                     &CSMahJudge::pung1,
                                     &CSMahJudge::mkong1,
                                     &CSMahJudge::ckong1,
                                     &CSMahJudge::tkong1};
    const TCOMB comb = Comb_Comb(request.comb);
    const int32_t power = CSMahClaims::GetPowerIDByCombFlag(comb.flag);
    if (isAwaited(request.seat, power) && !(power == ACT_CHOW && usesJoker(comb)) &&
        !(m_judge.get()->*tests[comb.flag])(request.seat, comb))
        takeAnswer(power, request.seat, request);
}

// The seat's own tiles must not stand in for others in a chow.
bool CSMahLogic::usesJoker(const TCOMB& chow) const
{
    MahList own = chow.mahs;
    // The tile taken from another seat doesn't count. In a chow of 3, 4 and 5 that takes the 4, a
    // joker 4 is allowed, while a joker 5 from the hand is not.
    CMahBaseFunc::delmahs(own, chow.takemahs);
    return !getmd()->can_joker_chow() && std::any_of(own.begin(), own.end(), [this](MahCode mah) {
        return getmd()->isjoker(mah);
    });
}

void CSMahLogic::OnMsgTWait(const msgTWait& request)
{
    if (isAwaited(request.seat, ACT_TWAIT))
        takeAnswer(ACT_TWAIT, request.seat, request);
}

// --- Time --------------------------------------------------------------------------------------

void CSMahLogic::OnTimer()
{
    if (OnTestTimeOut())
        DealTimeOut(false);
    else if (OnTestRobotTimeOut())
        DealTimeOut(true);
}

// The step has run out of time.
bool CSMahLogic::OnTestTimeOut() const
{
    int32_t limit = m_settings.GetStepTimeLen(*getmd());
    if (getmd()->get_game_step_id() == STEP_PLAY_MAH) {
        // Once everybody who may act is a robot or in trust, the time for trust replaces that of
        // the step.
        const bool waitsForPeople = std::ranges::any_of(seats(), [this](int16_t seat) {
            int32_t power = 0;
            getmd()->get_act_power(seat, power);
            return power > 0 && !getmd()->istrust(seat) && !m_base->isRobot(seat);
        });
        if (!waitsForPeople)
            limit = m_settings.get_time_trust();
    }
    return tableTime() - getmd()->get_game_step_time() > limit;
}

// A robot has thought long enough.
bool CSMahLogic::OnTestRobotTimeOut() const
{
    return awaitedRobot() >= 0 &&
           tableTime() - getmd()->get_game_step_time() > m_robots->thinkingTime();
}

// The seat whose robot the table waits for, -1 when it waits for people.
int16_t CSMahLogic::awaitedRobot() const
{
    const CMahData& data = *getmd();
    const int32_t step = data.get_game_step_id();
    int16_t awaited = -1;
    switch (step) {
    case STEP_THROW_CHIP1: // people see the dice roll out, whoever has thrown them
    case STEP_THROW_CHIP2:
    case STEP_THROW_CHIP3:
    case STEP_TAKE_FIRST:
        // A single person at the table is enough to keep the full time; otherwise the banker's
        // seat stands for all the robots.
        if (std::ranges::all_of(seats(), [this](int16_t seat) { return m_base->isRobot(seat); }))
            awaited = data.getbanker();
        break;
    case STEP_PLAY_MAH:
        if (data.get_sub_step_id() != SUB_WAIT) {
            awaited = data.get_who_play();
            break;
        }
        for (const int16_t seat : seats()) {
            if (!m_claims->owesAnswer(seat))
                continue;
            // Suppose a robot may pung and a person may only chow: 3000 beats 2000, so the robot's
            // answer can decide without the person. If he might also win, his offer would weigh
            // more, and the robots hold back.
            if (m_base->isRobot(seat))
                awaited = seat;
            else if (!mayOnlyChow(data, seat)) // every claim of a robot comes before a chow
                return -1;
        }
        break;
    }
    // The seat in turn may belong to a person, and for him the answer is -1 as well.
    return awaited >= 0 && m_base->isRobot(awaited) ? awaited : -1;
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
// that is over, people keep what their clock shows. Should all answers together decide nothing,
// they are taken back, and everybody passes or discards.
void CSMahLogic::DealTimeOutOfPlayMah(bool onlyRobots)
{
    // When m_moves no longer equals this, the offer that the loops were answering is over. The
    // remaining seats must not be answered for then, as they would be acting on the next one.
    const uint32_t here = m_moves;
    for (int16_t seat = 0; seat < getmd()->get_max_player() && m_moves == here; ++seat)
        if (!m_claims->HadRespConAction(seat) && (m_base->isRobot(seat) || !onlyRobots))
            answerFor(seat);
    const bool waitsForPeople = onlyRobots && std::ranges::any_of(seats(), [this](int16_t seat) {
                                    return !m_base->isRobot(seat) && m_claims->owesAnswer(seat);
                                });
    if (m_moves != here || waitsForPeople)
        return;
    // An answer has removed the seat's other offers, so without this isAwaited() would refuse the
    // pass or discard that follows.
    clearAnswers();
    for (int16_t seat = 0; seat < getmd()->get_max_player() && m_moves == here; ++seat)
        passFor(seat);
}

void CSMahLogic::answerFor(int16_t seat)
{
    const uint32_t here = m_moves;
    // For a person who is merely late, a meld is claimed only if the settings say so; a win is
    // tried in any case.
    const bool claims =
        m_base->isRobot(seat) || getmd()->istrust(seat) || m_settings.claimsForLate();
    TCOMB comb;
    if (m_robots->TestAutoHu(seat))
        OnMsgHu({.seat = static_cast<uint8_t>(seat)});
    else if (claims && m_robots->TestAutoAction(seat, comb))
        OnMsgAction({.seat = static_cast<uint8_t>(seat), .comb = Comb_Comb(comb)});
    // A meld that the judge refuses leaves the seat unanswered, so it passes instead. Once the
    // hand has moved on, a pass would belong to the next offer.
    if (m_moves == here && !m_claims->HadRespConAction(seat))
        passFor(seat);
}

// A player who had to discard and didn't is in trust from now on.
void CSMahLogic::passFor(int16_t seat)
{
    const uint32_t here = m_moves;
    MahCode mah = 0;
    if (m_robots->TestAutoCancel(seat)) {
        OnMsgCancel({.seat = static_cast<uint8_t>(seat)});
    } else if (m_robots->TestAutoPlay(seat, mah)) {
        if (!getmd()->istrust(seat)) {
            // Set directly, since SetTrust() does nothing for a seat without a user.
            getmd()->settrust(seat, true);
            m_sender.SendTrust(seat, true);
        }
        // The tile was picked for the state at the start of this method, so it is played only
        // while that still holds.
        if (m_moves == here)
            OnMsgPlay({.seat = static_cast<uint8_t>(seat), .tile = mah});
    }
}
