#pragma once

#include <cstdint>
#include <string>

namespace engine {

// Effects and one piece of music. A missing device or file is silence, never an error.
class Audio
{
public:
    // An id to stop it by; 0 when it can't play. Without a device it counts as played.
    static uint32_t playEffect(const std::string& file, bool loop = false);
    static void stopEffect(uint32_t id);
    static void preloadEffect(const std::string& file);

    static void playMusic(const std::string& file, bool loop);
    static void stopMusic();
    static void pauseMusic();
    static void resumeMusic();

    // 0.0 to 1.0, kept across songs and scenes. What was set reads back exactly.
    static void setEffectsVolume(float volume);
    static void setMusicVolume(float volume);
    static float effectsVolume();
    static float musicVolume();

    // Nothing is heard, neither what plays nor what begins meanwhile. The volumes are kept.
    static void setSilent(bool silent);
};

} // namespace engine
