/*
 * Fills command records, sends them to controls by key and checks through mocks what each control
 * is asked to do. The records hold fixed arrays with a separate count, while the controls work
 * with vectors, so many tests go just past an array's end to see the count cut down. The mocks are
 * strict: a call that no test announced fails, which also proves that a control was left alone.
 */
#include "CommandTest.h"

#include "OutMahUI.h"
#include "PlayerMahUI.h"

using testing::Eq;
using testing::Return;
using testing::SizeIs;
using testing::StrictMock;

using Mahs = std::vector<TMAH_C>;

class TileCommandTest : public CommandTest
{
protected:
    void SetUp() override
    {
        CommandTest::SetUp();
        // Maps the keys used in the records to the mocks. The second hand, single, has no key,
        // since commands reach it only through the seat.
        standIns = {{"seat", &seat},  {"hand", &hand},         {"discards", &discards},
                    {"comb", &comb},  {"combList", &combList}, {"wall", &wall},
                    {"shown", &shown}};
    }

    // Three tiles, one of them taken from the seat opposite.
    static void fillComb(EventSetCombMahs& record)
    {
        record.flag = 2;
        record.local = 3;
        record.count = 3;
        record.takeCount = 1;
        // All four tiles are the same, so the counts alone tell how many belong to each list.
        record.mahs[0] = record.mahs[1] = record.mahs[2] = record.takemahs[0] = {0x41, 0, 1, 2};
    }
    static TCOMB_C expectedComb()
    {
        const TMAH_C east{0x41, 0, 1, 2, {}};
        // The three tiles are expected twice and the taken one once. Then follow local, 3, and
        // flag, 2, in the opposite order to the record. The tile's fifth member has no counterpart
        // in the record and stays empty.
        return {{east, east, east}, {east, east, east}, {east}, 3, 2};
    }
    static auto holding(int count)
    {
        // Appends tiles numbered upwards from 0x11, so the one at index 12 is 0x1d. The count is
        // captured by value because the action runs long after holding() has returned.
        return [count](Mahs& mahs) {
            for (int i = 0; i < count; ++i)
                mahs.push_back({static_cast<BYTE>(0x11 + i), 1, 0, 0, {7}});
        };
    }

    StrictMock<Seat> seat;
    StrictMock<Hand> hand;
    StrictMock<Hand> single;
    StrictMock<Discards> discards;
    StrictMock<Comb> comb;
    StrictMock<CombList> combList;
    StrictMock<Wall> wall;
    StrictMock<Shown> shown;
};

TEST_F(TileCommandTest, ShowTheTilesOfARecord)
{
    auto inHand = to<EventSetHandMahs>("hand");
    inHand.count = 2;
    inHand.mahs[0] = {0x11, 1, 0, 0};
    inHand.mahs[1] = {0x53, 0, 1, 9};
    EXPECT_CALL(hand, SetMahs(Mahs{{0x11, 1, 0, 0, {}}, {0x53, 0, 1, 9, {}}}));
    EXPECT_EQ(send(EVENT_SET_HAND_MAHS, inHand), 0);
    // One more than the record has room for: 23 must become 22, or the tiles would be read past
    // the array.
    inHand.count = 23;
    EXPECT_CALL(hand, SetMahs(SizeIs(22)));
    EXPECT_EQ(send(EVENT_SET_HAND_MAHS, inHand), 0);

    auto played = to<EventSetOutMahs>("discards");
    played.count = 161;
    played.mode = 1;
    EXPECT_CALL(discards, SetMahs(SizeIs(160), 1));
    EXPECT_EQ(send(EVENT_SET_OUT_MAHS, played), 0);

    auto stacked = to<EventSetWallMahs>("wall");
    // Well above the hand's limit of 22, yet passed on whole: each record has its own limit. The
    // tiles were never filled in and arrive as default ones.
    stacked.count = 34;
    EXPECT_CALL(wall, SetMahs(Mahs(34)));
    EXPECT_EQ(send(EVENT_SET_WALL_MAHS, stacked), 0);

    auto justPlayed = to<EventSetShowingMahs>("shown");
    justPlayed.mah = {0x29, 0, 0, 1};
    EXPECT_CALL(shown, SetMahjong(TMAH_C{0x29, 0, 0, 1, {}}));
    EXPECT_EQ(send(EVENT_SET_SHOWING_MAHS, justPlayed), 0);
}

