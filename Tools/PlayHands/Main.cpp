// PlayHands [hands] [seed]
//
// Plays whole hands at a table in this process, one automatic player at a console and three robots,
// and prints a line for each. Time runs as fast as the players. The same seed plays the same hands.

#include "TableClock.h"
#include "TablePlayer.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <string>

namespace {

// More than the longest hand could take.
constexpr int STALLED_AFTER = 2 * 60 * 60;

// What the table tells of one hand.
struct Hand
{
    std::string winners;
    std::string fans;
    std::string scores;
    bool isOver = false;

    void note(const TablePlayer& player, int id, const char* data, int length)
    {
        switch (id) {
        case msgHu::ID:
            winners += " " + std::to_string(readRecord<msgHu>(data, length).seat);
            break;
        case msgHuEx::ID:
            for (const uint8_t seat : readRecord<msgHuEx>(data, length).seats.get())
                winners += " " + std::to_string(seat);
            break;
        case msgFanCnt::ID: {
            const auto record = readRecord<msgFanCnt>(data, length);
            for (int i = 0; i < record.fanCount; ++i)
                fans += " " + player.fanName(record.fans[i].fanId) + "x" +
                        std::to_string(record.fans[i].times);
            break;
        }
        case msgResult::ID:
            for (const int64_t score : readRecord<msgResult>(data, length).scores)
                scores += " " + std::to_string(score);
            break;
        case msgEndGame::ID:
            isOver = true;
        }
    }
};

} // namespace

int main(int argc, char** argv)
{
    const int hands = argc > 1 ? atoi(argv[1]) : 10;
    const int32_t seed = argc > 2 ? atoi(argv[2]) : static_cast<int32_t>(time(nullptr));
    setTableTime(seed);

    TablePlayer player;
    Hand hand;
    player.onMessage = [&](int id, const char* data, int length) {
        hand.note(player, id, data, length);
    };
    player.sit(IConsoleClient::CreateConsoleClient(&player, 0, false, false), 0);
    player.console->UserEnter(false);
    for (int number = 1; number <= hands; ++number) {
        const int32_t start = tableTime();
        while (!hand.isOver) {
            player.act();
            player.console->OnTimer();
            if (tableTime() - start > STALLED_AFTER) {
                fprintf(stderr, "hand %d has stalled, seed %d\n", number, seed);
                return EXIT_FAILURE;
            }
        }
        printf("%4d  %4d s  winner:%s  fans:%s  scores:%s\n", number, tableTime() - start,
               hand.winners.empty() ? " nobody" : hand.winners.c_str(), hand.fans.c_str(),
               hand.scores.c_str());
        hand = {};
    }
}
