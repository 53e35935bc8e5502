/*
 * Works the window's controls as a player does, with clicks, touches, check boxes, scroll bars and
 * the Back key, and then looks at the screen, the game, the sent messages and the calls to the
 * shell. A test prepares what the phone will answer with shell.answer(), acts, and reads the calls
 * back with counted() or stored(). Reading also empties the record, so some calls to these helpers
 * serve only to drop what an earlier step left behind. The later tests let time pass and check
 * hints and indicators that change without the player.
 */
#include "WindowTest.h"

#include "EditCtrl.h"
#include "PlayerFace.h"
#include "PushButton.h"
#include "ScrollBar.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

class ControlTest : public WindowTest
{
protected:
    // What was counted of the player since the last call.
    std::string counted() { return shell.asked("SaveIntData(KW_DATA_ACQ_"); }
    // What was saved since the last call, without the common start of the keys: a music volume of
    // 50 reads "MUSIC, 50)".
    std::string stored() { return shell.asked("SaveStringData(KW_DATA_"); }
    std::string volumes()
    {
        // For each volume the position of its bar and the width of the filled part, then both real
        // volumes in percent. The filled part is 40 wide at 100, so 33 gives 13 and the defaults
        // read "33 13 100 40 33 100".
        std::string text;
        for (const std::string volume : {"MUSIC", "EFFECT"}) {
            const auto& bar = at<uiScrollBar>("KW_SCROLLBAR_" + volume);
            const bool filled = shown("KW_GUI_SET_" + volume);
            text += std::to_string(bar.GetScrollPos()) + " " +
                    std::to_string(filled ? at("KW_CROP_SET_" + volume).GetGuiW() : 0) + " ";
        }
        // Rounded, because a fraction such as 0.33 times 100 may end up just below 33.
        return text + std::to_string(std::lround(window->GetBackgroundMusicVolume() * 100)) + " " +
               std::to_string(std::lround(window->GetEffectsVolume() * 100));
    }
    void check(const std::string& key, UINT state)
    {
        // The command does not carry the state, so the button needs its new one before the command
        // is given.
        at<uiPushButton>(key).SetCheck(state, TRUE);
        command(key, GCMD_CHECK_CHANGED);
    }
};

TEST_F(ControlTest, WaysOutOfTheTable)
{
    struct Way
    {
        const char* button;
        Log offline, online;
    };
    // Both ways of leaving are the same at a table in this process and differ only online.
    // Changing the seat offers nothing offline.
    const Way ways[] = {{"KW_BTN_LEAVE", {"12 1"}, {"11 1"}},
                        {"KW_BTN_LEAVE_GAME", {"12 1"}, {"11 8"}},
                        {"KW_BTN_SET", {"12 6"}, {"11 6"}},
                        {"KW_BTN_CHANGE_SEAT", {}, {"other table"}}};
    for (const bool online : {false, true}) {
        open(online);
        for (const Way& way : ways) {
            // Each choice closes the menu, so it is opened again for every way.
            click("KW_BTN_EXIT_MENU");
            EXPECT_TRUE(shown("KW_BUFFER_EXIT_BTNS"));
            click(way.button);
            EXPECT_FALSE(shown("KW_BUFFER_EXIT_BTNS"));
            EXPECT_EQ(std::exchange(moves, {}), online ? way.online : way.offline) << way.button;
        }
        // These two requests matter only to a table in this process; online they must do nothing.
        window->ReqConsoleToOnline();
        window->ReqConsoleResetGame();
        EXPECT_EQ(std::exchange(moves, {}), online ? Log() : (Log{"to the lobby", "new table"}));
        // The window has to be gone before the next round opens another, and the frame gives it
        // time for that.
        window->RemoveSelf(TRUE);
        frame();
    }
}

// The game hears of everything first, and may keep it for itself.
TEST_F(ControlTest, TheGameComesFirst)
{
    open();
    game().heard.clear();
    game().takes = {"control"};
    click("KW_BTN_CHAT");
    EXPECT_THAT(game().heard, ElementsAre("control KW_BTN_CHAT 544"));
    EXPECT_FALSE(shown("KW_GUI_CHAT_BACK"));
}

