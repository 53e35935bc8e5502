#include "TableClock.h"

#include <ctime>
#include <optional>

namespace {

std::optional<int32_t> s_stoppedAt;

} // namespace

int32_t tableTime()
{
    return s_stoppedAt ? *s_stoppedAt : static_cast<int32_t>(time(nullptr));
}

void setTableTime(int32_t seconds)
{
    s_stoppedAt = seconds;
}
