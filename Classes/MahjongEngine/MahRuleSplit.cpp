/*
 * Finds the ways in which a hand splits into a winning shape, and the pairs and knitted straights
 * in it. A hand is parted into plain tiles and jokers. Splitter takes a starting group (straight,
 * pair or single) out of that stock, covers the first tile left with one meld after another,
 * recurses, and puts the tiles back on the way out. A complete split goes to a visitor, whose
 * false answer travels up through the calls and ends the search. Shapes that are judged as a whole
 * skip the search and reach the visitor as one group.
 */
#include "WinTable.h"

#include <algorithm>
#include <bitset>

namespace {

// More than any hand has. A peer can send more, and with many jokers nobody would see the end of
// it.
constexpr std::size_t kMostTiles = 20;

// The six ways to deal the rank rows 1-4-7, 2-5-8 and 3-6-9 to the three suits, one row to a suit.
const MahList kKnittedRows[] = {
    {0x11, 0x14, 0x17, 0x22, 0x25, 0x28, 0x33, 0x36, 0x39},
    {0x11, 0x14, 0x17, 0x32, 0x35, 0x38, 0x23, 0x26, 0x29},
    {0x21, 0x24, 0x27, 0x12, 0x15, 0x18, 0x33, 0x36, 0x39},
    {0x21, 0x24, 0x27, 0x32, 0x35, 0x38, 0x13, 0x16, 0x19},
    {0x31, 0x34, 0x37, 0x12, 0x15, 0x18, 0x23, 0x26, 0x29},
    {0x31, 0x34, 0x37, 0x22, 0x25, 0x28, 0x13, 0x16, 0x19},
};
const MahList kHonours = {0x41, 0x42, 0x43, 0x44, 0x51, 0x52, 0x53};

TCOMB groupOf(uint8_t flag, const MahList& mahs, const MahList& patmahs)
{
    TCOMB group;
    group.mahs = mahs;
    group.patmahs = patmahs;
    group.flag = flag;
    return group;
}

// The tiles of a hand that are not in a group yet. Jokers take the place of tiles that are missing.
class LooseTiles
{
public:
    // Must hold before a hand goes to the constructor, which fills arrays of kMostTiles places
    // without looking at their bounds. Jokers count too.
    static bool accept(const MahList& mahs) { return mahs.size() <= kMostTiles; }

    LooseTiles(const MahList& mahs, const TJOKERDATA& data)
    {
        for (const MahCode mah : mahs) {
            if (CMahRule::isjoker(mah, data)) {
                m_isJoker.set(mah);
                m_jokers[m_allJokers++] = mah;
            } else {
                m_plain[m_left++] = mah;
                m_tabled &= CMahRule::check(mah) && suitOf(mah) <= SUIT_DRAGONS;
            }
        }
        // Runs from the back, so the copies count down towards the end of the hand: 0x11 0x25 0x11
        // gives 2, 1, 1. It also brings m_counts to its full numbers, which the table test below
        // needs.
        for (std::size_t i = m_left; i-- > 0;)
            m_copies[i] = ++m_counts[m_plain[i]];
        m_tabled = m_tabled && fitTable(tableCounts());
    }

    std::size_t plain() const { return m_left; }
    std::size_t jokers() const { return m_allJokers - m_usedJokers; }
    std::size_t size() const { return plain() + jokers(); }
    std::size_t usedJokers() const { return m_usedJokers; }
    MahList jokersFrom(std::size_t first, std::size_t count) const
    {
        return MahList(m_jokers.begin() + first, m_jokers.begin() + first + count);
    }
    MahList nextJokers(std::size_t count) const { return jokersFrom(m_usedJokers, count); }
    // The first plain tile in hand order. It stands at place or later.
    MahCode first(std::size_t& place) const
    {
        // Taken copies count as the front ones. For 0x11 three times the places hold 3, 2, 1; with
        // one copy gone the count is 2, so 3 > 2 skips the first place and the second is the
        // answer. At least one plain tile must be left, or nothing stops the loop.
        while (m_copies[place] > m_counts[m_plain[place]])
            ++place;
        return m_plain[place];
    }
    // False when they surely do not split into chows of suited tiles and pungs.
    bool maySplit(bool withPair) const
    {
        // Tiles that the table does not know cannot be ruled out, so the search has to decide.
        if (!m_tabled)
            return true;
        const TLACK lack = lackOf(tableCounts());
        const auto free = static_cast<int32_t>(jokers());
        return withPair ? lack.splits3n2(free) : lack.splits3n(free);
    }

