/*
 * Feeds key presses and frame times by hand to a single screen and checks which keys reach its
 * focused control. The control writes down the keys it hears, so one string shows both what came
 * through and what was dropped.
 */
#include "SceneCommon.h"

#include "GUI.h"

#include "Director.h"
#include "Input.h"

#include <gtest/gtest.h>

namespace {

// What stands under the ring of the TV remote.
struct Focus : GUI
{
    // Takes the focus as soon as it is made, so that the screen's keys come here.
    BOOL OnCreate(LONG, LONG) override
    {
        SetKeyFocus();
        return TRUE;
    }
    void OnKeyDown(UINT key, UINT) override { heard += std::to_string(key) + " "; }
    std::string heard;
};

} // namespace

TEST(SceneCommonTest, TheSecondOkOfADoubleOneIsLost)
{
    constexpr int NO_RESOURCES = 99;
    engine::Director& director = engine::Director::instance();
    ASSERT_TRUE(director.openWindow(960, 640, engine::Director::Display::OffScreen));
    auto* const screen = CBaseScene::make<SceneOf<Focus, NO_RESOURCES>>();
    const auto scene = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    scene->addChild(screen);
    director.runScene(scene.get());
    const std::string& heard = static_cast<Focus*>(screen->GetRootGui())->heard;
    const auto press = [&](engine::Key key, float seconds) {
        engine::Input::keyPressed(key);
        director.frame(seconds);
    };
    director.frame(0.1f);
    director.frame(0.4f); // a new screen has to be read first
    press(engine::KeyCentre, 0.1f);
    press(engine::KeyEnter, 0.1f);
    press(engine::KeyRight, 0.2f);
    // 23 stands for the centre key and 22 for the right one; Enter, pressed one frame of 0.1 s
    // after the centre key, left nothing.
    EXPECT_EQ(heard, "23 22 ");
    press(engine::KeyCentre, 0.1f);
    EXPECT_EQ(heard, "23 22 23 ");
    screen->leave();
    press(engine::KeyRight, 0.1f);
    EXPECT_EQ(heard, "23 22 23 ") << "the next screen is on its way";
    director.closeWindow();
}
