#pragma once

#include "Card.h"

#include <vector>

// A strip of cards: those that the player drags out of a row, or one entry of a list.
class uiDragCards : public GUI
{
    GUI_CLASS(uiDragCards, GUI)
public:
    void SetCards(const std::vector<BYTE>& codes);
    void SetGroupID(BYTE group); // of the appearance
    void SetColsSpacing(LONG spacing) { m_spacing = spacing; }
    // Whether this point of the window lies on a card.
    BOOL HintTestCards(LONG x, LONG y) const;

    // ---- Dragging. Let go above its row, GCMD_CARDS_DROPPED comes from that; elsewhere it flies
    // back.

    void SetPlayCards(GUI* row) { m_row = row; }
    // Shows these cards above the finger, which they follow from now on.
    void PickUp(const std::vector<BYTE>& codes);
    // The strip flies back to where it was picked up and fades away. FALSE while it already does.
    BOOL FlyCards(UINT frames);

    void OnDragDrop() override;

private:
    void arrange();

    std::vector<uiCard*> m_cards; // children
    size_t m_shown = 0;           // the others wait for more codes
    BYTE m_group = 0;
    LONG m_spacing = 20;
    GuiLink m_row;
    tagPOINT m_home;
    UINT m_flight = 0;
};
