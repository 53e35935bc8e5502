/*
 * Moves the focus of a TV remote between the controls of one layout and draws a ring around what
 * is framed. Controls are entered with a weight that encodes layer, row and priority; the searches
 * combine it with their positions on the screen. m_keyFocus is the control that was offered the
 * focus, while m_framed is what the ring surrounds, which may be a part inside that control. A
 * control with entries takes the keys for itself and returns them through EnableTVKey, with the
 * direction in which it was left. OnUpdate follows the framed control and chooses anew when the
 * focus is hidden or something better appears.
 */
#include "TVTool.h"

#include "Binder.h"
#include "StyleCtrl.h"

#include "Input.h"

#include <algorithm>
#include <cstdlib>
#include <memory>

namespace {

// What the digits of a weight mean. Rows count through all layers.
LONG layerOf(LONG weight)
{
    // A weight of 2315 is layer 2, row 23 and priority 15.
    return weight / 1000;
}
LONG rowOf(LONG weight)
{
    return weight / 100;
}
LONG priorityOf(LONG weight)
{
    return weight % 100;
}

tagPOINT centreOf(const GUI& control)
{
    return {control.GetWorldPosX() + control.GetGuiW() / 2,
            control.GetWorldPosY() + control.GetGuiH() / 2};
}

RECT seenRect(const GUI& control)
{
    RECT seen;
    control.GetWorldRectInScale(seen);
    return seen;
}

} // namespace

// ---- Life

uiTVTool* uiTVTool::CreateOneTVTool(CBinder* root)
{
    // Until the release at the end the unique_ptr owns the tool, so each early return deletes it.
    GUI* control = root ? root->GetGui() : nullptr;
    if (!control)
        return nullptr;
    auto tool = std::make_unique<uiTVTool>();
    if (!tool->Create("TVTool", 1, 1, nullptr, nullptr))
        return nullptr;
    tool->SetRoot(root);
    if (!control->AppendChild(tool.get(), 0, 0) || !tool->m_ring)
        return nullptr;
    tool->SetRender(TRUE);
    tool->SetCapture(FALSE);
    return tool.release();
}

BOOL uiTVTool::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    // A repeated call keeps the ring that is there.
    if (m_ring)
        return TRUE;
    auto ring = std::make_unique<uiStyleCtrl>();
    if (!ring->FromAnimate("焦点圈选", "TV.TVFocus", 0, 0, this, nullptr) ||
        !AppendChild(ring.get(), 0, 0))
        return FALSE;
    ring->SetRender(FALSE);
    // The ring lies over the control, so it must not take the touches meant for it.
    ring->SetCapture(FALSE);
    m_ring = ring.release();
    return TRUE;
}

// ---- The controls

const uiTVTool::Entry* uiTVTool::findEntry(const GUI* control) const
{
    const auto found = std::ranges::find(m_entries, control, &Entry::control);
    // The result points into m_entries: don't keep it across AppendTVGui or RemoveTVGui.
    return control && found != m_entries.end() ? &*found : nullptr;
}

// A new control has not been seen yet: a dialog that is made when it opens gets the focus like one
// that was hidden.
void uiTVTool::AppendTVGui(GUI* control, LONG weight)
{
    if (!control)
        return;
    for (Entry& entry : m_entries)
        if (entry.control == control) {
            // Entered again, a control only changes its weight and keeps what is known of its
            // visibility.
            entry.weight = weight;
            return;
        }
    m_entries.push_back({control, weight, FALSE});
}

void uiTVTool::RemoveTVGui(GUI* control)
{
    // Only the entry goes. m_keyFocus and m_framed are cleared separately, by passing null to
    // their setters.
    std::erase_if(m_entries, [=](const Entry& entry) { return entry.control == control; });
}

LONG uiTVTool::GetTVWeight(const GUI* control) const
{
    const Entry* entry = findEntry(control);
    // An unknown control counts as weight 0, that is layer 0 and row 0.
    return entry ? entry->weight : 0;
}

// Whether all its ancestors, up to the layout's root, are shown and take touches.
bool uiTVTool::isOpenAbove(const GUI* control) const
{
    const GUI* root = m_root ? m_root->GetGui() : nullptr;
    const GUI* parent = control->GetParent();
    while (parent && parent != root && parent->IsRender() && parent->IsCapture())
        parent = parent->GetParent();
    // A chain that ends before the root belongs to a control that is detached or in another
    // layout. The control itself isn't tested here.
    return parent && parent == root;
}

// A hand without tiles is one unit wide.
BOOL uiTVTool::IsVisibleGUI(const GUI* control) const
{
    return control && control->IsRender() && control->GetGuiW() > 1 && control->GetGuiH() > 1 &&
           isOpenAbove(control);
}

