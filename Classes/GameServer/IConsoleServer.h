#pragma once

#include "IGameLogic.h"

#include <memory>

// What the game tells a table that runs in this process.
class IConsoleServer
{
public:
    static int GetMaxPlayerCount() { return 4; }
    static int GetMinPlayerCount() { return 4; }
    static std::unique_ptr<IGameLogic> CreateGameLogic();
    static void GetGameRule(std::string& rule);
};
