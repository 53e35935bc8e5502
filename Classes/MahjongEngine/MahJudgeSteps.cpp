/*
 * Carries out the actions in three phases: the first asks whether the action may happen, the
 * second moves the tiles between hand, tile held apart, melds and discards, and the third records
 * the new turn. The phases have to run in this order, because take2 still reads the state that
 * take3 replaces. removeStands and layClaim do the moving for several actions, recordTurn and
 * recordClaim the recording. Passing a chance, declaring a wait and sorting the hand stand beside
 * the phases.
 */
#include "MahJudge.h"

// The phases of every action.

namespace {

// 0 stands for no tile, which spares the callers a test before reading the front of a list.
MahCode firstOf(const MahList& mahs)
{
    return mahs.empty() ? 0 : mahs.front();
}

} // namespace

// --- Phase 1: may it happen? -----------------------------------------------------------------

JudgeCode CMahJudge::take1(int16_t seat, MahCode) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    const uint8_t state = m_data->getstate(0);
    // A seat that has just claimed a chow or pung has to discard before anyone draws.
    return state == TURN_CHOW || state == TURN_PUNG ? JUDGE_STATE : JUDGE_OK;
}

JudgeCode CMahJudge::play1(int16_t seat, MahCode mah) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    const uint8_t state = m_data->getstate(0);
    if (state != TURN_TAKE && state != TURN_CHOW && state != TURN_PUNG)
        return JUDGE_STATE;
    if (m_data->get_who_play() != seat)
        return JUDGE_SEAT;
    // These limits come from limitToWaits and startWaiting, which restrict what a waiting seat may
    // discard.
    if (m_data->count_play_lmts(seat) != 0 && m_data->is_play_lmt(seat, mah))
        return JUDGE_LIMITED;
    // A player's game does not always see the hand.
    if (m_side == Side::Table && !m_data->havestand(seat, mah))
        return JUDGE_NOT_HELD;
    return JUDGE_OK;
}

// --- Phase 2: the tiles move -----------------------------------------------------------------

// A hidden hand shrinks by as many tiles, whichever they are.
bool CMahJudge::removeHands(int16_t seat, const MahList& mahs)
{
    return m_side == Side::Table ? m_data->delhands(seat, mahs)
                                 : m_data->del_hands_forc(seat, mahs);
}

// The tile held apart goes when it is the first of these tiles, else it joins the hand.
JudgeCode CMahJudge::removeStands(int16_t seat, MahList mahs)
{
    MahList apart;
    m_data->getdanfang(seat, apart);
    const bool holdsApart = apart.size() == 1;
    // Reads the front of mahs, so the list must not be empty; ckong2 and tkong2 check that, and
    // replace2 passes exactly one tile.
    const bool usesApart = holdsApart && apart.front() == mahs.front();
    if (usesApart)
        mahs.erase(mahs.begin());
    // On failure the tile held apart stays where it is. For a kong of four whose fourth tile was
    // just drawn, only three are asked of the hand.
    if (!removeHands(seat, mahs))
        return JUDGE_NOT_HELD;
    if (holdsApart) {
        if (!usesApart)
            m_data->addhand(seat, apart.front());
        m_data->cleardanfang(seat);
    }
    return JUDGE_OK;
}

JudgeCode CMahJudge::replace2(int16_t seat, MahCode mah)
{
    const JudgeCode code = checkReady(seat);
    return code ? code : removeStands(seat, {mah});
}

JudgeCode CMahJudge::play2(int16_t seat, MahCode mah)
{
    // For the tiles a discard is the same as setting a flower aside: one leaves, and a drawn tile
    // that was kept joins the hand.
    return replace2(seat, mah);
}

