#include "HandMahUI.h"

BYTE HandMahUI::SetMahs(const std::vector<TMAH_C>&)
{
    return 0;
}
BOOL HandMahUI::AddOneMah(const TMAH_C&)
{
    return FALSE;
}
BYTE HandMahUI::DeleteAllMahjongs()
{
    return 0;
}
void HandMahUI::GetMahs(std::vector<TMAH_C>&) {}
MahUI* HandMahUI::GetMahUI(size_t) const
{
    return nullptr;
}
BOOL HandMahUI::SetDisable(const std::vector<TMAH_C>&)
{
    return FALSE;
}
BYTE HandMahUI::ClearDisabledMahs()
{
    return 0;
}
BOOL HandMahUI::SetChooseMahUI(MahUI*, BOOL)
{
    return FALSE;
}
MahUI* HandMahUI::GetChosenMahUI()
{
    return nullptr;
}
void HandMahUI::GetChosenMah(std::vector<TMAH_C>&) const {}
BYTE HandMahUI::ClearChosenMah()
{
    return 0;
}
void HandMahUI::SetEnableOut(BOOL) {}
BOOL HandMahUI::OutMah(MahUI*, BYTE)
{
    return FALSE;
}
void HandMahUI::FlyTakeFirstMahs() {}
void HandMahUI::FlyLastMah() {}
void HandMahUI::FlySortMahs(BYTE) {}
BOOL HandMahUI::FlyJokerMah(const std::vector<TMAH_C>&)
{
    return FALSE;
}
BOOL HandMahUI::OnCreate(LONG, LONG)
{
    return TRUE;
}
