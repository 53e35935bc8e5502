/*
 * Connects the game to the lobby of a TV box through the Java shell. Attaching a listener tells
 * the shell to enter TV mode; the shell then delivers the login and the room through the two
 * native functions, which turn the Java values into C++ ones. Data that comes while no listener is
 * attached is logged and not kept.
 */
#include "ITV.h"

#include "Log.h"
#include "ShellCall.h"
#include "ShellNatives.h"

#include <array>

namespace {

constexpr jsize kSessionLength = 16;

ITVListener* g_TVListern = nullptr;

bool isTV_android()
{
    return callShell<bool>("isTV", "()Z");
}

void EnterTV_android()
{
    callShell("EnterTV", "()V");
}

} // namespace

bool ITV::isTV()
{
    return isTV_android();
}

void ITV::attachListener(ITVListener* listener)
{
    // Set before the shell is called, so that data arriving during that call already finds its
    // listener.
    g_TVListern = listener;
    EnterTV_android();
}

void Java_com_cv_vodariro_SysFunc_BundleLoginData(JNIEnv* env, jobject, jint area, jstring user,
                                                  jbyteArray session)
{
    const std::string userName = jstring2string(user);
    engine::logf("BundleLoginData area=%d,user=%s", area, userName.c_str());
    // The null test has to stand before GetArrayLength, which needs a real array. A session of
    // another length is dropped as a whole, since the listener counts on 16 bytes.
    if (!g_TVListern || !session || env->GetArrayLength(session) != kSessionLength)
        return;
    std::array<unsigned char, kSessionLength> bytes;
    env->GetByteArrayRegion(session, 0, kSessionLength, reinterpret_cast<jbyte*>(bytes.data()));
    // The name and the bytes are local to this function; a listener that keeps them must copy
    // them.
    g_TVListern->onLoginData(area, userName.c_str(), bytes.data());
}

void Java_com_cv_vodariro_SysFunc_BundleRoomData(JNIEnv*, jobject, jstring name, jint id,
                                                 jstring ip, jint port, jint maxPlayer,
                                                 jint tableCnt, jint chairCnt, jint tableStyle,
                                                 jint playType, jint roomMode, jstring roomRule)
{
    // Filled by position: the values must stay in the order of the fields in TVRoomData. Many
    // neighbours are plain numbers, so the compiler wouldn't notice a swap.
    const TVRoomData room{jstring2string(name),
                          id,
                          jstring2string(ip),
                          port,
                          maxPlayer,
                          tableCnt,
                          chairCnt,
                          tableStyle,
                          playType,
                          roomMode,
                          jstring2string(roomRule)};
    engine::logf("BundleRoomData  name=%s,ID=%d,IP=%s,Port=%d,maxPlayer=%d,tableCnt=%d,chairCnt=%d,"
                 "tableStyle=%d,playType=%d,roomMode=%d,roomRule=%s",
                 room.roomName.c_str(), id, room.ip.c_str(), port, maxPlayer, tableCnt, chairCnt,
                 tableStyle, playType, roomMode, room.roomRule.c_str());
    if (g_TVListern)
        g_TVListern->onRoomData(room);
}
