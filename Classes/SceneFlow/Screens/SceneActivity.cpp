#include "SceneActivity.h"

#include "HttpInvoke.h"
#include "SceneFlow.h"
#include "WebInvoke.h"

BOOL uiActivity::OnCreate(LONG width, LONG height)
{
    ILobby* lobby = ILobby::CreateLobby();
    if (!uiRoot::OnCreate(width, height) || lobby->GetViewingActIndex() < 0)
        return FALSE;
    m_place.take(this);
    lobby->SetSite(nullptr); // the session is for this screen
    lobby->SessionLogin();
    HttpInvoke::ObtainMatchInfo(2);
    return TRUE;
}

int uiActivity::OnReqTempSession(bool ok)
{
    ILobby* lobby = ILobby::CreateLobby();
    cfgActivity activity;
    const GUI* bar = GetCfgGui("KW_ACT_GREYBACK");
    SetRender("KW_ACT_OPENING", ok);
    if (!ok)
        MsgBoxInvoke::SysMessageBox("访问失败", "获取SessionID错误,请先返回游戏大厅,重新进入!");
    else if (bar && lobby->GetActivityInfo(lobby->GetViewingActIndex(), activity)) {
        std::string url = activity.url;
        RECT place;
        bar->GetWorldRectInScale(place);
        WebInvoke::requestWebPage(lobby->replaceUrlAttribute(url).c_str(),
                                  GetGuiH() - (place.bottom - place.top), GetGuiW(), 0, 1, 0, 0);
    }
    return 1;
}

void uiActivity::goBack()
{
    ILobby* lobby = ILobby::CreateLobby();
    lobby->SetReturnFromActFlag(true);
    lobby->SetActivity(nullptr); // this frame goes on, and may bring the session
    WebInvoke::cancelWebPage();
    ISceneFlow::goScene(SCENE_ACTIVITY, CSceneFlow::instance().cameFrom(SCENE_ACTIVITY), 0);
}

void uiActivity::OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                                     UINT /*lparam*/)
{
    if (command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_CLICK && key == "KW_BTN_BACK")
        goBack();
}
