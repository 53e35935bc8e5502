/*
 * Runs particle systems by calling update directly, in steps of a sixtieth of a second and without
 * a window. It tries the built-in kinds, stopping and restarting, effects read from files, and a
 * system with nothing to emit. play() returns the peak of living particles on the way, not the
 * number left at the end, which the tests ask for separately.
 */
#include "ParticleSystem.h"

#include "Files.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

using namespace engine;

namespace {

constexpr float kFrame = 1 / 60.0f;

// The largest number of particles that lived at once.
int play(ParticleSystem& system, float seconds)
{
    int most = 0;
    for (float time = 0; time < seconds; time += kFrame) {
        system.update(kFrame);
        most = std::max(most, system.particleCount());
    }
    return most;
}

} // namespace

TEST(ParticleSystemTest, EveryKindEmitsUpToItsMaximum)
{
    // The loop ends at Rain; a kind placed after it would not be tried.
    for (int kind = 0; kind <= static_cast<int>(ParticleKind::Rain); ++kind) {
        const Ref<ParticleSystem> system =
            ParticleSystem::make(static_cast<ParticleKind>(kind), 20);
        EXPECT_FALSE(system->isFull());
        EXPECT_EQ(play(*system, 20), 20) << "kind " << kind;
        EXPECT_GT(play(*ParticleSystem::make(static_cast<ParticleKind>(kind)), 5), 50);
    }
}

TEST(ParticleSystemTest, StopsAndStartsOver)
{
    const Ref<ParticleSystem> snow = ParticleSystem::make(ParticleKind::Snow, 50);
    // Waits until the system is full, but for no more than 1200 frames, which are 20 seconds.
    for (int frame = 0; frame < 20 * 60 && !snow->isFull(); ++frame)
        snow->update(kFrame);
    EXPECT_TRUE(snow->isFull());
    snow->stopSystem();
    snow->update(kFrame);
    EXPECT_GT(snow->particleCount(), 0) << "what flies, flies on";
    // Long enough for the last flake to die, as nothing new is emitted after the stop.
    play(*snow, 18);
    EXPECT_EQ(snow->particleCount(), 0);
    snow->resetSystem();
    EXPECT_GT(play(*snow, 2), 0);
}

TEST(ParticleSystemTest, TheTablesEffectsAreShortAndComeAgain)
{
    Files::setResourcePath(SOURCE_FOLDER "/Resources");
    for (const char* file : {"Pen.plist", "Hu2.plist", "Piao.plist", "Pin.plist", "Pout.plist"}) {
        const auto effect = Ref<ParticleSystem>::adopt(new ParticleSystem);
        ASSERT_TRUE(effect->initWithFile(file)) << file;
        // Stopped before its first update, a loaded effect shows nothing at all.
        effect->stopSystem();
        EXPECT_EQ(play(*effect, 1), 0) << file;
        // Two rounds, since an effect that has run out by itself must be able to start again more
        // than once.
        for (int round = 0; round < 2; ++round) {
            effect->resetSystem();
            EXPECT_GT(play(*effect, 4), 30) << file;
            EXPECT_EQ(effect->particleCount(), 0) << file << " is over by itself";
        }
    }
}

TEST(ParticleSystemTest, AnEmptySystemStaysEmpty)
{
    const auto system = Ref<ParticleSystem>::adopt(new ParticleSystem);
    const std::string broken = ::testing::TempDir() + "broken.plist";
    // Cut off inside a closing tag and with a key that has no value. The temporary stream is
    // closed at the end of this statement, so the file is complete when it is read.
    std::ofstream(broken) << "<plist><dict><key>maxParticles</key></dict";
    EXPECT_FALSE(system->initWithFile("nowhere.plist"));
    EXPECT_FALSE(system->initWithFile(broken));
    system->resetSystem();
    EXPECT_EQ(play(*system, 1), 0);
    // Empty must not pass for full, even where no particle can be emitted.
    EXPECT_FALSE(system->isFull());
}
