/*
 * Turns presses into looks, sounds and a click for the owner. All changes of look go through
 * OnButtonState, and the m_nState it keeps decides whether lifting the finger counts as a click.
 */
#include "Button.h"

#include <utility>

void uiButton::SetEnabled(BOOL enable)
{
    m_bEnabled = enable;
    SetCapture(enable);
    // A button that is enabled again while held stays pushed. Disabling it in between loses the
    // press: the state is then BUTTON_DISABLED, so it returns to normal and the lift sends no
    // click.
    const bool held = GetCheck() && m_nState == BUTTON_PUSHED;
    OnButtonState(!enable ? BUTTON_DISABLED : held ? BUTTON_PUSHED : BUTTON_NORMAL, TRUE);
}

// A click needs the finger to stay on the button until it is lifted.
void uiButton::OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT state)
{
    if (!m_bEnabled)
        return;
    if (state == MOUSE_DOWN)
        OnButtonState(BUTTON_PUSHED, IsSilentEffect());
    else if (state == MOUSE_UP && m_nState == BUTTON_PUSHED)
        OnButtonClick();
}

void uiButton::OnMouseLeave()
{
    if (m_bEnabled)
        OnButtonState(BUTTON_NORMAL, FALSE);
}

void uiButton::OnButtonClick()
{
    SendChildCommand(GCMD_BUTTON_CLICK, static_cast<WPARAM>(m_bEnabled), 0);
}

void uiButton::OnButtonState(BYTE state, BOOL silent)
{
    constexpr DWORD kNoTint = 0xffffffff;
    constexpr DWORD kDisabledTint = 0xffc0c0c0;
    constexpr LONG kFrames[] = {0, 1, 1, 2};

    if (state > BUTTON_DISABLED)
        return;
    const BYTE before = std::exchange(m_nState, state);
    if (GetAniFrameTotal() != 1) {
        GoAniFrame(kFrames[state], silent, FALSE);
        return;
    }
    SetColor(state == BUTTON_PUSHED     ? m_clrPush
             : state == BUTTON_DISABLED ? kDisabledTint
                                        : kNoTint);
    // Scales only when the pushed state begins or ends, so a repeated call doesn't start it again.
    if (state == BUTTON_PUSHED && before != BUTTON_PUSHED)
        scaleTo(m_fPushScale);
    else if (state != BUTTON_PUSHED && before == BUTTON_PUSHED)
        scaleTo(1);
    if (state == BUTTON_PUSHED && !silent)
        PlayEffect(GetResEffectName(0).c_str(), FALSE);
}

// factor counts from the button's scale at rest, which the layout may have set.
void uiButton::scaleTo(FLOAT factor)
{
    constexpr UINT kFrames = 3;
    // m_nState is already the new state here. A second press during the scaling might find 0.97
    // instead of 1; stored as the scale at rest, it would shrink the button a little with each
    // quick press.
    if (m_nState == BUTTON_PUSHED && !m_scaling.IsRunning()) {
        m_fRestScaleX = GetScaleX();
        m_fRestScaleY = GetScaleY();
    }
    StopAction(m_nScaleAction);
    m_scaling.StopTickCount();
    m_scaling.SetTimer(kFrames / 60.0f);
    m_nScaleAction = AutoScaleTo(kFrames, m_fRestScaleX * factor, m_fRestScaleY * factor, 0);
}
