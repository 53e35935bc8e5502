#pragma once

#include "BaseSprite.h"
#include "TextControl.h"

#include "BitmapLabel.h"

// The label inside: it breaks lines between any two characters, or ends the first line that is
// too long with three dots.
class CBMFontSprite : public engine::BitmapLabel
{
public:
    void initText();
    void setWidth(float width) override { BitmapLabel::setWidth(width); }
    float getWidth() const { return lineWidth(); }
    // Height of a line; 0 without a font.
    UINT getFontSize() const { return font() ? static_cast<UINT>(font()->lineHeight) : 0; }
    engine::TextAlign getAlignment() const { return align(); }
    BOOL isEndEllipsis() const { return m_bEndEllipsis; }
    void setEndEllipsis(BOOL ellipsis) { m_bEndEllipsis = ellipsis; }

protected:
    bool updateEndEllipsis(std::u32string& line) override;

private:
    BOOL m_bEndEllipsis = FALSE;
};

class CBMTextSprite : public CBaseSprite
{
public:
    explicit CBMTextSprite(GUI* node = nullptr);

    BOOL initWithString(const char* text, const char* fontFile, TextLayout layout,
                        engine::Size box);
    BOOL initWithString(const char* text, const char* fontFile);
    void setOpacity(uint8_t opacity) override;

    const std::string& getFontFile() const { return m_strFontFile; }
    void setFontFile(const char* file);
    void setString(const char* text);
    const char* getString() const { return m_strText.c_str(); }
    // Sizes the sprite when there is no box, and puts the label in its place.
    void arrangeText();
    void clearText() { setString(""); }
    UINT getTextLength() const { return utf8CharCount(m_strText.c_str()); }
    UINT getLineLimit() const { return m_nLineLimit; }
    void setLineLimit(UINT characters) { m_nLineLimit = characters; }
    void insertText(UINT position, const char* text); // position in bytes
    void format(const char* format, ...) __attribute__((format(printf, 2, 3)));
    DWORD getTextColor() const;
    void setTextColor(DWORD colour) { m_pBMFont->setColour(toColour(colour)); }
    // 0 for a character that has no picture. Gone with the next text.
    DWORD getCharColor(UINT index) const;
    void setCharColor(UINT index, DWORD colour);
    FLOAT getCharScale(UINT index) const;
    void setCharScale(UINT index, FLOAT scale);
    TextLayout getHorzLayout() const { return m_nLayout; }
    void setHorzLayout(TextLayout layout) { m_nLayout = layout; }
    // Height of a line as it is seen. At once; lines break anew with the next text.
    UINT getFontSize() const;
    void setFontSize(UINT size);
    BOOL hasEndEllipsis() const { return m_pBMFont->isEndEllipsis(); }
    void setEndEllipsis(BOOL ellipsis) { m_pBMFont->setEndEllipsis(ellipsis); }
    tagSIZE getDimensions() const { return GetSize(); }
    void setDimensions(const tagSIZE& box);

private:
    // The width of the box in the label's own pixels.
    float lineWidth() const;
    engine::Sprite* glyph(UINT index) const { return m_pBMFont->glyph(static_cast<int>(index)); }

    std::string m_strText;
    std::string m_strFontFile;
    engine::Ref<CBMFontSprite> m_pBMFont; // a child from init on
    TextLayout m_nLayout = TEXT_NEAR;
    UINT m_nLineLimit = 512; // characters
    engine::Size m_szBox;
};

// Text in a bitmap font, with colour and scale for each character. Without end ellipsis a text
// that is too long for one line wraps.
class uiBMText : public TextControl<CBMTextSprite>
{
    GUI_CLASS(uiBMText, GUI)
public:
    // fontFile: a text; null or empty for "Fonts/font.fnt".
    BOOL Create(const char* caption, LONG w, LONG h, GUI* owner, void* fontFile) override;

    const char* GetFontFile() const { return GetTextSprite()->getFontFile().c_str(); }
    void SetFontFile(const char* file) { GetTextSprite()->setFontFile(file); }

    // The colour of one character. It lasts until the next text.
    DWORD GetCharColor(UINT index) { return GetTextSprite()->getCharColor(index); }
    DWORD SetCharColor(UINT index, DWORD colour)
    {
        GetTextSprite()->setCharColor(index, colour);
        return GetCharColor(index);
    }
    FLOAT GetCharScale(UINT index) { return GetTextSprite()->getCharScale(index); }
    FLOAT SetCharScale(UINT index, FLOAT scale)
    {
        GetTextSprite()->setCharScale(index, scale);
        return GetCharScale(index);
    }
};
