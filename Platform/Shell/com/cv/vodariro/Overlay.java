package com.cv.vodariro;

import java.util.HashMap;
import java.util.Map;
import java.util.function.IntConsumer;

/** Boxes and signs over the game's picture. The game's own window draws them. */
final class Overlay {
    /** Boxes that wait for the player, by their number: the game gives several the same id. */
    private static final Map<Integer, IntConsumer> open = new HashMap<>();
    private static int lastNumber;

    private Overlay() {}

    /** Returns at once; the pressed button, counted from 0, comes in a later frame. */
    static void ask(String title, String message, String buttons, IntConsumer pressed) {
        int number = ++lastNumber;
        open.put(number, pressed);
        showBox(number, title, message, buttons);
    }

    /** The window calls this when the player has pressed a button. */
    static void answer(int number, int button) {
        IntConsumer pressed = open.remove(number);
        if (pressed != null) {
            MainLoop.post(() -> pressed.accept(button));
        }
    }

    private static native void showBox(int number, String title, String message, String buttons);

    static native void showLoading(int x, int y, int style);

    static native void hideLoading();

    static native void quake(int milliseconds);
}
