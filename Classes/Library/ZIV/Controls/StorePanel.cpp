/*
 * Makes the goods of a store once and keeps their parts in place. With a divider in the layout,
 * the parts stand on the dividers and the buttons are separate entries; without one, they stand on
 * the entries themselves. The anchors are made and arranged before the parts are created on them.
 */
#include "StorePanel.h"

#include <algorithm>

// The buttons come last: they lie above the dividers.
void uiStorePanel::createRows(UINT count)
{
    for (UINT i = 0; i < count; ++i)
        if (GUI* divider = m_divider.Copy<GUI>(*this, "DisLine")) {
            divider->SetCapture(FALSE);
            m_dividers.push_back(divider);
        }
    for (UINT i = 0; i < count; ++i)
        if (auto* button = m_buy.Copy<uiButton>(*this, "BrowseBtn"))
            TakeEntry(*button);
}

void uiStorePanel::SetGoodsCount(UINT count)
{
    if (m_goods > 0)
        return;
    m_goods = count;
    if (m_divider)
        createRows(count);
    else
        CreateButtons(count);
    Arrange();
    m_names.Create(anchors(), "StoreName");
    m_infos.Create(anchors(), "StoreInfo");
    m_backs.Create(anchors(), "StoreGoodsBack");
    m_prices.Create(anchors(), "StoreInfo");
    CreateSign();
}

void uiStorePanel::ClearStoreUI()
{
    RemoveEntries();
    // The dividers aren't entries of the panel, so RemoveEntries doesn't take them along.
    for (GUI* divider : m_dividers)
        divider->RemoveSelf(TRUE);
    m_dividers.clear();
    m_names.Clear();
    m_infos.Clear();
    m_backs.Clear();
    m_prices.Clear();
    m_goods = 0;
}

void uiStorePanel::ArrangeButton(UINT index)
{
    if (index >= anchors().size())
        return;
    GUI& anchor = *anchors()[index];
    m_names.Place(index, anchor);
    m_infos.Place(index, anchor);
    m_backs.Place(index, anchor);
    m_prices.Place(index, anchor);
}

BOOL uiStorePanel::Arrange()
{
    if (IsHorScroll())
        return uiBrowse::Arrange();
    const std::vector<GUI*>& entries = GetEntries();
    if (entries.empty())
        return FALSE;
    const POINT divider = m_divider.GetOffset();
    const POINT buy = m_divider ? m_buy.GetOffset() : POINT{};
    // The row reaches down to its lowest part: a button of 40 at offset 20 ends at 60, a divider
    // of 100 at offset 0 makes it 100.
    LONG height = buy.y + entries.front()->GetGuiH();
    if (!m_dividers.empty())
        height = std::max(height, divider.y + m_dividers.front()->GetGuiH());
    POINT row = GetStart();
    for (size_t i = 0; i < entries.size(); ++i) {
        // Moving on before an entry, not after it, leaves row at the last entry when the loop
        // ends, as the size below needs.
        if (i > 0) {
            row.x += GetDistance().x;
            row.y = NextCell(row.y, GetDistance().y, height, GetWindow().cy, GetStart().y);
        }
        entries[i]->SetStartPos(row.x + buy.x, row.y + buy.y);
        if (i < m_dividers.size())
            m_dividers[i]->SetStartPos(row.x + divider.x, row.y + divider.y);
    }
    SizeToRows(row.y + height);
    return TRUE;
}
