/*
 * Shows or hides the two arrows beside a panel by comparing its size with that of its parent and
 * looking at its scroll position.
 */
#include "ScrollArrows.h"

#include "LayoutCommands.h"
#include "Panel.h"

namespace {

// A panel may come to rest a little before its end.
constexpr float kStart = 0.01f;
constexpr float kEnd = 0.99f;

// A scrolling panel at 0.005 shows only the arrow onward, at 0.5 both, and at 0.995 only the one
// back.
void showArrows(LayoutCommands& layout, bool scrolls, float position, const char* back,
                const char* on)
{
    layout.SetRender(back, scrolls && position > kStart);
    layout.SetRender(on, scrolls && position < kEnd);
}

} // namespace

void showArrowsAcross(LayoutCommands& layout, const uiPanel& panel, const char* left,
                      const char* right)
{
    const GUI* window = panel.GetParent();
    showArrows(layout, window && panel.GetGuiW() > window->GetGuiW(), panel.GetScrollPosX(), left,
               right);
}

void showArrowsDown(LayoutCommands& layout, const uiPanel& panel, const char* up, const char* down)
{
    const GUI* window = panel.GetParent();
    showArrows(layout, window && panel.GetGuiH() > window->GetGuiH(), panel.GetScrollPosY(), up,
               down);
}
