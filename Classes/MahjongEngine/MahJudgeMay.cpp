/*
 * Answers which actions a seat may take at this moment and lists the melds for them. The judge
 * methods run their guards in a fixed order and return the code of the first one that fails.
 * Claims of a discard share judgeClaim, which a small table of member pointers adapts to chow,
 * pung or kong; the two kongs made from the own hand share judgeOwnKong. The waiting methods are a
 * search: take a discard away, add each possible draw, and test the result against the hand types
 * in the record. listMelds collects the combinations, and test_act_power asks for permission
 * before it does so.
 */
#include "MahJudge.h"

// What a seat may do now, and with which melds.

// What the claims of a discard differ in.
struct CMahJudge::Claim
{
    // A setting for the whole game, tested before anything about the seat.
    bool (CMahData::*allowed)() const;
    // Consulted on the table side only; a player's game skips it.
    bool (CMahData::*barred)(int16_t seat) const;
    // Bars one tile for one seat, here the tile just discarded.
    bool (CMahData::*limited)(int16_t seat, MahCode mah) const;
    // Asked only when the discard is itself a joker.
    bool (CMahData::*allowedForJoker)() const;
    // Gets the hand and the claimed tile apart, so the hand must not already contain the discard.
    bool (CMahRule::*fits)(const MahList& hand, MahCode claimed) const;
    // True restricts the claim to the seat that plays after the discarder; false admits any seat
    // but the discarder.
    bool nextSeatOnly;
};

// A win index of 0 means not won. A player's game gets false here, so its judges pass this guard
// even for a seat that has won.
bool CMahJudge::hasWon(int16_t seat) const
{
    return m_side == Side::Table && m_data->get_hu_idx(seat) != 0;
}

// --- Winning ---------------------------------------------------------------------------------

JudgeCode CMahJudge::judgehu(int16_t seat) const
{
    // JUDGE_OK converts to false, so this form returns on a refusal and falls through otherwise.
    // The later guards rely on a ready record.
    if (const JudgeCode code = checkReady(seat))
        return code;
    if (m_data->iscancel(seat))
        return JUDGE_CANCELLED;
    if (m_data->gethulmting(seat))
        return JUDGE_FORBIDDEN;
    if (m_data->is_just_waiting(seat))
        return JUDGE_STATE;
    if (hasWon(seat))
        return JUDGE_HAS_WON;

    // The state decides whose tile would complete the hand: the own draw, a discard, or a tile
    // that another seat used for a kong or a replacement.
    const uint8_t state = m_data->getstate(0);
    const bool onTurn = m_data->get_who_play() == seat;
    const MahCode played = m_data->get_just_played();
    switch (state) {
    case TURN_TAKE:
        if (!onTurn)
            return JUDGE_SEAT;
        break;
    case TURN_PLAY:
        if (!m_data->candiscard())
            return JUDGE_NO_ROB;
        // play3 has already passed the turn to the next seat, so the discarder is recognised by
        // the just-seat and not by onTurn.
        if (m_data->get_just_seat() == seat)
            return JUDGE_SEAT;
        if (m_data->is_hu_lmt(seat, played))
            return JUDGE_LIMITED;
        if (m_data->get_have_joker() && m_data->isjoker(played))
            return JUDGE_JOKER;
        break;
    case TURN_MKONG:
    case TURN_CKONG:
    case TURN_TKONG: {
        const bool robbing = state == TURN_MKONG   ? m_data->can_rob_mkong()
                             : state == TURN_CKONG ? m_data->can_rob_ckong()
                                                   : m_data->can_rob_tkong();
        if (!robbing)
            return JUDGE_NO_ROB;
        // After a kong the turn stays with the seat that made it, and nobody robs their own kong.
        if (onTurn)
            return JUDGE_SEAT;
        break;
    }
    case TURN_REPLACE:
        if (onTurn)
            return JUDGE_SEAT;
        break;
    default:
        return JUDGE_STATE;
    }

    // Applies only to a tile from another seat. With a hand like this a win has to come from the
    // own draw.
    if (state != TURN_TAKE && iscaidiao(seat))
        return JUDGE_CAIDIAO;
    if (!fixhu(seat))
        return JUDGE_NO_HU;
    // A minimum of 0 or 1 is met by any winning hand, so the points are counted only from 2
    // upwards.
    return m_data->get_min_fan() <= 1 || fix_min_fan(seat) ? JUDGE_OK : JUDGE_MIN_FAN;
}

