#pragma once

#include "CardLines.h"
#include "CardRow.h"
#include "DragCards.h"
#include "Part.h"

#include "TickTimer.h"

#include <functional>
#include <utility>

// A row of overlapping cards, as a player's hand. A tap checks a card, which then stands higher; a
// sweep checks several, and checked cards can be dragged out. Cards fly from one row to another.
//
// Sends GCMD_CARDS_SIZE, GCMD_CARDS_FLY_END, GCMD_CARDS_BANDED after a sweep, GCMD_CARDS_SORT_STEP,
// GCMD_CARDS_DROPPED, and for each tap GCMD_CARD_CLICK (w: which card, l: 1 when it is checked now)
// and GCMD_MOUSE_LBUTTON (l: its code).
//
// Setters that return something give the value before.
class uiPlayCards : public uiCardRow
{
    GUI_CLASS(uiPlayCards, GUI)
public:
    // How cards come to their places: at once, or in a slide, on which those that fly here may
    // fade.
    enum SlowStyle : BYTE { SLOW_NONE, SLOW_SLIDE, SLOW_FADE_IN, SLOW_FADE_OUT };
    // The second argument of FlyCards.
    enum FlyKind : BYTE { FLY_BY_MODE, FLY_UP };
    enum CARD_FLAG : BYTE { CARD_TOGETHER, CARD_ONE_BY_ONE };

    // ---- Checked cards

    // Checks these and unchecks all others. Gives how many are checked.
    UINT SetCheckedCards(const std::vector<BYTE>& codes);
    UINT SetCheckedCards(const BYTE* codes, UINT count) override;
    UINT ClearCheckedCards(); // gives how many were
    // Gives whether it was checked.
    BOOL SwitchCheckedCard(uiCard& card, BOOL check, BOOL now);

    // ---- Layout. The settings count from the next arrangement on.

    LONG SetPopupSpacing(LONG spacing) { return std::exchange(m_spacing.popup, spacing); }
    LONG GetPopupSpacing() const { return m_spacing.popup; }
    LONG SetColsSpacing(LONG spacing) { return std::exchange(m_spacing.column, spacing); }
    LONG GetColsSpacing() const; // larger where the cards spread
    // How far the cards of a single line may spread, and how much room they make for the one under
    // the finger. Less than the column spacing turns both off. Gives what counts now.
    LONG SetMaxColsSpacing(LONG spacing);
    BOOL IsColsSelfAdaption() const { return m_spacing.maxColumn != 0; }
    LONG SetLineSpacing(LONG spacing) { return std::exchange(m_spacing.line, spacing); }
    LONG GetLineSpacing() const { return m_spacing.line; }
    LONG SetLineLimit(LONG cards) { return std::exchange(m_spacing.lineLimit, cards); }
    LONG GetLineLimit() const { return m_spacing.lineLimit; }
    LONG SetWidenSuitSpacing(LONG spacing) { return std::exchange(m_spacing.suit, spacing); }
    LONG GetWidenSuitSpacing() const { return m_spacing.suit; }
    // Where the cards stand in a row that is larger: TextLayout values.
    void SetAlignType(LONG align) { m_horAlign = align; }
    LONG GetAlignType() const { return m_horAlign; }
    void SetAlignTypeH(LONG align) { m_verAlign = align; }
    LONG GetAlignTypeH() const { return m_verAlign; }
    // The column spacing with which a full line is so wide. Nothing for a row without a line limit
    // or with an unknown appearance.
    std::optional<LONG> CalMaxCols(LONG width) const;
    // The top left corner of all cards, in the row's parent.
    tagPOINT GetCardPos() const;
    LONG GetCardPosX() const { return GetCardPos().x; }
    LONG GetCardPosY() const { return GetCardPos().y; }
    tagPOINT GetAddCardPos(UINT cards) const override;
    void ArrangePositionByCards(BOOL now, BOOL restart) override;
    std::vector<uiCard*> GetCardPtrs() const override;

    // ---- Flights (PlayCardsFlights.cpp). Times are frames.

