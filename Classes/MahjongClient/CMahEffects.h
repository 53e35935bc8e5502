#pragma once

#include "CCLML.h"
#include "CMahTable.h"
#include "GuiLink.h"

#include <map>

// What is heard and seen at a seat when its player does something: his voice, the call before the
// seat, and particles. Takes positions on the screen.
//
// A call or a voice ends the one before. They come all at once when the player has put the phone
// aside for a while, and then only the last is news.
class CCMahEffects
{
public:
    // Effects with particles (playActAniParticle).
    enum ParticleKind {
        PARTICLE_CLAIM = 1,
        PARTICLE_HU = 2,
        PARTICLE_ENTER = 4,
        PARTICLE_LEAVE = 5
    };

    explicit CCMahEffects(CCMahTable& table) : m_table(table) {}

    // Loads the names of all sounds and animations.
    void OnInit();
    // Loads the voices, also when the player has changed their language.
    void ResetSound(bool dialect);
    bool IsLanChange() const { return GetLanFlag() != m_nLanFlag; }

    void PlayMahSound(int16_t local, MahCode mah);
    // Actions are those of ActPower.
    void PlayActSound(int16_t local, uint8_t action);
    void PlayActAni(int16_t local, uint8_t action);
    void playActAniParticle(int16_t local, ParticleKind kind);
    void removeParticles();

    // The winner is celebrated when the result is there. GCMD_ANI_FRAME tells the end. False when
    // there is nothing to play.
    bool celebrate(int16_t local) { return startActAni(local, ACT_HU); }
    // Hides that animation. False when the key isn't one of them.
    bool CloseHuAni(const std::string& key);

private:
    // The player's settings
    static bool GetLanFlag(); // voices speak the local dialect
    static bool IsOpenAniSwitch();
    bool startActAni(int16_t local, uint8_t action);
    void endCall();
    void say(const std::string& name);

    CCMahTable& m_table;
    CCLML m_names;
    bool m_nLanFlag = false; // of the voices that are loaded
    UINT m_nVoice = 0;       // the last sound, 0 when there was none
    std::string m_call;      // key of the animation that plays
    std::map<std::pair<int16_t, ParticleKind>, GuiLink> m_vParticleGui; // by position
};
