/*
 * Runs the lobby against servers in another process and lets tests wait for what comes back. The
 * lobby calls Screens, which writes each noted answer down as a line of text; a test runs frames
 * until the line it expects is there and takes it out. Messages of a table go from the lobby
 * through Screens::Recv() to an automatic player, and OnlineSeat sends its messages back through
 * the lobby. A login has to come before a table, and openTable() is what makes the screens the
 * lobby's game.
 */
#pragma once

#include "DialogHost.h"
#include "GameDataCache.h"
#include "HttpInvoke.h"
#include "ILobby.h"
#include "JavaShell.h"
#include "LobbyData.h"
#include "PeerProcess.h"
#include "ServerText.h"
#include "StartedLobby.h"
#include "SysFunc.h"
#include "TablePlayer.h"

// All screens of the game in one. They do what the real ones do at once, and write down the rest.
class Screens : public IMain,
                public ILogin,
                public IRegister,
                public IFillUp,
                public ISite,
                public IRoom,
                public IStore,
                public IActivity,
                public IGame
{
public:
    explicit Screens(ILobby& lobby) : m_lobby(lobby)
    {
        lobby.SetMain(this);
        lobby.SetLogin(this);
        lobby.SetRegister(this);
        lobby.SetFillUp(this);
        lobby.SetSite(this);
        lobby.SetRoom(this);
        lobby.SetStore(this);
    }
    // Takes back each pointer that the lobby was given, the game's too, which openTable() sets, so
    // that the lobby can't call screens that are gone.
    ~Screens() override
    {
        m_lobby.SetMain(nullptr);
        m_lobby.SetLogin(nullptr);
        m_lobby.SetRegister(nullptr);
        m_lobby.SetFillUp(nullptr);
        m_lobby.SetSite(nullptr);
        m_lobby.SetRoom(nullptr);
        m_lobby.SetStore(nullptr);
        m_lobby.SetGame(nullptr);
    }

    // Removes only the first such line. A test that expects the same answer twice has to take it
    // twice, and the other lines keep their order.
    bool take(const std::string& line)
    {
        const auto found = std::ranges::find(heard, line);
        const bool isThere = found != heard.end();
        if (isThere)
            heard.erase(found);
        return isThere;
    }

    std::vector<std::string> heard;
    TablePlayer* player = nullptr; // gets the messages of the table

private:
    // Joins the values with spaces and cuts those at the end. A login with code 0 and no text
    // becomes "login 0  " and then "login 0", so tests can leave an empty text out. A bool is
    // written as 1 or 0.
    template <class... Values> int note(const Values&... values)
    {
        std::ostringstream line;
        ((line << values << ' '), ...);
        heard.push_back(line.str().substr(0, line.str().find_last_not_of(' ') + 1));
        return 1;
    }

    int OnRespConnect(int code, const std::string&) override { return note("connected", code); }
    int OnRespQuickRegister(int code, const std::string&, const std::string& userId,
                            const std::string& password, bool, int32_t given, int32_t) override
    {
        return note("registered", code, userId, password, given);
    }
    int OnRespShoartMsg(int code, const std::string&) override { return note("message", code); }

    int OnRespCheckName(int code, const std::string&) override { return note("name", code); }
    int OnRespRegister(int code, const std::string&) override { return note("account", code); }

    int OnRespFillUp(int code, const std::string&) override { return note("completed", code); }

    int OnRespLogin(int code, const std::string& text) override
    {
        return note("login", code, text);
    }
    int OnReqTempSession(bool ok) override { return note("session", ok); }
    int OnRespPreLoad(bool ok) override
    {
        // From here on the lobby has no login screen, which is why login() sets it again each
        // time.
        m_lobby.SetLogin(nullptr);
        return note("preload", ok);
    }

    int OnRoomInfo(int index) override { return note("counts", index); }
    int OnRespRoom(int code, const std::string& text) override { return note("site", code, text); }
    int OnUserInfo() override { return note("user"); }
    int OnDailyPresent(int code, int amount, const std::string&) override
    {
        return note("present", code, amount);
    }
    int OnRespSignIn(int code, const std::string&, bool today, int times, int send, int all, int,
                     int) override
    {
        return note("sign-in", code, today, times, send, all);
    }
    int ShowBaoMingPanel(signed char) override { return 0; }
    int ShowMustSignNotice(int) override { return 0; }
    int OnTaskReward(int code, int amount, const std::string&) override
    {
        return note("reward", code, amount);
    }
    int ShowBaoMingPanelEx(std::vector<std::string>) override { return 0; }
    int ShowMatchInfoPanel() override { return 0; }
    int GetMatchId() override { return -1; }
    int ShowEnter(signed char) override { return 0; }

    int OnTableInfo(int) override { return 0; }
    int OnPlayerInfo(int table, int seat) override { return note("player", table, seat); }
    int OnRespSitDown(int code, const std::string& text) override
    {
        return note("seat", code, text);
    }

    int OnRespProducts(int count) override { return note("products", count); }
    int OnReqTransaction(int result) override { return note("payment", result); }
    int OnReqServerTransaction(bool ok, int value, int type) override
    {
        return note("verdict", ok, value, type);
    }

    // {id 16 bits, length 16 bits, body}
    int Recv(int, char* data, int length) override
    {
        // The low byte comes first: 0x34, 0x12 give 0x1234. Without the casts a byte from 0x80 up
        // would be negative where char is signed, and would spoil the high byte.
        const auto word = [data](int at) {
            return static_cast<uint8_t>(data[at]) | static_cast<uint8_t>(data[at + 1]) << 8;
        };
        // The length counts the 4 bytes of the head as well, so a body of 6 bytes comes as 10.
        EXPECT_EQ(length, 4 + word(2));
        return player ? player->SendMsg(word(0), data + 4, word(2)) : 0;
    }
    int OnPlayerLeaveEx() override { return note("removed"); }
    int OnPacketChatMsg(char*, int) override { return 0; }

    ILobby& m_lobby;
};

