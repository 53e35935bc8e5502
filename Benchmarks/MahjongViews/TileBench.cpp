/*
 * Times how the tile views take new tiles, and what a frame costs when four seats are laid out.
 * runScene prepares the resources, a window without a display and a scene, and add hangs a view on
 * the scene's root. The set benchmarks shift the tiles by one kind on each pass, so a view is
 * never handed the same ones twice running. frameOfFourSeats sets its views once and times only
 * the frames.
 */
#include "BaseScene.h"
#include "OutMahUI.h"
#include "PlayerMahUI.h"

#include "Director.h"
#include "Files.h"
#include "MahTypes.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

// With the pictures that ship: run it from the source folder.
CBaseScene* runScene()
{
    // LoadRes gets a bare file name, so the resource path is set before it.
    engine::Files::setResourcePath(std::filesystem::absolute("Resources"));
    GUI::LoadRes("Table.xml");
    engine::Director& director = engine::Director::instance();
    director.openWindow(1920, 1280, engine::Director::Display::None);
    CBaseScene* scene = CBaseScene::node();
    const auto host = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    host->addChild(scene);
    director.runScene(host.get());
    // Whatever the first frame of a scene has to do is over before a benchmark starts to measure.
    director.frame(1.0f / 60);
    return scene;
}

// The high four bits of a code run from 1 to 3 and the low ones from 1 to 9: i = 13 gives 13 / 9 %
// 3 + 1 = 2 and 13 % 9 + 1 = 5, so 0x25. The codes repeat after 27, so 24 in a row are all
// different.
std::vector<TMAH_C> mahs(int count, int first = 0)
{
    std::vector<TMAH_C> records;
    for (int i = first; i < first + count; ++i)
        records.push_back({static_cast<BYTE>((i / 9 % 3 + 1) << 4 | (i % 9 + 1)), 0, 0, 0, {}});
    return records;
}

template <class View> View* add(CBaseScene* scene, LONG x, LONG y)
{
    auto* view = new View;
    view->Create("view", 0, 0, nullptr, nullptr);
    scene->GetRootGui()->AppendChild(view, x, y);
    return view;
}

// The own hand after each draw: other tiles every time.
void setHandOf14(benchmark::State& state)
{
    auto* hand = add<HandMahUI>(runScene(), 0, 1100);
    hand->SetMahParam({1, 1});
    // The first pass shows the tiles 1 to 14, the second 2 to 15.
    for (int draw = 0; auto _ : state) {
        hand->SetMahs(mahs(14, ++draw));
        hand->UpdateMahUI();
    }
    engine::Director::instance().closeWindow();
}
BENCHMARK(setHandOf14)->Unit(benchmark::kMicrosecond);

// The discards late in a hand, set anew for each.
void setDiscardsOf24(benchmark::State& state)
{
    auto* discards = add<OutMahUI>(runScene(), 0, 0);
    discards->SetGroupID(1);
    discards->SetLocal(1);
    for (int played = 0; auto _ : state)
        discards->SetMahs(mahs(24, ++played), 1);
    engine::Director::instance().closeWindow();
}
BENCHMARK(setDiscardsOf24)->Unit(benchmark::kMicrosecond);

// With two melds, other ones every time.
void setSeat(PlayerMahUI* seat, int round)
{
    std::vector<TCOMB_C> combs;
    // Three equal tiles make the pung and four the kong, each of the next kind. Round 0 gives a
    // pung of 0x12 and a kong of 0x13, and the hand then runs from 0x13 to 0x19.
    for (const CombFlag flag : {COMB_PUNG, COMB_MKONG}) {
        const std::vector<TMAH_C> kong(flag == COMB_PUNG ? 3 : 4, mahs(1, ++round).front());
        combs.push_back({kong, {}, mahs(1, round), static_cast<int16_t>(round % 4), flag});
    }
    std::vector<TMAH_C> hand = mahs(7, round);
    std::vector<TMAH_C> single = mahs(1, round);
    seat->SetMahs(combs, hand, single, PLAYER_MAHS_SHOW);
}

PlayerMahUI* addSeat(CBaseScene* scene, BYTE local)
{
    auto* seat = add<PlayerMahUI>(scene, 0, 300 * local);
    seat->SetParam(1, local);
    seat->SetCombFromStyle(CombMahUI::FROM_TURNED);
    return seat;
}

// After each tile that is played.
void setWholeSeat(benchmark::State& state)
{
    PlayerMahUI* seat = addSeat(runScene(), 1);
    for (int round = 0; auto _ : state) {
        setSeat(seat, ++round);
        seat->UpdateMahUI();
    }
    engine::Director::instance().closeWindow();
}
BENCHMARK(setWholeSeat)->Unit(benchmark::kMicrosecond);

// The tiles and discards of four seats, while nothing moves.
void frameOfFourSeats(benchmark::State& state)
{
    CBaseScene* scene = runScene();
    // The rows lie 300 apart, at 0, 300, 600 and 900, with a seat's discards in its own row. The
    // seat number is also the round, so the seats hold different melds.
    for (BYTE local = 0; local < 4; ++local) {
        setSeat(addSeat(scene, local), local);
        auto* discards = add<OutMahUI>(scene, 900, 300 * local);
        discards->SetGroupID(1);
        discards->SetLocal(local);
        discards->SetMahs(mahs(24), 0);
    }
    for (auto _ : state)
        engine::Director::instance().frame(1.0f / 60);
    engine::Director::instance().closeWindow();
}
BENCHMARK(frameOfFourSeats)->Unit(benchmark::kMicrosecond);

} // namespace