TEST_F(ControlTest, ATouchBesideAPanelClosesIt)
{
    open();
    for (const auto& [button, panel] : {std::pair("KW_BTN_CHAT", "KW_GUI_CHAT_BACK"),
                                        {"KW_BTN_EMOTION", "KW_GUI_EMOTION_BACK"},
                                        {"KW_BTN_EXIT_MENU", "KW_BUFFER_EXIT_BTNS"},
                                        {"KW_BTN_SET_INGAME", "KW_GUI_SET_INGAME"}}) {
        click(button);
        // Under an open panel the cards take no touches, except under the settings. The comparison
        // needs a std::string, since two plain pointers would compare addresses.
        EXPECT_EQ(at("KW_HAND_CARDS_1").IsCapture(), panel != std::string("KW_GUI_SET_INGAME"));
        RECT rect;
        at(panel).GetWorldRect(rect);
        // One pixel inside the left edge keeps the panel open, one pixel outside closes it.
        window->OnCursorDown(0, rect.left + 1, rect.top + 1);
        EXPECT_TRUE(shown(panel)) << panel;
        window->OnCursorDown(0, rect.left - 1, rect.top + 1);
        EXPECT_FALSE(shown(panel)) << panel;
        EXPECT_TRUE(at("KW_HAND_CARDS_1").IsCapture());

        // The game closes it, too.
        window->OnCursorDown(0, rect.left - 1, rect.top + 1);
        // The touch just before found no panel to close, so it is an ordinary one and the button
        // works again.
        click(button);
        EXPECT_TRUE(shown(panel)) << panel;
        window->ClosePanels();
        EXPECT_FALSE(shown(panel)) << panel;
        EXPECT_TRUE(at("KW_HAND_CARDS_1").IsCapture());
    }
}

// Such a touch may hit a button behind the panel, or under the card.
TEST_F(ControlTest, ATouchThatClosesAPanelOrACardNeitherDealsNorAnswers)
{
    open();
    RECT card;
    at("KW_PLAYER_INFO").GetWorldRect(card);
    // The first point lies off the screen and so beside whatever is open; the second is one pixel
    // inside the card.
    const POINT beside{-1, -1}, onCard{card.left + 1, card.top + 1};
    // Each entry opens something and names the point where a touch closes it again.
    const std::pair<std::function<void()>, POINT> touches[] = {
        {[&] { click("KW_BTN_SET_INGAME"); }, beside},
        {[&] { at<uiPlayerFace>("KW_PLAYER_FACE_0").OnMouseLButton(0, 0, MOUSE_CLICK); }, beside},
        {[&] { at("KW_PLAYER_INFO").SetRender(TRUE); }, onCard}, // it fades
    };
    for (const auto& [shows, point] : touches) {
        shows();
        window->OnCursorDown(0, point.x, point.y);
        // The finger is still down. What the game heard of the closing touch is dropped, so that
        // only the clicks below could leave a trace.
        game().heard.clear();
        click("KW_BTN_START_GAME");
        click("KW_ACT_BTN_CANCEL");
        click("KW_BTN_TRUST");
        click("KW_BTN_NOT_TRUST");
        command("KW_TRUST_PANEL", GCMD_MOUSE_LBUTTON);
        command("KW_ACT_BTN_CHOW", GCMD_MOUSE_ENTER); // would open the choice
        command("KW_COMB_LIST", GCMD_COMB_CHOSEN);
        EXPECT_THAT(game().heard, IsEmpty());
        EXPECT_THAT(sent<msgPlayerStart>(), IsEmpty());
        // Lifting the finger ends the touch, and after a frame the buttons count again for the
        // next round.
        window->OnCursorUp(0, 0, 0);
        frame();
    }
    // A remote clicks without a touch before it, so nothing may hold this click back.
    click("KW_BTN_START_GAME"); // with the TV remote
    EXPECT_THAT(sent<msgPlayerStart>(), SizeIs(1));
}

