/*
 * Shows how many activities the lobby has and leads to them. create() fills the list once; later
 * commands open it, close it or go from a row to the activity's own scene. The lobby carries the
 * state between the scenes: the index being viewed and the flag that the player is coming back.
 */
#include "Activities.h"

#include "ActivityPanel.h"
#include "DataCollect.h"
#include "GuiCommands.h"
#include "ILobby.h"
#include "ISceneFlow.h"
#include "LayoutCommands.h"

void Activities::create()
{
    ILobby* lobby = ILobby::CreateLobby();
    const int count = lobby->GetActivitiesSum();
    m_layout.SetText("KW_ACTIVITY_NUM", std::to_string(count));
    m_layout.SetRender("KW_ACTIVITY_NUM_BACK", count > 0);
    if (count > 1)
        fillList(count);
    // A single activity has no filled list to come back to. With none at all the list opens and
    // shows the text for that.
    if (lobby->GetReturnFromActFlag() && count != 1)
        openList();
    lobby->SetReturnFromActFlag(false); // just this once
}

void Activities::fillList(int count)
{
    auto* list = m_layout.find<uiActivityPanel>("KW_ACTIVITY_PANEL");
    if (!list)
        return;
    list->SetActivityCount(count);
    for (int i = 0; i < count; ++i) {
        cfgActivity activity;
        // A row without data is left as it is; the others keep their index, which openActivity()
        // gets back on a click.
        if (!ILobby::CreateLobby()->GetActivityInfo(i, activity))
            continue;
        if (uiBMText* name = list->GetTextName(i))
            name->SetText(activity.name, 0);
        if (uiBMText* time = list->GetTextTime(i))
            time->SetText(activity.time, 0);
        list->ArrangeButton(i);
    }
}

void Activities::OnChildCommand(const std::string& key, UINT command, UINT lparam)
{
    if (command != GCMD_BUTTON_CLICK)
        return;
    if (key == "KW_BTN_ACTIVITY") {
        CDataCollect::sharedData()->pushFirstAct("房间", "活动");
        if (ILobby::CreateLobby()->GetActivitiesSum() == 1)
            openActivity(0);
        else
            openList();
    } else if (key == "KW_ACTIVITY_PANEL") {
        // The row's index is in the low 16 bits.
        openActivity(static_cast<int16_t>(lparam));
    } else if (key == "KW_BTN_ACTBACK") {
        close();
    }
}

void Activities::openList()
{
    m_layout.SetRender("KW_ACTIVITY_PANEL_BACK", true);
    m_layout.SetRender("KW_ACT_NOACT_TEXT", ILobby::CreateLobby()->GetActivitiesSum() == 0);
}

bool Activities::close()
{
    // SetRender() is reached only when the list is shown, so a closed one gives false.
    return m_layout.isShown("KW_ACTIVITY_PANEL_BACK") &&
           m_layout.SetRender("KW_ACTIVITY_PANEL_BACK", false);
}

void Activities::openActivity(int index)
{
    // The index has to be set before the scene changes, and when the lobby refuses it the player
    // stays here.
    if (ILobby::CreateLobby()->SetViewingActIndex(index))
        ISceneFlow::goScene(SCENE_SITE, SCENE_ACTIVITY, 0);
}
