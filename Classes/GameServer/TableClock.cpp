/*
 * Gives the time of day until a value is set or stepped, which then stands still until changed.
 */
#include "TableClock.h"

#include <ctime>

namespace {

std::optional<int32_t> s_setTo;
bool s_isRepeatable = false;

} // namespace

int32_t tableTime()
{
    return s_setTo ? *s_setTo : static_cast<int32_t>(time(nullptr));
}

void setTableTime(std::optional<int32_t> seconds)
{
    s_setTo = seconds;
    s_isRepeatable = seconds.has_value();
}

void passTableSecond()
{
    // Also stops a running clock, but leaves isTableRepeatable as it was.
    s_setTo = tableTime() + 1;
}

bool isTableRepeatable()
{
    return s_isRepeatable;
}
