/*
 * Joins, inverts and applies the affine maps that carry points from one space to another, working
 * straight on their six numbers.
 */
#include "Geometry.h"

#include <algorithm>

namespace engine {

Transform Transform::then(const Transform& outer) const
{
    // The offset is a point that this map has already placed, so outer moves it in full, its own
    // offset included.
    const Point origin = outer.apply(Point{tx, ty});
    return {outer.a * a + outer.c * b,
            outer.b * a + outer.d * b,
            outer.a * c + outer.c * d,
            outer.b * c + outer.d * d,
            origin.x,
            origin.y};
}

Transform Transform::inverse() const
{
    const float determinant = a * d - b * c;
    if (determinant == 0)
        return {};
    const float k = 1 / determinant;
    return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
}

Rect Transform::apply(const Rect& r) const
{
    // All four corners count, as a turn can push any of them outermost: a quarter turn left takes
    // 0, 0, 2, 1 to -1, 0, 1, 2.
    const Point corners[] = {apply(Point{r.x, r.y}), apply(Point{r.x + r.width, r.y}),
                             apply(Point{r.x, r.y + r.height}),
                             apply(Point{r.x + r.width, r.y + r.height})};
    Point low = corners[0];
    Point high = corners[0];
    for (const Point corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

} // namespace engine
