/*
 * Resets the record at three levels, for a whole game, a wind round and a single hand, and builds
 * the lists of allowed melds. The lists start as copies of the record's tables in initgroups;
 * init_joker_groups then removes the melds that jokers may not form and adds those that a
 * substitute tile makes possible. initgroups therefore has to run first, and the jokers must be
 * known before the second step. changebanker reads the result of the last hand, so it has to be
 * asked before that result is cleared.
 */
#include "MahJudge.h"

// What a game, a wind round and a hand begin with.

// --- Counters and seats ----------------------------------------------------------------------

void CMahJudge::resetju()
{
    if (!m_data)
        return;
    m_data->setquan(0);
    m_data->set_quan_feng(MAH_EAST);
    m_data->set_first_banker(0);
    m_data->setbanker(0);
}

void CMahJudge::resetquan()
{
    if (!m_data)
        return;
    // Runs over all seats, not only those in play, so no result of an earlier round stays behind.
    for (int16_t seat = 0; seat < get_max_player(); ++seat) {
        m_data->set_hu_type(seat, HU_NONE);
        m_data->set_hu_idx(seat, 0);
        m_data->setdiscard(seat, 0);
    }
    m_data->set_end_type(HU_NONE);
    m_data->set_lao_zhuang(0);
}

// Keeps the winners and the end type: initpan still needs them to pass on the banker.
void CMahJudge::resetpan()
{
    if (!m_data)
        return;
    m_data->clearchips();
    m_data->clearstates();
    m_data->clearwalls();
    m_data->setasc(0);
    m_data->setdesc(1);
    m_data->set_first_asc(0);
    m_data->set_first_desc(1);
    m_data->set_first_seat(0);
    m_data->clearopens();
    m_data->clearinvlds();
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        m_data->settrust(seat, false);
    m_data->clear_all_playeds();
    m_data->clear_joker_data();
    m_data->set_who_play(0);
    m_data->set_just_replaced(0);
    m_data->set_just_played(0);
    m_data->set_just_seat(0);
    m_data->set_just_took(0);
    m_data->set_just_kong(0);
    m_data->set_just_index(0);
}

void CMahJudge::initpan()
{
    if (!check())
        return;
    // From here on changebanker finds no result and answers 0.
    m_data->set_end_type(HU_NONE);
    for (int16_t seat = 0; seat < get_max_player(); ++seat) {
        m_data->resetplayer(seat);
        m_data->clearspecfs(seat);
        m_data->clear_specf_danfang(seat);
    }
}

// Answers 1 when the banker passes on and 0 when it stays. After a win the first winner decides:
// with banker 0, a win by seat 2 gives 1 and a win by seat 0 gives 0. A drawn hand passes it on
// only when the banker type is 0.
int32_t CMahJudge::changebanker() const
{
    switch (m_data->get_end_type()) {
    case HU_SELF_DRAWN:
    case HU_ON_DISCARD:
    case HU_ROBBED_KONG:
        return m_data->getbanker() != m_data->get_hu_seat(1);
    case HU_DRAWN_HAND:
        return m_data->get_banker_type() == 0;
    default:
        return 0;
    }
}

void CMahJudge::endgame()
{
    m_data->set_game_step_id(0);
}

// --- Allowed melds ---------------------------------------------------------------------------

void CMahJudge::initgroups()
{
    // Every list is cleared before it is filled, so a repeated call starts afresh and undoes
    // earlier removals. The record has one table of kongs, but the rule keeps three lists, so that
    // each kind of kong can be restricted separately.
    const CLMD& record = m_data->getgdd();
    m_rule->clearchows();
    m_rule->addchows(record.chows);
    m_rule->clearpungs();
    m_rule->addpungs(record.pungs);
    m_rule->clearmkongs();
    m_rule->addmkongs(record.kongs);
    m_rule->clearckongs();
    m_rule->addckongs(record.kongs);
    m_rule->cleartkongs();
    m_rule->addtkongs(record.kongs);
}

