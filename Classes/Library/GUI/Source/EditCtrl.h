#pragma once

#include "TextCtrl.h"

#include "Input.h"

class CEditSprite;

// May watch an edit; true forbids.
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
    UINT getCharCount() const { return m_nCharCount; }
    // As setString, up to the first line break.
    void setText(const char* text);
    void setPassword(BOOL password) { m_bPassword = password; }
    BOOL getPassword() const { return m_bPassword; }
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
    void keyboardWillShow(const engine::Rect& keyboard) override;
    void keyboardWillHide(const engine::Rect& keyboard) override;
    void keyboardDidHide(const engine::Rect& keyboard) override;

    DWORD getColorSpaceHolder() const;
    void setColorSpaceHolder(DWORD colour) { m_clrPlaceHolder = toColour(colour); }
    void setCaretAlpha(LONG alpha) { m_nCaretAlpha = alpha; }
    void setCaretColor(DWORD colour) { m_clrCaret = toColour(colour); }
    void setCaretOffsetX(LONG x) { m_ptCaretOffset.x = static_cast<float>(x); }
    void setCaretOffsetY(LONG y) { m_ptCaretOffset.y = static_cast<float>(y); }
    void setNextEditSprite(CEditSprite* edit) { m_lpNextEdit = edit; }
    CEditSprite* getNextEditSprite() const { return m_lpNextEdit; }

private:
    // Bytes to drop from the start so that the rest fits into the box, and the width of the rest.
    UINT calcStringRemain(const std::string& text, float& width) const;

    CEditDelegate* m_lpDelegate = nullptr;
    UINT m_nCharCount = 0;
    std::string m_strContent;
    BOOL m_bPassword = FALSE;
    BOOL m_bNextAttach = FALSE;
    std::string m_strMask = "•"; // shown once for each byte of the content
    engine::Colour m_clrPlaceHolder{127, 127, 127};
    std::string m_strPlaceHolder;
    engine::Colour m_clrCaret{66, 107, 242};
    LONG m_nCaretAlpha = 255;
    engine::Point m_ptCaret;
    engine::Point m_ptCaretOffset{2, -1};
    UINT m_nCaretHeight = 20;
    BOOL m_bBlinkRising = FALSE;
    CEditSprite* m_lpNextEdit = nullptr;
};

// A single line to type in.
class uiEditCtrl : public uiTextCtrl
{
    GUI_CLASS(uiEditCtrl, uiTextCtrl)
public:
    using uiTextCtrl::InsertText;

    BOOL Create(const char* caption, LONG w, LONG h, GUI* owner, void* reserved) override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    UINT SetText(const char* text, UINT length) override;
    UINT Format(const char* format, ...) override __attribute__((format(printf, 2, 3)));

    // As if typed.
    UINT InsertText(const char* text);
    void DeleteBackward();
    const char* SetPasswordChar(const char* mask);
    const char* GetPasswordChar() const;
    BOOL SetEncryption(BOOL password);
    BOOL HasEncryption() const;
    const char* SetHolderText(const char* text);
    const char* GetHolderText() const;
    DWORD SetHolderTextColor(DWORD colour);
    DWORD GetHolderTextColor() const;
    DWORD SetCaretColor(DWORD colour);
    BOOL SetCaretOffsetX(LONG x);
    BOOL SetCaretOffsetY(LONG y);
    // Gets the keyboard when Enter is pressed here. Ignores what is no edit.
    BOOL SetNextEditCtrl(GUI* edit);
    BOOL CanAttachWithIME();
    BOOL CanDetachWithIME();
    BOOL AttachWithIME();
    BOOL DetachWithIME();

    CEditSprite* GetEditSprite() const;
};
