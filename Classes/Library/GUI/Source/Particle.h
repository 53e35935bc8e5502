#pragma once

#include "BaseSprite.h"
#include "GUI.h"

#include "ParticleSystem.h"

class CParticleSprite;

// A particle effect at the node's top left corner. It plays from the start: stop it and start it
// over when it is due.
class uiParticle : public GUI
{
    GUI_CLASS(uiParticle, GUI)
public:
    // In the order of the engine's kinds.
    enum StyleParticle : UINT {
        STYLE_FIRE,
        STYLE_FIREWORKS,
        STYLE_SUN,
        STYLE_GALAXY,
        STYLE_FLOWER,
        STYLE_METEOR,
        STYLE_SPIRAL,
        STYLE_EXPLOSION,
        STYLE_SMOKE,
        STYLE_SNOW,
        STYLE_RAIN
    };

    // With an unknown texture key the effect shows nothing.
    BOOL FromFile(const char* caption, const char* texture, const char* file);
    // count 0xFFFFFFFF: the kind's own number.
    BOOL FromStyle(const char* caption, const char* texture, StyleParticle style, UINT count);
    void StopSystem();
    void ResetSystem();
    BOOL IsFull();

private:
    CParticleSprite& particles() const;
};

class CParticleSprite : public CBaseSprite
{
public:
    using CBaseSprite::CBaseSprite;

    // The system follows to the top left corner.
    void setPosition(engine::Point position) override;

    BOOL initWithStyle(uiParticle::StyleParticle style, UINT count);
    // The file is read by setTexture.
    BOOL initWithFile(const char* file);
    BOOL setTexture(const char* key);
    void stopSystem();
    void resetSystem();
    BOOL isFull() const;

private:
    void takeSystem(engine::ParticleSystem* system);

    engine::ParticleSystem* m_lpSystem = nullptr; // a child
    std::string m_strFile;
};
