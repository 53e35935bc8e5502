/*
 * Supplies weak definitions of the judge's and the logic's factories and of the hooks for
 * automatic play. The linker takes an ordinary definition of the same function over a weak one
 * without reporting a duplicate, so each can be replaced on its own by a normal definition
 * elsewhere.
 */
#include "SMahLogic.h"
#include "TableClock.h"

// Until the robots and the settlement have their files: whoever doesn't answer passes and discards
// his last tile.

#define STAND_IN __attribute__((weak))

STAND_IN CSMahJudge* CSMahJudge::create_mah_judge()
{
    auto* judge = new CSMahJudge;
    judge->oncreate();
    return judge;
}
STAND_IN void CSMahJudge::release_mah_judge(CSMahJudge* judge)
{
    delete judge;
}
STAND_IN std::unique_ptr<CSMahLogic> CSMahLogic::CreateMahLogic(CBaseLogic* base)
{
    return std::make_unique<CSMahLogic>(base);
}
STAND_IN bool CSMahLogic::TestAutoHu(int16_t seat)
{
    return isRobot(seat) && HaveActionPower(seat, ACT_HU);
}
STAND_IN bool CSMahLogic::TestAutoAction(int16_t, TCOMB&)
{
    return false;
}
STAND_IN bool CSMahLogic::TestAutoCancel(int16_t seat)
{
    return HaveActionPower(seat, ACT_CANCEL);
}
STAND_IN bool CSMahLogic::TestAutoPlay(int16_t seat, MahCode& mah)
{
    MahList stands;
    getmd()->getstands(seat, stands);
    // mah is written in either case, also when the seat may not play and false is returned.
    mah = stands.empty() ? 0 : stands.back();
    return HaveActionPower(seat, ACT_PLAY);
}
STAND_IN bool CSMahLogic::GetAIAutoPlay(int16_t, MahCode&)
{
    return false;
}
STAND_IN bool CSMahLogic::GetAIAutoAction(int16_t, TCOMB&)
{
    return false;
}
STAND_IN bool CSMahLogic::OnTestRobotTimeOut()
{
    // Strictly greater: a robot never acts at the very clock value at which its step began.
    return isRobot(getmd()->get_who_play()) && tableTime() > getmd()->get_game_step_time();
}
STAND_IN void CSMahLogic::resultfan(int32_t, int32_t, int32_t, int32_t, int32_t, int32_t,
                                    const std::string&)
{
}
STAND_IN void CSMahLogic::reschengbao(int16_t, Scores&) {}
