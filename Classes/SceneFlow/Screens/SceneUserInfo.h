/*
 * Declares the profile screen and the scene around it. uiUserInfo hears its controls through
 * uiRoot and the lobby through IUserInfo, and the back key of SceneUserInfo takes the same way out
 * as the button, goBack.
 */
#pragma once

#include "ILobby.h"
#include "NameForm.h"
#include "SceneCommon.h"
#include "uiRoot.h"

// The player's profile. A guest may choose a name here, once.
class uiUserInfo : public uiRoot, public IUserInfo
{
public:
    uiUserInfo() : uiRoot(SCENE_USER_INFO, "KW_USERINFO") {}
    ~uiUserInfo() override;

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    void goBack();

    // IUserInfo
    int onRespPlayerData(int code) override;
    int OnRespRegister(int code, std::string name, std::string password, char sex) override;
    int OnResqLockMobile(int code, bool) override;
    int OnRespChangePasswd(int) override { return 1; }
    int OnResqMergeAccount(int code, std::string name, char sex) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void ShowUserInfo();
    void UpdateBtn();
    void UserRename();
    void takeAccount(std::string name, char sex);
    void offerRegistration(bool offers);

    // Null until OnCreate has looked it up, and afterwards too if the layout leaves the edit out.
    uiEditCtrl* m_name = nullptr;
    NameForm m_form;
    bool m_isRegLocked = true; // until the player's data has come
    // Raised by takeAccount and read in the destructor, which then saves the mark for a new login.
    bool m_hasNewAccount = false;
    LobbyPlace<IUserInfo, &ILobby::SetUserInfo, &ILobby::GetSceneUserInfo> m_place;
};

class SceneUserInfo : public SceneOf<uiUserInfo, SCENE_USER_INFO>
{
protected:
    void OnBackKey() override { root()->goBack(); }
};
