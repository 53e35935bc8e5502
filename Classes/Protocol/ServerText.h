#pragma once

#include "Charset.h"

#include <cstdint>
#include <string>
#include <string_view>

// Our texts are UTF-8; those of the platform's servers, of their messages and of the room list
// are not.
inline std::string toServerText(const std::string& utf8)
{
    return convertCharset(utf8, "UTF-8", "GB18030");
}

// Null is empty.
inline std::string fromServerText(const char* text)
{
    return text ? convertCharset(text, "GB18030", "UTF-8") : std::string();
}

// The start of a text in the servers' encoding: at most so many bytes, without half a character at
// the end. A character has one byte, or two, or four when the second one is a digit.
inline std::string_view cutServerText(std::string_view text, std::size_t longest)
{
    std::size_t end = 0;
    while (end < text.size()) {
        const bool isLong = end + 1 < text.size() && text[end + 1] >= '0' && text[end + 1] <= '9';
        const std::size_t length = static_cast<uint8_t>(text[end]) <= 0x80 ? 1 : isLong ? 4 : 2;
        if (end + length > longest)
            break;
        end += length;
    }
    return text.substr(0, end);
}
