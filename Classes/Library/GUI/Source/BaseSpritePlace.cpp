/*
 * Translates between the corner positions of the GUI, with y growing downwards, and the engine's
 * centre positions, and sets place, size, scale and colour through them. Start positions are
 * relative to the parent, world positions to the window. The setters let the owner adjust a value
 * first, then change the node, then report the result. m_ptPos remembers the corner in the parent,
 * because the centre depends on the sizes of both the node and its parent and has to be computed
 * anew when either changes.
 */
#include "BaseSprite.h"

#include "GUI.h"

#include "Director.h"

#include <cmath>

// The engine places the centre of a sprite and counts y upwards. Both sides agree on whole pixels:
// of an odd size, the centre is the smaller half away from the left and the top.

tagPOINT CBaseSprite::getPoint(engine::Point point)
{
    constexpr float kRounding = 0.01f;
    // The cast cuts towards zero, so a value that fell just short of a whole number is nudged over
    // it first: 4.995 becomes 5 and -4.995 becomes -5, while 4.5 stays at 4.
    return {static_cast<LONG>(point.x + std::copysign(kRounding, point.x)),
            static_cast<LONG>(point.y + std::copysign(kRounding, point.y))};
}

engine::Point CBaseSprite::getPoint(const tagPOINT& point)
{
    return {static_cast<float>(point.x), static_cast<float>(point.y)};
}

namespace {

// In a parent of height 100, a node of 5 by 4 with its corner at (10, 20) has its centre at (12,
// 78). centreToCorner must halve the size in the same way to get back to (10, 20).
engine::Point cornerToCentre(engine::Point corner, tagSIZE size, float height)
{
    return {corner.x + static_cast<float>(size.cx / 2),
            height - corner.y - static_cast<float>(size.cy / 2)};
}

engine::Point centreToCorner(engine::Point centre, tagSIZE size, float height)
{
    return {centre.x - static_cast<float>(size.cx / 2),
            height - centre.y - static_cast<float>(size.cy / 2)};
}

float heightOf(const engine::Node* node)
{
    // A fraction in the parent's height would end up in each y converted with it, so it is cut
    // off. Without a parent the height is 0.
    return node ? std::trunc(node->contentSize().height) : 0;
}

float windowHeight()
{
    return engine::Director::instance().windowSize().height;
}

} // namespace

engine::Point CBaseSprite::NodePosUIToGL(engine::Point corner) const
{
    return cornerToCentre(corner, {GetGuiW(), GetGuiH()}, heightOf(parent()));
}

engine::Point CBaseSprite::NodePosGLToUI(engine::Point centre) const
{
    return centreToCorner(centre, {GetGuiW(), GetGuiH()}, heightOf(parent()));
}

engine::Point CBaseSprite::WorldPosUIToGL(engine::Point corner) const
{
    return cornerToCentre(corner, {GetGuiW(), GetGuiH()}, windowHeight());
}

engine::Point CBaseSprite::WorldPosGLToUI(engine::Point centre) const
{
    return centreToCorner(centre, {GetGuiW(), GetGuiH()}, windowHeight());
}

// ---- Positions

void CBaseSprite::setGLNodePos(engine::Point centre)
{
    setPosition(centre);
    // Read back from the node, so that m_ptPos holds the whole-pixel corner. No hook is called
    // here; callers that want OnMoving and OnMove call them themselves.
    m_ptPos = GetStartPos();
    m_ptAniOffset = {}; // the next frame moves on from here
}

void CBaseSprite::setGLWorldPos(engine::Point centre)
{
    // Without a parent there is no space to convert into, and the call does nothing.
    if (parent())
        setGLNodePos(parent()->toNodeSpace(centre));
}

engine::Point CBaseSprite::getGLWorldPos() const
{
    return parent() ? parent()->toWorldSpace(position()) : position();
}

