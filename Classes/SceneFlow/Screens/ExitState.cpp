/*
 * Keeps one number in the store, 1 after a proper exit and 2 while a run is going, and reports
 * what the previous run left there. countLastRun has to come before the new run's setRunning or
 * setLeft, since both overwrite the number it reads.
 */
#include "ExitState.h"

#include "DataAcq.h"
#include "DataCollect.h"
#include "SysFunc.h"

#include "Log.h"

namespace {

constexpr const char* kKey = "KW_DATA_TEMP_EXIT";
enum State { Left = 1, Running = 2 };

void save(State state)
{
    SysFunc::SaveIntData(kKey, state);
    SysFunc::SaveIntData("程序退出状态", state);
}

} // namespace

void exitstate::setRunning()
{
    save(Running);
}

void exitstate::setLeft()
{
    save(Left);
    CDataCollect* analytics = CDataCollect::sharedData();
    analytics->pushSceneFlow("退出");
    analytics->pushSituation("关闭");
    analytics->onAppClose();
}

void exitstate::countLastRun()
{
    const int last = SysFunc::LoadIntData(kKey);
    // Any other number is left uncounted, but the mark for the new run is set all the same.
    if (last == Running || last == Left) {
        DataAcq::sharedDataAcq()->add_dataacq(16, last);
        engine::logf("DataAcq(kept with talkingData):%s",
                     last == Running ? "上次异常退出" : "上次正常退出");
    }
    SysFunc::SaveIntData(kKey, Running);
}
