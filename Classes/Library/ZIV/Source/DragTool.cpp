/*
 * Lets a designer rearrange a running layout by hand. A press on the screen-wide mask collects the
 * controls under the cursor in m_candidates, m_focus picks one of them, and the frame is laid over
 * it. Dragging the frame moves the control along; a drop or a typed weight then goes through
 * edit(), which changes the live control and notes the new value in m_edits. The save buttons
 * write m_edits to the layout's source. SetRoot has to come before OnCreate, which takes the
 * tool's size from the root.
 */
#include "DragTool.h"

#include "BMText.h"
#include "BaseFunc.h"
#include "Binder.h"
#include "Button.h"
#include "Cfg.h"
#include "CfgUI.h"
#include "EditCtrl.h"
#include "GuiSystem.h"
#include "LayoutState.h"
#include "PushButton.h"
#include "StyleCtrl.h"
#include "TVTool.h"

#include <cstdlib>
#include <memory>

// Rows stand in the order of the Button enum, because m_buttons and kButtons share one index:
// Close is 5, so the sixth row has to be the one that calls OnBtnClose. A new button goes at the
// same place in both.
const uiDragTool::ButtonRow uiDragTool::kButtons[] = {
    {"下一个按钮", "DragTool.BtnNext", &uiDragTool::OnBtnNext},
    {"重选按钮", "DragTool.BtnReChoose", &uiDragTool::OnBtnReChoose},
    {"保存按钮", "DragTool.BtnSaveToUUI", &uiDragTool::OnBtnSaveToUUI},
    {"保存按钮", "DragTool.BtnSaveToGUI", &uiDragTool::OnBtnSaveToGUI},
    {"保存到TV按钮", "DragTool.BtnSaveToTV", &uiDragTool::OnBtnSaveToTV},
    {"退出按钮", "DragTool.BtnClose", &uiDragTool::OnBtnClose},
    {"退出按钮", "DragTool.BtnSave", &uiDragTool::OnBtnSaveTVW},
};

// It may go with the screen that it stands on.
uiDragTool::~uiDragTool()
{
    // If another tool has taken the global pointer meanwhile, it stays registered.
    if (g_lpDragTool == this)
        g_lpDragTool = nullptr;
}

// ---- Widgets

BOOL uiDragTool::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    if (!m_root)
        return FALSE;
    SetSize(m_root->GetGui()->GetGuiW(), m_root->GetGui()->GetGuiH());
    m_complete = makeWidgets();
    // After a failure some widget pointers are still null, and placeWidgets uses them unchecked,
    // so it must not run.
    if (!m_complete)
        return FALSE;
    placeWidgets();
    m_mode->SetCheck(layout::tvMode == 1, TRUE);
    SetKeyFocus();
    return TRUE;
}

// Makes a widget only if its pointer is still null, so makeWidgets can be called again after a
// failure. The unique_ptr keeps the new widget until AppendChild has succeeded, so one that could
// not be created or attached is deleted here and its pointer stays null.
template <class Widget>
bool uiDragTool::add(Widget*& widget, const char* caption, const char* picture)
{
    if (widget)
        return true;
    auto made = std::make_unique<Widget>();
    const BOOL created = picture ? made->FromAnimate(caption, picture, 0, 0, this, nullptr)
                                 : made->Create(caption, 0, 0, this, nullptr);
    if (!created && picture)
        WriteLog(0, "The layout editor stays closed: no resource file declares %s", picture);
    if (!created || !AppendChild(made.get(), 0, 0))
        return false;
    widget = made.release();
    return true;
}

