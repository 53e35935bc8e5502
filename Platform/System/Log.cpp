#include "Log.h"

#include <cstdarg>
#include <cstdio>
#include <string>

namespace engine {

void log(std::string_view text)
{
    std::string line(text);
    // A terminal obeys what follows an escape, even in a server's text. U+009B is one, too.
    for (size_t at = 0; (at = line.find_first_of("\x1b\xc2", at)) != line.npos; ++at)
        if (line[at] == '\x1b' || static_cast<unsigned char>(line[at + 1]) < 0xa0)
            line[at] = '?';
    std::printf("D/debug: %s%s", line.c_str(), line.ends_with('\n') ? "" : "\n");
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
