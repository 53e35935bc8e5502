/*
 * Checks rows of cards on a running scene: their contents, the slides, spacing, selection by a
 * sweep, and flights from one row to another. The fixture sets up two card groups and two empty
 * rows, and tests step frames because cards move and turn over time. The largest test applies
 * random operations to a row and to a plain list and compares them after each one. The others
 * follow single behaviours, often by interfering while cards are still under way.
 */
#include "PlayCards.h"

#include "BaseFunc.h"
#include "PictureTest.h"

#include <algorithm>
#include <random>

namespace {

using Codes = std::vector<BYTE>;

struct Card
{
    BYTE code;
    bool checked = false;

    // Compares code and mark together; the model test relies on it both to find cards and to
    // compare whole rows.
    bool operator==(const Card&) const = default;
    // Used by GoogleTest in failure messages. The code is turned into an int, since a BYTE would
    // be printed as a character.
    friend void PrintTo(const Card& card, std::ostream* out)
    {
        *out << int{card.code} << (card.checked ? " checked" : "");
    }
};

} // namespace

// Cards of group 5 are 40 x 60, those of group 6 are 20 x 30.
class CardRowTest : public PictureTest
{
protected:
    void SetUp() override
    {
        PictureTest::SetUp();
        animate("RowCards", R"(size="40,60")", Log(55, R"(texrange="0,0,40,60")"));
        animate("SmallRowCards", R"(size="20,30")", Log(55, R"(texrange="0,0,20,30")"));
        // One property object serves both groups: it is registered under 5, its surface is
        // changed, and it is registered again under 6.
        uiCardProperty look;
        look.surface = "Test.RowCards";
        CardConfig::SetCardProperty(5, look);
        look.surface = "Test.SmallRowCards";
        CardConfig::SetCardProperty(6, look);
        row = addRow(300);
        other = addRow(100);
    }
    uiPlayCards* addRow(LONG y)
    {
        auto* made = new uiPlayCards;
        made->Create("row", 10, 10, nullptr, nullptr);
        root->AppendChild(made, 100, y);
        made->SetGroupID(5, FALSE);
        return made;
    }
    static Codes codes(uiPlayCards& row)
    {
        Codes codes;
        row.GetCards(codes);
        return codes;
    }
    // Steps frames until the card rests and gives the distance covered in each. The length of the
    // result is the number of frames the slide took, and a card at rest gives an empty list.
    std::vector<LONG> steps(uiCard& card)
    {
        std::vector<LONG> steps;
        for (LONG from = card.GetStartPosX(); card.IsSliding(); from = card.GetStartPosX()) {
            frame();
            steps.push_back(card.GetStartPosX() - from);
        }
        return steps;
    }

    uiPlayCards* row = nullptr;
    uiPlayCards* other = nullptr;
};

