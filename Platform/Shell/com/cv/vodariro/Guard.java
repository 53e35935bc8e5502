package com.cv.vodariro;

import java.util.function.Supplier;

/** Keeps exceptions out of the native code, where nobody could catch them. */
final class Guard {
    private Guard() {}

    static void run(Runnable action) {
        ask(() -> {
            action.run();
            return null;
        }, null);
    }

    static <T> T ask(Supplier<T> question, T otherwise) {
        try {
            return question.get();
        } catch (RuntimeException | LinkageError failure) {
            report("The shell failed", failure);
            return otherwise;
        }
    }

    /** Names the kind of failure only: its message may hold an address or a player's text. */
    static void report(String what, Throwable failure) {
        StackTraceElement[] trace = failure.getStackTrace();
        System.err.println(what + ": " + failure.getClass().getSimpleName()
                + (trace.length > 0 ? " at " + trace[0] : ""));
    }
}
