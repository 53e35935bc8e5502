/*
 * Checks how the controls for tiles take their drawing parameters from a layout, and how a remote
 * control moves a frame through the hand and the melds. SeatBinderTest loads the shipped pictures
 * and fills a seat with tiles through show. SeatRemoteTest adds a layout with a button below the
 * seat and a list of melds, presses keys, and compares the framed control, the raised tile and the
 * commands that its shell wrote down. Steps within a test build on each other, since the frame
 * remembers where it was.
 */
#include "CommandName.h"
#include "LayoutTest.h"

#include "SeatBinders.h"

#include "Input.h"

// With the tiles that ship.
class SeatBinderTest : public LayoutTest
{
protected:
    void SetUp() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        LayoutTest::SetUp();
        for (const char* resources : {"../Tests/Resources/Pictures.xml", "Table.xml"})
            ASSERT_TRUE(GUI::LoadRes(resources));
    }
    template <class View> View& view(const std::string& key)
    {
        // A reference cast throws if the control is of another class, so a wrong type in the
        // layout ends the test at once.
        return dynamic_cast<View&>(*control(key));
    }
    // Values run through nine in a row and then jump to the next sixteen: from 0x11 the ninth tile
    // is 0x19, the tenth 0x21 and the thirteenth 0x24.
    static std::vector<TMAH_C> mahs(int count, BYTE first = 0x11)
    {
        std::vector<TMAH_C> records;
        for (int i = 0; i < count; ++i)
            records.push_back({static_cast<BYTE>(first + i % 9 + i / 9 * 16), 0, 0, 0, {}});
        return records;
    }
    // Replaces all tiles of a seat: no melds, a standing hand of distinct tiles, and the drawn
    // ones from 0x31 on, so they never equal a tile of the hand for the counts used here.
    void show(const std::string& key, int hand, int single, BYTE mode = PLAYER_MAHS_SHOW)
    {
        std::vector<TCOMB_C> combs;
        std::vector<TMAH_C> standing = mahs(hand), drawn = mahs(single, 0x31);
        view<PlayerMahUI>(key).SetMahs(combs, standing, drawn, mode);
    }
};

TEST_F(SeatBinderTest, TheScreenPositionSaysHowASeatIsDrawn)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="PlayerMah" Key="own"/>
  <GUI Type="PlayerMah" Key="next" Local="2" SGatherID="3" CVerArr="F"/>
  <GUI Type="PlayerMah" Key="nobody" Local="4"/>
  <GUI Type="CombMah" Key="meld" GatherID="6" VerArr="T"/>
  <GUI Type="ShowingMah" Key="played" GatherID="17"/>
  <GUI Type="CombMahList" Key="list" Res="Ui.Tray"/>
</GUI>)"));
    const auto paramOf = [&](const char* key) { return view<PlayerMahUI>(key).GetMahParam(); };
    const auto standOf = [&](const char* key) { return view<PlayerMahUI>(key).GetStandMahParam(); };
    EXPECT_EQ(paramOf("own"), (tagMahParam{1, 2, 0, 0}));
    EXPECT_EQ(standOf("own"), (tagMahParam{1, 1, 0, 0}));
    // SGatherID gives the standing tiles their 3 while the others keep 9, and CVerArr="F" turns
    // off the third value for the others while the standing ones keep 1.
    EXPECT_EQ(paramOf("next"), (tagMahParam{1, 9, 0, 1}));
    EXPECT_EQ(standOf("next"), (tagMahParam{1, 3, 1, 1}));
    // Seats count from 0 to 3, so a Local of 4 leaves the parameters at their defaults.
    EXPECT_EQ(paramOf("nobody"), tagMahParam{});
    EXPECT_EQ(view<CombMahUI>("meld").GetMahParam(), (tagMahParam{1, 6, 1, 0}));
    frame();
    EXPECT_EQ(view<ShowingMahjong>("played").GetSize(), (tagSIZE{96, 128}));
    EXPECT_EQ(view<CombMahListUI>("list").GetMahParam(), (tagMahParam{1, 2, 0, 0}));

    file(R"(<UUI Key="Main" ID="now"><UUI Key="own" Local="3" SOffset="0,7"/></UUI>)");
    ASSERT_TRUE(update("now"));
    // A new seat in an update changes both sets of parameters, not just those that the entry
    // names.
    EXPECT_EQ(paramOf("own"), (tagMahParam{1, 12, 0, 1}));
    EXPECT_EQ(standOf("own"), (tagMahParam{1, 11, 0, 1}));
}

