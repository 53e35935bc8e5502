#include "AnalyticsTest.h"
#include "ServerText.h"
#include "StoreOrders.h"
#include "WebServiceTest.h"

namespace {

TEST_F(AnalyticsTest, TheStoreMeasuresItsPurchases)
{
    StoreOrders orders;
    IStoreInvoke::AttachOrders(&orders);
    CDataCollect& collector = *CDataCollect::sharedData();
    collector.pushTimePoint1("点道");
    IStoreInvoke::PayProduct(1, "1001.6");
    IStoreInvoke::PayProduct(2, "1001.6");
    collector.pushTimePoint1("买成");
    IStoreInvoke::AttachOrders(nullptr);
    EXPECT_EQ("(过渡时长1, 点买->买成,0-0.2;点道->显买,0-0.2)\n", reported(collector));
}

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// The next user logs in while the service still thinks about the last one's order.
TEST_F(WebServiceTest, EachUserClaimsHisOwnOrders)
{
    answer("LoadStringData KW_DATA_PAID_ORDERS",
           R"({"orders":[{"user":"张三","kind":-1},"damaged",)"
           R"({"id":"ORD1","product":"1001.6","user":"张三","kind":-1},)"
           R"({"id":"ORD2","product":"1001.30","user":"李四","kind":-1}]})");
    const auto logIn = [this](const char* user) {
        m_cache.set_userID(toServerText(user).c_str());
        HttpInvoke::ObtainPayProduct();
        return sent();
    };
    constexpr char kCredited[] = R"({"error":0,"data":{"depDesType":"8","depValue":"6000"}})";
    EXPECT_THAT(logIn("张三"), HasSubstr("productkey=1001.6&"));
    EXPECT_EQ("", logIn("张三")); // one answer is enough
    EXPECT_EQ("", logIn("王五"));
    reply(kCredited);
    EXPECT_THAT(outcome(), ElementsAre(AllOf(HasSubstr("ORD2"), Not(HasSubstr("ORD1")))));

    EXPECT_THAT(logIn("张三"), HasSubstr("productkey=1001.6&"));
    const int former = m_key;
    EXPECT_THAT(logIn("李四"), HasSubstr("productkey=1001.30&"));
    replyTo(former, kCredited);
    EXPECT_THAT(outcome(), testing::IsEmpty());
    reply(kCredited);
    EXPECT_THAT(outcome(), ElementsAre("store verdict 1 6000 8",
                                       AllOf(HasSubstr("ORD1"), Not(HasSubstr("ORD2"))),
                                       HasSubstr("购买成功")));
}

} // namespace
