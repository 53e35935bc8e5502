/*
 * Lets the Java class GameView start and drive the game. Loading the library stores the Java VM,
 * which later calls into Java need; init then opens the window and starts the application, and run
 * plays the frames and closes the window.
 */
#include "GameViewNatives.h"

#include "AppDelegate.h"

#include "Director.h"
#include "JavaBridge.h"
#include "JavaVm.h"
#include "ShellEvents.h"
#include "Texture.h"

using engine::Director;

extern "C" {

JNIEXPORT jint JNI_OnLoad(JavaVM* vm, void*)
{
    engine::setJavaVm(vm);
    return JNI_VERSION_1_4;
}

void Java_com_cv_vodariro_GameView_init(JNIEnv* env, jclass, jint width, jint height)
{
    Director& director = Director::instance();
    // With a window already open only the graphics are made anew; the application isn't launched
    // again.
    if (director.hasWindow()) {
        engine::TextureCache::reloadAll();
        director.resetGraphics();
        return;
    }
    if (!director.openWindow(width, height, Director::Display::Window)) {
        // ThrowNew only marks the exception for Java and the C++ code goes on, so the function has
        // to return itself.
        env->ThrowNew(env->FindClass("java/lang/IllegalStateException"),
                      "The game can't open its window.");
        return;
    }
    director.setFrameHook(drainShellEvents);
    static AppDelegate& application = *new AppDelegate; // lives as long as the process
    application.applicationDidFinishLaunching();
}

void Java_com_cv_vodariro_GameView_run(JNIEnv*, jclass, jint frames, jstring picture)
{
    Director& director = Director::instance();
    director.run(frames);
    if (picture)
        director.savePicture(jstring2string(picture));
    director.closeWindow();
}

} // extern "C"
