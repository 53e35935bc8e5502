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

    virtual void OnEventSetRender(GUI& control, const BASIC::EventSetRender& event);
    virtual void OnEventReStartAni(GUI& control, const BASIC::EventReStartAni& event);
    virtual void OnEventSetSize(GUI& control, const BASIC::EventSize& event);
    virtual void OnEventGetSize(GUI& control, BASIC::EventSize& event);
    virtual void OnEventSetStartPos(GUI& control, const BASIC::EventStartPos& event);
    virtual void OnEventGetStartPos(GUI& control, BASIC::EventStartPos& event);
    virtual void OnEventSetGUIFrame(GUI& control, const BASIC::EventSetGUIFrame& event);
    virtual void OnEventSetChipAni(GUI& control, const BASIC::EventSetChipAni& event);

    virtual void OnEventSetEnabled(uiButton& button, const BASIC::EventSetEnabled& event);
    virtual int OnEventSetText(GUI& text, const BASIC::EventSetText& event);
    virtual void OnEventSetMovingText(IMovingText& text, const BASIC::EventSetMovingText& event);
    virtual void OnEventSetNumberUI(INumber& number, const BASIC::EventSetNumberUI& event);
    virtual void OnEventSetClock(IClock& clock, const BASIC::EventSetClock& event);
    virtual void OnEventKillClock(IClock& clock, const BASIC::EventKillClock& event);
    virtual void OnEventSetScrollRange(IScrollBar& bar, const BASIC::EventScrollRange& event);
    virtual void OnEventGetScrollRange(IScrollBar& bar, BASIC::EventScrollRange& event);
    virtual void OnEventSetScrollPos(IScrollBar& bar, const BASIC::EventScrollPos& event);
    virtual void OnEventGetScrollPos(IScrollBar& bar, BASIC::EventScrollPos& event);
    // No control of a layout shows these; the answer tells whether the key is there.
    virtual void OnEventSetEndPlaneItem(GUI&, const BASIC::EventEndPlaneUpdateItem&) {}
    virtual void OnEventSetEndPlaneItemRest(GUI&, const BASIC::EventSetEndPlaneItemRest&) {}

    virtual void OnEventSetCards(IPlayCards& row, const BASIC::EventCards& event);
    virtual void OnEventGetCards(IPlayCards& row, BASIC::EventCards& event);
    virtual void OnEventSetCheckedCards(IPlayCards& row, const BASIC::EventCards& event);
    virtual void OnEventGetCheckedCards(IPlayCards& row, BASIC::EventCards& event);
    virtual void OnEventGetCheckedCardsEx(IPlayCards& row, BASIC::EventCards& event);
    // These four answer 1.
    virtual int OnEventFlyCards(IPlayCards* row, const BASIC::EventFlyCards& event);
    virtual int OnEventFlyCardsEx(IPlayCards* row, const BASIC::EventFlyCardsEx& event);
    virtual int OnEventArrangeCards(IPlayCards& row, const BASIC::EventArrangeCards& event);
    virtual int OnEventFlyDragCards(IPlayCards* row, const BASIC::EventFlyDragCards& event);
    virtual void OnEventCardsListClearItem(ICardsList& list, const BASIC::EventCardsListClearItem&);
    virtual void OnEventCardsListAppendItem(ICardsList& list,
                                            const BASIC::EventCardsListAppendItem& event);

    virtual void OnEventSetHandMahs(IHandMahUI& hand, const BASIC::EventSetHandMahs& event);
    virtual void OnEventSetCombMahs(ICombMahUI& comb, const BASIC::EventSetCombMahs& event);
    virtual void OnEventSetOutMahs(IOutMahUI& discards, const BASIC::EventSetOutMahs& event);
    virtual void OnEventSetMahWalls(IWallMahUI& wall, const BASIC::EventSetWallMahs& event);
    virtual void OnEventSetPlayerMahs(IPlayerMahUI& seat, const BASIC::EventSetPlayerMahs& event);
    virtual void OnEventRequestPlayerMahsData(IPlayerMahUI& seat,
                                              BASIC::EventRequestPlayerMahsData& event);
    virtual void OnEventOutChosenMah(IPlayerMahUI& seat, const BASIC::EventOutChosenMah& event);
    virtual void OnEventSetClearCombList(ICombMahListUI& list, const BASIC::EventSetClearCombList&);
    virtual void OnEventSetAddCombListItem(ICombMahListUI& list,
                                           const BASIC::EventSetAddCombListItem& event);
    virtual void OnEventSetShowingMah(IShowingMahjong& shown,
                                      const BASIC::EventSetShowingMahs& event);
    virtual int OnEventFlyShowingMah(IShowingMahjong& shown,
                                     const BASIC::EventFlyShowingMah& event);
    // The tiles of a seat, or its discards.
    virtual int OnEventSetEnableOut(GUI& view, const BASIC::EventSetEnableOut& event);
    virtual int OnEventSetHintMahsExist(GUI& view, const BASIC::EventSetHintMahsExist& event);
    virtual int OnEventSetHintMahsAlready4(GUI& view, const BASIC::EventSetHintMahsAlready4& event);

private:
    IPlayCards* findRow(const char (&key)[64]);
};
