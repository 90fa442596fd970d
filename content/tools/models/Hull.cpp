/*
 * Builds boats as triangles from a handful of measurements. The curves of Lines turn a share of
 * the way from stem to stern into widths, heights and points in space; the builders sample these
 * at a few places and hand the resulting grids and faces to a Mesh. No builder reads what another
 * has added, but neighbouring parts must take their shared edges from the same curve, or gaps open
 * between them. Which way a surface looks is settled by an inside point passed along with it,
 * often a very distant one.
 */
#include "content/tools/models/Hull.h"

#include <algorithm>
#include <cmath>

namespace brinvale::tools {

namespace {

using glm::vec3;

// The painted stripe, the ports and the windows of a stern without a high poop hang on this
// height, so they move together.
constexpr float STRIPE = 0.66f;  // of the way up a side
// addHull builds the castles between these shares and Lines::top measures heights by them, so both
// need the same pair.
constexpr float FORECASTLE_END = 0.22f, POOP_START = 0.72f;

// A share of -1 mirrors the point across the centre line, and 0 puts it on the line.
vec3 inboard(vec3 point, float share) { return {point.x * share, point.y, point.z}; }

/// Where a hull is cut into pieces, from the stem to the stern: closest where the bow bends. Much of the town's drawing
/// goes into them, so a boat has fewer.
std::vector<float> stationsOf(const Lines& lines) {
    // A length of 100 gives 8 pieces and so 9 places; below 84 there are 6 pieces, from 144 on 12.
    const int count = std::clamp(int(lines.length) / 12, 6, 12);
    std::vector<float> places;
    // The power above 1 draws the places towards the stem: with 8 pieces the first is about 0.054
    // long and the last about 0.17.
    for (int i = 0; i <= count; ++i) places.push_back(std::pow(float(i) / float(count), 1.4f));
    return places;
}

/// A band through some points at each of the places along a hull.
Mesh::Grid band(const std::vector<float>& places, const std::function<std::vector<vec3>(float along)>& points) {
    Mesh::Grid grid;
    for (const float along : places) grid.push_back(points(along));
    return grid;
}

auto plain(Colour colour) {
    return [colour](int, int) { return colour; };
}

/// Planks from an edge to its mirror image.
void addDeck(Mesh& mesh, const Lines& lines, const std::vector<float>& places,
             const std::function<vec3(float along)>& edge) {
    const int planks = lines.beam < 30 ? 4 : 8;
    // The shares run from -1 to 1, so 4 planks put points at -1, -0.5, 0, 0.5 and 1 of the edge's
    // width.
    const auto across = [&](float along) {
        std::vector<vec3> row;
        for (int plank = 0; plank <= planks; ++plank)
            row.push_back(inboard(edge(along), 2 * float(plank) / float(planks) - 1));
        return row;
    };
    // The inside point lies far below, which makes the deck look up.
    mesh.surface(band(places, across), [](int, int plank) { return plank % 2 ? DECK : DECK_SEAM; }, {0, 0, -1e3f});
}

/// A rectangle about a middle; it looks away from the middle of the ship.
void addPane(Mesh& mesh, vec3 middle, vec3 halfWidth, float halfHeight, Colour colour) {
    // The inside point has the pane's own height, so the sideways direction alone decides where an
    // upright pane looks. The middle must therefore stand off the ship's upright axis.
    const vec3 up(0, 0, halfHeight);
    mesh.face({middle - halfWidth - up, middle + halfWidth - up, middle + halfWidth + up, middle - halfWidth + up},
              colour, {0, 0, middle.z});
}

void addSides(Mesh& mesh, const Lines& lines, const Paint& paint) {
    // Windows have no plane of water to hide a keel: the lowest strip ends just below the waterline.
    const struct {
        // An entry starts a strip and the next one ends it, so the values must rise. A stripe
        // width of 0.22 paints from 0.55 to 0.77; at 0.54 the stripe would touch the strip of the
        // rail.
        float up;
        Colour colour;  // up to the next one
    } strips[] = {{-0.03f, paint.bottom},
                  {0.16f, paint.hull},
                  {STRIPE - paint.stripeWidth / 2, paint.stripe},
                  {STRIPE + paint.stripeWidth / 2, paint.hull},
                  {0.93f, paint.rail},
                  {1, paint.rail}};
    const std::vector<float> stations = stationsOf(lines);
    // The last entry just closes the strip below it; its colour isn't read.
    for (std::size_t strip = 0; strip + 1 < std::size(strips); ++strip) {
        const float low = strips[strip].up, high = strips[strip + 1].up;
        for (const int side : {-1, 1}) {
            const auto edges = [&](float along) {
                return std::vector{lines.planks(along, low, side), lines.planks(along, high, side)};
            };
            mesh.surface(band(stations, edges), plain(strips[strip].colour), {0, 0, 10});
        }
        // halfBeam leaves some width at both ends, so a flat face has to close each strip there.
        for (const float end : {0.f, 1.f})
            mesh.face({lines.planks(end, low, -1), lines.planks(end, low, 1), lines.planks(end, high, 1),
                       lines.planks(end, high, -1)},
                      strips[strip].colour, {0, 0, 0});
    }

    // The rail's cap, the bulwark and the deck all take their inner edge from here, at the same
    // stations, so they meet without gaps.
    const auto inside = [&](float along, int side, float z) {
        const vec3 rail = lines.planks(along, 1, side);
        return vec3(rail.x * 0.89f, rail.y, z);
    };
    for (const int side : {-1, 1}) {
        const auto rail = [&](float at) {
            return std::vector{lines.planks(at, 1, side), inside(at, side, lines.rail(at))};
        };
        const auto bulwark = [&](float at) {
            return std::vector{inside(at, side, lines.rail(at)), inside(at, side, lines.deck(at))};
        };
        // Far points settle the facing: one deep below turns the cap up, and one far outboard
        // turns the bulwark towards the deck.
        mesh.surface(band(stations, rail), plain(paint.rail), {0, 0, -1e3f});
        mesh.surface(band(stations, bulwark), plain(TIMBER), {float(side) * 1e3f, 0, 0});
    }
    // Closes the stern between rail and deck; the inside point far aft makes it look forward.
    mesh.face({inside(1, -1, lines.rail(1)), inside(1, 1, lines.rail(1)), inside(1, 1, lines.deck(1)),
               inside(1, -1, lines.deck(1))},
              TIMBER, {0, 1e3f, 0});
    addDeck(mesh, lines, stations, [&](float along) { return inside(along, 1, lines.deck(along)); });
}

/// The sides carried up by so much, with a deck of its own and a row of windows.
void addCastle(Mesh& mesh, const Lines& lines, const Paint& paint, float from, float to, float rise) {
    // The castle's deck lies this far below the top of its walls. The rise must be greater, or the
    // heights would not ascend; a rise of 9 gives 0, 5.6, 7.8 and 9.
    constexpr float PARAPET = 3.4f;
    const auto wall = [&](float along, int side, float above) {
        return lines.planks(along, 1, side) + vec3(0, 0, above);
    };
    const std::vector<float> places{from, std::lerp(from, to, 0.33f), std::lerp(from, to, 0.67f), to};
    const float heights[] = {0, rise - PARAPET, rise - 1.2f, rise};
    const auto colour = [&](int, int row) { return row == 0 ? paint.hull : row == 1 ? paint.stripe : paint.rail; };
    const auto upright = [&](float along, int side) {
        std::vector<vec3> points;
        for (const float above : heights) points.push_back(wall(along, side, above));
        return points;
    };
    for (const int side : {-1, 1}) {
        // Drawn from both sides, because the inside of the parapet shows above the castle's deck.
        mesh.cloth(band(places, [&](float along) { return upright(along, side); }), colour);
        if (rise < 9) continue;
        for (const float place : {0.25f, 0.5f, 0.75f}) {
            const float along = std::lerp(from, to, place), middle = (rise - PARAPET) / 2;
            // Half the step along the wall over 0.028 of the hull, so a pane follows the bend of
            // its wall. On a hull 100 long it reaches 1.4 each way along y.
            const vec3 way = (wall(along + 0.014f, side, 0) - wall(along - 0.014f, side, 0)) / 2.f;
            addPane(mesh, wall(along, side, middle) + vec3(float(side) * 0.6f, 0, 0), way,
                    std::min(middle * 0.55f, 3.f), GLOW);
        }
    }
    for (const float end : {from, to}) {
        Mesh::Grid across{upright(end, -1), upright(end, 1)};
        // The end walls start at the main deck, not at the rail, or a gap would stay open beneath
        // them.
        for (auto& edge : across) edge.front().z = lines.deck(end);
        mesh.cloth(across, colour);
    }
    addDeck(mesh, lines, places, [&](float along) { return wall(along, 1, rise - PARAPET); });
}

/// The cabin's windows, and the rudder.
void addStern(Mesh& mesh, const Lines& lines) {
    const vec3 corner = lines.planks(1, STRIPE, 1);
    // From 9 up, the same limit as for the castle's side windows, the poop is high enough to hold
    // these; otherwise they sit on the stern at the height of the stripe.
    const float z = lines.poop >= 9 ? lines.rail(1) + lines.poop * 0.35f : corner.z;
    const float half = lines.planks(1, 1, 1).x, y = (lines.poop >= 9 ? lines.y(1) : corner.y) + 0.8f;
    for (const float x : {-0.55f, 0.f, 0.55f})
        addPane(mesh, {half * x, y, z}, {half * 0.16f, 0, 0}, corner.z * 0.14f, GLOW);
    mesh.box({-0.9f, lines.y(1) - 1, -1}, {0.9f, lines.y(1) + lines.height * 0.3f + 2, corner.z * 0.6f}, TIMBER_DARK,
             TIMBER_DARK);
}

/// The line of foam where the hull meets the water.
void addFoam(Mesh& mesh, const Lines& lines) {
    for (const int side : {-1, 1}) {
        const auto edges = [&](float along) {
            // The sine ripples the edge and the square widens it aft: 1.6 at the stem, about 3.6
            // at the stern. The ripple takes away 0.9 at the utmost, so the width stays positive.
            const float width = 1.6f + 0.9f * std::sin(along * 54) + 2.5f * along * along;
            const vec3 inner = lines.planks(along, 0, side) + vec3(0, 0, 1.6f);
            return std::vector{inner, inner + vec3(float(side) * width, 0, 0)};
        };
        mesh.surface(band(stationsOf(lines), edges), plain(FOAM), {0, 0, -1e3f});
    }
}

}  // namespace

float Lines::halfBeam(float along) const {
    const float bow = std::min(along / entry, 1.f), stern = std::max((along - 0.6f) / 0.4f, 0.f);
    return beam / 2 * (0.04f + 0.96f * (1 - std::pow(1 - bow, 2.1f))) * (1 - (1 - transom) * stern * stern);
}

// Level between 0.45 and 0.55, with a parabola rising to each end. A height of 20 with the default
// sheers gives 35 at the stem and 30 at the stern.
float Lines::rail(float along) const {
    const float bow = std::max(1 - along / 0.45f, 0.f), stern = std::max((along - 0.55f) / 0.45f, 0.f);
    return height * (1 + bowSheer * bow * bow + sternSheer * stern * stern);
}

float Lines::top(float along) const {
    return rail(along) + (along <= FORECASTLE_END ? forecastle : along >= POOP_START ? poop : 0);
}

// `belly` draws the side in to 0.9 of its width at the water, and tumblehome narrows it above 0.3.
// The lean fades to nothing at the rail, so there y is exactly y(along), which castles and decks
// build on.
vec3 Lines::planks(float along, float up, int side) const {
    const float belly = 1 - 0.4f * std::pow(std::max(0.5f - up, 0.f), 2.f);
    const float width = belly * (1 - tumblehome * std::pow(std::max(up - 0.3f, 0.f) / 0.7f, 1.5f));
    // The stem leans forward and the stern back.
    const float lean = (1 - up) * height * (along < 0.5f ? 0.7f : -0.33f) * std::pow(std::abs(along - 0.5f) * 2, 4.f);
    return {float(side) * halfBeam(along) * width, y(along) + lean, up * rail(along)};
}

void addHull(Mesh& mesh, const Lines& lines, const Paint& paint) {
    addSides(mesh, lines, paint);
    if (lines.forecastle > 0) addCastle(mesh, lines, paint, 0, FORECASTLE_END, lines.forecastle);
    if (lines.poop > 0) addCastle(mesh, lines, paint, POOP_START, 1, lines.poop);
    addStern(mesh, lines);
    addFoam(mesh, lines);
}

// The rim lies in a plane across x, and the inside point on the centre line turns the disc
// outboard, so its middle must not have an x of 0.
void addDisc(Mesh& mesh, vec3 middle, float radius, Colour colour) {
    const int corners = radius < 3 ? 6 : 10;
    std::vector<vec3> rim;
    for (int i = 0; i < corners; ++i) {
        const float angle = 6.2831853f * float(i) / float(corners);
        rim.push_back(middle + vec3(0, std::cos(angle), std::sin(angle)) * radius);
    }
    mesh.face(rim, colour, {0, middle.y, middle.z});
}

void addPorts(Mesh& mesh, const Lines& lines, int count, bool areRound) {
    const float size = lines.height * 0.1f;
    for (const int side : {-1, 1})
        for (int i = 0; i < count; ++i) {
            // Both ends of the row are included: 5 ports stand at 0.24, 0.39, 0.54, 0.69 and 0.84.
            // Dividing by count - 1 calls for two or more.
            const float along = std::lerp(0.24f, 0.84f, float(i) / float(count - 1));
            const vec3 out(float(side) * 0.7f, 0, 0), middle = lines.planks(along, STRIPE, side) + out;
            if (!areRound) {
                addPane(mesh, middle, {0, size * 1.3f, 0}, size, BLACK);
                continue;
            }
            addDisc(mesh, middle, size * 1.25f, BRASS);
            // A further 0.28 outboard, so that the smaller disc covers the brass and leaves a rim
            // of it.
            addDisc(mesh, middle + out * 0.4f, size * 0.8f, NAVY);
        }
}

// The cabin must straddle the centre line: addPane turns the side windows away from it, and the
// front window and the door are laid out around x = 0.
void addCabin(Mesh& mesh, vec3 low, vec3 high, Colour walls, Colour roof, Colour windows) {
    mesh.box(low, high, walls, walls);
    mesh.box({low.x - 1.5f, low.y - 1.5f, high.z}, {high.x + 1.5f, high.y + 1.5f, high.z + 2}, roof, roof);
    const float middle = std::lerp(low.z, high.z, 0.62f), size = std::min((high.z - low.z) * 0.2f, 2.6f);
    // One window for every full 8 units, each in the middle of its share: a cabin 20 long has two,
    // 5 and 15 from its front.
    const int count = std::max(int((high.y - low.y) / 8), 1);
    for (const float x : {low.x - 0.3f, high.x + 0.3f})
        for (int i = 0; i < count; ++i)
            addPane(mesh, {x, std::lerp(low.y, high.y, (float(i) + 0.5f) / float(count)), middle}, {0, size, 0}, size,
                    windows);
    mesh.box({low.x * 0.6f, low.y - 0.3f, middle - size}, {high.x * 0.6f, low.y, middle + size}, windows, windows);
    mesh.box({-2.5f, high.y, low.z}, {2.5f, high.y + 0.3f, high.z - 1.5f}, TIMBER_DARK, TIMBER_DARK);
}

}  // namespace brinvale::tools
