#pragma once

#include "GuiTypes.h"

#include <string>

class LayoutCommands;

// The matches on the screen of the rooms: what they are, and a form to sign up for them with a
// phone number.
class MatchSignUp
{
public:
    explicit MatchSignUp(LayoutCommands& layout) : m_layout(layout) {}

    // Once the layout is built. Asks whether the player has signed up already.
    void create();
    // Call it with every command of the screen's controls.
    void OnChildCommand(const std::string& key, UINT command);
    // Closes what lies in front. False when nothing is open.
    bool close();
    // Before a match: opens the form for who hasn't signed up, once a day and user. True when it is
    // open now.
    bool offer();

private:
    static bool IsShowMatchInfo();
    void ShowSignUp(bool show);
    void showMatchInfo(bool show);
    void signUp();

    LayoutCommands& m_layout;
};
