#pragma once

#include "GuiTypes.h"

#include <string>

class uiDragTool;

// What all layouts share: the file that was read last sets it, the focus navigator and the editor
// read it.
namespace layout {

inline LONG tvMode = 0; // 1: the game is played with a TV remote

// The layout that the editor would change.
inline std::string xmlFile;
inline std::string xmlKey;
inline std::string xmlId;

} // namespace layout

// The open editor, or null.
inline uiDragTool* g_lpDragTool = nullptr;
