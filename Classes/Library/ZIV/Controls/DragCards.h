#pragma once

#include "Card.h"

// A strip of cards: those that the player drags out of a row, or one entry of a list.
class uiDragCards : public GUI
{
    GUI_CLASS(uiDragCards, GUI)
public:
    UINT SetCards(const std::vector<BYTE>& codes);
    // Appends the codes of all its cards, also of those that wait hidden for more codes.
    UINT GetCards(std::vector<BYTE>& codes) const;
    void SetGroupID(BYTE group, BOOL redraw); // of the appearance
    // Counts from the next arrangement on. Gives the one before.
    LONG SetColsSpacing(LONG spacing) { return std::exchange(m_spacing, spacing); }
    LONG GetColsSpacing() const { return m_spacing; }
    void ArrangePositionByCards();
    // Whether this point of the window lies on a card.
    BOOL HintTestCards(LONG x, LONG y) const;
    // The strip with its cards.
    using GUI::AutoFaceIn;
    using GUI::AutoFaceOut;
    void AutoFaceIn(UINT frames, UINT delay);
    void AutoFaceOut(UINT frames, UINT delay);

    // ---- Dragging. Let go above its row, GCMD_CARDS_DROPPED comes from that; elsewhere it flies
    // back.

    void SetPlayCards(uiPlayCards* row);
    uiPlayCards* GetPlayCards() const;
    // Shows these cards above the finger, which they follow from now on.
    void PickUp(const std::vector<BYTE>& codes);
    // Where it flies back to, a place in its parent: where it was picked up, unless set since.
    void SetPosWillFly(const tagPOINT& place) { m_home = place; }
    const tagPOINT& GetPosWillFly() const { return m_home; }
    // The strip flies back and fades away. FALSE while it already does.
    BOOL FlyCards(UINT frames);

    void OnDragDrop() override;

private:
    BYTE m_group = 0;
    LONG m_spacing = 20;
    GuiLink m_row;
    tagPOINT m_home;
    UINT m_flight = 0;
};
