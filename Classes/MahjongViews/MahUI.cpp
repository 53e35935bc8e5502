#include "MahUI.h"

BOOL MahUI::SetMah(const TMAH_C& mah)
{
    return m_mah = mah, TRUE;
}
void MahUI::SetDisable(BOOL) {}
void MahUI::SetJoker(BYTE) {}
void MahUI::SetHintExist(BOOL) {}
void MahUI::SetHintAlready4(BOOL) {}
UINT MahUI::FlyMah(UINT, LONG, LONG, UINT)
{
    return 0;
}
UINT MahUI::FlyMah(UINT, const POINT&, UINT)
{
    return 0;
}
void MahUI::FadeMah(UINT, LONG, UINT) {}
BOOL MahUI::StopMoving()
{
    return FALSE;
}
LONG MahUI::GetDisWidth() const
{
    return 0;
}
LONG MahUI::GetDisHeight() const
{
    return 0;
}
void MahUI::Recycle() {}
UINT MahUI::AutoMoveTo(LONG x, LONG y, UINT f, UINT d)
{
    return GUI::AutoMoveTo(x, y, f, d);
}
UINT MahUI::AutoSlowDownMoveTo(LONG x, LONG y, UINT f, UINT d)
{
    return GUI::AutoSlowDownMoveTo(x, y, f, d);
}
BOOL MahUI::OnCreate(LONG, LONG)
{
    return TRUE;
}
void MahUI::OnAutoMoveFinish() {}
LRESULT MahUI::OnChildCommand(GUI*, UINT, WPARAM, LPARAM)
{
    return 0;
}
