#pragma once

namespace brinvale {

struct Point {
    double x = 0, y = 0;
    bool operator==(const Point&) const = default;
};

struct Rect {
    double x = 0, y = 0, width = 0, height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool isEmpty() const { return width <= 0 || height <= 0; }
    /// The left and top edges belong to the rectangle, the right and bottom ones to its neighbours.
    bool contains(const Point& p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
    bool overlaps(const Rect& other) const {
        return x < other.right() && other.x < right() && y < other.bottom() && other.y < bottom();
    }
    Rect intersection(const Rect& other) const;
    /// The smallest one that holds both.
    Rect joined(const Rect& other) const;
    bool operator==(const Rect&) const = default;
};

/// Moves points: x' = a·x + c·y + tx, y' = b·x + d·y + ty. On screens y points down, so positive angles turn clockwise.
struct Transform {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    static Transform move(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Transform scale(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    /// Radians.
    static Transform rotate(double angle);

    /// This transform first, then the other.
    Transform then(const Transform& next) const;
    Transform inverse() const;
    Point apply(const Point& p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The upright rectangle around the moved one.
    Rect bounds(const Rect& area) const;
    bool operator==(const Transform&) const = default;
};

/// Multiplies a picture's colours; white and opaque until something else is said.
struct Tint {
    double red = 1, green = 1, blue = 1, alpha = 1;

    /// From 0xRRGGBB.
    static Tint of(int color, double alpha = 1) {
        return {((color >> 16) & 255) / 255.0, ((color >> 8) & 255) / 255.0, (color & 255) / 255.0, alpha};
    }
    Tint operator*(const Tint& other) const {
        return {red * other.red, green * other.green, blue * other.blue, alpha * other.alpha};
    }
    bool operator==(const Tint&) const = default;
};

}  // namespace brinvale