BOOL uiTVTool::IsCaptureGUI(const GUI* control) const
{
    return control && control->IsCapture() && isOpenAbove(control);
}

BOOL uiTVTool::IsVisibleChanged(const GUI* control) const
{
    const Entry* entry = findEntry(control);
    // Compares with the state at the end of the last OnUpdate. Controls that were never entered
    // don't count as changed.
    return entry && entry->seen != IsVisibleGUI(control);
}

bool uiTVTool::IsCovered(const GUI* control) const
{
    const Entry* entry = findEntry(control);
    const Entries open = FindFaceLayerGuis();
    // The open entries all share the highest layer, so the first one stands for them.
    return entry && !open.empty() && layerOf(entry->weight) < layerOf(open.front()->weight);
}

// ---- Focus

// Null is taken also while the tool is switched off: a control that is deleted must be forgotten.
void uiTVTool::SetKeyFocusGui(GUI* control, TV_MOVE move)
{
    if (!m_enabled && control)
        return;
    // The old control must leave first: a TVKeyBinder answers by giving the keys back to the tool,
    // which would otherwise undo the new control's taking them. When the focus returns to the same
    // control, it gets both commands as well.
    if (GUI* before = m_keyFocus)
        before->SendCommand(before, GCMD_TV_FOCUS, 0, 1);
    m_keyFocus = control;
    // The direction goes along so that a list entered by moving up can begin at its lowest entry.
    if (control)
        control->SendCommand(control, GCMD_TV_FOCUS, move, 0);
}

void uiTVTool::SetCircleFocusGui(GUI* control)
{
    if (!m_enabled && control)
        return;
    m_framed = control;
    if (control)
        ArrangeCircleFocus();
    else if (m_ring)
        m_ring->SetRender(FALSE);
}

void uiTVTool::ArrangeCircleFocus()
{
    if (!m_framed || !m_ring)
        return;
    // The tool takes on the place and size of the framed control too; OnUpdate compares against
    // these to notice a move.
    for (GUI* node : {static_cast<GUI*>(this), static_cast<GUI*>(m_ring)}) {
        node->SetSize(m_framed->GetGuiW(), m_framed->GetGuiH());
        node->SetWorldPos(m_framed->GetWorldPos());
    }
    // Buttons have a margin for the finger. What a control frames inside itself, such as a tile,
    // has none, and the ring would cover it.
    const RECT window = seenRect(*m_root->GetGui()), ring = seenRect(*m_ring);
    // Entered controls get no gap. Others get one that grows with the window: 1080 units of height
    // give 8.
    const LONG gap = findEntry(m_framed) ? 0 : (window.bottom - window.top) / 135;
    // The gap may not push the ring out of the window: a top edge at 3 with a gap of 8 would be at
    // -5 and is held at the window's 0.
    m_ring->SetWorldRectInScale(std::clamp(ring.left - gap, window.left, window.right),
                                std::clamp(ring.top - gap, window.top, window.bottom),
                                std::clamp(ring.right + gap, window.left, window.right),
                                std::clamp(ring.bottom + gap, window.top, window.bottom));
    m_ring->SetRender(TRUE);
}

void uiTVTool::focus(GUI* control, TV_MOVE move)
{
    // The frame comes first, because a control that accepts the focus may at once frame one of its
    // own entries instead.
    SetCircleFocusGui(control);
    SetKeyFocusGui(control, move);
}

// A layout with nothing to focus leaves the keys to the other layouts of the screen.
void uiTVTool::chooseFocus()
{
    GUI* best = FindFaceLayerFocus();
    // Before the focus is offered, since the control may take the keys over from the tool.
    if (best)
        SetKeyFocus();
    focus(best);
}

void uiTVTool::AutoChooseFocus()
{
    if (m_enabled)
        chooseFocus();
}

void uiTVTool::EnableTVKey(BOOL enable, LONG move)
{
    SetKeyEnable(enable);
    if (enable)
        SetKeyFocus();
    // The control that gave the keys back is still m_keyFocus, so the search starts from it.
    if (move == TV_MOVE_UP)
        OnKeyUp();
    else if (move == TV_MOVE_DOWN)
        OnKeyDown();
}

void uiTVTool::EnableTVTool(BOOL enable)
{
    // Set first: AutoChooseFocus does nothing while the tool is off.
    m_enabled = enable;
    if (enable)
        AutoChooseFocus();
    else if (m_ring)
        m_ring->SetRender(FALSE);
}

