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

void keepInside(const GUI& window, GUI& node)
{
    const POINT corner = node.GetWorldPos();
    node.SetWorldPos(std::min(std::max(corner.x, 0), window.GetGuiW() - node.GetGuiW()),
                     std::min(std::max(corner.y, 0), window.GetGuiH() - node.GetGuiH()));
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
    const LONG x = tile.GetWorldPosX() + tile.GetGuiW() / 2;
    const LONG y = tile.GetWorldPosY() + tile.GetGuiH() / 2;
    const LONG halfBubble = bubble->GetGuiH() / 2;
    LONG top = y - kHopHeight - arrow->GetGuiH();
    LONG bubbleTop = top - halfBubble;
    m_isPointingUp = bubbleTop < 0;
    if (m_isPointingUp) {
        top = y + kHopHeight;
        bubbleTop = top + arrow->GetGuiH() - halfBubble;
    }

    show(arrow, true);
    show(bubble, true);
    arrow->SetRotation(m_isPointingUp ? 180 : 0);
    arrow->SetWorldPos(x - arrow->GetGuiW() / 2, top);
    bubble->SetWorldPos(x - bubble->GetGuiW() / 2, bubbleTop);
    keepInside(*m_table.getfw(), *bubble);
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
