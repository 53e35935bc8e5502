#pragma once

#include "BaseSprite.h"
#include "TextControl.h"

#include "GlyphBrush.h"
#include "Text.h"

// One text in a box. Font, size, layout, box and limits are only stored: they show
// with the next text.
class CTextSprite : public CBaseSprite, public engine::LabelProtocol
{
public:
    using CBaseSprite::CBaseSprite;

    // box 0 x 0: as large as the text.
    BOOL initWithString(const char* text, engine::Size box, engine::TextAlign align,
                        const char* fontName, float fontSize);
    BOOL initWithString(const char* text, const char* fontName, float fontSize);
    // Box, layout, font and text.
    BOOL initWithString(const CTextSprite& other);
    void draw() override;

    // Cuts to the line limit and, with end ellipsis, to the box.
    void setString(const char* text) override;
    const char* getString() override { return m_strText.c_str(); }
    engine::LabelProtocol* convertToLabelProtocol() { return this; }
    void clearText() { setString(""); }
    // Characters of what is shown.
    UINT getTextLength() const { return utf8CharCount(m_strText.c_str()); }
    void insertText(UINT position, const char* text); // position in bytes
    void format(const char* format, ...) __attribute__((format(printf, 2, 3)));

    UINT getLineLimit() const { return m_nLineLimit; }
    void setLineLimit(UINT characters) { m_nLineLimit = characters; }
    // 0xRRGGBB, at once.
    DWORD getTextColor() const { return GetColor(); }
    void setTextColor(DWORD colour) { SetColor(colour); }
    TextLayout getHorzLayout() const { return static_cast<TextLayout>(LONG(m_nAlign) - 1); }
    void setHorzLayout(TextLayout layout) { m_nAlign = static_cast<engine::TextAlign>(layout + 1); }
    const std::string& getFontName() const { return m_strFontName; }
    void setFontName(const char* name) { m_strFontName = name ? name : ""; }
    UINT getFontSize() const { return static_cast<UINT>(m_fFontSize); }
    virtual void setFontSize(UINT size) { m_fFontSize = static_cast<float>(size); }
    BOOL hasEndEllipsis() const { return m_bEndEllipsis; }
    void setEndEllipsis(BOOL ellipsis) { m_bEndEllipsis = ellipsis; }
    tagSIZE getDimensions() const;
    virtual void setDimensions(const tagSIZE& box);

    static engine::Size getStringSize(const std::string& text, const std::string& fontName,
                                      float fontSize);
    std::string description() const;

protected:
    // Shows a text as it is, without cutting it to the line limit.
    void showString(const std::string& text);
    void setLines(engine::TextLines lines) { m_lines = lines; }
    engine::Point textEnd() const { return m_placed.end; }
    // The width of a text in the font of this control.
    float widthOf(const std::string& text) const;

    engine::Size m_szBox;

private:
    // Makes the text fit into the box: its last characters give way to three dots. Of a name and
    // its score in brackets below, only the name does.
    void calcStringOmit();
    std::string secondLine() const;

    engine::TextAlign m_nAlign = engine::TextAlign::Left;
    engine::TextLines m_lines = engine::TextLines::Centred;
    std::string m_strFontName;
    float m_fFontSize = 0;
    std::string m_strText; // as shown
    engine::PlacedText m_placed;
    std::string m_strPlacedFont; // it keeps these until the next text
    float m_fPlacedSize = 0;
    engine::SeenSize m_seenSize;
    UINT m_nLineLimit = 512; // characters
    BOOL m_bEndEllipsis = FALSE;
};

// Text in a TTF font. Setters of font, size, layout, box and limits take effect with the next
// SetText.
class uiTextCtrl : public TextControl<CTextSprite>
{
    GUI_CLASS(uiTextCtrl, GUI)
public:
    // other: a uiTextCtrl, given as a GUI*, to start as a copy of; or null.
    BOOL Create(const char* caption, LONG w, LONG h, GUI* owner, void* other) override;

    const char* GetFontName() { return GetTextSprite()->getFontName().c_str(); }
    virtual const char* SetFontName(const char* name)
    {
        GetTextSprite()->setFontName(name);
        return GetFontName();
    }
};
