#pragma once

#include <cstdint>

namespace engine {

// Pixels. Scene space has its origin at the bottom left, y up; view space (touches) at the top
// left, y down.
struct Point
{
    float x = 0;
    float y = 0;

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, float k) { return {a.x * k, a.y * k}; }
    friend bool operator==(Point a, Point b) = default;
};

struct Size
{
    float width = 0;
    float height = 0;

    friend bool operator==(Size a, Size b) = default;
};

struct Rect
{
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    // Edges belong to the rectangle.
    bool contains(Point p) const
    {
        return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height;
    }
    bool intersects(const Rect& r) const
    {
        return r.x <= x + width && x <= r.x + r.width && r.y <= y + height && y <= r.y + r.height;
    }
    friend bool operator==(const Rect& a, const Rect& b) = default;
};

struct Colour
{
    uint8_t red = 255;
    uint8_t green = 255;
    uint8_t blue = 255;

    friend bool operator==(Colour a, Colour b) = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform
{
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First this, then outer.
    Transform then(const Transform& outer) const;
    // A transform that squashes everything flat has no inverse: the identity comes back.
    Transform inverse() const;
    // The axis-aligned box of the transformed rectangle.
    Rect apply(const Rect& r) const;
};

} // namespace engine
