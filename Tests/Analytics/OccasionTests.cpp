#include "AnalyticsTest.h"
#include "AppDelegate.h"
#include "IStoreInvoke.h"

namespace {

TEST_F(AnalyticsTest, LeavingTheGameEndsItsWayAndReportsIt)
{
    CDataCollect& collector = *CDataCollect::sharedData();
    collector.pushSceneFlow("启动");
    collector.pushSituation("换桌");
    setOnline(true);
    AppDelegate().applicationDidEnterBackground();
    EXPECT_EQ("(统计次数, 换桌退游戏,1-2)\n(统计行为, 操作流程,启动->退出)\n",
              asked("onEventTalkingData"));
}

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
