/*
 * Finds the rule of a fan by its id and runs it on the split that the engine is scoring. The
 * tables of all groups of fans are merged once into an array indexed by id. count_fan wraps the
 * engine with its data and rules into a FanHand, and a rule can come back to count_fan through
 * that hand to ask for another fan. The FanHand helpers below serve those rules.
 */
#include "FanHand.h"

#include <cassert>

namespace {

std::array<const FanRule*, LAST_FAN + 1> rulesById()
{
    std::array<const FanRule*, LAST_FAN + 1> rules{};
    for (const auto table : {fansByTiles(), fansByTriples(), fansByChows(), fansByFreeChows(),
                             fansByShape(), fansByWin(), fansOfVariant()})
        for (const FanRule& rule : table) {
            // An id belongs to one table only; a second rule would replace the first. An id beyond
            // LAST_FAN makes at() throw.
            assert(!rules.at(rule.id));
            rules.at(rule.id) = &rule;
        }
    return rules;
}

const FanRule* findRule(int32_t fan)
{
    // Built at the first lookup and kept. It holds pointers into the tables, so these have to live
    // as long as the program.
    static const auto rules = rulesById();
    return fan >= 0 && fan <= LAST_FAN ? rules[fan] : nullptr;
}

} // namespace

bool has_fan_rule(int32_t fan)
{
    return findRule(fan) != nullptr;
}

int16_t count_fan(int32_t fan, CMahFan& engine, int16_t seat, bool test)
{
    const FanRule* rule = findRule(fan);
    // A fan without a rule counts 0. Otherwise the engine must already have its data and rules, as
    // both are dereferenced here.
    return rule ? rule->count({engine, *engine.getmd(), *engine.getmr(), seat, test}) : 0;
}

MahList FanHand::hand() const
{
    MahList mahs;
    mahs.reserve(18); // a whole hand, so that the winning tile does not move the others
    md.get_hu_stands(seat, mahs);
    return mahs;
}

MahList FanHand::winningTiles() const
{
    MahList mahs;
    md.get_hu_danfang(seat, mahs);
    return mahs;
}

std::array<uint8_t, 256> FanHand::tileCounts() const
{
    std::array<uint8_t, 256> counts{};
    eachGroup([&](const TCOMB& comb) {
        // A pung of 0x15 and a chow from 0x15 to 0x17 make counts[0x15] 4.
        for (const MahCode mah : comb.patmahs)
            ++counts[mah];
    });
    return counts;
}

bool FanHand::holds(const TCOMB& comb, TileKinds wanted) const
{
    return std::any_of(comb.patmahs.begin(), comb.patmahs.end(),
                       [&](MahCode mah) { return is(mah, wanted); });
}

// Groups of three or four equal tiles of these kinds.
int FanHand::triples(TileKinds wanted) const
{
    return mf.countcombs(
        [&](const TCOMB& comb) { return isTriple(comb) && firstIs(comb, wanted); });
}

std::array<MahCode, 2> FanHand::otherSuits(MahCode mah)
{
    const MahCode rank = rankOf(mah);
    // For 0x25 the rank is 5, so the answer is 0x15 and 0x35.
    const MahCode characters = 0x10 | rank, bamboos = 0x20 | rank, dots = 0x30 | rank;
    switch (suitOf(mah)) {
    case SUIT_CHARACTERS:
        return {bamboos, dots};
    case SUIT_BAMBOOS:
        return {characters, dots};
    default:
        return {characters, bamboos};
    }
}
