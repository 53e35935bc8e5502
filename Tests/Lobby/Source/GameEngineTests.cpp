/*
 * Plays the room server and the table server against the lobby, and checks three sides: the
 * packets it sends, what the screens hear and what it asks of the platform. The helpers build on
 * each other from handshake to version, login, room and finally the table, all on one connection.
 * Packets have to be expected in the order in which they are sent. A bare heard() or asked("")
 * drops what has gathered, so that the next check sees just the news.
 */
#include "SessionTest.h"
#include "ShellNatives.h"

using namespace AGProtocol::V10;
using namespace AGProtocol::V10::Game::RoomClient;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace GameClient = Game::GameClient;

namespace {

// The same number stands as the byte 0x6b in the raw lines further down.
constexpr int kChat = 107;
// The 3 at its end names the box: tests hand it back to ButtonClickReturn, together with 1 for the
// button that gives up.
constexpr const char* kLostBox =
    "SysMessageBox(网络异常, 与服务器的连接断开，请检查你的网络是否正常！, 重连|取消, 3)";

// The user starts as number 777 of brand 3 and is made number 1000 of area 1 by the room's answer
// to his login. Rooms 2001 and 2002 share port 14100 and therefore a server; room 2003 is on
// another one.
class GameEngineTest : public SessionTest
{
protected:
    GameEngineTest()
    {
        // Comes back in the login packet as the code 1200.
        answer("GetInfoFormJava3", "5");
        setRooms({"14100", "14100", "14101"});
        m_cache.set_brandID(3);
        m_cache.set_isAnony(true);
        m_cache.set_numericID(777);
        m_cache.set_userID("id777");
        m_cache.set_nickname("nick");
        m_cache.setRoomSession(WireBytes().run(0x60, 16).data(), 16);
    }

    // Rooms 2001, 2002 and so on, at these ports.
    void setRooms(const std::vector<std::string>& ports)
    {
        std::string xml = "<?xml version=\"1.0\" encoding=\"GBK\"?><list><area keyword=\"vmj\">";
        for (size_t i = 0; i < ports.size(); ++i) {
            xml += "<room id=\"" + std::to_string(2001 + i) + "\" ip=\"127.0.0.1\" port=\"" +
                   ports[i] + "\" playtype=\"1\"/>";
        }
        xml += "</area></list>";
        m_cache.setRoomList(reinterpret_cast<const unsigned char*>(xml.data()), xml.size(), "GBK");
    }

    // Up to the login at the room.
    void checkVersion(const CalledFrom& = {})
    {
        shakeHands();
        // Room and table use the same packet for this check but different numbers, so openTable
        // can't share this helper. The answer 0 lets the client in and 2 turns it away.
        expectSent(ReqCheckClientVer::ID, WireBytes().u32(20090420));
        reply(CMDT_RESPCHECKCLIENTVER, WireBytes().u8(0).u32(20090420));
    }

    // Up to the requests for the room's information and for a place there; 0 is any.
    void askRoom(int room, int queue, const CalledFrom& = {})
    {
        checkVersion();
        // With nothing given to compare, this checks the kind of packet alone.
        expectSentWith(PlayerConnect::ID, WireBytes());
        // The 32 bytes are the pass to the table: the lobby must repeat them there with area and
        // number.
        reply(CMDT_PLAYERDATA, WireBytes().u8(0).u32(1).u32(1000).run(0x80, 32));
        expectSent(ReqRoomInfo::ID, WireBytes().u32(room).u8(1));
        expectSent(ReqUserJoinQueue::ID, WireBytes().u32(queue));
    }
    void loginToRoom(int room, int queue, const CalledFrom& = {})
    {
        askRoom(room, queue);
        reply(CMDT_RESPROOMINFO, roomInfo());
    }

    // Enters by picking a room from the list, so he queues for that very room and not for any. The
    // logs are emptied at the end, and a test hears only what happens once he is in.
    void enterRoom(const CalledFrom& = {})
    {
        m_lobby.EnterRoom(0);
        loginToRoom(2001, 2001);
        heard();
        asked("");
    }

    // From the server's call to the table on.
    void openTable(const CalledFrom& = {})
    {
        // The lobby speaks first here, once the call has come and a game screen is set. A caller
        // has to see to both.
        expectSent(ReqCheckClientVer::ID, WireBytes().u32(120110329));
        reply(CMDT_RESPCHECKCLIENTVER, WireBytes().u8(0).u32(120110329));
        expectSentWith(GameClient::PlayerConnect::ID, WireBytes());
        reply(GameClient::CMDT_RESP_PLAYERCONNECT, WireBytes().u8(0));
    }

    // The result 0 lets him in; the tests use 2 for a refusal. The 11 is the number of the game,
    // which the lobby stores.
    static WireBytes roomInfo(int result = 0)
    {
        WireBytes room = WireBytes().u8(result).u16(0).u16(11).u16(0).u32(0).text("Room").u16(0);
        room.u8(0).u8(0).u8(0).u16(0).u16(0).u16(0).u16(0);
        return room.text("").text("").text("").text("").text("").text("");
    }

    // Of the two 64-bit numbers the second, 600, is shown as his points. Then follow 3 wins and 1
    // loss, and the 8 at the end is his face. Table 0 means that he sits nowhere.
    static WireBytes player(int number, int table, int seat)
    {
        WireBytes player = WireBytes().u32(1).u32(number).text("id").text("nick").u32(0).u8('2');
        player.u64(500).u64(600).u32(0).u32(3).u32(1).u32(0).u32(0).u32(0).text("").u16(1);
        return player.u16(table).u8(seat).u16(0).u32(0).u32(0).u32(0).u32(0).u32(8);
    }

