/*
 * Builds panels from a layout, fills them through their count or insert functions and compares the
 * places of the entries with numbers worked out from DisX, DisY and the start attributes. open()
 * puts the panel into its window, entries() and all() turn positions into one string, and taps or
 * keys go in as a player would send them. What the panel reports is read from shell.heard(). The
 * tests for the remote set isForTV before open(), which writes the mode into the file.
 */
#include "ReportingTest.h"

#include "AllBinders.h"

#include "Input.h"

// Each panel stands in a window of 300 x 200 at 100, 100. Its entries are 80 x 40.
class PanelLayoutTest : public ReportingTest
{
protected:
    void SetUp() override
    {
        ReportingTest::SetUp();
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources"); // for the font
        animate("Cell", R"(size="80,40")", {R"(texrange="0,0,80,40")", R"(texrange="9,0,80,40")"});
        // Seven frames, from which the emotion panel below gets its seven entries.
        animate("Faces", R"(size="10,10")", std::vector<std::string>(7, R"(texrange="0,0,9,9")"));
        animate("Sign", R"(size="20,20")", {R"(texrange="0,0,20,20")", R"(texrange="9,0,20,20")"});
        animate("Rule", R"(size="60,2")", {R"(texrange="0,0,60,2")"});
    }
    // The panel asks for Size 0,0 and gets its size from its window and its entries. The button
    // "below" stands outside the window, as the place the remote can go to when it leaves the
    // panel.
    void open(const std::string& type, const std::string& attributes, const std::string& parts)
    {
        show(R"(<GUI Key="Main"><GUI Type="Gui" Key="window" Offset="100,100" Size="300,200">)"
             R"(<GUI Type=")" +
                 type + R"(" Key="panel" Size="0,0" DragDrop="T" TV="1101" )" + attributes + ">" +
                 parts +
                 R"(</GUI></GUI><GUI Type="Button" Key="below" Size="40,20" Offset="100,400" )" +
                 R"(TV="1201"/></GUI>)",
             isForTV ? R"(TVMode="1")" : "");
    }
    uiBrowse& panel() { return get<uiBrowse>("panel"); }
    static std::string at(const GUI& control)
    {
        return std::to_string(control.GetStartPosX()) + "," +
               std::to_string(control.GetStartPosY());
    }
    // The corners of all entries, and the size of the panel.
    std::string entries()
    {
        // One string for the whole arrangement, such as "10,5 300x200" for one entry, so a failure
        // prints all positions at once.
        std::string all;
        for (UINT i = 0; i < panel().GetButtonCount(); ++i)
            all += at(*panel().GetButton(i)) + " ";
        return all + std::to_string(panel().GetGuiW()) + "x" + std::to_string(panel().GetGuiH());
    }
    // Where children with this caption stand.
    std::string all(GUI* parent, const std::string& caption)
    {
        // Looks at direct children only, in their order. A caption that nobody has gives an empty
        // string.
        std::string found;
        for (GUI* child = nullptr; (child = parent->GetNextChild(child));)
            if (child->GetCaption() == caption)
                found += at(*child) + " ";
        return found;
    }

    bool isForTV = false;
};

// Size 0,0 takes over the picture, so an entry is 80 x 40. The sums below count on that.
constexpr const char* kEntry =
    R"(<GUI Type="Button" Key="KW_PANEL_BTN" Res="Test.Cell" Size="0,0"/>)";
// The mark for one page. A panel places one per page, at 170 from the top of the window.
constexpr const char* kSign =
    R"(<GUI Type="Gui" Key="KW_PANEL_SIGN" Res="Test.Sign" Offset="0,170" Size="0,0"/>)";

// A text part of 70 x 20 with Capture off. Further attributes, such as an offset or an alignment,
// are put in as they are.
static std::string text(const char* key, const char* attributes = "")
{
    return GetFormatString(R"(<GUI Type="BMText" Key="%s" Capture="F" Size="70,20" %s/>)", key,
                           attributes);
}

// ---- The table's chat

