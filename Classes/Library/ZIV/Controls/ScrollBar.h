#pragma once

#include "Button.h"
#include "ControlInterfaces.h"
#include "Part.h"

// A position between 0 and a range. The player drags the thumb, touches the track beside it for a
// page, or an arrow button for a line. The owner hears of each with GCMD_HORZ_SCROLL or
// GCMD_VERT_SCROLL. With nothing to scroll the bar hides itself. Its parts belong to the layout;
// without a thumb only the arrows work.
class uiScrollBar : public GUI, public IScrollBar
{
    GUI_CLASS(uiScrollBar, GUI)
public:
    // What made the position change; the second parameter of the command.
    enum SCROLL_COMMAND : LONG {
        SCROLL_MOVED = 0, // the track, or the thumb on its way
        SCROLL_LINE_BACK = 1,
        SCROLL_DROPPED = 2, // the thumb
        SCROLL_LINE_FORWARD = 3
    };

    void SetLPLast(uiButton* button) { m_back = button; }
    void SetLPMove(uiButton* button) { m_thumb = button; }
    uiButton* GetThumb() const { return m_thumb; }
    void SetLPNext(uiButton* button) { m_forward = button; }
    void SetVertical(BOOL vertical) { m_vertical = vertical; }

    // The owner isn't told of these two. A page of 0 or less means 10, a line of 0 or less means 1.
    BOOL SetScrollRange(LONG range, LONG page, LONG line) override;
    BOOL SetScrollPos(LONG position) override;
    LONG GetScrollRange() const override { return m_range; }
    LONG GetScrollPage() const override { return m_page; }
    LONG GetScrollLine() const override { return m_line; }
    LONG GetScrollPos() const override { return m_position; }
    // Puts the thumb where the position is.
    void UpdateScrollBar();
    void PostScrollCommand(SCROLL_COMMAND command);

    void OnSize(LONG w, LONG h) override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    void OnChildDragTest(GUI* child, POINT* newPos, const POINT& startPos) override;
    void OnChildDragDrop(GUI* child) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

private:
    // The way of the thumb's near edge along the bar.
    struct Track
    {
        LONG start;
        LONG length;
    };
    Track track() const;
    LONG& along(tagPOINT& point) const { return m_vertical ? point.y : point.x; }
    LONG along(const tagPOINT& point) const { return m_vertical ? point.y : point.x; }
    LONG along(const tagSIZE& size) const { return m_vertical ? size.cy : size.cx; }

    Part<uiButton> m_back;
    Part<uiButton> m_thumb;
    Part<uiButton> m_forward;
    LONG m_position = 0;
    LONG m_line = 1;
    LONG m_page = 10;
    LONG m_range = 100;
    BOOL m_vertical = FALSE;
};
