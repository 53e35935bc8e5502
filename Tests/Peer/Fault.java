package com.cv.vodariro.peer;

import java.util.Locale;

/** Troubles that can be switched on and off. Their names are written in small letters with "-". */
enum Fault {
    /** The client is asked to encrypt in a way that it doesn't know. */
    OTHER_ENCRYPTION,
    /** The lobby server wants a newer client. */
    OLD_CLIENT,
    /** Nobody may log in without a name. */
    NO_NAMELESS,
    NO_GUESTS,
    /** The room list is one byte longer than announced. */
    LIST_SIZE,
    /** No temporary session is given. */
    NO_SESSION,
    /** The lobby server closes the connection itself, right after its last answer. */
    HANG_UP,
    /** The room servers hang up at once. */
    NO_ROOMS,
    /** The first room server hangs up at once. */
    ONE_ROOM_SERVER,
    /** The first room server has no seat left. */
    FULL,
    /** Who has chosen a room is advised to take any other. */
    CROWDED,
    /** Players choose their seats. */
    CHOSEN_SEATS,
    /** Every byte travels alone. */
    SINGLE_BYTES,
    /** Nobody may sign in today. */
    NO_SIGN_IN,
    /** Web services fail. */
    STATUS_500,
    /** Web services answer when this is over. */
    SILENCE;

    static Fault named(String name) {
        return valueOf(name.toUpperCase(Locale.ROOT).replace('-', '_'));
    }
}
