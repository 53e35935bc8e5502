/*
 * Plays hundreds of hands with four players who answer at random and also send garbage, once for
 * each of three rule sets. HandCheck listens to what seat 0 receives: it reads every message and
 * counts the hands that start, end and are won. Between the rounds the test compares all tiles of
 * the hand with those seen when play began, and fails when no hand ends for too long.
 */
#include <gmock/gmock.h>

#include "GameLogic.h"
#include "TableClock.h"
#include "TablePlayer.h"
#include "TestServer.h"
#include "TileText.h"

#include <array>
#include <numeric>

namespace {

// Every message that a table may send, read with its own reader.
template <class... Records> bool isReadable(int id, const char* data, int length)
{
    // The fold stops at the first record whose number fits and reads the data as that record, so a
    // malformed body shows up as an exception from readRecord. An id outside the list leaves this
    // false.
    bool isKnown = false;
    (void)((id == Records::ID && (readRecord<Records>(data, length), isKnown = true)) || ...);
    return isKnown;
}

// A message that a table newly sends has to be added here, or hear fails on it.
constexpr auto isTableMessage =
    isReadable<msgMessageBox, msgTableData, msgPlayerItem, msgPlayerData, msgPlayerDataEx,
               msgPlayerEnter, msgPlayerLeave, msgPlayerStart, msgPlayerTimer, msgStarted,
               msgEnding, msgShowBtn, msgTalkMsg, msgStartGame, msgEndGame, msgRelinkEnter,
               msgTrust, msgPower, msgGameStep, msgClock, msgWallMah, msgOpenWall, msgThrowChip,
               msgTakeFirst, msgPlayerMah, msgPlayerBack, msgJoker, msgReplace, msgTake, msgPlay,
               msgHu, msgHuEx, msgAction, msgPanData, msgTurnData, msgFlower, msgFanCnt,
               msgEndResult, msgPlayLmts, synLaiZiPiData, msgResult, msgGameRule>;

// What must be true of all hands, whoever plays them.
class HandCheck
{
public:
    int started = 0;
    int ended = 0;
    int won = 0;

    void hear(int id, const char* data, int length)
    {
        EXPECT_TRUE(isTableMessage(id, data, length)) << "message " << id;
        if (id == msgStartGame::ID) {
            // Starts and ends must alternate: both counts are equal between hands, and started is
            // one ahead during a hand.
            EXPECT_EQ(started, ended) << "the last hand has not ended";
            ++started;
        } else if (id == msgEndGame::ID) {
            ++ended;
            EXPECT_EQ(started, ended) << "ended twice";
        } else if (id == msgResult::ID) {
            const auto scores = readRecord<msgResult>(data, length).scores;
            EXPECT_EQ(std::accumulate(scores.begin(), scores.end(), int64_t{0}), 0);
            // Adds one when some score is not 0, so a hand without a winner that leaves four zeros
            // does not count.
            won += scores != decltype(scores){};
        }
    }
};

// All tiles of the hand, wherever they lie.
std::string allTiles(const CMahData& data)
{
    MahList all;
    MahList some;
    const auto take = [&] { all.insert(all.end(), some.begin(), some.end()); };
    data.getwalls(some), take();
    for (int16_t seat = 0; seat < 4; ++seat) {
        data.getstands(seat, some), take();
        data.getflowers(seat, some), take();
        data.getouts(seat, some), take();
        std::vector<TCOMB> combs;
        data.getcombs(seat, combs);
        for (const TCOMB& comb : combs)
            some = comb.mahs, take();
    }
    // In this state the tile has left the hand but is not yet among the outs, so the text would be
    // one tile short without it.
    if (data.getstate(0) == TURN_PLAY) // may still be claimed
        all.push_back(data.get_just_played());
    // Tiles move between wall, hands and outs. Sorting makes the text depend only on which tiles
    // there are.
    std::sort(all.begin(), all.end());
    return tileText(all);
}

struct Endurance
{
    const char* name;
    const char* rule;
    // Bit 0 stands for seat 0: 0b0110 picks seats 1 and 2.
    uint32_t answersInside; // by seat, as bits