    BYTE SetSlowStyle(BYTE style) { return std::exchange(m_slowStyle, style); }
    BYTE GetSlowStyle() const { return m_slowStyle; }
    UINT SetSlowRates(UINT frames) { return std::exchange(m_frames, frames); }
    UINT GetSlowRates() const { return m_frames; }
    void SetMinSlowRates(UINT frames) { m_minFrames = frames; }
    UINT GetMinSlowRates() const { return m_minFrames; }
    void SetMaxSlowRates(UINT frames) { m_maxFrames = frames; }
    UINT GetMaxSlowRates() const { return m_maxFrames; }
    // When the cards leave. One of them is drawn for each flight:
    //     0 to 3    all at once; row after row; card after card; both
    //     4 to 7    the same, and each card takes a time of its own
    //     11 to 20  in groups of 1 to 10 cards, from all rows at once
    //     21 to 30  the same, row after row
    void SetFlyMode(const std::vector<LONG>& modes) { m_flyModes = modes; }
    const std::vector<LONG>& GetFlyMode() const { return m_flyModes; }
    // Cards that fly here show at once what they are there, not only when they land.
    void SetMoveReal(BOOL atOnce) { m_moveReal = atOnce; }
    BOOL IsMoveReal() const { return m_moveReal; }

    using Flights = std::vector<TFLYCARDDATA>;
    // FLY_UP: the other row shows its cards one by one, in the order of the flight. FALSE without a
    // fly mode.
    BOOL FlyCards(const Flights& flights, BYTE kind) override;
    // The three of which FlyCards chooses.
    BOOL FlyCards07(const Flights& flights, BOOL sameTime, BOOL cardsAtOnce, BOOL rowsAtOnce);
    BOOL FlyCards11To30(const Flights& flights, UINT group, BOOL rowsAtOnce);
    BOOL FlyCardsUp(const Flights& flights);
    // Takes a card out of the row: a checked one with this code, else another one, else any card,
    // which turns into it when it lands. Null from an empty row.
    uiCard* PickCardPtr(BYTE code, BOOL arrange, BOOL fromBack);
    void SendAllCardFlyEnd(LONG notifyId) override
    {
        SendChildCommand(GCMD_CARDS_FLY_END, 0, static_cast<LPARAM>(notifyId));
    }
    // Reported when all cards have come to their places; 0: nobody waits. Whoever waits already is
    // told now.
    void SetNotifyID(LONG id);
    LONG GetNotifyID() const { return m_notifyId; }

    // Whether the row shows its cards one by one, each after a pause in milliseconds.
    void SetCardFlag(CARD_FLAG flag);
    CARD_FLAG GetCardFlag() const { return showsOneByOne() ? CARD_ONE_BY_ONE : CARD_TOGETHER; }
    void SetUpFlyDelay(LONG pause) { m_pause = pause; }
    LONG GetUpFlyDelay() const { return m_pause; }
    // The suits, and the order in which the row shows its cards one by one. If it does so now, it
    // shows them again.
    BOOL SortUpCards(const TSORTUPCARDDATA& data) override;

    // ---- The player's finger (PlayCardsTouch.cpp). Points and rectangles are pixels of the
    // window.

    // Whether the row takes touches.
    void EnabledCurosr(BOOL enabled) { SetCapture(enabled); }
    BOOL IsEnabledCurosr() const { return IsCapture(); }
    void SetCheckRect(BOOL sweeps) { m_sweeps = sweeps; }
    BOOL GetCheckRect() const { return m_sweeps; }
    // No column gets narrower than this to make room for others. A sweep is at least as long.
    LONG SetMinColsSpacing(LONG spacing) { return std::exchange(m_minColumn, spacing); }
    LONG GetMinColsSpacing() const { return m_minColumn; }
    // Cards that stand wider than this need no more room.
    LONG SetCanColsSpacing(LONG spacing) { return std::exchange(m_canColumn, spacing); }
    LONG GetCanColsSpacing() const { return m_canColumn; }
    // How wide columns may get around the card under the finger, and how many do. 0: none.
    LONG SetWidenColsSpacing(LONG spacing) { return std::exchange(m_wideColumn, spacing); }
    LONG GetWidenColsSpacing() const { return m_wideColumn; }
    UINT SetWidenColsCount(UINT columns) { return std::exchange(m_widened, columns); }
    UINT GetWidenColsCount() const { return m_widened; }
    void ArrangeWidenPosition(const uiCard& card);
    // Whether a card lies there.
    BOOL HintTestCards(LONG x, LONG y) const { return cardAt(x, y) != nullptr; }
    // What the cards on top leave to be touched of a card.
    tagRECT GetCardRect(size_t index) const;
    // Marks the cards that a sweep meets. Without a rectangle the sweep is over: finish checks what
    // it met, or unchecks it when all were checked. A single card is left to the tap, and gives
    // FALSE.
    BOOL SetCheckedRect(const tagRECT* sweep, BOOL finish);

