/*
 * The buttons, names, clocks and signs of the table have empty bodies here. PushMovingMsg answers
 * false, and positions gives an empty range for every argument, so a loop over it has no turns.
 */
#include "MahLogic.h"

void CCMahLogic::ShowBtn(const std::string& key, bool show, bool enable) {}
void CCMahLogic::ShowPlayerName(int16_t local, bool show) {}
void CCMahLogic::ShowPlayerReady(int16_t local, bool show) {}
void CCMahLogic::ShowClock(int16_t local, uint32_t seconds) {}
void CCMahLogic::KillClock() {}
void CCMahLogic::ClearTable() {}
void CCMahLogic::ThrowChip(const TCHIPGROUP& dice) {}
void CCMahLogic::ShowBaseScore(bool show) {}
void CCMahLogic::ShowQuanFeng(bool show) {}
void CCMahLogic::ShowLaoZhuang(bool show) {}
bool CCMahLogic::PushMovingMsg(const std::string& text)
{
    return {};
}
std::ranges::iota_view<int16_t, int16_t> CCMahLogic::positions(int16_t local) const
{
    return {};
}
