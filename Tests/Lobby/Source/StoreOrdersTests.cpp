#include "AnalyticsTest.h"
#include "StoreOrders.h"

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

} // namespace
