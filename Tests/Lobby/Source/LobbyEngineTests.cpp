/*
 * Plays the server for the lobby's login and checks each step from both sides. The tests feed
 * answers in with reply(), compare the requests with expectSent(), and look at what the screens
 * were told with heard() and at calls to the platform with asked(). A full login goes through
 * handshake, update list, version check, player data, file list, room list and web session, and
 * only then is its result reported. Requests are checked in the order they were sent, and a bare
 * heard() or asked("") drops what came before, so the order of calls within a test matters.
 */
#include "LobbyRecords.h"
#include "SessionTest.h"

#include <zlib.h>

using namespace AGProtocol::V10;
using namespace AGProtocol::V10::LobbyPH;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Despite the ending, what the tests send under this name is a bare zlib stream, see packedList().
constexpr const char* kListName = "mobilegamelist.zip";
constexpr const char* kLostBox =
    "SysMessageBox(网络异常, 无法连接网络，请检查你的网络是否正常！, 确定, 0)";
constexpr const char* kOldClientBox =
    "SysMessageBox(, 您的游戏版本太旧，请您升级以继续游戏。谢谢。, 确定, 0)";
constexpr const char* kTryAgain = "login 4 请核对您的输入后重试。";

class LobbyEngineTest : public SessionTest
{
protected:
    LobbyEngineTest()
    {
        // These answers turn up again in PlayerConnect: the first two joined are the identity
        // before encryption, and 1280 and 800 are sent as numbers.
        answer("GetInfoFormJava7", "dev1");
        answer("GetInfoFormJava6", "0a0b0c0d0e0f");
        answer("GetInfoFormJava4", "1280");
        answer("GetInfoFormJava5", "800");
        answer("GetInfoFormJava3", "13");
    }

    void login(ILobby::USERTYPE kind = ILobby::USER_GUEST)
    {
        m_lobby.Login("player", "secret", kind);
    }

    // Up to the point where the server has to say who the player is.
    void acceptVersion(const CalledFrom& = {})
    {
        // Leaves three requests to be looked at: update list, version check and PlayerConnect. A
        // test that wants the last one has to take the other two first.
        shakeHands();
        reply(CMDT_RESPAUTOUPDATELIST, WireBytes().u8(0));
        reply(CMDT_RESPCHECKVERSION, WireBytes().u32(0).u32(0));
    }

    static WireBytes playerData(int result)
    {
        // Only the first byte, the result, varies, and 0 accepts the player. The text id777 and
        // the 16 bytes begun at 0x60 come back in the request for a session.
        WireBytes data = WireBytes().u8(result).u32(777).text("id777").text("pt777").text("88");
        data.text("nick").u8('1').u32(3).u32(0).run(0x60, 16);
        data.u32(0).u32(0).u32(0).u32(0).u32(0).text("").u32(0).u32(7).text("").u32(0).u32(0);
        return data;
    }

    // The file list with the given size, among other files.
    static WireBytes fileList(int size)
    {
        // The wanted file stands second and has a 3 where the other has a 1, so a client that
        // simply took the first entry would not send m_fileRequest.
        WireBytes list = WireBytes().u32(5).u16(2);
        list.run(0, 16).u32(10).u32(0).u16(1).text("other.zip");
        return list.run(0, 16).u32(size).u32(0).u16(3).text(kListName);
    }

    void sendList(const std::string& file, const char* name = kListName, int count = 3)
    {
        // Rounded up so that the parts cover the whole file: 10 bytes in 3 parts give a step of 4
        // and parts of 4, 4 and 2. With three parts the file needs at least 4 bytes, or substr()
        // throws for a start beyond the end.
        const size_t step = file.size() / count + 1;
        for (int index = 0; index < count; ++index) {
            const std::string part = file.substr(index * step, step);
            WireBytes chunk = WireBytes().u8(0).text(name).u32(count).u32(index);
            reply(CMDT_RESPFILE, chunk.u32(part.size()).raw(part));
        }
    }

