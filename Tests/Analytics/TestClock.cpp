#include "TestClock.h"

#include "Clock.h"

// Stands in for the engine's: the linker takes the program's own function first.
bool engine::timeOfDay(TimeOfDay& now)
{
    now.seconds = TestClock::now() / 1000;
    now.microseconds = static_cast<int32_t>(TestClock::now() % 1000 * 1000);
    return true;
}