TEST_F(TileCommandTest, ShowMelds)
{
    auto event = to<EventSetCombMahs>("comb");
    fillComb(event);
    EXPECT_CALL(comb, SetComb(expectedComb()));
    EXPECT_EQ(send(EVENT_SET_COMB_MAHS, event), 0);

    // The same meld nested in a larger record must convert alike, with the value passed beside it.
    auto choice = to<EventSetAddCombListItem>("combList");
    fillComb(choice.comb);
    choice.value = 77;
    EXPECT_CALL(combList, AddListItem(expectedComb(), 77));
    EXPECT_EQ(send(EVENT_SET_ADD_COMB_LIST_ITEM, choice), 0);
    EXPECT_CALL(combList, ClearList);
    EXPECT_EQ(send(EVENT_SET_CLEAR_COMB_LIST, to<EventSetClearCombList>("combList")), 0);
}

TEST_F(TileCommandTest, ShowAllThatASeatHolds)
{
    auto event = to<EventSetPlayerMahs>("seat");
    event.mode = 9;
    // An empty record is still a command: the seat gets three empty lists rather than no call.
    EXPECT_CALL(seat, SetMahs(Eq(std::vector<TCOMB_C>()), Eq(Mahs()), Eq(Mahs()), 9));
    EXPECT_EQ(send(EVENT_SET_PLAYER_MAHS, event), 0);

    // Ten melds are cut to nine. The last one that counts, at index 8, is filled in to show that
    // it is still read, and the counts of 255 in the first must each shrink to 22.
    event.combCount = 10;
    fillComb(event.combs[8]);
    event.combs[0].count = event.combs[0].takeCount = 255;
    event.hand.count = 2;
    event.hand.mahs[1].mah = 0x12;
    event.single.count = 1;
    event.single.mahs[0].mah = 0x13;
    EXPECT_CALL(seat, SetMahs).WillOnce([](auto& combs, const Mahs& hand, const Mahs& single, int) {
        // Fatal, because combs[8] is read below.
        ASSERT_EQ(combs.size(), 9u);
        EXPECT_EQ(combs[0].mahs.size(), 22u);
        EXPECT_EQ(combs[0].takemahs.size(), 22u);
        EXPECT_EQ(combs[8], expectedComb());
        EXPECT_EQ(hand, (Mahs{{}, {0x12, 0, 0, 0, {}}}));
        EXPECT_EQ(single, (Mahs{{0x13, 0, 0, 0, {}}}));
    });
    EXPECT_EQ(send(EVENT_SET_PLAYER_MAHS, event), 0);
}

TEST_F(TileCommandTest, ReadBackWhatASeatHolds)
{
    EXPECT_CALL(seat, GetHandMahUI).WillRepeatedly(Return(&hand));
    // The seat has a separate tile for the first request and none for the second; the hand
    // likewise answers with 13 tiles and then with 30.
    EXPECT_CALL(seat, GetDanFangUI).WillOnce(Return(&single)).WillRepeatedly(Return(nullptr));
    EXPECT_CALL(hand, GetMahs).WillOnce(holding(13)).WillOnce(holding(30));
    EXPECT_CALL(single, GetMahs).WillOnce(holding(1));

    auto event = to<EventRequestPlayerMahsData>("seat");
    EXPECT_EQ(send(EVENT_REQUEST_PLAYER_MAHS_DATA, event), 0);
    EXPECT_EQ(event.filled, 1u);
    EXPECT_EQ(event.handCount, 13);
    EXPECT_EQ(event.hand[12].mah, 0x1d);
    EXPECT_EQ(event.hand[12].chosen, 1);
    EXPECT_EQ(event.single.count, 1);
    EXPECT_EQ(event.single.mahs[0].mah, 0x11);

    // The answer is written into the record that was sent, and the same one is used again. So the
    // single count of 1 left by the first request must be set back to 0, and 30 tiles must be cut
    // to 22.
    EXPECT_EQ(send(EVENT_REQUEST_PLAYER_MAHS_DATA, event), 0);
    EXPECT_EQ(event.handCount, 22);
    EXPECT_EQ(event.single.count, 0);
}