// Stops at the first widget that fails; the pointers after it stay null.
bool uiDragTool::makeWidgets()
{
    if (!add(m_mask, "编辑蒙版", "DragTool.Back") || !add(m_frame, "焦点圈选", "DragTool.Circle") ||
        !add(m_hint, "提示文字"))
        return false;
    for (int i = 0; i < ButtonCount; ++i)
        if (!add(m_buttons[i], kButtons[i].caption, kButtons[i].resource))
            return false;
    return add(m_modeLabel, "SetTV") && add(m_mode, "PushButton", "DragTool.PushButton") &&
           add(m_weightLabel, "SetTV") && add(m_weightBack, "编辑蒙版", "DragTool.Back") &&
           add(m_weight, "EditTVW");
}

// Needs the finished widgets, not only their pointers: the button rows are worked out from the
// widths that the buttons have by now.
void uiDragTool::placeWidgets()
{
    constexpr UINT kFontSize = 20;
    constexpr tagSIZE kWeightBox{50, 30};

    m_mask->SetFilling(TRUE);
    m_mask->SetSize(GetGuiW(), GetGuiH());
    m_frame->SetDragDrop(TRUE);
    hideFocus();
    m_hint->SetFontSize(kFontSize);
    m_hint->SetStartPos(5, GetGuiH() - 30);

    // In a window 1280 wide with buttons 60 wide, Close stands at 1278 - 60 = 1218 and SaveToUUI,
    // after a gap of 5, at 1153.
    lineUp(GetGuiW() - 2, {Close, SaveToUUI, SaveToGUI, SaveToTV});
    const LONG nextW = m_buttons[Next]->GetGuiW();
    // lineUp wants a right edge, so the width is added here and taken off again there. With the
    // same numbers the edge is 610 - 30 + 60 = 640, which puts Next at 580 and ReChoose at 515.
    lineUp((GetGuiW() - nextW) / 2 - 30 + nextW, {Next, ReChoose});

    m_modeLabel->SetFontSize(kFontSize);
    m_modeLabel->SetText("TVMode:", 0);
    m_modeLabel->SetStartPos(10, 50);
    m_mode->SetStartPos(100, 55);

    m_weightLabel->SetFontSize(kFontSize);
    m_weightLabel->SetText("TV:", 0);
    m_weightLabel->SetStartPos(10, 100);
    m_weightBack->SetFilling(TRUE);
    m_weightBack->SetSize(kWeightBox.cx, kWeightBox.cy);
    m_weightBack->SetStartPos(50, 100);
    m_weight->SetLineLimit(32);
    m_weight->SetFontSize(kFontSize);
    m_weight->SetDimensions(kWeightBox);
    m_weight->SetStartPos(50, 100);
    m_buttons[SaveWeight]->SetStartPos(110, 100);
}

// At the top, each to the left of the one before.
void uiDragTool::lineUp(LONG right, std::initializer_list<Button> buttons)
{
    for (const Button button : buttons) {
        right -= m_buttons[button]->GetGuiW();
        m_buttons[button]->SetStartPos(right, 2);
        right -= 5;
    }
}

LRESULT uiDragTool::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    for (int i = 0; i < ButtonCount; ++i)
        if (id == GCMD_BUTTON_CLICK && sender == m_buttons[i]) {
            const auto onClick = kButtons[i].onClick;
            (this->*onClick)();
        }
    // Acts on the press, not on a finished click as the buttons do.
    if (id == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN && sender == m_mask)
        OnBack();
    // RefreshTV reads this mode when the weights are saved, and goes one of two ways by it.
    if (id == GCMD_CHECK_CHANGED && sender == m_mode)
        layout::tvMode = m_mode->GetCheck() != 0;
    return GUI::OnChildCommand(sender, id, wparam, lparam);
}

// ---- Choosing a control

GUI* uiDragTool::GetFocusGUI() const
{
    CBinder* binder = GetFocusBinder();
    return binder ? binder->GetGui() : nullptr;
}

