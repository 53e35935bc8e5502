/*
 * A strip that shows codes as overlapping cards and can be dragged. PickUp fills it, lifts it
 * above the finger and notes its home; OnDragDrop then either reports the drop through the row or
 * calls FlyCards to go back there. Card objects are reused: surplus ones are hidden, and arranging
 * and hit tests skip them.
 */
#include "DragCards.h"

#include "PlayCards.h"

#include <algorithm>

// The cards stay for later codes.
UINT uiDragCards::SetCards(const std::vector<BYTE>& codes)
{
    std::vector<uiCard*> cards = uiCard::FindCards(*this);
    while (cards.size() < codes.size()) {
        uiCard* card = uiCard::GetOneCard();
        card->SetGroupID(m_group, FALSE);
        AppendChild(card, 0, 0);
        card->SetCapture(FALSE);
        cards.push_back(card);
    }
    // With five cards and three codes, cards 0 to 2 get codes and 3 and 4 are hidden.
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->SetRender(i < codes.size());
        if (i >= codes.size())
            continue;
        cards[i]->ShowFace(TRUE);
        cards[i]->SetCard(codes[i]);
    }
    ArrangePositionByCards();
    return static_cast<UINT>(codes.size());
}

UINT uiDragCards::GetCards(std::vector<BYTE>& codes) const
{
    const std::vector<uiCard*> cards = uiCard::FindCards(*this);
    std::ranges::transform(cards, std::back_inserter(codes), &uiCard::GetCard);
    return static_cast<UINT>(cards.size());
}

void uiDragCards::SetGroupID(BYTE group, BOOL redraw)
{
    m_group = group;
    for (uiCard* card : uiCard::FindCards(*this))
        card->SetGroupID(group, redraw);
}

void uiDragCards::ArrangePositionByCards()
{
    const tagSIZE size = CardConfig::GetCardSize(m_group);
    if (size.cx == 0)
        return;
    LONG shown = 0;
    // Only shown cards take a place. With a spacing of 20, three of them stand at 0, 20 and 40,
    // and the strip is 40 plus one card wide.
    for (uiCard* card : uiCard::FindCards(*this))
        if (card->IsRender())
            card->SetStartPos(m_spacing * shown++, 0);
    if (shown > 0)
        SetSize(m_spacing * (shown - 1) + size.cx, size.cy);
}

BOOL uiDragCards::HintTestCards(LONG x, LONG y) const
{
    return std::ranges::any_of(uiCard::FindCards(*this), [=](const uiCard* card) {
        return card->IsRender() && card->TestPointIn(x, y);
    });
}

void uiDragCards::AutoFaceIn(UINT frames, UINT delay)
{
    for (uiCard* card : uiCard::FindCards(*this))
        card->AutoFaceIn(frames, delay);
    // Four arguments choose the GUI version, which fades the strip itself.
    AutoFaceIn(frames, delay, FALSE, TRUE);
}

void uiDragCards::AutoFaceOut(UINT frames, UINT delay)
{
    for (uiCard* card : uiCard::FindCards(*this))
        card->AutoFaceOut(frames, delay);
    AutoFaceOut(frames, delay, FALSE, TRUE);
}

void uiDragCards::SetPlayCards(uiPlayCards* row)
{
    m_row = row;
}

uiPlayCards* uiDragCards::GetPlayCards() const
{
    // The cast holds because only SetPlayCards sets the link, and it takes nothing but a
    // uiPlayCards.
    return static_cast<uiPlayCards*>(static_cast<GUI*>(m_row));
}

void uiDragCards::PickUp(const std::vector<BYTE>& codes)
{
    // A flight still under way would go on moving the strip against the finger.
    StopAction(m_flight);
    SetRender(TRUE);
    // Comes before measuring, since the number of cards sets the size.
    SetCards(codes);
    tagRECT seen;
    GetWorldRectInScale(seen);
    const tagPOINT finger = GetCursorPos();
    // Centred on the finger sideways and lifted above it. At 100 high and seen as 100, the top
    // goes 100 above the finger; seen as 50, it goes 75 above.
    SetWorldPos(finger.x - GetGuiW() / 2, finger.y - (GetGuiH() + seen.bottom - seen.top) / 2);
    // Read after the move, so home is where the strip was picked up, in its parent's coordinates.
    m_home = GetStartPos();
    SetDragging();
}

BOOL uiDragCards::FlyCards(UINT frames)
{
    if (!GetParent() || IsAutoMoving())
        return FALSE;
    AutoFaceOut(frames, 0);
    m_flight = AutoMoveTo(m_home.x, m_home.y, frames, 0);
    return TRUE;
}

// When the strip is hidden, the drag was cancelled and nothing is dropped.
void uiDragCards::OnDragDrop()
{
    constexpr UINT kFrames = 10;
    if (!m_row || !IsRender())
        return;
    tagRECT row;
    m_row->GetWorldRectInScale(row);
    if (GetCursorPosY() < row.top)
        m_row->SendChildCommand(GCMD_CARDS_DROPPED, 0, 0);
    else
        FlyCards(kFrames);
}
