/*
 * Plays effects and one piece of music through SDL_mixer. All state sits in one Mixer that lives
 * as long as the program. The device is opened by the first effect or music that needs it, and the
 * volumes set until then are kept and applied at that moment. Effects stay loaded by full path; of
 * the music only the latest is held.
 */
#include "Audio.h"

#include "Files.h"
#include "Log.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

namespace {

using engine::Files;

constexpr int kChannels = 32; // effects at the same time

struct Mixer
{
    bool opened = false; // tried once; what fails then stays silent
    bool device = false;
    uint32_t lastId = 0;
    std::array<uint32_t, kChannels> playing{}; // the latest effect of each channel
    std::map<std::string, Mix_Chunk*> effects; // by full path, loaded once
    Mix_Music* music = nullptr;
    std::string musicPath;
    float effectsVolume = 1;
    float musicVolume = 1;
    bool isSilent = false;
};

// Never destroyed: the device's thread plays on until the program has ended.
Mixer& mixer()
{
    static Mixer& instance = *new Mixer;
    return instance;
}

int toMixer(float volume)
{
    return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

void applyVolumes()
{
    const Mixer& m = mixer();
    if (!m.device)
        return;
    Mix_Volume(-1, m.isSilent ? 0 : toMixer(m.effectsVolume));
    Mix_VolumeMusic(m.isSilent ? 0 : toMixer(m.musicVolume));
}

bool openDevice()
{
    Mixer& m = mixer();
    if (m.opened)
        return m.device;
    m.opened = true;
    // A short buffer: the click of a tile has to come with its picture.
    m.device = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (!m.device) {
        engine::log(std::string("no sound: ") + Mix_GetError());
        return false;
    }
    Mix_AllocateChannels(kChannels);
    applyVolumes();
    return true;
}

// Null without a device or a readable file; a broken file is remembered and not tried again.
Mix_Chunk* loadEffect(const std::string& file)
{
    if (!openDevice())
        return nullptr;
    const std::string path = Files::fullPath(file);
    // try_emplace puts in null for a new path, which stays when loading fails.
    const auto [effect, isNew] = mixer().effects.try_emplace(path);
    if (isNew) {
        effect->second = Mix_LoadWAV(path.c_str());
        if (!effect->second)
            engine::log("cannot play " + path + ": " + Mix_GetError());
    }
    return effect->second;
}

} // namespace

namespace engine {

uint32_t Audio::playEffect(const std::string& file, bool loop)
{
    if (!Files::exists(file))
        return 0;
    Mix_Chunk* effect = loadEffect(file);
    Mixer& m = mixer();
    // Asked after loadEffect, which opens the device on first use; before that it would be false
    // for the very first effect.
    if (!m.device)
        return ++m.lastId;
    const int channel = effect ? Mix_PlayChannel(-1, effect, loop ? -1 : 0) : -1;
    if (channel < 0)
        return 0;
    // The new id replaces that of the effect the channel played before, so an old id can't stop a
    // newer effect.
    return m.playing[channel] = ++m.lastId;
}

void Audio::stopEffect(uint32_t id)
{
    const auto& playing = mixer().playing;
    const auto channel = std::find(playing.begin(), playing.end(), id);
    // A channel that never played holds 0, so an id of 0 would match it and halt it.
    if (id != 0 && channel != playing.end())
        Mix_HaltChannel(static_cast<int>(channel - playing.begin()));
}

void Audio::preloadEffect(const std::string& file)
{
    if (Files::exists(file))
        loadEffect(file);
}

void Audio::playMusic(const std::string& file, bool loop)
{
    // Comes first, so a missing file leaves silence and not the previous song.
    stopMusic();
    if (!Files::exists(file) || !openDevice())
        return;
    Mixer& m = mixer();
    const std::string path = Files::fullPath(file);
    // The song that is already loaded is started again without reading it anew.
    if (!m.music || m.musicPath != path) {
        if (m.music)
            Mix_FreeMusic(m.music);
        m.music = Mix_LoadMUS(path.c_str());
        m.musicPath = path;
    }
    if (!m.music || Mix_PlayMusic(m.music, loop ? -1 : 1) != 0)
        log("cannot play " + path + ": " + Mix_GetError());
}

void Audio::stopMusic()
{
    if (mixer().device)
        Mix_HaltMusic();
}

void Audio::pauseMusic()
{
    if (mixer().device)
        Mix_PauseMusic();
}

void Audio::resumeMusic()
{
    if (mixer().device)
        Mix_ResumeMusic();
}

void Audio::setEffectsVolume(float volume)
{
    // Stored as given; only toMixer limits it, so 1.5 reads back as 1.5 while the mixer gets its
    // maximum.
    mixer().effectsVolume = volume;
    applyVolumes();
}

void Audio::setMusicVolume(float volume)
{
    mixer().musicVolume = volume;
    applyVolumes();
}

float Audio::effectsVolume()
{
    return mixer().effectsVolume;
}

float Audio::musicVolume()
{
    return mixer().musicVolume;
}

void Audio::setSilent(bool silent)
{
    // applyVolumes sends 0 for both while this is set and the kept volumes once it's cleared.
    mixer().isSilent = silent;
    applyVolumes();
}

} // namespace engine
