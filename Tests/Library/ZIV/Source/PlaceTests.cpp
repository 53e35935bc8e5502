/*
 * Builds small layouts from text, applies an update set to them and compares the places of the
 * controls, written as "x,y WxH", with values worked out by hand. The fixture supplies the host,
 * the layout and the helpers; a test calls build first, then update, and then asks for places. A
 * place counts from the parent, and that of the root from the host. Several tests update
 * repeatedly, since arranging has to start from the attributes and not from where a control stands
 * at the moment.
 */
#include "LayoutTest.h"

using namespace ClientInterface::EVENT;

namespace {

// A panel with a picture, and around it controls that stand on each other against the order of the
// file.
constexpr const char* kTable = R"(
<GUI Key="Main" RefSize="960,640">
  <GUI Type="Gui" Key="score" Size="100,30" Ref="hand" HorAlign="R" VerAlign="T" Offset="10,0">
    <GUI Type="Gui" Key="points" Size="20,20" HorAlign="RR" VerAlign="CC"/>
  </GUI>
  <GUI Type="Gui" Key="hint" Ref="score" VerAlign="B" Offset="0,5" EndHorAlign="R" EndVerAlign="B"
       EndOffset="50,45"/>
  <GUI Type="Gui" Key="hand" Size="400,100" HorAlign="CC" VerAlign="BB" Offset="0,-20">
    <GUI Type="Button" Key="play" Res="Test.Dot" Size="0,0" HorAlign="RR" VerAlign="TB" Offset="-5,-5"/>
    <GUI Type="Gui" Key="rest" HorAlign="LC" Offset="10,20"/>
  </GUI>
  <GUI Type="Gui" Key="free" Size="50,50" UnfixPos="T"/>
</GUI>
<UUI Key="Main" ID="wide"><UUI Key="hand" Size="500,100" Offset="0,-40"/><UUI Key="nobody"/></UUI>
<UUI Key="Main" ID="double" RootScale="0.5"/>)";

} // namespace

// The root is as large as the part of the design that the screen shows.
TEST_F(LayoutTest, StandsTheSameWhateverTheScreen)
{
    struct Screen
    {
        LONG w, h;
        float scale; // of the screen itself
        const char* set;
        // The root is centred by its unscaled size, so its place can be negative. At 1280x800 the
        // smaller ratio is 800 / 640 = 1.25, which leaves a root of 1280 / 1.25 = 1024 by 640 at
        // (1280 - 1024) / 2 = 128. With RootScale 0.5 the root is half the screen instead,
        // 400x240.
        std::vector<std::string> places; // of the root, hand, play, rest, score, points and hint
    };
    // In the first row hand is centred at (960 - 400) / 2 = 280 and ends 20 above the bottom, 640
    // - 100 - 20 = 520. Score begins 10 to the right of it, 280 + 400 + 10 = 690. Hint starts 5
    // below score, 520 + 30 + 5 = 555, and reaches 50 and 45 beyond its end, which makes it
    // 150x40. Play takes 40x20 from its picture and so starts at 400 - 40 - 5 = 355.
    const Screen screens[] = {
        {960,
         640,
         1,
         "",
         {"0,0 960x640", "280,520 400x100", "355,-25 40x20", "10,20 390x80", "690,520 100x30",
          "80,5 20x20", "690,555 150x40"}},
        {1280,
         800,
         1,
         "",
         {"128,80 1024x640", "312,520 400x100", "355,-25 40x20", "10,20 390x80", "722,520 100x30",
          "80,5 20x20", "722,555 150x40"}},
        {480,
         320,
         2,
         "wide",
         {"-240,-160 960x640", "230,500 500x100", "455,-25 40x20", "10,20 490x80", "740,500 100x30",
          "80,5 20x20", "740,535 150x40"}},
        {800,
         480,
         1,
         "double",
         {"200,120 400x240", "0,120 400x100", "355,-25 40x20", "10,20 390x80", "410,120 100x30",
          "80,5 20x20", "410,155 150x40"}},
    };
    for (const Screen& screen : screens) {
        SCOPED_TRACE(std::to_string(screen.w) + " " + screen.set);
        host->SetSize(screen.w, screen.h);
        host->SetScale(screen.scale);
        ASSERT_TRUE(build(kTable));
        // UnfixPos leaves this position to the program, so it has to survive the updates and
        // arrangements below.
        control("free")->SetStartPos(7, 9);

        const auto places = [&] {
            std::vector<std::string> all;
            for (const char* key : {"Main", "hand", "play", "rest", "score", "points", "hint"})
                all.push_back(place(key));
            return all;
        };
        for (int again = 0; again < 3; ++again) {
            ASSERT_TRUE(update(screen.set));
            EXPECT_EQ(places(), screen.places);
            for (const char* key : {"", "score", "rest", "hand"})
                for (const UINT event : {EVENT_ARRANGE, EVENT_ARRANGE_EX}) {
                    // Everything stands right already, so arranging a single control must move
                    // neither it nor what is anchored to it. None of these keys is that of free,
                    // which therefore keeps its 7,9.
                    BASIC::EventArrange record;
                    putText(record.key, key);
                    EXPECT_EQ(layout->Invoke(event, &record, sizeof record), 0);
                    EXPECT_EQ(places(), screen.places) << event << key;
                }
        }
        // The program places this one, until the layout is told otherwise.
        EXPECT_EQ(place("free"), "7,9 50x50");
        // The size is spoilt too, because EVENT_ARRANGE_EX has to bring back both size and
        // position from the file.
        control("free")->SetSize(8, 8);
        BASIC::EventArrangeEx record;
        putText(record.key, "free");
        EXPECT_EQ(layout->Invoke(EVENT_ARRANGE_EX, &record, sizeof record), 0);
        EXPECT_EQ(place("free"), "0,0 50x50");
    }
}

