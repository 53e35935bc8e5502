/*
 * Checks that decimal() reads the number a text begins with, after blanks and a sign, and gives 0
 * where there is none or it overflows.
 */
#include "Decimal.h"

#include <gtest/gtest.h>

#include <utility>

TEST(DecimalTest, ANumberIsReadFromTheBeginningOfItsText)
{
    constexpr std::pair<const char*, double> kTexts[] = {
        {"0.95", 0.95}, {" \t+1.5x", 1.5}, {"-2", -2},     {"6.5 inch", 6.5},
        {".5", 0.5},    {"3.", 3},         {"1e-2", 0.01}, {"0,5", 0},
        {"0x10", 0},    {"1e999", 0},      {"", 0},        {" + 1", 0}};
    for (const auto& [text, number] : kTexts)
        EXPECT_EQ(number, engine::decimal(text)) << '"' << text << '"';
}
