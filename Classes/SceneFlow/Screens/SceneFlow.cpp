#include "SceneFlow.h"

#include "DataCollect.h"
#include "ExitState.h"
#include "ILobby.h"
#include "ITV.h"
#include "SceneCommon.h"
#include "Scenes.h"

#include "Log.h"

#include <algorithm>
#include <utility>

using engine::Director;

// ---- The moves

namespace {

enum class How { Replace, Push, Pop, OfflineTable, RoomList };

} // namespace

struct CSceneFlow::Move
{
    int from;
    int to;
    How how;
    int screen = 0; // when another one than "to" is shown
};

const CSceneFlow::Move* CSceneFlow::find(int from, int to)
{
    static constexpr Move kMoves[] = {
        {SCENE_SPLASH, SCENE_MAIN_MENU, How::Replace},

        {SCENE_MAIN_MENU, SCENE_LOGGING_IN, How::Replace},
        {SCENE_MAIN_MENU, SCENE_HELP, How::Push},
        {SCENE_MAIN_MENU, SCENE_REGISTER, How::Replace},
        {SCENE_MAIN_MENU, SCENE_SETTINGS, How::Push},
        {SCENE_MAIN_MENU, SCENE_OFFLINE_TABLE, How::OfflineTable},
        {SCENE_MAIN_MENU, SCENE_USER_INFO, How::Push},

        {SCENE_LOGGING_IN, SCENE_MAIN_MENU, How::Replace},
        {SCENE_LOGGING_IN, SCENE_REGISTER, How::Replace},
        {SCENE_LOGGING_IN, SCENE_SITE, How::Replace},
        {SCENE_HELP, SCENE_MAIN_MENU, How::Pop},
        {SCENE_REGISTER, SCENE_MAIN_MENU, How::Replace},
        {SCENE_REGISTER, SCENE_LOGGING_IN, How::Replace},
        {SCENE_ACTIVITY, SCENE_SITE, How::Replace},

        {SCENE_SETTINGS, SCENE_MAIN_MENU, How::Pop},
        {SCENE_SETTINGS, SCENE_SITE, How::Pop},
        {SCENE_SETTINGS, SCENE_ONLINE_TABLE, How::Pop},
        {SCENE_SETTINGS, SCENE_OFFLINE_TABLE, How::Pop},
        {SCENE_SETTINGS, SCENE_SOUND, How::Push},
        {SCENE_SOUND, SCENE_SETTINGS, How::Pop},

        {SCENE_SITE, SCENE_MAIN_MENU, How::Replace},
        {SCENE_SITE, SCENE_ACTIVITY, How::Replace},
        {SCENE_SITE, SCENE_SETTINGS, How::Push},
        {SCENE_SITE, SCENE_ROOM, How::Replace},
        {SCENE_SITE, SCENE_STORE, How::Push},
        {SCENE_SITE, SCENE_USER_INFO, How::Push},
        {SCENE_ROOM, SCENE_STORE, How::Push},
        {SCENE_ROOM, SCENE_ONLINE_TABLE, How::Replace}, // also from the room list

        {SCENE_STORE, SCENE_SITE, How::Pop},
        {SCENE_STORE, SCENE_ROOM, How::Pop},
        {SCENE_STORE, SCENE_ONLINE_TABLE, How::Pop},
        {SCENE_STORE, SCENE_USER_INFO, How::Push},
        {SCENE_USER_INFO, SCENE_MAIN_MENU, How::Pop},
        {SCENE_USER_INFO, SCENE_SETTINGS, How::Pop},
        {SCENE_USER_INFO, SCENE_SITE, How::Pop},
        {SCENE_USER_INFO, SCENE_STORE, How::Pop},

        {SCENE_LOADING, SCENE_OFFLINE_TABLE, How::Replace},
        {SCENE_ONLINE_TABLE, SCENE_MAIN_MENU, How::Replace},
        {SCENE_ONLINE_TABLE, SCENE_SETTINGS, How::Push},
        {SCENE_ONLINE_TABLE, SCENE_ROOM, How::Replace, SCENE_SITE},
        {SCENE_ONLINE_TABLE, SCENE_STORE, How::Push},
        {SCENE_OFFLINE_TABLE, SCENE_MAIN_MENU, How::Push},
        {SCENE_OFFLINE_TABLE, SCENE_LOGGING_IN, How::Push},
        {SCENE_OFFLINE_TABLE, SCENE_SETTINGS, How::Push},
        {SCENE_OFFLINE_TABLE, SCENE_OFFLINE_TABLE, How::Replace}, // a fresh table

        {SCENE_RECONNECT, SCENE_SITE, How::RoomList},
    };
    const auto* move = std::ranges::find_if(
        kMoves, [&](const Move& row) { return row.from == from && row.to == to; });
    return move == std::end(kMoves) ? nullptr : move;
}

CSceneFlow& CSceneFlow::instance()
{
    static CSceneFlow& flow = *new CSceneFlow; // the game may still move while it ends
    return flow;
}