TEST_F(PanelLayoutTest, ChatTurnsRoundWhenItIsFull)
{
    open("ChatPanel", R"(DisX="100" DisY="50" StartXHor="0" StartYVer="0" ResHor="Test.Rule")",
         kEntry + text("KW_CHAT_TEXT", R"(Offset="5,4")"));
    auto& chat = get<uiChatPanel>("panel");
    // With a limit of five the sixth line pushes out the first. The 9 is refused and must not
    // change that.
    EXPECT_TRUE(chat.SetChatMaxCount(5));
    EXPECT_FALSE(chat.SetChatMaxCount(9));
    EXPECT_FALSE(chat.InsertChat(nullptr));
    // Stops at the first null, so it also shows that the entries have no gap.
    const auto lines = [&] {
        std::string all;
        for (UINT i = 0; chat.GetTextChat(i); ++i)
            all += chat.GetTextChat(i)->GetText();
        return all;
    };
    for (const char* line : {"a", "b", "c", "d", "e"})
        EXPECT_TRUE(chat.InsertChat(line));
    // Three entries fit across 300 at steps of 100, the other two start a row at 50. One rule
    // stands between the two rows.
    const std::string places = "0,0 100,0 200,0 0,50 100,50 300x200";
    EXPECT_EQ(entries(), places);
    EXPECT_EQ(all(&chat, "HorLine"), "0,50 ");
    EXPECT_EQ(at(*chat.GetTextChat(4)), "5,4");

    // A line that comes while the finger is on another one
    GUI* touched = chat.GetButton(1);
    // 100 for the window, 100 for the entry and 10 into it. The finger is still down when "f"
    // arrives and the lines move on.
    down(210, 110);
    EXPECT_TRUE(chat.InsertChat("f"));
    up(210, 110);
    frame(5);
    // The touched entry no longer shows what the finger went down on, so letting go must not count
    // as a click, and the entry has to return to its normal scale.
    EXPECT_EQ(shell.heard(), Log());
    EXPECT_FLOAT_EQ(touched->GetScaleX(), 1);
    EXPECT_EQ(lines(), "bcdef");
    EXPECT_EQ(entries(), places);
    // The last number is the index by place, so the fifth entry reports 4 even after the lines
    // have turned round.
    tap(chat.GetButton(4));
    EXPECT_EQ(shell.heard(), Log{"panel BUTTON_CLICK 2 4"});
}

TEST_F(PanelLayoutTest, PictureLinesHaveRulesBetweenThem)
{
    open("ChatPanel", R"(DisX="100" DisY="50" StartXHor="0" StartYVer="0" ResVer="Test.Rule")",
         std::string(kEntry) + R"(<GUI Type="Gui" Key="KW_CHAT_EMOTION" Res="Test.Faces"/>)");
    auto& chat = get<uiChatPanel>("panel");
    // An empty line is accepted here, while null is refused in the test above.
    for (int i = 0; i < 14; ++i)
        EXPECT_TRUE(chat.InsertChat(""));
    // Two rules for three columns, and they are not repeated for each row.
    EXPECT_EQ(all(&chat, "VerLine"), "100,0 200,0 ");
    EXPECT_EQ(chat.GetGuiEmotion(4)->GetAniFrameFocus(), 4u);
    EXPECT_FALSE(chat.GetTextChat(4));
    // Fourteen entries in threes make five rows: 4 * 50 + 40 = 240, more than the window's 200, so
    // the panel grows.
    EXPECT_EQ(chat.GetGuiH(), 240);
}

TEST_F(PanelLayoutTest, EachEmotionIsAnEntry)
{
    open(
        "EmotionPanel", R"(DisX="100" DisY="60" StartXHor="10" StartYVer="5")",
        std::string(kEntry) +
            R"(<GUI Type="Gui" Key="KW_CHAT_EMOTION" Res="Test.Faces" HorAlign="CC" Size="0,0"/>)");
    // Nobody has set a number: the seven frames of the picture make seven entries.
    EXPECT_EQ(entries(), "10,5 110,5 210,5 10,65 110,65 210,65 10,125 300x200");
    auto& emotions = get<uiEmotionPanel>("panel");
    EXPECT_EQ(emotions.GetEmotionLogo(6)->GetAniFrameFocus(), 6u);
    // Centred across the entry: (80 - 10) / 2 = 35.
    EXPECT_EQ(at(*emotions.GetEmotionLogo(6)), "35,0");
    emotions.GetEmotionLogo(6)->SetRender(FALSE);
    // Arranging an entry also makes its hidden picture visible again.
    emotions.ArrangeButton(6);
    EXPECT_TRUE(emotions.GetEmotionLogo(6)->IsRender());
    // Comes too late, as the entries exist, and changes nothing.
    emotions.SetEmotionCount(3);
    EXPECT_EQ(emotions.GetButtonCount(), 7u);
}

