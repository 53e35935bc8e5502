/*
 * Fills a table's step times and automatic-play rates from its rule string and answers how long
 * the present step may last. OnCreate starts again from the defaults in the class, so it must run
 * before any setter or robot level that is to last. GetStepTimeLen takes the step from the hand
 * data on each call and stores nothing.
 */
#include "SMahSettings.h"

#include "FrameworkLogic.h"
#include "MahData.h"

#include <algorithm>

void CSMahSettings::OnCreate(const CFrameworkLogic& table, const std::string& rule)
{
    *this = {};
    // Each field's present value is handed to GetLuaValue, so the reset above has to come first:
    // otherwise values of an earlier rule would be passed on. The result is cast to the field's
    // own type, which for the two robot times holds at most 255.
    const auto read = [&]<class Value>(const char* key, Value& value) {
        value = static_cast<Value>(table.GetLuaValue(rule, key, value));
    };
    read("TimeSpecf", m_timeSpecf);
    read("TimeStartGame", m_timeStartGame);
    read("TimeTrowChip", m_timeThrowChip);
    read("TimeOpenMah", m_timeOpenMah);
    read("TimeTakeFirst", m_timeTakeFirst);
    read("TimeFirstReplace", m_timeFirstReplace);
    read("TimePlayMah", m_timePlayMah);
    read("TimeWaitAction", m_timeWaitAction);
    read("TimeJustWait", m_timeJustWait);
    read("TimeWinLost", m_timeWinLost);
    read("TimeEndGame", m_timeEndGame);
    read("TimeTrust", m_timeTrust);
    read("PlayerAutoOutAIPlayProp", m_player.aiPlay);
    read("PlayerAutoOutAutoChowProp", m_player.chow);
    read("PlayerAutoOutAutoPungProp", m_player.pung);
    read("PlayerAutoOutAutoKongProp", m_player.kong);
    read("PlayerAutoOutAutoWaitProp", m_player.wait);
    read("PlayerAutoOutAutoMakeMahjongProp", m_player.mahjong);
    read("ClaimForLate", m_claimsForLate);
    read("RobotAutoOutAIPlayProp", m_robot.aiPlay);
    read("RobotAutoOutAutoChowProp", m_robot.chow);
    read("RobotAutoOutAutoPungProp", m_robot.pung);
    read("RobotAutoOutAutoKongProp", m_robot.kong);
    read("RobotAutoOutAutoWaitProp", m_robot.wait);
    read("RobotAutoOutAutoMakeMahjongProp", m_robot.mahjong);
    read("TimeRobot", m_timeRobot);
    read("MaxTimeRobot", m_maxTimeRobot);
}

int16_t CSMahSettings::GetStepTimeLen(const CMahData& data) const
{
    switch (data.get_game_step_id()) {
    case STEP_START_GAME:
        return m_timeStartGame;
    case STEP_SPECF_MAH:
        return m_timeSpecf;
    case STEP_THROW_CHIP1:
    case STEP_THROW_CHIP2:
    case STEP_THROW_CHIP3:
        return m_timeThrowChip;
    case STEP_TAKE_FIRST:
        return m_timeTakeFirst;
    case STEP_OPEN_MAH:
        return m_timeOpenMah;
    case STEP_FIRST_REPLACE:
        return m_timeFirstReplace;
    case STEP_PLAY_MAH: {
        // One seat with the power to pass is enough to put the whole table on the claim time, by
        // default 10 seconds instead of 20.
        const bool isClaimOffered = std::ranges::any_of(
            data.seats(), [&](int16_t seat) { return data.is_act_power(seat, ACT_CANCEL); });
        return isClaimOffered ? m_timeWaitAction : m_timePlayMah;
    }
    case STEP_WIN_LOST:
        return m_timeWinLost;
    case STEP_END_GAME:
        return m_timeEndGame;
    default:
        return 10;
    }
}

void CSMahSettings::OnMsgRobotLevel(const msgRobotLevel& request)
{
    constexpr int32_t MAX_LEVEL = 10;
    if (request.level > MAX_LEVEL)
        return;
    // Level 1 gives 0, level 5 gives 400 and level 10 gives 900 in a thousand, so no level reaches
    // the default of 1000. Level 0 counts as 1. All six rates are replaced together.
    const int32_t rate = std::max(request.level - 1, 0) * 100;
    m_robot = {rate, rate, rate, rate, rate, rate};
}
