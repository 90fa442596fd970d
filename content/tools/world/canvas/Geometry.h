#pragma once

#include <cmath>
#include <numbers>
#include <vector>

namespace brinvale::tools {

constexpr double PI = std::numbers::pi, TAU = 2 * PI;

/// A point on the screen, or on any other plane.
struct Point {
    double x = 0, y = 0;

    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    Point operator*(double k) const { return {x * k, y * k}; }
};

/// A point in space: u runs to the lower right, v to the lower left, z up.
struct Vec {
    double u = 0, v = 0, z = 0;

    Vec operator+(Vec other) const { return {u + other.u, v + other.v, z + other.z}; }
    Vec operator-(Vec other) const { return {u - other.u, v - other.v, z - other.z}; }
    Vec operator*(double k) const { return {u * k, v * k, z * k}; }
};

using Outline = std::vector<Point>;
using Corners = std::vector<Vec>;

constexpr double TILE = 50;  ///< along u and along v
constexpr Vec UP{0, 0, 1}, LEFTWARD{0, 1, 0}, RIGHTWARD{1, 0, 0};

/// A rectangle on the screen; it begins empty.
struct Area {
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;

    double width() const { return right - left; }
    double height() const { return bottom - top; }
    bool isEmpty() const { return right <= left || bottom <= top; }
    bool meets(const Area& other) const { return !within(other).isEmpty(); }
    void take(Point point);
    void take(const Area& other);
    Area within(const Area& other) const;
    Area grown(double by) const { return {left - by, top - by, right + by, bottom + by}; }
    Area placed(Point at, double scale = 1) const;
    /// Out to whole units.
    Area whole() const { return {std::floor(left), std::floor(top), std::ceil(right), std::ceil(bottom)}; }
};

inline double square(double x) { return x * x; }
inline double lerp(double a, double b, double t) { return a + (b - a) * t; }
inline Point lerp(Point a, Point b, double t) { return a + (b - a) * t; }
inline Vec lerp(Vec a, Vec b, double t) { return a + (b - a) * t; }
inline double distance(Point a, Point b) { return std::sqrt(square(a.x - b.x) + square(a.y - b.y)); }
/// The distance on the ground, which the screen flattens.
inline double apart(Point a, Point b) { return std::sqrt(square(a.x - b.x) + square(2 * (a.y - b.y))); }
inline Point heading(double angle) { return {std::cos(angle), std::sin(angle)}; }

inline double dot(Vec a, Vec b) { return a.u * b.u + a.v * b.v + a.z * b.z; }
inline bool facesUs(Vec normal) { return normal.u + normal.v + normal.z > 0; }
Vec cross(Vec a, Vec b);
Vec unit(Vec a);

inline Vec lifted(Point onGround, double z) { return {onGround.x, onGround.y, z}; }
inline Point project(Vec q) { return {q.u - q.v, (q.u + q.v) / 2 - q.z}; }
inline Vec unproject(Point p, double z = 0) { return {p.y + z + p.x / 2, p.y + z - p.x / 2, z}; }
Outline project(const Corners& corners);

/// From the start up to the stop, without it.
std::vector<double> steps(double start, double stop, double step = 1);
/// How many parts of about this size make the length; at least one.
double partsOf(double length, double size);
/// Smooth, between -1 and 1, flattened as the ground is.
double noise(Point at, double size);

Outline rectangle(double x, double y, double width, double height);
Outline oval(Point middle, double rx, double ry, int corners);
inline Outline circle(Point middle, double r, int corners) { return oval(middle, r, r, corners); }

Outline operator+(Outline a, const Outline& b);
Outline reversed(Outline points);
Outline moved(Outline points, Point by, double scale = 1);
Outline part(const Outline& points, std::size_t from, std::size_t to);
/// The first point again at the end.
Outline closed(Outline points);
Area areaOf(const Outline& points);

/// Cuts the corners of a polygon, or of a line whose ends stay.
Outline rounded(Outline polygon, int times = 2);
Outline smoothed(Outline line, int times = 2);
/// Points along a line, about a step apart, without the last.
Outline resample(const Outline& line, double step);

Outline hull(Outline points);
Outline clip(Outline points, const Outline& convex);
bool inside(Point point, const Outline& polygon);
bool near(Point point, const Outline& points, double reach);

struct Plane {
    Vec origin, normal;

    double heightOf(Vec q) const { return dot(q - origin, normal); }
};

/// The part of a polygon that lies on the side of the plane's normal.
Corners above(const Corners& polygon, const Plane& plane);

}  // namespace brinvale::tools