BOOL CBaseSprite::SetStartPos(LONG x, LONG y)
{
    if (!parent() || !m_lpGui)
        return FALSE;
    const engine::Ref<CBaseSprite> hold(this);
    tagPOINT moved{x, y};
    // OnMoving may change the values through its references. A FALSE from it does not forbid the
    // move; it discards those changes and the requested position is used.
    if (!m_lpGui->OnMoving(moved.x, moved.y))
        moved = {x, y};
    setGLNodePos(NodePosUIToGL(getPoint(moved)));
    tell(&GUI::OnMove, m_ptPos.x, m_ptPos.y);
    return TRUE;
}

tagPOINT CBaseSprite::GetStartPos() const
{
    // Computed from the node's current position and not from m_ptPos, so it also follows a move
    // made by an engine action.
    return parent() ? getPoint(NodePosGLToUI(position())) : tagPOINT{};
}

BOOL CBaseSprite::SetWorldPos(LONG x, LONG y)
{
    if (!parent() || !m_lpGui)
        return FALSE;
    const engine::Ref<CBaseSprite> hold(this);
    const engine::Point centre = parent()->toNodeSpace(WorldPosUIToGL(getPoint(tagPOINT{x, y})));
    tagPOINT moved = getPoint(NodePosGLToUI(centre));
    if (m_lpGui->OnMoving(moved.x, moved.y))
        setGLNodePos(NodePosUIToGL(getPoint(moved)));
    else
        setGLNodePos(centre);
    tell(&GUI::OnMove, m_ptPos.x, m_ptPos.y);
    return TRUE;
}

tagPOINT CBaseSprite::GetWorldPos() const
{
    return parent() ? getPoint(WorldPosGLToUI(getGLWorldPos())) : tagPOINT{};
}

// In the parent's own space, so that no scale above it counts twice.
tagPOINT CBaseSprite::startPosOf(const CBaseSprite& other) const
{
    // The caller must make sure there is a parent. The corner is worked out with the size of the
    // other node, since it is that node's corner.
    return getPoint(centreToCorner(parent()->toNodeSpace(other.getGLWorldPos()), other.GetSize(),
                                   heightOf(parent())));
}

tagPOINT CBaseSprite::worldToStart(const tagPOINT& world) const
{
    if (!parent())
        return {};
    // Goes by way of the centre, with this node's size on both sides. startToWorld is the way
    // back, apart from rounding.
    const engine::Point centre = parent()->toNodeSpace(WorldPosUIToGL(getPoint(world)));
    return getPoint(NodePosGLToUI(centre));
}

tagPOINT CBaseSprite::startToWorld(const tagPOINT& start) const
{
    if (!parent())
        return {};
    const engine::Point centre = parent()->toWorldSpace(NodePosUIToGL(getPoint(start)));
    return getPoint(WorldPosGLToUI(centre));
}

BOOL CBaseSprite::SetOffset(LONG dx, LONG dy)
{
    const tagPOINT start = GetStartPos();
    // SetStartPos clears the frame offset through setGLNodePos. It is saved and put back here,
    // because a relative move leaves the frame's share in the position and displace still has to
    // take it back.
    const tagPOINT aniOffset = m_ptAniOffset;
    if (!SetStartPos(start.x + dx, start.y + dy))
        return FALSE;
    m_ptAniOffset = aniOffset;
    return TRUE;
}

void CBaseSprite::refreshPos(BOOL children)
{
    if (parent())
        setPosition(NodePosUIToGL(getPoint(m_ptPos)));
    if (children)
        for (GUI* child : m_vctChilds)
            child->m_lpBaseSprite->refreshPos(TRUE);
}

// ---- Sizes and rectangles

BOOL CBaseSprite::SetSize(LONG w, LONG h)
{
    if (!m_lpGui)
        return FALSE;
    const engine::Ref<CBaseSprite> hold(this);
    tagSIZE size{w, h};
    if (!m_lpGui->OnSizing(size.cx, size.cy))
        size = {w > 0 ? w : GetGuiW(), h > 0 ? h : GetGuiH()};
    setContentSize({static_cast<float>(size.cx), static_cast<float>(size.cy)});
    // Must follow the new content size, from which the positions are computed, and precede OnSize,
    // so that the owner finds everything in place.
    refreshPos(TRUE);
    tell(&GUI::OnSize, size.cx, size.cy);
    if (m_bFilling)
        m_bUpdateTex = true;
    return TRUE;
}

