// Draws every screen off screen, in windows of every shape and in several states. Whoever changes a
// layout looks at them:
//     DrawScreens FOLDER [PART OF A NAME]
// writes FOLDER/NAME-WIDTHxHEIGHT.png.

#include "LobbyStates.h"
#include "Stage.h"
#include "TableStates.h"

#include <cstdio>
#include <exception>
#include <filesystem>
#include <stdexcept>

namespace {

// One row of the work list. The resources are loaded before the layout is built, and fill runs
// once for each window size, on a new Stage each time. The name is a std::string because the table
// screens get theirs by joining two parts.
struct Screen
{
    std::string name;
    const char* layout;
    std::vector<std::string> resources;
    void (*fill)(Stage& stage);
};

// Width first, then height. Each pair multiplies the work: every screen that passes the filter is
// built and drawn once for it.
constexpr int kSizes[][2] = {{1920, 1280}, {1920, 1080}, {2160, 1080}, {2400, 1080}, {1280, 800},
                             {1280, 720},  {1024, 768},  {960, 640},   {800, 480},   {480, 320}};

void menu(Stage& stage)
{
    player(stage);
    // Clears the panels that news(), login() and quickRegistration() may want. They call menu()
    // first and then show their own, so calling it last would hide those panels again.
    stage.show("KW_GUI_ANNOUNCE_BACK KW_GUI_EDIT_BACK KW_GUI_USER_TYPE_BAR", false);
    stage.text("KW_TEXT_BUNDLE", "版本号:2.0.0");
    stage.text("KW_ANNOUNCE_COUNT", "3");
    stage.text("KW_TEXT_CHANGE_USER", "换账号");
}

void news(Stage& stage)
{
    menu(stage);
    stage.show("KW_GUI_ANNOUNCE_BACK");
    stage.show("KW_BTN_ANNOUNCE KW_ANNOUNCE_COUNT_BACK", false);
    stage.news("新版本 2.0 上线了", "牌桌换上了新装，牌面更大、更清楚。", "12月20日");
    stage.news("每天登录送开心豆",
               "每天第一次登录送 500 开心豆，连续登录七天再加送 2000。送的豆马上到账。",
               "12月18日");
    stage.news("维护通知", "12月24日凌晨2点至4点服务器维护，期间可以玩单机游戏。", "12月17日");
}

void login(Stage& stage)
{
    menu(stage);
    stage.show("KW_GUI_LOGIN_BACK KW_GUI_EDIT_BACK KW_GUI_USER_TYPE_BAR KW_GUI_CORVANE_LOGO");
}

void quickRegistration(Stage& stage)
{
    menu(stage);
    stage.show("KW_GUI_LOGIN_BACK KW_GUI_QUICK_REG_BACK");
    stage.text("KW_TEXT_QUICK_REG", "转正成功：您的游客账号已自动转为Corvane通行证账号，请牢记您的"
                                    "账号与密码！同时赠送您2000分值，"
                                    "划账1500分值,祝您玩的开心！");
    stage.text("KW_TEXT_QUICK_REG_NAME", "cv20481127");
    stage.text("KW_TEXT_QUICK_REG_KEY", "k7m2x9");
}

void settings(Stage& stage)
{
    stage.scroll("KW_SCROLLBAR_MUSIC", "KW_CROP_SET_MUSIC", "KW_GUI_SET_MUSIC", 33);
    stage.scroll("KW_SCROLLBAR_EFFECT", "KW_CROP_SET_EFFECT", "KW_GUI_SET_EFFECT", 100);
    stage.check("KW_BTN_ANIMATE");
}

// Joins the screens listed here with those of the table and the lobby. The prefix keeps names
// apart that occur twice: "settings" here and "table-settings" from the table. Lobby names get no
// prefix, so they must not repeat one of the names above.
std::vector<Screen> screens()
{
    std::vector<Screen> screens = {
        {"menu", "KW_MAINMENU", {"Menu.xml"}, menu},
        {"menu-news", "KW_MAINMENU", {"Menu.xml"}, news},
        {"menu-login", "KW_MAINMENU", {"Menu.xml"}, login},
        {"menu-quick", "KW_MAINMENU", {"Menu.xml"}, quickRegistration},
        {"settings", "KW_SET", {"Menu.xml"}, settings},
        {"loading", "KW_LOADING", {"Loading.xml"}, [](Stage&) {}},
    };
    for (const auto& [name, fill] : tableStates())
        screens.push_back({std::string("table-") + name, "KW_FRAMEWORK", {"Table.xml"}, fill});
    for (const auto& [name, layout, fill] : lobbyStates())
        screens.push_back({name, layout, {"Lobby.xml", "Help.xml"}, fill});
    return screens;
}

} // namespace

// Returns 2 for wrong usage, 1 when a screen can't be built or written, and otherwise 0 by running
// off the end. A first argument that starts with '-' counts as a request for the usage line, not
// as a folder.
int main(int count, char** arguments)
{
    if (count < 2 || *arguments[1] == '-') {
        std::fprintf(stderr, "usage: DrawScreens FOLDER [PART OF A NAME]\n");
        return 2;
    }
    const std::filesystem::path folder = std::filesystem::absolute(arguments[1]);
    std::filesystem::create_directories(folder);
    const std::string wanted = count > 2 ? arguments[2] : "";
    try {
        for (const auto& [name, layout, resources, fill] : screens())
            for (const auto& [width, height] : kSizes) {
                const std::string file =
                    name + "-" + std::to_string(width) + "x" + std::to_string(height) + ".png";
                // The filter looks at the whole file name, size included. "store" picks store and
                // store-paying in all sizes, "1280x720" picks every screen in that size, and
                // "store-1280x720" a single picture.
                if (file.find(wanted) == std::string::npos)
                    continue;
                // The Stage lives for one picture only. Its destructor closes the window before
                // the next one opens, which matters because all stages share one Director.
                Stage stage(width, height, resources, layout);
                fill(stage);
                // Thirty frames of 1/60 second give the controls half a second to take in what
                // fill() has set before the picture is taken.
                stage.run(30);
                // The first failure ends the run; pictures written before it stay in the folder.
                if (!stage.save(folder / file))
                    throw std::runtime_error("can't write " + file);
            }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "DrawScreens: %s\n", error.what());
        return 1;
    }
}
