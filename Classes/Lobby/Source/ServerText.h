#pragma once

#include "SysFunc.h"

#include <string>

// A text of the platform's servers, or of the room list, in UTF-8. Null is empty.
inline std::string fromServer(const char* text)
{
    std::string result;
    if (text)
        SysFunc::GB_18030_2000ToUTF_8(text, result);
    return result;
}
