/*
 * Checks the general controls by building small layouts from XML, touching them or pressing keys,
 * and comparing places and the messages the host hears. The fixture first makes plain pictures of
 * known sizes, so the expected numbers can be worked out from the layout text. show() builds a
 * layout, get() and control() look up its parts by key, and frame() lets time pass for fades and
 * slides. Reading shell.heard() also empties it, so each check sees just what was said since the
 * last one. The fixtures for list boxes and player faces add their own layouts and helpers on top.
 */
#include "ReportingTest.h"

#include "AllBinders.h"

#include "Input.h"

class GeneralControlTest : public ReportingTest
{
protected:
    void SetUp() override
    {
        ReportingTest::SetUp();
        // The three row pictures differ in height (30, 40 and 20), so the place of a row also
        // tells which skins lie above it.
        animate("Row", R"(size="200,30")", {R"(texrange="0,0,90,30")"});
        animate("Top", R"(size="200,40")", {R"(texrange="0,0,90,40")"});
        animate("Last", R"(size="200,20")", {R"(texrange="0,0,90,20")"});
        // Two sets of twelve frames: the clock's test finds a plain 3 at frame 3 and the late one
        // at 12 + 3 = 15.
        animate("Digits", R"(size="8,10")", std::vector<std::string>(24, R"(texrange="0,0,8,10")"));
    }
};

// ---- Attributes

TEST_F(GeneralControlTest, ContainersFollowTheirAttributes)
{
    show(R"(
<GUI Key="Main">
  <GUI Type="Buffer" Key="row" DisX="10" Size="0,0" HorAlign="RR" Offset="-10,0">
    <GUI Type="Button" Key="a" Res="Test.Dot" Size="0,0" UnfixPos="T"/>
    <GUI Type="Button" Key="b" Res="Test.Dot" Size="0,0" UnfixPos="T" Render="F"/>
    <GUI Type="Button" Key="c" Res="Test.Dot" Size="0,0" UnfixPos="T"/>
  </GUI>
  <GUI Type="Crop" Key="crop" Size="100,50" Offset="20,30" UnfixPos="T"/>
  <GUI Type="Number" Key="number" Res="Test.Digits" Size="0,0"/>
  <GUI Type="Number" Key="blank" Size="0,0"/>
</GUI>)");
    // The hidden button takes no room: 40 + 10 + 40 = 90 wide, and 10 from the right edge of 960
    // gives x = 860. Once "b" is shown it is 3 * 40 + 2 * 10 = 140, and the row grows to the left,
    // to 810.
    EXPECT_EQ(place("row"), "860,0 90x20");
    EXPECT_EQ(place("c"), "50,0 40x20");
    control("b")->SetRender(TRUE);
    EXPECT_EQ(place("row"), "810,0 140x20");
    EXPECT_EQ(place("c"), "100,0 40x20");
    EXPECT_EQ(place("crop"), "20,30 100x50");
    EXPECT_TRUE(get<uiNumber>("number").SetNumber(128, FALSE));
    // Three digits of 8 make 24. The next one has no picture for its digits and must still take a
    // number.
    EXPECT_EQ(place("number"), "0,0 24x0");
    EXPECT_TRUE(get<uiNumber>("blank").SetNumber(128, FALSE));
}

