/*
 * Provides the fixture for tests of the table window, and the game that runs inside it. A test
 * calls open(), acts as the table with tell(), sitDown() and say() or as the player with click()
 * and command(), and lets time pass with seconds(). What comes out is collected in lists: the
 * game's in heard, changes of screen in moves, messages through sent(). Some of these are emptied
 * by reading and others by the test, so a test that opens several windows in a row has to clear
 * what it compares.
 */
#pragma once

#include "AnalyticsTest.h"
#include "PictureTest.h"

#include "FrameMessages.h"
#include "ISceneFlow.h"
#include "MainWnd.h"
#include "TextCtrl.h"

#include <sstream>

// The game in the window: it writes down what it hears, and takes what the test says.
class TestGame : public GCFW::uiGameInterface
{
public:
    // Set when the framework creates its game and cleared by the destructor of any TestGame, even
    // an older one. The old window must therefore be gone before the next is opened, or game() has
    // nothing to return.
    static inline TestGame* last = nullptr;
    static constexpr uint32_t kVersion = 120110329;
    ~TestGame() override { last = nullptr; }

    Log heard;
    std::set<std::string> takes; // first words of what is written down
    // Called in the middle of the window's work, after the line is noted. It may call the window
    // back, which is how tests change things while they run.
    std::function<void(const std::string& what)> onHeard;

    int OnReceivePacket(uint16_t id, const char*, uint16_t length) override
    {
        return hear("packet", id, length);
    }
    // True ends the timer, so a test that wants this puts "timer" into takes.
    bool OnGameTimer(uint32_t id, uint32_t remaining) override
    {
        return hear("timer", id, remaining);
    }
    bool GetClientVersion(uint32_t& version) override
    {
        version = kVersion;
        return true;
    }
    int OnNotifyMessage(uint32_t command, uint32_t, uint32_t, const std::string&, int32_t,
                        const std::string& key) override
    {
        return hear("control", key, command);
    }
    // Converted to int, because a stream prints a uint8_t as a character.
    bool OnShowBtn(uint8_t flags) override { return hear("buttons", int{flags}); }
    int OnPlayerFilter(uint32_t, uint32_t seat, uint32_t, GCFW::IPLAYER* player) override
    {
        // 0 accepts the player, -1 passes on to the next. State plays no part, so a watcher is
        // accepted too.
        return player->getSeat() == static_cast<int16_t>(seat) ? 0 : -1;
    }
    int OnPlayerData(uint64_t user, uint32_t) override { return hear("data", number(user)); }
    int OnPlayerEnter(uint64_t user, int8_t) override { return hear("enter", number(user)); }
    int OnPlayerLeave(uint64_t user, const std::string& reason) override
    {
        return hear("leave", number(user), reason);
    }
    int OnPlayerStart(uint64_t user, uint32_t) override { return hear("start", number(user)); }
    int OnPlayerTimer(uint64_t user, uint32_t, uint32_t seconds) override
    {
        return hear("clock", number(user), seconds);
    }
    int OnQueryAction(uint64_t from, uint64_t to, int32_t action, int32_t value) override
    {
        return hear("query", number(from), number(to), action, value);
    }
    int OnReplyAction(uint64_t from, uint64_t to, int32_t action, int32_t value) override
    {
        return hear("reply", number(from), number(to), action, value);
    }
    int OnSendChat(uint32_t, const std::string& text, bool inLimit) override
    {
        return hear("say", text, inLimit);
    }
    int OnShowChat(uint64_t user, uint32_t, const std::string& text) override
    {
        return hear("chat", number(user), text);
    }
    int OnShowTalk(uint64_t user, uint32_t, int16_t phrase, const std::string&) override
    {
        return hear("phrase", number(user), phrase);
    }
    // The inverse of GetLocalBySeat: local 0 is seat 3, and seat 3 gives (3 + 1) % 4 = 0. The two
    // must be changed together.
    int16_t GetSeatByLocal(int16_t local) override { return (local + 3) % 4; }
    int16_t GetLocalBySeat(int16_t seat) override { return (seat + 1) % 4; }

