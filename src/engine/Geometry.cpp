/*
 * Combines rectangles and affine transforms. The operands stay as they are; each result is a new
 * value.
 */
#include "engine/Geometry.h"

#include <algorithm>
#include <cmath>

namespace brinvale {

// Rectangles that don't meet give a width or height of 0 instead of a negative one.
Rect Rect::intersection(const Rect& other) const {
    const double left = std::max(x, other.x), top = std::max(y, other.y);
    return {left, top, std::max(0.0, std::min(right(), other.right()) - left),
            std::max(0.0, std::min(bottom(), other.bottom()) - top)};
}

Rect Rect::joined(const Rect& other) const {
    const double left = std::min(x, other.x), top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

Transform Transform::rotate(double angle) {
    const double sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine, sine, -sine, cosine, 0, 0};
}

// Order matters: scaling by 2 and then moving by 10 gives tx = 10, the other way round 20.
Transform Transform::then(const Transform& next) const {
    return {a * next.a + b * next.c,
            a * next.b + b * next.d,
            c * next.a + d * next.c,
            c * next.b + d * next.d,
            tx * next.a + ty * next.c + next.tx,
            tx * next.b + ty * next.d + next.ty};
}

Transform Transform::inverse() const {
    const double determinant = a * d - b * c;
    // A transform that flattens the plane can't be undone; the identity is returned for it.
    if (determinant == 0) return {};
    return {d / determinant,
            -b / determinant,
            -c / determinant,
            a / determinant,
            (c * ty - d * tx) / determinant,
            (b * tx - a * ty) / determinant};
}

// The corners lie evenly about the moved centre, so absolute factors give the size. A quarter turn
// makes 4 by 2 into 2 by 4.
Rect Transform::bounds(const Rect& area) const {
    const double width = std::abs(a) * area.width + std::abs(c) * area.height;
    const double height = std::abs(b) * area.width + std::abs(d) * area.height;
    const Point centre = apply({area.x + area.width / 2, area.y + area.height / 2});
    return {centre.x - width / 2, centre.y - height / 2, width, height};
}

}  // namespace brinvale
