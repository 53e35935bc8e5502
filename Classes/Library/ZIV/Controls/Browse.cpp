/*
 * Keeps copied buttons in place on a scrolling panel and turns touches on them into clicks.
 * Entries are made from the template, then Arrange places them and sizes the panel, and only after
 * that can CreateSign count the pages. m_entries and m_dots just point to nodes that hang in the
 * GUI tree. A press stores the entry's index in m_pressed; a lift on the same entry without a drag
 * becomes a click, and the rest of the touch goes to uiPanel.
 */
#include "Browse.h"

#include "BaseScene.h"

#include <algorithm>
#include <cmath>

// ---- Entries

void uiBrowse::SetLPPanelBtn(uiButton* button)
{
    if (!button)
        return;
    m_button = button;
    button->SetRender(FALSE);
}

void uiBrowse::TakeEntry(GUI& entry)
{
    // The entry takes no touches itself. The panel finds it with FindGuiInPoint and hands them on,
    // so that a drag which begins on an entry can scroll.
    entry.SetCapture(FALSE);
    m_entries.push_back(&entry);
}

void uiBrowse::AddEntry(std::unique_ptr<GUI> entry)
{
    // The node joins the tree before the smart pointer lets go of it. From then on m_entries only
    // refers to it, until RemoveEntries deletes it.
    AppendChild(entry.get(), 0, 0);
    TakeEntry(*entry.release());
}

BOOL uiBrowse::CreateButtons(UINT count)
{
    if (!m_button)
        return FALSE;
    for (UINT i = 0; i < count; ++i) {
        auto entry = std::make_unique<uiButton>();
        if (!entry->FromAnimate("BrowseBtn", m_button->GetResName().c_str(), this))
            return FALSE;
        AddEntry(std::move(entry));
    }
    return TRUE;
}

BOOL uiBrowse::CreateButton()
{
    if (!m_button)
        return FALSE;
    const std::string picture = m_button->GetResName();
    auto entry = std::make_unique<uiButton>();
    const BOOL made =
        picture.empty()
            ? entry->Create("BrowseBtn", m_button->GetGuiW(), m_button->GetGuiH(), nullptr, nullptr)
            : entry->GUI::FromAnimate("BrowseBtn", picture.c_str(), 0, 0, nullptr, nullptr);
    if (made)
        AddEntry(std::move(entry));
    return made;
}

// Entries 0, 1, 2 become 1, 2, 0; their places stay as they are. Needs at least one entry. The
// release comes first because m_pressed is an index and would name the neighbour afterwards.
void uiBrowse::RotateEntries()
{
    releaseEntry(); // it is no longer under the finger
    std::ranges::rotate(m_entries, m_entries.begin() + 1);
}

void uiBrowse::RemoveEntries()
{
    for (const auto* gone : {&m_entries, &m_dots})
        for (GUI* control : *gone)
            control->RemoveSelf(TRUE);
    m_entries.clear();
    m_dots.clear();
    // Only reset, without releaseEntry, because the entry that it named is gone.
    m_pressed = -1;
    ScrollToStart();
}

void uiBrowse::AddLine(const char* caption, const std::string& picture, POINT place)
{
    auto line = std::make_unique<GUI>();
    if (picture.empty() || !line->FromAnimate(caption, picture.c_str(), 0, 0, nullptr, nullptr))
        return;
    line->SetCapture(FALSE);
    AppendChild(line.release(), place.x, place.y);
}

// ---- Their places

LONG uiBrowse::NextCell(LONG place, LONG distance, LONG size, LONG page, LONG start) const
{
    // In pages of 800, an entry of 150 at 500 with a distance of 200 would end at 850. 850 % 800 =
    // 50 is less than 500, so it goes to 800 + start instead of 700. One that would end exactly at
    // 800 moves on too. In page mode the page size must not be 0.
    const LONG end = place + distance + size;
    const bool crosses = GetScrollSizeStyle() == SCROLL_PAGES && end % page < place % page;
    return crosses ? end / page * page + start : place + distance;
}

