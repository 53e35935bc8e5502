/*
 * Holds the state of one hand of mahjong: rule settings, wall, jokers, recent actions, seats and
 * action powers, all kept in m_data. A draw takes the front tile of the wall, moves one of the two
 * wall positions on and records the tile in the action data. The recorded states and the tiles of
 * the last actions then decide which tile a seat wins with, so a state and its tile have to be
 * recorded together. Joker counts and stand queries share one rule: the tile held apart belongs to
 * the hand only when it is single.
 */
#include "MahData.h"

namespace {

// Only the position is compared; the tile in the mark plays no part.
bool marks(const std::vector<TWALLMAH>& marked, int16_t position)
{
    return std::any_of(marked.begin(), marked.end(),
                       [position](const TWALLMAH& mark) { return mark.index == position; });
}

uint8_t countJoker(const MahList& jokers, uint8_t index, const MahList& mahs)
{
    return index < jokers.size() ? CMahBaseFunc::countmah(mahs, jokers[index]) : 0;
}

// Over all jokers, each by its own index.
template <class Count> uint8_t sumOverJokers(const MahList& jokers, Count count)
{
    uint8_t sum = 0;
    // The bound on i keeps the cast exact: index 256 would turn into 0 and count the first joker
    // again.
    for (std::size_t i = 0; i < jokers.size() && i <= UINT8_MAX; ++i)
        sum = static_cast<uint8_t>(sum + count(static_cast<uint8_t>(i)));
    return sum;
}

uint8_t countArranged(const std::map<int16_t, MahList>& arranged, int16_t seat)
{
    const auto found = arranged.find(seat);
    return found == arranged.end() ? 0 : static_cast<uint8_t>(found->second.size());
}

// False leaves mahs as it was, which tells a seat without an entry from one whose entry is an
// empty list.
bool readArranged(const std::map<int16_t, MahList>& arranged, int16_t seat, MahList& mahs)
{
    const auto found = arranged.find(seat);
    if (found == arranged.end())
        return false;
    mahs = found->second;
    return true;
}

} // namespace

const TPLAYERMAHDATA CMahData::EMPTY;

// --- Rule settings ---------------------------------------------------------------------------

void CMahData::set_wall_nums(const std::string& text)
{
    // The text is kept as well as the total, because get_wall_mahs needs the single row sizes
    // again. "34,34,34,34" gives a wall of 136; the total has to fit into a uint8_t.
    m_data.wall_nums = text;
    std::vector<int16_t> sizes;
    stovn(text, ",", sizes);
    int32_t total = 0;
    for (const int16_t size : sizes)
        total += size;
    set_wall_all(static_cast<uint8_t>(total));
}

bool CMahData::clear_sep_types()
{
    m_data.sep_types.clear();
    return true;
}

bool CMahData::add_sep_type(int16_t type)
{
    m_data.sep_types.push_back(type);
    return true;
}

bool CMahData::get_sep_types(std::vector<int16_t>& types) const
{
    return assign(types, m_data.sep_types);
}

bool CMahData::have_sep_type(int16_t type) const
{
    return std::find(m_data.sep_types.begin(), m_data.sep_types.end(), type) !=
           m_data.sep_types.end();
}

bool CMahData::addGroup(std::vector<MahList>& groups, const MahList& mahs)
{
    if (mahs.empty())
        return false;
    groups.push_back(mahs);
    return true;
}

bool CMahData::delGroup(std::vector<MahList>& groups, const MahList& mahs)
{
    // Groups match in any order of their tiles, and only the first match goes, so a group that was
    // added twice stays once. An empty list matches nothing.
    const auto found = std::find_if(groups.begin(), groups.end(), [&mahs](const MahList& group) {
        return !mahs.empty() && mahsequalex(group, mahs);
    });
    if (found == groups.end())
        return false;
    groups.erase(found);
    return true;
}

