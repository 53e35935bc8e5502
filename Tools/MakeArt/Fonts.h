#pragma once

#include <SDL_ttf.h>

#include <cstdint>
#include <string>
#include <vector>

// Families of the package fonts-noto-cjk, in the forms of mainland China.
inline const std::string kSans = "NotoSansCJK-Regular.ttc";
inline const std::string kSansBold = "NotoSansCJK-Bold.ttc";
inline const std::string kSerif = "NotoSerifCJK-Bold.ttc";

// What a character leaves on the paper, without any margin.
struct Ink
{
    int left = 0; // from the pen
    int top = 0;  // from the base line, upwards
    int width = 0;
    int height = 0;
    int advance = 0;
    std::vector<uint8_t> coverage;

    uint8_t at(int x, int y) const { return coverage[static_cast<size_t>(y) * width + x]; }
};

TTF_Font* openFont(const std::string& family, int size);
Ink renderInk(char32_t character, const std::string& family, int size);
