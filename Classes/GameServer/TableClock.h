#pragma once

#include <cstdint>
#include <optional>

// The clock of every table, in whole seconds. Only the difference of two readings means anything.
int32_t tableTime();

// From now on the clock moves only when it is set, and hands are dealt as the time says, so that a
// test can repeat them. No seconds: the time of day again.
void setTableTime(std::optional<int32_t> seconds);
bool isTableRepeatable();

// The window of an offline table sets the clock a second on with every tick.
void passTableSecond();
