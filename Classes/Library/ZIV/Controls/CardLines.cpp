/*
 * Works out where overlapping cards stand, from nothing but their number, their suits and the
 * distances. One walk over the cards, places(), gives the positions, and the widths, the gaps and
 * the spread column are all read off its result. WidenColumns is separate: it makes a list of
 * columns that GetPlaces can take in place of the even distance.
 */
#include "CardLines.h"

#include <algorithm>
#include <numeric>
#include <utility>

CardLines::CardLines(const CardSpacing& spacing, const tagSIZE& card, std::vector<BYTE> suits)
    : m_spacing(spacing), m_card(card), m_suits(std::move(suits)),
      m_limit(static_cast<size_t>(std::max(spacing.lineLimit, 0)))
{
}

bool CardLines::IsOneLine() const
{
    return m_limit == 0 || m_suits.size() <= m_limit;
}

bool CardLines::startsLine(size_t index) const
{
    if (index == 0 || m_limit == 0)
        return index == 0;
    // The first line takes the remainder. With 20 cards and a limit of 8 it has 4, so lines start
    // at 0, 4 and 12; with 16 there is no remainder and they start at 0 and 8.
    const size_t firstLine = m_suits.size() % m_limit;
    return index >= firstLine && (index - firstLine) % m_limit == 0;
}

std::vector<tagPOINT> CardLines::places(const std::vector<LONG>& columns, LONG column) const
{
    std::vector<tagPOINT> places;
    tagPOINT place;
    for (size_t i = 0; i < m_suits.size(); ++i) {
        if (i > 0 && startsLine(i)) {
            place = {0, place.y + m_spacing.line};
        } else if (i > 0) {
            // A suit that changes at the start of a line gets no gap, since x begins at 0 there.
            const bool newSuit = m_limit > 0 && m_suits[i] != m_suits[i - 1];
            place.x += i <= columns.size() ? columns[i - 1] : column;
            place.x += newSuit ? m_spacing.suit : 0;
        }
        places.push_back(place);
    }
    return places;
}

std::vector<tagPOINT> CardLines::GetPlaces(const std::vector<LONG>& columns) const
{
    return places(columns, GetColumn());
}

LONG CardLines::widthOf(const std::vector<tagPOINT>& places) const
{
    LONG width = 0;
    for (const tagPOINT& place : places)
        width = std::max(width, place.x + m_card.cx);
    return width;
}

LONG CardLines::fullWidth() const
{
    const LONG columns = static_cast<LONG>(m_limit) - 1;
    // Gaps between suits can make a row wider than a full line without them, so the larger one
    // counts. This must not use GetPlaces, which asks GetColumn and so would come back here
    // without end.
    return std::max(columns * m_spacing.column + m_card.cx, widthOf(places({}, m_spacing.column)));
}

LONG CardLines::GetColumn() const
{
    // A single card has no column, and the division below would be by 0.
    if (!spreads() || m_suits.size() < 2)
        return m_spacing.column;
    const auto columns = static_cast<LONG>(m_suits.size() - 1);
    // With columns of 0, the x of the last card is the sum of the gaps. Limit 10, column 20,
    // maxColumn 50, cards 80 wide: a full line is 260. Five cards with one gap of 4 get (260 - 80
    // - 4) / 4 = 44; three without a gap would get 90 and are held at 50.
    const LONG gaps = places({}, 0).back().x;
    const LONG spread = (fullWidth() - m_card.cx - gaps) / columns;
    return std::min(std::max(spread, m_spacing.column), m_spacing.maxColumn);
}

tagSIZE CardLines::GetSize() const
{
    if (m_suits.empty())
        return {};
    const std::vector<tagPOINT> places = GetPlaces();
    return {widthOf(places), places.back().y + m_card.cy + m_spacing.popup};
}

tagSIZE CardLines::GetRowSize() const
{
    const tagSIZE size = GetSize();
    return spreads() && !m_suits.empty() ? tagSIZE{fullWidth(), size.cy} : size;
}

tagRECT CardLines::GetSeenPart(const std::vector<tagPOINT>& places, size_t index) const
{
    const tagPOINT place = places[index];
    const size_t next = index + 1;
    const bool covered = next < places.size() && !startsLine(next);
    // As all lines after the first are full, the last m_limit cards are the last line. Cards above
    // it show only the strip down to the next line.
    const bool lastLine = IsOneLine() || index + m_limit >= places.size();
    return {place.x, place.y,
            covered ? std::min(places[next].x, place.x + m_card.cx) : place.x + m_card.cx,
            place.y + (lastLine ? m_card.cy : m_spacing.line)};
}

// ---- Columns of different widths

namespace {

// In whole pixels. Those that are left over go to the first columns, or to the last.
void share(std::vector<LONG>& columns, LONG total, size_t count, bool moreToFirst)
{
    // 10 pixels for 3 columns give 4, 3, 3, or 3, 3, 4 when the last get more. With a count of 0
    // the loop doesn't run, so nothing is divided.
    const auto parts = static_cast<LONG>(count);
    for (LONG i = 0; i < parts; ++i) {
        const LONG fromNearEnd = moreToFirst ? i : parts - 1 - i;
        columns.push_back(total / parts + (fromNearEnd < total % parts ? 1 : 0));
    }
}

} // namespace

std::vector<LONG> WidenColumns(const std::vector<LONG>& columns, size_t card, size_t count,
                               LONG least, LONG most)
{
    std::vector<LONG> widened;
    // Each side keeps its total, so the card itself and both ends of the line stay where they are.
    // Four columns of 20 after the card, two of them wide, least 10, most 40: near is min(80, 80 -
    // 20) = 60, which gives 30, 30, 10, 10. Before the card it is the mirror image.
    const auto addSide = [&](size_t first, size_t end, size_t wide, bool right) {
        const size_t all = end - first;
        const LONG total = std::accumulate(columns.begin() + static_cast<std::ptrdiff_t>(first),
                                           columns.begin() + static_cast<std::ptrdiff_t>(end), 0);
        if (all <= wide || total <= least * static_cast<LONG>(all))
            return share(widened, total, all, right);
        const LONG near =
            std::min(most * static_cast<LONG>(wide), total - least * static_cast<LONG>(all - wide));
        if (!right)
            share(widened, total - near, all - wide, right);
        share(widened, near, wide, right);
        if (right)
            share(widened, total - near, all - wide, right);
    };
    // The card's own column is one of those after it, and shows more of it.
    const bool inFirstHalf = card < (columns.size() + 1) / 2;
    // An odd count leaves one column more for the side after the card. An even one is split in
    // halves, except in the first half of the line, where that side gets two more: 4 become 1 and
    // 3.
    const size_t before = count % 2 == 1 ? count / 2 : count / 2 - (inFirstHalf ? 1 : 0);
    addSide(0, card, before, false);
    addSide(card, columns.size(), count - before, true);
    return widened;
}
