#pragma once

#include <vector>

class Stage;

// Name, score and face of the player himself, as most screens show them.
void player(Stage& stage);

// What a player meets on the way to an online table.
struct LobbyState
{
    const char* name;
    const char* layout;
    void (*fill)(Stage& stage);
};
const std::vector<LobbyState>& lobbyStates();