BOOL uiBrowse::Arrange()
{
    if (m_entries.empty())
        return FALSE;
    const SIZE window = GetWindow();
    // The first entry stands for the size of them all. The distance counts from start to start:
    // with a window 720 high, entries of 200, start 0 and distance 300, the places are 0 and 300,
    // and 600 is past 520, so the third entry opens a new column.
    const SIZE entry = m_entries.front()->GetSize();
    POINT place = m_start;
    for (GUI* next : m_entries) {
        if (next != m_entries.front()) {
            place.y += m_distance.y;
            if (place.y > window.cy - entry.cy) {
                place.y = m_start.y;
                place.x = NextCell(place.x, m_distance.x, entry.cx, window.cx, m_start.x);
            }
        }
        next->SetStartPos(place);
    }
    SetSize(WholePages(std::max(place.x + entry.cx, window.cx), window.cx), window.cy);
    return TRUE;
}

void uiBrowse::CentreEntries()
{
    if (m_entries.empty())
        return;
    const GUI& last = *m_entries.back();
    // Keeps the start margin on both sides. In a window of 800 with start 30 and the last entry at
    // 230, 150 wide, 390 are free and the entries move by 195, which leaves 225 left and right. A
    // second call without Arrange would move them again.
    const LONG free = GetWindow().cx - last.GetStartPosX() - last.GetGuiW() - m_start.x;
    for (GUI* entry : m_entries)
        entry->SetStartPos(entry->GetStartPosX() + std::max(free, 0) / 2, entry->GetStartPosY());
}

BOOL uiBrowse::NextInRow(POINT& place) const
{
    const SIZE window = GetWindow();
    // Needs at least one entry, whose size counts for the whole row.
    const SIZE entry = m_entries.front()->GetSize();
    place.x += m_distance.x;
    if (place.x <= window.cx - entry.cx)
        return FALSE;
    place.x = m_start.x;
    place.y = NextCell(place.y, m_distance.y, entry.cy, window.cy, m_start.y);
    return TRUE;
}

void uiBrowse::SizeToRows(LONG end)
{
    const SIZE window = GetWindow();
    SetSize(window.cx, WholePages(std::max(end, window.cy), window.cy));
}

UINT uiBrowse::GetColCount() const
{
    // Finds the last entry before x changes. With x at 30, 30, 230 that is index 1, so the column
    // has 2 entries. With a single column all entries count.
    const auto nextColumn = std::ranges::adjacent_find(m_entries, [](const GUI* a, const GUI* b) {
        return a->GetStartPosX() != b->GetStartPosX();
    });
    return nextColumn == m_entries.end() ? GetButtonCount()
                                         : static_cast<UINT>(nextColumn - m_entries.begin()) + 1;
}

UINT uiBrowse::GetRowCount() const
{
    return m_entries.empty() ? 0 : GetButtonCount() / GetColCount() + 1;
}

void uiBrowse::ShowEntry(UINT index)
{
    RECT place;
    if (const GUI* entry = GetButton(index))
        ScrollTo(entry->GetStartRect(place));
}

// ---- Touches

int16_t uiBrowse::FindGuiInPoint(POINT point, POINT* local) const
{
    // The edges themselves don't count as inside, and where entries overlap the earlier one wins.
    // Without a hit, local stays unset, so test the result before using it.
    for (size_t i = 0; i < m_entries.size(); ++i) {
        RECT seen;
        m_entries[i]->GetWorldRectInScale(seen);
        if (point.x <= seen.left || point.x >= seen.right || point.y <= seen.top ||
            point.y >= seen.bottom)
            continue;
        *local = {point.x - seen.left, point.y - seen.top};
        return static_cast<int16_t>(i);
    }
    return -1;
}

// A finger that taps also moves, but by less than half its width.
bool uiBrowse::draggedSincePress() const
{
    const POINT now = GetCursorPos();
    const double moved = std::hypot(now.x - m_touchedAt.x, now.y - m_touchedAt.y);
    return IsFlung() || moved > CBaseScene::FingerWidth() / 2;
}

void uiBrowse::releaseEntry()
{
    // Gives the entry its normal look back. Does nothing when none is pressed, so it may be called
    // at any time.
    if (GUI* entry = m_pressed >= 0 ? GetButton(m_pressed) : nullptr)
        entry->OnMouseLeave();
    m_pressed = -1;
}

