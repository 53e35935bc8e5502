#pragma once

#include "FrameMessages.h"
#include "IUser.h"

#include <map>

class CFrameworkLogic;

// The video chat beside a table: where its players log in, and the number by which the others find
// each of them.
class CVideoChat
{
public:
    explicit CVideoChat(CFrameworkLogic& table) : m_table(table) {}

    void OnCreate(const std::string& rule);
    void OnUserEntered(RefPtr<IUser> user);
    void OnMsgUserVideoID(RefPtr<IUser> user, const msgVideoID& record);
    void ClearUserVideoID(RefPtr<IUser> user);

private:
    void SendVideoLogin(RefPtr<IUser> user);
    void SendUserVideoID(RefPtr<IUser> to); // those of all players
    std::string hostValue(const std::string& key) const;

    CFrameworkLogic& m_table;
    bool m_isOn = false;
    std::string m_server;
    int32_t m_port = 0;
    std::map<uint64_t, uint32_t> m_videoIDs;
};
