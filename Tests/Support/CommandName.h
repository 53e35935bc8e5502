/*
 * Turns a command number into the text of its constant without the GCMD_ prefix; the macro makes
 * each case and its text from one word, so the two can't differ.
 */
#pragma once

#include "GuiCommands.h"

#include <string>

// "BUTTON_CLICK" for GCMD_BUTTON_CLICK: what tests write down when a control tells something.
inline std::string commandName(UINT id)
{
#define NAMED(name)                                                                                \
    case GCMD_##name:                                                                              \
        return #name
    switch (id) {
        NAMED(MOUSE_LBUTTON);
        NAMED(BUTTON_CLICK);
        NAMED(HORZ_SCROLL);
        NAMED(VERT_SCROLL);
        NAMED(LIST_OPEN);
        NAMED(LIST_DELETE);
        NAMED(CLOCK_TIMEOUT);
        NAMED(MSGBOX_TIMEOUT);
        NAMED(CARDS_CHOSEN);
        NAMED(CARDS_SIZE);
        NAMED(CARDS_FLY_END);
        NAMED(CARDS_BANDED);
        NAMED(CARDS_SORT_STEP);
        NAMED(CARD_CLICK);
        NAMED(CARDS_DROPPED);
        NAMED(COMB_CHOSEN);
        NAMED(MAH_OUT);
    default:
        // A command not listed above comes out as its decimal number, so a log entry still tells
        // it apart.
        return std::to_string(id);
    }
#undef NAMED
}
