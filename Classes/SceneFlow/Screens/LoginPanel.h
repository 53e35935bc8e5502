#pragma once

#include "GUI.h"

#include <string>

class LayoutCommands;
class uiEditCtrl;

// The login panel of the main menu, with the accounts of this device. It slides up from below the
// window. The menu's logins start here, also that of a guest; the lobby answers the menu.
class LoginPanel
{
public:
    explicit LoginPanel(LayoutCommands& layout) : m_layout(layout) {}

    // Once the layout is built.
    void create();
    // Call it with every command of the menu's controls.
    void OnChildCommand(const std::string& key, UINT command, UINT wparam);

    void ShowLoginPanel(bool show);
    // False when it isn't open.
    bool close();
    // Call it in every frame.
    void update();

    // As the player did the last time. Opens the panel when something is missing for that.
    void goOnline();
    void LoginAnony();
    // The last login was refused. Whoever typed a name for it finds it in the open panel.
    void askAgain();

private:
    // A control that slides between its place and one below.
    struct Slider
    {
        GUI* control = nullptr;
        POINT home;
        UINT action = kNoAction; // the last one

        void attach(GUI* gui);
        void slide(LONG down, UINT frames, UINT delay);
        bool isHome() const { return control->GetStartPosY() == home.y; }
    };

    void OnClick(const std::string& key);
    void OnMoved(const std::string& key);
    void shake();
    void ShowListUser(bool show);
    static void openRegistration();

    // ---- Accounts. A kind is an ILobby::USERTYPE.
    void LoadCurUser();
    void OnBtnUserType(int kind);
    void LoadListName(int kind);
    void AutoLoad(int kind, const std::string& name);
    void dropOthersPassword();
    void showTick();
    void pickName(int slot);
    void forgetName(int slot);
    void Login();

    LayoutCommands& m_layout;
    int m_kind = -1;              // that the panel shows
    std::string m_tickedName;     // that the tick is for
    std::string m_loadedName;     // that the panel has put into the field
    std::string m_loadedPassword; // and what it has put into the other one
    uiEditCtrl* m_name = nullptr;
    uiEditCtrl* m_password = nullptr;
    GUI* m_back = nullptr; // darkens the menu
    Slider m_panel;
    Slider m_logos;
    Slider m_kindBar;
    Slider m_changeUser;
    int m_shakes = 0; // steps left
};
