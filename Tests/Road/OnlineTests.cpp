#include "RoadTest.h"

#include "ISceneFlow.h"
#include "MutableHttpWrap.h"
#include "ShippedResources.h"
#include "TextCodes.h"
#include "WebValues.h"

#include <iostream>
#include <numeric>
#include <random>

namespace {

// In place of the game's navigator: its room list reconnects.
struct Reconnecter : SceneNavigator
{
    Reconnecter() { ISceneFlow::SetNavigator(this); }
    void goScene(int, int) override { ILobby::CreateLobby()->RelinkRoom(); }
    void preScene(int, int) override {}
    void removePreScene() override {}
} reconnecter;

using namespace std::chrono_literals;

// An automatic player at the online table, who keeps what he hears of the hand's end.
class HandPlayer
{
public:
    explicit HandPlayer(ILobby& lobby) : m_seat(lobby)
    {
        table.sit(&m_seat, 0);
        table.onMessage = [this](int id, const char* data, int length) {
            if (id == msgPlay::ID)
                discards += readRecord<msgPlay>(data, length).seat == 0;
            if (id == msgResult::ID)
                scores = readRecord<msgResult>(data, length).scores;
            isOver |= id == msgEndGame::ID;
        };
    }
    ~HandPlayer() { table.SetConsole(nullptr); }

    bool play()
    {
        if (!isOver)
            table.act();
        return isOver;
    }

    TablePlayer table;
    std::array<int64_t, 4> scores{};
    int discards = 0;
    bool isOver = false;

private:
    OnlineSeat m_seat;
};

// Everything that the game logs while this lives, and the files that it has written.
class Traces
{
public:
    Traces() { testing::internal::CaptureStdout(); }
    ~Traces()
    {
        if (m_log.empty())
            std::cout << testing::internal::GetCapturedStdout();
    }

    std::string take(const std::filesystem::path& folder)
    {
        m_log = testing::internal::GetCapturedStdout();
        std::string text = m_log;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (!file.is_regular_file())
                continue;
            std::ifstream content(file.path(), std::ios::binary);
            text.append(std::istreambuf_iterator<char>(content), {});
        }
        return text;
    }

private:
    std::string m_log;
};

TEST_F(RoadTest, AGuestPlaysHandsBuysPointsAndSignsIn)
{
    HttpInvoke::ObtainGameInfo();
    ASSERT_TRUE(comes("update type", [&] { return cache.get_updatType() != nullptr; }));
    login(ILobby::USER_GUEST);
    ASSERT_TRUE(hears("connected 0"));
    ASSERT_TRUE(hears("session 1"));
    ASSERT_TRUE(hears("login 0"));

    // The room list opens and looks up the user.
    ASSERT_EQ(5, lobby.GetRoomCount());
    HttpInvoke::ObtainRoomInfo();
    HttpInvoke::ObtainFillUpInfo(2);
    ASSERT_TRUE(lobby.LoadUserInfo());
    ASSERT_TRUE(hears("user"));
    ASSERT_TRUE(hears("preload 1"));
    ASSERT_TRUE(hears("counts 2"));
    RoomInfoX room;
    ASSERT_TRUE(lobby.GetRoomInfo(1, room));
    EXPECT_EQ("中级房", room.roomName);
    EXPECT_EQ(34, room.playerCount);
    EXPECT_EQ("游客 10000", nameAndPoints());
    HttpInvoke::ObtainLogLogin();
    ASSERT_TRUE(serversTell("web log L.U.1"));
    ASSERT_TRUE(serversTell("web match contact"));

    HandPlayer player(lobby);
    screens.player = &player.table;
    openTable(0);
    int64_t points = 10'000;
    for (int hand = 1; hand <= 2; ++hand) {
        player.discards = 0;
        player.isOver = false;
        ASSERT_TRUE(comes("end of the hand", [&] { return player.play(); }));
        EXPECT_GT(player.discards, 0);
        EXPECT_EQ(0, std::accumulate(player.scores.begin(), player.scores.end(), int64_t(0)));
        points += player.scores[0];
    }

    // He flees from a running one, and reads at once what that has cost him.
    player.discards = 0;
    player.isOver = false;
    ASSERT_TRUE(comes("own discard", [&] {
        if (player.play()) { // somebody was quick
            points += player.scores[0];
            player.discards = 0;
            player.isOver = false;
        }
        return player.discards > 0;
    }));
    screens.heard.clear();
    lobby.SetGame(nullptr);
    lobby.LeaveGame();
    ASSERT_TRUE(serversTell("room table left"));
    ASSERT_TRUE(hears("user"));
    points -= 800;
    EXPECT_EQ("游客 " + std::to_string(points), nameAndPoints());

    HttpInvoke::ObtainProductsList();
    ASSERT_TRUE(hears("products 2"));
    screens.heard.clear();
    ASSERT_TRUE(lobby.PayProduct(0));
    ASSERT_TRUE(comes("question of the shop", [] { return !boxText().empty(); }));
    press(0);
    ASSERT_TRUE(hears("verdict 1 6000 8"));
    EXPECT_EQ("请查看分值变化!", boxText());
    screens.heard.clear();
    ASSERT_TRUE(lobby.LoadUserInfo());
    ASSERT_TRUE(hears("user"));
    EXPECT_EQ("游客 " + std::to_string(points + 6000), nameAndPoints());

    lobby.SessionLogin();
    ASSERT_TRUE(hears("session 1"));
    ASSERT_TRUE(HttpInvoke::ObtainSignIn());
    EXPECT_TRUE(hears("sign-in 0 1 1 10 10"));
}

