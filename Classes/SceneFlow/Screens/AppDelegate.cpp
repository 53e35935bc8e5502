#include "AppDelegate.h"

#include "FirstScene.h"

#include "Audio.h"
#include "DataCollect.h"
#include "Director.h"
#include "Log.h"
#include "SysFunc.h"

using engine::Audio;
using engine::Director;

namespace {

// A run that finds "running" at its start follows one that was killed or crashed.
enum ExitState { LeftInOrder = 1, Running = 2 };

void saveExitState(ExitState state)
{
    SysFunc::SaveIntData("KW_DATA_TEMP_EXIT", state);
    SysFunc::SaveIntData("程序退出状态", state);
}

} // namespace

bool AppDelegate::applicationDidFinishLaunching()
{
    Director::instance().setFrameInterval(1.0 / 60);
    openFirstScene();
    return true;
}

void AppDelegate::applicationDidEnterBackground()
{
    Director::instance().pause();
    Audio::pauseMusic();
    saveExitState(LeftInOrder);
    CDataCollect* analytics = CDataCollect::sharedData();
    analytics->pushSceneFlow("退出");
    analytics->pushSituation("关闭");
    analytics->onAppClose();
    engine::log("applicationOnPause:TalkingData was posted!");
}

void AppDelegate::applicationWillEnterForeground()
{
    saveExitState(Running);
    Director::instance().resume();
    engine::log("applicationEnterForeground:TalkingData ExpSet2!");
    Audio::resumeMusic();
}
