/*
 * Keeps the tiles in play as one list per class and the allowed melds in tables looked up by tile.
 * Successful edits to the class lists end in classesChanged, which rebuilds the per-tile lookups
 * that getsuit, have and find read; without that call they would go stale. Two flags remember
 * whether the chows and pungs added so far all have a usual shape.
 */
#include "MahRule.h"

#include <algorithm>

namespace {

// Three equal tiles, or three of a suit in a row.
bool isUsual(const MahList& meld)
{
    MahList mahs;
    CMahBaseFunc::sortmahs(meld, mahs);
    if (mahs.size() != 3)
        return false;
    const bool chow = isSuited(mahs[0]) && mahs[1] == mahs[0] + 1 && mahs[2] == mahs[1] + 1;
    // In sorted order, equal ends mean that the tile between them is equal too.
    return chow || mahs[0] == mahs[2];
}

} // namespace

void CMahRule::reset()
{
    clearmahs();
    clearchows();
    clearpungs();
    clearmkongs();
    clearckongs();
    cleartkongs();
}

void CMahRule::clearmahs()
{
    for (MahList& mahs : m_classes)
        mahs.clear();
    classesChanged();
}

bool CMahRule::add(uint8_t suit, MahCode mah, uint8_t count)
{
    if (suit < SUIT_CHARACTERS || suit > SUIT_FLOWERS)
        return false;
    // Copies go in at the end, so the order of the add calls decides what suitfirst and suitlast
    // report.
    m_classes[suit].insert(m_classes[suit].end(), count, mah);
    classesChanged();
    return true;
}

bool CMahRule::add_from_to(uint8_t suit, MahCode from, MahCode to, uint8_t count)
{
    bool added = true;
    // The counter is wider than a tile code, so it can pass even the highest one and end the loop.
    // The call stands before && so that later tiles still go in after a failure.
    for (int mah = from; mah <= to; ++mah)
        added = add(suit, static_cast<MahCode>(mah), count) && added;
    return added;
}

bool CMahRule::add_by_suit(uint8_t suit)
{
    // One copy each of 0x61 to 0x68 makes eight flowers; the other classes get four copies of each
    // code.
    if (suit == SUIT_FLOWERS)
        return add_from_to(suit, 0x61, 0x68, 1);
    return suit >= SUIT_CHARACTERS && suit <= SUIT_DRAGONS &&
           add_from_to(suit, MAH_SUITS[suit].first, MAH_SUITS[suit].last, 4);
}

bool CMahRule::del(MahCode mah, uint8_t count)
{
    // A tile that stands in several classes is taken from the lowest one.
    const uint8_t suit = getsuit(mah);
    if (suit == 0 || !delmahs(m_classes[suit], MahList(count, mah)))
        return false;
    classesChanged();
    return true;
}

// Everything that is asked often is kept by tile code.
void CMahRule::classesChanged()
{
    m_classBits.fill(0);
    m_inRange.fill(0);
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_FLOWERS; ++suit)
        for (const MahCode mah : m_classes[suit])
            m_classBits[mah] |= 1 << suit;
    // Marks the whole span from the first to the last entry of each class but flowers, gaps
    // included, so entries added out of ascending order could cut it short. An empty class reports
    // 0 as its first tile, which ends the inner loop at once.
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_DRAGONS; ++suit)
        for (std::size_t mah = suitfirst(suit); mah && mah <= suitlast(suit); ++mah)
            if (mah < m_inRange.size())
                m_inRange[mah] = 0xFF;
}

uint8_t CMahRule::getsuit(MahCode mah) const
{
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_FLOWERS; ++suit)
        if (isclass(mah, suit))
            return suit;
    return 0;
}

bool CMahRule::isfirst(MahCode mah) const
{
    return std::any_of(m_classes.begin(), m_classes.end(),
                       [mah](const MahList& mahs) { return !mahs.empty() && mahs.front() == mah; });
}