JudgeCode CMahJudge::take2(int16_t seat, MahCode mah)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    MahList apart;
    m_data->getdanfang(seat, apart);
    // A tile still held apart joins the hand first, so that the count below includes it.
    if (apart.size() == 1) {
        m_data->addhand(seat, apart.front());
        m_data->cleardanfang(seat);
    }
    // A hand of 13, 10, 7, 4 or 1 tiles is one draw short of complete, so the new tile is held
    // apart. When tiles are drawn in a row, as with 4 in hand, the fifth is held apart; the next
    // draw moves it over, and 5 % 3 is 2, so the sixth goes straight into the hand.
    if (m_data->counthands(seat) % 3 == 1)
        m_data->setdanfang(seat, mah);
    else
        m_data->addhand(seat, mah);

    // The state is still that of the last discard. As a draw follows it, nobody claimed the tile,
    // and it now goes to its owner's discards.
    if (m_data->getstate(0) == TURN_PLAY)
        leaveDiscard();
    return JUDGE_OK;
}

void CMahJudge::leaveDiscard()
{
    m_data->addout(m_data->get_just_seat(), m_data->get_just_played());
    m_data->add_all_played(m_data->get_just_played());
}

JudgeCode CMahJudge::layClaim(int16_t seat, const TCOMB& comb)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    // Only the claimer's own tiles leave the hand: for a chow 3-4-5 with the 4 claimed, these are
    // 3 and 5.
    MahList own = comb.mahs;
    if (own.empty() || !delmahs(own, comb.takemahs))
        return JUDGE_UNFIT;
    if (!removeHands(seat, own))
        return JUDGE_NOT_HELD;
    // The meld is laid down only after the hand has given up its tiles, so a refusal leaves no
    // meld behind.
    m_data->addcomb(seat, comb);
    return JUDGE_OK;
}

JudgeCode CMahJudge::chow2(int16_t seat, const TCOMB& comb)
{
    return layClaim(seat, comb);
}

JudgeCode CMahJudge::pung2(int16_t seat, const TCOMB& comb)
{
    return layClaim(seat, comb);
}

JudgeCode CMahJudge::mkong2(int16_t seat, const TCOMB& comb)
{
    // A claimed kong needs its claimed tile, which mkong3 later records as the kong tile.
    return comb.takemahs.empty() ? JUDGE_UNFIT : layClaim(seat, comb);
}

JudgeCode CMahJudge::ckong2(int16_t seat, const TCOMB& comb)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    if (comb.mahs.empty())
        return JUDGE_UNFIT;
    // All four tiles are the seat's own, and one of them may be the tile held apart.
    if (const JudgeCode code = removeStands(seat, comb.mahs))
        return code;
    m_data->addcomb(seat, comb);
    return JUDGE_OK;
}

JudgeCode CMahJudge::tkong2(int16_t seat, const TCOMB& comb)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    // A working copy: the change to the pung takes effect only with setcombs at the end.
    std::vector<TCOMB> melds;
    m_data->getcombs(seat, melds);
    const MahCode added = firstOf(comb.mahs);
    const auto pung = std::find_if(melds.begin(), melds.end(), [added](const TCOMB& meld) {
        return meld.flag == COMB_PUNG && firstOf(meld.mahs) == added;
    });
    // firstOf gives 0 for an empty combination, so emptiness is tested as well as the search
    // result.
    if (comb.mahs.empty() || pung == melds.end())
        return JUDGE_UNFIT;
    // Comes before the pung is changed, so a tile that is not held leaves the melds as they were.
    if (const JudgeCode code = removeStands(seat, {added}))
        return code;
    pung->flag = COMB_TKONG;
    pung->mahs.push_back(added);
    pung->patmahs.push_back(added);
    pung->takemahs = comb.takemahs;
    m_data->setcombs(seat, melds);
    return JUDGE_OK;
}

// --- Phase 3: the turn is recorded -----------------------------------------------------------

JudgeCode CMahJudge::recordTurn(int16_t seat, TurnState state)
{
    // A pass counts for one turn only, so every new turn clears the passes of all seats.
    m_data->addstate(state);
    m_data->set_who_play(seat);
    m_data->clear_all_cancel();
    return JUDGE_OK;
}

JudgeCode CMahJudge::recordClaim(int16_t seat, const TCOMB& comb, TurnState state)
{
    // The two counts take the same pair of seats in opposite order: claimer first, then the seat
    // that gave the tile.
    recordTurn(seat, state);
    countchengbao(seat, comb.seat);
    countfchengbao(comb.seat, seat);
    return JUDGE_OK;
}