    int OnKeyBackClickedInGame() override { return hear("back"); }

private:
    // The brand is in the upper half of a user id and is cut off, which leaves the number the test
    // gave.
    static uint32_t number(uint64_t user) { return static_cast<uint32_t>(user); }
    // Joins the details with spaces, so hear("timer", 7, 3) notes "timer 7 3". The answer depends
    // on the first word alone and is looked up after onHeard, which may still change it.
    template <class... Details> bool hear(const std::string& what, const Details&... details)
    {
        std::ostringstream line;
        line << what;
        ((line << " " << details), ...);
        heard.push_back(line.str());
        if (onHeard)
            onHeard(line.str());
        return takes.contains(what);
    }
};

// A table window in a running scene, on a layout with all of its controls. What it sends to its
// table is written down, and the test answers in the table's place.
class WindowTest : public PictureTest
{
protected:
    static constexpr uint32_t kSelf = 1000;

    void SetUp() override;
    void TearDown() override;

    void open(bool online = false);
    TestGame& game() { return *TestGame::last; }

    // ---- The table, or the room server
    template <IsRecord T> void tell(const T& message)
    {
        // The record's largest size. writeRecord returns how much it has used, and just that part
        // is sent.
        char body[recordSize<T>()];
        tell(T::ID, std::string(body, writeRecord(message, body)));
    }
    void tell(uint16_t id, const std::string& body);
    void sitDown(uint32_t number, int16_t seat, int16_t state = USER_SEATED);
    void say(uint8_t method, const std::string& text, uint32_t number = 0);
    // The messages of one kind since the last call.
    template <IsRecord T> std::vector<T> sent()
    {
        // The whole list is taken, not just this kind: messages with another id are lost, so a
        // test can't ask for two kinds one after the other.
        std::vector<T> found;
        for (const auto& [id, body] : std::exchange(m_sent, {}))
            if (id == T::ID)
                found.push_back(readRecord<T>(body.data(), static_cast<int>(body.size())));
        return found;
    }

    // ---- The player
    void command(const std::string& key, UINT id, UINT wparam = 0, UINT lparam = 0);
    void click(const std::string& key, UINT entry = 0)
    {
        // The entry of a list goes along as lparam.
        command(key, GCMD_BUTTON_CLICK, 2, entry);
    }
    template <class Control = GUI> Control& at(const std::string& key)
    {
        // A control of another type gives null as well, and so counts as missing. The exception
        // fails the test at once instead of letting it go on with a null reference.
        auto* control = dynamic_cast<Control*>(window->GetCfgGui("", key));
        if (!control)
            throw std::runtime_error(key + " is missing");
        return *control;
    }
    bool shown(const std::string& key) { return at(key).IsRender(); }
    std::string text(const std::string& key) { return at<uiTextCtrl>(key).GetText(); }
    // One frame more than 60 for each second, so that a timer of a second has surely run out:
    // three seconds are 183 frames.
    void seconds(int count) { frame(61 * count); }

    // Belongs to the scene once open() has added it. After RemoveSelf(TRUE) and a frame it must
    // not be used until open() sets it again.
    MainWnd* window = nullptr;
    Log moves;                       // to other screens, as in "12 1"
    std::vector<std::string> framed; // what went to the lobby with its header on
    int ticks = 0;                   // of the table in this process

    // The store answers what it was told by answer("LoadStringData KEY", value).
    struct Shell : AnalyticsTest
    {
        using AnalyticsTest::answer;
        using AnalyticsTest::asked;
        using AnalyticsTest::calls;
        using AnalyticsTest::reported;
        // A fixture can't be a member while gtest's TestBody is pure virtual. The framework
        // doesn't run this one.
        void TestBody() override {}
    } shell;

private:
    struct Console;
    struct Scene;
    // Scene is incomplete here. A shared_ptr can still be destroyed, since it got its deleter in
    // the .cpp file.
    std::shared_ptr<Scene> m_scene;
    std::vector<std::pair<int, std::string>> m_sent;
};
