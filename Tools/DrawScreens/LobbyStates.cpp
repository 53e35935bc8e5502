/*
 * Puts fixed sample data into the lobby's layouts, each function bringing a freshly built Stage
 * into one state to be drawn. Larger states are stacked: signIn and entering start from rooms, and
 * suggestionWritten from suggestion, which starts from help. The base has to be called first,
 * because a later call overrides what an earlier one showed, hid or wrote. The functions keep
 * nothing themselves; their effects land in the Stage they are given. lobbyStates() ties each
 * function to a name and to the layout it expects.
 */
#include "LobbyStates.h"

#include "Stage.h"

void player(Stage& stage)
{
    // frame() and text() also show the control they fill, so no show() is needed here.
    stage.frame("KW_PLAYER_SEX", 0);
    stage.text("KW_TEXT_NAME", "玩家0号");
    stage.text("KW_TEXT_SCORE", "12800");
}

namespace {

void loggingIn(Stage& stage)
{
    // The crop gets 62 percent of the width of the whole picture and its full height: of a picture
    // 500 wide, 310 are seen.
    stage.cut("KW_CROP_LOADING", "KW_GUI_LOADING", 62);
    stage.text("KW_LOGINING_TIP", "小提示：点一下手里的牌，桌上的同一种牌会亮起来。");
}

// The number of rooms is a template argument because LobbyState::fill takes nothing but the Stage.
// Each count thus becomes a plain function whose address fits the table below.
template <int count> void roomsOf(Stage& stage)
{
    constexpr int kInSight = 4;
    // The second kind has 200 players, the number from which Stage::rooms shows the mark of a full
    // room; the others stay below it. The fifth has a long name and the last has no players.
    const std::vector<Stage::Room> kinds = {{"柳荫一号", "底分 10\n500 豆入座", 36},
                                            {"柳荫二号", "底分 10\n500 豆入座", 200},
                                            {"柳荫三号", "底分 20\n1000 豆入座", 52},
                                            {"河坊一号", "底分 20\n1000 豆入座", 64},
                                            {"名字很长的一个房间", "底分 50\n3000 豆入座", 8},
                                            {"河坊三号", "底分 100\n8000 豆入座", 0}};
    std::vector<Stage::Room> rooms;
    // Goes round the six kinds until there are enough rooms. With 8 rooms, numbers 6 and 7 repeat
    // kinds 0 and 1; with 3 rooms only the first three kinds appear.
    while (rooms.size() < count)
        rooms.push_back(kinds[rooms.size() % kinds.size()]);
    player(stage);
    stage.rooms(rooms);
    stage.show("KW_ANI_SIGNIN KW_ACTIVITY_NUM_BACK");
    // The arrow is set in both cases, so its state in the layout doesn't matter: 3 rooms hide it,
    // 5 rooms show it.
    stage.show("KW_BTN_ROOM_RIGHT", count > kInSight);
    stage.text("KW_ACTIVITY_NUM", "2");
}

// A pointer to the instance with 8 rooms. The states that open a panel over the room list call it
// first.
constexpr auto rooms = roomsOf<8>;

void activities(Stage& stage)
{
    rooms(stage);
    stage.show("KW_ACTIVITY_PANEL_BACK");
    stage.activities({{"新春活动", "1月1日至31日"},
                      {"周末双倍开心豆", "每周六、周日"},
                      {"连续签到五天有大礼", "12月"},
                      {"老友回归礼包", "12月20日至31日"},
                      {"好友同桌赛", "每晚八点"}});
}

void signIn(Stage& stage)
{
    rooms(stage);
    stage.show("KW_SIGNIN_PANEL_BACK KW_SIGNIN_DAY_BORDER2");
    // Days 0 to 2 count as reached, 3 and 4 as still to come. Day 1 gets frame 0, picture 1 and
    // loses KW_SIGNIN_DOU11; day 3 gets frame 1, picture 8 and loses KW_SIGNIN_DOU30. One of the
    // two DOU controls of a day is hidden and the other left as it was.
    for (int day = 0; day < 5; ++day) {
        const std::string slot = std::to_string(day);
        const bool later = day > 2;
        stage.frame("KW_SIGNIN_DAY" + slot, later);
        stage.frame("KW_SIGNIN_DAYS" + slot, later ? day + 5 : day);
        stage.show("KW_SIGNIN_DOU" + slot + (later ? "0" : "1"), false);
    }
    stage.text("KW_SIGNIN_KXDTIP", "今天签到，得了 300 开心豆");
    stage.text("KW_SIGNIN_TOTALTIP", "您已累计奖励:600");
    stage.text("KW_SIGNIN_RANK", "额外奖励50开心豆");
    stage.frame("KW_SIGNIN_RANK_NUM", 0);
}

void signUp(Stage& stage)
{
    rooms(stage);
    stage.show("KW_GUI_MATCH_SIGNUP_BACK");
    stage.text("KW_GUI_MATCH_SIGNUP_USERNAME", "玩家0号");
}

void match(Stage& stage)
{
    rooms(stage);
    stage.show("KW_GUI_MATCH_INFO_BACK");
}

void entering(Stage& stage)
{
    rooms(stage);
    stage.show("KW_MSGBOX_ENTER");
}

// The texts of SceneData.xml, which the program reads.
void help(Stage& stage)
{
    stage.text("KW_ID_GAMETYPE_CHANNEL", "gcid:1012.100001");
    stage.helpTexts();
}

// help() fills the texts of all pages; this then swaps page 0 for the wanted one and presses its
// button. Any page other than 1 presses the KW_BTN_HELP_VISION button, so a third page would need
// a case of its own.
template <int page> void helpPage(Stage& stage)
{
    help(stage);
    stage.show("KW_TV_HELPTEXT_0", false);
    stage.show("KW_TV_HELPTEXT_" + std::to_string(page));
    stage.check(page == 1 ? "KW_BTN_HELP_QUESTION" : "KW_BTN_HELP_VISION");
}

void helpEnd(Stage& stage)
{
    help(stage);
    // The scrolling depends on the height of the panel, so it comes after help() has filled the
    // texts.
    stage.scrollToEnd("KW_HELP_PANEL");
}

void suggestion(Stage& stage)
{
    help(stage);
    stage.show("KW_TV_HELPTEXT_0", false);
    stage.check("KW_BTN_HELP_SUGGEST_INCLIENT");
    stage.show("KW_BTN_HELP_SUGGEST_PANEL");
}

void suggestionWritten(Stage& stage)
{
    suggestion(stage);
    stage.text(
        "KW_HELP_SUGGEST_CONTENT",
        "牌桌很好看，玩起来也很顺手。能不能让我自己选背景音乐？还有，晚上打牌的时候画面有点亮，"
        "希望能有一个深色的牌桌。");
}

void store(Stage& stage)
{
    player(stage);
    stage.goods({{"3000 开心豆", "￥3.00"},
                 {"1万 开心豆", "￥6.00"},
                 {"6万 开心豆", "￥30.00"},
                 {"30万 开心豆", "￥98.00"},
                 {"100万 开心豆", "￥298.00"}});
    stage.text("KW_TEXT_STORE_DESCRIPTION", "够在新手场坐一晚上。付款以后马上到账。");
    stage.show("KW_BTN_STORE_RIGHT");
}

void paying(Stage& stage)
{
    store(stage);
    stage.show("KW_GUI_PAY_BACK");
    stage.text("KW_TEXT_PAY_HINT", "支付验证成功!正在添加分值...");
}

void registration(Stage& stage)
{
    stage.show("KW_GUI_REGISTER_BACK");
    stage.type("KW_EDIT_REGISTER_NAME", "牌桌新友");
    stage.type("KW_EDIT_REGISTER_PASSWORD", "12345678");
    stage.frame("KW_REGISTER_NAME_ENABLE", 1);
}

void fillUp(Stage& stage)
{
    stage.show("KW_REGISTER_LOGO", false);
    stage.show("KW_GUI_FILLUP_BACK");
    stage.text("KW_TEXT_FILLUP_HALVERN", "13800000000");
    stage.type("KW_EDIT_FILLUP_NAME", "江边钓鱼人");
}

void profile(Stage& stage)
{
    player(stage);
    stage.type("KW_EDIT_USER_INFO_NAME", "玩家0号");
    stage.text("KW_USER_INFO_ID", "20481127");
    stage.text("KW_USER_INFO_WIN", "登录后显示");
    stage.text("KW_USER_INFO_GAME_COUNT", "总 1311 胜 626 负 685 平 12 逃 3");
}

void sounds(Stage& stage)
{
    player(stage);
    // Stage::sounds() selects the phrase with index 2, so the list must hold at least three.
    stage.sounds({"大家好", "慢慢来", "茶凉了", "打得好", "谢谢", "手气好", "差一张", "好险",
                  "恭喜", "稍等", "再来一盘", "下次再玩"});
}

void room(Stage& stage)
{
    player(stage);
    stage.tables(10);
}

} // namespace

