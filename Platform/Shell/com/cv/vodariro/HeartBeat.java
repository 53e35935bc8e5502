package com.cv.vodariro;

import java.util.concurrent.ScheduledFuture;
import java.util.concurrent.TimeUnit;

/**
 * The repeating tick. Used on the main thread only. The next one is counted from when the game has
 * heard the last: a game that was asleep hears one, not all that it has missed.
 */
final class HeartBeat {
    private static ScheduledFuture<?> ticks;
    /** Changes at every start and stop, so that a tick queued before finds itself outdated. */
    private static Object run;

    private HeartBeat() {}

    static void operate(boolean start, int milliseconds) {
        if (ticks != null) {
            ticks.cancel(false);
            ticks = null;
        }
        Object thisRun = new Object();
        run = thisRun;
        if (start) {
            await(thisRun, milliseconds);
        }
    }

    private static void await(Object itsRun, int milliseconds) {
        ticks = Background.CLOCK.schedule(() -> MainLoop.post(() -> tick(itsRun, milliseconds)),
                milliseconds, TimeUnit.MILLISECONDS);
    }

    private static void tick(Object itsRun, int milliseconds) {
        if (itsRun == run) {
            await(itsRun, milliseconds);
            SysFunc.sendHeartBeat();
        }
    }
}
