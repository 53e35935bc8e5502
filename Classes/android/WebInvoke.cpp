/*
 * Turns every web request into one call of the same Java method, told apart by a command number.
 * What a request has no use for goes out as the defaults.
 */
#include "WebInvoke.h"

#include "ShellCall.h"

#include <string>

namespace {

// Java gets the bare number, DownloadPicture as 0 up to ShowLocalPage as 5, so reordering these
// names changes what each call asks for.
enum Command { DownloadPicture, OpenUrl, ShowPage, CancelPage, Refresh, ShowLocalPage };

struct Frame
{
    int width = 0;
    int height = 0;
    int x = 0;
    int y = -1;
    int offsetX = 0;
    int offsetY = 0;
};

void WebInvoke_toJava_plus(Command command, const char* address = "url", const char* name = "name",
                           const Frame& frame = {})
{
    // The signature has to match: two strings, then seven ints.
    callShell("WebInvoke_toJava", "(Ljava/lang/String;Ljava/lang/String;IIIIIII)V", address, name,
              frame.width, frame.height, frame.x, frame.y, frame.offsetX, frame.offsetY,
              static_cast<int>(command));
}

} // namespace

void WebInvoke::downLoadURLToPng(const char* url, const char* name)
{
    WebInvoke_toJava_plus(DownloadPicture, url, name);
}

void WebInvoke::openURL(const char* url)
{
    WebInvoke_toJava_plus(OpenUrl, url);
}

void WebInvoke::requestWebPage(const char* url, int height, int width, int x, int y, int offsetX,
                               int offsetY)
{
    // The frame starts with width, so height and width swap places here: a call with height 300
    // and width 400 sends 400 first.
    WebInvoke_toJava_plus(ShowPage, url, "name", {width, height, x, y, offsetX, offsetY});
}

void WebInvoke::cancelWebPage()
{
    WebInvoke_toJava_plus(CancelPage);
}

void WebInvoke::refresh()
{
    WebInvoke_toJava_plus(Refresh);
}

void WebInvoke::requestLocalWebPage(const char* file, const char* extension, const char* name,
                                    int width, int height, int x, int y, int offsetX, int offsetY,
                                    bool /*flag*/)
{
    const std::string page = std::string(file) + "." + extension;
    WebInvoke_toJava_plus(ShowLocalPage, page.c_str(), name,
                          {width, height, x, y, offsetX, offsetY});
}
