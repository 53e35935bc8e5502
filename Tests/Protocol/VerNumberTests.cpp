#include "TickCount.h"
#include "VerNumber.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

TEST(VerNumber, packsValidVersionsOnly)
{
    const struct
    {
        const char* text;
        int32_t packed;
    } cases[] = {
        {"1.2011.12.9", 5224329},
        {"2,2012,1,1", 2 * 4194304 + 2012 * 512 + 32 + 1},
        {"2.2011.12.09.7", 2 * 4194304 + 2011 * 512 + 12 * 32 + 9},
        {"2.2012.1", 0},
        {"3.2011.1.1", 0},
        {"1.1999.1.1", 0},
        {"1.9000.1.1", 0},
        {"1.2011.13.1", 0},
        {"1.2011.1.0", 0},
        {"", 0},
    };
    for (const auto& row : cases) {
        const CVerNumber version{std::string(row.text)};
        EXPECT_EQ(int32_t(version), row.packed) << row.text;
        EXPECT_EQ(version.isValid(), row.packed != 0) << row.text;
        EXPECT_EQ(std::string(version), row.packed ? row.text : "");
        if (row.packed) {
            const CVerNumber unpacked(row.packed);
            EXPECT_EQ(unpacked.getType(), version.getType());
            EXPECT_EQ(unpacked.getYear(), version.getYear());
            EXPECT_EQ(unpacked.getMonth(), version.getMonth());
            EXPECT_EQ(unpacked.getDay(), version.getDay());
        }
    }
    EXPECT_EQ(std::string(CVerNumber(5224329)), "1.2011.12.9");
    EXPECT_FALSE(CVerNumber(0xC00000 + 2011 * 512 + 33).isValid());
    EXPECT_FALSE(CVerNumber(-5224329).isValid());
}

TEST(VerNumber, comparesByDate)
{
    const CVerNumber older(1, 2011, 12, 9);
    const CVerNumber newer(1, 2012, 1, 1);
    EXPECT_TRUE(older < newer && older <= newer && newer > older && newer >= older);
    EXPECT_TRUE(older == CVerNumber(5224329) && !(older == newer));
    EXPECT_TRUE(CVerNumber(0) < older);
}

TEST(VerNumber, divideStringDropsEmptyPieces)
{
    std::vector<std::string> pieces = {"kept"};
    EXPECT_TRUE(DivideString("..a..b.", '.', pieces));
    EXPECT_EQ(pieces, (std::vector<std::string>{"kept", "a", "b"}));
}

TEST(TickCount, countsMilliseconds)
{
    const auto before = static_cast<uint32_t>(GetTickCount());
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    const uint32_t passed = static_cast<uint32_t>(GetTickCount2()) - before;
    EXPECT_GE(passed, 29u);
    EXPECT_LT(passed, 5000u);
}