    // The last byte says how to show it: the lobby acts on 2, whereas a box with 1 is passed over.
    static WireBytes box(const std::string& message, int showAs = 2)
    {
        return WireBytes().u8(0).text("").text(message).u32(0).u8(0).u32(0).text("").u8(showAs);
    }
};

TEST_F(GameEngineTest, EntersARoomAndPlaysAtATable)
{
    // Once in large pieces and once byte by byte, because a stream may split a packet anywhere,
    // even inside its header.
    for (const size_t segment : {100000, 1}) {
        SCOPED_TRACE(testing::Message() << "in segments of " << segment);
        m_segment = segment;
        // Set again for the second round, since the login of the first has given him another
        // number.
        m_cache.set_brandID(3);
        m_cache.set_numericID(777);
        EXPECT_EQ(1, m_lobby.EnterRoom(0));
        EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo());
        checkVersion();
        WireBytes user = WireBytes().u8(1).u32(3).u32(777).text("id777").text("");
        user.run(0x60, 16);
        const std::string rest = expectSentWith(PlayerConnect::ID, user);
        // The first 16 bytes are skipped and not compared. Behind them stand an empty text, the
        // name and the code of the system's version.
        EXPECT_EQ(WireBytes().text("").text("nick").u8(2).u32(1200).str(), rest.substr(16));

        reply(CMDT_PLAYERDATA, WireBytes().u8(0).u32(1).u32(1000).run(0x80, 32));
        EXPECT_THAT(asked("operateTimer"), ElementsAre("operateTimer(true, 10000)"));
        expectSent(ReqRoomInfo::ID, WireBytes().u32(2001).u8(1));
        expectSent(ReqUserJoinQueue::ID, WireBytes().u32(2001));
        reply(CMDT_RESPROOMINFO, roomInfo());
        EXPECT_THAT(asked("Save"), ElementsAre("SaveStringData(KW_DATA_GAMEID, 11)"));
        reply(CMDT_PLAYERINFO, player(1000, 0, 0));
        EXPECT_THAT(heard(), ElementsAre("room player -1 0", "site user"));
        // Worked out from the record: 3 wins in 3 + 1 games make 75％.
        EXPECT_THAT(asked("Save"),
                    ElementsAre("SaveStringData(KW_GUI_USER_INFO_PTID, 1.1000)",
                                "SaveStringData(KW_GUI_USER_INFO_WIN, 75％)",
                                "SaveStringData(KW_GUI_USER_INFO_GAME_COUNT, 总 4 胜 3 负 1 平 0 "
                                "逃 0)"));
        reply(CMDT_RESPJOINQUEUE, WireBytes().u8(0).u32(0).u32(0));
        // The server may put him into another room than 2001. From here on 2009 counts, both in
        // the stored value and in the login at the table.
        reply(CMDT_ENTERROOMFINISH, WireBytes().u32(2009));
        expectSent(ReqPlayerPropsData::ID, WireBytes().u32(1));
        reply(CMDT_RESPPLAYERPROPSDATA, WireBytes().u8(0).u32(1).u32(2).u32(3).u8(0).u8(0).u8(0));

        WireBytes table = WireBytes().u16(1).u8(2).u8(0).u8(4).u8(0);
        reply(CMDT_TABLEINFO, table.text("").text("").text("").u8(0));
        reply(CMDT_PLAYERINFO, player(1000, 1, 0));
        reply(CMDT_STARTGAME, WireBytes().u8(0));
        // Now that he has table 1, the screen hears index 0 for it, where table 0 gave -1 above.
        EXPECT_THAT(heard(),
                    ElementsAre("room table 0", "room player 0 0", "site user", "room seat 0 "));
        EXPECT_EQ("SaveStringData(KW_DATA_ROOM_ID_1_1000, 2009)", asked("Save").back());

        // Setting the screen starts the talk with the table; until then the call has just been
        // passed on.
        m_lobby.SetGame(&m_screens.game);
        expectSent(ReqCheckClientVer::ID, WireBytes().u32(120110329));
        reply(CMDT_RESPCHECKCLIENTVER, WireBytes().u8(0).u32(120110329));
        expectSent(GameClient::PlayerConnect::ID,
                   WireBytes().run(0x80, 32).u32(1).u32(1000).u32(2009));
        reply(GameClient::CMDT_RESP_PLAYERCONNECT, WireBytes().u8(0));
        const WireBytes chat = packet(kChat, WireBytes().raw("hello"));
        // Two packets arrive in one piece, and the lobby has to find the second behind the first.
        arrive(packet(GameClient::CMDT_GAME_TOCLIENT, WireBytes().raw("body")).raw(chat.str()));
        m_lobby.SendPacket(539, "abc", 3);
        expectSent(GameClient::ClientToServerMessage::ID, WireBytes().u16(539).u16(3).raw("abc"));
        Java_com_cv_vodariro_SysFunc_sendHeartBeat(nullptr, nullptr);
        // The platform's timer drives the signs of life; each call sends one here.
        expectSent(CMDT_CHECKACT, WireBytes().u16(0));
        reply(CMDT_CHECKACT, WireBytes().u16(0));
        m_lobby.LeaveGame();
        expectSent(GameClient::PlayerLeave::ID, WireBytes());
        reply(GameClient::CMDT_PLAYERLEAVEEX_TOCLIENT, WireBytes().u8(0));
        EXPECT_THAT(heard(), ElementsAre("site 0 ", "game 11200 body", "game chat hello", "site 8 ",
                                         "game left"));
        // Leaving the table keeps the link to the room, and LeaveRoom is what ends it and stops
        // the timer.
        EXPECT_TRUE(isOpen());
        expectSilence();
        m_lobby.SetGame(nullptr);
        m_lobby.LeaveRoom();
        EXPECT_FALSE(isOpen());
        EXPECT_THAT(asked("operateTimer"), ElementsAre("operateTimer(false, 1000)"));
    }
}

