/*
 * Takes layouts through failed builds, updates, replacement and deletion, and checks what remains
 * of their controls, records and binders. The layout tests build "Main" into host, apply it again
 * with update(), and call frame() where a deleted or released control has to be gone before the
 * next check. The later tests ask the creation functions directly, to see that released objects
 * are handed out again in their first state. The last test stands outside the fixture, because it
 * counts the users of that stock itself and has to start from zero.
 */
#include "LayoutTest.h"

#include "AllBinders.h"
#include "ControlTypes.h"

namespace {

// The layout that has to work after a broken one. The button asks for Size 0,0 and so takes the 40
// x 20 of its picture, and it refers to "text", which one test deletes under it.
constexpr const char* kGood = R"(
<GUI Key="Main">
  <GUI Type="Gui" Key="panel" Size="100,100">
    <GUI Type="TextCtrl" Key="text" Size="50,20"/>
    <GUI Type="Button" Key="button" Ref="text" Res="Test.Dot" Size="0,0"/>
  </GUI>
</GUI>)";

} // namespace

using LayoutLifeTest = LayoutTest;

// The log says what was wrong and where, and the next layout does not trip over the remains.
TEST_F(LayoutLifeTest, BrokenFilesAreNamed)
{
    // content goes inside the Layout element that file() writes. Each string in said has to occur
    // somewhere in the output of the failed build.
    struct Broken
    {
        const char* content;
        std::vector<std::string> said;
    };
    // The first text is not well-formed, the second parses but has no "Main". The other three put
    // a good control "ok" before the bad one, so the build fails when part of the tree already
    // exists and has to be taken back.
    const Broken files[] = {
        {R"(<GUI Key="Main"><GUI Type="Gui"></GUI>)", {"Load XML Failed"}},
        {R"(<GUI Key="Other"/>)", {"Can't Find the Key"}},
        {R"(<GUI Key="Main"><GUI Type="Gui" Key="ok"/><GUI Key="panel" Type="Gui"><GUI Key="x"/></GUI></GUI>)",
         {"[panel,Gui,,] Child Node With Error Type ! No Type!"}},
        {R"(<GUI Key="Main"><GUI Type="Gui" Key="ok"/><GUI Key="box" Type="Gui"><GUI Type="Buton"/></GUI></GUI>)",
         {"[box,Gui,,] Child Node CreateGUICfg Failed ! Error Type = \"Buton\" ! "}},
        {R"(<GUI Key="Main"><GUI Type="Gui" Key="ok"/><GUI Type="Gui"><GUI Type="Button" Key="go" Res="Test.None"/></GUI></GUI>)",
         {"[go,Button,,Test.None] CreateSelf Failed ! "}},
    };
    for (const Broken& broken : files) {
        // gtest allows one capture of stdout at a time, so each round ends its own before the next
        // one starts.
        testing::internal::CaptureStdout();
        EXPECT_FALSE(build(broken.content));
        const std::string log = testing::internal::GetCapturedStdout();
        for (const std::string& words : broken.said)
            EXPECT_NE(log.find(words), std::string::npos) << words << "\n" << log;
        EXPECT_NE(log.find("layout.xml, Main] Create Layout Failed"), std::string::npos) << log;
        // A failed build leaves neither children in the host nor a binder, which is why update()
        // has nothing to work on and fails as well.
        EXPECT_EQ(host->GetChildTotal(), 0u);
        EXPECT_FALSE(layout->GetBinder());
        EXPECT_FALSE(update());
        frame(); // what was never attached is gone

        // The same CCfgUI builds again, so anything kept from the failure would show here.
        ASSERT_TRUE(build(kGood));
        EXPECT_EQ(place("panel"), "0,0 100x100");
        EXPECT_EQ(place("button"), "0,0 40x20");
        // Empties the host without waiting for a frame. The next round counts on that when it
        // expects no children.
        ASSERT_TRUE(layout->ReleaseCfgUI());
        EXPECT_EQ(host->GetChildTotal(), 0u);
    }
}

// Screens close before their layout or after it, and delete single controls.
TEST_F(LayoutLifeTest, ControlsAndLayoutEndInAnyOrder)
{
    ASSERT_TRUE(build(kGood));
    // The button still names this text in its Ref, so update() and Arrange() have to manage with a
    // reference whose control is gone.
    control("text")->RemoveSelf(TRUE);
    frame();
    EXPECT_TRUE(update());
    EXPECT_TRUE(layout->Arrange());
    EXPECT_EQ(place("text"), "none");

    // Now the controls go first and the layout stays. Lookups use layout->FindGui() from here,
    // since control() goes through the binder, which is null by then.
    host->RemoveAllChilds(TRUE);
    frame();
    EXPECT_FALSE(layout->GetBinder());
    EXPECT_FALSE(update());
    EXPECT_FALSE(layout->FindGui("panel"));

    ASSERT_TRUE(build(kGood));
    // Fetched before the reset, because control() needs the layout. The controls outlive it, and a
    // click must not call back into the deleted object.
    GUI* button = control("button");
    layout.reset();
    button->SendChildCommand(GCMD_BUTTON_CLICK, 0, 0);
    frame();
    EXPECT_TRUE(button->GetParent());
}

