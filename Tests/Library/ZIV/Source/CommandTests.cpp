#include "CommandTest.h"

#include "BMText.h"
#include "Button.h"
#include "TextCtrl.h"

using testing::InSequence;
using testing::NiceMock;
using testing::Return;
using testing::StrictMock;

class GeneralCommandTest : public CommandTest
{
protected:
    void SetUp() override
    {
        CommandTest::SetUp();
        ASSERT_TRUE(build(R"(
<GUI Key="Main" RefSize="960,640">
  <GUI Type="Gui" Key="panel" Size="40,20" Offset="100,50"/>
  <GUI Type="Button" Key="button" Res="Test.Dot"/>
  <GUI Type="TextCtrl" Key="text" Size="100,30"/>
  <GUI Type="BorderFont" Key="border" Size="100,30"/>
  <GUI Type="EditCtrl" Key="edit" Size="100,30"/>
  <GUI Type="BMText" Key="label" Size="100,30"/>
  <GUI Type="Gui" Key="dialog" AutoRelease="T" Size="10,10"/>
</GUI>)"));
    }
};

// Every command with the length that its senders use, a control that it is for, and its answer.
TEST_F(GeneralCommandTest, AreRefusedUnlessLengthKeyAndKindAreRight)
{
    NiceMock<Row> row;
    NiceMock<CardsList> cardsList;
    NiceMock<Clock> clock;
    NiceMock<MovingText> movingText;
    NiceMock<Number> number;
    NiceMock<ScrollBar> scrollBar;
    NiceMock<Hand> hand;
    NiceMock<Comb> comb;
    NiceMock<CombList> combList;
    NiceMock<Discards> discards;
    NiceMock<Seat> seat;
    NiceMock<Wall> wall;
    NiceMock<Shown> shown;
    standIns = {{"row", &row},           {"cardsList", &cardsList}, {"clock", &clock},
                {"moving", &movingText}, {"number", &number},       {"scroll", &scrollBar},
                {"hand", &hand},         {"comb", &comb},           {"combList", &combList},
                {"discards", &discards}, {"seat", &seat},           {"wall", &wall},
                {"shown", &shown}};

    enum Needs { ANY, KIND, NOTHING };
    const struct
    {
        UINT id;
        UINT length;
        const char* key;
        Needs needs = KIND;
        int answer = 0;
    } commands[] = {
        {50, 66, "panel", ANY},
        {55, 73, "panel", ANY},
        {60, 72, "panel", ANY},
        {61, 72, "panel", ANY},
        {62, 72, "panel", ANY},
        {63, 72, "panel", ANY},
        {200, 65, "button"},
        {201, 1092, "text"},
        {205, 74, "clock"},
        {206, 68, "clock"},
        {220, 390, "row"},
        {221, 390, "row"},
        {222, 390, "row"},
        {223, 390, "row"},
        {224, 390, "row"},
        {225, 1107, "row", NOTHING, 1},
        {226, 8402, "row", NOTHING, 1},
        {227, 714, "row", KIND, 1},
        {228, 65, "row", NOTHING, 1},
        {230, 64, "cardsList"},
        {231, 458, "cardsList"},
        {300, 68, "panel", ANY},
        {301, 1088, "moving"},
        {302, 324, "panel", ANY},
        {303, 70, "number"},
        {307, 1668, "panel", ANY},
        {308, 68, "panel", ANY},
        {309, 313, "combList"},
        {310, 64, "combList"},
        {311, 706, "discards"},
        {314, 153, "hand"},
        {315, 245, "comb"},
        {316, 2577, "seat"},
        {318, 310, "seat"},
        {319, 65, "seat"},
        {319, 65, "discards"},
        {320, 65, "seat"},
        {321, 705, "wall"},
        {323, 68, "shown"},
        {324, 129, "shown", KIND, -1}, // without a target
        {330, 67, "seat"},
        {330, 67, "discards"},
        {331, 70, "seat"},
        {331, 70, "discards"},
        {340, 76, "scroll"},
        {341, 76, "scroll"},
        {342, 68, "scroll"},
        {343, 68, "scroll"},
    };
    for (const auto& command : commands) {
        SCOPED_TRACE(command.id);
        const auto sendTo = [&](const std::string& key, UINT length) {
            std::vector<char> record(length);
            key.copy(record.data(), 64);
            return layout->Invoke(command.id, record.data(), length);
        };
        EXPECT_EQ(sendTo(command.key, command.length - 1), -1);
        EXPECT_EQ(sendTo(command.key, command.length + 1), -1);
        EXPECT_EQ(layout->Invoke(command.id, nullptr, command.length), -1);
        const int withoutControl = command.needs == NOTHING ? command.answer : -1;
        EXPECT_EQ(sendTo("nobody", command.length), withoutControl);
        EXPECT_EQ(sendTo("", command.length), withoutControl);
        EXPECT_EQ(sendTo(std::string(64, 'k'), command.length), withoutControl); // no end
        if (command.needs != ANY) {
            EXPECT_EQ(sendTo("dialog", command.length), withoutControl);
        }
        EXPECT_EQ(sendTo(command.key, command.length), command.answer);
    }
}

TEST_F(GeneralCommandTest, GoToTheLayoutWhenTheyAreItsOwnEvents)
{
    EXPECT_EQ(send(EVENT_ARRANGE, to<EventArrange>("panel")), 0);
    EXPECT_EQ(send(51, to<EventArrange>("panel")), -1);
    EXPECT_EQ(send(400, to<EventArrange>("panel")), -1);
    layout->ReleaseCfgUI();
    EXPECT_EQ(send(EVENT_ARRANGE, to<EventArrange>("panel")), -1);
    EXPECT_EQ(send(EVENT_SET_RENDER, to<EventSetRender>("panel")), -1);
}

TEST_F(LayoutTest, OfAScreenTakesCommands)
{
    layout.reset(CCfgUI::CreateOneCfgUI());
    ASSERT_TRUE(build(R"(<GUI Key="Main"><GUI Type="Gui" Key="panel" Size="40,20"/></GUI>)"));
    EventSize event{"panel", {}, {}};
    EXPECT_EQ(layout->Invoke(EVENT_GET_SIZE, &event, sizeof event), 0);
    EXPECT_EQ(event.width, 40);
}

TEST_F(GeneralCommandTest, SizeAndPlaceControls)
{
    auto size = to<EventSize>("panel");
    EXPECT_EQ(send(EVENT_GET_SIZE, size), 0);
    EXPECT_EQ(size.width, 40);
    EXPECT_EQ(size.height, 20);
    size.width = 300;
    EXPECT_EQ(send(EVENT_SET_SIZE, size), 0);

    auto position = to<EventStartPos>("panel");
    position.x = -7;
    position.y = 70000;
    EXPECT_EQ(send(EVENT_SET_START_POS, position), 0);
    EXPECT_EQ(place("panel"), "-7,70000 300x20");
    position.x = 0;
    EXPECT_EQ(send(EVENT_GET_START_POS, position), 0);
    EXPECT_EQ(position.x, -7);
    EXPECT_EQ(position.y, 70000);
}

TEST_F(GeneralCommandTest, PlayAnimations)
{
    const GUI* panel = control("panel");
    auto chips = to<EventSetChipAni>("panel");
    putText(chips.resName, "Test.Dot");
    chips.repeat = 2;
    control("panel")->SetRender(FALSE);
    EXPECT_EQ(send(EVENT_SET_CHIP_ANI, chips), 0);
    EXPECT_TRUE(panel->IsRender() && panel->IsAniPlaying());
    EXPECT_EQ(panel->GetResName(), "Test.Dot");

    auto play = to<EventReStartAni>("panel");
    EXPECT_EQ(send(EVENT_RESTART_ANI, play), 0);
    EXPECT_FALSE(panel->IsAniPlaying());
    play.repeat = -1;
    play.step = 1;
    EXPECT_EQ(send(EVENT_RESTART_ANI, play), 0);
    EXPECT_TRUE(panel->IsAniPlaying());

    auto frame = to<EventSetGUIFrame>("panel");
    frame.frame = 1;
    EXPECT_EQ(send(EVENT_SET_GUI_FRAME, frame), 0);
    EXPECT_EQ(panel->GetAniFrameFocus(), 1u);
}

TEST_F(GeneralCommandTest, ShowControlsAndTakeDownThoseOnDemand)
{
    auto event = to<EventSetRender>("panel");
    EXPECT_EQ(send(EVENT_SET_RENDER, event), 0);
    EXPECT_FALSE(control("panel")->IsRender());
    event.show = TRUE;
    EXPECT_EQ(send(EVENT_SET_RENDER, event), 0);
    EXPECT_TRUE(control("panel")->IsRender());

    event = to<EventSetRender>("dialog");
    EXPECT_EQ(send(EVENT_SET_RENDER, event), 0);
    EXPECT_EQ(place("dialog"), "none");
    event.show = TRUE;
    EXPECT_EQ(send(EVENT_SET_RENDER, event), 0);
    ASSERT_EQ(place("dialog"), "0,0 10x10");
    EXPECT_TRUE(control("dialog")->IsRender());
}

TEST_F(GeneralCommandTest, WriteTexts)
{
    auto event = to<EventSetText>("text");
    putText(event.text, "胡 12番");
    for (const char* key : {"text", "border", "edit"}) {
        putText(event.key, key);
        EXPECT_EQ(send(EVENT_SET_TEXT, event), 0);
        EXPECT_STREQ(static_cast<uiTextCtrl*>(control(key))->GetText(), "胡 12番");
    }
    // Nothing ends the text but the field itself.
    std::fill(std::begin(event.text), std::end(event.text), '8');
    putText(event.key, "label");
    auto* label = static_cast<uiBMText*>(control("label"));
    label->SetLineLimit(2000);
    EXPECT_EQ(send(EVENT_SET_TEXT, event), 0);
    EXPECT_EQ(label->GetText(), std::string(1024, '8'));
}

TEST_F(GeneralCommandTest, EnableButtons)
{
    const auto& button = static_cast<const uiButton&>(*control("button"));
    EXPECT_EQ(send(EVENT_SET_ENABLED, to<EventSetEnabled>("button")), 0);
    EXPECT_FALSE(button.IsEnabled());
}

TEST_F(CommandTest, RunClocksNumbersAndMovingTexts)
{
    StrictMock<Clock> clock;
    StrictMock<Number> number;
    StrictMock<MovingText> text;
    standIns = {{"clock", &clock}, {"number", &number}, {"text", &text}};
    InSequence inOrder;

    EXPECT_CALL(clock, SetClock(7, 15));
    EXPECT_CALL(clock, SetLocal(2));
    auto start = to<EventSetClock>("clock");
    start.id = 7;
    start.seconds = 15;
    start.local = 2;
    EXPECT_EQ(send(EVENT_SET_CLOCK, start), 0);

    EXPECT_CALL(clock, KillClock(7));
    auto stop = to<EventKillClock>("clock");
    stop.id = 7;
    EXPECT_EQ(send(EVENT_KILL_CLOCK, stop), 0);

    EXPECT_CALL(number, SetGroupType(3));
    EXPECT_CALL(number, SetNumber(-1600, 1));
    auto score = to<EventSetNumberUI>("number");
    score.number = -1600;
    score.isSigned = TRUE;
    score.group = 3;
    EXPECT_EQ(send(EVENT_SET_NUMBER_UI, score), 0);

    EXPECT_CALL(text, PushOneText("东风局"));
    auto news = to<EventSetMovingText>("text");
    putText(news.text, "东风局");
    EXPECT_EQ(send(EVENT_SET_MOVING_TEXT, news), 0);
}

TEST_F(CommandTest, SetAndReadScrollBars)
{
    StrictMock<ScrollBar> bar;
    standIns = {{"bar", &bar}};

    EXPECT_CALL(bar, SetScrollRange(100, 20, 5));
    auto range = to<EventScrollRange>("bar");
    range.range = 100;
    range.page = 20;
    range.line = 5;
    EXPECT_EQ(send(EVENT_SET_SCROLL_RANGE, range), 0);

    EXPECT_CALL(bar, GetScrollRange).WillOnce(Return(90));
    EXPECT_CALL(bar, GetScrollPage).WillOnce(Return(30));
    EXPECT_CALL(bar, GetScrollLine).WillOnce(Return(3));
    EXPECT_EQ(send(EVENT_GET_SCROLL_RANGE, range), 0);
    EXPECT_EQ(range.range, 90);
    EXPECT_EQ(range.page, 30);
    EXPECT_EQ(range.line, 3);

    EXPECT_CALL(bar, SetScrollPos(-1));
    auto position = to<EventScrollPos>("bar");
    position.position = -1;
    EXPECT_EQ(send(EVENT_SET_SCROLL_POS, position), 0);

    EXPECT_CALL(bar, GetScrollPos).WillOnce(Return(44));
    EXPECT_EQ(send(EVENT_GET_SCROLL_POS, position), 0);
    EXPECT_EQ(position.position, 44);
}
