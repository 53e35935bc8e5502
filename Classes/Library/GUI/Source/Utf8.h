#pragma once

#include "GuiTypes.h"

#include <cstdarg>
#include <string>

// Lengths of texts in characters. All texts end with NUL.
UINT utf8CharCount(const char* text);
// Bytes of the first characters; of the whole text when it has no more.
UINT utf8PrefixBytes(const char* text, UINT characters);
// 0 for an empty text.
UINT utf8FirstCharBytes(const char* text);
UINT utf8LastCharBytes(const char* text, UINT bytes);

// As printf, up to 1023 bytes and never half a character.
std::string formatText(const char* format, va_list arguments);
