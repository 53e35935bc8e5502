#pragma once

#include "GUI.h"

class CBinder;

// Moves a focus ring over the controls of a layout with the keys of a TV remote.
class uiTVTool : public GUI
{
public:
    static uiTVTool* CreateOneTVTool(CBinder* /*root*/) { return nullptr; }
    void AppendTVGui(GUI*, LONG) {}
    void RemoveTVGui(GUI*) {}
    void SetKeyFocusGui(GUI*) {}
    GUI* GetKeyFocusGui() const { return nullptr; }
    void SetCircleFocusGui(GUI*) {}
    GUI* GetCircleFocusGui() const { return nullptr; }
    void EnableTVKey(BOOL, LONG) {}
    void AutoChooseFocus() {}
};
