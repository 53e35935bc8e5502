/*
 * Checks the settings and the help that open from the menu: what the player has changed there must
 * still hold when he comes back. Saved keys are prepared before the first wait for a widget, then
 * the tests touch, drag or press keys and read the widgets, the saved values or the volume of
 * SDL_mixer. Several cases end an action halfway, with Back under a finger or a server that is
 * still silent, because that is where a value could be lost or return wrongly.
 */
#include "ScreenTest.h"

#include "ActivityPanel.h"
#include "DataAcq.h"
#include "PushButton.h"
#include "ScrollBar.h"
#include "WebValues.h"

#include "Application.h"
#include "Audio.h"

#include <SDL_mixer.h>

namespace {

class MenuScreenTest : public ScreenTest
{
protected:
    void openHelp()
    {
        // Who has been in a room gets an announcement. It opens by itself, over the button.
        SysFunc::SaveStringData("KW_DATA_GAMEID", "11");
        // The text for no announcements has to go before anything is closed. That is the sign that
        // one has arrived; otherwise it could still open later and cover the help button.
        ASSERT_TRUE(shows("KW_BTN_ANNOUNCE"));
        ASSERT_TRUE(hides("KW_TEXT_ANNOUNCE_NONE"));
        ASSERT_TRUE(touch("KW_BTN_ANNOUNCE_CLOSE"));
        ASSERT_TRUE(touch("KW_BTN_HELP"));
    }
    int volume(const char* word)
    {
        return at<uiScrollBar>("KW_SCROLLBAR_" + std::string(word)).GetScrollPos();
    }
    // To this part of the bar, beginning at the thumb.
    void dragVolume(const char* word, double part)
    {
        auto& bar = at<uiScrollBar>("KW_SCROLLBAR_" + std::string(word));
        RECT way, thumb;
        bar.GetWorldRectInScale(way);
        bar.GetThumb()->GetWorldRectInScale(thumb);
        const int y = (thumb.top + thumb.bottom) / 2;
        const int half = (thumb.right - thumb.left) / 2;
        const double length = way.right - way.left - 2 * half;
        player->drag(thumb.left + half, y, way.left + half + static_cast<int>(part * length), y);
    }
};

TEST_F(MenuScreenTest, SettingsAreAsThePlayerLeftThem)
{
    // Without these keys the bars show what a new player gets, 33 and 100, and the count of volume
    // changes starts from nothing.
    for (const char* key : {"KW_DATA_MUSIC", "KW_DATA_EFFECT", "KW_DATA_LESS_ELEC",
                            "KW_DATA_AUTO_START", "KW_DATA_ACQ_4_5"})
        SysFunc::RemoveData(key);
    ASSERT_TRUE(touch("KW_BTN_SET"));
    ASSERT_TRUE(shows("KW_SCROLLBAR_MUSIC"));
    EXPECT_EQ(33, volume("MUSIC"));
    EXPECT_EQ(100, volume("EFFECT"));
    dragVolume("MUSIC", 0.85);
    const int chosen = volume("MUSIC");
    EXPECT_NEAR(85, chosen, 2);
    ASSERT_TRUE(touch("KW_BTN_AUTO_START"));

    // The sounds are opened over the settings.
    ASSERT_TRUE(touch("KW_BTN_SET_SOUND"));
    ASSERT_TRUE(shows("KW_SET_SOUND_PANEL"));
    // The same button opens the panel and, once it is open, sets the chosen sound. Without a
    // choice it mustn't ask anything.
    ASSERT_TRUE(touch("KW_BTN_SET_SOUND"));
    EXPECT_TRUE(DialogHost::openBoxes().empty()) << "no sound is chosen";
    RECT panel;
    at<GUI>("KW_SET_SOUND_PANEL").GetWorldRectInScale(panel);
    player->tap(panel.left + 100, panel.top + 100);
    ASSERT_TRUE(touch("KW_BTN_SET_SOUND"));
    EXPECT_EQ("设置［慢慢来］为系统通知声音？", confirm());
    press(engine::KeyBack);
    ASSERT_TRUE(hides("KW_SET_SOUND_PANEL"));
    ASSERT_TRUE(touch("KW_BTN_SET_SOUND"));
    ASSERT_TRUE(shows("KW_SET_SOUND_PANEL"));
    auto& phrases = at<uiSetSoundPanel>("KW_SET_SOUND_PANEL");
    // The tap above has chosen the second phrase, and that must be remembered when the panel opens
    // again. The settings below it keep their volume meanwhile.
    EXPECT_FALSE(dynamic_cast<uiPushButton&>(*phrases.GetButton(0)).GetCheck());
    EXPECT_TRUE(dynamic_cast<uiPushButton&>(*phrases.GetButton(1)).GetCheck());
    press(engine::KeyBack);
    ASSERT_TRUE(hides("KW_SET_SOUND_PANEL"));
    EXPECT_EQ(chosen, volume("MUSIC"));

    ASSERT_TRUE(touch("KW_BTN_BACK"));
    ASSERT_TRUE(touch("KW_BTN_SET"));
    ASSERT_TRUE(shows("KW_SCROLLBAR_MUSIC"));
    EXPECT_EQ(chosen, volume("MUSIC"));
    EXPECT_TRUE(at<uiPushButton>("KW_BTN_AUTO_START").GetCheck());
    // The drag passes many positions but must count as one change, and neither the sound panel nor
    // opening the settings again may add to it.
    EXPECT_EQ(1, SysFunc::LoadIntData("KW_DATA_ACQ_4_5")) << "one change of the music's volume";
}

// Back may come under the finger that holds a thumb. Power saving ends with the first volume that
// is turned up, for good.
TEST_F(MenuScreenTest, AVolumeThatIsHeardIsKept)
{
    SysFunc::SaveStringData("KW_DATA_MUSIC", "33");
    SysFunc::SaveStringData("KW_DATA_LESS_ELEC", "1");
    // Has to be read before the menu is waited for, because the menu starts the music. In a later
    // test of the same process the music plays already, and the check for silent buttons is left
    // out.
    const bool isFirstMenu = !Mix_PlayingMusic(); // it begins once in a process
    ASSERT_TRUE(shows("KW_BTN_SET"));
    if (isFirstMenu) {
        EXPECT_EQ(0, engine::Audio::effectsVolume()) << "its buttons are silent from the start";
    }
    const auto open = [&] {
        ASSERT_TRUE(touch("KW_BTN_SET"));
        ASSERT_TRUE(shows("KW_SCROLLBAR_MUSIC"));
    };
    open();
    EXPECT_EQ(0, volume("MUSIC"));
    // With power saving on the bar stands at 0 although 33 is saved. A tap that doesn't move the
    // thumb mustn't write that 0 over the player's own volume.
    player->tap(*at<uiScrollBar>("KW_SCROLLBAR_MUSIC").GetThumb());
    press(engine::KeyBack);
    ASSERT_TRUE(hides("KW_SCROLLBAR_MUSIC"));
    EXPECT_EQ("33", web::stored("KW_DATA_MUSIC"));

    open();
    RECT thumb;
    at<uiScrollBar>("KW_SCROLLBAR_MUSIC").GetThumb()->GetWorldRectInScale(thumb);
    const int x = (thumb.left + thumb.right) / 2, y = (thumb.top + thumb.bottom) / 2;
    player->wait(player->pause);
    // The finger goes down and moves but isn't lifted until Back has been pressed. The volume
    // heard at that moment has to be saved all the same, and power saving has to be off
    // afterwards.
    player->touch(engine::Input::TouchPhase::Began, x, y);
    player->touch(engine::Input::TouchPhase::Moved, x + 100, y);
    const int heard = volume("MUSIC");
    EXPECT_GT(heard, 0);
    press(engine::KeyBack);
    player->touch(engine::Input::TouchPhase::Ended, x + 100, y);
    ASSERT_TRUE(hides("KW_SCROLLBAR_MUSIC"));
    open();
    EXPECT_EQ(heard, volume("MUSIC"));
    EXPECT_FALSE(at<uiPushButton>("KW_BTN_LESS_ELEC").GetCheck());

    // Another program comes in front of the game, such as a call.
    engine::Application::instance()->applicationDidEnterBackground();
    // Mix_VolumeMusic(-1) only asks for the volume and leaves it as it is.
    EXPECT_EQ(0, Mix_VolumeMusic(-1));
    engine::Application::instance()->applicationWillEnterForeground();
    EXPECT_GT(Mix_VolumeMusic(-1), 0);
}

TEST_F(MenuScreenTest, TheHelpsTopicsOpenByTouchAndByRemote)
{
    struct Topic
    {
        const char* button;
        const char* page;
        std::vector<engine::Key> keys; // Up leads from a page to the second topic
    };
    // The keys show how the buttons lie: Up lands on the questions, the rules are one to the left,
    // and the other two are one and two to the right. Each path starts on a page, whichever is
    // open.
    const Topic topics[] = {
        {"KW_BTN_HELP_QUESTION", "KW_HELP_QUESTIONS", {engine::KeyUp}},
        {"KW_BTN_HELP_VISION", "KW_HELP_ABOUT", {engine::KeyUp, engine::KeyRight}},
        {"KW_BTN_HELP_RULE", "KW_HELP_PANEL", {engine::KeyUp, engine::KeyLeft}},
        {"KW_BTN_HELP_SUGGEST_INCLIENT",
         "KW_HELP_SUGGEST_CONTENT",
         {engine::KeyUp, engine::KeyRight, engine::KeyRight}},
    };
    const auto expectOnly = [&](const Topic& open) {
        for (const Topic& topic : topics) {
            // Compares addresses, so the argument has to be an element of topics itself; a copy
            // would match none.
            const bool isOpen = &topic == &open;
            EXPECT_EQ(isOpen, player->find(topic.page) != nullptr) << topic.page << open.page;
            EXPECT_EQ(isOpen, at<uiPushButton>(topic.button).GetCheck() != 0) << topic.button;
        }
    };
    openHelp();
    for (const Topic& topic : topics) {
        ASSERT_TRUE(touch(topic.button));
        expectOnly(topic);
    }
    // Who thinks better of it slides off the button.
    RECT rules;
    at<GUI>("KW_BTN_HELP_RULE").GetWorldRectInScale(rules);
    // Begins on the button and ends 100 below it. The page opened last in the loop, topics[3],
    // must stay.
    player->drag(rules.left + 20, rules.top + 20, rules.left + 20, rules.bottom + 100);
    expectOnly(topics[3]);
    press(engine::KeyBack);

    layOutForTV();
    ASSERT_TRUE(touch("KW_BTN_HELP"));
    for (const Topic& topic : topics) {
        for (const engine::Key key : topic.keys)
            press(key);
        press(engine::KeyCentre);
        expectOnly(topic);
    }
}

TEST_F(MenuScreenTest, TheHelpHasPagesAndTakesElevenSuggestionsADay)
{
    SysFunc::RemoveData("KW_DATA_SUGGEST_DATE");
    openHelp();
    ASSERT_TRUE(shows("KW_TEXT_HELP_0"));
    EXPECT_NE("", textOf("KW_TEXT_HELP_0"));
    ASSERT_TRUE(touch("KW_BTN_HELP_QUESTION"));
    ASSERT_TRUE(hides("KW_TEXT_HELP_0"));

    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_INCLIENT"));
    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_SUBMIT"));
    EXPECT_EQ("请填写内容后再提交！", confirm());
    type("KW_HELP_SUGGEST_CONTENT", "100% gut & schön");
    // The failed request mustn't cost the player his text. It stays in the field, so the next try
    // sends it without typing, and only the success empties it.
    peer.order("status-500");
    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_SUBMIT"));
    EXPECT_EQ("服务器没有回应，请稍后再试。", confirm());
    EXPECT_EQ("100% gut & schön", textOf("KW_HELP_SUGGEST_CONTENT"));
    peer.order("no status-500");
    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_SUBMIT"));
    EXPECT_EQ("感谢您对我们游戏提出的宝贵意见，有您的支持，我们将做的更好！", confirm());
    ASSERT_TRUE(serversTell("web log FB.C.1"));
    EXPECT_EQ("", textOf("KW_HELP_SUGGEST_CONTENT"));

    // A saved count of 9 still lets the suggestion through and empties the field; at 10 it is
    // refused and the text stays. The order matters, as the next steps need the "again" that is
    // left over.
    for (const int before : {9, 10}) {
        SysFunc::SaveIntData("KW_DATA_SUGGEST_TIMES", before);
        type("KW_HELP_SUGGEST_CONTENT", "again");
        ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_SUBMIT"));
        confirm();
        EXPECT_EQ(before == 9 ? "" : "again", textOf("KW_HELP_SUGGEST_CONTENT"));
    }
    // What wasn't sent is still there when he comes back.
    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_SUG"));
    EXPECT_TRUE(engine::TextInput::keyboardOpen());
    press(engine::KeyBack);
    EXPECT_FALSE(engine::TextInput::keyboardOpen()) << "it would cover the menu";
    ASSERT_TRUE(touch("KW_BTN_HELP"));
    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_INCLIENT"));
    ASSERT_TRUE(shows("KW_HELP_SUGGEST_CONTENT", "again"));
    EXPECT_TRUE(at<uiPushButton>("KW_BTN_HELP_SUGGEST_SUG").GetCheck());

    // Nor does he find again what has arrived without him.
    SysFunc::SaveIntData("KW_DATA_SUGGEST_TIMES", 0);
    peer.order("silence");
    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_SUBMIT"));
    press(engine::KeyBack);
    peer.order("no silence");
    ASSERT_TRUE(comes("count", [] { return SysFunc::LoadIntData("KW_DATA_SUGGEST_TIMES") == 1; }));
    ASSERT_TRUE(touch("KW_BTN_HELP"));
    ASSERT_TRUE(touch("KW_BTN_HELP_SUGGEST_INCLIENT"));
    ASSERT_TRUE(shows("KW_HELP_SUGGEST_CONTENT"));
    EXPECT_EQ("", textOf("KW_HELP_SUGGEST_CONTENT"));
}

} // namespace
