#include "SMahLogic.h"

#include "TableClock.h"

#include <algorithm>
#include <utility>

// What comes from outside: the table's rules, its users, and their requests.

namespace {

constexpr uint8_t ARRANGE_HAND = 3; // the hand and the extra tile
constexpr uint8_t ARRANGE_WALL = 4;

void printVersions(ITable* table)
{
    table->debugString("==逻辑库版本===================");
    table->debugString("BaseFuncVersion:%s", "2.00.708.00");
    table->debugString("MahRuleVersion:%s", "1.05.0409.0");
    table->debugString("MahProVersion:%s", "1.04.1124.00");
    table->debugString("SMahLogicVersion:%s", "1.05.0409.00");
    table->debugString("===============================");
}

} // namespace

CSMahLogic::CSMahLogic(CBaseLogic* base)
    : m_base(base), m_judge(CSMahJudge::create_mah_judge(), &CSMahJudge::release_mah_judge)
{
    static bool hasPrinted = false;
    if (base->GetTable() && !std::exchange(hasPrinted, true))
        printVersions(base->GetTable());
}

void CSMahLogic::OnCreate(const std::string& rule)
{
    const auto read = [&]<class Value>(const char* key, int32_t fallback,
                                       void (CSLML::*set)(Value)) {
        (this->*set)(static_cast<Value>(m_base->GetLuaValue(rule, key, fallback)));
    };
    read("TimeSpecf", 60, &CSLML::set_time_specf);
    read("TimeStartGame", 5, &CSLML::set_time_start_game);
    read("TimeTrowChip", 5, &CSLML::set_time_throw_chip);
    read("TimeOpenMah", 3, &CSLML::set_time_open_mah);
    read("TimeTakeFirst", 15, &CSLML::set_time_take_first);
    read("TimeFirstReplace", 5, &CSLML::set_time_first_replace);
    read("TimePlayMah", 20, &CSLML::set_time_play_mah);
    read("TimeWaitAction", 10, &CSLML::set_time_wait_action);
    read("TimeJustWait", 20, &CSLML::set_time_just_wait);
    read("TimeWinLost", 5, &CSLML::set_time_win_lost);
    read("TimeEndGame", 5, &CSLML::set_time_end_game);
    read("TimeTrust", 3, &CSLML::set_time_trust);
    read("PlayerAutoOutAIPlayProp", 0, &CSLML::SetPlayerAutoOutAIPlayProp);
    read("PlayerAutoOutAutoChowProp", 0, &CSLML::SetPlayerAutoOutAutoChowProp);
    read("PlayerAutoOutAutoPungProp", 0, &CSLML::SetPlayerAutoOutAutoPungProp);
    read("PlayerAutoOutAutoKongProp", 0, &CSLML::SetPlayerAutoOutAutoKongProp);
    read("PlayerAutoOutAutoWaitProp", 0, &CSLML::SetPlayerAutoOutAutoWaitProp);
    read("PlayerAutoOutAutoMakeMahjongProp", 0, &CSLML::SetPlayerAutoOutAutoMakeMahjongProp);
    read("RobotAutoOutAIPlayProp", 1000, &CSLML::SetRobotAutoOutAIPlayProp);
    read("RobotAutoOutAutoChowProp", 1000, &CSLML::SetRobotAutoOutAutoChowProp);
    read("RobotAutoOutAutoPungProp", 1000, &CSLML::SetRobotAutoOutAutoPungProp);
    read("RobotAutoOutAutoKongProp", 1000, &CSLML::SetRobotAutoOutAutoKongProp);
    read("RobotAutoOutAutoWaitProp", 1000, &CSLML::SetRobotAutoOutAutoWaitProp);
    read("RobotAutoOutAutoMakeMahjongProp", 1000, &CSLML::SetRobotAutoOutAutoMakeMahjongProp);
    read("TimeRobot", 0, &CSLML::SetTimeRobot);
    read("MaxTimeRobot", 3, &CSLML::SetMaxTimeRobot);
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
    if (step == STEP_SPECF_MAH && seat == GetNowSpecfSeat()) {
        SendSpecfData(seat);
        SendSpecfPower(seat, ARRANGE_HAND);
    } else if (step == STEP_PLAY_MAH) {
        SendClock(user);
        SendTurnData(user);
        sendWaits(user);
        // His client no longer knows which tiles he may not discard, so they are sent again.
        getmd()->set_update_play_lmt(seat, getmd()->count_play_lmts(seat) != 0);
        SendPower(seat);
    }
    if (getmd()->istrust(seat))
        SendTrust(seat, true);
    OnRelinkEnter(user);
    SendRelinkEnter(user);
}

