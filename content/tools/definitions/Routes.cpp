/*
 * Turns the "via" of an item or spot into the dots and control points of a curve from the home
 * island to the place. The bends serve as control points of quadratic curves that join halfway
 * between neighbouring bends, which keeps the route smooth. The curve is first sampled densely and
 * cut off at both shores, then thinned out to steps of about equal length. The input must already
 * hold its values as child elements, not as attributes.
 */
#include "Routes.h"

#include <cmath>
#include <string>
#include <vector>

#include "../Files.h"
#include "base/Numbers.h"
#include "client/game/utils/Texts.h"

namespace brinvale::tools {

namespace {

constexpr int SAMPLES_OF_A_BEND = 1000;

Vector2D between(const Vector2D& from, const Vector2D& to, double share) {
    return {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share};
}

Island islandOf(pugi::xml_node spot, pugi::xml_node item) {
    return {parseReal(spot.child_value("map_x")), parseReal(spot.child_value("map_y")),
            parseReal(item.child_value("iso_width")), parseReal(item.child_value("iso_height"))};
}

// No text means no bends. A point that isn't two numbers stops the build with the whole text in
// the message.
std::vector<Vector2D> bendsOf(std::string_view via) {
    std::vector<Vector2D> bends;
    if (via.empty()) return bends;
    for (const std::string_view point : split(via, ';')) {
        const auto parts = split(point, ',');
        // The sum is NaN as soon as one of the two is, so one test covers both.
        if (parts.size() != 2 || std::isnan(parseReal(parts[0]) + parseReal(parts[1])))
            throw SourceError("via=\"" + std::string(via) + "\" isn't a list of points x,y;x,y");
        bends.push_back({parseReal(parts[0]), parseReal(parts[1])});
    }
    return bends;
}

/// Many points along the curve, those between the two shores.
std::vector<Vector2D> sampleRoute(const Island& home, std::vector<Vector2D> bends, const Island& place) {
    // A single bend halfway makes the route a straight line.
    if (bends.empty()) bends.push_back(between(home.middle, place.middle, 0.5));
    std::vector<Vector2D> line;
    for (std::size_t i = 0; i < bends.size(); ++i) {
        const Vector2D from = i == 0 ? home.middle : between(bends[i - 1], bends[i], 0.5);
        const Vector2D to = i + 1 == bends.size() ? place.middle : between(bends[i], bends[i + 1], 0.5);
        // The share stays below 1, since the next piece begins where this one would end and the
        // point would come twice.
        for (int n = 0; n < SAMPLES_OF_A_BEND; ++n) {
            const double share = static_cast<double>(n) / SAMPLES_OF_A_BEND;
            const Vector2D point = between(between(from, bends[i], share), between(bends[i], to, share), share);
            // The first point near the place ends the whole route, even if bends are left.
            if (place.holds(point, ROUTE_OFF_SHORE)) return line;
            // Points near home are dropped only until the route has begun, so a curve that passes
            // home again has no hole.
            if (!line.empty() || !home.holds(point, ROUTE_OFF_SHORE)) line.push_back(point);
        }
    }
    return line;
}

void writePoint(std::string& list, const Vector2D& point) {
    list += (list.empty() ? "" : ",") + toText(roundHalfUp(point.x * 10) / 10) + "," +
            toText(roundHalfUp(point.y * 10) / 10);
}

/// The points lie equally far apart, since the map draws a dot at each and a ship takes the same time for each step.
void spellOutRoute(pugi::xml_node spot, const Island& home, const Island& place) {
    const std::vector<Vector2D> line = sampleRoute(home, bendsOf(spot.child_value("via")), place);
    std::string points, controls;
    for (std::size_t i = 0, last = 0; i < line.size(); ++i) {
        // Measured straight from the last dot that was written. A rest shorter than a step at the
        // end gets no dot.
        if (i > 0 && std::hypot(line[i].x - line[last].x, line[i].y - line[last].y) < ROUTE_STEP) continue;
        writePoint(points, line[i]);
        if (i > 0) {
            // Twice as far from the chord as the curve is.
            const Vector2D chord = between(line[last], line[i], 0.5), curve = line[(last + i) / 2];
            const Vector2D along{line[i].x - line[last].x, line[i].y - line[last].y};
            // The distance of the curve from the chord, as a share of the chord's length. From 0,0
            // to 24,0 with the curve at 12,3 it is 72 / 576 = 0.125, which puts the control point
            // at 12,6; a quadratic curve then passes through 12,3.
            const double bulge = ((curve.y - chord.y) * along.x - (curve.x - chord.x) * along.y) /
                                 (along.x * along.x + along.y * along.y);
            writePoint(controls, {chord.x - 2 * bulge * along.y, chord.y + 2 * bulge * along.x});
        }
        last = i;
    }
    spot.remove_child("via");
    spot.append_child("points").text().set(points.c_str());
    spot.append_child("controls").text().set(controls.c_str());
}

}  // namespace

Island::Island(double mapX, double mapY, double isoWidth, double isoHeight)
    : middle{mapX + isoWidth / 2, mapY + isoHeight / 2 + 24}, halfWidth(isoWidth * 0.7) {}

// The oval is half as high as it is wide, and the water adds the same distance to both: a half
// width of 70 with 16 off shore reaches 86 across and 51 down. The edge itself is outside.
bool Island::holds(const Vector2D& point, double offShore) const {
    return std::hypot((point.x - middle.x) / (halfWidth + offShore),
                      (point.y - middle.y) / (halfWidth / 2 + offShore)) < 1;
}

void spellOutRoutes(pugi::xml_node item, pugi::xml_node hometown) {
    const Island home = islandOf(hometown, hometown);
    if (item.child("via")) spellOutRoute(item, home, islandOf(item, item));
    // Spots have positions of their own but share the size of their item.
    for (const pugi::xml_node spot : item.child("spots").children("spot"))
        if (spot.child("via")) spellOutRoute(spot, home, islandOf(spot, item));
}

}  // namespace brinvale::tools
