/*
 * Sets up moments of a game at the table, from waiting for the start to the end of a hand, with
 * made-up tiles, names and scores. The states are built in layers: players() fills names and
 * faces, running() adds clock, banker and wall, and middle() deals a whole position on top. States
 * such as chat or settings call middle() and open one more panel over it. Each layer must come
 * before the changes made to it, because later calls replace earlier values. tableStates() lists
 * the functions by name for the caller that draws them.
 */
#include "TableStates.h"

#include "Stage.h"

// Seats by their place on the screen: 1 the own one, then 2, 3 and 0 in the order of play.

namespace {

std::string key(const char* prefix, int seat)
{
    return prefix + std::to_string(seat);
}

// longNames picks the column of the table, false the first and true the second. The rows follow
// the seats on the screen, so player 0 is in row 1, the own seat.
void players(Stage& table, bool longNames)
{
    constexpr const char* kNames[][2] = {
        {"玩家3号（开心豆:9600）", "一位名字特别长的玩家（开心豆:999999999）"},
        {"玩家0号（开心豆:12800）", "我的名字也不短（开心豆:128000000）"},
        {"玩家1号（开心豆:8420）", "江边钓鱼的老张（开心豆:842000000）"},
        {"玩家2号（开心豆:15250）", "lao_zhang_1988（开心豆:152500）"}};
    for (int seat = 0; seat < 4; ++seat) {
        table.show(key("KW_PLAYER_FACE_", seat));
        table.sex(seat, seat > 1);
        table.text(key("KW_PLAYER_NAME_", seat), kNames[seat][longNames]);
    }
    table.text("GAME_TOTAL_NUM", "总输赢: 350");
    for (int i = 0; i < 4; ++i)
        table.frame(key("KW_TIME_", i), "2136"[i] - '0');
    table.frame("KW_WIFI_NET_PANEL", 3);
}

// The common ground of a game in progress. It shows the clock and the turn mark, so a state
// without them has to hide them afterwards.
void running(Stage& table, int turn, int seconds, int banker, int wallTiles)
{
    players(table, false);
    table.clock(turn, seconds);
    constexpr int kWindFrames[] = {0, 2, 1, 3}; // by distance from the banker
    for (int seat = 0; seat < 4; ++seat)
        table.frame(key("GAME_LAOZHUANG_", seat), kWindFrames[(seat - banker + 4) % 4]);
    table.frame(key("KW_LAO_ZHUANG_", banker), 0);
    table.frame("KW_QUAN_FENG", 0);
    table.text("GAME_BASE_TEXT", "底: 1");
    table.show("GAME_WALL_MAH_NUM GAME_WALL_X");
    table.number("WALL_MAH_NUM", wallTiles);
    // These six tiles are the same in every state; wallTiles changes only the number beside them.
    table.tiles("GAME_WALL_MAH", "xxx4sx5s");
}

// Hidden hands: thirteen tiles for a seat without melds, ten for one with a meld of three.
constexpr const char* kThirteen = "xxxxxxxxxxxxx";
constexpr const char* kTen = "xxxxxxxxxx";

void middle(Stage& table, int turn, int seconds)
{
    running(table, turn, seconds, 2, 50);
    // On its turn, seat 0 also holds a drawn tile, face down. The three 7m give no flag and so
    // keep the default 2 of Meld, while the run 7p8p9p below passes 1.
    table.seat(0, {{"7m7m7m", "7m", 3}}, kTen, turn == 0 ? "x" : "");
    table.seat(2, {}, kThirteen);
    table.seat(3, {{"7p8p9p", "9p", 2, 1}}, kTen);
    table.seat(1, {{"1z1z1z", "1z", 2}}, "2m3m4m6m6m3p4p5p5p5p");
    table.tiles("KW_OUT_MAH_0", "9m4z9p1s9m2z7z");
    table.tiles("KW_OUT_MAH_1", "4z1m9s7z3z2z1s1p");
    table.tiles("KW_OUT_MAH_2", "4z2z9s1m7p3z2p");
    table.tiles("KW_OUT_MAH_3", "3z1p9s4z2z2m7s");
    table.tiles("KW_FLOWER_1", "5z");
    table.tiles("KW_FLOWER_2", "6z5z");
}

void ready(Stage& table)
{
    // Starts from players() and not from running(), since no clock, banker or wall is wanted
    // before the start. The long names are used here.
    players(table, true);
    table.show("KW_PLAYER_READY_2 KW_PLAYER_READY_3 KW_BTN_CHANGE_SEAT KW_BTN_START_GAME");
    table.show("KW_MSGBOX_MAIN");
    table.text("KW_TEXT_MAIN", "还有 12 秒自动开始");
}

void early(Stage& table)
{
    running(table, 1, 18, 1, 74);
    for (const int seat : {0, 2, 3})
        table.seat(seat, {}, kThirteen);
    // Thirteen tiles and a drawn 6p make the fourteen of a player about to discard, which matches
    // the turn given to seat 1 and the enabled button below.
    table.seat(1, {}, "2m3m4m7m6s7s*3p4p5p5p8p1z", "6p");
    table.tiles("KW_OUT_MAH_0", "4z9m");
    table.tiles("KW_OUT_MAH_1", "4z1m");
    table.tiles("KW_OUT_MAH_2", "2z9s");
    table.tiles("KW_OUT_MAH_3", "3z1p");
    table.tiles("KW_FLOWER_1", "5z");
    table.enable("KW_BTN_OUT");
    table.show("KW_TURN_HAND");
}

void claim(Stage& table)
{
    middle(table, 1, 8);
    // Seat 0 plays just before the own seat. The own hand from middle() has 3p4p for a run with
    // this 5p and three more 5p for a set of three or four, so the buttons fit the tiles.
    table.played(0, "5p");
    table.show("KW_ACT_BTN_CANCEL KW_ACT_BTN_CHOW KW_ACT_BTN_PUNG KW_ACT_BTN_KONG KW_ACT_BTN_HU");
    // The buttons must be shown first, because lineUp() gives room only to visible ones.
    table.lineUp("KW_ACT_PANEL");
}

void late(Stage& table)
{
    running(table, 1, 4, 3, 26);
    // Replaces frame 0, which running() has just set for the banker at seat 3.
    table.frame("KW_LAO_ZHUANG_3", 1);
    // A meld of four counts as three, so two melds leave seven tiles in the hand here as for the
    // other seats.
    table.seat(0, {{"7m7m7m", "7m", 3}, {"8p8p8p8p", "8p", 1, 3}}, "xxxxxxx");
    table.seat(2, {{"8s8s8s", "8s", 1}, {"3m4m5m", "4m", 1, 1}}, "xxxxxxx");
    table.seat(3, {{"7s8s9s", "9s", 2, 1}, {"3z3z3z", "3z", 0}}, "xxxxxxx");
    table.seat(1, {{"6m6m6m", "6m", 2}, {"1m2m3m", "2m", 0, 1}}, "*3p4p6p7p1z1z");
    table.tiles("KW_OUT_MAH_0", "9m4z9p1s9m2p2z1s7z5m9m7s");
    table.tiles("KW_OUT_MAH_1", "4z1m7z2z9s9p8m2s4m1p6s");
    table.tiles("KW_OUT_MAH_2", "2z4z9p1m3z7z1p7s6s1s9p");
    table.tiles("KW_OUT_MAH_3", "4z1p9m9s2z7z2s2p6s8m2p5m8m");
    table.tiles("KW_FLOWER_0", "5z4s3s");
    table.tiles("KW_FLOWER_1", "5z4s6z3s");
    table.tiles("KW_FLOWER_2", "5z6z");
    table.tiles("KW_FLOWER_3", "5s");
    table.played(0, "5p");
    // The own hand holds 3p4p6p7p, so the 5p just played fits into three runs: with 3p4p, with
    // 4p6p and with 6p7p.
    table.choices({{"3p4p5p", "5p", 0, 1}, {"4p5p6p", "5p", 0, 1}, {"5p6p7p", "5p", 0, 1}});
}

// Fuller than a table gets: four melds, all discards and a tile just played at every seat.
void full(Stage& table)
{
    running(table, 2, 12, 0, 4);
    for (const int seat : {0, 2, 3})
        table.seat(seat,
                   {{"1m1m1m1m", "1m", (seat + 1) % 4, 3},
                    {"2m3m4m", "3m", (seat + 3) % 4, 1},
                    {"5p5p5p", "5p", (seat + 2) % 4},
                    {"xxx7z", "", -1, 4}},
                   "x", seat == 2 ? "x" : "");
    table.seat(1,
               {{"1p1p1p1p", "1p", 0, 3},
                {"2p3p4p", "3p", 0, 1},
                {"5m5m5m", "5m", 3},
                {"xxx6z", "", -1, 4}},
               "9s");
    for (int seat = 0; seat < 4; ++seat) {
        table.tiles(key("KW_OUT_MAH_", seat), "1m2m3m4m5m6m7m8m9m1p2p3p4p5p6p7p8p9p1s2s3s4s5s");
        table.tiles(key("KW_FLOWER_", seat), "5z6z5z6z4s3s5s");
        table.played(seat, "9s");
    }
}

void endOfHand(Stage& table)
{
    running(table, 1, 1, 0, 23);
    // Takes back what running() showed through clock(). The turn mark hidden here must belong to
    // the turn passed above.
    table.show("KW_MAH_CLOCK KW_TURN_1", false);
    // At the end hands lie open, so the standing tiles are given as one more meld and the hand
    // itself stays empty. Three and ten tiles make thirteen; the winner at seat 3 has fourteen.
    table.seat(0, {{"7m7m7m", "7m", 3}, {"2m2m6s7s8s6p7p8p1z1z", "", -1, 12}}, "");
    table.seat(2, {{"8s8s8s", "8s", 1}, {"3m4m5m6s7s2p3p4p4z4z", "", -1, 12}}, "");
    table.seat(3,
               {{"7p8p9p", "8p", 2, 1},
                {"1p2p3p", "", -1, 6},
                {"3p4p5p", "", -1, 6},
                {"6p6p6p", "", -1, 7},
                {"9p9p", "", -1, 9}},
               "");
    table.seat(1, {{"1m2m3m6m6m1s2s9s4p5p8p3z7z", "", -1, 12}}, "");
    for (const int seat : {0, 2, 3}) // the own ones are hidden then
        table.tiles(key("KW_FLOWER_", seat), "5z6z5z6z4s3s5s");
    // The list starts with the own player and follows the order of play, so place 0 is seat 1 and
    // place 3 is seat 0. The banker mark at place 3 thus agrees with banker 0 above.
    constexpr const char* kNames[] = {"自家：玩家0号", "下家：玩家1号", "对家：玩家2号",
                                      "上家：玩家3号"};
    // The four add up to zero: the winner's 1140 is what the others lose, 160, 500 and 480.
    constexpr const char* kScores[] = {"-160", "-500", "1140", "-480"};
    table.show("KW_END_PANEL");
    for (int place = 0; place < 4; ++place) {
        table.text(key("KW_END_NAME_", place), kNames[place]);
        table.text(key("KW_END_SCORE_", place), kScores[place]);
        // A leading minus marks a loss; other scores keep the colour of the layout.
        if (*kScores[place] == '-')
            table.textColour(key("KW_END_SCORE_", place), 0xa9c7b8);
        // Places 1 and 2 are seats 2 and 3, the ones that players() makes male.
        table.frame(key("KW_END_FACE_", place), place == 1 || place == 2);
    }
    table.show("KW_END_FLAG_HU_2 KW_END_FLAG_FQ_3");
    table.frame("KW_END_ZHUANG_3", 1);
    table.text("KW_END_TIMES_0", "×4");
    table.text("KW_END_TIMES_3", "×8");
    table.frame("KW_END_DING_1", 0);
    constexpr const char* kFans[] = {"清一色[10或15]", "将一色[10或15]",  "碰碰胡[10或15]",
                                     "开口(x2)",       "硬胡(x2)",        "红中杠(x2)",
                                     "发财杠(x2)",     "杠上开花[10或15]"};
    for (int line = 0; line < 8; ++line)
        table.text(key("KW_END_FAN_0_", line), kFans[line]);
    table.text("KW_END_FAN_CNT_0", "番数总计:16");
    table.show("KW_FAN_PAGES_PRE KW_FAN_PAGES_NEXT");
}

void settings(Stage& table)
{
    middle(table, 0, 12);
    table.show("KW_GUI_SET_INGAME");
    table.scroll("KW_SCROLLBAR_MUSIC", "KW_CROP_SET_MUSIC", "KW_GUI_SET_MUSIC", 33);
    table.scroll("KW_SCROLLBAR_EFFECT", "KW_CROP_SET_EFFECT", "KW_GUI_SET_EFFECT", 100);
    table.scroll("ScrollBarRobot", "CropRobot", "RobotScrollBack", 40);
    table.text("RobotText", "Level  5");
    table.check("KW_BTN_ANIMATE");
}

void chat(Stage& table)
{
    middle(table, 0, 12);
    table.show("KW_GUI_CHAT_BACK");
    table.lines("KW_CHAT_COMMON_PANEL", {"大家好，很高兴见到各位！", "快一点吧，茶都凉了！",
                                         "这张牌打得真好！", "别着急，让我再想一想。",
                                         "今天手气真不错！", "再来一局，谁也别走！", "多谢多谢！"});
    // A string picks the overload of say() that writes text; the numbers in emotions() pick the
    // one that sets a picture frame.
    table.say(0, "快一点吧，茶都凉了！");
    table.say(1, "这张牌打得真好！");
    table.say(3, "多谢多谢！");
}

void emotions(Stage& table)
{
    middle(table, 0, 12);
    table.show("KW_GUI_EMOTION_BACK");
    table.say(0, 1);
    table.say(1, 9);
}

void automatic(Stage& table)
{
    middle(table, 1, 12);
    table.show("KW_TRUST_PANEL KW_BTN_NOT_TRUST");
}

void menu(Stage& table)
{
    middle(table, 0, 12);
    table.show("KW_BUFFER_EXIT_BTNS");
}

void card(Stage& table)
{
    middle(table, 0, 12);
    table.show("KW_PLAYER_INFO");
    table.text("KW_PF_TEXT_NAME", "江边钓鱼的老张");
    table.text("KW_PINFO_TEXT_ID", "1.20481127");
    table.text("KW_PF_TEXT_SCORE", "12842000");
    table.text("KW_PF_TEXT_WINLOST", "100％");
    table.text("KW_PINFO_TEXT_ALLROUNG", "总13110 胜6260 负6850 平120 逃30");
}

void leaving(Stage& table)
{
    middle(table, 0, 12);
    table.show("MessageClose");
}

} // namespace

// Built on the first call and kept until the program ends, so the reference stays valid. The
// caller puts "table-" before each name, which is why "menu" and "settings" may be used here
// although other screens have these names too.
const std::vector<TableState>& tableStates()
{
    static const std::vector<TableState> states = {
        {"ready", ready},       {"early", early}, {"claim", claim},
        {"late", late},         {"full", full},   {"end", endOfHand},
        {"settings", settings}, {"chat", chat},   {"emotions", emotions},
        {"menu", menu},         {"card", card},   {"automatic", automatic},
        {"leaving", leaving}};
    return states;
}
