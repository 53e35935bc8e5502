#include "WinTable.h"

#include <algorithm>
#include <bitset>

namespace {

constexpr std::size_t kMostTiles = 64; // far more than a hand has; a peer can send anything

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
    static bool accept(const MahList& mahs)
    {
        return mahs.size() <= kMostTiles && std::all_of(mahs.begin(), mahs.end(), [](MahCode mah) {
                   return mah < std::tuple_size<MahCounts>();
               });
    }

    LooseTiles(const MahList& mahs, const TJOKERDATA& data)
    {
        for (const MahCode mah : mahs) {
            if (CMahRule::isjoker(mah, data)) {
                m_isJoker.set(mah);
                m_jokers[m_allJokers++] = mah;
            } else {
                m_plain[m_left++] = mah;
                m_suitedOrHonours &= CMahRule::check(mah) && suitOf(mah) <= SUIT_DRAGONS;
            }
        }
        for (std::size_t i = m_left; i-- > 0;)
            m_copies[i] = ++m_counts[m_plain[i]];
    }

    std::size_t plain() const { return m_left; }
    std::size_t jokers() const { return m_allJokers - m_usedJokers; }
    std::size_t size() const { return plain() + jokers(); }
    MahList nextJokers(std::size_t count) const
    {
        const auto next = m_jokers.begin() + m_usedJokers;
        return MahList(next, next + count);
    }
    // The first plain tile in hand order. It stands at place or later.
    MahCode first(std::size_t& place) const
    {
        while (m_copies[place] > m_counts[m_plain[place]])
            ++place;
        return m_plain[place];
    }
    // False when they surely do not split into chows of suited tiles and pungs.
    bool maySplit(bool withPair) const
    {
        if (!m_suitedOrHonours)
            return true;
        const TLACK lack = lackOf(m_counts);
        const auto free = static_cast<int32_t>(jokers());
        return withPair ? lack.splits3n2(free) : lack.splits3n(free);
    }

    void take(const MahList& mahs)
    {
        for (const MahCode mah : mahs)
            take(mah);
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
    // Takes the tiles of a pattern; mahs tells which, jokers in the places that they fill.
    bool fill(const MahList& pattern, MahList& mahs)
    {
        mahs.clear();
        for (const MahCode mah : pattern) {
            if (m_counts[mah] == 0 && jokers() == 0) {
                giveBack(mahs);
                return false;
            }
            mahs.push_back(m_counts[mah] > 0 ? mah : m_jokers[m_usedJokers]);
            take(mahs.back());
        }
        return true;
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
        MahList mahs;
        for (const MahList& row : kKnittedRows)
            if (fill(row, mahs)) {
                giveBack(mahs);
                result.push_back(groupOf(COMB_SEP_SPECIAL, mahs, row));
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
    void take(MahCode mah)
    {
        if (m_isJoker[mah]) {
            ++m_usedJokers;
        } else {
            --m_counts[mah];
            --m_left;
        }
    }

    MahCounts m_counts{}; // plain tiles that are left
    std::size_t m_left = 0;
    std::array<MahCode, kMostTiles> m_plain;  // all of them, in hand order
    std::array<uint8_t, kMostTiles> m_copies; // of the tile at this place, from here to the end
    bool m_suitedOrHonours = true;
    std::array<MahCode, kMostTiles> m_jokers;
    std::size_t m_allJokers = 0;
    std::size_t m_usedJokers = 0; // always the front ones
    std::bitset<128> m_isJoker;
};

// Takes a hand apart group by group and shows every complete split. The groups taken so far stand
// in one record that is written over and over, so that the search needs no memory of its own.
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
        m_hand.combs.reserve(tiles.size()); // a group must not move while it is filled
    }
    bool found() const { return m_found; }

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
    bool pairs()
    {
        const std::vector<TCOMB> pairs = m_tiles.pairs();
        return pairs.empty() || with(pairs.front(), [this] { return groupsOf(2, 0); });
    }
    bool singleAndPairs()
    {
        for (const TCOMB& single : m_tiles.singles())
            if (!with(single, [this] { return groupsOf(2, 0); }))
                return false;
        return true;
    }

private:
    template <class Rest> bool with(const TCOMB& group, Rest rest)
    {
        m_tiles.take(group.mahs);
        slot() = group;
        ++m_groups;
        const bool goOn = rest();
        --m_groups;
        m_tiles.giveBack(group.mahs);
        return goOn;
    }

    // The groups of the first tile, each with everything that the rest allows.
    bool groupsOf(std::size_t size, std::size_t place)
    {
        if (m_tiles.size() == 0)
            return show();
        if (m_tiles.size() % size != 0)
            return true;
        if (m_tiles.plain() == 0) {
            const MahList jokers = m_tiles.nextJokers(size);
            return with(groupOf(size == 3 ? COMB_SEP_JOKERS : COMB_SEP_JOKER_PAIR, jokers, jokers),
                        [&] { return groupsOf(size, place); });
        }
        const MahCode mah = m_tiles.first(place);
        if (size == 2)
            return group(COMB_SEP_PAIR, MahList(2, mah), size, place);
        for (const MahList& chow : m_chows[mah])
            if (!group(COMB_SEP_CHOW, chow, size, place))
                return false;
        for (const MahList& pung : m_pungs[mah])
            if (!group(COMB_SEP_PUNG, pung, size, place))
                return false;
        return true;
    }
    bool group(uint8_t flag, const MahList& pattern, std::size_t size, std::size_t place)
    {
        TCOMB& group = slot();
        if (!m_tiles.fill(pattern, group.mahs))
            return true;
        group.patmahs = pattern;
        group.flag = flag;
        group.seat = -1;
        ++m_groups;
        const bool goOn = groupsOf(size, place);
        --m_groups;
        m_tiles.giveBack(group.mahs);
        return goOn;
    }
    TCOMB& slot()
    {
        if (m_groups == m_hand.combs.size())
            m_hand.combs.emplace_back();
        return m_hand.combs[m_groups];
    }
    bool show()
    {
        m_found = true;
        m_hand.combs.resize(m_groups);
        return m_visit(m_hand);
    }

    LooseTiles m_tiles;
    const MahMelds& m_chows;
    const MahMelds& m_pungs;
    const bool m_usualMelds;
    const CMahRule::SplitVisitor& m_visit;
    TSEPHAND m_hand;
    std::size_t m_groups = 0;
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
        TSEPHAND hand{type, {groupOf(COMB_SEP_SPECIAL, mahs, mahs)}};
        visit(hand);
    }
    return whole;
}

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
    return std::any_of(std::begin(kKnittedRows), std::end(kKnittedRows), [&](MahList allowed) {
        addmahs(allowed, kHonours);
        return is_sub_mahs(allowed, plain);
    });
}
