#pragma once

#include "MahTypes.h"
#include "ProtocolRecord.h"

// The messages of a running hand, between the side that runs the table and the sides that show
// it. Seats are 0 to 3, tiles are tile codes, MAH_HIDDEN where the receiver may not see the tile.

// A meld on its way. What its jokers stand for (patmahs) is not sent.
struct msgComb : SubRecord<msgComb>
{
    uint8_t combFlag = 0;
    uint8_t fromSeat = 0; // 255: nobody
    ByteList<21> tiles;
    ByteList<21> claimedTiles;
    template <class S> constexpr void fields(S& s) { s(combFlag, fromSeat, tiles, claimedTiles); }
};

inline msgComb Comb_Comb(const TCOMB& comb)
{
    msgComb record{.combFlag = comb.flag, .fromSeat = static_cast<uint8_t>(comb.seat)};
    record.tiles.set(comb.mahs);
    record.claimedTiles.set(comb.takemahs);
    return record;
}

// Its jokers count as themselves.
inline TCOMB Comb_Comb(const msgComb& record)
{
    return {.mahs = record.tiles.get(),
            .patmahs = record.tiles.get(),
            .takemahs = record.claimedTiles.get(),
            .seat = record.fromSeat,
            .flag = record.combFlag};
}

struct msgFanData : SubRecord<msgFanData>
{
    int16_t fanId = 0;
    uint8_t times = 0;
    template <class S> constexpr void fields(S& s) { s(fanId, times); }
};

// A hand starts.
struct msgStartGame : ProtocolRecord<msgStartGame, 513>
{
    uint8_t reserved = 0;
    template <class S> constexpr void fields(S& s) { s(reserved); }
};

// How the hand ended.
struct msgEndGame : ProtocolRecord<msgEndGame, 514>
{
    uint8_t endType = 0;
    template <class S> constexpr void fields(S& s) { s(endType); }
};

// Closes the resend of the table's state to a player who comes back.
struct msgRelinkEnter : ProtocolRecord<msgRelinkEnter, 515>
{
    uint8_t reserved = 0;
    template <class S> constexpr void fields(S& s) { s(reserved); }
};

// Closes the resend of the table's state to a watcher.
struct msgLookerEnter : ProtocolRecord<msgLookerEnter, 516>
{
    uint8_t reserved = 0;
    template <class S> constexpr void fields(S& s) { s(reserved); }
};

// Automatic play of a seat, on or off; a request and an announcement.
struct msgTrust : ProtocolRecord<msgTrust, 517>
{
    uint8_t seat = 0;
    uint8_t trust = 0;
    template <class S> constexpr void fields(S& s) { s(seat, trust); }
};

// The actions open to a seat.
struct msgPower : ProtocolRecord<msgPower, 518>
{
    uint8_t seat = 0;
    int32_t power = 0;
    template <class S> constexpr void fields(S& s) { s(seat, power); }
};

// The steps of a hand, in the order in which it passes them.
enum GameStep : int32_t {
    STEP_NONE = 0, // no hand is running
    STEP_START_GAME = 1,
    STEP_SPECF_MAH = 3, // tiles are arranged, a test feature
    STEP_THROW_CHIP1 = 4,
    STEP_THROW_CHIP2 = 5,
    STEP_TAKE_FIRST = 6,
    STEP_THROW_CHIP3 = 7,
    STEP_OPEN_MAH = 8,
    STEP_FIRST_REPLACE = 9,
    STEP_PLAY_MAH = 10,
    STEP_WIN_LOST = 11,
    STEP_END_GAME = 12,
};

struct msgGameStep : ProtocolRecord<msgGameStep, 519>
{
    uint8_t step = 0;
    template <class S> constexpr void fields(S& s) { s(step); }
};

// Whose time runs, and how much there is.
struct msgClock : ProtocolRecord<msgClock, 520>
{
    uint8_t seat = 0;
    uint8_t seconds = 0;
    template <class S> constexpr void fields(S& s) { s(seat, seconds); }
};

// The sender has shown what the step had to show.
struct msgEndWait : ProtocolRecord<msgEndWait, 521>
{
    uint8_t step = 0;
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(step, seat); }
};

struct msgSpecfReq : ProtocolRecord<msgSpecfReq, 522>
{
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(seat); }
};

// The tiles offered in the arranging phase.
struct msgSpecfData : ProtocolRecord<msgSpecfData, 523>
{
    ByteList<159> tiles;
    template <class S> constexpr void fields(S& s) { s(tiles); }
};

// What a seat may arrange.
enum SpecfRight : uint8_t {
    SPECF_HAND = 1,
    SPECF_DANFANG = 2, // the extra tile
    SPECF_WALL = 4,
    SPECF_REQUEST = 8, // nothing yet, but it may ask for the wall
};

