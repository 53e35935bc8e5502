// How the cards of a row fly to other rows.

#include "PlayCards.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace {

// Fly modes: see SetFlyMode. The first stands for a flight to a row that shows its cards one by
// one.
constexpr LONG kOneByOne = -1;
constexpr LONG kAllAtOnce = 0;
constexpr LONG kOwnTimes = 4;
constexpr LONG kGroups = 11;
constexpr LONG kGroupsInTurn = 21;
constexpr LONG kEnd = 31;

bool isFlyMode(LONG mode)
{
    return (mode >= 0 && mode < 2 * kOwnTimes) || (mode >= kGroups && mode < kEnd);
}

bool hasOwnTimes(LONG mode)
{
    return mode >= kOwnTimes && mode < kGroups;
}

// How many frames a card waits. before: cards that fly to the same row and come first, earlier:
// cards to the rows that come first.
UINT waitOf(LONG mode, UINT before, UINT earlier)
{
    if (mode < kGroups)
        return (mode & 1 ? earlier : 0) + (mode & 2 ? before + 1 : 0);
    const auto group = static_cast<UINT>((mode - kGroups) % 10 + 1);
    return 2 * (before / group * group + (mode >= kGroupsInTurn ? earlier : 0));
}

void takeOff(uiCard& card, BYTE style, LONG mode, UINT wait)
{
    if (mode != kAllAtOnce && mode != kOwnTimes)
        card.SetFlyCard(wait);
    if (style == uiPlayCards::SLOW_FADE_IN)
        card.AutoFaceIn(card.GetSlowRates(), card.CountPathPoint(nullptr));
    else if (style == uiPlayCards::SLOW_FADE_OUT)
        card.AutoFaceOut(card.GetSlowRates(), card.CountPathPoint(nullptr));
}

} // namespace

// ---- From here

BOOL uiPlayCards::FlyCards(const std::vector<TFLYCARDDATA>& flights, BYTE kind)
{
    LONG mode = kOneByOne;
    if (kind == FLY_BY_MODE) {
        if (m_flyModes.empty())
            return FALSE;
        mode = m_flyModes[static_cast<size_t>(lrand48()) % m_flyModes.size()];
    }
    if (kind > FLY_UP || (kind == FLY_BY_MODE && !isFlyMode(mode)))
        return TRUE;
    // The host is told of each row in between, and may delete any of them.
    const GuiLink self(this);
    std::vector<Part<uiPlayCards>> targets;
    for (const TFLYCARDDATA& flight : flights)
        targets.emplace_back(dynamic_cast<uiPlayCards*>(flight.target));
    UINT earlier = 0;
    for (size_t i = 0; i < flights.size() && self; ++i) {
        if (targets[i])
            flyTo(*targets[i], flights[i], mode, earlier);
        else
            DeleteCards(flights[i].cards, TRUE);
        earlier += static_cast<UINT>(flights[i].cards.size());
    }
    return TRUE;
}

void uiPlayCards::flyTo(uiPlayCards& target, const TFLYCARDDATA& flight, LONG mode, UINT earlier)
{
    const GuiLink targetLink(&target);
    const BOOL oneByOne = mode == kOneByOne;
    target.m_turns = target.m_shown = 0;
    for (size_t i = 0; i < flight.cards.size(); ++i) {
        uiCard* card = handOver(target, flight.cards[i]);
        if (!card)
            break;
        if (i < flight.suits.size())
            card->SetSuitID(flight.suits[i]);
        card->SetSlowRates(hasOwnTimes(mode) ? drawFrames() : m_frames);
        if (!oneByOne)
            takeOff(*card, target.m_slowStyle, mode, waitOf(mode, static_cast<UINT>(i), earlier));
    }
    ArrangePositionByCards(oneByOne, oneByOne);
    if (targetLink)
        target.receive(flight, oneByOne);
}

// A checked card with this code, else another one, else any card: it turns into the one that flies.
uiCard* uiPlayCards::handOver(uiPlayCards& target, BYTE code)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const auto found = std::ranges::min_element(cards, {}, [code](const uiCard* card) {
        return card->GetCard() != code ? 2 : card->IsCheckedCard() ? 0 : 1;
    });
    if (found == cards.end())
        return nullptr;
    uiCard* card = *found;
    card->LeaveRow();
    card->SetGroupID(target.m_group);
    target.AppendChild(card, 0, 0);
    card->SetCheckedCard(FALSE, FALSE);
    card->SetRealCard(code);
    if (target.m_moveReal)
        card->SetCard(code);
    return card;
}

