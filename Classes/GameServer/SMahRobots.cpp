/*
 * Decides whether a seat wins, claims, passes or discards by itself, and picks the tiles for it.
 * The Test methods look up the seat's powers in the hand data, roll against the robot or player
 * rates where chance plays a part, and then call the GetAI methods, which ask the judge for
 * candidates and take one at random. Nothing here changes the hand: the answer goes back through
 * the return value and the output parameter.
 */
#include "SMahRobots.h"

#include "BaseLogic.h"

#include <algorithm>
#include <cstdlib>

namespace {

bool happens(int32_t perMille)
{
    // The remainder runs from 0 to 999, so a rate of 0 never passes and 1000 always does; with
    // 300, the values 0 to 299 pass.
    return lrand48() % 1000 < perMille;
}

template <class T> const T& oneOf(const std::vector<T>& list)
{
    // The list must not be empty, or the remainder would divide by zero. The reference points into
    // the list, so callers copy the tile or comb at once.
    return list[lrand48() % list.size()];
}

} // namespace

int32_t CSMahRobots::thinkingTime() const
{
    // At least 1, as it is a divisor below. A maximum of 3 gives 0, 1 or 2 seconds.
    const int32_t longest = std::max<int32_t>(m_settings.GetMaxTimeRobot(), 1);
    return m_settings.GetTimeRobot() ? m_settings.GetTimeRobot()
                                     : static_cast<int32_t>(lrand48() % longest);
}

// --- Whether a seat acts by itself -------------------------------------------------------------

const CSMahSettings::AutoRates& CSMahRobots::ratesOf(int16_t seat) const
{
    return m_table.isRobot(seat) ? m_settings.robotRates() : m_settings.playerRates();
}

// An empty seat does nothing.
bool CSMahRobots::mayAct(int16_t seat, int32_t power) const
{
    return m_table.GetLogicPlayer(seat) && m_data.is_act_power(seat, power);
}

bool CSMahRobots::TestAutoHu(int16_t seat) const
{
    return mayAct(seat, ACT_HU) && happens(ratesOf(seat).mahjong);
}

bool CSMahRobots::TestAutoAction(int16_t seat, TCOMB& comb) const
{
    const CSMahSettings::AutoRates& rates = ratesOf(seat);
    for (const int32_t kong : {ACT_MKONG, ACT_TKONG, ACT_CKONG})
        if (mayAct(seat, kong) && happens(rates.kong) && GetAIAutoAction(seat, comb))
            return true;
    // A failed roll for the pung gives up the chow as well. A passed roll that finds no comb still
    // goes on to the chow.
    if (mayAct(seat, ACT_PUNG)) {
        if (!happens(rates.pung))
            return false;
        if (GetAIAutoAction(seat, comb))
            return true;
    }
    return mayAct(seat, ACT_CHOW) && happens(rates.chow) && GetAIAutoAction(seat, comb);
}

bool CSMahRobots::TestAutoCancel(int16_t seat) const
{
    return mayAct(seat, ACT_CANCEL);
}

bool CSMahRobots::TestAutoPlay(int16_t seat, MahCode& mah) const
{
    if (!mayAct(seat, ACT_PLAY))
        return false;
    const bool thinks = happens(ratesOf(seat).aiPlay);
    return (thinks && GetAIAutoPlay(seat, mah)) || GetNormalAutoPlay(seat, mah);
}

// --- What it does ------------------------------------------------------------------------------

bool CSMahRobots::GetAIAutoAction(int16_t seat, TCOMB& comb) const
{
    std::vector<TCOMB> choices;
    for (const int32_t kong : {ACT_MKONG, ACT_TKONG, ACT_CKONG})
        if (m_judge.test_act_power(seat, kong, choices) && !choices.empty()) {
            comb = oneOf(choices);
            return true;
        }

    MahList hand;
    m_data.gethands(seat, hand);
    const MahCode played = m_data.get_just_played();
    const int16_t from = m_data.get_just_seat();
    // The chow is looked for only if the pung gives nothing.
    const bool isClaiming =
        (m_data.is_act_power(seat, ACT_PUNG) &&
         m_judge.getmr()->get_ai_auto_pung(hand, played, from, choices) && !choices.empty()) ||
        (m_data.is_act_power(seat, ACT_CHOW) &&
         m_judge.getmr()->get_ai_auto_chow(hand, played, from, choices) && !choices.empty());
    if (isClaiming)
        comb = oneOf(choices);
    return isClaiming;
}

// Jokers come last. Tiles that the seat may not discard count only when there are no others.
MahList CSMahRobots::discardChoices(int16_t seat) const
{
    MahList stands, barred, plain, jokers;
    m_data.getstands(seat, stands);
    m_data.get_play_lmts(seat, barred);
    CMahBaseFunc::subtrmahs(stands, barred, plain);
    CMahRule::sepjokers(plain, m_data.getgdd().jokerdata, plain, jokers);
    // If every standing tile is barred, all of them are returned, so the list is empty only when
    // the seat has no standing tiles.
    return !plain.empty() ? plain : !jokers.empty() ? jokers : stands;
}

bool CSMahRobots::GetAIAutoPlay(int16_t seat, MahCode& mah) const
{
    return m_judge.getmr()->get_ai_auto_play(discardChoices(seat), mah) ||
           GetNormalAutoPlay(seat, mah);
}

bool CSMahRobots::GetNormalAutoPlay(int16_t seat, MahCode& mah) const
{
    const MahList choices = discardChoices(seat);
    if (!choices.empty())
        mah = oneOf(choices);
    return !choices.empty();
}
