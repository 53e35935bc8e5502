// How the cards of a row fly to other rows.

#include "PlayCards.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

// ---- From here

BOOL uiPlayCards::FlyCards(const Flights& flights, BYTE kind)
{
    if (kind == FLY_UP)
        return FlyCardsUp(flights);
    if (kind != FLY_BY_MODE)
        return TRUE;
    // With no modes to draw from nothing flies. This also keeps the modulo below from dividing by
    // zero.
    if (m_flyModes.empty())
        return FALSE;
    // Drawn anew for each call. A mode listed twice in m_flyModes comes up twice as often.
    const LONG mode = m_flyModes[static_cast<size_t>(lrand48()) % m_flyModes.size()];
    // Modes 0 to 7 pack three choices. Mode 5, for example, gives each card its own time, lets the
    // cards of a row leave at once, and makes the rows wait for one another.
    if (mode >= 0 && mode < 8)
        return FlyCards07(flights, mode < 4, mode % 4 < 2, mode % 2 == 0);
    // The last digit gives the group size, the tens whether rows leave together. Mode 14 is groups
    // of 4 with all rows at once; mode 20 is groups of 10, and mode 21 is groups of 1 with rows in
    // turn.
    if (mode > 10 && mode <= 30)
        return FlyCards11To30(flights, static_cast<UINT>(mode - 1) % 10 + 1, mode <= 20);
    // Modes 8 to 10, negative ones and those above 30 move no card, yet count as handled.
    return TRUE;
}

BOOL uiPlayCards::FlyCards07(const Flights& flights, BOOL sameTime, BOOL cardsAtOnce,
                             BOOL rowsAtOnce)
{
    Departure departure{.ownTimes = !sameTime};
    if (!cardsAtOnce || !rowsAtOnce)
        departure.wait = [=](UINT before, UINT earlier) {
            // With both in turn, the third card of the second row, after a first row of 5, waits 5
            // + 2 + 1 = 8.
            return (rowsAtOnce ? 0 : earlier) + (cardsAtOnce ? 0 : before + 1);
        };
    return fly(flights, departure);
}

BOOL uiPlayCards::FlyCards11To30(const Flights& flights, UINT group, BOOL rowsAtOnce)
{
    // At least 1, as the wait divides by it.
    return fly(flights, {.wait = [=, size = std::max(group, 1u)](UINT before, UINT earlier) {
                   // The integer division rounds down to the start of the card's group, so a whole
                   // group leaves together. In groups of 3 the card with 7 before it waits 2 * 6 =
                   // 12, or 22 when 5 cards of earlier rows count too.
                   return 2 * ((rowsAtOnce ? 0 : earlier) + before / size * size);
               }});
}

BOOL uiPlayCards::FlyCardsUp(const Flights& flights)
{
    return fly(flights, {.oneByOne = true});
}

BOOL uiPlayCards::fly(const Flights& flights, const Departure& departure)
{
    // The host is told of each row in between, and may delete any of them.
    const GuiLink self(this);
    // All targets are linked before the first card moves, so that one deleted on the way is found
    // null at its turn. A target that is no uiPlayCards is null from the start, and its cards are
    // deleted instead of flown.
    std::vector<Part<uiPlayCards>> targets;
    for (const TFLYCARDDATA& flight : flights)
        targets.emplace_back(dynamic_cast<uiPlayCards*>(flight.target));
    UINT earlier = 0;
    for (size_t i = 0; i < flights.size() && self; ++i) {
        if (targets[i])
            flyTo(*targets[i], flights[i], departure, earlier);
        else
            DeleteCards(flights[i].cards, TRUE);
        // Counts the cards listed, whether they flew or were deleted, so the waits of later rows
        // depend on the list alone.
        earlier += static_cast<UINT>(flights[i].cards.size());
    }
    return TRUE;
}

