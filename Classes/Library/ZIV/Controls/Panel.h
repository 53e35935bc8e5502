#pragma once

#include "GUI.h"

// How far a panel may be moved.
enum ScrollSizeStyle : UINT {
    SCROLL_FREE = 0,
    SCROLL_CLAMPED = 1, // its edges stay outside the window
    SCROLL_PAGES = 2    // it rests at whole pages, each as large as the window
};

// Content that is larger than its window, which is the parent. The finger drags it; let go, it
// glides on and then rests within its bounds.
class uiPanel : public GUI
{
    GUI_CLASS(uiPanel, GUI)
public:
    BOOL SetScrollSizeStyle(UINT style) { return m_style = style, TRUE; }
    // Off: the panel jumps to its bounds at once and doesn't glide on when the finger is lifted.
    BOOL SetAutoScroll(BOOL on) { return m_autoScroll = on, TRUE; }
    BOOL EnableScrollHor(BOOL on) { return m_scrollsX = on, TRUE; }
    BOOL EnableScrollVer(BOOL on) { return m_scrollsY = on, TRUE; }
    // From 0 at the start to 1 at the far end. Keeps its last value when there is nothing to
    // scroll.
    FLOAT GetScrollPosX() const { return m_positionX; }
    FLOAT GetScrollPosY() const { return m_positionY; }

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    BOOL OnUpdate(FLOAT dt) override;
    BOOL OnMoving(LONG& x, LONG& y) override;
    void OnMove(LONG x, LONG y) override;
    void OnAutoMoveFinish() override;
    void OnMouseLeave() override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    void OnDragTest(POINT* newPos, const POINT& startPos) override;

protected:
    UINT GetScrollSizeStyle() const { return m_style; }
    BOOL ScrollsHor() const { return m_scrollsX; }
    // The parent's size, or that of a small phone while there is no parent.
    SIZE GetWindow() const;
    // In pages, a length is rounded up to whole ones.
    LONG WholePages(LONG length, LONG page) const;
    // Whether the finger is so quick that the panel glides on without it.
    bool IsFlung() const;
    // Whether the player still sees it glide. The last few pixels don't count, because they take
    // long.
    bool IsGliding() const;
    // Scrolls back to where the panel was before the first touch.
    void ScrollToStart();
    // Scrolls just as far as it takes to show this part. Does nothing while a finger drags the
    // panel.
    void ScrollTo(const RECT& part);

private:
    void measure();
    BOOL bound(POINT& target) const;
    void glideTo(POINT target);
    void stopGliding();
    void settle();

    UINT m_style = SCROLL_CLAMPED;
    BOOL m_autoScroll = TRUE;
    BOOL m_scrollsX = TRUE;
    BOOL m_scrollsY = TRUE;
    FLOAT m_positionX = 0;
    FLOAT m_positionY = 0;
    POINT m_step; // the largest of this drag, along each axis
    UINT m_glide = kNoAction;
    POINT m_glidesTo;
    POINT m_touch;        // where the finger was last
    POINT m_touchInFrame; // and in the frame before
};
