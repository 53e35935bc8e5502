#include "WinTable.h"

#include <algorithm>
#include <cassert>

namespace {

constexpr int32_t kImpossible = 1000;

// Jokers that make groups of one tile's copies, of which some are taken for something else.
constexpr int32_t completing(int32_t copies, int32_t taken)
{
    const int32_t left = copies - taken;
    return left < 0 ? -left : (3 - left % 3) % 3;
}

// A suit is read from rank 1 to 9. What matters of the ranks behind is how many chows begun at each
// of the last two (0 to 2, three equal chows are pungs) still wait for tiles, and whether the pair
// is made. A state says for each such situation how many jokers it costs more than the cheapest
// one. There are only 154 different states, so a table can lead from each of them over the next
// three ranks, for every number of copies, and say what that costs.
class SuitReader
{
public:
    struct Step
    {
        uint8_t next;
        uint8_t jokers;
    };

    SuitReader()
    {
        std::vector<State> states(1);
        states[0].fill(kImpossible);
        states[0][situation(0, 0, 0)] = 0;
        std::vector<std::array<Step, COPIES>> ranks;
        for (std::size_t i = 0; i < states.size(); ++i) {
            m_ends[i] = {states[i][situation(0, 0, 0)], states[i][situation(0, 0, 1)]};
            ranks.emplace_back();
            for (int32_t copies = 0; copies < COPIES; ++copies) {
                State next = after(states[i], copies);
                const int32_t cheapest = *std::min_element(next.begin(), next.end());
                for (int32_t& jokers : next)
                    if (jokers < kImpossible)
                        jokers -= cheapest;
                auto known = std::find(states.begin(), states.end(), next);
                if (known == states.end())
                    known = states.insert(known, next);
                ranks[i][copies] = {static_cast<uint8_t>(known - states.begin()),
                                    static_cast<uint8_t>(cheapest)};
            }
        }
        for (std::size_t i = 0; i < states.size(); ++i)
            for (std::size_t copies = 0; copies < COPIES * COPIES * COPIES; ++copies) {
                const Step one = ranks[i][copies / (COPIES * COPIES)];
                const Step two = ranks[one.next][copies / COPIES % COPIES];
                const Step three = ranks[two.next][copies % COPIES];
                m_steps[i][copies] = {three.next,
                                      static_cast<uint8_t>(one.jokers + two.jokers + three.jokers)};
            }
    }

    // The next three ranks.
    const Step& step(uint8_t state, const uint8_t* copies) const
    {
        return m_steps[state][(copies[0] * COPIES + copies[1]) * COPIES + copies[2]];
    }
    const TLACK& end(uint8_t state) const { return m_ends[state]; }

private:
    static constexpr int32_t COPIES = MAH_COPIES + 1;
    using State = std::array<int32_t, 18>;

    static int situation(int older, int newer, int pairs) { return older * 6 + newer * 2 + pairs; }

    // Every way to use the copies of one rank: for the chows that wait, new ones, a pair, pungs.
    static State after(const State& state, int32_t copies)
    {
        State result;
        result.fill(kImpossible);
        for (int older = 0; older < 3; ++older)
            for (int newer = 0; newer < 3; ++newer)
                for (int pairs = 0; pairs < 2; ++pairs)
                    for (int begun = 0; begun < 3; ++begun)
                        for (int pair = 0; pair + pairs < 2; ++pair) {
                            const int32_t jokers =
                                completing(copies, older + newer + begun + 2 * pair);
                            int32_t& cost = result[situation(newer, begun, pairs + pair)];
                            cost = std::min(cost, state[situation(older, newer, pairs)] + jokers);
                        }
        return result;
    }

    std::array<std::array<Step, 128>, 154> m_steps{};
    std::array<TLACK, 154> m_ends{};
};

// Whichever part holds the pair, the other does without.
TLACK operator+(const TLACK& a, const TLACK& b)
{
    return {a.groups + b.groups, std::min(a.withPair + b.groups, a.groups + b.withPair)};
}

TLACK suitsLack(MahCountsView counts)
{
    static const SuitReader reader;
    uint8_t state[3] = {};
    int32_t jokers = 0;
    // The three suits side by side, so that their steps do not wait for each other.
    for (uint8_t rank = 1; rank <= 9; rank += 3)
        for (uint8_t suit = 0; suit < 3; ++suit) {
            const SuitReader::Step& step =
                reader.step(state[suit], &counts[(suit + 1) << 4 | rank]);
            jokers += step.jokers;
            state[suit] = step.next;
        }
    return reader.end(state[0]) + reader.end(state[1]) + reader.end(state[2]) +
           TLACK{jokers, kImpossible};
}

// Honours form pungs. A single or a pair is the cheapest pair: it saves a joker.
TLACK honoursLack(MahCountsView counts)
{
    constexpr uint8_t toPung[3] = {0, 2, 1};
    int32_t jokers = 0;
    for (const uint8_t suit : {SUIT_WINDS, SUIT_DRAGONS})
        for (int mah = MAH_SUITS[suit].first; mah <= MAH_SUITS[suit].last; ++mah)
            jokers += toPung[counts[mah] % 3];
    return {jokers, jokers > 0 ? jokers - 1 : 2};
}

using HonourChow = std::array<uint8_t, 3>;
constexpr HonourChow kWindChows[] = {{0, 1, 2}, {0, 1, 3}, {0, 2, 3}, {1, 2, 3}};
constexpr HonourChow kDragonChows[] = {{0, 1, 2}};

// Tries every number of each chow; taken are the tiles that the chows chosen so far need.
void tryHonourChows(std::span<const uint8_t> copies, std::span<const HonourChow> chows,
                    std::array<int32_t, 4> taken, TLACK& best)
{
    if (chows.empty()) {
        TLACK lack{0, kImpossible};
        for (std::size_t i = 0; i < copies.size(); ++i)
            lack =
                lack + TLACK{completing(copies[i], taken[i]), completing(copies[i], taken[i] + 2)};
        best.groups = std::min(best.groups, lack.groups);
        best.withPair = std::min(best.withPair, lack.withPair);
        return;
    }
    for (int count = 0; count < 3; ++count) {
        tryHonourChows(copies, chows.subspan(1), taken, best);
        for (const uint8_t tile : chows.front())
            ++taken[tile];
    }
}

} // namespace

bool fitTable(MahCountsView counts)
{
    uint8_t most = 0;
    for (const uint8_t copies : counts)
        most = std::max(most, copies);
    return most <= MAH_COPIES;
}

TLACK lackOf(MahCountsView counts)
{
    assert(fitTable(counts));
    return suitsLack(counts) + honoursLack(counts);
}

TLACK lackWithHonourChows(MahCountsView counts)
{
    assert(fitTable(counts));
    TLACK winds{kImpossible, kImpossible};
    tryHonourChows({&counts[MAH_EAST], 4}, kWindChows, {}, winds);
    TLACK dragons{kImpossible, kImpossible};
    tryHonourChows({&counts[MAH_RED], 3}, kDragonChows, {}, dragons);
    return suitsLack(counts) + winds + dragons;
}
