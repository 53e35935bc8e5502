#pragma once

#include "Browse.h"

// The goods of the store: cells in pages, or a list when it does not scroll sideways. Where the
// layout has a divider, each entry is a divider with its texts, and a button to buy on it.
class uiStorePanel : public uiBrowse
{
    GUI_CLASS(uiStorePanel, uiBrowse)
public:
    uiStorePanel() : uiBrowse(SCROLL_HOR, SCROLL_PAGES) {}
    BOOL IsHorScroll() const { return ScrollsHor(); }
    // Makes the entries, once. ClearStoreUI deletes them, and then it can be called again.
    void SetGoodsCount(UINT count);
    void ClearStoreUI();
    // Places the parts of an entry again. Call it when their texts have changed.
    void ArrangeButton(UINT index);
    BOOL Arrange() override;

    // The parts of an entry. Null for one that the layout doesn't have.
    uiBMText* GetTextName(UINT index) const { return m_names.Get(index); }
    uiBMText* GetTextInfo(UINT index) const { return m_infos.Get(index); }
    uiBMText* GetTextPrice(UINT index) const { return m_prices.Get(index); }
    GUI* GetStoreGoodsBacks(UINT index) const { return m_backs.Get(index); }

    void SetLPNameText(uiBMText* text) { m_names.SetTemplate(text); }
    void SetLPInfoText(uiBMText* text) { m_infos.SetTemplate(text); }
    void SetLPStorePriceText(uiBMText* text) { m_prices.SetTemplate(text); }
    void SetLPStoreGoodsBack(GUI* back) { m_backs.ReplaceTemplate(back); }
    void SetLPStoreDisLine(GUI* divider) { m_divider.Replace(divider); }
    void SetLPStoreBtn(uiButton* button) { m_buy.Replace(button); } // the one on a divider

private:
    void createRows(UINT count);
    // What the parts of the entries stand on.
    const std::vector<GUI*>& anchors() const { return m_divider ? m_dividers : GetEntries(); }

    EntryParts<uiBMText> m_names;
    EntryParts<uiBMText> m_infos;
    EntryParts<uiBMText> m_prices;
    EntryParts<GUI> m_backs;
    EntryTemplate m_divider;
    EntryTemplate m_buy;
    std::vector<GUI*> m_dividers; // below the panel
    UINT m_goods = 0;
};
