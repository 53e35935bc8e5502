#pragma once

#include "ITable.h"

// Commands that a host gives the game logic; their texts are key-value texts.
enum ServerCommand : int {
    COMMAND_ROBOT_READY = 0,
    COMMAND_END_GAME = 1,
    COMMAND_SHOW_START = 3,
    COMMAND_NOTICE = 4,
    COMMAND_MESSAGE = 7, // a client's message box that passed the host's filter
};

// The game of one table, as its host drives it. All tables of a process share one thread.
class IGameLogic
{
public:
    virtual ~IGameLogic() = default;

    virtual int onCreate(ITable* table, const std::string& rule) = 0;
    virtual int onDestory() = 0;
    virtual int onReset(const std::string& rule) = 0;
    virtual int onUpdateUserInfo(RefPtr<IUser> user, int) = 0;
    // Before a user enters, as a player or a watcher; false may say why.
    virtual bool onTestPlayerEnter(RefPtr<IUser> user, int16_t seat, bool isContinue,
                                   std::string& reason) = 0;
    virtual bool onTestSeeerEnter(RefPtr<IUser> user, int16_t seat, std::string& reason) = 0;
    // isContinue: the player comes back to a hand that is running.
    virtual int onUserEntered(RefPtr<IUser> user, bool isContinue) = 0;
    virtual int onUserWillLeave(RefPtr<IUser> user, int reason, int detail) = 0;
    virtual int onUserEnterFailed(RefPtr<IUser>) { return 0; }
    virtual int onUserWireBreak(RefPtr<IUser>, int) { return 0; }
    virtual int onReciveGameCommand(RefPtr<IUser> user, int command, const std::string& text) = 0;
    virtual int onReciveServerCommand(RefPtr<IUser> user, int command, const std::string& text) = 0;
    // Every table message that a user's client sends.
    virtual bool onSocketMessage(RefPtr<IUser> user, int16_t id, const char* data,
                                 uint16_t length) = 0;
    virtual void OnTimer() = 0; // once a second
};
