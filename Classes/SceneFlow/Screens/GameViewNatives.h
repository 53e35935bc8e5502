#pragma once

#include <jni.h>

// What the shell's GameView calls, both on the thread that becomes the engine's main thread.
extern "C" {

// The drawing surface is there: the first time the game starts, later only the pictures are
// loaded again, since the surface took them along. Throws an IllegalStateException when there is
// no display, or files of the game are missing.
JNIEXPORT void Java_com_cv_vodariro_GameView_init(JNIEnv* env, jclass, jint width, jint height);

// Runs the game until it ends, or for so many frames when that is not 0. Leaves a picture of the
// last frame when a file is named.
JNIEXPORT void Java_com_cv_vodariro_GameView_run(JNIEnv* env, jclass, jint frames, jstring picture);

} // extern "C"
