/*
 * Times one 1/60 s step of a rain of 500 particles, which untimed steps have filled before the
 * measuring starts.
 */
#include "ParticleSystem.h"

#include <benchmark/benchmark.h>

// One frame of a full system.
static void updateParticles(benchmark::State& state)
{
    const engine::Ref<engine::ParticleSystem> rain =
        engine::ParticleSystem::make(engine::ParticleKind::Rain, 500);
    while (!rain->isFull())
        rain->update(1 / 60.0f);
    for (auto _ : state)
        rain->update(1 / 60.0f);
}
BENCHMARK(updateParticles);
