#include "StorePanel.h"

#include <algorithm>

BOOL uiStorePanel::OnCreate(LONG parentW, LONG parentH)
{
    EnableScrollVer(FALSE);
    SetScrollSizeStyle(SCROLL_PAGES);
    return uiBrowse::OnCreate(parentW, parentH);
}

void uiStorePanel::SetGoodsCount(UINT count)
{
    if (m_goods > 0)
        return;
    m_goods = count;
    while (m_divider && m_dividers.size() < count) {
        GUI* divider = m_divider.Copy<GUI>(*this, "DisLine");
        if (!divider)
            break;
        divider->SetCapture(FALSE);
        m_dividers.push_back(divider);
    }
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
    const LONG height = anchors().empty() ? 0 : anchors().front()->GetGuiH();
    const POINT divider = m_divider.GetOffset();
    const POINT buy = m_divider ? m_buy.GetOffset() : POINT{};
    POINT row = GetStart();
    LONG end = 0;
    for (size_t i = 0; i < entries.size(); ++i) {
        if (i > 0) {
            row.x += GetDistance().x;
            row.y = NextCell(row.y, GetDistance().y, height, GetWindow().cy, GetStart().y);
        }
        entries[i]->SetStartPos(row.x + buy.x, row.y + buy.y);
        end = std::max(end, row.y + buy.y + entries[i]->GetGuiH());
        if (i < m_dividers.size()) {
            m_dividers[i]->SetStartPos(row.x + divider.x, row.y + divider.y);
            end = std::max(end, row.y + divider.y + m_dividers[i]->GetGuiH());
        }
    }
    SizeToRows(end);
    return TRUE;
}
