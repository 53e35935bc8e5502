#pragma once

#include "Geometry.h"

#include <cstdint>
#include <string>

namespace engine {

class Font;

// The size in pixels at which a text is seen. While that changes with every frame, as in a panel
// that grows, the text is stretched; then its characters are drawn anew.
class SeenSize
{
public:
    int update(int pixels)
    {
        if (m_chosen == 0 || m_last == pixels)
            m_chosen = pixels;
        return m_last = pixels, m_chosen;
    }

private:
    int m_chosen = 0;
    int m_last = 0;
};

// Draws the characters of a text for the pixels that they take on the screen, so that they are
// sharp in every window. Made in a node's draw, for one call of it.
class GlyphBrush
{
public:
    // Pens are measured from topLeft, which is in the space of the node that draws; size is that of
    // the font in the same space.
    GlyphBrush(SeenSize& seen, const std::string& font, float size, Point topLeft);

    // In the order of the text. pen: on the base line, y down. scale: about the character's middle.
    void draw(char32_t character, Point pen, Colour colour, uint8_t opacity, float scale = 1);

private:
    Point inPixels(char32_t character, Point pen);

    Font* m_font;
    Point m_topLeft;
    float m_pixel;  // of a glyph's picture, as it is in the node
    bool m_isSharp; // pixels of pictures go on pixels of the screen
    float m_scale;  // to the screen
    Point m_corner; // the text's on the screen
    // The character before, and where its pen ended, in pixels of the screen.
    char32_t m_before = 0;
    Point m_end;
};

} // namespace engine
