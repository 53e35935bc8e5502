/*
 * Shows several rows of cards below each other and lets the player choose one by touch.
 * AppendOneItem fills a row, a used one if there is any, and ArrangePossition then stacks them all
 * and fits the list around them. A touch on a row hides the list and reports the id that the row
 * was appended with.
 */
#include "CardsList.h"

#include <algorithm>
#include <utility>

void uiCardsList::ClearItems()
{
    for (const PlayCardsItem& item : std::exchange(m_items, {})) {
        // The row stays a child of the list, hidden and with its old cards, until takeItem hands
        // it out again.
        item.cards->SetRender(FALSE);
        m_recycled.push_back(item);
    }
}

uiCardsList::PlayCardsItem uiCardsList::takeItem()
{
    if (!m_recycled.empty()) {
        const PlayCardsItem item = m_recycled.back();
        m_recycled.pop_back();
        return item;
    }
    auto* cards = new uiDragCards;
    cards->Create("PlayCards", 0, 0, nullptr, nullptr);
    // The rows leave touches to the list, whose OnMouseLButton looks for the one that was hit.
    cards->SetCapture(FALSE);
    AppendChild(cards, 0, 0);
    return {cards, m_nameText.Copy<uiBMText>(*cards, "TypeName"), 0};
}

BOOL uiCardsList::AppendOneItem(const std::vector<BYTE>& cards, const std::string& name, LONG id)
{
    PlayCardsItem item = takeItem();
    item.id = id;
    // The group comes before the cards, because new cards take it from the row. SetCards also
    // removes those that a used row still holds.
    item.cards->SetGroupID(m_group, TRUE);
    item.cards->SetColsSpacing(m_spacing);
    item.cards->SetRender(TRUE);
    item.cards->SetCards(cards);
    if (item.name)
        item.name->SetText(name.c_str(), 0);
    m_items.push_back(item);
    ArrangePossition();
    return TRUE;
}

void uiCardsList::ArrangePossition()
{
    if (m_items.empty())
        return;
    tagPOINT place = m_start;
    LONG width = 0;
    for (const PlayCardsItem& item : m_items) {
        item.cards->SetStartPos(place);
        if (item.name) {
            m_nameText.Place(*item.name, *item.cards);
            item.name->BringToTop();
        }
        place.y += m_distance;
        width = std::max(width, item.cards->GetGuiW());
    }
    // After the loop, place.y is one distance too far. Start 10, distance 30, three rows, the last
    // 100 high: 100 - 30 + 100 = 170, and with the margin below the list is 180 high.
    const LONG bottom = place.y - m_distance + m_items.back().cards->GetGuiH();
    SetSize(2 * m_start.x + width, bottom + m_start.y);
    OnArrange();
}

void uiCardsList::OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT state)
{
    if (state != MOUSE_DOWN)
        return;
    const tagPOINT finger = GetCursorPos();
    const auto touched = std::ranges::find_if(m_items, [&](const PlayCardsItem& item) {
        return item.cards->HintTestCards(finger.x, finger.y);
    });
    // A touch beside the cards leaves the list open.
    if (touched == m_items.end())
        return;
    // The owner may show it again at once.
    SetRender(FALSE);
    SendChildCommand(GCMD_CARDS_CHOSEN, static_cast<WPARAM>(touched->id), 0);
}

LRESULT uiCardsList::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM /*lparam*/)
{
    // Closing sends no GCMD_CARDS_CHOSEN, and the rows stay as they are.
    if (id == GCMD_BUTTON_CLICK && sender == m_close)
        SetRender(FALSE);
    return 0;
}
