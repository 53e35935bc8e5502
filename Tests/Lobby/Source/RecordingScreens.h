#pragma once

#include "ILobby.h"

#include <string>
#include <utility>
#include <vector>

// The screens of the game as the lobby sees them. They write down what they are told, one text for
// each call: "site 1 some text".
class RecordingScreens
{
public:
    explicit RecordingScreens(ILobby& lobby) : m_lobby(lobby)
    {
        lobby.SetMain(&main);
        lobby.SetLogin(&login);
        lobby.SetSite(&site);
        lobby.SetRoom(&room);
        lobby.SetStore(&store);
        lobby.SetActivity(&activity);
    }
    ~RecordingScreens()
    {
        m_lobby.SetMain(nullptr);
        m_lobby.SetLogin(nullptr);
        m_lobby.SetSite(nullptr);
        m_lobby.SetRoom(nullptr);
        m_lobby.SetStore(nullptr);
        m_lobby.SetActivity(nullptr);
        m_lobby.SetGame(nullptr);
    }

    std::vector<std::string> takeHeard() { return std::exchange(m_heard, {}); }

private:
    template <class... Values> int note(std::string line, const Values&... values)
    {
        ((line += " " + text(values)), ...);
        m_heard.push_back(line);
        return 1;
    }
    static std::string text(const std::string& value) { return value; }
    static std::string text(int value) { return std::to_string(value); }

    ILobby& m_lobby;
    std::vector<std::string> m_heard;

    struct Screen
    {
        RecordingScreens& all;
    };

    struct Main : Screen, IMain
    {
        explicit Main(RecordingScreens& all) : Screen{all} {}
        int OnRespConnect(int code, const std::string&) override
        {
            return all.note("main connected", code);
        }
        int OnRespQuickRegister(int, const std::string&, const std::string&, const std::string&,
                                bool, int32_t, int32_t) override
        {
            return 0;
        }
        int OnRespShoartMsg(int, const std::string&) override { return 0; }
    };

    struct Login : Screen, ILogin
    {
        explicit Login(RecordingScreens& all) : Screen{all} {}
        int OnRespLogin(int code, const std::string& text) override
        {
            return all.note("login", code, text);
        }
        int OnReqTempSession(bool ok) override { return all.note("login session", ok); }
        int OnRespPreLoad(bool ok) override { return all.note("login preload", ok); }
    };

    struct Site : Screen, ISite
    {
        explicit Site(RecordingScreens& all) : Screen{all} {}
        int OnRoomInfo(int) override { return 0; }
        int OnRespRoom(int code, const std::string& text) override
        {
            return all.note("site", code, text);
        }
        int OnUserInfo() override { return all.note("site user"); }
        int OnDailyPresent(int, int, const std::string&) override { return 0; }
        int OnReqTempSession(bool ok) override { return all.note("site session", ok); }
        int OnRespSignIn(int, const std::string&, bool, int, int, int, int, int) override
        {
            return 0;
        }
        int ShowBaoMingPanel(signed char) override { return 0; }
        int ShowMustSignNotice(int) override { return 1; }
        int OnTaskReward(int, int, const std::string&) override { return 0; }
        int ShowBaoMingPanelEx(std::vector<std::string>) override { return 0; }
        int ShowMatchInfoPanel() override { return 0; }
        int GetMatchId() override { return -1; }
        int ShowEnter(signed char) override { return 0; }
    };

    struct Room : Screen, IRoom
    {
        explicit Room(RecordingScreens& all) : Screen{all} {}
        int OnTableInfo(int table) override { return all.note("room table", table); }
        int OnPlayerInfo(int table, int seat) override
        {
            return all.note("room player", table, seat);
        }
        int OnRespSitDown(int code, const std::string& text) override
        {
            return all.note("room seat", code, text);
        }
    };

    struct Store : Screen, IStore
    {
        explicit Store(RecordingScreens& all) : Screen{all} {}
        int OnRespProducts(int count) override { return all.note("store products", count); }
        int OnReqTransaction(int result) override { return all.note("store payment", result); }
        int OnReqServerTransaction(bool ok, int value, int result) override
        {
            return all.note("store verdict", ok, value, result);
        }
        int OnReqTempSession(bool ok) override { return all.note("store session", ok); }
    };

    struct Activity : Screen, IActivity
    {
        explicit Activity(RecordingScreens& all) : Screen{all} {}
        int OnReqTempSession(bool ok) override { return all.note("activity session", ok); }
    };

    struct Game : Screen, IGame
    {
        explicit Game(RecordingScreens& all) : Screen{all} {}
        int Recv(int id, char* data, int length) override
        {
            return all.note("game", id, std::string(data, length));
        }
        int OnPlayerLeaveEx() override { return all.note("game left"); }
        int OnPacketChatMsg(char* data, int length) override
        {
            return all.note("game chat", std::string(data, length));
        }
    };

public:
    Main main{*this};
    Login login{*this};
    Site site{*this};
    Room room{*this};
    Store store{*this};
    Activity activity{*this};
    Game game{*this}; // registered by the tests that open a table
};
