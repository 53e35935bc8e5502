#pragma once

#include "Card.h"
#include "ControlInterfaces.h"

#include <optional>
#include <vector>

// Which cards a row has. Where they stand is up to the derived class.
//
// arrange: the cards go to their places. What gives a number gives how many cards it was about.
class uiCardRow : public GUI, public IPlayCards
{
public:
    UINT SetCards(const std::vector<BYTE>& codes, BOOL arrange) override;
    UINT SetCards(const BYTE* codes, UINT count, BOOL arrange) override;
    UINT GetCards(std::vector<BYTE>& codes) override;
    UINT CountCards() const { return static_cast<UINT>(GetCardPtrs().size()); }

    // To the end of the row, on top of the others.
    UINT AddFrontCards(const std::vector<BYTE>& codes, BOOL arrange);
    // To its start, below the others.
    UINT AddBackCards(const std::vector<BYTE>& codes, BOOL arrange);
    BOOL AddCard(BYTE code, BOOL arrange) { return AddFrontCards({code}, arrange) == 1; }
    // To the end. A card of another row leaves that one. FALSE for null.
    BOOL AddCardPtr(uiCard* card, BOOL arrange);

    UINT DeleteAllCards(BOOL arrange);
    // So many from the start of the row, or from its end.
    UINT DeleteFrontCards(UINT count, BOOL arrange);
    UINT DeleteBackCards(UINT count, BOOL arrange);
    UINT DeleteCheckedCards(BOOL arrange);
    // As many cards as there are codes. When no card has a code, the first of the others goes for
    // it, or the last.
    UINT DeleteCards(const std::vector<BYTE>& codes, BOOL arrange);
    UINT DeleteForceCards(const std::vector<BYTE>& codes, BOOL arrange);

    // These replace the list. Ex: also the cards between checked ones.
    UINT GetCheckedCards(std::vector<BYTE>& codes) override;
    UINT GetCheckedCardsEx(std::vector<BYTE>& codes) override;
    UINT GetUnCheckedCards(std::vector<BYTE>& codes) const;
    UINT CountCheckedCards() const { return static_cast<UINT>(cardsThatAre(TRUE).size()); }

    // The cards in the order in which the row shows them. Hidden ones take no part in it.
    virtual std::vector<uiCard*> GetCardPtrs() const;
    // The place of a card among them.
    std::optional<size_t> GetCardPtrIndex(const GUI* card) const;
    // The next one in drawing order, or the one before. For null the first or the last.
    uiCard* GetNextCard(uiCard* card) const;
    uiCard* GetPrevCard(uiCard* card) const;

    // The group of the appearance. Without redraw, the cards take it with the next update.
    void SetGroupID(BYTE group, BOOL redraw);
    BYTE GetGroupID() const { return m_group; }
    void UpdateAllCards();
    void SetChildrenCapture(BOOL capture); // whether the cards take touches
    void ShowChildrenGlow(BOOL show);      // the mark of a sweep, on all cards

    // now: without slides. restart: slides that are still under way end where the card is.
    virtual void ArrangePositionByCards(BOOL now, BOOL restart) = 0;
    // Where so many new cards appear in the row, before they go to their places.
    virtual tagPOINT GetAddCardPos(UINT cards) const = 0;

protected:
    // Cards come that are not part of a flight.
    virtual void OnAddCards() {}

private:
    UINT addCards(const std::vector<BYTE>& codes, GUI* above, BOOL arrange);
    UINT deleteCards(const std::vector<uiCard*>& cards, BOOL arrange);
    UINT deleteCodes(const std::vector<BYTE>& codes, bool lastOfOthers, BOOL arrange);
    std::vector<uiCard*> cardsThatAre(BOOL checked) const;
    uiCard* findCard(GUI* child, GUI* (GUI::*step)(GUI*) const) const;

    BYTE m_group = 0;
};
