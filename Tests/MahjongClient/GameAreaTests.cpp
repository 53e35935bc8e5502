/*
 * Drives the game area of a table and checks what it shows, what it asks of the window and what it
 * returns. The fixture puts a real uiGameArea on the GUI root, seats four guests and makes the one
 * at seat 2 the own player. A test sets the state, feeds in a click, timer or server message, and
 * reads the outcome from the RecordingWindow, whose lists grow until forget is called. Marks such
 * as haveSomeOneHu and isOnEndPanel aren't held by the fixture, so tests set them just before the
 * step that needs them.
 */
#include "LogicTest.h"

#include "DelayObj.h"
#include "GameArea.h"
#include "GuiTest.h"
#include "ISceneFlow.h"
#include "JavaShell.h"
#include "SysFunc.h"
#include "TurnClock.h"

#include <chrono>
#include <thread>

namespace {

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;
using testing::ElementsAre;
using testing::IsEmpty;

// Takes the place of the scene navigator for as long as it lives. The constructor registers it and
// the destructor takes it away again, so no pointer to a dead local stays behind. The target scene
// is kept, but no scene changes.
struct Navigator : SceneNavigator
{
    Navigator() { ISceneFlow::SetNavigator(this); }
    ~Navigator() { ISceneFlow::SetNavigator(nullptr); }
    void goScene(int, int to) override { reached = to; }
    void preScene(int, int) override {}
    void removePreScene() override {}
    int reached = 0;
};

class GameAreaTest : public GuiTest
{
protected:
    void SetUp() override
    {
        GuiTest::SetUp();
        for (Guest& guest : guests)
            window.guests[guest.seat] = &guest;
        // Seat 2 is the own one. It appears at screen position 1 and the others follow in turn:
        // seat 3 at 2, seat 0 at 3, seat 1 at 0.
        window.self = &guests[2];
        area = makeArea();
    }
    uiGameArea* makeArea()
    {
        auto* made = static_cast<uiGameArea*>(
            GCFW::uiGameInterface::CreateGameInterface(960, 640, root, &window));
        root->AppendChild(made, 0, 0);
        return made;
    }
    void notify(uint32_t command, const char* key, uint32_t wparam = 0)
    {
        area->OnNotifyMessage(command, wparam, 0, "", 0, key);
    }
    // Returns the area's own answer. For the way to the main menu that is 1 when the area asks
    // first and 0 when the window is to go on.
    int click(const char* key)
    {
        return area->OnNotifyMessage(GCMD_BUTTON_CLICK, 0, 0, "", 0, key);
    }
    void setStep(int32_t step) { area->GetLpLogic()->getmd()->set_game_step_id(step); }

    // Declared before the window, which keeps plain pointers to them, so they are destroyed after
    // it.
    std::array<Guest, 4> guests{Guest(0), Guest(1), Guest(2), Guest(3)};
    RecordingWindow window;
    uiGameArea* area = nullptr;
};

// His settings come after the first notes.
TEST_F(GameAreaTest, WhoWantsNoMusicHearsNoneAtTheTable)
{
    root->SetBackgroundMusicVolume(0);
    area->OnSceneEnter();
    EXPECT_EQ(root->GetBackgroundMusicVolume(), 0);
    root->SetBackgroundMusicVolume(1);
}

} // namespace

TEST_F(GameAreaTest, PlacesAreSeenFromTheOwnSeat)
{
    const std::pair<int16_t, int16_t> places[] = {{0, 1}, {1, 2}, {2, 3}, {3, 0}};
    for (const auto& [local, seat] : places) {
        EXPECT_EQ(area->GetSeatByLocal(local), seat);
        EXPECT_EQ(area->GetLocalBySeat(seat), local);
    }
    // Outside the four places the answers are fixed: too high a number gives 4, one past the last
    // place, and a negative seat gives -1. Neither may be used as an index.
    EXPECT_EQ(area->GetSeatByLocal(5), 4);
    EXPECT_EQ(area->GetLocalBySeat(7), 4);
    EXPECT_EQ(area->GetLocalBySeat(-2), -1);
    window.self = nullptr;
    EXPECT_EQ(area->GetLocalBySeat(0), 1) << "as seat 0 sees it";
    // The own seat is the base of the conversion, so a wild value like 200 must not break it:
    // there and back still has to give the same seat for 0 to 3.
    guests[0].seat = 200; // nobody can sit there
    window.self = &guests[0];
    for (int16_t seat = 0; seat < 4; ++seat)
        EXPECT_EQ(area->GetSeatByLocal(area->GetLocalBySeat(seat)), seat);
}