TEST_F(ControlTest, TheBackKeyClosesWhatIsOpenBeforeItLeaves)
{
    open();
    game().heard.clear();
    click("KW_BTN_CHAT");
    window->OnKeyBackClickedInGame();
    EXPECT_FALSE(shown("KW_GUI_CHAT_BACK"));
    // The Back key and the game's own call must both close the card, so they go through the same
    // steps.
    for (const auto close : {&MainWnd::OnKeyBackClickedInGame, &MainWnd::ClosePanels}) {
        at<uiPlayerFace>("KW_PLAYER_FACE_0").OnMouseLButton(0, 0, MOUSE_CLICK);
        EXPECT_TRUE(shown("KW_PF_INFO"));
        (window->*close)();
        // The card fades out, so it is still shown for some frames.
        frame(60);
        EXPECT_FALSE(shown("KW_PF_INFO"));
    }
    // The game hears of the Back key only when nothing was left to close.
    EXPECT_THAT(game().heard, Not(Contains("back")));
    window->OnKeyBackClickedInGame();
    EXPECT_THAT(game().heard, Contains("back"));
}

// Online the player's time runs. The table in this process waits for him instead.
TEST_F(ControlTest, NoPanelCostsThePlayerAnOffer)
{
    // Online comes first and removes its window; the offline one stays, with its panel open, for
    // the ticks below.
    for (const bool online : {true, false}) {
        open(online);
        click("KW_BTN_CHAT");
        // Online an offer closes the panel and locks the buttons that could open one; offline both
        // stay as they are.
        window->SetOffering(true);
        EXPECT_EQ(shown("KW_GUI_CHAT_BACK"), !online);
        for (const char* button :
             {"KW_BTN_SET_INGAME", "KW_BTN_CHAT", "KW_BTN_EMOTION", "KW_BTN_SET"})
            EXPECT_EQ(at(button).IsCapture(), !online) << button;
        window->SetOffering(false);
        EXPECT_TRUE(at("KW_BTN_CHAT").IsCapture());
        if (online) {
            window->RemoveSelf(TRUE);
            frame();
        }
    }
    // The chat panel is still open from the last round, and the table stands still until it is
    // closed.
    ticks = 0;
    seconds(3);
    EXPECT_EQ(ticks, 0);
    window->ClosePanels();
    seconds(3);
    EXPECT_GE(ticks, 2);
}

TEST_F(ControlTest, TheChatPanelSendsAndCloses)
{
    open();
    sitDown(kSelf, 0);
    auto& edit = at<uiEditCtrl>("KW_EDIT_CHAT");
    // Opens both panels, uses one control and gives back the text of the first message sent, or an
    // empty one if there was none. The chat panel must be closed afterwards in either case.
    const auto said = [&](const std::string& control, UINT entry = 0) {
        click("KW_BTN_CHAT");
        click("KW_BTN_EMOTION");
        click(control, entry);
        EXPECT_FALSE(shown("KW_GUI_CHAT_BACK"));
        const auto boxes = sent<msgMessageBox>();
        return boxes.empty() ? "" : std::string(boxes[0].Text);
    };
    edit.SetText("hello", 0);
    EXPECT_EQ(said("KW_CHAT_PANEL_BTN_SEND"), "hello");
    EXPECT_STREQ(edit.GetText(), "");
    // Sending has emptied the field, so a second click has nothing to send, yet it still closes
    // the panel.
    EXPECT_EQ(said("KW_CHAT_PANEL_BTN_SEND"), "");
    // A phrase goes out as its number, an emotion in the same written form that comes in from
    // others.
    EXPECT_EQ(said("KW_CHAT_COMMON_PANEL", 2), "2");
    EXPECT_EQ(said("KW_CHAT_EMOTION_PANEL", 7), "[/7e]");
    EXPECT_FALSE(shown("KW_GUI_EMOTION_BACK"));

    // A line from the history can be said once more.
    say(NOTICE_CHAT, "once more", kSelf);
    click("KW_BTN_CHAT");
    click("KW_CHAT_HISTORY_PANEL", 0);
    EXPECT_STREQ(edit.GetText(), "once more");
    // The line is only copied into the field and the panel stays open, so that the player can
    // change it before he sends it.
    EXPECT_TRUE(shown("KW_GUI_CHAT_BACK"));
    // The history has no such entry; the window has to get over that.
    click("KW_CHAT_HISTORY_PANEL", 99);

    // The history is chosen first, so that the change to the phrases has a page to hide.
    command("KW_CHAT_PANEL_BTN_HISTORY", GCMD_RADIO_CHANGED);
    command("KW_CHAT_PANEL_BTN_COMMON", GCMD_RADIO_CHANGED);
    EXPECT_TRUE(shown("KW_CROP_CHAT_COMMON"));
    EXPECT_FALSE(shown("KW_CROP_CHAT_HISTORY"));
    EXPECT_FALSE(shown("KW_CROP_CHAT_EMOTION"));
}

