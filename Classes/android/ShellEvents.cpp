#include "ShellEvents.h"

#include "ShellCall.h"
#include "ShellNatives.h"

#include <atomic>

namespace {

std::atomic<bool> eventsWait = false;

} // namespace

void drainShellEvents()
{
    // Cleared before the queue is emptied, so that an event that comes in between sets it again.
    if (eventsWait.exchange(false))
        callJava("com/cv/vodariro/MainLoop", "drain", "()V");
}

void Java_com_cv_vodariro_MainLoop_eventsWait(JNIEnv*, jclass)
{
    eventsWait = true;
}