TEST_F(GameAreaTest, NothingHappensWithoutALogic)
{
    struct Host : CCMahLogicSwitch
    {
        explicit Host(RecordingWindow& place) : window(place) {}
        int16_t GetMaxPlayerCount() override { return 4; }
        GCFW::uiFrameworkInterface* GetFrameworkInterface() override { return &window; }
        RecordingWindow& window;
    } host(window);
    // Sends several kinds of event and tells whether any command reached the window. The earlier
    // commands are forgotten first, otherwise those of the round before would count for this one.
    const auto tellAll = [&] {
        window.forget();
        const uint64_t user = guests[1].id();
        host.OnPlayerData(user);
        host.OnPlayerEnter(user, true);
        host.OnPlayerStart(user);
        host.OnReceivePacket(msgStartGame::ID, "", 1);
        host.OnNotifyMessage(GCMD_BUTTON_CLICK, 0, 0, "KW_ACT_BTN_CANCEL");
        host.OnPlayerLeave(user);
        return !window.commands.empty();
    };
    EXPECT_FALSE(tellAll());
    EXPECT_TRUE(host.CreateGameLogic());
    const CCMahLogicEx* const logic = host.GetLpLogic();
    EXPECT_TRUE(host.CreateGameLogic());
    EXPECT_EQ(host.GetLpLogic(), logic);
    EXPECT_TRUE(host.GetLpData() && host.GetLpRule() && host.GetLpFan() && host.GetLpJudge());
    EXPECT_TRUE(tellAll());
    EXPECT_TRUE(host.ReleaseGameLogic());
    EXPECT_FALSE(tellAll());
    EXPECT_FALSE(host.GetLpLogic() || host.GetLpData() || host.GetLpRule() || host.GetLpFan() ||
                 host.GetLpJudge());
}

// He is asked when three things come together: the game is online, a hand is under way, and he
// plays in it. One row has all three, and each of the others breaks one of them.
TEST_F(GameAreaTest, AsksBeforeAHandIsGivenUp)
{
    const struct
    {
        bool online;
        int32_t step;
        int16_t state;
        bool asks;
    } cases[] = {
        {false, STEP_PLAY_MAH, USER_PLAYING, false}, {true, STEP_NONE, USER_PLAYING, false},
        {true, STEP_PLAY_MAH, USER_PLAYING, true},   {true, STEP_END_GAME, USER_PLAYING, false},
        {true, STEP_PLAY_MAH, USER_WATCHER, false},
    };
    for (const auto& each : cases) {
        window.forget();
        window.online = each.online;
        guests[2].state = each.state;
        setStep(each.step);
        EXPECT_EQ(area->OnKeyBackClickedInGame(), 1);
        EXPECT_EQ(window.isShown("MessageClose"), each.asks);
        EXPECT_EQ(window.calls.size(), each.asks ? 0u : 1u);

        // The way to the main menu is the window's own, unless he is asked.
        window.forget();
        EXPECT_EQ(click("KW_BTN_LEAVE"), each.asks);
        EXPECT_EQ(window.isShown("MessageClose"), each.asks);
        EXPECT_THAT(window.calls, IsEmpty());
    }
    // Only the button of that box says yes. It leads where he wanted to go.
    const GUI* const box = add(root, "box", 0, 0, 9, 9);
    // The button is known by its key and by its place. It lies in box while MessageClose is still
    // another node, so this first click must do nothing.
    window.nodes = {{"MessageClose", add(root, "other", 0, 0, 9, 9)},
                    {"KW_MESSAGE_BOX_OK", add(const_cast<GUI*>(box), "ok", 0, 0, 9, 9)}};
    window.forget();
    notify(GCMD_BUTTON_CLICK, "KW_MESSAGE_BOX_OK");
    EXPECT_THAT(window.calls, IsEmpty());
    // Now the button lies within the box. His state has to be set back as well, since the last row
    // of the cases made him a watcher, who isn't asked.
    window.nodes["MessageClose"] = const_cast<GUI*>(box);
    guests[2].state = USER_PLAYING;
    Navigator navigator;
    click("KW_BTN_LEAVE");
    click("KW_MESSAGE_BOX_OK");
    EXPECT_EQ(navigator.reached, SCENE_MAIN_MENU);
    EXPECT_THAT(window.calls, IsEmpty());
    // The same box serves two ways out, and the button that opened it decides: KW_BTN_LEAVE led to
    // the main menu, KW_BACKLOGIN leads to GameClientClose. The back key closes an open box
    // without doing either.
    click("KW_BACKLOGIN");
    area->OnKeyBackClickedInGame(); // he stays
    EXPECT_FALSE(window.isShown("MessageClose"));
    click("KW_BACKLOGIN");
    click("KW_MESSAGE_BOX_OK");
    EXPECT_THAT(window.calls, ElementsAre("GameClientClose"));

    click("KW_BACKLOGIN");
    ASSERT_TRUE(window.isShown("MessageClose"));
    area->OnReceivePacket(msgEndGame::ID, "", 1);
    EXPECT_FALSE(window.isShown("MessageClose")) << "there is no hand to give up";

    setStep(STEP_PLAY_MAH);
    click("KW_BACKLOGIN");
    ASSERT_TRUE(window.isShown("MessageClose"));
    area->OnPlayerLeave(guests[2].id(), "");
    EXPECT_FALSE(window.isShown("MessageClose")) << "the server has taken him from the table";
}

