/*
 * Gives answers of the web services to the request objects and checks what reaches the screens,
 * the phone and the cache. outcomeOf() starts a request of one kind, calls its OnHttpResult() and
 * returns the effects recorded since; check() runs a table of such cases. Other tests send through
 * HttpInvoke and answer with reply(), because they are about order: an answer counts for the
 * latest request and for the user who asked, and is handled before the next request begins. Some
 * kinds share one request object, so what one request leaves there can matter to the next.
 */
#include "HttpInvoke.h"
#include "PaidOrders.h"
#include "WebServiceTest.h"

#include <map>
#include <stdexcept>

using testing::Contains;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::Not;

namespace {

class WebReplyTest : public WebServiceTest
{
protected:
    // As if the service had answered a request of this kind.
    std::vector<std::string> outcomeOf(HTTPREQTYPES kind, const std::string& text, int status = 0)
    {
        if (kind == EREQ_PAYPRODUCT) {
            paidorders::onLogin();
            HttpInvoke::ObtainPayProduct();
        }
        // NativeHttpWrap gives null for the kinds it doesn't serve. Those belong to a
        // MutableHttpWrap, which gets requestHTTP() first so that there is a request to answer.
        WebRequest* request = NativeHttpWrap::instance(kind);
        if (!request) {
            MutableHttpWrap* asked = MutableHttpWrap::instance(kind);
            asked->requestHTTP();
            request = asked;
        }
        outcome();
        request->OnHttpResult(nullptr, status, text.c_str(), text.size());
        return outcome();
    }
    struct Case
    {
        HTTPREQTYPES kind;
        const char* reply;
        std::vector<std::string> outcome;
    };
    // The cases run in order on one lobby and see what earlier ones left. In the first table the
    // announcement "news" is reported with 1 the first time and with 0 when it comes again.
    void check(const std::vector<Case>& cases)
    {
        for (const Case& one : cases)
            EXPECT_THAT(outcomeOf(one.kind, one.reply), ElementsAreArray(one.outcome))
                << one.kind << ": " << one.reply;
    }
};

constexpr char kEnterFirst[] = "Connect(14100, 10.0.0.1)";

TEST_F(WebReplyTest, ReachScreensAndPlayers)
{
    m_cache.set_signCardIndex(0);
    // Codes come as numbers or as text; for filling up and registering, a missing one is reported
    // as -1. In the first case two pairs follow the leading 0 and lead to one report each, for
    // rooms 0 and 1. In the sign-in, true becomes 1 and the five numbers follow in the order of
    // the reply. Replies without usable data still reach the sign-in and account screens, with
    // default values.
    check({
        {EREQ_ROOMINFO, "0:101:12:103:34", {"site room 0", "site room 1"}},
        {EREQ_FILLUP, R"({"errno":"3","errmsg":"no"})", {"filled up 3 no"}},
        {EREQ_FILLUP, R"({"errmsg":"no"})", {"filled up -1 no"}},
        {EREQ_ANNOUNCEMENT, "news", {"announcement 1 news"}},
        {EREQ_ANNOUNCEMENT, "news", {"announcement 0 news"}},
        {EREQ_LOGANNOUNCE, R"({"content":[{"tip":"news"}]})", {"announcement 0 news"}},
        {EREQ_LOGANNOUNCE, R"({"content":[{"tip":"more"},{"tip":"x"}]})", {"announcement 1 more"}},
        {EREQ_LOGANNOUNCE, R"({"content":[]})", {}},
        {EREQ_SENDMSG, R"({"error":1})", {}},
        {EREQ_REGISTERCHECK, R"({"code":0,"message":"free"})", {"name 0 free"}},
        {EREQ_REGISTERDATA, R"({"code":"2","message":"taken"})", {"registered 2 taken"}},
        {EREQ_REGISTERDATA, R"({"error":"down"})", {"registered -1 "}},
        {EREQ_DAILYPRESENT,
         R"({"code":0,"message":"ok","data":{"data":50}})",
         {"site daily 0 50 ok"}},
        {EREQ_TASKREWARD, R"({"code":0,"message":"ok","data":{"send":7}})", {"site task 0 7 ok"}},
        {EREQ_SIGNIN,
         R"({"code":0,"message":"ok","data":{"today_sign":true,"times":1,"today_send":2,
             "all_send":3,"rank_num":4,"rank_award":5}})",
         {"site sign-in 0 ok 1 1 2 3 4 5"}},
        {EREQ_SIGNIN, "[]", {"site sign-in 1 签到信息异常,请稍后再试 0 0 0 0 0 0"}},
        {EREQ_QUICKREGISTER,
         R"({"code":0,"message":"ok","data":{"send_sr":0,"send_jf":100,"last_sr":5,"last_jf":6,
             "account":{"pt_userid":"q1","pt_pwd":"p1","yk_numid":"0"}}})",
         {"account 0 ok q1 p1 0 100 5"}},
        {EREQ_QUICKREGISTER, "{}", {"account -1    1 0 0"}},
        {EREQ_QUICKREGISTER, R"({"code":0,"data":{}})", {"account -1    1 0 0"}},
        {EREQ_QUICKREGISTERSMG, R"({"code":1,"message":"late"})", {"account sent 1 late"}},
    });
}