bool CMahData::add_chow_by_suit(uint8_t suit)
{
    // The suit is an index into MAH_SUITS, so it is checked before the table is read.
    if (suit < SUIT_CHARACTERS || suit > SUIT_DRAGONS)
        return false;
    const auto [first, last] = MAH_SUITS[suit];
    if (suit == SUIT_WINDS) {
        // Any three different winds form a chow, so each one is left out in turn: without North it
        // is East, South, West.
        for (MahCode missing = last; missing >= first; --missing) {
            MahList winds = {MAH_EAST, MAH_SOUTH, MAH_WEST, MAH_NORTH};
            delmah(winds, missing);
            addchow(winds);
        }
        return true;
    }
    // The last chow starts two below the end of the suit: nine tiles give seven chows, three give
    // one.
    for (MahCode mah = first; mah + 2 <= last; ++mah)
        addchow(chowFrom(mah));
    return true;
}

bool CMahData::add_pung_by_suit(uint8_t suit)
{
    if (suit < SUIT_CHARACTERS || suit > SUIT_DRAGONS)
        return false;
    for (MahCode mah = MAH_SUITS[suit].first; mah <= MAH_SUITS[suit].last; ++mah)
        addpung(MahList(3, mah));
    return true;
}

bool CMahData::add_kong_by_suit(uint8_t suit)
{
    if (suit < SUIT_CHARACTERS || suit > SUIT_DRAGONS)
        return false;
    for (MahCode mah = MAH_SUITS[suit].first; mah <= MAH_SUITS[suit].last; ++mah)
        addkong(MahList(4, mah));
    return true;
}

bool CMahData::getchows(std::vector<MahList>& chows) const
{
    return assign(chows, m_data.chows);
}

bool CMahData::getpungs(std::vector<MahList>& pungs) const
{
    return assign(pungs, m_data.pungs);
}

bool CMahData::getkongs(std::vector<MahList>& kongs) const
{
    return assign(kongs, m_data.kongs);
}

// --- Dice and wall ---------------------------------------------------------------------------

bool CMahData::addchips(int32_t number, const TCHIPGROUP& chips)
{
    return assign(m_data.chips[number], chips);
}

bool CMahData::getchips(int32_t number, TCHIPGROUP& chips) const
{
    // Looked up with find, since an unknown number must give false and not create an entry.
    const auto found = m_data.chips.find(number);
    return found != m_data.chips.end() && assign(chips, found->second);
}

bool CMahData::set_chip_groups(const std::map<int32_t, TCHIPGROUP>& groups)
{
    return assign(m_data.chips, groups);
}

bool CMahData::get_chip_groups(std::map<int32_t, TCHIPGROUP>& groups) const
{
    return assign(groups, m_data.chips);
}

MahCode CMahData::popwall()
{
    // 0 stands for no tile, so an exhausted wall can be told from a draw.
    if (m_data.walls.empty())
        return 0;
    const MahCode mah = m_data.walls.front();
    m_data.walls.erase(m_data.walls.begin());
    return mah;
}

int16_t CMahData::get_next_asc(int16_t position) const
{
    // Counts downwards in spite of the name, and from 0 goes round to the end: with 136 places 5
    // leads to 4 and 0 to 135.
    return static_cast<int16_t>((position > 0 ? position : m_data.wall_all) - 1);
}

int16_t CMahData::get_next_desc(int16_t position) const
{
    // The opposite direction to get_next_asc: with 136 places 4 leads to 5 and 135 to 0.
    return position + 1 >= m_data.wall_all ? 0 : static_cast<int16_t>(position + 1);
}

// Positions come from peers too: a wall without any legal place must not hold the game up.
int16_t CMahData::get_next_legal_asc()
{
    // The present place is tested first, so nothing moves when it is legal. The place found is
    // stored, and a second call without a draw gives the same one.
    for (int step = 0; step < m_data.wall_all && skipped(m_data.asc); ++step)
        m_data.asc = get_next_asc(m_data.asc);
    return m_data.asc;
}