void CSceneFlow::init()
{
    m_shown.clear();
    removePreScene();
    ISceneFlow::SetNavigator(this);
    g_lpLobby = ILobby::CreateLobby();
    CDataCollect* analytics = CDataCollect::sharedData();
    analytics->pushTimePoint1("启动");
    analytics->pushSceneFlow("启动");
    ISceneFlow::LoadSceneFlowXml();
    analytics->onAppStart();
    push(SCENE_SPLASH);
    exitstate::countLastRun();
}

void CSceneFlow::goScene(int from, int to)
{
    const Move* move = find(from, to);
    if (!move) {
        engine::logf("There is no way from screen %d to screen %d", from, to);
        return;
    }
    const engine::Scene* running = Director::instance().runningScene();
    auto* screen = running && !running->children().empty()
                       ? dynamic_cast<SceneCommon*>(running->children().front())
                       : nullptr;
    const bool leavesTable = from == SCENE_ONLINE_TABLE && move->how == How::Replace;
    if (leavesTable)
        ILobby::CreateLobby()->LeaveGame(); // while there is time: on a TV box the game ends here
    if (screen && leavesTable && ITV::isTV())
        return screen->menuCloseCallback(nullptr);
    const bool isThere = from == SCENE_RECONNECT && m_shown.back() == SCENE_SITE;
    if (screen && !isThere)
        screen->leave();

    int target = move->screen ? move->screen : to;
    if (from == SCENE_SPLASH && ITV::isTV())
        target = SCENE_SITE; // another program has logged the player in
    // A screen that was covered still goes back to where it was opened from.
    if (move->how != How::Pop || target == SCENE_SITE)
        m_from[target] = from;
    if (leavesTable && to == SCENE_MAIN_MENU)
        ILobby::CreateLobby()->LeaveRoom(); // its questions would follow into the next game
    // A screen may have been made ahead for a login or a table that was given up. It must not be
    // used for the next one.
    if (to == SCENE_MAIN_MENU && from != SCENE_SPLASH)
        removePreScene();

    switch (move->how) {
    case How::Replace:
        replace(target);
        break;
    case How::Push:
        push(target);
        break;
    case How::Pop:
        pop();
        break;
    case How::OfflineTable:
        openOfflineTable();
        break;
    case How::RoomList:
        returnToRoomList();
        break;
    }
    if (to == SCENE_SITE)
        CDataCollect::sharedData()->pushSceneFlow("房间");
}

int CSceneFlow::cameFrom(int scene) const
{
    const auto found = m_from.find(scene);
    return found == m_from.end() ? 0 : found->second;
}

bool CSceneFlow::takeRelinkRequest()
{
    return std::exchange(m_relinks, false);
}

// ---- The stack of scenes

void CSceneFlow::replace(int screen)
{
    if (const engine::Ref<engine::Scene> scene = take(screen)) {
        Director::instance().replaceScene(scene.get());
        m_shown.back() = screen;
    }
}

void CSceneFlow::push(int screen)
{
    if (const engine::Ref<engine::Scene> scene = take(screen)) {
        Director::instance().pushScene(scene.get());
        m_shown.push_back(screen);
    }
}

void CSceneFlow::pop()
{
    if (m_shown.size() < 2)
        return;
    Director::instance().popScene();
    m_shown.pop_back();
}

// The menu may have been opened over a table: the hand goes on there.
void CSceneFlow::openOfflineTable()
{
    if (m_shown.size() > 1 && m_shown[m_shown.size() - 2] == SCENE_OFFLINE_TABLE)
        return pop();
    replace(SCENE_LOADING);
}

// The player is asked wherever he is when the connection breaks. What was opened over the table or
// the room list goes with it; an offline table stays below.
void CSceneFlow::returnToRoomList()
{
    m_relinks = true;
    constexpr int kOpenedOver[] = {SCENE_SETTINGS, SCENE_SOUND, SCENE_STORE, SCENE_USER_INFO,
                                   SCENE_HELP};
    while (m_shown.size() > 1 && std::ranges::count(kOpenedOver, m_shown.back()))
        pop();
    if (m_shown.back() == SCENE_OFFLINE_TABLE)
        push(SCENE_SITE);
    else if (m_shown.back() != SCENE_SITE)
        replace(SCENE_SITE);
}

// ---- Scenes that are made ahead

void CSceneFlow::preScene(int from, int to)
{
    if (m_prepared || !find(from, to))
        return;
    m_from[to] = from;
    m_preparedScreen = to;
    m_prepared = makeScene(to);
}

engine::Ref<engine::Scene> CSceneFlow::take(int screen)
{
    engine::Ref<engine::Scene> prepared = std::exchange(m_prepared, {});
    return prepared && m_preparedScreen == screen ? prepared : makeScene(screen);
}

void CSceneFlow::removePreScene()
{
    m_prepared = {};
}
