#pragma once

#include "SysFunc.h"

#include <string>

// Our texts are UTF-8; those of the platform's servers, of their messages and of the room list
// are not.
inline std::string toServerText(const std::string& utf8)
{
    std::string text;
    SysFunc::UTF_8ToGB_18030_2000(utf8.c_str(), text);
    return text;
}

// Null is empty.
inline std::string fromServerText(const char* text)
{
    std::string utf8;
    SysFunc::GB_18030_2000ToUTF_8(text, utf8);
    return utf8;
}
