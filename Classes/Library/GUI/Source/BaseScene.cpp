#include "BaseScene.h"

#include "BaseSprite.h"
#include "GUI.h"

#include "Director.h"

#include <cmath>
#include <utility>

using engine::Director;

namespace {

// The tree is updated before whatever uses the engine's normal priority.
constexpr int kUpdatePriority = -10;

// The longest that a double touch pauses, in seconds.
constexpr double kDoubleTouch = 0.3;

// Both times are those of Director::time.
double restsUntil = 0;

// The last touch that wasn't lost. Kept apart from the scenes, because the one that got it may be
// gone.
struct LastTouch
{
    engine::Point began;
    engine::Point ended;
    double endedAt = 0;
} lastTouch;

bool isSamePlace(engine::Point a, engine::Point b)
{
    return std::hypot(a.x - b.x, a.y - b.y) < CBaseScene::FingerWidth();
}

bool isPartOf(const GUI* part, const GUI* whole)
{
    while (part && part != whole)
        part = part->GetParent();
    return part;
}

// Whoever touches twice means what he has touched first. By now something else may lie there: what
// the first touch has opened or uncovered, or a button that has moved. A control that only gives
// way to what it stands on is still there: a raised tile takes the touch that plays it. One that
// has left the tree since may be back with another content, like the views of tiles.
bool isMeantForAnother(engine::Point place, const CBaseSprite& root)
{
    const bool isSecond = Director::instance().time() < lastTouch.endedAt + kDoubleTouch &&
                          isSamePlace(lastTouch.began, lastTouch.ended) &&
                          isSamePlace(lastTouch.ended, place);
    if (!isSecond)
        return false;
    const GUI* before = CBaseSprite::ms_lpDown; // null once it has left the tree
    const GUI* now = root.findTaker(lastTouch.began);
    return !before || !(isPartOf(now, before) || isPartOf(before, now));
}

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
    const engine::Size window = Director::instance().windowSize();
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
    rootSprite()->setPlace({0, 0});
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
    Director::instance().end();
}

void CBaseScene::onEnter()
{
    Layer::onEnter();
    Rest();
}

void CBaseScene::onEnterTransitionDidFinish()
{
    Layer::onEnterTransitionDidFinish();
    m_purgePending = true;
}

// The finger may still be down, but its end goes to the next screen.
void CBaseScene::onExit()
{
    if (m_hasTouch) {
        engine::Touch touch(lastTouch.began, lastTouch.began);
        touchesCancelled({&touch});
    }
    Layer::onExit();
}

void CBaseScene::update(float dt)
{
    if (m_purgePending) {
        m_purgePending = false;
        Director::instance().purgeCachedData();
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

void CBaseScene::Rest()
{
    restsUntil = Director::instance().time() + kDoubleTouch;
}

bool CBaseScene::IsResting()
{
    return Director::instance().time() < restsUntil;
}

float CBaseScene::FingerWidth()
{
    return Director::instance().windowSize().height / 16;
}

CBaseSprite* CBaseScene::rootFor(const engine::TouchSet& touches) const
{
    CBaseSprite* root = touches.empty() ? nullptr : rootSprite();
    if (root)
        CBaseSprite::ms_pTouches = (*touches.begin())->location();
    return root;
}

void CBaseScene::touchesBegan(const engine::TouchSet& touches)
{
    const engine::Ref<CBaseSprite> root = rootFor(touches);
    if (!root)
        return;
    const engine::Touch& touch = **touches.begin();
    const engine::Point at = touch.location();
    m_hasTouch = !IsResting() && !isMeantForAnother(at, *root);
    if (!m_hasTouch)
        return;
    lastTouch = {.began = at};
    root->cursorDown(touch);
    root->touchBegan(touch);
}

void CBaseScene::touchesMoved(const engine::TouchSet& touches)
{
    const engine::Ref<CBaseSprite> root = rootFor(touches);
    if (!root || !m_hasTouch)
        return;
    CBaseSprite::leaveCursors();
    CBaseSprite::dragTo(**touches.begin());
    root->touchMoved(**touches.begin());
}

void CBaseScene::touchesEnded(const engine::TouchSet& touches)
{
    const engine::Ref<CBaseSprite> root = rootFor(touches);
    if (!root || !std::exchange(m_hasTouch, false))
        return;
    const engine::Touch& touch = **touches.begin();
    const engine::Point at = touch.location();
    lastTouch.ended = at;
    lastTouch.endedAt = Director::instance().time();
    root->cursorUp(touch);
    root->touchEnded(touch);
    const engine::Size window = Director::instance().windowSize();
    if (at.x < 0 || at.x > window.width || at.y < 0 || at.y > window.height)
        CBaseSprite::cancelFocus(at);
    forgetTouch();
}

void CBaseScene::touchesCancelled(const engine::TouchSet& touches)
{
    const engine::Ref<CBaseSprite> root = rootFor(touches);
    if (!root || !std::exchange(m_hasTouch, false))
        return;
    lastTouch = {};
    root->cursorCancel(**touches.begin());
    CBaseSprite::cancelFocus((*touches.begin())->location());
    forgetTouch();
}

void CBaseScene::forgetTouch()
{
    CBaseSprite::ms_mapCursors.clear();
    CBaseSprite::dropDragged();
}
