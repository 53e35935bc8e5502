#pragma once

#include "Application.h"

// What the game does when it starts, when the player turns to something else and when he is back.
class AppDelegate : public engine::Application
{
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
};