int16_t CMahData::get_next_legal_desc()
{
    for (int step = 0; step < m_data.wall_all && skipped(m_data.desc); ++step)
        m_data.desc = get_next_desc(m_data.desc);
    return m_data.desc;
}

MahCode CMahData::draw(int16_t position)
{
    // Both ends draw from the front of the same list. The position only says where on the table
    // the tile was taken from and has no bearing on which tile it is.
    m_data.actiondata.just_took = popwall();
    m_data.actiondata.just_index = position;
    return m_data.actiondata.just_took;
}

MahCode CMahData::takeasc()
{
    const int16_t position = get_next_legal_asc();
    // The stored position moves past the place just used and may land on a skipped one; the next
    // take sorts that out. From 10, with 10 skipped, the tile is taken at 9 and 8 is stored.
    m_data.asc = get_next_asc(position);
    return draw(position);
}

MahCode CMahData::takedesc()
{
    const int16_t position = get_next_legal_desc();
    m_data.desc = get_next_desc(position);
    return draw(position);
}

bool CMahData::specify(const MahList& mahs)
{
    // Brings the named tiles to the front in their order by swapping. For {3,1} the wall {1,2,3,4}
    // becomes {3,2,1,4} and then {3,1,2,4}. The search starts at next, so tiles already placed
    // stay put, and a tile that isn't found is passed over without using up a place.
    auto next = m_data.walls.begin();
    for (const MahCode mah : mahs) {
        const auto found = std::find(next, m_data.walls.end(), mah);
        if (found != m_data.walls.end())
            std::iter_swap(next++, found);
    }
    return true;
}

bool CMahData::addopen(const TWALLMAH& open)
{
    m_data.opens.push_back(open);
    return true;
}

bool CMahData::addinvld(const TWALLMAH& invld)
{
    m_data.invlds.push_back(invld);
    return true;
}

bool CMahData::isopen(int16_t position) const
{
    return marks(m_data.opens, position);
}

bool CMahData::isinvld(int16_t position) const
{
    return marks(m_data.invlds, position);
}

bool CMahData::get_wall_mahs(std::vector<MahList>& walls) const
{
    walls.clear();
    std::vector<uint16_t> sizes;
    stovn(m_data.wall_nums, ",", sizes);
    MahList ring;
    // New places are 0, which means empty here and lets the later steps see what is still
    // unfilled.
    for (const uint16_t size : sizes)
        ring.resize(ring.size() + size);
    const auto inRing = [&ring](int16_t position) {
        return position >= 0 && static_cast<std::size_t>(position) < ring.size();
    };
    // The invalid marks come second and win where both lists name the same place. Marks outside
    // the ring are dropped.
    for (const auto* marked : {&m_data.opens, &m_data.invlds})
        for (const TWALLMAH& mark : *marked)
            if (inRing(mark.index))
                ring[mark.index] = mark.mah;

    // Face down: only that something lies there matters, not which tile.
    MahList rest = m_data.walls;
    int16_t position = m_data.asc;
    // Walks from asc to desc, both included, and leaves marked places as they are. With four
    // places, asc 1 and desc 2 it visits 1, 0, 3, 2. The step limit ends the walk even if desc is
    // never met.
    for (int step = 0; step < m_data.wall_all && !rest.empty(); ++step) {
        if (inRing(position) && ring[position] == 0) {
            ring[position] = rest.back();
            rest.pop_back();
        }
        if (position == m_data.desc)
            break;
        position = get_next_asc(position);
    }

    // Cuts the ring back into rows; the sizes are the same ones it was built from, so the last row
    // ends exactly at its end.
    auto from = ring.begin();
    for (const uint16_t size : sizes) {
        walls.emplace_back(from, from + size);
        from += size;
    }
    return true;
}

// --- Jokers ----------------------------------------------------------------------------------

bool CMahData::isjokers(const MahList& mahs) const
{
    // all_of holds for an empty list, hence the separate test: no tiles are not jokers.
    return !mahs.empty() &&
           std::all_of(mahs.begin(), mahs.end(), [this](MahCode mah) { return isjoker(mah); });
}

