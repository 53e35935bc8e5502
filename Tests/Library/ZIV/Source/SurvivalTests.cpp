/*
 * Plays one fixed script of touches over a layout with many kinds of control, and lets the host
 * hide, release, rebuild, empty or delete that layout from inside a command. An undisturbed run of
 * play() first counts the commands. Then, for each action and each position up to that count,
 * open() builds the layout anew and play() repeats the script with the action armed there. Shell
 * carries the state between these steps: it counts commands and fires at the chosen one.
 */
#include "LayoutTest.h"

#include "AllBinders.h"

using ClientInterface::EVENT::EVENT_CHILD_CMD;

namespace {

constexpr const char* kEverything = R"(
<GUI Key="Main">
  <GUI Type="Button" Key="button" Res="Test.One" Size="0,0" Offset="10,10"/>
  <GUI Type="PushButton" Key="check" Res="Test.Dot" Size="0,0" Offset="60,10"/>
  <GUI Type="Buffer" Key="buffer" DisX="10" Size="0,0" Offset="110,10">
    <GUI Type="Crop" Size="40,20" UnfixPos="T"><GUI Type="Button" Key="inside" Size="40,20"/></GUI>
  </GUI>
  <GUI Type="ScrollBar" Key="bar" Size="200,20" Offset="10,50">
    <GUI Type="Button" Key="KW_SCROLL_BTN_LAST" Size="20,20"/>
    <GUI Type="Button" Key="KW_SCROLL_BTN_NEXT" Size="20,20" HorAlign="RR"/>
    <GUI Type="Button" Key="KW_SCROLL_BTN_MOVE" Size="30,20" UnfixPos="T"/>
  </GUI>
  <GUI Type="MessageBox" Key="box" Size="100,40" Offset="10,100">
    <GUI Type="Button" Key="KW_MESSAGE_BOX_OK" Size="40,20"/>
  </GUI>
  <GUI Type="PlayerFace" Key="face" Size="40,40" Offset="10,150">
    <GUI Type="StyleCtrl" Key="KW_PF_INFO" Size="40,40" Capture="F" Offset="50,0"/>
  </GUI>
  <GUI Type="ListBox" Key="names" Size="200,0" Offset="10,200" ResCenter="Test.Line">
    <GUI Type="Button" Key="KW_LIST_ITEM_HOVER" Res="Test.Line" Size="0,0"/>
    <GUI Type="Button" Key="KW_LIST_ITEM_OPEN" Res="Test.Dot" HorAlign="RR" Size="0,0"/>
    <GUI Type="Button" Key="KW_LIST_ITEM_DELETE" Res="Test.Dot" Size="0,0"/>
  </GUI>
  <GUI Type="Clock" Key="clock" Size="40,40" Offset="300,10" EffectTime="1"/>
  <GUI Type="MovingText" Key="notices" Size="40,40" Offset="400,10" MoveFrame="20"/>
</GUI>)";

} // namespace

// The host changes everything in the middle of one command of one control.
class SurvivalTest : public LayoutTest
{
protected:
    struct Shell : IGameShell
    {
        int Invoke(IClientUnknown*, UINT id, void*, UINT) override
        {
            // The count rises before the action runs, and the test is for equality, so commands
            // caused by the action itself cannot start it again. With at = 3, two commands are
            // only counted, the third acts and the fourth compares 4 with 3.
            if (id == EVENT_CHILD_CMD && ++heard == at)
                action();
            return 0;
        }
        int heard = 0;
        // Zero disarms the shell, since heard is at least 1 when compared.
        int at = 0;
        std::function<void()> action;
    };

    void SetUp() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        LayoutTest::SetUp();
        animate("One", R"(size="40,20")", {R"(texrange="0,0,40,20")"});
        animate("Line", R"(size="200,30")", {R"(texrange="0,0,90,30")"});
    }
    void open()
    {
        ASSERT_TRUE(build(kEverything));
        layout->InitShell(&shell);
        ASSERT_TRUE(update());
        // These casts are unchecked: the three keys must keep the types that kEverything gives
        // them.
        for (const char* name : {"a", "b", "c"})
            static_cast<uiListBox*>(control("names"))->InsertItem(name, -1);
        static_cast<uiClock*>(control("clock"))->SetClock(1, 1);
        static_cast<uiMovingText*>(control("notices"))->PushOneText("a");
    }
    // Touches each control where it stands, whatever is there by then.
    void play()
    {
        const engine::Point touches[] = {{20, 20},  {70, 20},  {120, 20}, {15, 60}, {150, 60},
                                         {205, 60}, {20, 110}, {20, 160}, {90, 210}};
        for (const engine::Point& touch : touches) {
            down(touch.x, touch.y);
            frame();
            up(touch.x, touch.y);
        }
        // A drag along the scroll bar, starting at x 40, just right of the first button, which
        // spans 10 to 30.
        down(40, 60);
        move(90, 60);
        frame();
        move(120, 60);
        up(120, 60);
        down(200, 240); // opens the row and deletes it
        up(200, 240);
        frame(12);
        down(20, 240);
        up(20, 240);
        frame(60);
    }

    Shell shell;
};

TEST_F(SurvivalTest, TheHostMayDoAnythingAtAnyCommand)
{
    open();
    play();
    const int commands = std::exchange(shell.heard, 0);
    // Guards the loops below: if the touches missed the controls, there would be hardly any
    // positions to try and the test would pass idly.
    ASSERT_GT(commands, 60);
    const std::function<void()> actions[] = {
        [this] { layout->GetBinder()->GetGui()->SetRender(FALSE); },
        [this] { layout->ReleaseCfgUI(); },
        [this] { open(); },
        [this] { host->RemoveAllChilds(TRUE); },
        [this] { delete layout->GetBinder()->GetGui(); },
    };
    for (const auto& action : actions) {
        shell.action = action;
        for (shell.at = 1; shell.at <= commands; ++shell.at) {
            open();
            // Cleared after open(), so that position 1 is the first command of the script and not
            // one sent while building.
            shell.heard = 0;
            play();
        }
    }
    shell.at = 0;
    // After all that, a plain rebuild must still work and leave a single root in the host.
    open();
    EXPECT_EQ(host->GetChildTotal(), 1u);
}
