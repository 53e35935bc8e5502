#pragma once

#include <string>

// Writes font.fnt and font.png with the characters of the list, a UTF-8 text file.
void makeFont(const std::string& folder, const std::string& characters);