    // Jokers are only counted here, so a group must name the next ones, as nextJokers() gives
    // them. Groups go back through giveBack() in reverse order; otherwise a joker that is still in
    // a group would be dealt out again.
    void take(const MahList& mahs)
    {
        for (const MahCode mah : mahs)
            if (m_isJoker[mah]) {
                ++m_usedJokers;
            } else {
                --m_counts[mah];
                --m_left;
            }
    }
    void giveBack(const MahList& mahs)
    {
        for (const MahCode mah : mahs)
            if (m_isJoker[mah]) {
                --m_usedJokers;
            } else {
                ++m_counts[mah];
                ++m_left;
            }
    }

    // Takes the tiles of a pattern. Gaps get a bit for each tile that a joker replaces.
    bool fill(const MahList& pattern, uint64_t& gaps)
    {
        gaps = 0;
        if (pattern.size() > size())
            return false;
        for (std::size_t i = 0; i < pattern.size(); ++i) {
            uint8_t& count = m_counts[pattern[i]];
            if (count > 0) {
                --count;
                --m_left;
            } else {
                gaps |= uint64_t{1} << i;
                ++m_usedJokers;
            }
        }
        // The loop may draw more jokers than there are, and jokers() would then wrap around, so an
        // overdrawn pattern is put back at once. With 0x11, 0x13 and one joker left, the pattern
        // 0x11 0x12 0x13 succeeds and gaps is 0b010.
        if (m_usedJokers <= m_allJokers)
            return true;
        clear(pattern, gaps);
        return false;
    }
    // Undoes fill() for the same pattern. Only the gaps tell which places were paid for with a
    // joker, so they must be the ones that fill() gave.
    void clear(const MahList& pattern, uint64_t gaps)
    {
        for (std::size_t i = 0; i < pattern.size(); ++i)
            if (gaps >> i & 1) {
                --m_usedJokers;
            } else {
                ++m_counts[pattern[i]];
                ++m_left;
            }
    }
    // The tiles that filled a pattern, with the jokers from this one on.
    void write(const MahList& pattern, uint64_t gaps, std::size_t& joker, MahList& mahs) const
    {
        mahs = pattern;
        for (std::size_t i = 0; gaps >> i; ++i)
            if (gaps >> i & 1)
                mahs[i] = m_jokers[joker++];
    }

    std::vector<TCOMB> singles() const
    {
        std::vector<TCOMB> result;
        for (const MahCode mah : kinds())
            result.push_back(groupOf(COMB_SEP_SINGLE, {mah}, {mah}));
        if (jokers() >= 1)
            result.push_back(groupOf(COMB_SEP_SINGLE, nextJokers(1), nextJokers(1)));
        return result;
    }
    // Natural pairs come first and the pair of jokers last; Splitter::pairs() relies on this
    // order. A tile with two copies is listed with a joker as well, because a meld may need the
    // second copy.
    std::vector<TCOMB> pairs() const
    {
        const MahList kinds = this->kinds();
        std::vector<TCOMB> result;
        for (const MahCode mah : kinds)
            if (m_counts[mah] >= 2)
                result.push_back(groupOf(COMB_SEP_PAIR, {mah, mah}, {mah, mah}));
        if (jokers() >= 1)
            for (const MahCode mah : kinds)
                result.push_back(groupOf(COMB_SEP_PAIR, {mah, m_jokers[m_usedJokers]}, {mah, mah}));
        if (jokers() >= 2)
            result.push_back(groupOf(COMB_SEP_JOKER_PAIR, nextJokers(2), nextJokers(2)));
        return result;
    }
    std::vector<TCOMB> knittedStraights()
    {
        std::vector<TCOMB> result;
        for (const MahList& row : kKnittedRows) {
            std::size_t joker = m_usedJokers;
            uint64_t gaps;
            if (!fill(row, gaps))
                continue;
            // The fill was only a trial: each row is tested against the same stock. The first free
            // joker was noted before fill() moved on, and write() needs just that and the gaps.
            clear(row, gaps);
            result.push_back(groupOf(COMB_SEP_SPECIAL, {}, row));
            write(row, gaps, joker, result.back().mahs);
        }
        return result;
    }

private:
    MahList kinds() const
    {
        MahList result;
        for (std::size_t mah = 0; mah < m_counts.size(); ++mah)
            if (m_counts[mah] > 0)
                result.push_back(static_cast<MahCode>(mah));
        return result;
    }
    MahCountsView tableCounts() const { return std::span(m_counts).first<MahCountsView::extent>(); }

