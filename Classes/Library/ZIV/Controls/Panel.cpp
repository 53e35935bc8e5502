#include "Panel.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr SIZE kSmallWindow{1024, 600};

// Where a panel rests that stands at position: the side that it was flung to, or the nearer one.
// False when that is none of the first hundred pages.
bool restAtPage(LONG& target, LONG position, LONG page, LONG panel, LONG step)
{
    constexpr LONG kPages = 100;
    if (position >= 0) {
        target = 0;
        return true;
    }
    const LONG index = (-position - 1) / page;
    if (index >= kPages)
        return false;
    const LONG before = -index * page;
    const LONG after = before - page;
    const bool goesBack = step != 0 ? step > 0 : position - after >= before - position;
    const LONG last = -(std::max(panel, 1) - 1) / page * page;
    target = std::max(goesBack ? before : after, last);
    return true;
}

} // namespace

SIZE uiPanel::GetWindow() const
{
    SIZE window = GetParent() ? GetParent()->GetSize() : SIZE{};
    if (window.cx <= 0)
        window.cx = kSmallWindow.cx;
    if (window.cy <= 0)
        window.cy = kSmallWindow.cy;
    return window;
}

LONG uiPanel::WholePages(LONG length, LONG page) const
{
    return m_style == SCROLL_PAGES ? (length + page - 1) / page * page : length;
}

BOOL uiPanel::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    SetDragDrop(TRUE);
    SetCapture(TRUE);
    return TRUE;
}

// ---- Touches

void uiPanel::OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT state)
{
    if (state != MOUSE_DOWN)
        return;
    m_step = {};
    stopGliding();
    m_touch = m_touchInFrame = GetCursorPos();
}

// Asked at every step of the finger, also at the one that leaves the window.
void uiPanel::OnDragTest(POINT* /*newPos*/, const POINT& /*startPos*/)
{
    const POINT touch = GetCursorPos();
    const POINT step{touch.x - m_touch.x, touch.y - m_touch.y};
    m_touch = touch;
    if (!m_autoScroll)
        return;
    if (std::abs(step.x) > std::abs(m_step.x))
        m_step.x = step.x;
    if (std::abs(step.y) > std::abs(m_step.y))
        m_step.y = step.y;
}

// The finger only moves it along its own axes. Here no scale can round the other one.
BOOL uiPanel::OnMoving(LONG& x, LONG& y)
{
    if (!IsDragging())
        return FALSE;
    if (!m_scrollsX)
        x = GetStartPosX();
    if (!m_scrollsY)
        y = GetStartPosY();
    return TRUE;
}

BOOL uiPanel::OnUpdate(FLOAT dt)
{
    if (IsDragging()) {
        // A finger that rests does not fling.
        if (GetCursorPos() == m_touchInFrame)
            m_step = {};
        m_touchInFrame = GetCursorPos();
    }
    if (m_glide != kNoAction)
        measure();
    return GUI::OnUpdate(dt);
}

bool uiPanel::IsFlung() const
{
    constexpr LONG kFling = 10;
    return m_autoScroll && (std::abs(m_step.x) > kFling || std::abs(m_step.y) > kFling);
}

// A finger that only passed over the panel hasn't moved it.
void uiPanel::OnMouseLeave()
{
    if (!GetParent() || !IsDragging())
        return;
    POINT target = GetStartPos();
    const bool flung = IsFlung();
    if (flung && m_scrollsX)
        target.x += 10 * m_step.x;
    if (flung && m_scrollsY)
        target.y += 10 * m_step.y;
    if (bound(target) || flung)
        glideTo(target);
    CancelDragging();
}

void uiPanel::glideTo(POINT target)
{
    constexpr UINT kFrames = 60;
    stopGliding();
    m_glidesTo = target;
    if (m_autoScroll) {
        m_glide = AutoSlowDownMoveTo(target.x, target.y, kFrames, 0);
    } else {
        SetStartPos(target);
        OnAutoMoveFinish();
    }
}

bool uiPanel::IsGliding() const
{
    constexpr LONG kSeen = 10;
    const POINT now = GetStartPos();
    return m_glide != kNoAction &&
           std::abs(m_glidesTo.x - now.x) + std::abs(m_glidesTo.y - now.y) > kSeen;
}

void uiPanel::stopGliding()
{
    if (m_glide != kNoAction)
        StopAction(m_glide);
    settle();
}

void uiPanel::OnAutoMoveFinish()
{
    settle();
}

// Only a place that was set survives a change of size.
void uiPanel::settle()
{
    m_glide = kNoAction;
    SetStartPos(GetStartPos());
}

// ---- Where it stands

void uiPanel::OnMove(LONG /*x*/, LONG /*y*/)
{
    measure();
}

void uiPanel::ScrollToStart()
{
    stopGliding();
    SetStartPos(m_scrollsX ? 0 : GetStartPosX(), m_scrollsY ? 0 : GetStartPosY());
}

void uiPanel::ScrollTo(const RECT& part)
{
    const SIZE window = GetWindow();
    const auto along = [this](LONG position, LONG start, LONG end, LONG length) {
        if (m_style == SCROLL_PAGES)
            return -(start / length * length);
        return std::max(std::min(position, length - end), -start);
    };
    const POINT now = GetStartPos();
    const POINT target{m_scrollsX ? along(now.x, part.left, part.right, window.cx) : now.x,
                       m_scrollsY ? along(now.y, part.top, part.bottom, window.cy) : now.y};
    if (IsDragging())
        return;
    if (target != now)
        glideTo(target);
    else
        stopGliding(); // or it would leave again
}

void uiPanel::measure()
{
    if (!GetParent())
        return;
    const SIZE hidden{GetGuiW() - GetParent()->GetGuiW(), GetGuiH() - GetParent()->GetGuiH()};
    if (hidden.cx > 0)
        m_positionX = static_cast<FLOAT>(-1.0 * GetStartPosX() / hidden.cx);
    if (hidden.cy > 0)
        m_positionY = static_cast<FLOAT>(-1.0 * GetStartPosY() / hidden.cy);
}

BOOL uiPanel::bound(POINT& target) const
{
    const SIZE window = GetWindow();
    const POINT wanted = target;
    if (m_style == SCROLL_CLAMPED) {
        // What fits into the window stays at its start.
        if (m_scrollsX)
            target.x = std::clamp(target.x, std::min(window.cx - GetGuiW(), 0), 0);
        if (m_scrollsY)
            target.y = std::clamp(target.y, std::min(window.cy - GetGuiH(), 0), 0);
        return target != wanted;
    }
    if (m_style != SCROLL_PAGES)
        return FALSE;
    const POINT from = GetStartPos();
    const bool restsX =
        (m_scrollsX || from.x >= 0) && restAtPage(target.x, from.x, window.cx, GetGuiW(), m_step.x);
    const bool restsY =
        (m_scrollsY || from.y >= 0) && restAtPage(target.y, from.y, window.cy, GetGuiH(), m_step.y);
    return restsX || restsY;
}
