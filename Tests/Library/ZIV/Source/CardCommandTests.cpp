/*
 * Sends card events to controls by name and checks which calls arrive there and what comes back in
 * the event. The fixture enters three mock rows and a mock list in standIns; to makes an event for
 * a name, and send delivers it and gives the result. The mocks are strict, so a call that a test
 * does not expect makes it fail. The events hold arrays of fixed size with a count beside them,
 * and several tests send counts that do not fit these arrays.
 */
#include "CommandTest.h"

#include <numeric>

using testing::_;
using testing::ElementsAre;
using testing::Field;
using testing::InSequence;
using testing::SizeIs;
using testing::StrictMock;

using Cards = std::vector<BYTE>;

class CardCommandTest : public CommandTest
{
protected:
    void SetUp() override
    {
        CommandTest::SetUp();
        // A name that is not entered here, such as "nobody", stands for a control that does not
        // exist.
        standIns = {{"row", &row}, {"left", &left}, {"right", &right}, {"list", &list}};
    }

    StrictMock<Row> row;
    StrictMock<Row> left;
    StrictMock<Row> right;
    StrictMock<CardsList> list;
};

// The argument is a bare pointer without a length: as many bytes are compared as cards holds, so
// at least that many must be readable there.
MATCHER_P(StartsWith, cards, "")
{
    return std::equal(cards.begin(), cards.end(), arg);
}

TEST_F(CardCommandTest, FillRows)
{
    auto event = to<EventCards>("row");
    event.cards[0] = 5;
    event.cards[1] = 9;
    event.count = 2;
    EXPECT_CALL(row, SetCards(StartsWith(Cards{5, 9}), 2, 1));
    EXPECT_EQ(send(EVENT_SET_CARDS, event), 0);
    EXPECT_CALL(row, SetCheckedCards(StartsWith(Cards{5, 9}), 2));
    EXPECT_EQ(send(EVENT_SET_CHECKED_CARDS, event), 0);

    // The count is brought into 0 to 324 before it goes on: 325 becomes 324, and -1 becomes 0.
    event.count = 325;
    EXPECT_CALL(row, SetCards(_, 324, 1));
    EXPECT_EQ(send(EVENT_SET_CARDS, event), 0);
    event.count = -1;
    EXPECT_CALL(row, SetCheckedCards(_, 0));
    EXPECT_EQ(send(EVENT_SET_CHECKED_CARDS, event), 0);
}

TEST_F(CardCommandTest, ReadRows)
{
    // Makes an action that fills the row's output vector and returns its size. The cards are
    // captured by value, because the action runs long after the argument is gone.
    const auto answers = [](Cards cards) {
        return [cards](Cards& out) {
            out = cards;
            return static_cast<UINT>(cards.size());
        };
    };
    auto event = to<EventCards>("row");
    EXPECT_CALL(row, GetCheckedCards).WillOnce(answers({3, 4}));
    EXPECT_EQ(send(EVENT_GET_CHECKED_CARDS, event), 0);
    // The answer comes back in the event that was sent, which is why one event serves for all
    // three questions.
    EXPECT_EQ(event.count, 2);
    EXPECT_EQ(event.cards[1], 4);
    EXPECT_CALL(row, GetCheckedCardsEx).WillOnce(answers({3, 7, 4}));
    EXPECT_EQ(send(EVENT_GET_CHECKED_CARDS_EX, event), 0);
    EXPECT_EQ(event.count, 3);
    EXPECT_EQ(event.cards[1], 7);
    // A row may hold more than a record.
    EXPECT_CALL(row, GetCards).WillOnce(answers(Cards(400, 8)));
    EXPECT_EQ(send(EVENT_GET_CARDS, event), 0);
    // Of the 400 cards the first 324 are taken over, so the last one lies at index 323.
    EXPECT_EQ(event.count, 324);
    EXPECT_EQ(event.cards[323], 8);
}

TEST_F(CardCommandTest, FlyCardsToAnotherRow)
{
    auto event = to<EventFlyCards>("row");
    putText(event.target, "left");
    event.count = 2;
    // Three ranges that do not overlap, so that cards, order and suits cannot be mixed up
    // unnoticed. The one count holds for the three arrays.
    for (BYTE i = 0; i < 2; ++i) {
        event.cards[i] = 10 + i;
        event.order[i] = 20 + i;
        event.suits[i] = 30 + i;
    }
    event.notifyId = -4;
    event.mode = 1;
    EXPECT_CALL(row, FlyCards(SizeIs(1), 1)).WillOnce([&](const auto& flights, BYTE) {
        EXPECT_EQ(flights[0].cards, (Cards{10, 11}));
        EXPECT_EQ(flights[0].order, (Cards{20, 21}));
        EXPECT_EQ(flights[0].suits, (Cards{30, 31}));
        EXPECT_EQ(flights[0].target, &left);
        EXPECT_EQ(flights[0].notifyId, -4);
        return TRUE;
    });
    EXPECT_EQ(send(EVENT_FLY_CARDS, event), 1);

    // An unknown target does not stop the flight: the row still gets it, with a null target.
    putText(event.target, "nobody");
    EXPECT_CALL(row, FlyCards(ElementsAre(Field(&TFLYCARDDATA::target, nullptr)), 1));
    EXPECT_EQ(send(EVENT_FLY_CARDS, event), 1);
}

