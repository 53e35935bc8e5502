/*
 * Runs rows of cards, a drag control and a list of cards from small layouts and compares codes,
 * places and reported commands with exact values. showRows builds three rows; a test then changes
 * them by calls or touches, lets frames pass and reads codes, places or shell.heard(), which also
 * empties the report. Cards slide, so their places are final only after enough frames, for which
 * land waits. CardSurvivalTest plays one fixed scenario over and over and does something drastic
 * inside one command after the other.
 */
#include "ReportingTest.h"

#include "CardBinders.h"

#include "Files.h"
#include "Input.h"

namespace {

using Codes = std::vector<BYTE>;

} // namespace

// Cards of group 0 are 40 x 60, those of group 1 are 20 x 30.
class CardControlTest : public ReportingTest
{
protected:
    void SetUp() override
    {
        ReportingTest::SetUp();
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        CardConfig::SetCardProperty(0, {.shadows = "Test.Dot",
                                        .surface = "Test.Cards",
                                        .checked = "",
                                        .overlay = "",
                                        .glowBox = "Test.Dot"});
        CardConfig::SetCardProperty(1, {.shadows = "",
                                        .surface = "Test.SmallCards",
                                        .checked = "",
                                        .overlay = "",
                                        .glowBox = ""});
        // 55 frames that show the same piece of the picture: the tests look at codes and places,
        // not at what is painted.
        animate("Cards", R"(size="40,60")", Log(55, R"(texrange="0,0,40,60")"));
        animate("SmallCards", R"(size="20,30")", Log(55, R"(texrange="0,0,20,30")"));
    }

    // The attributes go to "row" alone, those for root to the layout as a whole. "table" has the
    // small cards of group 1, which matters for flights between the two.
    void showRows(const std::string& attributes = "", const std::string& root = "")
    {
        show(R"(<GUI Key="Main">
  <GUI Type="PlayCard" Key="row" Offset="100,300" )" +
                 attributes + R"( DragGui="drag" TV="1101"/>
  <GUI Type="PlayCard" Key="table" Offset="100,100" DefGroupID="1"/>
  <GUI Type="PlayCard" Key="other" Offset="500,100"/>
  <GUI Type="DragCard" Key="drag" Render="F"/>
  <GUI Type="Button" Key="below" TV="1201" Size="40,20" Offset="100,500"/>
</GUI>)",
             root);
        // Drops what building the layout reported, so that a test starts with an empty report.
        shell.heard();
    }
    uiPlayCards& row(const char* key = "row") { return get<uiPlayCards>(key); }
    static Codes codes(uiPlayCards& row)
    {
        Codes codes;
        row.GetCards(codes);
        return codes;
    }
    static Codes checked(uiPlayCards& row)
    {
        Codes codes;
        row.GetCheckedCards(codes);
        return codes;
    }
    // Gives "x,y " for each card, relative to its row. In most tests y is 20 for a card at rest
    // and 0 for a checked one, which stands higher.
    static std::string places(const uiPlayCards& row)
    {
        std::string text;
        for (const uiCard* card : row.GetCardPtrs())
            text += GetFormatString("%d,%d ", card->GetStartPosX(), card->GetStartPosY());
        return text;
    }
    void tapCard(size_t index)
    {
        // Cards overlap and show a strip of 20 pixels, so 5 from the left edge hits this card and
        // not its neighbour. 30 down is on the card whether it is raised or not.
        const tagPOINT corner = row().GetCardPtrs()[index]->GetWorldPos();
        const engine::Point at = CBaseSprite::getPoint(tagPOINT{corner.x + 5, corner.y + 30});
        down(at.x, at.y);
        up(at.x, at.y);
        frame(12);
    }
    // Until nothing moves any more. Gives the frames that it took.
    int land()
    {
        const auto moves = [this] {
            for (const char* key : {"row", "table", "other"})
                for (const uiCard* card : row(key).GetCardPtrs())
                    if (card->IsSliding())
                        return true;
            return false;
        };
        int frames = 0;
        // The limit ends the loop if a card never comes to rest; a test that compares the result
        // then sees 1000.
        for (; moves() && frames < 1000; ++frames)
            frame();
        return frames;
    }
};

