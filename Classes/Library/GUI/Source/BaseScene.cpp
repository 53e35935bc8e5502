#include "BaseScene.h"

#include "BaseSprite.h"
#include "GUI.h"

#include "Director.h"

namespace {

// The tree is updated before whatever uses the engine's normal priority.
constexpr int kUpdatePriority = -10;

} // namespace

// Nodes may outlive the scene, and they must not use it any more.
CBaseScene::~CBaseScene()
{
    if (CBaseSprite* root = rootSprite())
        root->InitRootScene(nullptr);
}

CBaseSprite* CBaseScene::rootSprite() const
{
    return m_rootGui ? m_rootGui->GetBaseSprite() : nullptr;
}

BOOL CBaseScene::init()
{
    if (!initLayer())
        return FALSE;
    scheduleUpdate(kUpdatePriority);
    const engine::Size window = engine::Director::instance().windowSize();
    const auto w = static_cast<LONG>(window.width);
    const auto h = static_cast<LONG>(window.height);
    GUI* root = CreateRootGui();
    if (!root)
        return FALSE;
    if (!root->Create("Root", w, h, nullptr, nullptr)) {
        delete root;
        return FALSE;
    }
    m_rootGui = root;
    addChild(rootSprite());
    rootSprite()->setGLNodePos({static_cast<float>(w / 2), static_cast<float>(h - h / 2)});
    rootSprite()->InitRootScene(this);
    root->OnCreate(w, h);
    setTouchEnabled(true);
    setKeypadEnabled(true);
    return TRUE;
}

GUI* CBaseScene::CreateRootGui()
{
    return new GUI;
}

void CBaseScene::menuCloseCallback(engine::Object* /*sender*/)
{
    engine::Director::instance().end();
}

void CBaseScene::onEnterTransitionDidFinish()
{
    Layer::onEnterTransitionDidFinish();
    m_purgePending = true;
}

void CBaseScene::update(float dt)
{
    if (m_purgePending) {
        m_purgePending = false;
        engine::Director::instance().purgeCachedData();
    }
    if (CBaseSprite* root = rootSprite())
        root->OnUpdate(dt);
}

// ---- Keys

void CBaseScene::onKeyDown(int key, int modifier)
{
    if (m_keyFocus)
        m_keyFocus->OnKeyDown(static_cast<UINT>(key), static_cast<UINT>(modifier));
}

void CBaseScene::onKeyUp(int key, int modifier)
{
    if (m_keyFocus)
        m_keyFocus->OnKeyUp(static_cast<UINT>(key), static_cast<UINT>(modifier));
}

void CBaseScene::onChar(int code, int modifier)
{
    if (m_keyFocus)
        m_keyFocus->OnChar(static_cast<UINT>(code), static_cast<UINT>(modifier));
}

// ---- Touches: one finger plays, the others of the set are left out.

CBaseSprite* CBaseScene::rootFor(const engine::TouchSet& touches) const
{
    CBaseSprite* root = touches.empty() ? nullptr : rootSprite();
    if (root)
        CBaseSprite::ms_pTouches = (*touches.begin())->location();
    return root;
}

void CBaseScene::touchesBegan(const engine::TouchSet& touches)
{
    if (const engine::Ref<CBaseSprite> root = rootFor(touches)) {
        root->cursorDown(**touches.begin());
        root->touchBegan(**touches.begin());
    }
}

void CBaseScene::touchesMoved(const engine::TouchSet& touches)
{
    if (const engine::Ref<CBaseSprite> root = rootFor(touches)) {
        CBaseSprite::leaveCursors();
        CBaseSprite::dragTo(**touches.begin());
        root->touchMoved(**touches.begin());
    }
}

void CBaseScene::touchesEnded(const engine::TouchSet& touches)
{
    const engine::Ref<CBaseSprite> root = rootFor(touches);
    if (!root)
        return;
    const engine::Touch& touch = **touches.begin();
    root->cursorUp(touch);
    root->touchEnded(touch);
    const engine::Point at = touch.location();
    const engine::Size window = engine::Director::instance().windowSize();
    if (at.x < 0 || at.x > window.width || at.y < 0 || at.y > window.height)
        CBaseSprite::cancelFocus(at);
    CBaseSprite::ms_mapCursors.clear();
    CBaseSprite::dropDragged();
}

void CBaseScene::touchesCancelled(const engine::TouchSet& touches)
{
    if (CBaseSprite* root = rootFor(touches))
        root->touchCancelled(**touches.begin());
}