TEST_F(GameEngineTest, SpeaksToATableOnlyWhileThePlayerIsThere)
{
    // One byte more than a message to the table may have.
    std::string data(3073, 'x');
    const auto expectNoTable = [&](const CalledFrom& = {}) {
        // A raw packet as the game builds it: the length 1 and the id 0x6b, each in two bytes with
        // the low one first, then the body x.
        char line[] = "\1\0\x6b\0x";
        EXPECT_EQ(0, m_lobby.SendPacket(1, data.data(), 1));
        // Send returns 1 even when nothing goes out, so the silence after it is the real check.
        EXPECT_EQ(1, m_lobby.Send(line, 5));
        expectSilence();
    };
    const auto expectTable = [&](const CalledFrom& = {}) {
        char line[] = "\1\0\x6b\0x";
        // The limit is 3072 bytes. A longer or negative length is refused as a whole, and nothing
        // is sent in part.
        EXPECT_EQ(0, m_lobby.SendPacket(1, data.data(), 3073));
        EXPECT_EQ(0, m_lobby.SendPacket(1, data.data(), -1));
        EXPECT_EQ(1, m_lobby.SendPacket(1, data.data(), 3072));
        expectSent(GameClient::ClientToServerMessage::ID,
                   WireBytes().u16(1).u16(3072).raw(data.substr(1)));
        EXPECT_EQ(1, m_lobby.Send(line, 5));
        expectSent(kChat, WireBytes().raw("x"));
    };
    const WireBytes call = WireBytes().u8(0);
    enterRoom();
    expectNoTable();
    reply(CMDT_STARTGAME, call);
    m_lobby.SetSite(nullptr); // the table's screen is in its place
    m_lobby.SetRoom(nullptr);
    m_lobby.SetGame(&m_screens.game);
    openTable();
    expectTable();

    // The same screen shows the next table.
    heard();
    EXPECT_EQ(0, m_lobby.ChangeSeat());
    expectSent(ReqUserJoinQueue::ID, WireBytes().u32(2001));
    // Asked again, before and after the server's answer, while he still waits: none of this may
    // put him into the queue twice.
    m_lobby.ChangeSeat();
    reply(CMDT_RESPJOINQUEUE, WireBytes().u8(0).u32(0).u32(0));
    m_lobby.ChangeSeat();
    expectNoTable();
    // The old one ends, so nothing closes.
    reply(GameClient::CMDT_PLAYERLEAVEEX_TOCLIENT, WireBytes().u8(0));
    reply(CMDT_STARTGAME, call);
    openTable();
    expectTable();
    EXPECT_THAT(heard(), IsEmpty());

    // This time he hasn't asked for another table. The link stays, but there is no table to speak
    // to until he does.
    reply(GameClient::CMDT_PLAYERLEAVEEX_TOCLIENT, WireBytes().u8(0));
    expectNoTable();
    m_lobby.ChangeSeat();
    expectSent(ReqUserJoinQueue::ID, WireBytes().u32(2001));
    heard();
    asked("");
    reply(CMDT_POPUPMSGBOX, box("FULL|no seat"));
    // The screen of the room list is gone, so the refusal closes the game and its text needs a box
    // of the platform.
    EXPECT_THAT(heard(), ElementsAre("game left"));
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre("SysMessageBox(, no seat, 确定, 0)"));
    m_lobby.ChangeSeat(); // perhaps there is one now
    expectSent(ReqUserJoinQueue::ID, WireBytes().u32(2001));
    // A 2 without a text keeps him waiting; the 1 that follows brings the reason and ends it.
    reply(CMDT_RESPJOINQUEUE, WireBytes().u8(2).u32(0).u32(0)); // only a refusal says why
    EXPECT_THAT(heard(), IsEmpty());
    reply(CMDT_RESPJOINQUEUE, WireBytes().u8(1).u32(0).u32(0).raw(box("\xB1\xAD").str()));
    EXPECT_THAT(heard(), ElementsAre("game left"));
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre("SysMessageBox(, 杯, 确定, 0)"));
    m_lobby.ChangeSeat();
    expectSent(ReqUserJoinQueue::ID, WireBytes().u32(2001));

    m_lobby.LeaveGame(); // the server may have a seat for him already
    EXPECT_FALSE(isOpen());
    expectSilence();
    m_lobby.ChangeSeat();
    // The screen has stayed, so asking for a seat now takes a new connection with a whole login.
    EXPECT_TRUE(isOpen());
    loginToRoom(2001, 2001);
    hangUp();
    heard();
    Java_com_cv_vodariro_SysFunc_ButtonClickReturn(nullptr, nullptr, 3, 1);
    EXPECT_THAT(heard(), ElementsAre("game left"));
    m_lobby.ChangeSeat(); // he wants to play after all
    loginToRoom(2001, 2001);
}

// A lookup logs in to a room, waits for the user's own record and hangs up. It starts at the
// stored room, 2003, and queues with 0 as it wants no particular place.
TEST_F(GameEngineTest, LoadsOnlyTheUsersRecord)
{
    answer("LoadStringData KW_DATA_ROOM_ID_3_777", "2003");
    EXPECT_TRUE(m_lobby.LoadUserInfo());
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());
    loginToRoom(2003, 0);
    reply(CMDT_RESPJOINQUEUE, WireBytes().u8(1).u32(0).u32(0).raw(box("full").str()));
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo()) << "he wants no seat";
    // Others in the room are reported too, so the lookup must compare the number and not take the
    // first record.
    reply(CMDT_PLAYERINFO, player(5, 0, 0));
    EXPECT_TRUE(isOpen());
    heard();
    asked("");
    reply(CMDT_PLAYERINFO, player(1000, 0, 0));
    EXPECT_THAT(heard(), ElementsAre("room player -1 0", "site user", "login preload 1"));
    EXPECT_FALSE(isOpen());
    EXPECT_THAT(asked("operateTimer"), ElementsAre("operateTimer(false, 1000)"));

    PlayerInfoX user;
    EXPECT_EQ(1, m_lobby.GetUserInfo(user));
    EXPECT_EQ(600, user.points);
    m_lobby.EnterRoom(0); // the record outlives the room
    EXPECT_EQ(1, m_lobby.GetUserInfo(user));

    // Without rooms the lookup fails at once, and it must not close the connection that EnterRoom
    // has opened.
    setRooms({});
    EXPECT_FALSE(m_lobby.LoadUserInfo());
    EXPECT_TRUE(isOpen());
}