// The first five steps only take melds out, and the last one only adds.
void CMahJudge::init_joker_groups()
{
    init_joker_chows();
    init_joker_pungs();
    init_joker_mkongs();
    init_joker_ckongs();
    init_joker_tkongs();
    init_instd_chows();
}

namespace {

// The chows that a tile could be part of. Some may run past the end of the suit. No table of melds
// has those, so they do no harm.
std::vector<MahList> chowsWith(uint8_t suit, MahCode mah)
{
    switch (suit) {
    case SUIT_CHARACTERS:
    case SUIT_BAMBOOS:
    case SUIT_DOTS:
        // The tile can be last, middle or first: for code 5 the chows start at 3, 4 and 5.
        return {chowFrom(mah - 2), chowFrom(mah - 1), chowFrom(mah)};
    case SUIT_WINDS: {
        std::vector<MahList> chows = {{MAH_EAST, MAH_SOUTH, MAH_WEST},
                                      {MAH_EAST, MAH_SOUTH, MAH_NORTH},
                                      {MAH_EAST, MAH_WEST, MAH_NORTH},
                                      {MAH_SOUTH, MAH_WEST, MAH_NORTH}};
        // Each of the four leaves out a different wind, so three remain for any given wind.
        std::erase_if(chows,
                      [mah](const MahList& chow) { return !CMahBaseFunc::is_sub_mah(chow, mah); });
        return chows;
    }
    case SUIT_DRAGONS:
        return {{MAH_RED, MAH_GREEN, MAH_WHITE}};
    default:
        return {};
    }
}

} // namespace

void CMahJudge::init_joker_chows()
{
    // Either setting is enough to keep these chows, since forming a chow with a joker and claiming
    // a discarded joker use the same list.
    if (m_data->can_joker_chow() || m_data->can_chow_joker())
        return;
    for (const MahCode joker : m_data->getgdd().jokerdata.jokers)
        for (const MahList& chow : chowsWith(m_rule->getsuit(joker), joker))
            m_rule->delchow(chow);
}

// Builds the meld of equal jokers, 3 for a pung and 4 for a kong, and removes it from the list
// that the member pointer selects.
void CMahJudge::dropJokerMelds(std::size_t size, bool (CMahRule::*drop)(const MahList&))
{
    for (const MahCode joker : m_data->getgdd().jokerdata.jokers)
        (m_rule.get()->*drop)(MahList(size, joker));
}

void CMahJudge::init_joker_pungs()
{
    if (!m_data->can_joker_pung())
        dropJokerMelds(3, &CMahRule::delpung);
}

void CMahJudge::init_joker_mkongs()
{
    // The same setting makes judgemkong refuse a discarded joker; here the meld itself disappears.
    if (!m_data->can_joker_mkong())
        dropJokerMelds(4, &CMahRule::delmkong);
}

void CMahJudge::init_joker_ckongs()
{
    if (!m_data->can_joker_ckong())
        dropJokerMelds(4, &CMahRule::delckong);
}

void CMahJudge::init_joker_tkongs()
{
    if (!m_data->can_joker_tkong())
        dropJokerMelds(4, &CMahRule::deltkong);
}

// A substitute is played as the tile that became the joker.
void CMahJudge::init_instd_chows()
{
    if (!m_data->get_have_instd())
        return;
    const TJOKERDATA& data = m_data->getgdd().jokerdata;
    for (const MahCode substitute : data.instds) {
        for (const MahCode joker : data.jokers) {
            const uint8_t suit = m_rule->getsuit(joker);
            if (suit == SUIT_DRAGONS || (suit == SUIT_WINDS && !m_data->get_zi_chow()))
                continue;
            // Each chow is a copy, because the joker in it is overwritten. For joker 5 and
            // substitute s, 3-4-5, 4-5-6 and 5-6-7 become 3-4-s, 4-s-6 and s-6-7.
            for (MahList chow : chowsWith(suit, joker)) {
                std::replace(chow.begin(), chow.end(), joker, substitute);
                m_rule->addchow(chow);
            }
        }
    }
}
