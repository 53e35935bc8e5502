/*
 * Builds the game state, rule object and fan engine, then uses them to step round the seats and to
 * close a hand. A win, or a waiting hand counted after a drawn end, takes the same path: the fan
 * engine picks the best split, its groups join the seat's own melds, and groups, fans and points
 * are stored in the game state. Nearly all state lives there, so oncreate must run first; only
 * some methods test for that themselves.
 */
#include "MahJudge.h"

#include "MftRecyc.h"

// The fan engine borrows its checkers from the shared pools: they must exist before it is made
// and until it is gone.
void CMahJudge::oncreate()
{
    // The engine is given plain pointers to the data and the rule object, so both are made before
    // it, and the resets come last because they work on finished objects.
    m_data.reset(CMahData::create_mah_data());
    m_rule.reset(CMahRule::create_mah_rule());
    init_mft_recyc();
    m_fan.reset(CMahFan::create_mah_fan());
    m_fan->init(m_data.get(), m_rule.get());
    m_data->setju(0);
    resetju();
    resetquan();
    resetpan();
}

CMahJudge::~CMahJudge()
{
    // Only oncreate sets the engine, so a judge that never got that far does not close pools it
    // never opened.
    if (!m_fan)
        return;
    m_fan.reset();
    done_mft_recyc();
}

void CMahJudge::set_max_player(int16_t count)
{
    if (!check())
        return;
    m_data->set_max_player(count);
    m_rule->set_max_player(count);
}

int16_t CMahJudge::get_max_player() const
{
    return check() ? m_data->get_max_player() : 4;
}

JudgeCode CMahJudge::checkReady(int16_t seat) const
{
    if (!check())
        return JUDGE_NOT_READY;
    return checkseat(seat) ? JUDGE_OK : JUDGE_UNFIT;
}

bool CMahJudge::can_act_power(int16_t seat, int32_t bits) const
{
    return check() && m_data->is_act_power(seat, bits);
}

// --- Seats and winds -------------------------------------------------------------------------

int16_t CMahJudge::nextseat(int16_t seat) const
{
    const auto next = static_cast<int16_t>(seat + 1);
    return next < get_max_player() ? next : 0;
}

int16_t CMahJudge::nextplaying(int16_t seat) const
{
    // At most once round the table: a peer can name a seat that never comes.
    int16_t next = nextseat(seat);
    // With four players and seat 9, the search tries 0, 1, 2 and 3, then gives 9 back if all have
    // won.
    for (int16_t won = 0; won < get_max_player() && next != seat; ++won) {
        if (m_data->get_hu_type(next) == HU_NONE)
            return next;
        next = nextseat(next);
    }
    return seat;
}

MahCode CMahJudge::next_quan_feng(MahCode wind) const
{
    // Relies on the wind codes being consecutive. North, like any code outside the range, leads to
    // East.
    const bool follows = wind >= MAH_EAST && wind < MAH_NORTH;
    return follows ? static_cast<MahCode>(wind + 1) : MAH_EAST;
}

bool CMahJudge::gethuas(int16_t seat, MahList& mahs) const
{
    MahList stands;
    m_data->getstands(seat, stands);
    m_rule->findhuas(stands, mahs);
    return true;
}

// --- Fans and the end of a hand --------------------------------------------------------------

bool CMahJudge::countfan(int16_t seat, std::vector<TCOMB>& combs, std::vector<TFANCNT>& fans) const
{
    return m_fan->countfan(seat, combs, fans);
}

int32_t CMahJudge::count_fan_point(int16_t seat) const
{
    // Both lists stay empty when the hand does not win, so the points are then those of an empty
    // fan list.
    std::vector<TCOMB> combs;
    std::vector<TFANCNT> fans;
    countfan(seat, combs, fans);
    return m_fan->count_fan_point(fans);
}