TEST_F(CardControlTest, GroupsOfTheAppearance)
{
    // 257 does not fit a BYTE and arrives as 257 - 256 = 1. The Next element with the id 1 does
    // not replace the "a" of that group.
    write("groups.xml", R"(<Any><Other/><!-- x -->
  <CardGroup GroupID="257" ResSurface="a"/><Next GroupID="1" ResSurface="b"/>
  <CardGroup GroupID="2" ResGlowBox="c"/><CardGroup GroupID=""/><CardGroup GroupID="3"/></Any>)");
    testing::internal::CaptureStdout();
    std::map<BYTE, uiCardProperty> groups;
    EXPECT_FALSE(ReadCardGroups(path("missing.xml"), groups));
    // Reading ends at the group with the empty id and gives FALSE. Groups 1 and 2 before it stay
    // in the map, group 3 after it is missing.
    EXPECT_FALSE(ReadCardGroups(path("groups.xml"), groups));
    const std::string log = testing::internal::GetCapturedStdout();
    EXPECT_NE(log.find("[CARD_LOG]Load Card Prop Error : No GroupID ! "), std::string::npos) << log;
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(groups.at(1).surface, "a");
    EXPECT_EQ(groups.at(2).glowBox, "c");
}

TEST_F(CardControlTest, ARowShowsItsCards)
{
    showRows();
    row().SetCards({3, 0, 55, 7, 200}, TRUE);
    // The 200 is no card and becomes 0, while 55 is still kept.
    EXPECT_EQ(codes(row()), (Codes{3, 0, 55, 7, 0}));
    // Five cards 20 apart are 4 * 20 + 40 = 120 wide. The height is 60 for a card and 20 for
    // raising it.
    EXPECT_EQ(place("row"), "100,300 120x80");
    EXPECT_EQ(places(row()), "0,20 20,20 40,20 60,20 80,20 ");
    const Codes wanted{7, 9, 3};
    // No card has the 9, so two are checked, not three.
    EXPECT_EQ(row().SetCheckedCards(wanted.data(), 3), 2u);
    land();
    EXPECT_EQ(places(row()), "0,0 20,20 40,20 60,0 80,20 ");
    Codes between;
    row().GetCheckedCardsEx(between);
    // From the first checked card to the last one, with the unchecked 0 and 55 between them.
    EXPECT_EQ(between, (Codes{3, 0, 55, 7}));

    // There is no 9, so the first card goes for it.
    EXPECT_EQ(row().DeleteCards({7, 9}, TRUE), 2u);
    EXPECT_EQ(codes(row()), (Codes{0, 55, 0}));
    land();
    // Both checked cards, 3 and 7, are gone, so nothing stands raised; the rest closed up to the
    // left.
    EXPECT_EQ(places(row()), "0,20 20,20 40,20 ");
    EXPECT_EQ(row().SetCards({}, TRUE), 0u);
    EXPECT_EQ(codes(row()), Codes());
}

// What a card was before does not show when it comes out of the pool.
TEST_F(CardControlTest, UsedCardsAreAsGoodAsNew)
{
    showRows(R"(LineLimit="5" FlyStyle="3")");
    row().SetCards({1, 2}, TRUE);
    // The sort and the flight of the row to itself give the cards suits, an order and a motion, of
    // which the next SetCards may show nothing.
    row().SortUpCards({{}, {1, 2}});
    row().FlyCards({{{1, 2}, {}, {3, 4}, &row(), 0}}, uiPlayCards::FLY_BY_MODE);
    frame(20);
    row().SetCards({1, 2, 3}, TRUE);
    EXPECT_EQ(places(row()), "0,20 20,20 40,20 ");
    for (uiCard* card : row().GetCardPtrs())
        EXPECT_TRUE(card->GetChildByIndex(1)->IsVisible());
}

