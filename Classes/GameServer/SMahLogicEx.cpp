#include "SMahLogicEx.h"

#include "FanTable.h"

#include <algorithm>
#include <numeric>

namespace {

bool hasFan(const std::vector<TFANCNT>& fans, int32_t id)
{
    return std::any_of(fans.begin(), fans.end(), [id](const TFANCNT& fan) { return fan.id == id; });
}

} // namespace

std::unique_ptr<CSMahLogic> CSMahLogic::CreateMahLogic(CBaseLogic* base)
{
    return std::make_unique<CSMahLogicEx>(base);
}

// --- Messages ----------------------------------------------------------------------------------

void CSMahLogicEx::OnEnterGame(RefPtr<IUser> user, bool isLooker)
{
    SendGameRule(user);
    CSMahLogic::OnEnterGame(user, isLooker);
}

void CSMahLogicEx::SendGameRule(RefPtr<IUser> user)
{
    const CMahDataEx& data = *getmdx();
    SendTo(user, msgGameRule{.hongZhongGang = static_cast<uint8_t>(data.hong_zhong_gang),
                             .faCaiGang = static_cast<uint8_t>(data.fa_cai_gang),
                             .baiBanGang = static_cast<uint8_t>(data.bai_ban_gang),
                             .qiPi = static_cast<uint8_t>(data.qi_pi),
                             .kouKouFan = static_cast<uint8_t>(data.kou_kou_fan),
                             .fengDing = data.feng_ding,
                             .jinDing = data.jin_ding,
                             .guangMingDing = data.guang_ming_ding,
                             .zuanShiDing = data.zuan_shi_ding,
                             .minFan = data.get_min_fan(),
                             .playMode = data.play_mode});
}

void CSMahLogicEx::SendLaiZiPi(RefPtr<IUser> user)
{
    synLaiZiPiData record;
    record.tiles.set(getmdx()->lzps);
    SendTo(user, record);
}

void CSMahLogicEx::OnRelinkEnter(RefPtr<IUser> user)
{
    const int32_t step = getmd()->get_game_step_id();
    if (step >= STEP_OPEN_MAH && step < STEP_WIN_LOST)
        SendLaiZiPi(user);
}

// --- Steps -------------------------------------------------------------------------------------

CSMahLogic::Next CSMahLogicEx::runStep(int32_t step)
{
    const Next next = CSMahLogic::runStep(step);
    if (step == STEP_OPEN_MAH)
        SendLaiZiPi();
    return next;
}

// The jokers are found without a third throw of the dice.
CSMahLogic::Next CSMahLogicEx::afterStep(int32_t step) const
{
    return step == STEP_TAKE_FIRST ? Next::step(STEP_OPEN_MAH) : CSMahLogic::afterStep(step);
}

CSMahLogic::Next CSMahLogicEx::runSubStep(int32_t subStep)
{
    if (subStep == SUB_HAI_DI_LAO)
        return dealLastTiles();
    if (subStep == SUB_TAKE && getmd()->countwalls() <= getmd()->get_drawn_cnt() + get_max_player())
        return Next::subStep(SUB_HAI_DI_LAO);
    if (subStep == SUB_PLAY && setAside())
        return Next::done();
    return CSMahLogic::runSubStep(subStep);
}

// Whoever discards a flower or a joker lays it aside, and draws another tile.
bool CSMahLogicEx::setAside()
{
    const auto request = GetWaitConAction<msgPlay>(ACT_PLAY);
    if (!request || !(getmr()->ishua(request->tile) || getmd()->isjoker(request->tile)) ||
        getmj()->replace2(request->seat, request->tile))
        return false;
    getmj()->replace3(request->seat, request->tile);
    getmd()->set_sub_step_id(SUB_REPLACE);
    SendReplace(request->seat, request->tile);
    return true;
}

// Every seat gets one of the last tiles. From the seat to play on, the first whose hand it
// completes wins, unless that seat has no meld: then nobody does.
CSMahLogic::Next CSMahLogicEx::dealLastTiles()
{
    CMahData& data = *getmd();
    for (const int16_t seat : seats())
        data.setdanfang(seat, data.takeasc());
    data.addstate(TURN_TAKE);

    int16_t seat = data.get_who_play();
    for (int16_t i = 0; i < get_max_player(); ++i, seat = getmj()->nextseat(seat)) {
        std::vector<TSEPHAND> hands;
        if (!getmf()->sep_hu_stands(seat, hands))
            continue;
        if (data.countcombs(seat) != 0)
            winHaiDiLao(seat);
        break;
    }
    return Next::step(STEP_WIN_LOST);
}

void CSMahLogicEx::winHaiDiLao(int16_t seat)
{
    CMahData& data = *getmd();
    MahList drawn;
    data.getdanfang(seat, drawn);
    data.set_just_took(drawn.front());
    data.set_just_seat(seat);
    for (const int16_t other : seats())
        data.set_just_hu(other, other == seat);
    const auto place = static_cast<uint8_t>(data.counthu() + 1);
    getmj()->mahjong(seat);
    data.set_hu_idx(seat, place);
    SendHu(seat);
    SendPlayerMahHu(seat);
}

// --- Settlement --------------------------------------------------------------------------------

