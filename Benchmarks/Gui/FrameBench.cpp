#include "BaseScene.h"
#include "GUI.h"

#include "Director.h"

#include <benchmark/benchmark.h>

namespace {

// A full table: 300 nodes in rows of rows, as the tile views make them.
CBaseScene* runScene()
{
    engine::Director& director = engine::Director::instance();
    director.openWindow(960, 640, engine::Director::Display::None);
    CBaseScene* scene = CBaseScene::node();
    const auto host = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    host->addChild(scene);
    director.runScene(host.get());
    const auto add = [](GUI* parent, LONG x, LONG y, LONG w, LONG h) {
        auto* node = new GUI;
        node->Create("node", w, h, nullptr, nullptr);
        parent->AppendChild(node, x, y);
        return node;
    };
    for (int seat = 0; seat < 4; ++seat) {
        GUI* view = add(scene->GetRootGui(), 0, 160 * seat, 960, 160);
        for (int row = 0; row < 4; ++row) {
            GUI* tiles = add(view, 0, 40 * row, 960, 40);
            for (int tile = 0; tile < 17; ++tile)
                add(tiles, 50 * tile, 0, 48, 40);
        }
    }
    director.frame(1.0f / 60);
    return scene;
}

// Everything a frame does besides pixels: input, update walk, drawing walk.
void frameOf300Nodes(benchmark::State& state)
{
    runScene();
    for (auto _ : state)
        engine::Director::instance().frame(1.0f / 60);
    engine::Director::instance().closeWindow();
}
BENCHMARK(frameOf300Nodes)->Unit(benchmark::kMicrosecond);

// The drawing walk alone, since a run without GL may skip it.
void drawingWalk(benchmark::State& state)
{
    CBaseScene* scene = runScene();
    for (auto _ : state)
        scene->visit();
    engine::Director::instance().closeWindow();
}
BENCHMARK(drawingWalk)->Unit(benchmark::kMicrosecond);

// A finger that moves over the tiles.
void touchMoves(benchmark::State& state)
{
    runScene();
    engine::Input::touch(engine::Input::TouchPhase::Began, {10, 10});
    float x = 0;
    for (auto _ : state) {
        x = x > 900 ? 0 : x + 7;
        engine::Input::touch(engine::Input::TouchPhase::Moved, {x, 300});
    }
    engine::Input::touch(engine::Input::TouchPhase::Ended, {x, 300});
    engine::Director::instance().closeWindow();
}
BENCHMARK(touchMoves)->Unit(benchmark::kMicrosecond);

} // namespace