// Before that no room has told which game it is.
TEST_F(GameEngineTest, TheFirstLookupEndsWhateverTheRoomTellsFirst)
{
    m_lobby.LoadUserInfo();
    askRoom(2001, 0);
    // His record comes before the room's information, so the lookup stays open until the number of
    // the game is known as well.
    reply(CMDT_PLAYERINFO, player(1000, 0, 0));
    reply(CMDT_PLAYERINFO, player(5, 0, 0));
    EXPECT_TRUE(isOpen());
    heard();
    reply(CMDT_RESPROOMINFO, roomInfo());
    EXPECT_THAT(heard(), ElementsAre("login preload 1"));
    EXPECT_FALSE(isOpen());

    m_lobby.LoadUserInfo();
    askRoom(2001, 0);
    reply(CMDT_RESPROOMINFO, roomInfo(2));
    EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo()) << "the game is known by now";

    // Forgetting the number makes a refused room information matter again: now the lookup goes on
    // to another server.
    m_cache.set_gameID(nullptr); // the next run
    m_lobby.LoadUserInfo();
    askRoom(2001, 0);
    reply(CMDT_RESPROOMINFO, roomInfo(2));
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo()) << "another room may tell";
    askRoom(2003, 0);
    reply(CMDT_PLAYERINFO, player(1000, 0, 0));
    heard();
    reply(CMDT_RESPROOMINFO, roomInfo(2));
    // His record alone doesn't help, as no server is left that could name the game.
    EXPECT_THAT(heard(), ElementsAre("login preload 0"));
    EXPECT_FALSE(isOpen());
}

TEST_F(GameEngineTest, AQuickPlayerGoesOnToTheNextServer)
{
    EXPECT_EQ(1, m_lobby.QuickSitDown(0));
    loginToRoom(2001, 0);
    heard();
    const WireBytes noPlace = WireBytes().u8(2).u8(0).u32(0);
    reply(CMDT_RESPJOINROOM, noPlace);
    // Room 2002 is passed over, being on the server that has just refused him.
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());
    loginToRoom(2003, 0);
    EXPECT_THAT(heard(), IsEmpty());
    reply(CMDT_RESPJOINROOM, noPlace);
    // The search ends when both servers have refused, and the screen hears of it once instead of
    // after each refusal.
    EXPECT_THAT(heard(), ElementsAre("site 1 所有房间都坐满了，请稍后再试。"));
    EXPECT_FALSE(isOpen());

    const WireBytes poor = WireBytes().u8(1).u8(0).u32(0).raw(box("\xB1\xAD").str());
    const std::string full = "site 1 所有房间都坐满了，请稍后再试。";
    const std::tuple<WireBytes, WireBytes, std::string> cases[] = {
        {noPlace, poor, full}, // where he could pay he has to wait
        {poor, noPlace, "site 1 杯"},
    };
    // In both rows the first server's reason is the one he hears, whatever the second one says.
    for (const auto& [first, second, told] : cases) {
        SCOPED_TRACE(told);
        m_lobby.QuickSitDown(0);
        loginToRoom(2001, 0);
        reply(CMDT_RESPJOINROOM, first);
        loginToRoom(2003, 0);
        heard();
        reply(CMDT_RESPJOINROOM, second);
        EXPECT_THAT(heard(), ElementsAre(told));
    }
    m_lobby.QuickSitDown(0);
    loginToRoom(2001, 0);
    reply(CMDT_RESPJOINROOM, poor);
    asked("");
    // Room 2003's server fails while being tried. The reason already known is told, and no box
    // speaks of a lost network.
    hangUp(); // the other one is down
    EXPECT_THAT(heard(), ElementsAre("site 1 杯"));
    EXPECT_THAT(asked("SysMessageBox"), IsEmpty()) << "his network is all right";
    m_lobby.ChangeSeat(); // perhaps there is a seat by now, on any of them
    EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo()) << "not at the dearest first";
    loginToRoom(2001, 0);
    reply(CMDT_RESPJOINROOM, noPlace);
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());

    // He gets a seat there, and later wants another table: servers that were full have places.
    const auto sitDown = [&](int room, const CalledFrom& = {}) {
        loginToRoom(room, 0);
        reply(CMDT_STARTGAME, WireBytes().u8(0));
        m_lobby.SetGame(&m_screens.game);
        openTable();
        m_lobby.ChangeSeat();
        expectSent(ReqUserJoinQueue::ID, WireBytes().u32(room));
        heard();
    };
    sitDown(2003);
    reply(CMDT_RESPJOINROOM, noPlace);
    // Having sat at a table he starts a fresh round, so the server that refused him before is
    // tried again.
    EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo());
    m_lobby.SetGame(nullptr);
    sitDown(2001);
    reply(CMDT_POPUPMSGBOX, box("FCGR|too many")); // his seat is gone
    EXPECT_THAT(heard(), ElementsAre("site 7 too many", "game left"));
    m_lobby.SetGame(nullptr);

    // After a login the first server counts as a new one.
    EXPECT_EQ(1, m_lobby.QuickSitDown(0));
    loginToRoom(2001, 0);
    // While this mark is set, a refusal by the first server leads back to it once more. The mark
    // is removed when it is used, or he would be sent there again and again.
    answer("LoadIntData ReLoginFirstRoom", "2");
    asked("");
    reply(CMDT_RESPJOINROOM, noPlace);
    EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo());
    EXPECT_THAT(asked("RemoveData"), ElementsAre("RemoveData(ReLoginFirstRoom)"));

    enterRoom(); // who has picked a room stays there
    reply(CMDT_RESPJOINROOM, noPlace);
    EXPECT_THAT(heard(), ElementsAre("site 1 这个房间坐满了，请选择其他房间。"));
    EXPECT_TRUE(isOpen());
}

