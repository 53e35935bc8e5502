/*
 * Fits the wild-tile rules into the base class's step loop. The constructor installs this
 * variant's own claims, robots and settlement. The step hooks then either let the base do the work
 * or return a different Next for its loop to follow. A discarded flower or joker leads back to
 * SUB_TAKE, and a take that has reached the last draw leads to SUB_HAI_DI_LAO, which ends the hand
 * at STEP_WIN_LOST.
 */
#include "SMahLogicEx.h"

#include "SMahRobotsEx.h"
#include "SMahSettlementEx.h"

namespace {

class CSMahClaimsEx : public CSMahClaims
{
public:
    using CSMahClaims::CSMahClaims;

protected:
    // All winners of a discard weigh the same.
    int32_t GetSeatWeight(int16_t) const override { return 0; }
};

} // namespace

// The base declares this factory and the variant defines it, so callers get a CSMahLogicEx without
// naming it.
std::unique_ptr<CSMahLogic> CSMahLogic::CreateMahLogic(CBaseLogic* base)
{
    return std::make_unique<CSMahLogicEx>(base);
}

CSMahLogicEx::CSMahLogicEx(CBaseLogic* base) : CSMahLogic(base)
{
    // The base constructor has run by now, so the judge exists. getmjx() casts it unchecked, so it
    // must be a CSMahJudgeEx.
    playBy(std::make_unique<CSMahClaimsEx>(*getmd()),
           std::make_unique<CSMahRobotsEx>(*base, *getmj(), settings()),
           std::make_unique<CSMahSettlementEx>(*getmjx()));
}

// --- Messages ----------------------------------------------------------------------------------

void CSMahLogicEx::OnEnterGame(RefPtr<IUser> user, bool isLooker)
{
    // The rules go out first, because the base may go on to send a running hand.
    SendGameRule(user);
    CSMahLogic::OnEnterGame(user, isLooker);
}

void CSMahLogicEx::SendGameRule(RefPtr<IUser> user)
{
    const CMahDataEx& data = *getmdx();
    GetLpBaseLogic()->SendTo(
        user, msgGameRule{.hongZhongGang = static_cast<uint8_t>(data.hong_zhong_gang),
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
    GetLpBaseLogic()->SendTo(user, record);
}

void CSMahLogicEx::OnRelinkEnter(RefPtr<IUser> user)
{
    const int32_t step = getmd()->get_game_step_id();
    // Compares step ids by order: before STEP_OPEN_MAH there are no such tiles to show yet.
    if (step >= STEP_OPEN_MAH && step < STEP_WIN_LOST)
        SendLaiZiPi(user);
}

// --- Steps -------------------------------------------------------------------------------------

CSMahLogic::Next CSMahLogicEx::runStep(int32_t step)
{
    const Next next = CSMahLogic::runStep(step);
    // Sent after the base has run the step, so that lzps is read as the step leaves it.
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
    // Tested before the base can draw. The take that follows a tile laid aside passes here too.
    if (subStep == SUB_TAKE && getmdx()->isLastDraw())
        return Next::subStep(SUB_HAI_DI_LAO);
    // True means that the answer is already carried out, so the base must not play the tile as
    // well.
    if (subStep == SUB_PLAY && setAside())
        return Next::subStep(SUB_TAKE);
    return CSMahLogic::runSubStep(subStep);
}

// A flower or a joker that is discarded is laid aside instead. The table has asked for a discard,
// not for a replacement, so the judge's test of that (replace1) is left out.
bool CSMahLogicEx::setAside()
{
    const auto request = claims().GetWaitConAction<msgPlay>(ACT_PLAY);
    // When replace2 refuses, the tile goes to the base as an ordinary discard.
    if (!request || !(getmj()->getmr()->ishua(request->tile) || getmd()->isjoker(request->tile)) ||
        getmj()->replace2(request->seat, request->tile))
        return false;
    getmj()->replace3(request->seat, request->tile);
    sender().SendReplace(request->seat, request->tile);
    return true;
}

// Every seat gets one of the last tiles. From the seat to play on, the first whose hand it
// completes wins, unless that seat has no meld: then nobody does.
CSMahLogic::Next CSMahLogicEx::dealLastTiles()
{
    CMahData& data = *getmd();
    if (data.getstate(0) == TURN_PLAY)
        getmj()->leaveDiscard();
    // Everybody is dealt a tile before a hand is tested. takeasc() is not checked here, so the
    // wall must still hold one for each seat.
    for (const int16_t seat : seats())
        data.setdanfang(seat, data.takeasc());
    data.addstate(TURN_TAKE);

    int16_t seat = data.get_who_play();
    for (int16_t i = 0; i < data.get_max_player(); ++i, seat = getmj()->nextseat(seat)) {
        std::vector<TSEPHAND> hands;
        if (!getmj()->getmf()->sep_hu_stands(seat, hands))
            continue;
        // If the first seat cannot win, the second can but has no meld, and the third could win
        // too, the loop still stops at the second.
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
    // Tile and seat are both the winner's own, which makes this a self-drawn win.
    data.set_just_seat(seat);
    for (const int16_t other : seats())
        data.set_just_hu(other, other == seat);
    // Counted before mahjong() records this win: with no earlier winner the place is 1, with one
    // it is 2.
    const auto place = static_cast<uint8_t>(data.counthu() + 1);
    getmj()->mahjong(seat);
    data.set_hu_idx(seat, place);
    sender().SendHu(seat);
    sender().SendPlayerMahHu(seat);
}
