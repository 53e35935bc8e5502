/*
 * Keeps a position within 0 to m_range and the thumb's place along the bar in step. Setting the
 * range or position, touching the track and pressing an arrow go through SetScrollPos, which
 * clamps and then moves the thumb. A drag goes the other way and derives the position from where
 * the thumb is held.
 */
#include "ScrollBar.h"

#include <algorithm>

// ---- Range and position

BOOL uiScrollBar::SetScrollRange(LONG range, LONG page, LONG line)
{
    m_range = std::max(range, 0);
    const bool usable = m_range > 0;
    if (usable) {
        // A page of 20 with a range of 5 becomes 5. Without a usable range the old page and line
        // stay.
        m_page = page > 0 ? std::min(page, range) : 10;
        m_line = line > 0 ? std::min(line, range) : 1;
    }
    for (uiButton* button : {m_back.Get(), m_thumb.Get(), m_forward.Get()}) {
        if (!button)
            continue;
        button->SetEnabled(usable);
        button->SetRender(usable);
    }
    if (m_thumb)
        m_thumb->SetDragDrop(usable);
    // The old position may lie beyond the new range: 80 becomes 50 when the range shrinks to 50.
    return SetScrollPos(m_position);
}

BOOL uiScrollBar::SetScrollPos(LONG position)
{
    m_position = std::clamp(position, 0, m_range);
    UpdateScrollBar();
    return TRUE;
}

// m_thumb must be set. With a back arrow 20 long at 0, a forward arrow at 180 and a thumb of 30,
// start is 20 and length 130. The length drops to 0 or below when the thumb fills the gap.
uiScrollBar::Track uiScrollBar::track() const
{
    const LONG start = m_back ? along(m_back->GetStartPos()) + along(m_back->GetSize()) : 0;
    const LONG end = m_forward ? along(m_forward->GetStartPos()) : along(GetSize());
    return {start, end - start - along(m_thumb->GetSize())};
}

void uiScrollBar::UpdateScrollBar()
{
    if (!m_thumb)
        return;
    const auto [start, length] = track();
    const bool usable = m_range > 0 && length > 0;
    if (m_range > 0) {
        tagPOINT place = m_thumb->GetStartPos();
        // The product is taken in 64 bits so that a long range can't overflow it. Position 25 of
        // 100 on that track gives 20 + 32 = 52.
        along(place) = start + static_cast<LONG>(int64_t{length} * m_position / m_range);
        m_thumb->SetStartPos(place);
    }
    for (GUI* node : {static_cast<GUI*>(m_thumb.Get()), static_cast<GUI*>(this)})
        if (node && node->IsRender() != usable)
            node->SetRender(usable);
}

void uiScrollBar::OnSize(LONG /*w*/, LONG /*h*/)
{
    UpdateScrollBar();
}

// ---- Touches. The owner hears of them last: it may do anything with the bar.

void uiScrollBar::PostScrollCommand(SCROLL_COMMAND command)
{
    SendChildCommand(m_vertical ? GCMD_VERT_SCROLL : GCMD_HORZ_SCROLL,
                     static_cast<WPARAM>(m_position), command);
}

void uiScrollBar::OnMouseLButton(LONG x, LONG y, UINT state)
{
    if (state != MOUSE_DOWN || !m_thumb || m_range == 0)
        return;
    const LONG touch = m_vertical ? y : x;
    const LONG thumb = along(m_thumb->GetStartPos());
    // 1 past the thumb's near edge, -1 before it, 0 exactly on it.
    const LONG pages = (touch > thumb) - (touch < thumb);
    SetScrollPos(m_position + pages * m_page);
    PostScrollCommand(SCROLL_MOVED);
}

LRESULT uiScrollBar::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM /*lparam*/)
{
    if (id != GCMD_BUTTON_CLICK || m_range == 0)
        return 0;
    if (sender == m_back) {
        SetScrollPos(m_position - m_line);
        PostScrollCommand(SCROLL_LINE_BACK);
    } else if (sender == m_forward) {
        SetScrollPos(m_position + m_line);
        PostScrollCommand(SCROLL_LINE_FORWARD);
    }
    return 0;
}

// The track is measured inside the bar, because the screen shows it at any scale.
void uiScrollBar::OnChildDragTest(GUI* child, POINT* newPos, const POINT& startPos)
{
    if (child != m_thumb)
        return;
    const CBaseSprite& thumb = *child->GetBaseSprite();
    tagPOINT place = thumb.worldToStart(*newPos);
    const auto [start, length] = track();
    const LONG moved = std::clamp(along(place) - start, 0, std::max(length, 0));
    along(place) = start + moved;
    *newPos = startPos;
    along(*newPos) = along(thumb.startToWorld(place));

    const LONG before = m_position;
    // 65 of 130 with a range of 100 gives 50. Going through SetScrollPos would move the thumb
    // while it is being dragged.
    if (length > 0)
        m_position = static_cast<LONG>(int64_t{moved} * m_range / length);
    if (m_position != before)
        PostScrollCommand(SCROLL_MOVED);
}

void uiScrollBar::OnChildDragDrop(GUI* child)
{
    if (child == m_thumb)
        PostScrollCommand(SCROLL_DROPPED);
}
