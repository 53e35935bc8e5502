#pragma once

#include "BaseSprite.h"
#include "GUI.h"
#include "Utf8.h"

#include "BitmapLabel.h"

// The label inside: it breaks lines between any two characters, or ends the first line that is
// too long with three dots.
class CBMFontSprite : public engine::BitmapLabel
{
public:
    void initText();
    void setWidth(float width) override { BitmapLabel::setWidth(width); }
    float getWidth() const { return lineWidth(); }
    UINT getFontSize() const; // height of a line
    engine::TextAlign getAlignment() const { return align(); }
    BOOL isEndEllipsis() const { return m_bEndEllipsis; }
    void setEndEllipsis(BOOL ellipsis) { m_bEndEllipsis = ellipsis; }

protected:
    bool updateEndEllipsis(engine::String16& line) override;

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
    void setTextColor(DWORD colour);
    // 0 for a character that has no picture. Gone with the next text.
    DWORD getCharColor(UINT index) const;
    void setCharColor(UINT index, DWORD colour);
    FLOAT getCharScale(UINT index) const;
    void setCharScale(UINT index, FLOAT scale);
    TextLayout getHorzLayout() const { return m_nLayout; }
    void setHorzLayout(TextLayout layout) { m_nLayout = layout; }
    UINT getFontSize() const;
    void setFontSize(UINT size);
    BOOL hasEndEllipsis() const;
    void setEndEllipsis(BOOL ellipsis);
    tagSIZE getDimensions() const { return GetSize(); }
    void setDimensions(const tagSIZE& box);

private:
    std::string m_strText;
    CBMFontSprite* m_pBMFont; // a child from init on
    engine::Ref<CBMFontSprite> m_lpLabelHold;
    TextLayout m_nLayout = TEXT_NEAR;
    UINT m_nLineLimit = 512; // characters
    engine::Size m_szBox;
};

// Text in a bitmap font, with colour and scale for each character.
class uiBMText : public GUI
{
    GUI_CLASS(uiBMText, GUI)
public:
    // fontFile: a text; null or empty for "Fonts/font.fnt".
    BOOL Create(const char* caption, LONG w, LONG h, GUI* owner, void* fontFile) override;

    virtual void ClearText();
    virtual const char* GetText();
    virtual UINT GetTextLength();
    virtual UINT GetLineLimit();
    virtual UINT SetLineLimit(UINT characters);
    virtual UINT InsertText(UINT position, const char* text, UINT length);
    virtual UINT SetText(const char* text, UINT length);
    virtual UINT Format(const char* format, ...) __attribute__((format(printf, 2, 3)));
    virtual BOOL HasEndEllipsis();
    virtual BOOL SetEndEllipsis(BOOL ellipsis);
    virtual DWORD GetTextColor();
    virtual DWORD SetTextColor(DWORD colour);
    virtual DWORD GetCharColor(UINT index);
    virtual DWORD SetCharColor(UINT index, DWORD colour);
    virtual FLOAT GetCharScale(UINT index);
    virtual FLOAT SetCharScale(UINT index, FLOAT scale);
    virtual TextLayout GetHorzLayout();
    virtual TextLayout SetHorzLayout(TextLayout layout);
    virtual UINT GetFontSize();
    virtual UINT SetFontSize(UINT size);
    virtual tagSIZE GetDimensions();
    virtual tagSIZE SetDimensions(const tagSIZE& box);

    CBMTextSprite* GetTextSprite() const;
};