// A control without a size grows from where its picture would stand.
TEST_F(LayoutTest, ControlsReachFromTheirOwnPlaceToTheirEnd)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="Button" Key="corner" Res="Test.Dot" HorAlign="RR" VerAlign="BB"/>
  <GUI Type="Button" Key="middle" Res="Test.Dot" HorAlign="CC" VerAlign="CC" EndOffset="-10,-20"/>
  <GUI Type="Gui" Key="empty" HorAlign="CC" VerAlign="BB" Offset="0,-50"/>
</GUI>)"));
    for (int again = 0; again < 3; ++again) {
        ASSERT_TRUE(update());
        // The 40x20 picture in the corner starts at 960 - 40 = 920. The one in the middle starts
        // at (960 - 40) / 2 = 460 and ends 10 before the right edge, so it is 950 - 460 = 490
        // wide. Without a picture the start is a point, here 480,590.
        EXPECT_EQ(place("corner"), "920,620 40x20");
        EXPECT_EQ(place("middle"), "460,310 490x310");
        EXPECT_EQ(place("empty"), "480,590 480x50");
    }
    // A view of tiles sizes itself, and is then placed anew.
    control("corner")->SetSize(100, 30);
    // Arrange keeps the size that the control has now, and only the position follows from it: 960
    // - 100 = 860.
    ASSERT_TRUE(layout->Arrange());
    EXPECT_EQ(place("corner"), "860,610 100x30");
}

// However often the screen is updated, and whatever scale the file gave it.
TEST_F(LayoutTest, FullScreenControlsCoverTheScreen)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main" FullScreenGUI="back,empty,nobody">
  <GUI Type="Gui" Key="back" Size="400,300" HorAlign="CC" VerAlign="CC" Scale="0.5"/>
  <GUI Type="Gui" Key="empty" Size="0,0"/>
</GUI>)"));
    // Each size comes twice, so that a scale that builds on the previous one would show.
    for (const auto& [w, h] : {std::pair{1280, 800}, {1280, 800}, {600, 900}, {600, 900}}) {
        host->SetSize(w, h);
        ASSERT_TRUE(update());
        const auto [left, top, right, bottom] = seen("back");
        // The 4:3 shape is kept and the larger ratio wins. At 1280x800 the height becomes 1280 * 3
        // / 4 = 960, and at 600x900 the width becomes 900 * 4 / 3 = 1200.
        EXPECT_NEAR(right - left, std::max(w, h * 4 / 3), 1);
        EXPECT_NEAR(bottom - top, std::max(h, w * 3 / 4), 1);
        EXPECT_NEAR(left + right, w, 2);
        EXPECT_NEAR(top + bottom, h, 2);
    }
    // A control without a size gives no ratio to scale by and stays as it is. The key nobody
    // belongs to no control and is passed over.
    EXPECT_FLOAT_EQ(control("empty")->GetScaleX(), 1);
}

