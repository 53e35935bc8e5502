package com.cv.vodariro.peer;

import java.io.Serializable;
import java.util.Arrays;

/** What the servers keep of a player from one login to the next. */
final class Account implements Serializable {
    private static final long serialVersionUID = 1;

    /** In the servers' encoding. */
    String nickname;
    boolean hasChosenNickname = true;
    int points = 10_000;
    /** By how they ended for him: won, lost, drawn, fled. */
    int[] games = {3, 1, 0, 0};

    private final byte[] salt = Codes.newKey(16);
    private final byte[] lock;

    Account(String password, String nickname) {
        this.nickname = nickname;
        lock = Codes.lock(password, salt);
    }

    boolean opensWith(String password) {
        return Arrays.equals(lock, Codes.lock(password, salt));
    }
}