// Any operations in any order, beside a plain list of what should be there.
TEST_F(CardRowTest, ARowHasTheCardsThatItWasGiven)
{
    std::vector<Card> model;
    // A fixed seed, so a failing round comes back at the same number.
    std::mt19937 random(7);
    const auto draw = [&random](UINT end) { return static_cast<UINT>(random() % end); };
    const auto drawCodes = [&draw] {
        // None to three codes out of only six values, so equal cards and empty requests are
        // frequent.
        Codes codes(draw(4));
        std::ranges::generate(codes, [&draw] { return static_cast<BYTE>(1 + draw(6)); });
        return codes;
    };
    const auto made = [](const Codes& codes) {
        std::vector<Card> cards;
        for (const BYTE code : codes)
            cards.push_back({code});
        return cards;
    };
    const auto find = [&model](BYTE code, bool checked) {
        return std::ranges::find(model, Card{code, checked});
    };
    // The first card with each code; then as many others.
    const auto erase = [&model](const Codes& codes, bool lastOfOthers) {
        // With cards 1, 2, 2 and the codes 2 and 5, the first 2 goes, and the missing 5 costs one
        // more card: the 1 when taken from the start, the other 2 when taken from the end.
        size_t missing = 0;
        for (const BYTE code : codes) {
            const auto card = std::ranges::find(model, code, &Card::code);
            if (card == model.end())
                ++missing;
            else
                model.erase(card);
        }
        // Asking for more cards than are left just empties the row.
        missing = std::min(missing, model.size());
        const auto from = lastOfOthers ? model.end() - static_cast<LONG>(missing) : model.begin();
        model.erase(from, from + static_cast<LONG>(missing));
    };
    for (int round = 0; round < 2000; ++round) {
        const Codes some = drawCodes();
        const UINT count = draw(4);
        const std::vector<Card> cards = made(some);
        const size_t before = model.size();
        // Above 20 cards only setting and clearing remain, which keeps the row short.
        const UINT operation = draw(model.size() > 20 ? 2 : 13);
        SCOPED_TRACE(GetFormatString("round %d, operation %d", round, operation));
        switch (operation) {
        case 0:
            model = cards;
            EXPECT_EQ(row->SetCards(some, TRUE), some.size());
            break;
        case 1:
            model.clear();
            EXPECT_EQ(row->DeleteAllCards(TRUE), before);
            break;
        case 2:
        case 3:
            // Front cards are added at the end of the list and back cards at its start.
            model.insert(model.end(), cards.begin(), cards.end());
            EXPECT_EQ(row->AddFrontCards(some, TRUE), some.size());
            break;
        case 4:
        case 5:
            model.insert(model.begin(), cards.begin(), cards.end());
            EXPECT_EQ(row->AddBackCards(some, TRUE), some.size());
            break;
        case 6:
            // For deleting, the sides are the other way round: the front is the start of the list
            // and the back its end.
            model.erase(model.begin(), model.begin() + std::min<LONG>(count, before));
            EXPECT_EQ(row->DeleteFrontCards(count, TRUE), before - model.size());
            break;
        case 7:
            model.erase(model.end() - std::min<LONG>(count, before), model.end());
            EXPECT_EQ(row->DeleteBackCards(count, TRUE), before - model.size());
            break;
        case 8:
            std::erase_if(model, [](const Card& card) { return card.checked; });
            EXPECT_EQ(row->DeleteCheckedCards(TRUE), before - model.size());
            break;
        case 9:
            erase(some, false);
            EXPECT_EQ(row->DeleteCards(some, TRUE), before - model.size());
            break;
        case 10:
            erase(some, true);
            EXPECT_EQ(row->DeleteForceCards(some, TRUE), before - model.size());
            break;
        case 11: {
            // A new selection replaces the old one.
            for (Card& card : model)
                card.checked = false;
            UINT checked = 0;
            for (const BYTE code : some)
                if (const auto card = find(code, false); card != model.end())
                    checked += card->checked = true;
            EXPECT_EQ(row->SetCheckedCards(some), checked);
            break;
        }
        case 12: {
            // By way of another row. A checked card is taken before an equal one.
            const BYTE code = static_cast<BYTE>(1 + draw(6));
            auto card = find(code, true);
            if (card == model.end())
                card = find(code, false);
            // When the row has no card with this code, its first card is taken and becomes one.
            // From 1, 3 with code 5 the row ends as 3, 5.
            if (card == model.end())
                card = model.begin();
            // An empty row gives null here, and the other row must then stay empty.
            other->AddCardPtr(row->PickCardPtr(code, TRUE, FALSE), TRUE);
            EXPECT_EQ(other->CountCards(), model.empty() ? 0u : 1u);
            EXPECT_EQ(row->AddCardPtr(other->GetNextCard(nullptr), TRUE), !model.empty());
            if (model.empty())
                break;
            // Copied before the erase, which makes the iterator invalid. The card keeps its mark
            // on the way through the other row.
            const Card moved{code, card->checked};
            model.erase(card);
            model.push_back(moved);
            frame(12); // it turns into another card when it lands
            break;
        }
        }
        // Mostly a single frame, so the next operation meets cards that are still sliding. Every
        // sixteenth round waits long enough for them to come to rest.
        frame(round % 16 ? 1 : 12);

        std::vector<Card> found;
        for (const uiCard* card : row->GetCardPtrs())
            found.push_back({card->GetCard(), card->IsCheckedCard() != 0});
        ASSERT_EQ(found, model);
        ASSERT_EQ(row->CountCards(), model.size());
        const auto checked = std::ranges::count(model, true, &Card::checked);
        ASSERT_EQ(row->CountCheckedCards(), checked);
        Codes list;
        ASSERT_EQ(row->GetUnCheckedCards(list), model.size() - static_cast<size_t>(checked));
        // Places are settled only after the long wait.
        if (round % 16)
            continue;
        LONG x = 0;
        for (const uiCard* card : row->GetCardPtrs()) {
            ASSERT_FALSE(card->IsSliding());
            // Cards are 20 apart, and a checked one stands 20 higher than the rest.
            ASSERT_EQ(card->GetStartPos(), (tagPOINT{x, card->IsCheckedCard() ? 0 : 20}));
            x += 20;
        }
    }
}

