#pragma once

#include "BaseScene.h"
#include "ISceneFlow.h"
#include "MsgBoxInvoke.h"

// What every screen but the splash has in common: its resources, the question before the game ends,
// and the shaking of the phone. What it shows and does is its root's (uiRoot).
class SceneCommon : public CBaseScene, public MsgBoxListern
{
public:
    virtual int GetSceneID() const = 0; // SceneId

    // The navigator has chosen another screen. Until this one is entered again it hears nothing, so
    // that a second touch can't choose once more.
    void leave();

    // Ends the game in order.
    void menuCloseCallback(engine::Object* sender) override;
    void OnMessageBoxNotify(int boxId, int button) override;

    BOOL init() override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void update(float dt) override;
    void keyBackClicked() final;
    void onKeyDown(int key, int modifier) override;
    void didAccelerate(const engine::Acceleration& sample) override;

protected:
    virtual void OnBackKey(); // asks whether to end the game
    virtual void onShake() {}

private:
    bool m_isLeft = false;
    double m_x = 0; // of the last sample, in g
    double m_y = 0;
    double m_z = 0;
    int32_t m_sampleTick = 0;
};

// The scene class of a screen that is only its root.
template <class Root, int Id> class SceneOf : public SceneCommon
{
public:
    int GetSceneID() const override { return Id; }
    GUI* CreateRootGui() override { return new Root; }

protected:
    Root* root() const { return static_cast<Root*>(GetRootGui()); }
};
