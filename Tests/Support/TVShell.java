package com.cv.vodariro;

/** The real shell as on a TV box, where another program logs the player in and chooses his room. */
public final class TVShell extends SysFunc {
    public static boolean isTV() {
        return true;
    }
}
