/*
 * Applies announced moves to a player's copy of the game. Each move hands its second and third
 * phase to runPhases and returns the resulting code. Moves of a single tile also pass through
 * sorted, which puts the hand in order afterwards; melds return directly. The checks of phase 1
 * stand apart at the end and change nothing.
 */
#include "CMahJudge.h"

bool CCMahJudge::checkcomb(const TCOMB& comb) const
{
    // Only COMB_MKONG has to name the tiles it takes; a comb with another flag passes unexamined.
    return comb.flag != COMB_MKONG || !comb.takemahs.empty();
}

void CCMahJudge::resetquan()
{
    // There may be no data yet. The base class is reset in either case.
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

JudgeCode CCMahJudge::sorted(int16_t seat, JudgeCode code)
{
    // A code other than zero leaves the hand in the order it had.
    if (!code)
        orderhand(seat);
    return code;
}

JudgeCode CCMahJudge::replace(int16_t seat, MahCode mah)
{
    // runPhases is an argument, so it has finished before sorted looks at the hand.
    return sorted(seat, runPhases(*this, seat, mah, &CCMahJudge::replace2, &CCMahJudge::replace3));
}

JudgeCode CCMahJudge::take(int16_t seat, MahCode mah)
{
    return sorted(seat, runPhases(*this, seat, mah, &CCMahJudge::take2, &CCMahJudge::take3));
}

JudgeCode CCMahJudge::play(int16_t seat, MahCode mah)
{
    return sorted(seat, runPhases(*this, seat, mah, &CCMahJudge::play2, &CCMahJudge::play3));
}

JudgeCode CCMahJudge::chow(int16_t seat, const TCOMB& comb)
{
    return runPhases(*this, seat, comb, &CCMahJudge::chow2, &CCMahJudge::chow3);
}

JudgeCode CCMahJudge::pung(int16_t seat, const TCOMB& comb)
{
    return runPhases(*this, seat, comb, &CCMahJudge::pung2, &CCMahJudge::pung3);
}

JudgeCode CCMahJudge::mkong(int16_t seat, const TCOMB& comb)
{
    return runPhases(*this, seat, comb, &CCMahJudge::mkong2, &CCMahJudge::mkong3);
}

JudgeCode CCMahJudge::ckong(int16_t seat, const TCOMB& comb)
{
    return runPhases(*this, seat, comb, &CCMahJudge::ckong2, &CCMahJudge::ckong3);
}

JudgeCode CCMahJudge::tkong(int16_t seat, const TCOMB& comb)
{
    return runPhases(*this, seat, comb, &CCMahJudge::tkong2, &CCMahJudge::tkong3);
}

JudgeCode CCMahJudge::twait(int16_t seat, bool known)
{
    // Without sight of the hand the wait is taken on trust. A refusal returns before the mark is
    // set, so the seat's state stays as it was.
    if (known && !limitToWaits(seat))
        return JUDGE_NO_WAIT;
    getmd()->set_just_waiting(seat, true);
    return JUDGE_OK;
}

JudgeCode CCMahJudge::waiting(int16_t seat, bool known)
{
    // Unlike twait this can't refuse: the answer is JUDGE_OK whatever the hand.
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
    // checkcomb goes by the flag in comb, not by the move asked for. The judge behind it gets only
    // the seat.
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
