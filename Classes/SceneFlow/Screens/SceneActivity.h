#pragma once

#include "ILobby.h"
#include "SceneCommon.h"
#include "uiRoot.h"

// One activity: its web page below a bar with a button to go back. The page needs a new session, so
// the screen asks for one first.
class uiActivity : public uiRoot, public IActivity
{
public:
    uiActivity() : uiRoot(SCENE_ACTIVITY, "KW_ACTIVITY") {}

    BOOL OnCreate(LONG width, LONG height) override;
    void goBack();

    int OnReqTempSession(bool ok) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    LobbyPlace<IActivity, &ILobby::SetActivity, &ILobby::GetActivity> m_place;
};

class SceneActivity : public SceneOf<uiActivity, SCENE_ACTIVITY>
{
protected:
    void OnBackKey() override { root()->goBack(); }
};