void CSMahLogicEx::resultfan(int32_t, int32_t, int32_t, int32_t, int32_t, int32_t,
                             const std::string& label)
{
    const int16_t winner = getmjx()->getHuPlayerSeat();
    Scores scores(get_max_player(), 0);
    getmdx()->findChengbao(winner);
    switch (getmd()->get_hu_type(winner)) {
    case HU_SELF_DRAWN:
    case HU_ON_DISCARD:
    case HU_ON_FLOWER:
        calculateWinLostScore(winner, scores);
        break;
    case HU_ROBBED_KONG: {
        // The robbed seat pays what it would have won itself.
        const int16_t robbed = getmd()->getdiscard(winner);
        calculateWinLostScore(robbed, scores);
        const int32_t won = scores[robbed];
        std::fill(scores.begin(), scores.end(), 0);
        scores[winner] = won;
        scores[robbed] = -won;
    }
    }
    resultex(scores, label);
}

const std::vector<TFANCNT>& CSMahLogicEx::fansOf(int16_t winner) const
{
    return getmd()->player(winner)->hu_fancnts;
}

void CSMahLogicEx::calculateWinLostScore(int16_t winner, Scores& scores)
{
    // What the winner gets from all the others has to fit, also when it is paid out by the table's
    // base score.
    const int32_t most = INT32_MAX / get_max_player() / std::max(getmd()->get_base_score(), 1);
    const int64_t winnerMult = calculateBeiShuNum(winner, winner);
    Scores payments(get_max_player(), 0);
    for (const int16_t seat : seats())
        if (seat != winner)
            payments[seat] = static_cast<int32_t>(
                std::min<int64_t>(calculateBaseScoreByFan(winner, seat) * winnerMult *
                                      calculateBeiShuNum(seat, winner),
                                  most));
    limitPayments(winner, payments);

    for (const int16_t seat : seats())
        scores[seat] = -payments[seat];
    scores[winner] = std::accumulate(payments.begin(), payments.end(), 0);
    reschengbao(winner, scores);
}

int32_t CSMahLogicEx::calculateBaseScoreByFan(int16_t winner, int16_t payer) const
{
    const CMahDataEx& data = *getmdx();
    const uint8_t type = data.get_hu_type(winner);
    const bool gaveTheTile =
        type == HU_SELF_DRAWN || (type == HU_ON_DISCARD && data.getdiscard(winner) == payer);
    int32_t sum = 0;
    for (const TFANCNT& fan : fansOf(winner)) {
        const FanPoints& points = fanRow(fan.id).points;
        if (hasPlayMode())
            sum += points.each[data.play_mode - 1] + gaveTheTile * points.extra[data.play_mode - 1];
        else
            sum += points.each[0] > 0;
    }
    return sum;
}

// How the score of a seat, the winner or one who pays, is multiplied.
int32_t CSMahLogicEx::calculateBeiShuNum(int16_t seat, int16_t winner) const
{
    const CMahDataEx& data = *getmdx();
    const uint8_t type = data.get_hu_type(winner);
    int32_t mult = getmjx()->countKongMult(seat, false);
    if (hasPlayMode())
        mult <<= getmjx()->countSeatFan(_IsSDFanTypeKaiKou::ID, seat);
    if (seat == winner && type != HU_NONE && hasFan(fansOf(winner), _IsSDFanTypeYingHu::ID))
        mult *= 2;
    if (CSMahJudgeEx::isBigWin(fansOf(winner)))
        return mult;
    if (seat == data.getbanker())
        mult *= 2;
    if (seat == winner ? type == HU_SELF_DRAWN
                       : type == HU_ON_DISCARD && seat == data.getdiscard(winner))
        mult *= 2;
    return mult;
}

// A seat pays feng_ding at most. When all would pay that much the caps rise, most of all for seats
// without an exposed meld. An all-honours hand of the second mode gets the raised caps as well, but
// not when only some reach the first one.
void CSMahLogicEx::limitPayments(int16_t winner, Scores& payments) const
{
    const CMahDataEx& data = *getmdx();
    if (data.play_mode != 2 && data.play_mode != 3)
        return;
    const int32_t payers = get_max_player() - 1;
    int32_t capped = 0;
    int32_t closed = 0;
    for (const int16_t seat : seats()) {
        if (seat == winner)
            continue;
        capped += payments[seat] >= data.feng_ding;
        closed += !getmjx()->isPlayerKaiKou(seat);
    }
    const bool allHonours = hasFan(fansOf(winner), _IsSDFanTypeFengYiSe::ID);
    const bool isRaised = capped == payers || (capped == 0 && allHonours && data.play_mode == 2);
    for (const int16_t seat : seats()) {
        if (seat == winner)
            continue;
        if (!isRaised)
            payments[seat] = std::min(payments[seat], data.feng_ding);
        else if (closed == payers)
            payments[seat] = data.zuan_shi_ding;
        else
            payments[seat] = getmjx()->isPlayerKaiKou(seat) ? data.jin_ding : data.guang_ming_ding;
    }
}

void CSMahLogicEx::reschengbao(int16_t winner, Scores& scores)
{
    std::vector<int16_t> liable;
    getmd()->getcbseats(winner, liable);
    if (liable.empty())
        return;
    const int32_t won = scores[winner];
    std::fill(scores.begin(), scores.end(), 0);
    scores[winner] = won;
    scores[liable.back()] = -won;
}