// His record is nowhere to be had, but what gives him points again lies beyond the login.
TEST_F(GameEngineTest, WhoIsTooPoorForEveryRoomStillLogsIn)
{
    // The first server turns him away for his points and the second is down. The lookup still
    // reports success; with both servers down it would report 0.
    m_lobby.LoadUserInfo();
    loginToRoom(2001, 0);
    reply(CMDT_RESPJOINROOM, WireBytes().u8(1).u8(0).u32(0).raw(box("poor").str()));
    heard();
    hangUp(); // the other server is down
    EXPECT_THAT(heard(), ElementsAre("login preload 1"));
}

TEST_F(GameEngineTest, ARoomWithoutAnAddressKeepsNobodyOut)
{
    // The empty port stands for a room without an address. It is skipped, and the next one is
    // taken as the first.
    setRooms({"", "14101"});
    EXPECT_TRUE(m_lobby.LoadUserInfo());
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());
    asked("");
    EXPECT_TRUE(m_lobby.QuickSitDown(0));
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());

    setRooms({""});
    heard();
    // The return value alone isn't enough: the login screen waits for its message and would hang
    // without it.
    EXPECT_FALSE(m_lobby.LoadUserInfo());
    EXPECT_THAT(heard(), ElementsAre("login preload 0")) << "the player waits for it";
}

// Each server is asked once.
TEST_F(GameEngineTest, AServerThatIsDownIsLeftForTheNext)
{
    // Four rooms on three servers, since 14100 occurs twice and must be tried once.
    setRooms({"14100", "14101", "14100", "14102"});
    const auto nextServerIs = [&](const std::string& port, const CalledFrom& = {}) {
        hangUp();
        EXPECT_EQ("Connect(" + port + ", 127.0.0.1)", connectedTo());
    };
    // The stored room 2002 is on 14101, so the round begins there and then takes the others in the
    // order of the list.
    answer("LoadStringData KW_DATA_ROOM_ID_3_777", "2002");
    answer("LoadIntData ReLoginFirstRoom", "2");
    EXPECT_TRUE(m_lobby.LoadUserInfo());
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());
    nextServerIs("14100");
    nextServerIs("14102");
    hangUp();
    EXPECT_THAT(heard(), ElementsAre("login preload 0"));
    EXPECT_FALSE(isOpen());

    EXPECT_TRUE(m_lobby.LoadUserInfo());
    nextServerIs("14100");
    loginToRoom(2001, 0);
    reply(CMDT_PLAYERINFO, player(1000, 0, 0));
    EXPECT_THAT(heard(), Contains("login preload 1"));

    // Who has picked a room decides himself whether another one will do.
    asked("");
    m_lobby.EnterRoom(1);
    hangUp();
    EXPECT_FALSE(isOpen());
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
    // Asking to reconnect is his consent to look further: first his own server, then each of the
    // others.
    m_lobby.RelinkRoom();
    EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());
    nextServerIs("14100");
    nextServerIs("14102");
    hangUp();
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
    m_lobby.RelinkRoom();
    loginToRoom(2002, 2002); // it has come back

    // Only there his hand goes on. So no other one is tried, however often he asks for it.
    m_lobby.SetGame(&m_screens.game);
    openTable();
    // The link is lost at the table, which ties him to this server for all later attempts.
    hangUp();
    m_lobby.RelinkRoom();
    loginToRoom(2002, 2002);
    hangUp();
    asked("");
    for (int times = 0; times < 2; ++times) {
        m_lobby.RelinkRoom();
        EXPECT_EQ("Connect(14101, 127.0.0.1)", connectedTo());
        hangUp();
        EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
    }

    // A new quick search lifts the tie, and a server that is down is left for the next again.
    EXPECT_EQ(1, m_lobby.QuickSitDown(0));
    nextServerIs("14101");
    loginToRoom(2002, 0);
}

TEST_F(GameEngineTest, ShowsWhatTheServerSaysAboutTheQueue)
{
    const auto asBox = [](const std::string& text) {
        return "SysMessageBox(, " + text + ", 确定, 0)";
    };
    const struct
    {
        const char* notice;
        std::vector<std::string> heard;
        std::vector<std::string> boxes;
    } cases[] = {
        {"FULL|no seat||HINT|wait", {"site 3 no seat"}, {asBox("wait")}},
        {"DOWN|a||BYCD|b||TPUP|c||FCGR|d|e",
         {"site 4 a", "site 5 b", "site 6 c", "site 7 d|e"},
         {}},
        {"|x||FULL|m", {"site 3 m"}, {}},
        {"\xB1\xAD", {"site 1 杯"}, {}},
        {"FULL|m||", {"site 3 m", "site 1 FULL|m||"}, {}},
        {"NEWS|m", {}, {}},
    };
    m_lobby.SetLogin(nullptr); // the login is over
    for (const auto& row : cases) {
        SCOPED_TRACE(row.notice);
        enterRoom();
        reply(CMDT_RESPJOINROOM, WireBytes().u8(0).u8(0).u32(0));
        // Neither a box marked 1 nor an empty one may use up the answer he is waiting for.
        reply(CMDT_POPUPMSGBOX, box(row.notice, 1));
        reply(CMDT_POPUPMSGBOX, box(""));
        EXPECT_THAT(heard(), IsEmpty());
        reply(CMDT_POPUPMSGBOX, box(row.notice));
        reply(CMDT_POPUPMSGBOX, box(row.notice)); // only the first one counts
        EXPECT_EQ(row.heard, heard());
        EXPECT_EQ(row.boxes, asked("SysMessageBox"));
        // As long as the room list isn't told, he waits, and no purchase takes the connection.
        EXPECT_EQ(!row.heard.empty(), m_lobby.ClaimPurchases());
    }
}

