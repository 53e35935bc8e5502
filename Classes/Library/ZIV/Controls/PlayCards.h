#pragma once

#include "Card.h"
#include "CardLines.h"
#include "ControlInterfaces.h"
#include "DragCards.h"
#include "Part.h"

#include "TickTimer.h"

#include <optional>
#include <vector>

// A row of overlapping cards, as a player's hand. A tap checks a card, which then stands higher; a
// sweep checks several, and checked cards can be dragged out. Cards fly from one row to another.
//
// Sends GCMD_CARDS_SIZE, GCMD_CARDS_FLY_END, GCMD_CARDS_BANDED after a sweep, GCMD_CARDS_SORT_STEP,
// GCMD_CARDS_DROPPED, and for each tap GCMD_CARD_CLICK (w: which card, l: 1 when it is checked now)
// and GCMD_MOUSE_LBUTTON (l: its code).
class uiPlayCards : public GUI, public IPlayCards
{
    GUI_CLASS(uiPlayCards, GUI)
public:
    // How cards come to their places: at once, or in a slide, on which those that fly here may
    // fade.
    enum SlowStyle : BYTE { SLOW_NONE, SLOW_SLIDE, SLOW_FADE_IN, SLOW_FADE_OUT };
    // The second argument of FlyCards.
    enum FlyKind : BYTE { FLY_BY_MODE, FLY_UP };

    // ---- Cards

    // All of these give how many cards they were about.
    UINT SetCards(const std::vector<BYTE>& codes, BOOL arrange) override;
    UINT SetCards(const BYTE* codes, UINT count, BOOL arrange) override;
    UINT GetCards(std::vector<BYTE>& codes) override;
    UINT DeleteAllCards(BOOL arrange);
    // Deletes as many cards as there are codes. When no card has a code, the first of the others is
    // deleted.
    UINT DeleteCards(const std::vector<BYTE>& codes, BOOL arrange);
    // The cards in the order in which the row shows them.
    std::vector<uiCard*> GetCardPtrs() const;

    // Checks these cards and unchecks all others. Returns how many are checked.
    UINT SetCheckedCards(const BYTE* codes, UINT count) override;
    UINT GetCheckedCards(std::vector<BYTE>& codes) override;
    UINT GetCheckedCardsEx(std::vector<BYTE>& codes) override;
    void SwitchCheckedCard(uiCard& card, BOOL check, BOOL now);

    // ---- Layout. The settings count from the next arrangement on.

    void SetGroupID(BYTE group); // of the appearance
    void SetPopupSpacing(LONG spacing) { m_spacing.popup = spacing; }
    void SetColsSpacing(LONG spacing) { m_spacing.column = spacing; }
    // How far the cards of a single line may stand apart, and how much room they make for the one
    // under the finger. 0: they keep the column spacing.
    void SetMaxColsSpacing(LONG spacing) { m_spacing.maxColumn = spacing; }
    void SetLineSpacing(LONG spacing) { m_spacing.line = spacing; }
    void SetLineLimit(LONG cards) { m_spacing.lineLimit = cards; }
    void SetWidenSuitSpacing(LONG spacing) { m_spacing.suit = spacing; }
    // Where the cards stand in a row that is larger: TextLayout values.
    void SetAlignType(LONG align) { m_horAlign = align; }
    void SetAlignTypeH(LONG align) { m_verAlign = align; }
    // The column spacing with which a full line is so wide. Nothing for a row without a line limit
    // or with an unknown appearance.
    std::optional<LONG> CalMaxCols(LONG width) const;

    // now: without slides. restart: slides that are still under way end where the card is.
    void ArrangePositionByCards(BOOL now, BOOL restart);

    // ---- Flights (PlayCardsFlights.cpp). Times are frames.

