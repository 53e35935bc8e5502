#pragma once

#include "SMahJudgeEx.h"
#include "SMahSettlement.h"

// The wild-tile variant pays one winner, by its own table of fans, multipliers and caps.
class CSMahSettlementEx : public CSMahSettlement
{
public:
    explicit CSMahSettlementEx(CSMahJudgeEx& judge)
        : CSMahSettlement(judge), m_judge(judge), m_data(*judge.getmdx())
    {
    }

    // The factors of the general rules do not matter here.
    void resultfan(int32_t, int32_t, int32_t, int32_t, int32_t, int32_t,
                   const std::string& label) override;
    // The seat that is liable for the winner pays for everybody.
    void reschengbao(int16_t winner, Scores& scores) override;

private:
    bool hasPlayMode() const { return m_data.play_mode >= 1 && m_data.play_mode <= 3; }
    const std::vector<TFANCNT>& fansOf(int16_t winner) const;
    void calculateWinLostScore(int16_t winner, Scores& scores);
    int32_t calculateBaseScoreByFan(int16_t winner, int16_t payer) const;
    int32_t calculateBeiShuNum(int16_t seat, int16_t winner) const;
    void limitPayments(int16_t winner, Scores& payments) const;

    CSMahJudgeEx& m_judge;
    CMahDataEx& m_data;
};