// Whoever is refused need not wait any longer. What the server does then is no news to him.
TEST_F(GameEngineTest, ReportsRefusals)
{
    const auto asBox = [](const std::string& text) {
        return "SysMessageBox(, " + text + ", 确定, 0)";
    };
    // Fills the fields that come before the message even in a refusal, so that the text is found
    // at its place.
    const WireBytes user = WireBytes().u32(1).u32(1000).run(0, 32);
    struct Refusal
    {
        int id;
        WireBytes answer;
        std::string text;
    };
    const std::string oldClient = "您的游戏版本太旧，请您升级以继续游戏。谢谢。";
    const Refusal cases[] = {
        {CMDT_RESPCHECKCLIENTVER, WireBytes().u8(2).u32(20090420).raw(box("").str()), oldClient},
        {CMDT_PLAYERDATA, WireBytes().u8(1).raw(user.str()).raw(box("\xB1\xAD").str()),
         "[异常代码1]杯"},
        {CMDT_PLAYERDATA, WireBytes().u8(7).raw(user.str()), "[异常代码7]"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.text);
        m_lobby.LoadUserInfo();
        shakeHands();
        asked("");
        reply(row.id, row.answer);
        EXPECT_THAT(heard(), ElementsAre("login 6 "));
        EXPECT_THAT(asked("SysMessageBox"), ElementsAre(asBox(row.text)));

        m_lobby.QuickSitDown(0);
        shakeHands();
        reply(row.id, row.answer);
        // The room list shows an old version itself; for the other refusals it is told just that
        // waiting is over, and the platform shows the box.
        const bool isShownByScreen = row.id == CMDT_RESPCHECKCLIENTVER;
        EXPECT_THAT(heard(), ElementsAre(isShownByScreen ? "site 2 " + row.text : "site 8 "));
        EXPECT_EQ(isShownByScreen ? 0u : 1u, asked("SysMessageBox").size());
        hangUp();
        EXPECT_THAT(heard(), IsEmpty());
        EXPECT_THAT(asked("SysMessageBox"), IsEmpty());
        EXPECT_FALSE(isOpen());
    }

    // Without a login screen the same lookup runs in the background, and its refusals stay silent.
    m_lobby.SetLogin(nullptr);
    for (const auto& row : cases) { // the room list looks for his points
        m_lobby.LoadUserInfo();
        shakeHands();
        reply(row.id, row.answer);
        EXPECT_THAT(asked("SysMessageBox"), IsEmpty()) << "he has asked for nothing";
    }
    enterRoom();
    m_lobby.SitDown(0, 1);
    reply(CMDT_RESPPLAYERACT, WireBytes().u8(0));
    EXPECT_EQ(0, m_lobby.ClaimPurchases()); // he is called soon
    // The seat was granted at first and is refused afterwards, so the request has to remain open
    // between the two answers.
    reply(CMDT_RESPPLAYERACT, WireBytes().u8(1).raw(box("\xB1\xAD").str()));
    EXPECT_THAT(heard(), ElementsAre("room seat 2 杯"));

    // At the table there is no room list that could show it.
    m_lobby.SetSite(nullptr);
    // The two answers that openTable gives, each as a refusal.
    const Refusal atTable[] = {
        {CMDT_RESPCHECKCLIENTVER, WireBytes().u8(2).u32(120110329).raw(box("").str()), oldClient},
        {GameClient::CMDT_RESP_PLAYERCONNECT, WireBytes().u8(1), "在进入游戏过程中出现错误。"},
    };
    for (const auto& row : atTable) {
        SCOPED_TRACE(row.text);
        m_lobby.SetGame(&m_screens.game);
        reply(row.id, row.answer);
        EXPECT_THAT(heard(), ElementsAre("game left"));
        EXPECT_THAT(asked("SysMessageBox"), ElementsAre(asBox(row.text)));
    }
}

// The table opens when the player sees the room list. By then the server may have lost patience, or
// the link.
TEST_F(GameEngineTest, ASeatMayBeLostBeforeTheTableOpens)
{
    enterRoom();
    reply(CMDT_STARTGAME, WireBytes().u8(0));
    // The table's server gives up before a game screen exists, so it is the room list that must
    // stop waiting.
    reply(GameClient::CMDT_PLAYERLEAVEEX_TOCLIENT, WireBytes().u8(0));
    EXPECT_THAT(heard(), ElementsAre("room seat 0 ", "site 8 "));

    enterRoom();
    reply(CMDT_STARTGAME, WireBytes().u8(0));
    hangUp();
    m_lobby.SetSite(nullptr);
    m_lobby.SetGame(&m_screens.game);
    heard();
    // The game screen has come up after the link was lost. Giving up in the box has to close it,
    // since no server will.
    Java_com_cv_vodariro_SysFunc_ButtonClickReturn(nullptr, nullptr, 3, 1);
    EXPECT_THAT(heard(), ElementsAre("game left"));
}

