/*
 * Drives the layout editor through touches on an off-screen display and checks what it chooses,
 * moves and saves. open() builds a small layout, applies its update "now" and taps the edit
 * button, which brings up the tool behind g_lpDragTool; the helpers that look into the tool need
 * that call first. A tap on a control chooses it, a drag of the circle moves it, and the tool's
 * buttons save. reload() then builds the layout from the file again, so that comparing places()
 * before and after shows what really reached it.
 */
#include "LayoutTest.h"

#include "BMText.h"
#include "Binder.h"
#include "DragTool.h"
#include "EditCtrl.h"
#include "PushButton.h"
#include "TVTool.h"

#include <filesystem>

// A designer at work, with his finger on the screen.
class EditorTest : public LayoutTest
{
protected:
    EditorTest() { display = engine::Director::Display::OffScreen; }

    void SetUp() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        LayoutTest::SetUp();
        ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    }
    void TearDown() override
    {
        LayoutTest::TearDown();
        // Saving leaves dated copies beside layout.xml, and the folder for temporary files is
        // shared, so just the names that begin with "layout_" are removed.
        for (const auto& entry : std::filesystem::directory_iterator(testing::TempDir()))
            if (entry.path().string().starts_with(path("layout_")))
                std::filesystem::remove(entry.path());
    }

    void open(LONG w, LONG h)
    {
        host->SetSize(w, h);
        ASSERT_TRUE(build(R"(
<GUI Key="Main" RefSize="960,640">
  <GUI Type="StyleCtrl" Key="panel" Res="Skin.Panel" Size="400,301" HorAlign="CC" VerAlign="CC">
    <GUI Type="Button" Key="start" Caption="Start" Res="Skin.Button" Size="0,0" HorAlign="CC" VerAlign="BX" Offset="0,-90"/>
    <GUI Type="BMText" Key="hint" Size="0,0" Text="3/4" FontSize="24" Ref="start" HorAlign="R" VerAlign="CC" Offset="10,0"/>
    <GUI Type="StyleCtrl" Key="field" Res="Skin.Field" HorAlign="LC" Offset="20,30" EndVerAlign="T" EndOffset="-20,80"/>
    <GUI Type="Gui" Caption="nameless" Size="30,30" Offset="330,200"/>
  </GUI>
  <GUI Type="Button" Key="KW_BTN_EDIT_MODE" Res="DragTool.BtnSave" Size="0,0" VerAlign="BX"/>
</GUI>
<UUI Key="Main" ID="now"><UUI Key="panel" Offset="0,20"/></UUI>)"));
        ASSERT_TRUE(update("now"));
        tap(*control("KW_BTN_EDIT_MODE"));
        ASSERT_TRUE(g_lpDragTool);
    }
    void reload()
    {
        ASSERT_TRUE(layout->CreateCfgUI(path("layout.xml"), "Main", host));
        ASSERT_TRUE(update("now"));
        frame();
    }
    Log places() { return {place("panel"), place("start"), place("hint"), place("field")}; }

    void tap(const GUI& node) { drag(node, 0, 0); }
    // Touches the middle of the node. With no distance it is a plain tap; otherwise it moves in
    // two steps, so 13,-21 goes first to 6.5,0 and then to 13,-21. The node's place is read once,
    // before the touch, as the node may move along.
    void drag(const GUI& node, float dx, float dy)
    {
        tagRECT rect;
        node.GetWorldRectInScale(rect);
        const auto x = static_cast<float>(rect.left + rect.right) / 2;
        const auto y = static_cast<float>(rect.top + rect.bottom) / 2;
        down(x, y);
        if (dx != 0 || dy != 0) {
            move(x + dx / 2, y);
            move(x + dx, y + dy);
        }
        up(x + dx, y + dy);
        endDoubleTouch();
    }

    // Finds a part of the tool by the name of its picture, passing over the first `skip` matches.
    // It throws when there is none, so a test fails there instead of using a null. The cast is
    // unchecked: Widget must be the part's real class.
    template <class Widget = GUI> static Widget& widget(const char* resource, int skip = 0)
    {
        for (GUI* node = g_lpDragTool->GetNextChild(nullptr); node;
             node = g_lpDragTool->GetNextChild(node))
            if (node->GetResName() == resource && skip-- == 0)
                return static_cast<Widget&>(*node);
        throw std::invalid_argument(resource);
    }
    static GUI& circle() { return widget("DragTool.Circle"); }
    static std::string chosen()
    {
        const CBinder* binder = g_lpDragTool->GetFocusBinder();
        return binder ? binder->GetKey() : "none";
    }
    static void type(const char* text)
    {
        static_cast<uiEditCtrl*>(g_lpDragTool->GetChildByCaption("EditTVW"))->SetText(text, 0);
    }
};

