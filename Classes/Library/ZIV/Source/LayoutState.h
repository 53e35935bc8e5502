#pragma once

#include "GuiTypes.h"

class uiDragTool;

// What all layouts share.
namespace layout {

// 1: the game is played with a TV remote. The file that was read last says so.
inline LONG tvMode = 0;

} // namespace layout

// The open editor, or null.
inline uiDragTool* g_lpDragTool = nullptr;
