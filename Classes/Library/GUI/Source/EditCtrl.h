#pragma once

#include "TextCtrl.h"

#include "Input.h"

class CEditSprite;

// Watches an edit. A function that returns true forbids what is about to happen.
class CEditDelegate
{
public:
    virtual ~CEditDelegate() = default;
    virtual bool onAttachWithIME(CEditSprite* edit) = 0;
    virtual bool onDetachWithIME(CEditSprite* edit) = 0;
    virtual bool onInsertText(CEditSprite* edit, const char* text, UINT bytes) = 0;
    virtual bool onDeleteBackward(CEditSprite* edit, const char* deleted, UINT bytes) = 0;
    virtual bool onDraw(CEditSprite* edit) = 0;
};

// The text of the base is what is shown: the end of the content, of its mask or of the place
// holder. The caret stands behind it while the node has the touch focus.
class CEditSprite : public CTextSprite, public engine::TextInputDelegate
{
public:
    using CTextSprite::CTextSprite;

    BOOL initWithPlaceHolder(const char* placeHolder, engine::Size box, engine::TextAlign align,
                             const char* fontName, float fontSize);
    BOOL initWithPlaceHolder(const char* placeHolder, const char* fontName, float fontSize);

    void draw() override;
    BOOL SetFocus() override;
    BOOL OnUpdate(FLOAT dt) override;
    void setString(const char* text) override;
    const char* getString() override { return m_strContent.c_str(); }
    void setFontSize(UINT size) override;
    void setDimensions(const tagSIZE& box) override;

    bool attachWithIME() override;
    bool detachWithIME() override;
    // Takes the keyboard at the next update.
    void setNextAttachWithIME(BOOL attach) { m_bNextAttach = attach; }
    BOOL isNextAttachWithIME() const { return m_bNextAttach; }
    CEditDelegate* getDelegate() const { return m_lpDelegate; }
    void setDelegate(CEditDelegate* delegate) { m_lpDelegate = delegate; }
    UINT getCharCount() const { return utf8CharCount(m_strContent.c_str()); }
    // As setString, up to the first line break.
    void setText(const char* text);
    void setPassword(BOOL password) { m_bPassword = password; }
    BOOL getPassword() const { return m_bPassword; }
    // Wraps the text in its box and shows its last lines. Enter closes the keyboard all the same.
    void setMultiLine(BOOL multiLine);
    void setPasswordChar(const char* mask) { m_strMask = mask ? mask : ""; }
    const char* getPasswordChar() const { return m_strMask.c_str(); }
    void setPlaceHolder(const char* text);
    const char* getPlaceHolder() const { return m_strPlaceHolder.c_str(); }
    void drawCaret();

    bool canAttachWithIME() override;
    bool canDetachWithIME() override;
    void insertText(const char* text, int length) override;
    void deleteBackward() override;
    const char* getContentText() override { return m_strContent.c_str(); }
    engine::Rect caret() const override;
    void keyboardWillShow(const engine::Rect& keyboard) override;
    void keyboardWillHide(const engine::Rect& keyboard) override;
    void keyboardDidHide(const engine::Rect& keyboard) override;

    DWORD getColorSpaceHolder() const { return m_clrPlaceHolder; }
    void setColorSpaceHolder(DWORD colour) { m_clrPlaceHolder = colour & 0xffffff; }
    void setCaretAlpha(LONG alpha) { m_nCaretAlpha = alpha; }
    void setCaretColor(DWORD colour) { m_clrCaret = colour & 0xffffff; }
    void setCaretOffsetX(LONG x) { m_ptCaretOffset.x = static_cast<float>(x); }
    void setCaretOffsetY(LONG y) { m_ptCaretOffset.y = static_cast<float>(y); }
    void setNextEditSprite(CEditSprite* edit) { m_lpNextEdit = edit ? edit->GetGui() : nullptr; }
    CEditSprite* getNextEditSprite() const;

private:
    // What the content looks like: itself, its mask, or the place holder.
    std::string displayText() const;
    // Bytes to drop from the start so that the rest fits into the box, and the width of the rest.
    UINT calcStringRemain(const std::string& text, float& width) const;
    void showLines();
    void showPlaceHolder();
    void blinkCaret();
    void report(UINT command);

    CEditDelegate* m_lpDelegate = nullptr;
    std::string m_strContent;
    BOOL m_bPassword = FALSE;
    BOOL m_bMultiLine = FALSE;
    BOOL m_bNextAttach = FALSE;
    std::string m_strMask = "•"; // shown once for each byte of the content
    DWORD m_clrPlaceHolder = 0x7f7f7f;
    std::string m_strPlaceHolder;
    DWORD m_clrCaret = 0x426bf2;
    LONG m_nCaretAlpha = 255;
    engine::Point m_ptCaret; // its foot, in the sprite's space
    engine::Point m_ptCaretOffset{2, -1};
    UINT m_nCaretHeight = 20;
    BOOL m_bBlinkRising = FALSE;
    GuiLink m_lpNextEdit;
};

// A line to type in, or several.
class uiEditCtrl : public uiTextCtrl
{
    GUI_CLASS(uiEditCtrl, uiTextCtrl)
public:
    using uiTextCtrl::InsertText;

    BOOL Create(const char* caption, LONG w, LONG h, GUI* owner, void* reserved) override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    UINT SetText(const char* text, UINT length) override;

    // Adds a text as if the player had typed it.
    UINT InsertText(const char* text);
    void DeleteBackward() { GetEditSprite()->deleteBackward(); }
    // Mask, password mode, lines and caret offsets show with the next text.
    const char* SetPasswordChar(const char* mask);
    const char* GetPasswordChar() const { return GetEditSprite()->getPasswordChar(); }
    BOOL SetMultiLine(BOOL multiLine);
    BOOL SetEncryption(BOOL password);
    BOOL HasEncryption() const { return GetEditSprite()->getPassword(); }
    const char* SetHolderText(const char* text);
    const char* GetHolderText() const { return GetEditSprite()->getPlaceHolder(); }
    DWORD SetHolderTextColor(DWORD colour);
    DWORD GetHolderTextColor() const { return GetEditSprite()->getColorSpaceHolder(); }
    DWORD SetCaretColor(DWORD colour);
    BOOL SetCaretOffsetX(LONG x) { return GetEditSprite()->setCaretOffsetX(x), TRUE; }
    BOOL SetCaretOffsetY(LONG y) { return GetEditSprite()->setCaretOffsetY(y), TRUE; }
    // The edit that gets the keyboard when Enter is pressed here. Any other control is ignored.
    BOOL SetNextEditCtrl(GUI* edit);
    BOOL CanAttachWithIME() { return GetEditSprite()->canAttachWithIME(); }
    BOOL CanDetachWithIME() { return GetEditSprite()->canDetachWithIME(); }
    BOOL AttachWithIME() { return GetEditSprite()->attachWithIME(); }
    BOOL DetachWithIME() { return GetEditSprite()->detachWithIME(); }

    CEditSprite* GetEditSprite() const { return static_cast<CEditSprite*>(GetTextSprite()); }
};
