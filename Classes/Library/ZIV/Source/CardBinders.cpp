#include "CardBinders.h"

#include <algorithm>

// ---- A row of cards

void CCfgPlayCards::PlaceControl()
{
    Arrange();
    RegisterUpdateScale();
}

// The parent may be wider or narrower now.
void CCfgPlayCards::OnUpdateScale()
{
    const LONG margin = GetRecord().Get<"ToScreenSpacing">();
    if (margin == -1 || !GetParent())
        return;
    const auto width = static_cast<LONG>(static_cast<FLOAT>(GetParent()->GetGuiW()) / GetScaleX());
    const auto given = static_cast<LONG>(GetRecord().Get<"ColsSpacing">());
    SetColsSpacing(CalMaxCols(width - margin).value_or(given));
}

void CCfgPlayCards::OnArrange()
{
    Arrange();
    if (IsKeyEnable())
        RefreshTVFocus();
}

// It may stand anywhere in the layout, also after the row.
void CCfgPlayCards::OnWillDrag()
{
    if (!GetCfg())
        return;
    if (auto* bundle = dynamic_cast<uiDragCards*>(FindGuiFromRoot(GetRecord().Get<"DragGui">())))
        SetDragCards(bundle);
}

// The last one when there are fewer cards than before.
uiCard* CCfgPlayCards::focusCard()
{
    const std::vector<uiCard*> cards = GetCardPtrs();
    if (cards.empty())
        return nullptr;
    m_nFocusIndex = static_cast<BYTE>(std::min<size_t>(m_nFocusIndex, cards.size() - 1));
    return cards[m_nFocusIndex];
}

void CCfgPlayCards::ClearSlow(BOOL now)
{
    for (uiCard* card : GetCardPtrs())
        card->SlowHideGlow(now);
}

void CCfgPlayCards::RefreshTVFocus()
{
    SetTVCircleFocus(nullptr);
    ClearSlow(TRUE);
    if (uiCard* card = focusCard())
        card->SlowShowGlow(TRUE);
}

void CCfgPlayCards::walk(size_t steps)
{
    if (const size_t cards = GetCardPtrs().size())
        MoveTVFocus(static_cast<UINT>((m_nFocusIndex + steps) % cards));
}

void CCfgPlayCards::OnKeyOK()
{
    if (uiCard* card = focusCard())
        ClickCard(*card);
}

// ---- Strips of cards to choose from

BOOL CCfgCardsList::CreateChildren()
{
    const BOOL created = CardBinder::CreateChildren();
    SetLPClose(FindPart<uiButton>("KW_CARDS_LIST_CLOSE"));
    SetLPNameText(FindPart<uiBMText>("KW_CARDS_LIST_NAME_TEXT"));
    return created;
}
