/*
 * Checks the window as a whole: which messages it keeps, how its time passes, how its countdowns
 * end and when the player stays or leaves. Many tests run the same steps on a local and on an
 * online table, because the two take different ways in. Between such rounds the window is removed
 * and a frame is run, so the old game is gone before a new one is created. Time is mostly
 * simulated by frames; one test really waits. The last test uses the real table in place of the
 * recording one.
 */
#include "WindowTest.h"

#include "TurnClock.h"

#include <chrono>
#include <thread>

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(WindowTest, MessagesGoToTheWindowOrTheGame)
{
    for (const bool online : {false, true}) {
        open(online);
        // Ids up to 255 belong to the window and stay there. From 256 on they are the game's, even
        // with an empty body.
        tell(0, "x");
        tell(255, "x");
        tell(256, "ab");
        tell(1031, "");
        tell(0xffff, "");
        EXPECT_THAT(game().heard, ElementsAre("packet 256 2", "packet 1031 0", "packet 65535 0"));
        window->RemoveSelf(TRUE);
        frame();
    }
}

// Whatever a peer sends, at any moment.
TEST_F(WindowTest, DamagedMessagesAreDropped)
{
    // Nothing is expected in words: the test passes if the window survives. The fixed start value
    // gives the same messages in each run, so a crash can be repeated.
    for (const bool online : {false, true}) {
        open(online);
        sitDown(kSelf, 0);
        uint32_t random = 1;
        for (int round = 0; round < 3000; ++round) {
            std::string body;
            // Bodies have up to 39 bytes, and in every hundredth round up to 399. The length is
            // fixed before the loop changes random.
            for (uint32_t length = random % (round % 100 ? 40 : 400); length > 0; --length) {
                random = random * 1664525 + 1013904223;
                // The shift comes before the mask. Depending on two bits the result is a full
                // byte, a value up to 15, or just 0 or 1, so that small counts and flags turn up
                // often enough to get past the first checks.
                body +=
                    static_cast<char>(random >> (random & 4 ? 24 : 28) & (random & 8 ? 255 : 1));
            }
            random = random * 1664525 + 1013904223;
            // From 0 to 31, so these are messages for the window and not for the game.
            const auto id = static_cast<uint16_t>(random >> 16 & 31);
            tell(id, body);
            // The same bytes without a header made for them: their first four are now read as id
            // and length.
            window->Recv(11200, body.data(), static_cast<int>(body.size()));
            window->OnPacketChatMsg(body.data(), static_cast<int>(body.size()));
        }
        window->RemoveSelf(TRUE);
        frame();
    }
}

// At the menu, or in a phone's pocket, the time of the table stands still.
TEST_F(WindowTest, TimePassesOnlyWhileItIsPlayed)
{
    open();
    seconds(3);
    EXPECT_EQ(ticks, 3);
    // One frame that claims to last an hour brings one tick, not 3600.
    engine::Director::instance().frame(3600);
    EXPECT_EQ(ticks, 4);

    // A robot answers at a tick, but not before the player has seen his own tile.
    engine::Director::instance().frame(0.9f);
    // Sending starts the second anew. Without that the tick would come in the next frame, at 1.8
    // seconds; so it comes after 0.9 + 0.2.
    window->SendPacket(1, "tile", 4);
    engine::Director::instance().frame(0.9f);
    EXPECT_EQ(ticks, 4);
    engine::Director::instance().frame(0.2f);
    EXPECT_EQ(ticks, 5);

    game().heard.clear();
    window->SetGameTimer(7, 3);
    seconds(6);
    // The game hears the full time first and 0 last, four calls for a timer of 3. After that the
    // timer is gone, though six seconds pass.
    EXPECT_THAT(game().heard, ElementsAre("timer 7 3", "timer 7 2", "timer 7 1", "timer 7 0"));

    game().heard.clear();
    game().takes = {"timer"};
    window->SetGameTimer(7, 3);
    window->SetGameTimer(8, 3);
    window->SetGameTimer(8, 0);
    seconds(2);
    // The game's answer ends timer 7 after its first call, and setting timer 8 to 0 removes it
    // before it was heard.
    EXPECT_THAT(game().heard, ElementsAre("timer 7 3"));
}

// Other people's table doesn't wait.
TEST_F(WindowTest, OnlyTheClockOfAnOnlineTableCatchesUp)
{
    for (const bool online : {false, true}) {
        open(online);
        at<uiClock>("KW_MAH_CLOCK").SetClock(1, 1);
        game().heard.clear();
        // Real time, because frames can't show it: the clock has one second, and a single frame
        // follows after a little more than that. The count must be 1 online and 0 offline.
        std::this_thread::sleep_for(std::chrono::milliseconds(1010)); // behind another program
        frame();
        EXPECT_EQ(std::ranges::count(game().heard, "control KW_MAH_CLOCK 1106"), online);
        window->RemoveSelf(TRUE);
        frame();
    }
}