// ---- The lobby

TEST_F(PanelLayoutTest, AnnouncementsAreAsHighAsTheirTexts)
{
    open("AnnouncePanel", R"(StartXHor="3" StartYVer="8" DisY="6" ResHor="Test.Rule")",
         R"(<GUI Type="Button" Key="KW_PANEL_BTN" Size="280,40"/>
            <GUI Type="StyleCtrl" Key="KW_TEXT_ANNOUNCE_BACK_0" Res="Test.Cell" Size="9,9"/>
            <GUI Type="StyleCtrl" Key="KW_TEXT_ANNOUNCE_BACK_2" Res="Test.Rule" Size="9,9"/>)" +
             text("KW_TEXT_ANNOUNCE_HEAD", R"(Offset="4,10")") +
             text("KW_TEXT_ANNOUNCE_INFO", R"(Offset="4,5")") +
             text("KW_TEXT_ANNOUNCE_END", R"(Offset="4,2")"));
    auto& news = get<uiAnnouncePanel>("panel");
    // An end text alone is refused, but three empty strings are accepted below and give an entry
    // without texts.
    EXPECT_FALSE(news.InsertAnnounce(nullptr, nullptr, "end"));
    EXPECT_TRUE(news.InsertAnnounce("head", "one\ntwo\nthree", nullptr));
    EXPECT_TRUE(news.InsertAnnounce("", "info", "end"));
    EXPECT_TRUE(news.InsertAnnounce("", "", ""));
    EXPECT_TRUE(news.InsertAnnounce("last", nullptr, nullptr));
    const auto first = news.GetTextAnnounce(0), second = news.GetTextAnnounce(1);
    const LONG line = first.head->GetGuiH();
    EXPECT_GT(line, 10);
    EXPECT_GT(first.info->GetGuiH(), 2 * line);
    // Each text starts its own offset below the one before: 10, then 5 below the head. When the
    // head is missing, the info starts at its 5 from the top.
    EXPECT_EQ(first.info->GetStartPosY(), 10 + line + 5);
    EXPECT_FALSE(second.head);
    EXPECT_EQ(second.info->GetStartPosY(), 5);
    EXPECT_EQ(second.end->GetStartPosY(), 5 + second.info->GetGuiH() + 2);
    // The space at the bottom repeats the offset of the first text that is there: 10 under a head,
    // 5 under an info. An entry without texts keeps the 40 of its button.
    const LONG heights[] = {10 + line + 5 + first.info->GetGuiH() + 10,
                            5 + second.info->GetGuiH() + 2 + second.end->GetGuiH() + 5, 40,
                            10 + line + 10};
    // Starts at StartYVer and grows by height and DisY. The last gap is counted too, so top ends
    // as the height of the panel.
    LONG top = 8;
    for (UINT i = 0; i < 4; ++i) {
        EXPECT_EQ(news.GetButton(i)->GetStartPos(), (POINT{3, top}));
        EXPECT_EQ(news.GetButton(i)->GetSize(), (SIZE{280, heights[i]}));
        EXPECT_NEAR(news.GetTextAnnounce(i).back->GetGuiH(), heights[i], 1);
        // The layout has backs 0 and 2 but no 1, and the rows are expected to use 0 throughout.
        EXPECT_EQ(news.GetTextAnnounce(i).back->GetResName(), "Test.Cell"); // the only one
        top += heights[i] + 6;
    }
    EXPECT_EQ(news.GetGuiH(), top);
    EXPECT_FALSE(news.GetTextAnnounce(4).back);
}