tagSIZE CBaseSprite::GetSize() const
{
    return {GetGuiW(), GetGuiH()};
}

BOOL CBaseSprite::SetStartRect(LONG left, LONG top, LONG right, LONG bottom)
{
    // The order does not matter for the corner, as SetSize keeps it. The result is that of SetSize
    // alone.
    SetStartPos(left, top);
    return SetSize(right - left, bottom - top);
}

tagRECT CBaseSprite::GetStartRect(tagRECT& rect) const
{
    const tagPOINT start = GetStartPos();
    return rect = {start.x, start.y, start.x + GetGuiW(), start.y + GetGuiH()};
}

BOOL CBaseSprite::SetWorldRect(LONG left, LONG top, LONG right, LONG bottom)
{
    // An example for the second placing: below a parent scaled by 2 with its left edge at 0, a
    // node 20 wide placed at 100 has its local corner at 45. At 40 wide the local centre is 65,
    // which is 130 in the window, and the corner is found at 110.
    SetWorldPos(left, top);
    SetSize(right - left, bottom - top);
    // Below a scaled parent the size has changed by another factor than the position on the screen.
    if (GetWorldPos() != tagPOINT{left, top})
        SetWorldPos(left, top);
    return TRUE;
}

tagRECT CBaseSprite::GetWorldRect(tagRECT& rect) const
{
    const tagPOINT corner = GetWorldPos();
    return rect = {corner.x, corner.y, corner.x + GetGuiW(), corner.y + GetGuiH()};
}

namespace {

// Of the node and everything above it.
engine::Size totalScale(const engine::Node* node)
{
    engine::Size scale{1, 1};
    for (; node; node = node->parent()) {
        scale.width *= node->scaleX();
        scale.height *= node->scaleY();
    }
    return scale;
}

// How far the near edge moves when a length is scaled about its centre.
LONG shrink(LONG length, float scale)
{
    // A length of 100 at a scale of 0.5 gives 25. Above a scale of 1 the result is negative and
    // the edge moves outwards.
    return static_cast<LONG>((1 - scale) * static_cast<float>(length) / 2);
}

LONG scaled(LONG length, float scale)
{
    return static_cast<LONG>(static_cast<float>(length) * scale);
}

} // namespace

tagRECT CBaseSprite::GetWorldRectInScale(tagRECT& rect) const
{
    const engine::Size scale = totalScale(this);
    const tagPOINT corner = GetWorldPos();
    // GetWorldPos takes the unscaled size about the centre. With the corner at 10, a width of 100
    // and a scale of 0.5, the visible edges are at 35 and 85.
    const LONG left = corner.x + shrink(GetGuiW(), scale.width);
    const LONG top = corner.y + shrink(GetGuiH(), scale.height);
    return rect = {left, top, left + scaled(GetGuiW(), scale.width),
                   top + scaled(GetGuiH(), scale.height)};
}

BOOL CBaseSprite::SetWorldRectInScale(LONG left, LONG top, LONG right, LONG bottom)
{
    const engine::Size scale = totalScale(this);
    // The scales are divided by below, and no size could give a visible rectangle at a scale of
    // zero.
    if (scale.width == 0 || scale.height == 0)
        return FALSE;
    const LONG w = scaled(right - left, 1 / scale.width);
    const LONG h = scaled(bottom - top, 1 / scale.height);
    // Undoes GetWorldRectInScale: edges 35 and 85 at a scale of 0.5 give a width of 100, and the
    // left edge goes back by 25 to 10.
    left -= shrink(w, scale.width);
    top -= shrink(h, scale.height);
    return SetWorldRect(left, top, left + w, top + h);
}

// ---- Placement against another node

