/*
 * Makes a scene, hangs it under the host node and only then hands its root to OnFrameworkInit,
 * whose result is not used.
 */
#include "BaseWnd.h"

#include "BaseScene.h"

RuntimeClassInfo* BaseWnd::GetThisClassInfo()
{
    static RuntimeClassInfo classBaseWnd{"BaseWnd", sizeof(BaseWnd), &classBaseWnd};
    return &classBaseWnd;
}

CBaseScene* BaseWnd::Create(void* host)
{
    CBaseScene* scene = host ? CBaseScene::node() : nullptr;
    if (!scene)
        return nullptr;
    static_cast<engine::Node*>(host)->addChild(scene);
    OnFrameworkInit(scene->GetRootGui());
    return scene;
}
