/*
 * Presses remote keys on a page of weighted buttons and checks which control has the key focus and
 * which one is framed. SetUp() builds the page, a hidden dialog and a notice, and the tests then
 * open, close, move or add controls around them. Most checks go through focus(), which also
 * demands that both kinds of focus agree. After a change to the layout a frame usually has to pass
 * before the focus or the frame is checked, while a key press takes effect at once.
 */
#include "CommandName.h"
#include "LayoutTest.h"

#include "GuiBinder.h"
#include "TVKeyBinder.h"

#include "Input.h"

// A page of buttons with a dialog above it, played with the remote. Each button is called after its
// weight. Two stand out of line: 1103 hangs below 1102, and 1300 is never the first choice.
class TVTest : public LayoutTest
{
protected:
    void SetUp() override
    {
        LayoutTest::SetUp();
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
        ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="Gui" Key="page" Size="960,640">
    <GUI Type="Button" Key="1101" TV="1101" Size="80,40" Offset="100,100"/>
    <GUI Type="Button" Key="1102" TV="1102" Size="80,40" Offset="200,100"/>
    <GUI Type="Button" Key="1105" TV="1105" Size="80,40" Offset="300,100"/>
    <GUI Type="Button" Key="1103" TV="1103" Size="80,40" Offset="210,160"/>
    <GUI Type="Button" Key="1204" TV="1204" Size="80,40" Offset="300,220"/>
    <GUI Type="Button" Key="1201" TV="1201" Size="80,40" Offset="100,220"/>
    <GUI Type="Button" Key="1300" TV="1300" Size="80,40" Offset="100,280"/>
  </GUI>
  <GUI Type="Gui" Key="dialog" Size="400,200" Offset="500,300" Render="F">
    <GUI Type="Button" Key="2101" TV="2101" Size="80,40"/>
    <GUI Type="Button" Key="2102" TV="2102" Size="80,40" Offset="100,0"/>
  </GUI>
  <GUI Type="Gui" Key="notice" AutoRelease="T" Size="400,200">
    <GUI Type="Button" Key="3101" TV="3101" Size="80,40"/>
  </GUI>
</GUI>)",
                          R"(TVMode="1")"));
        layout->InitShell(&shell);
        ASSERT_TRUE(update());
        // focus() and ring() use the tool unchecked. A fatal failure in SetUp() keeps the test
        // body from running, so they never meet a null tool.
        ASSERT_TRUE(tool());
        frame();
    }

    // Hears of the buttons' touches, and may act on them.
    struct Shell : IGameShell
    {
        int Invoke(IClientUnknown*, UINT, void* record, UINT) override
        {
            const auto* event =
                static_cast<const ClientInterface::EVENT::BASIC::EventChildCmd*>(record);
            // One line per command, such as "1105 BUTTON_CLICK 1": key, command name, wparam.
            heard.push_back(GetFormatString("%s %s %d", event->key,
                                            commandName(event->command).c_str(), event->wparam));
            if (action)
                std::exchange(action, nullptr)();
            return 0;
        }
        Log heard;
        std::function<void()> action;
    };

    uiTVTool* tool() { return layout->GetTVTool(); }
    void press(engine::Key key) { engine::Input::keyPressed(key); }
    static std::string keyOf(GUI* control)
    {
        // The cast gives null both for no control and for one that is no CBinder; either reads as
        // "none".
        auto* binder = dynamic_cast<CBinder*>(control);
        return binder ? binder->GetKey() : "none";
    }
    // The key of the control with the focus, which must be the framed one.
    std::string focus()
    {
        EXPECT_EQ(tool()->GetKeyFocusGui(), tool()->GetCircleFocusGui());
        return keyOf(tool()->GetKeyFocusGui());
    }
    GUI* ring() { return tool()->GetChildByIndex(0); }

    Shell shell;
};

