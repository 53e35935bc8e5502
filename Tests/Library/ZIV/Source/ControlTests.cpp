#include "LayoutTest.h"

#include "AllBinders.h"

// What the types make of their attributes.
class ControlTest : public LayoutTest
{
protected:
    template <class Control> Control& get(const std::string& key)
    {
        return static_cast<Control&>(*control(key));
    }
    // Applies attributes of one control, as an update set does.
    void override(const std::string& key, const std::string& attributes)
    {
        file("<UUI Key=\"Main\" ID=\"now\"><UUI Key=\"" + key + "\" " + attributes + "/></UUI>");
        ASSERT_TRUE(update("now"));
    }
    void tap(GUI& control)
    {
        tagRECT rect;
        control.GetWorldRectInScale(rect);
        down(static_cast<float>(rect.left + 2), static_cast<float>(rect.top + 2));
        up(static_cast<float>(rect.left + 2), static_cast<float>(rect.top + 2));
    }
};

// ---- Pictures

// What the layout hides starts to play when somebody shows it.
TEST_F(ControlTest, HiddenAnimationsWaitUntilTheyAreShown)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="Gui" Key="dice" Res="Test.Dot" Size="0,0" Render="F" PlayAni="1"/>
  <GUI Type="Gui" Key="star" Res="Test.Dot" Size="0,0" PlayAni="-1"/>
</GUI>)"));
    frame(5);
    EXPECT_FALSE(control("dice")->IsRender());
    EXPECT_TRUE(control("star")->IsRender() && control("star")->IsAniPlaying());
    control("dice")->SetRender(TRUE);
    EXPECT_TRUE(control("dice")->IsAniPlaying());
    frame(5);
    EXPECT_FALSE(control("dice")->IsRender()); // it was played once
}

// ---- Texts

TEST_F(ControlTest, TextsFillTheBoxThatTheLayoutGivesThem)
{
    host->SetSize(200, 640);
    ASSERT_TRUE(build(R"(
<GUI Key="Main" RefSize="200,640">
  <GUI Type="TextCtrl" Key="title" EndEllipsis="T" FontSize="20" TextColor="0x102030"
       Text="A long title for a small screen" EndVerAlign="T" EndOffset="0,30"/>
  <GUI Type="BMText" Key="score" Size="100,30" HorLayout="R" Text="12800"/>
  <GUI Type="TextCtrl" Key="plain" Size="0,0" HorAlign="RR" Text="abc"/>
</GUI>)"));
    ASSERT_TRUE(update());
    auto& title = get<uiTextCtrl>("title");
    const std::string cut = title.GetText();
    EXPECT_TRUE(cut.ends_with("...")) << cut;
    EXPECT_EQ(place("title"), "0,0 200x30");
    EXPECT_EQ(title.GetTextColor(), 0x102030u);
    EXPECT_EQ(get<uiBMText>("score").GetHorzLayout(), TEXT_FAR);
    const GUI& plain = *control("plain");
    EXPECT_GT(plain.GetGuiW(), 10);
    EXPECT_EQ(plain.GetStartPosX() + plain.GetGuiW(), 200);

    host->SetSize(800, 640);
    ASSERT_TRUE(update());
    EXPECT_STREQ(title.GetText(), "A long title for a small screen");
    title.SetText("Another", 0);
    host->SetSize(1000, 640);
    ASSERT_TRUE(update());
    EXPECT_STREQ(title.GetText(), "Another");
    EXPECT_EQ(title.GetDimensions().cx, title.GetGuiW());
}

// The next frame shows it, without a new text.
TEST_F(ControlTest, AnUpdateShowsInATextAtOnce)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="TextCtrl" Key="a" Size="0,0" Text="abc"/>
  <GUI Type="BorderFont" Key="b" Size="0,0" Text="abc" Style="8" BorderColor="0x0000ff"/>
</GUI>)"));
    const LONG before = control("a")->GetGuiW();
    override("a", R"(FontSize="48")");
    EXPECT_GT(control("a")->GetGuiW(), 2 * before);
    override("a", R"(Text="abcabc")");
    EXPECT_GT(control("a")->GetGuiW(), 5 * before);

    auto& outlined = get<uiBorderFont>("b");
    EXPECT_EQ(outlined.GetChildTotal(), 8u);
    EXPECT_EQ(outlined.GetTextColor(), 0x0000ffu);
    testing::internal::CaptureStdout();
    override("b", R"(Style="3" BorderColor="0x00ff00")");
    EXPECT_NE(testing::internal::GetCapturedStdout().find(
                  "[Update Errer] \"Style\" this must set on create!"),
              std::string::npos);
    EXPECT_EQ(outlined.GetChildTotal(), 8u);
    EXPECT_EQ(outlined.GetTextColor(), 0x00ff00u);
}

