/*
 * Plays through the login, the room list, the tables and what opens around them, as a player
 * would, against test servers. The player touches controls by their keys, peer.order makes the
 * servers misbehave, and serversTell waits until they have reported an event. Orders such as
 * "silence" stand until they are taken back with "no " before their name, while "cut" acts once,
 * on the connection of the moment. Since the screens follow the servers' answers, a test waits for
 * a control or a report before its next step. Where no button leads to a state, the test calls
 * ILobby, ISceneFlow or GameDataCache directly.
 */
#include "ScreenTest.h"

#include "Accounts.h"
#include "HttpInvoke.h"
#include "ISceneFlow.h"
#include "ITV.h"
#include "LoopbackServer.h"
#include "PaidOrders.h"
#include "PushButton.h"
#include "SitePanel.h"

#include <SDL.h>

namespace {

class LobbyScreenTest : public ScreenTest
{
protected:
    // Both numbers count from 0, and the tap goes to the entry's caption. With the test servers'
    // list, page 1 and entry 0 lead to room 201, entry 1 to room 202.
    void touchRoom(int page, int entry, const CalledFrom& = {})
    {
        const std::string key = "KW_SITE_PANEL_" + std::to_string(page);
        ASSERT_TRUE(shows(key));
        uiBMText* caption = at<uiSitePanel>(key).GetTextCaption(entry);
        ASSERT_TRUE(caption);
        player->tap(*caption);
    }
    // An offer to the player closes the menu.
    testing::AssertionResult chooseFromMenu(const std::string& entry, const std::string& outcome)
    {
        // The step is repeated until the outcome is there. If the entry can't be tapped because
        // the menu is closed, the menu is opened and the next try finds the entry.
        return comes(outcome, [&] {
            if (!player->tap(entry))
                player->tap("KW_BTN_EXIT_MENU");
            return player->find(outcome);
        });
    }
    void touchActivity(const std::string& name, const CalledFrom& = {})
    {
        ASSERT_TRUE(shows("KW_ACTIVITY_PANEL"));
        player->wait(0.5);
        // The entries of the list are found by the text they show, so the name has to match in
        // full. Other controls fail the cast and are passed over.
        for (GUI* control : player->shown())
            if (auto* text = dynamic_cast<uiBMText*>(control); text && text->GetText() == name)
                return player->tap(*text);
        ADD_FAILURE() << "no " << name;
    }
    testing::AssertionResult startsOnTV()
    {
        // With this class registered the game goes straight to the box that waits for a room. The
        // TV layout alone would still begin with the menu.
        shell().registerClass("com/cv/vodariro/TVShell");
        layOutForTV();
        return shows("KW_MSGBOX_ENTER");
    }
};

TEST_F(LobbyScreenTest, AGuestPlaysInTheRoomOfHisChoiceAndComesBack)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "10000"));
    ASSERT_TRUE(touch("KW_BTN_PANEL_1"));
    touchRoom(1, 0);
    ASSERT_TRUE(serversTell("room 201 entered"));
    ASSERT_TRUE(touch("KW_BTN_START_GAME"));
    ASSERT_TRUE(shows("KW_MAH_CLOCK")); // the hand has begun

    // Back to the rooms, where the page is still open, and in again.
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_MESSAGE_BOX_OK"));
    touchRoom(1, 0);
    // The count covers the whole test, so 2 means one more entry since the first.
    ASSERT_TRUE(serversTell("room 201 entered", 2));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_BACK"));

    // The next login makes its own room list.
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    // Page 1 is open again without a touch on its tab.
    ASSERT_TRUE(shows("KW_SITE_PANEL_1"));
}

TEST_F(LobbyScreenTest, WhoDoesNotLikeHisTableGetsAnother)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(touch("KW_BTN_CHANGE_SEAT"));
    // The quick start opened the first table and the change the second.
    ASSERT_TRUE(serversTell("room table opened", 2));
    ASSERT_TRUE(touch("KW_BTN_CHANGE_SEAT"));
    press(engine::KeyBack); // after all he doesn't want to wait
    // The change was broken off halfway, and that must not keep him from getting a table now.
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(touch("KW_BTN_START_GAME"));
    ASSERT_TRUE(shows("KW_MAH_CLOCK"));
}