bool CMahData::get_mahs_joker(const MahList& mahs, uint8_t index, MahList& out) const
{
    if (index >= m_data.jokerdata.jokers.size())
        return false;
    findmah(mahs, m_data.jokerdata.jokers[index], out);
    return true;
}

uint8_t CMahData::get_mahs_joker_cnt(const MahList& mahs, uint8_t index) const
{
    return countJoker(m_data.jokerdata.jokers, index, mahs);
}

uint8_t CMahData::get_comb_joker_cnt(int16_t seat, uint8_t index) const
{
    uint8_t sum = 0;
    // Counts the tiles that really lie in the melds, not the patterns they stand for.
    for (const TCOMB& comb : playerOrEmpty(seat).combs)
        sum = static_cast<uint8_t>(sum + get_mahs_joker_cnt(comb.mahs, index));
    return sum;
}

uint8_t CMahData::get_stand_joker_cnt(int16_t seat, uint8_t index) const
{
    const Seat& owner = playerOrEmpty(seat);
    // A danfang of several tiles is left out, as in getstands and havestand; the three have to
    // keep the same rule.
    const uint8_t apart = owner.danfang.size() == 1 ? get_mahs_joker_cnt(owner.danfang, index) : 0;
    return static_cast<uint8_t>(get_mahs_joker_cnt(owner.hands, index) + apart);
}

uint8_t CMahData::get_played_joker_cnt(int16_t seat, uint8_t index) const
{
    return get_mahs_joker_cnt(playerOrEmpty(seat).playeds, index);
}

uint8_t CMahData::get_out_joker_cnt(int16_t seat, uint8_t index) const
{
    return get_mahs_joker_cnt(playerOrEmpty(seat).outs, index);
}

uint8_t CMahData::get_player_joker_cnt(int16_t seat, uint8_t index) const
{
    // Jokers that the seat has discarded aren't included; get_played_joker_cnt has those.
    return static_cast<uint8_t>(get_comb_joker_cnt(seat, index) + get_stand_joker_cnt(seat, index) +
                                get_out_joker_cnt(seat, index));
}

bool CMahData::get_mahs_jokers(const MahList& mahs, MahList& out) const
{
    return findmahs(mahs, m_data.jokerdata.jokers, out);
}

uint8_t CMahData::get_mahs_jokers_cnt(const MahList& mahs) const
{
    // Adds up joker by joker, so a code listed twice among the jokers counts twice here, while
    // get_mahs_jokers gives each tile once.
    return sumOverJokers(m_data.jokerdata.jokers,
                         [&](uint8_t i) { return get_mahs_joker_cnt(mahs, i); });
}

uint8_t CMahData::get_comb_jokers_cnt(int16_t seat) const
{
    return sumOverJokers(m_data.jokerdata.jokers,
                         [&](uint8_t i) { return get_comb_joker_cnt(seat, i); });
}

uint8_t CMahData::get_stand_jokers_cnt(int16_t seat) const
{
    return sumOverJokers(m_data.jokerdata.jokers,
                         [&](uint8_t i) { return get_stand_joker_cnt(seat, i); });
}

uint8_t CMahData::get_played_jokers_cnt(int16_t seat) const
{
    return sumOverJokers(m_data.jokerdata.jokers,
                         [&](uint8_t i) { return get_played_joker_cnt(seat, i); });
}

uint8_t CMahData::get_out_jokers_cnt(int16_t seat) const
{
    return sumOverJokers(m_data.jokerdata.jokers,
                         [&](uint8_t i) { return get_out_joker_cnt(seat, i); });
}

uint8_t CMahData::get_player_jokers_cnt(int16_t seat) const
{
    return sumOverJokers(m_data.jokerdata.jokers,
                         [&](uint8_t i) { return get_player_joker_cnt(seat, i); });
}

// --- The hand and its turns ------------------------------------------------------------------