void uiPlayCards::flyTo(uiPlayCards& target, const TFLYCARDDATA& flight, const Departure& departure,
                        UINT earlier)
{
    const GuiLink targetLink(&target);
    // Ends a showing one by one that still runs in the target, before new cards without a turn
    // join it.
    target.SetCardFlag(CARD_TOGETHER);
    for (UINT i = 0; i < flight.cards.size(); ++i) {
        uiCard* card = handOver(target, flight.cards[i]);
        // handOver fails only when this row has run out of cards.
        if (!card)
            break;
        // The list of suits may be shorter than that of cards; the rest keep theirs.
        if (i < flight.suits.size())
            card->SetSuitID(flight.suits[i]);
        card->SetSlowRates(departure.ownTimes ? drawFrames() : m_frames);
        if (departure.wait)
            card->SetFlyCard(departure.wait(i, earlier));
        // Must follow SetSlowRates, since fade takes its length from the card. Cards that come one
        // by one are faded by showNextCard instead.
        if (!departure.oneByOne)
            target.fade(*card, card->CountPathPoint(nullptr));
    }
    // The cards were picked without arranging, so this row closes its gaps once for the whole
    // flight.
    ArrangePositionByCards(departure.oneByOne, departure.oneByOne);
    if (targetLink)
        target.receive(flight, departure.oneByOne);
}

uiCard* uiPlayCards::PickCardPtr(BYTE code, BOOL arrange, BOOL fromBack)
{
    std::vector<uiCard*> cards = GetCardPtrs();
    if (fromBack)
        std::ranges::reverse(cards);
    // A checked card with the code ranks before an unchecked one, and that before any other card.
    // Among equals the first of the list wins, which is the last of the row when fromBack is set.
    // If no card has the code, one is still taken and given the code below, so null means an empty
    // row.
    const auto found = std::ranges::min_element(cards, {}, [code](const uiCard* card) {
        return card->GetCard() != code ? 2 : card->IsCheckedCard() ? 0 : 1;
    });
    if (found == cards.end())
        return nullptr;
    uiCard* card = *found;
    card->SetRealCard(code);
    // Out of the row before the rest is arranged, or its gap would stay.
    card->LeaveRow();
    if (arrange)
        ArrangePositionByCards(FALSE, TRUE);
    return card;
}

uiCard* uiPlayCards::handOver(uiPlayCards& target, BYTE code)
{
    uiCard* card = PickCardPtr(code, FALSE, FALSE);
    if (!card)
        return nullptr;
    // Measured before the card joins the target, where its width may become another.
    const LONG width = card->GetGuiW();
    card->SetGroupID(target.GetGroupID(), FALSE);
    target.AppendChild(card, 0, 0);
    card->SetCheckedCard(FALSE, FALSE);
    if (target.m_moveReal)
        card->SetCard(code);
    card->SetSlowOwner(&target);
    // The slide starts at the size the card had: 90 wide here and 60 there gives 1.5.
    card->SetSlowScale(static_cast<FLOAT>(width) /
                       static_cast<FLOAT>(std::max(card->GetGuiW(), 1)));
    return card;
}

// As long as its slide takes.
void uiPlayCards::fade(uiCard& card, UINT delay) const
{
    if (m_slowStyle == SLOW_FADE_IN)
        card.AutoFaceIn(card.GetSlowRates(), delay);
    else if (m_slowStyle == SLOW_FADE_OUT)
        card.AutoFaceOut(card.GetSlowRates(), delay);
}

UINT uiPlayCards::drawFrames() const
{
    // The upper bound is left out: 10 and 15 give 10 to 14. If the maximum is not above the
    // minimum, the result is the minimum.
    const UINT choice = m_maxFrames > m_minFrames ? m_maxFrames - m_minFrames : 1;
    return m_minFrames + static_cast<UINT>(lrand48()) % choice;
}

// ---- To here

void uiPlayCards::receive(const TFLYCARDDATA& flight, BOOL oneByOne)
{
    const GuiLink self(this);
    if (oneByOne)
        setTurns(flight.order);
    // All are hidden now, and showNextCard reveals each at its turn.
    if (oneByOne && m_slowStyle == SLOW_FADE_IN)
        for (uiCard* card : uiCardRow::GetCardPtrs())
            card->ShowFace(FALSE);
    // May report an earlier flight to the host, which may delete this row; hence the test of self.
    SetNotifyID(flight.notifyId);
    if (self)
        ArrangePositionByCards(FALSE, FALSE);
}

void uiPlayCards::SetNotifyID(LONG id)
{
    // The new id is stored before the old one is reported, so the host already finds the new
    // state. If 7 is pending and 9 comes, the end of 7 is sent at once and that of 9 waits for
    // endFlight. Zero stands for no flight.
    if (const LONG before = std::exchange(m_notifyId, id))
        SendAllCardFlyEnd(before);
}

