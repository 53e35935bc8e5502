/*
 * Implements a text field: CEditSprite keeps the content, the placeholder and the caret, and
 * uiEditCtrl is the control around it. Typed text arrives in insertText and deleteBackward, which
 * ask the delegate first and then mostly hand the whole new content to setString; that cuts it to
 * the limit, picks the part to show and places the caret. The keyboard callbacks act only for the
 * edit that has the focus. OnUpdate carries out a postponed attach and blinks the caret, which
 * draw paints over the text.
 */
#include "EditCtrl.h"

#include "GuiSystem.h"

#include "Gl.h"
#include "SysFunc.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr const char* kFirstFont = "Thonburi";
constexpr float kFirstFontSize = 16;
constexpr float kCaretWidth = 3;

// Of everything above the node.
float scaleAbove(const engine::Node& node)
{
    float scale = 1;
    for (const engine::Node* parent = node.parent(); parent; parent = parent->parent())
        scale *= parent->scaleX();
    return scale;
}

} // namespace

BOOL CEditSprite::initWithPlaceHolder(const char* placeHolder, engine::Size box,
                                      engine::TextAlign align, const char* fontName, float fontSize)
{
    // Null keeps the placeholder that is already set.
    if (placeHolder)
        m_strPlaceHolder = placeHolder;
    return initWithString(m_strPlaceHolder.c_str(), box, align, fontName, fontSize);
}

BOOL CEditSprite::initWithPlaceHolder(const char* placeHolder, const char* fontName, float fontSize)
{
    return initWithPlaceHolder(placeHolder, {}, engine::TextAlign::Left, fontName, fontSize);
}

// ---- Content

void CEditSprite::setString(const char* text)
{
    if (!text)
        text = "";
    m_strContent = std::string(text, utf8PrefixBytes(text, getLineLimit()));
    if (m_bMultiLine)
        return showLines();

    std::string shown = displayText();
    float width = 0;
    // Drops what does not fit from the front, so that the end, where text is typed, stays in view.
    // The call also sets width to that of the rest.
    shown.erase(0, calcStringRemain(shown, width));
    // displayText returned the placeholder here, and its width must not push the caret away from
    // the start.
    if (m_strContent.empty())
        width = 0;
    const float scale = scaleAbove(*this);
    // The offset does not grow with the scales above the node: an offset of 6 under a total scale
    // of 2 adds 3.
    m_ptCaret.x = width + (scale != 0 ? m_ptCaretOffset.x / scale : 0);
    showString(shown);
}

void CEditSprite::showLines()
{
    // Empty content is first shown as an empty text, so that textEnd gives the caret its starting
    // place; the placeholder follows once the caret is set.
    showString(m_strContent.empty() ? "" : displayText());
    const float underBaseLine = static_cast<float>(m_nCaretHeight) / 8;
    // x stops at the right edge of the box. y is turned round from the text's direction to the
    // node's and lowered by an eighth of the caret: 2 for a height of 16.
    m_ptCaret = {std::min(textEnd().x, m_szBox.width) + m_ptCaretOffset.x / scaleAbove(*this),
                 contentSize().height - textEnd().y - underBaseLine - m_ptCaretOffset.y};
    if (m_strContent.empty())
        showString(m_strPlaceHolder);
}

void CEditSprite::showPlaceHolder()
{
    if (m_bMultiLine)
        showLines();
    else
        showString(m_strPlaceHolder);
}

std::string CEditSprite::displayText() const
{
    if (m_strContent.empty())
        return m_strPlaceHolder;
    if (!m_bPassword)
        return m_strContent;
    std::string masked;
    for (size_t i = 0; i < m_strContent.size(); ++i)
        masked += m_strMask;
    return masked;
}

