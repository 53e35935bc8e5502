#include "GameViewNatives.h"

#include "AppDelegate.h"
#include "Dialogs.h"

#include "DialogHost.h"
#include "Director.h"
#include "JavaBridge.h"
#include "JavaVm.h"
#include "ShellEvents.h"
#include "Texture.h"

#include <clocale>

using engine::Director;

namespace {

// The game's own window shows what the shell has to say.
class Window : public DialogHost
{
    void showBox(const DialogBox& box) override
    {
        Dialogs::ask(box.title, box.message, box.buttons,
                     [number = box.number](int button) { answer(number, button); });
    }
    void showLoading(int x, int y, int /*style*/) override
    {
        Dialogs::showLoading({static_cast<float>(x), static_cast<float>(y)});
    }
    void hideLoading() override { Dialogs::hideLoading(); }
    void quake(int milliseconds) override
    {
        Dialogs::shake(static_cast<float>(milliseconds) / 1000);
    }
};

} // namespace

extern "C" {

JNIEXPORT jint JNI_OnLoad(JavaVM* vm, void*)
{
    // The machine takes the user's locale for the whole process. Data files write 0.5, not 0,5.
    std::setlocale(LC_NUMERIC, "C");
    engine::setJavaVm(vm);
    return JNI_VERSION_1_4;
}

void Java_com_cv_vodariro_GameView_init(JNIEnv* env, jclass, jint width, jint height)
{
    Director& director = Director::instance();
    if (director.hasWindow()) {
        engine::TextureCache::reloadAll();
        director.resetGraphics();
        return;
    }
    if (!director.openWindow(width, height, Director::Display::Window)) {
        env->ThrowNew(env->FindClass("java/lang/IllegalStateException"),
                      "The game can't open its window.");
        return;
    }
    director.setFrameHook(drainShellEvents);
    static Window& window = *new Window;
    DialogHost::setDialogHost(&window);
    static AppDelegate& application = *new AppDelegate; // lives as long as the process
    if (!application.applicationDidFinishLaunching())
        env->ThrowNew(env->FindClass("java/lang/IllegalStateException"),
                      "Files of the game are missing.");
}

void Java_com_cv_vodariro_GameView_run(JNIEnv*, jclass, jint frames, jstring picture)
{
    Director& director = Director::instance();
    director.run(frames);
    drainShellEvents(); // the last frame may have answered the shop's question
    if (picture)
        director.savePicture(jstring2string(picture));
    DialogHost::setDialogHost(nullptr);
    director.closeWindow();
}

} // extern "C"