TEST_F(GeneralControlTest, AClockGetsItsPartsAndReportsTheEnd)
{
    show(R"(
<GUI Key="Main">
  <GUI Type="Clock" Key="clock" Size="60,60" EffectTime="1">
    <GUI Type="Gui" Key="KW_BLINK_BACK" Size="9,9"/>
    <GUI Type="Gui" Key="KW_ASPECT" Size="9,9"/>
    <GUI Type="Number" Key="KW_LEFT_NUM" Res="Test.Digits" Size="0,0"/>
    <GUI Type="Button" Key="KW_RIGHT_NUM" Size="0,0"/>
  </GUI>
</GUI>
<UUI Key="Main" ID="late"><UUI Key="clock" EffectTime="40"/></UUI>)");
    auto& clock = get<uiClock>("clock");
    EXPECT_EQ(clock.GetLeftNum(), control("KW_LEFT_NUM"));
    EXPECT_FALSE(clock.GetRightNum()); // no number
    EXPECT_FALSE(clock.GetBlinkBack()->IsRender());
    // The frame of the first digit, which tells both the digit and the set it is taken from.
    const auto tens = [&] { return clock.GetLeftNum()->GetChildByIndex(0)->GetAniFrameFocus(); };
    clock.SetClock(5, 30);
    EXPECT_EQ(tens(), 3u);
    // With EffectTime at 1, thirty seconds are shown in plain digits. The update raises it to 40,
    // so the same thirty now count as late.
    ASSERT_TRUE(update("late"));
    clock.SetClock(5, 30);
    EXPECT_EQ(tens(), 15u);
    clock.SetClock(5, 1);
    clock.SetLocal(1);
    // Long enough for the one second left to run out. The 5 in the message is the first number
    // given to SetClock, and the end is reported once.
    frame(65);
    EXPECT_EQ(shell.heard(), Log{"clock CLOCK_TIMEOUT 5 0"});
    EXPECT_FLOAT_EQ(clock.GetAspect()->GetRotation(), 270);
}

TEST_F(GeneralControlTest, NoticesFadeAsTheLayoutSays)
{
    show(R"(
<GUI Key="Main">
  <GUI Type="MovingText" Key="notices" Size="200,50" MoveHeight="-60" MoveWidth="30" MoveFrame="60"
       FadeOutFrame="50" TextColor="0x102030"/>
</GUI>
<UUI Key="Main" ID="fast"><UUI Key="notices" FadeOutFrame="20" MoveWidth="0"/></UUI>)");
    auto& notices = get<uiMovingText>("notices");
    EXPECT_EQ(notices.GetMoveFadeOutFrame(), 50);
    ASSERT_TRUE(update("fast"));
    // An update may change the way a notice moves, but the fade keeps its first value: 50 stays,
    // though the update says 20. The height that the update doesn't mention stays too.
    EXPECT_EQ(notices.GetMoveFadeOutFrame(), 50);
    EXPECT_EQ(notices.GetMoveSize(), (tagSIZE{0, -60}));
    notices.PushOneText("a");
    frame(2);
    EXPECT_EQ(static_cast<uiBMText*>(notices.GetChildByIndex(0))->GetTextColor(), 0x102030u);
}

// One that rises would never show its ends.
TEST_F(GeneralControlTest, ALongNoticeTakesSeveralLines)
{
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    show(R"(
<GUI Key="Main"><GUI Type="MovingText" Key="notices" Size="200,50" MoveHeight="-60"/></GUI>)");
    auto& notices = get<uiMovingText>("notices");
    notices.PushOneText(std::string(100, 'a'));
    frame(2);
    const GUI* notice = notices.GetChildByIndex(0);
    // The text is wrapped at the width of the control, and the notice grows in height beyond the
    // 50 of the control instead.
    EXPECT_EQ(notice->GetGuiW(), 200);
    EXPECT_GT(notice->GetGuiH(), 50);
}

TEST_F(GeneralControlTest, AMessageBoxMayAskTheNextQuestionAtOnce)
{
    show(R"(
<GUI Key="Main">
  <GUI Type="MessageBox" Key="box" Size="200,100">
    <GUI Type="Button" Key="KW_MESSAGE_BOX_OK" Size="40,20"/>
  </GUI>
</GUI>)");
    GUI* box = control("box");
    // The host shows the box again from within the click that is closing it. The box must not hide
    // itself after that, or the new question would be lost. The answer is used up by the first
    // click, so the second one closes the box.
    shell.on(GCMD_BUTTON_CLICK, [&] { box->SetRender(TRUE, TRUE); });
    tap(control("KW_MESSAGE_BOX_OK"));
    EXPECT_TRUE(box->IsRender());
    frame(40);
    tap(control("KW_MESSAGE_BOX_OK"));
    EXPECT_FALSE(box->IsRender());
}

// ---- Scroll bar

