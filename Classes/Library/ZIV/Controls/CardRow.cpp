/*
 * Changes and reads the cards of a row without a list of its own: the children of the node are the
 * row, and their drawing order is its order. New cards come through addCards and existing ones
 * through AddCardPtr, while all deletions end in deleteCards. Each of these can finish with
 * ArrangePositionByCards, where the derived class places what is there by then. Callers that take
 * several steps pass FALSE until the last one.
 */
#include "CardRow.h"

#include <algorithm>
#include <iterator>

namespace {

UINT addCodes(const std::vector<uiCard*>& cards, std::vector<BYTE>& codes)
{
    // Appends, so what the list holds already stays in front. Callers that are to replace it clear
    // it first.
    std::ranges::transform(cards, std::back_inserter(codes), &uiCard::GetCard);
    return static_cast<UINT>(cards.size());
}

} // namespace

// ---- Which they are

std::vector<uiCard*> uiCardRow::GetCardPtrs() const
{
    std::vector<uiCard*> cards = uiCard::FindCards(*this);
    // Only the copied list gets shorter; hidden cards remain children of the row.
    std::erase_if(cards, [](const uiCard* card) { return !card->IsRender(); });
    return cards;
}

std::optional<size_t> uiCardRow::GetCardPtrIndex(const GUI* card) const
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const auto found = std::ranges::find(cards, card);
    if (found == cards.end())
        return std::nullopt;
    return static_cast<size_t>(found - cards.begin());
}

uiCard* uiCardRow::GetNextCard(uiCard* card) const
{
    return findCard(card, &GUI::GetNextChild);
}

uiCard* uiCardRow::GetPrevCard(uiCard* card) const
{
    return findCard(card, &GUI::GetPrevChild);
}

// The row may have other children, too.
uiCard* uiCardRow::findCard(GUI* child, GUI* (GUI::*step)(GUI*) const) const
{
    // At least one step is taken, so the given card is never its own neighbour. Hidden cards are
    // not skipped here, unlike in GetCardPtrs.
    do
        child = (this->*step)(child);
    while (child && !dynamic_cast<uiCard*>(child));
    return static_cast<uiCard*>(child);
}

UINT uiCardRow::GetCards(std::vector<BYTE>& codes)
{
    // Hidden cards are among these, so the number can be higher than that of CountCards.
    return addCodes(uiCard::FindCards(*this), codes);
}

// ---- New ones

UINT uiCardRow::SetCards(const std::vector<BYTE>& codes, BOOL arrange)
{
    // Neither step arranges, so the cards are placed once, when the row is complete.
    DeleteAllCards(FALSE);
    AddFrontCards(codes, FALSE);
    if (arrange)
        ArrangePositionByCards(TRUE, TRUE);
    return static_cast<UINT>(codes.size());
}

UINT uiCardRow::SetCards(const BYTE* codes, UINT count, BOOL arrange)
{
    return SetCards(std::vector<BYTE>(codes, codes + count), arrange);
}

UINT uiCardRow::AddFrontCards(const std::vector<BYTE>& codes, BOOL arrange)
{
    return addCards(codes, nullptr, arrange);
}

UINT uiCardRow::AddBackCards(const std::vector<BYTE>& codes, BOOL arrange)
{
    // The lowest child may be something other than a card; the new ones go below that too. In a
    // row without children it is null, and on top is then the same as at the bottom.
    return addCards(codes, GetNextChild(nullptr), arrange);
}

// Directly below that child; null: on top.
UINT uiCardRow::addCards(const std::vector<BYTE>& codes, GUI* above, BOOL arrange)
{
    OnAddCards();
    // Asked before the first card is attached, so the row still has its old cards at this point.
    const tagPOINT place = GetAddCardPos(static_cast<UINT>(codes.size()));
    for (const BYTE code : codes) {
        uiCard* card = uiCard::GetOneCard();
        // The group has to be known before the card is attached, as it takes its look then.
        card->SetGroupID(m_group, FALSE);
        // Each card goes directly below the same child and thus above the one inserted before it,
        // which keeps the order: codes 5 and 6 put before a 9 give 5, 6, 9.
        if (above)
            InsertChild(card, place.x, place.y, above, FALSE);
        else
            AppendChild(card, place.x, place.y);
        card->SetCard(code);
    }
    if (arrange)
        ArrangePositionByCards(FALSE, TRUE);
    return static_cast<UINT>(codes.size());
}

BOOL uiCardRow::AddCardPtr(uiCard* card, BOOL arrange)
{
    if (!card)
        return FALSE;
    OnAddCards();
    // The card leaves its row before GetAddCardPos is asked, so one that is in this row already
    // isn't counted twice and simply moves to the end.
    card->RemoveSelf(FALSE);
    // The rest of a slide is in pixels of the old parent and would lead to a wrong place in this
    // one.
    card->ClearPathPoint();
    card->ShowFace(TRUE); // it may have been fading
    card->SetGroupID(m_group, FALSE);
    const tagPOINT place = GetAddCardPos(1);
    AppendChild(card, place.x, place.y);
    if (arrange)
        ArrangePositionByCards(FALSE, TRUE);
    return TRUE;
}

// ---- Those that go

