#include "SMahLogicEx.h"
#include "TableClock.h"

#include <algorithm>
#include <cstdlib>

// Robots, and players whose time is over: the table answers for them, as often as its rates say.

namespace {

bool happens(int32_t perMille)
{
    return lrand48() % 1000 < perMille;
}

template <class T> const T& oneOf(const std::vector<T>& list)
{
    return list[lrand48() % list.size()];
}

// How many 2s, 5s and 8s a hand holds exactly so often.
int32_t count258(const MahList& hand, uint8_t copies)
{
    MahList kinds;
    CMahBaseFunc::somes_ones(hand, kinds);
    return static_cast<int32_t>(std::ranges::count_if(kinds, [&](MahCode mah) {
        return is258(mah) && CMahBaseFunc::countmah(hand, mah) == copies;
    }));
}

} // namespace

// --- When a robot answers ----------------------------------------------------------------------

bool CSMahLogic::owesAnswer(int16_t seat) const
{
    int32_t powers = 0;
    getmd()->get_act_power(seat, powers);
    return powers > 0 && !HadRespConAction(seat);
}

bool CSMahLogic::mayOnlyChow(int16_t seat) const
{
    int32_t powers = 0;
    getmd()->get_act_power(seat, powers);
    return powers == (ACT_CANCEL | ACT_CHOW);
}

// The seat whose robot the table waits for, -1 when it waits for people.
int16_t CSMahLogic::awaitedRobot() const
{
    const CMahData& data = *getmd();
    const int32_t step = data.get_game_step_id();
    int16_t awaited = -1;
    switch (step) {
    case STEP_THROW_CHIP1:
    case STEP_THROW_CHIP2:
    case STEP_THROW_CHIP3: {
        TCHIPGROUP chips;
        data.getchips(step, chips);
        awaited = chips.seat;
        break;
    }
    case STEP_TAKE_FIRST:
        if (std::ranges::all_of(seats(), [this](int16_t seat) { return isRobot(seat); }))
            awaited = data.getbanker();
        break;
    case STEP_PLAY_MAH:
        if (data.get_sub_step_id() != SUB_WAIT) {
            awaited = data.get_who_play();
            break;
        }
        for (const int16_t seat : seats()) {
            if (!owesAnswer(seat))
                continue;
            if (isRobot(seat))
                awaited = seat;
            else if (!mayOnlyChow(seat)) // every claim of a robot comes before a chow
                return -1;
        }
        break;
    }
    return awaited >= 0 && isRobot(awaited) ? awaited : -1;
}

bool CSMahLogic::OnTestRobotTimeOut()
{
    if (awaitedRobot() < 0)
        return false;
    const int32_t elapsed = tableTime() - getmd()->get_game_step_time();
    const int32_t longest = std::max<int32_t>(GetMaxTimeRobot(), 1);
    const int32_t thinks =
        GetTimeRobot() ? GetTimeRobot() : static_cast<int32_t>(lrand48() % longest);
    return elapsed > thinks;
}

// --- Whether a seat acts by itself -------------------------------------------------------------

bool CSMahLogic::TestAutoHu(int16_t seat)
{
    return m_base->GetLogicPlayer(seat) && HaveActionPower(seat, ACT_HU) &&
           happens(isRobot(seat) ? GetRobotAutoOutAutoMakeMahjongProp()
                                 : GetPlayerAutoOutAutoMakeMahjongProp());
}

bool CSMahLogic::TestAutoAction(int16_t seat, TCOMB& comb)
{
    if (!m_base->GetLogicPlayer(seat))
        return false;
    const bool robot = isRobot(seat);
    const int32_t kongRate = robot ? GetRobotAutoOutAutoKongProp() : GetPlayerAutoOutAutoKongProp();
    const int32_t pungRate = robot ? GetRobotAutoOutAutoPungProp() : GetPlayerAutoOutAutoPungProp();
    const int32_t chowRate = robot ? GetRobotAutoOutAutoChowProp() : GetPlayerAutoOutAutoChowProp();

    for (const int32_t kong : {ACT_MKONG, ACT_TKONG, ACT_CKONG})
        if (HaveActionPower(seat, kong) && happens(kongRate) && GetAIAutoAction(seat, comb))
            return true;
    if (HaveActionPower(seat, ACT_PUNG)) {
        if (!happens(pungRate))
            return false;
        if (GetAIAutoAction(seat, comb))
            return true;
    }
    return HaveActionPower(seat, ACT_CHOW) && happens(chowRate) && GetAIAutoAction(seat, comb);
}