    std::array<uint8_t, 256> m_counts{}; // plain tiles that are left
    std::size_t m_left = 0;
    std::array<MahCode, kMostTiles> m_plain;  // all of them, in hand order
    std::array<uint8_t, kMostTiles> m_copies; // of the tile at this place, from here to the end
    bool m_tabled = true;                     // the win table knows all plain tiles
    std::array<MahCode, kMostTiles> m_jokers;
    std::size_t m_allJokers = 0;
    std::size_t m_usedJokers = 0; // always the front ones
    std::bitset<256> m_isJoker;
};

// Takes a hand apart group by group and shows every complete split. Groups are only written down
// when a split is complete, in one record that is used again and again: most ways lead nowhere.
// Every step answers whether the visitor wants to go on.
class Splitter
{
public:
    // Usual melds are suited chows and pungs of equal tiles, which the win table knows.
    Splitter(const LooseTiles& tiles, const MahMelds& chows, const MahMelds& pungs, bool usualMelds,
             int16_t type, const CMahRule::SplitVisitor& visit)
        : m_tiles(tiles), m_chows(chows), m_pungs(pungs), m_usualMelds(usualMelds), m_visit(visit)
    {
        m_hand.septype = type;
    }
    bool found() const { return m_found; }

    // Tests the table before the first pair and again after each pair, to drop hopeless branches
    // early. This works for usual melds only, as the table knows no others. A dead end answers
    // true, which means "go on", not "found".
    bool pairAndThrees()
    {
        if (m_usualMelds && !m_tiles.maySplit(true))
            return true;
        for (const TCOMB& pair : m_tiles.pairs())
            if (!with(pair, [this] {
                    return (m_usualMelds && !m_tiles.maySplit(false)) || groupsOf(3, 0);
                }))
                return false;
        return true;
    }
    bool straightPairAndThrees()
    {
        for (const TCOMB& straight : m_tiles.knittedStraights())
            if (!with(straight, [this] { return pairAndThrees(); }))
                return false;
        return true;
    }
    // One starting pair is enough, since the order of pairs makes no difference here. The front
    // one is a natural pair if the hand has any, so no joker is spent early. At most one split is
    // shown.
    bool pairs()
    {
        const std::vector<TCOMB> pairs = m_tiles.pairs();
        return pairs.empty() || with(pairs.front(), [this] { return groupsOf(2, 0); });
    }
    // Each kind of tile, and then a joker, takes its turn as the odd one: 17 tiles less one leave
    // 16, or eight pairs.
    bool singleAndPairs()
    {
        for (const TCOMB& single : m_tiles.singles())
            if (!with(single, [this] { return groupsOf(2, 0); }))
                return false;
        return true;
    }

private:
    struct Meld
    {
        uint8_t flag;
        const MahList* pattern;
        uint64_t gaps;
    };