// True when one joker is left over and the rest of the hand is already complete, so that any tile
// would pair with that joker. With 13 tiles, setting one joker aside leaves 12, to be split into
// four sets or six pairs.
bool CMahJudge::iscaidiao(int16_t seat) const
{
    if (checkReady(seat))
        return false;
    const TPLAYERMAHDATA& player = m_data->playerOrEmpty(seat);
    MahCounts counts{};
    uint8_t jokers = 0;
    m_rule->format_each_count(player.hands, m_data->getgdd().jokerdata, counts, jokers);
    // Must come before the decrement: jokers is unsigned and would wrap from 0 to 255.
    if (jokers == 0)
        return false;
    --jokers;
    if (m_data->get_zi_chow() ? m_rule->HuTest_3nEx(counts, jokers)
                              : m_rule->HuTest_3n(counts, jokers))
        return true;
    // The pairs form needs all tiles in the hand, so a seat with a meld cannot have it.
    return player.combs.empty() && m_rule->HuTest_2n(counts, jokers);
}

// Only the existence of a split matters here; the splits themselves are dropped.
bool CMahJudge::fixhu(int16_t seat) const
{
    std::vector<TSEPHAND> hands;
    return m_fan->sep_hu_stands(seat, hands);
}

// Tests the sets-and-pair form alone, unlike fixhu, which asks for any split. The Ex test is
// chosen when honour tiles may form chows.
bool CMahJudge::is_fix_3n2(int16_t seat) const
{
    if (checkReady(seat))
        return false;
    MahList mahs;
    m_data->get_hu_stands(seat, mahs);
    MahCounts counts{};
    uint8_t jokers = 0;
    m_rule->format_each_count(mahs, m_data->getgdd().jokerdata, counts, jokers);
    return m_data->get_zi_chow() ? m_rule->HuTest_3n2Ex(counts, jokers)
                                 : m_rule->HuTest_3n2(counts, jokers);
}

// Melds on the table rule out a hand of pairs, so they are checked before any tiles are counted.
bool CMahJudge::is_fix_2n(int16_t seat) const
{
    if (checkReady(seat) || m_data->countcombs(seat) != 0)
        return false;
    MahList mahs;
    m_data->get_hu_stands(seat, mahs);
    MahCounts counts{};
    uint8_t jokers = 0;
    m_rule->format_each_count(mahs, m_data->getgdd().jokerdata, counts, jokers);
    return m_rule->HuTest_2n(counts, jokers);
}

// The table pays by points; a player's game believes what the table offers.
bool CMahJudge::fix_min_fan(int16_t seat) const
{
    return m_side == Side::Player || count_fan_point(seat) >= m_data->get_min_fan();
}

// --- Playing and claiming --------------------------------------------------------------------

JudgeCode CMahJudge::judgereplace(int16_t seat) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    // A rule without flower tiles has nothing to replace.
    if (m_rule->get_hua_num() == 0)
        return JUDGE_FORBIDDEN;
    if (m_data->iscancel(seat))
        return JUDGE_CANCELLED;
    if (m_data->get_who_play() != seat)
        return JUDGE_SEAT;
    if (hasWon(seat))
        return JUDGE_HAS_WON;
    if (m_data->getstate(0) != TURN_TAKE)
        return JUDGE_STATE;
    // The standing tiles are searched, not just the hand, because the flower may be the tile just
    // drawn.
    MahList stands;
    m_data->getstands(seat, stands);
    return m_rule->havehua(stands) ? JUDGE_OK : JUDGE_NOT_HELD;
}

