#pragma once

#include "TextCtrl.h"

#include <vector>

// Text with an outline or a shadow: the control's own text and some copies stand around one last
// copy, which has the text colour. Set distances and style before the control is attached.
class uiBorderFont : public uiTextCtrl
{
    GUI_CLASS(uiBorderFont, uiTextCtrl)
public:
    // How many layers have the border colour. Any other value: no copies.
    enum BorderStyle : LONG { BORDER_SHADOW = 1, BORDER_THICK_SHADOW = 3, BORDER_OUTLINE = 8 };

    void SetDistanceX(LONG distance) { m_nDistanceX = distance; }
    LONG GetDistanceX() const { return m_nDistanceX; }
    void SetDistanceY(LONG distance) { m_nDistanceY = distance; }
    LONG GetDistanceY() const { return m_nDistanceY; }
    void SetBorderStyle(BorderStyle style) { m_nStyle = style; }
    BorderStyle GetBorderStyle() const { return m_nStyle; }
    // Shows or hides the copies, not the control itself.
    void SetBorderRender(BOOL show);

    BOOL OnCreate(LONG w, LONG h) override;
    UINT SetText(const char* text, UINT length) override;
    UINT InsertText(UINT position, const char* text, UINT length) override;
    UINT SetLineLimit(UINT characters) override;
    const char* SetFontName(const char* name) override;
    UINT SetFontSize(UINT size) override;
    BOOL SetEndEllipsis(BOOL ellipsis) override;
    TextLayout SetHorzLayout(TextLayout layout) override;
    tagSIZE SetDimensions(const tagSIZE& box) override;
    // The colour of the text itself, without its outline. 0 when there are no copies.
    DWORD SetTextColor(DWORD colour) override;

    DWORD SetBorderColor(DWORD colour);
    // All layers together; each is shown before, or hidden after, its fade.
    using GUI::AutoFaceIn;
    using GUI::AutoFaceOut;
    void AutoFaceIn(UINT frames, UINT delay);
    void AutoFaceOut(UINT frames, UINT delay);

private:
    template <class Call> void eachCopy(Call call)
    {
        for (GUI* copy : m_vctCopies)
            if (copy)
                call(*static_cast<uiTextCtrl*>(copy));
    }

    LONG m_nDistanceX = 1;
    LONG m_nDistanceY = 1;
    BorderStyle m_nStyle = BORDER_SHADOW;
    std::vector<GuiLink> m_vctCopies; // children, the text layer last
};
