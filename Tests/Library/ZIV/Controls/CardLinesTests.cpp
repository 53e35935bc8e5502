/*
 * Checks the arithmetic that lays out cards, without a scene or any node. CardLines turns spacing,
 * card size and suits into places and sizes, and WidenColumns shares out the gaps around one card.
 * Places and sizes are compared as text, so a table row stays short and a failure is readable.
 */
#include "CardLines.h"

#include "BaseFunc.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

constexpr tagSIZE kCard{70, 100};

std::string listed(const std::vector<tagPOINT>& places)
{
    std::string text;
    for (const tagPOINT& place : places)
        text += GetFormatString("%d,%d ", place.x, place.y);
    return text;
}

std::string listed(const tagSIZE& size)
{
    return GetFormatString("%dx%d", size.cx, size.cy);
}

} // namespace

TEST(CardLinesTest, CardsStandInLinesWithGapsBetweenSuits)
{
    struct Row
    {
        CardSpacing spacing;
        std::vector<BYTE> suits;
        std::string places;
        std::string size;
        // The size of a full line, which can be wider than the cards in it.
        std::string rowSize;
    };
    // With lineLimit 10 a change of suit adds 4 to the step of 20, so 20 is followed by 44. A full
    // line is 9 * 20 + 70 = 250 wide. Four cards with one gap share (180 - 4) / 3, rounded down to
    // 58.
    const Row rows[] = {
        {{}, {}, "", "0x0", "0x0"},
        {{}, {1, 1, 2}, "0,0 20,0 40,0 ", "110x120", "110x120"},
        {{.lineLimit = 10}, {1, 1, 2, 2}, "0,0 20,0 44,0 64,0 ", "134x120", "134x120"},
        // The first line is the short one, and a new line needs no gap.
        {{.lineLimit = 3},
         {1, 1, 2, 2, 3, 3, 3, 3},
         "0,0 20,0 0,16 20,16 44,16 0,32 20,32 40,32 ",
         "114x152",
         "114x152"},
        // Few cards spread, in a row that stays as wide as a full one.
        {{.maxColumn = 40, .lineLimit = 10}, {0, 0, 0}, "0,0 40,0 80,0 ", "150x120", "250x120"},
        {{.maxColumn = 90, .lineLimit = 10},
         {0, 0, 0, 1},
         "0,0 58,0 116,0 178,0 ",
         "248x120",
         "250x120"},
        {{.maxColumn = 40, .lineLimit = 10}, {0}, "0,0 ", "70x120", "250x120"},
    };
    for (const Row& row : rows) {
        const CardLines lines(row.spacing, kCard, row.suits);
        EXPECT_EQ(listed(lines.GetPlaces()), row.places);
        EXPECT_EQ(listed(lines.GetSize()), row.size) << row.places;
        EXPECT_EQ(listed(lines.GetRowSize()), row.rowSize) << row.places;
    }
}

TEST(CardLinesTest, OnlyWhatOthersLeaveOfACardIsSeen)
{
    const CardLines lines({.lineLimit = 2}, kCard, {0, 0, 0});
    const std::vector<tagPOINT> places = lines.GetPlaces();
    // The second line covers the first card below 16, and the third card covers the second from 20
    // on.
    const tagRECT seen[] = {{0, 0, 70, 16}, {0, 16, 20, 116}, {20, 16, 90, 116}};
    for (size_t i = 0; i < 3; ++i)
        EXPECT_EQ(lines.GetSeenPart(places, i), seen[i]) << i;
}

TEST(CardLinesTest, RoomAroundACardComesFromTheOthers)
{
    using Columns = std::vector<LONG>;
    // Twelve cards have eleven gaps, and 11 * 12 = 132 must remain the sum however they are
    // widened.
    const Columns even(11, 12);
    const Columns around6{8, 8, 8, 9, 9, 30, 18, 18, 8, 8, 8};
    EXPECT_EQ(WidenColumns(even, 6, 3, 8, 30), around6);
    for (size_t card = 0; card < 12; ++card)
        for (size_t count = 1; count < 12; ++count) {
            const Columns widened = WidenColumns(around6, card, count, 8, 30);
            EXPECT_EQ(widened.size(), 11u);
            EXPECT_EQ(std::accumulate(widened.begin(), widened.end(), 0), 132);
        }
    EXPECT_EQ(WidenColumns({}, 0, 3, 8, 30), Columns());
}
