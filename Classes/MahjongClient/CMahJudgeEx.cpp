/*
 * Makes and frees the client's judge, and adds to the shared rules a note of the winner and a test
 * for the least fans.
 */
#include "CMahJudgeEx.h"

#include "GameArea.h"

CCMahJudge* CCMahJudge::create_mah_judge()
{
    auto* judge = new CCMahJudgeEx;
    judge->oncreate();
    return judge;
}

void CCMahJudge::release_mah_judge(CCMahJudge* judge)
{
    delete judge;
}

JudgeCode CCMahJudgeEx::mahjong(int16_t seat)
{
    const JudgeCode code = MahJudgeEx::mahjong(seat);
    // Zero means that the win was accepted; a refused one leaves the last winner noted.
    if (!code)
        haveSomeOneHu = seat;
    return code;
}

bool CCMahJudgeEx::fix_min_fan(int16_t seat) const
{
    return count_fan_point(seat) < getmd()->get_min_fan();
}
