#include "TileGuide.h"

#include "SysFunc.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr int32_t kHops = 5;
constexpr LONG kHopHeight = 20;
constexpr UINT kHopFrames = 80;

void show(GUI* node, bool show)
{
    if (node)
        node->SetRender(show);
}

// The place of a node as another one sees it. Layouts are scaled to the window.
RECT placeIn(const GUI& stage, const GUI& node)
{
    RECT whole, seen;
    stage.GetWorldRectInScale(whole);
    node.GetWorldRectInScale(seen);
    const int width = std::max(whole.right - whole.left, 1);
    const int height = std::max(whole.bottom - whole.top, 1);
    const auto x = [&](LONG at) { return (at - whole.left) * stage.GetGuiW() / width; };
    const auto y = [&](LONG at) { return (at - whole.top) * stage.GetGuiH() / height; };
    return {x(seen.left), y(seen.top), x(seen.right), y(seen.bottom)};
}

} // namespace

bool TileGuide::countHop()
{
    std::string stored;
    const int count = SysFunc::LoadStringData(m_counterKey, stored) ? std::atoi(stored.c_str()) : 0;
    if (count >= kHops)
        return false;
    SysFunc::SaveStringData(m_counterKey, std::to_string(count + 1).c_str());
    return true;
}

// One hint may point at several tiles at once. The arrow goes to the last of them.
bool TileGuide::pointAt(const GUI& tile)
{
    GUI* const arrow = m_table.GetCfgGui(m_arrowKey);
    GUI* const bubble = m_table.GetCfgGui(m_bubbleKey);
    if (!arrow || !bubble || (!arrow->IsRender() && !countHop()))
        return false;
    // The tip ends at the edge of the tile, which stays readable.
    const RECT place = placeIn(*arrow->GetParent(), tile);
    LONG top = place.top - kHopHeight - arrow->GetGuiH();
    m_isPointingUp = top < 0;
    if (m_isPointingUp)
        top = place.bottom + kHopHeight;

    show(arrow, true);
    show(bubble, true);
    arrow->SetRotation(m_isPointingUp ? 180 : 0);
    arrow->SetStartPos((place.left + place.right - arrow->GetGuiW()) / 2, top);
    hop(*arrow, arrow->GetStartPos());
    return true;
}

void TileGuide::hide()
{
    if (GUI* const arrow = m_table.GetCfgGui(m_arrowKey)) {
        arrow->StopAction(m_action);
        show(arrow, false);
    }
    show(m_table.GetCfgGui(m_bubbleKey), false);
}

// Towards the tile.
void TileGuide::hop(GUI& arrow, const POINT& from)
{
    arrow.StopAction(m_action);
    arrow.SetStartPos(from);
    m_action = arrow.AutoSlowDownMoveTo(
        from.x, from.y + (m_isPointingUp ? -kHopHeight : kHopHeight), kHopFrames, 0);
}

void TileGuide::hopAgain()
{
    GUI* const arrow = m_table.GetCfgGui(m_arrowKey);
    if (!arrow || !countHop())
        return hide();
    POINT from = arrow->GetStartPos();
    from.y += m_isPointingUp ? kHopHeight : -kHopHeight;
    hop(*arrow, from);
}
