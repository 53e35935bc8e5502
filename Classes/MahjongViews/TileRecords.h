#pragma once

#include "GuiTypes.h"

#include <vector>

// A tile as a view shows it.
struct TMAH_C
{
    BYTE mah = 0; // a face down has the code that the appearance file calls "MV_BACK"; 0: no tile
    BYTE chosen = 0;         // raised in the hand
    BYTE disabled = 0;       // greyed, takes no touch
    BYTE joker = 0;          // the game's n-th joker, from 1; 100: its mark plays
    std::vector<BYTE> extra; // stays inside the client, no event carries it

    void reset() { *this = TMAH_C(); }
    bool operator==(const TMAH_C& other) const = default;
};

// A meld as a view shows it: the rules engine's TCOMB, with a screen position for the seat.
struct TCOMB_C
{
    std::vector<TMAH_C> mahs;
    std::vector<TMAH_C> patmahs;
    std::vector<TMAH_C> takemahs; // taken from another seat
    int16_t local = 0;            // screen position of that seat, -1: nothing was taken
    BYTE flag = 0;                // CombFlag

    void reset() { *this = TCOMB_C(); }
    bool operator==(const TCOMB_C& other) const = default;
};
