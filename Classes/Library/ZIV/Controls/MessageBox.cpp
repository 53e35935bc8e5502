/*
 * Hides a message box when one of its buttons is clicked or its countdown ends. SetOutTime stores
 * the length and a start time; OnUpdate then keeps comparing the clock with them and has the
 * remaining seconds written. Only the timeout sends a command on.
 */
#include "MessageBox.h"

#include "TickCount.h"

#include <algorithm>
#include <string>

UINT uiMessageBox::CURRENT_SECOND()
{
    return static_cast<UINT>(GetTickCount()) / 1000;
}

// It counts whole seconds of the clock, so the first one may be short.
UINT uiMessageBox::SetOutTime(UINT seconds, UINT id)
{
    if (m_countdown)
        m_countdown->SetRender(seconds > 0);
    m_outTime = seconds;
    m_counting = seconds > 0;
    if (m_counting) {
        // Rounded down to a full second: a start at 12,900 ms counts from 12,000, so 5 seconds are
        // over at 18,000, when secondsLeft gives 5 - 6 = -1.
        m_start = CURRENT_SECOND() * 1000;
        m_id = id;
    }
    return m_outTime;
}

LONG uiMessageBox::secondsLeft() const
{
    const auto passed = static_cast<LONG>(static_cast<UINT>(GetTickCount()) - m_start);
    return static_cast<LONG>(m_outTime) - std::max(passed, 0) / 1000;
}

// Only a new text is worth its layout.
void uiMessageBox::showCountdown(LONG seconds)
{
    const std::string text = std::to_string(seconds) + "秒后关闭";
    if (m_countdown && text != m_countdown->GetText())
        m_countdown->SetText(text.c_str(), 0);
}

BOOL uiMessageBox::OnUpdate(FLOAT /*dt*/)
{
    if (!m_counting)
        return TRUE;
    const LONG left = secondsLeft();
    if (left >= 0) {
        showCountdown(left);
        return TRUE;
    }
    // Cleared before the command goes out, so a countdown that its receiver starts with SetOutTime
    // goes on.
    m_counting = false;
    SetRender(FALSE);
    SendChildCommand(GCMD_MSGBOX_TIMEOUT, m_id, 0);
    return TRUE;
}

LRESULT uiMessageBox::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM /*lparam*/)
{
    const bool own = sender == m_ok || sender == m_cancel || sender == m_close;
    if (id != GCMD_BUTTON_CLICK || !own)
        return 0;
    if (m_centres)
        SetCenter(GetParent(), 0, 0);
    SetRender(FALSE);
    return 0;
}