TEST_F(ControlTest, SettingsBeginWithTheirDefaults)
{
    window = nullptr;
    open();
    window->OnEnter();
    EXPECT_EQ(volumes(), "33 13 100 40 33 100");
    // The defaults are not only used but also saved at once.
    EXPECT_EQ(stored(), "LOCAL_LAN, 1)\nANIMATE, 1)\nLESS_ELEC, 0)\nAUTO_START, 0)\n"
                        "QUAKE_ALARM, 0)\nMUSIC, 33)\nEFFECT, 100)\n");
    EXPECT_TRUE(at<uiPushButton>("KW_BTN_ANIMATE").GetCheck());
    EXPECT_FALSE(at<uiPushButton>("KW_BTN_AUTO_START").GetCheck());
}

TEST_F(ControlTest, AVolumeIsKeptOnceItIsChosen)
{
    open();
    const auto scroll = [&](UINT position, UINT how) {
        // The bar has to stand at its new position before the command, as it would after a real
        // move.
        at<uiScrollBar>("KW_SCROLLBAR_MUSIC").SetScrollPos(static_cast<LONG>(position));
        command("KW_SCROLLBAR_MUSIC", GCMD_HORZ_SCROLL, position, how);
    };
    // With no finger on the thumb a move is already a choice and is saved at once.
    scroll(50, uiScrollBar::SCROLL_MOVED);
    EXPECT_EQ(volumes(), "50 20 100 40 50 100");
    EXPECT_EQ(stored(), "MUSIC, 50)\n");
    scroll(60, uiScrollBar::SCROLL_DROPPED);
    EXPECT_EQ(stored(), "MUSIC, 60)\n");

    // Saving power silences the game, until the player turns a volume up. Then the other one is
    // what it was.
    check("KW_BTN_LESS_ELEC", 1);
    EXPECT_EQ(volumes(), "0 0 0 0 0 0");
    // Dropping the bar at 0 turns nothing up: power saving goes on, and the saved volume is not
    // replaced by 0.
    scroll(0, uiScrollBar::SCROLL_DROPPED);
    EXPECT_EQ(stored(), "LESS_ELEC, 1)\n");
    // The volume that comes back is the saved one, not the 0 that the bar shows while power is
    // saved.
    shell.answer("LoadStringData KW_DATA_EFFECT", "80");
    scroll(10, uiScrollBar::SCROLL_MOVED);
    EXPECT_FALSE(at<uiPushButton>("KW_BTN_LESS_ELEC").GetCheck());
    EXPECT_EQ(volumes(), "10 4 80 32 10 80");
    // Only the bar that was moved is saved; the other one has just been read.
    EXPECT_EQ(stored(), "LESS_ELEC, 0)\nMUSIC, 10)\n");

    // The Back key may come while the finger holds the thumb.
    click("KW_BTN_SET_INGAME");
    // Drops what was saved so far, so that the next check sees the drag alone.
    stored();
    at<uiScrollBar>("KW_SCROLLBAR_MUSIC").GetThumb()->SetDragging();
    // While the thumb is held, moves are not saved yet. Closing the panel has to do it, or the 70
    // would be lost.
    scroll(70, uiScrollBar::SCROLL_MOVED);
    EXPECT_EQ(stored(), "");
    window->OnKeyBackClickedInGame();
    EXPECT_EQ(stored(), "MUSIC, 70)\n");
}

