/*
 * Emits, moves and draws the particles of one node. start takes a copy of the settings, on which
 * everything else depends, and resets the emission. In the running scene, update moves the living
 * particles each frame, drops the dead ones and fills the room with new ones until the duration is
 * over; draw hands one quad per particle to gl. emit picks the random values at birth and turns
 * end values into steps per second, so moving needs no more chance.
 */
#include "ParticleSystem.h"

#include "Gl.h"
#include "ParticleSettings.h"

#include <GLES2/gl2.h>
#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

namespace {

using engine::Point;
using engine::Spread;

constexpr const char* kSpark = "Particles/Spark.png";
// Also keeps the divisions by life in emit and update away from zero.
constexpr float kShortestLife = 0.01f; // seconds
constexpr float kDegree = std::numbers::pi_v<float> / 180;

// Like kPremultiplied, but the whole background stays.
constexpr engine::BlendFunction kLight{GL_ONE, GL_ONE};

// Its own generator: the order of the tiles must not depend on what is drawn.
float pick(const Spread& spread)
{
    static std::minstd_rand generator;
    // {44, 12} gives values from 32 to 56. The generator has its default seed and is shared by all
    // systems.
    return spread.value + spread.variance * std::uniform_real_distribution<float>(-1, 1)(generator);
}

Point towards(float angle)
{
    return {std::cos(angle), std::sin(angle)};
}

} // namespace

namespace engine {

// Steps are per second.
struct ParticleSystem::Particle
{
    float life;
    Point origin;
    Point offset; // from the origin
    float colour[4];
    float colourStep[4];
    float size;
    float sizeStep;
    float rotation;
    float rotationStep;

    Point velocity;
    float radialAcceleration;
    float tangentialAcceleration;

    // Radians, as is turn; emit converts both.
    float angle;
    float radius;
    float radiusStep;
    float turn;