// Controls that have left the layout meanwhile have no node any more.
CBinder* uiDragTool::GetFocusBinder() const
{
    // Covers the empty list too, where m_focus is 0 and so is the size.
    if (m_focus >= m_candidates.size())
        return nullptr;
    // A null link gives a null binder here, and a binder without a record does not count as
    // chosen.
    auto* binder = dynamic_cast<CBinder*>(static_cast<GUI*>(m_candidates[m_focus]));
    return binder && binder->GetCfg() ? binder : nullptr;
}

void uiDragTool::OnBack()
{
    std::vector<CBinder*> found;
    m_root->FindPointInFromRoot(GetCursorPos(), found);
    m_candidates.clear();
    for (CBinder* binder : found)
        m_candidates.emplace_back(binder->GetGui());
    // The last hit is the innermost. Three hits give index 2; no hit leaves an empty list, for
    // which showFocus hides the frame.
    m_focus = found.empty() ? 0 : found.size() - 1;
    showFocus();
}

// Outwards, but never to the whole layout.
void uiDragTool::OnBtnNext()
{
    // From two candidates on, m_focus is at least 1, so the decrement below cannot wrap round.
    if (m_candidates.size() < 2)
        return;
    // Four candidates are visited as 3, 2, 1, 3 and so on; index 0 is the outermost.
    if (--m_focus == 0)
        m_focus = m_candidates.size() - 1;
    showFocus();
}

void uiDragTool::OnBtnReChoose()
{
    // Only the choice is dropped. The edits made so far stay and are still saved.
    m_candidates.clear();
    m_focus = 0;
    hideFocus();
}

void uiDragTool::showFocus()
{
    // The weight field is filled when a control is chosen, not in frameFocus: that runs after a
    // drop as well and would overwrite a number being typed.
    frameFocus();
    if (const CBinder* binder = GetFocusBinder())
        m_weight->SetText(weightOf(*binder).c_str(), 0);
}

void uiDragTool::hideFocus()
{
    m_frame->SetRender(FALSE);
    m_hint->SetRender(FALSE);
}

// The frame lies in the same scaled layout as the control, but not in the same parents.
void uiDragTool::frameFocus()
{
    const GUI* control = GetFocusGUI();
    if (!control)
        return hideFocus();
    // The frame is a child of the tool, so it does not get the scales of the control's parents and
    // needs their product: 0.5 in a parent of 0.8 gives 0.4. The walk ends at the tool's own
    // parent, whose scale applies to both.
    FLOAT scaleX = 1, scaleY = 1;
    for (const GUI* node = control; node && node != GetParent(); node = node->GetParent()) {
        scaleX *= node->GetScaleX();
        scaleY *= node->GetScaleY();
    }
    m_frame->SetSize(control->GetGuiW(), control->GetGuiH());
    m_frame->SetWorldPos(control->GetWorldPos());
    m_frame->SetScaleX(scaleX);
    m_frame->SetScaleY(scaleY);
    m_frame->SetRender(TRUE);
    m_hint->SetText(GetFormatString("%s,sz=%d,%d,ps=%d,%d", control->GetCaption().c_str(),
                                    control->GetGuiW(), control->GetGuiH(), control->GetStartPosX(),
                                    control->GetStartPosY()),
                    0);
    m_hint->SetRender(TRUE);
}

// ---- Changing it

void uiDragTool::MoveFocus(LONG dx, LONG dy)
{
    // Takes the same way as a drag with the mouse, so each step is recorded as a drop.
    const tagPOINT from = m_frame->GetWorldPos();
    m_frame->SetWorldPos(from.x + dx, from.y + dy);
    OnChildDragging(m_frame);
    OnChildDragDrop(m_frame);
}

// The layout itself always fills the screen.
void uiDragTool::OnChildDragging(GUI* child)
{
    // Moves the control on the screen only. The offset is worked out once, at the drop.
    const CBinder* binder = GetFocusBinder();
    if (child == m_frame && binder && binder != m_root)
        GetFocusGUI()->SetWorldPos(child->GetWorldPos());
}