UINT CEditSprite::calcStringRemain(const std::string& text, float& width) const
{
    UINT dropped = 0;
    width = widthOf(text);
    // A box width of 0 means no limit. In a box of 100, ten characters of 12 each measure 120,
    // then 108, then 96, so two are dropped. The count is in bytes, always whole characters.
    while (m_szBox.width > 0 && width > m_szBox.width && dropped < text.size()) {
        dropped += utf8FirstCharBytes(text.c_str() + dropped);
        width = widthOf(text.substr(dropped));
    }
    return dropped;
}

void CEditSprite::setText(const char* text)
{
    const std::string all = text ? text : "";
    // Keeps the text up to the first line break; without one, find returns npos and substr takes
    // everything.
    setString(all.substr(0, all.find('\n')).c_str());
}

void CEditSprite::setMultiLine(BOOL multiLine)
{
    m_bMultiLine = multiLine;
    setLines(multiLine ? engine::TextLines::Typed : engine::TextLines::Centred);
}

void CEditSprite::setPlaceHolder(const char* text)
{
    m_strPlaceHolder = text ? text : "";
    if (m_strContent.empty())
        showPlaceHolder();
}

void CEditSprite::setFontSize(UINT size)
{
    CTextSprite::setFontSize(size);
    m_nCaretHeight = size;
}

void CEditSprite::setDimensions(const tagSIZE& box)
{
    CTextSprite::setDimensions(box);
    // Centres the caret in the box: 40 high with a caret of 16 gives 12, less the offset. A box
    // lower than the font leaves the caret where it was.
    if (box.cy >= static_cast<LONG>(getFontSize()))
        m_ptCaret.y = static_cast<float>((box.cy - static_cast<LONG>(m_nCaretHeight)) / 2) -
                      m_ptCaretOffset.y;
}

// ---- Keyboard

bool CEditSprite::canAttachWithIME()
{
    // A true answer from the delegate is a veto; without a delegate it is allowed.
    return !m_lpDelegate || !m_lpDelegate->onAttachWithIME(this);
}

bool CEditSprite::canDetachWithIME()
{
    return !m_lpDelegate || !m_lpDelegate->onDetachWithIME(this);
}

bool CEditSprite::attachWithIME()
{
    // The command sent by report may lead to the edit being destroyed, so it is held until the
    // end.
    const engine::Ref<CEditSprite> hold(this);
    if (!TextInputDelegate::attachWithIME())
        return false;
    engine::TextInput::openKeyboard();
    m_nCaretAlpha = 255;
    report(GCMD_EDIT_ATTACH_IME);
    return true;
}

bool CEditSprite::detachWithIME()
{
    const engine::Ref<CEditSprite> hold(this);
    if (!TextInputDelegate::detachWithIME())
        return false;
    engine::TextInput::closeKeyboard();
    return true;
}

// Enter arrives as a line break and closes the keyboard.
void CEditSprite::insertText(const char* text, int length)
{
    const std::string typed(text, static_cast<size_t>(length));
    const size_t enter = typed.find('\n');
    // From "ab\ncd" only "ab" is inserted; the break then closes the keyboard and "cd" is dropped.
    // Without a break the whole text is taken.
    const std::string line = typed.substr(0, enter);
    if (!line.empty()) {
        // If the delegate takes the text, the call ends here and a break after it is not handled
        // either.
        if (m_lpDelegate &&
            m_lpDelegate->onInsertText(this, line.c_str(), static_cast<UINT>(line.size())))
            return;
        setString((m_strContent + line).c_str());
    }
    // A delegate that takes the break keeps the keyboard open.
    if (enter == typed.npos || (m_lpDelegate && m_lpDelegate->onInsertText(this, "\n", 1)))
        return;
    detachWithIME();
}

void CEditSprite::deleteBackward()
{
    const auto bytes = static_cast<UINT>(m_strContent.size());
    if (bytes == 0)
        return;
    // Takes off a whole character: content of three bytes that ends in a two-byte character leaves
    // a rest of 1.
    const UINT rest = bytes - utf8LastCharBytes(m_strContent.c_str(), bytes);
    if (m_lpDelegate &&
        m_lpDelegate->onDeleteBackward(this, m_strContent.c_str() + rest, bytes - rest))
        return;
    if (rest > 0) {
        setString(m_strContent.substr(0, rest).c_str());
        return;
    }
    m_strContent.clear();
    m_ptCaret.x = 0;
    showPlaceHolder();
}

