#pragma once

#include "CombMahUI.h"
#include "GuiLink.h"
#include "StyleCtrl.h"

// The melds that the player can choose from, side by side on a skin. Sends GCMD_COMB_CHOSEN with
// GCMD_MOUSE_ENTER when one is pressed, GCMD_MOUSE_LBUTTON when it is chosen and GCMD_MOUSE_LEAVE
// when the finger has left it.
class CombMahListUI : public TileView<uiStyleCtrl>, public ICombMahListUI
{
    GUI_CLASS(CombMahListUI, uiStyleCtrl)
public:
    // Tiles taken from another seat are greyed. value isn't used.
    void AddListItem(TCOMB_C comb, DWORD value) override;
    void ClearList() override;
    void ClearSleepCombMahUIs(); // frees what cleared melds have left for the next ones
    // At a point of the window, but inside the reference (null: the parent), 10 from its edges.
    void ShowList(LONG x, LONG y, const GUI* reference);
    void SetEnabled(BOOL enable); // shows it and takes touches, or neither
    // Whether a point of the window lies on the control or its edges.
    static BOOL CompareIntersect(const POINT& point, const GUI* control);
    size_t GetItemCount() const { return m_nItems; }
    // What takes the touch of this meld; null past the end.
    GUI* GetItemUI(size_t index) const { return index < m_nItems ? m_items[index].back : nullptr; }

    // The distance from one meld to the next, and to the edges.
    void SetDistanceX(LONG x) { m_ptDistance.x = x, SetChanged(); }
    void SetDistanceY(LONG y) { m_ptDistance.y = y, SetChanged(); }
    void SetStartXHor(LONG x) { m_ptStart.x = x, SetChanged(); }
    void SetStartYVer(LONG y) { m_ptStart.y = y, SetChanged(); }
    void SetEndXHor(LONG x) { m_ptEnd.x = x, SetChanged(); }
    void SetEndYVer(LONG y) { m_ptEnd.y = y, SetChanged(); }
    void SetSelectEffect(const std::string& name) { m_strSelectEffect = name; }
    // Where the TV remote goes after the last meld. May be null.
    void SetBtnCancel(GUI* button) { m_btnCancel = button; }
    GUI* GetBtnCancel() const { return m_btnCancel; }

    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    BOOL UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    struct Item
    {
        GUI* back;       // a child
        CombMahUI* view; // on the back
        TCOMB_C comb;
    };
    Item makeItem();

    std::vector<Item> m_items; // the first ones are in use
    size_t m_nItems = 0;
    POINT m_ptDistance{10, 0};
    POINT m_ptStart{10, 20};
    POINT m_ptEnd{10, 20};
    std::string m_strSelectEffect;
    GuiLink m_btnCancel;
};