// A timer's game may start and stop any of them, and send messages that do.
TEST_F(WindowTest, TimersChangeWhileTheyRun)
{
    open();
    window->SetGameTimer(1, 1);
    window->SetGameTimer(2, 1);
    // The first timer restarts itself, stops the second before its turn and starts a third. The
    // restart must not be overwritten by the running countdown, and the third is first heard a
    // second later.
    game().onHeard = [&](const std::string& what) {
        if (what == "timer 1 1") {
            window->SetGameTimer(1, 5);
            window->SetGameTimer(2, 0);
            window->SetGameTimer(3, 1);
        }
    };
    seconds(2);
    EXPECT_THAT(game().heard, ElementsAre("timer 1 1", "timer 1 5", "timer 3 1"));
}

TEST_F(WindowTest, LeavesTheTableOnceWhenItsTimeIsOver)
{
    open(true);
    at("KW_BTN_START_GAME").SetRender(TRUE);
    window->OnPlayerLeaveEx();
    EXPECT_FALSE(shown("KW_BTN_START_GAME"));
    seconds(1);
    EXPECT_EQ(text("KW_TEXT_MAIN"), "自动关闭倒计时，剩余10秒");
    seconds(9);
    EXPECT_EQ(text("KW_TEXT_MAIN"), "自动关闭倒计时，剩余1秒");
    EXPECT_THAT(moves, IsEmpty());
    // Eleven seconds are enough to leave. The rest shows that it doesn't happen twice.
    seconds(5);
    EXPECT_THAT(moves, ElementsAre("11 8"));
}

// The server took him from one table, and he has found another in time. Who wanted the next hand is
// ready there.
TEST_F(WindowTest, StaysAtTheNextTable)
{
    open(true);
    // The same window serves both rounds. The number is how many msgPlayerStart the next table
    // should get.
    for (const auto& [button, starts] :
         {std::pair("KW_BTN_CHANGE_SEAT", 0u), {"KW_BTN_START_GAME", 1u}}) {
        sitDown(kSelf, 0);
        window->OnPlayerLeaveEx();
        seconds(3);
        EXPECT_TRUE(shown("KW_MSGBOX_MAIN"));
        click(button);
        EXPECT_FALSE(shown("KW_MSGBOX_MAIN"));
        // Longer than the whole countdown, so a click that didn't stop it would show up as a
        // second move.
        seconds(12); // in the queue
        EXPECT_EQ(std::exchange(moves, {}), Log{"other table"});
        EXPECT_THAT(sent<msgPlayerStart>(), IsEmpty());
        sitDown(kSelf, 0);
        tell(msgPlayerEnter{.brandID = 1, .numberID = kSelf});
        EXPECT_EQ(sent<msgPlayerStart>().size(), starts) << button;
    }
}

TEST_F(WindowTest, StaysWhereTheServerCallsHimByItself)
{
    open(true);
    sitDown(kSelf, 0);
    window->OnPlayerLeaveEx();
    seconds(3);
    // No button was pressed: the message for the own player is enough to end the countdown, and
    // the 12 seconds would have been too long for it.
    tell(msgPlayerEnter{.brandID = 1, .numberID = kSelf});
    seconds(12);
    EXPECT_THAT(moves, IsEmpty());
}

// It belongs to the wait: when that is over, the box is, too.
TEST_F(WindowTest, CountsDownToTheNextHand)
{
    open();
    // Lets a second pass before it looks, so the first text after setting 2 still says 2.
    const auto box = [&] {
        seconds(1);
        return shown("KW_MSGBOX_MAIN") ? text("KW_TEXT_MAIN") : "";
    };
    EXPECT_EQ(window->SetStartElapse(2), 2u);
    EXPECT_EQ(box(), "自动开始倒计时，剩余2秒");
    EXPECT_EQ(window->SetStartElapse(0), 0u); // changes nothing
    EXPECT_EQ(box(), "自动开始倒计时，剩余1秒");
    EXPECT_EQ(box(), "");
    EXPECT_EQ(box(), "");

    window->SetStartElapse(9);
    EXPECT_EQ(box(), "自动开始倒计时，剩余9秒");
    tell(msgStarted());
    EXPECT_EQ(box(), "");

    // The other countdown has the same box, and goes on.
    window->SetCloseElapse(5);
    // Starting a hand ends the wait for it, but not the countdown for closing, which still shows
    // its full 5.
    tell(msgStarted());
    EXPECT_EQ(box(), "自动关闭倒计时，剩余5秒");
    // Setting it again begins anew at 5 instead of going on with 4.
    window->SetCloseElapse(5);
    EXPECT_EQ(box(), "自动关闭倒计时，剩余5秒");
    // The countdowns are the window's own and are not reported to the game as its timers.
    EXPECT_THAT(game().heard, Not(testing::Contains(testing::StartsWith("timer"))));
}

