/*
 * Gives text a border by stacking copies of it, as child controls, at small offsets. OnCreate
 * builds the copies when the control is attached, and the overridden setters pass each change on
 * to the copies as well as to the control's own text, so that the layers stay alike. Only the
 * colours differ: the last copy has the text colour, the other layers the border colour.
 */
#include "BorderFont.h"

#include <span>

namespace {

// Where the copies stand, in distances from the control's own text, which is the layer at the lower
// right. A style takes as many from the end as it has border layers; the last one is the text.
constexpr tagPOINT kLayers[] = {{-2, -2}, {-1, -2}, {-2, -1}, {0, -2},
                                {-2, 0},  {0, -1},  {-1, 0},  {-1, -1}};

} // namespace

BOOL uiBorderFont::OnCreate(LONG w, LONG h)
{
    const bool hasCopies =
        m_nStyle == BORDER_SHADOW || m_nStyle == BORDER_THICK_SHADOW || m_nStyle == BORDER_OUTLINE;
    // Being attached again calls OnCreate again, and a second set of copies must not be added. An
    // unknown style stops here too, because last() must not be asked for more layers than there
    // are.
    if (!hasCopies || !m_vctCopies.empty())
        return TRUE;
    // BORDER_SHADOW takes only {-1, -1}, BORDER_THICK_SHADOW the last three places and
    // BORDER_OUTLINE all eight. With a distance of 2, {-1, -1} stands at (-2, -2).
    for (const tagPOINT& place : std::span(kLayers).last(static_cast<size_t>(m_nStyle))) {
        auto* copy = new uiTextCtrl;
        copy->Create("BorderFont", w, h, this, static_cast<GUI*>(this));
        copy->SetLineLimit(GetLineLimit());
        copy->SetEndEllipsis(HasEndEllipsis());
        AppendChild(copy, place.x * m_nDistanceX, place.y * m_nDistanceY);
        m_vctCopies.emplace_back(copy);
    }
    // The border copies take the colour the control has now; the last copy is left out.
    SetBorderColor(GetTextColor());
    return TRUE;
}

void uiBorderFont::SetBorderRender(BOOL show)
{
    eachCopy([show](uiTextCtrl& copy) { copy.SetVisible(show); });
}

UINT uiBorderFont::SetText(const char* text, UINT length)
{
    const std::string all = text ? text : ""; // may be the control's own text
    const UINT characters = uiTextCtrl::SetText(all.c_str(), length);
    eachCopy([&](uiTextCtrl& copy) { copy.SetText(all.c_str(), length); });
    return characters;
}

UINT uiBorderFont::InsertText(UINT position, const char* text, UINT length)
{
    const std::string part = text ? text : "";
    const UINT characters = uiTextCtrl::InsertText(position, part.c_str(), length);
    eachCopy([&](uiTextCtrl& copy) { copy.InsertText(position, part.c_str(), length); });
    return characters;
}

UINT uiBorderFont::SetLineLimit(UINT characters)
{
    eachCopy([=](uiTextCtrl& copy) { copy.SetLineLimit(characters); });
    return uiTextCtrl::SetLineLimit(characters);
}

const char* uiBorderFont::SetFontName(const char* name)
{
    eachCopy([=](uiTextCtrl& copy) { copy.SetFontName(name); });
    return uiTextCtrl::SetFontName(name);
}

UINT uiBorderFont::SetFontSize(UINT size)
{
    eachCopy([=](uiTextCtrl& copy) { copy.SetFontSize(size); });
    return uiTextCtrl::SetFontSize(size);
}

BOOL uiBorderFont::SetEndEllipsis(BOOL ellipsis)
{
    eachCopy([=](uiTextCtrl& copy) { copy.SetEndEllipsis(ellipsis); });
    return uiTextCtrl::SetEndEllipsis(ellipsis);
}

TextLayout uiBorderFont::SetHorzLayout(TextLayout layout)
{
    eachCopy([=](uiTextCtrl& copy) { copy.SetHorzLayout(layout); });
    return uiTextCtrl::SetHorzLayout(layout);
}

tagSIZE uiBorderFont::SetDimensions(const tagSIZE& box)
{
    eachCopy([&](uiTextCtrl& copy) { copy.SetDimensions(box); });
    return uiTextCtrl::SetDimensions(box);
}

DWORD uiBorderFont::SetTextColor(DWORD colour)
{
    GUI* text = m_vctCopies.empty() ? nullptr : m_vctCopies.back();
    if (!text)
        return 0;
    // The control's own colour belongs to the border, so the text colour goes to the last copy
    // alone.
    static_cast<uiTextCtrl*>(text)->SetTextColor(colour);
    return colour;
}

DWORD uiBorderFont::SetBorderColor(DWORD colour)
{
    eachCopy([&](uiTextCtrl& copy) {
        if (&copy != m_vctCopies.back())
            copy.SetTextColor(colour);
    });
    return uiTextCtrl::SetTextColor(colour);
}

void uiBorderFont::AutoFaceIn(UINT frames, UINT delay)
{
    eachCopy([=](uiTextCtrl& copy) { copy.AutoFaceIn(frames, delay, FALSE, TRUE); });
    // With four arguments this is the version from GUI that the class brings in with using, not a
    // call to itself.
    AutoFaceIn(frames, delay, FALSE, TRUE);
}

void uiBorderFont::AutoFaceOut(UINT frames, UINT delay)
{
    eachCopy([=](uiTextCtrl& copy) { copy.AutoFaceOut(frames, delay, FALSE, TRUE); });
    AutoFaceOut(frames, delay, FALSE, TRUE);
}