namespace {

// Where the near edge of a node of this length goes, from the near edge of the reference. Halves
// lose their rest.
LONG aligned(LONG code, LONG reference, LONG length)
{
    // The code is read as three times the point on the reference plus the point on the node, each
    // 0 for near, 1 for middle and 2 for far. Code 5 puts the far edge on the middle: with lengths
    // 100 and 30 the result is 50 - 30 = 20.
    const LONG edge = code / 3;
    const LONG point = code % 3;
    if (edge == 1 && point == 1)
        return (reference - length) / 2;
    return (edge == 0   ? 0
            : edge == 1 ? reference / 2
                        : reference) -
           (point == 0   ? 0
            : point == 1 ? length / 2
                         : length);
}

} // namespace

BOOL CBaseSprite::SetReference(GUI* ref, HOR_ALIGN hor, VER_ALIGN ver, tagPOINT offset)
{
    const CBaseSprite* reference = ref ? ref->m_lpBaseSprite : nullptr;
    if (!reference || !m_lpParent || !parent() || !m_lpGui)
        return FALSE;
    // aligned does not check its code, so values outside the nine combinations are refused here.
    if (hor < HOR_LEFT_LEFT || hor > HOR_RIGHT_RIGHT || ver < VER_TOP_TOP ||
        ver > VER_BOTTOM_BOTTOM)
        return FALSE;
    const tagPOINT corner = startPosOf(*reference);
    // Goes through the owner's SetStartPos and not directly through the one of this class.
    m_lpGui->SetStartPos(corner.x + offset.x + aligned(hor, reference->GetGuiW(), GetGuiW()),
                         corner.y + offset.y + aligned(ver, reference->GetGuiH(), GetGuiH()));
    return TRUE;
}

BOOL CBaseSprite::SetCenter(GUI* ref, LONG dx, LONG dy)
{
    if (!ref || !ref->m_lpBaseSprite)
        return FALSE;
    // The offset counts downwards and the engine upwards, hence the minus. The centres are matched
    // without calling OnMoving or OnMove.
    setGLWorldPos(ref->m_lpBaseSprite->getGLWorldPos() + getPoint(tagPOINT{dx, -dy}));
    return TRUE;
}

BOOL CBaseSprite::SetCenterHorz(GUI* ref, LONG dx)
{
    // Both axes are centred here as well; only the offset is limited to one of them, and the same
    // holds for SetCenterVert.
    return SetCenter(ref, dx, 0);
}

BOOL CBaseSprite::SetCenterVert(GUI* ref, LONG dy)
{
    return SetCenter(ref, 0, dy);
}

// ---- Appearance

void CBaseSprite::setScaleX(float scale)
{
    // Also replaces the own scale, which is why setFrameScale goes past this method and endPop
    // restores m_ownScale afterwards.
    SpriteEx::setScaleX(m_ownScale.x = scale);
}

void CBaseSprite::setScaleY(float scale)
{
    SpriteEx::setScaleY(m_ownScale.y = scale);
}

void CBaseSprite::scaleBy(float x, float y)
{
    // Both scales are multiplied, which keeps the frame's share between them: an own scale of 2
    // shown as 1 becomes, by a factor of 3, 6 shown as 3.
    m_ownScale = {m_ownScale.x * x, m_ownScale.y * y};
    SpriteEx::setScaleX(scaleX() * x);
    SpriteEx::setScaleY(scaleY() * y);
}

BOOL CBaseSprite::SetAlpha(BYTE alpha, BOOL children)
{
    setOpacity(alpha);
    if (children)
        for (GUI* child : m_vctChilds)
            child->SetAlpha(alpha, TRUE);
    return TRUE;
}

engine::Colour CBaseSprite::toColour(DWORD colour)
{
    // The casts keep the lowest byte of each shifted value: 0xFF8040 gives red 255, green 128 and
    // blue 64. The highest byte is dropped, so GetColor returns it as 0.
    return {static_cast<BYTE>(colour >> 16), static_cast<BYTE>(colour >> 8),
            static_cast<BYTE>(colour)};
}

BOOL CBaseSprite::SetColor(DWORD value)
{
    setColour(toColour(value));
    return TRUE;
}

DWORD CBaseSprite::GetColor() const
{
    return static_cast<DWORD>(colour().red << 16 | colour().green << 8 | colour().blue);
}
