/*
 * Sets sixty frames a second and prepares the scene flow at launch, then reports whether the
 * game's files are there. Going to the background pauses the director and the music, silences the
 * sound and notes the leaving in exitstate; coming back reverses each of these.
 */
#include "AppDelegate.h"

#include "ExitState.h"
#include "SceneFlow.h"

#include "Audio.h"
#include "Director.h"
#include "Files.h"
#include "Log.h"
#include "Window.h"

using engine::Audio;
using engine::Director;

namespace {

// The screens that could say so may be what is missing.
bool hasItsFiles()
{
    const std::vector<std::string> missing = ISceneFlow::missingFiles();
    std::string text = "游戏缺少以下文件，请重新安装：";
    // One message names all that is missing, a full path on each line.
    for (const std::string& name : missing)
        text += "\n" + engine::Files::fullPath(name);
    if (!missing.empty())
        engine::Window::showMessage("游戏无法启动", text);
    return missing.empty();
}

} // namespace

bool AppDelegate::applicationDidFinishLaunching()
{
    Director::instance().setFrameInterval(1.0 / 60);
    CSceneFlow::instance().init();
    return hasItsFiles();
}

void AppDelegate::applicationDidEnterBackground()
{
    Director::instance().pause();
    Audio::pauseMusic();
    Audio::setSilent(true); // an online table goes on
    exitstate::setLeft();
    engine::log("applicationOnPause:TalkingData was posted!");
}

void AppDelegate::applicationWillEnterForeground()
{
    exitstate::setRunning();
    Director::instance().resume();
    engine::log("applicationEnterForeground:TalkingData ExpSet2!");
    Audio::resumeMusic();
    Audio::setSilent(false);
}