TEST_F(CardControlTest, ATapChecksACard)
{
    showRows();
    row().SetCards({3, 4, 5}, TRUE);
    tapCard(1);
    // The numbers are the index of the card and its new state. Only the last report counts here,
    // since SetCards reports too.
    EXPECT_EQ(shell.heard().back(), "row CARD_CLICK 1 1");
    EXPECT_EQ(places(row()), "0,20 20,0 40,20 ");
    tapCard(1);
    EXPECT_EQ(shell.heard().back(), "row CARD_CLICK 1 0");
    EXPECT_EQ(places(row()), "0,20 20,20 40,20 ");
}

TEST_F(CardControlTest, ASweepChecksCards)
{
    showRows();
    row().SetCards({1, 2, 3, 4, 5, 6}, TRUE);
    shell.heard();
    const auto sweep = [this](float from, float to) {
        down(from, 350);
        frame();
        move(to, 350);
        frame();
        up(to, 350);
        frame(12);
        return shell.heard();
    };
    // 125 lies on the card at (125 - 100) / 20 = 1 and 165 on the one at 3, so 2, 3 and 4 get
    // checked. One report stands for the whole sweep.
    EXPECT_EQ(sweep(125, 165), Log{"row CARDS_BANDED 0 0"});
    EXPECT_EQ(checked(row()), (Codes{2, 3, 4}));
    // Backwards, over one that is not checked yet.
    EXPECT_EQ(sweep(185, 145), Log{"row CARDS_BANDED 0 0"});
    EXPECT_EQ(checked(row()), (Codes{2, 3, 4, 5}));
    EXPECT_EQ(sweep(145, 165), Log{"row CARDS_BANDED 0 0"});
    // Both cards under this sweep were checked, so it takes the check away. If at least one is
    // unchecked, as in the sweep before, all of them get checked.
    EXPECT_EQ(checked(row()), (Codes{2, 5}));
    // The last card is not covered and shows its full 40 pixels, so 205 and 230 both lie on index
    // 5.
    EXPECT_EQ(sweep(205, 230), Log{"row CARD_CLICK 5 1"}); // one card: a tap
    EXPECT_EQ(sweep(105, 112), Log{"row CARD_CLICK 0 1"});
}

TEST_F(CardControlTest, CheckedCardsAreDraggedOut)
{
    showRows();
    row().SetCards({1, 2, 3, 4}, TRUE);
    tapCard(1);
    tapCard(2);
    shell.heard();
    const auto drag = [this](float y) {
        down(125, 340);
        frame();
        move(300, y);
        frame();
        move(310, y);
        EXPECT_TRUE(control("drag")->IsVisible());
        // Two cards are 20 + 40 = 60 wide. The finger holds them in the middle of the lower edge:
        // 310 - 30 = 280, and y - 60.
        EXPECT_EQ(place("drag"), GetFormatString("280,%d 60x60", static_cast<int>(y) - 60));
        up(310, y);
        frame(12);
        return shell.heard();
    };
    // Upwards out of the row counts as a drop. The drag control then stays where it is until
    // FlyDragCards puts it away.
    EXPECT_EQ(drag(200), Log{"row CARDS_DROPPED 0 0"});
    EXPECT_TRUE(control("drag")->IsVisible());
    EXPECT_TRUE(row().FlyDragCards(1));
    EXPECT_FALSE(control("drag")->IsVisible());

    // Downwards is no drop: nobody is told, and the drag control hides itself. It ends at 300 - 30
    // = 270 and 500 - 60 = 440, the place that belongs to the first move.
    EXPECT_EQ(drag(500), Log());
    EXPECT_FALSE(control("drag")->IsVisible());
    EXPECT_EQ(place("drag"), "270,440 60x60");

    // A row that must not be touched any more forgets the finger.
    down(125, 340);
    row().SetCapture(FALSE);
    frame();
    row().SetCapture(TRUE);
    move(300, 200);
    frame();
    EXPECT_FALSE(control("drag")->IsVisible());
    up(300, 200);

    // New cards end the drag, and nobody takes that for a drop.
    down(125, 340);
    move(300, 200);
    frame();
    row().SetCards({1}, TRUE);
    EXPECT_FALSE(control("drag")->IsVisible());
    up(300, 200);
    frame();
    // The report holds the new size and no CARDS_DROPPED, although the finger was let go far above
    // the row.
    EXPECT_EQ(shell.heard(), Log{"row CARDS_SIZE 0 0"});
}

