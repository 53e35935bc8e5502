/*
 * Builds the surroundings in which a table window can run without a server: a game that writes
 * down what it hears, a layout with the controls, a table and a scene that record what reaches
 * them. SetUp writes the files and registers the scene, and open() then creates the window,
 * connects it to one of two partners and enters it. Offline that partner is a Console, online it
 * is the Scene. Both put the window's messages into the same list, and tell() chooses the matching
 * way back, so a test can be written once for both modes.
 */
#include "WindowTest.h"

#include "ServerText.h"

// The framework calls this factory for its game, and the tests define it so that it gets a
// TestGame. The pointer is kept for game() and belongs to the parent's side, not to the test.
GCFW::uiGameInterface* GCFW::uiGameInterface::CreateGameInterface(LONG width, LONG height,
                                                                  GUI* parent,
                                                                  uiFrameworkInterface*)
{
    auto* game = new TestGame;
    game->Create("GameArea", width, height, parent, nullptr);
    return TestGame::last = game;
}

namespace {

// Out of order and with gaps on purpose: 3 has no short text, 2 has no talkm or talkw, and one
// element has another name. Code that relies on the position or on every attribute fails with it.
constexpr const char* kPhrases = R"(<Talks>
    <talklist indexid="3" Text="third" talkm="m3" talkw="w3"/>
    <talklist indexid="1" ShortText="1st" Text="first" talkm="@click.wav" talkw="w1"/>
    <other/>
    <talklist indexid="2" ShortText="2nd" Text="second"/></Talks>)";

// The first of each list of keys needs a picture.
std::string layout()
{
    // KW_FRAMEWORK stays open here and is closed in the return statement, so whatever add()
    // appends becomes its child.
    std::string xml = R"(<Layout><GUI Key="KW_FRAMEWORK"><GUI Type="Gui" Key="KW_GAME_AREA"/>)";
    // Appends one control for each key, all with the same attributes and the same children. The
    // text goes in unescaped, so keys and attributes must be valid XML as they stand.
    const auto add = [&](const std::string& type, const std::string& attributes,
                         std::initializer_list<std::string> keys, const std::string& inside = "") {
        for (const std::string& key : keys)
            xml += "<GUI Type=\"" + type + "\" Key=\"" + key + "\" " + attributes + ">" + inside +
                   "</GUI>";
    };
    // Hidden at first, so that a test can see a panel being opened.
    const std::string panel = R"(Size="100,50" Offset="500,100" Render="F")";
    add("Button", R"(Res="Test.Dot" Size="0,0")",
        {"KW_BTN_START_GAME", "KW_BTN_CHANGE_SEAT", "KW_BTN_LEAVE_GAME", "KW_BTN_SET",
         "KW_BTN_SET_INGAME", "KW_BTN_CHAT", "KW_BTN_EMOTION"});
    add("Gui", panel,
        {"KW_BUFFER_ENTER_BTNS", "KW_BUFFER_EXIT_BTNS", "KW_GUI_SET_INGAME", "KW_GUI_CHAT_BACK",
         "KW_GUI_EMOTION_BACK", "KW_CROP_CHAT_HISTORY", "KW_CROP_CHAT_COMMON",
         "KW_CROP_CHAT_EMOTION", "KW_MSGBOX_MAIN", "KW_PLAYER_INFO"});
    add("Gui", "", {"KW_HAND_CARDS_1"});
    add("Gui", R"(Res="Test.Net" Size="0,0")", {"KW_WIFI_NET_PANEL"});
    add("Gui", R"(Size="80,20")", {"KW_BATTERY_PANEL"},
        R"(<GUI Type="Crop" Key="KW_CROP_BATTERY" Size="0,0" UnfixPos="T"/>)");
    add("Gui", R"(Size="200,30" Offset="0,10")", {"KW_GUI_DIALOG_HINT"});
    add("TextCtrl", R"(Size="0,0")", {"KW_TEXT_DIALOG_HINT", "KW_TEXT_MAIN"});
    add("EditCtrl", R"(Size="200,30")", {"KW_EDIT_CHAT"});
    add("TextCtrl", R"(Size="0,0")", {"KW_CHAT_PANEL_TEXT_CHAT_TO"});
    add("MovingText", R"(Size="200,30")", {"KW_MATCH_MOVING_TEXT"});
    add("ChatPanel", R"(Size="0,0" DisX="200" DisY="30")",
        {"KW_CHAT_COMMON_PANEL", "KW_CHAT_HISTORY_PANEL"},
        R"(<GUI Type="Button" Key="KW_PANEL_BTN" Res="Test.Dot" Size="0,0"/>)"
        R"(<GUI Type="BMText" Key="KW_CHAT_TEXT" Size="200,30"/>)");
    // Each volume has a bar with its button and a cropped picture, for instance KW_SCROLLBAR_MUSIC
    // next to KW_GUI_SET_MUSIC inside KW_CROP_SET_MUSIC.
    for (const std::string volume : {"MUSIC", "EFFECT"}) {
        add("ScrollBar", R"(Size="140,20")", {"KW_SCROLLBAR_" + volume},
            R"(<GUI Type="Button" Key="KW_SCROLL_BTN_MOVE" Res="Test.Dot" Size="0,0"/>)");
        add("Crop", R"(Size="0,0" UnfixPos="T")", {"KW_CROP_SET_" + volume},
            R"(<GUI Type="Gui" Key="KW_GUI_SET_)" + volume + R"(" Res="Test.Dot" Size="0,0"/>)");
    }
    add("PushButton", R"(Res="Test.Dot" Size="0,0")",
        {"KW_BTN_LOCAL_LAN", "KW_BTN_ANIMATE", "KW_BTN_LESS_ELEC", "KW_BTN_AUTO_START",
         "KW_BTN_QUAKE_ALARM"});
    // The children have the same keys in all four faces. Face 0 must come first, because a search
    // by such a key is expected to end there.
    for (const std::string local : {"0", "1", "2", "3"}) {
        add("PlayerFace", R"(Size="50,50" Render="F")", {"KW_PLAYER_FACE_" + local},
            R"(<GUI Type="Gui" Key="KW_PF_DEFFACE" Res="Test.Dot" Size="0,0"/>)"
            R"(<GUI Type="StyleCtrl" Key="KW_PF_INFO" Size="90,90">)"
            R"(<GUI Type="BMText" Key="KW_PF_TEXT_WINLOST" Size="90,20"/></GUI>)");
        add("Gui", R"(Size="0,0" Render="F")",
            {"KW_SIGN_MOBILE_" + local, "KW_CHAT_BUBBLE_BACK_" + local});
        add("TextCtrl", R"(Size="0,0" Render="F")", {"KW_TEXT_CHAT_BUBBLE_" + local});
        add("Gui", R"(Res="Test.Net" Size="0,0" Render="F")", {"KW_EMOTION_CHAT_BUBBLE_" + local});
    }
    add("Clock", R"(Size="50,50")", {"KW_MAH_CLOCK"});
    return xml + "</GUI></Layout>";
}

} // namespace

