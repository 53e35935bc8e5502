#pragma once

#include <cstdint>

// The name under which a received message is traced, null for one that the game doesn't know.
const char* protocolName(uint16_t id);