struct msgSpecfPower : ProtocolRecord<msgSpecfPower, 524>
{
    uint8_t seat = 0;
    uint8_t rights = 0;
    template <class S> constexpr void fields(S& s) { s(seat, rights); }
};

struct msgSpecfHand : ProtocolRecord<msgSpecfHand, 525>
{
    uint8_t seat = 0;
    ByteList<21> tiles;
    template <class S> constexpr void fields(S& s) { s(seat, tiles); }
};

struct msgSpecfDanFang : ProtocolRecord<msgSpecfDanFang, 526>
{
    uint8_t seat = 0;
    uint8_t tile = 0;
    template <class S> constexpr void fields(S& s) { s(seat, tile); }
};

struct msgSpecfWall : ProtocolRecord<msgSpecfWall, 527>
{
    ByteList<159> tiles;
    template <class S> constexpr void fields(S& s) { s(tiles); }
};

struct msgSpecfEnd : ProtocolRecord<msgSpecfEnd, 528>
{
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(seat); }
};

// The wall and where the next tiles come from.
struct msgWallMah : ProtocolRecord<msgWallMah, 529>
{
    uint8_t wallCount = 0;
    uint8_t asc = 0;
    uint8_t desc = 0;
    uint8_t firstAsc = 0;
    uint8_t firstDesc = 0;
    uint8_t show = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(wallCount, asc, desc, firstAsc, firstDesc, show);
    }
};

// A position of the wall that lies face up.
struct msgOpenWall : ProtocolRecord<msgOpenWall, 530>
{
    uint8_t position = 0;
    uint8_t tile = 0;
    template <class S> constexpr void fields(S& s) { s(position, tile); }
};

// A position that can no longer be drawn.
struct msgInvldWall : ProtocolRecord<msgInvldWall, 531>
{
    uint8_t position = 0;
    uint8_t tile = 0;
    template <class S> constexpr void fields(S& s) { s(position, tile); }
};

struct msgThrowChip : ProtocolRecord<msgThrowChip, 532>
{
    uint8_t seat = 0;
    ByteList<4> dice;
    template <class S> constexpr void fields(S& s) { s(seat, dice); }
};

// The first deal is done.
struct msgTakeFirst : ProtocolRecord<msgTakeFirst, 533>
{
    uint8_t reserved = 0;
    template <class S> constexpr void fields(S& s) { s(reserved); }
};

// A seat's tiles open, or a winner's hand split into its groups (then the hand is empty).
struct msgPlayerMah : ProtocolRecord<msgPlayerMah, 534>
{
    uint8_t seat = 0;
    uint8_t combCount = 0;
    std::array<msgComb, 9> combs;
    ByteList<21> hand;
    uint8_t hasDanFang = 0;
    uint8_t danFangTile = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(seat);
        s.list(combCount, combs);
        s(hand, hasDanFang);
        s.when(hasDanFang != 0, danFangTile);
    }
};

// The same seen from another seat.
struct msgPlayerBack : ProtocolRecord<msgPlayerBack, 535>
{
    uint8_t seat = 0;
    uint8_t combCount = 0;
    std::array<msgComb, 9> combs;
    uint8_t handCount = 0;
    uint8_t danFangCount = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(seat);
        s.list(combCount, combs);
        s(handCount, danFangCount);
    }
};

// The joker tiles and the tiles they stand in for.
struct msgJoker : ProtocolRecord<msgJoker, 536>
{
    ByteList<7> jokers;
    ByteList<15> insteads;
    template <class S> constexpr void fields(S& s) { s(jokers, insteads); }
};

struct msgReplace : ProtocolRecord<msgReplace, 537>
{
    uint8_t seat = 0;
    uint8_t tile = 0;
    template <class S> constexpr void fields(S& s) { s(seat, tile); }
};

// The drawn tile; hidden in the copies for other seats.
struct msgTake : ProtocolRecord<msgTake, 538>
{
    uint8_t seat = 0;
    uint8_t tile = 0;
    template <class S> constexpr void fields(S& s) { s(seat, tile); }
};

struct msgPlay : ProtocolRecord<msgPlay, 539>
{
    uint8_t seat = 0;
    uint8_t tile = 0;
    template <class S> constexpr void fields(S& s) { s(seat, tile); }
};

// The seat passes on the offered actions.
struct msgCancel : ProtocolRecord<msgCancel, 540>
{
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(seat); }
};

struct msgHu : ProtocolRecord<msgHu, 541>
{
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(seat); }
};

// All winners of one discard, when there is more than one.
struct msgHuEx : ProtocolRecord<msgHuEx, 542>
{
    CountedList<7> seats;
    template <class S> constexpr void fields(S& s) { s(seats); }
};

