/*
 * Turns a scene id into a scene that is ready to show. makeScene finds the id's row in a fixed
 * table, lets the row's function make the screen, and puts that screen into a new scene as its
 * child. A new screen needs its row here, or its id gives null.
 */
#include "Scenes.h"

#include "SceneActivity.h"
#include "SceneHelp.h"
#include "SceneLoading.h"
#include "SceneLogining.h"
#include "SceneMainMenu.h"
#include "SceneMainView.h"
#include "SceneRegister.h"
#include "SceneRoom.h"
#include "SceneSet.h"
#include "SceneSetSound.h"
#include "SceneSite.h"
#include "SceneStore.h"
#include "SceneTemp.h"
#include "SceneUserInfo.h"

#include "Director.h"

#include <algorithm>

namespace {

// Every screen of the game. ISceneFlow.h says what a new one needs.
struct SceneRow
{
    int id;
    CBaseScene* (*make)();
};

// Gives all screens the same function type, so that a plain pointer to it fits into a table row.
template <class Screen> CBaseScene* make()
{
    return CBaseScene::make<Screen>();
}

constexpr SceneRow kScenes[] = {
    {SCENE_MAIN_MENU, make<SceneMainMenu>},
    {SCENE_LOGGING_IN, make<SceneLogining>},
    {SCENE_HELP, make<SceneHelp>},
    {SCENE_REGISTER, make<SceneRegister>},
    {SCENE_ACTIVITY, make<SceneActivity>},
    {SCENE_SETTINGS, make<SceneSet>},
    {SCENE_SITE, make<SceneSite>},
    {SCENE_ROOM, make<SceneRoom>},
    {SCENE_STORE, make<SceneStore>},
    {SCENE_LOADING, make<SceneLoading>},
    {SCENE_ONLINE_TABLE, make<SceneOnlineTable>},
    {SCENE_OFFLINE_TABLE, make<SceneOfflineTable>},
    {SCENE_SPLASH, make<SceneTemp>},
    {SCENE_USER_INFO, make<SceneUserInfo>},
    {SCENE_SOUND, make<SceneSetSound>},
};

} // namespace

engine::Scene* makeScene(int id)
{
    const auto* row = std::ranges::find(kScenes, id, &SceneRow::id);
    CBaseScene* screen = row == std::end(kScenes) ? nullptr : row->make();
    // An unknown id and a screen that couldn't be made end alike, before a scene is allocated.
    if (!screen)
        return nullptr;
    auto* scene = new engine::Scene;
    scene->addChild(screen);
    scene->autorelease();
    return scene;
}
