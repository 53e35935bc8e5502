/*
 * Stands in for the game's screens and turns what the lobby tells them into lines of text that a
 * test can compare. The constructor registers one object per screen with the lobby, apart from the
 * game table, and the destructor takes them all away again. A callback passes its values to note,
 * which adds a line to a list shared by all the screens, so the order across screens is kept.
 * takeHeard hands that list over and starts a new one. A few callbacks of the site screen also
 * steer the lobby through their result or through a hook.
 */
#pragma once

#include "ILobby.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

// The screens of the game as the lobby sees them. They write down what they are told, one text for
// each call: "site 1 some text".
class RecordingScreens
{
public:
    // The screens are members with initializers of their own, so they are complete before this
    // body gives their addresses to the lobby.
    explicit RecordingScreens(ILobby& lobby) : m_lobby(lobby)
    {
        lobby.SetMain(&main);
        lobby.SetLogin(&login);
        lobby.SetSite(&site);
        lobby.SetRoom(&room);
        lobby.SetStore(&store);
        lobby.SetActivity(&activity);
        lobby.SetRegister(&registration);
        lobby.SetFillUp(&fillUp);
        lobby.SetAnnounce(&announce);
    }
    // The body runs before the members are destroyed, so the lobby lets go of the pointers while
    // the screens still exist. The game is taken away too, since a test may have set it.
    ~RecordingScreens()
    {
        m_lobby.SetMain(nullptr);
        m_lobby.SetLogin(nullptr);
        m_lobby.SetSite(nullptr);
        m_lobby.SetRoom(nullptr);
        m_lobby.SetStore(nullptr);
        m_lobby.SetActivity(nullptr);
        m_lobby.SetRegister(nullptr);
        m_lobby.SetFillUp(nullptr);
        m_lobby.SetAnnounce(nullptr);
        m_lobby.SetGame(nullptr);
    }

    // Leaves an empty list behind, so a line is reported once and the next check begins afresh.
    std::vector<std::string> takeHeard() { return std::exchange(m_heard, {}); }

private:
    // Appends a blank and the text of each value in order: note("store verdict", true, 6000, 8)
    // writes "store verdict 1 6000 8". An empty text still adds its blank, so the line then ends
    // in one. The 1 that it returns is what many callbacks answer to the lobby.
    template <class... Values> int note(std::string line, const Values&... values)
    {
        ((line += " " + text(values)), ...);
        m_heard.push_back(line);
        return 1;
    }
    static std::string text(const std::string& value) { return value; }
    // Takes bool and signed char as well, since both are promoted to int: true becomes "1", and a
    // signed char is written as a number, not as a character.
    static std::string text(int value) { return std::to_string(value); }

    ILobby& m_lobby;
    // Declared before the screens, so it is built before them and outlives them.
    std::vector<std::string> m_heard;

    // The way back from a screen to the shared list. The nested types may call note although it is
    // private.
    struct Screen
    {
        RecordingScreens& all;
    };

    struct Main : Screen, IMain
    {
        explicit Main(RecordingScreens& all) : Screen{all} {}
        // The message is left out, so a test sees the code alone, as in "main connected 0".
        int OnRespConnect(int code, const std::string&) override
        {
            return all.note("main connected", code);
        }
        // The line holds the values in the order of the parameters, with wasGuest as 0 or 1.
        int OnRespQuickRegister(int code, const std::string& message, const std::string& userId,
                                const std::string& password, bool wasGuest, int32_t given,
                                int32_t moved) override
        {
            return all.note("account", code, message, userId, password, wasGuest, given, moved);
        }
        int OnRespShoartMsg(int code, const std::string& message) override
        {
            return all.note("account sent", code, message);
        }
    };

    struct Login : Screen, ILogin
    {
        explicit Login(RecordingScreens& all) : Screen{all} {}
        int OnRespLogin(int code, const std::string& text) override
        {
            return all.note("login", code, text);
        }
        // Login, site, store and activity can each be told about a session. The first word of the
        // line shows which of them the lobby chose.
        int OnReqTempSession(bool ok) override { return all.note("login session", ok); }
        int OnRespPreLoad(bool ok) override { return all.note("login preload", ok); }
    };

