/*
 * Passes the text calls of a control on to its sprite, which holds the text, font and box. The
 * calls reach it through GetTextSprite, so a derived class has to create the sprite before the
 * first of them. SetText, InsertText and Format return the length that the sprite reports
 * afterwards, since it may shorten what it is given.
 */
#pragma once

#include "GUI.h"
#include "Utf8.h"

#include <cassert>
#include <cstdarg>

// What all controls with a text can do: their sprite does it.
template <class Sprite> class TextControl : public GUI
{
public:
    void ClearText() { SetText("", 0); }
    const char* GetText() { return GetTextSprite()->getString(); }
    UINT GetTextLength() { return GetTextSprite()->getTextLength(); }
    UINT GetLineLimit() { return GetTextSprite()->getLineLimit(); }
    virtual UINT SetLineLimit(UINT characters)
    {
        GetTextSprite()->setLineLimit(characters);
        return characters;
    }
    // These three return the new length in characters. position counts bytes; length isn't used.
    virtual UINT InsertText(UINT position, const char* text, UINT /*length*/)
    {
        GetTextSprite()->insertText(position, text);
        return GetTextLength();
    }
    virtual UINT SetText(const char* text, UINT /*length*/)
    {
        GetTextSprite()->setString(text);
        return GetTextLength();
    }
    // The attribute counts the hidden this as argument 1, hence 2 and 3.
    __attribute__((format(printf, 2, 3))) UINT Format(const char* format, ...)
    {
        va_list arguments;
        va_start(arguments, format);
        const std::string text = formatText(format, arguments);
        va_end(arguments);
        // SetText is virtual, so an override in a derived control gets formatted texts too.
        return SetText(text.c_str(), static_cast<UINT>(text.size()));
    }
    // Ends a text that is too long for its box with "...".
    BOOL HasEndEllipsis() { return GetTextSprite()->hasEndEllipsis(); }
    virtual BOOL SetEndEllipsis(BOOL ellipsis)
    {
        GetTextSprite()->setEndEllipsis(ellipsis);
        return ellipsis;
    }
    DWORD GetTextColor() { return GetTextSprite()->getTextColor(); }
    virtual DWORD SetTextColor(DWORD colour)
    {
        GetTextSprite()->setTextColor(colour);
        // Reads the colour back from the sprite; SetFontSize and SetHorzLayout hand back their
        // argument instead.
        return GetTextColor();
    }
    TextLayout GetHorzLayout() { return GetTextSprite()->getHorzLayout(); }
    virtual TextLayout SetHorzLayout(TextLayout layout)
    {
        GetTextSprite()->setHorzLayout(layout);
        return layout;
    }
    UINT GetFontSize() { return GetTextSprite()->getFontSize(); }
    virtual UINT SetFontSize(UINT size)
    {
        GetTextSprite()->setFontSize(size);
        return size;
    }
    tagSIZE GetDimensions() { return GetTextSprite()->getDimensions(); }
    virtual tagSIZE SetDimensions(const tagSIZE& box)
    {
        GetTextSprite()->setDimensions(box);
        return box;
    }

    Sprite* GetTextSprite() const
    {
        // The assert only finds a missing sprite. That its type is Sprite is up to the derived
        // class, as static_cast doesn't test it.
        assert(m_lpBaseSprite && "the text has not been created");
        return static_cast<Sprite*>(m_lpBaseSprite);
    }
};
