/*
 * Pins the byte layout of the table messages, so that a changed field, type or order shows up as a
 * failure. Message numbers and greatest sizes are compared with fixed lists. Records are then
 * written and compared with bytes spelled out in hex, and those bytes are read and written once
 * more. The last tests feed the reader shortened or overlong input and expect default values or
 * one of two exceptions.
 */
#include <gmock/gmock.h>

#include "FrameMessages.h"
#include "TableMessages.h"
#include "WireBytes.h"

#include <map>

using testing::ElementsAre;
using testing::Pair;

namespace {

// The map sorts by message number, so the order of the type arguments does not matter. Two records
// that shared a number would leave one entry and fail the comparison.
template <class... Records> std::map<int, std::size_t> sizes()
{
    return {{Records::ID, recordSize<Records>()}...};
}

template <class T> WireBytes bytesOf(const T& record)
{
    // recordSize is the greatest length of the type, not the length of this record: msgOutMah has
    // size 162 but takes two bytes when it holds no tiles.
    char body[recordSize<T>()];
    const int length = writeRecord(record, body);
    return WireBytes().raw({body, static_cast<std::size_t>(length)});
}

template <class T> T recordOf(const WireBytes& bytes)
{
    return readRecord<T>(bytes.data(), bytes.size());
}

// Both ways.
template <class T> void expectBytes(const T& record, const char* hex)
{
    const WireBytes bytes = WireBytes::fromHex(hex);
    EXPECT_EQ(bytesOf(record), bytes) << "message " << T::ID;
    // Writing again what was read makes a wrongly read field visible without comparing the records
    // themselves.
    EXPECT_EQ(bytesOf(recordOf<T>(bytes)), bytes) << "message " << T::ID;
}

msgComb pung()
{
    msgComb comb{.combFlag = 2, .fromSeat = 3};
    comb.tiles.set({0x15, 0x15, 0x15});
    comb.claimedTiles.set({0x15});
    return comb;
}

} // namespace

// Peers that were built from other code know the messages by these numbers and sizes.
TEST(TableMessages, HaveTheSizesThatPeersExpect)
{
    // The extra parentheses keep the commas between the template arguments from splitting the
    // macro's arguments. The pairs must stand in ascending order of the numbers.
    EXPECT_THAT(
        (sizes<msgMessageBox, msgTableData, msgPlayerItem, msgPlayerData, msgPlayerDataEx,
               msgPlayerEnter, msgPlayerLeave, msgPlayerStart, msgPlayerTimer, msgStarted,
               msgEnding, msgQueryAction, msgReplyAction, msgReplyActionSetup, msgVideoLoginData,
               msgVideoID, msgShowBtn, msgAdUrl, msgBtnToRoom, msgTalkMsg>()),
        ElementsAre(Pair(1, 339), Pair(2, 16), Pair(3, 129), Pair(4, 322), Pair(5, 9), Pair(6, 9),
                    Pair(7, 72), Pair(8, 12), Pair(9, 20), Pair(10, 4), Pair(11, 4), Pair(12, 24),
                    Pair(13, 24), Pair(14, 8), Pair(15, 110), Pair(16, 13), Pair(17, 1),
                    Pair(18, 257), Pair(19, 1024), Pair(20, 15)));
    EXPECT_THAT((sizes<msgStartGame, msgEndGame, msgRelinkEnter, msgLookerEnter, msgTrust, msgPower,
                       msgGameStep, msgClock, msgEndWait, msgSpecfReq, msgSpecfData, msgSpecfPower,
                       msgSpecfHand, msgSpecfDanFang, msgSpecfWall, msgSpecfEnd, msgWallMah,
                       msgOpenWall, msgInvldWall, msgThrowChip, msgTakeFirst, msgPlayerMah>()),
                ElementsAre(Pair(513, 1), Pair(514, 1), Pair(515, 1), Pair(516, 1), Pair(517, 2),
                            Pair(518, 5), Pair(519, 1), Pair(520, 2), Pair(521, 2), Pair(522, 1),
                            Pair(523, 161), Pair(524, 2), Pair(525, 24), Pair(526, 2),
                            Pair(527, 161), Pair(528, 1), Pair(529, 6), Pair(530, 2), Pair(531, 2),
                            Pair(532, 7), Pair(533, 1), Pair(534, 459)));
    EXPECT_THAT(
        (sizes<msgPlayerBack, msgJoker, msgReplace, msgTake, msgPlay, msgCancel, msgHu, msgHuEx,
               msgAction, msgPanData, msgTurnData, msgFlower, msgOutMah, msgFanCnt, msgEndResult,
               msgTWait, msgJustWaiting, msgWaiting, msgPlayLmts, msgRobotLevel, synLaiZiPiData,
               msgTest, msgResult, msgGameClose, msgGameRule>()),
        ElementsAre(Pair(535, 436), Pair(536, 26), Pair(537, 2), Pair(538, 2), Pair(539, 2),
                    Pair(540, 1), Pair(541, 1), Pair(542, 9), Pair(543, 49), Pair(544, 23),
                    Pair(545, 72), Pair(546, 54), Pair(547, 162), Pair(548, 767), Pair(549, 255),
                    Pair(550, 1), Pair(551, 1), Pair(552, 1), Pair(553, 162), Pair(554, 1),
                    Pair(766, 4), Pair(1025, 2), Pair(1026, 38), Pair(1029, 2), Pair(1031, 29)));
}

