#pragma once

#include "Node.h"
#include "Sprite.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

enum class ParticleKind {
    Fire,
    Fireworks,
    Sun,
    Galaxy,
    Flower,
    Meteor,
    Spiral,
    Explosion,
    Smoke,
    Snow,
    Rain
};

// Many small textured quads that are born, fly and fade. They live in the space of this node.
class ParticleSystem : public Node
{
public:
    // Emits nothing until it is initialised.
    ParticleSystem();
    ~ParticleSystem() override;
    // maximum -1: the kind's own number. Pooled.
    static ParticleSystem* make(ParticleKind kind, int maximum = -1);

    // Without one a soft spark is drawn.
    void setTexture(Texture* texture);
    // A ".plist" file; the texture that was set stays. False when the file is missing or broken.
    bool initWithFile(const std::string& file);

    void stopSystem();
    // Starts over: living particles die, emission begins again.
    void resetSystem();
    bool isFull() const;
    int particleCount() const;

    void onEnter() override;
    void update(float dt) override;
    void draw() override;

    struct Settings;

private:
    struct Particle;
    void start(const Settings& settings);
    Particle emit() const;

    std::unique_ptr<Settings> m_settings;
    std::vector<Particle> m_particles;
    Ref<Texture> m_texture;
    float m_elapsed = 0;
    float m_emitCounter = 0; // particles that are due
    bool m_active = false;
};

} // namespace engine
