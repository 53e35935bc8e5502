#pragma once

#include "Geometry.h"
#include "Texture.h"

#include <SDL_ttf.h>

#include <string>
#include <string_view>
#include <unordered_map>

namespace engine {

// The picture of a character, white, in a texture that it shares with others.
struct GlyphPicture
{
    Ref<Texture> page; // null when there is nothing to see
    Rect rect;
    Point corner; // its top left one, from the pen on the base line, y down
};

// A font at one size, with every character that it was asked for.
class Font
{
public:
    Font(TTF_Font* file, int pixels) : m_file(file), m_pixels(pixels) {}

    // Names are those of Text. The reference is good until trim.
    static Font& at(const std::string& name, int pixels);
    // Whether this very font is installed: every name is answered with some font.
    static bool isInstalled(std::string_view family);
    // Forgets all characters once there are many.
    static void trim();

    int advance(char32_t character);
    int width(std::u32string_view text);
    const GlyphPicture& picture(char32_t character);

private:
    TTF_Font* m_file; // null on a machine without fonts
    int m_pixels;
    std::unordered_map<char32_t, int> m_advances;
    std::unordered_map<char32_t, GlyphPicture> m_pictures;
};

} // namespace engine
