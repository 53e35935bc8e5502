#include "SceneLoading.h"

#include "SysFunc.h"

BOOL uiLoading::OnUpdate(FLOAT /*dt*/)
{
    // The sign has to be on the screen before the table is built: that holds up the frames.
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
