/*
 * Narrows the general judge to the wild-tile variant: the tests add conditions of their own and
 * leave the rest to CSMahJudge. For a new hand initopens() turns up a tile and initjokers()
 * derives the joker and the laizi-pi tiles from it, so they must run in that order. The fan and
 * multiplier methods serve the test of the minimum and the pricing of a robbed kong. A JudgeCode
 * other than zero is a refusal.
 */
#include "SMahJudgeEx.h"

#include "FanTable.h"

// The kind of judge is chosen here: CSMahLogic calls this in its constructor and keeps
// release_mah_judge() to free the result.
CSMahJudge* CSMahJudge::create_mah_judge()
{
    auto* judge = new CSMahJudgeEx;
    judge->oncreate();
    return judge;
}

void CSMahJudge::release_mah_judge(CSMahJudge* judge)
{
    delete judge;
}

// --- What a seat may do ------------------------------------------------------------------------

JudgeCode CSMahJudgeEx::judgehu(int16_t seat) const
{
    if (!check())
        return JUDGE_NOT_READY;
    const CMahDataEx& data = *getmdx();
    // Concealed kongs do not open a hand. One of them and nothing else gives 1 == 1 and is
    // refused, as is a hand without melds at 0 == 0; a pung beside the kong gives 2 against 1.
    if (data.countcombs(seat) == data.countckong(seat))
        return JUDGE_FORBIDDEN;
    if (const JudgeCode code = CSMahJudge::judgehu(seat))
        return code;
    MahList mahs;
    data.get_hu_stands(seat, mahs);
    return getmrx()->havehua(mahs) ? JUDGE_FORBIDDEN : JUDGE_OK;
}

// No kong may take away the tiles that are dealt out at the end.
bool CSMahJudgeEx::isLastDraw() const
{
    return check() && getmdx()->isLastDraw();
}

JudgeCode CSMahJudgeEx::judgemkong(int16_t seat) const
{
    return isLastDraw() ? JUDGE_FORBIDDEN : CSMahJudge::judgemkong(seat);
}

JudgeCode CSMahJudgeEx::judgeckong(int16_t seat) const
{
    return isLastDraw() ? JUDGE_FORBIDDEN : CSMahJudge::judgeckong(seat);
}

JudgeCode CSMahJudgeEx::judgetkong(int16_t seat) const
{
    return isLastDraw() ? JUDGE_FORBIDDEN : CSMahJudge::judgetkong(seat);
}

JudgeCode CSMahJudgeEx::replace1(int16_t seat, MahCode mah) const
{
    if (!getmr()->ishua(mah) && !getmd()->isjoker(mah))
        return JUDGE_UNFIT;
    return CSMahJudge::replace1(seat, mah);
}

bool CSMahJudgeEx::fix_min_fan(int16_t seat) const
{
    const int32_t least = getmd()->get_min_fan();
    const int32_t points = count_fan_point(seat);
    if (points >= least)
        return true;
    std::vector<TFANCNT> fans;
    getmfx()->try_sep_hu_stands(seat, fans);
    if (isBigWin(fans))
        return true;
    // The seat that would pay least settles it. With a minimum of 16 and 4 points, a multiplier of
    // 4 reaches 16, but a seat with 2 would pay only 8, and the win is refused.
    for (int16_t payer = 0; payer < get_max_player(); ++payer)
        if (payer != seat && points * countOtherPlayerCnt(payer) < least)
            return false;
    return true;
}

// --- Joker and laizi-pi tiles ------------------------------------------------------------------

void CSMahJudgeEx::initopens()
{
    CMahData& data = *getmd();
    data.clearopens();
    // Braces are evaluated from left to right, so the place is worked out before popwall() takes
    // the tile.
    data.addopen({data.get_next_desc(data.getdesc()), data.popwall()});
}

void CSMahJudgeEx::initjokers()
{
    CMahDataEx& data = *getmdx();
    // Cleared ahead of the early return, so that a hand without jokers keeps none from the hand
    // before.
    data.clear_joker_data();
    if (!data.get_have_joker() || data.countopens() == 0)
        return;
    const MahCode opened = data.getgdd().opens.front().mah;
    data.addjoker(jokerOf(opened));
    data.lzps = data.qi_pi ? lzpsOf(opened) : MahList();
    updatelaizipi();
}

// The first of these dragons that is not set aside by itself, else the wind.
MahCode CSMahJudgeEx::firstInPlay(std::initializer_list<MahCode> dragons, MahCode wind) const
{
    for (const MahCode dragon : dragons)
        if (!getmdx()->setsAside(dragon))
            return dragon;
    return wind;
}