constexpr const char* kScrollBar = R"(
<GUI Key="Main">
  <GUI Type="ScrollBar" Key="bar" Size="240,20" Offset="100,100" ScrollPage="200" ScrollLine="5" TV="1101">
    <GUI Type="Button" Key="KW_SCROLL_BTN_LAST" Size="20,20"/>
    <GUI Type="Button" Key="KW_SCROLL_BTN_NEXT" Size="20,20" HorAlign="RR"/>
    <GUI Type="Button" Key="KW_SCROLL_BTN_MOVE" Size="30,20" Offset="20,0"/>
  </GUI>
  <GUI Type="Button" Key="below" Size="40,20" Offset="100,300" TV="1201"/>
</GUI>)";

TEST_F(GeneralControlTest, AScrollBarStartsWithAHundred)
{
    show(kScrollBar);
    auto& bar = get<uiScrollBar>("bar");
    EXPECT_EQ(bar.GetScrollRange(), 100);
    EXPECT_EQ(bar.GetScrollPage(), 10); // 200 is too much for a byte with a sign
    EXPECT_EQ(bar.GetScrollLine(), 5);
    tap(control("KW_SCROLL_BTN_NEXT"));
    const Log said = shell.heard();
    // One tap on the arrow moves by ScrollLine, from 0 to 5.
    EXPECT_EQ(said.back(), "bar HORZ_SCROLL 5 3");

    bar.SetScrollPos(50);
    ASSERT_TRUE(update());
    // Between the two arrows lie 240 - 2 * 20 = 200, and the thumb of 30 can travel 170 of them.
    // Position 50 of 100 is thus 20 + 85 = 105. The update must not put the thumb back to the 20,0
    // of the layout.
    EXPECT_EQ(place("KW_SCROLL_BTN_MOVE"), "105,0 30x20");
}

TEST_F(GeneralControlTest, TheRemoteMovesTheThumb)
{
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    show(kScrollBar, R"(TVMode="1")");
    auto& bar = get<uiScrollBar>("bar");
    // Stands in for the remote coming to the bar: the circle goes to the thumb, and from then on
    // left and right belong to the bar.
    bar.OnCommand(nullptr, GCMD_TV_FOCUS, 0, 0);
    EXPECT_EQ(layout->GetTVTool()->GetCircleFocusGui(), control("KW_SCROLL_BTN_MOVE"));
    shell.heard();
    engine::Input::keyPressed(engine::KeyRight);
    engine::Input::keyPressed(engine::KeyRight);
    engine::Input::keyPressed(engine::KeyLeft);
    // Each key press reports twice, with 0 and then with 2, at the same position. The steps are
    // wider than the ScrollLine of 5, and one back to the left ends at the 11 it came from.
    EXPECT_EQ(shell.heard(),
              (Log{"bar HORZ_SCROLL 11 0", "bar HORZ_SCROLL 11 2", "bar HORZ_SCROLL 23 0",
                   "bar HORZ_SCROLL 23 2", "bar HORZ_SCROLL 11 0", "bar HORZ_SCROLL 11 2"}));
    // Down leaves the bar for the button below, and the bar must give up the keys, or both would
    // answer to them.
    engine::Input::keyPressed(engine::KeyDown);
    EXPECT_EQ(layout->GetTVTool()->GetKeyFocusGui(), control("below"));
    EXPECT_FALSE(bar.IsKeyEnable());
}

// ---- List box

constexpr const char* kNames = R"(
<GUI Key="Main">
  <GUI Type="ListBox" Key="names" Offset="100,100" Size="200,0" ResCenter="Test.Row" ResTop="Test.Top"
       ResBottom="Test.Last" DisX="10" DisY="4">
    <GUI Type="Button" Key="KW_LIST_ITEM_HOVER" Res="Test.Row" Size="0,0"/>
    <GUI Type="Button" Key="KW_LIST_ITEM_OPEN" Res="Test.Dot" HorAlign="RR" Size="0,0"/>
    <GUI Type="Button" Key="KW_LIST_ITEM_DELETE" Res="Test.Dot" HorAlign="RR" Offset="-50,0" Size="0,0"/>
    <GUI Type="BMText" Key="KW_LIST_ITEM_TEXT" Capture="F" Size="100,20" Offset="5,2" FontSize="20" TextColor="0x102030"/>
  </GUI>
</GUI>)";