// Every other service of the platform, for a user whose name isn't plain ASCII.
TEST_F(RoadTest, ANamedUserUsesTheWebServices)
{
    Traces traces;
    login(ILobby::USER_PASS, "张三", "wrong");
    ASSERT_TRUE(hears("login 4 请核对您的输入后重试。"));
    login(ILobby::USER_PASS, "half", "secret-2");
    ASSERT_TRUE(hears("login 5 请补填用户信息"));
    HttpInvoke::ObtainFillUp("新&名", 1);
    ASSERT_TRUE(hears("completed 0"));

    login(ILobby::USER_PASS, "张三", "secret-1");
    ASSERT_TRUE(hears("login 0"));
    ASSERT_TRUE(lobby.LoadUserInfo());
    ASSERT_TRUE(hears("preload 1"));
    EXPECT_EQ("张三 10000", nameAndPoints());

    const std::pair<std::function<void()>, const char*> requests[] = {
        {HttpInvoke::ObtainGameInfo, "web game information"},
        {HttpInvoke::ObtainLogOpenApp, "web log L.I.1"},
        {HttpInvoke::ObtainLogAnnounce, "web log C.N.1"},
        {HttpInvoke::ObtainLogAppVersion, "web log C.V.1"},
        {[] { HttpInvoke::ObtainLogSuggestion("100% gut & #1 +", 2); }, "web log FB.C.1"},
        {[] { HttpInvoke::ObtainMatchInfo(1); }, "web match sign-up"},
        {[] { HttpInvoke::ObtainFillUpInfo(2); }, "web match contact"},
    };
    for (const auto& [request, event] : requests) {
        request();
        EXPECT_TRUE(serversTell(event));
    }
    const std::pair<std::function<void()>, const char*> answered[] = {
        {HttpInvoke::ObtainDailyPresent, "present 0 50"},
        {HttpInvoke::ObtainTaskReward, "reward 0 50"},
        {[] { HttpInvoke::ObtainQuickRegister(true); }, "registered 0 q1 p1 100"},
        {[] { HttpInvoke::ObtainQuickRegisterSMG("new", "pass", "13800000000"); }, "message 0"},
        {[] { HttpInvoke::ObtainRegisterCheck("新名&1"); }, "name 0"},
        {[] { HttpInvoke::ObtainRegisterData("新名&1", "a+b%c", 1); }, "account 0"},
    };
    for (const auto& [request, answer] : answered) {
        request();
        EXPECT_TRUE(hears(answer));
    }

    unsigned char session[16];
    uint32_t length = 0;
    cache.getTempSession(session, length);
    const std::string left = traces.take(shell().dataFolder());
    for (const char* told : {"EREQ_TASKREWARD", "KW_DATA_TEMP_KEY", "LobbyPH::CMDT_PLAYERDATA",
                             "RoomClient::CMDT_PLAYERDATA", "the keyword string is vmj"})
        EXPECT_NE(std::string::npos, left.find(told)) << told;
    for (const std::string& secret :
         {std::string("secret-1"), std::string("a+b%c"), std::string(cache.get_identify()),
          CAgSessionID(session).StrID().substr(1, 8)})
        EXPECT_EQ(std::string::npos, left.find(secret)) << secret;
}

