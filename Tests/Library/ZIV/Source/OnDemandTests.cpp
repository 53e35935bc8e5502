/*
 * Follows AutoRelease controls from the first FindGui(), which makes them, to AutoReleaseSelf(),
 * which takes them down, and back again. SetUp() builds a dialog between two permanent neighbours,
 * one of which is aligned to it. The tests check order and position among the siblings, that a
 * reused control has lost what was done to it, and that a dialog can go while its own click is
 * still being handled.
 */
#include "LayoutTest.h"

#include "Binder.h"
#include "TextCtrl.h"

// Controls that are made when somebody first asks for them, and taken down again.
class OnDemandTest : public LayoutTest
{
protected:
    // "icon" refers to "title", which comes after it, and "last" refers to a dialog that does not
    // exist yet, so both references need more than one pass from top to bottom.
    void SetUp() override
    {
        LayoutTest::SetUp();
        ASSERT_TRUE(build(R"(
<GUI Key="Main" RefSize="480,320">
  <GUI Type="Gui" Key="first" Size="10,10" Caption="first"/>
  <GUI Type="Gui" Key="dialog" AutoRelease="T" Size="200,100" Offset="50,50" Caption="dialog">
    <GUI Type="Gui" Key="icon" Size="20,20" Ref="title" HorAlign="R"/>
    <GUI Type="BorderFont" Key="title" Size="100,30" Offset="10,0" Text="恭喜"/>
    <GUI Type="Gui" Key="more" AutoRelease="T" Size="30,30"/>
  </GUI>
  <GUI Type="Gui" Key="last" Size="10,10" Ref="dialog" VerAlign="B" Caption="last"/>
</GUI>)"));
        ASSERT_TRUE(update());
    }
    // The root control of the layout, parent of "first", "dialog" and "last".
    GUI* main() { return layout->GetBinder()->GetGui(); }
};

TEST_F(OnDemandTest, AppearWhereTheFileHasThem)
{
    EXPECT_EQ(place("dialog"), "none");
    // Without the dialog "last" is placed against the root instead: below its height of 320.
    EXPECT_EQ(place("last"), "0,320 10x10");
    EXPECT_FALSE(layout->FindGui("more")); // its dialog is not there

    GUI* dialog = layout->FindGui("dialog");
    ASSERT_TRUE(dialog);
    EXPECT_EQ(layout->FindGui("dialog"), dialog);
    EXPECT_EQ(captions(main()), (Log{"first", "dialog", "last"}));
    EXPECT_EQ(place("dialog"), "50,50 200x100");
    // Right of the title: 10 + 100 = 110. "last" goes below the dialog in the same way: 50 + 100 =
    // 150.
    EXPECT_EQ(place("icon"), "110,0 20x20");
    EXPECT_EQ(place("last"), "50,150 10x10");
    EXPECT_TRUE(layout->FindGui("more"));

    EXPECT_TRUE(layout->AutoReleaseSelf("dialog"));
    // Taking down what is already down counts as success.
    EXPECT_TRUE(layout->AutoReleaseSelf("dialog"));
    EXPECT_EQ(captions(main()), (Log{"first", "last"}));
    EXPECT_FALSE(layout->FindGui("more"));
    // The neighbour moves back only with this update.
    ASSERT_TRUE(update());
    EXPECT_EQ(place("last"), "0,320 10x10");
}

TEST_F(OnDemandTest, ComeBackAsTheFileHasThem)
{
    layout->FindGui("dialog");
    auto* title = static_cast<uiTextCtrl*>(control("title"));
    // The control brings children of its own that draw the text. Their number is the measure for
    // what strangers add below.
    const UINT layers = title->GetChildTotal();
    title->SetText("流局", 0);
    title->SetTextColor(0xff0000);
    title->SetRotation(45);
    // One child is moved here from root and one is made here. Both have to be gone when the title
    // comes back.
    title->AppendChild(add(root, "medal", 0, 0, 5, 5), 0, 0);
    add(title, "ribbon", 0, 0, 5, 5);
    layout->AutoReleaseSelf("dialog");
    // Lets the released controls become free, so that the next request gets the same memory and
    // any leftovers would show.
    frame(2);

    layout->FindGui("dialog");
    EXPECT_EQ(control("title"), title); // the same memory
    EXPECT_STREQ(title->GetText(), "恭喜");
    EXPECT_EQ(title->GetChildTotal(), layers);
    EXPECT_FLOAT_EQ(title->GetRotation(), 0);
    EXPECT_EQ(place("title"), "10,0 100x30");
    for (GUI* layer = title->GetNextChild(nullptr); layer; layer = title->GetNextChild(layer))
        EXPECT_STREQ(static_cast<uiTextCtrl*>(layer)->GetText(), "恭喜");
}

TEST_F(OnDemandTest, AreNeverMadeWithoutAKey)
{
    ASSERT_TRUE(build(R"(<GUI Key="Main"><GUI Type="Gui" AutoRelease="T"/></GUI>)"));
    // An empty key must not match the control that has none, or this call would create it.
    EXPECT_FALSE(layout->FindGui(""));
    EXPECT_EQ(main()->GetChildTotal(), 0u);
}

// A panel may have taken the sibling before it, or the program may have deleted things.
TEST_F(OnDemandTest, DoWithoutTheirNeighbours)
{
    // "first" now lives in the host and cannot mark the place any more, so the dialog goes to the
    // end, behind "last".
    host->AppendChild(control("first"), 0, 0);
    ASSERT_TRUE(layout->FindGui("dialog"));
    EXPECT_EQ(captions(main()), (Log{"last", "dialog"}));

    // Deleted by the program and not through AutoReleaseSelf(). The layout has to notice, or the
    // next FindGui() would return a dead pointer.
    control("dialog")->RemoveSelf(TRUE);
    control("first")->RemoveSelf(TRUE);
    frame();
    EXPECT_EQ(place("dialog"), "none");
    EXPECT_TRUE(update());
    EXPECT_TRUE(layout->FindGui("dialog"));
}

// A click may take down the dialog that it came from. That one rests until its handler is over;
// the next dialog is another one.
TEST_F(OnDemandTest, MayBeTakenDownFromWithin)
{
    // Invoke() runs inside the click, so it takes the dialog down and asks for it again while the
    // old one is still on the call stack.
    struct Shell : IGameShell
    {
        int Invoke(IClientUnknown*, UINT, void*, UINT) override
        {
            layout->AutoReleaseSelf("dialog");
            again = layout->FindGui("dialog");
            return 0;
        }
        CCfgUI* layout;
        GUI* again = nullptr;
    } shell;
    shell.layout = layout.get();
    layout->InitShell(&shell);
    const GUI* dialog = layout->FindGui("dialog");
    // Input needs window pixels, which seen() gives. place() counts in the 480 x 320 of the
    // layout.
    const auto [x, y, right, bottom] = seen("icon");
    down(static_cast<float>(x + 1), static_cast<float>(y + 1));
    up(static_cast<float>(x + 1), static_cast<float>(y + 1));
    EXPECT_TRUE(shell.again);
    // The old dialog is not reused before its handler has returned, so the second one has to be a
    // different object.
    EXPECT_NE(shell.again, dialog);
    frame(2);
    EXPECT_EQ(place("icon"), "110,0 20x20");
}