bool CSMahLogic::TestAutoCancel(int16_t seat)
{
    return m_base->GetLogicPlayer(seat) && HaveActionPower(seat, ACT_CANCEL);
}

bool CSMahLogic::TestAutoPlay(int16_t seat, MahCode& mah)
{
    if (!m_base->GetLogicPlayer(seat) || !HaveActionPower(seat, ACT_PLAY))
        return false;
    const bool thinks =
        happens(isRobot(seat) ? GetRobotAutoOutAIPlayProp() : GetPlayerAutoOutAIPlayProp());
    return (thinks && GetAIAutoPlay(seat, mah)) || GetNormalAutoPlay(seat, mah);
}

// --- What it does ------------------------------------------------------------------------------

bool CSMahLogic::GetAIAutoAction(int16_t seat, TCOMB& comb)
{
    std::vector<TCOMB> choices;
    for (const int32_t kong : {ACT_MKONG, ACT_TKONG, ACT_CKONG})
        if (m_judge->test_act_power(seat, kong, choices) && !choices.empty()) {
            comb = oneOf(choices);
            return true;
        }

    MahList hand;
    getmd()->gethands(seat, hand);
    const MahCode played = getmd()->get_just_played();
    const int16_t from = getmd()->get_just_seat();
    const bool isClaiming =
        (HaveActionPower(seat, ACT_PUNG) &&
         getmr()->get_ai_auto_pung(hand, played, from, choices) && !choices.empty()) ||
        (HaveActionPower(seat, ACT_CHOW) &&
         getmr()->get_ai_auto_chow(hand, played, from, choices) && !choices.empty());
    if (isClaiming)
        comb = oneOf(choices);
    return isClaiming;
}

// Jokers come last. Tiles that the seat may not discard count only when there are no others.
MahList CSMahLogic::discardChoices(int16_t seat) const
{
    MahList stands, barred, plain, jokers;
    getmd()->getstands(seat, stands);
    getmd()->get_play_lmts(seat, barred);
    subtrmahs(stands, barred, plain);
    CMahRule::sepjokers(plain, getmd()->getgdd().jokerdata, plain, jokers);
    return !plain.empty() ? plain : !jokers.empty() ? jokers : stands;
}

bool CSMahLogic::GetAIAutoPlay(int16_t seat, MahCode& mah)
{
    return getmr()->get_ai_auto_play(discardChoices(seat), mah) || GetNormalAutoPlay(seat, mah);
}

bool CSMahLogic::GetNormalAutoPlay(int16_t seat, MahCode& mah)
{
    const MahList choices = discardChoices(seat);
    if (!choices.empty())
        mah = oneOf(choices);
    return !choices.empty();
}

// --- The wild-tile variant ---------------------------------------------------------------------

// A robot that lets go of a 2, 5 or 8 thinks again while it has too few of them for a pair. How
// often is shared by all tables, so that robots give way now and then.
bool CSMahLogicEx::GetAIAutoPlay(int16_t seat, MahCode& mah)
{
    constexpr int MAX_TRIES = 4;
    static int tries = 0;
    MahList hand;
    getmd()->gethands(seat, hand);
    do {
        ++tries;
        if (!CSMahLogic::GetAIAutoPlay(seat, mah))
            return false;
        if (!is258(mah) || count258(hand, 2) > 0 || count258(hand, 1) >= 2)
            return true;
    } while (tries < MAX_TRIES);
    tries = 0;
    return true;
}

// Jokers are too good for a chow or pung, and the last pair of 2s, 5s or 8s is kept.
bool CSMahLogicEx::GetAIAutoAction(int16_t seat, TCOMB& comb)
{
    TCOMB choice;
    if (!CSMahLogic::GetAIAutoAction(seat, choice))
        return false;
    if (choice.flag == COMB_CHOW || choice.flag == COMB_PUNG) {
        MahList jokers;
        if (getmd()->get_mahs_jokers(choice.mahs, jokers) && !jokers.empty())
            return false;
        if (choice.flag == COMB_PUNG && is258(choice.mahs.front()) &&
            getmd()->countcombs(seat) >= 3) {
            MahList rest;
            getmd()->gethands(seat, rest);
            delmahs(rest, MahList(2, choice.mahs.front()));
            if (count258(rest, 2) == 0 && getmd()->get_mahs_jokers_cnt(rest) != 1)
                return false;
        }
    }
    comb = choice;
    return true;
}
