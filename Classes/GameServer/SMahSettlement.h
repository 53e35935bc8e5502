#pragma once

#include "SMahJudge.h"

// What a hand is worth to every seat. These are the general rules; a rule variant may pay in its
// own way.
//
// There is one score for each seat; with a label it also becomes a part of the result text.
// Factors: f1 for a self-drawn win, f2 for the discarder, f3 for the others on his discard, f4 when
// the banker wins, f5 when the banker pays.
class CSMahSettlement
{
public:
    using Scores = std::vector<int32_t>;

    explicit CSMahSettlement(CSMahJudge& judge) : m_judge(judge), m_data(*judge.getmd()) {}
    virtual ~CSMahSettlement() = default;

    // All winners of the hand
    virtual void resultfan(int32_t f1, int32_t f2, int32_t f3, int32_t f4, int32_t f5, int32_t base,
                           const std::string& label);
    // One of them
    void result_self(int16_t seat, int32_t f1, int32_t f4, int32_t f5, int32_t base,
                     Scores& scores);
    void result_hu_wait(int16_t seat, int32_t f1, int32_t f4, int32_t f5, int32_t base,
                        Scores& scores);
    void result_discard(int16_t seat, int32_t f2, int32_t f3, int32_t f4, int32_t f5, int32_t base,
                        Scores& scores);
    // The seats that are liable for a winner pay for the others; a seat that he is liable for pays
    // him a multiple.
    virtual void reschengbao(int16_t seat, Scores& scores);
    void resfchengbao(int16_t seat, Scores& scores);

    void resultmkong(int32_t unit, const std::string& label);
    void resultckong(int32_t unit, const std::string& label);
    void resulttkong(int32_t unit, const std::string& label);
    void resultkong(int32_t unit, const std::string& label);

    // Adds the scores to what the seats have won and lost.
    void resultex(const Scores& scores, const std::string& label);
    bool resdata_resstr(const std::string& label, const Scores& scores, std::string& text) const;

private:
    void settleKongs(int32_t unit, const std::string& label,
                     uint8_t (CMahData::*countKongs)(int16_t) const);

    CSMahJudge& m_judge;
    CMahData& m_data;
};
