/*
 * Asks the Java shell to start or stop a timer and hands each heartbeat call that comes back from
 * Java to the one listener registered here.
 */
#include "TimerInvoke.h"

#include "Log.h"
#include "ShellCall.h"
#include "ShellNatives.h"

namespace {

constexpr int kHeartBeatMilliseconds = 10000;

TimerListern* _delegate = nullptr;

void localOperateTimer(bool start, int milliseconds)
{
    callShell("operateTimer", "(ZI)V", start, milliseconds);
}

} // namespace

void TimerInvoke::startHeartBeat()
{
    localOperateTimer(true, kHeartBeatMilliseconds);
}

void TimerInvoke::stopHeartBeat()
{
    localOperateTimer(false, 1000);
}

void TimerInvoke::setListerner(TimerListern* listener)
{
    _delegate = listener;
}

void TimerInvoke::Release()
{
    _delegate = nullptr;
}

void Java_com_cv_vodariro_SysFunc_sendHeartBeat(JNIEnv*, jobject)
{
    engine::log("准备发送心跳咯");
    // Before setListerner or after Release the tick is logged and dropped.
    if (_delegate)
        _delegate->sendHeartBeat();
}