UINT uiCardRow::deleteCards(const std::vector<uiCard*>& cards, BOOL arrange)
{
    // The list is a copy made beforehand, so it stays whole while the cards leave the tree.
    std::ranges::for_each(cards, uiCard::RecycleOneCard);
    if (arrange)
        ArrangePositionByCards(FALSE, TRUE);
    return static_cast<UINT>(cards.size());
}

UINT uiCardRow::DeleteAllCards(BOOL arrange)
{
    return deleteCards(uiCard::FindCards(*this), arrange);
}

UINT uiCardRow::DeleteFrontCards(UINT count, BOOL arrange)
{
    std::vector<uiCard*> cards = uiCard::FindCards(*this);
    // Without the limit, a count above the number of cards would fill the list up with null
    // pointers.
    cards.resize(std::min<size_t>(count, cards.size()));
    return deleteCards(cards, arrange);
}

UINT uiCardRow::DeleteBackCards(UINT count, BOOL arrange)
{
    std::vector<uiCard*> cards = uiCard::FindCards(*this);
    // Turned round, the end of the row comes first, and the cut below keeps the cards nearest to
    // it.
    std::ranges::reverse(cards);
    cards.resize(std::min<size_t>(count, cards.size()));
    return deleteCards(cards, arrange);
}

UINT uiCardRow::DeleteCheckedCards(BOOL arrange)
{
    return deleteCards(cardsThatAre(TRUE), arrange);
}

UINT uiCardRow::DeleteCards(const std::vector<BYTE>& codes, BOOL arrange)
{
    return deleteCodes(codes, false, arrange);
}

UINT uiCardRow::DeleteForceCards(const std::vector<BYTE>& codes, BOOL arrange)
{
    return deleteCodes(codes, true, arrange);
}

UINT uiCardRow::deleteCodes(const std::vector<BYTE>& codes, bool lastOfOthers, BOOL arrange)
{
    std::vector<uiCard*> others = GetCardPtrs();
    std::vector<uiCard*> found;
    for (const BYTE code : codes) {
        const auto card = std::ranges::find(others, code, &uiCard::GetCard);
        if (card == others.end())
            continue;
        found.push_back(*card);
        // A card that is found can't be found again, so a code that is given twice takes two
        // cards.
        others.erase(card);
    }
    if (lastOfOthers)
        std::ranges::reverse(others);
    // Row 3, 7, 7, 9 and codes 7, 7, 20: both 7s are found and one card is missing. DeleteCards
    // takes the 3 for it, DeleteForceCards the 9. With more codes than visible cards, all of these
    // go and the result is smaller than the number of codes.
    const size_t missing = std::min(codes.size() - found.size(), others.size());
    std::copy_n(others.begin(), missing, std::back_inserter(found));
    return deleteCards(found, arrange);
}

// ---- Checked ones

std::vector<uiCard*> uiCardRow::cardsThatAre(BOOL checked) const
{
    std::vector<uiCard*> cards = GetCardPtrs();
    std::erase_if(cards, [=](const uiCard* card) { return card->IsCheckedCard() != checked; });
    return cards;
}

UINT uiCardRow::GetCheckedCards(std::vector<BYTE>& codes)
{
    codes.clear();
    return addCodes(cardsThatAre(TRUE), codes);
}

UINT uiCardRow::GetUnCheckedCards(std::vector<BYTE>& codes) const
{
    codes.clear();
    return addCodes(cardsThatAre(FALSE), codes);
}

UINT uiCardRow::GetCheckedCardsEx(std::vector<BYTE>& codes)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const auto first = std::ranges::find_if(cards, &uiCard::IsCheckedCard);
    // Searches from the end back to the first checked card; base() is the position just after the
    // last one. With 4 and 6 checked in 3, 4, 5, 6, 7 this gives 4, 5, 6. When none is checked,
    // both ends are the end of the list and the range is empty.
    const auto last = std::find_if(cards.rbegin(), std::make_reverse_iterator(first),
                                   [](const uiCard* card) { return card->IsCheckedCard(); });
    codes.clear();
    return addCodes({first, last.base()}, codes);
}

// ---- All together

void uiCardRow::SetGroupID(BYTE group, BOOL redraw)
{
    // Kept for cards that come later, as addCards and AddCardPtr hand it on to them.
    m_group = group;
    for (uiCard* card : uiCard::FindCards(*this))
        card->SetGroupID(group, FALSE);
    if (redraw)
        UpdateAllCards();
}

void uiCardRow::UpdateAllCards()
{
    for (uiCard* card : uiCard::FindCards(*this))
        card->UpdateCard(TRUE);
    // Only after all have their new look, since a card is as large as its surface and the places
    // may depend on that.
    ArrangePositionByCards(TRUE, TRUE);
}

void uiCardRow::SetChildrenCapture(BOOL capture)
{
    // Reaches the cards that are in the row now, hidden ones too. Those added later are not told.
    for (uiCard* card : uiCard::FindCards(*this))
        card->SetCapture(capture);
}

void uiCardRow::ShowChildrenGlow(BOOL show)
{
    for (uiCard* card : uiCard::FindCards(*this))
        card->SetCheckedMark(show);
}
