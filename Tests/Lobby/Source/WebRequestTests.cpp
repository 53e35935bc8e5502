/*
 * Checks the requests the game sends, down to the last character, and the cases in which it sends
 * none. A test sets player data in the cache and the phone's values with answer(), calls an
 * HttpInvoke function and compares sent(): method and address, for a POST followed by a newline
 * and the body, or an empty text if nothing went out. Refusals show in outcome() as message boxes
 * or reports to a screen. The last tests load a changed configuration, which is shared by the
 * whole program and is put back after each of them.
 */
#include "Files.h"
#include "HttpInvoke.h"
#include "WebServiceTest.h"

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using WebRequestTest = WebServiceTest;

// The expected texts were put together, and their digests computed, outside the game.
TEST_F(WebRequestTest, EveryServiceIsAskedInItsOwnWay)
{
    answer("LoadStringData KW_DATA_CUR_RENAME", "老王"); // only the rooms know him by that
    answer("GetCurCalendar", "2026,12,22,0,0,0");
    answer("LoadIntData KW_DATA_CALENDAR", "20261221");
    answer("LoadIntData KW_DATA_ACQ_7_5", "3");
    const std::pair<void (*)(), const char*> cases[] = {
        {HttpInvoke::ObtainGameInfo, "GET http://127.0.0.1:18080/gameinfo?IMEI=dev1ce-id&m=Test "
                                     "Phone&v=12&type=100001&cv=1.2.3&gametype=1012&dataacq=7'5'3"},
        {HttpInvoke::ObtainRoomInfo, "GET http://127.0.0.1:18080/rooms?treeid=t9&nodeid=n4"},
        {[] { HttpInvoke::ObtainFillUp("新 name", 1); },
         "GET http://127.0.0.1:18080/fillup?a=100&b=pt+"
         "id&c=778899&d=13121110-1514-1716-1819-1A1B1C1D1E1F&e=%E6%96%B0+name&f=1"},
        {HttpInvoke::ObtainAnnouncement, "GET http://127.0.0.1:18080/announce?gametype=1012"},
        {HttpInvoke::ObtainLogOpenApp,
         "GET "
         "http://127.0.0.1:18080/"
         "log?req=L.I.1&gameid=3011&imei=dev1ce-id&mac=a1b2c3d4e5f6&channel=100001&m=Test "
         "Phone&clienttype=1&appversion=20090420&osversion=12&os=android&nettype=1&sign="
         "6d12f0106bd94e7e764b1beb88065046"},
        {HttpInvoke::ObtainLogLogin, "GET "
                                     "http://127.0.0.1:18080/"
                                     "log?req=L.U.1&gameid=11&areaid=100&account=1234567&imei="
                                     "dev1ce-id&sign=669c668633f55003d34fbaebca23d269"},
        {HttpInvoke::ObtainLogAnnounce, "GET "
                                        "http://127.0.0.1:18080/"
                                        "log?req=C.N.1&gameid=3011&areaid=100&imei=dev1ce-id&"
                                        "channel=100001&sign=6bd556d3db395c4c915ff55c72f57fff"},
        {HttpInvoke::ObtainLogAppVersion,
         "GET "
         "http://127.0.0.1:18080/"
         "log?req=C.V.1&gameid=3011&areaid=100&imei=dev1ce-id&channel=100001&appversion=1.2.3&os="
         "android&sign=e49e068b802d8cf8b3e6d304a41317e3"},
        {[] { HttpInvoke::ObtainLogSuggestion("好 50% off & #1+1", 2); },
         "GET "
         "http://127.0.0.1:18080/"
         "log?req=FB.C.1&gameid=3011&areaid=100&account=小王(100.1234567)&imei=dev1ce-id&kind=2&"
         "content=好 50%25 off %26 %231%2B1&os=android&m=Test "
         "Phone&nettype=1&sign=c3ffad934a0a8d69081c073de2379175"},
        {[] { HttpInvoke::ObtainSignCard(0); }, "GET http://c/?n=1234567&a=100&m=5"},
        {[] { HttpInvoke::ObtainMatchSign("13312345678", 0); },
         "GET "
         "http://s/?1234567/%D5%C5%C8%FD/%7BD3C2B1A0-F5E4-0cab-2839-4A5B6C7D8E9F%7D/100/"
         "13312345678/1209/5"},
        {[] { HttpInvoke::ObtainMatchSign2("13312345678"); },
         "GET "
         "http://t/?1234567/%D5%C5%C8%FD/%7BD3C2B1A0-F5E4-0cab-2839-4A5B6C7D8E9F%7D/100/"
         "13312345678/1209/5"},
        {HttpInvoke::ObtainIsSignUp, "GET http://u/?a=100&n=1234567"},
        {[] { HttpInvoke::ObtainAshgroveIsSigned(0); },
         "GET http://p/?u=%E5%BC%A0%E4%B8%89&s=%7BD3C2B1A0-F5E4-0cab-2839-4A5B6C7D8E9F%7D"},
        {[] { HttpInvoke::ObtainClientUrlEx("http://x/%s?a=%n"); }, "GET http://x/%s?a=%n"},
        {[] { HttpInvoke::ObtainSendMsg("http://y/"); }, "GET http://y/"},
        {HttpInvoke::ObtainProductsList,
         "POST "
         "http://127.0.0.1:18080/"
         "store\nmethod=NewProplist&storekey=store-key&remark=2391255ca2fbe53953b8d774d6c611a9"},
        {[] { HttpInvoke::ObtainProductSubmitLog("1001.6"); },
         "POST "
         "http://127.0.0.1:18080/"
         "store\nmethod=SubmitLog&productkey=1001.6&remark=466d170236ca7bd152211ea3667c762e&"
         "datastr=MTAwfDEyMzQ1Njd8MQ=="},
        {[] { HttpInvoke::ObtainProductDelLog(nullptr); },
         "POST "
         "http://127.0.0.1:18080/"
         "store\nmethod=DelLog&productkey=1001.6&remark=7267e58737c6626ae28f39f9350d003d&datastr="
         "MTAwfDEyMzQ1Njd8MXxPUkQx"},
        {HttpInvoke::ObtainPayProduct,
         "POST "
         "http://127.0.0.1:18080/"
         "store\nmethod=NewCharge&productkey=1001.6&receipt="
         "eyJtZDUiOiJkMjQwODU5Y2ZlZjA0ODhiOGU1NzQ1MTE3YWE2MDFmNiIsInJlY2VpcHRfZGF0YSI6InJlXCJjZWlwd"
         "CIsInNlc3Npb24iOiJ7RDNDMkIxQTAtRjVFNC0wY2FiLTI4MzktNEE1QjZDN0Q4RTlGfSJ9Cg==&remark="
         "f0f28a08ffb9a4cfd28ef498c8ab0511&datastr=MTAwfDEyMzQ1Njd8MXw2LjUwfE9SRDF8MTF8MS4yLjM="},
        {[] { HttpInvoke::ObtainRegisterCheck("a&b"); },
         "POST "
         "http://127.0.0.1:18080/"
         "register\nregister_info={\"areaid\":100,\"userid\":\"a%26b\"}\n&md5key="
         "053956c1e321e525ea412dedfd1cc45f&method=CheckUserid"},
        {[] { HttpInvoke::ObtainRegisterData("新人", "p+%23", 1); },
         "POST "
         "http://127.0.0.1:18080/"
         "register\nregister_info={\"areaid\":100,\"nickname\":\"\\u65b0\\u4eba\",\"pwd\":\"p%2B%"
         "2523\",\"sex\":1,\"userid\":\"\\u65b0\\u4eba\"}\n&md5key="
         "86a2efe2f8edfbdd72dee886680c132e"},
        {HttpInvoke::ObtainDailyPresent,
         "POST "
         "http://127.0.0.1:18080/"
         "daily\nrequest_info={\"areaid\":100,\"gameid\":\"11\",\"userid\":\"\\u5f20\\u4e09\"}\n&"
         "md5key=70f1d5482df58ebc120a02d0b67e80bc"},
        {[] { HttpInvoke::ObtainMatchInfo(3); },
         "POST "
         "http://127.0.0.1:18080/lfc/widget/"
         "index.php?c=match_sign_up&a=sign_up\ntype=3&matchid=1&areaid=100&numid=1234567&userid=%"
         "E5%BC%A0%E4%B8%89&phone=13312345678&sign=e2c7203340487da7c61fb1eb3147e8ac"},
        {[] { EXPECT_EQ(1, HttpInvoke::ObtainSignIn()); },
         "POST "
         "http://127.0.0.1:18080/"
         "signin\nsession=%7BD3C2B1A0-F5E4-0cab-2839-4A5B6C7D8E9F%7D&numid=1234567&md5=%7BD3C2B1A0-"
         "F5E4-0cab-2839-4A5B6C7D8E9F%7D&userid=%D5%C5%C8%FD&nickname=%E5%B0%8F%E7%8E%8B&areaid="
         "100&gameid=11"},
        {HttpInvoke::ObtainTaskReward,
         "POST "
         "http://127.0.0.1:18080/"
         "task\ngameid=11&areaid=100&numid=1234567&session=%7BD3C2B1A0-F5E4-0cab-2839-4A5B6C7D8E9F%"
         "7D&userid=%D5%C5%C8%FD&nickname=%D0%A1%CD%F5&imei=a1b2c3d4e5f6&md5="
         "d27392ba257264dd9a3b08666024055a"},
        {[] { HttpInvoke::ObtainFillUpInfo(2); },
         "POST "
         "http://127.0.0.1:18080/"
         "match\ntype=2&matchid=100&areaid=100&numid=1234567&userid=%E5%BC%A0%E4%B8%89&phone="
         "13312345678&sign=01b19c92aba694c72d7f807d030dee28&gameid=40000&username=%E5%B0%8F%E7%8E%"
         "8B"},
    };
    for (const auto& [ask, request] : cases) {
        ask();
        EXPECT_EQ(request, sent());
    }
}