TEST_F(TileCommandTest, LetThePlayerDiscard)
{
    EXPECT_CALL(seat, GetHandMahUI).WillRepeatedly(Return(&hand));
    // Without a second hand at first, the command must manage with the main one alone.
    EXPECT_CALL(seat, GetDanFangUI).WillOnce(Return(nullptr)).WillRepeatedly(Return(&single));
    auto event = to<EventSetEnableOut>("seat");
    event.enable = 1;
    EXPECT_CALL(hand, SetEnableOut(1));
    EXPECT_EQ(send(EVENT_SET_ENABLE_OUT, event), 0);
    // A 2 arrives as 0 at both hands, so the number is neither handed through nor merely tested
    // for being non-zero.
    event.enable = 2;
    EXPECT_CALL(hand, SetEnableOut(0));
    EXPECT_CALL(single, SetEnableOut(0));
    EXPECT_EQ(send(EVENT_SET_ENABLE_OUT, event), 0);
    event = to<EventSetEnableOut>("discards");
    event.enable = 1;
    EXPECT_CALL(discards, SetSubUIEnableOut(1));
    EXPECT_EQ(send(EVENT_SET_ENABLE_OUT, event), 0);

    auto* chosen = reinterpret_cast<MahUI*>(&event); // only its address counts
    EXPECT_CALL(hand, GetChosenMahUI).WillOnce(Return(chosen));
    // The hand accepts the discard, so the single tile must not be asked; the strict mock would
    // report it.
    EXPECT_CALL(hand, OutMah(chosen, 0)).WillOnce(Return(TRUE));
    EXPECT_EQ(send(EVENT_OUT_CHOSEN_MAH, to<EventOutChosenMah>("seat")), 0);

    // The tile just drawn stands beside the hand.
    EXPECT_CALL(hand, GetChosenMahUI).WillOnce(Return(nullptr));
    // The hand is asked even with nothing chosen. Only its FALSE passes the turn to the single
    // tile.
    EXPECT_CALL(hand, OutMah(nullptr, 0)).WillOnce(Return(FALSE));
    EXPECT_CALL(single, GetChosenMahUI).WillOnce(Return(chosen));
    EXPECT_CALL(single, OutMah(chosen, 0)).WillOnce(Return(TRUE));
    EXPECT_EQ(send(EVENT_OUT_CHOSEN_MAH, to<EventOutChosenMah>("seat")), 0);
}

TEST_F(TileCommandTest, FlyThePlayedTile)
{
    OutMahUI played;
    standIns["played"] = &played;
    auto event = to<EventFlyShowingMah>("shown");
    event.mode = 2;
    putText(event.target, "played");
    // FlyMahjong is overloaded, and the typed matcher names the overload meant. The type of the
    // control found under the target's key decides which one is called.
    EXPECT_CALL(shown, FlyMahjong(testing::Matcher<OutMahUI*>(&played), 2));
    EXPECT_EQ(send(EVENT_FLY_SHOWING_MAH, event), 0);
    PlayerMahUI winner;
    standIns["winner"] = &winner;
    putText(event.target, "winner");
    EXPECT_CALL(shown, FlyMahjong(testing::Matcher<PlayerMahUI*>(&winner), 2));
    EXPECT_EQ(send(EVENT_FLY_SHOWING_MAH, event), 0);
    putText(event.target, "hand");
    // A control of neither type is found but nothing flies, and the result is still 0; only an
    // unknown key gives -1.
    EXPECT_EQ(send(EVENT_FLY_SHOWING_MAH, event), 0);
    putText(event.target, "nobody");
    EXPECT_EQ(send(EVENT_FLY_SHOWING_MAH, event), -1);
}

TEST_F(TileCommandTest, MarkTiles)
{
    auto exist = to<EventSetHintMahsExist>("seat");
    exist.mah = 0x15;
    exist.show = TRUE;
    EXPECT_CALL(seat, ShowExist(0x15, 1));
    EXPECT_EQ(send(EVENT_SET_HINT_MAHS_EXIST, exist), 0);
    // Only the key changes, so the same record now goes to the discards.
    putText(exist.key, "discards");
    exist.show = FALSE;
    EXPECT_CALL(discards, ShowExist(0x15, 0));
    EXPECT_EQ(send(EVENT_SET_HINT_MAHS_EXIST, exist), 0);

    auto already4 = to<EventSetHintMahsAlready4>("seat");
    already4.mah = 0x15;
    already4.index = 1;
    already4.comb = 3;
    // The meld's number comes first and the index second. The discards have no melds, so for them
    // the 3 is dropped.
    EXPECT_CALL(seat, ShowAlready4(3, 1, 0x15, 1));
    EXPECT_EQ(send(EVENT_SET_HINT_MAHS_ALREADY4, already4), 0);
    putText(already4.key, "discards");
    EXPECT_CALL(discards, ShowAlready4(1, 0x15, 1));
    EXPECT_EQ(send(EVENT_SET_HINT_MAHS_ALREADY4, already4), 0);
}
