/*
 * Routes touches through the tree of sprites and turns them into hooks and commands of the GUI
 * nodes. touchBegan, touchMoved and touchEnded offer the touch to the children first, and a node
 * handles it itself only when no child took it. The nodes that are focused, pressed and dragged
 * and the list of cursor marks are static, so all sprites share them, and ClearGuiRelating takes a
 * node out of them. Hooks may destroy nodes in the middle of a call, so the code holds references
 * and tests its pointers again.
 */
#include "BaseSprite.h"

#include "GUI.h"

#include "Director.h"

#include <algorithm>
#include <cmath>

engine::Point CBaseSprite::ms_pTouches;
GUI* CBaseSprite::ms_lpFocus = nullptr;
GUI* CBaseSprite::ms_lpDown = nullptr;
GUI* CBaseSprite::ms_lpDrag = nullptr;
engine::Point CBaseSprite::ms_ptDragPos;
engine::Point CBaseSprite::ms_ptDragWorldPos;
std::vector<std::pair<GUI*, BYTE>> CBaseSprite::ms_mapCursors;

namespace {

engine::Point toScene(engine::Point view)
{
    return engine::Director::instance().viewToScene(view);
}

} // namespace

// ---- Hit tests

BOOL CBaseSprite::IsMyTouch(const engine::Touch& touch) const
{
    return IsMyTouch(touch.location());
}

BOOL CBaseSprite::IsMyTouch(engine::Point point) const
{
    // boundingBox is in the parent's coordinates, so the point goes from the view to the scene and
    // then into the parent's space. A node without a parent is not hit.
    return parent() && boundingBox().contains(parent()->toNodeSpace(toScene(point)));
}

BOOL CBaseSprite::IsMyTouch(engine::Point corner1, engine::Point corner2) const
{
    if (!parent())
        return FALSE;
    const engine::Point a = parent()->toNodeSpace(toScene(corner1));
    const engine::Point b = parent()->toNodeSpace(toScene(corner2));
    // The corners may come in any order after the conversion. (10, 50) and (30, 20) become a box
    // at (10, 20) that is 20 wide and 30 high.
    return boundingBox().intersects(
        {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)});
}

BOOL CBaseSprite::TestPointIn(LONG x, LONG y) const
{
    return IsMyTouch(getPoint(tagPOINT{x, y}));
}

BOOL CBaseSprite::TestRectOverlap(const tagRECT* rect) const
{
    return rect && IsMyTouch(getPoint(tagPOINT{rect->left, rect->top}),
                             getPoint(tagPOINT{rect->right, rect->bottom}));
}

engine::Point CBaseSprite::getUINodePosOfTouch(const engine::Touch& touch) const
{
    const engine::Point inside = toNodeSpace(toScene(touch.location()));
    // The GUI counts y from the opposite edge to the engine node: at a height of 100 an inner y of
    // 30 becomes 70.
    return {inside.x, contentSize().height - inside.y};
}

engine::Point CBaseSprite::getUIWorldPosOfTouch(const engine::Touch& touch)
{
    return touch.location();
}

tagPOINT CBaseSprite::GetCursorPos()
{
    return getPoint(ms_pTouches);
}

// ---- Dispatch: the deepest shown, capturing node under the finger takes the touch, among
// siblings the one drawn on top. A hook may change the tree, so the children are walked by index
// and each step asks again whether its node is still there.

BOOL CBaseSprite::offerToChildren(const engine::Touch& touch, Dispatch dispatch)
{
    for (size_t i = m_vctChilds.size(); i-- > 0;) {
        // If a hook shortens the list from five to two while i is 4, indexes 3 and 2 are skipped
        // and the walk goes on at 1.
        if (i < m_vctChilds.size() && (m_vctChilds[i]->m_lpBaseSprite->*dispatch)(touch))
            return TRUE;
    }
    return FALSE;
}

bool CBaseSprite::refuses(engine::Point point) const
{
    return !m_bVisible || !m_bCapture || !m_lpGui || !IsMyTouch(point);
}

GUI* CBaseSprite::findTaker(engine::Point point) const
{
    if (refuses(point))
        return nullptr;
    for (size_t i = m_vctChilds.size(); i-- > 0;)
        if (GUI* taker = m_vctChilds[i]->m_lpBaseSprite->findTaker(point))
            return taker;
    return m_lpGui;
}

// Whether it takes touches everywhere, like the veil behind a panel.
bool CBaseSprite::coversWindow() const
{
    if (!m_bCapture || !running())
        return false;
    const engine::Size window = engine::Director::instance().windowSize();
    // Two opposite corners, one unit inside the edges, stand for the whole window.
    return IsMyTouch(engine::Point{1, 1}) &&
           IsMyTouch(engine::Point{window.width - 1, window.height - 1});
}

