#pragma once

#include <cstdint>

// The game's millisecond clock. It wraps around and follows the wall clock, so only the
// difference of two readings means anything: subtract them as unsigned numbers.
int32_t GetTickCount();
int32_t GetTickCount2();

int32_t GetCurrentSecond();
