/*
 * Draws with shapes that are functions from a point to a distance. Combinators such as outline and
 * both wrap one shape in another, and a paint is likewise a function from a point to a colour. The
 * canvas asks the shape at the centre of each pixel, turns the distance into cover and blends the
 * paint by it. Shapes and points are measured in units of the finished picture, while the canvas's
 * own width and height count the larger pixels.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

// 0 to 1, not premultiplied.
struct Colour
{
    float red = 0, green = 0, blue = 0, alpha = 1;
};

constexpr Colour rgb(uint32_t hex, float alpha = 1)
{
    return {(hex >> 16 & 255) / 255.0f, (hex >> 8 & 255) / 255.0f, (hex & 255) / 255.0f, alpha};
}

constexpr Colour mix(Colour a, Colour b, float t)
{
    // The limit lets a gradient keep its end colours above and below its range.
    t = std::clamp(t, 0.0f, 1.0f);
    return {a.red + (b.red - a.red) * t, a.green + (b.green - a.green) * t,
            a.blue + (b.blue - a.blue) * t, a.alpha + (b.alpha - a.alpha) * t};
}

// y runs down.
struct Vec
{
    float x = 0, y = 0;

    friend Vec operator+(Vec a, Vec b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec operator-(Vec a, Vec b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec operator*(Vec a, float k) { return {a.x * k, a.y * k}; }
    float length() const { return std::hypot(x, y); }
    float dot(Vec b) const { return x * b.x + y * b.y; }
    Vec turned(float degrees) const
    {
        // As y runs down, a positive angle turns clockwise on the screen: {1, 0} turned by 90
        // degrees becomes {0, 1}.
        const float angle = degrees * 0.0174532925f;
        return {x * std::cos(angle) - y * std::sin(angle),
                x * std::sin(angle) + y * std::cos(angle)};
    }
};

// Shapes answer how far a point lies outside them; inside is negative.
inline auto disc(Vec centre, float radius)
{
    return [=](Vec p) { return (p - centre).length() - radius; };
}

inline auto box(Vec centre, Vec half, float corner, float turn = 0)
{
    return [=](Vec p) {
        // Turning the point back by the same angle lets the rest work with an upright box.
        const Vec q = (p - centre).turned(-turn);
        // The half sizes include the rounding. With half {10, 5} and corner 2, a point 13 to the
        // right of the centre gives d = {5, -3} and so a distance of 5 - 2 = 3.
        const Vec d{std::abs(q.x) - half.x + corner, std::abs(q.y) - half.y + corner};
        return Vec{std::max(d.x, 0.0f), std::max(d.y, 0.0f)}.length() +
               std::min(std::max(d.x, d.y), 0.0f) - corner;
    };
}

inline auto stroke(Vec from, Vec to, float width)
{
    return [=](Vec p) {
        const Vec along = to - from;
        // The nearest point on the line, held between its ends, which makes the ends round. The
        // two ends must differ, or this divides by zero.
        const float t = std::clamp((p - from).dot(along) / along.dot(along), 0.0f, 1.0f);
        return (p - from - along * t).length() - width / 2;
    };
}

// Pointed at both ends, like a leaf.
inline auto leaf(Vec from, Vec to, float width)
{
    const float half = (to - from).length() / 2;
    // From the chord and the height of an arc: half 4 and width 4 give (16 + 4) / 4 = 5.
    const float radius = (half * half + width * width / 4) / width; // of its two arcs
    const Vec axis = (to - from) * (0.5f / half);
    const Vec middle = (from + to) * 0.5f;
    return [=](Vec p) {
        const Vec q = p - middle;
        // Mirroring both sides onto one lets a single arc serve for two. Its centre lies radius -
        // width / 2 beyond the axis.
        const float across = std::abs(q.dot({-axis.y, axis.x}));
        return Vec{across + radius - width / 2, q.dot(axis)}.length() - radius;
    };
}

template <class Shape> auto outline(Shape shape, float width)
{
    // The line is centred on the edge of the shape: half of its width lies inside, half outside.
    return [=](Vec p) { return std::abs(shape(p)) - width / 2; };
}

template <class A, class B> auto both(A a, B b)
{
    // Only points inside both shapes have two negative distances, so the larger one describes the
    // overlap.
    return [=](Vec p) { return std::max(a(p), b(p)); };
}

inline auto downwards(Colour top, Colour bottom, float from, float to)
{
    return [=](Vec p) { return mix(top, bottom, (p.y - from) / (to - from)); };
}

// A picture that is drawn large and shrunk at the end, which smooths every edge.
class Canvas
{
public:
    Canvas(float width, float height, int scale);

    int width() const { return m_width; }
    int height() const { return m_height; }

    // Softness: over how far the edge fades, for glows and shadows.
    template <class Shape> void fill(Shape shape, Colour colour, float softness = 0)
    {
        fillWith(
            shape, [=](Vec) { return colour; }, softness);
    }
    template <class Shape, class Paint> void fillWith(Shape shape, Paint paint, float softness = 0)
    {
        // At least one canvas pixel, which also keeps the division below from meeting zero.
        const float edge = std::max(softness, 1.0f / m_scale);
        for (int y = 0; y < m_height; ++y)
            for (int x = 0; x < m_width; ++x) {
                const Vec p{(x + 0.5f) / m_scale, (y + 0.5f) / m_scale};
                // The fade is centred on the edge: cover is 0.5 on it, full half a softness inside
                // and gone half a softness outside.
                const float cover = std::clamp(0.5f - shape(p) / edge, 0.0f, 1.0f);
                if (cover > 0)
                    blend(x, y, paint(p), cover);
            }
    }

    // One character whose ink is centred at the point.
    void character(char32_t character, const std::string& font, float size, Vec centre,
                   Colour colour, float stretchX = 1);

    // Pixels of the given size: four bytes each, rows from the top.
    std::vector<uint8_t> shrunk(int width, int height) const;

private:
    // Does not check its position: x and y must lie on the canvas, as the callers see to.
    void blend(int x, int y, Colour colour, float cover);

    int m_scale;
    int m_width;
    int m_height;
    std::vector<Colour> m_pixels; // premultiplied
};