void uiDragTool::OnChildDragDrop(GUI* child)
{
    CBinder* binder = GetFocusBinder();
    if (child != m_frame || !binder)
        return;
    if (binder != m_root)
        keepOffset(*binder);
    // For the root too: it has not moved, so a frame dragged away from it jumps back.
    frameFocus();
}

// Its distance from where it would stand without an offset.
void uiDragTool::keepOffset(CBinder& binder)
{
    GUI& control = *binder.GetGui();
    const tagPOINT place = control.GetStartPos();
    // With the offset cleared, SetStartPos puts the control at its bare anchor, where it can be
    // measured; after that it goes back to its place. Dropped at 130,90 with its anchor at 100,80,
    // it gets the offset "30,10".
    binder.GetCfg()->GetLpCfg()->m_ptOffset = {};
    const BOOL anchored = binder.SetStartPos();
    const tagPOINT anchor = control.GetStartPos();
    control.SetStartPos(place);
    if (anchored)
        edit(binder, "Offset", GetFormatString("%d,%d", place.x - anchor.x, place.y - anchor.y));
}

// The running layout follows at once, with all that is anchored there. Without a key the file could
// not say which control is meant.
void uiDragTool::edit(CBinder& binder, const std::string& name, const std::string& text)
{
    // m_edits is sorted by key and then by attribute name, so a later value replaces the earlier
    // one: two drags of a control leave one "Offset".
    binder.UpdateSelf(name, text, TRUE);
    if (!binder.GetKey().empty())
        m_edits[binder.GetKey()][name] = text;
}

std::string uiDragTool::weightOf(const CBinder& binder) const
{
    // A weight edited with this tool counts before the number in the record.
    if (const auto edits = m_edits.find(binder.GetKey()); edits != m_edits.end())
        if (const auto weight = edits->second.find("TV"); weight != edits->second.end())
            return weight->second;
    return std::to_string(binder.GetCfg()->GetLpCfg()->m_nTV);
}

void uiDragTool::OnBtnSaveTVW()
{
    // Text without a leading number becomes 0, and "12a" becomes 12. The weight reaches the file
    // only with one of the save buttons.
    if (CBinder* binder = GetFocusBinder())
        edit(*binder, "TV", std::to_string(std::atoi(m_weight->GetText())));
}

// ---- Saving

void uiDragTool::OnBtnSaveToUUI()
{
    const LayoutSource& source = m_root->GetCfgUI()->GetSource();
    // m_edits is not emptied, so a later save writes the earlier edits again together with the new
    // ones.
    SaveXMLToUUI(source, m_edits, source.updateId);
}

void uiDragTool::OnBtnSaveToGUI()
{
    SaveXMLToGUI(m_root->GetCfgUI()->GetSource(), m_edits);
}

void uiDragTool::OnBtnSaveToTV()
{
    // Comes before RefreshTV, which may read the file again under the same "TV" id.
    SaveXMLToUUI(m_root->GetCfgUI()->GetSource(), m_edits, "TV");
    RefreshTV();
}

// The remote's focus follows what is in the file now.
void uiDragTool::RefreshTV()
{
    if (layout::tvMode == 1) {
        const LayoutSource& source = m_root->GetCfgUI()->GetSource();
        m_root->UpdateCfgGuis(source.file, source.key, "TV");
    } else if (uiTVTool* tool = m_root->GetTVTool()) {
        // The root is given null in place of its tool before the tool removes itself, so it is not
        // left with a pointer to it.
        tool->EnableTVTool(FALSE);
        m_root->InitTVTool(nullptr);
        tool->RemoveSelf(TRUE);
    }
}

void uiDragTool::OnBtnClose()
{
    // Only hides the tool; its choice and its edits stay for the next time it is shown.
    SetRender(FALSE);
    m_root->EnableTVToolKey(TRUE, 0);
    if (GUI* button = m_root->FindGui("KW_BTN_EDIT_MODE"))
        button->SetRender(TRUE);
}