TEST_F(ControlTest, EditsMaskLimitAndLink)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="EditCtrl" Key="name" Size="200,30" HolderText="昵称" Next="password"/>
  <GUI Type="EditCtrl" Key="password" Size="200,30" Encrypt="T" Text="1234567890123456789" Next="name"/>
</GUI>)"));
    auto& name = get<uiEditCtrl>("name");
    auto& password = get<uiEditCtrl>("password");
    EXPECT_STREQ(name.GetText(), "");
    EXPECT_STREQ(name.GetHolderText(), "昵称");
    EXPECT_STREQ(password.GetText(), "123456789012345678");
    EXPECT_STREQ(password.GetPasswordChar(), "•");
    // Only an edit further up in the file.
    EXPECT_FALSE(name.GetEditSprite()->getNextEditSprite());
    EXPECT_EQ(password.GetEditSprite()->getNextEditSprite(), name.GetEditSprite());
    override("name", R"(Next="password")");
    EXPECT_EQ(name.GetEditSprite()->getNextEditSprite(), password.GetEditSprite());

    // What was typed stays when the screen changes.
    name.InsertText("东方");
    host->SetSize(480, 320);
    override("name", R"(FontSize="20" Size="100,30")");
    EXPECT_STREQ(name.GetText(), "东方");
    EXPECT_EQ(name.GetDimensions().cx, 100);
}

// ---- Buttons

TEST_F(ControlTest, AButtonReportsAPressThatEndsOnIt)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="Button" Key="two" Res="Test.Dot" Size="0,0"/>
  <GUI Type="Button" Key="off" Res="Test.Dot" Size="0,0" Offset="100,0" Enable="F"/>
</GUI>)"));
    ASSERT_TRUE(update());
    auto& button = get<uiButton>("two");
    button.SetOwner(root);
    get<uiButton>("off").SetOwner(root);
    heard();

    down(5, 5);
    EXPECT_EQ(button.GetAniFrameFocus(), 1u);
    EXPECT_TRUE(button.GetCheck());
    up(5, 5);
    EXPECT_EQ(button.GetAniFrameFocus(), 0u);
    down(5, 5);
    move(300, 300);
    move(5, 5);
    up(5, 5);
    tap(get<uiButton>("off"));
    const Log said = heard();
    EXPECT_EQ(std::count(said.begin(), said.end(), "root hears  544 1"), 1);

    down(5, 5);
    button.SetEnabled(FALSE);
    EXPECT_FALSE(button.IsCapture());
    button.SetEnabled(TRUE);
    EXPECT_TRUE(button.IsCapture());
    up(5, 5);
}

// Tint and scale take the place of frames; the scale is that of the layout.
TEST_F(ControlTest, AButtonWithOneFrameShrinksAndDarkens)
{
    animate("One", R"(size="40,20")", {R"(texrange="0,0,40,20" effect="Test.Click")"});
    ASSERT_TRUE(build(R"(
<GUI Key="Main"><GUI Type="Button" Key="one" Res="Test.One" Size="0,0" Scale="2" PushScale="0.5"
 PushColor="0x808080" Offset="100,100"/></GUI>)"));
    ASSERT_TRUE(update());
    auto& button = get<uiButton>("one");
    sounds();
    for (int again = 0; again < 2; ++again) {
        down(120, 110);
        EXPECT_EQ(sounds(), 1u);
        EXPECT_EQ(button.GetColor(), 0x808080u);
        frame(again == 0 ? 5 : 1); // the second time it is let go while it shrinks
        up(120, 110);
        EXPECT_EQ(button.GetColor(), 0xffffffu);
        down(120, 110);
        up(120, 110);
        frame(5);
        EXPECT_FLOAT_EQ(button.GetScaleX(), 2);
        sounds();
    }
    // Taken away while it grows back, it still knows its size.
    down(120, 110);
    frame(5);
    up(120, 110);
    frame();
    GUI* page = button.GetParent();
    button.RemoveSelf(FALSE);
    page->AppendChild(&button, 100, 100);
    endDoubleTouch();
    down(120, 110);
    up(120, 110);
    frame(5);
    EXPECT_FLOAT_EQ(button.GetScaleX(), 2);
    button.SetEnabled(FALSE);
    EXPECT_EQ(button.GetColor(), 0xc0c0c0u);
}
