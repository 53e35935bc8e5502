#pragma once

#include <string>
#include <vector>

// The screens by number. 14 has no screen: the room session asks from there for a reconnect.
//
// A new one needs, besides its number: a node in "FrameworkConfig.xml", which its root names
// (uiRoot), and its pictures in "SceneData.xml"; a row in Scenes.cpp and in ShippedLayoutTests.cpp;
// and in SceneFlow.cpp a row for each move to it and back, and one in returnToRoomList if it opens
// over others. A move without a row is only logged.
enum SceneId : int {
    SCENE_MAIN_MENU = 1,
    SCENE_LOGGING_IN = 2,
    SCENE_HELP = 3,
    SCENE_REGISTER = 4,
    SCENE_ACTIVITY = 5,
    SCENE_SETTINGS = 6,
    SCENE_SITE = 7,
    SCENE_ROOM = 8,
    SCENE_STORE = 9,
    SCENE_LOADING = 10,
    SCENE_ONLINE_TABLE = 11,
    SCENE_OFFLINE_TABLE = 12,
    SCENE_SPLASH = 13,
    SCENE_RECONNECT = 14,
    SCENE_USER_INFO = 15,
    SCENE_SOUND = 16,
};

// The class that knows all screens and moves between them.
class SceneNavigator
{
public:
    virtual void goScene(int from, int to) = 0;
    virtual void preScene(int from, int to) = 0;
    virtual void removePreScene() = 0;

protected:
    ~SceneNavigator() = default;
};

// The way from one screen to another, and what the shipped "SceneData.xml" says of the screens.
// Everything above the shell may call it; the screens themselves stand far above it and are only
// known to the navigator.
class ISceneFlow
{
public:
    // An account source beside the built-in ones.
    struct ExtraAreaInfo
    {
        int kind = 0; // as for ILobby::Login: 101, 102, ...
        std::string areaId;
        std::string areaKey;
        // Controls of the login panel
        std::string logoKey;
        std::string buttonKey;
        std::string registerKey;
        std::string hint;
    };

    // Null: nobody moves, goScene does nothing.
    static void SetNavigator(SceneNavigator* navigator);

    // The last argument isn't used.
    static void goScene(int from, int to, int extra);
    // Makes the screen of a move that is coming, so that the move itself is quick.
    static void preScene(int from, int to);
    static void removePreScene();

    // The layout of a screen: file, node, and the update set for this size of display.
    static bool getSceneNode(int id, std::string& file, std::string& node, std::string& folder);

    // ---- Of "SceneData.xml", which is read at the start.

    static bool LoadSceneFlowXml();
    // Of the files that the screens are made of. Without one of them a screen would stay black.
    static std::vector<std::string> missingFiles();
    static bool getHelpText(std::string& text, int index); // false past the last one
    static bool isMutiConsole();                           // a test: four windows at one table
    static bool getSceneRes(int id, std::string& first, std::string& second);
    static void getLoginingTips(std::vector<std::string>& tips);
    static void getExtraAreaInfo(std::vector<ExtraAreaInfo>& areas);
};
