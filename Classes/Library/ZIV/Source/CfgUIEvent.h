#pragma once

#include "CfgUI.h"
#include "ControlInterfaces.h"
#include "LayoutEvents.h"
#include "TileViewInterfaces.h"

class uiButton;

namespace BASIC = ClientInterface::EVENT::BASIC;

// A layout that also runs the commands of LayoutEvents.h.
//
// The handlers say what they need. One is called only with a record of the exact length, and with
// the control that the record's key names. When there is none of that kind, the command is refused;
// a handler that takes a pointer gets null instead. It answers 0 unless it gives another answer.
class CCfgUIEvent : public CCfgUI
{
public:
    int Invoke(UINT id, void* record, UINT length) override;

    void OnEventSetRender(GUI& control, const BASIC::EventSetRender& event);
    void OnEventReStartAni(GUI& control, const BASIC::EventReStartAni& event);
    void OnEventSetSize(GUI& control, const BASIC::EventSize& event);
    void OnEventGetSize(GUI& control, BASIC::EventSize& event);
    void OnEventSetStartPos(GUI& control, const BASIC::EventStartPos& event);
    void OnEventGetStartPos(GUI& control, BASIC::EventStartPos& event);
    void OnEventSetGUIFrame(GUI& control, const BASIC::EventSetGUIFrame& event);
    void OnEventSetChipAni(GUI& control, const BASIC::EventSetChipAni& event);

    void OnEventSetEnabled(uiButton& button, const BASIC::EventSetEnabled& event);
    int OnEventSetText(GUI& text, const BASIC::EventSetText& event);
    void OnEventSetMovingText(IMovingText& text, const BASIC::EventSetMovingText& event);
    void OnEventSetNumberUI(INumber& number, const BASIC::EventSetNumberUI& event);
    void OnEventSetClock(IClock& clock, const BASIC::EventSetClock& event);
    void OnEventKillClock(IClock& clock, const BASIC::EventKillClock& event);
    void OnEventSetScrollRange(IScrollBar& bar, const BASIC::EventScrollRange& event);
    void OnEventGetScrollRange(IScrollBar& bar, BASIC::EventScrollRange& event);
    void OnEventSetScrollPos(IScrollBar& bar, const BASIC::EventScrollPos& event);
    void OnEventGetScrollPos(IScrollBar& bar, BASIC::EventScrollPos& event);
    // No control of a layout shows these; the answer tells whether the key is there.
    virtual void OnEventSetEndPlaneItem(GUI&, const BASIC::EventEndPlaneUpdateItem&) {}
    virtual void OnEventSetEndPlaneItemRest(GUI&, const BASIC::EventSetEndPlaneItemRest&) {}

    void OnEventSetCards(IPlayCards& row, const BASIC::EventCards& event);
    void OnEventGetCards(IPlayCards& row, BASIC::EventCards& event);
    void OnEventSetCheckedCards(IPlayCards& row, const BASIC::EventCards& event);
    void OnEventGetCheckedCards(IPlayCards& row, BASIC::EventCards& event);
    void OnEventGetCheckedCardsEx(IPlayCards& row, BASIC::EventCards& event);
    // These four answer 1.
    int OnEventFlyCards(IPlayCards* row, const BASIC::EventFlyCards& event);
    int OnEventFlyCardsEx(IPlayCards* row, const BASIC::EventFlyCardsEx& event);
    int OnEventArrangeCards(IPlayCards& row, const BASIC::EventArrangeCards& event);
    int OnEventFlyDragCards(IPlayCards* row, const BASIC::EventFlyDragCards& event);
    void OnEventCardsListClearItem(ICardsList& list, const BASIC::EventCardsListClearItem&);
    void OnEventCardsListAppendItem(ICardsList& list, const BASIC::EventCardsListAppendItem& event);

    void OnEventSetHandMahs(IHandMahUI& hand, const BASIC::EventSetHandMahs& event);
    void OnEventSetCombMahs(ICombMahUI& comb, const BASIC::EventSetCombMahs& event);
    void OnEventSetOutMahs(IOutMahUI& discards, const BASIC::EventSetOutMahs& event);
    void OnEventSetMahWalls(IWallMahUI& wall, const BASIC::EventSetWallMahs& event);
    void OnEventSetPlayerMahs(IPlayerMahUI& seat, const BASIC::EventSetPlayerMahs& event);
    void OnEventRequestPlayerMahsData(IPlayerMahUI& seat, BASIC::EventRequestPlayerMahsData& event);
    void OnEventOutChosenMah(IPlayerMahUI& seat, const BASIC::EventOutChosenMah& event);
    void OnEventSetClearCombList(ICombMahListUI& list, const BASIC::EventSetClearCombList&);
    void OnEventSetAddCombListItem(ICombMahListUI& list,
                                   const BASIC::EventSetAddCombListItem& event);
    void OnEventSetShowingMah(IShowingMahjong& shown, const BASIC::EventSetShowingMahs& event);
    int OnEventFlyShowingMah(IShowingMahjong& shown, const BASIC::EventFlyShowingMah& event);
    // The tiles of a seat, or its discards.
    int OnEventSetEnableOut(GUI& view, const BASIC::EventSetEnableOut& event);
    int OnEventSetHintMahsExist(GUI& view, const BASIC::EventSetHintMahsExist& event);
    int OnEventSetHintMahsAlready4(GUI& view, const BASIC::EventSetHintMahsAlready4& event);

private:
    IPlayCards* findRow(const char (&key)[64]);
};