TEST_F(LobbyScreenTest, ALostConnectionLeadsBackToTheTable)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(touch("KW_BTN_SET_INGAME"));
    // The quick start opened table 1, so the two reconnections must bring the count to 2 and then
    // 3. The loop runs twice to show that a restored connection can be restored again.
    for (int times = 2; times < 4; ++times) {
        peer.order("cut");
        EXPECT_EQ("与服务器的连接断开，请检查你的网络是否正常！", confirm());
        ASSERT_TRUE(serversTell("room table opened", times));
        ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    }
    // Who doesn't want to is free to go. A table doesn't stay open without its server.
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_SITE"));
    // The first round begins in the room list, the second at the table that the first one's quick
    // start has opened. After either, the quick start must work again without a new login.
    for (const bool isAtTable : {false, true}) {
        peer.order("cut");
        isAtTable ? decline() : confirm();
        player->wait(1); // no table opens for who has left his own
        ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
        ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    }
}

// Nothing in the room list would help him.
TEST_F(LobbyScreenTest, WhoseLoginHasExpiredFindsTheMenu)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    // Both reports belong to requests that follow the login. Waiting for them keeps the order
    // below from spoiling those requests instead of the quick start.
    ASSERT_TRUE(serversTell("web log L.U.1"));
    ASSERT_TRUE(serversTell("web match contact"));
    peer.order("forget");
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    EXPECT_EQ("[异常代码7]", confirm());
    // The order isn't taken back: it has spoilt the old login, and a new one is good.
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    EXPECT_TRUE(shows("KW_BTN_START_GAME"));
}

TEST_F(LobbyScreenTest, TheTablesMenuLeadsToTheRoomsAndHome)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(touch("KW_BTN_START_GAME"));
    ASSERT_TRUE(shows("KW_MAH_CLOCK"));
    // During a hand the menu asks before it lets him go, and a refusal leaves him at the table.
    // Further down, before the hand has begun, the same entry leads to the main menu without a
    // question.
    ASSERT_TRUE(chooseFromMenu("KW_BTN_LEAVE", "KW_MESSAGE_BOX_CANCEL"));
    ASSERT_TRUE(touch("KW_MESSAGE_BOX_CANCEL"));
    ASSERT_TRUE(hides("KW_MESSAGE_BOX_CANCEL"));
    ASSERT_TRUE(chooseFromMenu("KW_BACKLOGIN", "KW_MESSAGE_BOX_OK"));
    ASSERT_TRUE(touch("KW_MESSAGE_BOX_OK"));
    ASSERT_TRUE(shows("KW_SITE"));
    ASSERT_TRUE(serversTell("room table left"));

    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    ASSERT_TRUE(chooseFromMenu("KW_BTN_LEAVE", "KW_BTN_CONSOLE"));
    ASSERT_TRUE(serversTell("room table left", 2));
    // He has left the rooms, so a broken connection no longer concerns him and must not bring up a
    // box.
    peer.order("cut");
    player->wait(1);
    EXPECT_TRUE(DialogHost::openBoxes().empty());
}