void uiPlayCards::endFlight()
{
    // A flight is over when every turn has been shown and no card slides any more.
    if (m_shown < m_turns || std::ranges::any_of(uiCardRow::GetCardPtrs(), &uiCard::IsSliding))
        return;
    m_sliding = false;
    SetNotifyID(0);
}

// ---- One by one

namespace {

// Whether each of so many cards has a place of its own.
bool isOrder(std::vector<BYTE> places, size_t cards)
{
    // Sorted, a valid order reads 0, 1, 2 and so on. For three cards {2, 0, 1} passes, while {0,
    // 0, 1} and {0, 1} fail.
    std::ranges::sort(places);
    for (size_t i = 0; i < places.size(); ++i)
        if (places[i] != i)
            return false;
    return places.size() == cards;
}

} // namespace

BOOL uiPlayCards::SortUpCards(const TSORTUPCARDDATA& data)
{
    const std::vector<uiCard*> cards = uiCard::FindCards(*this);
    for (size_t i = 0; i < std::min(cards.size(), data.suits.size()); ++i)
        cards[i]->SetSuitID(data.suits[i]);
    // The suits above are applied even if the order is refused.
    if (!isOrder(data.order, CountCards()))
        return TRUE;
    // Kept also when nothing is shown one by one yet, for a later CARD_ONE_BY_ONE.
    m_order = data.order;
    if (showsOneByOne()) {
        setTurns(m_order);
        showNextCard();
    }
    return TRUE;
}

// Cards whose turn has not come yet are there at once, each in its place.
void uiPlayCards::SetCardFlag(CARD_FLAG flag)
{
    if (flag == CARD_ONE_BY_ONE)
        return setTurns(m_order);
    if (!showsOneByOne())
        return;
    for (uiCard* card : GetCardPtrs()) {
        // Raised one after another, the cards end up drawn in the order of this list.
        card->BringToTop();
        if (card->GetTurn().arrival >= m_shown)
            card->ShowFace(TRUE);
    }
    m_nextTurn.StopTickCount();
    m_turns = m_shown = 0;
}

// The cards come in the order in which they are drawn now, each to its place of this list. Without
// one they also stand in that order.
void uiPlayCards::setTurns(const std::vector<BYTE>& order)
{
    const std::vector<uiCard*> cards = uiCardRow::GetCardPtrs();
    const bool sorts = isOrder(order, cards.size());
    // With the order {2, 0, 1} the card drawn first arrives first and stands at place 2.
    for (size_t i = 0; i < cards.size(); ++i)
        cards[i]->SetTurn({i, sorts ? order[i] : i});
    m_turns = cards.size();
    m_shown = 0;
}

void uiPlayCards::showNextCard()
{
    const size_t next = m_shown;
    // False once all are shown; the cards are then only placed again and no step is sent.
    const bool comes = next < m_turns;
    m_shown += comes;
    for (uiCard* card : GetCardPtrs())
        if (card->GetTurn().arrival == next) {
            card->ShowFace(TRUE);
            fade(*card, 0);
        }
    m_nextTurn.StopTickCount();
    if (m_shown < m_turns)
        m_nextTurn.StartTickCount(m_pause);
    placeShownCards();
    // Sent last, because the host may delete the row in answer.
    if (comes)
        SendChildCommand(GCMD_CARDS_SORT_STEP, next, static_cast<LPARAM>(m_notifyId));
}

// They stand in the middle of the room for all, as a row of their own.
void uiPlayCards::placeShownCards()
{
    std::vector<uiCard*> cards = GetCardPtrs();
    // Measured with the hidden cards included, so the middle stays put as more appear. If all need
    // 500 and those shown 200, they start 150 from the corner.
    const tagSIZE room = linesOf(cards).GetSize();
    std::erase_if(cards, [this](const uiCard* card) { return card->GetTurn().arrival >= m_shown; });
    const tagSIZE size = linesOf(cards).GetSize();
    const tagPOINT corner = cornerOf(room);
    for (uiCard* card : cards)
        card->BringToTop();
    placeCards(cards, {corner.x + (room.cx - size.cx) / 2, corner.y + (room.cy - size.cy) / 2},
               m_slowStyle != SLOW_NONE, FALSE);
}
