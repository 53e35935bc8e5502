#include "MessageBox.h"

using std::chrono::seconds;

uiMessageBox::Second uiMessageBox::now()
{
    return std::chrono::floor<seconds>(std::chrono::steady_clock::now());
}

UINT uiMessageBox::SetOutTime(UINT length, UINT id)
{
    if (m_countdown)
        m_countdown->SetRender(length > 0, FALSE, FALSE);
    m_outTime = length;
    m_end.reset();
    if (length > 0) {
        m_id = id;
        m_end = now() + seconds(length);
    }
    return m_outTime;
}

BOOL uiMessageBox::OnUpdate(FLOAT /*dt*/)
{
    if (!m_end)
        return TRUE;
    const auto left = (*m_end - now()).count();
    if (left >= 0) {
        if (m_countdown)
            m_countdown->Format("%d秒后关闭", static_cast<int>(left));
        return TRUE;
    }
    m_end.reset();
    SetRender(FALSE, FALSE, FALSE);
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
    SetRender(FALSE, FALSE, FALSE);
    return 0;
}