void CSMahLogic::LookerEnter(RefPtr<IUser> user)
{
    const int32_t step = getmd()->get_game_step_id();
    sendState(user);
    if (step == STEP_PLAY_MAH) {
        SendTurnData(user);
        SendClock(user);
        sendWaits(user);
    }
    OnLookerEnter(user);
    SendLookerEnter(user);
}

// The hand as it stands, in the order in which a client builds it up.
void CSMahLogic::sendState(RefPtr<IUser> user)
{
    const int32_t step = getmd()->get_game_step_id();
    if (step >= STEP_WIN_LOST)
        return;
    const bool isDealt = step >= STEP_TAKE_FIRST && step != STEP_THROW_CHIP3;
    if (step == STEP_START_GAME)
        SendStepStart(user);
    SendStartGame(user);
    if (!isDealt)
        SendWallMah(true, user);
    SendPanData(user);
    if (step != STEP_START_GAME)
        SendStepStart(user);
    if (!isDealt) {
        SendThrowChip(step, user);
        return;
    }
    for (const int16_t seat : seats())
        SendPlayerMah(seat, user);
    SendWallMah(false, user);
    if (step >= STEP_OPEN_MAH) {
        SendOpenWalls(user);
        SendJokers(user);
    }
    if (step >= STEP_FIRST_REPLACE)
        for (const int16_t seat : seats()) {
            SendFlower(seat, user);
            SendOutMah(seat, user);
        }
}

void CSMahLogic::sendWaits(RefPtr<IUser> user)
{
    for (const int16_t seat : seats())
        SendJustWaiting(seat, user);
    for (const int16_t seat : seats())
        SendWaiting(seat, user);
}

// --- Trust -------------------------------------------------------------------------------------

void CSMahLogic::SetTrust(int16_t seat, bool trust)
{
    CMahData& data = *getmd();
    const RefPtr<IUser> user = m_base->GetPlayerUser(seat);
    if (data.istrust(seat) == trust || !user)
        return;
    data.settrust(seat, trust);
    // The player gets what is left of the ordinary time for a turn.
    if (!trust && data.get_who_play() == seat && get_time_trust() < GetStepTimeLen()) {
        const int32_t left = GetStepTimeLen() - (tableTime() - data.get_game_step_time());
        m_base->SendStreamPacket_OnePlayer(
            user, msgClock{.seat = static_cast<uint8_t>(seat),
                           .seconds = static_cast<uint8_t>(std::max(left, 0))});
    }
    SendTrust(seat, trust);
}

// --- Requests ----------------------------------------------------------------------------------

void CSMahLogic::OnMahLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length)
{
    const auto on = [&]<class Request>(void (CSMahLogic::*handle)(const Request&)) {
        if (id != Request::ID)
            return;
        const Request request = readRecord<Request>(data, length);
        // A player may only act for his own seat.
        if constexpr (requires { request.seat; })
            if (!CheckPlayer(user, request.seat))
                return;
        (this->*handle)(request);
    };
    on(&CSMahLogic::OnMsgTrust);
    on(&CSMahLogic::OnMsgEndWait);
    on(&CSMahLogic::OnMsgSpecfReq);
    on(&CSMahLogic::OnMsgSpecfHand);
    on(&CSMahLogic::OnMsgSpecfDanFang);
    on(&CSMahLogic::OnMsgSpecfEnd);
    on(&CSMahLogic::OnMsgReplace);
    on(&CSMahLogic::OnMsgPlay);
    on(&CSMahLogic::OnMsgCancel);
    on(&CSMahLogic::OnMsgHu);
    on(&CSMahLogic::OnMsgAction);
    on(&CSMahLogic::OnMsgTWait);
    on(&CSMahLogic::OnMsgRobotLevel);
    if (id == msgSpecfWall::ID && CheckPlayer(user, user->getSeat()))
        OnMsgSpecfWall(user->getSeat(), readRecord<msgSpecfWall>(data, length));
}

bool CSMahLogic::CheckPlayer(RefPtr<IUser> user, int16_t seat) const
{
    return CheckSeat(seat) && user->getSeat() == seat && user->getState() != USER_WATCHER;
}

void CSMahLogic::OnMsgTrust(const msgTrust& request)
{
    SetTrust(request.seat, request.trust == 1);
}

// The step is over when every player has seen it. Robots have no screen, so nobody waits for them.
void CSMahLogic::OnMsgEndWait(const msgEndWait& request)
{
    if (request.step != getmd()->get_game_step_id() || getmd()->get_sub_step_id() != SUB_WAIT_RESP)
        return;
    SetEndWait(request.seat, true);
    for (const int16_t seat : seats())
        if (!IsEndWait(seat) && !isRobot(seat))
            return;
    StopSubStep(SUB_WAIT_RESP);
}