TEST_F(WebReplyTest, AreNotForTheNextUser)
{
    MutableHttpWrap* asked = MutableHttpWrap::instance(EREQ_SIGNIN);
    const std::string reply = R"({"code":0,"data":{}})";
    for (const char* user : {"same", "next"}) {
        m_cache.set_userID("same");
        HttpInvoke::ObtainSignIn();
        // The first round sets the same name again, which is no change of user: the sign-in goes
        // on and its answer is shown. In the second round the answer is dropped, and the new user
        // isn't held up by the old request.
        m_cache.set_userID(user);
        outcome();
        EXPECT_EQ(user == std::string("same"), HttpInvoke::isSigningIn()); // else she may begin
        asked->OnHttpResult(nullptr, 0, reply.c_str(), static_cast<uint32_t>(reply.size()));
        EXPECT_EQ(user == std::string("next"), outcome().empty());
    }
}

TEST_F(WebReplyTest, LeadToMatches)
{
    m_cache.set_signCardIndex(0);
    const std::string phone = "SaveStringData(KW_DX_USER_PHONE, 133)";
    const std::string signedUp = "SysMessageBox(报名成功, 恭喜你报名该比赛成功!, 确定, 0)";
    const std::string failed = "SysMessageBox(报名失败, 对不起，您报名失败！请重新报名！, 确定, 0)";
    const std::string refused = "SysMessageBox(, no, 确定, 0)";
    // The phone number is saved in all the MATCHINFO and FILLUPINFO cases, whatever errno says;
    // the refusal box appears where the answer brings a msg. When filling up, errno 9 and 11 save
    // 1, while 0 and 12 save -1, and of these 9 alone adds a box. For ISSIGNUP, 9 leaves both
    // matches in the list and "9,5" takes the cup out.
    check({
        {EREQ_SIGNCARD, "falsely", {"site matches <cup>"}},
        {EREQ_SIGNCARD, "", {kEnterFirst}},
        {EREQ_MATCHSIGN, "true", {signedUp, kEnterFirst}},
        {EREQ_MATCHSIGN, "no", {failed}},
        {EREQ_MATCHSIGN2, "true", {"site form 0", "site enter 0", signedUp}},
        {EREQ_MATCHSIGN2, "", {failed}},
        {EREQ_ISSIGNUP, "", {"site matches <cup><league>"}},
        {EREQ_ISSIGNUP, "9", {"site matches <cup><league>"}},
        {EREQ_ISSIGNUP, "9,5", {"site matches <league>"}},
        {EREQ_ISSIGNUP, "6,5", {"site match info"}},
        {EREQ_ASHGROVEISSIGNED, R"({"status":1})", {"site notice 1", "site form 1"}},
        {EREQ_CLIENTURLEX, R"({"status":0})", {"site notice 0", kEnterFirst}},
        {EREQ_MATCHINFO, R"({"errno":0,"data":"133"})", {"site form 1", phone}},
        {EREQ_MATCHINFO, R"({"errno":12,"data":"133"})", {phone}},
        {EREQ_MATCHINFO, R"({"errno":10,"data":"133","msg":"no"})", {phone, refused}},
        {EREQ_FILLUPINFO,
         R"({"errno":0,"data":"133"})",
         {phone, "SaveIntData(KW_MATCH_FILLUP, -1)"}},
        {EREQ_FILLUPINFO,
         R"({"errno":9,"data":"133"})",
         {phone, "SaveIntData(KW_MATCH_FILLUP, 1)",
          "SysMessageBox(报名补填提示, 恭喜您，提交信息成功!, 确定, 0)"}},
        {EREQ_FILLUPINFO,
         R"({"errno":11,"data":"133"})",
         {phone, "SaveIntData(KW_MATCH_FILLUP, 1)"}},
        {EREQ_FILLUPINFO,
         R"({"errno":12,"data":"133"})",
         {phone, "SaveIntData(KW_MATCH_FILLUP, -1)"}},
        {EREQ_FILLUPINFO, R"({"errno":-1,"data":"133","msg":"no"})", {phone, refused}},
        {EREQ_FILLUPINFO, R"({"errno":-1,"data":"133"})", {phone}},
    });
    m_cache.set_signCardIndex(-1);
    check({{EREQ_MATCHINFO, R"({"errno":3,"data":"133"})", {phone, kEnterFirst}}});
}