// No button opens the store at a table yet.
TEST_F(LobbyScreenTest, WhoLosesTheConnectionInTheStoreOrTheProfileGetsOn)
{
    // A hand against the robots is begun first and left open. The end of the test checks that
    // nothing in between has thrown it away.
    ASSERT_TRUE(touch("KW_BTN_CONSOLE"));
    ASSERT_TRUE(touch("KW_BTN_START_GAME"));
    ASSERT_TRUE(shows("KW_MAH_CLOCK"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    ISceneFlow::goScene(SCENE_ONLINE_TABLE, SCENE_STORE, 0);
    ASSERT_TRUE(shows("KW_STORE_PANEL"));
    ISceneFlow::goScene(SCENE_STORE, SCENE_USER_INFO, 0);
    ASSERT_TRUE(shows("KW_USER_INFO_ID"));
    // The connection breaks two screens away from the table, and confirming must still lead back
    // to it, past the profile and the store.
    peer.order("cut");
    EXPECT_EQ("与服务器的连接断开，请检查你的网络是否正常！", confirm());
    ASSERT_TRUE(serversTell("room table opened", 2));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));

    // Who doesn't want the table back stays in the store, and finds it closing.
    ISceneFlow::goScene(SCENE_ONLINE_TABLE, SCENE_STORE, 0);
    ASSERT_TRUE(shows("KW_STORE_PANEL"));
    peer.order("cut");
    decline();
    player->wait(0.5);
    ASSERT_TRUE(player->find("KW_STORE_PANEL"));
    press(engine::KeyBack);
    // The refusal has cost him his table, so Back from the store finds one that counts down and
    // then gives way to the room list by itself.
    ASSERT_TRUE(shows("KW_TEXT_MAIN", "自动关闭倒计时，剩余9秒"));
    ASSERT_TRUE(shows("KW_SITE"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_CONSOLE"));
    EXPECT_TRUE(shows("KW_MAH_CLOCK")) << "his hand with the robots is still there";
}

TEST_F(LobbyScreenTest, WhoCannotGetInIsToldAndMayTryAgain)
{
    peer.order("full");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_PANEL_0"));
    touchRoom(0, 0);
    // A full room is only reported: confirming closes the box and he chooses again himself. A
    // crowded one comes with an offer, where confirming seats him in another room and declining
    // leaves him in the list.
    EXPECT_EQ("这个房间坐满了，请选择其他房间。", confirm());
    ASSERT_TRUE(hides("KW_MSGBOX_ENTER"));
    touchRoom(0, 1);
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    press(engine::KeyBack);

    // Where another room would do, he is offered one.
    peer.order("no full");
    peer.order("crowded");
    touchRoom(0, 0);
    decline();
    ASSERT_TRUE(hides("KW_MSGBOX_ENTER"));
    touchRoom(0, 0);
    EXPECT_EQ("这个房间人太多了。", confirm());
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));

    // Who wants another table there has none now.
    ASSERT_TRUE(touch("KW_BTN_CHANGE_SEAT"));
    // Asking for another table gives up the old one first. When the room then lets nobody in, just
    // the room list is left to go to.
    EXPECT_EQ("这个房间人太多了。", confirm());
    ASSERT_TRUE(shows("KW_SITE"));
}

TEST_F(LobbyScreenTest, BackClosesWhatLiesOverTheRoomsBeforeItLeavesThem)
{
    // With this order the server gives no seat by itself, so the box that waits for one stays open
    // long enough to be closed by hand.
    peer.order("chosen-seats");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    for (const auto& [button, panel] : {std::pair("KW_BTN_SIGNIN", "KW_SIGNIN_OK"),
                                        {"KW_BTN_MATCH_INFO", "KW_BTN_MATCH_PANEL_OK"},
                                        {"KW_BTN_MATCH_SIGNIN", "KW_BTN_MATCH_SIGNUP_OK"}}) {
        ASSERT_TRUE(touch(button));
        ASSERT_TRUE(shows(panel));
        press(engine::KeyBack);
        ASSERT_TRUE(hides(panel));
    }
    ASSERT_TRUE(touch("KW_BTN_PANEL_0"));
    touchRoom(0, 0);
    ASSERT_TRUE(touch("KW_MESSAGE_BOX_CLOSE"));
    ASSERT_TRUE(hides("KW_MSGBOX_ENTER"));
    touchRoom(0, 0);
    ASSERT_TRUE(shows("KW_MSGBOX_ENTER"));
    press(engine::KeyBack);
    ASSERT_TRUE(hides("KW_MSGBOX_ENTER"));
    // The Back that closed the box must not have left the rooms as well. It takes another one,
    // with nothing lying over them, to reach the menu.
    ASSERT_TRUE(shows("KW_BTN_QUICK_START"));
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
}