// A claimed meld; a concealed kong is hidden in the copies for other seats.
struct msgAction : ProtocolRecord<msgAction, 543>
{
    uint8_t seat = 0;
    msgComb comb;
    template <class S> constexpr void fields(S& s) { s(seat, comb); }
};

// The hand's place in the game.
struct msgPanData : ProtocolRecord<msgPanData, 544>
{
    int32_t pan = 0;
    int32_t quan = 0;
    int32_t ju = 0;
    uint8_t firstBanker = 0;
    uint8_t quanFeng = 0;
    uint8_t banker = 0;
    int32_t laoZhuang = 0;
    int32_t baseScore = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(pan, quan, ju, firstBanker, quanFeng, banker, laoZhuang, baseScore);
    }
};

// The recorded turn states, newest first, and the last actions.
struct msgTurnData : ProtocolRecord<msgTurnData, 545>
{
    ByteList<63> states;
    uint8_t justReplaced = 0;
    uint8_t justPlayed = 0;
    uint8_t justTook = 0;
    uint8_t justKong = 0;
    uint8_t justIndex = 0;
    uint8_t justSeat = 0;
    uint8_t whoPlay = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(states, justReplaced, justPlayed, justTook, justKong, justIndex, justSeat, whoPlay);
    }
};

struct msgFlower : ProtocolRecord<msgFlower, 546>
{
    uint8_t seat = 0;
    ByteList<51> flowers;
    template <class S> constexpr void fields(S& s) { s(seat, flowers); }
};

// The seat's discards.
struct msgOutMah : ProtocolRecord<msgOutMah, 547>
{
    uint8_t seat = 0;
    ByteList<159> tiles;
    template <class S> constexpr void fields(S& s) { s(seat, tiles); }
};

struct msgFanCnt : ProtocolRecord<msgFanCnt, 548>
{
    uint8_t seat = 0;
    uint8_t fanCount = 0;
    std::array<msgFanData, 255> fans;
    template <class S> constexpr void fields(S& s)
    {
        s(seat);
        s.list(fanCount, fans);
    }
};

// The result in words.
struct msgEndResult : ProtocolRecord<msgEndResult, 549>
{
    char text[255] = {};
    template <class S> constexpr void fields(S& s) { s(text); }
};

// Declaration of a ready hand.
struct msgTWait : ProtocolRecord<msgTWait, 550>
{
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(seat); }
};

struct msgJustWaiting : ProtocolRecord<msgJustWaiting, 551>
{
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(seat); }
};

struct msgWaiting : ProtocolRecord<msgWaiting, 552>
{
    uint8_t seat = 0;
    template <class S> constexpr void fields(S& s) { s(seat); }
};

// The tiles the seat may not discard.
struct msgPlayLmts : ProtocolRecord<msgPlayLmts, 553>
{
    uint8_t seat = 0;
    ByteList<159> tiles;
    template <class S> constexpr void fields(S& s) { s(seat, tiles); }
};

// Robot skill 0 to 10.
struct msgRobotLevel : ProtocolRecord<msgRobotLevel, 554>
{
    uint8_t level = 0;
    template <class S> constexpr void fields(S& s) { s(level); }
};

// The tiles beside the joker that score but do not stand in.
struct synLaiZiPiData : ProtocolRecord<synLaiZiPiData, 766>
{
    ByteList<2> tiles;
    template <class S> constexpr void fields(S& s) { s(tiles); }
};

struct msgTest : ProtocolRecord<msgTest, 1025>
{
    int16_t value = 0;
    template <class S> constexpr void fields(S& s) { s(value); }
};

// The settled scores by seat.
struct msgResult : ProtocolRecord<msgResult, 1026>
{
    std::array<int64_t, 4> scores{};
    int32_t reserved = 0;
    uint8_t winTile = 0;
    uint8_t endTypeFive = 0;
    template <class S> constexpr void fields(S& s) { s(scores, reserved, winTile, endTypeFive); }
};

// The watched player has left.
struct msgGameClose : ProtocolRecord<msgGameClose, 1029>
{
    int16_t value = 0;
    template <class S> constexpr void fields(S& s) { s(value); }
};

// The table's rules as the client has to know them.
struct msgGameRule : ProtocolRecord<msgGameRule, 1031>
{
    uint8_t hongZhongGang = 0;
    uint8_t faCaiGang = 0;
    uint8_t baiBanGang = 0;
    uint8_t qiPi = 0;
    uint8_t kouKouFan = 0;
    int32_t fengDing = 0;
    int32_t jinDing = 0;
    int32_t guangMingDing = 0;
    int32_t zuanShiDing = 0;
    int32_t minFan = 0;
    int32_t playMode = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(hongZhongGang, faCaiGang, baiBanGang, qiPi, kouKouFan, fengDing, jinDing, guangMingDing,
          zuanShiDing, minFan, playMode);
    }
};