TEST_F(CardRowTest, SlidesHaveTheirPace)
{
    using Slide = BOOL (uiCard::*)(const tagPOINT&, UINT, BOOL);
    struct Case
    {
        const char* name;
        Slide slide;
        // The distance for each frame. The three numbers add up to the 10 between 50 and 60.
        std::vector<LONG> right;
        std::vector<LONG> left;
    };
    const Case cases[] = {
        {"even", &uiCard::AutoMoveToEx, {3, 4, 3}, {-3, -4, -3}},
        {"speed up", &uiCard::AutoSpeedUpMoveToEx, {1, 3, 6}, {-1, -3, -6}},
        {"slow down", &uiCard::AutoSlowDownMoveToEx, {6, 3, 1}, {-6, -3, -1}},
        {"smart", &uiCard::SmartMoveTo, {6, 3, 1}, {-6, -3, -1}},
    };
    row->SetCards({1}, TRUE);
    uiCard& card = *row->GetNextCard(nullptr);
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        card.PutTo({50, 0});
        // No frames means no slide. The card stays at 50, which the full distance of the next
        // slide confirms.
        EXPECT_FALSE((card.*test.slide)({60, 0}, 0, FALSE));
        EXPECT_FALSE(card.IsSliding());
        EXPECT_TRUE((card.*test.slide)({60, 0}, 3, FALSE));
        EXPECT_EQ(steps(card), test.right);
        (card.*test.slide)({90, 0}, 5, FALSE);
        (card.*test.slide)({50, 0}, 3, FALSE);
        // With FALSE a new slide replaces the one under way: the slide to 90 never moves the card,
        // which goes straight from 60 to 50.
        EXPECT_EQ(steps(card), test.left);
        (card.*test.slide)({50, 0}, 3, TRUE);
        // A slide to where the card already stands is over after one frame, though three were
        // given.
        EXPECT_EQ(steps(card), std::vector<LONG>{0});
        (card.*test.slide)({60, 0}, 3, TRUE);
        (card.*test.slide)({50, 0}, 3, TRUE);
        // With TRUE the second slide waits for the first: three frames to 60 and three back.
        EXPECT_EQ(steps(card).size(), 6u);
        EXPECT_EQ(card.GetStartPosX(), 50);
    }
}

TEST_F(CardRowTest, ACardShowsWhatItIs)
{
    row->SetCards({1}, TRUE);
    uiCard& card = *row->GetNextCard(nullptr);
    // The frame shown is the code less one, so 54 shows frame 53. Code 0 has no such frame and
    // shows 54, the last of the 55.
    const auto face = [&card] { return card.GetCardSurface()->GetAniFrameFocus(); };
    EXPECT_TRUE(card.SetCard(0));
    EXPECT_EQ(face(), 54u);
    EXPECT_TRUE(card.SetCard(54));
    // A refused code leaves the card as it was.
    EXPECT_FALSE(card.SetCard(56));
    EXPECT_EQ(card.GetCard(), 54);
    EXPECT_EQ(face(), 53u);

    // The real card stays hidden until the slide ends. After the first of two frames the old face
    // is still there; the second turns it to 7, which is frame 6.
    card.SetRealCard(7);
    EXPECT_TRUE(card.HaveRealCard());
    card.SmartMoveTo({200, 0}, 2, FALSE);
    frame();
    EXPECT_EQ(face(), 53u);
    frame();
    EXPECT_EQ(face(), 6u);
    EXPECT_FALSE(card.HaveRealCard());

    row->SetGroupID(6, FALSE);
    // With FALSE the row changes its group but leaves the cards alone until UpdateAllCards.
    EXPECT_EQ(card.GetGuiW(), 40);
    row->UpdateAllCards();
    EXPECT_EQ(card.GetGuiW(), 20);
    card.SetGroupID(99, TRUE); // there is none
    EXPECT_EQ(card.GetGuiW(), 20);

    // The next one who needs a card finds nothing of this.
    card.ShowShadows(FALSE);
    card.SetAlpha(9);
    card.SetSuitID(3);
    card.SavePositionMark(5, 6);
    row->SetCards({2}, TRUE);
    // The row uses the same object again for the new card, so whatever was set on it above would
    // show if it were not reset.
    ASSERT_EQ(row->GetNextCard(nullptr), &card);
    EXPECT_TRUE(card.IsShowShadows());
    EXPECT_EQ(card.GetCardSurface()->GetAlpha(), 255);
    EXPECT_EQ(card.SetSuitID(0), 0);
    EXPECT_EQ(card.GetStartPos(), (tagPOINT{0, 20}));
    row->DeleteAllCards(TRUE);
    // Drops the stored cards, after which the row must be able to make new ones. The reference
    // card is not used beyond this point.
    uiCard::ClearListCards();
    EXPECT_EQ(row->SetCards({1, 2}, TRUE), 2u);
}

