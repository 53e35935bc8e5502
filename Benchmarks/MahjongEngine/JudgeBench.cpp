/*
 * Times two decisions of the mahjong judge: what the seats may do after a discard, and which tile
 * a robot throws. Both benchmarks first let midHand deal and play 64 tables, outside the timed
 * loop, and then go round them, so a result averages over many hands. The seed of a table is its
 * index plus one, which keeps runs comparable.
 */
#include "../../Tests/MahjongEngine/JudgeTable.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int TABLES = 64;

// A hand in its middle, played by robots without claims, right after a discard.
std::unique_ptr<CSMahJudge> midHand(long seed, int discards)
{
    srand48(seed);
    auto judge = std::make_unique<CSMahJudge>();
    judge->oncreate();
    setVariantRules(*judge);
    dealHand(*judge);
    CMahData& data = *judge->getmd();
    for (int i = 0; i < discards; ++i) {
        const int16_t seat = data.get_who_play();
        // The first discard comes straight from the deal and later ones need a tile first, so 10
        // discards take 9 tiles.
        if (i > 0)
            judge->take(seat, data.takeasc());
        MahList stands, jokers;
        data.getstands(seat, stands);
        data.get_mahs_jokers(stands, jokers);
        CMahBaseFunc::delmahs(stands, jokers);
        // Stays the choice if the robot leaves mah as it is.
        MahCode mah = stands.front();
        judge->getmr()->get_ai_auto_play(stands, mah);
        judge->play(seat, mah);
    }
    return judge;
}

// What a table does after every discard: everything that every seat may do now.
void BM_ActionPowersAfterDiscard(benchmark::State& state)
{
    std::vector<std::unique_ptr<CSMahJudge>> tables;
    for (int i = 0; i < TABLES; ++i) {
        tables.push_back(midHand(i + 1, static_cast<int>(state.range(0))));
        // Set only after the hand is played, so 50 discards are reached in the same way for 1 fan
        // and for 32.
        tables.back()->getmd()->set_min_fan(static_cast<int32_t>(state.range(1)));
    }
    std::size_t next = 0;
    for (auto _ : state)
        tables[next++ % TABLES]->make_act_power();
}
BENCHMARK(BM_ActionPowersAfterDiscard)
    ->ArgNames({"discards", "minFan"})
    ->Args({10, 1})
    ->Args({50, 1})
    ->Args({50, 32})
    ->Unit(benchmark::kMicrosecond);

// What a robot does on its turn.
void BM_RobotDiscard(benchmark::State& state)
{
    std::vector<std::unique_ptr<CSMahJudge>> tables;
    std::vector<MahList> hands(TABLES);
    for (int i = 0; i < TABLES; ++i) {
        tables.push_back(midHand(i + 1, 20));
        tables[i]->getmd()->getstands(tables[i]->getmd()->get_who_play(), hands[i]);
    }
    std::size_t next = 0;
    for (auto _ : state) {
        const std::size_t i = next++ % TABLES;
        MahCode discard = 0;
        tables[i]->getmr()->get_ai_auto_play(hands[i], discard);
        benchmark::DoNotOptimize(discard);
    }
}
BENCHMARK(BM_RobotDiscard)->Unit(benchmark::kMicrosecond);

} // namespace