    // One room, then an XML comment of 100000 equal letters. The packed text is tiny beside what
    // it unpacks to, and no reply carries the unpacked length, so the client has to cope with that
    // by itself.
    static std::string packedList()
    {
        std::string xml = "<?xml version=\"1.0\" encoding=\"GBK\"?><list><area keyword=\"vmj\">"
                          "<room id=\"11\" ip=\"127.0.0.1\" port=\"14100\"/></area></list>";
        xml += "<!--" + std::string(100000, 'x') + "-->";
        std::string packed(compressBound(xml.size()), '\0');
        // Goes in as the size of the buffer, which compressBound() makes large enough for the
        // worst case, and comes out as the number of bytes written.
        uLongf length = packed.size();
        compress(reinterpret_cast<Bytef*>(packed.data()), &length,
                 reinterpret_cast<const Bytef*>(xml.data()), xml.size());
        packed.resize(length);
        return packed;
    }

    // The 5 and the 3 come from fileList(), while the 100 and the 7 are the same as in the version
    // check.
    const WireBytes m_fileRequest = WireBytes().u32(5).u32(100).u32(7).u16(3);
};

TEST_F(LobbyEngineTest, LogsAGuestIn)
{
    // The second round delivers single bytes, so messages have to be put together from pieces. It
    // also shows that the same lobby object can log in again.
    for (const size_t segment : {100000, 1}) {
        SCOPED_TRACE(testing::Message() << "in segments of " << segment);
        m_segment = segment;
        login();
        EXPECT_EQ("Connect(14008, 127.0.0.1)", connectedTo());
        shakeHands();
        expectSent(ReqAutoUpdateList::ID, WireBytes().u32(3).u32(0).u32(0));
        reply(CMDT_RESPAUTOUPDATELIST, WireBytes().u8(0));
        // The version is four numbers packed into one, shifted by 22, 9, 5 and 0 bits: 2, 2011, 12
        // and 9 give 9418633.
        expectSent(ReqCheckVersion::ID,
                   WireBytes().u32(100).u32(7).u32(2 * 4194304 + 2011 * 512 + 12 * 32 + 9));
        reply(CMDT_RESPCHECKVERSION, WireBytes().u32(0).u32(0));

        // RC4 of "dev10a0b0c0d0e0f" under the key 00..1f.
        const char* identity = "744187f89ace995f465faee4385059f5";
        // The two empty texts are name and password: login() passes both, but they are not sent
        // for this guest.
        WireBytes player = WireBytes().u8(2).u8(3).u32(3).text("").text("").text(identity);
        player.u32(1210).u32(0).u8(0).u32(7).u32(1280).u32(800).u32(0).u32(0).text("");
        // Compares only the beginning of the request and returns what follows it.
        const std::string rest = expectSentWith(PlayerConnect::ID, player);
        EXPECT_EQ(17u, rest.size()); // the digest and an empty text
        reply(CMDT_PLAYERDATA, playerData(0));
        expectSent(ReqFileVer::ID, WireBytes().u32(100).u32(7));

        const std::string file = packedList();
        reply(CMDT_RESPFILEVER, fileList(file.size()));
        expectSent(ReqFile::ID, m_fileRequest);
        // A complete file with another name must not be taken for the room list.
        sendList("other", "other.zip", 1);
        sendList(file);
        EXPECT_EQ(1, m_lobby.GetRoomCount());
        expectSent(ReqTempSessionID::ID,
                   WireBytes().u32(3).u32(0).run(0x60, 16).text("id777").text(identity).u8(1));
        // Player and rooms are known by now, but the login is not reported until the session is
        // answered.
        EXPECT_THAT(heard(), ElementsAre("main connected 0"));

        reply(CMDT_RESPTEMPSESSIONID, WireBytes().u8(0).run(0x70, 16).u32(0));
        EXPECT_THAT(heard(), ElementsAre("store session 1", "activity session 1", "site session 1",
                                         "login session 1", "login 0 "));
        EXPECT_FALSE(isOpen());
        // The client has already closed the connection, so this must not count as a lost one and
        // open a box.
        hangUp();
        EXPECT_THAT(asked("SysMessageBox"), IsEmpty());
        EXPECT_EQ(3, m_lobby.GetUserType());

        char session[16];
        uint32_t length = 0;
        m_cache.getTempSession(session, length);
        EXPECT_EQ(WireBytes().run(0x70, 16).str(), std::string(session, length));
        expectSilence();
    }
}

