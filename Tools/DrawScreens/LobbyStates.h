#pragma once

#include <vector>

class Stage;

// What a player meets on the way to an online table.
struct LobbyState
{
    const char* name;
    const char* layout;
    void (*fill)(Stage& stage);
};
const std::vector<LobbyState>& lobbyStates();
