/*
 * Counts and cuts UTF-8 texts by one test: whether a byte starts a character or continues one.
 */
#include "Utf8.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr int kLongestFormat = 1023;

bool isContinuation(char byte)
{
    return (byte & 0xc0) == 0x80;
}

} // namespace

UINT utf8CharCount(const char* text)
{
    UINT characters = 0;
    for (; *text; ++text)
        characters += !isContinuation(*text);
    return characters;
}

UINT utf8PrefixBytes(const char* text, UINT characters)
{
    UINT bytes = 0;
    // Stops at the start of the first character too many, so the last one kept is complete.
    for (; text[bytes]; ++bytes)
        if (!isContinuation(text[bytes]) && characters-- == 0)
            break;
    return bytes;
}

UINT utf8FirstCharBytes(const char* text)
{
    if (!*text)
        return 0;
    UINT bytes = 1;
    while (isContinuation(text[bytes]))
        ++bytes;
    return bytes;
}

UINT utf8LastCharBytes(const char* text, UINT bytes)
{
    UINT continuation = 0;
    while (continuation < bytes && isContinuation(text[bytes - 1 - continuation]))
        ++continuation;
    return std::min(continuation + 1, bytes);
}

std::string formatText(const char* format, va_list arguments)
{
    char text[kLongestFormat + 2]; // the byte behind the limit shows whether it splits a character
    const int length = std::vsnprintf(text, sizeof text, format, arguments);
    // vsnprintf returns a negative number on failure and the uncut length for a long text; both
    // end up within 0 to 1023.
    int end = std::clamp(length, 0, kLongestFormat);
    // If "é" fills bytes 1022 and 1023, the end moves from 1023 back to 1022 and drops it whole.
    while (end > 0 && isContinuation(text[end]))
        --end;
    return {text, static_cast<size_t>(end)};
}
