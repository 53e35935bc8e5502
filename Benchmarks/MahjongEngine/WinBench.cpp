/*
 * Times the test for a win and the scoring of winning hands, with 0, 1, 2 and 4 jokers. winTest
 * runs on tile counts that are formatted beforehand. countFans needs a Seat, which ties data, rule
 * and fan objects together, and takes its hands from winningHands, which keeps those that the same
 * Seat finds to win. The hand makers have fixed seeds.
 */
#include "../../Tests/MahjongEngine/RuleTable.h"
#include "MahEx.h"
#include "MftRecyc.h"

#include <benchmark/benchmark.h>

#include <memory>

namespace {

constexpr MahCode kJoker = 0x35;

// 14 tiles, of which about half the hands win.
void winTest(benchmark::State& state)
{
    const auto jokers = static_cast<int>(state.range(0));
    const RuleTable table;
    HandMaker maker(1);
    std::vector<MahCounts> hands(1024);
    uint8_t found;
    for (MahCounts& counts : hands)
        table.rule.format_each_count(maker.hand(4, jokers), {}, counts, found);
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(table.rule.HuTest_3n2(hands[++i % hands.size()], jokers));
}
BENCHMARK(winTest)->Arg(0)->Arg(1)->Arg(2)->Arg(4);

// A seat of the game as it is played, with its hand and the jokers in it.
struct Seat
{
    std::unique_ptr<CMahDataEx> data = std::make_unique<CMahDataEx>();
    std::unique_ptr<CMahRuleEx> rule = std::make_unique<CMahRuleEx>();
    // Made in the constructor's body and not here, because init_mft_recyc has to run before it.
    std::unique_ptr<CMahFanEx> fan;

    Seat()
    {
        init_mft_recyc();
        fan = std::make_unique<CMahFanEx>();
        fan->init(data.get(), rule.get());
        InitMahCfg(data.get(), rule.get(), fan.get());
        rule->addchows(data->getgdd().chows);
        rule->addpungs(data->getgdd().pungs);
        data->addjoker(kJoker);
        data->addstate(TURN_TAKE);
    }
    ~Seat()
    {
        // Members are destroyed only after this body, so fan is released by hand to be gone before
        // done_mft_recyc.
        fan.reset();
        done_mft_recyc();
    }
    void sethand(MahList mahs, int jokers)
    {
        // The jokers go to the end, so with at least one of them the tile just taken is a joker;
        // without any it is the last of mahs. The others become the hand.
        mahs.insert(mahs.end(), jokers, kJoker);
        data->setdanfang(0, mahs.back());
        data->set_just_took(mahs.back());
        mahs.pop_back();
        data->sethands(0, mahs);
    }
};

std::vector<MahList> winningHands(Seat& seat, int jokers)
{
    HandMaker maker(2);
    std::vector<MahList> hands;
    while (hands.size() < 256) {
        const MahList mahs = maker.hand(4, jokers);
        // A natural tile with the joker's code would add to the number of jokers that was asked
        // for.
        if (CMahBaseFunc::is_sub_mah(mahs, kJoker) || CMahBaseFunc::is_sub_mah(mahs, MAH_RED))
            continue;
        seat.sethand(mahs, jokers);
        std::vector<TCOMB> combs;
        std::vector<TFANCNT> fans;
        seat.fan->countfan(0, combs, fans);
        if (!combs.empty())
            hands.push_back(mahs);
    }
    return hands;
}

// All splits of a winning hand, scored.
void countFans(benchmark::State& state)
{
    const auto jokers = static_cast<int>(state.range(0));
    Seat seat;
    const std::vector<MahList> hands = winningHands(seat, jokers);
    std::size_t i = 0;
    std::size_t splits = 0;
    std::vector<TCOMB> combs;
    std::vector<TFANCNT> fans;
    for (auto _ : state) {
        seat.sethand(hands[++i % hands.size()], jokers);
        seat.fan->countfan(0, combs, fans);
    }
    // Untimed: the mean number of splits in a hand, to set the time against. 512 splits in 256
    // hands give 2.
    for (const MahList& hand : hands) {
        std::vector<TSEPHAND> found;
        seat.sethand(hand, jokers);
        seat.fan->CMahFan::sep_hu_stands(0, found);
        splits += found.size();
    }
    state.counters["splits"] = static_cast<double>(splits) / hands.size();
}
BENCHMARK(countFans)->Arg(0)->Arg(1)->Arg(2)->Arg(4);

} // namespace