// Claiming it takes a login, for which the menu would open the screen that waits for one.
TEST_F(LobbyScreenTest, BackEndsInTheMenuAlsoWithAnUnclaimedOrder)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "10000"));
    player->wait(0.5);
    peer.order("silence");
    ASSERT_TRUE(touch("KW_BTN_SIGNIN"));
    // The request must be on its way before he leaves, or there would be no late answer to test.
    ASSERT_TRUE(comes("request", [] { return HttpInvoke::isSigningIn(); }));
    press(engine::KeyBack); // he doesn't wait
    player->wait(1);
    // The copy is given an id of its own and added as paid but not yet claimed, which is what
    // would call for a login.
    StoreOrder order = StoreOrder::current();
    order.id = "late";
    paidorders::add(order);
    // The frame in which he leaves brings the answer, and the rooms are updated once more.
    peer.order("no silence");
    // Sleeping runs no frames, unlike the player's wait. The answer can so arrive and lie ready
    // without the game having seen it.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    // The key goes into SDL's queue instead of straight to the game, so that the next frame finds
    // both the key and the answer.
    SDL_Event back{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_AC_BACK}}};
    SDL_PushEvent(&back);
    player->wait(0.5);
    EXPECT_TRUE(player->find("KW_BTN_ONLINE"));
}

TEST_F(LobbyScreenTest, ALoginThatFindsNoRoomServerLeadsBackToTheMenu)
{
    peer.order("no-rooms");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    EXPECT_EQ("服务器太忙，获取个人信息失败，请稍后再试。", confirm());
    // The failed login must leave nothing behind that hinders the next one, which finds its room
    // server again.
    peer.order("no no-rooms");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_SITE"));
}

TEST_F(LobbyScreenTest, WhoDoesNotWaitForHisLoginTakesNoSeat)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_LOGINING_TIP"));
    engine::Director::instance().frame(0.4f); // a new screen takes no key for 0.3 s
    // His number tells that the room server knows him by now, while the login's screen is still
    // open. Leaving any earlier would give that server nothing to be told.
    ASSERT_TRUE(comes("room", [] {
        uint32_t area = 0, number = 0;
        ILobby::CreateLobby()->GetUserID(area, number);
        return number == 1000; // which the room server has given him
    }));
    // Without the pause Back comes before the login can go on to the rooms.
    player->pause = 0;
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_ONLINE"));
    EXPECT_TRUE(serversTell("room left without a seat"));
}

// The game goes on while it waits, and the player needn't.
TEST_F(LobbyScreenTest, AServerThatTakesNoConnectionIsWaitedForInSight)
{
    const BusyServer busy;
    const GameDataCache& cache = *GameDataCache::sharedCache();
    // The menu fetches the server's address by itself. Its answer has to be in before PreLogin
    // sets the busy server's address, or it would replace it.
    ASSERT_TRUE(comes("address", [&] { return cache.get_updatType() && *cache.get_updatType(); }));
    peer.order("silence"); // each menu would ask for the address again
    ILobby::CreateLobby()->PreLogin("127.0.0.1", std::to_string(busy.port()));
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    // The first wait is ended by the player, the second by the game giving up. Cancelling must
    // work at once, and must leave the next attempt its own wait and its own message.
    ASSERT_TRUE(touch("KW_BTN_LOGINING_CANCEL"));
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_BTN_LOGINING_CANCEL"));
    EXPECT_EQ("无法连接网络，请检查你的网络是否正常！", confirm());
    ASSERT_TRUE(shows("KW_BTN_ONLINE"));
}

TEST_F(LobbyScreenTest, ATabLosesThePictureThatTheRoomListNamesNoMore)
{
    // A tab's picture is one of its children, so their number tells whether it has one.
    const auto children = [&] { return at<uiPushButton>("KW_BTN_PANEL_0").GetChildTotal(); };
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    const std::filesystem::path folder = shell().dataFolder();
    // The picture comes over the network and is stored in the data folder. Until the file is
    // there, a new screen would be built without it.
    ASSERT_TRUE(comes("picture", [&] { return exists(folder / "KW_BTN_PANEL_0.png"); }));
    const auto openAgain = [&] { // the activity's screen replaces this one
        return touch("KW_BTN_ACTIVITY") && shows("KW_ACT_GREYBACK") && touch("KW_BTN_BACK") &&
               shows("KW_BTN_PANEL_0");
    };
    ASSERT_TRUE(openAgain());
    const auto withPicture = children();
    // This list names the entry again but gives no picture for it. The file is still in the
    // folder, so the tab has to go by the list: one child fewer than before.
    const std::string list = "<l><a keyword='vmj' treeid='11' nodeid='22'><r id='101'/></a></l>";
    GameDataCache::sharedCache()->setRoomList(reinterpret_cast<const unsigned char*>(list.data()),
                                              static_cast<int>(list.size()), "");
    ASSERT_TRUE(openAgain());
    EXPECT_EQ(withPicture - 1, children());
}