// Its page would never open, or he would be taken from where he has gone meanwhile.
TEST_F(WebReplyTest, SeatNobodyWhoReadsAboutAnActivity)
{
    constexpr char kSignedUp[] = R"({"errno":3})";
    m_lobby.SetSite(nullptr);
    // In the first round the activity's screen is still open, in the second the player has closed
    // it and gone to the match site. With errno 3 the test above ended in a connection; here it
    // must not.
    for (const bool hasLeft : {false, true}) {
        HttpInvoke::ObtainMatchInfo(2);
        sent();
        if (hasLeft) {
            m_lobby.SetActivity(nullptr);
            m_lobby.SetSite(&m_screens.site);
        }
        reply(kSignedUp);
        EXPECT_THAT(outcome(), Not(Contains(kEnterFirst))) << hasLeft;
    }
}

TEST_F(WebReplyTest, ThatNeverComeAreToldToWhoeverWaits)
{
    const std::string sorry = "服务器没有回应，请稍后再试。";
    const std::string box = "SysMessageBox(, " + sorry + ", 确定, 0)";
    const std::string notSignedUp =
        "SysMessageBox(报名失败, 对不起，您报名失败！请重新报名！, 确定, 0)";
    // A kind that isn't listed must stay silent; the loop below expects an empty outcome for it.
    // For a claim the money is already paid, so the box speaks of success and promises the goods
    // for the next login.
    const std::map<HTTPREQTYPES, std::vector<std::string>> outcomes = {
        {EREQ_PRODUCTSLIST, {"store products 0"}},
        {EREQ_PRODUCTSUBMITLOG, {"store payment 5"}},
        {EREQ_PAYPRODUCT,
         {"store verdict 0 0 0",
          "SysMessageBox(支付成功, 服务器没有回应，开心豆会在下次登录时到账。, 确定, 0)"}},
        {EREQ_FILLUP, {"filled up -1 " + sorry}},
        {EREQ_REGISTERCHECK, {"name -1 " + sorry}},
        {EREQ_REGISTERDATA, {"registered -1 " + sorry}},
        {EREQ_DAILYPRESENT, {"site daily -1 0 " + sorry}},
        {EREQ_SIGNIN, {"site sign-in 1 签到信息异常,请稍后再试 0 0 0 0 0 0"}},
        {EREQ_TASKREWARD, {"site task -1 0 " + sorry}},
        {EREQ_SIGNCARD, {box}},
        {EREQ_MATCHSIGN, {notSignedUp}},
        {EREQ_MATCHSIGN2, {notSignedUp}},
        {EREQ_ISSIGNUP, {box}},
        {EREQ_ASHGROVEISSIGNED, {box}},
        {EREQ_CLIENTURLEX, {box}},
        {EREQ_QUICKREGISTER, {"account -1 " + sorry + "   1 0 0"}},
        {EREQ_QUICKREGISTERSMG, {"account sent -1 " + sorry}},
    };
    // A kind added behind EREQ_QUICKREGISTERSMG isn't reached by this loop or the ones like it
    // below; their bound has to move with it.
    for (int number = EREQ_GAMEINFO; number <= EREQ_QUICKREGISTERSMG; ++number) {
        const auto kind = static_cast<HTTPREQTYPES>(number);
        const auto outcome = outcomes.find(kind);
        for (const int status : {-1, 500})
            EXPECT_EQ(outcome == outcomes.end() ? std::vector<std::string>() : outcome->second,
                      outcomeOf(kind, "", status))
                << kind;
    }

    // For matches the same request asks when the rooms open, and signs up later.
    for (const auto& [type, outcome] :
         {std::pair(2, ""),
          {0, "SysMessageBox(报名失败, 服务器没有回应，请稍后再试。, 确定, 0)"}}) {
        // The type set here has to last through the second request that outcomeOf() starts. An
        // empty text in the list means no box: it makes a vector of length 0, not one with an
        // empty entry.
        HttpInvoke::ObtainFillUpInfo(static_cast<short>(type));
        EXPECT_THAT(outcomeOf(EREQ_FILLUPINFO, "<html>"),
                    ElementsAreArray(std::vector<std::string>(*outcome ? 1 : 0, outcome)));
    }
}

