#pragma once

#include "Button.h"
#include "ControlInterfaces.h"
#include "DragCards.h"
#include "EntryTemplate.h"

#include "StyleCtrl.h"

// Strips of cards below each other on a skin, each with a name. A touch on one closes the list and
// sends GCMD_CARDS_CHOSEN. The close button only closes it.
class uiCardsList : public uiStyleCtrl, public ICardsList
{
    GUI_CLASS(uiCardsList, uiStyleCtrl)
public:
    void ClearItems() override;
    BOOL AppendOneItem(const std::vector<BYTE>& cards, const std::string& name, LONG id) override;

    // For the entries that are added from now on.
    void SetColsSpacing(LONG spacing) { m_spacing = spacing; }
    void SetDefGroupID(BYTE group) { m_group = group; }
    // The distance from an entry to the next, and to the edges. They count from the next
    // arrangement on, as with each new entry.
    void SetDistanceY(LONG y) { m_distance = y; }
    void SetStartXHor(LONG x) { m_start.x = x; }
    void SetStartYVer(LONG y) { m_start.y = y; }

    void ArrangePossition();

    void SetLPClose(uiButton* button) { m_close = button; }
    void SetLPNameText(uiBMText* text) { m_nameText = text; }

    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    // The list has another size now.
    virtual void OnArrange() {}

private:
    struct PlayCardsItem
    {
        uiDragCards* cards; // a child
        uiBMText* name;     // on the cards; null without a template
        LONG id;
    };
    PlayCardsItem takeItem();

    std::vector<PlayCardsItem> m_items;
    std::vector<PlayCardsItem> m_recycled;
    Part<uiButton> m_close;
    EntryTemplate m_nameText;
    LONG m_spacing = 20;
    BYTE m_group = 0;
    LONG m_distance = 150;
    tagPOINT m_start{10, 10};
};
