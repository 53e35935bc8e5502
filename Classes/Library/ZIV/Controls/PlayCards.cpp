/*
 * Checks cards of a row and works out where its cards stand. The geometry comes from linesOf,
 * which combines the spacing, the card size and the suits; cornerOf then aligns the whole block
 * within the row. ArrangePositionByCards sets the row's size first and then sends the cards to
 * their places, while SwitchCheckedCard only shifts a single card up or down.
 */
#include "PlayCards.h"

#include <algorithm>
#include <utility>

// While cards are shown one by one, their order is that of their turns, and equal turns keep the
// order of the row. Layout and checking use this order too.
std::vector<uiCard*> uiPlayCards::GetCardPtrs() const
{
    std::vector<uiCard*> cards = uiCardRow::GetCardPtrs();
    if (showsOneByOne())
        std::ranges::stable_sort(cards, {},
                                 [](const uiCard* card) { return card->GetTurn().place; });
    return cards;
}

// ---- Checked cards

UINT uiPlayCards::SetCheckedCards(const std::vector<BYTE>& codes)
{
    ClearCheckedCards();
    const std::vector<uiCard*> cards = GetCardPtrs();
    UINT checked = 0;
    for (const BYTE code : codes) {
        // Skipping checked cards lets a repeated code check a further card: 5, 5 checks two cards
        // of code 5. If there is only one, the second 5 is ignored and not counted.
        const auto card = std::ranges::find_if(cards, [code](const uiCard* candidate) {
            return !candidate->IsCheckedCard() && candidate->GetCard() == code;
        });
        if (card == cards.end())
            continue;
        SwitchCheckedCard(**card, TRUE, FALSE);
        ++checked;
    }
    return checked;
}

UINT uiPlayCards::SetCheckedCards(const BYTE* codes, UINT count)
{
    return SetCheckedCards(std::vector<BYTE>(codes, codes + count));
}

UINT uiPlayCards::ClearCheckedCards()
{
    UINT checked = 0;
    // SwitchCheckedCard gives TRUE just for cards that were checked, so the sum is their number.
    for (uiCard* card : GetCardPtrs())
        checked += SwitchCheckedCard(*card, FALSE, FALSE);
    return checked;
}

// It rises or sinks from where it is on its way to.
BOOL uiPlayCards::SwitchCheckedCard(uiCard& card, BOOL check, BOOL now)
{
    if (card.IsCheckedCard() == (check != 0))
        return card.IsCheckedCard();
    tagPOINT place = card.GetTarget();
    place.y += check ? -m_spacing.popup : m_spacing.popup;
    card.SetCheckedCard(check, now);
    if (now || m_slowStyle == SLOW_NONE)
        card.PutTo(place);
    else
        card.SmartMoveTo(place, std::max(m_frames, 1u), FALSE);
    return !check;
}

// ---- Layout

LONG uiPlayCards::SetMaxColsSpacing(LONG spacing)
{
    m_spacing.maxColumn = spacing < m_spacing.column ? 0 : spacing;
    // This replaces the value of SetWidenColsSpacing, which therefore has to be called after this
    // method to have an effect.
    m_wideColumn = m_spacing.maxColumn;
    return m_spacing.maxColumn;
}

LONG uiPlayCards::GetColsSpacing() const
{
    return linesOf(GetCardPtrs()).GetColumn();
}

std::optional<LONG> uiPlayCards::CalMaxCols(LONG width) const
{
    const tagSIZE card = CardConfig::GetCardSize(GetGroupID());
    if (card.cx == 0 || m_spacing.lineLimit < 2)
        return std::nullopt;
    // A line of 11 cards has 10 gaps: a width of 500 with cards 100 wide gives 400 / 10 = 40. The
    // limit of at least 2 keeps the divisor above 0, and a width below one card gives 0.
    return std::max((width - card.cx) / (m_spacing.lineLimit - 1), 0);
}

