#include "OutMahUI.h"

void OutMahUI::SetLocal(int16_t) {}
void OutMahUI::SetLineLimit(LONG) {}
void OutMahUI::SetMahs(const std::vector<TMAH_C>&, BYTE) {}
BOOL OutMahUI::AddOneMah(const TMAH_C&)
{
    return FALSE;
}
void OutMahUI::DeleteAllMahjongs() {}
MahUI* OutMahUI::GetLastMah() const
{
    return nullptr;
}
void OutMahUI::SetSubUIEnableOut(BOOL) {}
void OutMahUI::ShowExist(BYTE, BOOL) {}
MahUI* OutMahUI::GetOneExist(BYTE) const
{
    return nullptr;
}
void OutMahUI::ShowAlready4(int16_t, BYTE, BOOL) {}
MahUI* OutMahUI::GetAlready4(int16_t, BYTE)
{
    return nullptr;
}
