package com.cv.vodariro.peer;

import java.util.ArrayList;
import java.util.EnumSet;
import java.util.List;
import java.util.Set;
import java.util.concurrent.CompletableFuture;

/** What all servers share. One of them works at a time: each holds this object's lock. */
final class Platform {
    final Settings settings;
    final List<String> tableCommand;
    final Accounts accounts;
    /** The open connections to the room servers. */
    final List<RoomLink> roomLinks = new ArrayList<>();
    RoomList rooms;
    /** Of the last table that somebody sat at. */
    volatile CompletableFuture<Void> tableEnd = CompletableFuture.completedFuture(null);
    /** Null until somebody has logged in. */
    Player player;

    private final Set<Fault> faults = EnumSet.noneOf(Fault.class);
    private String device;
    private boolean hasFailed;

    Platform(Settings settings, Accounts accounts, List<String> tableCommand) {
        this.settings = settings;
        this.accounts = accounts;
        this.tableCommand = tableCommand;
    }

    /** An order that Main describes, the name of a fault, or "no" and a name. Then it is told. */
    synchronized void command(String words) {
        if (words.equals("cut")) {
            List.copyOf(roomLinks).forEach(Link::close);
        } else if (words.equals("remove")) {
            roomLinks.forEach(RoomLink::removePlayer);
        } else if (words.equals("forget")) {
            player = null;
        } else if (words.equals("second activity")) {
            rooms.addActivity();
        } else if (words.startsWith("no ")) {
            faults.remove(Fault.named(words.substring(3)));
            notifyAll();
        } else {
            faults.add(Fault.named(words));
        }
        tell("order " + words);
    }

    boolean has(Fault fault) {
        return faults.contains(fault);
    }

    synchronized void awaitEnd(Fault fault) {
        while (has(fault)) {
            try {
                wait();
            } catch (InterruptedException stopped) {
                return;
            }
        }
    }

    Player loggedIn() {
        Mismatch.unless(player != null, "nobody is logged in");
        return player;
    }

    /** All services hear the same identifier. */
    void checkDevice(String identifier) {
        if (device == null) {
            Mismatch.unless(identifier.matches("([0-9a-f]{16}){1,2}"), "no device identifier");
            device = identifier;
        }
        Mismatch.check("device identifier", device, identifier);
    }

    String device() {
        return device;
    }

    /** For whoever started this program: what has happened, a line each. */
    synchronized void tell(String event) {
        System.out.println(event);
    }

    synchronized void fail(String where, String whatIsWrong) {
        hasFailed = true;
        tell("WRONG " + where + ": " + whatIsWrong);
    }

    synchronized boolean hasFailed() {
        return hasFailed;
    }
}