TEST_F(WebReplyTest, SellProducts)
{
    // The stored address for 1001.6 is the one in the reply, so its picture is neither saved nor
    // fetched again. 1001.30 has a new one and gets both.
    answer("LoadStringData 1001.6", "http://w/1.png");
    // The ID serves as storage key and as name of the picture. IDs that don't have the form of a
    // product, such as ../x or the key of another stored value, get no picture, though they still
    // count: five objects and the text "odd" make 6.
    EXPECT_THAT(outcomeOf(EREQ_PRODUCTSLIST, R"({"error":0,"data":[
        {"propid":"1001.30","pic":"http://w/2.png","name":"30000","parprice":"12.5","desc":"d"},
        {"propid":"1001.6","pic":"http://w/1.png","parprice":6},
        {"propid":"../x","pic":"http://w/3.png","parprice":"nan"},
        {"propid":"KW_DATA_TEMP_NAME","pic":"http://w/4.png","parprice":"1"},
        {"propid":"LOGIN_USER_IDENTIFY","pic":"http://w/5.png","parprice":"1"},
        "odd"]})"),
                ElementsAre("store products 6", "SaveStringData(1001.30, http://w/2.png)",
                            "WebInvoke_toJava(http://w/2.png, 1001.30, 0, 0, 0, -1, 0, 0, 0)"));
    const ProductInfoX product = m_cache.getProductByID("1001.30");
    EXPECT_EQ("30000", product.name);
    EXPECT_EQ("d", product.description);
    EXPECT_EQ(12.5, product.price);
    EXPECT_EQ("￥12.50", product.priceText);
    EXPECT_EQ("￥0.00", m_cache.getProductByID("../x").priceText);

    EXPECT_THAT(outcomeOf(EREQ_PRODUCTSLIST, R"({"error":1,"msg":"closed","data":[{}]})"),
                ElementsAre("store products 0", "SysMessageBox(商城获取错误, closed, 确定, 0)"));
    std::vector<std::string> ids;
    m_cache.getProductIDs(ids);
    EXPECT_THAT(ids, IsEmpty());
    EXPECT_EQ(6, m_cache.getProductCount());

    // One empty entry and 1000 products make 1001; the cache takes 200 of them.
    std::string endless = R"({"data":[{})";
    for (int i = 0; i < 1000; ++i)
        endless += R"(,{"propid":")" + std::to_string(i) + R"(","pic":"http://w/1.png"})";
    outcomeOf(EREQ_PRODUCTSLIST, endless + "]}");
    EXPECT_EQ(200, m_cache.getProductCount());
}