TEST_F(CardControlTest, CardsMakeRoomForTheOneUnderTheFinger)
{
    showRows(R"(ColsSpacing="12" MaxColsSpacing="30" WidenCols="3" MinColsSpacing="8")");
    row().SetCards(Codes(12, 1), TRUE);
    const std::string before = places(row());
    tapCard(6);
    // The 11 gaps were 12 each. Now they lie between the 8 of MinColsSpacing and the 30 of
    // MaxColsSpacing, widest next to the checked card, and still add up to 132, so the row keeps
    // its width.
    EXPECT_EQ(places(row()), "0,20 8,20 16,20 24,20 33,20 42,20 72,0 90,20 108,20 116,20 124,20 "
                             "132,20 ");
    row().ArrangePositionByCards(TRUE, TRUE);
    tapCard(6);
    row().ArrangePositionByCards(TRUE, TRUE);
    // Once the card is unchecked, arranging gives back the even gaps to the pixel; nothing of the
    // rounding in 33 and 42 remains.
    EXPECT_EQ(places(row()), before);
}

TEST_F(CardControlTest, CardsFlyToOtherRows)
{
    showRows(R"(FlyMode="13")");
    row().SetCards({1, 2, 3, 4, 5, 6, 7, 8}, TRUE);
    tapCard(3);
    shell.heard();
    uiPlayCards& table = row("table");
    const tagPOINT from = row().GetCardPtrs()[3]->GetWorldPos();
    // There is no 9: some other card turns into it.
    EXPECT_TRUE(row().FlyCards({{{4, 9}, {}, {}, &table, 7}, {{5, 6}, {}, {}, nullptr, 0}}, 0));
    EXPECT_EQ(codes(table), (Codes{4, 9}));
    // 4 left, 1 turned into the 9, and 5 and 6 vanished, because their flight has no target.
    EXPECT_EQ(codes(row()), (Codes{2, 3, 7, 8}));
    // The card belongs to the table at once but still stands where it left. It already has the
    // table's size of 20, and the scale of 40 / 20 = 2 lets it start as large as it was.
    EXPECT_EQ(table.GetCardPtrs()[0]->GetWorldPos(), from);
    EXPECT_EQ(table.GetCardPtrs()[0]->GetGuiW(), 20);
    EXPECT_EQ(table.GetCardPtrs()[0]->GetSlowOwner(), &table);
    EXPECT_EQ(table.GetCardPtrs()[0]->GetSlowScale(), 2);
    shell.heard();
    EXPECT_EQ(land(), 10);
    EXPECT_EQ(places(table), "0,20 20,20 ");
    EXPECT_EQ(places(row()), "0,20 20,20 40,20 60,20 ");
    // One end for the whole flight with its id. The flight without a target reports none.
    EXPECT_EQ(shell.heard(), Log{"table CARDS_FLY_END 0 7"});

    // A flight without cards still reports its end, so whoever waits for the 8 does not wait in
    // vain.
    EXPECT_TRUE(row().FlyCards({{{}, {}, {}, &table, 8}}, 0));
    land();
    EXPECT_EQ(shell.heard().back(), "table CARDS_FLY_END 0 8");

    // Who waits for a flight hears of it before the next one counts.
    table.SetNotifyID(5);
    table.SetNotifyID(7);
    EXPECT_EQ(shell.heard(), Log{"table CARDS_FLY_END 0 5"});
    EXPECT_EQ(table.GetNotifyID(), 7);
    // Arranging settles the 7 that is still open, though no card flew for it.
    table.ArrangePositionByCards(TRUE, TRUE);
    EXPECT_EQ(shell.heard().back(), "table CARDS_FLY_END 0 7");
}

