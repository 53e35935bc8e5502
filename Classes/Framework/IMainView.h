#pragma once

#include "GUI.h"

#include <cstdint>

// What a table window asks of the scene that shows it, and of the lobby behind that.

class IMainSender
{
public:
    virtual ~IMainSender() = default;
    // A message for the table, and one that is framed already.
    virtual int SendPacketClientToServer(int id, const char* data, int length) = 0;
    virtual int Send(char* data, int length) = 0;
    virtual int ChangeSeat() = 0;
};

class IMainScene
{
public:
    virtual ~IMainScene() = default;
    virtual int EnableAccelerometer() = 0;
    virtual int ReqConsoleToOnline() = 0;  // from the offline table to the lobby
    virtual int ReqConsoleResetGame() = 0; // a new offline table
};

// A table window as its scene sees it. The window is a node: it lives in the scene's GUI tree once
// it is appended there.
class IMainView
{
public:
    // The three kinds of table windows: at a room server, at an own table in this process, and at a
    // table in this process that four windows share. Sizes are in pixels. Null when the window
    // can't be made.
    static IMainView* createOnLine(LONG width, LONG height);
    static IMainView* createConsole(LONG width, LONG height);
    static IMainView* createMutiConsole(LONG width, LONG height, int seat);

    virtual ~IMainView() = default;
    virtual GUI* getMainView() = 0;
    // The own player sits down at the offline table. Without noRobots they fill the other seats.
    virtual void UserEnter(bool noRobots) = 0;
    virtual int16_t GetMaxUser() = 0;
    // A message of the room server.
    virtual int Recv(int id, const char* data, int length) = 0;
    virtual int OnPlayerLeaveEx() = 0; // the server has taken the user from the table
    virtual int OnPacketChatMsg(const char* data, int length) = 0;
    virtual void OnEnter() = 0;
    virtual void OnExit() = 0;
    virtual void OnShake() = 0;
    virtual void SetMainSender(IMainSender* sender) = 0;
    virtual void SetMainScene(IMainScene* scene) = 0;
    virtual void SetSelfUserID(int32_t brandId, int32_t numberId) = 0;
    virtual void OnKeyBackClickedInGame() = 0;
};