// A list box whose children with KW_LIST_ITEM_ keys are the patterns for the parts of its rows.
// DisX moves each row 10 further right than the one above, and DisY leaves a gap of 4.
class ListBoxTest : public GeneralControlTest
{
protected:
    void SetUp() override
    {
        GeneralControlTest::SetUp();
        show(kNames);
    }
    // Looked up anew at each call, as a test may build the layout again.
    uiListBox& list() { return get<uiListBox>("names"); }
    void fill(std::initializer_list<const char*> names)
    {
        for (const char* name : names)
            list().InsertItem(name, -1);
    }
    // Each with its skin and place.
    std::string rows()
    {
        std::string all;
        for (UINT i = 0; i < list().GetItemCount(); ++i) {
            const uiItem& row = *list().GetItem(i);
            EXPECT_EQ(row.GetIndex(), static_cast<LONG>(i));
            // The 5 skips "Test." in the name of the skin. The height of the whole list follows
            // after the last row.
            all += GetFormatString("%s %s %d,%d; ", list().GetItemText(i),
                                   row.GetResName().c_str() + 5, row.GetStartPosX(),
                                   row.GetStartPosY());
        }
        return all + std::to_string(list().GetGuiH());
    }
    // The row must be closed, as a tap on the arrow of an open one closes it. The frames let the
    // delete button slide out before it is touched.
    void tapDelete(UINT index)
    {
        tap(const_cast<GUI*>(list().GetItem(index)->GetOpenButton()));
        frame(15);
        tap(const_cast<GUI*>(list().GetItem(index)->GetDeleteButton()));
        endDoubleTouch();
    }
};

TEST_F(ListBoxTest, RowsKeepTheirSkinsAndPlaces)
{
    // A place beyond the end means the end, so 7 in an empty list becomes 0.
    EXPECT_EQ(list().InsertItem("b", 7), 0u);
    // A single row takes the bottom skin, not the top one.
    EXPECT_EQ(rows(), "b Last 0,0; 20");
    EXPECT_EQ(list().InsertItem("a", 0), 0u);
    EXPECT_EQ(rows(), "a Top 0,0; b Last 10,44; 64");
    EXPECT_EQ(list().InsertItem("c", 1), 1u);
    // Each row starts below the one before: "c" at 40 + 4 = 44, "b" at 44 + 30 + 4 = 78, and 78 +
    // 20 = 98 is the height. The skins are dealt out again at each change, so "c" becomes the top
    // row when "a" goes.
    EXPECT_EQ(rows(), "a Top 0,0; c Row 10,44; b Last 20,78; 98");
    EXPECT_TRUE(list().DeleteItem(0));
    EXPECT_EQ(rows(), "c Top 0,0; b Last 10,44; 64");
    EXPECT_FALSE(list().DeleteItem(2));
    EXPECT_FALSE(list().GetItem(2));
    EXPECT_FALSE(list().GetItemText(2));
    EXPECT_EQ(list().GetTextCtrl(0)->GetTextColor(), 0x102030u);
    EXPECT_EQ(list().GetTextCtrl(0)->GetStartPos(), (tagPOINT{5, 2}));

    // Rows taken out are kept for later use, so the next row filled in is the very same object.
    const uiItem* last = list().GetItem(1);
    list().DeleteAllItems();
    EXPECT_EQ(rows(), "0");
    fill({"d"});
    EXPECT_EQ(list().GetItem(0), last); // used again
    EXPECT_EQ(rows(), "d Last 0,0; 20");
    ASSERT_TRUE(update());
    EXPECT_EQ(list().GetGuiH(), 20);

    list().SetResBottom("Test.Missing");
    // A row without a usable skin is not added. The returned place doesn't tell, as it is 1 both
    // times; the count does, for it stays at 1.
    EXPECT_EQ(list().InsertItem("e", -1), 1u);
    list().SetResBottom("");
    list().SetResCenter("");
    EXPECT_EQ(list().InsertItem("e", -1), 1u);
    EXPECT_EQ(list().GetItemCount(), 1u);
}

