#pragma once

#include "ILobby.h"
#include "NameForm.h"
#include "SceneCommon.h"
#include "uiRoot.h"

// Opened from the main menu: a new account, with a form or on a web page. Opened from a login: the
// account has no name yet, and gets one.
class uiRegister : public uiRoot, public IFillUp, public IRegister, public MsgBoxListern
{
public:
    uiRegister() : uiRoot(SCENE_REGISTER) {}

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    void goBack();

    int OnRespFillUp(int code, const std::string& message) override;
    int OnRespCheckName(int code, const std::string& message) override;
    int OnRespRegister(int code, const std::string& message) override;
    void OnMessageBoxNotify(int boxId, int button) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void openWebPage(const std::string& url);
    void showMark(int frame);
    void onNameLeft();
    void Register();
    void UserFillUp();
    void logIn();
    bool isMan(const char* key);

    bool m_fillsUp = false;
    bool m_awaitsName = false; // has asked whether he can have it
    bool m_isWebPage = false;
    uiEditCtrl* m_name = nullptr;
    uiEditCtrl* m_password = nullptr;
    uiEditCtrl* m_repeated = nullptr;
    NameForm m_form;
    std::string m_newName; // of the account that was asked for
    std::string m_newPassword;
    LobbyPlace<IFillUp, &ILobby::SetFillUp, &ILobby::GetFillUp> m_fillUpPlace;
    LobbyPlace<IRegister, &ILobby::SetRegister, &ILobby::GetRegister> m_registerPlace;
};

class SceneRegister : public SceneOf<uiRegister, SCENE_REGISTER>
{
protected:
    void OnBackKey() override { root()->goBack(); }
};
