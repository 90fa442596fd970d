/*
 * Does the arithmetic for drawing: screen areas, vectors, and polygons that are built, cut,
 * smoothed and tested. A polygon is a list of corners that doesn't repeat the first, so the code
 * wraps round from last to first. The same half-plane cutter serves clip on the screen and above
 * in space. Nothing is remembered between calls.
 */
#include "Geometry.h"

#include <algorithm>
#include <stdexcept>

namespace brinvale::tools {

namespace {

// Walks the edges, keeping corners whose side is zero or more and adding a point where an edge
// changes sides. With da = 3 and db = -1 the new point lies at 3 / 4 of the edge. The divisor
// can't be zero, since the signs differ.
template <typename P, typename Side>
std::vector<P> keep(const std::vector<P>& polygon, Side side) {
    std::vector<P> kept;
    kept.reserve(polygon.size() + 2);
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const P a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        const double da = side(a), db = side(b);
        if (da >= 0) kept.push_back(a);
        if ((da < 0) != (db < 0)) kept.push_back(lerp(a, b, da / (da - db)));
    }
    return kept;
}

// Twice the triangle's signed area: positive if a, b, c turn clockwise on the screen, where y runs
// down.
double turn(Point a, Point b, Point c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// Each segment leaves only its points at one and three quarters, so both ends of the line are
// lost; smoothed puts them back.
Outline cutCorners(const Outline& line) {
    Outline cut;
    for (std::size_t i = 1; i < line.size(); ++i)
        for (const double t : {.25, .75}) cut.push_back(lerp(line[i - 1], line[i], t));
    return cut;
}

}  // namespace

void Area::take(Point point) { take(Area{point.x, point.y, point.x, point.y}); }

void Area::take(const Area& other) {
    *this = {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
             std::max(bottom, other.bottom)};
}

// Areas that don't meet give right below left or bottom below top, which isEmpty understands.
Area Area::within(const Area& other) const {
    return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
            std::min(bottom, other.bottom)};
}

Area Area::placed(Point at, double scale) const {
    return {at.x + left * scale, at.y + top * scale, at.x + right * scale, at.y + bottom * scale};
}

Vec cross(Vec a, Vec b) { return {a.v * b.z - a.z * b.v, a.z * b.u - a.u * b.z, a.u * b.v - a.v * b.u}; }

Vec unit(Vec a) {
    const double length = std::sqrt(dot(a, a));
    return length > 0 ? Vec{a.u / length, a.v / length, a.z / length} : a;
}

Outline project(const Corners& corners) {
    Outline points;
    points.reserve(corners.size());
    for (const Vec& corner : corners) points.push_back(project(corner));
    return points;
}

std::vector<double> steps(double start, double stop, double step) {
    // Written as a negation so that NaN is refused too.
    if (!(step > 0)) throw std::invalid_argument("it is too small to be drawn");
    std::vector<double> values;
    // Multiplying keeps rounding errors from adding up, and the small margin keeps the stop itself
    // out: from 0 to 1 by a third gives three values, not four.
    for (int i = 0; i < (stop - start) / step - 1e-6; ++i) values.push_back(start + i * step);
    return values;
}

double partsOf(double length, double size) { return std::max(1., std::round(length / size)); }

double noise(Point at, double size) {
    using std::sin;
    const double x = at.x / size, y = 2 * at.y / size;
    // The three waves reach at most 1 + 1 + .6, hence the division by 2.6.
    return (sin(x + 1.7 * sin(y * .8 + 1)) + sin(y * 1.1 + 1.5 * sin(x * .7 + 2)) + sin((x - y) * .6 + 4) * .6) / 2.6;
}

Outline rectangle(double x, double y, double width, double height) {
    return {{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}};
}

Outline oval(Point middle, double rx, double ry, int corners) {
    Outline points;
    points.reserve(corners);
    for (int i = 0; i < corners; ++i) {
        const Point way = heading(TAU * i / corners);
        points.push_back({middle.x + rx * way.x, middle.y + ry * way.y});
    }
    return points;
}