// The own hand and the melds to choose from above a button, played with the remote.
class SeatRemoteTest : public SeatBinderTest
{
protected:
    void SetUp() override
    {
        SeatBinderTest::SetUp();
        ASSERT_TRUE(build(R"(
<GUI Key="Main">
  <GUI Type="PlayerMah" Key="seat" TV="1101"/>
  <GUI Type="Button" Key="button" TV="1201" Size="80,40" Offset="0,300"/>
  <GUI Type="CombMahList" Key="list" TV="2101" Render="F" Offset="0,400">
    <GUI Type="Button" Key="KW_BTN_COMB_LIST_CANCEL" Size="80,40"/>
  </GUI>
</GUI>)",
                          R"(TVMode="1")"));
        // The shell has to be there before a key is pressed, as the tests compare everything it
        // heard since the start.
        layout->InitShell(&shell);
        ASSERT_TRUE(update());
    }
    struct Shell : IGameShell
    {
        int Invoke(IClientUnknown*, UINT, void* record, UINT) override
        {
            const auto* event =
                static_cast<const ClientInterface::EVENT::BASIC::EventChildCmd*>(record);
            // Other commands are dropped, so that the tests can compare the whole log.
            if (event->command == GCMD_MAH_OUT || event->command == GCMD_COMB_CHOSEN ||
                event->command == GCMD_BUTTON_CLICK)
                heard.push_back(GetFormatString(
                    "%s %s %d", event->key, commandName(event->command).c_str(), event->wparam));
            return 0;
        }
        Log heard;
    };

    void press(engine::Key key, int times = 1)
    {
        for (; times > 0; --times)
            engine::Input::keyPressed(key);
    }
    GUI* framed() { return layout->GetTVTool()->GetCircleFocusGui(); }
    // The place of the framed tile, which must be the only one that is raised; -1 for none.
    int raised()
    {
        auto& seat = view<PlayerMahUI>("seat");
        int place = -1, count = 0;
        // The drawn tiles are counted after the hand: with 13 in the hand, places 0 to 12 are the
        // hand and 13 is the drawn tile.
        std::vector<MahUI*> tiles = seat.GetHandMahUI()->GetMahUIs();
        for (MahUI* mah : seat.GetDanFangUI()->GetMahUIs())
            tiles.push_back(mah);
        for (size_t i = 0; i < tiles.size(); ++i)
            if (tiles[i]->IsChoose()) {
                place = static_cast<int>(i);
                EXPECT_EQ(framed(), tiles[i]);
                ++count;
            }
        EXPECT_LE(count, 1);
        return place;
    }

    Shell shell;
};

TEST_F(SeatRemoteTest, WalksAlongTheHand)
{
    show("seat", 13, 1);
    frame(2);
    EXPECT_EQ(raised(), 0);
    press(engine::KeyLeft);
    // The row is closed to a ring. Left of place 0 comes the last tile, and three steps to the
    // right from 13 lead over 0 and 1 to 2.
    EXPECT_EQ(raised(), 13); // the tile just drawn
    press(engine::KeyRight, 3);
    EXPECT_EQ(raised(), 2);
    press(engine::KeyCentre);
    EXPECT_TRUE(shell.heard.empty()); // it isn't the player's turn
    view<PlayerMahUI>("seat").GetHandMahUI()->SetEnableOut(TRUE);
    press(engine::KeyCentre);
    EXPECT_EQ(shell.heard, (Log{"seat MAH_OUT 0"}));

    // What is framed stays up when the tiles change.
    show("seat", 13, 0);
    EXPECT_EQ(raised(), 2);
    press(engine::KeyLeft, 3);
    // Without a drawn tile the ring has 13 places, so three steps to the left from 2 lead over 1
    // and 0 to 12.
    EXPECT_EQ(raised(), 12);
    show("seat", 10, 0);
    // Place 12 is gone from a hand of 10, and the frame falls back to the last tile, 9.
    EXPECT_EQ(raised(), 9);
    show("seat", 10, 1, PLAYER_MAHS_DRAW);
    // A tile drawn at place 10 doesn't pull the frame over to itself.
    EXPECT_EQ(raised(), 9);

    press(engine::KeyDown);
    EXPECT_EQ(raised(), -1);
    EXPECT_EQ(framed(), control("button"));
    press(engine::KeyUp);
    // The seat remembers its place while the frame is on the button.
    EXPECT_EQ(raised(), 9);

    // It turns out to be wild and goes to the front of the hand.
    std::vector<TCOMB_C> combs;
    std::vector<TMAH_C> hand = mahs(10), drawn = mahs(1, 0x31);
    // This is the framed tile, at place 9.
    hand.back().joker = 1;
    view<PlayerMahUI>("seat").SetMahs(combs, hand, drawn, PLAYER_MAHS_JOKERS);
    // Leaves time for the tiles to finish moving before the place is compared.
    frame(200);
    EXPECT_EQ(raised(), 9);
}

// Meanwhile the focus is elsewhere. It comes back to the last tile.
TEST_F(SeatRemoteTest, WaitsForTheDealAndTheSort)
{
    show("seat", 13, 0);
    frame(2);
    for (const BYTE mode : {PLAYER_MAHS_DEAL, PLAYER_MAHS_SORT}) {
        show("seat", 13, 0, mode);
        // A key pressed while the tiles move must not bring the frame back to one of them.
        press(engine::KeyRight);
        frame(10);
        EXPECT_EQ(framed(), control("button"));
        EXPECT_EQ(raised(), -1);
        // The movement has to end before the next mode starts another, and before the seat gets
        // the focus again below.
        frame(200);
    }
    layout->GetTVTool()->SetKeyFocusGui(control("seat"));
    EXPECT_EQ(raised(), 12);
}

TEST_F(SeatRemoteTest, WalksAlongTheMelds)
{
    auto& list = view<CombMahListUI>("list");
    for (int i = 0; i < 3; ++i)
        list.AddListItem({mahs(3), {}, {}, -1, 1}, 0);
    list.SetRender(TRUE);
    frame(2);
    // The list takes the frame as soon as it shows, and begins with the item added last.
    EXPECT_EQ(framed(), list.GetItemUI(2));
    press(engine::KeyLeft, 2);
    EXPECT_EQ(framed(), list.GetItemUI(0));
    press(engine::KeyCentre);
    EXPECT_EQ(shell.heard, (Log{"list COMB_CHOSEN 33", "list COMB_CHOSEN 36"}));
    press(engine::KeyLeft);
    // The button to cancel is the next stop to the left of the first meld, and the way back leads
    // to that meld again.
    EXPECT_EQ(framed(), control("KW_BTN_COMB_LIST_CANCEL"));
    press(engine::KeyCentre);
    // The log still holds the two reports from above, so only the newest entry is compared.
    EXPECT_EQ(shell.heard.back(), "KW_BTN_COMB_LIST_CANCEL BUTTON_CLICK 1");
    press(engine::KeyRight);
    EXPECT_EQ(framed(), list.GetItemUI(0));
}
