// Draws the layouts off screen as windows of every shape show them:
//     DrawScreens FOLDER [WIDTHxHEIGHT] [KEY...]

#include "BaseScene.h"
#include "CfgUI.h"
#include "GUI.h"

#include "Director.h"
#include "Files.h"

#include <cstdio>
#include <cstdlib>
#include <memory>

int main(int count, char** arguments)
{
    int w = std::atoi(arguments[3]), h = std::atoi(arguments[4]);
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    auto& director = engine::Director::instance();
    if (!director.openWindow(w, h, engine::Director::Display::OffScreen))
        return 1;
    CBaseScene* screen = CBaseScene::node();
    const auto scene = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    scene->addChild(screen);
    director.runScene(scene.get());
    director.frame(1.0f / 60);
    for (int i = 6; i < count; ++i)
        GUI::LoadRes(arguments[i]);
    std::unique_ptr<CCfgUI> layout(CCfgUI::CreateOneCfgUI());
    if (!layout->CreateCfgUI(arguments[1], arguments[5], screen->GetRootGui()) ||
        !layout->UpdateCfgUI(arguments[1], arguments[5], ""))
        return 1;
    for (int i = 0; i < 5; ++i)
        director.frame(1.0f / 60);
    director.savePicture(arguments[2]);
}