// OnShowBtn returns true when the area takes the start button over, and false when the window may
// show it. While the end panel is coming the button is held back, and the end of the panel's
// movement brings it.
TEST_F(GameAreaTest, TheStartButtonWaitsForTheEndPanel)
{
    constexpr uint8_t START = 1;
    EXPECT_FALSE(area->OnShowBtn(START)) << "the window shows its own";

    haveSomeOneHu = 1;
    EXPECT_TRUE(area->OnShowBtn(START));
    EXPECT_FALSE(window.isShown("KW_BTN_START_GAME"));
    EXPECT_FALSE(area->OnShowBtn(START)) << "once for each win";

    isOnEndPanel = true;
    EXPECT_TRUE(area->OnShowBtn(START));
    EXPECT_FALSE(window.isShown("KW_BTN_START_GAME"));
    notify(GCMD_MOVE_FINISHED, "KW_END_PANEL");
    EXPECT_TRUE(window.isShown("KW_BTN_START_GAME"));

    notify(GCMD_MOUSE_LBUTTON, "KW_BTN_START_GAME", MOUSE_DOWN);
    EXPECT_FALSE(window.isShown("KW_BTN_START_GAME"));
    EXPECT_THAT(window.calls, ElementsAre("SetReadyStart"));

    guests[2].state = USER_WATCHER;
    EXPECT_TRUE(area->OnShowBtn(START));
    notify(GCMD_MOVE_FINISHED, "KW_END_PANEL");
    EXPECT_FALSE(window.isShown("KW_BTN_START_GAME")) << "who watches doesn't play";
    guests[2].state = USER_PLAYING;

    // A hand that began by itself, and ended early, leaves the player the button. The next one may
    // begin by itself, too, also if he decides that only now.
    uint32_t& timer = window.timers[CCMahLogicEx::NEXT_HAND_TIMER];
    // Both marks are left over when the hand starts. msgStartGame must clear them, so that
    // OnShowBtn leaves the button to the window and sets the timer to 8 seconds.
    haveSomeOneHu = 1;
    isOnEndPanel = true;
    area->OnReceivePacket(msgStartGame::ID, "", 1);
    EXPECT_EQ(timer, 0u);
    EXPECT_FALSE(area->OnShowBtn(START));
    EXPECT_EQ(std::exchange(timer, 0), 8u);
    window.onCommand = [start = add(root, "start", 0, 0, 9, 9)](UINT command, void* record) {
        if (command == EVENT_GET_CFG_GUI)
            static_cast<EventGetCfgGui*>(record)->control = GuiToId(start);
    };
    notify(GCMD_CHECK_CHANGED, "KW_BTN_AUTO_START");
    EXPECT_EQ(timer, 8u);
    window.onCommand = nullptr;

    // He was ready before the panel had come, and the hand can't begin: somebody has left.
    isOnEndPanel = true;
    area->OnPlayerStart(window.self->id(), 0);
    EXPECT_FALSE(area->OnShowBtn(START));

    // A table that was left after a win doesn't keep the next one from starting.
    haveSomeOneHu = 1;
    area->OnReceivePacket(msgGameRule::ID, std::string(recordSize<msgGameRule>(), 0).data(),
                          recordSize<msgGameRule>());
    EXPECT_FALSE(area->OnShowBtn(START));
    haveSomeOneHu = 1;
    isOnEndPanel = true;
    EXPECT_FALSE(makeArea()->OnShowBtn(START));
}