TEST_F(LobbyScreenTest, OneServerThatIsDownKeepsNobodyFromPlaying)
{
    peer.order("one-room-server");
    // With one of the room servers down, the login still works, and so does a quick start from the
    // page whose server is up.
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_PANEL_1"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_PANEL_0"));
    touchRoom(0, 0);
    EXPECT_EQ("与服务器的连接断开，请检查你的网络是否正常！", confirm());
    // Room 101 can't be reached, and confirming leads to one that can. Which one it is matters: it
    // has to suit a guest with few points.
    ASSERT_TRUE(serversTell("room 103 entered")) << "not one for the rich";
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
}

TEST_F(LobbyScreenTest, ASignInDoesNotDisturbWhoEntersARoom)
{
    peer.order("chosen-seats");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_PANEL_0"));
    touchRoom(0, 0);
    ILobby* lobby = ILobby::CreateLobby();
    ASSERT_TRUE(comes("table", [&] { return lobby->GetTableCount() > 0; }));
    // The answer to a sign-in is delivered by hand in the middle of entering, after the tables
    // have come and before he has a seat. It must not break off the entry, so the seat asked for
    // next still leads to a table.
    lobby->GetSite()->OnRespSignIn(0, "", true, 1, 10, 10, 0, 0);
    lobby->SitDown(0, 0);
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
}

// There another program has chosen the room. The player's record comes while he waits.
TEST_F(LobbyScreenTest, OnATVBoxOKOpensNothingWhileThePlayerWaits)
{
    ASSERT_TRUE(startsOnTV());
    // The arrival of the record shows his data anew, and that must not bring controls below the
    // box within reach of the keys.
    ILobby::CreateLobby()->GetSite()->OnUserInfo();
    // Down moves on after each OK, so that the key is tried at three places of the focus. The row
    // in the message tells which one closed the box.
    for (int row = 0; row < 3; ++row) {
        press(engine::KeyCentre);
        ASSERT_TRUE(player->find("KW_MSGBOX_ENTER")) << row;
        press(engine::KeyDown);
    }
}

TEST_F(LobbyScreenTest, WhoDoesNotGetInOnATVBoxMayTryAgain)
{
    ASSERT_TRUE(startsOnTV());
    // The lobby hears of the room chosen by the other program through ITVListener. The cast to a
    // reference throws if the lobby doesn't implement it, so the test can't pass by mistake.
    dynamic_cast<ITVListener&>(*ILobby::CreateLobby()).onRoomData({"", 11, "127.0.0.1", 1});
    // After the first refusal OK tries to get in again and fails again, which the second decline
    // proves. After the second, Back leaves for the menu.
    for (int times = 0; times < 2; ++times) {
        decline();
        ASSERT_TRUE(shows("KW_BTN_QUICK_START"));
        press(times == 0 ? engine::KeyCentre : engine::KeyBack);
    }
    // Nobody has chosen a room for him who comes from the menu.
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_BTN_QUICK_START"));
}

// There the game ends with it.
TEST_F(LobbyScreenTest, TheRoomHearsWhoLeavesItsTableOnATVBox)
{
    ASSERT_TRUE(startsOnTV());
    // This leaves the box that waits for the other program's room. From the menu he then takes the
    // usual way to a table.
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_QUICK_START"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    press(engine::KeyBack);
    // The report must reach the server although the game is ending; otherwise his seat would stay
    // taken.
    ASSERT_TRUE(serversTell("room table left"));
    EXPECT_TRUE(engine::Director::instance().ended());
}

