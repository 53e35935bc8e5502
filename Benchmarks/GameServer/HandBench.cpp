#include "../../Tests/Support/TablePlayer.h"
#include "TableClock.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

namespace {

std::size_t heap()
{
    return mallinfo2().uordblks;
}

// A player at a console and three robots, as the game is played offline.
struct Table
{
    TablePlayer player;
    bool isOver = false;

    Table()
    {
        setTableTime(1000);
        player.onMessage = [this](int id, const char*, int) { isOver |= id == msgEndGame::ID; };
        player.sit(IConsoleClient::CreateConsoleClient(&player, 0, false, false), 0);
        player.console->UserEnter(false);
    }
    void playHand()
    {
        for (isOver = false; !isOver;) {
            player.act();
            player.console->OnTimer();
        }
    }
};

} // namespace

// From the start button to the settlement. The median is what one core can serve.
static void wholeHand(benchmark::State& state)
{
    Table table;
    std::vector<double> times;
    for (auto _ : state) {
        const clock_t start = clock();
        table.playHand();
        times.push_back(1e3 * static_cast<double>(clock() - start) / CLOCKS_PER_SEC);
    }
    std::sort(times.begin(), times.end());
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["worst_ms"] = times.back();
}
BENCHMARK(wholeHand)->Unit(benchmark::kMillisecond)->MinTime(3);

// What a table holds, and what ten thousand hands add to it.
static void tableMemory(benchmark::State& state)
{
    { // whatever the process keeps for itself
        Table first;
        first.playHand();
    }
    for (auto _ : state) {
        const std::size_t before = heap();
        Table table;
        table.playHand();
        const std::size_t one = heap();
        for (int hand = 0; hand < 10'000; ++hand)
            table.playHand();
        state.counters["table_KiB"] = static_cast<double>(one - before) / 1024;
        state.counters["growth_KiB"] =
            (static_cast<double>(heap()) - static_cast<double>(one)) / 1024;
    }
}
BENCHMARK(tableMemory)->Unit(benchmark::kSecond)->Iterations(1);
