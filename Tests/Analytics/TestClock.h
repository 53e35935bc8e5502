#pragma once

#include <cstdint>

// The clock that the game reads; it moves only when a test says so.
class TestClock
{
public:
    static void forward(int milliseconds) { s_now += milliseconds; }
    static int64_t now() { return s_now; }

private:
    // Just before the game's 32-bit clock turns negative.
    static inline int64_t s_now = INT32_MAX - 100;
};
