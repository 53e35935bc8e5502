#pragma once

#include "SceneCommon.h"
#include "uiRoot.h"

#include "SettingsPanel.h"

// The settings, opened over the main menu, the room list or a table.
class uiSet : public uiRoot
{
public:
    uiSet();

    BOOL OnCreate(LONG width, LONG height) override;
    void goBack();

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    SettingsPanel m_panel;
};

class SceneSet : public SceneOf<uiSet, SCENE_SETTINGS>
{
protected:
    void OnBackKey() override { root()->goBack(); }
};
