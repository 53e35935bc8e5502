package com.cv.vodariro;

import java.util.concurrent.TimeUnit;

/**
 * The repeating tick. Used on the main thread only. The next one is counted from when the game has
 * heard the last: a game that was asleep hears one, not all that it has missed.
 */
final class HeartBeat {
    /** Null while there is none. What a former one has queued is outdated. */
    private static HeartBeat current;

    private final int milliseconds;

    private HeartBeat(int milliseconds) {
        this.milliseconds = milliseconds;
    }

    static void operate(boolean start, int milliseconds) {
        current = start ? new HeartBeat(milliseconds) : null;
        if (start) {
            current.await();
        }
    }

    private void await() {
        Background.CLOCK.schedule(() -> MainLoop.post(this::tick), milliseconds,
                TimeUnit.MILLISECONDS);
    }

    private void tick() {
        if (this == current) {
            await();
            SysFunc.sendHeartBeat();
        }
    }
}
