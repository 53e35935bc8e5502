/*
 * Gathers what each seat may do at one moment, puts the seats' answers in place of their offers,
 * and settles which answer wins. InitConActions() reads the powers from CMahData and fills the
 * map; OnConAction() then takes the answers one by one and compares the weights. A decided entry
 * is copied into the waiting claim, where the caller reads it. InitConActions() has to run before
 * each new round of answers, since it also drops the entries of the last one.
 */
#include "SMahClaims.h"

#include "MahData.h"

#include <algorithm>

namespace {

std::string keyOf(int32_t power, int16_t seat)
{
    std::string key = std::to_string(power);
    key += '\'';
    return key += std::to_string(seat);
}

// A chow is the weakest claim: CSMahLogic::awaitedRobot() counts on it.
constexpr int32_t WEIGHT_CANCEL = 500;
constexpr int32_t WEIGHT_PLAY = 1000;
constexpr int32_t WEIGHT_CHOW = 2000;
constexpr int32_t WEIGHT_PUNG = 3000;
constexpr int32_t WEIGHT_WAIT = 4000;
constexpr int32_t WEIGHT_HU = 5000;

} // namespace

int32_t CSMahClaims::GetPowerIDByCombFlag(uint8_t flag)
{
    switch (flag) {
    case COMB_CHOW:
        return ACT_CHOW;
    case COMB_PUNG:
        return ACT_PUNG;
    case COMB_MKONG:
        return ACT_MKONG;
    case COMB_CKONG:
        return ACT_CKONG;
    case COMB_TKONG:
        return ACT_TKONG;
    // Offers start at power 1, so 0 never matches one, and CSMahLogic::OnMsgAction() drops a meld
    // of unknown kind before it looks up a test for it.
    default:
        return 0;
    }
}

int32_t CSMahClaims::GetConActionWeight(int16_t seat, int32_t power) const
{
    switch (power) {
    case ACT_CANCEL:
        return WEIGHT_CANCEL;
    case ACT_PLAY:
    case ACT_REPLACE:
        return WEIGHT_PLAY;
    case ACT_CHOW:
        return WEIGHT_CHOW;
    case ACT_PUNG:
    case ACT_MKONG:
    case ACT_CKONG:
    case ACT_TKONG:
        return WEIGHT_PUNG;
    case ACT_TWAIT:
    case ACT_CWAIT:
    case ACT_PWAIT:
        return WEIGHT_WAIT;
    case ACT_HU:
        return WEIGHT_HU + GetSeatWeight(seat);
    default:
        return 0;
    }
}

// The seat whose turn it is comes first, then the others in the order of play.
int32_t CSMahClaims::GetSeatWeight(int16_t seat) const
{
    // With four seats and seat 2 to play, seats 2, 3, 0 and 1 weigh 4, 3, 2 and 1. Adding count
    // keeps the remainder from going negative: seat 0 gives (0 - 2 + 4) % 4 = 2.
    const int32_t count = m_data.get_max_player();
    return count - (seat - m_data.get_who_play() + count) % count;
}

bool CSMahClaims::InitConActions()
{
    m_conActions.clear();
    for (const int16_t seat : m_data.seats()) {
        int32_t powers = 0;
        m_data.get_act_power(seat, powers);
        for (int32_t power = 1; power <= powers; power <<= 1)
            if (powers & power)
                m_conActions[keyOf(power, seat)] = {
                    .power = power, .seat = seat, .weight = GetConActionWeight(seat, power)};
    }
    return !m_conActions.empty();
}

bool CSMahClaims::isOffered(int32_t power, int16_t seat) const
{
    return m_conActions.contains(keyOf(power, seat));
}

bool CSMahClaims::HadRespConAction(int16_t seat) const
{
    return std::any_of(m_conActions.begin(), m_conActions.end(), [seat](const auto& entry) {
        return entry.second.seat == seat && entry.second.isAnswered();
    });
}

bool CSMahClaims::owesAnswer(int16_t seat) const
{
    int32_t powers = 0;
    m_data.get_act_power(seat, powers);
    return powers > 0 && !HadRespConAction(seat);
}

bool CSMahClaims::OnConAction(int32_t power, int16_t seat, const ConActionBody& body)
{
    if (!isOffered(power, seat))
        return false;
    // This also bars a change of mind: the seat's other actions are no longer offered afterwards.
    std::erase_if(m_conActions, [seat](const auto& entry) { return entry.second.seat == seat; });
    m_conActions[keyOf(power, seat)] = {
        .power = power, .seat = seat, .weight = GetConActionWeight(seat, power), .body = body};

    // The heaviest entry decides. Among equals it is the first one, but while one of them is
    // unanswered the table goes on waiting.
    const CConAction* best = nullptr;
    for (const auto& [key, action] : m_conActions) {
        const int32_t weight = best ? best->weight : 0;
        // A pung at 3000 waits while another seat may still win at over 5000; when that seat
        // passes, its entry weighs 500 and the pung decides.
        if (action.weight > weight || (action.weight == weight && !action.isAnswered()))
            best = &action;
    }
    if (!best || !best->isAnswered())
        return false;
    SetWaitConAction(*best);
    // Without powers owesAnswer() is false for every seat, though the entries stay in the map.
    for (const int16_t seat : m_data.seats())
        m_data.set_act_power(seat, 0);
    return true;
}