void uiBrowse::OnMouseLButton(LONG x, LONG y, UINT state)
{
    POINT local;
    const int16_t touched = FindGuiInPoint(GetCursorPos(), &local);
    if (state == MOUSE_DOWN) {
        m_pressed = IsGliding() ? -1 : touched; // the first touch only stops it
        m_touchedAt = GetCursorPos();
        if (m_pressed >= 0)
            m_entries[touched]->OnMouseLButton(local.x, local.y, MOUSE_DOWN);
    }
    // A quick flick may have moved the panel since the last test.
    const bool taps = state == MOUSE_UP && m_pressed >= 0 && touched == m_pressed;
    if (!taps || draggedSincePress())
        return uiPanel::OnMouseLButton(x, y, state);
    GUI* entry = m_entries[touched];
    entry->OnMouseLButton(local.x, local.y, MOUSE_UP);
    // The entry is let go before the panel passes the click on, so a handler that rebuilds the
    // entries finds none pressed.
    releaseEntry();
    OnChildCommand(entry, GCMD_MOUSE_LBUTTON, MOUSE_CLICK, touched);
    SendChildCommand(GCMD_BUTTON_CLICK, MOUSE_CLICK, touched);
}

void uiBrowse::OnDragTest(POINT* newPos, const POINT& startPos)
{
    // Once let go, the entry can't be clicked by this touch any more, even if the finger returns
    // to it.
    if (draggedSincePress())
        releaseEntry();
    uiPanel::OnDragTest(newPos, startPos);
}

void uiBrowse::OnMouseLeave()
{
    uiPanel::OnMouseLeave();
    releaseEntry();
}

// ---- The dots, one for each page

void uiBrowse::SetLPPanelSign(GUI* dot)
{
    if (!dot)
        return;
    m_dot = dot;
    dot->SetRender(FALSE);
}

BOOL uiBrowse::CreateSign()
{
    constexpr LONG kStep = 40;
    GUI* window = GetParent();
    if (!window || window->GetGuiW() <= 0 || GetScrollSizeStyle() != SCROLL_PAGES || !m_dot)
        return FALSE;
    // Counts the pages by the panel's width, so Arrange must have run. The loops below index
    // m_dots from 0, so it must be empty at this point.
    const LONG pages = m_entries.empty() ? 0 : GetGuiW() / window->GetGuiW();
    for (LONG i = 0; i < pages; ++i) {
        auto dot = std::make_unique<GUI>();
        if (!dot->FromAnimate("BrowseSign", m_dot->GetResName().c_str(), 0, 0, nullptr, nullptr))
            return FALSE;
        dot->SetCapture(FALSE);
        window->AppendChild(dot.get(), 0, 0);
        m_dots.push_back(dot.release());
    }
    for (LONG i = 0; i < pages; ++i) {
        // Centres the row: three dots 20 wide take 2 * 40 + 20 = 100 and begin at -50, -10 and 30
        // from the middle, shifted by the template's own x. The width is known only once a dot
        // exists, hence the second loop.
        const LONG row = (pages - 1) * kStep + m_dots.front()->GetGuiW();
        m_dots[i]->SetReference(
            window, HOR_CENTER_LEFT, VER_TOP_TOP,
            {-row / 2 + m_dot->GetStartPosX() + kStep * i, m_dot->GetStartPosY()});
    }
    if (pages > 0)
        m_dots.front()->GoAniFrame(1, FALSE, FALSE);
    return TRUE;
}

void uiBrowse::SetPanelSign()
{
    if (GetScrollSizeStyle() != SCROLL_PAGES || !m_dot)
        return;
    // A panel pulled past its start has a positive x, which counts as not scrolled.
    const LONG scrolled = std::max(-GetStartPosX(), 0);
    // Three dots on a panel 2400 wide, scrolled by 1600: 3 * 1600 / 2400 = 2, the last dot.
    // Multiplying first matters, as the division drops the remainder.
    const size_t shown = GetGuiW() > 0 ? m_dots.size() * scrolled / GetGuiW() : 0;
    for (size_t i = 0; i < m_dots.size(); ++i)
        m_dots[i]->GoAniFrame(i == shown, FALSE, FALSE);
}

void uiBrowse::OnAutoMoveFinish()
{
    SetPanelSign();
    uiPanel::OnAutoMoveFinish();
}