// The window deletes it.
struct WindowTest::Console : IConsoleClient
{
    explicit Console(WindowTest& test) : m_test(test) {}
    // Noted under id 0 with plain words instead of a record, so that sitting down appears in the
    // same list as the messages.
    void UserEnter(bool) override { m_test.m_sent.emplace_back(0, "sits down"); }
    // Brand and number have to match those that open() gives to SetSelfUserID, or the window and
    // its table would disagree about who the own player is.
    int32_t GetMyBrandID() const override { return 1; }
    int32_t GetMyNumID() const override { return kSelf; }
    int ReceiveMessage(int id, const char* data, int length) override
    {
        // Copied with its length, because the data is binary and may contain zeros.
        m_test.m_sent.emplace_back(id, std::string(data, length));
        return 0;
    }
    void OnTimer() override { ++m_test.ticks; }
    int SendMsg(int, const char*, int) override { return 0; }
    WindowTest& m_test;
};

struct WindowTest::Scene : IMainSender, IMainScene, SceneNavigator
{
    explicit Scene(WindowTest& test) : m_test(test) {}
    int SendPacketClientToServer(int id, const char* data, int length) override
    {
        // The same list as the Console's, which lets sent() work for both kinds of table.
        m_test.m_sent.emplace_back(id, std::string(data, length));
        return 0;
    }
    // Takes packets that already have their header, unlike SendPacketClientToServer, which gets id
    // and body apart. They go to a list of their own.
    int Send(char* data, int length) override
    {
        m_test.framed.emplace_back(data, length);
        return 0;
    }
    // Writes down the move and returns 0 through the comma operator.
    int ChangeSeat() override { return m_test.moves.push_back("other table"), 0; }
    int EnableAccelerometer() override { return 0; }
    int ReqConsoleToOnline() override { return m_test.moves.push_back("to the lobby"), 0; }
    int ReqConsoleResetGame() override { return m_test.moves.push_back("new table"), 0; }
    void goScene(int from, int to) override
    {
        // For example "11 8" for a change from scene 11 to scene 8.
        m_test.moves.push_back(std::to_string(from) + " " + std::to_string(to));
    }
    void preScene(int, int) override {}
    void removePreScene() override {}
    WindowTest& m_test;
};

