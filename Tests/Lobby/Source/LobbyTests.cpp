/*
 * Plays whole scenes against the lobby. A list of three rooms goes into the data cache, the test
 * calls the lobby as the screens would, and then it compares the returned numbers with what the
 * client sent, what the shell was asked to do and what the screens heard. SessionTest stands in
 * for the server and hands out the client's packets in the order of sending. The steps of a test
 * build on each other, because lobby, cache and connection keep their state from one call to the
 * next.
 */
#include "Lobby.h"
#include "SessionTest.h"
#include "ShippedResources.h"

using namespace AGProtocol::V10;
using namespace AGProtocol::V10::Game::RoomClient;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class LobbyTest : public SessionTest
{
protected:
    // Room 0 has all that entering needs. Room 1 has no port and no sign-up address, and room 2
    // has an id of fifty digits, which fits no integer type; both are there to be refused. Index 3
    // is the first one past the list.
    LobbyTest()
    {
        const std::string longText(50, '1');
        const std::string xml =
            "<?xml version=\"1.0\" encoding=\"GBK\"?><list><area keyword=\"vmj\">"
            "<room id=\"11\" ip=\"127.0.0.1\" port=\"14100\" matchid=\"5\" matchname=\"cup\""
            " caption=\"hall\" maxplayers=\"400\" "
            "config2=\"popupurl=http://c/;mustsign=http://u/\"/>"
            "<room id=\"12\" ip=\"127.0.0.1\" matchid=\"6\"/>"
            "<room id=\"" +
            longText +
            "\" ip=\"127.0.0.1\" port=\"1\" matchid=\"5\""
            " matchname=\"cup\" config2=\"mustsign=http://v/\"/>"
            "</area></list>";
        m_cache.setRoomList(reinterpret_cast<const unsigned char*>(xml.data()), xml.size(), "GBK");
    }

    // The fixture holds the lobby as ILobby; the cast to the concrete class gives access to its
    // side that listens for the TV box.
    ITVListener& tvListener() { return static_cast<CLobby&>(m_lobby); }
};

TEST_F(LobbyTest, RefusesWhatNeedsASession)
{
    // A whole packet made by hand: length 1, id 2, then the single byte x, five bytes together.
    char packet[] = "\1\0\2\0x";
    EXPECT_EQ(-1, m_lobby.GetUserType());
    EXPECT_EQ(0, m_lobby.Login());
    EXPECT_EQ(0, m_lobby.CancelLogin());
    EXPECT_EQ(0, m_lobby.CancelEnterRoom());
    EXPECT_EQ(0, m_lobby.LeaveGame());
    EXPECT_EQ(0, m_lobby.SitDown(0, 0));
    EXPECT_EQ(0, m_lobby.SendPacket(1, packet, 1));
    // Send answers 1 even with nothing connected, unlike the calls above. The check of isOpen then
    // shows that none of them opened a connection.
    EXPECT_EQ(1, m_lobby.Send(packet, 5));
    EXPECT_EQ(0, m_lobby.ChangeSeat());
    EXPECT_FALSE(isOpen());

    EXPECT_EQ(1, m_lobby.EnterRoom(0));
    expectSent(CMDT_ENCRYPTVER, WireBytes().u32(1));
    // The seat request leaves before the server has answered the version packet, so it is still
    // encrypted with the default key.
    EXPECT_EQ(1, m_lobby.SitDown(2, 3));
    expectSent(ReqPlayerAct::ID, WireBytes().u8(1).u16(3).u8(3).text(""));
    EXPECT_EQ(1, m_lobby.CancelEnterRoom());
}

