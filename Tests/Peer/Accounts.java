package com.cv.vodariro.peer;

import java.io.IOException;
import java.io.ObjectInputStream;
import java.io.ObjectOutputStream;
import java.io.Serializable;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.HashMap;
import java.util.HashSet;

/** By name, in the servers' encoding. */
final class Accounts implements Serializable {
    private static final long serialVersionUID = 2;
    private static final int GUEST_NUMBER = 1000;
    /** The robots' numbers come after the guest's. */
    private static final int FIRST_NUMBER = 2000;

    /** He plays without a name. */
    final Account guest = new Account(GUEST_NUMBER, "", Codes.toServerText("游客"));

    /** By id. Who has paid may claim his points on another evening. */
    final HashMap<String, Store.Order> orders = new HashMap<>();
    final HashSet<Store.Order> creditedOrders = new HashSet<>();

    private final HashMap<String, Account> named = new HashMap<>();

    Accounts() {
        add(Codes.toServerText("张三"), "secret-1").nickname = Codes.toServerText("测试 & 玩家");
        add("half", "secret-2").hasChosenNickname = false;
    }

    /** Those of an earlier run. A file that is damaged or of another version begins anew. */
    static Accounts from(Path file) {
        try (ObjectInputStream input = new ObjectInputStream(Files.newInputStream(file))) {
            return (Accounts) input.readObject();
        } catch (IOException | ClassNotFoundException | RuntimeException none) {
            return new Accounts();
        }
    }

    /** The former file stays until the new one is whole: the disk may be full. */
    void save(Path file) {
        Path next = Path.of(file + ".new");
        try {
            try (ObjectOutputStream output = new ObjectOutputStream(Files.newOutputStream(next))) {
                output.writeObject(this);
            }
            Files.move(next, file, StandardCopyOption.ATOMIC_MOVE);
        } catch (IOException failure) {
            System.out.println("This evening's accounts are lost: " + failure.getMessage());
        }
    }

    /** Null for a name that nobody has. */
    Account named(String name) {
        return named.get(name);
    }

    Account add(String name, String password) {
        Account account = new Account(FIRST_NUMBER + named.size(), password, name);
        named.put(name, account);
        return account;
    }
}