JudgeCode CMahJudge::mahjong(int16_t seat)
{
    if (const JudgeCode code = checkReady(seat))
        return code;
    // Only the table insists on the mark; a player's copy goes along with the win without it.
    if (m_side == Side::Table && !m_data->is_just_hu(seat))
        return JUDGE_NOT_HU;

    // The three kong cases keep this type and charge the robbed kong to the seat that played. An
    // unsuitable state returns before anything is changed.
    HuType type = HU_ROBBED_KONG;
    int16_t from = m_data->get_who_play();
    switch (m_data->getstate(0)) {
    case TURN_TAKE:
        type = HU_SELF_DRAWN;
        break;
    case TURN_PLAY:
        from = m_data->get_just_seat();
        type = from == seat ? HU_SELF_DRAWN : HU_ON_DISCARD;
        break;
    case TURN_MKONG:
        m_data->add_invld_mkong(from, 1);
        break;
    case TURN_CKONG:
        m_data->add_invld_ckong(from, 1);
        break;
    case TURN_TKONG:
        m_data->add_invld_tkong(from, 1);
        break;
    case TURN_REPLACE:
        type = HU_ON_FLOWER;
        break;
    default:
        return JUDGE_STATE;
    }
    // Fans look at how the hand was won.
    m_data->set_hu_type(seat, type);
    if (type != HU_SELF_DRAWN)
        m_data->setdiscard(seat, from);

    std::vector<TCOMB> groups;
    std::vector<TFANCNT> fans;
    m_fan->countfan(seat, groups, fans);
    std::vector<TCOMB> combs;
    m_data->getcombs(seat, combs);
    addcombs(combs, groups);
    m_data->set_hu_combs(seat, combs);
    m_data->set_hu_fancnts(seat, fans);
    m_data->set_hu_ftpoint(seat, m_fan->count_fan_point(fans));
    m_data->set_end_type(type);
    return JUDGE_OK;
}

bool CMahJudge::isdrawn() const
{
    return check() && m_data->get_drawn_cnt() >= m_data->countwalls();
}

bool CMahJudge::drawn()
{
    if (!check())
        return false;
    m_data->set_end_type(HU_DRAWN_HAND);
    // Seats that have already won keep their type and their result.
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        if (m_data->get_hu_type(seat) == HU_NONE)
            m_data->set_hu_type(seat, HU_DRAWN_HAND);
    return true;
}

JudgeCode CMahJudge::huwait(int16_t seat)
{
    if (!m_data->iswaiting(seat))
        return JUDGE_STATE;
    MahList waits;
    m_data->getwaits(seat, waits);
    int32_t best = 0;
    std::vector<TCOMB> bestGroups;
    std::vector<TFANCNT> bestFans;
    for (const MahCode wait : waits) {
        // After a drawn end the tile held apart is the one that wins.
        m_data->setdanfang(seat, wait);
        // Fresh lists for each wait: countfan leaves them untouched when there is no win, so
        // shared ones would carry over the previous wait's fans.
        std::vector<TCOMB> groups;
        std::vector<TFANCNT> fans;
        m_fan->countfan(seat, groups, fans);
        const int32_t points = m_fan->count_fan_point(fans);
        // Strictly greater, so with 4, 8 and 8 points the second wait is kept. If none scores
        // above 0, empty lists and 0 points are stored.
        if (points > best) {
            best = points;
            bestGroups = std::move(groups);
            bestFans = std::move(fans);
        }
    }
    std::vector<TCOMB> combs;
    m_data->getcombs(seat, combs);
    addcombs(combs, bestGroups);
    m_data->set_hu_type(seat, HU_WAITING);
    m_data->set_hu_combs(seat, combs);
    m_data->set_hu_fancnts(seat, bestFans);
    m_data->set_hu_ftpoint(seat, best);
    return JUDGE_OK;
}

JudgeCode CMahJudge::hu_all_wait()
{
    // Seats that are not waiting are refused by huwait, and that answer is dropped on purpose.
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        huwait(seat);
    return JUDGE_OK;
}

// --- Liability -------------------------------------------------------------------------------

int32_t CMahJudge::countTaken(int16_t taker, int16_t giver) const
{
    return static_cast<int32_t>(
        std::ranges::count_if(m_data->playerOrEmpty(taker).combs, [giver](const TCOMB& comb) {
            return isExposed(comb.flag) && comb.seat == giver;
        }));
}

void CMahJudge::countchengbao(int16_t taker, int16_t giver)
{
    // An exact match suffices because this runs after every claim: with a limit of 3, the third
    // meld records the giver and a fourth no longer matches. The second test prevents a double
    // entry.
    if (countTaken(taker, giver) == m_data->getchengbao() && !m_data->iscbseat(taker, giver))
        m_data->addcbseat(taker, giver);
}

// Same count as above, but the entry is kept under the giver. The parameters are in the opposite
// order, and as both are plain seat numbers the compiler will not notice a swap.
void CMahJudge::countfchengbao(int16_t giver, int16_t taker)
{
    if (countTaken(taker, giver) == m_data->getfchengbao() && !m_data->isfcbseat(giver, taker))
        m_data->addfcbseat(giver, taker);
}
