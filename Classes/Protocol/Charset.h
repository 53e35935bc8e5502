#pragma once

#include <string>
#include <string_view>

// Text conversion with the C library, for programs without a shell: tools, and a table that runs
// alone. What cannot be converted becomes the replacement character or "?", as the shell does it.
std::string convertCharset(std::string_view text, const char* from, const char* to);
