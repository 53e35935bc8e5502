/*
 * Shows the tables of a room with their players and lets the player take a seat. OnCreate fills
 * the panel through OnTableInfo and OnPlayerInfo, which the lobby can also call for a single table
 * or seat. A touch only asks for the seat; the screen changes when OnRespSitDown brings code 0.
 */
#include "SceneRoom.h"

#include "SitePanel.h"
#include "WebValues.h"

BOOL uiRoom::OnCreate(LONG width, LONG height)
{
    m_place.take(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    ILobby* lobby = ILobby::CreateLobby();
    m_panel = find<uiRoomPanel>("KW_ROOM_PANEL");
    const int tables = lobby->GetTableCount();
    const int seats = lobby->GetSeatCount();
    if (m_panel)
        m_panel->SetTableCount(seats, tables);
    for (int table = 0; table < tables; ++table) {
        OnTableInfo(table);
        for (int seat = 0; seat < seats; ++seat)
            OnPlayerInfo(table, seat);
    }
    ShowUser();
    return TRUE;
}

int uiRoom::OnTableInfo(int table)
{
    TableInfoX info;
    GUI* shown = m_panel ? m_panel->GetTable(table) : nullptr;
    if (!shown || !ILobby::CreateLobby()->GetTableInfo(table, info))
        return 0;
    shown->GoAniFrame(static_cast<LONG>(info.status), TRUE, FALSE);
    return 1;
}

int uiRoom::OnPlayerInfo(int table, int seat)
{
    constexpr uint32_t kPlays = 2;
    constexpr LONG kPlayingFaces = 10; // the second set of them
    uiBMText* name = m_panel ? m_panel->GetTextCtrl(seat, table) : nullptr;
    GUI* face = m_panel ? m_panel->GetFace(seat, table) : nullptr;
    if (!name || !face)
        return 0;
    PlayerInfoX player;
    TableInfoX info;
    ILobby::CreateLobby()->GetPlayerInfo(table, seat, player);
    ILobby::CreateLobby()->GetTableInfo(table, info);
    name->SetText(player.name.c_str(), 0);
    // Face 3 is frame 3 at a waiting table and frame 13 at one that plays.
    face->GoAniFrame(static_cast<LONG>(player.face) + (info.status == kPlays ? kPlayingFaces : 0),
                     TRUE, FALSE);
    return 1;
}

int uiRoom::OnRespSitDown(int code, const std::string& text)
{
    // A code other than 0, 1 and 2 passes without a message, and the room stays open.
    if (code == 0)
        ISceneFlow::goScene(SCENE_ROOM, SCENE_ONLINE_TABLE, 0);
    else if (code == 1 || code == 2)
        MsgBoxInvoke::SysMessageBox(code == 1 ? "错误" : "坐下失败", web::refusal(text).c_str());
    return 1;
}

void uiRoom::OnEventChildCommand(const std::string& key, UINT command, UINT wparam, UINT lparam)
{
    ILobby* lobby = ILobby::CreateLobby();
    // The low 16 bits with their sign: 0xFFFF becomes -1 and is ignored. Seats are numbered
    // through the whole room: with 4 at a table, 9 is seat 1 of table 2. Testing seats keeps 0 out
    // of the division.
    const auto seat = static_cast<int16_t>(lparam);
    const int seats = lobby->GetSeatCount();
    if (command == GCMD_BUTTON_CLICK && wparam == MOUSE_CLICK && key == "KW_ROOM_PANEL" &&
        seat >= 0 && seats > 0)
        lobby->SitDown(seat / seats, seat % seats);
}