// No button leads to this screen yet.
TEST_F(LobbyScreenTest, ATouchOnAFreeSeatTakesIt)
{
    // The server assigns no seat with this order, so the start button at the end can come from
    // nothing but the tap.
    peer.order("chosen-seats");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_PANEL_0"));
    touchRoom(0, 0);
    ASSERT_TRUE(comes("table", [] { return ILobby::CreateLobby()->GetTableCount() > 0; }));
    ISceneFlow::goScene(SCENE_SITE, SCENE_ROOM, 0);
    ASSERT_TRUE(shows("KW_ROOM"));
    // The screen has to have run some frames before its faces can be found and tapped.
    player->wait(0.1);
    const GUI* face = at<uiRoomPanel>("KW_ROOM_PANEL").GetFace(2, 0);
    ASSERT_TRUE(face);
    player->tap(*face);
    ASSERT_TRUE(touch("KW_BTN_START_GAME"));
}

TEST_F(LobbyScreenTest, SomeRoomsWantASignUpFirst)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(serversTell("web match contact"));
    ASSERT_TRUE(touch("KW_BTN_PANEL_1"));
    touchRoom(1, 2);
    ASSERT_TRUE(serversTell("web partner status"));
    // The room is refused after the service has been asked about him, and the box that waits for a
    // seat must not be left open.
    EXPECT_EQ("这个房间只对会员开放，请选择其他房间。", confirm());
    EXPECT_FALSE(player->find("KW_MSGBOX_ENTER"));

    // Who doesn't wait for that answer and takes another room isn't told to choose another one.
    peer.order("silence");
    // The question about him goes out but stays unanswered until "no silence" below. By then he is
    // entering another room, and the late refusal must not show.
    touchRoom(1, 2);
    peer.order("chosen-seats"); // keeps him waiting there
    touchRoom(1, 0);
    ASSERT_TRUE(shows("KW_MSGBOX_ENTER"));
    peer.order("no silence");
    ASSERT_TRUE(serversTell("web partner status", 2));
    player->wait(0.5);
    EXPECT_TRUE(DialogHost::openBoxes().empty());
    press(engine::KeyBack);
    peer.order("no chosen-seats");

    // Players are asked to sign up for matches once a day, and may play all the same.
    uint32_t area = 0, number = 0;
    ILobby::CreateLobby()->GetUserID(area, number);
    // The day he was last asked is stored under his area and number: area 1 and number 1000 would
    // give KW_DATA_SHOW_MATCH_1_1000. Removing it makes him someone who hasn't been asked today.
    SysFunc::RemoveData(
        ("KW_DATA_SHOW_MATCH_" + std::to_string(area) + "_" + std::to_string(number)).c_str());
    touchRoom(1, 1);
    type("KW_EDIT_MATCH_SIGNUP_PHONENUM", "1");
    ASSERT_TRUE(touch("KW_BTN_MATCH_SIGNUP_CANCEL"));
    ASSERT_TRUE(hides("KW_GUI_MATCH_SIGNUP_BACK"));
    EXPECT_FALSE(engine::TextInput::keyboardOpen()) << "it would cover his tiles";
    // He has been asked now, so the same room lets him in directly, although he declined.
    touchRoom(1, 1);
    ASSERT_TRUE(serversTell("room 202 entered"));
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
}

// Also when his record comes and shows him anew.
TEST_F(LobbyScreenTest, WhatTheRoomListHidesStaysHidden)
{
    // The names of the hidden controls are joined by apostrophes, and so are the entries in the
    // last field, each as page-entry. 0-0, 0-1 and 0-2 empty page 0.
    GameDataCache::sharedCache()->parseHideGuis(
        "1.0.0;100001;KW_PLAYER_SEX'KW_BTN_STORE'KW_ANI_SIGNIN;0-0'0-1'0-2");
    // Page 0 is stored as the one to open. As it is empty, page 1 has to be shown in its stead.
    SysFunc::SaveIntData("KW_DATA_ROOM_PAGE", 0);
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "10000"));
    EXPECT_TRUE(player->find("KW_SITE_PANEL_1")) << "the first page is empty";
    // KW_ANI_STORE isn't in the list above: it has to go along with its button.
    for (const char* key : {"KW_PLAYER_SEX", "KW_BTN_STORE", "KW_ANI_STORE", "KW_ANI_SIGNIN"})
        EXPECT_FALSE(player->find(key)) << key;
}