// Its clock lies under the panel.
TEST_F(GameAreaTest, TheEndPanelTellsHowLongTheTableWaitsForTheLastPlayer)
{
    constexpr uint32_t OWN = CCMahLogicEx::NEXT_HAND_TIMER, TABLE = CCMahLogicEx::LAST_PLAYER_TIMER;
    JavaShell::instance().registerClass("com/cv/vodariro/SysFunc");
    auto* const clock = new uiClock;
    clock->Create("clock", 9, 9, nullptr, nullptr);
    root->AppendChild(clock, 0, 0);
    window.onCommand = [clock](UINT command, void* record) {
        if (command == EVENT_GET_CFG_GUI)
            static_cast<EventGetCfgGui*>(record)->control = GuiToId(clock);
    };
    // One row is one second. With automatic start off the button shows the table's seconds, with
    // it on the smaller of both counts. The own timer stood at 7 in the second row, so the fourth
    // still says 7 although the table has 12, and the fifth says 4. When the table is down to 2 he
    // is made ready, and that happens in this row alone.
    const struct
    {
        const char* startsByItself;
        uint32_t tableWaits;
        uint32_t timer;
        uint32_t remaining;
        const char* button;
        bool starts;
    } seconds[] = {
        {"0", 15, OWN, 8, "准备 15"},         {"1", 14, OWN, 7, "下一局 7"},
        {"0", 13, TABLE, 13, "准备 13"},      {"1", 12, TABLE, 12, "下一局 7"},
        {"1", 4, TABLE, 4, "下一局 4"},       {"0", 1, TABLE, 1, "准备 1"},
        {"1", 2, TABLE, 2, "下一局 2", true}, {"0", 0, OWN, 0, "下一局"}, // somebody has left
    };
    area->GetLpLogic()->ShowEndPanel(true);
    area->OnPlayerTimer(guests[1].id(), 0, 15);
    EXPECT_FALSE(window.timers.contains(TABLE)) << "it waits for another one";
    area->OnPlayerTimer(window.self->id(), 0, 15);
    EXPECT_EQ(window.timers[TABLE], 15u);
    for (const auto& second : seconds) {
        SysFunc::SaveStringData("KW_DATA_AUTO_START", second.startsByItself);
        clock->KillClock(0);
        clock->SetClock(1, second.tableWaits);
        // Emptied before the tick, so that the text and the number of requests belong to this
        // second alone.
        window.forget();
        area->OnGameTimer(second.timer, second.remaining);
        EXPECT_EQ(window.text("KW_END_TEXT_START"), second.button);
        EXPECT_EQ(std::ranges::count(window.calls, "SetReadyStart"), second.starts)
            << second.button;
    }
    EXPECT_EQ(window.timers[TABLE], 0u) << "the next hand has begun";
    SysFunc::SaveStringData("KW_DATA_AUTO_START", "");
    JavaShell::instance().unregister();
}

TEST_F(GameAreaTest, TheWindowHearsOfAnOffer)
{
    for (const char* offer : {"KW_ACT_PANEL", "KW_COMB_LIST"})
        window.nodes[offer] = add(root, offer, 0, 0, 9, 9);
    // Carries a show or hide over to the node, as a layout would, so that the node tells whether
    // the offer is open. The record has this type for EVENT_SET_RENDER, so the command is tested
    // before the key is read.
    window.onCommand = [&](UINT command, void* record) {
        const auto* const change = static_cast<EventSetRender*>(record);
        if (command == EVENT_SET_RENDER && window.nodes.contains(change->key))
            window.nodes[change->key]->SetRender(change->show);
    };
    CCMahLogicEx& logic = *area->GetLpLogic();
    logic.ClearTable();
    window.forget();
    setStep(STEP_PLAY_MAH);
    // The 3 is a screen position, not a seat: KW_TURN_3 comes back at the end. While an offer to
    // him is open the mark moves to his own position, 1.
    logic.ShowClock(3, 10);
    logic.getmd()->set_act_power(2, ACT_CANCEL | ACT_CHOW);
    logic.ShowActionPanel(true);
    EXPECT_THAT(window.shown("KW_TURN_"), ElementsAre("KW_TURN_1")) << "the table waits for him";
    EXPECT_THAT(window.calls, ElementsAre("offer"));
    logic.ShowActionPanel(false);
    logic.ShowCombList(true);
    logic.ShowCombList(false);
    EXPECT_THAT(window.calls, ElementsAre("offer", "no offer", "offer", "no offer"));
    EXPECT_THAT(window.shown("KW_TURN_"), ElementsAre("KW_TURN_3"));
}