TEST_F(ControlTest, UseIsCounted)
{
    open();
    click("KW_BTN_SET_INGAME");
    EXPECT_EQ(counted(), "7_1, 1)\n");
    // Opens the settings, prepares the volume from before and the one from now, and gives back
    // what closing them counts.
    const auto close = [&](const char* before, const char* now) {
        click("KW_BTN_SET_INGAME");
        shell.answer("LoadStringData KW_DATA_TEMP_MUSIC", before);
        shell.answer("LoadStringData KW_DATA_MUSIC", now);
        // Opening is counted too and must not mix with the result.
        counted();
        window->OnCursorDown(0, 0, 0);
        const std::string found = counted();
        window->OnCursorDown(0, 0, 0); // another touch, which opens it again
        return found;
    };
    // From 100 down to 60 counts as 8_4 and no change as nothing. From 0 upwards it is 8_5,
    // whatever the new volume is.
    EXPECT_EQ(close("100", "60"), "8_4, 1)\n");
    EXPECT_EQ(close("100", "100"), "");
    EXPECT_EQ(close("0", "100"), "8_5, 1)\n");
    EXPECT_EQ(close("0", "80"), "8_5, 1)\n");

    // Emotions are counted when they are sent, not when they are looked at.
    CDataCollect& collect = *CDataCollect::sharedData();
    // Empties the report, so that the next one holds only what the change of page adds.
    shell.reported(collect);
    command("KW_CHAT_PANEL_BTN_EMOTION", GCMD_RADIO_CHANGED);
    EXPECT_THAT(shell.reported(collect), Not(HasSubstr("表情页签")));

    // Names that nobody knows would be counted nowhere.
    for (const char* option : {"LOCAL_LAN", "ANIMATE", "LESS_ELEC", "AUTO_START"})
        for (const UINT state : {1, 0})
            check(std::string("KW_BTN_") + option, state);
    for (const char* volume : {"MUSIC", "EFFECT"})
        command(std::string("KW_SCROLLBAR_") + volume, GCMD_HORZ_SCROLL, 25, 2);
    for (const char* button : {"CHAT", "EMOTION", "CHANGE_SEAT"})
        click(std::string("KW_BTN_") + button);
    // The click on the emotion panel sends an emotion, so now the name that was absent above has
    // to appear.
    for (const char* list : {"PANEL_BTN_SEND", "COMMON_PANEL", "HISTORY_PANEL", "EMOTION_PANEL"})
        click(std::string("KW_CHAT_") + list);
    command("KW_CHAT_PANEL_BTN_COMMON", GCMD_RADIO_CHANGED);
    command("KW_PLAYER_FACE_2", GCMD_MOUSE_LBUTTON, MOUSE_CLICK);
    const std::string report = shell.reported(collect);
    for (const char* name :
         {"小单选方言", "小取消方言", "小单选动画", "小取消动画", "小单选省电", "小取消省电",
          "小单选自动", "小取消自动", "小音乐", "小音效", "换桌按钮", "聊天按钮", "常用语按钮",
          "表情按钮", "发送按钮", "常用语页签", "历史记录", "表情页签", "点头像"})
        EXPECT_THAT(report, HasSubstr(name));
}

// The settings screen has the same panel, and counts for itself.
TEST_F(ControlTest, TheSettingsScreenSharesThePanel)
{
    open();
    // The panel finds its controls through this function, here in the layout of the open window,
    // so the window must outlive it.
    SettingsPanel panel(SettingsPanel::Place::SCREEN,
                        [&](const std::string& key) { return window->GetCfgGui("", key); });
    panel.open();
    // Drops the calls that opening has made, so that only the two check boxes are counted next.
    shell.calls();
    at<uiPushButton>("KW_BTN_ANIMATE").SetCheck(0, TRUE);
    panel.OnChildCommand("KW_BTN_ANIMATE", GCMD_CHECK_CHANGED, 0, 0);
    panel.OnChildCommand("KW_BTN_QUAKE_ALARM", GCMD_CHECK_CHANGED, 0, 0);
    EXPECT_EQ(counted(), "6_1, 1)\n7_5, 1)\n");
    // Closing compares the two volumes as in the game, here 33 and 85, but counts under a number
    // of its own.
    shell.answer("LoadStringData KW_DATA_TEMP_EFFECT", "33");
    shell.answer("LoadStringData KW_DATA_EFFECT", "85");
    panel.close();
    EXPECT_EQ(counted(), "5_5, 1)\n");
}

