/*
 * Rows of a list with a sliding delete button. A row turns clicks on its buttons into
 * GCMD_LIST_ITEM with the button and its index; the list finds the row, compares the button and
 * closes the other rows, deletes, or tells its owner. Each insert or delete ends in UpdateListRes,
 * which renews skins, places and indexes. Deleted rows wait in m_recycled with their parts until
 * an insert takes them again.
 */
#include "ListBox.h"

#include <algorithm>
#include <utility>

EntryTemplate uiItem::ms_hover;
EntryTemplate uiItem::ms_open;
EntryTemplate uiItem::ms_delete;
EntryTemplate uiItem::ms_text;

// ---- A row

// Runs each time that the list takes the row in. What it has it keeps.
BOOL uiItem::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    if (!m_hover)
        m_hover = ms_hover.Add<uiButton>(*this, "ListBtn");
    if (!m_open)
        m_open = ms_open.Add<uiButton>(*this, "ListOpen");
    else
        m_open->SetRotation(0);
    if (!m_delete)
        makeDeleteButton();
    if (m_delete)
        coverDeleteButton();
    if (!m_text)
        m_text = ms_text.Add<uiBMText>(*this, "ListText");
    return TRUE;
}

// The cover opens from its middle to both sides, until it stands where the template does.
void uiItem::makeDeleteButton()
{
    if (!ms_delete)
        return;
    if (!m_cover) {
        m_cover = new uiCrop;
        m_cover->Create("ListCrop", 0, 0, this, nullptr);
        AppendChild(m_cover, 0, 0);
    }
    // Made on the cover, not on the row, so that the cover's rectangle cuts it.
    m_delete = ms_delete.Copy<uiButton>(*m_cover, "ListDelete");
    if (!m_delete)
        return;
    // The button lies on the cover, but the row is the one that handles its click.
    m_delete->SetOwner(this);
    // The cover gets its full size first so that Place finds the final spot. For a button 60 wide
    // that lands at x 200, the closed cover then stands at 230, its middle.
    m_cover->SetSize(m_delete->GetGuiW(), m_delete->GetGuiH());
    ms_delete.Place(*m_cover, *this);
    m_covered = m_cover->GetStartPos();
    m_covered.x += m_delete->GetGuiW() / 2;
}

void uiItem::coverDeleteButton()
{
    m_deleteShown = FALSE;
    m_cover->SetCapture(FALSE);
    m_cover->SetSize(0, m_delete->GetGuiH());
    m_cover->SetStartPos(m_covered);
}

void uiItem::ShowDeleteBtn(BOOL show)
{
    constexpr UINT kFrames = 10;
    // Without a delete button or an arrow nothing happens, and m_deleteShown stays FALSE.
    if (!m_delete || !m_open || show == m_deleteShown)
        return;
    m_deleteShown = show;
    m_cover->SetCapture(show);
    // Ends a turn and slide still running, so that a quick second click does not leave two actions
    // pulling opposite ways.
    m_open->StopAction(m_turn);
    m_cover->StopAction(m_slide);
    m_turn = m_open->AutoRotateTo(kFrames, show ? 90.0f : 0.0f, 0);
    m_slide =
        m_cover->AutoSizeTo(kFrames, {show ? m_delete->GetGuiW() : 0, m_delete->GetGuiH()}, 0);
}

LRESULT uiItem::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM /*lparam*/)
{
    // The cover has grown about its middle: it keeps its new corner when the list is resized.
    if (id == GCMD_SIZE_FINISHED && sender == m_cover)
        m_cover->SetStartPos(m_cover->GetStartPos());
    if (id != GCMD_BUTTON_CLICK)
        return 0;
    if (sender == m_open) {
        ShowDeleteBtn(!m_deleteShown);
        // Closing is not reported: the list needs to know only of an opening, to close the other
        // rows.
        if (!m_deleteShown)
            return 0;
    }
    if (sender == m_open || sender == m_hover || sender == m_delete)
        SendChildCommand(GCMD_LIST_ITEM, reinterpret_cast<WPARAM>(sender),
                         static_cast<LPARAM>(m_index));
    return 0;
}

// ---- Rows

uiItem* uiListBox::GetItem(UINT index) const
{
    return index < m_rows.size() ? m_rows[index] : nullptr;
}

uiBMText* uiListBox::GetTextCtrl(UINT index) const
{
    const uiItem* row = GetItem(index);
    return row ? row->GetTextCtrl() : nullptr;
}

const char* uiListBox::GetItemText(UINT index) const
{
    uiBMText* text = GetTextCtrl(index);
    return text ? text->GetText() : nullptr;
}

const std::string& uiListBox::skin(size_t index, size_t count) const
{
    // The last row is tested before the first. Of three rows, 0 takes the top skin, 1 the centre
    // and 2 the bottom.
    const std::string& own = index + 1 == count ? m_bottom : index == 0 ? m_top : m_centre;
    return own.empty() ? m_centre : own;
}