// Every edit hears of the keyboard; it concerns the one that was touched.

void CEditSprite::keyboardWillShow(const engine::Rect& /*keyboard*/)
{
    if (!IsFocus())
        return;
    const engine::Ref<CEditSprite> hold(this);
    report(GCMD_KEYBOARD_WILL_SHOW);
    SysFunc::SetInputPassword(m_bPassword);
}

void CEditSprite::keyboardWillHide(const engine::Rect& /*keyboard*/)
{
    if (IsFocus())
        report(GCMD_KEYBOARD_WILL_HIDE);
}

void CEditSprite::keyboardDidHide(const engine::Rect& /*keyboard*/)
{
    const engine::Ref<CEditSprite> next(getNextEditSprite());
    if (!next || !next->canAttachWithIME() || !IsFocus())
        return;
    report(GCMD_KEYBOARD_DID_HIDE);
    // The next edit is only flagged here; its own OnUpdate takes the focus and opens the keyboard.
    next->setNextAttachWithIME(TRUE);
}

void CEditSprite::report(UINT command)
{
    SendChildCommand(command, reinterpret_cast<WPARAM>(GetGui()), 0);
}

CEditSprite* CEditSprite::getNextEditSprite() const
{
    const GUI* next = m_lpNextEdit;
    return next ? static_cast<CEditSprite*>(next->GetBaseSprite()) : nullptr;
}

// A tap by code. The focus comes first: the keyboard asks the focused edit whether it is to be one
// for passwords.
BOOL CEditSprite::SetFocus()
{
    const engine::Ref<CEditSprite> hold(this);
    CTextSprite::SetFocus();
    // The click reaches uiEditCtrl::OnMouseLButton, which attaches the keyboard if the delegate
    // allows it.
    tell(&GUI::OnMouseLButton, 0, 0, MOUSE_CLICK);
    return TRUE;
}

// ---- Frame

BOOL CEditSprite::OnUpdate(FLOAT dt)
{
    const engine::Ref<CEditSprite> hold(this);
    // The flag is cleared before the attempt, so a refused attach is not repeated in each frame.
    if (std::exchange(m_bNextAttach, FALSE)) {
        CTextSprite::SetFocus();
        attachWithIME();
    }
    if (IsFocus())
        blinkCaret();
    return CTextSprite::OnUpdate(dt);
}

// Near its full strength for half of the time, then it fades quickly.
void CEditSprite::blinkCaret()
{
    // From 255 it takes 16 frames in steps of 2 down to 223 and 12 in steps of 20 to 0. The way up
    // takes 12 frames to 240 and 8 more to 255.
    const LONG step = m_nCaretAlpha > 224 ? 2 : 20;
    m_nCaretAlpha += m_bBlinkRising ? step : -step;
    if (m_nCaretAlpha > 255) {
        m_nCaretAlpha = 255;
        m_bBlinkRising = FALSE;
    } else if (m_nCaretAlpha < 0) {
        m_nCaretAlpha = 0;
        m_bBlinkRising = TRUE;
    }
}

void CEditSprite::draw()
{
    // A delegate that returns true has replaced the drawing altogether, caret included.
    if (m_lpDelegate && m_lpDelegate->onDraw(this))
        return;
    // The placeholder borrows the sprite's colour for one draw, so the text colour is kept and put
    // back.
    const engine::Colour textColour = colour();
    if (m_strContent.empty())
        setColour(toColour(m_clrPlaceHolder));
    CTextSprite::draw();
    setColour(textColour);
    drawCaret();
}