TEST_F(CardRowTest, CardsSpreadInTheRoomOfAFullLine)
{
    row->SetLineLimit(10);
    // A maximum below the normal step of 20 is turned down: 0 is returned and the cards do not
    // spread.
    EXPECT_EQ(row->SetMaxColsSpacing(19), 0);
    EXPECT_FALSE(row->IsColsSelfAdaption());
    EXPECT_EQ(row->SetMaxColsSpacing(40), 40);
    EXPECT_EQ(row->GetWidenColsSpacing(), 40);
    row->SetCards({1, 2, 3}, TRUE);
    EXPECT_EQ(row->GetColsSpacing(), 40);
    // A full line of ten takes 9 * 20 + 40 = 220, and the row keeps that width for three cards.
    EXPECT_EQ(row->GetGuiW(), 220);
    // Three cards 40 apart take 120 of the 220. Half of the remaining 100 goes before them, so
    // they start at 100 + 50.
    EXPECT_EQ(row->GetCardPos(), (tagPOINT{150, 300}));
    row->SetAlignType(TEXT_FAR);
    EXPECT_EQ(row->GetCardPosX(), 200);
    // Counted from the row, not from the scene: four cards would take 160, which leaves 60 before
    // them at the far end.
    EXPECT_EQ(row->GetAddCardPos(1), (tagPOINT{60, 0}));
    EXPECT_EQ(row->GetAddCardPos(8), tagPOINT{}); // they need another line
    // Returns the former step, which is the 20 that was set and not the 40 the cards are spread
    // to.
    EXPECT_EQ(row->SetColsSpacing(30), 20);
}

TEST_F(CardRowTest, RoomIsMadeAlsoAroundACardThatHasJustCome)
{
    row->SetLineLimit(20);
    row->SetMaxColsSpacing(40);
    row->SetCanColsSpacing(40);
    row->SetWidenColsCount(3);
    row->SetCards({1, 2, 3, 4, 5}, TRUE);
    row->ArrangeWidenPosition(*row->GetCardPtrs()[2]);
    // Parentheses make fifteen cards with code 1; braces would make two. The room made among five
    // cards must not be carried over to this longer row.
    row->SetCards(Codes(15, 1), FALSE);
    row->ArrangeWidenPosition(*row->GetCardPtrs()[12]);
    frame(12);
    // The gap between a card and the next one, so the last card cannot be asked for.
    const auto column = [this](size_t card) {
        const std::vector<uiCard*> cards = row->GetCardPtrs();
        return cards[card + 1]->GetStartPosX() - cards[card]->GetStartPosX();
    };
    EXPECT_GT(column(12), column(0));
}

