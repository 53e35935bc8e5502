#include "NameForm.h"

#include "Accounts.h"
#include "MsgBoxInvoke.h"

#include <utility>

void NameForm::attach(GUI* form, uiEditCtrl* name, GUI* hint)
{
    m_form = form;
    m_name = name;
    m_hint = hint;
    if (form)
        m_home = form->GetStartPos();
    endNaming();
}

void NameForm::OnChildCommand(uiEditCtrl* edit, UINT command)
{
    if (command == GCMD_EDIT_ATTACH_IME) {
        m_edit = edit;
        slideTo(0);
    } else if (command == GCMD_KEYBOARD_WILL_HIDE) {
        m_edit = nullptr;
        slideTo(m_home.y);
    }
}

bool NameForm::update()
{
    // A touch beside the edit ends the typing.
    if (m_edit && !m_edit->IsFocus()) {
        std::exchange(m_edit, nullptr)->DetachWithIME();
        slideTo(m_home.y);
    }
    const bool isNaming = m_name && m_name->IsFocus();
    if (isNaming == m_isNaming)
        return false;
    m_isNaming = isNaming;
    if (m_hint)
        m_hint->SetRender(isNaming);
    return !isNaming;
}

std::optional<std::string> NameForm::takeName()
{
    endNaming(); // so that update doesn't report a name that is checked here
    if (!m_name)
        return {};
    const std::string name = m_name->GetText();
    if (name.empty()) {
        m_name->SetFocus();
        return {};
    }
    if (const char* fault = accounts::nameFault(name)) {
        MsgBoxInvoke::SysMessageBox("", fault);
        return {};
    }
    return name;
}

void NameForm::endNaming()
{
    m_isNaming = false;
    if (m_hint)
        m_hint->SetRender(FALSE);
}

void NameForm::slideTo(LONG y)
{
    constexpr UINT kFrames = 20;
    if (m_form)
        m_form->AutoSlowDownMoveTo(m_home.x, y, kFrames, 0);
}
