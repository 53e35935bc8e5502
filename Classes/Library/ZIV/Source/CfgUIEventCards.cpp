/*
 * Moves cards between records with fixed arrays and the rows that show them. Counts are limited on
 * the way in and on the way out, so neither direction runs past the arrays. A flight may lack its
 * source row: the target then gets its cards at once, and the arrival is reported as if they had
 * flown.
 */
#include "CfgUIEvent.h"

#include "GUI.h"
#include "LayoutView.h"

#include <algorithm>

// The commands for rows of cards.

using namespace ClientInterface::EVENT::BASIC;

namespace {

// Says that the command was taken, not that a card moved: the flight handlers give it even when
// source and target are both missing.
constexpr int kDone = 1;

// A count may come from a damaged table message.
size_t cardCount(int count)
{
    // Limited while still signed: -3 becomes 0, whereas a direct cast to size_t would make it
    // huge. Anything above kMaxCards becomes kMaxCards.
    return static_cast<size_t>(std::clamp(count, 0, kMaxCards));
}

std::vector<BYTE> takeCards(const BYTE (&cards)[kMaxCards], int count)
{
    // Pointers don't convert to BYTE, so the braces pick the constructor that copies a range, not
    // a list of two elements.
    return {cards, cards + cardCount(count)};
}

void putCards(EventCards& event, const std::vector<BYTE>& cards)
{
    // A longer row is cut without notice. Entries behind the new count keep what the caller had
    // there.
    const size_t count = std::min<size_t>(cards.size(), kMaxCards);
    std::copy_n(cards.begin(), count, event.cards);
    event.count = static_cast<int16_t>(count);
}

// The cards did not have to fly: they are in their new row already.
void reportArrival(IPlayCards& row, LONG notifyId)
{
    row.SendAllCardFlyEnd(notifyId);
    if (auto* binder = dynamic_cast<CBinder*>(&row))
        binder->Arrange();
}

} // namespace

IPlayCards* CCfgUIEvent::findRow(const char (&key)[64])
{
    // Null for an unknown key and also for a control that is no row of cards.
    return dynamic_cast<IPlayCards*>(GetCfgGui(takeText(key)));
}

void CCfgUIEvent::OnEventSetCards(IPlayCards& row, const EventCards& event)
{
    row.SetCards(event.cards, cardCount(event.count), TRUE);
}

void CCfgUIEvent::OnEventGetCards(IPlayCards& row, EventCards& event)
{
    std::vector<BYTE> cards;
    row.GetCards(cards);
    putCards(event, cards);
}

void CCfgUIEvent::OnEventSetCheckedCards(IPlayCards& row, const EventCards& event)
{
    row.SetCheckedCards(event.cards, cardCount(event.count));
}

void CCfgUIEvent::OnEventGetCheckedCards(IPlayCards& row, EventCards& event)
{
    std::vector<BYTE> cards;
    row.GetCheckedCards(cards);
    putCards(event, cards);
}

void CCfgUIEvent::OnEventGetCheckedCardsEx(IPlayCards& row, EventCards& event)
{
    std::vector<BYTE> cards;
    row.GetCheckedCardsEx(cards);
    putCards(event, cards);
}

int CCfgUIEvent::OnEventFlyCards(IPlayCards* row, const EventFlyCards& event)
{
    // One count serves all three arrays: with 3, the first three cards, orders and suits belong
    // together.
    const TFLYCARDDATA flight{
        takeCards(event.cards, event.count), takeCards(event.order, event.count),
        takeCards(event.suits, event.count), findRow(event.target), event.notifyId};
    if (row) {
        row->FlyCards({flight}, event.mode);
    } else if (flight.target) {
        flight.target->SetCards(flight.cards, TRUE);
        reportArrival(*flight.target, flight.notifyId);
    }
    return kDone;
}

int CCfgUIEvent::OnEventFlyCardsEx(IPlayCards* row, const EventFlyCardsEx& event)
{
    std::vector<TFLYCARDDATA> flights;
    // Only the upper end needs a limit, since a count of zero or less ends the loop at once.
    for (int i = 0; i < std::min<int>(event.flightCount, kMaxFlights); ++i)
        flights.push_back({takeCards(event.cards[i], event.counts[i]),
                           takeCards(event.orders[i], event.counts[i]),
                           takeCards(event.suits[i], event.counts[i]), findRow(event.targets[i]),
                           event.notifyIds[i]});
    if (row) {
        row->FlyCards(flights, event.mode);
        return kDone;
    }
    for (const TFLYCARDDATA& flight : flights) {
        // A flight without a target is dropped here and the rest still land. With a source row,
        // such a flight is passed on with its null target.
        if (!flight.target)
            continue;
        flight.target->SetCards(flight.cards.data(), flight.cards.size(), TRUE);
        reportArrival(*flight.target, flight.notifyId);
    }
    return kDone;
}

int CCfgUIEvent::OnEventArrangeCards(IPlayCards& row, const EventArrangeCards& event)
{
    row.SortUpCards({takeCards(event.order, event.count), takeCards(event.suits, event.count)});
    return kDone;
}

int CCfgUIEvent::OnEventFlyDragCards(IPlayCards* row, const EventFlyDragCards& event)
{
    if (row)
        row->FlyDragCards(event.action);
    return kDone;
}

void CCfgUIEvent::OnEventCardsListClearItem(ICardsList& list, const EventCardsListClearItem&)
{
    list.ClearItems();
}

void CCfgUIEvent::OnEventCardsListAppendItem(ICardsList& list,
                                             const EventCardsListAppendItem& event)
{
    list.AppendOneItem(takeCards(event.cards, event.count), takeText(event.text), event.value);
}
