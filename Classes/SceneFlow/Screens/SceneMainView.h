#pragma once

#include "ILobby.h"
#include "IMainView.h"
#include "SceneCommon.h"

#include <vector>

class SceneMainView;

// The root of the table's screen: hosts the table window, or in a test mode one for each seat, and
// joins it to the lobby and the scene.
class uiMainView : public GUI, public IGame, public IMainSender, public IMainScene
{
public:
    uiMainView(SceneMainView& scene, bool isOnline) : m_scene(scene), m_isOnline(isOnline) {}

    BOOL OnCreate(LONG width, LONG height) override;
    const std::vector<IMainView*>& windows() const { return m_windows; }
    // From now on the window plays at the room server.
    void startOnLine();

    // IGame: what the room session brings
    int Recv(int id, char* data, int length) override;
    int OnPlayerLeaveEx() override;
    int OnPacketChatMsg(char* data, int length) override;
    // IMainSender
    int SendPacketClientToServer(int id, const char* data, int length) override;
    int Send(char* data, int length) override;
    int ChangeSeat() override;
    // IMainScene
    int EnableAccelerometer() override;
    int ReqConsoleToOnline() override;
    int ReqConsoleResetGame() override;

private:
    IMainView* add(IMainView* window);
    void addWindowsOfAllSeats(LONG width, LONG height);

    SceneMainView& m_scene;
    const bool m_isOnline;
    std::vector<IMainView*> m_windows; // in the GUI tree
    LobbyPlace<IGame, &ILobby::SetGame, &ILobby::GetGame> m_place;
};

class SceneMainView : public SceneCommon
{
public:
    explicit SceneMainView(bool isOnline) : m_isOnline(isOnline) {}

    int GetSceneID() const override
    {
        return m_isOnline ? SCENE_ONLINE_TABLE : SCENE_OFFLINE_TABLE;
    }
    GUI* CreateRootGui() override { return new uiMainView(*this, m_isOnline); }
    void onEnter() override;
    void onExit() override;

protected:
    void OnBackKey() override;
    void onShake() override;

private:
    uiMainView* root() const { return static_cast<uiMainView*>(GetRootGui()); }

    const bool m_isOnline;
    bool m_hasBegun = false;
};

class SceneOnlineTable : public SceneMainView
{
public:
    SceneOnlineTable() : SceneMainView(true) {}
};
class SceneOfflineTable : public SceneMainView
{
public:
    SceneOfflineTable() : SceneMainView(false) {}
};
