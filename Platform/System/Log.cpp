#include "Log.h"

#include <cstdarg>
#include <cstdio>

namespace engine {

void log(std::string_view text)
{
    std::printf("D/debug: %.*s%s", static_cast<int>(text.size()), text.data(),
                text.ends_with('\n') ? "" : "\n");
    std::fflush(stdout);
}

void logf(const char* format, ...)
{
    char line[2048];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(line, sizeof line, format, arguments);
    va_end(arguments);
    log(line);
}

} // namespace engine