// The texts would end in dots.
TEST_F(LobbyScreenTest, TheProfileHasRoomForLongNumbers)
{
    // The longest texts that have to fit: the total is 4 x 99999 = 399996.
    const std::string score = "9999999999",
                      record = "总 399996 胜 99999 负 99999 平 99999 逃 99999";
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "10000"));
    // Written after the score has been shown, as the record that comes with the login would
    // otherwise overwrite it.
    SysFunc::SaveStringData(accounts::kCurrentScore, score.c_str());
    SysFunc::SaveStringData("KW_GUI_USER_INFO_GAME_COUNT", record.c_str());
    ASSERT_TRUE(touch("KW_PLAYER_SEX"));
    ASSERT_TRUE(shows("KW_USER_INFO_GAME_COUNT"));
    EXPECT_EQ(record, textOf("KW_USER_INFO_GAME_COUNT"));
    EXPECT_EQ(score, textOf("KW_TEXT_SCORE"));
    ILobby::CreateLobby()->GetSite()->OnUserInfo(); // a new record comes
    // The server's record replaces the stored number, also while the profile is open.
    EXPECT_EQ("10000", textOf("KW_TEXT_SCORE"));
}

TEST_F(LobbyScreenTest, ARoomKeepsItsPlayersWhenTheServiceLeavesItOut)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_SITE_PANEL_0"));
    const auto players = [this](UINT room) -> std::string {
        return at<uiSitePanel>("KW_SITE_PANEL_0").GetTextInfo(room)->GetText();
    };
    // All rooms have their numbers from the service before one is changed, so the 34 below can
    // only be the old number.
    ASSERT_TRUE(comes("players", [&] { return players(1) == "(34 人)"; }));
    // Just room 101, the first of page 0, is named, with 8 players. Both entries are then
    // refreshed, and the second must keep its 34 instead of losing it.
    GameDataCache::sharedCache()->setRoomNum("0:101:8");
    for (int room : {0, 1})
        ILobby::CreateLobby()->GetSite()->OnRoomInfo(room);
    EXPECT_EQ(players(0) + players(1), "(8 人)(34 人)");
}

