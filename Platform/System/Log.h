#pragma once

#include <string_view>

namespace engine {

// One line to the standard output, which is the log here. The text is taken as it is, never as a
// format.
void log(std::string_view text);

// printf-style form for texts of our own. Never pass a peer's or a file's text as the format.
void logf(const char* format, ...) __attribute__((format(printf, 1, 2)));

} // namespace engine