TEST_F(WebRequestTest, QuickRegistrationScramblesWhatItSays)
{
    // Compares the address and the args alone. The token depends on the time, as the calls of
    // quickReg_Token below show, and can't be foreseen here. The 6 is the length of "&args=".
    const auto arguments = [this] {
        const std::string request = sent();
        const size_t at = request.find("&args=") + 6;
        return request.substr(0, request.find('\n')) + " " +
               request.substr(at, request.find('&', at) - at);
    };
    const std::string service = "POST http://127.0.0.1:18080/quick/";
    answer("LoadStringData KW_DATA_QUICK_REG_NAME", "q1");
    HttpInvoke::ObtainQuickRegister(true);
    EXPECT_EQ(service + "topt " +
                  "q1KYkp%2BXnJdWbmhlZ2djWaGlnqKDm4TDlMWWx5jJmstllmdTXlSio5miqpmfmllxWpyer5LEx4%"
                  "2FMx4aQh9XaxaWjlqObllVtVqVmV7NA",
              arguments());
    // An address that many phones share.
    answer("GetInfoFormJava6", "020000000000");
    HttpInvoke::ObtainQuickRegister(false);
    EXPECT_EQ(service + "topt " +
                  "q1KYkp%2BXnJdWbmhlZ2djWaGlnqKDm4SEj4XT1MrT28qZlFNrVJaYqWWXmmKfmlm0Qg%3D%3D",
              arguments());
    HttpInvoke::ObtainQuickRegisterSMG("q1", "pw", "13312345678");
    EXPECT_EQ(service + "send_msm " +
                  "q1KYkp%"
                  "2BXnJdWbmhlZ2djWaWnm6LNxoSchZSXl5aXmZplZmhpVF5Vo5WnqKylqJtZclqpsIONhNfWyNbNyYegi"
                  "KFhU648",
              arguments());

    Json::Value one;
    one["a"] = 1;
    EXPECT_EQ("appid=1&token=qcdC93BE527C81A39D44F740FFC13CBD&args=q1KSU2xjsD0%3D&signature="
              "abf84c73e071025d6721684933ce86ce",
              quickRegBody(one, 1798000000));
    EXPECT_EQ("aab3EDFFB02C34A49F3C09919CE6164D", quickReg_Token(5)); // padded
    EXPECT_EQ("ca977BBBA5DB32566A3141E06EF219E3", quickReg_Token(226972800));
    // The key byte 1 is added to each byte, and the sum wraps at 256: 0xFF + 1 gives 0, and a + 1
    // gives b. The length is stated because of the zero bytes, and the literal is divided because
    // \xFFa would be read as one number.
    EXPECT_EQ(std::string("\0b\0", 3), quickReg_encode(std::string("\xFF"
                                                                   "a\xFF",
                                                                   3),
                                                       "\1"));
}

