#pragma once

#include "GUI.h"
#include "GuiLink.h"
#include "LayoutFile.h"

#include <initializer_list>
#include <string>
#include <vector>

class CBinder;
class uiBMText;
class uiButton;
class uiEditCtrl;
class uiPushButton;
class uiStyleCtrl;

// Lies over a running layout and lets a designer rearrange it: a tap chooses the innermost control
// at that point, "next" the one around it; its frame can be dragged, and its weight for the TV
// remote typed in. What was changed is saved into the layout's file.
class uiDragTool : public GUI
{
public:
    ~uiDragTool() override;

    void SetRoot(CBinder* root) { m_root = root; } // before it is attached
    CBinder* GetRoot() const { return m_root; }
    // All its pictures were found.
    bool IsComplete() const { return m_complete; }

    // Null when none is chosen.
    CBinder* GetFocusBinder() const;
    GUI* GetFocusGUI() const;
    // In pixels of the window. The arrow keys are not bound to these.
    void MoveFocus(LONG dx, LONG dy);
    void OnKeyLeft() { MoveFocus(-1, 0); }
    void OnKeyRight() { MoveFocus(1, 0); }
    void OnKeyUp() { MoveFocus(0, -1); }
    void OnKeyDown() { MoveFocus(0, 1); }

    using GUI::OnKeyDown;
    using GUI::OnKeyUp;
    BOOL OnCreate(LONG parentW, LONG parentH) override;
    void OnChildDragging(GUI* child) override;
    void OnChildDragDrop(GUI* child) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

private:
    enum Button { Next, ReChoose, SaveToUUI, SaveToGUI, SaveToTV, Close, SaveWeight, ButtonCount };
    struct ButtonRow
    {
        const char* caption;
        const char* resource;
        void (uiDragTool::*onClick)();
    };
    static const ButtonRow kButtons[ButtonCount];

    template <class Widget>
    bool add(Widget*& widget, const char* caption, const char* picture = nullptr);
    bool makeWidgets();
    void placeWidgets();
    void lineUp(LONG right, std::initializer_list<Button> buttons);

    void OnBack();
    void OnBtnNext();
    void OnBtnReChoose();
    void showFocus();
    void frameFocus();
    void hideFocus();

    void keepOffset(CBinder& binder);
    void edit(CBinder& binder, const std::string& name, const std::string& text);
    std::string weightOf(const CBinder& binder) const;
    void OnBtnSaveTVW();
    void RefreshTV();

    void OnBtnSaveToUUI();
    void OnBtnSaveToGUI();
    void OnBtnSaveToTV();
    void OnBtnClose();

    CBinder* m_root = nullptr;
    std::vector<GuiLink> m_candidates; // under the last tap, outermost first
    size_t m_focus = 0;
    LayoutEdits m_edits; // stay after they are saved
    bool m_complete = false;

    GUI* m_mask = nullptr;
    uiStyleCtrl* m_frame = nullptr;
    uiBMText* m_hint = nullptr;
    uiButton* m_buttons[ButtonCount] = {};
    uiBMText* m_modeLabel = nullptr;
    uiPushButton* m_mode = nullptr;
    uiBMText* m_weightLabel = nullptr;
    GUI* m_weightBack = nullptr;
    uiEditCtrl* m_weight = nullptr;
};
