/*
 * Keeps one skin below a view's tiles, made at the first successful show and from then on hidden,
 * given another image or resized.
 */
#include "TileShadow.h"

#include "MahConfig.h"

#include "ResMgr.h"
#include "StyleCtrl.h"

void TileShadow::Show(GUI& view, const tagMahGatherConfig* gather, bool show)
{
    show = show && gather && AnimateByResname(gather->shadow.c_str());
    if (show && !m_skin) {
        m_skin = new uiStyleCtrl;
        m_skin->Create("阴影", 0, 0, &view, nullptr);
        m_skin->SetCapture(FALSE);
        view.AppendChild(m_skin, 0, 0);
    }
    if (!m_skin)
        return;
    m_skin->SetVisible(show);
    if (!show)
        return;
    if (m_skin->GetResName() != gather->shadow)
        m_skin->AttachAnimate(gather->shadow.c_str(), TRUE);
    const POINT from = gather->shadowStart;
    const POINT to = gather->shadowEnd;
    m_skin->SetStartPos(from);
    // With start (-5, -5) and end (10, 10), a view 100 wide gets a skin 115 wide.
    m_skin->SetSize(view.GetGuiW() + to.x - from.x, view.GetGuiH() + to.y - from.y);
    m_skin->BringToBottom();
}