// The tile after the opened one. Winds lead on to the dragons, and these back to the winds.
MahCode CSMahJudgeEx::jokerOf(MahCode opened) const
{
    switch (opened) {
    case MAH_NORTH:
        return firstInPlay({MAH_RED, MAH_GREEN, MAH_WHITE}, MAH_EAST);
    case MAH_RED:
        return firstInPlay({MAH_GREEN, MAH_WHITE}, MAH_EAST);
    case MAH_GREEN:
        return firstInPlay({MAH_WHITE}, MAH_EAST);
    case MAH_WHITE:
        return MAH_EAST;
    default:
        // The nine of a suit leads back to its one, eight codes lower; a four simply leads to the
        // five.
        return CMahRule::isjiu(opened) ? opened - 8 : opened + 1;
    }
}

// The opened tile and the one before it, as far as they are not set aside anyway.
MahList CSMahJudgeEx::lzpsOf(MahCode opened) const
{
    const auto before = static_cast<MahCode>(opened - 1);
    switch (opened) {
    case MAH_EAST:
        return {opened, firstInPlay({MAH_WHITE, MAH_GREEN, MAH_RED}, MAH_NORTH)};
    case MAH_RED:
        return getmdx()->setsAside(opened) ? MahList{MAH_NORTH} : MahList{opened, MAH_NORTH};
    case MAH_GREEN:
        return {firstInPlay({MAH_GREEN, MAH_RED}, MAH_NORTH)};
    case MAH_WHITE:
        return {firstInPlay({MAH_WHITE, MAH_GREEN, MAH_RED}, MAH_NORTH)};
    default:
        // For the one of a suit the tile before is the nine, since opened - 1 would leave the
        // suit.
        return {opened, CMahRule::isyao(opened) ? static_cast<MahCode>(opened + 8) : before};
    }
}

// --- Passing on a win --------------------------------------------------------------------------

JudgeCode CSMahJudgeEx::cancel(int16_t seat)
{
    // Read first, so that nothing the base class does to the powers can change it. The bar then
    // applies as soon as the pass is accepted, without waiting for the other seats.
    const bool couldWin = can_act_power(seat, ACT_HU);
    const JudgeCode code = CSMahJudge::cancel(seat);
    if (!code && couldWin)
        getmd()->set_hu_lmts(seat, {getmd()->get_just_played()});
    return code;
}

JudgeCode CSMahJudgeEx::freeToWin(int16_t seat, JudgeCode code)
{
    // The action has already run by now, because its result is the argument; that result goes back
    // unchanged.
    if (check())
        getmd()->clear_hu_lmts(seat);
    return code;
}

JudgeCode CSMahJudgeEx::take3(int16_t seat, MahCode mah)
{
    return freeToWin(seat, CSMahJudge::take3(seat, mah));
}

JudgeCode CSMahJudgeEx::chow3(int16_t seat, const TCOMB& comb)
{
    return freeToWin(seat, CSMahJudge::chow3(seat, comb));
}

JudgeCode CSMahJudgeEx::pung3(int16_t seat, const TCOMB& comb)
{
    return freeToWin(seat, CSMahJudge::pung3(seat, comb));
}

JudgeCode CSMahJudgeEx::mkong3(int16_t seat, const TCOMB& comb)
{
    return freeToWin(seat, CSMahJudge::mkong3(seat, comb));
}

JudgeCode CSMahJudgeEx::ckong3(int16_t seat, const TCOMB& comb)
{
    return freeToWin(seat, CSMahJudge::ckong3(seat, comb));
}

JudgeCode CSMahJudgeEx::tkong3(int16_t seat, const TCOMB& comb)
{
    return freeToWin(seat, CSMahJudge::tkong3(seat, comb));
}

// --- Winning -----------------------------------------------------------------------------------

JudgeCode CSMahJudgeEx::mahjong(int16_t seat)
{
    const JudgeCode code = CSMahJudge::mahjong(seat);
    if (!code && getmd()->get_hu_type(seat) == HU_ROBBED_KONG)
        scoreRobbedKong(seat);
    return code;
}