void WindowTest::SetUp()
{
    PictureTest::SetUp();
    engine::Files::setResourcePath(path(""));
    animate("Dot", R"(size="40,20")", {R"(texrange="0,0,40,20")", R"(texrange="40,0,40,20")"});
    // Five equal frames, so a test can choose among them by number while one picture serves for
    // all.
    animate("Net", R"(size="10,10")", Log(5, R"(texrange="0,0,10,10")"));
    // Both files have to be in place before open(), which creates the window that uses them.
    write("FrameworkConfig.xml", layout());
    write("TalkList.xml", kPhrases);
    m_scene = std::make_shared<Scene>(*this);
    ISceneFlow::SetNavigator(m_scene.get());
}

void WindowTest::TearDown()
{
    PictureTest::TearDown();
    // Comes after the base class has cleaned up, so a change of scene that this sets off still
    // finds its navigator.
    ISceneFlow::SetNavigator(nullptr);
}

void WindowTest::open(bool online)
{
    window = new MainWnd(online);
    window->Create("MainWnd", 960, 640, nullptr, nullptr);
    // The window knows its scene, its own player and its table before it is put into the tree and
    // entered.
    window->SetMainScene(m_scene.get());
    window->SetSelfUserID(1, kSelf);
    if (online)
        window->SetMainSender(m_scene.get());
    else
        window->SetConsole(new Console(*this));
    root->AppendChild(window, 0, 0);
    // Inside a helper, a failed ASSERT ends just this function. The test that called open() runs
    // on.
    ASSERT_TRUE(TestGame::last);
    window->OnEnter();
    // Takes the calls made while opening off the record, so that a test sees those it has caused
    // itself.
    shell.calls();
}

void WindowTest::tell(uint16_t id, const std::string& body)
{
    constexpr int kFromRoomServer = 11200;
    if (!window->IsOnlineGame()) {
        // A table in the same process hands over id and body directly, without a header.
        window->SendMsg(id, body.data(), static_cast<int>(body.size()));
        return;
    }
    // Id and length, two bytes each with the low one first. Id 1031 becomes 07 04, and a body of
    // two bytes 02 00. Lengths above 65535 don't fit.
    std::string packet(4, '\0');
    packet[0] = static_cast<char>(id);
    packet[1] = static_cast<char>(id >> 8);
    packet[2] = static_cast<char>(body.size());
    packet[3] = static_cast<char>(body.size() >> 8);
    packet += body;
    window->Recv(kFromRoomServer, packet.data(), static_cast<int>(packet.size()));
}

void WindowTest::sitDown(uint32_t number, int16_t seat, int16_t state)
{
    msgPlayerData player;
    player.brandID = 1;
    player.numberID = number;
    player.seat = seat;
    player.state = state;
    // Names travel in the server's encoding. The window turns them back, so tests can compare with
    // the plain text.
    setText(player.nickName, toServerText("玩家" + std::to_string(number)));
    tell(player);
}

void WindowTest::say(uint8_t method, const std::string& text, uint32_t number)
{
    msgMessageBox message;
    // Without a number the brand is 0 as well, so the message comes from no player.
    message.BrandID = number ? 1 : 0;
    message.NumberID = number;
    message.Method = method;
    setText(message.Text, toServerText(text));
    tell(message);
}

void WindowTest::command(const std::string& key, UINT id, UINT wparam, UINT lparam)
{
    // Zeroed first, so the fields not set here have a known value. The event then takes the path
    // of a real control's command, through Invoke.
    ClientInterface::EVENT::BASIC::EventChildCmd event{};
    putText(event.key, key);
    event.command = id;
    event.wparam = wparam;
    event.lparam = lparam;
    window->Invoke(nullptr, ClientInterface::EVENT::EVENT_CHILD_CMD, &event, sizeof event);
}
