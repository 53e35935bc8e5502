#pragma once

#include "ILobby.h"

#include <cstdint>

// The kinds of account that a player can log in with. Each belongs to an area of the platform.
namespace loginaccount {

// The area and the anonymous flag of the kind go into the session cache. An unknown kind leaves
// them as they are.
void select(ILobby::USERTYPE kind);

uint32_t configuredArea();

// The player's choice outlives the program: a login without a name in the configured area, or as a
// guest when the area doesn't take such players. A guest's login leaves it alone until it succeeds.
bool isNameless();
void becomeGuest();

} // namespace loginaccount
