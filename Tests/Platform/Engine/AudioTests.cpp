/*
 * Compares the engine's audio functions with what SDL_mixer itself reports as playing, using a
 * short silent file and SDL's dummy driver, so no sound hardware is needed. The mixer, the volumes
 * and the silent switch belong to the process and outlast a test. So the fixture halts old
 * effects, and tests put back the settings that later ones depend on.
 */
#include "Audio.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>

using engine::Audio;

namespace {

// A tenth of a second of silence.
std::string makeSound()
{
    const std::string file = ::testing::TempDir() + "sound.wav";
    // Writes the lowest byte first, as WAV files store numbers: 16 in four bytes is 16, 0, 0, 0.
    const auto number = [](uint32_t value, int bytes) {
        std::string result;
        for (int i = 0; i < bytes; ++i)
            result += static_cast<char>(value >> 8 * i);
        return result;
    };
    // 4410 samples of two bytes each, 8820 bytes in all.
    constexpr uint32_t kRate = 44100, kData = kRate / 10 * 2;
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // when its name is returned.
    std::ofstream(file, std::ios::binary)
        << "RIFF" << number(36 + kData, 4) << "WAVEfmt " << number(16, 4) << number(1, 2)
        << number(1, 2) << number(kRate, 4) << number(kRate * 2, 4) << number(2, 2) << number(16, 2)
        << "data" << number(kData, 4) << std::string(kData, '\0');
    return file;
}

class AudioTest : public ::testing::Test
{
protected:
    AudioTest()
    {
        // Has to be set before the first call that opens the audio device, which reads it.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Mix_HaltChannel(-1); // an earlier test's sound may still play
    }

    const std::string m_sound = makeSound();
};

} // namespace

TEST_F(AudioTest, EffectsPlayUntilStopped)
{
    // Repeated, since the sound lasts only a tenth of a second and could end before it is counted.
    const uint32_t first = Audio::playEffect(m_sound, true);
    const uint32_t second = Audio::playEffect(m_sound, true);
    EXPECT_NE(first, 0u);
    EXPECT_GT(second, first);
    EXPECT_EQ(Mix_Playing(-1), 2);
    // Neither 0, which stands for no effect, nor an id not yet given out may stop anything.
    Audio::stopEffect(0);
    Audio::stopEffect(second + 1);
    EXPECT_EQ(Mix_Playing(-1), 2);
    Audio::stopEffect(first);
    // An id that has been stopped stays without effect and mustn't hit the other sound.
    Audio::stopEffect(first);
    EXPECT_EQ(Mix_Playing(-1), 1);
    Audio::stopEffect(second);
    EXPECT_EQ(Mix_Playing(-1), 0);
}

TEST_F(AudioTest, MissingAndBrokenFilesAreSilence)
{
    const std::string broken = ::testing::TempDir() + "broken.wav";
    std::ofstream(broken) << "RIFF, but no sound";
    for (const std::string& file : {std::string(), std::string("nowhere.ogg"), broken}) {
        EXPECT_EQ(Audio::playEffect(file), 0u) << file;
        Audio::preloadEffect(file);
        Audio::playMusic(file, true);
        EXPECT_FALSE(Mix_PlayingMusic()) << file;
    }
}

TEST_F(AudioTest, OneMusicAtATime)
{
    Audio::playMusic(m_sound, true);
    EXPECT_TRUE(Mix_PlayingMusic());
    Audio::pauseMusic();
    EXPECT_TRUE(Mix_PausedMusic());
    Audio::resumeMusic();
    EXPECT_FALSE(Mix_PausedMusic());
    // The old music ends even though the new file can't be played.
    Audio::playMusic("nowhere.ogg", true);
    EXPECT_FALSE(Mix_PlayingMusic());
    Audio::playMusic(m_sound, true);
    EXPECT_TRUE(Mix_PlayingMusic());
    Audio::stopMusic();
    EXPECT_FALSE(Mix_PlayingMusic());
}

TEST_F(AudioTest, VolumesReadBackExactly)
{
    // The mixer counts volumes in whole steps up to 128, so 0.3 would come back as 38 / 128, about
    // 0.297. The exact value has to be kept apart from it.
    for (const float volume : {0.3f, 1.0f, 0.0f, 0.7f}) {
        Audio::setEffectsVolume(volume);
        Audio::setMusicVolume(1 - volume);
        EXPECT_EQ(Audio::effectsVolume(), volume);
        EXPECT_EQ(Audio::musicVolume(), 1 - volume);
    }
    Audio::setEffectsVolume(0);
    // An effect started after the change has to take the new volume, too.
    Audio::playEffect(m_sound);
    EXPECT_EQ(Mix_Volume(0, -1), 0);
    Audio::setEffectsVolume(1);
}

TEST_F(AudioTest, NothingIsHeardWhileItIsSilent)
{
    const uint32_t loop = Audio::playEffect(m_sound, true);
    // A volume of -1 only asks. For channel -1 the mixer answers with the average of all channels.
    const auto heard = [] { return std::pair{Mix_Volume(-1, -1), Mix_VolumeMusic(-1)}; };
    const auto before = heard();
    Audio::setSilent(true);
    Audio::playMusic(m_sound, true);
    Audio::playEffect(m_sound);
    // A volume set during the silence is remembered but not heard until the silence ends; then the
    // effects are at half, 64, and the music is back where it was.
    Audio::setEffectsVolume(0.5f);
    EXPECT_EQ(heard(), std::pair(0, 0));
    Audio::setSilent(false);
    EXPECT_EQ(heard(), std::pair(MIX_MAX_VOLUME / 2, before.second));
    EXPECT_GT(before.second, 0);
    Audio::setEffectsVolume(1);
    Audio::stopMusic();
    Audio::stopEffect(loop);
}

TEST_F(AudioTest, WithoutADeviceIdsStillCount)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in a process that has no mixer yet
    // The child process names a driver that doesn't exist before its first audio call, so opening
    // fails. It reports by its exit code that ids still start above 0 and rise by one.
    EXPECT_EXIT(
        {
            setenv("SDL_AUDIODRIVER", "none such", 1);
            Audio::playMusic(m_sound, true);
            const uint32_t first = Audio::playEffect(m_sound, true);
            const uint32_t second = Audio::playEffect(m_sound);
            Audio::stopEffect(first);
            std::exit(first != 0 && second == first + 1 ? 0 : 1);
        },
        ::testing::ExitedWithCode(0), "");
}