std::unique_ptr<uiItem> uiListBox::takeRow(const std::string& skin)
{
    if (skin.empty())
        return nullptr;
    if (!m_recycled.empty()) {
        // The skin is tried while the row is still in m_recycled, so a row whose skin has no
        // frames simply stays there.
        m_recycled.back()->AttachAnimate(skin.c_str(), TRUE);
        if (m_recycled.back()->GetAniFrameTotal() == 0)
            return nullptr;
        std::unique_ptr<uiItem> row = std::move(m_recycled.back());
        m_recycled.pop_back();
        return row;
    }
    auto row = std::make_unique<uiItem>();
    return row->FromAnimate("ListBack", skin.c_str(), 0, 0, nullptr, nullptr) ? std::move(row)
                                                                              : nullptr;
}

UINT uiListBox::InsertItem(const char* text, LONG position)
{
    const auto count = static_cast<LONG>(m_rows.size());
    // With three rows, -1 and 5 both become 3, the place after the last.
    const LONG place = position < 0 || position > count ? count : position;
    // The new row is not in m_rows yet, hence the count plus one.
    std::unique_ptr<uiItem> taken = takeRow(skin(static_cast<size_t>(place), m_rows.size() + 1));
    if (!taken)
        return static_cast<UINT>(place);
    uiItem* row = taken.release();
    row->SetNumber(++m_inserted);
    row->SetRender(TRUE);
    // Taking the row in runs its OnCreate, which makes the text. SetText can only come after this.
    AppendChild(row, 0, 0);
    m_rows.insert(m_rows.begin() + place, row);
    if (row->GetTextCtrl())
        row->GetTextCtrl()->SetText(text, 0);
    UpdateListRes();
    return static_cast<UINT>(place);
}

void uiListBox::recycle(uiItem* row)
{
    RemoveChild(row, FALSE);
    // From here m_recycled owns the row, which RemoveChild has only detached.
    m_recycled.emplace_back(row);
}

BOOL uiListBox::DeleteItem(UINT index)
{
    if (index >= m_rows.size())
        return FALSE;
    uiItem* row = m_rows[index];
    m_rows.erase(m_rows.begin() + index);
    recycle(row);
    UpdateListRes();
    return TRUE;
}

void uiListBox::DeleteAllItems()
{
    for (uiItem* row : std::exchange(m_rows, {}))
        recycle(row);
    UpdateListRes();
}

void uiListBox::UpdateListRes()
{
    tagPOINT place;
    // Height starts at 0 and is measured anew, while the width starts at the present one. Three
    // rows 40 high with a gap of 5 stand at 0, 45 and 90 and give a height of 130, with no gap
    // after the last.
    tagSIZE size{GetGuiW(), 0};
    for (size_t i = 0; i < m_rows.size(); ++i) {
        uiItem& row = *m_rows[i];
        const std::string& wanted = skin(i, m_rows.size());
        if (!wanted.empty() && row.GetResName() != wanted)
            row.AttachAnimate(wanted.c_str(), TRUE);
        row.SetStartPos(place);
        row.SetIndex(static_cast<int16_t>(i));
        size = {std::max(size.cx, place.x + row.GetGuiW()),
                std::max(size.cy, place.y + row.GetGuiH())};
        place.x += m_gap.x;
        place.y += row.GetGuiH() + m_gap.y;
    }
    SetSize(size.cx, size.cy);
}

// ---- What the player does

LRESULT uiListBox::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    // A sender that is not one of the rows ends up at end() and is ignored.
    const auto found = std::ranges::find(m_rows, sender);
    if (id != GCMD_LIST_ITEM || found == m_rows.end())
        return 0;
    const uiItem* row = *found;
    const auto* button = reinterpret_cast<const GUI*>(wparam);
    if (button == row->GetOpenButton()) {
        for (uiItem* other : m_rows)
            if (other != row)
                other->ShowDeleteBtn(FALSE);
    } else if (button == row->GetDeleteButton()) {
        deleteByPlayer(static_cast<UINT>(lparam));
    } else if (button == row->GetHoverButton()) {
        SendChildCommand(GCMD_LIST_OPEN, lparam, 0);
    }
    return 0;
}

// The owner is told first. He may delete the row himself, fill the list anew or delete the list.
void uiListBox::deleteByPlayer(UINT index)
{
    // Turns null if the owner deletes the list during the message; no member may be touched then.
    const GuiLink self(this);
    const UINT number = m_rows[index]->GetNumber();
    SendChildCommand(GCMD_LIST_DELETE, index, 0);
    if (!self)
        return;
    // Searched by number, since the index may mean another row by now. If the row is already gone,
    // the search gives the row count as index, and DeleteItem refuses that.
    const auto row = std::ranges::find(m_rows, number, &uiItem::GetNumber);
    DeleteItem(static_cast<UINT>(row - m_rows.begin()));
}