TEST_F(WebRequestTest, AccountsAreSentByMessageOnceAMinute)
{
    // A call without a password must not use up the minute, or the complete one after it couldn't
    // go out.
    HttpInvoke::ObtainQuickRegisterSMG("q1", nullptr, "13312345678");
    EXPECT_EQ("", sent());
    HttpInvoke::ObtainQuickRegisterSMG("q1", "pw", "13312345678");
    EXPECT_NE("", sent());
    HttpInvoke::ObtainQuickRegisterSMG("q1", "pw", "13312345678");
    EXPECT_EQ("", sent());

    MessageLimit limit;
    // Times are in milliseconds. The sum is made in unsigned arithmetic, where running over is
    // defined, and turns negative as int32_t: first + 60000 is -2147423749. Exactly 60000 later is
    // still too early; 60001 is allowed and starts the next minute, so that 60002 is refused.
    constexpr int32_t first = INT32_MAX - 100; // the clock wraps around
    EXPECT_TRUE(limit.allow(first));
    EXPECT_FALSE(limit.allow(static_cast<int32_t>(first + 60000u)));
    EXPECT_TRUE(limit.allow(static_cast<int32_t>(first + 60001u)));
    EXPECT_FALSE(limit.allow(static_cast<int32_t>(first + 60002u)));
}

