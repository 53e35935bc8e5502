// Where the controls of a layout go: each on its anchor, all of them scaled to the screen.

#include "Binder.h"

#include "Cfg.h"
#include "CfgUI.h"
#include "ControlTypes.h"
#include "GUI.h"
#include "LayoutState.h"

#include "BaseFunc.h"

#include <algorithm>
#include <utility>

// ---- Anchors

BOOL CBinder::InitRef()
{
    if (CBinder* before = std::exchange(m_lpAnchor, nullptr))
        std::erase(before->m_vctRefChildren, this);
    m_lpAnchor = findAnchor();
    if (m_lpAnchor)
        m_lpAnchor->m_vctRefChildren.push_back(this);
    for (CBinder* child : m_vctChildren)
        child->InitRef();
    return TRUE;
}

// Null when the control stands on its parent.
CBinder* CBinder::findAnchor()
{
    const std::string& key = m_lpCfg->GetLpCfg()->m_strRef;
    if (m_lpAnchor && m_lpAnchor->GetKey() == key)
        return m_lpAnchor;
    CBinder* anchor = FindBinderFromRoot(key);
    // A control that is anchored to itself or to one of its children would move with every call.
    const bool own = anchor && (anchor == this || anchor->GetGui()->TestAncestorOf(GetGui()));
    return own ? nullptr : anchor;
}

GUI* CBinder::GetAnchor()
{
    CBinder* anchor = findAnchor();
    return anchor ? anchor->GetGui() : GetGui()->GetParent();
}

BOOL CBinder::SetStartPos()
{
    GUI* control = GetGui();
    if (!m_lpCfg || !control->GetParent())
        return FALSE;
    const CLCFG& node = *m_lpCfg->GetLpCfg();
    if (!node.m_bUnfixSize)
        return control->SetReference(GetAnchor(), node.m_nHorAlign, node.m_nVerAlign,
                                     node.m_ptOffset);
    // The control starts where it would stand in its own size and reaches to its end anchor. Its
    // present size is the result of the last call, unless it has changed its size itself.
    if (control->GetSize() != m_szReached)
        m_szOwn = control->GetSize();
    const tagPOINT offset{node.m_ptOffset.x - m_szOwn.cx * (node.m_nHorAlign % 3) / 2,
                          node.m_ptOffset.y - m_szOwn.cy * (node.m_nVerAlign % 3) / 2};
    return control->SetReference(GetAnchor(), static_cast<HOR_ALIGN>(node.m_nHorAlign / 3 * 3),
                                 static_cast<VER_ALIGN>(node.m_nVerAlign / 3 * 3), offset);
}

namespace {

// Along one axis, the length from start to the edge of the anchor that align names. False when
// align names no single edge.
bool reach(LONG align, LONG anchorStart, LONG anchorLength, LONG start, LONG& length)
{
    switch (align) {
    case HOR_LEFT_LEFT:
        length += anchorStart - start;
        return true;
    case HOR_CENTER_LEFT:
        length += anchorStart + anchorLength / 2 - start;
        return true;
    case HOR_RIGHT_LEFT:
        length += anchorStart + anchorLength - start;
        return true;
    default:
        return false;
    }
}

} // namespace

BOOL CBinder::SetEndPos()
{
    GUI* control = GetGui();
    if (!m_lpCfg || !control->GetParent())
        return FALSE;
    const CLCFG& node = *m_lpCfg->GetLpCfg();
    const GUI* anchor = GetAnchor();
    const tagPOINT corner = anchor == control->GetParent()
                                ? tagPOINT{}
                                : control->GetBaseSprite()->startPosOf(*anchor->GetBaseSprite());
    auto [w, h] = node.m_ptEndOffset;
    if (!reach(node.m_nEndHorAlign, corner.x, anchor->GetGuiW(), control->GetStartPosX(), w) ||
        !reach(node.m_nEndVerAlign, corner.y, anchor->GetGuiH(), control->GetStartPosY(), h))
        return FALSE;
    control->SetSize(w, h);
    m_szReached = control->GetSize();
    return TRUE;
}

// ---- Arranging

BOOL CBinder::Arrange()
{
    return arrangeAll(&CBinder::ArrangeBinder);
}

BOOL CBinder::ArrangeEx()
{
    return arrangeAll(&CBinder::ArrangeBinderEx);
}

BOOL CBinder::arrangeAll(BOOL (CBinder::*place)())
{
    if (std::exchange(m_arranging, true))
        return TRUE;
    (this->*place)();
    ArrangeChildren();
    ArrangeRefBinders();
    SyncWndSize();
    m_arranging = false;
    return TRUE;
}

BOOL CBinder::ArrangeBinder()
{
    return m_lpCfg && m_lpCfg->GetLpCfg()->m_bUnfixPos ? TRUE : ArrangeBinderEx();
}

BOOL CBinder::ArrangeBinderEx()
{
    if (!m_lpCfg)
        return FALSE;
    if (!m_lpParent)
        return TRUE;
    const CLCFG& node = *m_lpCfg->GetLpCfg();
    if (!node.m_bUnfixSize)
        GetGui()->SetSize(node.m_szSize.cx, node.m_szSize.cy);
    SetStartPos();
    if (node.m_bUnfixSize)
        SetEndPos();
    return TRUE;
}

BOOL CBinder::ArrangeRef()
{
    if (!m_lpCfg)
        return FALSE;
    if (CBinder* anchor = FindBinderFromRoot(m_lpCfg->GetLpCfg()->m_strRef))
        anchor->ArrangeBinder();
    return TRUE;
}