// A robbed kong is paid for as if it had not been robbed: by the best hand that its seat waited
// for, or by what the seat has collected when it waited for none.
void CSMahJudgeEx::scoreRobbedKong(int16_t winner)
{
    CMahData& data = *getmd();
    const int16_t robbed = data.getdiscard(winner);
    MahList hand, waits;
    data.gethands(robbed, hand);
    testtwait(robbed, waits);

    std::vector<TFANCNT> best;
    for (const MahCode wait : waits) {
        data.addhand(robbed, wait);
        std::vector<TCOMB> groups;
        std::vector<TFANCNT> fans;
        countfan(robbed, groups, fans);
        // The hand is put back before the next wait is tried; otherwise the trial tiles would pile
        // up and later waits would be counted on too large a hand.
        data.sethands(robbed, hand);
        // Only a strictly better list replaces the best one, so among equal waits the first stays.
        if (!fans.empty() && (best.empty() || getFanPoint(fans) > getFanPoint(best)))
            best = fans;
    }
    if (best.empty()) {
        findTFANCNATS(robbed, best);
        best.push_back({_IsSDFanTypeQiangGangHe::ID, 1});
    }
    data.set_hu_fancnts(robbed, best);
    // The winner gets the same list as the robbed seat. This has to follow CSMahJudge::mahjong(),
    // so that it is the list that stands in the end.
    data.set_hu_fancnts(winner, best);
    data.set_hu_ftpoint(winner, getmf()->count_fan_point(best));
}

int16_t CSMahJudgeEx::getHuPlayerSeat() const
{
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        if (getmd()->get_hu_type(seat) != HU_NONE)
            return seat;
    // Seat 0 may also be the winner, so a caller must know by other means that somebody has won.
    return 0;
}

// --- Fans of a seat ----------------------------------------------------------------------------

int16_t CSMahJudgeEx::countSeatFan(int32_t fan, int16_t seat) const
{
    return count_fan(fan, *getmf(), seat, true);
}

int32_t CSMahJudgeEx::countSeatMult(int32_t fan, int16_t seat) const
{
    int32_t mult = 1;
    // A factor of 2 counted three times gives 8; a fan that the seat lacks gives 1 and leaves a
    // product as it is.
    for (int16_t count = countSeatFan(fan, seat); count > 0; --count)
        mult *= fanRow(fan).factor;
    return mult;
}

bool CSMahJudgeEx::isPlayerKaiKou(int16_t seat) const
{
    return countSeatFan(_IsSDFanTypeKaiKou::ID, seat) > 0;
}

int32_t CSMahJudgeEx::countKongMult(int16_t seat, bool withWhiteDragons) const
{
    int32_t mult = 1;
    for (const FanRow& fan : kFans)
        if (fan.kind == FanKind::Kong && (withWhiteDragons || fan.id != _IsSDFanTypeBaiBanGang::ID))
            mult *= countSeatMult(fan.id, seat);
    return mult;
}

void CSMahJudgeEx::findTFANCNATS(int16_t seat, std::vector<TFANCNT>& fans) const
{
    listCollectedFans(*getmf(), seat, fans);
}

int32_t CSMahJudgeEx::countOtherPlayerCnt(int16_t payer) const
{
    const CMahData& data = *getmd();
    int32_t mult = countKongMult(payer, true);
    if (payer == data.getbanker())
        mult *= fanRow(_IsSDFanTypeZuoZhuang::ID).factor;
    if (isPlayerKaiKou(payer))
        mult *= fanRow(_IsSDFanTypeKaiKou::ID).factor;
    // The seat that has just discarded pays double. With a kong multiplier of 2, and being neither
    // banker nor open, it comes to 2 * 2 = 4.
    if (data.getstate(0) == TURN_PLAY && payer == data.get_just_seat())
        mult *= 2;
    return mult;
}

bool CSMahJudgeEx::isBigWin(const std::vector<TFANCNT>& fans)
{
    return std::ranges::any_of(
        fans, [](const TFANCNT& fan) { return fanRow(fan.id).kind == FanKind::Big; });
}

int32_t CSMahJudgeEx::getFanPoint(const std::vector<TFANCNT>& fans)
{
    int32_t points = 0;
    for (const TFANCNT& fan : fans) {
        // This fan multiplies only what stands before it. With factor 2 and rank 1 it turns 3
        // points into 3 * 2 + 1 = 7; at the head of the list it gives 1, and 3 more points make 4.
        if (fan.id == _IsSDFanTypeYingHu::ID)
            points *= fanRow(fan.id).factor;
        points += fanRow(fan.id).points.rank;
        // Whatever follows this fan in the list is not counted.
        if (fan.id == _IsSDFanTypeFengYiSe::ID)
            break;
    }
    return points;
}
