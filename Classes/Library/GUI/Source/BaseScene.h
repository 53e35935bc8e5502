#pragma once

#include "GuiLink.h"
#include "GuiTypes.h"

#include "Layer.h"

#include <utility>

class CBaseSprite;

// The layer that hosts a tree of GUI nodes and feeds it frames, touches and keys. Every screen
// derives from it.
class CBaseScene : public engine::Layer
{
public:
    CBaseScene() = default;
    ~CBaseScene() override;

    // Pooled, or null when init fails.
    static CBaseScene* node() { return make<CBaseScene>(); }
    // The same for a derived scene.
    template <class Scene, class... Arguments> static Scene* make(Arguments&&... arguments)
    {
        auto* scene = new Scene(std::forward<Arguments>(arguments)...);
        if (!scene->init()) {
            delete scene;
            return nullptr;
        }
        scene->autorelease();
        return scene;
    }

    // Makes the root, as large as the window, and switches touches and keys on. A derived init
    // first loads the resources that its nodes need.
    virtual BOOL init();
    // Asks for the end of the game; derived scenes save their state first.
    virtual void menuCloseCallback(engine::Object* sender);
    void onKeyDown(int key, int modifier) override;
    void onKeyUp(int key, int modifier) override;
    void onChar(int code, int modifier) override;
    // The root node, with new, not yet created.
    virtual GUI* CreateRootGui();

    GUI* GetRootGui() const { return m_rootGui; }
    // The node that hears the keys; forgotten when it leaves the tree or dies.
    void SetKeyFocus(GUI* node) { m_keyFocus = node; }
    GUI* GetKeyFocus() const { return m_keyFocus; }

    // What is shown now is new to the player: a touch that begins within the next moment is lost.
    // So it is after a scene was entered, and after something as large as the window was shown.
    // Smaller things need no call: the second touch of a double one never presses what the first
    // has brought under the finger.
    static void Rest();
    static bool IsResting();
    // About how wide a finger is, in pixels of the window.
    static float FingerWidth();

    void update(float dt) override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override;

private:
    CBaseSprite* rootSprite() const;
    // The root node for these touches, null when they are to be ignored. Also remembers where the
    // finger is.
    CBaseSprite* rootFor(const engine::TouchSet& touches) const;
    static void forgetTouch();

    GuiLink m_rootGui;
    GuiLink m_keyFocus;
    bool m_purgePending = false;
    bool m_hasTouch = false; // a finger that went down here, and counts, is still down
};