TEST_F(WebRequestTest, NothingIsSentWithoutWhatTheServiceNeeds)
{
    m_cache.set_orderID(nullptr);
    HttpInvoke::ObtainProductDelLog(nullptr);
    EXPECT_EQ("", sent());
    // With -1 no match is chosen. The 5 comes back for the calls below, which must fail for their
    // room alone.
    m_screens.site.match = -1;
    HttpInvoke::ObtainMatchSign("13312345678", 0);
    HttpInvoke::ObtainMatchSign2("13312345678");
    m_screens.site.match = 5;
    // Room 0 gets its requests in the table above; -1, 1 and 2 fall outside on either side.
    for (const short room : {-1, 1, 2}) {
        HttpInvoke::ObtainSignCard(room);
        HttpInvoke::ObtainMatchSign("13312345678", room);
        HttpInvoke::ObtainAshgroveIsSigned(room);
    }
    HttpInvoke::ObtainSendMsg(nullptr);
    HttpInvoke::ObtainLogDataCollect();
    EXPECT_EQ(1, HttpInvoke::ObtainLogSuggestion("", 0));
    answer("GetCurNet", "0,0,0");
    HttpInvoke::ObtainLogOpenApp();
    HttpInvoke::ObtainLogSuggestion("text", 0);
    // GetCurNet gives values other than 0 again, so that the missing game ID alone holds back the
    // next four requests.
    answer("GetCurNet", "2,3,4");
    answer("LoadStringData KW_DATA_GAMEID", nullptr);
    HttpInvoke::ObtainLogOpenApp();
    HttpInvoke::ObtainLogAnnounce();
    HttpInvoke::ObtainLogAppVersion();
    HttpInvoke::ObtainLogSuggestion("text", 0);
    m_cache.set_numericID(0);
    HttpInvoke::ObtainLogLogin();
    EXPECT_EQ("", sent());
}