bool CMahData::set_quan_feng(MahCode wind)
{
    // A refused wind leaves the former one in force.
    if (suitOf(wind) != SUIT_WINDS || wind < MAH_EAST || wind > MAH_NORTH)
        return false;
    m_data.pandata.quan_feng = wind;
    return true;
}

bool CMahData::addstate(uint8_t state)
{
    std::vector<uint8_t>& states = m_data.actiondata.states;
    // The newest state is at the front, so an index means how many actions ago. Once max_state is
    // passed, the oldest drops off.
    states.insert(states.begin(), state);
    if (states.size() > m_data.actiondata.max_state)
        states.pop_back();
    return true;
}

uint8_t CMahData::getstate(uint32_t index) const
{
    const std::vector<uint8_t>& states = m_data.actiondata.states;
    // Anything older than the kept states reads as TURN_NONE. _IsFanTypeGangPiao looks 8 * jokers
    // + 1 back, so with two jokers max_state must be at least 18 for it to see the kong.
    return index < states.size() ? states[index] : static_cast<uint8_t>(TURN_NONE);
}

int16_t CMahData::get_hu_seat(uint8_t place) const
{
    for (int16_t seat = 0; seat < m_data.max_player; ++seat)
        if (get_hu_idx(seat) == place)
            return seat;
    // 0 is also a seat, so a caller has to know that the place was given to someone.
    return 0;
}

int16_t CMahData::counthu() const
{
    int16_t winners = 0;
    // The comparison adds 1 for each seat that has won.
    for (int16_t seat = 0; seat < m_data.max_player; ++seat)
        winners += get_hu_type(seat) != HU_NONE;
    return winners;
}

void CMahData::addresult(const std::string& text)
{
    if (!m_data.result.empty())
        m_data.result += ';';
    m_data.result += text;
}

// --- Seats -----------------------------------------------------------------------------------

bool CMahData::set_player_data(int16_t seat, const TPLAYERMAHDATA& data)
{
    return assign(entry(seat), data);
}

bool CMahData::get_player_data(int16_t seat, TPLAYERMAHDATA& data) const
{
    const Seat* const owner = player(seat);
    return owner && assign(data, *owner);
}

bool CMahData::getstands(int16_t seat, MahList& mahs) const
{
    const Seat* const owner = player(seat);
    // An unknown seat leaves mahs as it was and still gives true, so callers pass in an empty
    // list, as havestands and is_play_lmt do.
    if (owner) {
        mahs = owner->hands;
        if (owner->danfang.size() == 1)
            mahs.push_back(owner->danfang.front());
    }
    return true;
}

bool CMahData::havestand(int16_t seat, MahCode mah) const
{
    const Seat& owner = playerOrEmpty(seat);
    return is_sub_mah(owner.hands, mah) ||
           (owner.danfang.size() == 1 && owner.danfang.front() == mah);
}

bool CMahData::havestands(int16_t seat, const MahList& mahs) const
{
    MahList stands;
    getstands(seat, stands);
    // Tiles are needed as often as they are named, and an empty list gives false.
    return is_sub_mahs(stands, mahs);
}

bool CMahData::get_hu_stands(int16_t seat, MahList& mahs) const
{
    if (const Seat* const owner = player(seat))
        mahs = owner->hands;
    // A seat wins with the tile that it has drawn itself, or with one that another seat put down.
    const uint8_t state = getstate(0);
    // The seat that acted: after a discard the one recorded with it, otherwise the one whose turn
    // it is.
    const bool isOwn = seat == (state == TURN_PLAY ? get_just_seat() : get_who_play());
    // After a draw only the drawing seat gets the tile, otherwise only the others: if seat 2
    // draws, just seat 2 has just_took added; if it discards, just_played goes to every seat but
    // 2. A drawn end adds to each seat its own tile held apart.
    if (m_data.end_type == HU_DRAWN_HAND || (state == TURN_TAKE ? isOwn : !isOwn))
        addWinningTile(seat, mahs);
    return true;
}

