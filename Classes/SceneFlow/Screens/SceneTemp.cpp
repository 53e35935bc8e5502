/*
 * Fills the window with a still picture while the game starts, and goes on to the main menu in the
 * first update after its own transition has finished.
 */
#include "SceneTemp.h"

#include "GUI.h"
#include "ISceneFlow.h"

#include "Director.h"
#include "Sprite.h"

#include <algorithm>

BOOL SceneTemp::init()
{
    std::string first, second;
    ISceneFlow::getSceneRes(SCENE_SPLASH, first, second);
    GUI::LoadRes(first);
    GUI::LoadRes(second);
    if (!CBaseScene::init())
        return FALSE;
    // The picture is upright, as phones are when a game starts.
    if (engine::Sprite* picture = engine::Sprite::fromFile("Default.png")) {
        const engine::Size window = engine::Director::instance().windowSize();
        const engine::Size size = picture->contentSize();
        picture->setPosition({window.width / 2, window.height / 2});
        picture->setRotation(270);
        // Turned by 270 degrees, the picture's height lies along the window's width. The larger
        // ratio leaves no gap: 640 x 960 in a window of 1136 x 640 gives max(1.18, 1) = 1.18.
        picture->setScale(std::max(window.width / size.height, window.height / size.width));
        addChild(picture, 1);
    }
    return TRUE;
}

void SceneTemp::onEnterTransitionDidFinish()
{
    CBaseScene::onEnterTransitionDidFinish();
    m_isShown = true;
}

void SceneTemp::update(float dt)
{
    CBaseScene::update(dt);
    // Clears the flag as it reads it, so the change of scene is asked for once.
    if (std::exchange(m_isShown, false))
        ISceneFlow::goScene(SCENE_SPLASH, SCENE_MAIN_MENU, 0);
}
