/*
 * Supplies the settings of a particle system from one of two sources: a table of built-in kinds,
 * or a property list read from a file. For a file, Dictionary first flattens the XML into a map of
 * texts, and read then picks out the keys it knows, turning them into numbers, spreads and
 * colours. Missing numbers count as 0 unless a call names another default, so a sparse file still
 * yields complete settings. Only a file that cannot be read or has no usable particle count is
 * refused.
 */
#include "ParticleSettings.h"

#include "Decimal.h"
#include "Files.h"
#include "Log.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <tinyxml.h>

namespace {

using engine::Spread;
using Settings = engine::ParticleSystem::Settings;

// Bounds what a file may ask for; the kinds below keep their own numbers, 450 at the most.
constexpr int kLargestSystem = 10000;

// In the order of ParticleKind. Sizes suit a window of about 960 x 640.
const Settings kKinds[] = {
    // Fire
    {.maximum = 200,
     .life = {1.5f, 0.4f},
     .startColour = {{1}, {0.5f, 0.1f}, {0.15f}, {0.7f}},
     .endColour = {{0.7f}, {0.05f}, {0}, {0}},
     .startSize = {44, 12},
     .endSize = {14, 6},
     .area = {22, 4},
     .angle = {90, 12},
     .speed = {75, 20}},
    // Fireworks
    {.maximum = 400,
     .life = {2.2f, 0.5f},
     .startColour = {{0.6f, 0.4f}, {0.6f, 0.4f}, {0.6f, 0.4f}, {1}},
     .endColour = {{0.6f, 0.4f}, {0.4f, 0.4f}, {0.3f, 0.3f}, {0}},
     .startSize = {10, 3},
     .angle = {90, 24},
     .speed = {230, 50},
     .gravity = {0, -120}},
    // Sun
    {.maximum = 240,
     .life = {1, 0.4f},
     .startColour = {{0.85f}, {0.4f, 0.1f}, {0.12f}, {0.8f}},
     .endColour = {{0.5f}, {0.1f}, {0}, {0}},
     .startSize = {36, 10},
     .angle = {0, 180},
     .speed = {26, 6}},
    // Galaxy
    {.maximum = 220,
     .life = {4, 1},
     .startColour = {{0.2f, 0.1f}, {0.35f, 0.1f}, {0.85f}, {0.9f}},
     .endColour = {{0.1f}, {0.1f}, {0.4f}, {0}},
     .startSize = {32, 10},
     .angle = {0, 180},
     .speed = {58, 10},
     .radialAcceleration = {-72},
     .tangentialAcceleration = {76}},
    // Flower
    {.maximum = 260,
     .life = {4, 1},
     .startColour = {{0.8f, 0.2f}, {0.35f, 0.2f}, {0.6f, 0.2f}, {0.9f}},
     .endColour = {{0.6f}, {0.2f}, {0.3f}, {0}},
     .startSize = {28, 8},
     .angle = {0, 180},
     .speed = {78, 10},
     .radialAcceleration = {-56},
     .tangentialAcceleration = {14, 6}},
    // Meteor
    {.maximum = 160,
     .life = {1.8f, 0.8f},
     .startColour = {{0.25f}, {0.45f}, {0.8f, 0.2f}, {0.9f}},
     .endColour = {{0.05f}, {0.1f}, {0.3f}, {0}},
     .startSize = {50, 10},
     .endSize = {12, 4},
     .angle = {90, 180},
     .speed = {14, 6},
     .gravity = {-170, 190}},
    // Spiral
    {.maximum = 360,
     .life = {5, 0.5f},
     .startColour = {{0.6f, 0.4f}, {0.6f, 0.3f}, {0.6f, 0.4f}, {1}},
     .endColour = {{0.5f, 0.4f}, {0.5f, 0.4f}, {0.5f, 0.4f}, {0}},
     .startSize = {18, 6},
     .angle = {0, 180},
     .orbits = true,
     .startRadius = {150, 8},
     .endRadius = {0},
     .turn = {110, 10}},
    // Explosion
    {.maximum = 350,
     .duration = 0.12f,
     .rate = 4000,
     .life = {1.4f, 0.6f},
     .startColour = {{1}, {0.65f, 0.25f}, {0.2f, 0.2f}, {1}},
     .endColour = {{0.6f}, {0.1f}, {0}, {0}},
     .startSize = {16, 8},
     .endSize = {4, 2},
     .angle = {90, 180},
     .speed = {150, 110},
     .gravity = {0, -90}},
    // Smoke
    {.maximum = 150,
     .additive = false,
     .life = {3.5f, 0.8f},
     .startColour = {{0.75f}, {0.75f}, {0.75f}, {0.3f, 0.1f}},
     .endColour = {{0.6f}, {0.6f}, {0.6f}, {0}},
     .startSize = {40, 10},
     .endSize = {90, 20},
     .area = {16, 2},
     .angle = {90, 8},
     .speed = {30, 10}},
    // Snow
    {.maximum = 300,
     .additive = false,
     .life = {14, 3},
     .endColour = {{1}, {1}, {1}, {0.6f}},
     .startSize = {9, 4},
     .area = {480, 2},
     .angle = {-90, 8},
     .speed = {48, 16},
     .tangentialAcceleration = {0, 1}},
    // Rain
    {.maximum = 450,
     .additive = false,
     .life = {1.8f, 0.2f},
     .startColour = {{0.7f}, {0.8f}, {1}, {0.6f, 0.2f}},
     .endColour = {{0.7f}, {0.8f}, {1}, {0.3f}},
     .startSize = {5, 2},
     .area = {480, 2},
     .angle = {-95, 2},
     .speed = {400, 50}},
};

// A property list: one dictionary of keys, each followed by its value.
class Dictionary
{
public:
    // Takes only the keys directly in the outer dictionary. TiXmlHandle passes a missing element
    // on as null, so a file of another shape leaves the map empty.
    explicit Dictionary(const std::string& content)
    {
        TiXmlDocument document;
        document.Parse(content.c_str(), nullptr, TIXML_ENCODING_UTF8);
        const TiXmlElement* key = TiXmlHandle(&document)
                                      .FirstChild("plist")
                                      .FirstChild("dict")
                                      .FirstChild("key")
                                      .ToElement();
        for (; key; key = key->NextSiblingElement("key")) {
            const TiXmlElement* value = key->NextSiblingElement();
            // Elements without text, such as an empty one or a nested dictionary, are left out and
            // later read as missing. A key that comes twice keeps its last value.
            if (key->GetText() && value && value->GetText())
                m_values[key->GetText()] = value->GetText();
        }
    }