bool CMahData::get_hu_danfang(int16_t seat, MahList& mahs) const
{
    // Unlike get_hu_stands, this doesn't ask whose tile it was, so it gives the tile of the last
    // action for any seat.
    mahs.clear();
    addWinningTile(seat, mahs);
    return true;
}

// That of the last action; after a drawn end the one held apart.
void CMahData::addWinningTile(int16_t seat, MahList& mahs) const
{
    const TACTIONDATA& turn = m_data.actiondata;
    if (m_data.end_type == HU_DRAWN_HAND) {
        addmahs(mahs, value(seat, &Seat::danfang));
        return;
    }
    switch (getstate(0)) {
    case TURN_TAKE:
        mahs.push_back(turn.just_took);
        break;
    case TURN_PLAY:
        mahs.push_back(turn.just_played);
        break;
    case TURN_REPLACE:
        mahs.push_back(turn.just_replaced);
        break;
    // The tile of a kong counts because it can be robbed.
    case TURN_MKONG:
    case TURN_CKONG:
    case TURN_TKONG:
        mahs.push_back(turn.just_kong);
        break;
    default:
        break;
    }
}

bool CMahData::delcomb(int16_t seat, const TCOMB& comb)
{
    // The qualified name is needed, as this method hides the one in the base class. checkseat
    // comes first, so entry isn't reached with a seat that it turns down.
    return checkseat(seat) && CMahBaseFunc::delcomb(entry(seat).combs, comb);
}

bool CMahData::havecomb(int16_t seat, const TCOMB& comb) const
{
    return is_sub_comb(playerOrEmpty(seat).combs, comb);
}

bool CMahData::havecombs(int16_t seat, const std::vector<TCOMB>& combs) const
{
    return is_sub_combs(playerOrEmpty(seat).combs, combs);
}

uint8_t CMahData::countKongs(int16_t seat, uint8_t flag, uint8_t invalid) const
{
    const auto kongs = std::ranges::count(playerOrEmpty(seat).combs, flag, &TCOMB::flag);
    // Several seats can have robbed the same one.
    return static_cast<uint8_t>(std::max<std::ptrdiff_t>(kongs - invalid, 0));
}

uint8_t CMahData::countmkong(int16_t seat) const
{
    return countKongs(seat, COMB_MKONG, get_invld_mkong(seat));
}

uint8_t CMahData::countckong(int16_t seat) const
{
    return countKongs(seat, COMB_CKONG, get_invld_ckong(seat));
}

uint8_t CMahData::counttkong(int16_t seat) const
{
    return countKongs(seat, COMB_TKONG, get_invld_tkong(seat));
}

uint8_t CMahData::countlkong(int16_t seat) const
{
    return countKongs(seat, COMB_LKONG, get_invld_lkong(seat));
}

uint8_t CMahData::countkong(int16_t seat) const
{
    // Robbed kongs count here, since 0 is passed for the invalid ones. Those flagged COMB_LKONG
    // don't count.
    return static_cast<uint8_t>(countKongs(seat, COMB_MKONG, 0) + countKongs(seat, COMB_CKONG, 0) +
                                countKongs(seat, COMB_TKONG, 0));
}

bool CMahData::delhand(int16_t seat, MahCode mah)
{
    return checkseat(seat) && delmah(entry(seat).hands, mah);
}

bool CMahData::delhands(int16_t seat, const MahList& mahs)
{
    return checkseat(seat) && delmahs(entry(seat).hands, mahs);
}

bool CMahData::del_hand_forc(int16_t seat, MahCode mah)
{
    return checkseat(seat) && del_mah_forc(entry(seat).hands, mah);
}

bool CMahData::del_hands_forc(int16_t seat, const MahList& mahs)
{
    return checkseat(seat) && del_mahs_forc(entry(seat).hands, mahs);
}

bool CMahData::setdanfang(int16_t seat, MahCode mah)
{
    // A list of exactly one tile is what the stand queries look for.
    return change(seat, &Seat::danfang, {mah});
}