// In a row that is seen at half its size.
TEST_F(CardRowTest, ASweepMeetsWhatIsSeenOfACard)
{
    row->SetCards({1, 2, 3, 4}, TRUE);
    row->SetScale(0.5f);
    tagRECT seen;
    row->GetWorldRectInScale(seen);
    // At half size the step of 20 becomes 10, and the next card hides the rest. The top is 10
    // lower because unchecked cards stand 20 down.
    EXPECT_EQ(row->GetCardRect(1),
              (tagRECT{seen.left + 10, seen.top + 10, seen.left + 20, seen.top + 40}));
    // Nothing covers the last card, so it counts in full.
    EXPECT_EQ(row->GetCardRect(3).right, seen.right);
    EXPECT_EQ(row->GetCardRect(4), tagRECT{});

    // There is no sweep to finish yet.
    EXPECT_FALSE(row->SetCheckedRect(nullptr, TRUE));
    // From 12 to 22 it touches the second card, seen from 10 to 20, and the third, seen from 20 to
    // 30.
    const tagRECT sweep{seen.left + 12, seen.top + 20, seen.left + 22, seen.top + 21};
    // Reads the marks from the alpha of a child of each card, since a sweep in progress has not
    // checked anything yet.
    const auto marked = [this] {
        std::string text;
        for (const uiCard* card : row->GetCardPtrs())
            text += card->GetChildByIndex(3)->GetAlpha() > 0 ? '1' : '0';
        return text;
    };
    EXPECT_TRUE(row->SetCheckedRect(&sweep, FALSE));
    EXPECT_EQ(marked(), "0110");
    EXPECT_TRUE(row->SetCheckedRect(nullptr, FALSE)); // given up
    EXPECT_EQ(marked(), "0000");
    EXPECT_EQ(row->CountCheckedCards(), 0u);
    row->SetCheckedRect(&sweep, FALSE);
    // Null ends the sweep. TRUE turns the marks into checked cards, while FALSE above dropped
    // them.
    EXPECT_TRUE(row->SetCheckedRect(nullptr, TRUE));
    Codes checked;
    row->GetCheckedCards(checked);
    EXPECT_EQ(checked, (Codes{2, 3}));
}

TEST_F(CardRowTest, CardsThatWaitForTheirTurnComeWhenTheRowShowsAll)
{
    row->SetCards({1, 2, 3}, TRUE);
    other->SetSlowStyle(uiPlayCards::SLOW_FADE_IN);
    // Cards 1, 2, 3 are sent in the order 2, 1, 0, so they arrive as 3, 2, 1.
    row->FlyCardsUp({{{1, 2, 3}, {2, 1, 0}, {}, other, 0}});
    frame(2);
    const auto shown = [this] {
        return std::ranges::count_if(other->GetCardPtrs(), [](const uiCard* card) {
            return card->GetCardSurface()->GetAlpha() > 0;
        });
    };
    EXPECT_EQ(shown(), 1);
    EXPECT_EQ(other->GetCardFlag(), uiPlayCards::CARD_ONE_BY_ONE);
    // Added while two cards are still waiting to be shown. They must not be left invisible by it.
    other->AddCard(9, TRUE);
    frame(30);
    EXPECT_EQ(other->GetCardFlag(), uiPlayCards::CARD_TOGETHER);
    EXPECT_EQ(shown(), 4);
    EXPECT_EQ(codes(*other), (Codes{3, 2, 1, 9}));
}

TEST_F(CardRowTest, CardsThatWaitForTheirTurnComeAlsoWhenTheyNeedNotFadeIn)
{
    row->SetCards({1, 2, 3}, TRUE);
    other->SetSlowStyle(uiPlayCards::SLOW_FADE_IN);
    row->FlyCardsUp({{{1, 2, 3}, {2, 1, 0}, {}, other, 0}});
    // The style changes after the flight has begun, so the waiting cards lose the fade that would
    // have shown them.
    other->SetSlowStyle(uiPlayCards::SLOW_SLIDE);
    frame(90);
    for (const uiCard* card : other->GetCardPtrs())
        EXPECT_EQ(card->GetCardSurface()->GetAlpha(), 255);
}

