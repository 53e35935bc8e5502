#pragma once

#include "ParticleSystem.h"

namespace engine {

// A value that differs from particle to particle by up to so much.
struct Spread
{
    float value = 0;
    float variance = 0;
};

// Red, green, blue and alpha, 0 to 1.
using SpreadColour = Spread[4];

// How a system's particles are born and move. Pixels, seconds, degrees; angles counter-clockwise
// from the right, rotation clockwise.
struct ParticleSystem::Settings
{
    int maximum = 0;
    float duration = kForever; // of the emission
    float rate = 0;            // particles per second; 0: as many as keep the system full
    bool additive = true;      // light that adds up; otherwise like paint

    Spread life{1};
    SpreadColour startColour = {{1}, {1}, {1}, {1}};
    SpreadColour endColour = {{1}, {1}, {1}, {0}};
    Spread startSize{16};
    Spread endSize{kSameSize};
    Spread startRotation;
    Spread endRotation;
    Point area; // half the box around the node in which particles are born
    Spread angle{90};

    // Thrown: speed along the angle, then pulled about.
    Spread speed;
    Point gravity;
    Spread radialAcceleration; // away from the place of birth
    Spread tangentialAcceleration;

    // Or orbiting: around the node, from one radius to the other.
    bool orbits = false;
    Spread startRadius;
    Spread endRadius;
    Spread turn; // degrees per second

    static constexpr float kForever = -1;
    static constexpr float kSameSize = -1;

    static Settings of(ParticleKind kind);
    // False when the file is missing or describes no particles.
    static bool read(const std::string& file, Settings& settings, std::string& texture);
};

} // namespace engine