TEST_F(LobbyEngineTest, TellsTheServerWhichAccountItIs)
{
    const std::string longName(51, 'x');
    const struct
    {
        // The kind given to Login() is not sent as it is: 0 goes out as 1 and 100, and 50 as 3 and
        // 100 without name or password. A name of 51 letters is sent empty. The guest a_yk_5 keeps
        // his name, while the guest player in LogsAGuestIn does not.
        int kind;
        std::string name;
        WireBytes sent;
    } cases[] = {
        {0, "player", WireBytes().u8(2).u8(1).u32(100).text("player").text("secret")},
        {1, "player", WireBytes().u8(2).u8(0).u32(1).text("player").text("secret")},
        {5, longName, WireBytes().u8(2).u8(0).u32(1156).text("").text("secret")},
        {3, "a_yk_5", WireBytes().u8(2).u8(3).u32(3).text("a_yk_5").text("")},
        {50, "player", WireBytes().u8(2).u8(3).u32(100).text("").text("")},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(testing::Message() << "kind " << row.kind);
        // Each row starts a new login while the one before is still waiting for its player data.
        m_lobby.Login(row.name, "secret", static_cast<ILobby::USERTYPE>(row.kind));
        acceptVersion();
        // An empty beginning fits whatever was sent, so these two calls only move on to
        // PlayerConnect.
        expectSentWith(ReqAutoUpdateList::ID, WireBytes());
        expectSentWith(ReqCheckVersion::ID, WireBytes());
        expectSentWith(PlayerConnect::ID, row.sent);
    }
}

TEST_F(LobbyEngineTest, TellsThePlayerWhyHeIsRefused)
{
    const struct
    {
        // The rows are answered one after another within a single login, so a refusal must not
        // stop the client from hearing the next answer. Code 4 is met with silence, and 5 and 99
        // share one text.
        int id;
        WireBytes answer;
        std::vector<std::string> heard;
    } cases[] = {
        {CMDT_RESPCHECKVERSION,
         WireBytes().u32(2).u32(0),
         {"login 1 您的游戏版本太旧，请您升级以继续游戏。谢谢。"}},
        {CMDT_RESPCHECKVERSION,
         WireBytes().u32(3).u32(0),
         {"login 1 请重新下载游戏，或联系客服人员。谢谢。"}},
        {CMDT_RESPCHECKVERSION,
         WireBytes().u32(100).u32(0),
         {"login 1 请重新下载游戏，或联系客服人员。谢谢。"}},
        {CMDT_RESPCHECKVERSION, WireBytes().u32(4).u32(0), {}},
        {CMDT_PLAYERDATA, playerData(2), {"login 5 请补填用户信息"}},
        {CMDT_PLAYERDATA, playerData(5), {kTryAgain}},
        {CMDT_PLAYERDATA, playerData(99), {kTryAgain}},
    };
    login();
    acceptVersion();
    heard();
    for (const auto& row : cases) {
        reply(row.id, row.answer);
        EXPECT_EQ(row.heard, heard()) << "after " << row.answer;
    }
    // What the server does then is no news to him.
    asked("");
    // Without a refusal before it, hanging up gives login 6 and a box, see
    // AFailedConnectionIsReported.
    hangUp();
    EXPECT_THAT(heard(), IsEmpty());
    EXPECT_THAT(asked("SysMessageBox"), IsEmpty());
}