JudgeCode CMahJudge::replace3(int16_t seat, MahCode mah)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    m_data->set_just_replaced(mah);
    m_data->addflower(seat, mah);
    return recordTurn(seat, TURN_REPLACE);
}

JudgeCode CMahJudge::take3(int16_t seat, MahCode mah)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    m_data->addtook(seat, mah);
    recordTurn(seat, TURN_TAKE);
    // The table's wall has already recorded the draw.
    if (m_side == Side::Player)
        m_data->set_just_took(mah);
    return JUDGE_OK;
}

JudgeCode CMahJudge::play3(int16_t seat, MahCode mah)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    m_data->set_just_played(mah);
    m_data->set_just_seat(seat);
    m_data->addplayed(seat, mah);
    // The turn moves on at once, while the just-seat keeps the discarder. judgeClaim and judgehu
    // depend on this difference.
    recordTurn(nextplaying(m_data->get_who_play()), TURN_PLAY);
    // Jokers discarded one after another add up; any other tile ends the run.
    if (m_data->isjoker(mah))
        m_data->add_played_joker(seat, mah);
    else
        m_data->clear_played_jokers(seat);
    // A declared wait becomes final with this discard, when the hand has the size that testtwait
    // expects.
    if (m_data->is_just_waiting(seat))
        startWaiting(seat, true);
    return JUDGE_OK;
}

JudgeCode CMahJudge::chow3(int16_t seat, const TCOMB& comb)
{
    return recordClaim(seat, comb, TURN_CHOW);
}

JudgeCode CMahJudge::pung3(int16_t seat, const TCOMB& comb)
{
    return recordClaim(seat, comb, TURN_PUNG);
}

JudgeCode CMahJudge::mkong3(int16_t seat, const TCOMB& comb)
{
    // The kong tile is the claimed one here; the other two kongs take it from the seat's own
    // tiles.
    m_data->set_just_kong(firstOf(comb.takemahs));
    return recordClaim(seat, comb, TURN_MKONG);
}

JudgeCode CMahJudge::ckong3(int16_t seat, const TCOMB& comb)
{
    m_data->set_just_kong(firstOf(comb.mahs));
    return recordTurn(seat, TURN_CKONG);
}

JudgeCode CMahJudge::tkong3(int16_t seat, const TCOMB& comb)
{
    m_data->set_just_kong(firstOf(comb.mahs));
    return recordTurn(seat, TURN_TKONG);
}

// --- Passing, waiting, sorting ---------------------------------------------------------------

JudgeCode CMahJudge::cancel(int16_t seat)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    m_data->setcancel(seat, true);
    // Withdraws the actions on offer, so that a seat that has passed is left with none.
    m_data->set_act_power(seat, 0);
    return JUDGE_OK;
}

// The seat may only discard what keeps a wait, or a tile that it draws later.
bool CMahJudge::limitToWaits(int16_t seat)
{
    MahList outs;
    test_twait_outs(seat, outs);
    // Without a discard that keeps a wait nothing is limited, and false tells the caller so.
    if (outs.empty())
        return false;
    MahList limits;
    m_data->getstands(seat, limits);
    delmahs(limits, outs);
    m_data->set_play_lmts(seat, limits);
    return true;
}

void CMahJudge::startWaiting(int16_t seat, bool known)
{
    // Moves the seat from declared to waiting; judgetwait refuses both states, each with its own
    // code.
    m_data->set_just_waiting(seat, false);
    m_data->setwaiting(seat, true);
    // Without knowledge of the hand, neither limits nor waits can be worked out.
    if (!known)
        return;
    MahList stands, waits;
    m_data->getstands(seat, stands);
    // Everything now standing is barred from being discarded, which fixes the hand on which the
    // waits below are based.
    m_data->set_play_lmts(seat, stands);
    testtwait(seat, waits);
    m_data->setwaits(seat, waits);
}

void CMahJudge::orderhand(int16_t seat)
{
    if (checkReady(seat))
        return;
    MahList hand;
    // Only the hand is sorted; a tile held apart keeps its place.
    m_data->gethands(seat, hand);
    m_rule->ordermahs(hand, m_data->getgdd().jokerdata);
    m_data->sethands(seat, hand);
}
