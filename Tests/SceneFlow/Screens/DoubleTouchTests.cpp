/*
 * Touches controls twice in quick succession and checks that the second touch neither repeats the
 * first one's work nor hits what has appeared in its place. touchTwice does the touching, and the
 * tests then look at the screen and at how often the servers were told something. The last test
 * does without touches and asks the same of the remote's OK key.
 */
#include "ScreenTest.h"

#include "StorePanel.h"

namespace {

class DoubleTouchScreenTest : public ScreenTest
{
protected:
    // The finger comes back before the player can have seen what has changed.
    void touchTwice(const GUI& control)
    {
        // The place is worked out once, before the first tap. The second tap lands on the same
        // point 0.1 s later, even if the control has moved or gone by then.
        player->wait(0.5);
        RECT place;
        control.GetWorldRectInScale(place);
        const int x = (place.left + place.right) / 2;
        const int y = (place.top + place.bottom) / 2;
        // The player's usual pause would part the two taps too far, so it is set to 0 for them and
        // put back afterwards.
        const double pause = std::exchange(player->pause, 0);
        player->tap(x, y);
        player->wait(0.1);
        player->tap(x, y);
        player->pause = pause;
        player->wait(0.5);
    }
    void touchTwice(const std::string& key, const CalledFrom& = {})
    {
        ASSERT_TRUE(shows(key));
        touchTwice(at<GUI>(key));
    }
};

TEST_F(DoubleTouchScreenTest, ItDoesWhatOneTouchDoes)
{
    touchTwice("KW_BTN_ONLINE"); // where the login can be cancelled
    touchTwice("KW_BTN_SIGNIN");
    touchTwice("KW_SIGNIN_OK");
    EXPECT_TRUE(hides("KW_SIGNIN_PANEL_BACK"));

    // Back: an activity's page may be ready in the same frame.
    touchTwice("KW_BTN_ACTIVITY");
    ASSERT_TRUE(shows("KW_ACT_GREYBACK"));
    engine::Input::keyPressed(engine::KeyBack);
    EXPECT_FALSE(ILobby::CreateLobby()->GetActivity()) << "it would open over the rooms";

    touchTwice("KW_BTN_STORE");
    ASSERT_TRUE(shows("KW_TEXT_STORE_DESCRIPTION", "6000 开心豆"));
    touchTwice(*at<uiStorePanel>("KW_STORE_PANEL").GetButton(1));
    ASSERT_TRUE(comes("question", [] { return !DialogHost::openBoxes().empty(); }));
    EXPECT_EQ("购买", DialogHost::openBoxes()[0].title);
    // Two touches on the offer must lead to one order and one question, not two.
    EXPECT_EQ(1, peer.timesTold("web store SubmitLog"));
    press(engine::KeyBack);
    press(engine::KeyBack);

    touchTwice("KW_BTN_QUICK_START");
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    player->wait(0.5);
    RECT start;
    at<GUI>("KW_BTN_START_GAME").GetWorldRectInScale(start);
    const GUI& beside = at<GUI>("KW_BTN_CHANGE_SEAT");
    const LONG place = beside.GetWorldPosX();
    player->touch(engine::Input::TouchPhase::Began, start.left + 20, start.top + 20);
    EXPECT_EQ(place, beside.GetWorldPosX()) << "a later touch would leave the hand";
    player->touch(engine::Input::TouchPhase::Ended, start.left + 20, start.top + 20);
    ASSERT_TRUE(shows("KW_MAH_CLOCK"));
    EXPECT_EQ(0, peer.timesTold("room table left"));
}

// With the remote the focus moves on when 准备 goes.
TEST_F(DoubleTouchScreenTest, ASecondOKLeavesNoTable)
{
    layOutForTV();
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    // Hiding the button by hand stands for the server's part, so the focus has moved on before OK
    // is pressed.
    at<GUI>("KW_BTN_START_GAME").SetRender(FALSE); // another player isn't ready yet
    press(engine::KeyCentre);
    player->wait(0.5);
    EXPECT_EQ(0, peer.timesTold("room table left"));
}

} // namespace
