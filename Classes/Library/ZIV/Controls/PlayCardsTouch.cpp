// What the player's finger does with the cards of a row.

#include "PlayCards.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Whether the node will get the end of the touch.
bool hearsFinger(const GUI* node)
{
    // One hidden or non-capturing parent is enough to lose the touch, so the whole chain is
    // walked.
    for (; node; node = node->GetParent())
        if (!node->IsRender() || !node->IsCapture())
            return false;
    return true;
}

} // namespace

BOOL uiPlayCards::OnUpdate(FLOAT dt)
{
    const GuiLink self(this);
    // The steps below test self again, since showing a card or ending a flight tells the host,
    // which may delete this row.
    if (m_nextTurn.IsTimeUp())
        showNextCard();
    // The last card may also have left the row in the middle of its flight.
    if (self && m_sliding)
        endFlight();
    // The finger is asked for its place at each update, and only while a card is pressed.
    if (self && m_pressed) {
        if (hearsFinger(this))
            followFinger();
        else
            loseFinger();
    }
    return self && GUI::OnUpdate(dt);
}

LRESULT uiPlayCards::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM /*lparam*/)
{
    auto* card = dynamic_cast<uiCard*>(sender);
    if (!card)
        return 0;
    // Each card that lands asks; endFlight itself finds out whether it was the last.
    if (id == GCMD_CARD_MOVED)
        endFlight();
    else if (id == GCMD_CARD_ENTER)
        ArrangeWidenPosition(*card);
    else if (id == GCMD_CARD_CLICK)
        ClickCard(*card);
    return 0;
}

// ---- Taps

void uiPlayCards::ClickCard(uiCard& card)
{
    const GuiLink self(this);
    // Code, index and new state are read before anything is switched or sent, as the card may be
    // gone afterwards.
    const BYTE code = card.GetCard();
    const std::optional<size_t> index = GetCardPtrIndex(&card);
    const BOOL check = !card.IsCheckedCard();
    SwitchCheckedCard(card, check, FALSE);
    if (index)
        SendChildCommand(GCMD_CARD_CLICK, *index, check);
    if (self)
        SendChildCommand(GCMD_MOUSE_LBUTTON, MOUSE_CLICK, code);
}

void uiPlayCards::ArrangeWidenPosition(const uiCard& card)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const std::optional<size_t> index = GetCardPtrIndex(&card);
    const CardLines lines = linesOf(cards);
    // Widening needs a resting row on one line, with more cards than are to be widened and columns
    // no wider than m_canColumn.
    if (m_sliding || !index || m_wideColumn == 0 || m_widened == 0 || cards.size() <= m_widened ||
        !lines.IsOneLine() || lines.GetColumn() > m_canColumn)
        return;
    // There is one column fewer than cards, as each is the step from a card to the next: 10 cards
    // have 9.
    if (m_columns.size() != cards.size() - 1) // also when others have come since
        m_columns.assign(cards.size() - 1, lines.GetColumn());
    // Starts from the widths of the last widening, not from even ones.
    m_columns = WidenColumns(m_columns, *index, m_widened, m_minColumn, m_wideColumn);
    for (uiCard* moved : cards)
        moved->SetSlowRates(m_frames);
    placeAllCards(m_slowStyle != SLOW_NONE, TRUE);
}

// ---- Sweeps

// A part of the row, as it is seen.
tagRECT uiPlayCards::toWindow(const tagRECT& part) const
{
    tagRECT row;
    GetWorldRectInScale(row);
    // At least 1, as both sizes are divisors below.
    const LONG w = std::max(GetGuiW(), 1);
    const LONG h = std::max(GetGuiH(), 1);
    // Multiplied before dividing, to lose no fraction early. In a row 400 wide that is drawn 200
    // wide, 100 becomes 50 from its left edge.
    return {row.left + part.left * (row.right - row.left) / w,
            row.top + part.top * (row.bottom - row.top) / h,
            row.left + part.right * (row.right - row.left) / w,
            row.top + part.bottom * (row.bottom - row.top) / h};
}

// The one on top. Null for none.
uiCard* uiPlayCards::cardAt(LONG x, LONG y) const
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    // Searched from the back, because later cards cover earlier ones.
    const auto card = std::find_if(cards.rbegin(), cards.rend(), [=](const uiCard* candidate) {
        return candidate->TestPointIn(x, y);
    });
    return card == cards.rend() ? nullptr : *card;
}

void uiPlayCards::OnCursorDown(UINT /*button*/, LONG x, LONG y)
{
    // Without m_sweeps no card counts as pressed, so OnUpdate follows no finger.
    m_pressed = m_sweeps ? cardAt(x, y) : nullptr;
    m_pressedAt = {x, y};
    // Only a press on a checked card can become a drag.
    m_mayDrag = m_pressed && m_pressed->IsCheckedCard();
    // Without an old sweep, a plain tap makes SetCheckedRect return FALSE in OnCursorUp, and no
    // band is reported.
    m_sweep.reset();
}

void uiPlayCards::loseFinger()
{
    m_pressed = nullptr;
    CancelDragCards();
}

