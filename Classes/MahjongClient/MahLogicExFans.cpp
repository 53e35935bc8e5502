/*
 * The fan display does nothing here, and both hand tests answer false for every seat.
 */
#include "MahLogicEx.h"

void CCMahLogicEx::SetFanInfo(int16_t seat) {}
void CCMahLogicEx::TurnFanPages(bool previous) {}
void CCMahLogicEx::findTFANCNATS(int16_t seat, std::vector<TFANCNT>& fans) {}
bool CCMahLogicEx::_IsSDFanTypeQingYiSe(int16_t seat) const
{
    return {};
}
bool CCMahLogicEx::_IsSDFanTypePengPengHu(int16_t seat) const
{
    return {};
}