JudgeCode CMahJudge::judgeplay(int16_t seat) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    if (hasWon(seat))
        return JUDGE_HAS_WON;
    switch (m_data->getstate(0)) {
    case TURN_TAKE:
    case TURN_CHOW:
    case TURN_PUNG:
    case 10: // free for rule variants: further ways to get the turn
    case 11:
    case 12:
        break;
    default:
        return JUDGE_STATE;
    }
    if (m_data->get_who_play() != seat)
        return JUDGE_SEAT;
    // After a draw one tile must be held apart. After a chow or pung there is none, so the test is
    // limited to TURN_TAKE.
    if (m_data->getstate(0) == TURN_TAKE && m_data->countdanfang(seat) != 1)
        return JUDGE_NO_DANFANG;
    return JUDGE_OK;
}

// Settings come first, then the seat's own status, then the state of play, and last the tiles. The
// order decides which code is reported when several reasons apply: a seat that has passed gets
// JUDGE_CANCELLED even if it also has no meld.
JudgeCode CMahJudge::judgeClaim(int16_t seat, const Claim& claim) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    const CMahData& data = *m_data;
    if (!(data.*claim.allowed)())
        return JUDGE_FORBIDDEN;
    if (data.iscancel(seat))
        return JUDGE_CANCELLED;
    if (m_side == Side::Table && (data.*claim.barred)(seat))
        return JUDGE_FORBIDDEN;
    if (hasWon(seat))
        return JUDGE_HAS_WON;
    if (data.iswaiting(seat))
        return JUDGE_WAITING;
    if (data.getstate(0) != TURN_PLAY)
        return JUDGE_STATE;
    const int16_t from = data.get_just_seat();
    // A discard from seat 1 can be claimed for a pung by any seat but 1, while a chow is open only
    // to the seat that nextplaying(1) returns.
    if (claim.nextSeatOnly ? seat != nextplaying(from) : seat == from)
        return JUDGE_SEAT;
    const MahCode played = data.get_just_played();
    if ((data.*claim.limited)(seat, played))
        return JUDGE_LIMITED;
    if (data.isjoker(played) && !(data.*claim.allowedForJoker)())
        return JUDGE_JOKER;
    const MahList& hand = data.playerOrEmpty(seat).hands;
    // The member pointer is applied to the raw pointer, as the standard smart pointers have no
    // such operator.
    return (m_rule.get()->*claim.fits)(hand, played) ? JUDGE_OK : JUDGE_NO_MELD;
}

// The only one of the three claims that is bound to the next seat.
JudgeCode CMahJudge::judgechow(int16_t seat) const
{
    static constexpr Claim chow = {&CMahData::get_can_chow, &CMahData::get_chow_lmting,
                                   &CMahData::is_chow_lmt,  &CMahData::can_chow_joker,
                                   &CMahRule::canchow,      true};
    return judgeClaim(seat, chow);
}

JudgeCode CMahJudge::judgepung(int16_t seat) const
{
    static constexpr Claim pung = {&CMahData::get_can_pung, &CMahData::get_pung_lmting,
                                   &CMahData::is_pung_lmt,  &CMahData::can_joker_pung,
                                   &CMahRule::canpung,      false};
    return judgeClaim(seat, pung);
}

JudgeCode CMahJudge::judgemkong(int16_t seat) const
{
    static constexpr Claim mkong = {&CMahData::get_can_mkong, &CMahData::get_mkong_lmting,
                                    &CMahData::is_kong_lmt,   &CMahData::can_joker_mkong,
                                    &CMahRule::canmkong,      false};
    return judgeClaim(seat, mkong);
}