TEST_F(WebRequestTest, ThePlayerHearsWhatIsMissing)
{
    const auto isRefused = [this](auto ask, const char* box) {
        outcome();
        ask();
        EXPECT_THAT(outcome(), testing::Contains(HasSubstr(box)));
    };
    isRefused([] { HttpInvoke::ObtainProductDelLog("none"); },
              "商城支付错误, 如果您在支付的时候中断,请联系客服补发分值!, 确定, 0");
    // The store waits for this order, so it gets a verdict of zeros along with the box.
    HttpInvoke::ObtainProductSubmitLog("none");
    EXPECT_THAT(outcome(), ElementsAre("store verdict 0 0 0",
                                       HasSubstr("商城支付错误, 如果您在支付的时候中断")));
    isRefused([] { HttpInvoke::ObtainRegisterData("name", nullptr, 0); },
              "(, 游戏数据获取中，注册失败，请稍候再尝试, ");

    m_cache.set_userID(nullptr);
    isRefused(HttpInvoke::ObtainDailyPresent, "(, 账户异常，获取开心豆失败，请稍候尝试, ");
    isRefused([] { EXPECT_EQ(0, HttpInvoke::ObtainSignIn()); }, "(, 账户异常，请稍候尝试, ");
    // The user ID is still missing, so the changed message shows that the game ID is tested first.
    m_cache.set_gameID(nullptr);
    isRefused(HttpInvoke::ObtainDailyPresent, "(, 游戏正在连接中，获取开心豆失败，请稍候尝试, ");
    m_cache.set_numericID(0);
    isRefused(HttpInvoke::ObtainTaskReward,
              "领取提示, 由于网络原因，本次领取任务奖励失败了，请稍候再试！, ");
}

TEST_F(WebRequestTest, ADailyPresentIsAskedForAgainAfterTheReply)
{
    // The second call in each round falls into the wait for an answer and is dropped. A failed
    // answer must end the wait too, or the second round would send nothing.
    for (int times = 0; times < 2; ++times) {
        HttpInvoke::ObtainDailyPresent();
        EXPECT_NE("", sent());
        HttpInvoke::ObtainDailyPresent();
        EXPECT_EQ("", sent());
        reply("", 500);
    }
}

TEST_F(WebRequestTest, FeedbackNamesItsAuthor)
{
    const auto author = [this] {
        HttpInvoke::ObtainLogSuggestion("text", 0);
        const std::string request = sent();
        const size_t at = request.find("&account=") + 9;
        return request.substr(at, request.find('&', at) - at);
    };
    // The name falls back step by step: without a nickname the area and the number stand alone,
    // without a number DefaultPlayer(0.0) takes their place, and a name and ID saved earlier are
    // preferred to that. The & in the name is encoded, or it would end the field.
    m_cache.set_nickname(nullptr);
    EXPECT_EQ("(100.1234567)", author());
    m_cache.set_numericID(0);
    EXPECT_EQ("DefaultPlayer(0.0)", author());
    answer("LoadStringData KW_DATA_CUR_NAME", "王&王");
    answer("LoadStringData KW_GUI_USER_INFO_PTID", "7.8");
    EXPECT_EQ("王%26王(7.8)", author());
}

TEST_F(WebRequestTest, NamesAndPasswordsWaitForTheLogin)
{
    HttpInvoke::ObtainRegisterData("name", "word", 0);
    EXPECT_THAT(outcome(), ElementsAre("SaveStringData(KW_DATA_TEMP_NAME, name)",
                                       "SaveStringData(KW_DATA_TEMP_KEY, word)"));
}

// The guests' area doesn't know the names of accounts.
TEST_F(WebRequestTest, AGuestsNewNameIsLookedUpWhereTheAccountWillBe)
{
    m_cache.set_brandID(3);
    HttpInvoke::ObtainRegisterCheck("name");
    EXPECT_THAT(sent(), HasSubstr(R"("areaid":100,)"));
}

// With one value of the configuration changed.
class ConfiguredRequestTest : public WebRequestTest
{
protected:
    // The configuration belongs to the program and outlives the test object, so the shipped one is
    // loaded again, even after a failed expectation. The path has to be set before the load that
    // reads from it.
    ~ConfiguredRequestTest() override
    {
        engine::Files::setResourcePath(kShipped);
        LobbyData::LoadConfigXml();
    }
    // Starts from the shipped file each time, so a second call undoes the change of the first. The
    // line with the key is replaced as a whole: the file needs one key to a line, the key must not
    // be the last, because a comma is added, and the value is written without escapes.
    void configure(const std::string& key, const std::string& value)
    {
        std::ifstream shipped(std::string(kShipped) + "/LobbyData.json");
        std::ofstream changed(testing::TempDir() + "LobbyData.json");
        for (std::string line; std::getline(shipped, line);) {
            const bool isKey = line.find("\"" + key + "\"") != std::string::npos;
            changed << (isKey ? "\"" + key + "\": \"" + value + "\"," : line) << "\n";
        }
        // Closing writes the buffer out; the load below could otherwise read an incomplete file.
        changed.close();
        engine::Files::setResourcePath(testing::TempDir());
        LobbyData::LoadConfigXml();
    }

