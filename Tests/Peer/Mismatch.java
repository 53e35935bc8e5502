package com.cv.vodariro.peer;

import java.util.Objects;

/** Something in a client's message that a real server would refuse. Ends the run as failed. */
final class Mismatch extends RuntimeException {
    private static final long serialVersionUID = 1;

    Mismatch(String whatIsWrong) {
        super(whatIsWrong, null, false, false);
    }

    static void check(String field, Object expected, Object found) {
        if (!Objects.equals(expected, found)) {
            throw new Mismatch(field + " is \"" + found + "\" instead of \"" + expected + "\"");
        }
    }

    static void unless(boolean isRight, String whatIsWrong) {
        if (!isRight) {
            throw new Mismatch(whatIsWrong);
        }
    }
}
