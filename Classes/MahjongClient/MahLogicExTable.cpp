/*
 * The operations for the table, its clock and panels, and the guides have empty bodies here, so
 * calling them changes nothing. Both hint setters answer false whatever they are given, and
 * guideCount answers 0 for every guide.
 */
#include "MahLogicEx.h"

void CCMahLogicEx::SetTrust(bool trust) {}
void CCMahLogicEx::ShowClock(int16_t local, uint32_t seconds) {}
void CCMahLogicEx::ClearTable() {}
void CCMahLogicEx::ShowWall(bool show) {}
void CCMahLogicEx::ShowMenFeng(bool show) {}
void CCMahLogicEx::SetCurrentBase(int32_t base, bool show) {}
void CCMahLogicEx::SetLaoZhuangNum(int16_t local, bool show) {}
void CCMahLogicEx::ShowActionPanel(bool show) {}
void CCMahLogicEx::MovePlayerFace(bool playing) {}
void CCMahLogicEx::ShowHistory(bool show) {}
void CCMahLogicEx::ShowMyScore() {}
bool CCMahLogicEx::SetHintMahExist(const std::string& key, uint8_t mah, bool show, uint8_t view)
{
    return {};
}
bool CCMahLogicEx::SetHintMahAlready4(const std::string& key, const ALREADY4DATA& data,
                                      uint8_t view)
{
    return {};
}
void CCMahLogicEx::showGuide(Guide&, bool, int32_t, int32_t) {}
void CCMahLogicEx::hopAgain(Guide&) {}
int32_t CCMahLogicEx::guideCount(const Guide&)
{
    return {};
}
