/*
 * Tests and carries out what the seats of a mahjong table ask for, and works out what each may do
 * next. The phase 1 methods are const and only test a request: whether the action is open to the
 * seat, whether the group is well formed, whether the seat holds the tiles and whether the group
 * was on offer. The actions pass their three phases to runPhases() and end in finish(), which
 * renews the powers of all seats after a success. With m_client set, take() and play() use phase 2
 * alone and record the move themselves.
 */
#include "SMahJudge.h"

// --- Powers ----------------------------------------------------------------------------------

bool CSMahJudge::make_act_power()
{
    for (int16_t seat = 0; seat < get_max_player(); ++seat) {
        const std::pair<JudgeCode, ActPower> tests[] = {
            {judgehu(seat), ACT_HU},       {judgereplace(seat), ACT_REPLACE},
            {judgechow(seat), ACT_CHOW},   {judgepung(seat), ACT_PUNG},
            {judgemkong(seat), ACT_MKONG}, {judgeckong(seat), ACT_CKONG},
            {judgetkong(seat), ACT_TKONG}, {judgetwait(seat), ACT_TWAIT},
            {judgecwait(seat), ACT_CWAIT}, {judgepwait(seat), ACT_PWAIT},
        };
        // Starts from zero for each seat, so powers from before the last action do not linger.
        // Cancel is added before the discard is looked at, because it belongs to the choices that
        // a seat may turn down.
        int32_t powers = 0;
        for (const auto& [code, power] : tests)
            if (code == JUDGE_OK)
                powers |= power;
        if (powers != 0)
            powers |= ACT_CANCEL;
        // Whoever can only discard cannot pass.
        if (judgeplay(seat) == JUDGE_OK)
            powers |= ACT_PLAY;
        getmd()->set_act_power(seat, powers);
    }
    return true;
}

// --- Phase 1 ---------------------------------------------------------------------------------

bool CSMahJudge::checkcomb(const TCOMB& comb) const
{
    struct Shape
    {
        uint8_t flag;
        std::size_t size, taken;
    };
    static constexpr Shape shapes[] = {{COMB_CHOW, 3, 1},
                                       {COMB_PUNG, 3, 1},
                                       {COMB_MKONG, 4, 1},
                                       {COMB_CKONG, 4, 0},
                                       {COMB_TKONG, 4, 3}};
    // The number of taken tiles depends on the kind: one discard for a claim, none for a concealed
    // kong, the three of the old pung for an added one. A flag that is not in the table passes
    // unchecked, so callers that read takemahs must test its size themselves.
    const auto shape = std::ranges::find(shapes, comb.flag, &Shape::flag);
    if (shape == std::end(shapes))
        return true;
    return comb.mahs.size() == shape->size && comb.patmahs.size() == shape->size &&
           comb.takemahs.size() == shape->taken &&
           (shape->taken == 0 || is_sub_mahs(comb.mahs, comb.takemahs));
}

// Any code other than JUDGE_OK is a refusal and goes back to the caller as it is.
JudgeCode CSMahJudge::replace1(int16_t seat, MahCode mah) const
{
    if (const JudgeCode code = judgereplace(seat))
        return code;
    return getmd()->havestand(seat, mah) ? JUDGE_OK : JUDGE_NOT_HELD;
}

// What may be requested is what the seat could be offered: the right number of tiles is not enough.
JudgeCode CSMahJudge::checkOffered(int16_t seat, const TCOMB& comb, ActPower kind) const
{
    std::vector<TCOMB> offers;
    listMelds(seat, kind, offers);
    // Only mahs is compared. The other fields of the request are the business of the callers.
    const bool offered = std::any_of(offers.begin(), offers.end(), [&comb](const TCOMB& offer) {
        return mahsequalex(offer.mahs, comb.mahs);
    });
    return offered ? JUDGE_OK : JUDGE_NO_MELD;
}

// A claim takes the last discard and completes it with tiles of the seat.
JudgeCode CSMahJudge::checkClaim(int16_t seat, const TCOMB& comb, ActPower kind) const
{
    // The order matters: checkcomb() lets unknown flags through, so takemahs may still be empty,
    // and front() may be called only after that test.
    if (!checkcomb(comb) || comb.takemahs.empty() ||
        comb.takemahs.front() != getmd()->get_just_played() ||
        comb.seat != getmd()->get_just_seat())
        return JUDGE_UNFIT;
    // What remains without the discard must come from the hand. For a chow 0x22 0x23 0x24 on a
    // discarded 0x23, the seat needs 0x22 and 0x24.
    MahList own = comb.mahs;
    if (!delmahs(own, comb.takemahs))
        return JUDGE_UNFIT;
    return getmd()->havestands(seat, own) ? checkOffered(seat, comb, kind) : JUDGE_NOT_HELD;
}

JudgeCode CSMahJudge::chow1(int16_t seat, const TCOMB& comb) const
{
    const JudgeCode code = judgechow(seat);
    return code ? code : checkClaim(seat, comb, ACT_CHOW);
}

JudgeCode CSMahJudge::pung1(int16_t seat, const TCOMB& comb) const
{
    const JudgeCode code = judgepung(seat);
    return code ? code : checkClaim(seat, comb, ACT_PUNG);
}

