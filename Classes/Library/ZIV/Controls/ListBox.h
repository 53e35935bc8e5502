#pragma once

#include "Button.h"
#include "Crop.h"
#include "EntryTemplate.h"

#include <memory>
#include <string>
#include <vector>

// A row of a list box: a main button that opens it, an arrow that uncovers a button to delete it,
// and a text. Each part is a copy of a template; those without one are missing.
class uiItem : public GUI
{
public:
    // One set for all list boxes. Rows keep the parts that they have.
    static EntryTemplate ms_hover;
    static EntryTemplate ms_open;
    static EntryTemplate ms_delete;
    static EntryTemplate ms_text;

    void SetIndex(int16_t index) { m_index = index; }
    int16_t GetIndex() const { return m_index; }
    // The list uses the objects of deleted rows again. The number tells the new row from the old
    // one.
    void SetNumber(UINT number) { m_number = number; }
    UINT GetNumber() const { return m_number; }
    GUI* GetHoverButton() const { return m_hover; }
    const GUI* GetOpenButton() const { return m_open; }
    const GUI* GetDeleteButton() const { return m_delete; }
    uiBMText* GetTextCtrl() const { return m_text; }
    void ShowDeleteBtn(BOOL show);

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

private:
    void makeDeleteButton();
    void coverDeleteButton();

    // All below this row.
    uiButton* m_hover = nullptr;
    uiButton* m_open = nullptr;
    uiCrop* m_cover = nullptr; // shows as much of the button as its width
    uiButton* m_delete = nullptr;
    uiBMText* m_text = nullptr;
    tagPOINT m_covered; // where the cover stands while it is closed
    BOOL m_deleteShown = FALSE;
    UINT m_turn = 0; // the last action of each
    UINT m_slide = 0;
    int16_t m_index = -1;
    UINT m_number = 0;
};

// Texts in rows below each other. Tells its owner with GCMD_LIST_OPEN and GCMD_LIST_DELETE what the
// player did with a row; a row that he deletes goes after that.
class uiListBox : public GUI
{
    GUI_CLASS(uiListBox, GUI)
public:
    // Inserts a row before the one at this position, or as the last one for a position below 0 or
    // past the end. Returns its position. Without a skin for that position no row is made.
    UINT InsertItem(const char* text, LONG position);
    BOOL DeleteItem(UINT index);
    void DeleteAllItems();
    // Null when there is no such row.
    uiItem* GetItem(UINT index) const;
    uiBMText* GetTextCtrl(UINT index) const;
    const char* GetItemText(UINT index) const;
    UINT GetItemCount() const { return static_cast<UINT>(m_rows.size()); }

    // Skins: animations. The only row has that of the last one. Without their own, the first and
    // the last row have that of the others. All five act with the next insert or delete.
    void SetResTop(const char* name) { m_top = name; }
    void SetResCenter(const char* name) { m_centre = name; }
    void SetResBottom(const char* name) { m_bottom = name; }
    void SetDistanceX(LONG dx) { m_gap.x = dx; } // from a row to the next
    void SetDistanceY(LONG dy) { m_gap.y = dy; }
    // Gives each row its skin, place and index. The list reaches around all of them, so that each
    // can be touched; it never gets narrower.
    void UpdateListRes();

    // The templates for the rows of all list boxes, from the next new row on. Null: rows don't have
    // this part.
    void SetLPHoverButton(uiButton* button) { uiItem::ms_hover = button; }
    void SetLPOpenButton(uiButton* button) { uiItem::ms_open = button; }
    void SetLPDeleteButton(uiButton* button) { uiItem::ms_delete = button; }
    void SetLPText(uiBMText* text) { uiItem::ms_text = text; }

    // A size with one side 0 is allowed: an empty list has no height.
    BOOL OnSizing(LONG& w, LONG& h) override { return (w == 0) != (h == 0); }
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

private:
    const std::string& skin(size_t index, size_t count) const;
    std::unique_ptr<uiItem> takeRow(const std::string& skin);
    void recycle(uiItem* row);
    void deleteByPlayer(UINT index);

    std::vector<uiItem*> m_rows; // children
    UINT m_inserted = 0;         // rows so far
    std::vector<std::unique_ptr<uiItem>> m_recycled;
    std::string m_top;
    std::string m_centre;
    std::string m_bottom;
    tagPOINT m_gap;
};