MahCode CMahData::newest(int16_t seat, MahList Seat::*field, int32_t index) const
{
    const MahList& mahs = playerOrEmpty(seat).*field;
    // Counts back from the latest tile: in {4,7,9} index 0 is 9 and index 2 is 4. Index 3 or a
    // negative one gives 0.
    return index >= 0 && static_cast<std::size_t>(index) < mahs.size() ? mahs.rbegin()[index] : 0;
}

bool CMahData::clear_play_lmts(int16_t seat)
{
    // With no limits there is nothing to clear, and the update flag isn't raised for it.
    return checkseat(seat) && (count_play_lmts(seat) == 0 || set_play_lmts(seat, {}));
}

bool CMahData::set_play_lmts(int16_t seat, const MahList& mahs)
{
    // The update flag follows only when the change itself went through.
    return change(seat, &Seat::play_lmts, mahs) && set_update_play_lmt(seat, true);
}

bool CMahData::add_play_lmt(int16_t seat, MahCode mah)
{
    return add(seat, &Seat::play_lmts, mah) && set_update_play_lmt(seat, true);
}

bool CMahData::is_play_lmt(int16_t seat, MahCode mah) const
{
    if (!checkseat(seat))
        return false;
    // A tile is barred when no free copy is left: holding {5,5,8}, a limit of {5} still allows a
    // 5, {5,5} doesn't. A tile that isn't held counts as barred too. The limits have to be part of
    // the standing tiles, because delmahs takes away all of them or none.
    MahList free;
    getstands(seat, free);
    delmahs(free, value(seat, &Seat::play_lmts));
    return !is_sub_mah(free, mah);
}

void CMahData::clear_all_cancel()
{
    for (int16_t seat = 0; seat < m_data.max_player; ++seat)
        setcancel(seat, false);
}

// --- Action powers ---------------------------------------------------------------------------

bool CMahData::set_act_power(int16_t seat, int32_t powers)
{
    return checkseat(seat) && assign(m_data.act_powers[seat], powers);
}

bool CMahData::get_act_power(int16_t seat, int32_t& powers) const
{
    if (!checkseat(seat))
        return false;
    const auto found = m_data.act_powers.find(seat);
    // A seat at the table without an entry has no powers; only a bad seat gives false.
    powers = found == m_data.act_powers.end() ? 0 : found->second;
    return true;
}

bool CMahData::add_act_power(int16_t seat, int32_t bits)
{
    int32_t powers = 0;
    // Reads before it writes, so powers granted earlier stay, and a bad seat stops it before
    // anything is stored.
    return get_act_power(seat, powers) && set_act_power(seat, powers | bits);
}

bool CMahData::del_act_power(int16_t seat, int32_t bits)
{
    int32_t powers = 0;
    return get_act_power(seat, powers) && set_act_power(seat, powers & ~bits);
}

bool CMahData::is_act_power(int16_t seat, int32_t bits) const
{
    int32_t powers = 0;
    // One of the asked bits is enough: powers 5 and bits 6 share the 4 and give true. Bits 0 never
    // match.
    return get_act_power(seat, powers) && (powers & bits) != 0;
}

bool CMahData::get_act_powers(std::map<int16_t, int32_t>& powers) const
{
    return assign(powers, m_data.act_powers);
}

// --- Arranged tiles --------------------------------------------------------------------------

uint8_t CMahData::countspecfs(int16_t seat) const
{
    // 0 can mean no entry or an empty one; getspecfs tells the two apart by its result.
    return countArranged(m_data.specfs, seat);
}

bool CMahData::getspecfs(int16_t seat, MahList& mahs) const
{
    return readArranged(m_data.specfs, seat, mahs);
}

uint8_t CMahData::count_specf_danfang(int16_t seat) const
{
    return countArranged(m_data.specf_danfang, seat);
}

bool CMahData::get_specf_danfang(int16_t seat, MahList& mahs) const
{
    // Kept apart from specfs, so a seat can have tiles arranged in one map and none in the other.
    return readArranged(m_data.specf_danfang, seat, mahs);
}
