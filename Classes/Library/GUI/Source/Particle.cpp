/*
 * Plays a particle effect as the sprite of a GUI node. FromFile and FromStyle each build a sprite,
 * give it a particle system, then its texture, and hand it to takeSprite; the other uiParticle
 * calls go through that sprite to the system. The order matters, as setTexture does nothing until
 * there is a system.
 */
#include "Particle.h"

#include "ResMgr.h"

// ---- The sprite

void CParticleSprite::setPosition(engine::Point position)
{
    CBaseSprite::setPosition(position);
    if (m_lpSystem)
        m_lpSystem->setPosition({0, contentSize().height});
}

void CParticleSprite::takeSystem(engine::ParticleSystem* system)
{
    m_lpSystem = system;
    addChild(system);
    // Setting the unchanged position runs the override above, which places the new system at once
    // instead of at the next move.
    setPosition(position());
}

// A kind that doesn't exist shows nothing.
BOOL CParticleSprite::initWithStyle(uiParticle::StyleParticle style, UINT count)
{
    // A count of 0xFFFFFFFF reaches the engine as -1. Past STYLE_RAIN m_lpSystem stays null, which
    // the calls below allow for.
    if (style <= uiParticle::STYLE_RAIN)
        takeSystem(engine::ParticleSystem::make(static_cast<engine::ParticleKind>(style),
                                                static_cast<int>(count)));
    return TRUE;
}

BOOL CParticleSprite::initWithFile(const char* file)
{
    auto* system = new engine::ParticleSystem;
    system->autorelease();
    takeSystem(system);
    m_strFile = file ? file : "";
    return TRUE;
}

BOOL CParticleSprite::setTexture(const char* key)
{
    engine::Texture* texture = key ? CResMgr::instance().getTexture(key) : nullptr;
    if (!m_lpSystem || !texture)
        return FALSE;
    m_lpSystem->setTexture(texture);
    // The file named in initWithFile is read here, after the texture is set; with an unknown key
    // it isn't read at all.
    if (!m_strFile.empty())
        m_lpSystem->initWithFile(m_strFile);
    return TRUE;
}

void CParticleSprite::stopSystem()
{
    if (m_lpSystem)
        m_lpSystem->stopSystem();
}

void CParticleSprite::resetSystem()
{
    if (m_lpSystem)
        m_lpSystem->resetSystem();
}

BOOL CParticleSprite::isFull() const
{
    return m_lpSystem && m_lpSystem->isFull();
}

// ---- The control

BOOL uiParticle::FromFile(const char* caption, const char* texture, const char* file)
{
    auto* sprite = new CParticleSprite(this);
    sprite->init();
    sprite->initWithFile(file);
    sprite->setTexture(texture);
    takeSprite(sprite, caption, nullptr);
    return TRUE;
}

BOOL uiParticle::FromStyle(const char* caption, const char* texture, StyleParticle style,
                           UINT count)
{
    auto* sprite = new CParticleSprite(this);
    sprite->init();
    sprite->initWithStyle(style, count);
    sprite->setTexture(texture);
    takeSprite(sprite, caption, nullptr);
    return TRUE;
}

CParticleSprite& uiParticle::particles() const
{
    // Holds only once FromFile or FromStyle has run, since they supply the CParticleSprite this
    // cast counts on.
    return *static_cast<CParticleSprite*>(m_lpBaseSprite);
}

void uiParticle::StopSystem()
{
    particles().stopSystem();
}

void uiParticle::ResetSystem()
{
    particles().resetSystem();
}

BOOL uiParticle::IsFull()
{
    return particles().isFull();
}
