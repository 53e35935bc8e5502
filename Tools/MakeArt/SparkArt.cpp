/*
 * Draws a spark and a star on canvases out of round glows, the star with two crossed leaves
 * between its glows, and saves both shrunk. Then registers five particle textures that all show
 * the star.
 */
#include "SparkArt.h"

#include "Atlas.h"
#include "Canvas.h"
#include "ResourceFile.h"

namespace {

constexpr int kSide = 64;
constexpr Vec kCentre{kSide / 2, kSide / 2};
constexpr Colour kWhite = rgb(0xffffff);

// Bright in the middle, nothing at the rim.
auto glow(float radius, float power)
{
    // Opacity is (1 - distance / radius) to the power: glow(31, 1.8f) gives 0.5^1.8, about 0.29,
    // at 15.5 from the centre. Without the max, points past the radius would give pow a negative
    // base.
    return [=](Vec p) {
        const float near = std::max(0.0f, 1 - (p - kCentre).length() / radius);
        return Colour{1, 1, 1, std::pow(near, power)};
    };
}

} // namespace

void makeSparks(const std::string& folder, ResourceFile& resources)
{
    Canvas spark(kSide, kSide, 2);
    spark.fillWith(disc(kCentre, 31), glow(31, 1.8f));
    spark.fillWith(disc(kCentre, 14), glow(14, 0.9f));
    savePng(folder + "/Spark.png", spark.shrunk(kSide, kSide), kSide, kSide);

    Canvas star(kSide, kSide, 4);
    star.fillWith(disc(kCentre, 26), glow(26, 2.4f));
    for (const Vec ray : {Vec{0, 30}, Vec{30, 0}})
        star.fill(leaf(kCentre - ray, kCentre + ray, 7), kWhite, 3);
    star.fillWith(disc(kCentre, 11), glow(11, 0.8f));
    savePng(folder + "/Star.png", star.shrunk(kSide, kSide), kSide, kSide);

    // One for each effect of the table, named like its particle file.
    for (const char* effect : {"Pen", "Hu2", "Piao", "Pin", "Pout"})
        resources.addTexture(std::string("Particle.") + effect, "Particles/Star.png");
}
