#pragma once

#include "BaseScene.h"

// The splash: the start picture, until the first screen is built.
class SceneTemp : public CBaseScene
{
public:
    BOOL init() override;
    void onEnterTransitionDidFinish() override;
    void update(float dt) override;

private:
    bool m_isShown = false;
};