class PurchaseTest : public RoadTest
{
protected:
    static constexpr char kPaidOrders[] = "KW_DATA_PAID_ORDERS";

    void openStore()
    {
        enterAsGuest();
        lobby.SetStore(&screens);
        HttpInvoke::ObtainProductsList();
        ASSERT_TRUE(hears("products 2"));
    }
    void chooseGoods()
    {
        ASSERT_TRUE(lobby.PayProduct(1));
        ASSERT_TRUE(comes("question of the shop", [] { return !boxText().empty(); }));
    }
    void closeBoxes()
    {
        while (!DialogHost::openBoxes().empty())
            press(0);
    }
    // The next start knows only what is stored.
    void killGame()
    {
        lobby.CancelLogin();
        lobby.LeaveRoom();
        cache.init();
        MutableHttpWrap::instance(EREQ_PAYPRODUCT)->OnHttpResult(nullptr, -1, "", 0);
    }
    int timesCredited(int order)
    {
        return peer.timesTold("web store credited ORD2024000" + std::to_string(order));
    }
    testing::AssertionResult isCredited(int order)
    {
        return comes("points", [&] { return timesCredited(order) > 0; });
    }
};

TEST_F(PurchaseTest, ACancelledOneIsReported)
{
    openStore();
    chooseGoods();
    press(1);
    EXPECT_TRUE(hears("payment 2"));
    EXPECT_TRUE(serversTell("web store DelLog"));
}

// Whatever comes between the payment and the service's verdict, the next login sees to the points.
TEST_F(PurchaseTest, EveryPaidOrderIsCreditedOnce)
{
    const auto loseVerdict = [this] {
        const int claims = peer.timesTold("web store NewCharge");
        peer.order("status-500");
        press(0);
        EXPECT_TRUE(serversTell("web store NewCharge", claims + 1));
    };
    const std::pair<const char*, std::function<void()>> troubles[] = {
        {"killed at once",
         [&] {
             press(0);
             killGame();
         }},
        {"the lobby is down",
         [&] {
             lobby.PreLogin("127.0.0.1", "1");
             press(0);
             EXPECT_TRUE(hears("session 0"));
             EXPECT_EQ("暂时连接不上服务器，开心豆会在下次登录时到账。", boxText());
             killGame();
         }},
        {"the verdict is lost",
         [&] {
             loseVerdict();
             EXPECT_TRUE(hears("verdict 0 0 0"));
         }},
        {"killed before the verdict",
         [&] {
             loseVerdict();
             killGame();
         }},
    };
    int order = 0;
    for (const auto& [name, happens] : troubles) {
        SCOPED_TRACE(name);
        ++order;
        openStore();
        chooseGoods();
        happens();
        closeBoxes();
        peer.order("no status-500");
        std::string kept;
        while (!(kept = web::stored(kPaidOrders)).empty()) {
            enterAsGuest(); // the service refuses what it has credited before
            ASSERT_TRUE(comes("verdict", [&] { return web::stored(kPaidOrders) != kept; }));
        }
        closeBoxes();
        EXPECT_TRUE(isCredited(order));
    }
    const int claims = peer.timesTold("web store NewCharge");
    enterAsGuest();
    playFrames(200ms);
    EXPECT_EQ(claims, peer.timesTold("web store NewCharge"));
    for (; order > 0; --order)
        EXPECT_EQ(1, timesCredited(order));
}

