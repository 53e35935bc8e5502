#include "NewAccountPanel.h"

#include "EditCtrl.h"
#include "HttpInvoke.h"
#include "LayoutCommands.h"
#include "MsgBoxInvoke.h"
#include "TextCtrl.h"

void NewAccountPanel::create()
{
    m_phone = m_layout.find<uiEditCtrl>("KW_EDIT_QUICK_REG_SMG");
    m_panel = m_layout.GetCfgGui("KW_GUI_QUICK_REG_BACK");
    if (m_panel)
        m_home = m_panel->GetStartPos();
}

void NewAccountPanel::ShowQuickReg(const std::string& message, const std::string& name,
                                   const std::string& password, bool offersToSend)
{
    if (!m_phone)
        return;
    // The edit has to stand above the soft keyboard.
    constexpr LONG kVisible = 200;
    if (m_phone->GetWorldPosY() > kVisible)
        m_lift = m_phone->GetWorldPosY() - kVisible;
    m_layout.SetRender("KW_GUI_QUICK_REG_BACK", true);
    m_layout.SetText("KW_TEXT_QUICK_REG", message);
    m_layout.SetText("KW_TEXT_QUICK_REG_NAME", name);
    m_layout.SetText("KW_TEXT_QUICK_REG_KEY", password);
    m_layout.SetRender("KW_GUI_QUICK_REG_SMG_BACK", offersToSend);
    m_layout.SetRender("KW_BTN_QUICK_REG_OK", !offersToSend);
}

void NewAccountPanel::HideQuickReg()
{
    m_layout.SetRender("KW_GUI_QUICK_REG_BACK", false);
}

void NewAccountPanel::MoveQuickReg(bool up)
{
    constexpr UINT kFrames = 10;
    if (m_panel && m_lift != 0)
        m_panel->AutoMoveTo(m_panel->GetStartPosX(), m_home.y - (up ? m_lift : 0), kFrames, 0);
}

void NewAccountPanel::sendToPhone()
{
    constexpr size_t kPhoneDigits = 11;
    auto* name = m_layout.find<uiTextCtrl>("KW_TEXT_QUICK_REG_NAME");
    auto* password = m_layout.find<uiTextCtrl>("KW_TEXT_QUICK_REG_KEY");
    if (!m_phone || !name || !password)
        return;
    const std::string phone = m_phone->GetText();
    if (phone.size() == kPhoneDigits)
        HttpInvoke::ObtainQuickRegisterSMG(name->GetText(), password->GetText(), phone.c_str());
    else
        MsgBoxInvoke::SysMessageBox("长度错误", "请输入正确的手机号~");
}
