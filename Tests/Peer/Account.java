package com.cv.vodariro.peer;

import java.io.Serializable;
import java.time.LocalDate;
import java.util.Arrays;

/** What the servers keep of a player from one login to the next. */
final class Account implements Serializable {
    private static final long serialVersionUID = 2;

    /** At the tables. Clients remember by it what he has done today. */
    final int number;
    /** In the servers' encoding. */
    String nickname;
    boolean hasChosenNickname = true;
    boolean isMan = true;
    boolean hasSignedUp;
    int points = 10_000;
    /** By how they ended for him: won, lost, drawn, fled. */
    int[] games = new int[4];
    /** Null before the first one. */
    LocalDate lastPresent;

    private final byte[] salt = Codes.newKey(16);
    private final byte[] lock;

    Account(int number, String password, String nickname) {
        this.number = number;
        this.nickname = nickname;
        lock = Codes.lock(password, salt);
    }

    boolean opensWith(String password) {
        return Arrays.equals(lock, Codes.lock(password, salt));
    }
}