TEST_F(PurchaseTest, SeveralOrdersWaitForTheirBuyer)
{
    openStore();
    const std::string port = cache.get_loginPort();
    lobby.PreLogin("127.0.0.1", "1");
    chooseGoods();
    press(0);
    ASSERT_TRUE(hears("session 0"));
    closeBoxes();
    chooseGoods();
    lobby.PreLogin("127.0.0.1", port);
    login(ILobby::USER_PASS, "张三", "secret-1");
    ASSERT_TRUE(hears("login 0"));
    press(0); // the shop answers late
    EXPECT_EQ("用付款的账号再次登录时，开心豆就会到账。", boxText());
    closeBoxes();
    playFrames(200ms);
    EXPECT_EQ(0, peer.timesTold("web store NewCharge"));
    enterAsGuest();
    lobby.ClaimPurchases(); // the room list
    EXPECT_TRUE(isCredited(1));
    EXPECT_TRUE(isCredited(2));
}

TEST_F(PurchaseTest, WhoHasLeftTheStoreGetsHisPointsAndNoQuestion)
{
    openStore();
    chooseGoods();
    press(0);
    lobby.SetStore(nullptr);
    EXPECT_TRUE(isCredited(1));
    EXPECT_TRUE(hears("user")); // the room list shows the new points
    EXPECT_EQ("游客 43000", nameAndPoints());
    closeBoxes();

    lobby.SetStore(&screens);
    peer.order("silence");
    ASSERT_TRUE(lobby.PayProduct(1));
    playFrames(50ms);
    lobby.SetStore(nullptr);
    peer.order("no silence");
    EXPECT_TRUE(serversTell("web store DelLog"));
    EXPECT_EQ("", boxText());
}

TEST_F(PurchaseTest, ATableKeepsItsConnection)
{
    openStore();
    chooseGoods();
    lobby.SetStore(nullptr);
    HandPlayer player(lobby);
    screens.player = &player.table;
    openTable(0);
    press(0);
    EXPECT_EQ("您离开牌桌后，开心豆就会到账。", boxText());
    closeBoxes();
    ASSERT_TRUE(comes("end of the hand", [&] { return player.play(); }));
    EXPECT_EQ(0, lobby.ClaimPurchases());

    lobby.SetGame(nullptr);
    lobby.LeaveGame();
    ASSERT_TRUE(serversTell("room table left"));
    EXPECT_EQ(1, lobby.ClaimPurchases());
    EXPECT_TRUE(isCredited(1));
}

// Also while he is asked whether he wants the room back.
TEST_F(PurchaseTest, WhoHasLeftHisTableGetsHisPointsAtOnce)
{
    openStore();
    openTable(0);
    lobby.SetGame(nullptr);
    lobby.LeaveGame();
    ASSERT_TRUE(serversTell("room table left"));
    chooseGoods();
    const int shop = DialogHost::openBoxes().back().number;
    peer.order("cut");
    ASSERT_TRUE(comes("question", [] { return DialogHost::openBoxes().size() == 2; }));
    DialogHost::answer(shop, 0);
    EXPECT_TRUE(isCredited(1));
}