BOOL uiTVTool::OnUpdate(FLOAT dt)
{
    if (m_framed && m_ring &&
        (m_framed->GetWorldPos() != GetWorldPos() || m_framed->GetSize() != GetSize()))
        ArrangeCircleFocus();
    // The best control has only just appeared, or the present one can't be used any more. Without
    // any focus the last two tests are true as well, so the choice is tried again on each update.
    if (IsVisibleChanged(FindFaceLayerFocus()) || !IsVisibleGUI(m_keyFocus) ||
        !IsCaptureGUI(m_keyFocus))
        chooseFocus();
    // Stored after the test above, which needs the state of the update before.
    for (Entry& entry : m_entries)
        entry.seen = IsVisibleGUI(entry.control);
    return GUI::OnUpdate(dt);
}

// ---- Keys

void uiTVTool::OnKeyDown(UINT key, UINT /*modifier*/)
{
    if (!IsRender() || !IsKeyEnable() || !m_enabled)
        return;
    // Nothing has offered itself, as while the player waits for the tiles: an arrow begins
    // somewhere.
    if (!m_keyFocus && key >= engine::KeyUp && key <= engine::KeyRight)
        if (const Entries open = FindFaceLayerGuis(); !open.empty())
            return focus(std::ranges::max(open, {}, &Entry::weight)->control);
    // Without a focus this is still reached by OK, or by an arrow when nothing is open; the
    // methods below cope with null.
    switch (key) {
    case engine::KeyLeft:
        return OnKeyLeft();
    case engine::KeyRight:
        return OnKeyRight();
    case engine::KeyUp:
        return OnKeyUp();
    case engine::KeyDown:
        return OnKeyDown();
    case engine::KeyCentre:
    case engine::KeyEnter:
        return OnKeyOK();
    }
}

void uiTVTool::OnKeyLeft()
{
    if (GUI* next = FindLeftGui())
        focus(next);
}

void uiTVTool::OnKeyRight()
{
    if (GUI* next = FindRightGui())
        focus(next);
}

void uiTVTool::OnKeyUp()
{
    GUI* next = FindUpGui();
    // With nowhere else to go, the same control is offered the focus again, moving up. A list left
    // at its top is thus entered at its lowest entry.
    if (!next)
        next = m_keyFocus;
    if (next)
        focus(next, TV_MOVE_UP);
}

void uiTVTool::OnKeyDown()
{
    GUI* next = FindDownGui();
    // Likewise downwards: a list left at its end starts again at its first entry.
    if (!next)
        next = m_keyFocus;
    if (next)
        focus(next, TV_MOVE_DOWN);
}

void uiTVTool::OnKeyOK()
{
    Tap(m_framed);
}

void uiTVTool::Tap(const GuiLink& control)
{
    if (!control)
        return;
    // The touch lands in the middle, in the control's own coordinates: 50, 20 for a size of 100 by
    // 40.
    const LONG x = control->GetGuiW() / 2;
    const LONG y = control->GetGuiH() / 2;
    for (const UINT state : {MOUSE_DOWN, MOUSE_UP, MOUSE_CLICK}) {
        // Each call may close a dialog and delete the control, so the link is tested before every
        // use.
        if (control)
            control->OnMouseLButton(x, y, state);
        if (control)
            control->SendChildCommand(GCMD_MOUSE_LBUTTON, state, 0);
    }
    if (control)
        control->OnMouseLeave(); // else a button would go on looking pressed
}

// ---- Searches

template <class Test> uiTVTool::Entries uiTVTool::findGuis(Test test) const
{
    Entries found;
    // A hidden or blocked control is never a target, whatever its weight.
    for (const Entry& entry : m_entries)
        if (test(entry.weight) && IsVisibleGUI(entry.control) && IsCaptureGUI(entry.control))
            found.push_back(&entry);
    return found;
}

uiTVTool::Entries uiTVTool::FindFaceLayerGuis() const
{
    Entries list = findGuis([](LONG) { return true; });
    LONG top = 0;
    for (const Entry* entry : list)
        top = std::max(top, layerOf(entry->weight));
    // Of 1205, 2101 and 2315 the last two remain. An open dialog on a higher layer thus keeps the
    // focus from what lies beneath.
    std::erase_if(list, [=](const Entry* entry) { return layerOf(entry->weight) != top; });
    return list;
}

uiTVTool::Entries uiTVTool::FindMaxTVGuis(Entries list)
{
    LONG best = 0;
    for (const Entry* entry : list)
        best = std::max(best, priorityOf(entry->weight));
    // Equals all stay in the list, in the order in which they were entered.
    std::erase_if(list, [=](const Entry* entry) { return priorityOf(entry->weight) != best; });
    return list;
}

