#pragma once

#include "GUI.h"

// Nodes that are shown, moved or take touches after a while. An entry goes with its node.
class DelayObj
{
public:
    enum Kind { SHOW = 0, MOVE = 1, TOUCH = 2 };

    // delay counts 17 ms each, from 1 to 3600; any other does nothing.
    static void pushDelayObj(GUI* node, int32_t delay, Kind kind, int32_t x = 0, int32_t y = 0);
    static void objDelayShow(); // once a frame
};
