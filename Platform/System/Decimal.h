#pragma once

#include <string_view>

namespace engine {

// The number that a text begins with, as strtod reads it but always with a point: the Java machine
// sets the user's locale for the whole process, and half of Europe writes 0,5. 0 without a number.
double decimal(std::string_view text);

} // namespace engine