// msgGameStep and msgEndWait name a step by its number.
TEST(TableMessages, NumberTheStepsOfAHandAsPeersDo)
{
    EXPECT_THAT(
        (std::vector<int32_t>{STEP_START_GAME, STEP_SPECF_MAH, STEP_THROW_CHIP1, STEP_THROW_CHIP2,
                              STEP_TAKE_FIRST, STEP_THROW_CHIP3, STEP_OPEN_MAH, STEP_FIRST_REPLACE,
                              STEP_PLAY_MAH, STEP_WIN_LOST, STEP_END_GAME}),
        ElementsAre(1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12));
}

TEST(TableMessages, TravelFieldByField)
{
    expectBytes(msgPlay{.seat = 2, .tile = 0x35}, "0235");
    // Numbers go out with the low byte first: 0x802 in four bytes is 02 08 00 00.
    expectBytes(msgPower{.seat = 1, .power = 0x802}, "0102080000");
    expectBytes(msgOutMah{.seat = 3}, "0300");
    // Only the fans in use are written: 1016 is 0x03F8, so f8 03, then 02 for times.
    expectBytes(msgFanCnt{.seat = 1, .fanCount = 1, .fans = {{{.fanId = 1016, .times = 2}}}},
                "0101f80302");
    expectBytes(msgAction{.seat = 1, .comb = pung()}, "01020303151515"
                                                      "0115");
    // Four scores of eight bytes, where -2 is fe and seven ff, then six bytes with winTile as the
    // fifth: 38 in all.
    expectBytes(msgResult{.scores = {8, -2, -2, -4}, .winTile = 0x35},
                "0800000000000000feffffffffffffff"
                "fefffffffffffffffcffffffffffffff"
                "000000003500");

    msgThrowChip chips{.seat = 3};
    chips.dice.set({4, 2});
    expectBytes(chips, "03020402");
    msgHuEx winners; // a seat may be 0
    winners.seats.set({0, 2});
    // The leading 02 tells where the list ends, so the 00 after it is an entry.
    expectBytes(winners, "020002");

    msgPlayerMah hand{.seat = 1, .combCount = 1, .combs = {pung()}};
    hand.hand.set({0x11, 0x12});
    expectBytes(hand, "0101"
                      "0203031515150115"
                      "021112"
                      "00");
    // Without hasDanFang the record ended in 00 and had no danFangTile. Now 01 is followed by the
    // tile, 41.
    hand.hasDanFang = 1;
    hand.danFangTile = 0x41;
    expectBytes(hand, "0101"
                      "0203031515150115"
                      "021112"
                      "0141");

    msgMessageBox box{.BrandID = 1, .NumberID = 1000, .Method = 4, .Color = 0xFFFF0000};
    setText(box.Text, "hi");
    // The pieces of hex do not follow the fields: Color is 00 00 ff ff and begins with the last
    // byte of the second piece. The text is a length, 02, and its characters.
    expectBytes(box, "01000000e8030000"
                     "0400000000000000"
                     "00ffff"
                     "00"
                     "026869");
}

// An older table side stops after the seat, or later.
TEST(TableMessages, PlayersMayBeKnownInPart)
{
    msgPlayerData player{.brandID = 1, .seat = 2, .clientEntered = 3, .ip = 4, .netSpeed = 5};
    const WireBytes whole = bytesOf(player);
    // The sum is the width of the fields behind seat, 28 bytes, so a record cut to afterSeat has
    // seat as its last field.
    const int afterSeat = whole.size() - (4 + 4 + 1 + 2 + 4 * 4 + 1);
    const auto cut = [&](int length) { return readRecord<msgPlayerData>(whole.data(), length); };
    EXPECT_EQ(cut(afterSeat).seat, 2);
    EXPECT_EQ(cut(afterSeat).clientEntered, 0);
    // Two of the four bytes of ip are there, the first of them 04, yet a field cut in half reads
    // as 0.
    EXPECT_EQ(cut(afterSeat + 6).ip, 0);
    EXPECT_EQ(cut(afterSeat + 8).ip, 4);
    EXPECT_EQ(cut(afterSeat + 8).netSpeed, 0);
    EXPECT_EQ(cut(whole.size()).netSpeed, 5);
    EXPECT_THROW(cut(afterSeat - 1), biosexception);
}

TEST(TableMessages, NoListIsLongerThanItsField)
{
    const auto tiles = [](int count) { return WireBytes().u8(1).u8(count).run(1, count); };
    EXPECT_EQ(recordOf<msgOutMah>(tiles(159)).tiles.count, 159);
    // A count beyond the room of the list throws agproexception, while input that ends too early
    // throws biosexception, as below with three tiles announced and one sent.
    EXPECT_THROW(recordOf<msgOutMah>(tiles(160)), agproexception);
    EXPECT_THROW(recordOf<msgOutMah>(WireBytes().u8(1).u8(3).u8(1)), biosexception);
    // No comb follows the count of 10, so the count is refused before a comb is read. Otherwise
    // the missing bytes would throw biosexception.
    EXPECT_THROW(recordOf<msgPlayerMah>(WireBytes().u8(1).u8(10)), agproexception);
    EXPECT_THROW(recordOf<msgPlayerLeave>(WireBytes().u32(1).u32(1).text(std::string(64, 'x'))),
                 agproexception);
}
