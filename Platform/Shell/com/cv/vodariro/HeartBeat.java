package com.cv.vodariro;

import java.util.concurrent.ScheduledFuture;
import java.util.concurrent.TimeUnit;

/** The repeating tick. Used on the main thread only. */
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
            ticks = Background.CLOCK.scheduleWithFixedDelay(
                    () -> MainLoop.post(() -> tick(thisRun)), milliseconds, milliseconds,
                    TimeUnit.MILLISECONDS);
        }
    }

    private static void tick(Object itsRun) {
        if (itsRun == run) {
            SysFunc.sendHeartBeat();
        }
    }
}
