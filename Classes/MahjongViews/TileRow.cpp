/*
 * Gives a row of tiles its shared parts: the pool that takes back unused tiles, the touch setting,
 * the shadow and the landing sound.
 */
#include "TileRow.h"

#include "Animate.h"
#include "StyleCtrl.h"

void TileRow::RecycleOneMahUI(MahUI* mah)
{
    m_pool.Return(mah);
    mah->Recycle();
}

void TileRow::SetSubUICapture(BOOL capture)
{
    // Pending changes are laid out first, since drawing the tiles anew would undo the setting.
    UpdateMahUI();
    for (MahUI* mah : m_mahs)
        mah->SetCapture(capture);
}

void TileRow::ShowShadow(BOOL show)
{
    const tagMahGatherConfig* gather = GetGather();
    show = show && !m_mahs.empty() && gather && AnimateByResname(gather->shadow.c_str());
    if (show && !m_shadow) {
        m_shadow = new uiStyleCtrl;
        m_shadow->Create("阴影", 0, 0, this, nullptr);
        m_shadow->SetCapture(FALSE);
        AppendChild(m_shadow, 0, 0);
    }
    if (!m_shadow)
        return;
    m_shadow->SetVisible(show);
    if (!show)
        return;
    m_shadow->ChangeAnimate(gather->shadow);
    const POINT from = gather->shadowStart;
    const POINT to = gather->shadowEnd;
    m_shadow->SetStartPos(from);
    // The shadow grows with the row: 200 wide, with a start of -4 and an end of 6, it becomes 200
    // + 6 + 4 = 210.
    m_shadow->SetSize(GetGuiW() + to.x - from.x, GetGuiH() + to.y - from.y);
    m_shadow->BringToBottom();
}

BOOL TileRow::UpdateShadow()
{
    ShowShadow(TRUE);
    return GetGather() != nullptr;
}

void TileRow::playPutDown()
{
    if (!m_strPutDownEffect.empty())
        PlayEffect(m_strPutDownEffect.c_str(), FALSE);
}