    // Besides writing lines, this screen gives answers that the lobby may act on: the chosen
    // match, the reply to a notice and what a test does during a sign-in.
    struct Site : Screen, ISite
    {
        explicit Site(RecordingScreens& all) : Screen{all} {}
        int OnRoomInfo(int room) override { return all.note("site room", room); }
        int OnRespRoom(int code, const std::string& text) override
        {
            return all.note("site", code, text);
        }
        int OnUserInfo() override { return all.note("site user"); }
        int OnDailyPresent(int code, int amount, const std::string& message) override
        {
            return all.note("site daily", code, amount, message);
        }
        int OnReqTempSession(bool ok) override { return all.note("site session", ok); }
        // The line is written before the hook runs, so whatever the hook causes is listed after
        // it. This callback answers 0, where its neighbours answer 1.
        int OnRespSignIn(int code, const std::string& message, bool signedToday, int times,
                         int todaySend, int allSend, int rankNumber, int rankAward) override
        {
            all.note("site sign-in", code, message, signedToday, times, todaySend, allSend,
                     rankNumber, rankAward);
            // Calling an empty std::function throws, and the hook is empty unless a test sets it.
            if (onSignIn)
                onSignIn();
            return 0;
        }
        int ShowBaoMingPanel(signed char show) override { return all.note("site form", show); }
        // Answers 1 for status 1 and 0 for any other, so a test steers the lobby through the
        // status alone.
        int ShowMustSignNotice(int status) override
        {
            all.note("site notice", status);
            return status == 1;
        }
        int OnTaskReward(int code, int amount, const std::string& message) override
        {
            return all.note("site task", code, amount, message);
        }
        // The brackets keep names apart and make empty ones visible: "cup" and "" become "site
        // matches <cup><>".
        int ShowBaoMingPanelEx(std::vector<std::string> names) override
        {
            std::string list;
            for (const std::string& name : names)
                list += "<" + name + ">";
            return all.note("site matches", list);
        }
        int ShowMatchInfoPanel() override { return all.note("site match info"); }
        // Writes no line, so the lobby may ask as often as it likes without changing what a test
        // compares.
        int GetMatchId() override { return match; }
        int ShowEnter(signed char show) override { return all.note("site enter", show); }

        int match = -1; // what the user has chosen
        // Lets a test call the lobby from inside the sign-in callback, while the lobby is still in
        // the middle of telling the screen.
        std::function<void()> onSignIn;
    };

    struct Room : Screen, IRoom
    {
        explicit Room(RecordingScreens& all) : Screen{all} {}
        int OnTableInfo(int table) override { return all.note("room table", table); }
        // Table first, then seat: "room player 2 3" is seat 3 at table 2.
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
        // The three values follow the word verdict, so a refusal without any value reads "store
        // verdict 0 0 0".
        int OnReqServerTransaction(bool ok, int value, int type) override
        {
            return all.note("store verdict", ok, value, type);
        }
        int OnReqTempSession(bool ok) override { return all.note("store session", ok); }
    };

    struct Activity : Screen, IActivity
    {
        explicit Activity(RecordingScreens& all) : Screen{all} {}
        int OnReqTempSession(bool ok) override { return all.note("activity session", ok); }
    };

    struct Registration : Screen, IRegister
    {
        explicit Registration(RecordingScreens& all) : Screen{all} {}
        int OnRespCheckName(int code, const std::string& message) override
        {
            return all.note("name", code, message);
        }
        int OnRespRegister(int code, const std::string& message) override
        {
            return all.note("registered", code, message);
        }
    };

    struct FillUp : Screen, IFillUp
    {
        explicit FillUp(RecordingScreens& all) : Screen{all} {}
        int OnRespFillUp(int code, const std::string& text) override
        {
            return all.note("filled up", code, text);
        }
    };

    struct Announce : Screen, IAnnounce
    {
        explicit Announce(RecordingScreens& all) : Screen{all} {}
        // Whether the text is new comes first, as 0 or 1, and the text itself ends the line.
        int OnRespAnnounce(bool isNew, const std::string& text) override
        {
            return all.note("announcement", isNew, text);
        }
    };

    struct Game : Screen, IGame
    {
        explicit Game(RecordingScreens& all) : Screen{all} {}
        // The length decides where the text ends, so zero bytes inside a packet are kept. The
        // bytes are copied at once, and the line doesn't depend on the caller's buffer afterwards.
        int Recv(int id, char* data, int length) override
        {
            return all.note("game", id, std::string(data, length));
        }
        // Has no values, so the line is exactly "game left".
        int OnPlayerLeaveEx() override { return all.note("game left"); }
        int OnPacketChatMsg(char* data, int length) override
        {
            return all.note("game chat", std::string(data, length));
        }
    };

public:
    // The screens get a reference to an object that is still being built. That works because their
    // constructors merely store it and don't write a line yet.
    Main main{*this};
    Login login{*this};
    Site site{*this};
    Room room{*this};
    Store store{*this};
    Activity activity{*this};
    Registration registration{*this};
    FillUp fillUp{*this};
    Announce announce{*this};
    Game game{*this}; // registered by the tests that open a table
};