BOOL CBaseSprite::touchBegan(const engine::Touch& touch)
{
    if (refuses(touch.location()))
        return FALSE;
    const engine::Ref<CBaseSprite> hold(this);
    markCursor();
    // The mark is set before the hook and before the children are asked, so the ancestors of the
    // node that takes the touch are marked too.
    tell(&GUI::OnCursorEnter);
    if (offerToChildren(touch, &CBaseSprite::touchBegan))
        return TRUE;

    const tagPOINT local = getPoint(getUINodePosOfTouch(touch));
    // Set before enter and press, so that their hooks already find this node as the focus.
    ms_lpFocus = m_lpGui;
    ms_lpDown = m_lpGui;
    enter();
    press(local, MOUSE_DOWN);
    // The hooks above may have destroyed the node, so m_lpGui is tested again although refuses has
    // checked it.
    if (m_bDragDrop && m_lpGui)
        startDrag(getUIWorldPosOfTouch(touch));
    return TRUE;
}

void CBaseSprite::markCursor()
{
    // A touch whose end nobody has heard leaves its marks behind.
    std::erase_if(ms_mapCursors, [this](const auto& mark) { return mark.first == m_lpGui; });
    // One mark for each node, in the order of entry, with an ancestor before its descendants;
    // leaveCursors reads the list backwards. The 1 means that the node has not been told of the
    // leaving yet.
    ms_mapCursors.emplace_back(m_lpGui, BYTE{1});
}

BOOL CBaseSprite::touchMoved(const engine::Touch& touch)
{
    if (refuses(touch.location()))
        return FALSE;
    const engine::Ref<CBaseSprite> hold(this);
    if (offerToChildren(touch, &CBaseSprite::touchMoved))
        return TRUE;

    const engine::Point inside = getUINodePosOfTouch(touch);
    const tagPOINT current = getPoint(inside);
    takeFocus(current);
    // The way back to the previous position, added to the current one: a finger that went from x
    // 100 to 110 gives -10, and a current inner x of 40 gives a previous one of 30.
    const tagPOINT back = getPoint(touch.previousLocation() - touch.location());
    const tagPOINT previous = getPoint(inside + getPoint(back));
    tell(&GUI::OnToucheMove, previous, current);
    tell(&GUI::OnMouseMove, current.x, current.y);
    return TRUE;
}

BOOL CBaseSprite::touchEnded(const engine::Touch& touch)
{
    if (refuses(touch.location()))
        return FALSE;
    const engine::Ref<CBaseSprite> hold(this);
    if (offerToChildren(touch, &CBaseSprite::touchEnded))
        return TRUE;

    const tagPOINT local = getPoint(getUINodePosOfTouch(touch));
    // A finger may lift over a node that has not had the focus yet. That node is entered here, and
    // the former one cancelled, before it hears of the button going up.
    takeFocus(local);
    press(local, MOUSE_UP);
    leave();
    // A click needs the touch to end on the node where it began. Without the test of m_lpGui, two
    // null pointers would pass for a match after a hook has removed the node.
    if (m_lpGui && ms_lpDown == m_lpGui)
        press(local, MOUSE_CLICK);
    return TRUE;
}

void CBaseSprite::enter()
{
    tell(&GUI::OnMouseEnter);
    SendChildCommand(GCMD_MOUSE_ENTER, 0, 0);
}

void CBaseSprite::leave()
{
    tell(&GUI::OnMouseLeave);
    SendChildCommand(GCMD_MOUSE_LEAVE, 0, 0);
}

void CBaseSprite::press(tagPOINT local, MouseState state)
{
    tell(&GUI::OnMouseLButton, local.x, local.y, state);
    SendChildCommand(GCMD_MOUSE_LBUTTON, state, 0);
}

// The touch came over from another node, which loses its button. local is in this node.
void CBaseSprite::takeFocus(tagPOINT local)
{
    if (!m_lpGui || !ms_lpFocus || ms_lpFocus == m_lpGui)
        return;
    const engine::Ref<CBaseSprite> before(ms_lpFocus->m_lpBaseSprite);
    // The focus moves on before the old node is told, so its hooks already see the new holder. The
    // reference above keeps the old sprite alive through both calls.
    ms_lpFocus = m_lpGui;
    before->press(local, MOUSE_CANCELLED);
    before->leave();
    enter();
    tell(&GUI::OnCursorEnter);
}

void CBaseSprite::cancelFocus(engine::Point touch)
{
    if (!ms_lpFocus)
        return;
    const engine::Ref<CBaseSprite> focus(ms_lpFocus->m_lpBaseSprite);
    // The node loses its button but ms_lpFocus is not reset here.
    focus->press(getPoint(touch), MOUSE_CANCELLED);
    focus->leave();
}

void CBaseSprite::leaveCursors()
{
    const auto mark = [](GUI* node) {
        // Finds only a mark that is still 1, so a node that has heard of the leaving is not told a
        // second time.
        return std::find(ms_mapCursors.begin(), ms_mapCursors.end(), std::pair{node, BYTE{1}});
    };
    // Of a copy, because the hooks may remove nodes; their marks are gone then.
    const auto cursors = ms_mapCursors;
    // Backwards, so that a descendant hears of it before its ancestors.
    for (auto cursor = cursors.rbegin(); cursor != cursors.rend(); ++cursor) {
        GUI* node = cursor->first;
        if (mark(node) == ms_mapCursors.end() || node->m_lpBaseSprite->IsMyTouch(ms_pTouches))
            continue;
        const engine::Ref<CBaseSprite> sprite(node->m_lpBaseSprite);
        sprite->tell(&GUI::OnCursorLeave);
        sprite->tell(&GUI::OnCursorRelease, 0u, 0, 0);
        // Looked up again, because the hooks may have changed the list and an earlier iterator
        // could be invalid.
        if (const auto left = mark(node); left != ms_mapCursors.end())
            left->second = 0;
    }
}

