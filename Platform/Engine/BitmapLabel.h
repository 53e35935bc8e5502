#pragma once

#include "GlyphBrush.h"
#include "Sprite.h"
#include "Text.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct Glyph
{
    Rect rect; // in the atlas, pixels from its top left
    float offsetX = 0;
    float offsetY = 0;
    float advance = 0;
};

// A text description of a font (".fnt") and its atlas.
struct BitmapFont
{
    float lineHeight = 0; // common to all lines, pixels
    float base = 0;       // from the top of a line to its base line
    float size = 0;       // of the characters, pixels
    std::map<uint32_t, Glyph> glyphs;
    std::map<std::pair<uint32_t, uint32_t>, float> kerning;
    // The font that the atlas was made of, when it is installed: then it draws the characters
    // itself, sharper than any atlas can, and the atlas is null.
    std::string outlines;
    Ref<Texture> atlas;

    // How far a character moves the pen, alone and in its line behind the one before it.
    float advance(char32_t character) const;
    float advance(std::u32string_view line, size_t index) const;

    // Null when the file or its atlas is missing or broken. Kept until purge.
    static std::shared_ptr<const BitmapFont> load(const std::string& file);
    static void purge();
};

// One sprite for each character, as a child tagged with the character's index. Characters that the
// atlas lacks (names and chat can hold any) are drawn by the platform's font, in the same line.
class BitmapLabel : public Node, public LabelProtocol
{
public:
    // Width 0: one line for each line of the text.
    virtual bool init(const char* text, const char* fontFile, TextAlign align, float width);

    // A file that can't be read changes nothing.
    void setFont(const std::string& file);
    void setString(const char* text) override;
    const char* getString() override { return m_text.c_str(); }

    // Lays the text out anew.
    virtual void setWidth(float width);
    float lineWidth() const { return m_width; }
    // Break between any two characters, not only at blanks.
    void setCharacterWrap(bool on);
    void setAlign(TextAlign align);
    TextAlign align() const { return m_align; }
    // The plain setter: the glyphs stay where they are.
    void setAnchor(Point anchor) override { Node::setAnchor(anchor); }

    void setColour(Colour colour) override;
    void setOpacity(uint8_t opacity) override;
    void draw() override;

    // Null for a line break, a blank at which a line was broken, and outside the text.
    Sprite* glyph(int index) const;
    const BitmapFont* font() const { return m_font.get(); }

protected:
    // The next character would overflow the line width. The line holds the characters that fit,
    // without blanks at its end. True ends the text with this line as it has been changed, false
    // goes on in the next one. Only asked in character wrap, never for a width of 0.
    virtual bool updateEndEllipsis(std::u32string& /*line*/) { return false; }
    void layOut();

private:
    struct Line
    {
        std::u32string text;
        size_t first; // index of its first character in the text
    };

    std::vector<Line> breakLines();
    bool wrap(std::u32string_view text, size_t begin, size_t end, std::vector<Line>& lines);
    float widthOf(std::u32string_view text) const;
    void addGlyph(char32_t character, Point topLeft, size_t index);

    std::shared_ptr<const BitmapFont> m_font;
    std::vector<PlacedText::Glyph> m_placed; // one for each child
    SeenSize m_seenSize;
    std::string m_text;
    TextAlign m_align = TextAlign::Left;
    float m_width = 0;
    bool m_characterWrap = false;
};

} // namespace engine
