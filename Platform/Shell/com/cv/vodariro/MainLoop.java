package com.cv.vodariro;

import java.util.ArrayList;
import java.util.List;

/** Brings the shell's news to the game: everything queued here runs on the engine's main thread. */
final class MainLoop {
    private static List<Runnable> events = new ArrayList<>();

    private MainLoop() {}

    /** From any thread. Runs in a later frame, never inside the call that queued it. */
    static void post(Runnable event) {
        synchronized (MainLoop.class) {
            events.add(event);
        }
        eventsWait();
    }

    /** The engine calls this in a frame that follows eventsWait. */
    static void drain() {
        List<Runnable> due;
        synchronized (MainLoop.class) {
            due = events;
            events = new ArrayList<>();
        }
        for (Runnable event : due) {
            Guard.run(event);
        }
    }

    private static native void eventsWait();
}
