#include "BaseSprite.h"

#include "ResMgr.h"

#include "Audio.h"

namespace {

// Null for an unknown sound.
const char* findSound(const char* name)
{
    return name ? CResMgr::instance().getSndPath(name) : nullptr;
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
