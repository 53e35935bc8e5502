#include "AnalyticsTest.h"
#include "AppDelegate.h"

TEST_F(AnalyticsTest, LeavingTheGameEndsItsWayAndReportsIt)
{
    CDataCollect& collector = *CDataCollect::sharedData();
    collector.pushSceneFlow("启动");
    collector.pushSituation("换桌");
    setOnline(true);
    static AppDelegate application; // the engine keeps calling the last one that was made
    application.applicationDidEnterBackground();
    EXPECT_EQ("(统计次数, 换桌退游戏,1-2)\n(统计行为, 操作流程,启动->退出)\n",
              asked("onEventTalkingData"));
    application.applicationWillEnterForeground();
}