TEST_F(LayoutLifeTest, ASecondLayoutTakesThePlaceOfTheFirst)
{
    ASSERT_TRUE(build(kGood));
    // No release comes before this build: the old root has to leave by itself, so that the host
    // holds one child and not two.
    ASSERT_TRUE(build(R"(<GUI Key="Main"><GUI Type="Gui" Key="new" AutoRelease="T"/></GUI>)"));
    EXPECT_EQ(host->GetChildTotal(), 1u);
    EXPECT_EQ(place("panel"), "none");
    ASSERT_TRUE(build(kGood));
    // FindGui() makes AutoRelease controls on request, so null shows that the record of "new" went
    // away with its layout.
    EXPECT_FALSE(layout->FindGui("new"));
    frame();
    EXPECT_EQ(place("panel"), "0,0 100x100");
}

// They may need another size then.
TEST_F(LayoutLifeTest, BindersHearOfEachUpdate)
{
    // Counts its calls, so a test can tell one notice per update from none or two.
    struct Listener : CCfgGUI
    {
        void OnUpdateScale() override { ++updates; }
        int updates = 0;
    };
    ASSERT_TRUE(build(kGood));
    Listener first;
    // Refused as long as no layout is set, as there is nothing to register with.
    EXPECT_FALSE(first.RegisterUpdateScale());
    first.SetCfgUI(layout.get());
    {
        // Lives for one update only. Its end has to take it off the layout's list, or the update
        // after this block would call a destroyed object.
        Listener second;
        second.SetCfgUI(layout.get());
        EXPECT_TRUE(second.RegisterUpdateScale() && first.RegisterUpdateScale());
        ASSERT_TRUE(update());
        EXPECT_EQ(second.updates, 1);
    }
    ASSERT_TRUE(update());
    // One for each update() above. The build came before the registration and does not count.
    EXPECT_EQ(first.updates, 2);
}

// ---- Types

// Each row of the table makes its own classes, and other names are unknown.
TEST_F(LayoutLifeTest, TypesComeFromTheTable)
{
// ControlTypes.def expands this once per row. The block checks the classes of both objects,
// releases them, lets a frame pass and expects the same two pointers for the same name. Each row
// gives its objects back at the end.
#define CONTROL_TYPE(name, Binder, Control, Record, RecordBase)                                    \
    {                                                                                              \
        CCfg* record = CreateGUICfg(name);                                                         \
        CBinder* binder = CreateGuiBinder(name);                                                   \
        ASSERT_TRUE(record&& binder) << name;                                                      \
        EXPECT_TRUE(dynamic_cast<RecordBase*>(record)) << name;                                    \
        EXPECT_TRUE(dynamic_cast<Control*>(binder->GetGui())) << name;                             \
        EXPECT_TRUE(binder->GetGui()->TestClassInfo(Control::GetThisClassInfo())) << name;         \
        EXPECT_TRUE(ReleaseGUICfg(record) && ReleaseGuiBinder(binder)) << name;                    \
        frame();                                                                                   \
        EXPECT_EQ(CreateGUICfg(name), record) << name;                                             \
        EXPECT_EQ(CreateGuiBinder(name), binder) << name;                                          \
        ReleaseGUICfg(record);                                                                     \
        ReleaseGuiBinder(binder);                                                                  \
    }
#include "ControlTypes.def"
    // Near misses: names are compared whole and with their case, so "gui" is not "Gui" and
    // "Buttons" is not "Button".
    for (const char* unknown : {"gui", "Buttons", "DragCards", ""})
        EXPECT_FALSE(CreateGUICfg(unknown) || CreateGuiBinder(unknown)) << unknown;
    EXPECT_FALSE(ReleaseGUICfg(nullptr) || ReleaseGuiBinder(nullptr));
}

TEST_F(LayoutLifeTest, RecordsComeBackFreshWhateverTheirType)
{
    auto* record = static_cast<CTextCtrlCfg*>(CreateGUICfg("TextCtrl"));
    // The record now calls itself a Gui but is still a CTextCtrlCfg. It has to return to the stock
    // of its class and not to that of its attribute, or a later request for a Gui would get the
    // wrong object.
    record->UpdateAttribute("Type", "Gui");
    record->UpdateAttribute("FontSize", "40");
    record->UpdateAttribute("Offset", "3,4");
    record->GetChildren().push_back(CreateGUICfg("Gui"));
    record->GetUpdateMap()["x"];
    EXPECT_TRUE(ReleaseGUICfg(record));
    // If the second release stored the record again, the two requests below would both get it, and
    // two owners would share one record.
    EXPECT_TRUE(ReleaseGUICfg(record)); // once is enough

    ASSERT_EQ(CreateGUICfg("TextCtrl"), record);
    EXPECT_EQ(record->Get<"FontSize">(), 16);
    EXPECT_EQ(record->GetLpCfg()->m_ptOffset, tagPOINT{});
    EXPECT_TRUE(record->GetChildren().empty() && record->GetUpdateMap().empty());
    EXPECT_NE(CreateGUICfg("TextCtrl"), record);
}

// InitGuiCfg() and DoneGuiCfg() return the number of users: 1, 2, 1, 0, and a Done too many stays
// at 0 instead of wrapping round. Records can be had only while that number is above zero. The
// first 1 also needs earlier tests to have balanced their calls.
TEST(ControlPoolTest, LivesWhileSomebodyUsesIt)
{
    EXPECT_FALSE(CreateGUICfg("Gui"));
    EXPECT_EQ(InitGuiCfg(), 1u);
    EXPECT_EQ(InitGuiCfg(), 2u);
    EXPECT_EQ(DoneGuiCfg(), 1u);
    EXPECT_TRUE(CreateGUICfg("Gui"));
    EXPECT_EQ(DoneGuiCfg(), 0u);
    EXPECT_EQ(DoneGuiCfg(), 0u);
    EXPECT_FALSE(CreateGUICfg("Gui"));
}
