#pragma once

#include "GuiTypes.h"

#include <string>
#include <vector>

// What the UI commands ask of the controls: of each class only what a command calls. The control
// derives from its interface beside its GUI base, and the commands find it by that.

// uiClock
struct IClock
{
    // Only 1 to 99 seconds start it.
    virtual void SetClock(UINT id, UINT seconds) = 0;
    virtual void SetLocal(int16_t local) = 0; // points at that side of the screen
    virtual void KillClock(UINT id) = 0;

protected:
    ~IClock() = default;
};

// uiMovingText
struct IMovingText
{
    virtual BOOL PushOneText(const std::string& text) = 0;

protected:
    ~IMovingText() = default;
};

// uiNumber
struct INumber
{
    // Takes effect with the next number.
    virtual void SetGroupType(BYTE group) = 0;
    virtual BOOL SetNumber(LONG number, BOOL isSigned) = 0;

protected:
    ~INumber() = default;
};

// uiScrollBar
struct IScrollBar
{
    virtual BOOL SetScrollRange(LONG range, LONG page, LONG line) = 0;
    virtual BOOL SetScrollPos(LONG position) = 0;
    virtual LONG GetScrollRange() const = 0;
    virtual LONG GetScrollPage() const = 0;
    virtual LONG GetScrollLine() const = 0;
    virtual LONG GetScrollPos() const = 0;

protected:
    ~IScrollBar() = default;
};

struct IPlayCards;

// Cards that fly from one row to another.
struct TFLYCARDDATA
{
    std::vector<BYTE> cards;
    std::vector<BYTE> order; // the place of each in the target row
    std::vector<BYTE> suits;
    IPlayCards* target = nullptr; // null: the cards only leave
    LONG notifyId = 0;            // the target reports it when all have arrived
};

struct TSORTUPCARDDATA
{
    std::vector<BYTE> order; // of the cards that are shown
    std::vector<BYTE> suits; // of all cards
};

// uiPlayCards, a row of cards
struct IPlayCards
{
    virtual UINT SetCards(const std::vector<BYTE>& cards, BOOL arrange) = 0;
    virtual UINT SetCards(const BYTE* cards, UINT count, BOOL arrange) = 0;
    // Appends to the list; the next two replace it.
    virtual UINT GetCards(std::vector<BYTE>& cards) = 0;
    virtual UINT GetCheckedCards(std::vector<BYTE>& cards) = 0;
    virtual UINT GetCheckedCardsEx(std::vector<BYTE>& cards) = 0; // and all between them
    virtual UINT SetCheckedCards(const BYTE* cards, UINT count) = 0;
    virtual BOOL FlyCards(const std::vector<TFLYCARDDATA>& flights, BYTE mode) = 0;
    virtual BOOL FlyDragCards(BYTE action) = 0;
    virtual void SendAllCardFlyEnd(LONG notifyId) = 0;
    virtual BOOL SortUpCards(const TSORTUPCARDDATA& data) = 0;

protected:
    ~IPlayCards() = default;
};

// uiCardsList
struct ICardsList
{
    virtual void ClearItems() = 0;
    virtual BOOL AppendOneItem(const std::vector<BYTE>& cards, const std::string& text,
                               LONG value) = 0;

protected:
    ~ICardsList() = default;
};
