package com.cv.vodariro.peer;

import java.util.HashMap;
import java.util.HashSet;
import java.util.Map;
import java.util.Set;

/** Names, in the servers' encoding, and passwords. */
final class Accounts {
    private final Map<String, String> passwords = new HashMap<>(
            Map.of(Codes.toServerText("张三"), "secret-1", "half", "secret-2"));
    /** Whoever uses them has not chosen a nickname. */
    private final Set<String> incomplete = new HashSet<>(Set.of("half"));

    boolean has(String name) {
        return passwords.containsKey(name);
    }

    boolean isRight(String name, String password) {
        return password.equals(passwords.get(name));
    }

    void add(String name, String password) {
        passwords.put(name, password);
    }

    boolean isComplete(String name) {
        return !incomplete.contains(name);
    }

    void complete(String name) {
        incomplete.remove(name);
    }
}
