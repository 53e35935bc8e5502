#pragma once

class LayoutCommands;
class uiPanel;

// Arrows beside a panel show on which sides there is more of it. Call these each frame with the
// arrows' keys.
void showArrowsAcross(LayoutCommands& layout, const uiPanel& panel, const char* left,
                      const char* right);
void showArrowsDown(LayoutCommands& layout, const uiPanel& panel, const char* up, const char* down);
