#pragma once

#include "GUI.h"

#include <string>

class LayoutCommands;
class uiEditCtrl;

// Shows the player a new account with its password, and sends both to his phone.
class NewAccountPanel
{
public:
    explicit NewAccountPanel(LayoutCommands& layout) : m_layout(layout) {}

    // Once the layout is built.
    void create();
    void ShowQuickReg(const std::string& message, const std::string& name,
                      const std::string& password, bool offersToSend);
    void HideQuickReg();
    // Makes room for the soft keyboard, or takes it back.
    void MoveQuickReg(bool up);
    void sendToPhone();

private:
    LayoutCommands& m_layout;
    GUI* m_panel = nullptr;
    uiEditCtrl* m_phone = nullptr;
    POINT m_home;
    LONG m_lift = 0; // with the keyboard
};