void CBaseSprite::cursorDown(const engine::Touch& touch)
{
    broadcast(&GUI::OnCursorDown, getPoint(getUIWorldPosOfTouch(touch)));
}

void CBaseSprite::cursorUp(const engine::Touch& touch)
{
    broadcast(&GUI::OnCursorUp, getPoint(getUIWorldPosOfTouch(touch)));
}

void CBaseSprite::cursorCancel(const engine::Touch& touch)
{
    broadcast(&GUI::OnCursorCancel, getPoint(getUIWorldPosOfTouch(touch)));
}

void CBaseSprite::broadcast(void (GUI::*hook)(UINT, LONG, LONG), tagPOINT position)
{
    if (!m_bVisible || !m_bCapture || !m_lpGui)
        return;
    const engine::Ref<CBaseSprite> hold(this);
    // There is no hit test: every node reached hears the hook, wherever the finger is, and a
    // parent hears it before its children. A node that is hidden or does not capture also shuts
    // off all that is below it.
    tell(hook, 0u, position.x, position.y);
    for (size_t i = m_vctChilds.size(); i-- > 0;)
        if (i < m_vctChilds.size())
            m_vctChilds[i]->m_lpBaseSprite->broadcast(hook, position);
}

// ---- Focus and drag

BOOL CBaseSprite::SetFocus()
{
    ms_lpFocus = m_lpGui;
    return TRUE;
}

void CBaseSprite::startDrag(engine::Point touch)
{
    // Both starting points stay fixed during the drag. dragTo works from them and not from the
    // last step, so rounding does not add up.
    ms_ptDragPos = touch;
    ms_ptDragWorldPos = getPoint(GetWorldPos());
    ms_lpDrag = m_lpGui;
    m_bDragging = TRUE;
}

BOOL CBaseSprite::prepareDrag(CBaseSprite* sprite)
{
    if (!sprite || !sprite->m_lpGui)
        return FALSE;
    const engine::Ref<CBaseSprite> hold(sprite);
    ms_lpFocus = sprite->m_lpGui;
    ms_lpDown = sprite->m_lpGui;
    sprite->enter();
    // The hooks of enter may destroy the node; the drag then does not start, but the call still
    // reports TRUE.
    if (sprite->m_lpGui)
        sprite->startDrag(ms_pTouches);
    return TRUE;
}

// The node follows the finger; it and its parent may correct the new position. What was hidden in
// the middle of it stays where it is.
void CBaseSprite::dragTo(const engine::Touch& touch)
{
    for (const GUI* shown = ms_lpDrag; shown; shown = shown->GetParent())
        if (!shown->IsRender())
            return dropDragged();
    // The links are tested again after each hook, because a hook may destroy the node or its
    // parent.
    const GuiLink node(ms_lpDrag);
    const GuiLink parent(node ? node->GetParent() : nullptr);
    if (!parent)
        return;
    const tagPOINT start = getPoint(ms_ptDragWorldPos);
    // With the node at (100, 50) and the touch at (120, 60) when the drag began, a finger now at
    // (135, 55) has moved by (15, -5), which puts the node at (115, 45).
    const tagPOINT moved = getPoint(getUIWorldPosOfTouch(touch) - ms_ptDragPos);
    tagPOINT position{start.x + moved.x, start.y + moved.y};
    node->OnDragTest(&position, start);
    if (node && parent)
        parent->OnChildDragTest(node, &position, start);
    if (node)
        node->SetWorldPos(position);
    if (node)
        node->OnDragging();
    if (node && parent)
        parent->OnChildDragging(node);
}

void CBaseSprite::dropDragged()
{
    const GuiLink node(ms_lpDrag);
    const GuiLink parent(node ? node->GetParent() : nullptr);
    if (parent && node->IsDragging()) {
        // Reset before the hooks, so that they find the drag finished. ms_lpDrag is cleared after
        // them, and also when there was nothing to drop.
        node->m_lpBaseSprite->m_bDragging = FALSE;
        node->OnDragDrop();
        if (node && parent)
            parent->OnChildDragDrop(node);
    }
    ms_lpDrag = nullptr;
}

void CBaseSprite::ClearGuiRelating()
{
    if (!m_lpGui)
        return;
    m_bDragging = FALSE;
    // The shared pointers are plain ones and would dangle once the node is gone. RemoveChild calls
    // this for the child it takes out.
    for (GUI** shared : {&ms_lpFocus, &ms_lpDown, &ms_lpDrag})
        if (*shared == m_lpGui)
            *shared = nullptr;
    std::erase_if(ms_mapCursors, [this](const auto& mark) { return mark.first == m_lpGui; });
}