    // GoogleTest finds this by its name and prints it for the parameter, in place of the raw
    // bytes.
    friend void PrintTo(const Endurance& table, std::ostream* out) { *out << table.name; }
};

class WholeHands : public testing::TestWithParam<Endurance>
{
protected:
    WholeHands()
    {
        setTableTime(5000);
        table->CreateTable(std::make_unique<CGameLogic>(), GetParam().rule);
        for (int16_t seat = 0; seat < 4; ++seat) {
            // The shift binds tighter than the &, so this is the seat's own bit.
            const bool inside = GetParam().answersInside >> seat & 1;
            players[seat] =
                std::make_unique<TablePlayer>(TablePlayer::Style{true, inside}, random());
            players[seat]->sit(table->CreateConsole(players[seat].get(), seat, false), seat);
        }
        players[0]->onMessage = [&](int id, const char* data, int length) {
            check.hear(id, data, length);
        };
        // Nobody enters before all four sit and seat 0 is being listened to, so check does not
        // miss the start of the first hand.
        for (const auto& player : players)
            player->console->UserEnter(true);
    }

    // Anything at all, but mostly what could be a request of the hand.
    void sendGarbage(TablePlayer& player)
    {
        std::string body(random() % 60, 0);
        // Four bytes in five are 0 to 7, which often pass for a seat, a count or a flag. The
        // others can be anything.
        for (char& byte : body)
            byte = static_cast<char>(random() % 5 ? random() % 8 : random());
        // Two times in three the id lies between 513 and 557, otherwise between 0 and 259.
        const int id = static_cast<int>(random() % 3 ? 513 + random() % 45 : random() % 260);
        player.console->ReceiveMessage(id, body.data(), static_cast<int>(body.size()));
    }
    // The cast holds because the constructor gives the table a CGameLogic.
    const CMahData& data() const { return *static_cast<CGameLogic*>(table->gameLogic())->getmdx(); }

    // The fixed seed repeats the same choices in each run, so a failure can be reproduced. The
    // constructor draws the players' seeds from it too.
    std::minstd_rand random{1};
    std::shared_ptr<CTestServer> table = std::make_shared<CTestServer>();
    std::array<std::unique_ptr<TablePlayer>, 4> players;
    HandCheck check;
};

} // namespace

// Four players who do whatever they may, at once or when they find the time, and who also send
// what they may not.
TEST_P(WholeHands, EndWhateverThePlayersAnswer)
{
    constexpr int HANDS = 400;
    int32_t lastEnd = tableTime();
    std::string tiles;
    while (check.ended < HANDS) {
        const int ended = check.ended;
        for (const auto& player : players) {
            if (random() % 8 == 0)
                sendGarbage(*player);
            if (random() % 4)
                player->act();
        }
        players[0]->console->OnTimer();

        // A hand ended in this round, so the next one needs a new set of tiles to compare with and
        // a new start for the time limit.
        if (check.ended != ended) {
            lastEnd = tableTime();
            tiles.clear();
        }
        ASSERT_LT(tableTime() - lastEnd, 7200) << "hand " << check.started << " has stalled";
        if (data().get_game_step_id() == STEP_PLAY_MAH) {
            // The first round seen in the play step supplies the tiles that all later rounds of
            // this hand must match.
            if (tiles.empty())
                tiles = allTiles(data());
            ASSERT_EQ(tiles, allTiles(data())) << "hand " << check.started;
        }
    }
    // Without this, a table where no hand is ever won would pass.
    EXPECT_GT(check.won, 0);
}

INSTANTIATE_TEST_SUITE_P(
    At, WholeHands,
    testing::Values(Endurance{"TheOfflineTable", "FaCaiGang='1';QiPi='0';FengDing='500';FanHu='16'",
                              0b0110},
                    Endurance{"TheLaiZiPiTable", "HongZhongGang='0';FanHu='1'", 0b0000},
                    Endurance{"OpenHandTable", "KouKouFan='1';FanHu='4';FengDing='200'", 0b1111}),
    [](const auto& info) { return std::string(info.param.name); });