TEST_F(TVTest, ArrowsWalkAlongRowsAndBetweenThem)
{
    EXPECT_EQ(focus(), "1105");
    // Each step starts where the one before ended, so the order matters. Left and right skip 1103,
    // which belongs to the 11xx row but hangs at y 160 while the others stand at y 100; only down
    // from 1102 reaches it. Entering a row from above picks its highest weight, hence 1204 and not
    // 1201.
    const std::pair<engine::Key, const char*> steps[] = {
        {engine::KeyRight, "1101"},                            // around the end
        {engine::KeyLeft, "1105"},  {engine::KeyLeft, "1102"}, // on the same line
        {engine::KeyDown, "1103"},                             // lower in the same row
        {engine::KeyDown, "1204"},                             // the best of the next row
        {engine::KeyLeft, "1201"},  {engine::KeyDown, "1300"},
        {engine::KeyRight, "1204"},                            // alone in its row
        {engine::KeyDown, "1300"},  {engine::KeyDown, "1105"}, // the first row follows the last
        {engine::KeyUp, "1300"},    {engine::KeyUp, "1204"},
        {engine::KeyMenu, "1204"},
    };
    for (const auto& [key, expected] : steps) {
        press(key);
        EXPECT_EQ(focus(), expected);
    }
    EXPECT_TRUE(ring()->IsRender());
    EXPECT_EQ(ring()->GetWorldPos(), control("1204")->GetWorldPos());
    // The page sits at the origin, so the start position is also the world position. The frame has
    // to follow a control that moves without any key being pressed.
    control("1204")->SetStartPos(30, 20);
    frame();
    EXPECT_EQ(ring()->GetWorldPos(), (tagPOINT{30, 20}));
}

// The focus is always on the highest page that is open.
TEST_F(TVTest, FollowsWhatOpensAndCloses)
{
    GUI* dialog = control("dialog");
    ClientInterface::EVENT::BASIC::EventArrange wish{};
    std::strcpy(wish.key, "1101");
    const auto wishFocus = [&] {
        layout->Invoke(ClientInterface::EVENT::EVENT_SET_TV_KEY_FOCUS, &wish, sizeof wish);
    };
    wishFocus();
    EXPECT_EQ(focus(), "1101");
    dialog->SetVisible(TRUE);
    frame();
    EXPECT_EQ(focus(), "2102");
    // A wish for a control on a covered page is ignored while the dialog is open.
    wishFocus();
    EXPECT_EQ(focus(), "2102");
    press(engine::KeyDown);
    EXPECT_EQ(focus(), "2102");
    // A button without capture cannot hold the focus, so the other one in the dialog gets it. Once
    // the dialog itself loses capture, the page is chosen from afresh: 1105, not the 1101 that was
    // wished for earlier.
    control("2102")->SetCapture(FALSE);
    frame();
    EXPECT_EQ(focus(), "2101");
    dialog->SetCapture(FALSE);
    frame();
    EXPECT_EQ(focus(), "1105");

    // Looking the notice up is all it takes to bring it forward; the next frame moves the focus
    // there.
    ASSERT_TRUE(layout->FindGui("notice"));
    frame();
    EXPECT_EQ(focus(), "3101");
    layout->AutoReleaseSelf("notice");
    // Checked before the next frame: the focus must let go of the released button at once, and a
    // new one is chosen only later.
    EXPECT_EQ(focus(), "none");
    EXPECT_FALSE(ring()->IsRender());
    frame();
    EXPECT_EQ(focus(), "1105");

    control("page")->SetVisible(FALSE);
    frame();
    EXPECT_EQ(focus(), "none");
    for (const engine::Key key : {engine::KeyUp, engine::KeyLeft, engine::KeyEnter})
        press(key);
    // Covers the whole test: neither moving the focus nor pressing keys without one may touch a
    // button.
    EXPECT_TRUE(shell.heard.empty());
}

TEST_F(TVTest, OkTapsTheFramedControl)
{
    press(engine::KeyCentre);
    EXPECT_EQ(shell.heard, (Log{"1105 MOUSE_LBUTTON 1", "1105 BUTTON_CLICK 1",
                                "1105 MOUSE_LBUTTON 0", "1105 MOUSE_LBUTTON 2"}));
    // What the first step has opened gets the others.
    shell.heard.clear();
    // Runs inside the first command of the tap. AutoChooseFocus() moves the focus right there,
    // without waiting for a frame, so the rest of the same tap goes to 2102 and no click is heard.
    shell.action = [&] {
        control("dialog")->SetVisible(TRUE);
        tool()->AutoChooseFocus();
    };
    press(engine::KeyEnter);
    EXPECT_EQ(shell.heard,
              (Log{"1105 MOUSE_LBUTTON 1", "2102 MOUSE_LBUTTON 0", "2102 MOUSE_LBUTTON 2"}));
}