TEST_F(LobbyEngineTest, ANamelessPlayerCanStillBeAGuest)
{
    answer("LoadStringData KW_DATA_CUR_TYPE", "50");
    login(ILobby::USER_ANONYMOUS);
    acceptVersion();
    expectSentWith(ReqAutoUpdateList::ID, WireBytes());
    expectSentWith(ReqCheckVersion::ID, WireBytes());
    const std::string first = expectSentWith(PlayerConnect::ID, WireBytes().u8(2).u8(5).u32(100));
    asked("");

    // On 41 the client tries again by itself: login() is not called a second time, yet another
    // PlayerConnect follows with 3 in place of 100, and 3 is saved as the current type.
    reply(CMDT_PLAYERDATA, playerData(41));
    answer("LoadStringData KW_DATA_CUR_TYPE", "3");
    EXPECT_THAT(asked("Save"), ElementsAre("SaveStringData(KW_DATA_CUR_TYPE, 3)"));
    // Also the identity is the same again.
    EXPECT_EQ(first, expectSentWith(PlayerConnect::ID, WireBytes().u8(2).u8(5).u32(3)));
    EXPECT_EQ(3, m_lobby.GetUserType());
    heard();
    // There is just one such retry. The second 41 is an ordinary refusal, and nothing more is
    // sent.
    reply(CMDT_PLAYERDATA, playerData(41));
    EXPECT_THAT(heard(), ElementsAre(kTryAgain));
    expectSilence();
}

// Also when the last one to play was somebody without a name.
TEST_F(LobbyEngineTest, AWrongPasswordMakesNobodyAGuest)
{
    answer("LoadStringData KW_DATA_CUR_TYPE", "50");
    login(ILobby::USER_PASS);
    acceptVersion();
    heard();
    asked("");
    // The same answer as in the test above, with the same stored type. The difference is the kind
    // passed to Login(), so a named player gets the refusal and his stored type stays.
    reply(CMDT_PLAYERDATA, playerData(41));
    EXPECT_THAT(heard(), ElementsAre(kTryAgain));
    EXPECT_THAT(asked("Save"), IsEmpty());
}

TEST_F(LobbyEngineTest, ASessionIsRenewedWithoutALogin)
{
    m_cache.set_brandID(1);
    m_cache.set_userID("id777");
    for (const bool granted : {true, false}) {
        SCOPED_TRACE(granted ? "granted" : "refused");
        m_lobby.SessionLogin();
        // After the handshake the request for a session comes at once, with no update list,
        // version check or player data before it.
        shakeHands();
        expectSentWith(ReqTempSessionID::ID, WireBytes().u32(1).u32(0));
        heard();
        // The first byte is 0 for a granted session, hence the negation.
        reply(CMDT_RESPTEMPSESSIONID, WireBytes().u8(!granted).run(0x70, 16).u32(0));
        const std::string result = granted ? " session 1" : " session 0";
        EXPECT_THAT(heard(), ElementsAre("store" + result, "activity" + result, "site" + result,
                                         "login" + result));
        EXPECT_FALSE(isOpen());
        expectSilence();
    }
}

// The web services are closed to him then, the rooms are not.
TEST_F(LobbyEngineTest, ALoginSucceedsWithoutASessionForTheWeb)
{
    login();
    acceptVersion();
    heard();
    // Player data and files are left out here: the answer about the session is enough to end the
    // login, even when it is a refusal.
    reply(CMDT_RESPTEMPSESSIONID, WireBytes().u8(1).run(0x70, 16).u32(0));
    EXPECT_THAT(heard(), ElementsAre("store session 0", "activity session 0", "site session 0",
                                     "login session 0", "login 0 "));
    EXPECT_FALSE(isOpen());
}

