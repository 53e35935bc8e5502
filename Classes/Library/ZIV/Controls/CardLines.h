#pragma once

#include "GuiTypes.h"

#include <cstddef>
#include <vector>

// The distances in a row of cards.
struct CardSpacing
{
    LONG popup = 20;    // how much higher a checked card stands
    LONG column = 20;   // from a card to the next one of its line
    LONG maxColumn = 0; // a single line spreads out up to this; 0: it does not
    LONG line = 16;     // from a line to the next
    LONG lineLimit = 0; // cards of a line; 0: there is one line, without gaps between suits
    LONG suit = 4;      // more room before the first card of another suit
};

// Where the cards of a row stand: overlapping, in one line or several. All lines are full but the
// first.
class CardLines
{
public:
    // suits: of each card, in order. A card of 0 x 0 has an unknown size.
    CardLines(const CardSpacing& spacing, const tagSIZE& card, std::vector<BYTE> suits);

    bool IsOneLine() const;
    // The distance between the cards of a line, gaps aside.
    LONG GetColumn() const;
    // The place of each card, from the top left corner of them all. columns: the distances between
    // the cards of a single line, when they differ.
    std::vector<tagPOINT> GetPlaces(const std::vector<LONG>& columns = {}) const;
    // The size of all cards together, with the room that checked cards need to stand higher.
    tagSIZE GetSize() const;
    // The same for the whole row: it is always as wide as a full line when its cards can spread.
    tagSIZE GetRowSize() const;
    // What the cards that lie over it leave to be touched of a card, when all stand at these
    // places.
    tagRECT GetSeenPart(const std::vector<tagPOINT>& places, size_t index) const;

private:
    bool spreads() const { return m_spacing.maxColumn > 0 && m_limit > 0 && IsOneLine(); }
    bool startsLine(size_t index) const;
    std::vector<tagPOINT> places(const std::vector<LONG>& columns, LONG column) const;
    LONG widthOf(const std::vector<tagPOINT>& places) const;
    LONG fullWidth() const;

    CardSpacing m_spacing;
    tagSIZE m_card;
    std::vector<BYTE> m_suits;
    size_t m_limit;
};

// Makes room around one card of a line that is as wide afterwards: of the columns next to it, count
// become wide, and the others narrow. No column gets below least for that or above most.
std::vector<LONG> WidenColumns(const std::vector<LONG>& columns, size_t card, size_t count,
                               LONG least, LONG most);