TEST_F(PanelLayoutTest, ActivitiesStandBelowEachOther)
{
    const std::string parts =
        R"(<GUI Type="Button" Key="KW_ACTPANEL_BTN" Res="Test.Cell" Size="0,0"/>
           <GUI Type="StyleCtrl" Key="KW_ACT_DISLINE" Res="Test.Rule" Offset="7,45" Size="60,2"/>)" +
        text("KW_ACT_NAME_TEXT") + text("KW_ACT_TIME_TEXT", R"(VerAlign="BB")");
    open("ActivityPanel", R"(DisX="0" DisY="50")", parts);
    auto& list = get<uiActivityPanel>("panel");
    // Zero does not use up the one chance to set the number: 4 is still taken, and the 9 after it
    // is ignored.
    list.SetActivityCount(0);
    list.SetActivityCount(4);
    list.SetActivityCount(9);
    EXPECT_EQ(entries(), "30,80 30,130 30,180 30,230 300x345");
    // Each rule lies at its offset from the entry: 30 + 7 = 37 and 80 + 45 = 125.
    EXPECT_EQ(all(&list, "DisLine"), "37,125 37,175 37,225 37,275 ");
    EXPECT_TRUE(list.GetTextName(3));
    EXPECT_TRUE(list.GetTextTime(3));
    EXPECT_FALSE(list.GetTextName(4));

    // The third entry would reach from 180 to 220, across the end of the first page at 200. With
    // whole pages it moves to the second, and the panel becomes two windows high.
    list.SetScrollSizeStyle(SCROLL_PAGES);
    list.Arrange();
    EXPECT_EQ(entries(), "30,80 30,130 30,230 30,280 300x400");
}

TEST_F(PanelLayoutTest, OneOfTheSoundsIsChosen)
{
    open("SetSoundPanel", R"(DisX="90" DisY="50" StartXHor="0" StartYVer="0" SizeStyle="2")",
         std::string(kEntry) + kSign + text("KW_SOUND_INFO_TEXT") +
             R"(<GUI Type="Gui" Key="KW_SOUND_CHECK_LOGO" Res="Test.Faces" Size="0,0"/>)");
    auto& sounds = get<uiSetSoundPanel>("panel");
    sounds.SetSoundCount(5);
    // Four steps of 50 fill the height of 200, so the fifth sound starts a second column at 90.
    EXPECT_EQ(entries(), "0,0 0,50 0,100 0,150 90,0 300x200");
    // One sign per entry, "x" where the picture is not on its first frame. Child 0 stands for the
    // entry itself, other numbers for its child with that index.
    const auto looks = [&](UINT child) {
        std::string frames;
        for (UINT i = 0; i < 5; ++i) {
            const GUI* entry = sounds.GetButton(i);
            frames +=
                (child ? entry->GetChildByIndex(child) : entry)->GetAniFrameFocus() ? "x" : ".";
        }
        return frames;
    };
    tap(sounds.GetButton(3));
    tap(sounds.GetButton(1));
    EXPECT_EQ(shell.heard(), (Log{"panel BUTTON_CLICK 2 3", "panel BUTTON_CLICK 2 1"}));
    // Of the two tapped entries only the later one stays marked.
    EXPECT_EQ(looks(0), ".x...");
    // The 8 is beyond the five sounds and has to leave the choice at 1.
    for (const UINT chosen : {3, 1, 8}) {
        sounds.SetCheckSound(chosen);
        frame(40);
    }
    EXPECT_EQ(looks(1), ".x...");
}

TEST_F(PanelLayoutTest, TheStoreIsFilledAgain)
{
    open("StorePanel", R"(DisX="90" DisY="100" StartXHor="10" StartYVer="5" SizeStyle="2")",
         std::string(kEntry) + kSign + text("KW_SITE_NAME_TEXT") + text("KW_STORE_GOODS_PRICE"));
    auto& store = get<uiStorePanel>("panel");
    GUI* window = control("window");
    EXPECT_TRUE(store.IsHorScroll());
    // The second round has to give the same result as the first, so nothing of the first filling
    // may survive ClearStoreUI().
    for (int i = 0; i < 2; ++i) {
        store.SetGoodsCount(0); // has no pages
        store.SetGoodsCount(7);
        // Ignored, since the seven goods are already there. Another number needs ClearStoreUI()
        // first.
        store.SetGoodsCount(2);
        // Two rows and three columns fill a page. A fourth column at 280 would end at 360, past
        // the 300, so the seventh entry opens the next page at 300 + 10.
        EXPECT_EQ(entries(), "10,5 10,105 100,5 100,105 190,5 190,105 310,5 600x200");
        // Two marks of 20 with 20 between them, centred in the window: from 120 to 180.
        EXPECT_EQ(all(window, "BrowseSign"), "120,170 160,170 ");
        // A short pull to the left, below the entries. After the slide the panel rests at a whole
        // page, -300.
        down(200, 290);
        move(180, 290);
        up(180, 290);
        frame(65);
        EXPECT_EQ(store.GetStartPosX(), -300);
        store.ClearStoreUI();
        frame();
        EXPECT_FALSE(store.GetTextName(0));
        EXPECT_EQ(all(window, "BrowseSign") + all(&store, "BrowseBtn"), "");
        EXPECT_EQ(store.GetStartPosX(), 0); // or the goods would stand out of sight
    }
    store.SetGoodsCount(1);
    EXPECT_TRUE(store.GetTextPrice(0));
    EXPECT_EQ(entries(), "10,5 300x200");
}