TEST_F(GameAreaTest, TheScrollBarSetsHowWellTheRobotsPlay)
{
    LONG range = 200;
    window.onCommand = [&](UINT command, void* record) {
        if (command == EVENT_GET_SCROLL_RANGE)
            static_cast<EventScrollRange*>(record)->range = range;
        if (command == EVENT_GET_SIZE)
            static_cast<EventSize*>(record)->width = 300;
    };
    const auto scroll = [&](uint32_t position) {
        window.forget();
        notify(GCMD_HORZ_SCROLL, "ScrollBarRobot", position);
        return static_cast<int>(window.packets.at(0).body.at(0));
    };
    EXPECT_EQ(scroll(0), 1);
    EXPECT_FALSE(window.isShown("RobotScrollBack"));
    // Half of the range, 100 of 200, gives level 6 and crops the bar to half its width, 150 of
    // 300. The end of the range gives 10, and a range of 0 gives the lowest level instead of a
    // division by zero.
    EXPECT_EQ(scroll(100), 6);
    EXPECT_EQ(window.last<EventSize>(EVENT_SET_SIZE, "CropRobot").width, 150);
    EXPECT_EQ(window.text("RobotText"), "Level  6");
    EXPECT_EQ(scroll(200), 10);
    range = 0;
    EXPECT_EQ(scroll(100), 1);

    // Offline the row for the robots is shown and the panel keeps its 700. Online the row goes and
    // the panel shrinks by its 150, to 550.
    GUI* const settings = add(root, "KW_GUI_SET_INGAME", 0, 0, 600, 700);
    window.nodes["KW_ROBOT_LEVEL"] = add(settings, "KW_ROBOT_LEVEL", 0, 500, 600, 150);
    for (const bool online : {false, true}) {
        window.online = online;
        area->OnFrameworkCreated();
        EXPECT_EQ(window.isShown("KW_ROBOT_LEVEL"), !online);
        EXPECT_EQ(settings->GetGuiH(), online ? 550 : 700);
    }
}

// The table isn't updated while another screen lies over it.
TEST_F(GameAreaTest, DelayedShowsGoWithTheirNodesAndTheirTable)
{
    GUI* const late = add(root, "late", 0, 0, 9, 9);
    GUI* const later = add(root, "later", 0, 0, 9, 9);
    GUI* const moved = add(root, "moved", 0, 0, 9, 9);
    GUI* const gone = add(root, "gone", 0, 0, 9, 9);
    GUI* const never = add(root, "never", 0, 0, 9, 9);
    for (GUI* node : {late, later, never})
        node->SetRender(FALSE);
    // Of these delays, 3 is over after the pause of 180 ms and 10 isn't. Both 0 and 3601 lie
    // outside what is accepted, so that node stays hidden.
    DelayObj::pushDelayObj(late, 3, DelayObj::SHOW);
    DelayObj::pushDelayObj(later, 10, DelayObj::SHOW);
    DelayObj::pushDelayObj(moved, 3, DelayObj::MOVE, 40, 50);
    DelayObj::pushDelayObj(gone, 3, DelayObj::SHOW);
    DelayObj::pushDelayObj(never, 0, DelayObj::SHOW);
    DelayObj::pushDelayObj(never, 3601, DelayObj::SHOW);
    // Taken away while its delay still runs. The frame below must get by without the node.
    gone->RemoveSelf(TRUE);
    std::this_thread::sleep_for(std::chrono::milliseconds(180));
    frame(1);
    EXPECT_TRUE(late->IsRender());
    EXPECT_FALSE(later->IsRender());
    EXPECT_EQ(moved->GetStartPos(), (POINT{40, 50}));
    EXPECT_FALSE(never->IsRender());
}