TEST_F(ListBoxTest, ThePlayerOpensAndDeletesRows)
{
    fill({"a", "b", "c"});
    // The width of the strip that holds the delete button: 0 when closed, 40 when fully open.
    const auto isOpen = [&](UINT i) {
        return list().GetItem(i)->GetDeleteButton()->GetParent()->GetGuiW();
    };
    const auto arrow = [&](UINT i) { return const_cast<GUI*>(list().GetItem(i)->GetOpenButton()); };
    tap(list().GetItem(1)); // its main button
    EXPECT_EQ(shell.heard(), Log{"names LIST_OPEN 1 0"});

    tap(arrow(0));
    frame(15);
    EXPECT_EQ(isOpen(0), 40);
    EXPECT_FLOAT_EQ(arrow(0)->GetRotation(), 90);
    tagRECT cover;
    list().GetItem(0)->GetDeleteButton()->GetWorldRect(cover);
    EXPECT_EQ(cover.left, 100 + 200 - 50 - 40);
    tap(arrow(1));
    frame(15);
    // Opening one row closes the other, so no two stay open. The arrows are the list's own affair,
    // and the host hears nothing of them.
    EXPECT_EQ(isOpen(0), 0);
    EXPECT_EQ(isOpen(1), 40);
    tap(arrow(1));
    frame(15);
    EXPECT_EQ(isOpen(1), 0);
    EXPECT_EQ(shell.heard(), Log{});

    tapDelete(1);
    EXPECT_EQ(shell.heard(), Log{"names LIST_DELETE 1 0"});
    EXPECT_EQ(rows(), "a Top 0,0; c Last 10,44; 64");
    // Used again, the row is closed; where its button was covered, a touch opens it.
    list().InsertItem("d", 1);
    EXPECT_EQ(isOpen(1), 0);
    tap(list().GetItem(1));
    list().GetItem(1)->GetWorldRect(cover);
    // In an open row the delete button would reach from 200 - 50 - 40 = 110 to 150, so 130 is its
    // middle. In a closed row the touch must go to the row itself.
    down(static_cast<float>(cover.left + 130), static_cast<float>(cover.top + 5));
    up(static_cast<float>(cover.left + 130), static_cast<float>(cover.top + 5));
    EXPECT_EQ(shell.heard(), (Log{"names LIST_OPEN 1 0", "names LIST_OPEN 1 0"}));
}

TEST_F(ListBoxTest, TheRemoteWalksAlongTheRows)
{
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    show(kNames, R"(TVMode="1")");
    fill({"a", "b", "c"});
    // Gives the list the focus as if the remote came from that direction, presses the keys and
    // then the centre one. What was heard before is thrown away first, so the answer names just
    // the row that was opened.
    const auto open = [this](TV_MOVE from, std::initializer_list<engine::Key> keys) {
        shell.heard();
        list().OnCommand(nullptr, GCMD_TV_FOCUS, from, 0);
        for (const engine::Key key : keys)
            engine::Input::keyPressed(key);
        engine::Input::keyPressed(engine::KeyCentre);
        return shell.heard();
    };
    EXPECT_EQ(open(TV_MOVE_NONE, {}), Log{"names LIST_OPEN 0 0"});
    EXPECT_EQ(open(TV_MOVE_DOWN, {engine::KeyDown}), Log{"names LIST_OPEN 1 0"});
    // Coming from below, the remote enters at the last row; otherwise it begins with the first.
    EXPECT_EQ(open(TV_MOVE_UP, {}), Log{"names LIST_OPEN 2 0"});
    EXPECT_EQ(open(TV_MOVE_UP, {engine::KeyUp, engine::KeyUp}), Log{"names LIST_OPEN 0 0"});
}

// A deleted row is gone once, whatever its host does with the list when he hears of it.
TEST_F(ListBoxTest, TheHostMayChangeTheListWhileARowIsDeleted)
{
    // "b" at 1 is still in the list when the host hears of it, and the list must not go by the
    // index afterwards. If the host deletes 1 himself, "c" has moved there and must stay; if he
    // puts "z" in front, "b" has moved to 2. After a refill, the new row at 1 isn't the deleted
    // one, even if the object is used again.
    const std::pair<std::function<void()>, const char*> actions[] = {
        {[&] { list().DeleteItem(1); }, "ac"},
        {[&] { list().InsertItem("z", 0); }, "zac"},
        {[&] {
             list().DeleteAllItems(), fill({"a", "c"});
         },
         "ac"},
        {[&] { list().DeleteAllItems(); }, ""},
    };
    for (const auto& [action, left] : actions) {
        list().DeleteAllItems();
        fill({"a", "b", "c"});
        shell.on(GCMD_LIST_DELETE, action);
        tapDelete(1);
        std::string names;
        for (UINT i = 0; i < list().GetItemCount(); ++i)
            names += list().GetItemText(i);
        EXPECT_EQ(names, left);
    }
}

