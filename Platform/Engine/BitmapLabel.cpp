/*
 * Builds a text from one child sprite for each character that has an area. The setters for text,
 * font, width, wrap and alignment store their value and call layOut, which drops all glyphs,
 * breaks the text into lines and places every character anew, so a glyph sprite is good only until
 * the next such call. Characters from the atlas draw themselves as sprites; draw paints the
 * others, in step with m_placed, which has one entry for each child.
 */
#include "BitmapLabel.h"

#include <algorithm>
#include <cmath>

namespace {

bool isBlank(char32_t character)
{
    return character == U' ' || character == U'\t' || character == U'\u3000';
}

bool isDigit(char32_t character)
{
    return character >= U'0' && character <= U'9';
}

} // namespace

namespace engine {

bool BitmapLabel::init(const char* text, const char* fontFile, TextAlign align, float width)
{
    m_font = BitmapFont::load(fontFile);
    if (!m_font)
        return false;
    // Align and width have to be in place before setString, which lays out at once.
    m_align = align;
    m_width = width;
    setString(text);
    return true;
}

void BitmapLabel::setFont(const std::string& file)
{
    // If the new font can't be loaded, the old one and its layout stay.
    if (auto font = BitmapFont::load(file)) {
        m_font = std::move(font);
        layOut();
    }
}

void BitmapLabel::setString(const char* text)
{
    m_text = text ? text : "";
    layOut();
}

void BitmapLabel::setWidth(float width)
{
    m_width = width;
    layOut();
}

void BitmapLabel::setCharacterWrap(bool on)
{
    m_characterWrap = on;
    layOut();
}

void BitmapLabel::setAlign(TextAlign align)
{
    m_align = align;
    layOut();
}

void BitmapLabel::setColour(Colour colour)
{
    // The label keeps the colour too, since addGlyph gives it to the sprites of later layouts.
    Node::setColour(colour);
    for (Node* glyph : children())
        glyph->setColour(colour);
}

void BitmapLabel::setOpacity(uint8_t opacity)
{
    Node::setOpacity(opacity);
    for (Node* glyph : children())
        glyph->setOpacity(opacity);
}

Sprite* BitmapLabel::glyph(int index) const
{
    const auto& glyphs = children(); // in the order of the text
    const auto found =
        std::lower_bound(glyphs.begin(), glyphs.end(), index,
                         [](const Node* node, int tag) { return node->tag() < tag; });
    // Characters without an area have no sprite, so tags can skip numbers and the one found may
    // belong to a later character.
    return found != glyphs.end() && (*found)->tag() == index ? static_cast<Sprite*>(*found)
                                                             : nullptr;
}

void BitmapLabel::layOut()
{
    removeAllChildren();
    m_placed.clear();
    setContentSize({});
    if (!m_font || m_text.empty())
        return;

    const std::vector<Line> lines = breakLines();
    float width = 0;
    for (const Line& line : lines)
        width = std::max(width, widthOf(line.text));
    const float height = m_font->lineHeight * lines.size();
    setContentSize({width, height});

    float top = height;
    for (const auto& [text, first] : lines) {
        // In a width of 100, a line of 60 leaves 40: centred it starts at 20, right-aligned at 40.
        const float room = width - widthOf(text);
        float pen = m_align == TextAlign::Left ? 0 : m_align == TextAlign::Centre ? room / 2 : room;
        for (size_t i = 0; i < text.size(); ++i) {
            const float end = pen + m_font->advance(text, i);
            // Kerning moves the glyph itself: pen 50, advance 20 and kerning -2 end at 68, so it
            // is placed at 48.
            addGlyph(text[i], {end - m_font->advance(text[i]), top}, first + i);
            pen = end;
        }
        top -= m_font->lineHeight;
    }
}

// The point is where the pen stands and the line begins. Glyphs sit on whole pixels.
void BitmapLabel::addGlyph(char32_t character, Point topLeft, size_t index)
{
    const auto found = m_font->glyphs.find(character);
    const bool isKnown = found != m_font->glyphs.end();
    const float advance = m_font->advance(character);
    // An unknown character gets an empty sprite as large as its advance and the line, for draw to
    // fill.
    const Glyph glyph = isKnown ? found->second : Glyph{{0, 0, advance, m_font->lineHeight}};
    if (glyph.rect.width <= 0 || glyph.rect.height <= 0)
        return;

    const auto sprite = Ref<Sprite>::adopt(new Sprite);
    sprite->initWithTexture(isKnown ? m_font->atlas.get() : nullptr, glyph.rect);
    // y grows upwards here: top 40, offset 5 and height 20 put the lower edge at 15.
    const Point corner{std::round(topLeft.x + glyph.offsetX),
                       std::round(topLeft.y - glyph.offsetY) - glyph.rect.height};
    sprite->setPosition(corner + sprite->anchorInPixels());
    sprite->setColour(colour());
    sprite->setOpacity(opacity());
    sprite->setTag(static_cast<int>(index));
    addChild(sprite.get());
    m_placed.push_back({character, {topLeft.x, contentSize().height - topLeft.y + m_font->base}});
}

// The characters that the atlas doesn't draw.
void BitmapLabel::draw()
{
    if (!m_font || !gl::hasContext())
        return;
    GlyphBrush brush(m_seenSize, m_font->outlines, m_font->size, {0, contentSize().height});
    for (size_t i = 0; i < m_placed.size(); ++i) {
        // addGlyph adds to both lists or to neither, so i means the same character in each.
        const auto& glyph = static_cast<const Sprite&>(*children()[i]);
        if (!glyph.texture())
            brush.draw(m_placed[i].character, m_placed[i].pen, glyph.colour(), glyph.opacity(),
                       glyph.scaleX());
    }
}

std::vector<BitmapLabel::Line> BitmapLabel::breakLines()
{
    std::u32string text = Text::decode(m_text);
    // Gone before positions are counted, so tags don't include it.
    std::erase(text, U'\r');
    std::vector<Line> lines;
    for (size_t begin = 0;;) {
        const size_t end = std::min(text.find(U'\n', begin), text.size());
        if (!wrap(text, begin, end, lines) || end == text.size())
            return lines;
        begin = end + 1;
    }
}

// One paragraph. False when the text ends with its last line.
bool BitmapLabel::wrap(std::u32string_view text, size_t begin, size_t end, std::vector<Line>& lines)
{
    const auto lineUpTo = [&](size_t cut) {
        std::u32string line(text.substr(begin, cut - begin));
        while (!line.empty() && isBlank(line.back()))
            line.pop_back();
        return line;
    };
    float pen = 0;
    for (size_t i = begin; i < end; ++i) {
        pen += m_font->advance(text.substr(begin), i - begin);
        // i == begin lets each line take at least one character, however narrow the width; a blank
        // may hang over the edge.
        if (m_width <= 0 || pen <= m_width || i == begin || isBlank(text[i]))
            continue;

        if (std::u32string line = lineUpTo(i); m_characterWrap && updateEndEllipsis(line)) {
            lines.push_back({line, begin});
            return false;
        }
        // Also where every character may begin a line, a number stays whole.
        const auto belongsTogether = [&](size_t at) {
            return m_characterWrap ? isDigit(text[at - 1]) && isDigit(text[at])
                                   : !isBlank(text[at - 1]);
        };
        size_t cut = i;
        // Without character wrap, when the r of "hello world" is too wide, the cut goes back to
        // the w and the first line is trimmed to "hello".
        while (cut > begin && belongsTogether(cut))
            --cut;
        if (cut == begin) // a word wider than the line
            cut = i;
        lines.push_back({lineUpTo(cut), begin});
        begin = cut;
        // The characters from the cut to i have moved down, so the new line starts with their
        // width, "wor" in that example.
        pen = widthOf(text.substr(begin, i + 1 - begin));
    }
    lines.push_back({std::u32string(text.substr(begin, end - begin)), begin});
    return true;
}

float BitmapLabel::widthOf(std::u32string_view text) const
{
    float width = 0;
    for (size_t i = 0; i < text.size(); ++i)
        width += m_font->advance(text, i);
    return width;
}

} // namespace engine