TEST_F(CardCommandTest, PutCardsDownThatComeFromNowhere)
{
    auto event = to<EventFlyCards>("nobody");
    putText(event.target, "left");
    event.count = 1;
    event.cards[0] = 10;
    event.notifyId = 4;
    {
        // Without a row to start from, the target gets the cards at once. The order counts: first
        // the cards, then the end of the flight with its id, then Arrange.
        InSequence inOrder;
        EXPECT_CALL(left, SetCards(Cards{10}, 1));
        EXPECT_CALL(left, SendAllCardFlyEnd(4));
        EXPECT_CALL(left, Arrange);
    }
    EXPECT_EQ(send(EVENT_FLY_CARDS, event), 1);

    auto several = to<EventFlyCardsEx>("nobody");
    // The second flight has no target and leads to no call. The first has a target but no cards,
    // and its row still goes through the three steps, with a count and an id of 0.
    several.flightCount = 3;
    putText(several.targets[0], "left");
    putText(several.targets[2], "right");
    several.counts[2] = 2;
    several.notifyIds[2] = 6;
    {
        InSequence inOrder;
        EXPECT_CALL(left, SetCards(_, 0, 1));
        EXPECT_CALL(left, SendAllCardFlyEnd(0));
        EXPECT_CALL(left, Arrange);
        EXPECT_CALL(right, SetCards(_, 2, 1));
        EXPECT_CALL(right, SendAllCardFlyEnd(6));
        EXPECT_CALL(right, Arrange);
    }
    EXPECT_EQ(send(EVENT_FLY_CARDS_EX, several), 1);
}

TEST_F(CardCommandTest, FlyCardsToSeveralRows)
{
    auto event = to<EventFlyCardsEx>("row");
    // No flights at all still make a call, with an empty list.
    EXPECT_CALL(row, FlyCards(SizeIs(0), 0));
    EXPECT_EQ(send(EVENT_FLY_CARDS_EX, event), 1);

    // 255 flights are cut to the 8 that an event can hold. In the same way -3 cards become none,
    // and 1000 become 324.
    event.flightCount = 255;
    event.mode = 1;
    putText(event.targets[7], "right");
    event.counts[0] = -3;
    event.counts[7] = 1000;
    // Marks the last place of each array, so back() shows that the copy reaches to its very end.
    event.cards[7][323] = 1;
    event.orders[7][323] = 2;
    event.suits[7][323] = 3;
    event.notifyIds[7] = 9;
    EXPECT_CALL(row, FlyCards(SizeIs(8), 1)).WillOnce([&](const auto& flights, BYTE) {
        EXPECT_EQ(flights[0].cards, Cards());
        EXPECT_EQ(flights[0].target, nullptr);
        EXPECT_EQ(flights[7].target, &right);
        EXPECT_EQ(flights[7].notifyId, 9);
        for (const Cards& cards : {flights[7].cards, flights[7].order, flights[7].suits})
            EXPECT_EQ(cards.size(), 324u);
        EXPECT_EQ(flights[7].cards.back(), 1);
        EXPECT_EQ(flights[7].order.back(), 2);
        EXPECT_EQ(flights[7].suits.back(), 3);
        return TRUE;
    });
    EXPECT_EQ(send(EVENT_FLY_CARDS_EX, event), 1);
}

TEST_F(CardCommandTest, SortRowsAndDropDraggedCards)
{
    auto event = to<EventArrangeCards>("row");
    event.count = 3;
    // Different numbers in both arrays show a mix-up; the count of 3 holds for both.
    std::iota(event.order, event.order + 3, 1);
    std::iota(event.suits, event.suits + 3, 11);
    EXPECT_CALL(row, SortUpCards).WillOnce([](const TSORTUPCARDDATA& data) {
        EXPECT_EQ(data.order, (Cards{1, 2, 3}));
        EXPECT_EQ(data.suits, (Cards{11, 12, 13}));
        return TRUE;
    });
    EXPECT_EQ(send(EVENT_ARRANGE_CARDS, event), 1);

    auto drop = to<EventFlyDragCards>("row");
    drop.action = 1;
    EXPECT_CALL(row, FlyDragCards(1));
    EXPECT_EQ(send(EVENT_FLY_DRAG_CARDS, drop), 1);
}

TEST_F(CardCommandTest, FillLists)
{
    EXPECT_CALL(list, ClearItems);
    EXPECT_EQ(send(EVENT_CARDS_LIST_CLEAR_ITEM, to<EventCardsListClearItem>("list")), 0);

    auto event = to<EventCardsListAppendItem>("list");
    event.count = 1;
    event.cards[0] = 2;
    putText(event.text, "顺子");
    event.value = -9;
    // The list gets a vector as long as the count says, and the value keeps its sign.
    EXPECT_CALL(list, AppendOneItem(Cards{2}, "顺子", -9));
    EXPECT_EQ(send(EVENT_CARDS_LIST_APPEND_ITEM, event), 0);
}
