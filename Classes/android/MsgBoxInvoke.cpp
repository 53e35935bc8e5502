/*
 * Shows message boxes through the shell and brings the pressed button back to a listener by box
 * id. The listener enters the map before the box is requested, and the shell's later callback
 * looks it up there. A listener's destructor clears its entries, so a late answer doesn't reach a
 * destroyed object.
 */
#include "MsgBoxInvoke.h"

#include "Log.h"
#include "ShellCall.h"
#include "ShellNatives.h"

#include <map>

namespace {

std::map<int, MsgBoxListern*> g_MBXdelegate;

void SysMessageBox_android(const char* title, const char* message, const char* buttons, int boxId)
{
    callShell("SysMessageBox", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;I)V", title,
              message, buttons, boxId);
}

} // namespace

MsgBoxListern::~MsgBoxListern()
{
    MsgBoxInvoke::ReleaseListener(this);
}

void MsgBoxInvoke::SysMessageBox(const char* title, const char* message, MsgBoxListern* listener,
                                 const char* buttons, int boxId)
{
    AttachListener(listener, boxId);
    SysMessageBox_android(title ? title : "", message ? message : "",
                          buttons && *buttons ? buttons : "确定", boxId);
}

void MsgBoxInvoke::AttachListener(MsgBoxListern* listener, int boxId)
{
    g_MBXdelegate[boxId] = listener;
}

void MsgBoxInvoke::ReleaseListener(MsgBoxListern* listener)
{
    // One listener may serve several ids, so the search goes on after a match.
    for (auto& [boxId, attached] : g_MBXdelegate) {
        if (attached == listener)
            attached = nullptr;
    }
}

void Java_com_cv_vodariro_SysFunc_ButtonClickReturn(JNIEnv*, jobject, jint boxId, jint buttonIndex)
{
    engine::logf("nNotifyID=%d,nIndex=%d", boxId, buttonIndex);
    // The answer is dropped when the id was never attached or its listener is null.
    const auto entry = g_MBXdelegate.find(boxId);
    if (entry != g_MBXdelegate.end() && entry->second)
        entry->second->OnMessageBoxNotify(boxId, buttonIndex);
}