JudgeCode CSMahJudge::mkong1(int16_t seat, const TCOMB& comb) const
{
    const JudgeCode code = judgemkong(seat);
    return code ? code : checkClaim(seat, comb, ACT_MKONG);
}

JudgeCode CSMahJudge::ckong1(int16_t seat, const TCOMB& comb) const
{
    if (const JudgeCode code = judgeckong(seat))
        return code;
    if (!checkcomb(comb))
        return JUDGE_UNFIT;
    return getmd()->havestands(seat, comb.mahs) ? checkOffered(seat, comb, ACT_CKONG)
                                                : JUDGE_NOT_HELD;
}

JudgeCode CSMahJudge::tkong1(int16_t seat, const TCOMB& comb) const
{
    if (const JudgeCode code = judgetkong(seat))
        return code;
    // Other flags can pass checkcomb() with fewer taken tiles, so the size is tested before
    // front() is used.
    if (!checkcomb(comb) || comb.takemahs.size() != 3)
        return JUDGE_UNFIT;
    const MahCode mah = comb.takemahs.front();
    const MahList three(3, mah);
    MahList added = comb.mahs;
    // Rebuilds the exposed pung from the request: three equal tiles, one of them taken, and
    // comb.seat as the seat that it came from. For four 0x25 with three in takemahs, one 0x25 is
    // left in added, and the seat must hold it.
    if (comb.takemahs != three || !delmahs(added, three) ||
        !getmd()->havecomb(seat, {three, three, {mah}, comb.seat, COMB_PUNG}))
        return JUDGE_UNFIT;
    return getmd()->havestands(seat, added) ? checkOffered(seat, comb, ACT_TKONG) : JUDGE_NOT_HELD;
}

// --- Actions ---------------------------------------------------------------------------------

JudgeCode CSMahJudge::finish(JudgeCode code)
{
    // A refused action leaves the powers as they were, so the seats can still choose among the
    // same actions.
    if (code == JUDGE_OK)
        make_act_power();
    return code;
}

JudgeCode CSMahJudge::replace(int16_t seat, MahCode mah)
{
    return finish(runPhases(*this, seat, mah, &CSMahJudge::replace1, &CSMahJudge::replace2,
                            &CSMahJudge::replace3));
}

JudgeCode CSMahJudge::take(int16_t seat, MahCode mah)
{
    if (!m_client)
        return finish(runPhases(*this, seat, mah, &CSMahJudge::take1, &CSMahJudge::take2,
                                &CSMahJudge::take3));
    // A client skips the tests of phase 1 and the follow-up of phase 3. It therefore notes the
    // tile and the seat to play here, and only if phase 2 succeeded. The powers are not worked out
    // on this path.
    const JudgeCode code = take2(seat, mah);
    if (!code) {
        getmd()->set_just_took(mah);
        getmd()->set_who_play(seat);
        orderhand(seat);
    }
    return code;
}

JudgeCode CSMahJudge::play(int16_t seat, MahCode mah)
{
    if (!m_client)
        return finish(runPhases(*this, seat, mah, &CSMahJudge::play1, &CSMahJudge::play2,
                                &CSMahJudge::play3));
    // As in take(), but the discard and its seat are noted, the two values that checkClaim()
    // compares a claim with.
    const JudgeCode code = play2(seat, mah);
    if (!code) {
        getmd()->set_just_played(mah);
        getmd()->set_just_seat(seat);
        orderhand(seat);
    }
    return code;
}

JudgeCode CSMahJudge::chow(int16_t seat, const TCOMB& comb)
{
    return finish(
        runPhases(*this, seat, comb, &CSMahJudge::chow1, &CSMahJudge::chow2, &CSMahJudge::chow3));
}

JudgeCode CSMahJudge::pung(int16_t seat, const TCOMB& comb)
{
    return finish(
        runPhases(*this, seat, comb, &CSMahJudge::pung1, &CSMahJudge::pung2, &CSMahJudge::pung3));
}

JudgeCode CSMahJudge::mkong(int16_t seat, const TCOMB& comb)
{
    return finish(runPhases(*this, seat, comb, &CSMahJudge::mkong1, &CSMahJudge::mkong2,
                            &CSMahJudge::mkong3));
}

JudgeCode CSMahJudge::ckong(int16_t seat, const TCOMB& comb)
{
    return finish(runPhases(*this, seat, comb, &CSMahJudge::ckong1, &CSMahJudge::ckong2,
                            &CSMahJudge::ckong3));
}

JudgeCode CSMahJudge::tkong(int16_t seat, const TCOMB& comb)
{
    return finish(runPhases(*this, seat, comb, &CSMahJudge::tkong1, &CSMahJudge::tkong2,
                            &CSMahJudge::tkong3));
}

JudgeCode CSMahJudge::twait(int16_t seat)
{
    if (!limitToWaits(seat))
        return JUDGE_NO_WAIT;
    // Marked before finish(), so the new powers are worked out with the mark in place. If
    // limitToWaits() fails, neither the mark nor the powers are touched.
    getmd()->set_just_waiting(seat, true);
    return finish(JUDGE_OK);
}
