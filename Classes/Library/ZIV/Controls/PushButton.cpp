/*
 * Turns a press and its release into a check state. Outside a group each release flips it; within
 * one it checks this button and clears the others of the same owner and group. SetCheck settles
 * the state and its animation frame before OnButtonClick reports it.
 */
#include "PushButton.h"

void uiPushButton::OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT state)
{
    if (!m_bEnabled)
        return;
    if (state == MOUSE_DOWN) {
        m_bPressed = TRUE;
    } else if (state == MOUSE_UP && m_bPressed) {
        SetCheck(m_nRadio != kNoGroup || m_nCheck == 0, FALSE);
        OnButtonClick();
    }
}

void uiPushButton::OnButtonClick()
{
    SendChildCommand(m_nRadio == kNoGroup ? GCMD_CHECK_CHANGED : GCMD_RADIO_CHANGED, m_nCheck, 0);
}

void uiPushButton::OnButtonState(BYTE state, BOOL silent)
{
    if (state <= 1)
        GoAniFrame(state, silent, FALSE);
}

UINT uiPushButton::SetCheck(UINT state, BOOL silent)
{
    const bool radio = m_nRadio != kNoGroup;
    // A grouped button cannot be unchecked this way, and a plain one takes only 0 or 1.
    if (radio ? state == 0 : state > 1)
        return m_nCheck;
    if (radio && GetOwner())
        uncheckGroup(*GetOwner(), silent);
    m_nCheck = state != 0;
    OnButtonState(static_cast<BYTE>(m_nCheck), silent);
    return m_nCheck;
}

void uiPushButton::uncheckGroup(const GUI& owner, BOOL silent)
{
    for (GUI* child = owner.GetNextChild(nullptr); child; child = owner.GetNextChild(child)) {
        if (child == this || !child->TestKindOf(GetThisClassInfo()))
            continue;
        auto& other = static_cast<uiPushButton&>(*child);
        if (other.m_nRadio != m_nRadio)
            continue;
        // Written directly, since SetCheck refuses 0 for a grouped button.
        other.m_nCheck = 0;
        other.OnButtonState(0, silent);
    }
}