    void SetSlowStyle(BYTE style) { m_slowStyle = style; }
    void SetSlowRates(UINT frames) { m_frames = frames; }
    void SetMinSlowRates(UINT frames) { m_minFrames = frames; }
    void SetMaxSlowRates(UINT frames) { m_maxFrames = frames; }
    // When the cards leave. One of them is drawn for each flight:
    //     0 to 3    all at once; row after row; card after card; both
    //     4 to 7    the same, and each card takes a time of its own
    //     11 to 20  in groups of 1 to 10 cards, from all rows at once
    //     21 to 30  the same, row after row
    void SetFlyMode(const std::vector<LONG>& modes) { m_flyModes = modes; }
    // Cards that fly here show at once what they are there, not only when they land.
    void SetMoveReal(BOOL atOnce) { m_moveReal = atOnce; }
    // FLY_UP: the other row shows its cards one by one, in the order of the flight. FALSE without a
    // fly mode.
    BOOL FlyCards(const std::vector<TFLYCARDDATA>& flights, BYTE kind) override;
    // The suits, and in a row that shows its cards one by one their order: it shows them again.
    BOOL SortUpCards(const TSORTUPCARDDATA& data) override;
    void SendAllCardFlyEnd(LONG notifyId) override
    {
        SendChildCommand(GCMD_CARDS_FLY_END, 0, static_cast<LPARAM>(notifyId));
    }

    // ---- The player's finger (PlayCardsTouch.cpp)

    void SetCheckRect(BOOL sweeps) { m_sweeps = sweeps; }
    // No column gets narrower than this to make room for others. A sweep is at least as long.
    void SetMinColsSpacing(LONG spacing) { m_minColumn = spacing; }
    // Cards that stand wider than this need no more room.
    void SetCanColsSpacing(LONG spacing) { m_canColumn = spacing; }
    void SetWidenColsCount(UINT columns) { m_widened = columns; }
    // What shows the checked cards while they are dragged. Without it they can't be.
    void SetDragCards(uiDragCards* bundle);
    // 0: they fly back, 1: they vanish.
    BOOL FlyDragCards(BYTE action) override;

    BOOL OnUpdate(FLOAT dt) override;
    void OnSize(LONG w, LONG h) override;
    void OnCursorDown(UINT button, LONG x, LONG y) override;
    void OnCursorUp(UINT button, LONG x, LONG y) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    // The row has its new size, and the cards go to their places next.
    virtual void OnArrange() {}
    // Called before a drag begins. A derived class may call SetDragCards here.
    virtual void OnWillDrag() {}
    // What a tap does.
    void ClickCard(uiCard& card);

private:
    std::vector<uiCard*> findCards() const;
    CardLines linesOf(const std::vector<uiCard*>& cards) const;
    tagPOINT cornerOf(const tagSIZE& size) const;
    void placeCards(const std::vector<uiCard*>& cards, const tagPOINT& corner, BOOL slide,
                    BOOL restart);
    void placeAllCards(BOOL slide, BOOL restart);

    void flyTo(uiPlayCards& target, const TFLYCARDDATA& flight, LONG mode, UINT earlier);
    void receive(const TFLYCARDDATA& flight, BOOL oneByOne);
    uiCard* handOver(uiPlayCards& target, BYTE code);
    UINT drawFrames() const;
    void setNotifyId(LONG id);
    void endFlight();
    bool showsOneByOne() const { return m_turns > 0; }
    void setTurns(const std::vector<BYTE>& order);
    void showNextCard();
    void placeShownCards();

    void widenAround(const uiCard& card);
    tagPOINT toRow(const tagPOINT& window) const;
    uiCard* cardAt(LONG x, LONG y) const;
    void followFinger();
    void loseFinger();
    void dragChecked();
    void cancelDrag();
    std::vector<uiCard*> sweptCards() const;
    bool endSweep();

    CardSpacing m_spacing;
    BYTE m_group = 0;
    LONG m_horAlign = TEXT_CENTER;
    LONG m_verAlign = TEXT_CENTER;
    std::vector<LONG> m_columns; // while there is more room around a card

    BYTE m_slowStyle = SLOW_SLIDE;
    UINT m_frames = 10;
    UINT m_minFrames = 3;
    UINT m_maxFrames = 30;
    std::vector<LONG> m_flyModes;
    BOOL m_moveReal = TRUE;
    bool m_sliding = false; // since the last arrangement
    LONG m_notifyId = 0;    // for the end of the flight; 0: nobody waits for it
    size_t m_turns = 0;     // cards that are shown one by one
    size_t m_shown = 0;     // of them
    CTickTimer m_nextTurn{this};

    BOOL m_sweeps = FALSE;
    LONG m_minColumn = 0;
    LONG m_canColumn = 0;
    UINT m_widened = 0;
    Part<uiCard> m_pressed; // while the finger is down
    tagPOINT m_pressedAt;   // in the row
    bool m_mayDrag = false;
    std::optional<tagRECT> m_sweep; // in the row
    Part<uiDragCards> m_bundle;
};
