#pragma once

#include <cstdint>

// The clock of every table, in whole seconds. Only the difference of two readings means anything.
int32_t tableTime();

// From now on the clock moves only when it is set. An offline table sets it a second on with every
// tick.
void setTableTime(int32_t seconds);