// The seat of an automatic player at an online table.
class OnlineSeat : public IConsoleClient
{
public:
    explicit OnlineSeat(ILobby& lobby) : m_lobby(lobby) {}
    void UserEnter(bool) override {}
    int32_t GetMyBrandID() const override { return 1; }
    int32_t GetMyNumID() const override { return 1000; }
    // The way out, from the player to the servers. The way in is Screens::Recv().
    int ReceiveMessage(int id, const char* data, int length) override
    {
        return m_lobby.SendPacket(id, data, length);
    }
    void OnTimer() override {}
    int SendMsg(int, const char*, int) override { return 0; }

private:
    ILobby& m_lobby;
};

// The lobby and the real shell, with the platform's servers in another process.
class RoadTest : public WithRealShell
{
protected:
    // The members are constructed before this body, so the wait for the servers is already over.
    RoadTest()
    {
        shell().registerClass("com/cv/vodariro/OnlineShell");
        peer.writeSettings(shell().dataFolder());
        LobbyData::LoadConfigXml();
        cache.init();
    }
    ~RoadTest() override
    {
        lobby.CancelLogin();
        lobby.LeaveRoom();
        // An answer can open another box, so this goes on until none is left. The servers still
        // run, as peer is destroyed after this body.
        while (!DialogHost::openBoxes().empty())
            press(0);
    }

    // Frames until the screens are told this. Gives up as soon as the servers complain.
    testing::AssertionResult hears(const std::string& line)
    {
        return comes(line, [&] { return screens.take(line); });
    }
    // The number is the total since the servers started, not since the last call: to wait for a
    // third event, pass 3 even if two have been awaited before.
    testing::AssertionResult serversTell(const std::string& event, int times = 1)
    {
        return comes(event, [&] { return peer.timesTold(event) >= times; });
    }
    testing::AssertionResult comes(const std::string& what, const std::function<bool()>& condition,
                                   std::chrono::seconds limit = std::chrono::seconds(20))
    {
        bool came = false;
        // The condition is asked before the complaint, so an event that comes together with one
        // still counts. Its result is kept in came because asking again could fail: the condition
        // of hears() removes the line it finds.
        framesUntil([&] { return (came = condition()) || peer.hasComplained(); }, limit);
        if (came)
            return testing::AssertionSuccess();
        return testing::AssertionFailure()
               << "no \"" << what << "\" but " << testing::PrintToString(screens.heard);
    }

    static std::string boxText()
    {
        return DialogHost::openBoxes().empty() ? "" : DialogHost::openBoxes().back().message;
    }
    // Answers the newest box, so one has to be open. The events are drained at once, so that the
    // answer has had its effect when this returns.
    static void press(int button)
    {
        DialogHost::answer(DialogHost::openBoxes().back().number, button);
        drainShellEvents();
    }

    void login(ILobby::USERTYPE kind, const std::string& name = "",
               const std::string& password = "")
    {
        lobby.SetLogin(&screens);
        lobby.Login(toServerText(name), password, kind);
    }
    void enterAsGuest()
    {
        login(ILobby::USER_GUEST);
        // A failed ASSERT leaves only this function, and the test that called it goes on.
        ASSERT_TRUE(hears("login 0"));
        ASSERT_TRUE(lobby.LoadUserInfo());
        ASSERT_TRUE(hears("preload 1"));
        // Otherwise a later hears() could be satisfied by a line left from the login.
        screens.heard.clear();
    }
    std::string nameAndPoints()
    {
        PlayerInfoX user;
        EXPECT_TRUE(lobby.GetUserInfo(user));
        return user.name + " " + std::to_string(user.points);
    }
    void openTable(int room)
    {
        ASSERT_TRUE(lobby.EnterRoom(room));
        ASSERT_TRUE(hears("seat 0"));
        // No frames are run between hearing of the seat and this call, so messages that arrive in
        // later frames find the game set.
        lobby.SetGame(&screens);
        ASSERT_TRUE(hears("site 0"));
    }

    // The order matters: the servers run before startedLobby() is called, and they end last, after
    // the screens have taken their pointers back from the lobby.
    PeerProcess peer;
    ILobby& lobby = startedLobby();
    GameDataCache& cache = *GameDataCache::sharedCache();
    Screens screens{lobby};
};