// ---- What the window shows by itself

TEST_F(ControlTest, HintsComeOneAfterTheOther)
{
    open();
    GUI& banner = at("KW_GUI_DIALOG_HINT");
    EXPECT_FALSE(banner.IsRender());
    say(NOTICE_DIALOG, "one");
    say(NOTICE_DIALOG, "two");
    seconds(1);
    // After a second the banner has arrived at its place; the second hint must end up at the same
    // one.
    EXPECT_EQ(banner.GetStartPos(), (POINT{0, 10}));
    EXPECT_EQ(text("KW_TEXT_DIALOG_HINT"), "one");
    seconds(7);
    EXPECT_EQ(text("KW_TEXT_DIALOG_HINT"), "two");
    EXPECT_EQ(banner.GetStartPos(), (POINT{0, 10}));

    // Back from the menu in the middle of a hint: it begins anew.
    for (int i = 0; i < 3; ++i) {
        window->OnEnter();
        frame(10);
    }
    seconds(1);
    EXPECT_EQ(text("KW_TEXT_DIALOG_HINT"), "two");
    EXPECT_EQ(banner.GetStartPos(), (POINT{0, 10}));
    // The hint gets its full time again after the last return, and with no other waiting the
    // banner goes away.
    seconds(7);
    EXPECT_FALSE(banner.IsRender());
}

// Servers write as much as they like, and it stands nowhere else.
TEST_F(ControlTest, ALongHintComesInSeveralLines)
{
    open();
    auto& line = at<uiTextCtrl>("KW_TEXT_DIALOG_HINT");
    // Narrow enough that the hint cannot fit, so it has to come in parts, with dots where one is
    // cut.
    line.SetDimensions({200, 30});
    line.SetEndEllipsis(TRUE);
    const std::string hint = "您的开心豆不够，最少要12000才能坐在这张桌子旁边，请先到商店里看看";
    say(NOTICE_DIALOG, hint);
    // Marks the end: once this text shows, the long hint is over.
    say(NOTICE_DIALOG, "next");
    std::string seen;
    for (std::string part = text("KW_TEXT_DIALOG_HINT"); part != "next";
         part = text("KW_TEXT_DIALOG_HINT")) {
        // Without dots find() gives npos, and substr() then takes the whole part.
        seen += part.substr(0, part.find("..."));
        // Stops the loop if parts are repeated; otherwise it might never reach "next".
        ASSERT_LE(seen.size(), hint.size());
        // A number must not be torn apart: a part holds the whole 12000 or no digit at all.
        EXPECT_THAT(part, AnyOf(HasSubstr("12000"), Not(testing::ContainsRegex("[0-9]"))));
        seconds(1);
        while (shown("KW_GUI_DIALOG_HINT") && text("KW_TEXT_DIALOG_HINT") == part)
            frame();
    }
    // Joined together, the parts must give the hint without a lost, doubled or broken character.
    EXPECT_EQ(seen, hint);
}

TEST_F(ControlTest, IndicatorsShowWhatThePhoneSays)
{
    const auto look = [&](const char* net, const char* battery) {
        shell.answer("GetCurNet", net);
        shell.answer("GetCurBattery", battery);
        // Long enough for the window to ask the phone again and show the new answers.
        seconds(11);
        return std::to_string(at("KW_WIFI_NET_PANEL").GetAniFrameFocus()) + " " +
               std::to_string(at("KW_CROP_BATTERY").GetGuiW());
    };
    open();
    // The battery is 80 wide when full, so 50 gives 40 and 25 gives 20.
    EXPECT_EQ(look("1,50,100", "50,100,0,0"), "3 40");
    EXPECT_EQ(look("1,100,100", "100,100,0,0"), "4 80");
    // A leading 0 means frame 0 for the network, however high the next number is.
    EXPECT_EQ(look("0,100,100", "0,100,0,0"), "0 0");
    EXPECT_EQ(look("1,4,0", "25,0,0,0"), "1 20");
    // Values out of range are held at the ends: 300 fills the battery to 80 and no further, and -9
    // gives the lowest frame.
    EXPECT_EQ(look("1,-9,4", "300,100,0,0"), "0 80");
}