TEST_F(CardRowTest, CardsThatWereShownOneByOneStayWhenOneLeaves)
{
    row->SetSlowStyle(uiPlayCards::SLOW_FADE_IN);
    row->SetCards({1, 2, 3, 4}, TRUE);
    row->SortUpCards({{3, 2, 1, 0}, {}});
    // Set by hand here, to get the one-by-one showing without a flight.
    row->SetCardFlag(uiPlayCards::CARD_ONE_BY_ONE);
    row->ArrangePositionByCards(FALSE, FALSE);
    frame(90);
    EXPECT_EQ(codes(*row), (Codes{4, 3, 2, 1}));
    row->SetCheckedCards({3});
    frame(12);
    // Takes the last card, the 1. The alpha is checked before another frame runs, because the
    // remaining cards must not vanish even briefly.
    row->DeleteBackCards(1, TRUE);
    for (const uiCard* card : row->GetCardPtrs())
        EXPECT_EQ(card->GetCardSurface()->GetAlpha(), 255);
    frame(12);
    // Card 3 is at index 1 and still checked, so it stands 20 above the line; clearing the marks
    // brings it down to 0.
    EXPECT_EQ(row->GetCardPtrs()[1]->GetStartPos(), (tagPOINT{20, -20}));
    row->ClearCheckedCards();
    frame(12);
    EXPECT_EQ(row->GetCardPtrs()[1]->GetStartPos(), (tagPOINT{20, 0}));
}

// Somebody may take a card or put it down while the row still waits for it.
TEST_F(CardRowTest, AFlightEndsWithoutItsLastCard)
{
    row->SetFlyMode({0});
    other->SetSlowStyle(uiPlayCards::SLOW_FADE_IN);
    // Two ways to disturb the card the row is waiting for: checking it where it lands, or giving
    // it back to the first row.
    const std::function<void(uiCard*)> ends[] = {
        [this](uiCard* card) { other->SwitchCheckedCard(*card, TRUE, TRUE); },
        [this](uiCard* card) { row->AddCardPtr(card, TRUE); },
    };
    for (const auto& end : ends) {
        row->SetCards({1}, TRUE);
        row->FlyCards({{{1}, {}, {}, other, 7}}, uiPlayCards::FLY_BY_MODE);
        frame(3);
        // The id given with the flight stays set as long as the row waits for its card.
        EXPECT_EQ(other->GetNotifyID(), 7);
        uiCard* card = other->GetNextCard(nullptr);
        end(card);
        frame(12);
        // The wait must end although the flight did not finish in the usual way, and the card must
        // be fully visible wherever it is now.
        EXPECT_EQ(other->GetNotifyID(), 0);
        EXPECT_EQ(card->GetCardSurface()->GetAlpha(), 255);
        // Empties the target so that the next way starts from the same state.
        other->DeleteAllCards(TRUE);
    }
}

TEST_F(CardRowTest, ABundleKeepsItsCardsForLater)
{
    auto* bundle = new uiDragCards;
    bundle->Create("bundle", 1, 1, nullptr, nullptr);
    root->AppendChild(bundle, 0, 0);
    bundle->SetGroupID(5, FALSE);
    EXPECT_EQ(bundle->SetCards({1, 2, 3, 4, 5}), 5u);
    // Five cards, 20 apart and 40 wide: 4 * 20 + 40.
    EXPECT_EQ(bundle->GetSize(), (tagSIZE{120, 60}));
    EXPECT_EQ(bundle->SetCards({6, 7, 8}), 3u);
    Codes codes;
    EXPECT_EQ(bundle->GetCards(codes), 5u);
    // Fewer codes overwrite only the first cards; the 4 and 5 from before are kept and still
    // listed.
    EXPECT_EQ(codes, (Codes{6, 7, 8, 4, 5}));
    EXPECT_EQ(bundle->SetColsSpacing(10), 20);
    // The new step takes effect here. Only the three cards now in use count: 2 * 10 + 40 = 60.
    bundle->ArrangePositionByCards();
    EXPECT_EQ(bundle->GetSize(), (tagSIZE{60, 60}));
    EXPECT_TRUE(bundle->HintTestCards(59, 10));

    // The target has to be known before the flight starts.
    bundle->SetPosWillFly({200, 100});
    EXPECT_TRUE(bundle->FlyCards(4));
    // A second flight is refused while the first is under way.
    EXPECT_FALSE(bundle->FlyCards(4));
    frame(6);
    EXPECT_EQ(bundle->GetStartPos(), (tagPOINT{200, 100}));
    // The bundle stops being drawn once it has arrived.
    EXPECT_FALSE(bundle->IsRender());
}
