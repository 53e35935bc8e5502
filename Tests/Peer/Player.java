package com.cv.vodariro.peer;

import java.util.HashSet;
import java.util.Set;

/** Who is logged in. The servers know him by what each has given him. */
final class Player {
    static final int GAME_ID = 11;

    final boolean isGuest;
    /** A guest of the configured area; its room servers take him for a member. */
    final boolean isNameless;
    final String userId;
    final String platformId;
    final String platformNumber = "70001";
    final Account account;
    /** As he has heard it; the account may have a newer one. */
    final String nickname;
    final char sex;
    final String identity;
    final byte[] roomSession = Codes.newSession(16);

    int area;
    int number = 5001;
    private final Set<String> numbers = new HashSet<>();
    byte[] tempSession = new byte[16];

    Player(int area, String name, Account account, boolean isGuest, boolean isNameless,
            String identity) {
        renumber(area, number);
        this.account = account;
        this.isGuest = isGuest;
        this.isNameless = isNameless;
        this.identity = identity;
        userId = isGuest ? "yk5001" : name;
        platformId = isGuest ? "" : name;
        nickname = account == null ? "" : account.nickname;
        sex = account == null || account.isMan ? '1' : '0';
    }

    /** A room server gives him the number that the table knows. */
    final void renumber(int newArea, int newNumber) {
        area = newArea;
        number = newNumber;
        numbers.add(area + "." + number);
    }

    /** Requests may still be on their way with the former number. */
    void checkNumber(String itsArea, String itsNumber) {
        String found = itsArea + "." + itsNumber;
        Mismatch.unless(numbers.contains(found), "nobody has the number " + found);
    }

    /** As the services write it: "0" has no account. */
    String accountFlag() {
        return isGuest ? "0" : "1";
    }
}