TEST_F(LobbyTest, ARoomThatCannotBeEnteredChangesNothing)
{
    m_lobby.Login("", "", ILobby::USER_GUEST);
    // In turn: below the list, without a port, with an id that is too long, and past the end.
    for (const int room : {-1, 1, 2, 3})
        EXPECT_EQ(0, m_lobby.EnterRoom(room));
    // The third value is the address, and fifty digits are refused as one. The guest's login
    // therefore goes on with the same user type and the same server.
    tvListener().onRoomData({"", 11, std::string(50, '1'), 14100});
    EXPECT_EQ(3, m_lobby.GetUserType());
    EXPECT_EQ("Connect(14008, 127.0.0.1)", connectedTo());
    EXPECT_EQ(1, m_lobby.Login()); // once more
    EXPECT_TRUE(isOpen());
    // This room can be entered, and doing so ends the guest's login: the type falls back to -1.
    m_lobby.EnterRoom(0);
    EXPECT_EQ(-1, m_lobby.GetUserType());
}

TEST_F(LobbyTest, ATvBoxBringsItsUserAndRoom)
{
    WireBytes session = WireBytes().run(0x60, 16);
    // The name comes in as UTF-8 and has to leave as GBK. The 9 and the sixteen session bytes must
    // turn up unchanged in the PlayerConnect packet below.
    tvListener().onLoginData(9, "张三", reinterpret_cast<unsigned char*>(session.data()));
    tvListener().onRoomData({"", 11, "10.0.0.1", 14101});
    EXPECT_EQ("Connect(14101, 10.0.0.1)", connectedTo());
    shakeHands();
    // The reply may be given before the client's request is looked at, because sent packets wait
    // in a queue. The version request is still the first in it, with PlayerConnect behind.
    reply(CMDT_RESPCHECKCLIENTVER, WireBytes().u8(0).u32(20090420));
    expectSentWith(ReqCheckClientVer::ID, WireBytes());
    const char* userId = "\xD5\xC5\xC8\xFD"; // as the servers write it
    expectSentWith(PlayerConnect::ID,
                   WireBytes().u8(0).u32(9).u32(0).text(userId).text("").raw(session.str()));
    uint32_t area, number;
    m_lobby.GetUserID(area, number);
    EXPECT_EQ(9u, area);

    m_lobby.CancelEnterRoom(); // he tries again, without a list to choose from
    // The 7 is the length of the text without its closing zero. With no room 0 in the list, the
    // lobby has to fall back on the room that the box named.
    m_cache.setRoomList(reinterpret_cast<const unsigned char*>("<list/>"), 7, "GBK");
    EXPECT_EQ(1, m_lobby.QuickSitDown(0));
    EXPECT_EQ("Connect(14101, 10.0.0.1)", connectedTo());
}

TEST_F(LobbyTest, KnowsTheRoomsAndTheirMatches)
{
    m_cache.setRoomNum("0:101:12");
    RoomInfoX room;
    EXPECT_EQ(0, m_lobby.GetRoomInfo(-1, room));
    EXPECT_EQ(0, m_lobby.GetRoomInfo(3, room));
    // The text above brings no count for room 2, and -1 says so; a count of 0 would mean an empty
    // room.
    EXPECT_EQ(1, m_lobby.GetRoomInfo(2, room));
    EXPECT_EQ(-1, room.playerCount);
    EXPECT_EQ(1, m_lobby.GetRoomInfo(0, room));
    EXPECT_EQ("hall", room.caption);
    EXPECT_EQ(400, room.maxPlayers);
    EXPECT_EQ("14100", room.attributes["port"]);

    std::string url = "before";
    // The remembered index follows the last existing room that was asked about, whatever the
    // answer was. Asking for -1 leaves it at 0, while room 2 moves it to 2 although the answer is
    // 0.
    EXPECT_EQ(1, m_lobby.IsNeedSignCard(0));
    EXPECT_EQ(0, m_lobby.IsNeedSignCard(-1));
    EXPECT_EQ(0, m_cache.get_signCardIndex());
    EXPECT_EQ(0, m_lobby.IsNeedSignCard(2));
    EXPECT_EQ(2, m_cache.get_signCardIndex());
    EXPECT_EQ(0, m_lobby.IsMustSignCard(1));
    // A failed call leaves the caller's text as it was.
    EXPECT_EQ(0, m_lobby.GetMustSignCardUrl(3, url));
    EXPECT_EQ("before", url);
    EXPECT_EQ(1, m_lobby.GetMustSignCardUrl(2, url));
    EXPECT_EQ("http://v/", url);

    std::vector<std::string> names, ids = {"6"};
    // The result counts the three rooms, while the list gets each name once: cup from rooms 0 and
    // 2, and an empty name from room 1.
    EXPECT_EQ(3, m_lobby.GetMatchsNames(names));
    EXPECT_THAT(names, ElementsAre("cup", ""));
    // Ids are added to what the vector already holds. The 6 stays in front, 5 is added once for
    // two rooms, and the empty id comes from room 1, whose matchid alone doesn't count.
    EXPECT_EQ(3, m_lobby.GetMatchsNum(ids));
    EXPECT_THAT(ids, ElementsAre("6", "5", ""));
    EXPECT_EQ(5, m_lobby.GetMatchIdByName("cup"));
    EXPECT_EQ(-1, m_lobby.GetMatchIdByName("league"));
    EXPECT_EQ("cup", m_lobby.GetMatchNameById("5"));
    EXPECT_EQ("", m_lobby.GetMatchNameById("7"));
}