TEST_F(GameEngineTest, WhoWaitsHearsThatTheServerCannotBeReached)
{
    // The attempt fails inside the call itself, without any hang-up to react to. A lookup tells
    // its screen, while a player who picked a room gets the box.
    answer("Connect", "false");
    m_lobby.LoadUserInfo();
    EXPECT_THAT(heard(), ElementsAre("login preload 0"));
    EXPECT_THAT(asked("SysMessageBox"), IsEmpty());
    m_lobby.EnterRoom(0);
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
}

// A hand goes on without him, and that may cost him points.
TEST_F(GameEngineTest, WhoHasLostHisSeatSeesItsPriceInTheRoomList)
{
    m_lobby.SetLogin(nullptr);
    // Goes back to the room list. The screen is taken away before the lobby leaves, and the claim
    // at the end is the moment at which a lookup of his points can start.
    const auto leave = [&] {
        m_lobby.SetGame(nullptr);
        m_lobby.LeaveGame();
        m_lobby.ClaimPurchases(); // the room list does so
    };
    const auto play = [&](const CalledFrom& = {}) {
        enterRoom();
        reply(CMDT_STARTGAME, WireBytes().u8(0));
        m_lobby.SetGame(&m_screens.game);
        openTable();
    };
    play();
    leave();
    // The link still works, so he just takes leave and no second login follows.
    expectSent(GameClient::PlayerLeave::ID, WireBytes()); // there he hears it on the same link
    expectSilence();

    play();
    reply(GameClient::CMDT_PLAYERLEAVEEX_TOCLIENT, WireBytes().u8(0));
    leave();
    // The login with queue 0 shows a lookup on a new connection: the old link ended with the seat
    // and can't bring his record any more.
    loginToRoom(2001, 0);

    play();
    hangUp();
    Java_com_cv_vodariro_SysFunc_ButtonClickReturn(nullptr, nullptr, 3, 1);
    leave();
    loginToRoom(2001, 0);

    play();
    hangUp();
    m_lobby.SetGame(nullptr);
    m_lobby.RelinkRoom();
    // Giving up while it reconnects must not make the lobby forget that a hand was left behind.
    m_lobby.CancelEnterRoom(); // he doesn't wait for it
    m_lobby.ClaimPurchases();
    loginToRoom(2001, 0);
}

TEST_F(GameEngineTest, OffersToReconnectToTheSameRoom)
{
    enterRoom();
    reply(CMDT_ENTERROOMFINISH, WireBytes().u32(2009));
    hangUp();
    EXPECT_THAT(asked("operateTimer"), ElementsAre("operateTimer(false, 1000)"));
    Java_com_cv_vodariro_SysFunc_ButtonClickReturn(nullptr, nullptr, 3, 1);
    EXPECT_THAT(heard(), ElementsAre("site 8 "));
    // Takes the request that was sent on entering out of the way, or the next login would find it
    // in front of its own packets.
    expectSentWith(ReqPlayerPropsData::ID, WireBytes());

    m_lobby.RelinkRoom();
    EXPECT_EQ("Connect(14100, 127.0.0.1)", connectedTo());
    // Reconnecting uses the room that the server gave him, 2009, though the list doesn't have it;
    // the address is still that of the room he picked.
    loginToRoom(2009, 2009);
    asked("");
    hangUp();
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
    m_lobby.LeaveRoom(); // the box is still open
    // A click that comes after he has left belongs to nothing any more and must stay without
    // effect.
    Java_com_cv_vodariro_SysFunc_ButtonClickReturn(nullptr, nullptr, 3, 1);
    EXPECT_THAT(heard(), IsEmpty());
}

// At the table silence can be normal.
TEST_F(GameEngineTest, ASilentServerIsLostWhileThePlayerWaitsForIt)
{
    // Each call of the timer stands for ten seconds, the interval that the lobby asks of the
    // platform.
    const auto wait = [](int seconds) {
        for (; seconds > 0; seconds -= 10)
            Java_com_cv_vodariro_SysFunc_sendHeartBeat(nullptr, nullptr);
    };
    m_lobby.EnterRoom(0);
    wait(20);
    // The answer starts the count anew: 20 seconds before and 30 after it are fine, and the 40th
    // second of silence ends the connection.
    shakeHands();
    wait(30);
    EXPECT_TRUE(isOpen());
    asked("");
    wait(10);
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
    EXPECT_FALSE(isOpen());

    enterRoom();
    reply(CMDT_STARTGAME, WireBytes().u8(0));
    // He has been called to the table, and this server has not yet answered a sign of life, so
    // even 300 seconds prove nothing.
    wait(300);
    EXPECT_TRUE(isOpen());
    reply(CMDT_CHECKACT, WireBytes().u16(0)); // a server that answers signs of life is never silent
    wait(30);
    EXPECT_TRUE(isOpen());
    wait(10);
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));

    // A lookup needs no signs of life, which such a server would answer for ever.
    setRooms({"14100"});
    m_lobby.LoadUserInfo();
    loginToRoom(2001, 0);
    reply(CMDT_RESPJOINQUEUE, WireBytes().u8(0).u32(0).u32(0));
    heard();
    wait(30);
    // The lookup has sent nothing since its login; 40 seconds of silence end it.
    expectSilence();
    wait(10);
    EXPECT_THAT(heard(), ElementsAre("login preload 0"));

    // Nor does it last as long as a room tells of other players.
    setRooms({"14100", "14101"});
    m_lobby.LoadUserInfo();
    for (const int room : {2001, 2002}) {
        SCOPED_TRACE(room);
        EXPECT_TRUE(isOpen());
        loginToRoom(room, 0);
        // Each server keeps talking, so silence can't end the lookup. After 60 seconds it goes on
        // to the next server, and after the last one it gives up. Had it ended earlier, heard()
        // would have dropped the message that is expected below.
        for (int i = 0; i < 6; ++i) {
            reply(CMDT_PLAYERINFO, player(5, 0, 0));
            heard();
            wait(10);
        }
    }
    EXPECT_THAT(heard(), ElementsAre("login preload 0"));
}