bool CSMahLogic::isRobot(int16_t seat) const
{
    const CLogicPlayer* const player = m_base->GetLogicPlayer(seat);
    return player && player->isRobot();
}

void CSMahLogic::OnMsgRobotLevel(const msgRobotLevel& request)
{
    constexpr int32_t MAX_LEVEL = 10;
    if (request.level > MAX_LEVEL)
        return;
    const int32_t rate = std::max(request.level - 1, 0) * 100;
    SetRobotAutoOutAIPlayProp(rate);
    SetRobotAutoOutAutoChowProp(rate);
    SetRobotAutoOutAutoPungProp(rate);
    SetRobotAutoOutAutoKongProp(rate);
    SetRobotAutoOutAutoWaitProp(rate);
    SetRobotAutoOutAutoMakeMahjongProp(rate);
}

// --- Answers to an offer

void CSMahLogic::OnMsgReplace(const msgReplace& request)
{
    if (HaveActionPower(request.seat, ACT_REPLACE) &&
        !m_judge->replace1(request.seat, request.tile))
        OnConAction(ACT_REPLACE, request.seat, request);
}

void CSMahLogic::OnMsgPlay(const msgPlay& request)
{
    if (HaveActionPower(request.seat, ACT_PLAY) && !m_judge->play1(request.seat, request.tile))
        OnConAction(ACT_PLAY, request.seat, request);
}

// After cancel() the judge lets the seat do nothing else. So it is only called for a seat that was
// asked and has not claimed anything.
void CSMahLogic::OnMsgCancel(const msgCancel& request)
{
    if (HaveActionPower(request.seat, ACT_CANCEL) && isOffered(ACT_CANCEL, request.seat) &&
        !m_judge->cancel(request.seat))
        OnConAction(ACT_CANCEL, request.seat, request);
}

void CSMahLogic::OnMsgHu(const msgHu& request)
{
    if (!HaveActionPower(request.seat, ACT_HU) || !isOffered(ACT_HU, request.seat))
        return;
    getmd()->set_just_hu(request.seat, true);
    OnConAction(ACT_HU, request.seat, request);
}

void CSMahLogic::OnMsgAction(const msgAction& request)
{
    using Test = JudgeCode (CSMahJudge::*)(int16_t, const TCOMB&) const;
    static constexpr Test tests[] = {nullptr,
                                     &CSMahJudge::chow1,
                                     &CSMahJudge::pung1,
                                     &CSMahJudge::mkong1,
                                     &CSMahJudge::ckong1,
                                     &CSMahJudge::tkong1};
    const TCOMB comb = Comb_Comb(request.comb);
    const int32_t power = GetPowerIDByCombFlag(comb.flag);
    if (HaveActionPower(request.seat, power) && !(power == ACT_CHOW && usesJoker(comb)) &&
        !(m_judge.get()->*tests[comb.flag])(request.seat, comb))
        OnConAction(power, request.seat, request);
}

// The seat's own tiles must not stand in for others in a chow.
bool CSMahLogic::usesJoker(const TCOMB& chow) const
{
    MahList own = chow.mahs;
    delmahs(own, chow.takemahs);
    return !getmd()->can_joker_chow() && std::any_of(own.begin(), own.end(), [this](MahCode mah) {
        return getmd()->isjoker(mah);
    });
}

void CSMahLogic::OnMsgTWait(const msgTWait& request)
{
    if (HaveActionPower(request.seat, ACT_TWAIT))
        OnConAction(ACT_TWAIT, request.seat, request);
}

// --- Arranged tiles: the seats choose their hands from the wall, one after another -------------

CSMahLogic::Next CSMahLogic::arrangeTiles()
{
    MahList wall;
    getmd()->getwalls(wall);
    getmd()->set_to_specfs(wall);
    offerSpecf(0);
    return Next::wait();
}

void CSMahLogic::offerSpecf(int16_t seat)
{
    SetNowSpecfSeat(seat);
    if (isRobot(seat)) {
        OnMsgSpecfEnd({.seat = static_cast<uint8_t>(seat)});
        return;
    }
    SendSpecfData(seat);
    SendSpecfPower(seat, ARRANGE_HAND);
}

void CSMahLogic::OnMsgSpecfEnd(const msgSpecfEnd& request)
{
    if (!getmd()->canspecf())
        return;
    SendSpecfEnd(request.seat);
    if (getmd()->get_game_step_id() != STEP_SPECF_MAH || request.seat != GetNowSpecfSeat())
        return;
    if (const int16_t next = m_judge->nextseat(request.seat))
        offerSpecf(next);
    else
        StopGameStep(STEP_SPECF_MAH);
}