    // What shows the checked cards while they are dragged. Without it they can't be.
    void SetDragCards(uiDragCards* bundle);
    uiDragCards* GetDragCards() const { return m_bundle; }
    // 0: they fly back, 1: they vanish.
    BOOL FlyDragCards(BYTE action) override;
    void CancelDragCards();

    BOOL OnUpdate(FLOAT dt) override;
    void OnSize(LONG w, LONG h) override;
    void OnCursorDown(UINT button, LONG x, LONG y) override;
    void OnCursorUp(UINT button, LONG x, LONG y) override;
    void OnCursorCancel(UINT, LONG, LONG) override { loseFinger(); }
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    void OnAddCards() override { SetCardFlag(CARD_TOGETHER); }
    // The row has its new size, and the cards go to their places next.
    virtual void OnArrange() {}
    // Called before a drag begins. A derived class may call SetDragCards here.
    virtual void OnWillDrag() {}
    // What a tap does.
    void ClickCard(uiCard& card);

private:
    CardLines linesOf(const std::vector<uiCard*>& cards, size_t more = 0) const;
    tagPOINT cornerOf(const tagSIZE& size) const;
    void placeCards(const std::vector<uiCard*>& cards, const tagPOINT& corner, BOOL slide,
                    BOOL restart);
    void placeAllCards(BOOL slide, BOOL restart);

    // How the cards of a flight leave.
    struct Departure
    {
        bool ownTimes = false; // each card draws how long it takes
        bool oneByOne = false;
        // How many frames a card waits, after so many cards to its row and so many to the rows
        // before. Empty: none waits.
        std::function<UINT(UINT before, UINT earlier)> wait;
    };
    BOOL fly(const Flights& flights, const Departure& departure);
    void flyTo(uiPlayCards& target, const TFLYCARDDATA& flight, const Departure& departure,
               UINT earlier);
    void receive(const TFLYCARDDATA& flight, BOOL oneByOne);
    uiCard* handOver(uiPlayCards& target, BYTE code);
    void fade(uiCard& card, UINT delay) const;
    UINT drawFrames() const;
    void endFlight();
    bool showsOneByOne() const { return m_turns > 0; }
    void setTurns(const std::vector<BYTE>& order);
    void showNextCard();
    void placeShownCards();

    tagRECT toWindow(const tagRECT& part) const;
    uiCard* cardAt(LONG x, LONG y) const;
    void followFinger();
    void loseFinger();
    void dragChecked();
    std::vector<tagRECT> cardRects() const;
    std::vector<uiCard*> sweptCards() const;

    CardSpacing m_spacing;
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
    LONG m_notifyId = 0;
    std::vector<BYTE> m_order; // the place of each card when they are shown one by one
    size_t m_turns = 0;        // cards that are shown one by one
    size_t m_shown = 0;        // of them
    LONG m_pause = 240;
    CTickTimer m_nextTurn{this};

    BOOL m_sweeps = FALSE;
    LONG m_minColumn = 0;
    LONG m_canColumn = 0;
    LONG m_wideColumn = 0;
    UINT m_widened = 0;
    Part<uiCard> m_pressed; // while the finger is down
    tagPOINT m_pressedAt;
    bool m_mayDrag = false;
    std::optional<tagRECT> m_sweep;
    Part<uiDragCards> m_bundle;
};
