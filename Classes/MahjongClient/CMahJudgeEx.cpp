#include "CMahJudgeEx.h"

JudgeCode CCMahJudgeEx::mahjong(int16_t seat)
{
    return {};
}
bool CCMahJudgeEx::fix_min_fan(int16_t seat) const
{
    return {};
}
CCMahJudge* CCMahJudge::create_mah_judge()
{
    return {};
}
void CCMahJudge::release_mah_judge(CCMahJudge*) {}