Outline operator+(Outline a, const Outline& b) {
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

Outline reversed(Outline points) {
    std::reverse(points.begin(), points.end());
    return points;
}

Outline moved(Outline points, Point by, double scale) {
    for (Point& point : points) point = point * scale + by;
    return points;
}

Outline part(const Outline& points, std::size_t from, std::size_t to) {
    // Both ends are brought into range, so a part beyond the end is shorter or empty.
    to = std::min(to, points.size());
    return {points.begin() + std::min(from, to), points.begin() + to};
}

Outline closed(Outline points) {
    if (!points.empty()) points.push_back(points.front());
    return points;
}

Area areaOf(const Outline& points) {
    Area area;
    for (const Point& point : points) area.take(point);
    return area;
}

// Closing the line first lets the last edge be cut as well. Each pass doubles the corners: a
// square has 8, then 16.
Outline rounded(Outline polygon, int times) {
    while (times--) polygon = cutCorners(closed(std::move(polygon)));
    return polygon;
}

// The line needs at least one point, for its ends are read in each pass.
Outline smoothed(Outline line, int times) {
    while (times--) line = Outline{line.front()} + cutCorners(line) + Outline{line.back()};
    return line;
}

// Every segment is divided on its own and starts at its first point, so corners survive. A segment
// of 130 with a step of 50 gets three parts.
Outline resample(const Outline& line, double step) {
    Outline points;
    for (std::size_t i = 1; i < line.size(); ++i)
        for (const double t : steps(0, 1, 1 / partsOf(distance(line[i - 1], line[i]), step)))
            points.push_back(lerp(line[i - 1], line[i], t));
    return points;
}

Outline hull(Outline points) {
    if (points.size() < 3) return points;
    std::sort(points.begin(), points.end(), [](Point a, Point b) { return a.x < b.x || (a.x == b.x && a.y < b.y); });
    const auto half = [](const Outline& sorted) {
        // Goes along the sorted points and drops each one that doesn't make a positive turn, those
        // on a straight edge included. Points all on one line leave just two in the hull.
        Outline side;
        for (const Point& point : sorted) {
            while (side.size() > 1 && turn(side[side.size() - 2], side.back(), point) <= 0) side.pop_back();
            side.push_back(point);
        }
        // The last point begins the other half.
        side.pop_back();
        return side;
    };
    return half(points) + half(reversed(points));
}

Outline clip(Outline points, const Outline& convex) {
    const std::size_t count = convex.size();
    double winding = 0;
    // The sign of the winding makes the inner side positive whichever way the convex outline runs.
    // An empty outline cuts nothing.
    for (std::size_t i = 0; i < count; ++i) winding += turn({}, convex[i], convex[(i + 1) % count]);
    for (std::size_t i = 0; i < count; ++i)
        points = keep(points, [&](Point q) { return winding * turn(convex[i], convex[(i + 1) % count], q); });
    return points;
}

bool inside(Point point, const Outline& polygon) {
    bool isInside = false;
    for (std::size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
        const Point a = polygon[before], b = polygon[i];
        // Counts the edges crossed to the right of the point. Testing one end strictly counts a
        // shared corner once and leaves out level edges, which would divide by zero.
        if ((a.y > point.y) != (b.y > point.y) && point.x < lerp(a.x, b.x, (point.y - a.y) / (b.y - a.y)))
            isInside = !isInside;
    }
    return isInside;
}

bool near(Point point, const Outline& points, double reach) {
    return std::any_of(points.begin(), points.end(), [&](Point q) { return apart(point, q) < reach; });
}

// The normal needn't have length one, for only signs and ratios of heights matter.
Corners above(const Corners& polygon, const Plane& plane) {
    return keep(polygon, [&](Vec q) { return plane.heightOf(q); });
}

}  // namespace brinvale::tools
