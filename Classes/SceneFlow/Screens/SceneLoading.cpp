#include "SceneLoading.h"

#include "SysFunc.h"

BOOL uiLoading::OnUpdate(FLOAT /*dt*/)
{
    // Building the table stops the frames for a moment, so the picture that says "loading" has to
    // be on the screen before.
    constexpr int kSignFrame = 4;
    ++m_frames;
    if (m_frames == kSignFrame)
        SysFunc::AddLoadingView(GetGuiW() / 2, GetGuiH() / 2, 0);
    else if (m_frames == kSignFrame + 1)
        ISceneFlow::goScene(SCENE_LOADING, SCENE_OFFLINE_TABLE, 0);
    return TRUE;
}

SceneLoading::~SceneLoading()
{
    SysFunc::RemoveLoadingView();
}