    // A group that the search starts from.
    template <class Rest> bool with(const TCOMB& group, Rest rest)
    {
        m_tiles.take(group.mahs);
        // Read after the group has taken its jokers, so that show() deals out the ones behind
        // them. It is not restored, because every way to show() passes through with(), and the
        // innermost call sets it anew.
        m_meldJoker = m_tiles.usedJokers();
        m_hand.combs.resize(std::max(m_hand.combs.size(), m_first + 1));
        m_hand.combs[m_first++] = group;
        const bool goOn = rest();
        --m_first;
        m_tiles.giveBack(group.mahs);
        return goOn;
    }

    // Splits what is left: every meld of the first tile, each with everything that it leaves.
    bool groupsOf(std::size_t size, std::size_t place)
    {
        // Jokers count here as well. 14 tiles less a pair leave 12, which divides by 3; a
        // remainder means that no split exists on this path.
        if (size == 3 ? m_tiles.size() % 3 : m_tiles.size() % 2)
            return true;
        if (m_tiles.plain() == 0)
            return show(size);
        const MahCode mah = m_tiles.first(place);
        // The temporary list lives until meld() returns, so its address in m_melds stays good for
        // the whole recursion below.
        if (size == 2)
            return meld(COMB_SEP_PAIR, MahList(2, mah), size, place);
        for (const MahList& chow : m_chows[mah])
            if (!meld(COMB_SEP_CHOW, chow, size, place))
                return false;
        for (const MahList& pung : m_pungs[mah])
            if (!meld(COMB_SEP_PUNG, pung, size, place))
                return false;
        return true;
    }
    bool meld(uint8_t flag, const MahList& pattern, std::size_t size, std::size_t place)
    {
        uint64_t gaps;
        if (!m_tiles.fill(pattern, gaps))
            return true;
        m_melds[m_meldCount++] = {flag, &pattern, gaps};
        const bool goOn = groupsOf(size, place);
        --m_meldCount;
        m_tiles.clear(pattern, gaps);
        return goOn;
    }

    // The groups that the search started from, the melds, and groups of the jokers that are left.
    bool show(std::size_t size)
    {
        // No plain tile is left and the rest divides by size, so the jokers make whole groups.
        // Take a hand with four jokers, one in the pair and none in the melds: three remain and
        // form one more group, written from joker 1 on.
        m_hand.combs.resize(m_first + m_meldCount + m_tiles.jokers() / size);
        auto comb = m_hand.combs.begin() + m_first;
        std::size_t joker = m_meldJoker;
        for (std::size_t i = 0; i < m_meldCount; ++i, ++comb) {
            m_tiles.write(*m_melds[i].pattern, m_melds[i].gaps, joker, comb->mahs);
            comb->patmahs = *m_melds[i].pattern;
            comb->flag = m_melds[i].flag;
            comb->seat = -1;
        }
        for (; comb != m_hand.combs.end(); ++comb, joker += size) {
            const MahList jokers = m_tiles.jokersFrom(joker, size);
            *comb = groupOf(size == 3 ? COMB_SEP_JOKERS : COMB_SEP_JOKER_PAIR, jokers, jokers);
        }
        // Set before the visitor is asked, so has_hu_stands() gets true although its visitor
        // declines the first split. The visitor sees the shared record, which the next split
        // overwrites, so it must copy what it wants to keep.
        m_found = true;
        return m_visit(m_hand);
    }

    LooseTiles m_tiles;
    const MahMelds& m_chows;
    const MahMelds& m_pungs;
    const bool m_usualMelds;
    const CMahRule::SplitVisitor& m_visit;

    // Every entry stands for tiles already taken out of at most kMostTiles, so the search cannot
    // run past the end.
    std::array<Meld, kMostTiles> m_melds;
    std::size_t m_meldCount = 0;
    std::size_t m_meldJoker = 0; // the first joker that melds can use
    TSEPHAND m_hand;
    std::size_t m_first = 0; // groups that the search started from
    bool m_found = false;
};

} // namespace

bool CMahRule::sep_hu_stands(int16_t type, const MahList& mahs, const TJOKERDATA& data,
                             std::vector<TSEPHAND>& out) const
{
    out.clear();
    return each_hu_stands(type, mahs, data, [&out](const TSEPHAND& hand) {
        out.push_back(hand);
        return true;
    });
}