// Layout errors, but the screen stands still.
TEST_F(LayoutTest, AnchorsMayRunInACircle)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="Gui" Key="self" Size="10,10" Ref="self" Offset="5,5"/>
  <GUI Type="Gui" Key="outer" Size="50,50" Ref="inner" Offset="7,7">
    <GUI Type="Gui" Key="inner" Size="10,10" Offset="1,1"/>
  </GUI>
  <GUI Type="Gui" Key="a" Size="10,10" Ref="b"/>
  <GUI Type="Gui" Key="b" Size="10,10" Ref="a"/>
</GUI>)"));
    for (int again = 0; again < 3; ++again) {
        ASSERT_TRUE(update());
        // A control that refers to itself, or to its own child, stands as if it had no anchor. Of
        // the two that refer to each other, it only matters that they agree.
        EXPECT_EQ(place("self"), "5,5 10x10");
        EXPECT_EQ(place("outer"), "7,7 50x50");
        EXPECT_EQ(place("a"), place("b"));
    }
}

// The update set may hang a control on another one, which then takes it along.
TEST_F(LayoutTest, AnUpdateChangesAttributesAndAnchors)
{
    animate("Wide", R"(size="60,20")", {R"(texrange="0,0,60,20")"});
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="Gui" Key="note" Size="10,10"/>
  <GUI Type="Button" Key="go" Res="Test.Dot" Size="0,0" Offset="100,100"/>
</GUI>
<UUI Key="Main" ID="other">
  <UUI Keyword="note" Ref="go" HorAlign="R" Render="F" Rotation="90" FadeInFrame="7"/>
  <UUI Key="go" Enable="F" Offset="200,50" FlipX="T" Scale="2" Res="Test.Wide"/>
  <UUI Key="go" Offset="0,0"/>
</UUI>)"));
    // A set that the file doesn't have is no failure and changes nothing.
    ASSERT_TRUE(update("unknown"));
    EXPECT_EQ(place("note"), "0,0 10x10");
    ASSERT_TRUE(update("other"));
    // The first of the two entries for go counts, not the one with Offset 0,0. Its size of 0,0 now
    // means the new picture, 60x20. Note therefore stands at 200 + 60 = 260; the scale of 2 has no
    // part in that.
    EXPECT_EQ(place("go"), "200,50 60x20");
    EXPECT_EQ(place("note"), "260,50 10x10");
    EXPECT_FALSE(control("note")->IsRender());
    EXPECT_FLOAT_EQ(control("note")->GetRotation(), 90);
    EXPECT_FALSE(control("go")->IsCapture());
    EXPECT_FLOAT_EQ(control("go")->GetScaleY(), 2);

    BASIC::EventArrange record;
    putText(record.key, "go");
    // Arranging go has to undo this move, and note, which hangs on it, has to be right afterwards
    // as well.
    control("go")->SetStartPos(0, 0);
    EXPECT_EQ(layout->Invoke(EVENT_ARRANGE, &record, sizeof record), 0);
    EXPECT_EQ(place("note"), "260,50 10x10");
    putText(record.key, "gone");
    EXPECT_EQ(layout->Invoke(EVENT_ARRANGE, &record, sizeof record), -1);
    EXPECT_EQ(layout->Invoke(999, &record, sizeof record), -1);
}

// A screen may read a second layout, with another design size, before it updates the first.
TEST_F(LayoutTest, KeepsItsDesignSizeWhateverIsReadMeanwhile)
{
    ASSERT_TRUE(build(kTable));
    write("small.xml", R"(<Layout><GUI Key="Small" RefSize="480,320"/></Layout>)");
    CCfgUI small;
    // With the design size of this second layout, the root of the first would come out as 480x320
    // on the same host.
    ASSERT_TRUE(small.CreateCfgUI(path("small.xml"), "Small", host));
    ASSERT_TRUE(update());
    EXPECT_EQ(place("Main"), "0,0 960x640");
}