engine::Rect CEditSprite::caret() const
{
    return toWorld().apply(
        engine::Rect{m_ptCaret.x, m_ptCaret.y, kCaretWidth, static_cast<float>(m_nCaretHeight)});
}

void CEditSprite::drawCaret()
{
    if (!IsFocus())
        return;
    const engine::BlendFunction blend = blendFunction();
    const engine::Colour colour = toColour(m_clrCaret);
    const float alpha = static_cast<float>(m_nCaretAlpha) / 255;
    // Scales components of up to 255 to the range of 0 to 1 and by alpha in one step: at a caret
    // alpha of 51, alpha is 0.2 and a red of 255 becomes 0.2.
    const float strength = alpha / 255; // premultiplied, or the caret would never blink out
    glBlendFuncEx(blend.source, blend.destination);
    glColor4fEx(colour.red * strength, colour.green * strength, colour.blue * strength, alpha);
    glLineWidthEx(kCaretWidth);
    engine::gl::line(m_ptCaret, m_ptCaret + engine::Point{0, static_cast<float>(m_nCaretHeight)});
    // The blend function is shared GL state, so it is set back for whatever is drawn next.
    glBlendFuncEx(engine::kPremultiplied.source, engine::kPremultiplied.destination);
}

// ---- The control

BOOL uiEditCtrl::Create(const char* caption, LONG w, LONG h, GUI* owner, void* /*reserved*/)
{
    auto* sprite = new CEditSprite(this);
    sprite->initWithPlaceHolder("", {static_cast<float>(w), static_cast<float>(h)},
                                engine::TextAlign::Centre, kFirstFont, kFirstFontSize);
    sprite->setHorzLayout(TEXT_NEAR);
    takeSprite(sprite, caption, owner);
    SetSize(w, h);
    return TRUE;
}

void uiEditCtrl::OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT state)
{
    if (state == MOUSE_CLICK && CanAttachWithIME())
        AttachWithIME();
}

UINT uiEditCtrl::SetText(const char* text, UINT /*length*/)
{
    GetEditSprite()->setText(text);
    // The length argument is ignored. The result is counted from the stored text, after the cut to
    // the first line and the limit.
    return GetTextLength();
}

UINT uiEditCtrl::InsertText(const char* text)
{
    const engine::Ref<CEditSprite> hold(GetEditSprite());
    // Takes the same path as typed text, so the delegate is asked and a line break closes the
    // keyboard. text must not be null, because strlen reads it.
    hold->insertText(text, static_cast<int>(std::strlen(text)));
    return hold->getTextLength();
}

const char* uiEditCtrl::SetPasswordChar(const char* mask)
{
    GetEditSprite()->setPasswordChar(mask);
    return GetPasswordChar();
}

BOOL uiEditCtrl::SetMultiLine(BOOL multiLine)
{
    GetEditSprite()->setMultiLine(multiLine);
    return multiLine;
}

BOOL uiEditCtrl::SetEncryption(BOOL password)
{
    GetEditSprite()->setPassword(password);
    return HasEncryption();
}

const char* uiEditCtrl::SetHolderText(const char* text)
{
    GetEditSprite()->setPlaceHolder(text);
    return GetHolderText();
}

DWORD uiEditCtrl::SetHolderTextColor(DWORD colour)
{
    GetEditSprite()->setColorSpaceHolder(colour);
    return GetHolderTextColor();
}

DWORD uiEditCtrl::SetCaretColor(DWORD colour)
{
    GetEditSprite()->setCaretColor(colour);
    return colour;
}

BOOL uiEditCtrl::SetNextEditCtrl(GUI* edit)
{
    // The kind is tested because the cast below relies on it. Null or another kind of control
    // leaves the present link as it is, and the result is still TRUE.
    if (edit && edit->TestKindOf(GetThisClassInfo()))
        GetEditSprite()->setNextEditSprite(static_cast<uiEditCtrl*>(edit)->GetEditSprite());
    return TRUE;
}