// The row gets smaller and stays in the middle of the screen.
TEST_F(CardControlTest, CardsCloseUpFromWhereTheyStand)
{
    showRows(R"(HorAlign="CENTEREX")");
    row().SetCards({1, 2, 3, 4, 5}, TRUE);
    const tagPOINT before = row().GetCardPtrs()[4]->GetWorldPos();
    row().FlyCards({{{1, 2}, {}, {}, &row("table"), 0}}, 0);
    const uiCard* last = row().GetCardPtrs()[2];
    // The row has shrunk already, yet the card must not jump: it keeps its place on the screen and
    // slides from there.
    EXPECT_EQ(last->GetWorldPos(), before);
    land();
    // The row went from 120 to 80 wide, so its left edge moved 20 to the right. The last card
    // stands at 40 in it instead of 80: 20 - 40 = -20.
    EXPECT_EQ(last->GetWorldPos().x, before.x - 20);
}

TEST_F(CardControlTest, FlyModesSayWhenEachCardLeaves)
{
    struct Mode
    {
        const char* mode;
        std::vector<UINT> steps; // of the four cards for each of two rows, wait and slide together
    };
    // The slide takes 10, the rest is waiting. In 1 the second row starts 4 later; in 2 the cards
    // of a row follow each other by 1; in 3 this runs on through both rows. In 12 they leave in
    // pairs, 4 apart. In 23 the fourth card leaves 6 after the first three, and the second row 8
    // after the first.
    const Mode modes[] = {
        {"0", {10, 10, 10, 10, 10, 10, 10, 10}},  {"1", {10, 10, 10, 10, 14, 14, 14, 14}},
        {"2", {11, 12, 13, 14, 11, 12, 13, 14}},  {"3", {11, 12, 13, 14, 15, 16, 17, 18}},
        {"12", {10, 10, 14, 14, 10, 10, 14, 14}}, {"23", {10, 10, 10, 16, 18, 18, 18, 24}},
    };
    for (const Mode& mode : modes) {
        showRows(GetFormatString(R"(FlyMode="%s")", mode.mode));
        row().SetCards({1, 2, 3, 4, 5, 6, 7, 8}, TRUE);
        row().FlyCards(
            {{{1, 2, 3, 4}, {}, {}, &row("table"), 0}, {{5, 6, 7, 8}, {}, {}, &row("other"), 0}},
            0);
        std::vector<UINT> steps;
        for (const char* key : {"table", "other"})
            for (const uiCard* card : row(key).GetCardPtrs())
                steps.push_back(card->CountPathPoint(nullptr));
        EXPECT_EQ(steps, mode.steps) << mode.mode;
    }
    // Equal bounds leave one possible duration, which makes the number of frames certain.
    showRows(R"(FlyMode="4" MinFlyRate="5" MaxFlyRate="5")");
    row().SetCards({1}, TRUE);
    row().FlyCards({{{1}, {}, {}, &row("table"), 0}}, 0);
    EXPECT_EQ(land(), 5);
}

TEST_F(CardControlTest, CardsAreShownOneByOne)
{
    showRows();
    uiPlayCards& other = row("other");
    row().SetCards({1, 2, 3, 4}, TRUE);
    shell.heard();
    row().FlyCards({{{1, 2, 3, 4}, {2, 0, 3, 1}, {}, &other, 5}}, uiPlayCards::FLY_UP);
    frame(70);
    // The order gives the new place of each card: 1 goes to place 2, 2 to 0, 3 to 3 and 4 to 1,
    // which reads 2, 4, 1, 3.
    EXPECT_EQ(codes(other), (Codes{2, 4, 1, 3}));
    EXPECT_EQ(places(other), "0,0 20,0 40,0 60,0 ");
    Log said = shell.heard();
    // Size reports from either row may come in between and are not the point here; the order of
    // the others is.
    std::erase_if(said, [](const std::string& text) { return text.ends_with("CARDS_SIZE 0 0"); });
    EXPECT_EQ(said, (Log{"other CARDS_SORT_STEP 0 5", "other CARDS_SORT_STEP 1 5",
                         "other CARDS_SORT_STEP 2 5", "other CARDS_SORT_STEP 3 5",
                         "other CARDS_FLY_END 0 5"}));

    // Again in another order; one that fits nothing changes nothing.
    EXPECT_TRUE(other.SortUpCards({{3, 2, 1, 0}, {}}));
    frame(70);
    EXPECT_EQ(codes(other), (Codes{3, 1, 4, 2}));
    // Place 0 comes twice and 9 is outside of the row, so the order is refused as a whole.
    other.SortUpCards({{0, 0, 9, 1}, {}});
    EXPECT_EQ(codes(other), (Codes{3, 1, 4, 2}));
}

