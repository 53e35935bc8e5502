#pragma once

// Web pages and pictures. The shell never answers.
class WebInvoke
{
public:
    // Kept in the writable folder as name + ".png".
    static void downLoadURLToPng(const char* url, const char* name);
    // In the player's browser.
    static void openURL(const char* url);
    // Inside the game. Mind the order: height before width.
    static void requestWebPage(const char* url, int height, int width, int x, int y, int offsetX,
                               int offsetY);
    static void cancelWebPage();
    static void refresh();
    // A page that ships with the game, such as "Help/Help1" with "html".
    static void requestLocalWebPage(const char* file, const char* extension, const char* name,
                                    int width, int height, int x, int y, int offsetX, int offsetY,
                                    bool flag = false);
};
