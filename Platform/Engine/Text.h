#pragma once

#include "Geometry.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class TextAlign { Left = 0, Centre = 1, Right = 2 };

// Which lines a box shows that isn't as high as the text.
enum class TextLines {
    Centred, // in its middle; of too many the first ones
    Typed    // from its top; of too many the last ones, where somebody is writing
};

// A node that shows a text, whatever draws it.
class LabelProtocol
{
public:
    virtual ~LabelProtocol() = default;
    virtual void setString(const char* text) = 0;
    virtual const char* getString() = 0;
};

// A text whose characters have their places. GlyphBrush draws it.
struct PlacedText
{
    struct Glyph
    {
        char32_t character;
        Point pen; // on the base line, from the top left corner, y down
    };
    std::vector<Glyph> glyphs;
    Point end; // the pen behind the last one
    Size size;
};

// Font names: a font file, absolute or among the resources; every other name gives the font with
// Chinese glyphs, in the cut that it mentions: "Bold" or "Serif Bold". A line is 1.25 times as high
// as the font size.
class Text
{
public:
    // Box 0 x 0: as large as the text. Otherwise exactly the box, lines wrapped inside it; a side
    // of 0 is free. Lines that the box has no room for are left out.
    static PlacedText place(const std::string& text, Size box, TextAlign align,
                            const std::string& font, float size,
                            TextLines shown = TextLines::Centred);
    // Of the text without a box. Cheap: advances are remembered.
    static Size measure(const std::string& text, const std::string& font, float size);

    // Bytes that are not UTF-8 become U+FFFD, one each.
    static std::u32string decode(std::string_view utf8);
};

} // namespace engine