TEST_F(PanelLayoutTest, AStoreListHasItsButtonsOnDividers)
{
    open("StorePanel", R"(DisX="0" DisY="70" StartXHor="10" StartYVer="5" HorScroll="F")",
         R"(<GUI Type="Gui" Key="KW_STORE_DIS_LINE" Res="Test.Rule" Offset="0,60" Size="0,0"/>
            <GUI Type="Button" Key="KW_PANEL_BTN" Res="Test.Cell" Offset="200,10" Scale="0.5"
                 Size="0,0"/>)" +
             text("KW_SITE_NAME_TEXT", R"(VerAlign="TB" Offset="0,-9")"));
    auto& store = get<uiStorePanel>("panel");
    store.SetGoodsCount(3);
    // A row starts at 10,5 and adds the button's offset of 200,10. The rule lies 60 below the
    // row's start, and the last one ends the panel: 205 + 2 = 207.
    EXPECT_EQ(entries(), "210,15 210,85 210,155 300x207");
    EXPECT_EQ(all(&store, "DisLine"), "10,65 10,135 10,205 ");
    // Above the entry: its height of 20 and the offset of 9 give -29.
    EXPECT_EQ(all(store.GetTextName(2)->GetParent(), "StoreName"), "0,-29 ");
    EXPECT_EQ(store.GetButton(2)->GetScaleX(), 0.5f);
    tap(store.GetButton(1));
    EXPECT_EQ(shell.heard(), Log{"panel BUTTON_CLICK 2 1"});

    // No row lies on two pages.
    store.SetScrollSizeStyle(SCROLL_PAGES);
    store.Arrange();
    // The third row would start at 145 with its rule at 205, past the page end at 200. It starts
    // at 200 + 5 instead, which puts the button at 215 and the rule at 265.
    EXPECT_EQ(entries(), "210,15 210,85 210,215 300x400");
    EXPECT_EQ(all(&store, "DisLine"), "10,65 10,135 10,265 ");
}

TEST_F(PanelLayoutTest, ASiteShowsItsRoomsOnce)
{
    open("SitePanel", R"(GameKey="mah" DisX="100" DisY="100" StartXHor="0" StartYVer="0")",
         std::string(kEntry) + text("KW_SITE_INFO_TEXT", R"(HorAlign="RR")") +
             R"(<GUI Type="Gui" Key="KW_SITE_MAX_LOGO" Res="Test.Sign" Size="0,0"/>)");
    auto& site = get<CCfgSitePanel>("panel");
    std::string key;
    // The key from the build stays when UpdateSelf() is called with FALSE.
    site.UpdateSelf("GameKey", "cards", FALSE);
    site.GetGameKey(key);
    EXPECT_EQ(key, "mah");
    site.SetLPMaxLogo(nullptr); // changes nothing
    site.SetRoomCount(5);
    // Has no effect while the five rooms stand. After ClearSiteUI() the same call gives eight.
    site.SetRoomCount(8);
    EXPECT_EQ(entries(), "0,0 0,100 100,0 100,100 200,0 300x200");
    // The layout has no part for this text, so the getter returns null and callers have to check
    // it.
    EXPECT_FALSE(site.GetTextCaption(0));
    EXPECT_FALSE(site.GetMaxLogo(4)->IsRender());
    site.GetTextInfo(4)->SetText("12", 0);
    // A new text changes the width, and only arranging the entry again brings its right edge back
    // to 80.
    site.ArrangeButton(4);
    EXPECT_EQ(site.GetTextInfo(4)->GetStartPosX(), 80 - site.GetTextInfo(4)->GetGuiW());
    site.ClearSiteUI();
    site.SetRoomCount(8);
    EXPECT_EQ(site.GetButtonCount(), 8u);
}