// Shared guards for ckong and tkong. The callers have run checkReady and pass in their own two
// settings; the tiles are left for them to test.
JudgeCode CMahJudge::judgeOwnKong(int16_t seat, bool allowed, bool barred) const
{
    if (!allowed)
        return JUDGE_FORBIDDEN;
    if (m_data->iscancel(seat))
        return JUDGE_CANCELLED;
    if (m_side == Side::Table && barred)
        return JUDGE_FORBIDDEN;
    if (hasWon(seat))
        return JUDGE_HAS_WON;
    if (m_data->iswaiting(seat))
        return JUDGE_WAITING;
    // One setting serves both kinds.
    const uint8_t state = m_data->getstate(0);
    const bool afterClaim = state == TURN_CHOW || state == TURN_PUNG;
    // Normally the seat must have just drawn. With the setting on, the turn that follows its own
    // chow or pung will do as well.
    if (state != TURN_TAKE && !(m_data->get_ckong_after() && afterClaim))
        return JUDGE_STATE;
    return m_data->get_who_play() == seat ? JUDGE_OK : JUDGE_SEAT;
}

JudgeCode CMahJudge::judgeckong(int16_t seat) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    if (const JudgeCode code =
            judgeOwnKong(seat, m_data->get_can_ckong(), m_data->get_ckong_lmting(seat)))
        return code;
    const TPLAYERMAHDATA& player = m_data->playerOrEmpty(seat);
    // Protects the front() and begin() + 1 below from an empty hand.
    if (player.hands.empty())
        return JUDGE_NO_MELD;
    // After a draw the tile held apart is tested together with the rest of the hand.
    if (!player.danfang.empty())
        return m_rule->canckong(player.hands, player.danfang.front()) ? JUDGE_OK : JUDGE_NO_MELD;
    // Right after a claim nothing is held apart; any tile of the hand can stand for the drawn one.
    if (m_side == Side::Player)
        return JUDGE_NO_MELD;
    // The first tile is taken out of the rest so that it is not counted twice: 11 tiles become 10
    // and 1.
    const MahList rest(player.hands.begin() + 1, player.hands.end());
    return m_rule->canckong(rest, player.hands.front()) ? JUDGE_OK : JUDGE_NO_MELD;
}

JudgeCode CMahJudge::judgetkong(int16_t seat) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    if (const JudgeCode code =
            judgeOwnKong(seat, m_data->get_can_tkong(), m_data->get_tkong_lmting(seat)))
        return code;
    // A pung on the table can be extended by any standing tile, not only by the one just drawn.
    MahList stands;
    m_data->getstands(seat, stands);
    return m_rule->cantkong(m_data->playerOrEmpty(seat).combs, stands) ? JUDGE_OK : JUDGE_NO_MELD;
}

// --- Waiting ---------------------------------------------------------------------------------

JudgeCode CMahJudge::judgetwait(int16_t seat) const
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    if (!m_data->get_can_twait())
        return JUDGE_FORBIDDEN;
    if (m_data->iscancel(seat))
        return JUDGE_CANCELLED;
    if (hasWon(seat))
        return JUDGE_HAS_WON;
    // The seat has announced its wait but not yet discarded; play3 turns this into the lasting
    // waiting state.
    if (m_data->is_just_waiting(seat))
        return JUDGE_STATE;
    if (m_data->iswaiting(seat))
        return JUDGE_WAITING;
    if (m_data->getstate(0) != TURN_TAKE)
        return JUDGE_STATE;
    if (m_data->get_who_play() != seat)
        return JUDGE_SEAT;
    return fixtwait(seat) ? JUDGE_OK : JUDGE_NO_HU;
}

// Every tile that could be drawn, once and ascending.
void CMahJudge::getDraws(MahList& draws) const
{
    m_rule->get_all_mahs(draws);
    // Source and target are the same list. testtwait filters this list into its result, so a
    // repeated tile would be reported twice.
    somes_ones(draws, draws);
}

// The hand comes by value, so the added tile does not reach the caller's list. It is sorted again
// before the test because the new tile was appended at the end.
bool CMahJudge::completes(MahList mahs, MahCode drawn) const
{
    const CLMD& record = m_data->getgdd();
    mahs.push_back(drawn);
    m_rule->ordermahs(mahs, record.jokerdata);
    return std::any_of(record.sep_types.begin(), record.sep_types.end(), [&](int16_t type) {
        // Only the hand types between these two bounds count towards a wait, and SEP_CAISHENHUI
        // inside them is left out.
        return type >= SEP_3N2 && type <= SEP_13YAO && type != SEP_CAISHENHUI &&
               m_rule->has_hu_stands(type, mahs, record.jokerdata);
    });
}