TEST_F(LobbyTest, NamesTheUserAsHisKindOfAccountDoes)
{
    m_cache.set_ptID("platform");
    m_cache.set_nickname("\xB1\xAD");
    m_cache.set_userID("user");
    m_cache.set_sex('2');
    // Kind 0 goes by the platform's id, 1 and 3 by the nickname, turned from GBK into UTF-8, and
    // 2, 7, 50 and 101 by the user id. Kind 9 stands for the rest and gets an empty name.
    const std::pair<int, const char*> cases[] = {
        {0, "platform"}, {1, "杯"},    {2, "user"},   {3, "杯"},
        {7, "user"},     {50, "user"}, {101, "user"}, {9, ""},
    };
    for (const auto& [kind, name] : cases) {
        m_lobby.Login("", "", static_cast<ILobby::USERTYPE>(kind));
        PlayerInfoX user;
        EXPECT_EQ(0, m_lobby.GetUserInfo(user)); // no record has come yet
        EXPECT_EQ(name, user.name) << kind;
        EXPECT_EQ('2', user.sex);
    }
}

TEST_F(LobbyTest, ForwardsThePurchase)
{
    m_lobby.SetLogin(nullptr);
    m_lobby.AddStoreList({"points", "6000", 6, "￥6.00", "1001.6"});
    std::string order = "none";
    EXPECT_EQ(0, m_lobby.GetCurOrderID(order));
    EXPECT_EQ("none", order);
    m_cache.set_orderID("ORD1");
    EXPECT_EQ(1, m_lobby.GetCurOrderID(order));
    EXPECT_EQ("ORD1", order);
    // An empty beginning fits every call, so this throws away all that the shell was asked so far.
    // Without it the next check could count older calls.
    asked("");
    EXPECT_EQ(1, m_lobby.PayProduct(0));
    EXPECT_THAT(asked("HttpPost"), ElementsAre(HasSubstr("SubmitLog")));
    IStoreListener& listener = static_cast<CLobby&>(m_lobby);
    listener.onReqProducts(2);
    listener.onReqServerTransaction(true, 6000, 8);
    EXPECT_THAT(heard(),
                ElementsAre("store payment 4", "store products 2", "store verdict 1 6000 8"));

    // Starts a purchase directly at the shop, forgets what the screens heard of that, and then
    // delivers the shop's answer through the function that the Java side calls.
    const auto answerInShop = [this](bool buys) {
        IStoreInvoke::PayProduct(2, "1001.6");
        heard();
        Java_com_cv_vodariro_SysFunc_onPayResult(shell().env(), nullptr, buys);
    };
    answer("LoadStringData KW_DATA_PAID_ORDERS", R"({"orders":[{"id":"ORD1","kind":-1}]})");
    m_cache.set_receipt("receipt");
    answerInShop(true);
    // The saved text is put together from the price and the name of the product added above, so it
    // depends on AddStoreList having come first.
    EXPECT_THAT(asked("SaveStringData"),
                ElementsAre(HasSubstr("KW_DATA_ORDERS_AT_SHOP"), HasSubstr("用 ￥6.00 购买“6000”"),
                            HasSubstr("ORD1")));
    EXPECT_STREQ("", m_cache.get_receipt());
    EXPECT_TRUE(isOpen()); // for a new session
    EXPECT_THAT(heard(), ElementsAre("store payment 1", "main connected 0"));

    // The store's last word is that the points will come later.
    m_lobby.CancelLogin();
    // From here on connecting fails, so the store has to hear that there is no session instead of
    // waiting for one.
    answer("Connect", "false");
    answerInShop(true);
    std::vector<std::string> told = heard();
    // Just the store's lines matter here; what the other screens are told about the failed
    // connection is left out.
    std::erase_if(told, [](const std::string& line) { return !line.starts_with("store"); });
    EXPECT_THAT(told, ElementsAre("store payment 1", "store session 0"));
    asked("");

    answerInShop(false);
    EXPECT_THAT(asked("HttpPost"), ElementsAre(HasSubstr("DelLog")));
    EXPECT_THAT(heard(), ElementsAre("store payment 2"));

    m_lobby.PayProduct(7); // no such product: the store must not go on waiting
    EXPECT_THAT(heard(), ElementsAre("store payment 4", "store verdict 0 0 0"));

    m_lobby.ClrStoreList();
    ProductInfoX product;
    m_lobby.GetProductInfo(0, product);
    EXPECT_EQ("", product.productId);
}

