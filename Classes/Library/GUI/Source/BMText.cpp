/*
 * Shows text in a bitmap font as a sprite with a label inside, and wraps that sprite in a GUI
 * control. The sprite keeps the text, the box and the layout; the label breaks the lines and holds
 * the glyphs. Font size is a scale on the label, so widths are converted between box and label
 * pixels. Whatever changes the text, the font file or the box ends in arrangeText, which measures
 * the label and places it.
 */
#include "BMText.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kFirstFont = "Fonts/font.fnt";

DWORD toWord(engine::Colour colour)
{
    // One byte for each part, red highest: red 255, green 128, blue 0 gives 0xFF8000.
    return static_cast<DWORD>(colour.red << 16 | colour.green << 8 | colour.blue);
}

} // namespace

// ---- The label

void CBMFontSprite::initText()
{
    m_bEndEllipsis = FALSE;
    setCharacterWrap(true);
    setAlign(engine::TextAlign::Left);
    setAnchor({0, 1});
}

// Makes room for the dots from the end of the line; its first character always stays.
bool CBMFontSprite::updateEndEllipsis(std::u32string& line)
{
    // A font without a dot cannot show the ellipsis, so the line is left alone.
    if (!m_bEndEllipsis || !font()->glyphs.contains(U'.'))
        return false;
    float room = 3 * font()->advance(U'.');
    // Walks back until the removed characters are wider than the dots. With dots of 4 and
    // characters of 10, room starts at 12 and goes to 2, then -8: a line of five keeps three. The
    // index stops at 1, which protects the first character.
    for (size_t i = line.size(); i-- > 1;) {
        room -= font()->advance(line[i]);
        if (room < 0) {
            line.resize(i);
            break;
        }
    }
    line += U"...";
    return true;
}

// ---- The sprite

CBMTextSprite::CBMTextSprite(GUI* node)
    : CBaseSprite(node), m_pBMFont(engine::Ref<CBMFontSprite>::adopt(new CBMFontSprite))
{
}

BOOL CBMTextSprite::initWithString(const char* text, const char* fontFile, TextLayout layout,
                                   engine::Size box)
{
    if (!init())
        return FALSE;
    setContentSize(box);
    m_szBox = box;
    m_nLayout = layout;
    m_strFontFile = fontFile;
    // The label joins the sprite only after its font has loaded.
    if (!m_pBMFont->init(text, fontFile, engine::TextAlign::Left, box.width))
        return FALSE;
    addChild(m_pBMFont.get(), -1);
    m_pBMFont->initText();
    arrangeText();
    return TRUE;
}

BOOL CBMTextSprite::initWithString(const char* text, const char* fontFile)
{
    return initWithString(text, fontFile, TEXT_NEAR, {});
}

void CBMTextSprite::setOpacity(uint8_t opacity)
{
    CBaseSprite::setOpacity(opacity);
    m_pBMFont->setOpacity(opacity);
}

void CBMTextSprite::setFontFile(const char* file)
{
    m_strFontFile = file;
    m_pBMFont->setFont(m_strFontFile);
    arrangeText();
}

void CBMTextSprite::setString(const char* text)
{
    if (!text)
        text = "";
    // The cut comes before the text is stored, so getString returns what is shown, not what was
    // passed in.
    m_strText = std::string(text, utf8PrefixBytes(text, m_nLineLimit));
    // A new font size changes the scale and with it the width in label pixels; this is where the
    // line breaks catch up.
    if (m_pBMFont->getWidth() != lineWidth())
        m_pBMFont->setWidth(lineWidth());
    m_pBMFont->setString(m_strText.c_str());
    arrangeText();
}

