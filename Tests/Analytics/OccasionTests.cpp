/*
 * Checks that a purchase ends the wait from 点道 after 1000 ms and starts the one that 买成 ends after
 * 3000 ms. The second PayProduct at the same moment changes neither.
 */
#include "AnalyticsTest.h"
#include "IStoreInvoke.h"
#include "TestClock.h"

namespace {

TEST_F(AnalyticsTest, TheStoreMeasuresItsPurchases)
{
    CDataCollect& collector = *CDataCollect::sharedData();
    collector.pushTimePoint1("点道");
    TestClock::forward(1000);
    IStoreInvoke::PayProduct(1, "1001.6");
    IStoreInvoke::PayProduct(2, "1001.6");
    TestClock::forward(3000);
    collector.pushTimePoint1("买成");
    EXPECT_EQ("(过渡时长1, 点买->买成,3-4;点道->显买,1-2)\n", reported(collector));
}

} // namespace
