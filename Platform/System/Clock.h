#pragma once

#include <cstdint>

namespace engine {

struct TimeOfDay
{
    int64_t seconds = 0; // since 1970, wall clock
    int32_t microseconds = 0;
};

// False when the system has no answer; the output is then left alone.
bool timeOfDay(TimeOfDay& now);

} // namespace engine
