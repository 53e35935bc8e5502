/*
 * Gives the GUI its rectangle helpers and one log call, and passes five drawing calls straight on
 * to the engine's GL layer. The rectangle code takes edges as they come and never swaps them.
 * Apart from the log's text buffer, nothing here keeps state.
 */
#include "GuiSystem.h"

#include "Gl.h"
#include "Log.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>

BOOL IsRectEmpty(const tagRECT* rect)
{
    // Only equal edges make it empty: with left 5 and right 2 it still counts as filled.
    return !rect || rect->left == rect->right || rect->top == rect->bottom;
}

BOOL CopyRect(tagRECT* destination, const tagRECT* source)
{
    if (!destination || !source)
        return FALSE;
    *destination = *source;
    return TRUE;
}

BOOL EqualRect(const tagRECT* a, const tagRECT* b)
{
    return a && b ? *a == *b : a == b;
}

BOOL IntersectRect(tagRECT* destination, const tagRECT* a, const tagRECT* b)
{
    if (IsRectEmpty(a) || IsRectEmpty(b))
        return FALSE;
    if (a->right < b->left || b->right < a->left || a->bottom < b->top || b->bottom < a->top)
        return FALSE;
    // The whole result is built before it is stored, so destination may be a or b. Spans 0 to 10
    // and 10 to 20 give 10 to 10, a common part without width.
    if (destination)
        *destination = {std::max(a->left, b->left), std::max(a->top, b->top),
                        std::min(a->right, b->right), std::min(a->bottom, b->bottom)};
    return TRUE;
}

const char* WriteLog(UINT /*level*/, const char* format, ...)
{
    static char line[1024];
    va_list arguments;
    va_start(arguments, format);
    // Text beyond 1023 characters is cut.
    std::vsnprintf(line, sizeof line, format, arguments);
    va_end(arguments);
    engine::log(line);
    return line;
}

void glScissorEx(int x, int y, int width, int height)
{
    engine::gl::scissor(x, y, width, height);
}

void glEnableEx(unsigned capability)
{
    engine::gl::enable(capability);
}

void glBlendFuncEx(unsigned source, unsigned destination)
{
    engine::gl::blendFunction(source, destination);
}

void glLineWidthEx(float width)
{
    engine::gl::lineWidth(width);
}

void glColor4fEx(float red, float green, float blue, float alpha)
{
    engine::gl::colour(red, green, blue, alpha);
}
