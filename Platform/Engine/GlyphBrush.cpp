#include "GlyphBrush.h"

#include "Font.h"
#include "Gl.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <utility>

namespace engine {

namespace {

// Neither turned nor mirrored, and as much larger across as down.
bool keepsShapes(const Transform& transform)
{
    constexpr float kNothing = 1e-3f;
    return std::abs(transform.b) < kNothing && std::abs(transform.c) < kNothing &&
           transform.d > 0 && std::abs(transform.a - transform.d) < kNothing;
}

// Part of a Latin word or of a number. Chinese characters all have the same width.
bool isLetter(char32_t character)
{
    return character > U' ' && character < 0x2e80;
}

// A wide mark with its ink at the left edge, where it would run into a letter before it.
bool leansLeft(char32_t character)
{
    return std::u32string_view(U"）】》」』，。、；：！？").find(character) !=
           std::u32string_view::npos;
}

} // namespace

GlyphBrush::GlyphBrush(SeenSize& seen, const std::string& font, float size, Point topLeft)
    : m_topLeft(topLeft)
{
    const Transform toScreen = gl::toScreen();
    const float seenSize = size * std::hypot(toScreen.c, toScreen.d);
    const int wanted = std::max(1, static_cast<int>(std::lround(seenSize)));
    const int pixels = seen.update(wanted);
    m_font = &Font::at(font, pixels);
    m_pixel = size / static_cast<float>(pixels);
    m_isSharp = pixels == wanted && keepsShapes(toScreen);
    m_scale = toScreen.d;
    const Point corner = toScreen.apply(topLeft);
    m_corner = {std::round(corner.x), std::round(corner.y)};
}

// Every character goes on whole pixels and keeps its distance from the first one, also while the
// text moves. Inside a word it follows the letter before as the font wants it at this size: single
// letters that are rounded to their places would stand in uneven gaps.
Point GlyphBrush::inPixels(char32_t character, Point pen)
{
    constexpr float kMostOff = 2;
    Point place{std::round(pen.x * m_scale), std::round(pen.y * m_scale)};
    const bool followsLetter = isLetter(std::exchange(m_before, character)) && m_end.y == place.y;
    if (followsLetter && (isLetter(character) || leansLeft(character)))
        place.x = std::clamp(m_end.x, place.x - kMostOff, place.x + kMostOff);
    m_end = {place.x + static_cast<float>(m_font->advance(character)), place.y};
    return place;
}

void GlyphBrush::draw(char32_t character, Point pen, Colour colour, uint8_t opacity, float scale)
{
    const Point place = inPixels(character, pen);
    const GlyphPicture& glyph = m_font->picture(character);
    if (!glyph.page)
        return;
    const bool isSharp = m_isSharp && scale == 1;
    const Point corner = isSharp
                             ? m_corner + Point{place.x + glyph.corner.x, -place.y - glyph.corner.y}
                             : m_topLeft + Point{pen.x + glyph.corner.x * m_pixel,
                                                 -pen.y - glyph.corner.y * m_pixel};
    const float pixel = isSharp ? 1 : m_pixel;
    const Size box{glyph.rect.width * pixel, glyph.rect.height * pixel};
    const float growX = box.width * (scale - 1) / 2, growY = box.height * (scale - 1) / 2;
    const float left = corner.x - growX, right = corner.x + box.width + growX;
    const float top = corner.y + growY, bottom = corner.y - box.height - growY;

    const Size page = glyph.page->size();
    const float u = glyph.rect.x / page.width, v = glyph.rect.y / page.height;
    const float u2 = u + glyph.rect.width / page.width, v2 = v + glyph.rect.height / page.height;
    gl::Corner corners[] = {{{left, top}, {u, v}},
                            {{right, top}, {u2, v}},
                            {{left, bottom}, {u, v2}},
                            {{right, bottom}, {u2, v2}}};
    for (gl::Corner& each : corners)
        each.setColour(colour, opacity);
    (isSharp ? gl::quadOnScreen : gl::quad)(*glyph.page, kPremultiplied, corners);
}

} // namespace engine
