#include "DragCards.h"

#include <algorithm>

void uiDragCards::SetCards(const std::vector<BYTE>& codes)
{
    while (m_cards.size() < codes.size()) {
        uiCard* card = uiCard::GetOneCard();
        card->SetGroupID(m_group);
        AppendChild(card, 0, 0);
        card->SetCapture(FALSE);
        m_cards.push_back(card);
    }
    m_shown = codes.size();
    for (size_t i = 0; i < m_cards.size(); ++i) {
        m_cards[i]->SetRender(i < m_shown, FALSE, FALSE);
        if (i >= m_shown)
            continue;
        m_cards[i]->ShowFace(TRUE);
        m_cards[i]->SetCard(codes[i]);
    }
    arrange();
}

void uiDragCards::SetGroupID(BYTE group)
{
    m_group = group;
    for (uiCard* card : m_cards)
        card->SetGroupID(group);
}

void uiDragCards::arrange()
{
    const tagSIZE card = CardConfig::GetCardSize(m_group);
    if (card.cx == 0 || m_shown == 0)
        return;
    SetSize(static_cast<LONG>(m_shown - 1) * m_spacing + card.cx, card.cy);
    for (size_t i = 0; i < m_shown; ++i)
        m_cards[i]->SetStartPos(static_cast<LONG>(i) * m_spacing, 0);
}

BOOL uiDragCards::HintTestCards(LONG x, LONG y) const
{
    return std::any_of(m_cards.begin(), m_cards.begin() + static_cast<std::ptrdiff_t>(m_shown),
                       [=](const uiCard* card) { return card->TestPointIn(x, y); });
}

void uiDragCards::PickUp(const std::vector<BYTE>& codes)
{
    StopAction(m_flight);
    SetRender(TRUE, FALSE, FALSE);
    SetCards(codes);
    tagRECT seen;
    GetWorldRectInScale(seen);
    const tagPOINT finger = GetCursorPos();
    SetWorldPos(finger.x - GetGuiW() / 2, finger.y - (GetGuiH() + seen.bottom - seen.top) / 2);
    m_home = GetStartPos();
    SetDragging();
}

BOOL uiDragCards::FlyCards(UINT frames)
{
    if (!GetParent() || IsAutoMoving())
        return FALSE;
    for (size_t i = 0; i < m_shown; ++i)
        m_cards[i]->AutoFaceOut(frames, 0);
    AutoFaceOut(frames, 0, FALSE, TRUE);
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
