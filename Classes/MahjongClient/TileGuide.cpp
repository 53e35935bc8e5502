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
        node->SetRender(show, FALSE, FALSE);
}

// The centre of a node as another one sees it. Layouts are scaled to the window.
POINT centreIn(const GUI& stage, const GUI& node)
{
    RECT whole, seen;
    stage.GetWorldRectInScale(whole);
    node.GetWorldRectInScale(seen);
    const int width = std::max(whole.right - whole.left, 1);
    const int height = std::max(whole.bottom - whole.top, 1);
    return {((seen.left + seen.right) / 2 - whole.left) * stage.GetGuiW() / width,
            ((seen.top + seen.bottom) / 2 - whole.top) * stage.GetGuiH() / height};
}

} // namespace

int32_t TileGuide::hops() const
{
    std::string count;
    return SysFunc::LoadStringData(m_counterKey, count) ? std::atoi(count.c_str()) : 0;
}

void TileGuide::pointAt(const GUI& tile)
{
    GUI* const arrow = m_table.GetCfgGui(m_arrowKey);
    GUI* const bubble = m_table.GetCfgGui(m_bubbleKey);
    if (!arrow || !bubble || hops() >= kHops)
        return;
    const auto [x, y] = centreIn(*arrow->GetParent(), tile);
    LONG top = y - kHopHeight - arrow->GetGuiH();
    m_isPointingUp = top < 0;
    if (m_isPointingUp)
        top = y + kHopHeight;

    show(arrow, true);
    show(bubble, true);
    arrow->SetRotation(m_isPointingUp ? 180 : 0);
    arrow->SetStartPos(x - arrow->GetGuiW() / 2, top);
    hop(*arrow, arrow->GetStartPos());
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
    const int32_t count = hops() + 1;
    SysFunc::SaveStringData(m_counterKey, std::to_string(count).c_str());
    GUI* const arrow = m_table.GetCfgGui(m_arrowKey);
    if (!arrow || count >= kHops) {
        hide();
        return;
    }
    POINT from = arrow->GetStartPos();
    from.y += m_isPointingUp ? kHopHeight : -kHopHeight;
    hop(*arrow, from);
}
