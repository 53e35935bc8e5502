/*
 * Keeps the message boxes and the loading animation that Java asks for, and passes them to
 * whichever host is attached. Requests are stored before the host hears of them, so they also
 * outlast a time without one. Answers go the other way, from the host back to Java.
 */
#include "DialogHost.h"

#include "BaseFunc.h"
#include "ShellCall.h"
#include "ShellNatives.h"

#include <optional>

namespace {

struct LoadingSign
{
    int x;
    int y;
    int style;
};

DialogHost* theHost = nullptr;
std::vector<DialogBox> boxes;
std::optional<LoadingSign> loading;

} // namespace

void DialogHost::setDialogHost(DialogHost* host)
{
    theHost = host;
    if (!host)
        return;
    // In the order of opening, so that the newest box ends up in front again.
    for (const DialogBox& box : boxes)
        host->showBox(box);
    if (loading)
        host->showLoading(loading->x, loading->y, loading->style);
}

// The live list, not a copy: showBox and answer change it, so don't answer while walking through
// it.
const std::vector<DialogBox>& DialogHost::openBoxes()
{
    return boxes;
}

void DialogHost::answer(int number, int buttonIndex)
{
    // The box is removed before Java hears of the answer, so a second answer to the same number
    // does nothing.
    if (std::erase_if(boxes, [=](const DialogBox& box) { return box.number == number; }) > 0)
        callJava("com/cv/vodariro/Overlay", "answer", "(II)V", number, buttonIndex);
}

void Java_com_cv_vodariro_Overlay_showBox(JNIEnv*, jclass, jint number, jstring title,
                                          jstring message, jstring buttons)
{
    DialogBox box{number, jstring2string(title), jstring2string(message), {}};
    CBaseFunc::stovs(jstring2string(buttons), "|", box.buttons);
    boxes.push_back(box);
    if (theHost)
        theHost->showBox(box);
}

void Java_com_cv_vodariro_Overlay_showLoading(JNIEnv*, jclass, jint x, jint y, jint style)
{
    loading = LoadingSign{x, y, style};
    if (theHost)
        theHost->showLoading(x, y, style);
}

void Java_com_cv_vodariro_Overlay_hideLoading(JNIEnv*, jclass)
{
    if (loading && theHost)
        theHost->hideLoading();
    // Also without a host, or the next one would show an animation that has ended.
    loading.reset();
}

void Java_com_cv_vodariro_Overlay_quake(JNIEnv*, jclass, jint milliseconds)
{
    if (theHost)
        theHost->quake(milliseconds);
}
