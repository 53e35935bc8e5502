/*
 * Asks gettimeofday for the wall clock and writes to the output only after it succeeded.
 */
#include "Clock.h"

#include <sys/time.h>

namespace engine {

bool timeOfDay(TimeOfDay& now)
{
    timeval value;
    if (gettimeofday(&value, nullptr) != 0)
        return false;
    now.seconds = value.tv_sec;
    now.microseconds = static_cast<int32_t>(value.tv_usec);
    return true;
}

} // namespace engine
