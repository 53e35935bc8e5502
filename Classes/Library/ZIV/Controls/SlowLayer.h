#pragma once

#include "GUI.h"

namespace VFX {

// Fades with all that is in it, a step in each frame, between two bounds. What is added later fades
// along from the next change on.
class uiSlowLayer : public GUI
{
public:
    explicit uiSlowLayer(BYTE alpha) : m_alpha(alpha) {}

    // now: at once, else step by step.
    void SlowRender(BOOL show, BOOL now);
    void SlowShow(BOOL now) { SlowRender(TRUE, now); }
    void SlowHide(BOOL now) { SlowRender(FALSE, now); }
    // The bounds, in any order.
    void SetAlphaSlowRange(BYTE a, BYTE b);
    // How much a frame changes, both above 0; never more than the bounds are apart.
    void SetAlphaStepValue(LONG show, LONG hide);
    // force: also tells the children when nothing changes. These two give the value before.
    BYTE SetAlphaNow(BYTE alpha, BOOL force);
    LONG SetAlphaStep(LONG step); // 0 stands still
    BYTE GetAlphaNow() { return m_alpha; }
    LONG GetAlphaStep() { return m_step; }

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    BOOL OnUpdate(FLOAT dt) override;

private:
    BYTE m_alpha;
    BYTE m_most = 255;
    BYTE m_least = 0;
    LONG m_step = 0;
    LONG m_showStep = 30;
    LONG m_hideStep = -30;
};

// The rectangle between any two opposite corners.
void RectangleByLineSegment(tagRECT& rect, LONG x1, LONG y1, LONG x2, LONG y2);

} // namespace VFX
