#include "AppDelegate.h"

#include "ExitState.h"
#include "SceneFlow.h"

#include "Audio.h"
#include "Director.h"
#include "Log.h"

using engine::Audio;
using engine::Director;

bool AppDelegate::applicationDidFinishLaunching()
{
    Director::instance().setFrameInterval(1.0 / 60);
    CSceneFlow::instance().init();
    return true;
}

void AppDelegate::applicationDidEnterBackground()
{
    Director::instance().pause();
    Audio::pauseMusic();
    exitstate::setLeft();
    engine::log("applicationOnPause:TalkingData was posted!");
}

void AppDelegate::applicationWillEnterForeground()
{
    exitstate::setRunning();
    Director::instance().resume();
    engine::log("applicationEnterForeground:TalkingData ExpSet2!");
    Audio::resumeMusic();
}
