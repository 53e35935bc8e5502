#include "Charset.h"

#include <array>
#include <cerrno>
#include <cstring>
#include <iconv.h>

std::string convertCharset(std::string_view text, const char* from, const char* to)
{
    const iconv_t converter = iconv_open(to, from);
    if (converter == reinterpret_cast<iconv_t>(-1))
        return {};
    const char* replacement = std::strcmp(to, "UTF-8") == 0 ? "\uFFFD" : "?";
    std::string result;
    std::array<char, 1024> buffer;
    char* input = const_cast<char*>(text.data());
    std::size_t left = text.size();
    while (left > 0) {
        char* output = buffer.data();
        std::size_t room = buffer.size();
        const std::size_t converted = iconv(converter, &input, &left, &output, &room);
        const int reason = errno;
        result.append(buffer.data(), output);
        if (converted != static_cast<std::size_t>(-1) || reason == E2BIG)
            continue;
        result += replacement;
        ++input;
        --left;
    }
    iconv_close(converter);
    return result;
}
