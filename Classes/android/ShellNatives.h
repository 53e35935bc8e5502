/*
 * Declares the entry points that Java's native methods bind to by name. Each name spells package,
 * class and method, so renaming either side, or moving the Java class, breaks the link. The
 * SysFunc functions take a jobject because they are instance methods in Java; those of MainLoop
 * and Overlay are static and take a jclass.
 */
#pragma once

#include <jni.h>

// What the shell calls, always on the engine's main thread and never from inside a call of ours.
// MainLoop_eventsWait alone comes from any thread; the Overlay ones come from inside our calls.
extern "C" {

JNIEXPORT void Java_com_cv_vodariro_SysFunc_Register(JNIEnv*, jobject shell);
// The box id is the one given to MsgBoxInvoke::SysMessageBox, and it selects the listener.
JNIEXPORT void Java_com_cv_vodariro_SysFunc_ButtonClickReturn(JNIEnv*, jobject, jint boxId,
                                                              jint buttonIndex);
JNIEXPORT void Java_com_cv_vodariro_SysFunc_onPayResult(JNIEnv*, jobject, jboolean success);
JNIEXPORT void Java_com_cv_vodariro_SysFunc_sendHeartBeat(JNIEnv*, jobject);
JNIEXPORT void Java_com_cv_vodariro_SysFunc_HttpReturn(JNIEnv*, jobject, jstring reply, jint status,
                                                       jint key);
// Carries no data: kind 0 says that bytes wait, 1 that the connection closed. The bytes are
// fetched with Recv.
JNIEXPORT void Java_com_cv_vodariro_SysFunc_haveBytes(JNIEnv*, jobject, jint kind);
JNIEXPORT void Java_com_cv_vodariro_SysFunc_BundleLoginData(JNIEnv*, jobject, jint area,
                                                            jstring user, jbyteArray session);
JNIEXPORT void Java_com_cv_vodariro_SysFunc_BundleRoomData(JNIEnv*, jobject, jstring name, jint id,
                                                           jstring ip, jint port, jint maxPlayer,
                                                           jint tableCnt, jint chairCnt,
                                                           jint tableStyle, jint playType,
                                                           jint roomMode, jstring roomRule);

// Sets a flag and nothing else, which is why any thread may call it; the events are delivered at
// the next drainShellEvents.
JNIEXPORT void Java_com_cv_vodariro_MainLoop_eventsWait(JNIEnv*, jclass);

JNIEXPORT void Java_com_cv_vodariro_Overlay_showBox(JNIEnv*, jclass, jint number, jstring title,
                                                    jstring message, jstring buttons);
JNIEXPORT void Java_com_cv_vodariro_Overlay_showLoading(JNIEnv*, jclass, jint x, jint y,
                                                        jint style);
JNIEXPORT void Java_com_cv_vodariro_Overlay_hideLoading(JNIEnv*, jclass);
JNIEXPORT void Java_com_cv_vodariro_Overlay_quake(JNIEnv*, jclass, jint milliseconds);

} // extern "C"
