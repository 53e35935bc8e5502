#include "PlayerFace.h"

#include "Utf8.h"

#include <cstring>
#include <memory>

// ---- The face

void uiPlayerFace::SetLPDefFace(GUI* face)
{
    if (face)
        m_face = face;
}

void uiPlayerFace::SetSex(int8_t sex)
{
    if (m_face)
        m_face->GoAniFrame(sex != 0, FALSE, FALSE);
}

BOOL uiPlayerFace::SetFace(const char* file)
{
    if (!file || !*file || !m_face)
        return FALSE;
    if (m_picture)
        m_picture->RemoveSelf(TRUE);
    m_picture = nullptr;
    auto picture = std::make_unique<GUI>();
    if (!picture->FromTextureEx("PlayerFace", file, nullptr, nullptr) ||
        !m_face->AppendChild(picture.get(), 0, 0))
        return FALSE;
    m_picture = picture.release();
    const tagSIZE face = m_face->GetSize();
    const tagSIZE size = m_picture->GetSize();
    m_picture->SetReference(m_face, HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
    m_picture->SetScaleX(static_cast<FLOAT>(face.cx) / static_cast<FLOAT>(size.cx));
    m_picture->SetScaleY(static_cast<FLOAT>(face.cy) / static_cast<FLOAT>(size.cy));
    return TRUE;
}

void uiPlayerFace::ShowFace(BOOL show)
{
    if (m_picture)
        m_picture->SetRender(show);
}

// ---- What is known of the player

namespace {

// As much as a message carries, and no half character.
std::string cut(const char* text)
{
    constexpr size_t kMost = 31;
    std::string kept(text, strnlen(text, kMost + 1));
    while (kept.size() > kMost)
        kept.resize(kept.size() - utf8LastCharBytes(kept.c_str(), static_cast<UINT>(kept.size())));
    return kept;
}

void renderWithChildren(GUI* node, BOOL show)
{
    if (!node)
        return;
    node->SetRender(show, TRUE, TRUE);
    for (GUI* child = node->GetNextChild(nullptr); child; child = node->GetNextChild(child))
        child->SetRender(show, TRUE);
}

} // namespace

void uiPlayerFace::SetPlayerInfo(LONG frame, const char* name, const char* id, const char* score,
                                 LONG wins, LONG losses, LONG draws, LONG escapes)
{
    m_info = {frame, cut(name), cut(id), cut(score), wins, losses, draws, escapes};
}

void uiPlayerFace::RenderInfo(BOOL show)
{
    renderWithChildren(m_card, show);
    renderWithChildren(m_panel, show);
}

bool uiPlayerFace::CloseInfo()
{
    m_timer.StopTickCount();
    if (!std::exchange(m_infoShown, false))
        return false;
    RenderInfo(FALSE);
    return true;
}

// A node that leaves the tree loses its timers.
BOOL uiPlayerFace::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    m_timer.Init(this);
    CloseInfo();
    return TRUE;
}

BOOL uiPlayerFace::OnUpdate(FLOAT /*dt*/)
{
    if (m_timer.IsTimeUp())
        CloseInfo();
    return TRUE;
}

void uiPlayerFace::OnCursorDown(UINT /*button*/, LONG x, LONG y)
{
    if (m_infoShown && !TestPointIn(x, y))
        CloseInfo();
}

// Only m_infoShown knows whether this player's info is open: the panel may still be on its way out
// after a tap on another face.
void uiPlayerFace::OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT state)
{
    if (state != MOUSE_CLICK || m_infoShown)
        return;
    m_panel = FillInfoPanel();
    if (!m_card && !m_panel)
        return;
    m_infoShown = true;
    m_timer.StopTickCount();
    m_timer.StartTickCount(static_cast<LONG>(m_elapse));
    RenderInfo(TRUE);
}