TEST_F(CardControlTest, AFullLineFitsTheScreen)
{
    // A line of 11 cards has 10 gaps. The gap is worked out for a full line, so two cards stand as
    // far apart as eleven would.
    showRows(R"(ToScreenSpacing="40" LineLimit="11")");
    row().SetCards({1, 2}, TRUE);
    EXPECT_EQ(places(row()), "0,20 88,20 "); // (960 - 40 - 40) / 10
}

TEST_F(CardControlTest, AListOffersStripsOfCards)
{
    show(R"(<GUI Key="Main"><GUI Type="CardsList" Key="list" HorAlign="RR" DisY="80">
  <GUI Type="Button" Key="KW_CARDS_LIST_CLOSE" Size="20,20" HorAlign="RR"/>
  <GUI Type="BMText" Key="KW_CARDS_LIST_NAME_TEXT" Size="50,20" Offset="0,5"/>
</GUI></GUI>)");
    auto& list = get<uiCardsList>("list");
    list.AppendOneItem({1, 2, 3}, "three", 31);
    list.AppendOneItem({1}, "one", -1);
    // Two strips of DisY 80 make a height of 160. The list keeps to the right edge as it grows,
    // 960 - 100 = 860, and the close button keeps to the list's, 100 - 20 = 80.
    EXPECT_EQ(place("list"), "860,0 100x160");
    EXPECT_EQ(place("KW_CARDS_LIST_CLOSE"), "80,0 20x20");
    shell.heard();

    // The strip is found by height: 120 lies between 80 and 160. Its value of -1 comes back in the
    // report, and the choice closes the list.
    down(875, 120); // the second strip
    up(875, 120);
    EXPECT_EQ(shell.heard(), Log{"list CARDS_CHOSEN -1 0"});
    EXPECT_FALSE(list.IsVisible());

    const UINT parts = list.GetChildTotal();
    list.ClearItems();
    list.AppendOneItem({5, 6}, "two", 2);
    // One strip after two gives the same number of children, so cleared strips stay in the list
    // and are used again.
    EXPECT_EQ(list.GetChildTotal(), parts) << "it grows with each use";
    list.SetRender(TRUE);
    down(875, 120); // nothing there any more
    up(875, 120);
    EXPECT_TRUE(list.IsVisible());
    tap(control("KW_CARDS_LIST_CLOSE"));
    EXPECT_FALSE(list.IsVisible());
}

TEST_F(CardControlTest, TheRemoteWalksAlongTheCards)
{
    ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    showRows("", R"(TVMode="1")");
    row().SetCards({1, 2, 3, 4}, TRUE);
    uiTVTool& tool = *layout->GetTVTool();
    tool.SetKeyFocusGui(control("row"));
    // Which card glows, as a number for each.
    const auto glows = [this] {
        std::string text;
        // The child at index 4 is the glow; it counts as on while its alpha is above 0.
        for (const uiCard* card : row().GetCardPtrs())
            text += card->GetChildByIndex(4)->GetAlpha() > 0 ? '1' : '0';
        return text;
    };
    EXPECT_EQ(glows(), "1000");
    engine::Input::keyPressed(engine::KeyLeft);
    // Left of the first card comes the last one; further down, right of the last comes the first.
    EXPECT_EQ(glows(), "0001");
    shell.heard();
    engine::Input::keyPressed(engine::KeyCentre);
    EXPECT_EQ(shell.heard(), Log{"row CARD_CLICK 3 1"});
    row().SetCards({1, 2, 3}, TRUE);
    // The focus was on index 3, which is gone, so it falls back to the last card there is.
    EXPECT_EQ(glows(), "001");
    engine::Input::keyPressed(engine::KeyRight);
    EXPECT_EQ(glows(), "100");
    engine::Input::keyPressed(engine::KeyDown);
    // Down leaves the row: its glow goes out, and the button below takes the focus.
    EXPECT_EQ(glows(), "000");
    EXPECT_EQ(tool.GetKeyFocusGui(), control("below"));
}