// The verdict comes while the player is asked whether to reconnect, and again when he has a seat.
TEST_F(PurchaseTest, TheWayToATableIsKeptFree)
{
    openStore();
    chooseGoods();
    peer.order("silence");
    press(0);
    ASSERT_TRUE(hears("session 1"));
    lobby.SetStore(nullptr);
    peer.order("no-rooms");
    ASSERT_TRUE(lobby.EnterRoom(0));
    ASSERT_TRUE(comes("question", [] { return !boxText().empty(); }));
    peer.order("no no-rooms");
    peer.order("no silence");
    ASSERT_TRUE(isCredited(1));
    ASSERT_TRUE(comes("verdict", [] { return DialogHost::openBoxes().size() == 2; }));
    closeBoxes();
    ASSERT_TRUE(hears("seat 0"));
    EXPECT_EQ(0, lobby.ClaimPurchases());

    ASSERT_TRUE(lobby.CancelEnterRoom());
    screens.heard.clear();
    EXPECT_EQ(1, lobby.ClaimPurchases());
    ASSERT_TRUE(hears("user"));
    EXPECT_EQ("游客 43000", nameAndPoints());
}

struct LoginTrouble
{
    const char* fault;
    const char* heard;
    bool opensBox;

    friend void PrintTo(const LoginTrouble& trouble, std::ostream* out) { *out << trouble.fault; }
};

class LoginTroubleTest : public RoadTest, public testing::WithParamInterface<LoginTrouble>
{
};

TEST_P(LoginTroubleTest, TheUserIsTold)
{
    const LoginTrouble& trouble = GetParam();
    peer.order(trouble.fault);
    SysFunc::SaveStringData("KW_DATA_CUR_TYPE", "50");
    login(ILobby::USER_ANONYMOUS);
    EXPECT_TRUE(hears(trouble.heard));
    playFrames(100ms);
    EXPECT_LE(peer.timesTold("lobby room list"), 3);
    EXPECT_EQ(trouble.opensBox ? "无法连接网络，请检查你的网络是否正常！" : "", boxText());
}

INSTANTIATE_TEST_SUITE_P(
    Lobby, LoginTroubleTest,
    testing::Values(LoginTrouble{"other-encryption", "login 6", true},
                    LoginTrouble{"old-client", "login 1 请重新下载游戏，或联系客服人员。谢谢。"},
                    LoginTrouble{"no-nameless", "login 0"}, // he becomes a guest
                    LoginTrouble{"list-size", "login 6", true},
                    LoginTrouble{"no-session", "session 0"}, LoginTrouble{"hang-up", "login 0"},
                    LoginTrouble{"single-bytes", "login 0"}),
    [](const auto& info) {
        std::string name = info.param.fault;
        std::erase(name, '-');
        return name;
    });

TEST_F(RoadTest, AFullServerSendsTheUserToAnother)
{
    peer.order("full");
    enterAsGuest();
    EXPECT_TRUE(serversTell("room 101 full"));
    ASSERT_TRUE(lobby.QuickSitDown(0));
    EXPECT_TRUE(hears("seat 0"));
    EXPECT_TRUE(serversTell("room 103 entered"));
}

TEST_F(RoadTest, AUserMayChooseHisSeat)
{
    peer.order("chosen-seats");
    enterAsGuest();
    ASSERT_TRUE(lobby.EnterRoom(0));
    ASSERT_TRUE(serversTell("room 101 entered"));
    lobby.SitDown(0, 1);
    EXPECT_TRUE(hears("seat 0"));
}

TEST_F(RoadTest, ABrokenConnectionLeadsBackToTheSameRoom)
{
    enterAsGuest();
    HandPlayer player(lobby);
    screens.player = &player.table;
    openTable(2);
    peer.order("cut");
    ASSERT_TRUE(comes("question", [] { return !boxText().empty(); }));
    EXPECT_EQ("与服务器的连接断开，请检查你的网络是否正常！", boxText());
    press(0);
    EXPECT_TRUE(hears("seat 0"));
    EXPECT_TRUE(serversTell("room 201 entered", 2));
}

