/*
 * Follows purchases from the payment to the claim at the web service and checks whose order is
 * claimed, when, and what is kept of it. The tests put a saved list in place with answer(), start
 * a login or a request, and read the request from sent() and the effects from outcome() or
 * calls(); reply() then gives the service's answer. A test that needs a saved list back cuts its
 * JSON out of calls() and hands it to answer().
 */
#include "AnalyticsTest.h"
#include "ServerText.h"
#include "StoreOrders.h"
#include "WebServiceTest.h"

namespace {

TEST_F(AnalyticsTest, TheStoreMeasuresItsPurchases)
{
    startedLobby();
    CDataCollect& collector = *CDataCollect::sharedData();
    collector.pushTimePoint1("点道");
    IStoreInvoke::PayProduct(1, "1001.6");
    IStoreInvoke::PayProduct(2, "1001.6");
    collector.pushTimePoint1("买成");
    EXPECT_EQ("(过渡时长1, 点买->买成,0-0.2;点道->显买,0-0.2)\n", reported(collector));
}

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

constexpr char kPaid[] = "LoadStringData KW_DATA_PAID_ORDERS";

// The next user logs in while the service still thinks about the last one's order.
TEST_F(WebServiceTest, EachUserClaimsHisOwnOrders)
{
    // Two entries can't be claimed, one without an order number and one that is plain text; they
    // must not keep ORD1 and ORD2 from being found.
    answer(kPaid, R"({"orders":[{"user":"张三","kind":-1},"damaged",)"
                  R"({"id":"ORD1","product":"1001.6","user":"张三","kind":-1},)"
                  R"({"id":"ORD2","product":"1001.30","user":"李四","kind":-1}]})");
    const auto logIn = [this](const char* user) {
        m_cache.set_userID(toServerText(user).c_str());
        paidorders::onLogin();
        HttpInvoke::ObtainPayProduct();
        return sent();
    };
    constexpr char kCredited[] = R"({"error":0,"data":{"depDesType":"8","depValue":"6000"}})";
    EXPECT_EQ("", logIn("王五"));
    EXPECT_THAT(logIn("张三"), HasSubstr("productkey=1001.6&"));
    EXPECT_EQ("", logIn("张三")); // one answer is enough
    EXPECT_EQ("", logIn("李四")); // one at a time
    // The answer belongs to 张三's claim though 李四 is logged in by now: ORD1 leaves the list, the
    // store shows no verdict, and 李四's claim follows after the new connection.
    m_lobby.SetLogin(nullptr);
    reply(kCredited);
    EXPECT_THAT(outcome(),
                ElementsAre("main connected 0", AllOf(HasSubstr("ORD2"), Not(HasSubstr("ORD1"))),
                            HasSubstr("Connect("))); // for a new session
    HttpInvoke::ObtainPayProduct();
    EXPECT_THAT(sent(), HasSubstr("productkey=1001.30&"));
    reply(kCredited);
    // The stored list is still the one given to answer() at the top, so ORD1 turns up again in
    // this save; the point is that ORD2 is gone.
    EXPECT_THAT(outcome(), ElementsAre("store verdict 1 6000 8",
                                       AllOf(HasSubstr("ORD1"), Not(HasSubstr("ORD2"))),
                                       HasSubstr("购买成功")));
}

// The phone may end the game while the player is in the shop's own program. Back in the game he may
// buy more before the shop answers.
TEST_F(WebServiceTest, TheNextRunHearsWhatTheShopAnswers)
{
    m_cache.set_orderID("ORD2");
    StoreOrders().reportPurchaseStarted();
    const std::string asked = calls();
    // find() gives npos if nothing was saved, and substr() would throw for it; the size gives an
    // empty text instead.
    const size_t kept = std::min(asked.find("{\"orders"), asked.size());
    answer("LoadStringData KW_DATA_ORDERS_AT_SHOP",
           asked.substr(kept, asked.find('\n', kept) - kept).c_str());
    StoreOrders next;
    // ORD3 is begun before the shop has answered for ORD2. The paid list must still get ORD2,
    // which the cache no longer names.
    m_cache.set_orderID("ORD3");
    next.reportPurchaseStarted();
    next.keepPaidOrder();
    next.keepPaidOrder();
    EXPECT_THAT(outcome(), testing::Contains(AllOf(HasSubstr("KW_DATA_PAID_ORDERS"),
                                                   HasSubstr("ORD1"), HasSubstr("ORD2"))));
}

// The answer comes before the store has got its goods.
TEST_F(WebServiceTest, WhoHasNotPaidInTheLastRunReadsOfNoError)
{
    answer("LoadStringData KW_DATA_ORDERS_AT_SHOP",
           R"({"orders":[{"id":"ORD2","product":"1001.6"}]})");
    m_lobby.ClrStoreList();
    StoreOrders().cancelPurchase();
    const std::string asked = calls();
    EXPECT_THAT(asked, HasSubstr("RemoveData(KW_DATA_ORDERS_AT_SHOP)"));
    EXPECT_THAT(asked, Not(HasSubstr("SysMessageBox")));
}

TEST_F(WebServiceTest, NobodyIsAskedToPayForTheLastUser)
{
    HttpInvoke::ObtainProductSubmitLog("1001.6");
    sent();
    m_lobby.Login("next", "secret", ILobby::USER_PASS);
    outcome();
    reply(R"({"error":0,"data":"ORD2"})");
    EXPECT_THAT(outcome(), testing::IsEmpty());
}

TEST_F(WebServiceTest, ARefusedOrderIsClaimedAtThreeLogins)
{
    // Each round hands the list saved after a refusal to the next login, as the phone's storage
    // would. Within one login a refused order isn't claimed again; after the third refusal the
    // player gets its number for the customer service, and a fourth login finds nothing to claim.
    for (const std::string news : {"再试", "再试", "客服补发。\n订单号：ORD1"}) {
        paidorders::onLogin();
        HttpInvoke::ObtainPayProduct();
        EXPECT_THAT(sent(), HasSubstr("NewCharge"));
        reply(R"({"error":-3,"msg":"busy"})");
        const std::string asked = calls();
        EXPECT_THAT(asked, AllOf(HasSubstr("支付成功, busy\n"), HasSubstr(news)));
        const size_t kept = std::min(asked.find("{\"orders"), asked.size());
        answer(kPaid, asked.substr(kept, asked.find('\n', kept) - kept).c_str());
        HttpInvoke::ObtainPayProduct();
        EXPECT_EQ("", sent());
    }
    paidorders::onLogin();
    EXPECT_FALSE(paidorders::next());
}

// What the player does meanwhile brings him another session, in which the claim is made again.
TEST_F(WebServiceTest, ARefusalInAnOldSessionIsNone)
{
    m_lobby.SetLogin(nullptr);
    paidorders::onLogin();
    HttpInvoke::ObtainPayProduct();
    sent();
    m_cache.setTempSession("another session.", 16);
    reply(R"({"error":2,"msg":"log in again"})");
    EXPECT_THAT(outcome(), ElementsAre("main connected 0", HasSubstr("Connect(")));
    HttpInvoke::ObtainPayProduct();
    EXPECT_THAT(sent(), HasSubstr("NewCharge"));
    reply(R"({"error":0})");
}

TEST_F(WebServiceTest, AClaimWaitsForTheSignIn)
{
    m_lobby.SetLogin(nullptr);
    paidorders::onLogin();
    // The sign-in ends once with a failure and once with an answer; the claim held back meanwhile
    // gets its new session in both cases.
    for (const auto& [answer, status] : {std::pair("", 500), {R"({"code":0})", 0}}) {
        HttpInvoke::ObtainSignIn();
        sent();
        EXPECT_EQ(1, m_lobby.ClaimPurchases());
        EXPECT_THAT(outcome(), testing::IsEmpty());
        reply(answer, status);
        EXPECT_THAT(outcome(), testing::Contains(HasSubstr("Connect("))); // for a new session
        m_lobby.CancelLogin();
    }
}

} // namespace