// What stands on another control is arranged in full after that one.
BOOL CBinder::ArrangeChildren()
{
    for (size_t i = 0; i < m_vctChildren.size(); ++i) {
        CBinder* child = m_vctChildren[i];
        child->m_lpAnchor ? child->ArrangeBinder() : child->Arrange();
    }
    return TRUE;
}

BOOL CBinder::ArrangeRefBinders()
{
    for (size_t i = 0; i < m_vctRefChildren.size(); ++i)
        m_vctRefChildren[i]->Arrange();
    return TRUE;
}

BOOL CBinder::SyncWndSize()
{
    return m_lpCfg != nullptr;
}

BOOL CBinder::PlayAni()
{
    if (!m_lpCfg)
        return FALSE;
    const LONG repeat = m_lpCfg->GetLpCfg()->m_nPlayAni;
    if (!GetGui()->IsRender())
        GetGui()->GetBaseSprite()->PlayAniOnShow(repeat);
    else if (repeat)
        GetGui()->PlayAni(repeat, 1, FALSE, FALSE);
    return TRUE;
}

BOOL CBinder::RegisterUpdateScale()
{
    return m_lpCfgUI && m_lpCfgUI->RegisterUpdateScale(this);
}

// ---- The whole layout

BOOL CBinder::CreateCfgGuis(const std::string& file, const std::string& key, GUI* host)
{
    // The layout hands the record back when the root leaves it.
    m_lpCfg = CreateGUICfg("Gui");
    if (!m_lpCfg || !m_lpCfg->Load(file, key) || !CreateSelf(m_lpCfg, host, nullptr))
        return FALSE;
    GetGui()->SetSize(host->GetGuiW(), host->GetGuiH());
    SetStartPos();
    if (!CreateChildren())
        return FALSE;
    OnSelfCreated();
    PlayAni();
    return TRUE;
}

namespace {

// Rounds down, but a rounding error below a whole number doesn't cost a pixel.
LONG scaled(LONG length, FLOAT scale)
{
    constexpr FLOAT kRounding = 0.01f;
    return static_cast<LONG>(static_cast<FLOAT>(length) * scale + kRounding);
}

// The layout keeps its proportions and shows at least its reference size.
void scaleToFit(const tagSIZE& host)
{
    if (CLCFG::ms_bAutoScale && host.cx > 0 && host.cy > 0)
        CLCFG::ms_fRootScaleX = CLCFG::ms_fRootScaleY = static_cast<FLOAT>(std::max(
            double(CLCFG::ms_szRefSize.cx) / host.cx, double(CLCFG::ms_szRefSize.cy) / host.cy));
    for (FLOAT* scale : {&CLCFG::ms_fRootScaleX, &CLCFG::ms_fRootScaleY})
        if (!(*scale > 0))
            *scale = 1;
}

void setScale(CBinder& binder, FLOAT x, FLOAT y)
{
    CLCFG& node = *binder.GetCfg()->GetLpCfg();
    binder.GetGui()->SetScaleX(node.m_fScaleX = x);
    binder.GetGui()->SetScaleY(node.m_fScaleY = y);
}

// Enlarges a control, as it is drawn now, until it covers the host in both directions.
void cover(CBinder& binder, const GUI& host)
{
    const GUI& control = *binder.GetGui();
    auto drawnW = static_cast<FLOAT>(control.GetGuiW());
    auto drawnH = static_cast<FLOAT>(control.GetGuiH());
    for (const GUI* node = &control; node && node != &host; node = node->GetParent()) {
        drawnW *= node->GetScaleX();
        drawnH *= node->GetScaleY();
    }
    if (!(drawnW > 0 && drawnH > 0))
        return;
    const FLOAT ratio = std::max(static_cast<FLOAT>(host.GetGuiW()) / drawnW,
                                 static_cast<FLOAT>(host.GetGuiH()) / drawnH);
    setScale(binder, control.GetScaleX() * ratio, control.GetScaleY() * ratio);
}

} // namespace

BOOL CBinder::UpdateCfgGuis(const std::string& file, const std::string& key, const std::string& id)
{
    const bool forTV = id == "TV";
    GUI* control = GetGui();
    GUI* host = control->GetParent();
    if (!m_lpCfg || !host)
        return FALSE;
    if (forTV && layout::tvMode != 1)
        return TRUE;
    CCfg update;
    if (!update.Update(file, key, id))
        return FALSE;
    if (layout::tvMode == 1)
        makeTVTool();

    // The root is as large as the part of the design that the host shows, and scaled to the host.
    scaleToFit(host->GetSize());
    control->SetSize(scaled(host->GetGuiW(), CLCFG::ms_fRootScaleX),
                     scaled(host->GetGuiH(), CLCFG::ms_fRootScaleY));
    for (const auto& [name, attributes] : update.GetUpdateMap()) {
        CBinder* binder = FindBinderFromRoot(name);
        if (!binder)
            continue;
        for (const CCfg::CfgAttribute& attribute : attributes)
            binder->UpdateSelf(attribute.name, attribute.value, FALSE);
        binder->Arrange();
    }
    setScale(*this, 1 / CLCFG::ms_fRootScaleX, 1 / CLCFG::ms_fRootScaleY);
    if (!forTV) {
        std::vector<std::string> names;
        CBaseFunc::stovs(CLCFG::ms_strFullScreenGUI, ",", names);
        for (const std::string& name : names)
            if (CBinder* binder = FindBinderFromRoot(name))
                cover(*binder, *host);
    }
    InitRef(); // an override may have changed an anchor
    ArrangeChildren();
    control->SetCenter(host, 0, 0);
    if (forTV)
        chooseTVFocus();
    return TRUE;
}
