#include "StyleCtrl.h"

#include "ResMgr.h"

#include <algorithm>
#include <cmath>

namespace {

// Along one axis a skin is a near cap, a middle that stretches and a far cap. Each names the piece
// that measures it (-1: there is none); the others are expected to match.
struct Axis
{
    int near;
    int middle;
    int far;
};

struct Skin
{
    size_t pieces;
    char direction; // of the strips of two or three pieces: down or across
    Axis across;
    Axis down;
    const char* places; // column and row of each piece, by the letters of Axis
};

constexpr Skin kSkins[] = {
    {1, ' ', {-1, 0, -1}, {-1, 0, -1}, "mm"},
    {2, 'd', {-1, 1, -1}, {0, 1, -1}, "mn mm"},
    {2, 'a', {0, 1, -1}, {-1, 1, -1}, "nm mm"},
    {3, 'd', {-1, 1, -1}, {0, 1, 2}, "mn mm mf"},
    {3, 'a', {0, 1, 2}, {-1, 1, -1}, "nm mm fm"},
    {4, ' ', {0, 1, -1}, {0, 2, -1}, "nn mn nm mm"},
    {8, ' ', {0, 1, 2}, {0, 3, 5}, "nn mn fn nm fm nf mf ff"},
    {9, ' ', {0, 1, 2}, {0, 3, 6}, "nn mn fn nm mm fm nf mf ff"},
};

// Null for a number of pieces that no skin has.
const Skin* findSkin(size_t pieces, bool vertical)
{
    for (const Skin& skin : kSkins)
        if (skin.pieces == pieces && skin.direction != (vertical ? 'a' : 'd'))
            return &skin;
    return nullptr;
}

// One axis of a skin that is laid out, with the lengths of its caps.
struct Stretch
{
    LONG length;
    LONG near;
    LONG far;

    // Where a piece starts; a middle one also gets a new scale. A node scales about the whole pixel
    // at or before its centre.
    LONG place(char where, LONG piece, FLOAT& scale) const
    {
        if (where == 'n')
            return 0;
        if (where == 'f')
            return length - piece;
        if (piece > 0)
            scale = static_cast<FLOAT>(length - near - far) / static_cast<FLOAT>(piece);
        const auto grownBefore = static_cast<FLOAT>(piece / 2) * (scale - 1);
        return near + static_cast<LONG>(std::lround(grownBefore));
    }
};

} // namespace

// ---- Pieces

// Below whatever else the control holds.
void CStyleSprite::buildPieces()
{
    const std::vector<AniFrame>& frames = CResMgr::instance().getAnimate(m_strStyle)->m_vctFrames;
    if (!findSkin(frames.size(), m_bVertical))
        return;
    for (size_t i = 0; i < frames.size(); ++i) {
        const tagRECT& picture = frames[i].m_rcTexture;
        auto* piece = new GUI;
        piece->FromAnimate("Style", m_strStyle.c_str(), 0, 0, m_lpGui, nullptr);
        piece->SetCapture(FALSE);
        AppendChild(piece, 0, 0);
        piece->BringToPre(GetChildByIndex(static_cast<UINT>(m_vctPieces.size())));
        piece->GoAniFrame(static_cast<LONG>(i), FALSE, FALSE);
        piece->SetSize(picture.right - picture.left, picture.bottom - picture.top);
        m_vctPieces.push_back(piece);
    }
}

BOOL CStyleSprite::setStyleRes(const char* key)
{
    m_strStyle = key ? key : "";
    if (!CResMgr::instance().getAnimate(m_strStyle) || !m_lpGui)
        return FALSE;
    buildPieces();
    return TRUE;
}

BOOL CStyleSprite::AttachAnimate(const char* key, BOOL /*flag*/)
{
    m_strStyle = key ? key : "";
    const Animate* animate = CResMgr::instance().getAnimate(m_strStyle);
    if (!animate || !findSkin(animate->m_vctFrames.size(), m_bVertical))
        return FALSE;
    if (!m_lpGui)
        return TRUE;
    for (const GuiLink& piece : std::exchange(m_vctPieces, {}))
        if (piece)
            piece->RemoveSelf(TRUE);
    buildPieces();
    SetSize(GetGuiW(), GetGuiH());
    return TRUE;
}

