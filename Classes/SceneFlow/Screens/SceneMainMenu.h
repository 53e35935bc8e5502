#pragma once

#include "Announcements.h"
#include "ILobby.h"
#include "LoginPanel.h"
#include "NewAccountPanel.h"
#include "SceneCommon.h"
#include "uiRoot.h"

class uiEditCtrl;

// The main menu: the way to the offline table, to the login and to the smaller screens.
//
// A login goes this way: LoginPanel tells the lobby who wants to play. While the lobby connects,
// OnRespConnect opens the logging-in screen (uiLogining), which hears of the rest and leads on to
// the rooms (uiSite).
class uiMainMenu : public uiRoot, public IMain
{
public:
    uiMainMenu() : uiRoot(SCENE_MAIN_MENU) {}

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    using uiRoot::ShowUser; // the profile may have changed it
    // The panel that lies over the menu. False when there is none.
    bool closePanel() { return m_login.close() || m_announcements.close(); }
    void askAgain() { m_login.askAgain(); } // after a refused login

    // IMain
    int OnRespConnect(int result, const std::string& message) override;
    int OnRespQuickRegister(int result, const std::string& message, const std::string& name,
                            const std::string& password, bool converted, int32_t given,
                            int32_t transferred) override;
    int OnRespShoartMsg(int result, const std::string& message) override;
    int OnReqServerTransaction(bool ok, int value, int type) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void OnClick(const std::string& key);
    void followKeyboard();
    void keepTitleWhole();
    void startMusic();

    LoginPanel m_login{*this};
    Announcements m_announcements{*this};
    NewAccountPanel m_newAccount{*this};
    uiEditCtrl* m_typedIn = nullptr; // the edit that has the soft keyboard
    LobbyPlace<IMain, &ILobby::SetMain, &ILobby::GetMain> m_place;
};

class SceneMainMenu : public SceneOf<uiMainMenu, SCENE_MAIN_MENU>
{
public:
    void onEnter() override;

protected:
    void OnBackKey() override
    {
        if (!root()->closePanel())
            SceneOf::OnBackKey();
    }
};