// All list boxes share the templates of the last one, until its layout goes.
TEST_F(ListBoxTest, RowsDoWithoutTemplatesThatAreGone)
{
    fill({"a"});
    CCfgUI later;
    write("later.xml",
          R"(<Layout><GUI Key="Main"><GUI Type="ListBox" Key="names" ResCenter="Test.Row">
        <GUI Type="BMText" Key="KW_LIST_ITEM_TEXT" Size="80,20"/></GUI></GUI></Layout>)");
    ASSERT_TRUE(later.CreateCfgUI(path("later.xml"), "Main", host));
    fill({"b"});
    // The new row of the first list is made from the later patterns, which have no hover button
    // and a text 80 wide instead of 100.
    EXPECT_FALSE(list().GetItem(1)->GetHoverButton());
    EXPECT_EQ(list().GetTextCtrl(1)->GetDimensions().cx, 80);
    later.ReleaseCfgUI();
    frame();
    fill({"c"});
    // With the patterns gone a new row has no text control, while the rows made earlier keep their
    // own parts and words.
    EXPECT_FALSE(list().GetTextCtrl(2));
    EXPECT_STREQ(list().GetItemText(0), "a");
}

// ---- Player face

class PlayerFaceTest : public GeneralControlTest
{
protected:
    static std::string face(const char* key, int x)
    {
        return GetFormatString(R"(
<GUI Type="PlayerFace" Key="%s" Size="50,50" Offset="%d,100" ElapseTime="1000">
  <GUI Type="Gui" Key="KW_PF_DEFFACE" Res="Test.Dot" Capture="F" Size="0,0"/>
  <GUI Type="StyleCtrl" Key="KW_PF_INFO" Size="100,60" Capture="F" Offset="0,60" FadeInFrame="5" FadeOutFrame="30">
    <GUI Type="BMText" Key="KW_PF_TEXT_NAME" Size="90,20"/>
  </GUI>
</GUI>)",
                               key, x);
    }
    void open(const std::string& panel)
    {
        // The panel comes before the faces because the cards also have a KW_PF_TEXT_NAME: a search
        // by that key then finds the one in the panel.
        show("<GUI Key=\"Main\">" + panel + face("first", 100) + face("second", 300) + "</GUI>");
        get<uiPlayerFace>("first").SetPlayerInfo(1, "东", "11", "2000", 3, 1, 0, 0);
        get<uiPlayerFace>("second").SetPlayerInfo(0, std::string(40, 'x').c_str(), "12", "0", 0, 0,
                                                  0, 0);
    }
    GUI* card(const char* face) { return get<uiPlayerFace>(face).GetChildByIndex(1); }
    std::string words(const char* key) { return get<uiBMText>(key).GetText(); }
};

constexpr const char* kPanel = R"(
<GUI Type="Gui" Key="KW_PLAYER_INFO" Render="F" Capture="F" Size="200,200" Offset="500,300">
  <GUI Type="Gui" Key="KW_PINFO_FACE" Res="Test.Dot" Size="0,0"/>
  <GUI Type="BMText" Key="KW_PF_TEXT_NAME" Size="90,20"/>
  <GUI Type="BMText" Key="KW_PINFO_TEXT_ID" Size="90,20"/>
  <GUI Type="BMText" Key="KW_PF_TEXT_SCORE" Size="90,20"/>
  <GUI Type="BMText" Key="KW_PF_TEXT_WINLOST" Size="90,20"/>
  <GUI Type="BMText" Key="KW_PINFO_TEXT_ALLROUNG" Size="90,20"/>
</GUI>)";

