#pragma once

#include "SMahJudge.h"
#include "SMahSettings.h"

class CBaseLogic;

// Thinks for robots, and for players whose time is over or who are in trust. The table's settings
// say how often they win, claim and think before a discard. The hand carries out what they choose
// like any request.
class CSMahRobots
{
public:
    CSMahRobots(const CBaseLogic& table, const CSMahJudge& judge, const CSMahSettings& settings)
        : m_data(*judge.getmd()), m_judge(judge), m_table(table), m_settings(settings)
    {
    }
    virtual ~CSMahRobots() = default;

    // Seconds until a robot answers; may be others each time.
    int32_t thinkingTime() const;

    // Whether the seat wins, claims, passes or discards by itself. The outputs are written when the
    // answer is true.
    bool TestAutoHu(int16_t seat) const;
    bool TestAutoAction(int16_t seat, TCOMB& comb) const;
    bool TestAutoCancel(int16_t seat) const;
    bool TestAutoPlay(int16_t seat, MahCode& mah) const;

    // What it claims, and what it discards: with some thought, or any tile.
    virtual bool GetAIAutoAction(int16_t seat, TCOMB& comb) const;
    virtual bool GetAIAutoPlay(int16_t seat, MahCode& mah) const;
    bool GetNormalAutoPlay(int16_t seat, MahCode& mah) const;

protected:
    const CMahData& m_data;
    const CSMahJudge& m_judge;

private:
    bool mayAct(int16_t seat, int32_t power) const;
    const CSMahSettings::AutoRates& ratesOf(int16_t seat) const;
    MahList discardChoices(int16_t seat) const;

    const CBaseLogic& m_table;
    const CSMahSettings& m_settings;
};
