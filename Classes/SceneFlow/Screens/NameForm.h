#pragma once

#include "EditCtrl.h"

#include <optional>
#include <string>

// A form in which the player chooses a name. It makes room for the soft keyboard while he types,
// and tells the rules for names while he types one.
class NameForm
{
public:
    // Each may be null.
    void attach(GUI* form, uiEditCtrl* name, GUI* hint);
    // Call it with every command of an edit of the form.
    void OnChildCommand(uiEditCtrl* edit, UINT command);
    // Each frame in which no finger is on the screen: nothing may move away under one. True when
    // the player has just left the name.
    bool update();
    // The name that the player wants to have. Nothing when it can't be had: then he has been told
    // why, or may type one.
    std::optional<std::string> takeName();

private:
    void endNaming();
    void slideTo(LONG y);

    GUI* m_form = nullptr;
    POINT m_home;
    uiEditCtrl* m_name = nullptr;
    GUI* m_hint = nullptr;
    uiEditCtrl* m_edit = nullptr; // that has the keyboard
    bool m_isNaming = false;
};
