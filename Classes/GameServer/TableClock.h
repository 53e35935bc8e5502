#pragma once

#include <cstdint>

// The clock of every table, in whole seconds. Only the difference of two readings means anything.
int32_t tableTime();

// Stops the clock at a second: tests and tools turn it by hand.
void setTableTime(int32_t seconds);
