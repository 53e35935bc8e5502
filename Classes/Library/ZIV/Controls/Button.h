#pragma once

#include "GUI.h"
#include "TickTimer.h"

// Sends GCMD_BUTTON_CLICK to its owner when it is pressed and let go. The frames of its animation
// are its looks: normal, pushed, disabled. A single frame shows them by tint and scale.
class uiButton : public GUI
{
    GUI_CLASS(uiButton, GUI)
public:
    enum ButtonState : BYTE {
        BUTTON_NORMAL = 0,
        BUTTON_HIGHLIGHTED = 1,
        BUTTON_PUSHED = 2,
        BUTTON_DISABLED = 3
    };

    using GUI::FromAnimate;
    BOOL FromAnimate(const char* caption, const char* resName, GUI* owner)
    {
        return FromAnimate(caption, resName, 0, 0, owner, nullptr);
    }
    BOOL FromAnimateEx(const char* caption, const char* resName, UINT frame, GUI* owner)
    {
        return GUI::FromAnimateEx(caption, resName, frame, 0, 0, 0, owner, nullptr);
    }

    // A disabled button passes touches on to what lies below it.
    void SetEnabled(BOOL enable);
    BOOL IsEnabled() const { return m_bEnabled; }
    // The tint of a pushed button that has only one frame. Shows from the next press on.
    void SetPushColor(DWORD colour) { m_clrPush = colour; }
    DWORD GetPushColor() const { return m_clrPush; }
    void SetPushScale(FLOAT scale) { m_fPushScale = scale; }
    FLOAT GetPushScale() const { return m_fPushScale; }
    // Whether a finger is on it.
    BOOL GetCheck() const { return IsFocus(); }

    void OnMouseLeave() override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    virtual void OnButtonClick();
    void OnButtonState(BYTE state, BOOL silent);

private:
    void scaleTo(FLOAT factor);

    BOOL m_bEnabled = TRUE;
    BYTE m_nState = BUTTON_NORMAL;
    FLOAT m_fPushScale = 0.95f;
    DWORD m_clrPush = 0xffc0c0c0;
    UINT m_nScaleAction = kNoAction;
    // While it runs, the scale is not the one at rest. A button that is removed halfway keeps both.
    CTickTimer m_scaling{this};
    FLOAT m_fRestScaleX = 1; // when it is not pushed
    FLOAT m_fRestScaleY = 1;
};