    void move(const Settings& settings, float dt);
    void draw(Texture& texture, BlendFunction blend) const;
};

void ParticleSystem::Particle::move(const Settings& settings, float dt)
{
    life -= dt;
    for (int i = 0; i < 4; ++i)
        colour[i] += colourStep[i] * dt;
    size = std::max(0.0f, size + sizeStep * dt);
    rotation += rotationStep * dt;

    if (settings.orbits) {
        angle += turn * dt;
        radius += radiusStep * dt;
        // Worked out anew from angle and radius, so velocity and the accelerations play no part in
        // orbits.
        offset = towards(angle) * radius;
        return;
    }
    const float distance = std::hypot(offset.x, offset.y);
    // At the place of birth there is no outward direction; zero leaves gravity alone to act and
    // avoids dividing by 0.
    const Point outwards = distance > 0 ? offset * (1 / distance) : Point{};
    const Point sideways{-outwards.y, outwards.x};
    velocity =
        velocity +
        (settings.gravity + outwards * radialAcceleration + sideways * tangentialAcceleration) * dt;
    offset = offset + velocity * dt;
}

void ParticleSystem::Particle::draw(Texture& texture, BlendFunction blend) const
{
    const Point centre = origin + offset;
    // Minus, because rotation runs clockwise and towards counter-clockwise. At size 16 and
    // rotation 0, right is (8, 0) and up is (0, 8).
    const Point right = towards(-rotation * kDegree) * (size / 2);
    const Point up{-right.y, right.x};
    gl::Corner corners[] = {{centre - right + up, {0, 0}},
                            {centre + right + up, {1, 0}},
                            {centre - right - up, {0, 1}},
                            {centre + right - up, {1, 1}}};
    const float alpha = std::clamp(colour[3], 0.0f, 1.0f);
    for (gl::Corner& corner : corners) {
        // Colours are multiplied by alpha, as both blend functions expect: red 1 at alpha 0.5
        // becomes 127.
        for (int i = 0; i < 3; ++i)
            corner.colour[i] =
                static_cast<uint8_t>(std::clamp(colour[i], 0.0f, 1.0f) * alpha * 255);
        corner.colour[3] = static_cast<uint8_t>(alpha * 255);
    }
    gl::quad(texture, blend, corners);
}

ParticleSystem::ParticleSystem() = default;
ParticleSystem::~ParticleSystem() = default;

ParticleSystem* ParticleSystem::make(ParticleKind kind, int maximum)
{
    Settings settings = Settings::of(kind);
    // Negative keeps the kind's own number; 0 makes a system that is always full and emits
    // nothing.
    if (maximum >= 0)
        settings.maximum = maximum;
    auto* system = new ParticleSystem;
    system->start(settings);
    // The caller must add it to a node or retain it before the pool drains.
    system->autorelease();
    return system;
}

void ParticleSystem::setTexture(Texture* texture)
{
    m_texture = texture;
}

bool ParticleSystem::initWithFile(const std::string& file)
{
    Settings settings;
    std::string texture;
    if (!Settings::read(file, settings, texture))
        return false;
    // A texture set beforehand wins over the file's.
    if (!m_texture && !texture.empty())
        m_texture = TextureCache::load(texture);
    start(settings);
    return true;
}

void ParticleSystem::start(const Settings& settings)
{
    m_settings = std::make_unique<Settings>(settings);
    resetSystem();
}

void ParticleSystem::stopSystem()
{
    m_active = false;
}

void ParticleSystem::resetSystem()
{
    m_particles.clear();
    m_elapsed = 0;
    m_emitCounter = 0;
    m_active = true;
}

bool ParticleSystem::isFull() const
{
    return m_settings && particleCount() >= m_settings->maximum;
}

int ParticleSystem::particleCount() const
{
    return static_cast<int>(m_particles.size());
}

void ParticleSystem::onEnter()
{
    Node::onEnter();
    scheduleUpdate();
}

ParticleSystem::Particle ParticleSystem::emit() const
{
    const Settings& s = *m_settings;
    Particle particle{};
    // Comes first, because perLife divides by it. Going from 1 to 0 in 2 seconds gives a step of
    // -0.5.
    particle.life = std::max(kShortestLife, pick(s.life));
    const auto perLife = [&particle](float from, float to) { return (to - from) / particle.life; };

    particle.origin = {pick({0, s.area.x}), pick({0, s.area.y})};
    for (int i = 0; i < 4; ++i) {
        particle.colour[i] = std::clamp(pick(s.startColour[i]), 0.0f, 1.0f);
        particle.colourStep[i] =
            perLife(particle.colour[i], std::clamp(pick(s.endColour[i]), 0.0f, 1.0f));
    }
    particle.size = std::max(0.0f, pick(s.startSize));
    if (s.endSize.value != Settings::kSameSize)
        particle.sizeStep = perLife(particle.size, std::max(0.0f, pick(s.endSize)));
    particle.rotation = pick(s.startRotation);
    particle.rotationStep = perLife(particle.rotation, pick(s.endRotation));

    particle.angle = pick(s.angle) * kDegree;
    particle.velocity = towards(particle.angle) * pick(s.speed);
    particle.radialAcceleration = pick(s.radialAcceleration);
    particle.tangentialAcceleration = pick(s.tangentialAcceleration);
    particle.radius = pick(s.startRadius);
    particle.radiusStep = perLife(particle.radius, pick(s.endRadius));
    particle.turn = pick(s.turn) * kDegree;
    return particle;
}

void ParticleSystem::update(float dt)
{
    if (!m_settings)
        return;
    for (Particle& particle : m_particles)
        particle.move(*m_settings, dt);
    std::erase_if(m_particles, [](const Particle& particle) { return particle.life <= 0; });
    if (m_active) {
        const Spread& life = m_settings->life;
        // Without a rate, the pace refills the whole system within the shortest life: 200
        // particles of 1.5 seconds, varying by 0.4, need 200 / 1.1, about 182 per second.
        const float shortest = std::max(kShortestLife, life.value - life.variance);
        const float rate = m_settings->rate > 0 ? m_settings->rate : m_settings->maximum / shortest;
        m_emitCounter += rate * dt;
        // The fraction is carried over: 4000 per second over 1/60 second is 66.7, so with enough
        // room 66 are born and 0.7 waits.
        for (; m_emitCounter >= 1 && !isFull(); --m_emitCounter)
            m_particles.push_back(emit());
        m_emitCounter = std::min(m_emitCounter, 1.0f); // what found no room is not made up for

        m_elapsed += dt;
        // Asked after emitting, so even a duration of 0 emits for one update. A negative one never
        // ends.
        if (m_settings->duration >= 0 && m_elapsed >= m_settings->duration)
            stopSystem();
    }
}

void ParticleSystem::draw()
{
    if (m_particles.empty() || !gl::hasContext())
        return;
    if (!m_texture)
        m_texture = TextureCache::load(kSpark);
    if (!m_texture)
        return;
    // Particles exist only after start, so m_settings is set here.
    const BlendFunction blend = m_settings->additive ? kLight : kPremultiplied;
    for (const Particle& particle : m_particles)
        particle.draw(*m_texture, blend);
}

} // namespace engine
