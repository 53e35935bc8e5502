#pragma once

#include "ILobby.h"
#include "SceneCommon.h"
#include "uiRoot.h"

class uiRoomPanel;

// The tables of the room that the player has entered. A touch on a free seat takes it.
class uiRoom : public uiRoot, public IRoom
{
public:
    uiRoom() : uiRoot(SCENE_ROOM) {}

    BOOL OnCreate(LONG width, LONG height) override;

    int OnTableInfo(int table) override;
    int OnPlayerInfo(int table, int seat) override;
    int OnRespSitDown(int code, const std::string& text) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    uiRoomPanel* m_panel = nullptr;
    LobbyPlace<IRoom, &ILobby::SetRoom, &ILobby::GetRoom> m_place;
};

class SceneRoom : public SceneOf<uiRoom, SCENE_ROOM>
{
protected:
    void OnBackKey() override {} // the way out leads over a table
};