TEST_F(LobbyTest, WhoPaysOutsideTheRoomsIsToldWhenHisPointsCome)
{
    m_lobby.SetLogin(nullptr);
    const auto newsOfPayment = [this] {
        asked("");
        Java_com_cv_vodariro_SysFunc_onPayResult(shell().env(), nullptr, true);
        return asked("SysMessageBox");
    };
    // The purchase begins before the table is opened and its result comes after. The message
    // therefore has to follow from where the user is when the result arrives.
    IStoreInvoke::PayProduct(2, "1001.6");
    m_lobby.SetGame(&m_screens.game);
    EXPECT_THAT(newsOfPayment(), ElementsAre(HasSubstr("您离开牌桌后")));
    EXPECT_THAT(newsOfPayment(), testing::IsEmpty()); // the shop repeats itself
    m_lobby.SetGame(nullptr);

    // The first result used up the earlier purchase, so a new one is needed before the shop can
    // report again.
    IStoreInvoke::PayProduct(2, "1001.6");
    m_lobby.SetSite(nullptr); // back in the menu
    EXPECT_THAT(newsOfPayment(), ElementsAre(HasSubstr("再次登录")));
}

// The player signs in for the day while the service still thinks about his purchase.
TEST_F(LobbyTest, NewPointsAreFetchedWhenNobodyWaitsForTheConnection)
{
    m_lobby.SetLogin(nullptr);
    m_lobby.SessionLogin();
    // The verdict comes while the session login is still under way and must not replace that
    // connection.
    static_cast<CLobby&>(m_lobby).onReqServerTransaction(true, 6000, 8);
    EXPECT_EQ("Connect(14008, 127.0.0.1)", connectedTo());
    m_lobby.CancelLogin();
    m_lobby.ClaimPurchases();
    // Port 14100 is that of room 0, so with nobody waiting the lobby goes to a room to fetch the
    // points.
    EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo());

    m_lobby.SetActivity(nullptr); // he comes back from it
    m_lobby.ClaimPurchases();
    // connectedTo keeps the last connection's text, so this shows that the lobby didn't turn to
    // the login server in between.
    EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo());
}

} // namespace