// A list that walks through its own lines first.
TEST_F(TVTest, ControlsMayTakeTheKeysForAWhile)
{
    struct List : TVKeyBinder<CCfgGUI>
    {
        bool OnTVFocus() override
        {
            // Each visit starts at the second line, wherever the last one ended. Returning false
            // for an empty list leaves the keys with the tool.
            m_nFocusIndex = 1;
            return GetChildTotal() > 0;
        }
        void OnKeyUp() override
        {
            m_nFocusIndex > 0 ? MoveTVFocus(m_nFocusIndex - 1u) : LeaveTVFocus(TV_MOVE_UP);
        }
        GUI* GetFocusGui() override { return GetChildByIndex(m_nFocusIndex); }
    };
    auto* list = new List;
    list->Create("list", 80, 80, nullptr, nullptr);
    control("page")->AppendChild(list, 100, 340);
    list->SetCfgUI(layout.get());
    // Weight 1401 makes a new last row below 1300, so up from 1105 wraps around to the list.
    tool()->AppendTVGui(list, 1401);

    // Empty, it is framed itself, and the keys go on.
    press(engine::KeyUp);
    EXPECT_EQ(tool()->GetCircleFocusGui(), list);
    press(engine::KeyUp);
    EXPECT_EQ(focus(), "1300");

    Probe* lines[] = {add(list, "0", 0, 0, 80, 40), add(list, "1", 0, 40, 80, 40)};
    press(engine::KeyDown);
    press(engine::KeyUp);
    press(engine::KeyUp);
    press(engine::KeyDown);
    for (Probe* line : {lines[1], lines[0]}) {
        frame();
        // focus() would fail here: the list keeps the key focus while the frame is on one of its
        // lines.
        EXPECT_EQ(tool()->GetKeyFocusGui(), list);
        EXPECT_EQ(tool()->GetCircleFocusGui(), line);
        press(engine::KeyUp);
    }
    EXPECT_EQ(focus(), "1300");
    press(engine::KeyUp);
    EXPECT_EQ(focus(), "1204");
    // Undoes the registration made by hand above while list and layout both still exist.
    tool()->RemoveTVGui(list);
    list->SetCfgUI(nullptr);
}

TEST_F(TVTest, EditsKeepTheKeysUntilTheyAreLeft)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="Button" Key="above" TV="1101" Size="80,40"/>
  <GUI Type="EditCtrl" Key="name" TV="1202" Size="80,40" Offset="0,100"/>
  <GUI Type="Button" Key="beside" TV="1203" Size="80,40" Offset="100,100"/>
</GUI>)",
                      R"(TVMode="1")"));
    ASSERT_TRUE(update());
    press(engine::KeyLeft);
    ASSERT_EQ(focus(), "name");
    // Being framed is enough for the edit to hold the left key back from the tool, but it takes
    // the input focus only after the centre key.
    EXPECT_FALSE(tool()->IsKeyEnable());
    press(engine::KeyLeft);
    EXPECT_EQ(focus(), "name");
    EXPECT_FALSE(control("name")->IsFocus());
    press(engine::KeyCentre);
    EXPECT_TRUE(control("name")->IsFocus());
    press(engine::KeyUp);
    EXPECT_EQ(focus(), "above");
    // The way out downwards, this time without the centre key: down reaches "beside", the higher
    // weight of the row, left goes to "name", and down wraps to the first row.
    press(engine::KeyDown);
    press(engine::KeyLeft);
    press(engine::KeyDown);
    EXPECT_EQ(focus(), "above");
}

// A screen has several layouts. One without anything to focus is no reason to lose the keys.
TEST_F(TVTest, LayoutsWithoutButtonsLeaveTheKeysAlone)
{
    CCfgUI clouds;
    const std::string name = file(R"(<GUI Key="Main"/>)", R"(TVMode="1")");
    ASSERT_TRUE(clouds.CreateCfgUI(name, "Main", host));
    ASSERT_TRUE(clouds.UpdateCfgUI(name, "Main", ""));
    // The second layout has a tool of its own with nothing to choose, yet the key must still move
    // the first layout from 1105 to 1102.
    ASSERT_TRUE(clouds.GetTVTool());
    frame();
    press(engine::KeyLeft);
    EXPECT_EQ(focus(), "1102");
}

TEST_F(TVTest, CanBeSwitchedOff)
{
    tool()->EnableTVTool(FALSE);
    press(engine::KeyLeft);
    EXPECT_EQ(focus(), "1105");
    EXPECT_FALSE(ring()->IsRender());
    tool()->EnableTVTool(TRUE);
    // The press made while switched off must be lost, not saved up: two steps left of 1105 would
    // end on 1101.
    press(engine::KeyLeft);
    EXPECT_EQ(focus(), "1102");
}