    static constexpr char kShipped[] = SOURCE_FOLDER "/Resources";
};

TEST_F(ConfiguredRequestTest, Area1FillsAccountsUpInItsOwnWay)
{
    configure("AREA_ID", "1");
    HttpInvoke::ObtainFillUp("A&B #1", 0);
    EXPECT_EQ("GET http://127.0.0.1:18080/fillup?a=778899&b=pt+id&c=A%26B "
              "%231&d=fbdc68a4b06f86edb667920601e4bc32&e=0&f=%s",
              sent());
    // The one request is answered six times. 5 means success, -8 a name in use and -10 a missing
    // field; the other numbers here, and text that is no number, end in the general failure.
    for (const auto& [number, outcome] : {
             std::pair("5", "filled up 0 补填成功！"),
             {"-8", "filled up 1 用户名已经存在，请更换用户名！"},
             {"-10", "filled up 2 必填参数不能为空！"},
             {"0", "filled up 2 补填失败，请重试！"},
             {"-1", "filled up 2 补填失败，请重试！"},
             {"{}", "filled up 2 补填失败，请重试！"},
         }) {
        reply(number);
        EXPECT_THAT(m_screens.takeHeard(), ElementsAre(outcome)) << number;
    }
}

TEST_F(ConfiguredRequestTest, AChannelStaysWithThePhone)
{
    // No channel is stored yet, so the configured one is saved and used. With 70005 the field IMEI
    // carries a1b2c3d4e5f6, which the table above sends as mac.
    configure("CHANNEL_TYPE", "70005");
    HttpInvoke::ObtainGameInfo();
    EXPECT_THAT(calls(),
                testing::AllOf(HasSubstr("SaveSDData(vmj_channel.dat, 70005)"),
                               HasSubstr("?IMEI=a1b2c3d4e5f6&"), HasSubstr("&type=70005&")));
    // A stored channel goes before the configured one and isn't saved again; with 200 the device
    // ID is back in IMEI.
    answer("LoadSDData", "200");
    HttpInvoke::ObtainGameInfo();
    EXPECT_THAT(calls(), testing::AllOf(testing::Not(HasSubstr("SaveSDData")),
                                        HasSubstr("?IMEI=dev1ce-id&"), HasSubstr("&type=200&")));
}

TEST_F(ConfiguredRequestTest, ServicesCanMove)
{
    // A stored address replaces the configured one and may hold places of its own. The two values
    // t9 and n4 fill the first two; %n and the third %s are copied.
    answer("LoadStringData KW_DATA_URL_ROOMINFO_vmj", "http://new/%n?%s-%s-%s");
    HttpInvoke::ObtainRoomInfo();
    EXPECT_EQ("GET http://new/%n?t9-n4-%s", sent());
    // With an empty KEYWORD the stored address isn't used, and the configured one takes its place.
    configure("KEYWORD", "");
    HttpInvoke::ObtainRoomInfo();
    EXPECT_EQ("GET http://127.0.0.1:18080/rooms?treeid=t9&nodeid=n4", sent());
    // configure() has brought the shipped KEYWORD back, but the stored address doesn't help:
    // without a configured address the service isn't asked at all.
    configure("ROOM_INFO_URL", "");
    HttpInvoke::ObtainRoomInfo();
    EXPECT_EQ("", sent()) << "a service that isn't configured";
    // The registration isn't sent either, but here a player waits for the result and is told -1.
    configure("REGISTER_URL", "");
    HttpInvoke::ObtainRegisterData("a", "b", 0);
    EXPECT_EQ("", sent());
    EXPECT_THAT(m_screens.takeHeard(), ElementsAre(HasSubstr("registered -1 ")));
}

} // namespace
