/*
 * Calls the native functions of the Java view as the platform would, with neither screen nor
 * sound, and checks that a second init keeps the running game and that pausing and the final run
 * take effect.
 */
#include "Application.h"
#include "Director.h"
#include "Files.h"
#include "GameViewNatives.h"

#include <gtest/gtest.h>

#include <cstdlib>

using engine::Application;
using engine::Director;

TEST(GameViewTest, StartsTheGameOnceAndRunsIt)
{
    // SDL reads both when it opens its devices, so they have to be set before init.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    Director& director = Director::instance();
    Java_com_cv_vodariro_GameView_init(nullptr, nullptr, 320, 200);
    director.frame(0.1f);
    const engine::Scene* scene = director.runningScene();
    const Application* application = Application::instance();
    ASSERT_NE(scene, nullptr);
    ASSERT_NE(application, nullptr);
    EXPECT_EQ(director.windowSize(), (engine::Size{320, 200}));

    // The surface was lost and made anew.
    const auto picture = director.picture();
    // Had the game been started again, the picture, scene and application compared here would be
    // others.
    Java_com_cv_vodariro_GameView_init(nullptr, nullptr, 320, 200);
    EXPECT_EQ(director.picture(), picture);
    director.frame(0.1f);
    EXPECT_EQ(director.runningScene(), scene);
    EXPECT_EQ(Application::instance(), application);

    Application::instance()->applicationDidEnterBackground();
    EXPECT_TRUE(director.paused());
    Application::instance()->applicationWillEnterForeground();
    EXPECT_FALSE(director.paused());

    // Comes last, as the window is gone when it returns.
    Java_com_cv_vodariro_GameView_run(nullptr, nullptr, 3, nullptr);
    EXPECT_FALSE(director.hasWindow());
}
