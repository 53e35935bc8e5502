#include "SceneCommon.h"

#include "ExitState.h"
#include "GUI.h"
#include "TickCount.h"

#include "Director.h"
#include "Input.h"
#include "Log.h"

#include <cmath>
#include <utility>

namespace {

// How the log names the Back key, screen by screen.
constexpr std::pair<int, const char*> kBackKeys[] = {
    {SCENE_LOGGING_IN, "SceneLogining::keyBackClicked"},
    {SCENE_HELP, "SceneHelp::keyBackClicked"},
    {SCENE_REGISTER, "SceneRegister::keyBackClicked"},
    {SCENE_ACTIVITY, "SceneActivity::keyBackClicked"},
    {SCENE_SETTINGS, "SceneSet::keyBackClicked"},
    {SCENE_SITE, "SceneSite::keyBackClicked"},
    {SCENE_ROOM, "SceneRoom::keyBackClicked,But nothing happened!"},
    {SCENE_STORE, "SceneStore::keyBackClicked"},
    {SCENE_USER_INFO, "SceneUserInfo::keyBackClicked"},
    {SCENE_SOUND, "SceneSetSound::keyBackClicked"},
};

constexpr int kExitBox = 2;
constexpr double kShake = 300; // g per 10 seconds

// Whether the question is open. It stays open when the screen changes, and then the next screen
// gets the answer.
bool ms_bNotify = false;

} // namespace

BOOL SceneCommon::init()
{
    std::string first, second;
    ISceneFlow::getSceneRes(GetSceneID(), first, second);
    GUI::LoadRes(first);
    GUI::LoadRes(second);
    return CBaseScene::init();
}

void SceneCommon::leave()
{
    m_isLeft = true;
    setTouchEnabled(false);
    engine::TextInput::closeKeyboard(); // it would cover the next screen
}

void SceneCommon::onEnter()
{
    m_isLeft = false;
    CBaseScene::onEnter();
    if (ms_bNotify)
        MsgBoxInvoke::AttachListener(this, kExitBox);
}

void SceneCommon::onEnterTransitionDidFinish()
{
    CBaseScene::onEnterTransitionDidFinish();
    setTouchEnabled(true);
}

// The frame in which it is left goes on. A form that lost its focus by that would still speak up.
void SceneCommon::update(float dt)
{
    if (!m_isLeft)
        CBaseScene::update(dt);
}

void SceneCommon::keyBackClicked()
{
    if (m_isLeft || IsResting())
        return;
    Rest();
    for (const auto& [scene, line] : kBackKeys)
        if (scene == GetSceneID())
            engine::log(line);
    OnBackKey();
}

// The second OK of a double one would press what the first has brought under the ring.
void SceneCommon::onKeyDown(int key, int modifier)
{
    if (m_isLeft)
        return;
    if (key == engine::KeyCentre || key == engine::KeyEnter) {
        if (IsResting())
            return;
        Rest();
    }
    CBaseScene::onKeyDown(key, modifier);
}

void SceneCommon::OnBackKey()
{
    engine::log("SceneCommon::keyBackClicked");
    ms_bNotify = true;
    MsgBoxInvoke::SysMessageBox("", "确定退出游戏?", this, "确定|取消", kExitBox);
}

void SceneCommon::OnMessageBoxNotify(int boxId, int button)
{
    if (boxId != kExitBox)
        return;
    ms_bNotify = false;
    if (button == 0)
        menuCloseCallback(nullptr);
}

void SceneCommon::menuCloseCallback(engine::Object* /*sender*/)
{
    exitstate::setLeft();
    engine::log("Android menuCloseCallback:TalkingData was posted!");
    engine::Director::instance().end();
}

void SceneCommon::didAccelerate(const engine::Acceleration& sample)
{
    const int32_t now = GetTickCount();
    const auto passed = static_cast<uint32_t>(now) - static_cast<uint32_t>(m_sampleTick);
    if (passed == 0)
        return;
    m_sampleTick = now;
    const double change = std::hypot(sample.x - m_x, sample.y - m_y, sample.z - m_z);
    m_x = sample.x;
    m_y = sample.y;
    m_z = sample.z;
    if (change / passed * 10000 >= kShake)
        onShake();
}