// A player who can't make up his mind, on a bad line.
class RestlessPlayerTest : public RoadTest
{
protected:
    void act(int choice)
    {
        if (!DialogHost::openBoxes().empty())
            answer(choice);
        else if (m_isAtTable)
            actAtTable(choice);
        else if (screens.take("seat 0"))
            showTable();
        else
            actInRooms(choice);
    }
    // The screen that he sees is the one that the lobby knows.
    void showTable()
    {
        m_isAtTable = true;
        lobby.SetSite(nullptr);
        lobby.SetRoom(nullptr);
        lobby.SetGame(&screens);
    }
    void showRooms()
    {
        m_isAtTable = false;
        lobby.SetGame(nullptr);
        lobby.SetSite(&screens);
        lobby.SetRoom(&screens);
    }
    void leave()
    {
        if (m_isAtTable)
            lobby.LeaveGame();
        else
            lobby.CancelEnterRoom();
        showRooms();
        screens.heard.clear();
    }

private:
    void answer(int choice)
    {
        const int last = static_cast<int>(DialogHost::openBoxes().back().buttons.size()) - 1;
        const int button = choice % 2 ? last : 0;
        if (button < last)
            showRooms(); // to reconnect
        press(button);
    }
    void actInRooms(int choice)
    {
        if (choice == 0)
            leave();
        else if (choice < 4)
            lobby.EnterRoom(choice);
        else if (choice == 4)
            lobby.QuickSitDown(0);
    }
    void actAtTable(int choice)
    {
        if (choice < 3)
            lobby.ChangeSeat();
        else if (choice < 5)
            leave();
        else if (choice < 7)
            m_player.table.send(msgPlayerStart());
        else if (choice < 9)
            peer.order(choice == 7 ? "remove" : "cut");
    }

    HandPlayer m_player{lobby};
    bool m_isAtTable = false;
};

// The servers complain about each message for a table at which he isn't.
TEST_F(RestlessPlayerTest, LeavesNoSeatTakenAndPlaysInTheEnd)
{
    enterAsGuest();
    std::mt19937 random(1);
    for (int step = 0; step < 100 && !peer.hasComplained(); ++step) {
        act(static_cast<int>(random() % 12));
        playFrames(std::chrono::milliseconds(random() % 4 ? random() % 8 : 50));
    }
    while (!DialogHost::openBoxes().empty())
        press(1);
    leave();
    const auto opened = [&] { return peer.timesTold("room table opened"); };
    EXPECT_TRUE(comes("free seat", [&] { return peer.timesTold("room table left") == opened(); }));
    const int before = opened();

    ASSERT_TRUE(lobby.QuickSitDown(0));
    ASSERT_TRUE(hears("seat 0"));
    showTable();
    ASSERT_TRUE(serversTell("room table opened", before + 1));
    // While he is on his way to the table, the lobby doesn't take the wish.
    EXPECT_TRUE(comes("another table", [&] {
        lobby.ChangeSeat();
        return opened() == before + 2;
    }));
}

TEST_F(RoadTest, WebRequestsMayFailOrBeAnsweredTooLate)
{
    enterAsGuest();
    peer.order("status-500");
    HttpInvoke::ObtainProductsList();
    ASSERT_TRUE(serversTell("web store NewProplist"));
    playFrames(200ms);
    EXPECT_FALSE(screens.take("products 2"));

    // Both replies come in the end, but the first request was given up.
    peer.order("no status-500");
    peer.order("silence");
    HttpInvoke::ObtainProductsList();
    playFrames(200ms);
    HttpInvoke::ObtainProductsList();
    playFrames(200ms);
    EXPECT_FALSE(screens.take("products 2"));
    peer.order("no silence");
    EXPECT_TRUE(hears("products 2"));
    ASSERT_TRUE(serversTell("web store NewProplist", 3));
    playFrames(200ms);
    EXPECT_FALSE(screens.take("products 2"));
}

TEST_F(RoadTest, NobodyAnswersAtTheAddress)
{
    lobby.PreLogin("127.0.0.1", "1");
    login(ILobby::USER_GUEST);
    EXPECT_TRUE(hears("login 6"));
}

} // namespace