TEST_F(WindowTest, SitsDownOnlyBetweenHands)
{
    open();
    tell(msgStarted());
    // During a hand the request is dropped, not kept for later: the end of the hand doesn't send
    // it either.
    window->UserEnter(false);
    tell(msgEnding());
    EXPECT_THAT(sent<msgPlayerStart>(), IsEmpty());
    window->UserEnter(false);
    window->SetReadyStart();
    const auto starts = sent<msgPlayerStart>();
    // Sitting down and getting ready make a single message together.
    ASSERT_EQ(starts.size(), 1u);
    EXPECT_EQ(starts[0].numberID, kSelf);
}

TEST_F(WindowTest, ShowsTheButtonsThatTheTableWants)
{
    const auto buttons = [&](bool online, uint8_t flags) {
        open(online);
        // Hidden first, so a button that is shown afterwards was shown by the message.
        at("KW_BTN_START_GAME").SetRender(FALSE);
        at("KW_BTN_CHANGE_SEAT").SetRender(FALSE);
        msgShowBtn message;
        message.buttons = flags;
        tell(message);
        const std::string result = std::string(shown("KW_BTN_START_GAME") ? "start " : "") +
                                   (shown("KW_BTN_CHANGE_SEAT") ? "change" : "");
        window->RemoveSelf(TRUE);
        frame();
        return result;
    };
    EXPECT_EQ(buttons(false, 1), "start ");
    // Flag 1 also offers another table when online. A local table has no other to offer.
    EXPECT_EQ(buttons(true, 1), "start change");
    EXPECT_EQ(buttons(true, 2), "change");
    EXPECT_EQ(buttons(true, 0), "");
}

TEST_F(WindowTest, DebugLinesHaveALimit)
{
    testing::internal::CaptureStdout();
    MainWnd::OutDebugInfo(1, "%d %s", 7, std::string(5000, 'a').c_str());
    // The text is cut at 1023 characters: "7 " and 1021 letters. The line break comes on top and
    // isn't lost.
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "7 " + std::string(1021, 'a') + "\n");
}

// With the table and the robots that players meet.
TEST_F(WindowTest, PlaysAtATableOfItsOwn)
{
    // Doesn't go through open(), so there is no recording Console and the messages reach a real
    // table.
    IMainView* view = IMainView::createConsole(960, 640);
    window = static_cast<MainWnd*>(view);
    root->AppendChild(view->getMainView(), 0, 0);
    view->OnEnter();
    EXPECT_EQ(view->GetMaxUser(), 4);
    view->UserEnter(false);
    for (const char* local : {"0", "1", "2", "3"})
        EXPECT_TRUE(shown(std::string("KW_PLAYER_FACE_") + local)) << local;
    EXPECT_TRUE(shown("KW_BTN_START_GAME"));

    click("KW_BTN_START_GAME");
    EXPECT_FALSE(shown("KW_BTN_START_GAME"));
    EXPECT_TRUE(window->SendChat(GCFW::kOwnChatColour, "你好"));
    // The own player speaks from seat 0, which the test game places at face 1.
    EXPECT_EQ(text("KW_TEXT_CHAT_BUBBLE_1"), "你好");
    const auto heard = game().heard.size();
    seconds(20);
    // What exactly happens depends on the robots, so the test asks just for progress.
    EXPECT_GT(game().heard.size(), heard); // the hand goes on

    // A new table takes this one's place, while the old window is still there.
    IMainView* next = IMainView::createConsole(960, 640);
    root->AppendChild(next->getMainView(), 0, 0);
    // Still the old window: the new one must not be disturbed by a hand that begins beside it.
    click("KW_BTN_START_GAME");
    seconds(1);
    view->getMainView()->RemoveSelf(TRUE);
    seconds(1);
    // Changed after the old one is gone. game() can't be used from here on, because the old game's
    // destructor has cleared the shared pointer.
    window = static_cast<MainWnd*>(next);
    next->UserEnter(false);
    EXPECT_TRUE(shown("KW_BTN_START_GAME"));
}