TEST_F(GameEngineTest, TellsOfAServerWithAnotherEncryption)
{
    m_lobby.EnterRoom(0);
    // The lobby itself names version 1 in its handshake. It can't read a server with 2 and treats
    // it as a lost one.
    reply(CMDT_ENCRYPTVER, WireBytes().u32(2));
    EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
    EXPECT_FALSE(isOpen());
}

TEST_F(GameEngineTest, GivesTheConnectionToANewLogin)
{
    enterRoom();
    m_lobby.Login("player", "secret", ILobby::USER_PLATFORM);
    // The room's timer stops before the login's own starts; both use the same one.
    EXPECT_THAT(asked("operateTimer"),
                ElementsAre("operateTimer(false, 1000)", "operateTimer(true, 10000)"));
    expectSent(CMDT_ENCRYPTVER, WireBytes().u32(1));
    Java_com_cv_vodariro_SysFunc_sendHeartBeat(nullptr, nullptr);
    // The connection now belongs to the login, so nothing meant for the room or table may go out
    // on it, and leaving the room must not close it.
    m_lobby.SendPacket(539, "abc", 3);
    m_lobby.LeaveRoom();
    EXPECT_TRUE(isOpen());
    expectSilence();
}

TEST_F(GameEngineTest, TellsTheScreensWhatChangesInTheRoom)
{
    enterRoom();
    WireBytes table = WireBytes().u16(4).u8(0).u8(0).u8(4).u8(0);
    reply(CMDT_TABLEINFO, table.text("").text("").text("").u8(0));
    reply(CMDT_TABLESTATE, WireBytes().u16(4).u8(2).u8(0).u8(0));
    reply(CMDT_TABLESTATE, WireBytes().u16(9).u8(2).u8(0).u8(0)); // no such table
    reply(CMDT_PLAYERINFO, player(5, 4, 1));
    reply(CMDT_PLAYERSTATEINFO, WireBytes().u8(2).u32(2001).u16(4).u8(2).u32(1).u32(5));
    reply(CMDT_PLAYERNUMINFO,
          WireBytes().u64(1).u64(700).u32(0).u32(9).u32(8).u32(7).u32(6).u32(1).u32(5));
    // Tables are named by their index, 0 for the first one known, but players by the table's
    // number less one: table 4 gives 3.
    EXPECT_THAT(heard(), ElementsAre("room table 0", "room table 0", "room player 3 1",
                                     "room player 3 2", "room player 3 2"));
    PlayerInfoX player5;
    // Takes the same number less one, and the seat 2 to which the player has just moved.
    m_lobby.GetPlayerInfo(3, 2, player5);
    EXPECT_EQ("nick", player5.name);
    EXPECT_EQ('2', player5.sex);
    EXPECT_EQ(8u, player5.face);
    EXPECT_EQ(700, player5.points);
    EXPECT_EQ(9, player5.wins);
    TableInfoX table4;
    m_lobby.GetTableInfo(0, table4);
    EXPECT_EQ(2u, table4.status);
    EXPECT_EQ(4, m_lobby.GetSeatCount());

    reply(CMDT_REPORTSPEED, WireBytes().u16(37).u32(1).u32(5));
    reply(CMDT_REPORTSPEED, WireBytes().u16(99).u32(1).u32(6)); // nobody
    PlayerInfo connection;
    ASSERT_TRUE(m_cache.playerInfoForBrand(1, 5, connection));
    EXPECT_EQ(37, connection.speed);

    reply(CMDT_PLAYERINFO, player(1000, 4, 0));
    heard();
    // The screens hear nothing of another player's leaving here, but they do when it is the user
    // himself.
    reply(CMDT_USERLEAVEROOM, WireBytes().u32(1).u32(5).u32(0));
    EXPECT_THAT(heard(), IsEmpty());
    reply(CMDT_USERLEAVEROOM, WireBytes().u32(1).u32(1000).u32(0));
    EXPECT_THAT(heard(), ElementsAre("room player 3 0"));

    m_lobby.EnterRoom(0);
    EXPECT_EQ(0, m_lobby.GetTableCount());
}

// Twenty bytes of the servers' encoding, and no half characters.
TEST_F(GameEngineTest, CutsALongName)
{
    answer("LoadStringData KW_DATA_CUR_RENAME", "a一二三四五六七八九十");
    m_lobby.EnterRoom(0);
    checkVersion();
    WireBytes user = WireBytes().u8(1).u32(3).u32(777).text("id777").text("").run(0x60, 16);
    const std::string rest = expectSentWith(PlayerConnect::ID, user);
    // In GBK the name has 1 + 10 × 2 = 21 bytes. Cutting at 20 would split the last character, so
    // 19 remain. The length stands in byte 17, behind the 16 skipped ones and the empty text.
    EXPECT_EQ(19, rest[17]);
    EXPECT_EQ("a\xD2\xBB", rest.substr(18, 3));
}

// A room server refuses an account with another name than its own.
TEST_F(GameEngineTest, AGuestsNameIsNotSentForAnAccount)
{
    answer("LoadStringData KW_DATA_CUR_RENAME", "guest");
    m_cache.set_isAnony(false);
    m_lobby.EnterRoom(0);
    checkVersion();
    // The leading 0 marks an account, where a guest has 1. The stored name is set as before, yet
    // the name of the account goes out.
    const WireBytes user = WireBytes().u8(0).u32(3).u32(777).text("id777").text("").run(0x60, 16);
    EXPECT_EQ("nick", expectSentWith(PlayerConnect::ID, user).substr(18, 4));
}

} // namespace
