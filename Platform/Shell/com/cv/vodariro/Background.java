package com.cv.vodariro;

import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.concurrent.ScheduledExecutorService;

/** Threads that end with the game. */
final class Background {
    static final ExecutorService WORKERS = Executors.newCachedThreadPool(Background::thread);
    static final ScheduledExecutorService CLOCK =
            Executors.newSingleThreadScheduledExecutor(Background::thread);

    private Background() {}

    static Thread thread(Runnable work) {
        Thread thread = new Thread(work, "shell");
        thread.setDaemon(true);
        return thread;
    }

    /** Runs however the game ends, unless Ctrl-C has ended it while it still starts. */
    static void atTheEnd(Runnable work) {
        try {
            Runtime.getRuntime().addShutdownHook(new Thread(work));
        } catch (IllegalStateException endsAlready) {
            // Nothing has to be kept or halted yet.
        }
    }
}
