#include "Action.h"
#include "Director.h"
#include "Sprite.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int kSprites = 500;
constexpr int kMoving = 50;

Ref<Texture> picture(uint8_t shade)
{
    return Ref<Texture>::adopt(new Texture(64, 64, std::vector<uint8_t>(64 * 64 * 4, shade)));
}

// The pictures change so often that the frame takes the given number of draw calls: a screen from
// one atlas has a few, one with a file for each picture has hundreds. The sprites are tiny, since
// a software renderer's pixels are not what is measured.
void frame(benchmark::State& state)
{
    Director& director = Director::instance();
    if (!director.openWindow(1280, 800, Director::Display::OffScreen))
        return state.SkipWithError("no OpenGL ES 2");
    const Ref<Texture> pictures[] = {picture(0), picture(1)};
    const int spritesPerCall = kSprites / static_cast<int>(state.range(0));

    const auto scene = Ref<Scene>::adopt(new Scene);
    for (int i = 0; i < kSprites; ++i) {
        const auto sprite = Ref<Sprite>::adopt(new Sprite);
        sprite->initWithTexture(pictures[i / spritesPerCall % 2].get(), {0, 0, 64, 64});
        sprite->setPosition({i * 2.5f, i * 1.5f});
        sprite->setScale(0.02f);
        if (i % (kSprites / kMoving) == 0)
            sprite->runAction(moveTo(1e6f, {0, 0}));
        scene->addChild(sprite.get());
    }
    director.runScene(scene.get());
    for (auto _ : state)
        director.frame(1 / 60.0f);
    director.closeWindow();
}

} // namespace

BENCHMARK(frame)->ArgName("drawCalls")->Arg(1)->Arg(50)->Arg(500)->Unit(benchmark::kMillisecond);
