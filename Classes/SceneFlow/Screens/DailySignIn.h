#pragma once

#include "GuiTypes.h"

#include <optional>
#include <string>
#include <vector>

class GUI;
class LayoutCommands;

// The daily sign-in on the screen of the rooms: a button that blinks until the player has signed
// in, and a panel with what the first five days in a row bring.
//
// It takes two questions. StartSignIn asks the lobby for a fresh session, which the web service
// wants to see; then comes the sign-in itself.
class DailySignIn
{
public:
    // What signing in has brought.
    struct Result
    {
        int date = 0; // as SysFunc::GetToday
        bool signedToday = false;
        int times = 0;
        int todaySend = 0;
        int allSend = 0;
        std::string message;
        int rankNumber = 0;
        int rankAward = 0;
    };

    explicit DailySignIn(LayoutCommands& layout) : m_layout(layout) {}

    // Once the layout is built.
    void create();
    // The screen may be older than the player's record, which has the number he signs in with.
    void OnUserInfo();
    // Call it with every command of the screen's controls.
    void OnChildCommand(const std::string& key, UINT command, UINT wparam);

    // False when neither the panel nor the sign for waiting is open.
    bool close();

    // Also called for the sessions that others have asked for.
    void OnReqTempSession(bool ok);
    // Code 0 is a success. True when the player has got his points.
    bool OnRespSignIn(int code, const Result& result);

private:
    const Result* resultOfToday();
    void keep(const Result& result);
    void StartSignIn();
    void ShowSigninPanel();
    void showDay(int day, const Result& result);
    void showRank(const Result& result);
    void blink(const std::string& key, bool on);

    LayoutCommands& m_layout;
    std::optional<Result> m_result;
    bool m_isQuiet = false; // the player didn't wait for the answer
    bool m_isAsked = false; // signs in as soon as the session has come
    std::vector<GUI*> m_rankDigits;
};