    std::string text(const std::string& key) const
    {
        const auto found = m_values.find(key);
        return found == m_values.end() ? std::string() : found->second;
    }

    float number(const std::string& key, float otherwise = 0) const
    {
        const std::string value = text(key);
        return value.empty() ? otherwise : static_cast<float>(engine::decimal(value));
    }

    Spread spread(const std::string& key, const std::string& variance) const
    {
        return {number(key), number(variance)};
    }
    // speed is thus paired with speedVariance; where a file's names differ, both are passed.
    Spread spread(const std::string& key) const { return spread(key, key + "Variance"); }

    void colour(const std::string& key, engine::SpreadColour& colour) const
    {
        constexpr const char* kChannels[] = {"Red", "Green", "Blue", "Alpha"};
        // For startColor the first turn reads startColorRed and startColorVarianceRed: the channel
        // comes last in both.
        for (size_t i = 0; i < std::size(kChannels); ++i)
            colour[i] = spread(key + kChannels[i], key + "Variance" + kChannels[i]);
    }

private:
    std::map<std::string, std::string> m_values;
};

} // namespace

namespace engine {

Settings Settings::of(ParticleKind kind)
{
    // The index is not checked, so each kind needs its entry at the matching place in the table.
    return kKinds[static_cast<size_t>(kind)];
}

// Where the file puts the emitter is left out: it stands where its node stands.
bool Settings::read(const std::string& file, Settings& settings, std::string& texture)
{
    std::string content;
    if (!Files::read(file, content))
        return false;
    const Dictionary values(content);
    const float maximum = values.number("maxParticles");
    // Written as a negation so that NaN is refused as well as 0, which a missing key gives.
    // Nothing has been written to settings or texture yet, so a refusal leaves them as they were.
    if (!(maximum >= 1)) {
        log("the particle file " + file + " has no \"maxParticles\": the effect stays away");
        return false;
    }

    constexpr float kGlOne = 1;
    constexpr float kOrbiting = 1;
    // Limited as a float, before the cast, since a number too large for int could not be
    // converted: 1e9 becomes 10000, 250.7 becomes 250.
    settings.maximum = static_cast<int>(std::min<float>(maximum, kLargestSystem));
    // Without a duration the emission has no end. rate is not read and keeps what the caller had.
    settings.duration = values.number("duration", kForever);
    // Only the destination factor counts: 1 is GL_ONE, light that adds up; any other or none means
    // paint.
    settings.additive = values.number("blendFuncDestination") == kGlOne;
    settings.life = values.spread("particleLifespan");
    values.colour("startColor", settings.startColour);
    values.colour("finishColor", settings.endColour);
    settings.startSize = values.spread("startParticleSize");
    // A missing size reads as 0, not as kSameSize, so the particle shrinks away; -1 in the file
    // keeps the size.
    settings.endSize = values.spread("finishParticleSize");
    settings.startRotation = values.spread("rotationStart");
    settings.endRotation = values.spread("rotationEnd");
    settings.area = {values.number("sourcePositionVariancex"),
                     values.number("sourcePositionVariancey")};
    settings.angle = values.spread("angle");
    settings.speed = values.spread("speed");
    settings.gravity = {values.number("gravityx"), values.number("gravityy")};
    // These two shorten the name in the variance key, so the pairing by suffix would miss it.
    settings.radialAcceleration = values.spread("radialAcceleration", "radialAccelVariance");
    settings.tangentialAcceleration =
        values.spread("tangentialAcceleration", "tangentialAccelVariance");
    settings.orbits = values.number("emitterType") == kOrbiting;
    // maxRadius is where an orbit begins and minRadius where it ends, whichever is larger.
    settings.startRadius = values.spread("maxRadius");
    settings.endRadius = values.spread("minRadius");
    settings.turn = values.spread("rotatePerSecond");

    texture = values.text("textureFileName");
    // The name is relative to the file: for Particles/Fire.plist, rfind gives 9 and the first 10
    // characters, Particles/, go in front. Without a slash npos + 1 wraps to 0 and nothing is
    // added.
    if (!texture.empty())
        texture.insert(0, file, 0, file.rfind('/') + 1);
    return true;
}

} // namespace engine
