#pragma once

#include "SceneCommon.h"
#include "uiRoot.h"

// Stands before an offline table, which takes a moment to build.
class uiLoading : public uiRoot
{
public:
    uiLoading() : uiRoot(SCENE_LOADING) {}
    BOOL OnUpdate(FLOAT dt) override;

private:
    int m_frames = 0;
};

class SceneLoading : public SceneOf<uiLoading, SCENE_LOADING>
{
public:
    ~SceneLoading() override;
};