void CSMahLogic::OnMsgSpecfHand(const msgSpecfHand& request)
{
    MahList pool;
    const MahList tiles = request.tiles.get();
    getmd()->get_to_specfs(pool);
    if (!getmd()->canspecf() || getmd()->get_game_step_id() != STEP_SPECF_MAH ||
        !delmahs(pool, tiles))
        return;
    getmd()->set_to_specfs(pool);
    getmd()->setspecfs(request.seat, tiles);
}

void CSMahLogic::OnMsgSpecfDanFang(const msgSpecfDanFang& request)
{
    MahList pool;
    getmd()->get_to_specfs(pool);
    if (!getmd()->canspecf() || getmd()->get_game_step_id() != STEP_SPECF_MAH ||
        !delmah(pool, request.tile))
        return;
    getmd()->set_to_specfs(pool);
    getmd()->set_specf_danfang(request.seat, MahList{request.tile});
}

// During play the rest of the wall may be arranged.
void CSMahLogic::OnMsgSpecfReq(const msgSpecfReq& request)
{
    if (!getmd()->canspecf() || getmd()->get_game_step_id() != STEP_PLAY_MAH)
        return;
    MahList wall;
    getmd()->getwalls(wall);
    getmd()->set_to_specfs(wall);
    SendSpecfData(request.seat);
    SendSpecfPower(request.seat, ARRANGE_WALL);
}

void CSMahLogic::OnMsgSpecfWall(int16_t seat, const msgSpecfWall& request)
{
    if (!getmd()->canspecf())
        return;
    if (getmd()->get_game_step_id() == STEP_PLAY_MAH)
        getmd()->specify(request.tiles.get());
    SendSpecfEnd(seat);
}

// --- Melds on their way ------------------------------------------------------------------------

int32_t CSMahLogic::GetPowerIDByCombFlag(uint8_t flag)
{
    switch (flag) {
    case COMB_CHOW:
        return ACT_CHOW;
    case COMB_PUNG:
        return ACT_PUNG;
    case COMB_MKONG:
        return ACT_MKONG;
    case COMB_CKONG:
        return ACT_CKONG;
    case COMB_TKONG:
        return ACT_TKONG;
    default:
        return 0;
    }
}

TCOMB CSMahLogic::Comb_Comb(const msgComb& record)
{
    return {.mahs = record.tiles.get(),
            .patmahs = record.tiles.get(),
            .takemahs = record.claimedTiles.get(),
            .seat = record.fromSeat,
            .flag = record.combFlag};
}

msgComb CSMahLogic::Comb_Comb(const TCOMB& comb)
{
    msgComb record{.combFlag = comb.flag, .fromSeat = static_cast<uint8_t>(comb.seat)};
    record.tiles.set(comb.mahs);
    record.claimedTiles.set(comb.takemahs);
    return record;
}

// --- The module's switch -----------------------------------------------------------------------

bool CSMahLogicSwitch::CreateMahLogic()
{
    if (!m_logic) {
        m_logic = CSMahLogic::CreateMahLogic(GetLpBaseLogic());
        m_logic->set_max_player(GetMaxPlayerCount());
    }
    return true;
}

void CSMahLogicSwitch::onCreate(const std::string& rule)
{
    if (m_logic)
        m_logic->OnCreate(rule);
}

void CSMahLogicSwitch::OnTimer()
{
    if (m_logic)
        m_logic->OnTimer();
}

void CSMahLogicSwitch::OnGameLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length)
{
    if (m_logic && user)
        m_logic->OnMahLogicMsg(user, id, data, length);
}

void CSMahLogicSwitch::OnEnterGame(RefPtr<IUser> user, bool isLooker)
{
    if (m_logic && user)
        m_logic->OnEnterGame(user, isLooker);
}

void CSMahLogicSwitch::OnStartGame()
{
    if (m_logic)
        m_logic->OnStartGame();
}

void CSMahLogicSwitch::OnExitNormal(RefPtr<IUser> user)
{
    if (m_logic && user)
        m_logic->OnExitNormal(user);
}

void CSMahLogicSwitch::OnExitForc(RefPtr<IUser> user)
{
    if (m_logic && user)
        m_logic->OnExitForc(user);
}

CMahDataEx* CSMahLogicSwitch::getmdx() const
{
    return m_logic ? static_cast<CMahDataEx*>(m_logic->getmd()) : nullptr;
}

CMahRuleEx* CSMahLogicSwitch::getmrx() const
{
    return m_logic ? static_cast<CMahRuleEx*>(m_logic->getmr()) : nullptr;
}

CMahFanEx* CSMahLogicSwitch::getmfx() const
{
    return m_logic ? static_cast<CMahFanEx*>(m_logic->getmf()) : nullptr;
}
