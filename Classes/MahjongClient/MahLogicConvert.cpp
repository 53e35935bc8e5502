#include "MahLogic.h"

void CCMahLogic::SetJoker(TMAH_C& mah) const {}
void CCMahLogic::SetJoker(std::vector<TMAH_C>& mahs) const {}
void CCMahLogic::MAH_MAHC(MahCode mah, TMAH_C& shown) const {}
void CCMahLogic::MAHS_MAHCS(const MahList& mahs, std::vector<TMAH_C>& shown) const {}
void CCMahLogic::COMB_COMBC(const TCOMB& comb, TCOMB_C& shown, int16_t reference) const {}
void CCMahLogic::COMBS_COMBCS(const std::vector<TCOMB>& combs, std::vector<TCOMB_C>& shown,
                              int16_t reference) const
{
}
void CCMahLogic::MAHCS_MAHS(const std::vector<TMAH_C>& shown, MahList& mahs) {}
void CCMahLogic::COMBC_COMB(const TCOMB_C& shown, TCOMB& comb) const {}
bool CCMahLogic::DISABLE_MAHC(std::vector<TMAH_C>& shown, MahCode mah)
{
    return {};
}
bool CCMahLogic::DISABLE_MAHCS(std::vector<TMAH_C>& shown, const MahList& mahs)
{
    return {};
}
void CCMahLogic::Comb_Comb(const msgComb& message, TCOMB& comb) {}
void CCMahLogic::Comb_Comb(const TCOMB& comb, msgComb& message) {}
bool CCMahLogic::CheckAlready4(MahCode mah) const
{
    return {};
}
