#pragma once

#include "GuiTypes.h"

#include <string>

class LayoutCommands;

// The activities on the screen of the rooms: a button with their number, and a list of them. Each
// is a web page on a screen of its own (uiActivity). A single one opens at once.
class Activities
{
public:
    explicit Activities(LayoutCommands& layout) : m_layout(layout) {}

    // Once the layout is built. Who comes back from an activity sees the list again.
    void create();
    // Call it with every command of the screen's controls.
    void OnChildCommand(const std::string& key, UINT command, UINT lparam);
    // False when the list isn't open.
    bool close();

private:
    void fillList(int count);
    void openList();
    static void openActivity(int index);

    LayoutCommands& m_layout;
};
