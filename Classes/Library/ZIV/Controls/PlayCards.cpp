#include "PlayCards.h"

#include <algorithm>
#include <utility>

namespace {

bool isChecked(const uiCard* card)
{
    return card->IsCheckedCard();
}

void addCodes(auto first, auto last, std::vector<BYTE>& codes)
{
    std::transform(first, last, std::back_inserter(codes),
                   [](const uiCard* card) { return card->GetCard(); });
}

} // namespace

// ---- Cards

// In the order in which they are drawn.
std::vector<uiCard*> uiPlayCards::findCards() const
{
    std::vector<uiCard*> cards;
    for (UINT i = 0; i < GetChildTotal(); ++i)
        if (auto* card = dynamic_cast<uiCard*>(GetChildByIndex(i)))
            cards.push_back(card);
    return cards;
}

std::vector<uiCard*> uiPlayCards::GetCardPtrs() const
{
    std::vector<uiCard*> cards = findCards();
    if (showsOneByOne())
        std::ranges::stable_sort(cards, {},
                                 [](const uiCard* card) { return card->GetTurn().place; });
    return cards;
}

UINT uiPlayCards::SetCards(const std::vector<BYTE>& codes, BOOL arrange)
{
    m_turns = m_shown = 0;
    DeleteAllCards(FALSE);
    for (const BYTE code : codes) {
        uiCard* card = uiCard::GetOneCard();
        card->SetGroupID(m_group);
        AppendChild(card, 0, 0);
        card->SetCard(code);
    }
    if (arrange)
        ArrangePositionByCards(TRUE, TRUE);
    return static_cast<UINT>(codes.size());
}

UINT uiPlayCards::SetCards(const BYTE* codes, UINT count, BOOL arrange)
{
    return SetCards(std::vector<BYTE>(codes, codes + count), arrange);
}

UINT uiPlayCards::GetCards(std::vector<BYTE>& codes)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    addCodes(cards.begin(), cards.end(), codes);
    return static_cast<UINT>(cards.size());
}

UINT uiPlayCards::DeleteAllCards(BOOL arrange)
{
    const std::vector<uiCard*> cards = findCards();
    std::ranges::for_each(cards, uiCard::RecycleOneCard);
    if (arrange)
        ArrangePositionByCards(FALSE, TRUE);
    return static_cast<UINT>(cards.size());
}

UINT uiPlayCards::DeleteCards(const std::vector<BYTE>& codes, BOOL arrange)
{
    std::vector<uiCard*> cards = GetCardPtrs();
    size_t missing = 0;
    for (const BYTE code : codes) {
        const auto card = std::ranges::find(cards, code, &uiCard::GetCard);
        if (card == cards.end()) {
            ++missing;
            continue;
        }
        uiCard::RecycleOneCard(*card);
        cards.erase(card);
    }
    const size_t others = std::min(missing, cards.size());
    std::for_each_n(cards.begin(), others, uiCard::RecycleOneCard);
    if (arrange)
        ArrangePositionByCards(FALSE, TRUE);
    return static_cast<UINT>(codes.size() - missing + others);
}

// ---- Checked cards

UINT uiPlayCards::SetCheckedCards(const BYTE* codes, UINT count)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    for (uiCard* card : cards)
        SwitchCheckedCard(*card, FALSE, FALSE);
    UINT checked = 0;
    for (UINT i = 0; i < count; ++i) {
        const auto card = std::ranges::find_if(cards, [code = codes[i]](const uiCard* candidate) {
            return !candidate->IsCheckedCard() && candidate->GetCard() == code;
        });
        if (card == cards.end())
            continue;
        SwitchCheckedCard(**card, TRUE, FALSE);
        ++checked;
    }
    return checked;
}

UINT uiPlayCards::GetCheckedCards(std::vector<BYTE>& codes)
{
    std::vector<uiCard*> cards = GetCardPtrs();
    std::erase_if(cards, std::not_fn(isChecked));
    codes.clear();
    addCodes(cards.begin(), cards.end(), codes);
    return static_cast<UINT>(codes.size());
}

UINT uiPlayCards::GetCheckedCardsEx(std::vector<BYTE>& codes)
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    const auto first = std::ranges::find_if(cards, isChecked);
    const auto last = std::find_if(cards.rbegin(), std::make_reverse_iterator(first), isChecked);
    codes.clear();
    addCodes(first, last.base(), codes);
    return static_cast<UINT>(codes.size());
}

// It rises or sinks from where it is on its way to.
void uiPlayCards::SwitchCheckedCard(uiCard& card, BOOL check, BOOL now)
{
    if (card.IsCheckedCard() == (check != 0))
        return;
    tagPOINT place = card.GetTarget();
    place.y += check ? -m_spacing.popup : m_spacing.popup;
    card.SetCheckedCard(check != 0, now);
    if (now || m_slowStyle == SLOW_NONE)
        card.PutTo(place);
    else
        card.SmartMoveTo(place, m_frames, FALSE);
}

// ---- Layout

void uiPlayCards::SetGroupID(BYTE group)
{
    m_group = group;
    const std::vector<uiCard*> cards = findCards();
    for (uiCard* card : cards)
        card->SetGroupID(group);
    if (!cards.empty())
        ArrangePositionByCards(TRUE, TRUE);
}

std::optional<LONG> uiPlayCards::CalMaxCols(LONG width) const
{
    const tagSIZE card = CardConfig::GetCardSize(m_group);
    if (card.cx == 0 || m_spacing.lineLimit < 2)
        return std::nullopt;
    return std::max((width - card.cx) / (m_spacing.lineLimit - 1), 0);
}

CardLines uiPlayCards::linesOf(const std::vector<uiCard*>& cards) const
{
    std::vector<BYTE> suits;
    for (const uiCard* card : cards)
        suits.push_back(card->GetSuitID());
    return {m_spacing, CardConfig::GetCardSize(m_group), std::move(suits)};
}

// Of cards that take so much room.
tagPOINT uiPlayCards::cornerOf(const tagSIZE& size) const
{
    const auto align = [](LONG layout, LONG room) {
        return layout == TEXT_CENTER ? room / 2 : layout == TEXT_FAR ? room : 0;
    };
    if (CardConfig::GetCardSize(m_group).cx == 0)
        return {};
    return {align(m_horAlign, GetGuiW() - size.cx), align(m_verAlign, GetGuiH() - size.cy)};
}

void uiPlayCards::ArrangePositionByCards(BOOL now, BOOL restart)
{
    const GuiLink self(this);
    cancelDrag();
    m_columns.clear();
    for (uiCard* card : findCards())
        card->SavePositionMark();
    if (CardConfig::GetCardSize(m_group).cx > 0) {
        const tagSIZE size = linesOf(GetCardPtrs()).GetRowSize();
        SetSize(size.cx, size.cy);
    }
    if (!self)
        return;
    OnArrange();
    for (uiCard* card : findCards())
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
    for (size_t i = 0; i < cards.size(); ++i) {
        const LONG lower = showsOneByOne() || cards[i]->IsCheckedCard() ? 0 : m_spacing.popup;
        const tagPOINT place{corner.x + places[i].x, corner.y + places[i].y + lower};
        if (slide)
            cards[i]->SmartMoveTo(place, cards[i]->GetSlowRates(), !restart);
        else
            cards[i]->PutTo(place);
    }
}

void uiPlayCards::OnSize(LONG /*w*/, LONG /*h*/)
{
    SendChildCommand(GCMD_CARDS_SIZE, 0, 0);
}