TEST_F(PlayerFaceTest, ATapTellsAboutThePlayerForAWhile)
{
    open(kPanel);
    GUI* panel = control("KW_PLAYER_INFO");
    EXPECT_FALSE(card("first")->IsRender());
    tap(control("first"));
    frame(10);
    EXPECT_TRUE(card("first")->IsRender());
    EXPECT_TRUE(card("first")->GetChildByIndex(0)->IsRender());
    EXPECT_TRUE(panel->IsRender());
    EXPECT_EQ(words("KW_PF_TEXT_NAME"), "东");
    // Three wins of 3 + 1 + 0 + 0 = 4 games. A player without games gets 0, with no division by
    // zero.
    EXPECT_EQ(words("KW_PF_TEXT_WINLOST"), "75％");
    EXPECT_EQ(words("KW_PINFO_TEXT_ALLROUNG"), "总4 胜3 负1 平0 逃0");
    EXPECT_EQ(control("KW_PINFO_FACE")->GetAniFrameFocus(), 1u);

    // Another face at once, while the first card is still fading.
    tap(control("second"));
    // Enough for the first card to fade out in its 30 frames. The panel now belongs to the second
    // face and must not fade along with that card.
    frame(35);
    EXPECT_FALSE(card("first")->IsRender());
    EXPECT_TRUE(card("second")->IsRender());
    EXPECT_TRUE(panel->IsRender());
    EXPECT_EQ(panel->GetAlpha(), 255);
    // A name of 40 letters is cut to 31.
    EXPECT_EQ(words("KW_PF_TEXT_NAME"), std::string(31, 'x'));
    EXPECT_EQ(words("KW_PF_TEXT_WINLOST"), "0％");

    // A tap on a face already shown must not start its time again: the card has to be gone after
    // 60 frames, 30 of which the fade takes.
    tap(control("second")); // no longer for that
    frame(60);
    EXPECT_FALSE(card("second")->IsRender());
    EXPECT_FALSE(panel->IsRender());

    constexpr LONG kMany = 2'000'000'000;
    // The games add up to 4,000,000,001, beyond a signed 32-bit number. The share lies just under
    // a half and is cut to 49, not rounded to 50.
    get<uiPlayerFace>("second").SetPlayerInfo(0, "x", "12", "0", kMany, 1, 0, kMany);
    tap(control("second"));
    frame(5);
    EXPECT_EQ(words("KW_PF_TEXT_WINLOST"), "49％");
    // A touch beside the faces closes the card too, before its time is up.
    down(700, 50);
    up(700, 50);
    frame(35);
    EXPECT_FALSE(card("second")->IsRender());
}

TEST_F(PlayerFaceTest, ShowsWhatTheLayoutHas)
{
    open(R"(<GUI Type="Gui" Key="KW_PLAYER_INFO" Render="F" Size="200,200" Offset="500,300"/>)");
    tap(control("first"));
    frame(10);
    EXPECT_TRUE(card("first")->IsRender());
    // A panel without the parts to fill stays hidden, while the card of the face works without it.
    EXPECT_FALSE(control("KW_PLAYER_INFO")->IsRender());

    auto& face = get<uiPlayerFace>("first");
    GUI* standard = face.GetChildByIndex(0);
    face.SetSex(2);
    EXPECT_EQ(standard->GetAniFrameFocus(), 1u);
    face.SetSex(0);
    EXPECT_EQ(standard->GetAniFrameFocus(), 0u);
    EXPECT_FALSE(face.SetFace(""));
    EXPECT_FALSE(face.SetFace("none.png"));
    engine::Files::setWritablePath(path(""));
    // A tiny picture, two pixels by one with three bytes each. It is found in the writable folder.
    write("stored.ppm", "P6 2 1 255\n123456");
    EXPECT_TRUE(face.SetFace("stored.ppm"));
    EXPECT_TRUE(face.SetFace("stored.ppm"));
    // Setting a face again replaces the picture instead of laying another on top, and it is
    // stretched to cover the standard face.
    ASSERT_EQ(standard->GetChildTotal(), 1u);
    tagRECT picture, under;
    standard->GetChildByIndex(0)->GetWorldRectInScale(picture);
    standard->GetWorldRect(under);
    EXPECT_EQ(picture, under);
}
