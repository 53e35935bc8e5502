/*
 * Places one text in a box and draws its glyphs. A text passes from setString, which cuts it to
 * the line limit, to showString, which applies the ellipsis and stores the placed glyphs; draw
 * only replays these. Font and size are therefore held twice, as set and as placed, so a setter
 * can't disturb glyphs that were placed with the old font.
 */
#include "TextCtrl.h"

#include <algorithm>

namespace {

constexpr const char* kDots = "...";
constexpr const char* kFirstFont = "Thonburi";
constexpr float kFirstFontSize = 16;

} // namespace

BOOL CTextSprite::initWithString(const char* text, engine::Size box, engine::TextAlign align,
                                 const char* fontName, float fontSize)
{
    assert(text);
    if (!init())
        return FALSE;
    // These come before setString, which places the text by them.
    m_szBox = box;
    m_nAlign = align;
    m_strFontName = fontName;
    m_fFontSize = fontSize;
    setString(text);
    return TRUE;
}

BOOL CTextSprite::initWithString(const char* text, const char* fontName, float fontSize)
{
    return initWithString(text, {}, m_nAlign, fontName, fontSize);
}

// Takes over the finished placement with its own font and size, so nothing is measured again. The
// line limit and the ellipsis flag are not copied.
BOOL CTextSprite::initWithString(const CTextSprite& other)
{
    if (!init())
        return FALSE;
    m_szBox = other.m_szBox;
    m_nAlign = other.m_nAlign;
    m_strFontName = other.m_strFontName;
    m_fFontSize = other.m_fFontSize;
    m_strText = other.m_strText;
    m_strPlacedFont = other.m_strPlacedFont;
    m_fPlacedSize = other.m_fPlacedSize;
    m_placed = other.m_placed;
    setContentSize(m_placed.size);
    return TRUE;
}

void CTextSprite::setString(const char* text)
{
    if (!text)
        text = "";
    // The limit counts characters, the string needs bytes: with a limit of 2, "éa!" keeps 3 bytes,
    // two for "é" and one for "a". The temporary string also allows text to point into m_strText,
    // which showString overwrites.
    showString({text, utf8PrefixBytes(text, m_nLineLimit)});
}

void CTextSprite::showString(const std::string& text)
{
    m_strText = text;
    if (m_bEndEllipsis && m_szBox.width > 0)
        calcStringOmit();
    // Without a box there is nothing to align in; the stored layout stays for a box set later.
    const auto align = m_szBox == engine::Size{} ? engine::TextAlign::Left : m_nAlign;
    m_strPlacedFont = m_strFontName;
    m_fPlacedSize = m_fFontSize;
    m_placed = engine::Text::place(m_strText, m_szBox, align, m_strFontName, m_fFontSize, m_lines);
    setContentSize(m_placed.size);
    refreshPos(FALSE);
}

void CTextSprite::draw()
{
    if (!engine::gl::hasContext())
        return;
    engine::GlyphBrush brush(m_seenSize, m_strPlacedFont, m_fPlacedSize, {0, contentSize().height});
    // Colour and opacity are read at each draw, so a change of them needs no new text.
    for (const auto& [character, pen] : m_placed.glyphs)
        brush.draw(character, pen, colour(), opacity());
}

void CTextSprite::calcStringOmit()
{
    // The bracket part comes off first, so that only the name before it is shortened.
    const std::string below = secondLine();
    m_strText.resize(m_strText.size() - below.size());
    // Brackets begin and end with half a blank character, a name doesn't.
    const float width = m_szBox.width - (below.empty() ? 0 : m_fFontSize);
    if (widthOf(m_strText) > width) {
        // The dots need room too: with a width of 100 and dots of 12, characters go until the rest
        // is at most 88 wide. In a box narrower than the dots the text runs empty and the dots
        // alone remain.
        const float room = width - widthOf(kDots);
        while (!m_strText.empty() && widthOf(m_strText) > room) {
            const auto bytes = static_cast<UINT>(m_strText.size());
            // Removes a whole character, for instance both bytes of "é", so the text stays valid
            // UTF-8.
            m_strText.resize(bytes - utf8LastCharBytes(m_strText.c_str(), bytes));
        }
        m_strText += kDots;
    }
    // The bracket part gets a line of its own even if the name wasn't shortened.
    if (!below.empty())
        m_strText += "\n" + below;
}

// What stands in brackets at the end of a text, if the box has room for two lines.
std::string CTextSprite::secondLine() const
{
    // The last bracket counts. A text that starts with it has no name to shorten and stays whole;
    // with a measured height of 20 the box must be at least 40 high.
    const size_t bracket = m_strText.rfind("（");
    const float line = getStringSize(m_strText, m_strFontName, m_fFontSize).height;
    return bracket == 0 || bracket == m_strText.npos || m_szBox.height < 2 * line
               ? ""
               : m_strText.substr(bracket);
}

// Works on the text as shown, so characters cut earlier don't come back. A position past the end
// appends; any other has to lie between two characters. The result goes through the limit and the
// ellipsis again.
void CTextSprite::insertText(UINT position, const char* text)
{
    std::string whole = getString();
    whole.insert(std::min<size_t>(position, whole.size()), text ? text : "");
    setString(whole.c_str());
}

void CTextSprite::format(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    setString(formatText(format, arguments).c_str());
    va_end(arguments);
}

tagSIZE CTextSprite::getDimensions() const
{
    return {static_cast<LONG>(m_szBox.width), static_cast<LONG>(m_szBox.height)};
}

void CTextSprite::setDimensions(const tagSIZE& box)
{
    m_szBox = {static_cast<float>(box.cx), static_cast<float>(box.cy)};
}

engine::Size CTextSprite::getStringSize(const std::string& text, const std::string& fontName,
                                        float fontSize)
{
    return engine::Text::measure(text, fontName, fontSize);
}

float CTextSprite::widthOf(const std::string& text) const
{
    return getStringSize(text, m_strFontName, m_fFontSize).width;
}

std::string CTextSprite::description() const
{
    char size[16];
    std::snprintf(size, sizeof size, "%.1f", m_fFontSize);
    return "<CTextSprite | FontName = " + m_strFontName + ", FontSize = " + size + ">";
}

// ---- The control

BOOL uiTextCtrl::Create(const char* caption, LONG w, LONG h, GUI* owner, void* other)
{
    auto* sprite = new CTextSprite(this);
    // The pointer came in as a GUI*, so it must first become one again; only after the class test
    // may it be cast further down.
    const auto* model = static_cast<const GUI*>(other);
    if (model && model->TestKindOf(GetThisClassInfo()))
        sprite->initWithString(*static_cast<const uiTextCtrl*>(model)->GetTextSprite());
    else
        sprite->initWithString("", {static_cast<float>(w), static_cast<float>(h)},
                               engine::TextAlign::Centre, kFirstFont, kFirstFontSize);
    takeSprite(sprite, caption, owner);
    return TRUE;
}
