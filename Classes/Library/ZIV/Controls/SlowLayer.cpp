/*
 * Moves an opacity towards one of two bounds, by a signed step in each update. SlowRender picks
 * the step or jumps to the bound, and SetAlphaNow passes a changed value on to the control.
 */
#include "SlowLayer.h"

#include <algorithm>
#include <utility>

namespace VFX {

void uiSlowLayer::SlowRender(BOOL show, BOOL now)
{
    SetAlphaStep(now ? 0 : show ? m_showStep : m_hideStep);
    if (now)
        SetAlphaNow(show ? m_most : m_least, TRUE);
}

void uiSlowLayer::SetAlphaSlowRange(BYTE a, BYTE b)
{
    std::tie(m_least, m_most) = std::minmax(a, b);
    // Fits the steps to the new range. A narrow range lowers them, and a wider one later doesn't
    // raise them again.
    SetAlphaStepValue(m_showStep, -m_hideStep);
}

void uiSlowLayer::SetAlphaStepValue(LONG show, LONG hide)
{
    const LONG range = m_most - m_least;
    m_showStep = std::min(show, range);
    m_hideStep = -std::min(hide, range);
}

BYTE uiSlowLayer::SetAlphaNow(BYTE alpha, BOOL force)
{
    const BYTE before = std::exchange(m_alpha, alpha);
    if (alpha != before || force)
        SetAlpha(alpha, TRUE);
    return before;
}

LONG uiSlowLayer::SetAlphaStep(LONG step)
{
    return std::exchange(m_step, step);
}

BOOL uiSlowLayer::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    // The constructor just stores the value, so it is applied here.
    SetAlphaNow(m_alpha, TRUE);
    return TRUE;
}

BOOL uiSlowLayer::OnUpdate(FLOAT /*dt*/)
{
    // Added as LONG, since a BYTE would wrap: 240 + 30 is 270 and ends at 255.
    if (m_step > 0)
        SetAlphaNow(static_cast<BYTE>(std::min<LONG>(m_alpha + m_step, m_most)), FALSE);
    else if (m_step < 0)
        SetAlphaNow(static_cast<BYTE>(std::max<LONG>(m_alpha + m_step, m_least)), FALSE);
    return TRUE;
}

void RectangleByLineSegment(tagRECT& rect, LONG x1, LONG y1, LONG x2, LONG y2)
{
    rect = {std::min(x1, x2), std::min(y1, y2), std::max(x1, x2), std::max(y1, y2)};
}

} // namespace VFX
