#pragma once

#include "TableMessages.h"

#include <string>

class CFrameworkLogic;
class CMahData;

// The pace of a table's hands: how long a step may take, and how soon and how often the table plays
// for a seat.
class CSMahSettings
{
public:
    // In thousandths
    struct AutoRates
    {
        int32_t aiPlay, chow, pung, kong, wait, mahjong;
    };

    // Reads the table's rule string. The game sets some of its values anew afterwards
    // (CGameLogic::onCreate).
    void OnCreate(const CFrameworkLogic& table, const std::string& rule);

    // Seconds for the step at which the hand is now
    int16_t GetStepTimeLen(const CMahData& data) const;

    // Seconds that a step may take
    void set_time_specf(int16_t seconds) { m_timeSpecf = seconds; }
    int16_t get_time_specf() const { return m_timeSpecf; }
    void set_time_start_game(int16_t seconds) { m_timeStartGame = seconds; }
    int16_t get_time_start_game() const { return m_timeStartGame; }
    void set_time_throw_chip(int16_t seconds) { m_timeThrowChip = seconds; }
    int16_t get_time_throw_chip() const { return m_timeThrowChip; }
    void set_time_open_mah(int16_t seconds) { m_timeOpenMah = seconds; }
    int16_t get_time_open_mah() const { return m_timeOpenMah; }
    void set_time_take_first(int16_t seconds) { m_timeTakeFirst = seconds; }
    int16_t get_time_take_first() const { return m_timeTakeFirst; }
    void set_time_first_replace(int16_t seconds) { m_timeFirstReplace = seconds; }
    int16_t get_time_first_replace() const { return m_timeFirstReplace; }
    void set_time_play_mah(int16_t seconds) { m_timePlayMah = seconds; }
    int16_t get_time_play_mah() const { return m_timePlayMah; }
    void set_time_wait_action(int16_t seconds) { m_timeWaitAction = seconds; }
    int16_t get_time_wait_action() const { return m_timeWaitAction; }
    void set_time_just_wait(int16_t seconds) { m_timeJustWait = seconds; }
    int16_t get_time_just_wait() const { return m_timeJustWait; }
    void set_time_win_lost(int16_t seconds) { m_timeWinLost = seconds; }
    int16_t get_time_win_lost() const { return m_timeWinLost; }
    void set_time_end_game(int16_t seconds) { m_timeEndGame = seconds; }
    int16_t get_time_end_game() const { return m_timeEndGame; }
    void set_time_trust(int16_t seconds) { m_timeTrust = seconds; }
    int16_t get_time_trust() const { return m_timeTrust; }

    // How often the table acts for a player whose time is over or who is in trust, and for a robot
    const AutoRates& playerRates() const { return m_player; }
    const AutoRates& robotRates() const { return m_robot; }
    // Else it claims only for who is in trust: who is late may be thinking.
    bool claimsForLate() const { return m_claimsForLate; }
    void SetPlayerAutoOutAIPlayProp(int32_t rate) { m_player.aiPlay = rate; }
    int32_t GetPlayerAutoOutAIPlayProp() const { return m_player.aiPlay; }
    void SetPlayerAutoOutAutoChowProp(int32_t rate) { m_player.chow = rate; }
    int32_t GetPlayerAutoOutAutoChowProp() const { return m_player.chow; }
    void SetPlayerAutoOutAutoPungProp(int32_t rate) { m_player.pung = rate; }
    int32_t GetPlayerAutoOutAutoPungProp() const { return m_player.pung; }
    void SetPlayerAutoOutAutoKongProp(int32_t rate) { m_player.kong = rate; }
    int32_t GetPlayerAutoOutAutoKongProp() const { return m_player.kong; }
    void SetPlayerAutoOutAutoWaitProp(int32_t rate) { m_player.wait = rate; }
    int32_t GetPlayerAutoOutAutoWaitProp() const { return m_player.wait; }
    void SetPlayerAutoOutAutoMakeMahjongProp(int32_t rate) { m_player.mahjong = rate; }
    int32_t GetPlayerAutoOutAutoMakeMahjongProp() const { return m_player.mahjong; }
    void SetRobotAutoOutAIPlayProp(int32_t rate) { m_robot.aiPlay = rate; }
    int32_t GetRobotAutoOutAIPlayProp() const { return m_robot.aiPlay; }
    void SetRobotAutoOutAutoChowProp(int32_t rate) { m_robot.chow = rate; }
    int32_t GetRobotAutoOutAutoChowProp() const { return m_robot.chow; }
    void SetRobotAutoOutAutoPungProp(int32_t rate) { m_robot.pung = rate; }
    int32_t GetRobotAutoOutAutoPungProp() const { return m_robot.pung; }
    void SetRobotAutoOutAutoKongProp(int32_t rate) { m_robot.kong = rate; }
    int32_t GetRobotAutoOutAutoKongProp() const { return m_robot.kong; }
    void SetRobotAutoOutAutoWaitProp(int32_t rate) { m_robot.wait = rate; }
    int32_t GetRobotAutoOutAutoWaitProp() const { return m_robot.wait; }
    void SetRobotAutoOutAutoMakeMahjongProp(int32_t rate) { m_robot.mahjong = rate; }
    int32_t GetRobotAutoOutAutoMakeMahjongProp() const { return m_robot.mahjong; }
    // Any player sets how able the robots are, from 1 to 10.
    void OnMsgRobotLevel(const msgRobotLevel& request);

    // Seconds that a robot thinks ("TimeRobot"); with 0 a random time below the maximum, which the
    // game sets to 1.
    void SetTimeRobot(uint8_t seconds) { m_timeRobot = seconds; }
    uint8_t GetTimeRobot() const { return m_timeRobot; }
    void SetMaxTimeRobot(uint8_t seconds) { m_maxTimeRobot = seconds; }
    uint8_t GetMaxTimeRobot() const { return m_maxTimeRobot; }

private:
    int16_t m_timeSpecf = 60;
    int16_t m_timeStartGame = 5;
    int16_t m_timeThrowChip = 5;
    int16_t m_timeOpenMah = 3;
    int16_t m_timeTakeFirst = 15;
    int16_t m_timeFirstReplace = 5;
    int16_t m_timePlayMah = 20;
    int16_t m_timeWaitAction = 10;
    int16_t m_timeJustWait = 20;
    int16_t m_timeWinLost = 5;
    int16_t m_timeEndGame = 5;
    int16_t m_timeTrust = 3;
    AutoRates m_player{0, 0, 0, 0, 0, 0};
    bool m_claimsForLate = true;
    AutoRates m_robot{1000, 1000, 1000, 1000, 1000, 1000};
    uint8_t m_timeRobot = 0;
    uint8_t m_maxTimeRobot = 3;
};
