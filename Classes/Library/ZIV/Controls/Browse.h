#pragma once

#include "Button.h"
#include "EntryTemplate.h"
#include "Panel.h"

#include <memory>
#include <string>
#include <vector>

// A panel of entries, which are copies of one button of the layout. The panel handles the touches
// itself, because a drag over an entry scrolls. A tap on an entry tells the owner GCMD_BUTTON_CLICK
// with its index. A panel in pages may show a row of dots, one for each page.
class uiBrowse : public uiPanel
{
    GUI_CLASS(uiBrowse, uiPanel)
public:
    uiBrowse() = default;
    // Adds so many entries. FALSE without a template, or when an entry can't be made; the ones made
    // before it stay.
    virtual BOOL CreateButtons(UINT count);
    // Adds one. Without a picture the template gives only its size.
    BOOL CreateButton();
    // Adds the dots; none without entries.
    virtual BOOL CreateSign();
    // Places the entries, column after column, and sizes the panel. FALSE without entries.
    virtual BOOL Arrange();
    // After that: few entries, which don't fill the window, move to its middle.
    void CentreEntries();

    // Null keeps what there is.
    void SetLPPanelBtn(uiButton* button);
    void SetLPPanelSign(GUI* dot); // frame 1 marks the page that is shown
    void SetDistanceX(LONG distance) { m_distance.x = distance; }
    void SetDistanceY(LONG distance) { m_distance.y = distance; }
    void SetStartXHor(LONG x) { m_start.x = x; }
    void SetStartYVer(LONG y) { m_start.y = y; }

    GUI* GetButton(UINT index) const
    {
        return index < m_entries.size() ? m_entries[index] : nullptr;
    }
    UINT GetButtonCount() const { return static_cast<UINT>(m_entries.size()); }
    // Entries in the first column.
    UINT GetColCount() const;
    UINT GetRowCount() const;
    // Scrolls to an entry that is out of sight.
    void ShowEntry(UINT index);
    // The entry at this point of the window, -1 for none. local gets the point inside the entry.
    int16_t FindGuiInPoint(POINT point, POINT* local) const;
    void SetPanelSign();

    void OnAutoMoveFinish() override;
    void OnMouseLeave() override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    void OnDragTest(POINT* newPos, const POINT& startPos) override;

protected:
    enum ScrollAxis { SCROLL_HOR, SCROLL_VER };
    // Scrolls along this axis only, unless its layout says otherwise.
    uiBrowse(ScrollAxis axis, ScrollSizeStyle style)
    {
        EnableScrollHor(axis == SCROLL_HOR);
        EnableScrollVer(axis == SCROLL_VER);
        SetScrollSizeStyle(style);
    }

    const std::vector<GUI*>& GetEntries() const { return m_entries; }
    const std::vector<GUI*>& GetSigns() const { return m_dots; }
    const uiButton* GetEntryTemplate() const { return m_button; }
    POINT GetDistance() const { return m_distance; }
    POINT GetStart() const { return m_start; }
    // Puts this node below the panel, as its last entry.
    void AddEntry(std::unique_ptr<GUI> entry);
    // The same for one that already stands there.
    void TakeEntry(GUI& entry);
    // Moves the first one behind all others.
    void RotateEntries();
    // Deletes the entries and the dots, and scrolls back to the start.
    void RemoveEntries();

    // The next place along one axis. In pages it never lies across the end of one.
    LONG NextCell(LONG place, LONG distance, LONG size, LONG page, LONG start) const;
    // Draws a picture between entries. An empty name: none.
    void AddLine(const char* caption, const std::string& picture, POINT place);

    // Moves place from one entry to the next, row after row. TRUE when a new row begins.
    BOOL NextInRow(POINT& place) const;
    // Sizes the panel: as wide as the window, and as high as its content but at least as high as
    // the window.
    void SizeToRows(LONG end);

private:
    bool draggedSincePress() const;
    void releaseEntry();

    std::vector<GUI*> m_entries; // below the panel
    std::vector<GUI*> m_dots;    // the dots, below the panel's parent: they don't scroll
    int16_t m_pressed = -1;
    POINT m_touchedAt; // by the finger, at that time
    POINT m_distance{200, 300};
    POINT m_start{30, 0};
    Part<uiButton> m_button;
    Part<GUI> m_dot;
};

// The copies of one template: one for each entry of a panel, or null where it could not be made.
template <class Control> class EntryParts
{
public:
    void SetTemplate(GUI* model) { m_template = model; } // null for none
    void ReplaceTemplate(GUI* model) { m_template.Replace(model); }
    explicit operator bool() const { return static_cast<bool>(m_template); }

    void Create(const std::vector<GUI*>& entries, const char* caption)
    {
        if (m_template)
            for (GUI* entry : entries)
                m_copies.push_back(m_template.template Add<Control>(*entry, caption));
    }
    void Clear() { m_copies.clear(); }
    // Again in its place, after its size has changed.
    void Place(UINT index, GUI& entry) const
    {
        if (Control* copy = Get(index))
            m_template.Place(*copy, entry);
    }
    // Null when there is none.
    Control* Get(UINT index) const { return index < m_copies.size() ? m_copies[index] : nullptr; }
    const std::vector<Control*>& GetAll() const { return m_copies; }

private:
    EntryTemplate m_template;
    std::vector<Control*> m_copies;
};