void CBMTextSprite::arrangeText()
{
    const engine::Size label = m_pBMFont->contentSize();
    const engine::Size text{label.width * m_pBMFont->scaleX(), label.height * m_pBMFont->scaleY()};
    // A side of the box that is 0 takes its size from the text, each side for itself.
    if (m_szBox.width == 0 || m_szBox.height == 0) {
        setContentSize({m_szBox.width != 0 ? m_szBox.width : text.width,
                        m_szBox.height != 0 ? m_szBox.height : text.height});
        refreshPos(FALSE);
    }
    // Whole pixels keep the glyphs sharp.
    const float room = contentSize().width - text.width;
    // The layout value picks a share of the free room: with 100 pixels free, -1 gives 0, 0 gives
    // 50 and 1 gives 100. A text wider than the sprite makes the room negative.
    const float left = std::round(room * static_cast<float>(m_nLayout + 1) / 2);
    // The anchor from initText is the label's top left corner, so this height puts its top at the
    // sprite's top.
    m_pBMFont->setPosition({left, contentSize().height});
}

void CBMTextSprite::insertText(UINT position, const char* text)
{
    std::string whole = m_strText;
    // Clamped because insert throws beyond the end; a large position therefore appends.
    whole.insert(std::min<size_t>(position, whole.size()), text ? text : "");
    setString(whole.c_str());
}

void CBMTextSprite::format(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    // The result is complete before setString replaces the old text, so getString() may be among
    // the arguments.
    setString(formatText(format, arguments).c_str());
    va_end(arguments);
}

DWORD CBMTextSprite::getTextColor() const
{
    return toWord(m_pBMFont->colour());
}

DWORD CBMTextSprite::getCharColor(UINT index) const
{
    const engine::Sprite* character = glyph(index);
    return character ? toWord(character->colour()) : 0;
}

void CBMTextSprite::setCharColor(UINT index, DWORD colour)
{
    if (engine::Sprite* character = glyph(index))
        character->setColour(toColour(colour));
}

FLOAT CBMTextSprite::getCharScale(UINT index) const
{
    const engine::Sprite* character = glyph(index);
    return character ? character->scaleX() : 0;
}

void CBMTextSprite::setCharScale(UINT index, FLOAT scale)
{
    if (engine::Sprite* character = glyph(index))
        character->setScale(scale);
}

UINT CBMTextSprite::getFontSize() const
{
    // The division may give a little less than the whole number that is meant.
    constexpr float kRounding = 0.01f;
    // Line height 30 at size 20 is a scale of about 0.6667; a product of 19.9999 would be cut to
    // 19 without the addition.
    return static_cast<UINT>(m_pBMFont->getFontSize() * m_pBMFont->scaleY() + kRounding);
}

void CBMTextSprite::setFontSize(UINT size)
{
    // Without a font the height is 0, and the scale stays as it is instead of being divided by it.
    if (const UINT line = m_pBMFont->getFontSize())
        m_pBMFont->setScale(static_cast<float>(size) / static_cast<float>(line));
}

void CBMTextSprite::setDimensions(const tagSIZE& box)
{
    m_szBox = {static_cast<float>(box.cx), static_cast<float>(box.cy)};
    setContentSize(m_szBox);
    refreshPos(FALSE);
    // The new width may change the number of lines, so it must be set before arrangeText measures
    // the label.
    m_pBMFont->setWidth(lineWidth());
    arrangeText();
}

float CBMTextSprite::lineWidth() const
{
    const float scale = m_pBMFont->scaleX();
    // The label breaks lines before it is scaled: a box of 200 at scale 0.5 has room for 400 label
    // pixels.
    return scale > 0 ? m_szBox.width / scale : 0;
}

// ---- The control

BOOL uiBMText::Create(const char* caption, LONG w, LONG h, GUI* owner, void* fontFile)
{
    const auto* file = static_cast<const char*>(fontFile);
    auto* sprite = new CBMTextSprite(this);
    // The sprite starts empty; the caption is handed over with takeSprite.
    sprite->initWithString("", file && *file ? file : kFirstFont, TEXT_NEAR,
                           {static_cast<float>(w), static_cast<float>(h)});
    takeSprite(sprite, caption, owner);
    return TRUE;
}
