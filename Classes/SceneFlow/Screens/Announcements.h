#pragma once

#include "GUI.h"
#include "ILobby.h"

#include <string>

class LayoutCommands;
class uiAnnouncePanel;

// The announcements of the main menu. Their panel grows out of a button and shrinks back onto it;
// the button shows how many have come.
class Announcements : public IAnnounce
{
public:
    explicit Announcements(LayoutCommands& layout) : m_layout(layout) {}

    // Once the layout is built. From now on the lobby brings its announcements.
    void create();
    // Each frame.
    void update();
    // Call it with every command of the menu's controls.
    void OnChildCommand(const std::string& key, UINT command, UINT wparam);
    // False when the panel isn't open.
    bool close();

    int OnRespAnnounce(bool show, const std::string& text) override;

private:
    void ParseAnnoucement(const std::string& text);
    void ShowAnnoucement(bool show);
    bool isOpen() const { return m_panel->GetAlpha() != 0; }
    float shrunkScale() const;

    LayoutCommands& m_layout;
    std::string m_arrived; // not shown yet
    bool m_showsOnArrival = false;
    uiAnnouncePanel* m_list = nullptr;
    GUI* m_panel = nullptr; // around the list
    GUI* m_button = nullptr;
    POINT m_home;     // of the open panel
    POINT m_onButton; // of the closed one
    UINT m_scaling = kNoAction;
    LobbyPlace<IAnnounce, &ILobby::SetAnnounce, &ILobby::GetAnnounce> m_place;
};
