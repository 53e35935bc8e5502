#pragma once

#include "MahEx.h"
#include "SMahJudge.h"

// A judge with the rules that the game plays.
inline void setVariantRules(CMahJudge& judge)
{
    InitMahCfg(static_cast<CMahDataEx*>(judge.getmd()), static_cast<CMahRuleEx*>(judge.getmr()),
               static_cast<CMahFanEx*>(judge.getmf()));
    judge.initgroups();
}

// From the shuffle to the first discard, as a table does it.
inline void dealHand(CSMahJudge& judge)
{
    judge.startgame();
    judge.chip(4);
    judge.chip(5);
    judge.initfirst();
    judge.takefirst();
    judge.chip(7);
    judge.initopens();
    judge.initjokers();
    judge.init_joker_groups();
    judge.make_act_power();
}