// The picture stays in the build folder, to be looked at: editor.png.
TEST_F(EditorTest, ATapChoosesAndNextGoesOutwards)
{
    open(960, 640);
    EXPECT_FALSE(control("KW_BTN_EDIT_MODE")->IsRender());
    EXPECT_FALSE(circle().IsRender());
    tap(*control("start"));
    EXPECT_EQ(chosen(), "start");
    EXPECT_EQ(circle().GetWorldPos(), control("start")->GetWorldPos());
    // The hint gives caption, size and position within the parent: the button is centred in a
    // panel 400 wide, so x is (400 - 168) / 2 = 116.
    EXPECT_STREQ(static_cast<uiBMText*>(g_lpDragTool->GetChildByCaption("提示文字"))->GetText(),
                 "Start,sz=168,60,ps=116,152");
    ASSERT_TRUE(engine::Director::instance().savePicture("editor.png"));
    // Next goes from the button to the panel around it and then starts over at the button; the
    // layout itself is left out of the round.
    for (const char* next : {"panel", "start", "panel"}) {
        tap(widget("DragTool.BtnNext"));
        EXPECT_EQ(chosen(), next);
    }
    tap(widget("DragTool.BtnReChoose"));
    EXPECT_EQ(chosen(), "none");
    EXPECT_FALSE(circle().IsRender());

    // Nothing but the layout itself, which stays where it is.
    down(900, 500);
    up(900, 500);
    EXPECT_EQ(chosen(), "Main");
    tap(widget("DragTool.BtnNext"));
    EXPECT_EQ(chosen(), "Main");
    // The arrow keys move what is chosen, but the whole layout must not give way to them.
    g_lpDragTool->OnKeyRight();
    EXPECT_EQ(control("Main")->GetStartPos(), (tagPOINT{0, 0}));

    // Closing just hides the tool, and the edit button shows it again. It is gone for good when
    // the layout is released.
    tap(widget("DragTool.BtnClose"));
    EXPECT_FALSE(g_lpDragTool->IsRender());
    tap(*control("KW_BTN_EDIT_MODE"));
    EXPECT_TRUE(g_lpDragTool->IsRender());
    layout->ReleaseCfgUI();
    EXPECT_FALSE(g_lpDragTool);
}

// On screens of every size, and however the controls are anchored.
TEST_F(EditorTest, ASavedLayoutLooksTheSame)
{
    // The reference size, half of it, and a screen whose width and height scale differently
    // (0.9375 and 0.78125), where a wrong conversion back to layout units would show.
    for (const tagSIZE screen : {tagSIZE{960, 640}, tagSIZE{480, 320}, tagSIZE{900, 500}}) {
        for (const char* save : {"DragTool.BtnSaveToUUI", "DragTool.BtnSaveToGUI"}) {
            SCOPED_TRACE(GetFormatString("%dx%d %s", screen.cx, screen.cy, save));
            open(screen.cx, screen.cy);
            const Log before = places();
            for (const char* key : {"start", "hint", "field"}) {
                tap(*control(key));
                EXPECT_EQ(chosen(), key);
                drag(circle(), 13, -21);
                EXPECT_EQ(circle().GetWorldPos(), control(key)->GetWorldPos());
                tap(widget("DragTool.BtnReChoose"));
            }
            tap(widget(save));
            const Log after = places();
            // Starts at 1 because the panel, first in places(), was not dragged.
            for (size_t i = 1; i < after.size(); ++i)
                EXPECT_NE(after[i], before[i]);
            reload();
            EXPECT_EQ(places(), after);
        }
    }
}

// The file can't name it: nothing else may be changed in its place.
TEST_F(EditorTest, AControlWithoutAKeyIsNotSaved)
{
    open(960, 640);
    GUI* nameless = control("panel")->GetChildByCaption("nameless");
    const Log before = places();
    tap(*nameless);
    EXPECT_EQ(g_lpDragTool->GetFocusGUI(), nameless);
    drag(circle(), 10, 10);
    // The screen has the reference size, so ten pixels are ten units: 330,200 becomes 340,210. The
    // move itself works; just the saving has no key to go by.
    EXPECT_EQ(nameless->GetStartPos(), (tagPOINT{340, 210}));
    tap(widget("DragTool.BtnSaveToGUI"));
    reload();
    EXPECT_EQ(places(), before);
}

TEST_F(EditorTest, WeightsForTheRemoteCountAtOnce)
{
    open(960, 640);
    tap(*control("start"));
    type("1101");
    tap(widget("DragTool.BtnSave"));
    tap(widget("DragTool.BtnReChoose"));
    tap(*control("hint"));
    type("1102");
    tap(widget("DragTool.BtnSave"));
    tap(widget("DragTool.PushButton"));
    EXPECT_EQ(layout::tvMode, 1);
    tap(widget("DragTool.BtnSaveToTV"));
    ASSERT_TRUE(layout->GetTVTool());
    EXPECT_EQ(layout->GetTVTool()->GetKeyFocusGui(), control("hint"));

    // "hint" is still chosen, so the zero goes to it. That takes it away from the remote, and the
    // focus falls to "start" without a reload.
    type("0");
    tap(widget("DragTool.BtnSave"));
    tap(widget("DragTool.BtnSaveToTV"));
    EXPECT_EQ(layout->GetTVTool()->GetKeyFocusGui(), control("start"));
    reload();
    ASSERT_TRUE(layout->GetTVTool());
    EXPECT_EQ(layout->GetTVTool()->GetKeyFocusGui(), control("start"));

    // The reload built a new layout, so the editor has to be opened again before anything can be
    // chosen. The push button still shows the mode that was saved.
    tap(*control("KW_BTN_EDIT_MODE"));
    tap(*control("start"));
    drag(circle(), 5, 5);
    EXPECT_EQ(widget<uiPushButton>("DragTool.PushButton").GetCheck(), 1u);
    tap(widget("DragTool.PushButton"));
    tap(widget("DragTool.BtnSaveToTV"));
    EXPECT_FALSE(layout->GetTVTool());
    reload();
    EXPECT_FALSE(layout->GetTVTool());
}

// A control may be taken down while it is chosen, and the screen while it is edited.
TEST_F(EditorTest, SurvivesWhatTheGameDoesMeanwhile)
{
    open(960, 640);
    tap(*control("start"));
    control("start")->RemoveSelf(TRUE);
    frame();
    EXPECT_EQ(chosen(), "none");
    // With nothing chosen any more, the arrow key and the save button must do no harm.
    g_lpDragTool->OnKeyLeft();
    tap(widget("DragTool.BtnSave"));
    host->RemoveSelf(TRUE);
    frame();
    EXPECT_FALSE(g_lpDragTool);
}
