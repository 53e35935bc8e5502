#pragma once

#include "MahJudge.h"

// A player's judge. It follows what the table announces, without asking whether it was allowed,
// and offers the local player the melds to choose from. Powers come from the table.
class CCMahJudge : public CMahJudge
{
public:
    // Made by the rule variant.
    static CCMahJudge* create_mah_judge();
    static void release_mah_judge(CCMahJudge* judge);

    CCMahJudge() : CMahJudge(Side::Player) {}

    bool checkcomb(const TCOMB& comb) const;
    bool make_act_power() { return true; }

    void resetquan() override;
    void startgame();

    JudgeCode replace(int16_t seat, MahCode mah);
    JudgeCode take(int16_t seat, MahCode mah);
    JudgeCode play(int16_t seat, MahCode mah);
    JudgeCode chow(int16_t seat, const TCOMB& comb);
    JudgeCode pung(int16_t seat, const TCOMB& comb);
    JudgeCode mkong(int16_t seat, const TCOMB& comb);
    JudgeCode ckong(int16_t seat, const TCOMB& comb);
    JudgeCode tkong(int16_t seat, const TCOMB& comb);
    // known: this side sees the seat's hand.
    JudgeCode twait(int16_t seat, bool known);
    JudgeCode waiting(int16_t seat, bool known);

    JudgeCode replace1(int16_t seat, MahCode mah) const;
    JudgeCode chow1(int16_t seat, const TCOMB& comb) const;
    JudgeCode pung1(int16_t seat, const TCOMB& comb) const;
    JudgeCode mkong1(int16_t seat, const TCOMB& comb) const;
    JudgeCode ckong1(int16_t seat, const TCOMB& comb) const;
    JudgeCode tkong1(int16_t seat, const TCOMB& comb) const;

private:
    JudgeCode sorted(int16_t seat, JudgeCode code);
};
