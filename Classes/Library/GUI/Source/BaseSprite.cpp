#include "BaseSprite.h"

#include "BaseScene.h"
#include "GUI.h"
#include "GuiSystem.h"

#include "Director.h"

BYTE CBaseSprite::m_nFrequency = 60;
std::vector<GUI*> CBaseSprite::ms_vctWillDeletes;

void SpriteEx::BeforeRender()
{
    pushTransform();
}

void SpriteEx::Render()
{
    draw();
}

void SpriteEx::RenderChilds()
{
    visitChildren();
}

void SpriteEx::AfterRender()
{
    popTransform();
}

// ---- Life

CBaseSprite::CBaseSprite(GUI* node) : m_lpGui(node)
{
    if (!node)
        return;
    m_lpParent = node->GetParent();
    m_lpOwner = node->GetOwner();
}

// The node goes with its sprite, and the engine then lets go of the children, which take their
// nodes along.
CBaseSprite::~CBaseSprite()
{
    ClearGuiRelating();
    m_vctChilds.clear();
    GUI* node = std::exchange(m_lpGui, nullptr);
    if (node && node->m_lpBaseSprite == this) {
        node->m_lpBaseSprite = nullptr;
        delete node;
    }
}

void CBaseSprite::leaveNode()
{
    const engine::Ref<CBaseSprite> hold(this);
    if (CBaseSprite* parent = parentSprite())
        std::erase(parent->m_vctChilds, m_lpGui);
    ClearGuiRelating();
    InitRootScene(nullptr);
    m_vctChilds.clear();
    for (auto waiting = std::erase(ms_vctWillDeletes, m_lpGui); waiting > 0; --waiting)
        release();
    for (; m_nRemoveRef > 0; --m_nRemoveRef)
        release();
    m_lpGui = nullptr;
    removeFromParent();
    removeAllChildren();
}

// ---- Update

BOOL CBaseSprite::OnUpdate(FLOAT dt)
{
    const engine::Ref<CBaseSprite> hold(this);
    if (TestChangeFrame())
        ChangeFrame();
    if (!m_lpGui)
        return FALSE;

    ++m_updating;
    if (m_lpGui->OnUpdate(dt)) {
        // By index: a hook may add and remove children.
        for (size_t i = 0; i < m_vctChilds.size(); ++i)
            if (CBaseSprite* child = m_vctChilds[i]->m_lpBaseSprite)
                child->OnUpdate(dt);
    }
    releaseRemoved();
    if (m_bUpdateTex) {
        const BOOL silent = std::exchange(m_bAniSilent, TRUE);
        updateTextureFrame();
        m_bAniSilent = silent;
        m_bUpdateTex = false;
    }
    if (!m_vctPathPoints.empty())
        takePathStep();
    --m_updating;
    return TRUE;
}

// Releases the nodes that were removed to be deleted. Those whose own update is still under way
// wait for a later call; the destructors may remove more.
void CBaseSprite::releaseRemoved()
{
    for (size_t i = 0; i < ms_vctWillDeletes.size();) {
        CBaseSprite* sprite = ms_vctWillDeletes[i]->m_lpBaseSprite;
        if (sprite->m_updating > 0) {
            ++i;
            continue;
        }
        ms_vctWillDeletes.erase(ms_vctWillDeletes.begin() + static_cast<std::ptrdiff_t>(i));
        sprite->release();
    }
}

// ---- Drawing

// A blinking node switches the engine's flag; hidden it stays hidden all the same.
void CBaseSprite::visit()
{
    if (!visible() || !m_bVisible || !m_lpGui)
        return;
    // As GetWorldPos, but from the parent's place, which is known while the tree is drawn.
    const auto [x, y] = getPoint(WorldPosGLToUI(engine::gl::transform().apply(position())));
    const LONG w = GetGuiW();
    const LONG h = GetGuiH();
    tell(&GUI::OnBeforeRender, x, y, w, h);
    if (m_lpGui && m_lpGui->OnRender(x, y, w, h))
        RenderChilds();
    tell(&GUI::OnAfterRender, x, y, w, h);
}

BOOL CBaseSprite::SetClipBound(const tagRECT* rect)
{
    const engine::Size window = engine::Director::instance().windowSize();
    const auto height = static_cast<LONG>(window.height);
    if (rect)
        glScissorEx(rect->left, height - rect->bottom, rect->right - rect->left,
                    rect->bottom - rect->top);
    else
        glScissorEx(0, 0, static_cast<LONG>(window.width), height);
    return TRUE;
}

BOOL CBaseSprite::SetClipBound(LONG x, LONG y, LONG w, LONG h)
{
    const tagRECT rect{x, y, x + w, y + h};
    return SetClipBound(&rect);
}

// ---- Commands

LRESULT CBaseSprite::SendChildCommand(UINT id, WPARAM wparam, LPARAM lparam)
{
    return m_lpOwner && m_lpGui ? m_lpOwner->OnChildCommand(m_lpGui, id, wparam, lparam) : 1;
}

LRESULT CBaseSprite::SendNotifyEvent(UINT id, WPARAM wparam, LPARAM lparam)
{
    return m_lpOwner ? m_lpOwner->OnNotifyEvent(id, wparam, lparam) : 1;
}

LRESULT CBaseSprite::SendCommand(GUI* target, UINT id, WPARAM wparam, LPARAM lparam)
{
    return target ? target->OnCommand(m_lpGui, id, wparam, lparam) : 1;
}

LRESULT CBaseSprite::PostCommand(GUI* target, UINT id, WPARAM wparam, LPARAM lparam)
{
    return SendCommand(target, id, wparam, lparam);
}

// ---- Flags and labels

BOOL CBaseSprite::SetVisible(BOOL show)
{
    const engine::Ref<CBaseSprite> hold(this);
    if (show && !m_bVisible && coversWindow())
        CBaseScene::Rest(); // as for a new screen
    m_bVisible = show;
    setVisible(show);
    if (const LONG repeat = show ? std::exchange(m_nAniOnShow, 0) : 0)
        PlayAni(repeat, 1, FALSE, FALSE);
    tell(&GUI::OnShow, show);
    if (m_lpParent && m_lpGui)
        m_lpParent->OnChildShow(m_lpGui, show);
    return TRUE;
}

BOOL CBaseSprite::SetCapture(BOOL capture)
{
    m_bCapture = capture;
    tell(&GUI::OnCapture, capture);
    return TRUE;
}

BOOL CBaseSprite::SetFilling(BOOL filling)
{
    if (filling == m_bFilling)
        return FALSE;
    m_bFilling = filling;
    m_bUpdateTex = true;
    return TRUE;
}

std::string CBaseSprite::SetCaption(const char* caption)
{
    return std::exchange(m_strCaption, caption ? caption : "");
}
