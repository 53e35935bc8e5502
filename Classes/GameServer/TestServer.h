#pragma once

#include "IConsoleClient.h"
#include "OfflineTable.h"

#include <array>

class CTestServer;

// Ties a window to its player. The window may release the console, and the table with it, while
// it handles a message: nothing here is touched after a call that can deliver one.
class CConsoleClient : public IConsoleClient
{
public:
    CConsoleClient(IConsoleSender* sender, std::weak_ptr<CTestServer> host, RefPtr<CPlayer> player)
        : m_sender(sender), m_host(host), m_player(player)
    {
    }

    void UserEnter(bool noRobots) override;
    int32_t GetMyBrandID() const override { return m_player ? m_player->getBrandID() : 1; }
    int32_t GetMyNumID() const override;
    int ReceiveMessage(int id, const char* data, int length) override;
    void OnTimer() override;
    int SendMsg(int id, const char* data, int length) override;

    IConsoleSender* GetConsoleSender() const { return m_sender; }
    CPlayer* player() const { return m_player; }
    std::shared_ptr<CTestServer> host() const { return m_host.lock(); }

private:
    IConsoleSender* m_sender;
    std::weak_ptr<CTestServer> m_host; // the windows of one table are closed one after the other
    RefPtr<CPlayer> m_player;          // empty when the table had no place left
};

// The one table of this process: for a window with three robots, or for a window at every seat.
class CTestServer : public CCTable, public std::enable_shared_from_this<CTestServer>
{
public:
    // Player numbers begin here.
    static constexpr uint32_t FIRST_NUMBER = 1000;

    CConsoleClient* CreateConsole(IConsoleSender* sender, int16_t seat, bool robot);
    bool hasConsole(const IConsoleClient* console) const;
    // From now on the windows get no messages. They release their consoles themselves.
    void ForgetConsoles();
    // Tells every window that its console is gone.
    void ReleaseConsoles();

    // At the free seats from 1 on.
    void EnterRobots();
    void EnterPlayer(RefPtr<CPlayer> player);

    int32_t sendSocketMessage(RefPtr<IUser> user, int16_t id, const char* data,
                              int16_t length) override;

private:
    RefPtr<CPlayer> MakeOnePlayer(int16_t seat, bool robot);

    std::array<RefPtr<CPlayer>, 12> m_players; // all that were made, by number
    std::vector<CConsoleClient*> m_consoles;
};
