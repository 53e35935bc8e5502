/*
 * Drives the native functions that the Java GameView calls, with a real shell behind them and SDL
 * drawing off-screen. init makes the window and the application, frames are then run by hand, and
 * run with an end code closes the window. The tests cover a lost surface, questions asked before
 * the window exists, and the number format set when the library is loaded.
 */
#include "Application.h"
#include "Director.h"
#include "Files.h"
#include "GameViewNatives.h"
#include "Input.h"
#include "JavaShell.h"
#include "MsgBoxInvoke.h"
#include "SysFunc.h"

#include <clocale>

using engine::Application;
using engine::Director;

class GameViewTest : public WithRealShell
{
protected:
    void SetUp() override
    {
        // SDL reads these when it starts its video and audio, so they have to be set before init
        // is called.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    }
};

TEST_F(GameViewTest, StartsTheGameOnceAndRunsIt)
{
    Director& director = Director::instance();
    Java_com_cv_vodariro_GameView_init(nullptr, nullptr, 320, 200);
    for (int i = 0; i < 100; ++i)
        director.frame(0.1f); // until the main menu is there
    const engine::Scene* scene = director.runningScene();
    const Application* application = Application::instance();
    ASSERT_NE(scene, nullptr);
    ASSERT_NE(application, nullptr);
    EXPECT_EQ(director.windowSize(), (engine::Size{320, 200}));

    // The surface was lost and made anew.
    const auto picture = director.picture();
    // A second init must keep the window, scene and application that are there, or the player
    // would lose his game with the surface.
    Java_com_cv_vodariro_GameView_init(nullptr, nullptr, 320, 200);
    EXPECT_EQ(director.picture(), picture);
    director.frame(0.1f);
    EXPECT_EQ(director.runningScene(), scene);
    EXPECT_EQ(Application::instance(), application);

    Application::instance()->applicationDidEnterBackground();
    EXPECT_TRUE(director.paused());
    Application::instance()->applicationWillEnterForeground();
    EXPECT_FALSE(director.paused());

    Java_com_cv_vodariro_GameView_run(nullptr, nullptr, 3, nullptr);
    EXPECT_FALSE(director.hasWindow());
}

TEST_F(GameViewTest, AsksThePlayerWhatTheGameWantsToKnow)
{
    // The boxes are given a pointer to this object, so both have to be answered before the test
    // returns.
    struct Answers : MsgBoxListern
    {
        void OnMessageBoxNotify(int boxId, int button) override { list.push_back({boxId, button}); }
        std::vector<std::pair<int, int>> list;
    } answers;
    MsgBoxInvoke::SysMessageBox("", "before the window", &answers, "重连|取消", 1);
    SysFunc::AddLoadingView(100, 50, 1);
    Java_com_cv_vodariro_GameView_init(nullptr, nullptr, 320, 200);
    Director& director = Director::instance();
    // The question and the loading sign were asked for without a window and have waited for it.
    EXPECT_EQ(director.overlay()->children().size(), 2u);

    MsgBoxInvoke::SysMessageBox("", "确定退出游戏?", &answers, "确定|取消", 2);
    for (int i = 0; i < 100; ++i)
        director.frame(0.1f); // neither a new question nor a new screen takes an answer at first
    engine::Input::keyPressed(engine::KeyBack);
    // An answer isn't handed over during the key press but in a later frame.
    EXPECT_TRUE(answers.list.empty());
    director.frame(0.4f);
    engine::Input::keyPressed(engine::KeyEnter);
    SysFunc::RemoveLoadingView();
    director.frame(0.1f);
    // Back refuses the upper box, number 2, with 取消 at index 1. Enter then takes the first button,
    // 0, of box 1, which first had to wait 0.4 s uncovered.
    EXPECT_EQ(answers.list, (std::vector<std::pair<int, int>>{{2, 1}, {1, 0}}));
    EXPECT_TRUE(director.overlay()->children().empty());
    Java_com_cv_vodariro_GameView_run(nullptr, nullptr, 1, nullptr);
}

TEST_F(GameViewTest, NumbersOfDataFilesHaveTheirPointWhateverTheUsersLanguage)
{
    JavaVM* vm = engine::javaVm();
    std::setlocale(LC_ALL, "C.UTF-8"); // as good as any: it has another name
    EXPECT_EQ(JNI_OnLoad(vm, nullptr), JNI_VERSION_1_4);
    // With a decimal comma in force, strtod would read "1.5" as 1. The locale set above has
    // another name, so "C" here proves that JNI_OnLoad has put it back.
    EXPECT_STREQ(std::setlocale(LC_NUMERIC, nullptr), "C");
    EXPECT_EQ(engine::javaVm(), vm);
}