// more: further cards, of no suit.
CardLines uiPlayCards::linesOf(const std::vector<uiCard*>& cards, size_t more) const
{
    std::vector<BYTE> suits;
    for (const uiCard* card : cards)
        suits.push_back(card->GetSuitID());
    suits.resize(suits.size() + more);
    return {m_spacing, CardConfig::GetCardSize(GetGroupID()), std::move(suits)};
}

// Of cards that take so much room.
tagPOINT uiPlayCards::cornerOf(const tagSIZE& size) const
{
    // In a row 300 wide, cards that take 200 start at 50 when centred and at 100 at the far end.
    // If they take more than the row has, the room is negative and centred cards stick out on both
    // sides.
    const auto align = [](LONG layout, LONG room) {
        return layout == TEXT_CENTER ? room / 2 : layout == TEXT_FAR ? room : 0;
    };
    if (CardConfig::GetCardSize(GetGroupID()).cx == 0)
        return {};
    return {align(m_horAlign, GetGuiW() - size.cx), align(m_verAlign, GetGuiH() - size.cy)};
}

tagPOINT uiPlayCards::GetCardPos() const
{
    const tagPOINT corner = cornerOf(linesOf(GetCardPtrs()).GetSize());
    return {GetStartPosX() + corner.x, GetStartPosY() + corner.y};
}

// Where the first card of a single line is going to stand.
tagPOINT uiPlayCards::GetAddCardPos(UINT cards) const
{
    const CardLines lines = linesOf(GetCardPtrs(), cards);
    return lines.IsOneLine() ? cornerOf(lines.GetSize()) : tagPOINT{};
}

void uiPlayCards::ArrangePositionByCards(BOOL now, BOOL restart)
{
    // SetSize can lead to OnSize, whose command may make its receiver delete this row. The link
    // tells whether the row still exists before its members are used again.
    const GuiLink self(this);
    CancelDragCards();
    m_columns.clear();
    // Marks are saved before SetSize and OnArrange can change anything; a card that already has
    // one keeps it.
    for (uiCard* card : GetCardPtrs())
        if (!card->HavePositionMark())
            card->SavePositionMark();
    if (CardConfig::GetCardSize(GetGroupID()).cx > 0) {
        const tagSIZE size = linesOf(GetCardPtrs()).GetRowSize();
        SetSize(size.cx, size.cy);
    }
    if (!self)
        return;
    OnArrange();
    // The cards are fetched again, because the size command or OnArrange may have changed them.
    for (uiCard* card : GetCardPtrs())
        card->ResetPositionMark();
    m_sliding = true;
    if (showsOneByOne())
        showNextCard();
    else
        placeAllCards(!now && m_slowStyle != SLOW_NONE, restart);
    if (self)
        endFlight();
}

void uiPlayCards::placeAllCards(BOOL slide, BOOL restart)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    placeCards(cards, cornerOf(linesOf(cards).GetSize()), slide, restart);
}

// Each card takes the time for it that it was given.
void uiPlayCards::placeCards(const std::vector<uiCard*>& cards, const tagPOINT& corner, BOOL slide,
                             BOOL restart)
{
    const std::vector<tagPOINT> places = linesOf(cards).GetPlaces(m_columns);
    // Unchecked cards stand lower by the popup spacing, so that checked ones rise just to the
    // corner: with a corner at 0 and a popup of 20 they stand at 20 and 0. Cards shown one by one
    // get no such offset.
    const LONG low = corner.y + (showsOneByOne() ? 0 : m_spacing.popup);
    for (size_t i = 0; i < cards.size(); ++i) {
        const LONG rise = cards[i]->IsCheckedCard() ? m_spacing.popup : 0;
        const tagPOINT place{corner.x + places[i].x, low + places[i].y - rise};
        // A slide takes at least one frame, even for a card whose own time is 0.
        if (slide)
            cards[i]->SmartMoveTo(place, std::max(cards[i]->GetSlowRates(), 1u), !restart);
        else
            cards[i]->PutTo(place);
    }
}

void uiPlayCards::OnSize(LONG /*w*/, LONG /*h*/)
{
    SendChildCommand(GCMD_CARDS_SIZE, 0, 0);
}