// ---- Size

// Of nothing for -1.
tagSIZE CStyleSprite::pieceSize(int index) const
{
    const GUI* piece = index < 0 ? nullptr : m_vctPieces[static_cast<size_t>(index)];
    return piece ? piece->GetSize() : tagSIZE{};
}

BOOL CStyleSprite::checkSize(LONG& w, LONG& h) const
{
    const Animate* animate = CResMgr::instance().getAnimate(m_strStyle);
    if (!animate)
        return FALSE;
    w = std::max(w != 0 ? w : GetGuiW(), animate->m_szSize.cx);
    h = std::max(h != 0 ? h : GetGuiH(), animate->m_szSize.cy);
    if (const Skin* skin = findSkin(m_vctPieces.size(), m_bVertical)) {
        const auto [near, middle, far] = skin->across;
        w += (w - pieceSize(near).cx - pieceSize(middle).cx - pieceSize(far).cx) % 2;
        const auto [top, centre, bottom] = skin->down;
        h += (h - pieceSize(top).cy - pieceSize(centre).cy - pieceSize(bottom).cy) % 2;
    }
    return TRUE;
}

BOOL CStyleSprite::SetSize(LONG w, LONG h)
{
    checkSize(w, h);
    CBaseSprite::SetSize(w, h);
    const Skin* skin = findSkin(m_vctPieces.size(), m_bVertical);
    if (!skin)
        return TRUE;
    const Animate* animate = CResMgr::instance().getAnimate(m_strStyle);
    const tagPOINT shift = animate ? animate->m_ptShift : tagPOINT{};
    const Stretch across{GetGuiW(), pieceSize(skin->across.near).cx,
                         pieceSize(skin->across.far).cx};
    const Stretch down{GetGuiH(), pieceSize(skin->down.near).cy, pieceSize(skin->down.far).cy};
    for (size_t i = 0; i < m_vctPieces.size(); ++i) {
        GUI* piece = m_vctPieces[i];
        if (!piece)
            continue;
        FLOAT scaleX = piece->GetScaleX(), scaleY = piece->GetScaleY();
        const LONG x = across.place(skin->places[3 * i], piece->GetGuiW(), scaleX);
        const LONG y = down.place(skin->places[3 * i + 1], piece->GetGuiH(), scaleY);
        piece->SetScaleX(scaleX);
        piece->SetScaleY(scaleY);
        piece->SetStartPos(shift.x + x, shift.y + y);
    }
    return TRUE;
}

void CStyleSprite::setOpacity(uint8_t opacity)
{
    CBaseSprite::setOpacity(opacity);
    for (const GuiLink& piece : m_vctPieces)
        if (piece)
            piece->SetAlpha(opacity, FALSE);
}

// ---- The control

BOOL uiStyleCtrl::Create(const char* caption, LONG, LONG, GUI* owner, void*)
{
    auto* sprite = new CStyleSprite(this);
    sprite->init();
    takeSprite(sprite, caption, owner);
    return TRUE;
}

BOOL uiStyleCtrl::FromAnimate(const char* caption, const char* resName, LONG, LONG, GUI* owner,
                              void*)
{
    if (!resName || !CResMgr::instance().getAniPath(resName))
        return FALSE;
    Create(caption, 0, 0, owner, nullptr);
    GetStyleSprite()->setStyleRes(resName);
    return TRUE;
}

BOOL uiStyleCtrl::SetVertical(BOOL vertical)
{
    GetStyleSprite()->setVertical(vertical);
    return TRUE;
}

BOOL uiStyleCtrl::IsVertical() const
{
    return GetStyleSprite()->getVertical();
}

CStyleSprite* uiStyleCtrl::GetStyleSprite() const
{
    return static_cast<CStyleSprite*>(m_lpBaseSprite);
}
