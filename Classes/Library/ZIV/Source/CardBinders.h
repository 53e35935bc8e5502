#pragma once

#include "CardsList.h"
#include "PlayCards.h"
#include "TVKeyBinder.h"
#include "TextBinders.h"

#include "BaseFunc.h"

// A control that is as large as the cards in it: the layout only says where it stands.
template <class Base> class CardBinder : public Base
{
public:
    BOOL ArrangeBinderEx() override { return CBinder::SetStartPos(); }
};

inline constexpr auto kSetGroup = [](auto& control, BYTE group) {
    control.SetGroupID(group, TRUE);
};

// ---- The cards that the player drags out of a row

inline constexpr std::tuple kDragCardsAttributes{
    attribute<"ColsSpacing">(UINT{20}, &uiDragCards::SetColsSpacing),
    attribute<"DefGroupID">(BYTE{0}, kSetGroup),
};
class CDragCardsCfg : public Record<CCfg, kDragCardsAttributes>
{
};
class CCfgDragCards : public CardBinder<EmptyControlBinder<uiDragCards, CDragCardsCfg>>
{
};

// ---- A row of cards

inline constexpr std::tuple kPlayCardsAttributes{
    attribute<"PopupSpacing">(UINT{20}, &uiPlayCards::SetPopupSpacing),
    attribute<"ColsSpacing">(UINT{20}, &uiPlayCards::SetColsSpacing),
    // Unless it is -1, a full line fills the parent but for this margin.
    attribute<"ToScreenSpacing">(LONG{-1}),
    attribute<"MinColsSpacing">(UINT{10}, &uiPlayCards::SetMinColsSpacing),
    attribute<"CanColsSpacing">(UINT{13}, &uiPlayCards::SetCanColsSpacing),
    attribute<"LineSpacing">(UINT{16}, &uiPlayCards::SetLineSpacing),
    attribute<"LineLimit">(UINT{0}, &uiPlayCards::SetLineLimit),
    attribute<"FlyStyle">(BYTE{uiPlayCards::SLOW_SLIDE}, &uiPlayCards::SetSlowStyle),
    attribute<"FlyRate">(UINT{10}, &uiPlayCards::SetSlowRates),
    attribute<"MaxFlyRate">(UINT{30}, &uiPlayCards::SetMaxSlowRates),
    attribute<"MinFlyRate">(UINT{3}, &uiPlayCards::SetMinSlowRates),
    attribute<"HorLayout">(LONG{TEXT_CENTER}, &uiPlayCards::SetAlignType),
    attribute<"VerLayout">(LONG{TEXT_CENTER}, &uiPlayCards::SetAlignTypeH),
    attribute<"CheckRect">(TRUE, &uiPlayCards::SetCheckRect),
    attribute<"DefGroupID">(BYTE{0}, kSetGroup),
    attribute<"FlyMode">("0", // or several, with commas
                         [](uiPlayCards& row, const char* text) {
                             std::vector<LONG> modes;
                             CBaseFunc::stovn(text, ",", modes);
                             row.SetFlyMode(modes);
                         }),
    attribute<"FlyReal">(TRUE, &uiPlayCards::SetMoveReal),
    attribute<"MaxColsSpacing">(UINT{0}, &uiPlayCards::SetMaxColsSpacing),
    attribute<"WidenCols">(UINT{4}, &uiPlayCards::SetWidenColsCount),
    attribute<"SuitSpacing">(UINT{4}, &uiPlayCards::SetWidenSuitSpacing),
    attribute<"DragGui">(""), // key of the DragCard that shows its cards while they are dragged
};
class CPlayCardsCfg : public Record<CCfg, kPlayCardsAttributes>
{
};
// The TV remote walks along the cards; the one with the focus glows.
class CCfgPlayCards : public TVKeyBinder<CardBinder<EmptyControlBinder<uiPlayCards, CPlayCardsCfg>>>
{
public:
    void OnUpdateScale() override;

protected:
    void PlaceControl() override;
    void OnArrange() override;
    void OnWillDrag() override;

    bool OnTVFocus() override { return !GetCardPtrs().empty(); }
    void OnTVFocusLost() override { ClearSlow(TRUE); }
    void OnKeyLeft() override { walk(GetCardPtrs().size() - 1); }
    void OnKeyRight() override { walk(1); }
    void OnKeyOK() override;
    GUI* GetFocusGui() override { return focusCard(); }
    void RefreshTVFocus() override;
    void ClearSlow(BOOL now); // no card glows

private:
    uiCard* focusCard();
    void walk(size_t steps);
};

// ---- Strips of cards to choose from

inline constexpr std::tuple kCardsListAttributes{
    attribute<"ColsSpacing">(UINT{20}, &uiCardsList::SetColsSpacing),
    attribute<"DefGroupID">(BYTE{0}, &uiCardsList::SetDefGroupID),
    attribute<"DisX">(LONG{0}), // kept for layouts that have it
    attribute<"DisY">(LONG{150}, &uiCardsList::SetDistanceY),
    attribute<"StartXHor">(LONG{10}, &uiCardsList::SetStartXHor),
    attribute<"StartYVer">(LONG{10}, &uiCardsList::SetStartYVer),
};
class CCardsListCfg : public Record<CStyleCtrlCfg, kCardsListAttributes>
{
};
class CCfgCardsList : public CardBinder<ControlBinder<uiCardsList, CCardsListCfg>>
{
public:
    BOOL CreateChildren() override;

protected:
    void OnArrange() override { Arrange(); }
};
