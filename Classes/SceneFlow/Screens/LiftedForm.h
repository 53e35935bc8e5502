#pragma once

#include "EditCtrl.h"

// A form that makes room for the soft keyboard while one of its edits has it.
class LiftedForm
{
public:
    void attach(GUI* form)
    {
        m_form = form;
        if (form)
            m_home = form->GetStartPos();
    }
    // What an edit of the form says, with its layout's control.
    void OnChildCommand(uiEditCtrl* edit, UINT command)
    {
        if (command == GCMD_EDIT_ATTACH_IME) {
            m_edit = edit;
            slideTo(0);
        } else if (command == GCMD_KEYBOARD_WILL_HIDE) {
            m_edit = nullptr;
            slideTo(m_home.y);
        }
    }
    // Each frame: a touch beside the edit ends the typing.
    void update()
    {
        if (!m_edit || m_edit->IsFocus())
            return;
        std::exchange(m_edit, nullptr)->DetachWithIME();
        slideTo(m_home.y);
    }

private:
    void slideTo(LONG y)
    {
        constexpr UINT kFrames = 20;
        if (m_form)
            m_form->AutoSlowDownMoveTo(m_home.x, y, kFrames, 0);
    }

    GUI* m_form = nullptr;
    POINT m_home;
    uiEditCtrl* m_edit = nullptr; // that has the keyboard
};