bool CMahRule::islast(MahCode mah) const
{
    return std::any_of(m_classes.begin(), m_classes.end(),
                       [mah](const MahList& mahs) { return !mahs.empty() && mahs.back() == mah; });
}

MahCode CMahRule::suitfirst(uint8_t suit) const
{
    return suit < m_classes.size() && !m_classes[suit].empty() ? m_classes[suit].front() : 0;
}

MahCode CMahRule::suitlast(uint8_t suit) const
{
    return suit < m_classes.size() && !m_classes[suit].empty() ? m_classes[suit].back() : 0;
}

bool CMahRule::check(MahCode mah)
{
    return std::any_of(
        std::begin(MAH_SUITS) + SUIT_CHARACTERS, std::end(MAH_SUITS),
        [mah](const MahSuitRange& range) { return mah >= range.first && mah <= range.last; });
}

MahCode CMahRule::mahval(MahCode mah, const TJOKERDATA& data)
{
    // Jokers are tested first, so a tile in both lists counts as a joker.
    if (isjoker(mah, data))
        return MAH_AS_JOKER;
    return !data.jokers.empty() && isinstd(mah, data) ? data.jokers.front() : mah;
}

bool CMahRule::have(const MahList& mahs, uint8_t classes) const
{
    return std::any_of(mahs.begin(), mahs.end(),
                       [&](MahCode mah) { return m_classBits[mah] & classes; });
}

bool CMahRule::find(const MahList& mahs, uint8_t classes, MahList& out) const
{
    // Collected apart and swapped in at the end, so out may be the same list as mahs.
    MahList found;
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_FLOWERS; ++suit)
        if (classes >> suit & 1)
            std::copy_if(mahs.begin(), mahs.end(), std::back_inserter(found),
                         [&](MahCode mah) { return isclass(mah, suit); });
    out.swap(found);
    return true;
}

void CMahRule::getclasses(uint8_t classes, MahList& out) const
{
    out.clear();
    for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_FLOWERS; ++suit)
        if (classes >> suit & 1)
            addmahs(out, m_classes[suit]);
}

void CMahRule::getmahs(uint8_t suit, MahList& out) const
{
    getclasses(suit >= SUIT_CHARACTERS && suit <= SUIT_FLOWERS ? 1 << suit : ALL, out);
}

void CMahRule::clearchows()
{
    clearmelds(m_chows);
    m_usualChows = true;
}

void CMahRule::clearpungs()
{
    clearmelds(m_pungs);
    m_usualPungs = true;
}

bool CMahRule::addchow(const MahList& meld)
{
    // One unusual chow turns the flag off, and later usual ones can't turn it on again; clearchows
    // does.
    m_usualChows = m_usualChows && isUsual(meld);
    return addmeld(m_chows, meld);
}

bool CMahRule::addpung(const MahList& meld)
{
    m_usualPungs = m_usualPungs && isUsual(meld);
    return addmeld(m_pungs, meld);
}

void CMahRule::clearmelds(MahMelds& table)
{
    for (std::vector<MahList>& melds : table)
        melds.clear();
}

bool CMahRule::addmeld(MahMelds& table, const MahList& meld)
{
    // A pung of equal tiles comes to the same list three times, and the search for a known equal
    // lets it in once.
    for (const MahCode mah : meld) {
        std::vector<MahList>& melds = table[mah];
        if (std::none_of(melds.begin(), melds.end(),
                         [&](const MahList& known) { return mahsequalex(known, meld); }))
            melds.push_back(meld);
    }
    return !meld.empty();
}

bool CMahRule::addmelds(bool (CMahRule::*add)(const MahList&), const std::vector<MahList>& melds)
{
    for (const MahList& meld : melds)
        (this->*add)(meld);
    return true;
}

bool CMahRule::delmeld(MahMelds& table, const MahList& meld)
{
    // The meld has to leave the list of each of its tiles, or a lookup by another one would still
    // find it.
    for (const MahCode mah : meld)
        std::erase_if(table[mah], [&](const MahList& known) { return mahsequalex(known, meld); });
    return !meld.empty();
}
