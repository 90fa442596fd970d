#pragma once

namespace brinvale {

/// A pair of reals: a place in the city or on the map.
struct Vector2D {
    double x = 0;
    double y = 0;

    bool operator==(const Vector2D&) const = default;
};

}  // namespace brinvale