// Controls of priority 0 are only reached with the keys.
GUI* uiTVTool::FindFaceLayerFocus() const
{
    const Entries best = FindMaxTVGuis(FindFaceLayerGuis());
    return best.empty() || priorityOf(best.front()->weight) == 0 ? nullptr : best.front()->control;
}

uiTVTool::Entries uiTVTool::FindSameRowGuis(LONG weight) const
{
    // Rows include the layer, so row 1 of layer 1 (11) and row 1 of layer 2 (21) stay apart.
    return findGuis([=](LONG other) { return rowOf(other) == rowOf(weight); });
}

uiTVTool::Entries uiTVTool::findNextRow(LONG weight, LONG dy) const
{
    // dy is 1 towards higher rows and -1 towards lower ones.
    Entries ahead = findGuis([=](LONG other) {
        return layerOf(other) == layerOf(weight) && dy * (rowOf(other) - rowOf(weight)) > 0;
    });
    // Past the last row it goes round: the whole top layer is searched, and the smallest distance
    // is then its row at the other end.
    if (ahead.empty())
        ahead = FindFaceLayerGuis();
    // From 1205 with dy 1, entries 1310 and 1420 give 1310 and so row 13. With dy -1 the sign
    // turns, and the highest weight below wins.
    const auto distance = [=](const Entry* entry) { return dy * entry->weight; };
    return ahead.empty() ? ahead : FindSameRowGuis(std::ranges::min(ahead, {}, distance)->weight);
}

// What stands in a column has nothing beside it in its row: then the next column does.
GUI* uiTVTool::findBeside(LONG dx) const
{
    const LONG weight = GetTVWeight(m_keyFocus);
    const Entries row = apart(true, FindSameRowGuis(weight));
    // Within a row the search wraps around; across the layer it doesn't, and at the edge the focus
    // stays.
    if (!row.empty())
        return findNear(dx, 0, row, true);
    return findNear(
        dx, 0, apart(true, findGuis([=](LONG other) { return layerOf(other) == layerOf(weight); })),
        false);
}

// A row may have several lines.
GUI* uiTVTool::findBeyond(LONG dy, const Entries& nextRow) const
{
    // Other lines of the same row come first, without wrapping, or the next row would never be
    // reached.
    GUI* inRow = findNear(0, dy, apart(false, FindSameRowGuis(GetTVWeight(m_keyFocus))), false);
    return inRow ? inRow : findNear(0, dy, FindMaxTVGuis(nextRow), true);
}

uiTVTool::Entries uiTVTool::apart(bool sideways, Entries list) const
{
    const GUI* framed = m_framed ? m_framed : m_keyFocus;
    if (!framed)
        return {};
    const RECT way = seenRect(*framed);
    std::erase_if(list, [&](const Entry* entry) {
        const tagPOINT to = centreOf(*entry->control);
        // Drops what stands above or below the framed control, or beside it for a vertical move.
        // If it spans 100 to 200, a centre at 150 goes and one at 260 stays.
        return sideways ? to.x >= way.left && to.x <= way.right
                        : to.y >= way.top && to.y <= way.bottom;
    });
    return list;
}

GUI* uiTVTool::findNear(LONG dx, LONG dy, const Entries& list, bool wrap) const
{
    if (!m_keyFocus)
        return nullptr;
    // Measured from the framed part where there is one: from a tile at the end of a wide hand, not
    // from the middle of the hand.
    const tagPOINT from = centreOf(m_framed ? *m_framed : *m_keyFocus);
    constexpr LONG kFar = INT32_MAX;
    LONG next = kFar, first = kFar;
    GUI *nextGui = nullptr, *firstGui = nullptr;
    for (const Entry* entry : list) {
        if (entry->control == m_keyFocus)
            continue;
        const tagPOINT to = centreOf(*entry->control);
        const LONG x = to.x - from.x, y = to.y - from.y;
        // One of dx and dy is 0, the other 1 or -1. What lies behind has a negative value.
        const LONG along = x * dx + y * dy;
        // What lies across the way seems farther than what lies on it.
        const LONG distance = along + 2 * std::abs(x * dy + y * dx);
        // Kept for wrapping. Behind means negative, so on one line the control farthest back wins:
        // -300 beats -100.
        if (distance < first) {
            first = distance;
            firstGui = entry->control;
        }
        // To the right, a control 100 along and level has distance 100; one 60 along and 40 lower
        // has 60 + 2 * 40 = 140 and loses.
        if (along > 0 && distance < next) {
            next = distance;
            nextGui = entry->control;
        }
    }
    return nextGui || !wrap ? nextGui : firstGui;
}
