#pragma once

#include "MahJudge.h"

// The judge of the side that runs the table. It alone shuffles, throws the dice, deals, and
// decides what every seat may do after each action.
class CSMahJudge : public CMahJudge
{
public:
    // Made by the rule variant.
    static CSMahJudge* create_mah_judge();
    static void release_mah_judge(CSMahJudge* judge);

    CSMahJudge() : CMahJudge(Side::Table) {}

    // A client's draws and discards only move tiles.
    void setclient(bool client) { m_client = client; }
    bool isclient() const { return m_client; }

    bool checkcomb(const TCOMB& comb) const; // well formed for its flag
    bool make_act_power();                   // of every seat, from the state as it is

    void resetju() override;
    void resetpan() override;
    void initpan() override; // also passes on the banker and the wind

    // A hand from the shuffle to the first discard, in this order. The dice throws have the
    // numbers of the table's steps: 4 and 5 break the wall, 7 opens a tile.
    void startgame();
    void mixmah();
    void chip(int32_t number);
    void initfirst();
    void takefirst();
    virtual void initopens();
    virtual void initjokers();

    // All phases of an action, then the new powers. The first refusal ends it.
    JudgeCode replace(int16_t seat, MahCode mah);
    JudgeCode take(int16_t seat, MahCode mah);
    JudgeCode play(int16_t seat, MahCode mah);
    JudgeCode chow(int16_t seat, const TCOMB& comb);
    JudgeCode pung(int16_t seat, const TCOMB& comb);
    JudgeCode mkong(int16_t seat, const TCOMB& comb);
    JudgeCode ckong(int16_t seat, const TCOMB& comb);
    JudgeCode tkong(int16_t seat, const TCOMB& comb);
    JudgeCode twait(int16_t seat);

    // The first phase of each action. A player's request is checked with it before it is carried
    // out.
    virtual JudgeCode replace1(int16_t seat, MahCode mah) const;
    JudgeCode chow1(int16_t seat, const TCOMB& comb) const;
    JudgeCode pung1(int16_t seat, const TCOMB& comb) const;
    JudgeCode mkong1(int16_t seat, const TCOMB& comb) const;
    JudgeCode ckong1(int16_t seat, const TCOMB& comb) const;
    JudgeCode tkong1(int16_t seat, const TCOMB& comb) const;

private:
    JudgeCode checkOffered(int16_t seat, const TCOMB& comb, ActPower kind) const;
    JudgeCode checkClaim(int16_t seat, const TCOMB& comb, ActPower kind) const;
    JudgeCode finish(JudgeCode code);
    int16_t randomSeat() const;
    void startRound();

    bool m_client = false;
};