TEST_F(LobbyScreenTest, AroundTheRoomsStandPresentsMatchesAndActivities)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_ANI_SIGNIN")) << "he hasn't signed in yet";
    // The panel shows the same reward both times, the second time from what is known already. The
    // server is told of one sign-in.
    for (int times = 1; times < 3; ++times) { // the second time nobody is asked again
        ASSERT_TRUE(touch("KW_BTN_SIGNIN"));
        ASSERT_TRUE(shows("KW_SIGNIN_KXDTIP", "签到成功，明天再来！"));
        EXPECT_EQ("额外奖励5开心豆", textOf("KW_SIGNIN_RANK"));
        ASSERT_TRUE(touch("KW_SIGNIN_OK"));
        ASSERT_TRUE(hides("KW_SIGNIN_PANEL_BACK"));
    }
    EXPECT_EQ(1, peer.timesTold("web sign-in"));
    // 10000 + 15 = 10015, of which 5 are the extra reward; had the second round paid again, it
    // would be more. The daily present then adds 50, which gives 10065.
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "10015"));
    ASSERT_TRUE(touch("KW_BTN_DAILY_PRESENT"));
    EXPECT_EQ("送您 50 开心豆，祝您好手气！", confirm());
    EXPECT_EQ("10065", textOf("KW_TEXT_SCORE"));

    ASSERT_TRUE(touch("KW_BTN_MATCH_SIGNIN"));
    // The field keeps its text when a number is refused: the ten digits of the second round and
    // the "0" of the third make the eleven that are accepted.
    for (const auto& [digits, answer] : {std::pair("", "手机号码不能为空"),
                                         {"1380000000", "手机号码必须11位"},
                                         {"0", "恭喜您，提交信息成功!"}}) {
        type("KW_EDIT_MATCH_SIGNUP_PHONENUM", digits);
        ASSERT_TRUE(touch("KW_BTN_MATCH_SIGNUP_OK"));
        EXPECT_EQ(answer, confirm());
    }
    ASSERT_TRUE(hides("KW_GUI_MATCH_SIGNUP_BACK"));
    // Once he has signed up, the same button opens information about the match instead of the
    // form. Cancel just closes it, and OK also opens a page in the browser.
    for (const char* answer : {"KW_BTN_MATCH_INFO_CANCEL", "KW_BTN_MATCH_INFO_OK"}) {
        ASSERT_TRUE(touch("KW_BTN_MATCH_SIGNIN"));
        ASSERT_TRUE(touch(answer));
        ASSERT_TRUE(hides("KW_GUI_MATCH_INFO_BACK"));
    }
    EXPECT_TRUE(browserGets("/matchinfo"));

    ASSERT_TRUE(touch("KW_BTN_ACTIVITY"));
    ASSERT_TRUE(touch("KW_ACT_GREYBACK"));
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_SITE"));

    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_BTN_SIGNIN"));
    EXPECT_FALSE(player->find("KW_ANI_SIGNIN")) << "he has signed in today";
    ASSERT_TRUE(touch("KW_BTN_SIGNIN")); // what he got is known to the new room list, too
    ASSERT_TRUE(shows("KW_SIGNIN_KXDTIP", "签到成功，明天再来！"));
}

TEST_F(LobbyScreenTest, WhoCannotSignInReadsWhyAndMayTryAgain)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_BTN_SIGNIN"));
    // Each trouble is ordered, met and taken back before the next, so every reason has one cause.
    // The first pair names its type in full, as the text is joined with "no " below.
    for (const auto& [trouble, reason] :
         {std::pair<std::string, const char*>("no-session",
                                              "获取SessionID错误,请重新登陆,稍后再试!"),
          {"status-500", "签到信息异常,请稍后再试"},
          {"no-sign-in", "今天不能签到。"}}) {
        peer.order(trouble);
        ASSERT_TRUE(touch("KW_BTN_SIGNIN"));
        EXPECT_EQ(reason, confirm());
        peer.order("no " + trouble);
    }
    // Three failures must not count as today's sign-in, so the fourth try gets the reward.
    ASSERT_TRUE(touch("KW_BTN_SIGNIN"));
    ASSERT_TRUE(shows("KW_SIGNIN_KXDTIP", "签到成功，明天再来！"));
}

TEST_F(LobbyScreenTest, ActivitiesOpenFromTheirListAndLeadBackToIt)
{
    peer.order("second activity");
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_BTN_ACTIVITY"));
    touchActivity("端午活动");
    EXPECT_TRUE(browserGets("/activity?2"));
    RECT back;
    // The place is taken once, so that the drag begins and the later tap falls on the same point.
    at<GUI>("KW_BTN_BACK").GetWorldRectInScale(back);
    const int x = (back.left + back.right) / 2, y = (back.top + back.bottom) / 2;
    player->drag(x, y, x + 400, y + 400); // the finger thinks better of it
    // The finger went down on the button and came up 400 away from it, so the activity has to stay
    // open.
    EXPECT_TRUE(player->find("KW_ACT_OPENING"));
    player->tap(x, y);

    peer.order("no-session");
    touchActivity("新春活动");
    EXPECT_EQ("获取SessionID错误,请先返回游戏大厅,重新进入!", confirm());
    // Without a session the activity can't be opened, and its sign must go with the message so
    // that Back and the list work again.
    EXPECT_FALSE(player->find("KW_ACT_OPENING"));
    press(engine::KeyBack);
    ASSERT_TRUE(touch("KW_BTN_ACTBACK"));
    ASSERT_TRUE(hides("KW_ACTIVITY_PANEL"));
}

} // namespace