// Of 14 standing tiles 13 stay after the discard, and each draw brings them back to 14 for the
// test. The first draw that completes the hand ends the search.
bool CMahJudge::leavesWait(const MahList& stands, MahCode out, const MahList& draws) const
{
    MahList rest = stands;
    delmah(rest, out);
    return std::any_of(draws.begin(), draws.end(),
                       [&](MahCode drawn) { return completes(rest, drawn); });
}

bool CMahJudge::fixtwait(int16_t seat) const
{
    MahList stands, outs, draws;
    m_data->getstands(seat, stands);
    // Equal tiles give equal results, so a tile held three times is tried as a discard once.
    somes_ones(stands, outs);
    getDraws(draws);
    return std::any_of(outs.begin(), outs.end(),
                       [&](MahCode out) { return leavesWait(stands, out, draws); });
}

// Where fixtwait stops at the first suitable discard, this keeps them all. The result is outs,
// which ends up empty when no discard leaves a wait.
bool CMahJudge::test_twait_outs(int16_t seat, MahList& outs) const
{
    MahList stands, draws;
    m_data->getstands(seat, stands);
    getDraws(draws);
    somes_ones(stands, outs);
    std::erase_if(outs, [&](MahCode out) { return !leavesWait(stands, out, draws); });
    return false;
}

// Works on the hand without a tile held apart, so it belongs after the discard: 13 tiles, each
// draw making 14.
bool CMahJudge::testtwait(int16_t seat, MahList& waits) const
{
    MahList hands;
    m_data->gethands(seat, hands);
    getDraws(waits);
    std::erase_if(waits, [&](MahCode drawn) { return !completes(hands, drawn); });
    return false;
}

// --- The melds to choose from ----------------------------------------------------------------

void CMahJudge::listMelds(int16_t seat, int32_t kind, std::vector<TCOMB>& combs) const
{
    // The list is cleared first, so a kind that is not handled below yields no melds. Permission
    // is not tested here.
    combs.clear();
    const TPLAYERMAHDATA& player = m_data->playerOrEmpty(seat);
    const MahCode played = m_data->get_just_played();
    const int16_t from = m_data->get_just_seat();
    MahList stands;
    switch (kind) {
    case ACT_CHOW:
        m_rule->testchow(player.hands, played, from, combs);
        break;
    case ACT_PUNG:
        m_rule->testpung(player.hands, played, from, combs);
        break;
    case ACT_MKONG:
        m_rule->testmkong(player.hands, played, from, combs);
        break;
    case ACT_CKONG:
        // Kongs from the own tiles may use the one just drawn, hence the standing tiles; a claim
        // combines the hand with the discard.
        m_data->getstands(seat, stands);
        m_rule->testckong(stands, seat, combs);
        break;
    case ACT_TKONG:
        m_data->getstands(seat, stands);
        m_rule->testtkong(player.combs, stands, combs);
        break;
    }
}

// True means that the kind is permitted and combs is filled. For ACT_KONG it is true even if no
// kong was found, so the list has to be looked at.
bool CMahJudge::test_act_power(int16_t seat, int32_t kind, std::vector<TCOMB>& combs) const
{
    combs.clear();
    switch (kind) {
    case ACT_CHOW:
    case ACT_PUNG:
    case ACT_MKONG:
    case ACT_CKONG:
    case ACT_TKONG:
        if (!can_act_power(seat, kind))
            return false;
        listMelds(seat, kind, combs);
        return true;
    case ACT_KONG:
        for (const ActPower kong : {ACT_MKONG, ACT_CKONG, ACT_TKONG}) {
            // Each inner call clears its list, so the kinds are gathered through a separate one. A
            // refused kind leaves it empty and adds nothing.
            std::vector<TCOMB> some;
            test_act_power(seat, kong, some);
            addcombs(combs, some);
        }
        return true;
    default:
        return false;
    }
}
