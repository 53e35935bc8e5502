/*
 * Clips drawing to the control's own world rectangle before it renders and lifts the clip
 * afterwards.
 */
#include "Crop.h"

void uiCrop::OnBeforeRender(LONG x, LONG y, LONG w, LONG h)
{
    tagRECT seen;
    GetWorldRectInScale(seen);
    SetClipBound(&seen, nullptr);
    GUI::OnBeforeRender(x, y, w, h);
}

void uiCrop::OnAfterRender(LONG x, LONG y, LONG w, LONG h)
{
    GUI::OnAfterRender(x, y, w, h);
    SetClipBound(nullptr, nullptr);
}
