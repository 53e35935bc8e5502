#include "Log.h"

#include <cstdarg>
#include <cstdio>
#include <string>

namespace engine {

void log(std::string_view text)
{
    std::string line(text);
    // A terminal obeys control characters, even in a server's text. U+0080 to U+009F are some, too.
    for (size_t at = 0; at < line.size(); ++at) {
        const auto byte = static_cast<unsigned char>(line[at]);
        const auto next = static_cast<unsigned char>(line[at + 1]);
        if (byte == 0xc2 ? next < 0xa0 : byte < ' ' && byte != '\n' && byte != '\t')
            line[at] = '?';
    }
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
