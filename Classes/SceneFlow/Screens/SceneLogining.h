#pragma once

#include "ILobby.h"
#include "SceneCommon.h"
#include "uiRoot.h"

// Between the connection to the lobby and the room list: shows how far the login is, keeps who has
// logged in, and has the room list made ahead, which fetches the player's own record.
class uiLogining : public uiRoot, public ILogin
{
public:
    uiLogining() : uiRoot(SCENE_LOGGING_IN) {}

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    void cancel();

    // ILogin
    int OnRespLogin(int result, const std::string& message) override;
    int OnReqTempSession(bool ok) override;
    int OnRespPreLoad(bool ok) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void keepUser();
    void SetLoadingWidth(LONG width);
    LONG part(int percent) const;

    bool m_makesSite = false;
    bool m_isLoaded = false;
    bool m_hasFailed = false;
    int m_framesLoaded = 0;
    LONG m_target = 0; // width that the bar grows to
    GUI* m_crop = nullptr;
    GUI* m_bar = nullptr;
    LobbyPlace<ILogin, &ILobby::SetLogin, &ILobby::GetLogin> m_place;
};

class SceneLogining : public SceneOf<uiLogining, SCENE_LOGGING_IN>
{
protected:
    void OnBackKey() override { root()->cancel(); }
};