bool CMahRule::has_hu_stands(int16_t type, const MahList& mahs, const TJOKERDATA& data) const
{
    return each_hu_stands(type, mahs, data, [](const TSEPHAND&) { return false; });
}

bool CMahRule::each_hu_stands(int16_t type, const MahList& mahs, const TJOKERDATA& data,
                              const SplitVisitor& visit) const
{
    // A hand that is too long wins in no shape, including those that need no search.
    if (!LooseTiles::accept(mahs))
        return false;
    const std::size_t size = mahs.size();
    MahCounts counts;
    uint8_t jokers = 0;
    bool whole = false;
    switch (type) {
    case SEP_3N2:
    case SEP_ZUHELONG:
    case SEP_2N:
    case SEP_2N1: {
        // Seven pairs make 14 tiles, a single and eight pairs 17. The other two shapes get by
        // without a fixed size, as groupsOf() drops what does not divide.
        if ((type == SEP_2N && size != 14) || (type == SEP_2N1 && size != 17))
            return false;
        Splitter splitter({mahs, data}, m_chows, m_pungs, m_usualChows && m_usualPungs, type,
                          visit);
        if (type == SEP_3N2)
            splitter.pairAndThrees();
        else if (type == SEP_ZUHELONG)
            splitter.straightPairAndThrees();
        else if (type == SEP_2N)
            splitter.pairs();
        else
            splitter.singleAndPairs();
        return splitter.found();
    }
    case SEP_BUDA:
        format_each_count(mahs, data, counts, jokers);
        whole = (size == 14 || size == 17) && HuTest_BuDa(counts);
        break;
    case SEP_BUKAO:
        whole = (size == 14 || size == 17) && hutest_bukao(mahs, data);
        break;
    case SEP_CAISHENHUI:
        whole = std::count_if(mahs.begin(), mahs.end(),
                              [&data](MahCode mah) { return isjoker(mah, data); }) >= m_minCshCnt;
        break;
    case SEP_13YAO:
        format_each_count(mahs, data, counts, jokers);
        whole = size == 14 && HuTest_13Yao(counts, jokers);
        break;
    }
    if (whole) {
        // The hand serves as mahs and patmahs alike, so jokers keep their own codes. With just one
        // split to show, the visitor's answer does not matter.
        TSEPHAND hand{type, {groupOf(COMB_SEP_SPECIAL, mahs, mahs)}};
        visit(hand);
    }
    return whole;
}

// Collects into local lists and swaps at the end, so mahs may be the same list as plain or jokers.
bool CMahRule::sepjokers(const MahList& mahs, const TJOKERDATA& data, MahList& plain,
                         MahList& jokers)
{
    MahList others;
    MahList wild;
    for (const MahCode mah : mahs)
        (isjoker(mah, data) ? wild : others).push_back(mah);
    plain.swap(others);
    jokers.swap(wild);
    return true;
}

bool CMahRule::sepdbls(const MahList& mahs, const TJOKERDATA& data, std::vector<TCOMB>& out)
{
    out.clear();
    if (LooseTiles::accept(mahs))
        out = LooseTiles(mahs, data).pairs();
    return true;
}

bool CMahRule::sepzhls(const MahList& mahs, const TJOKERDATA& data, std::vector<TCOMB>& out)
{
    out.clear();
    if (LooseTiles::accept(mahs))
        out = LooseTiles(mahs, data).knittedStraights();
    return !out.empty();
}

bool CMahRule::hutest_bukao(const MahList& mahs, const TJOKERDATA& data)
{
    MahList plain;
    MahList jokers;
    sepjokers(mahs, data, plain, jokers);
    // The row is taken by value because the seven honours are added to it, which makes 16 allowed
    // tiles. Jokers are left out of the comparison and fit anywhere.
    return std::any_of(std::begin(kKnittedRows), std::end(kKnittedRows), [&](MahList allowed) {
        addmahs(allowed, kHonours);
        return is_sub_mahs(allowed, plain);
    });
}
