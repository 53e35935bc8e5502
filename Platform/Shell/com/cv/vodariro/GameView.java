package com.cv.vodariro;

/** The game's window. Both calls belong on one thread, which becomes the engine's main thread. */
final class GameView {
    private GameView() {}

    static native void init(int width, int height);

    /**
     * Runs the game until it ends.
     *
     * @param frames ends it after so many frames; 0 is no limit
     * @param picture a file for a picture of the last frame; null for none
     */
    static native void run(int frames, String picture);
}
