#pragma once

#include "GuiTypes.h"

// What a node tells its owner with SendChildCommand. (w, l) are the two parameters, 0 where
// nothing is said; "node" is the sender itself, as a pointer.
enum GUI_COMMAND : UINT {
    // Touches.
    GCMD_MOUSE_ENTER = 33,
    GCMD_MOUSE_LEAVE = 35,
    GCMD_MOUSE_LBUTTON = 36, // w: MouseState

    // Animations, actions and paths have come to their end.
    GCMD_ANI_FRAME = 224,
    GCMD_MOVE_FINISHED = 240,   // w: node, 0 for a queued path
    GCMD_FADE_FINISHED = 241,   // w: node, l: 1 faded in, 0 out
    GCMD_SCALE_FINISHED = 242,  // w: node, l: 1 for two steps in a row
    GCMD_ROTATE_FINISHED = 243, // w: node
    GCMD_TINT_FINISHED = 244,   // w: node
    GCMD_SIZE_FINISHED = 245,   // w: node
    GCMD_BLINK_FINISHED = 246,  // w: node
    GCMD_ACTION_FINISHED = 247, // w: node; sequences built outside the base sprite

    // Edits and the soft keyboard.
    GCMD_EDIT_ATTACH_IME = 529,    // w: node
    GCMD_KEYBOARD_DID_HIDE = 530,  // w: node
    GCMD_KEYBOARD_WILL_SHOW = 531, // w: node
    GCMD_KEYBOARD_WILL_HIDE = 532, // w: node

    // Controls.
    GCMD_BUTTON_CLICK = 544, // browse panels: w 2, l the entry's index
    GCMD_CHECK_CHANGED = 545,
    GCMD_RADIO_CHANGED = 546,
    GCMD_HORZ_SCROLL = 560,
    GCMD_VERT_SCROLL = 561,
    GCMD_LIST_ITEM = 624,
    GCMD_LIST_OPEN = 1088,
    GCMD_LIST_DELETE = 1090,
    GCMD_CLOCK_TIMEOUT = 1106, // w: clock id
    GCMD_MSGBOX_TIMEOUT = 1107,
    GCMD_CARDS_CHOSEN = 1121, // w: id of the list's row

    // Card rows.
    GCMD_CARDS_SIZE = 2024,
    GCMD_CARD_MOVED = 2025,
    GCMD_CARDS_FLY_END = 2026, // l: notify id
    GCMD_CARDS_BANDED = 2027,
    GCMD_CARD_ENTER = 2028,
    GCMD_CARDS_SORT_STEP = 2029, // w: step, l: notify id
    GCMD_CARD_CLICK = 2030,
    GCMD_CARDS_DROPPED = 2031,

    // Mahjong tile views.
    GCMD_COMB_CHOSEN = 1531, // w: what the touch did (33, 35, 36), l: the meld, a const TCOMB_C*
    GCMD_MAH_OUT = 1544,     // w: OUT_GESTURE, l: tile
    GCMD_MAH_FLY_END = 1548, // w: the hand view, l: 1 after a sort
    GCMD_DEAL_END = 1549,    // w: the seat view
    GCMD_SORT_END = 1550,    // w: the seat view
    GCMD_MAH_CHOSEN = 1551   // w: 1 chosen, 0 no more, l: tile
};

// Sent with SendCommand to a control when the TV remote's focus reaches it (l 0, w: the TV_MOVE that
// led there) or leaves (l 1).
inline constexpr UINT GCMD_TV_FOCUS = 1023;

// What a touch did, in OnMouseLButton and GCMD_MOUSE_LBUTTON.
enum MouseState : UINT {
    MOUSE_UP = 0,
    MOUSE_DOWN = 1,
    MOUSE_CLICK = 2, // lifted on the node that took the down
    MOUSE_CANCELLED = 4
};