TEST_F(WebReplyTest, LetThePlayerPay)
{
    // The order is stored before the shop opens, since the game may be ended while the player is
    // there. The ID 1001.6 is split at its point into the 1001 and 6 of PayProduct.
    EXPECT_THAT(outcomeOf(EREQ_PRODUCTSUBMITLOG, R"({"error":0,"data":"ORD2"})"),
                ElementsAre("store payment 0", testing::HasSubstr("KW_DATA_ORDERS_AT_SHOP"),
                            "SaveStringData(KW_DATA_PURCHASE, 用 ￥6.50 购买“6500”)",
                            "PayProduct(1001, 6, 1, ORD2)"));
    EXPECT_STREQ("ORD2", m_cache.get_orderID());
    const std::string bought = "SysMessageBox(购买成功, 请查看分值变化!, 确定, 0)";
    check({
        {EREQ_PRODUCTSUBMITLOG, R"({"error":3,"data":"ORD3"})", {"store payment 5"}},
        {EREQ_PRODUCTSUBMITLOG, R"({"status":"busy"})", {"store payment 5"}}, // no order
        {EREQ_PRODUCTDELLOG, "{}", {}},
        {EREQ_PAYPRODUCT,
         R"({"error":0,"data":{"depDesType":"2","depValue":"300"}})",
         {"store verdict 1 300 2", bought}},
        {EREQ_PAYPRODUCT,
         R"({"error":0,"data":{"depValue":"300"}})",
         {"store verdict 1 0 0", bought}},
    });
    // A service that doesn't say so has confirmed nothing.
    for (const char* odd : {"{}", R"({"status":"busy","data":{"depDesType":"8","depValue":"9"}})",
                            R"({"error":null})", R"({"error":"x"})", R"({"error":{}})",
                            R"({"error":""})", R"({"error":1e99})"})
        check({{EREQ_PAYPRODUCT,
                odd,
                {"store verdict 0 0 0",
                 "SysMessageBox(支付成功, 服务器没有回应，开心豆会在下次登录时到账。, 确定, 0)"}}});
    // An order number without an error field is no consent. ORD2 stays the current order, as a
    // refused one must not replace it.
    check({{EREQ_PRODUCTSUBMITLOG, R"({"data":"ORD3"})", {"store payment 5"}}});
    EXPECT_STREQ("ORD2", m_cache.get_orderID());
}

TEST_F(WebReplyTest, OfferUpdates)
{
    const std::string day = "SaveStringData(KW_DATA_UPDATE_TIME, 2026.12.22)";
    const std::string text = "SysMessageBox(版本更新提醒, v2.0更新内容 more, ";
    answer("GetCurCalendar", "2026,12,22,0,0,0");
    // With utype 2 the box has one button and no day is saved. With utype 1 the update may be put
    // off, so there is a second button, and the day is saved to keep the offer from coming back on
    // the same day.
    check({
        {EREQ_LOGAPPVERSION, R"({"is_update":0,"update":{"utype":2}})", {}},
        {EREQ_LOGAPPVERSION,
         R"({"is_update":1,"update":{"v":"2.0","utype":2,"content":"more","url":"http://d/"}})",
         {text + "更新, 1)"}},
        {EREQ_LOGAPPVERSION,
         R"({"is_update":1,"update":{"v":"2.0","utype":1,"content":"more","url":"http://d/"}})",
         {day, text + "更新|取消, 1)"}},
    });
    // The box was opened with number 1, and its buttons count from 0. Button 1 is the refusal, and
    // box 2 is another box; neither may start the download.
    for (const auto& [box, button] : {std::pair(1, 1), {2, 0}}) {
        Java_com_cv_vodariro_SysFunc_ButtonClickReturn(shell().env(), nullptr, box, button);
        EXPECT_THAT(outcome(), IsEmpty());
    }
    Java_com_cv_vodariro_SysFunc_ButtonClickReturn(shell().env(), nullptr, 1, 0);
    EXPECT_THAT(outcome(), ElementsAre("WebInvoke_toJava(http://d/, name, 0, 0, 0, -1, 0, 0, 1)"));

    answer("LoadStringData KW_DATA_UPDATE_TIME", "2026.12.22");
    check({{EREQ_LOGAPPVERSION, R"({"is_update":1,"update":{"utype":1}})", {}}});
}

TEST_F(WebReplyTest, OddOnesDoNoHarm)
{
    // The outcomes don't matter here; the handlers just have to survive fields of the wrong type
    // and numbers beyond the range of int.
    for (int kind = EREQ_GAMEINFO; kind <= EREQ_QUICKREGISTERSMG; ++kind) {
        for (
            const char* text :
            {"", "null", "[1]", "{", "{}", R"({"data":7,"error":[],"code":{},"errno":"x"})",
             R"({"data":[[]],"content":[7],"update":"x","is_update":true,"msg":{},"status":1e99})"})
            outcomeOf(static_cast<HTTPREQTYPES>(kind), text);
    }
    m_lobby.SetSite(nullptr);
    m_lobby.SetStore(nullptr);
    m_lobby.SetRegister(nullptr);
    m_lobby.SetFillUp(nullptr);
    m_lobby.SetAnnounce(nullptr);
    m_lobby.SetMain(nullptr);
    for (int kind = EREQ_GAMEINFO; kind <= EREQ_QUICKREGISTERSMG; ++kind) {
        for (const char* text :
             {"", "{}", "false", "true", R"({"error":1,"content":[{"tip":"x"}]})"})
            outcomeOf(static_cast<HTTPREQTYPES>(kind), text);
    }
    EXPECT_THAT(m_screens.takeHeard(), IsEmpty());
}

