#pragma once

#include "CMahJudge.h"
#include "MahJudgeEx.h"

// The player's judge of the wild-tile variant.
class CCMahJudgeEx : public MahJudgeEx<CCMahJudge>
{
public:
    // Tells the table's window who has won.
    JudgeCode mahjong(int16_t seat) override;
    // The hand is worth too little to win.
    bool fix_min_fan(int16_t seat) const override;
};
