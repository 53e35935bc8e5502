#include "TableClock.h"

#include <ctime>
#include <optional>

namespace {

std::optional<int32_t> s_setTo;

} // namespace

int32_t tableTime()
{
    return s_setTo ? *s_setTo : static_cast<int32_t>(time(nullptr));
}

void setTableTime(int32_t seconds)
{
    s_setTo = seconds;
}