// The host changes everything in the middle of any command.
class CardSurvivalTest : public CardControlTest
{
protected:
    struct Shell : IGameShell
    {
        int Invoke(IClientUnknown*, UINT, void*, UINT) override
        {
            // Compared after counting, so an at of 0 does nothing. The action raises commands
            // itself, but the count is past at by then, so it runs once until heard is set back.
            if (++heard == at)
                action();
            return 0;
        }
        int heard = 0;
        int at = 0;
        std::function<void()> action;
    };

    void open()
    {
        ASSERT_TRUE(build(R"(<GUI Key="Main">
  <GUI Type="PlayCard" Key="row" Offset="100,300" DragGui="drag" FlyMode="13" LineLimit="9"/>
  <GUI Type="PlayCard" Key="table" Offset="100,100"/>
  <GUI Type="DragCard" Key="drag" Render="F"/>
  <GUI Type="CardsList" Key="list" Offset="500,100"/>
</GUI>)"));
        layout->InitShell(&listener);
        ASSERT_TRUE(update());
    }
    // Looks the control up anew for each use and does nothing if it is gone, since the action may
    // have removed it or the whole layout.
    template <class Control> void with(const char* key, std::function<void(Control&)> call)
    {
        if (auto* control = dynamic_cast<Control*>(layout->FindGui(key)))
            call(*control);
    }
    void fly(BYTE kind)
    {
        with<uiPlayCards>("row", [&](uiPlayCards& row) {
            // May be null after an action; the cards then fly to nowhere.
            auto* table = dynamic_cast<uiPlayCards*>(layout->FindGui("table"));
            row.FlyCards({{{1, 2}, {1, 0}, {}, table, 3}, {{3}, {}, {}, table, 4}}, kind);
        });
        frame(50);
    }
    void play()
    {
        with<uiPlayCards>("row", [](uiPlayCards& row) { row.SetCards(Codes(9, 1), TRUE); });
        with<uiCardsList>("list", [](uiCardsList& list) { list.AppendOneItem({1, 2}, "", 1); });
        // A tap on a card, a sweep over three, a drag up out of the row and a tap on the list's
        // strip.
        const float touches[][4] = {
            {105, 350, 105, 350}, {125, 350, 165, 350}, {125, 340, 300, 200}, {515, 120, 515, 120}};
        for (const auto& [x1, y1, x2, y2] : touches) {
            down(x1, y1);
            frame();
            move(x2, y2);
            frame(2);
            up(x2, y2);
            frame(12);
        }
        fly(uiPlayCards::FLY_BY_MODE);
        fly(uiPlayCards::FLY_UP);
    }

    Shell listener;
};

TEST_F(CardSurvivalTest, TheHostMayDoAnythingAtAnyCommand)
{
    open();
    play();
    // The first run has no action and just counts the commands, which tells the loops below how
    // far at has to go.
    const int commands = std::exchange(listener.heard, 0);
    // Keeps the scenario from shrinking unnoticed: with few commands the loops would hardly try
    // anything.
    ASSERT_GT(commands, 20);
    // New cards, a flight with frames inside the command, releasing the layout, building another
    // one, and deleting the root control.
    const std::function<void()> actions[] = {
        [this] { with<uiPlayCards>("row", [](uiPlayCards& row) { row.SetCards({5}, TRUE); }); },
        [this] { fly(uiPlayCards::FLY_UP); },
        [this] { layout->ReleaseCfgUI(); },
        [this] { open(); },
        [this] { delete layout->GetBinder()->GetGui(); },
    };
    for (const auto& action : actions) {
        listener.action = action;
        for (listener.at = 1; listener.at <= commands; ++listener.at) {
            // Builds again what the last action destroyed. Setting heard back has to come after
            // it, as opening can raise commands too. Beyond the checks in open, a round passes if
            // it comes to its end.
            open();
            listener.heard = 0;
            play();
        }
    }
}