TEST_F(PanelLayoutTest, TheSeatsOfARoomStandAtTheirTables)
{
    // Only the seats 0 and 2 are described, and face and name only for seat 0. The others have to
    // borrow from these.
    const std::string seats =
        R"(<GUI Type="Button" Key="KW_TABLE_BTN_0" Res="Test.Sign" Size="0,0"/>
           <GUI Type="Button" Key="KW_TABLE_BTN_2" Res="Test.Sign" Offset="50,0" Size="0,0"/>
           <GUI Type="Gui" Key="KW_PLAYER_FACE_0" Res="Test.Faces" Scale="0.5" Size="0,0"/>)" +
        text("KW_PLAYER_NAME_TEXT_0");
    const std::string table = R"(<GUI Type="Gui" Key="KW_ROOM_TABLE" Res="Test.Cell" Size="0,0"/>)";
    const char* places = R"(DisX="110" DisY="100" StartXHor="0" StartYVer="10")";
    open("RoomPanel", places, seats + table);
    auto& room = get<uiRoomPanel>("panel");
    // Seats are children of a table, so there is nowhere to put them yet.
    EXPECT_FALSE(room.CreateButtons(1)); // without a table
    EXPECT_EQ(room.SetTableCount(4, 3), 12u);
    EXPECT_EQ(all(&room, "Table"), "0,10 0,110 110,10 ");
    // Seats 1 and 3 have no button of their own and take the place of seat 0.
    EXPECT_EQ(all(room.GetTable(2), "BrowseBtn"), "0,0 0,0 50,0 0,0 ");
    // Arguments are seat and table, and buttons are counted table by table: 2 * 4 + 1 = 9, and 2 *
    // 4 + 3 = 11 for the face below.
    EXPECT_EQ(room.GetTextCtrl(1, 2)->GetParent(), room.GetButton(9));
    EXPECT_EQ(room.GetFace(3, 2)->GetParent(), room.GetButton(11));
    EXPECT_EQ(room.GetFace(3, 2)->GetScaleX(), 1);
    // There are three tables, so index 3 gives null.
    EXPECT_FALSE(room.GetFace(0, 3));
    tap(room.GetButton(10));
    EXPECT_EQ(shell.heard(), Log{"panel BUTTON_CLICK 2 10"});

    // A fresh layout without the table part: no table can be made, so the number of seats is 0.
    layout = std::make_unique<CCfgUI>();
    open("RoomPanel", places, seats);
    EXPECT_EQ(get<uiRoomPanel>("panel").SetTableCount(4, 3), 0u);
}

// ---- The remote

TEST_F(PanelLayoutTest, TheRemoteWalksAlongColumnsAndPages)
{
    // Must come before open(), which reads it when it writes the file.
    isForTV = true;
    ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    open("StorePanel", R"(DisX="150" DisY="100" StartXHor="10" StartYVer="5" SizeStyle="2")",
         kEntry);
    auto& store = get<uiStorePanel>("panel");
    store.SetGoodsCount(7);
    EXPECT_EQ(entries(), "10,5 10,105 160,5 160,105 310,5 310,105 460,5 600x200");
    frame(); // the only control gets the focus
    EXPECT_EQ(layout->GetTVTool()->GetCircleFocusGui(), store.GetButton(0));
    // Key, the entry that has the focus afterwards, and the position of the panel. Right moves by
    // one column of two: 1, 3, 5. Entry 7 does not exist, so the next step goes round to 1 on the
    // first page, and left from there goes back to 5.
    const struct
    {
        int key;
        UINT focused;
        LONG page;
    } steps[] = {{engine::KeyDown, 1, 0},  {engine::KeyRight, 3, 0},   {engine::KeyRight, 5, -300},
                 {engine::KeyRight, 1, 0}, {engine::KeyLeft, 5, -300}, {engine::KeyUp, 4, -300}};
    for (const auto& step : steps) {
        engine::Input::keyPressed(step.key);
        // Time for the page to slide, as the position is compared at rest.
        frame(65);
        EXPECT_EQ(layout->GetTVTool()->GetCircleFocusGui(), store.GetButton(step.focused));
        EXPECT_EQ(store.GetStartPosX(), step.page);
    }
    // Drops what was reported so far, so that the comparison sees only the Enter key.
    shell.heard();
    engine::Input::keyPressed(engine::KeyEnter);
    EXPECT_EQ(shell.heard(), Log{"panel BUTTON_CLICK 2 4"});
    // The first press goes from 4 to 5, the second leaves the panel, which then no longer takes
    // keys.
    engine::Input::keyPressed(engine::KeyDown);
    engine::Input::keyPressed(engine::KeyDown);
    EXPECT_EQ(layout->GetTVTool()->GetKeyFocusGui(), control("below"));
    EXPECT_FALSE(store.IsKeyEnable());
    engine::Input::keyPressed(engine::KeyUp); // back to the lowest one
    EXPECT_EQ(layout->GetTVTool()->GetCircleFocusGui(), store.GetButton(1));
}