UINT uiPlayCards::drawFrames() const
{
    const UINT choice = m_maxFrames > m_minFrames ? m_maxFrames - m_minFrames : 1;
    return m_minFrames + static_cast<UINT>(lrand48()) % choice;
}

// ---- To here

void uiPlayCards::receive(const TFLYCARDDATA& flight, BOOL oneByOne)
{
    const GuiLink self(this);
    if (oneByOne)
        setTurns(flight.order);
    if (oneByOne && m_slowStyle == SLOW_FADE_IN)
        for (uiCard* card : findCards())
            card->ShowFace(FALSE);
    setNotifyId(flight.notifyId);
    if (self)
        ArrangePositionByCards(FALSE, FALSE);
}

// Ends the notice for the flight before: its listener is told that it is over.
void uiPlayCards::setNotifyId(LONG id)
{
    if (const LONG before = std::exchange(m_notifyId, id))
        SendAllCardFlyEnd(before);
}

void uiPlayCards::endFlight()
{
    if (m_shown < m_turns || std::ranges::any_of(findCards(), &uiCard::IsSliding))
        return;
    m_sliding = false;
    setNotifyId(0);
}

// ---- One by one

namespace {

// Whether each of so many cards has a place of its own.
bool isOrder(std::vector<BYTE> places, size_t cards)
{
    std::ranges::sort(places);
    for (size_t i = 0; i < places.size(); ++i)
        if (places[i] != i)
            return false;
    return places.size() == cards;
}

} // namespace

BOOL uiPlayCards::SortUpCards(const TSORTUPCARDDATA& data)
{
    const std::vector<uiCard*> cards = findCards();
    for (size_t i = 0; i < std::min(cards.size(), data.suits.size()); ++i)
        cards[i]->SetSuitID(data.suits[i]);
    if (showsOneByOne() && isOrder(data.order, cards.size())) {
        setTurns(data.order);
        showNextCard();
    }
    return TRUE;
}

// The cards come in the order in which they are drawn now, each to its place of this list. Without
// one they also stand in that order.
void uiPlayCards::setTurns(const std::vector<BYTE>& order)
{
    const std::vector<uiCard*> cards = findCards();
    const bool sorts = isOrder(order, cards.size());
    for (size_t i = 0; i < cards.size(); ++i)
        cards[i]->SetTurn({i, sorts ? order[i] : i});
    m_turns = cards.size();
    m_shown = 0;
}

void uiPlayCards::showNextCard()
{
    constexpr LONG kPause = 240; // milliseconds
    const size_t next = m_shown;
    const bool comes = next < m_turns;
    m_shown += comes;
    m_nextTurn.StopTickCount();
    if (m_shown < m_turns)
        m_nextTurn.StartTickCount(kPause);
    placeShownCards();
    if (comes)
        SendChildCommand(GCMD_CARDS_SORT_STEP, next, static_cast<LPARAM>(m_notifyId));
}

// They stand in the middle of the room for all, as a row of their own.
void uiPlayCards::placeShownCards()
{
    std::vector<uiCard*> cards = GetCardPtrs();
    const tagSIZE room = linesOf(cards).GetSize();
    std::erase_if(cards, [this](const uiCard* card) { return card->GetTurn().arrival >= m_shown; });
    const tagSIZE size = linesOf(cards).GetSize();
    const tagPOINT corner = cornerOf(room);
    for (uiCard* card : cards) {
        card->BringToTop();
        if (card->GetTurn().arrival + 1 < m_shown)
            continue;
        if (m_slowStyle == SLOW_FADE_IN)
            card->AutoFaceIn(card->GetSlowRates(), 0);
        else if (m_slowStyle == SLOW_FADE_OUT)
            card->AutoFaceOut(card->GetSlowRates(), 0);
    }
    placeCards(cards, {corner.x + (room.cx - size.cx) / 2, corner.y + (room.cy - size.cy) / 2},
               m_slowStyle != SLOW_NONE, FALSE);
}