TEST_F(WebReplyTest, ComeForTheLatestRequestOnly)
{
    HttpInvoke::ObtainRegisterCheck("a");
    sent();
    const int first = m_key;
    HttpInvoke::ObtainRegisterData("a", "b", 0); // takes the place of the first
    sent();
    replyTo(first, R"({"code":1})");
    EXPECT_THAT(m_screens.takeHeard(), IsEmpty());
    HttpInvoke::ObtainRegisterCheck(nullptr);
    sent();
    // Fetching the object for another kind must not turn the pending check into a registration:
    // its answer still arrives as "name".
    MutableHttpWrap::instance(EREQ_REGISTERDATA); // asked for, but nothing was sent
    reply(R"({"code":3})");
    EXPECT_THAT(m_screens.takeHeard(), ElementsAre("name 3 "));
}

TEST_F(WebReplyTest, AreHandledBeforeTheNextRequest)
{
    // The screen asks again from within its own handling of the answer. The request isn't over
    // yet, so nothing goes out.
    m_screens.site.onSignIn = [] { HttpInvoke::ObtainSignIn(); };
    HttpInvoke::ObtainSignIn();
    sent();
    reply("{}");
    EXPECT_EQ("", sent());

    m_screens.site.onSignIn = [] { throw std::runtime_error("a screen's own fault"); };
    HttpInvoke::ObtainSignIn();
    sent();
    EXPECT_THROW(reply("no object"), std::runtime_error);
    // The exception goes through to the caller, but the request must be over all the same, or no
    // further sign-in could be sent.
    HttpInvoke::ObtainSignIn();
    EXPECT_NE("", sent());
}

TEST_F(WebReplyTest, AndRequestsLeaveNothingInTheLog)
{
    testing::internal::CaptureStdout();
    for (int kind = EREQ_GAMEINFO; kind <= EREQ_QUICKREGISTERSMG; ++kind)
        outcomeOf(static_cast<HTTPREQTYPES>(kind),
                  R"({"msg":"Secret","message":"Secret","data":"Secret","errno":99,"error":1,
                      "content":[{"tip":"Secret"}],"is_update":1,"update":{"url":"Secret"}})");
    // This reply holds an escape sequence, a carriage return and an address, and none of them may
    // reach the log.
    outcomeOf(EREQ_GAMEINFO, "10.0.0.1:8000|a|b|2.0.0|\x1b[2J\r|http://Secret|1|vmj");
    HttpInvoke::ObtainRegisterData("Secret", "Secret", 0);
    HttpInvoke::ObtainFillUp("Secret", 0);
    HttpInvoke::ObtainPayProduct();
    const std::string log = testing::internal::GetCapturedStdout();
    EXPECT_THAT(log, testing::HasSubstr("EREQ_LOGAPPVERSION: code=0,is_update=1"));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("Secret")));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("http://")));
    EXPECT_THAT(log, testing::Not(testing::ContainsRegex("[\x1b\r]")));
}

TEST(WebRequestObjects, ServeTheirKinds)
{
    EXPECT_NE(MutableHttpWrap::instance(3), MutableHttpWrap::instance(5)); // a claim isn't given up
    EXPECT_EQ(MutableHttpWrap::instance(29), MutableHttpWrap::instance(30));
    EXPECT_NE(MutableHttpWrap::instance(3), MutableHttpWrap::instance(4));
    for (const int kind : {-1, 0, 31})
        EXPECT_EQ(nullptr, MutableHttpWrap::instance(kind));
    // For a kind such as 2, which has no native object, the null sends outcomeOf() on to
    // MutableHttpWrap.
    for (const int kind : {-1, 2, 31})
        EXPECT_EQ(nullptr, NativeHttpWrap::instance(kind));
}

} // namespace
