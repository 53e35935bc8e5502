/*
 * Opens fonts and renders single characters, cut down to their ink. Each family is opened once and
 * shared, so a size holds only until the next call for that family. Callers therefore ask for the
 * font again whenever they need a size.
 */
#include "Fonts.h"

#include <map>
#include <stdexcept>

namespace {

constexpr const char* kFolder = "/usr/share/fonts/opentype/noto/";
constexpr int kSimplifiedFace = 2; // of the collections

} // namespace

TTF_Font* openFont(const std::string& family, int size)
{
    static std::map<std::string, TTF_Font*> fonts;
    TTF_Font*& font = fonts[family];
    if (!font) {
        if (!TTF_WasInit())
            TTF_Init();
        font = TTF_OpenFontIndex((kFolder + family).c_str(), size, kSimplifiedFace);
        if (!font)
            throw std::runtime_error(std::string("install fonts-noto-cjk: ") + TTF_GetError());
    }
    // Needed for a font from the map too, which still has the size of the last call.
    TTF_SetFontSize(font, size);
    return font;
}

Ink renderInk(char32_t character, const std::string& family, int size)
{
    TTF_Font* font = openFont(family, size);
    Ink ink;
    int right = 0, bottom = 0;
    TTF_GlyphMetrics32(font, character, &ink.left, &right, &bottom, &ink.top, &ink.advance);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(font, character, {255, 255, 255, 255});
    // Without a surface the ink has no width, height or coverage, but keeps the metrics.
    if (!surface)
        return ink;

    const auto alpha = [surface](int x, int y) -> uint8_t {
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch;
        return reinterpret_cast<const uint32_t*>(row)[x] >> 24;
    };
    // The bounds start inside out. If no pixel has ink they stay so, the sizes become 0 and the
    // copying loops do not run.
    int left = surface->w, top = surface->h, end = 0, last = 0;
    for (int y = 0; y < surface->h; ++y)
        for (int x = 0; x < surface->w; ++x)
            if (alpha(x, y)) {
                left = std::min(left, x);
                top = std::min(top, y);
                end = std::max(end, x + 1);
                last = std::max(last, y + 1);
            }
    ink.width = std::max(0, end - left);
    ink.height = std::max(0, last - top);
    // The surface begins at the pen, or further left if the glyph reaches behind it. With a metric
    // of -2 and ink in column 0, left is -2.
    ink.left = left + std::min(0, ink.left);
    // The first row lies one ascent above the base line: an ascent of 28 and 5 empty rows give 23.
    ink.top = TTF_FontAscent(font) - top;
    for (int y = top; y < last; ++y)
        for (int x = left; x < end; ++x)
            ink.coverage.push_back(alpha(x, y));
    SDL_FreeSurface(surface);
    return ink;
}
