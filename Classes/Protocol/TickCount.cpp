/*
 * Cuts wall-clock milliseconds to 32 bits, so the seconds derived from them run from -2147483 to
 * 2147483.
 */
#include "TickCount.h"

#include "Clock.h"

int32_t GetTickCount()
{
    engine::TimeOfDay now;
    if (!engine::timeOfDay(now))
        return 0;
    return static_cast<int32_t>(
        static_cast<uint32_t>(now.seconds * 1000 + now.microseconds / 1000));
}

int32_t GetTickCount2()
{
    return GetTickCount();
}

int32_t GetCurrentSecond()
{
    return GetTickCount2() / 1000;
}
