/*
 * Hosts a SettingsPanel as a screen of its own: the back button and the sound button are handled
 * here, other commands go on to the panel, and leaving returns to whichever screen the flow says
 * it was entered from.
 */
#include "SceneSet.h"

#include "DataCollect.h"
#include "SceneFlow.h"

uiSet::uiSet()
    : uiRoot(SCENE_SETTINGS), m_panel(SettingsPanel::Place::SCREEN,
                                      [this](const std::string& key) { return GetCfgGui(key); })
{
}

BOOL uiSet::OnCreate(LONG width, LONG height)
{
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    // After uiRoot::OnCreate has succeeded, because the panel looks its controls up through this
    // screen's GetCfgGui.
    m_panel.InitSetScrollBar();
    m_panel.open();
    CDataCollect::sharedData()->pushTimes("进入设置");
    CDataCollect::sharedData()->pushSceneFlow("设置");
    return TRUE;
}

void uiSet::goBack()
{
    ISceneFlow::goScene(SCENE_SETTINGS, CSceneFlow::instance().cameFrom(SCENE_SETTINGS), 0);
    m_panel.close();
}

void uiSet::OnEventChildCommand(const std::string& key, UINT command, UINT wparam, UINT lparam)
{
    if (command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_CLICK && key == "KW_BTN_BACK")
        goBack();
    else if (command == GCMD_BUTTON_CLICK && key == "KW_BTN_SET_SOUND")
        ISceneFlow::goScene(SCENE_SETTINGS, SCENE_SOUND, 0);
    else
        m_panel.OnChildCommand(key, command, wparam, lparam);
}
