#pragma once

#include <string>
#include <vector>

// A message box of the platform, waiting for its answer.
struct DialogBox
{
    int number = 0;
    std::string title; // may be empty
    std::string message;
    std::vector<std::string> buttons;
};

// Draws over the game what a phone would show over it. The game calls these functions in the middle
// of its own work: show things in the next frame, and never answer a box inside the call.
class DialogHost
{
public:
    virtual ~DialogHost() = default;
    // Several boxes may be open; the newest is in front.
    virtual void showBox(const DialogBox& box) = 0;
    // The centre in window pixels, style 0 or 1. A second call moves the animation.
    virtual void showLoading(int x, int y, int style) = 0;
    virtual void hideLoading() = 0;
    // Asks for the player's attention, as the phone's vibration does.
    virtual void quake(int /*milliseconds*/) {}

    // Boxes that were opened before, and not answered, go to the new host.
    static void setDialogHost(DialogHost* host);
    // Open boxes, oldest first.
    static const std::vector<DialogBox>& openBoxes();
    // The player pressed a button, counted from 0. The game hears of it in the next frame.
    static void answer(int number, int buttonIndex);
};
