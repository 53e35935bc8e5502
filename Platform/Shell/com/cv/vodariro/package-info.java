/** The platform's side of the game: it loads the native library and lends it the machine. */
package com.cv.vodariro;