// The table is built on the first call and lives until the program ends, so callers may keep the
// reference. Names become parts of file names and must differ, or one picture would overwrite
// another. The layout must be the one whose keys the function uses, since unknown keys are mostly
// passed over without a message.
const std::vector<LobbyState>& lobbyStates()
{
    static const std::vector<LobbyState> states = {{"logging-in", "KW_LOGINING", loggingIn},
                                                   {"site", "KW_SITE", rooms},
                                                   {"site-1-room", "KW_SITE", roomsOf<1>},
                                                   {"site-2-rooms", "KW_SITE", roomsOf<2>},
                                                   {"site-3-rooms", "KW_SITE", roomsOf<3>},
                                                   {"site-5-rooms", "KW_SITE", roomsOf<5>},
                                                   {"site-20-rooms", "KW_SITE", roomsOf<20>},
                                                   {"site-activities", "KW_SITE", activities},
                                                   {"site-signin", "KW_SITE", signIn},
                                                   {"site-signup", "KW_SITE", signUp},
                                                   {"site-match", "KW_SITE", match},
                                                   {"site-entering", "KW_SITE", entering},
                                                   {"help", "KW_HELP", help},
                                                   {"help-end", "KW_HELP", helpEnd},
                                                   {"help-questions", "KW_HELP", helpPage<1>},
                                                   {"help-about", "KW_HELP", helpPage<2>},
                                                   {"help-suggestion", "KW_HELP", suggestion},
                                                   {"help-written", "KW_HELP", suggestionWritten},
                                                   {"store", "KW_STORE", store},
                                                   {"store-paying", "KW_STORE", paying},
                                                   {"register", "KW_REGISTER", registration},
                                                   {"register-fill-up", "KW_REGISTER", fillUp},
                                                   {"profile", "KW_USERINFO", profile},
                                                   {"sounds", "KW_SETSOUND", sounds},
                                                   {"activity", "KW_ACTIVITY", [](Stage&) {}},
                                                   {"room", "KW_ROOM", room}};
    return states;
}
