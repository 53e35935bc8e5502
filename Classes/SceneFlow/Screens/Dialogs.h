#pragma once

#include "Geometry.h"

#include <functional>
#include <string>
#include <vector>

// What a phone's system shows over a game, drawn in the game's own design on the director's
// overlay: boxes, a sign that something takes its time and, for the vibration, a shake. Without a
// window nothing happens.
class Dialogs
{
public:
    // Boxes never block. Of several the newest lies in front and takes all touches and keys. The
    // last of the buttons refuses, or the first one if that is "取消": Back presses it, and in a
    // row it stands at the left. Without captions there is one button. answer gets the number of
    // the button, from 0, once the box has gone.
    static void ask(const std::string& title, const std::string& message,
                    const std::vector<std::string>& buttons, std::function<void(int)> answer);
    // The centre in the view. There is one sign: showing it again moves it.
    static void showLoading(engine::Point centre);
    static void hideLoading();
    static void shake(float seconds);
};
