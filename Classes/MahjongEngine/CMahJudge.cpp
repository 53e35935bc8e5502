#include "CMahJudge.h"

bool CCMahJudge::checkcomb(const TCOMB& comb) const
{
    return comb.flag != COMB_MKONG || !comb.takemahs.empty();
}

void CCMahJudge::resetquan()
{
    if (getmd())
        getmd()->setpan(0);
    CMahJudge::resetquan();
}

void CCMahJudge::startgame()
{
    resetpan();
    initpan();
    initgroups();
}

JudgeCode CCMahJudge::replace(int16_t seat, MahCode mah)
{
    if (const JudgeCode code = replace2(seat, mah))
        return code;
    if (const JudgeCode code = replace3(seat, mah))
        return code;
    orderhand(seat);
    return JUDGE_OK;
}

JudgeCode CCMahJudge::take(int16_t seat, MahCode mah)
{
    if (const JudgeCode code = take2(seat, mah))
        return code;
    if (const JudgeCode code = take3(seat, mah))
        return code;
    orderhand(seat);
    return JUDGE_OK;
}

JudgeCode CCMahJudge::play(int16_t seat, MahCode mah)
{
    if (const JudgeCode code = play2(seat, mah))
        return code;
    if (const JudgeCode code = play3(seat, mah))
        return code;
    orderhand(seat);
    return JUDGE_OK;
}

JudgeCode CCMahJudge::chow(int16_t seat, const TCOMB& comb)
{
    const JudgeCode code = chow2(seat, comb);
    return code ? code : chow3(seat, comb);
}

JudgeCode CCMahJudge::pung(int16_t seat, const TCOMB& comb)
{
    const JudgeCode code = pung2(seat, comb);
    return code ? code : pung3(seat, comb);
}

JudgeCode CCMahJudge::mkong(int16_t seat, const TCOMB& comb)
{
    const JudgeCode code = mkong2(seat, comb);
    return code ? code : mkong3(seat, comb);
}

JudgeCode CCMahJudge::ckong(int16_t seat, const TCOMB& comb)
{
    const JudgeCode code = ckong2(seat, comb);
    return code ? code : ckong3(seat, comb);
}

JudgeCode CCMahJudge::tkong(int16_t seat, const TCOMB& comb)
{
    const JudgeCode code = tkong2(seat, comb);
    return code ? code : tkong3(seat, comb);
}

JudgeCode CCMahJudge::twait(int16_t seat, bool known)
{
    if (known && !limitToWaits(seat))
        return JUDGE_NO_WAIT;
    getmd()->set_just_waiting(seat, true);
    return JUDGE_OK;
}

JudgeCode CCMahJudge::waiting(int16_t seat, bool known)
{
    startWaiting(seat, known);
    return JUDGE_OK;
}

// --- Phase 1 ---------------------------------------------------------------------------------

JudgeCode CCMahJudge::replace1(int16_t seat, MahCode) const
{
    return judgereplace(seat);
}

JudgeCode CCMahJudge::chow1(int16_t seat, const TCOMB& comb) const
{
    return checkcomb(comb) ? judgechow(seat) : JUDGE_UNFIT;
}

JudgeCode CCMahJudge::pung1(int16_t seat, const TCOMB& comb) const
{
    return checkcomb(comb) ? judgepung(seat) : JUDGE_UNFIT;
}

JudgeCode CCMahJudge::mkong1(int16_t seat, const TCOMB& comb) const
{
    return checkcomb(comb) ? judgemkong(seat) : JUDGE_UNFIT;
}

JudgeCode CCMahJudge::ckong1(int16_t seat, const TCOMB& comb) const
{
    return checkcomb(comb) ? judgeckong(seat) : JUDGE_UNFIT;
}

JudgeCode CCMahJudge::tkong1(int16_t seat, const TCOMB& comb) const
{
    return checkcomb(comb) ? judgetkong(seat) : JUDGE_UNFIT;
}
