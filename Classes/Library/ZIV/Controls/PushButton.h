#pragma once

#include "GUI.h"

// A check box, or one of a group of radio buttons: those with the same group below one owner. The
// frames of its animation are its looks, unchecked and checked. Tells its owner of each press with
// GCMD_CHECK_CHANGED or GCMD_RADIO_CHANGED.
class uiPushButton : public GUI
{
    GUI_CLASS(uiPushButton, GUI)
public:
    static constexpr UINT kNoGroup = static_cast<UINT>(-1);

    using GUI::FromAnimate;
    using GUI::FromAnimateEx;
    BOOL FromAnimate(const char* caption, const char* resName, GUI* owner)
    {
        return FromAnimate(caption, resName, 0, 0, owner, nullptr);
    }
    BOOL FromAnimateEx(const char* caption, const char* resName, UINT frame, GUI* owner)
    {
        return FromAnimateEx(caption, resName, frame, 0, 0, 0, owner, nullptr);
    }

    // A disabled button ignores touches, but looks the same.
    void SetEnabled(BOOL enable) { m_bEnabled = enable; }
    BOOL IsEnabled() const { return m_bEnabled; }
    // silent: without the sound of the new look. A radio button can't be unchecked; check another
    // one of its group. Returns the new state.
    UINT SetCheck(UINT state, BOOL silent);
    UINT GetCheck() const { return m_nCheck; }
    void SetRadio(UINT group) { m_nRadio = group; }
    UINT GetRadio() const { return m_nRadio; }

    void OnMouseLeave() override { m_bPressed = FALSE; }
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    virtual void OnButtonClick();
    void OnButtonState(BYTE state, BOOL silent);

private:
    void uncheckGroup(const GUI& owner, BOOL silent); // but for this one

    BOOL m_bEnabled = TRUE;
    UINT m_nCheck = 0;
    UINT m_nRadio = kNoGroup;
    BOOL m_bPressed = FALSE;
};
