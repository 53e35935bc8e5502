#pragma once

#include "BMText.h"
#include "BorderFont.h"
#include "EditCtrl.h"
#include "StyleCtrl.h"
#include "TVKeyBinder.h"

// ---- What all texts share

// A text control stores its settings and shows them with the next text. So the text comes last, and
// again when the layout has changed a setting or the size of the box.
template <class Control, class TypeRecord>
class TextBinder : public EmptyControlBinder<Control, TypeRecord>
{
    using Base = EmptyControlBinder<Control, TypeRecord>;

public:
    UINT SetText(const char* text, UINT length) override
    {
        m_given = text ? text : "";
        const UINT characters = Control::SetText(m_given.c_str(), length);
        m_shown = this->GetText();
        return characters;
    }
    BOOL OnUpdateAttribute(const std::string& name, BOOL arrange) override
    {
        if (!this->GetRecord().Apply(static_cast<Control&>(*this), name))
            return TRUE;
        if (name == "Text")
            setOwnText();
        else if (arrange)
            showAgain();
        else
            m_changed = true;
        return TRUE;
    }
    BOOL ArrangeBinderEx() override
    {
        if (!CBinder::ArrangeBinderEx())
            return FALSE;
        if (m_changed || this->GetDimensions() != box())
            showAgain();
        return TRUE;
    }

protected:
    void ApplyOwnAttributes() override
    {
        Base::ApplyOwnAttributes();
        this->SetDimensions(this->GetCfg()->GetLpCfg()->m_szSize);
        setOwnText();
    }

private:
    void setOwnText() { SetText(this->GetRecord().template Get<"Text">().c_str(), 0); }
    tagSIZE box() const
    {
        const CLCFG& node = *this->GetCfg()->GetLpCfg();
        return node.m_bUnfixSize ? this->GetSize() : node.m_szSize;
    }
    void showAgain()
    {
        m_changed = false;
        this->SetDimensions(box());
        // In a larger box a text that was cut is whole again.
        const std::string text = this->GetText();
        SetText((text == m_shown ? m_given : text).c_str(), 0);
    }

    std::string m_given;
    std::string m_shown; // after it was cut
    bool m_changed = false;
};

// ---- Text in a TTF font

inline constexpr std::tuple kTextCtrlAttributes{
    attribute<"FontName">("Thonburi", &uiTextCtrl::SetFontName),
    attribute<"FontSize">(LONG{16}, &uiTextCtrl::SetFontSize),
    attribute<"LineLimit">(UINT{512}, &uiTextCtrl::SetLineLimit),
    attribute<"EndEllipsis">(FALSE, &uiTextCtrl::SetEndEllipsis),
    attribute<"TextColor">(WordValue{0xffffffff}, &uiTextCtrl::SetTextColor),
    attribute<"HorLayout">(TEXT_NEAR, &uiTextCtrl::SetHorzLayout),
    attribute<"Text">(""),
};
class CTextCtrlCfg : public Record<CCfg, kTextCtrlAttributes>
{
};
class CCfgTextCtrl : public TextBinder<uiTextCtrl, CTextCtrlCfg>
{
};

// ---- The same with an outline

inline constexpr std::tuple kBorderFontAttributes{
    attribute<"BorderColor">(WordValue{0}, &uiBorderFont::SetBorderColor),
    // These make the outline, once.
    attribute<"DisX">(LONG{1}),
    attribute<"DisY">(LONG{1}),
    attribute<"Style">(WordValue{uiBorderFont::BORDER_SHADOW}),
};
class CBorderFontCfg : public Record<CTextCtrlCfg, kBorderFontAttributes>
{
};
class CCfgBorderFont : public TextBinder<uiBorderFont, CBorderFontCfg>
{
public:
    BOOL OnUpdateAttribute(const std::string& name, BOOL arrange) override;

protected:
    BOOL MakeControl(GUI* parent) override;
};

// ---- Text in the game's bitmap font

inline constexpr std::tuple kBMTextAttributes{
    attribute<"FontFile">("Fonts/font.fnt", &uiBMText::SetFontFile),
    attribute<"FontSize">(LONG{24}, &uiBMText::SetFontSize),
    attribute<"LineLimit">(UINT{512}, &uiBMText::SetLineLimit),
    attribute<"EndEllipsis">(FALSE, &uiBMText::SetEndEllipsis),
    attribute<"TextColor">(WordValue{0xffffffff}, &uiBMText::SetTextColor),
    attribute<"HorLayout">(TEXT_NEAR, &uiBMText::SetHorzLayout),
    attribute<"Text">(""),
};
class CBMTextCfg : public Record<CCfg, kBMTextAttributes>
{
};
class CCfgBMText : public TextBinder<uiBMText, CBMTextCfg>
{
};

// ---- A text to type

inline constexpr std::tuple kEditCtrlAttributes{
    attribute<"FontName">("Thonburi", &uiEditCtrl::SetFontName),
    attribute<"FontSize">(LONG{16}, &uiEditCtrl::SetFontSize),
    attribute<"LineLimit">(UINT{18}, &uiEditCtrl::SetLineLimit),
    attribute<"MultiLine">(FALSE, &uiEditCtrl::SetMultiLine),
    attribute<"PasswordChar">("•", &uiEditCtrl::SetPasswordChar),
    attribute<"Encrypt">(FALSE, &uiEditCtrl::SetEncryption),
    attribute<"CaretColor">(WordValue{0xff426bf2}, &uiEditCtrl::SetCaretColor),
    attribute<"CaretOffset">(tagPOINT{2, -1},
                             [](uiEditCtrl& edit, const tagPOINT& offset) {
                                 edit.SetCaretOffsetX(offset.x);
                                 edit.SetCaretOffsetY(offset.y);
                             }),
    attribute<"TextColor">(WordValue{0xff000000}, &uiEditCtrl::SetTextColor),
    attribute<"HolderColor">(WordValue{0xff888888}, &uiEditCtrl::SetHolderTextColor),
    attribute<"HolderText">("", &uiEditCtrl::SetHolderText),
    attribute<"Text">(""),
    attribute<"Next">(""), // key of the edit that Enter leads to
};
class CEditCtrlCfg : public Record<CCfg, kEditCtrlAttributes>
{
};
class CCfgEditCtrl : public TVKeyBinder<TextBinder<uiEditCtrl, CEditCtrlCfg>>
{
public:
    BOOL OnUpdateAttribute(const std::string& name, BOOL arrange) override;
    BOOL CreateChildren() override;

protected:
    void OnKeyOK() override { SetFocus(); }
    void OnTVFocusLost() override { DetachWithIME(); }
    // The field that it is drawn on, if it has one: a frame around the letters would cut them.
    GUI* GetFocusGui() override { return dynamic_cast<uiStyleCtrl*>(GetParent()); }

private:
    void linkNext();
};

// ---- A skin that stretches

inline constexpr std::tuple kStyleCtrlAttributes{
    attribute<"Vertical">(FALSE, &uiStyleCtrl::SetVertical),
};
class CStyleCtrlCfg : public Record<CCfg, kStyleCtrlAttributes>
{
};
class CCfgStyleCtrl : public ControlBinder<uiStyleCtrl, CStyleCtrlCfg>
{
};