// Whatever the network does, the login screen hears of it, or whoever waits for a session. He has a
// message of his own.
TEST_F(LobbyEngineTest, AFailedConnectionIsReported)
{
    for (const bool renews : {false, true}) {
        SCOPED_TRACE(renews ? "for a session" : "for a login");
        // Both branches of the conditional have to be void, hence the cast.
        const auto begin = [&] { renews ? void(m_lobby.SessionLogin()) : login(); };
        // A lost login gives login 6 and one box. A lost renewal gives a refused session to all
        // four listeners and no box.
        const auto expectLost = [&](const char* mainMenu, const CalledFrom& = {}) {
            std::vector<std::string> screens = {mainMenu, "login 6 "};
            if (renews)
                screens = {mainMenu, "store session 0", "activity session 0", "site session 0",
                           "login session 0"};
            EXPECT_EQ(screens, heard());
            // The first argument is a count, so a renewal compares with an empty list.
            EXPECT_EQ(std::vector<std::string>(renews ? 0 : 1, kLostBox), asked("SysMessageBox"));
            EXPECT_FALSE(isOpen());
        };

        // The only case in which the main menu hears 1. In the next two the connection is made and
        // fails later, so it hears 0.
        answer("Connect", "false");
        begin();
        expectLost("main connected 1");
        answer("Connect", "true");

        begin();
        expectSent(CMDT_ENCRYPTVER, WireBytes().u32(1));
        reply(CMDT_ENCRYPTVER, WireBytes().u32(2)); // another encryption
        expectLost("main connected 0");

        begin();
        shakeHands();
        hangUp();
        expectLost("main connected 0");

        // With this value the client gives up as too old. Even a renewal then ends in login 6,
        // though without the box.
        m_cache.set_updatType("21");
        begin();
        EXPECT_EQ("login 6 ", heard().back());
        EXPECT_EQ(std::vector<std::string>(renews ? 0 : 1, kOldClientBox), asked("SysMessageBox"));
        EXPECT_FALSE(isOpen());
        // The second round has to be able to connect again.
        m_cache.set_updatType("12");
    }
}

TEST_F(LobbyEngineTest, AsksThreeTimesForTheRoomList)
{
    const std::string file = packedList();
    std::string damaged = file;
    // Changes one byte in the middle. The length still agrees, so only unpacking can bring the
    // damage to light.
    damaged[file.size() / 2] ^= 0x55;
    const struct
    {
        const char* what;
        // The size given in the file list. With 10, the first of the three parts is already longer
        // than the whole file should be.
        int announced;
        // A reference, so file and damaged have to outlive the table.
        const std::string& sent;
    } cases[] = {{"too short", int(file.size()) + 1, file},
                 {"too long", int(file.size()) - 1, file},
                 {"much too long", 10, file},
                 {"damaged", int(file.size()), damaged}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        m_cache.init();
        login();
        acceptVersion();
        reply(CMDT_PLAYERDATA, playerData(0));
        expectSentWith(ReqAutoUpdateList::ID, WireBytes());
        expectSentWith(ReqCheckVersion::ID, WireBytes());
        expectSentWith(PlayerConnect::ID, WireBytes());
        expectSentWith(ReqFileVer::ID, WireBytes());
        heard();
        asked("");
        reply(CMDT_RESPFILEVER, fileList(row.announced));
        // Each failed transfer leads to one new request and the player hears nothing of it. Only
        // after the third does the login fail, and no fourth request is sent.
        for (int request = 0; request < 3; ++request) {
            expectSent(ReqFile::ID, m_fileRequest);
            expectSilence();
            EXPECT_THAT(heard(), IsEmpty());
            sendList(row.sent);
        }
        expectSilence();
        EXPECT_THAT(heard(), ElementsAre("login 6 "));
        EXPECT_THAT(asked("SysMessageBox"), ElementsAre(kLostBox));
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(0, m_lobby.GetRoomCount());
    }

    // A second try that succeeds is a success.
    login();
    acceptVersion();
    reply(CMDT_PLAYERDATA, playerData(0));
    reply(CMDT_RESPFILEVER, fileList(file.size()));
    // Uses up the first request, so the good file answers the second.
    sendList(damaged);
    sendList(file);
    EXPECT_EQ(1, m_lobby.GetRoomCount());
    reply(CMDT_RESPTEMPSESSIONID, WireBytes().u8(0).run(0x70, 16).u32(0));
    EXPECT_EQ("login 0 ", heard().back());
}

} // namespace
