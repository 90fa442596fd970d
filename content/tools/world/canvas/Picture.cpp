/*
 * Collects drawing calls as marks and hands them over as one coat. Shapes on a Face become corners
 * in space, pass through Picture::polygon, which cuts joined ones at the roof, and end in fill as
 * screen polygons. Shadows gather apart from the shapes until finished lays them between floor and
 * body. Each mark carries the area it touches, which the painter uses to skip it, so whatever
 * makes a mark must make its area large enough.
 */
#include "Picture.h"

#include <algorithm>
#include <iterator>

namespace brinvale::tools {

namespace {

/// Where a shadow falls on the ground, for each unit of height.
constexpr double SHADOW_U = .52, SHADOW_V = -.14;

// Half the width lies outside the points, and another half unit leaves room for soft edges.
Mark markOf(Mark::Kind kind, Outline points, Colour colour, double alpha, double width) {
    const Area area = areaOf(points).grown(width / 2 + .5);
    return {kind, colour, alpha, width, std::move(points), area};
}

}  // namespace

Area areaOf(const Coat& coat) {
    Area area;
    for (const Mark& mark : coat)
        if (!mark.area.isEmpty()) area.take(mark.area);
    return area;
}

Mark placed(Coat coat, Point at, double scale, double alpha) {
    // Measured before the coat is moved into the mark. The scale travels as the mark's width.
    const Area area = areaOf(coat).placed(at, scale);
    return {Mark::GROUP, {}, alpha, scale, {at}, area, std::make_shared<Coat>(std::move(coat))};
}

Mark cutOut(Coat coat, Outline outline) {
    const Area area = areaOf(coat).within(areaOf(outline));
    return {Mark::CUTOUT, {}, 1, 0, std::move(outline), area, std::make_shared<Coat>(std::move(coat))};
}

Mark stain(Coat coat, Colour colour, double alpha, double blur) {
    // The painter smears up to twice over, so a blur of 3 can spread by 6.
    const Area area = areaOf(coat).grown(2 * blur);
    return {Mark::STAIN, colour, alpha, blur, {}, area, std::make_shared<Coat>(std::move(coat))};
}

Mark hole(Coat coat) {
    const Area area = areaOf(coat);
    return {Mark::HOLE, {}, 1, 0, {}, area, std::make_shared<Coat>(std::move(coat))};
}

Picture::Picture(std::string_view name, Season itsSeason) : season(itsSeason), _chance(0xCBF29CE484222325) {
    // A hash of the name is the seed, so a picture comes out the same each time.
    for (const unsigned char letter : name) _chance = (_chance ^ letter) * 0x100000001B3;
}

// Each call moves the seed on, so an added or dropped call changes all later results. The upper 32
// bits give a share below 1; pick relies on that to stay within its list.
double Picture::any(double low, double high) {
    std::uint64_t bits = _chance += 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return lerp(low, high, double(bits >> 32) / 0x1p32);
}

void Picture::fill(Outline points, Colour colour, double alpha, double seam) {
    // Clipping may leave fewer than three corners; such a remainder is dropped here, so callers
    // needn't check.
    if (points.size() > 2) add(markOf(Mark::FILL, std::move(points), inSeason(colour), alpha, seam));
}

void Picture::stroke(Outline points, Colour colour, double width, double alpha) {
    add(markOf(Mark::STROKE, std::move(points), inSeason(colour), alpha, width));
}

void Picture::spot(Point middle, Point radii, Colour colour, double alpha) {
    // Larger spots get more corners: 14 for a radius of 4, 26 for 25.
    fill(oval(middle, radii.x, radii.y, 6 + 2 * int(2 * std::sqrt(std::max(radii.x, radii.y)))), colour, alpha);
}

void Picture::castShadow(Outline points) {
    if (points.size() > 2) _cast.push_back(markOf(Mark::FILL, std::move(points), INK, 1, 0));
}

void Picture::polygon(Corners corners, Colour colour, double alpha, double seam) {
    if (!isJoined) return fill(project(corners), colour, alpha, seam);
    // Draws what lies outside each slope and passes on only the rest, so no piece is drawn twice.
    // What is behind all the planes is never drawn. The normals must point out of the roof.
    for (const Plane& plane : roof.planes) {
        fill(project(above(corners, plane)), colour, alpha, seam);
        corners = above(corners, {plane.origin, plane.normal * -1});
    }
}

void Picture::facet(Corners corners, Colour colour, std::optional<Vec> centre) {
    // The cross product of two diagonals for four corners; it serves for three as well.
    Vec normal = cross(corners[2] - corners[0], corners.back() - corners[1]);
    // Turns the normal away from the centre, or towards the viewer if none is given. Without a
    // centre, then, only a polygon seen edge-on is left out.
    if (dot(normal, centre ? corners[0] - *centre : Vec{1, 1, 1}) < 0) normal = normal * -1;
    if (facesUs(normal)) polygon(std::move(corners), shade(inSeason(colour), normal), 1, .5);
}

void Picture::line(const Corners& corners, Colour colour, double width, double alpha) {
    stroke(project(corners), colour, width, alpha);
}

void Picture::glow(Vec middle, double radius) {
    add({.kind = Mark::GLOW, .area = Area{-1, -1, 1, 1}.placed(project(middle), radius)});
}

void Picture::shadow(const Corners& solid) {
    Outline cast, foot;
    for (const Vec& q : solid) {
        // Low things keep their full shadow, 10 giving about 9.95, while no height reaches beyond
        // 85.
        const double reach = 85 * std::tanh((q.z - ground) / 85);  // a tower's would lie over its neighbours
        cast.push_back(onGround(q.u + SHADOW_U * reach, q.v + SHADOW_V * reach));
        if (q.z <= ground + 1) foot.push_back(onGround(q.u, q.v));
    }
    // The shadow of a convex solid is the hull of its corners' shadows.
    castShadow(hull(cast));
    if (foot = hull(foot); foot.size() > 2) _contact.push_back(markOf(Mark::FILL, foot, INK, 1, 6));
    if (!isJoined || roof.planes.empty()) return;

    // Only the front slope receives a shadow. It is filled at once, so the solid itself has to be
    // drawn afterwards to lie on top.
    const Plane& slope = roof.planes.front();
    const Vec ray{SHADOW_U * 1.5, SHADOW_V * 1.5, -1};
    Outline onRoof;
    // Slides each corner above the slope along the ray until its height is zero. The bound of -.3
    // keeps the shadow short where light and slope run nearly parallel.
    for (const Vec& q : solid)
        if (const double height = slope.heightOf(q); height > 0)
            onRoof.push_back(project(q - ray * (height / std::min(-.3, dot(ray, slope.normal)))));
    fill(clip(hull(onRoof), roof.front), INK, .16);
}

// Uses the picture up. Contact shade goes down before the cast shadows, and the body follows on
// top of both.
Coat Picture::finished() && {
    if (!_contact.empty()) _floor.push_back(stain(std::move(_contact), INK, .26, 3));
    if (!_cast.empty()) _floor.push_back(stain(std::move(_cast), INK, isWinter() ? .24 : .32, 1));
    return std::move(*this).withoutShadows();
}

Coat Picture::withoutShadows() && {
    std::move(_body.begin(), _body.end(), std::back_inserter(_floor));
    return std::move(_floor);
}

Paint Paint::out(double by) const {
    Paint paint = *this;
    paint.depth = by;
    return paint;
}

Paint Paint::shining(bool doesShine) const {
    Paint paint = *this;
    paint.shines = doesShine;
    return paint;
}

Paint Paint::seamed(double width) const {
    Paint paint = *this;
    paint.seam = width;
    return paint;
}

void Face::polygon(Outline points, const Paint& paint) const {
    // Clipping happens in the face's own coordinates, before the points are put into space.
    if (!outline.empty() && paint.depth == 0) points = clip(std::move(points), outline);
    Corners corners;
    corners.reserve(points.size());
    for (const Point& point : points) corners.push_back(at(point.x, point.y, paint.depth));
    picture.polygon(std::move(corners), paint.shines ? paint.colour : shade(paint.colour, normal), paint.alpha,
                    paint.seam);
}

void Face::rect(double s, double t, double width, double height, const Paint& paint) const {
    polygon(rectangle(s, t, width, height), paint);
}

void Face::arch(double s, double t, double width, double height, const Paint& paint) const {
    const double r = width / 2;
    // The first nine of sixteen corners run from the right over the top to the left, closing the
    // arch above its two feet. The height includes the round part.
    polygon(Outline{{s - r, t}, {s + r, t}} + part(circle({s, t + height - r}, r, 16), 0, 9), paint);
}

void Face::disc(double s, double t, double r, const Paint& paint) const {
    polygon(circle({s, t}, r, r < 2 ? 8 : r < 20 ? 20 : 40), paint);
}

void Face::bar(Point a, Point b, double width, const Paint& paint) const {
    // Half the width at right angles to the bar; the lower bound lets a bar without length shrink
    // to nothing instead of dividing by zero.
    const Point aside = Point{a.y - b.y, b.x - a.x} * (width / 2 / std::max(1e-9, distance(a, b)));
    polygon({a + aside, b + aside, b - aside, a - aside}, paint);
}

Face upright(Picture& p, Side side, Vec origin, Outline outline) {
    if (side == Side::LEFT) return {p, origin, RIGHTWARD, UP, LEFTWARD, std::move(outline)};
    // On the screen x is u - v, so s has to run against v here to go to the right.
    return {p, origin, LEFTWARD * -1, UP, RIGHTWARD, std::move(outline)};
}

Face level(Picture& p, double z, Outline outline) {
    return {p, {0, 0, z}, RIGHTWARD, LEFTWARD, UP, std::move(outline)};
}

}  // namespace brinvale::tools
