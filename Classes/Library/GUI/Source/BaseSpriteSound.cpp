/*
 * Resolves sound names to resource paths and passes playback, volume and stop requests on to the
 * engine's audio. The calls that take a name look up its path first and then go through the calls
 * that take a path, so an unknown sound ends there as a null path and nothing is played.
 */
#include "BaseSprite.h"

#include "ResMgr.h"

#include "Audio.h"
#include "Log.h"

#include <set>
#include <string>

namespace {

// Null for an unknown sound.
const char* findSound(const char* name)
{
    const char* path = name ? CResMgr::instance().getSndPath(name) : nullptr;
    static std::set<std::string> unknown;
    // insert reports true only for a name that was not yet in the set, so a missing sound that is
    // asked for again and again is logged once.
    if (name && !path && unknown.insert(name).second)
        engine::logf("No resource file declares the sound %s", name);
    return path;
}

} // namespace

UINT CBaseSprite::PlayEffect(const char* name, BOOL loop)
{
    return PlayEffectFromPath(findSound(name), loop);
}

UINT CBaseSprite::PlayEffectFromPath(const char* path, BOOL loop)
{
    return path ? engine::Audio::playEffect(path, loop) : 0;
}

void CBaseSprite::StopEffect(UINT id)
{
    engine::Audio::stopEffect(id);
}

void CBaseSprite::PlayBackGroundMusic(const char* name, BOOL loop)
{
    PlayBackGroundMusicFromPath(findSound(name), loop);
}

void CBaseSprite::PlayBackGroundMusicFromPath(const char* path, BOOL loop)
{
    if (path)
        engine::Audio::playMusic(path, loop);
}

void CBaseSprite::StopBackGroundMusic()
{
    engine::Audio::stopMusic();
}

void CBaseSprite::PauseBackGroundMusic()
{
    engine::Audio::pauseMusic();
}

void CBaseSprite::ResumeBackGroundMusic()
{
    engine::Audio::resumeMusic();
}

FLOAT CBaseSprite::GetBackgroundMusicVolume()
{
    return engine::Audio::musicVolume();
}

void CBaseSprite::SetBackgroundMusicVolume(FLOAT volume)
{
    engine::Audio::setMusicVolume(volume);
}

FLOAT CBaseSprite::GetEffectsVolume()
{
    return engine::Audio::effectsVolume();
}

void CBaseSprite::SetEffectsVolume(FLOAT volume)
{
    engine::Audio::setEffectsVolume(volume);
}
