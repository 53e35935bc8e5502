#include "SMahSettings.h"

#include "FrameworkLogic.h"
#include "MahData.h"

#include <algorithm>

void CSMahSettings::OnCreate(const CFrameworkLogic& table, const std::string& rule)
{
    const auto read = [&]<class Value>(const char* key, int32_t fallback, Value& value) {
        value = static_cast<Value>(table.GetLuaValue(rule, key, fallback));
    };
    read("TimeSpecf", 60, m_timeSpecf);
    read("TimeStartGame", 5, m_timeStartGame);
    read("TimeTrowChip", 5, m_timeThrowChip);
    read("TimeOpenMah", 3, m_timeOpenMah);
    read("TimeTakeFirst", 15, m_timeTakeFirst);
    read("TimeFirstReplace", 5, m_timeFirstReplace);
    read("TimePlayMah", 20, m_timePlayMah);
    read("TimeWaitAction", 10, m_timeWaitAction);
    read("TimeJustWait", 20, m_timeJustWait);
    read("TimeWinLost", 5, m_timeWinLost);
    read("TimeEndGame", 5, m_timeEndGame);
    read("TimeTrust", 3, m_timeTrust);
    read("PlayerAutoOutAIPlayProp", 0, m_player.aiPlay);
    read("PlayerAutoOutAutoChowProp", 0, m_player.chow);
    read("PlayerAutoOutAutoPungProp", 0, m_player.pung);
    read("PlayerAutoOutAutoKongProp", 0, m_player.kong);
    read("PlayerAutoOutAutoWaitProp", 0, m_player.wait);
    read("PlayerAutoOutAutoMakeMahjongProp", 0, m_player.mahjong);
    read("RobotAutoOutAIPlayProp", 1000, m_robot.aiPlay);
    read("RobotAutoOutAutoChowProp", 1000, m_robot.chow);
    read("RobotAutoOutAutoPungProp", 1000, m_robot.pung);
    read("RobotAutoOutAutoKongProp", 1000, m_robot.kong);
    read("RobotAutoOutAutoWaitProp", 1000, m_robot.wait);
    read("RobotAutoOutAutoMakeMahjongProp", 1000, m_robot.mahjong);
    read("TimeRobot", 0, m_timeRobot);
    read("MaxTimeRobot", 3, m_maxTimeRobot);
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
    const int32_t rate = std::max(request.level - 1, 0) * 100;
    m_robot = {rate, rate, rate, rate, rate, rate};
}