void uiPlayCards::followFinger()
{
    const tagPOINT finger = GetCursorPos();
    // A drag begins when the finger leaves the cards; as long as it is over one, it sweeps.
    if (m_mayDrag && !cardAt(finger.x, finger.y))
        return dragChecked();
    const std::optional<size_t> first = GetCardPtrIndex(m_pressed);
    // The narrowest column as it is drawn, which is how far the finger must move sideways before a
    // tap becomes a sweep.
    const tagRECT least = toWindow({0, 0, m_minColumn, 0});
    if (!first || (m_bundle && m_bundle->IsDragging()) ||
        std::abs(finger.x - m_pressedAt.x) < least.right - least.left)
        return;
    // The card where it began belongs to it, and not the one before.
    tagRECT sweep;
    VFX::RectangleByLineSegment(sweep, finger.x, finger.y, GetCardRect(*first).left + 1,
                                m_pressedAt.y);
    SetCheckedRect(&sweep, FALSE);
}

std::vector<tagRECT> uiPlayCards::cardRects() const
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const CardLines lines = linesOf(cards);
    std::vector<tagPOINT> places;
    // Where the card is going, not where it is in its slide, so a sweep over a moving row picks by
    // the final places.
    for (const uiCard* card : cards)
        places.push_back(card->GetTarget());
    std::vector<tagRECT> rects;
    for (size_t i = 0; i < cards.size(); ++i)
        rects.push_back(toWindow(lines.GetSeenPart(places, i)));
    return rects;
}

tagRECT uiPlayCards::GetCardRect(size_t index) const
{
    const std::vector<tagRECT> rects = cardRects();
    // An empty rectangle for an index past the end.
    return index < rects.size() ? rects[index] : tagRECT{};
}

std::vector<uiCard*> uiPlayCards::sweptCards() const
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const std::vector<tagRECT> rects = cardRects();
    std::vector<uiCard*> swept;
    // The rectangles come in the order of the cards, so one index serves both. The far edges of
    // the sweep count as inside, which lets one without width hit: from 10 to 10 it meets a card
    // from 10 to 30, but not one from 0 to 10.
    for (size_t i = 0; i < cards.size(); ++i)
        if (rects[i].left <= m_sweep->right && m_sweep->left < rects[i].right &&
            rects[i].top <= m_sweep->bottom && m_sweep->top < rects[i].bottom)
            swept.push_back(cards[i]);
    return swept;
}

// A rectangle marks the cards under it for now. Null ends the sweep: with finish the swept cards
// are switched, without it only the marks go. When finishing, TRUE means that cards were switched.
BOOL uiPlayCards::SetCheckedRect(const tagRECT* sweep, BOOL finish)
{
    if (sweep)
        m_sweep = *sweep;
    if (!m_sweep)
        return !finish;
    const std::vector<uiCard*> swept = sweptCards();
    // Every card is visited, so those the sweep has left lose their mark. Cards already checked
    // get none.
    for (uiCard* card : GetCardPtrs())
        card->SetCheckedMark(sweep && !card->IsCheckedCard() &&
                             std::ranges::find(swept, card) != swept.end());
    if (sweep)
        return TRUE;
    m_sweep.reset();
    if (!finish)
        return TRUE;
    // A sweep over a single card, or none, switches nothing.
    if (swept.size() < 2)
        return FALSE;
    // Checks all unless all are checked already. With two of three checked, the first sweep checks
    // the third and a second one clears all three.
    const BOOL check = !std::ranges::all_of(swept, &uiCard::IsCheckedCard);
    for (uiCard* card : swept)
        SwitchCheckedCard(*card, check, FALSE);
    return TRUE;
}

void uiPlayCards::OnCursorUp(UINT /*button*/, LONG /*x*/, LONG /*y*/)
{
    m_pressed = nullptr;
    m_mayDrag = false;
    if (SetCheckedRect(nullptr, TRUE))
        SendChildCommand(GCMD_CARDS_BANDED, 0, 0);
}

// ---- Drags

void uiPlayCards::SetDragCards(uiDragCards* bundle)
{
    m_bundle = bundle;
    if (!bundle)
        return;
    bundle->BringToTop();
    bundle->SetPlayCards(this);
}

void uiPlayCards::dragChecked()
{
    // followFinger runs again at the next update and must not start the drag twice.
    m_mayDrag = false;
    SetCheckedRect(nullptr, FALSE);
    // Called before the checked cards are read, so what it changes in them is still picked up.
    OnWillDrag();
    std::vector<BYTE> codes;
    GetCheckedCards(codes);
    if (m_bundle)
        m_bundle->PickUp(codes);
}

// Hidden first, so that it does not count as dropped.
void uiPlayCards::CancelDragCards()
{
    m_mayDrag = false;
    SetCheckedRect(nullptr, FALSE);
    if (!m_bundle || !m_bundle->IsDragging())
        return;
    m_bundle->SetRender(FALSE);
    m_bundle->CancelDragging();
}

// Action 0 flies the bundle, 1 hides it, and others do nothing. FALSE means only that there is no
// bundle.
BOOL uiPlayCards::FlyDragCards(BYTE action)
{
    constexpr UINT kFrames = 10;
    if (!m_bundle)
        return FALSE;
    if (action == 0)
        m_bundle->FlyCards(kFrames);
    else if (action == 1)
        m_bundle->SetRender(FALSE);
    return TRUE;
}
