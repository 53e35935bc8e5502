#pragma once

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
    std::map<uint32_t, Glyph> glyphs;
    std::map<std::pair<uint32_t, uint32_t>, float> kerning;
    std::string atlas;

    // Null when the file is missing or broken. Kept until purge.
    static std::shared_ptr<const BitmapFont> load(const std::string& file);
    static void purge();
};

using String16 = std::u16string;

// One sprite for each character, as a child tagged with the character's index.
class BitmapLabel : public Node, public LabelProtocol
{
public:
    // Width 0: one line for each line of the text.
    virtual bool init(const char* text, const char* fontFile, TextAlign align, float width);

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

    Sprite* glyph(int index) const;
    const BitmapFont* font() const { return m_font.get(); }

protected:
    // The next character would overflow the line width. The line holds the characters that fit,
    // without blanks at its end; it may be changed. True ends the text with this line, false
    // breaks here. Never called for a width of 0.
    virtual bool updateEndEllipsis(String16& /*line*/) { return false; }
    void layOut();

private:
    std::shared_ptr<const BitmapFont> m_font;
    std::string m_text;
    TextAlign m_align = TextAlign::Left;
    float m_width = 0;
    bool m_characterWrap = false;
};

} // namespace engine
