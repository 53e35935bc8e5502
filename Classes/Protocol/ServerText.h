#pragma once

#include "Charset.h"

#include <string>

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
