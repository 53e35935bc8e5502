#pragma once

#include <algorithm>
#include <string_view>

// Puts a text into a field of a record, which ends it with a NUL. What doesn't fit is cut off, but
// never inside a character.
template <size_t Size> void putText(char (&field)[Size], std::string_view utf8)
{
    const auto isInsideCharacter = [&](size_t place) {
        return place > 0 && place < utf8.size() && (utf8[place] & 0xC0) == 0x80;
    };
    size_t length = std::min(utf8.size(), Size - 1);
    while (isInsideCharacter(length))
        --length;
    std::copy_n(utf8.data(), length, field);
    std::fill(field + length, field + Size, '\0');
}