// The goods change while the player looks at the last one.
TEST_F(PanelLayoutTest, TheRemoteFindsBackWhenItsEntryIsGone)
{
    isForTV = true;
    ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    open("StorePanel", R"(DisX="90" DisY="100" StartXHor="10" StartYVer="5")", kEntry);
    auto& store = get<uiStorePanel>("panel");
    store.SetGoodsCount(7);
    frame();
    // Left from the first entry goes round to the last, which is the one that disappears next.
    engine::Input::keyPressed(engine::KeyLeft);
    EXPECT_EQ(layout->GetTVTool()->GetCircleFocusGui(), store.GetButton(6));
    const std::pair<int, UINT> steps[] = {{engine::KeyUp, 6},
                                          {engine::KeyUp, 4},
                                          {engine::KeyLeft, 3},
                                          {engine::KeyRight, 2},
                                          {engine::KeyDown, 1}};
    // Each round has fewer goods than the index in focus needs. Whatever the key, the first press
    // lands on the last entry that is left: with 6 goods on 5, with 4 on 3.
    for (const auto& [key, goods] : steps) {
        store.ClearStoreUI();
        store.SetGoodsCount(goods);
        frame();
        engine::Input::keyPressed(key);
        EXPECT_EQ(layout->GetTVTool()->GetCircleFocusGui(), store.GetButton(goods - 1)) << goods;
    }
    // With no entry to return to, the key has to reach the control outside the panel instead of
    // getting stuck.
    store.ClearStoreUI();
    engine::Input::keyPressed(engine::KeyDown);
    EXPECT_EQ(layout->GetTVTool()->GetKeyFocusGui(), control("below"));
}

// The emotions fill rows.
TEST_F(PanelLayoutTest, TheRemoteGoesWhereTheEyeDoes)
{
    isForTV = true;
    ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    open("EmotionPanel", R"(DisX="100" DisY="60" StartXHor="10" StartYVer="5")",
         std::string(kEntry) + R"(<GUI Type="Gui" Key="KW_CHAT_EMOTION" Res="Test.Faces"/>)");
    frame();
    // The rows are 0 1 2, 3 4 5 and 6. Right from 6 stays, since it is alone in its row, and left
    // from 3 goes round to 5 in the same row.
    const std::pair<int, UINT> steps[] = {
        {engine::KeyRight, 1}, {engine::KeyDown, 4}, {engine::KeyLeft, 3}, {engine::KeyDown, 6},
        {engine::KeyRight, 6}, {engine::KeyUp, 3},   {engine::KeyLeft, 5}};
    for (const auto& [key, focused] : steps) {
        engine::Input::keyPressed(key);
        EXPECT_EQ(layout->GetTVTool()->GetCircleFocusGui(), panel().GetButton(focused));
    }
    // Nothing stands under 5, because the last row holds only 6 at the left. The focus leaves the
    // panel and does not jump sideways.
    engine::Input::keyPressed(engine::KeyDown);
    EXPECT_EQ(layout->GetTVTool()->GetKeyFocusGui(), control("below"));
}
