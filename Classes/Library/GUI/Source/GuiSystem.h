#pragma once

#include "GuiTypes.h"

// Any pointer may be null. Right and bottom may lie before left and top.
BOOL IsRectEmpty(const tagRECT* rect);
BOOL CopyRect(tagRECT* destination, const tagRECT* source);
BOOL EqualRect(const tagRECT* a, const tagRECT* b);
// Whether two rectangles meet; a common edge is enough. destination gets the common part when they
// do.
BOOL IntersectRect(tagRECT* destination, const tagRECT* a, const tagRECT* b);

// One line to the log. The text stays until the next call.
const char* WriteLog(UINT level, const char* format, ...) __attribute__((format(printf, 2, 3)));

extern "C" {
void glScissorEx(int x, int y, int width, int height);
void glEnableEx(unsigned capability);
void glBlendFuncEx(unsigned source, unsigned destination);
void glLineWidthEx(float width);
void glColor4fEx(float red, float green, float blue, float alpha);
}
