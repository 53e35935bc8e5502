/*
 * Taps push buttons or sets them from code and a layout, and compares which of them are checked
 * afterwards. SetUp places five buttons 100 apart, tap touches one near its corner, and states
 * writes the whole row as text such as "-x--x". A check box toggles, while in a group checking one
 * button unchecks the others.
 */
#include "PushButton.h"

#include "LayoutTest.h"

// Five buttons in a row: a check box, a group of three and one of another group.
class PushButtonTest : public LayoutTest
{
protected:
    void SetUp() override
    {
        LayoutTest::SetUp();
        const UINT groups[] = {uiPushButton::kNoGroup, 5, 5, 5, 6};
        for (int i = 0; i < 5; ++i) {
            auto* button = new uiPushButton;
            ASSERT_TRUE(button->FromAnimate(std::to_string(i).c_str(), "Test.Dot", nullptr));
            button->SetRadio(groups[i]);
            host->AppendChild(button, 100 * i, 0);
            buttons[i] = button;
        }
    }
    void tap(int button)
    {
        const auto x = static_cast<float>(100 * button + 10);
        down(x, 10);
        up(x, 10);
    }
    // The shown frame has to agree with the check in each button, 0 or 1, so every call tests the
    // picture as well.
    std::string states() const
    {
        std::string text;
        for (const uiPushButton* button : buttons) {
            EXPECT_EQ(button->GetAniFrameFocus(), button->GetCheck());
            text += button->GetCheck() ? 'x' : '-';
        }
        return text;
    }

    uiPushButton* buttons[5];
};

TEST_F(PushButtonTest, ATapChecksOneOfAGroup)
{
    struct Tap
    {
        int button;
        const char* states;
        const char* command;
    };
    // The steps build on each other. Tapping 3 unchecks 1 but not 4, which is in another group,
    // and tapping 3 again leaves it checked and is still reported.
    const Tap taps[] = {{0, "x----", "545 1"}, {0, "-----", "545 0"}, {1, "-x---", "546 1"},
                        {4, "-x--x", "546 1"}, {3, "---xx", "546 1"}, {3, "---xx", "546 1"}};
    for (const Tap& step : taps) {
        heard();
        tap(step.button);
        EXPECT_EQ(states(), step.states);
        EXPECT_THAT(heard(), testing::Contains(
                                 GetFormatString("host hears %d %s", step.button, step.command)));
    }
}

TEST_F(PushButtonTest, RefusesWhatIsNoChoice)
{
    buttons[3]->SetCheck(1, TRUE);
    // A checked button of a group can't be unchecked directly, and 2 is no valid check.
    EXPECT_EQ(buttons[3]->SetCheck(0, TRUE), 1u);
    EXPECT_EQ(buttons[0]->SetCheck(2, TRUE), 0u);
    buttons[0]->SetEnabled(FALSE);
    tap(0);
    // The finger came from elsewhere.
    down(110, 300);
    // Sliding onto a button and letting go there is no tap.
    move(110, 10);
    up(110, 10);
    EXPECT_EQ(states(), "---x-");
}

// Of a group, the last that the layout checks stays checked.
TEST_F(PushButtonTest, ComesFromALayout)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="PushButton" Key="0" Res="Test.Dot" Check="T"/>
  <GUI Type="PushButton" Key="1" Res="Test.Dot" Radio="44" Check="T"/>
  <GUI Type="PushButton" Key="2" Res="Test.Dot" Radio="300" Check="T"/>
  <GUI Type="PushButton" Key="3" Res="Test.Dot" Radio="255"/>
  <GUI Type="PushButton" Key="4" Res="Test.Dot" Radio="-1" Check="T"/>
</GUI>
<UUI Key="Main" ID="now"><UUI Key="4" Check="F"/><UUI Key="3" Radio="44" Check="T"/></UUI>)"));
    for (int i = 0; i < 5; ++i)
        buttons[i] = static_cast<uiPushButton*>(control(std::to_string(i)));
    // Radio 300 and 44 act as one group, as 300 - 256 = 44, so button 2 takes the check from 1.
    EXPECT_EQ(states(), "x-x-x");
    ASSERT_TRUE(update("now"));
    // The update moves 3 into that group, and now 2 gives way.
    EXPECT_EQ(states(), "x--x-");

    EXPECT_FALSE(build(R"(<GUI Key="Main"><GUI Type="PushButton"/></GUI>)"));
}
