// What the player's finger does with the cards of a row.

#include "PlayCards.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace {

// Whether the node will get the end of the touch.
bool hearsFinger(const GUI* node)
{
    for (; node; node = node->GetParent())
        if (!node->IsRender() || !node->IsCapture())
            return false;
    return true;
}

} // namespace

BOOL uiPlayCards::OnUpdate(FLOAT dt)
{
    const GuiLink self(this);
    if (m_nextTurn.IsTimeUp()) {
        showNextCard();
        if (self)
            endFlight();
    }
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
    if (id == GCMD_CARD_MOVED)
        endFlight();
    else if (id == GCMD_CARD_ENTER)
        widenAround(*card);
    else if (id == GCMD_CARD_CLICK)
        ClickCard(*card);
    return 0;
}

// ---- Taps

void uiPlayCards::ClickCard(uiCard& card)
{
    const GuiLink self(this);
    const BYTE code = card.GetCard();
    const std::vector<uiCard*> cards = GetCardPtrs();
    const auto index = static_cast<WPARAM>(std::ranges::find(cards, &card) - cards.begin());
    const bool check = !card.IsCheckedCard();
    SwitchCheckedCard(card, check, FALSE);
    SendChildCommand(GCMD_CARD_CLICK, index, check);
    if (self)
        SendChildCommand(GCMD_MOUSE_LBUTTON, MOUSE_CLICK, code);
}

void uiPlayCards::widenAround(const uiCard& card)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const CardLines lines = linesOf(cards);
    if (m_sliding || m_spacing.maxColumn == 0 || m_widened == 0 || cards.size() <= m_widened ||
        !lines.IsOneLine() || lines.GetColumn() > m_canColumn)
        return;
    if (m_columns.empty())
        m_columns.assign(cards.size() - 1, lines.GetColumn());
    const auto index = static_cast<size_t>(std::ranges::find(cards, &card) - cards.begin());
    m_columns = WidenColumns(m_columns, index, m_widened, m_minColumn, m_spacing.maxColumn);
    for (uiCard* moved : cards)
        moved->SetSlowRates(m_frames);
    placeAllCards(m_slowStyle != SLOW_NONE, TRUE);
}

// ---- Sweeps

tagPOINT uiPlayCards::toRow(const tagPOINT& window) const
{
    tagRECT seen;
    GetWorldRectInScale(seen);
    return {(window.x - seen.left) * GetGuiW() / std::max(seen.right - seen.left, 1),
            (window.y - seen.top) * GetGuiH() / std::max(seen.bottom - seen.top, 1)};
}

// The one on top. Null for none.
uiCard* uiPlayCards::cardAt(LONG x, LONG y) const
{
    const std::vector<uiCard*> cards = findCards();
    const auto card = std::find_if(cards.rbegin(), cards.rend(), [=](const uiCard* candidate) {
        return candidate->TestPointIn(x, y);
    });
    return card == cards.rend() ? nullptr : *card;
}

void uiPlayCards::OnCursorDown(UINT /*button*/, LONG x, LONG y)
{
    m_pressed = m_sweeps ? cardAt(x, y) : nullptr;
    m_pressedAt = toRow({x, y});
    m_mayDrag = m_pressed && m_pressed->IsCheckedCard();
    m_sweep.reset();
}

void uiPlayCards::loseFinger()
{
    m_pressed = nullptr;
    cancelDrag();
    endSweep();
}

void uiPlayCards::followFinger()
{
    const tagPOINT finger = GetCursorPos();
    if (m_mayDrag && !cardAt(finger.x, finger.y))
        return dragChecked();
    const tagPOINT at = toRow(finger);
    const bool stillHere = m_pressed->GetParent() == this;
    if (!stillHere || (m_bundle && m_bundle->IsDragging()) ||
        std::abs(at.x - m_pressedAt.x) < m_minColumn)
        return;
    // The card where it began belongs to it, and not the one before.
    VFX::RectangleByLineSegment(m_sweep.emplace(), at.x, at.y, m_pressed->GetTarget().x + 1,
                                m_pressedAt.y);
    const std::vector<uiCard*> swept = sweptCards();
    for (uiCard* card : findCards())
        if (!card->IsCheckedCard())
            card->SetCheckedMark(std::ranges::find(swept, card) != swept.end());
}

std::vector<uiCard*> uiPlayCards::sweptCards() const
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const CardLines lines = linesOf(cards);
    std::vector<tagPOINT> places;
    for (const uiCard* card : cards)
        places.push_back(card->GetTarget());
    std::vector<uiCard*> swept;
    for (size_t i = 0; i < cards.size(); ++i) {
        const tagRECT seen = lines.GetSeenPart(places, i);
        if (seen.left <= m_sweep->right && m_sweep->left < seen.right &&
            seen.top <= m_sweep->bottom && m_sweep->top < seen.bottom)
            swept.push_back(cards[i]);
    }
    return swept;
}

void uiPlayCards::OnCursorUp(UINT /*button*/, LONG /*x*/, LONG /*y*/)
{
    m_pressed = nullptr;
    m_mayDrag = false;
    if (endSweep())
        SendChildCommand(GCMD_CARDS_BANDED, 0, 0);
}

// Checks all cards that it met, or unchecks them when they all were. A single card is left to the
// tap.
bool uiPlayCards::endSweep()
{
    for (uiCard* card : findCards())
        card->SetCheckedMark(FALSE);
    if (!m_sweep)
        return false;
    const std::vector<uiCard*> swept = sweptCards();
    m_sweep.reset();
    if (swept.size() < 2)
        return false;
    const BOOL check = !std::ranges::all_of(swept, &uiCard::IsCheckedCard);
    for (uiCard* card : swept)
        SwitchCheckedCard(*card, check, FALSE);
    return true;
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
    m_mayDrag = false;
    m_sweep.reset();
    for (uiCard* card : findCards())
        card->SetCheckedMark(FALSE);
    OnWillDrag();
    std::vector<BYTE> codes;
    GetCheckedCards(codes);
    if (m_bundle)
        m_bundle->PickUp(codes);
}

// Hidden first, so that it does not count as dropped.
void uiPlayCards::cancelDrag()
{
    m_mayDrag = false;
    m_sweep.reset();
    if (!m_bundle || !m_bundle->IsDragging())
        return;
    m_bundle->SetRender(FALSE, FALSE, FALSE);
    m_bundle->CancelDragging();
}

BOOL uiPlayCards::FlyDragCards(BYTE action)
{
    constexpr UINT kFrames = 10;
    if (!m_bundle)
        return FALSE;
    if (action == 0)
        m_bundle->FlyCards(kFrames);
    else if (action == 1)
        m_bundle->SetRender(FALSE, FALSE, FALSE);
    return TRUE;
}
