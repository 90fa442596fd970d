#include "content/tools/models/Rigging.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace brinvale::tools {

namespace {

using glm::mix;
using glm::vec3;

constexpr float PI = 3.14159f;
constexpr float SHEET = -14;  // of the sails along the ship; degrees

/// A sail between four corners that the wind fills. For one of three, the upper two are the same.
void addSail(Mesh& mesh, vec3 topLeft, vec3 topRight, vec3 bottomRight, vec3 bottomLeft, vec3 wind,
             const Canvas& canvas) {
    constexpr int ROWS = 6, COLUMNS = 7;
    Mesh::Grid grid;
    for (int row = 0; row <= ROWS; ++row) {
        auto& points = grid.emplace_back();
        const float down = float(row) / ROWS, open = topLeft == topRight ? std::sqrt(down) : 1;
        for (int column = 0; column <= COLUMNS; ++column) {
            const float across = float(column) / COLUMNS, arch = std::sin(PI * across);
            const float belly = (0.3f + 0.7f * arch) * std::sin(PI * 0.88f * down) * open;
            // The lower edge is cut in an arc.
            const vec3 arc(0, 0, down * arch * 0.06f * std::min(topLeft.z - bottomLeft.z, 60.f));
            points.push_back(mix(mix(topLeft, topRight, across), mix(bottomLeft, bottomRight, across), down) +
                             wind * belly + arc);
        }
    }
    mesh.cloth(grid, [&](int row, int column) {
        return row == ROWS - 2 && canvas.band != COLOURS ? canvas.band : column % 2 ? canvas.seam : canvas.cloth;
    });
}

void addSpar(Mesh& mesh, vec3 from, vec3 to) {
    const float radius = std::min(0.3f + glm::distance(from, to) / 30, 1.3f);
    mesh.beam(from, to, radius, radius * 0.62f, TIMBER, 4);
}

/// One that stays up when the sail is taken in.
void addSpar(Sail& sail, vec3 from, vec3 to) {
    for (Mesh* mesh : {&sail.folded, &sail.unfolded}) addSpar(*mesh, from, to);
}

/// A sail that is rolled up and tied.
void addRoll(Mesh& mesh, vec3 from, vec3 to, float radius, const Canvas& canvas) {
    mesh.beam(from, to, radius, radius * 0.6f, canvas.cloth, 5);
    for (const float place : {0.3f, 0.7f}) {
        const float tied = radius * (1 - 0.4f * place) + 0.25f;
        mesh.tube(mix(from, to, place - 0.025f), mix(from, to, place + 0.025f), tied, tied, ROPE, 5);
    }
}

void addPennant(Mesh& mesh, vec3 top, float size, Colour colour) {
    Mesh::Grid grid;
    for (int i = 0; i <= 5; ++i) {
        const float along = float(i) / 5, half = 0.18f * (1 - along * 0.9f);
        const vec3 middle(std::sin(along * 6) * 0.08f, along, -0.2f + std::sin(along * 7) * 0.04f);
        grid.push_back({top + (middle + vec3(0, 0, half)) * size, top + (middle - vec3(0, 0, half)) * size});
    }
    mesh.cloth(grid, [&](int, int) { return colour; });
}

/// What hangs on a mast is made about an upright at the origin, and then swung to the wind and set on it.
void hoist(const Slip& slip, const Mast& mast, float turn, const std::vector<Sail>& sails) {
    for (Sail sail : sails) {
        for (Mesh* mesh : {&sail.folded, &sail.unfolded}) {
            mesh->place({0, mast.y, 0}, turn);
            for (Mesh::Corner& corner : mesh->corners) corner.position.y += mast.rake * corner.position.z;
        }
        slip.sails.push_back(sail);
    }
}

std::vector<Sail> squareSails(const Mast& mast, float foot, float beam) {
    std::vector<Sail> sails;
    const auto shareAbove = [&](int sail) { return std::pow(float(sail) / float(mast.sails), 0.84f); };
    const auto halfAt = [&](float share) { return (beam * 0.42f + mast.height * 0.14f) * (1 - 0.52f * share); };
    for (int i = 0; i < mast.sails; ++i) {
        const float low = std::lerp(foot, mast.height - 7, shareAbove(i)) + 2;
        const float high = std::lerp(foot, mast.height - 7, shareAbove(i + 1));
        const float half = halfAt(shareAbove(i + 1)), below = halfAt(shareAbove(i)) * 0.97f, y = -3;
        Sail& sail = sails.emplace_back();
        for (const float side : {-1.f, 1.f}) {
            addSpar(sail, {0, y, high}, {side * (half + 3), y, high});
            addRoll(sail.folded, {0, y - 0.6f, high - 2.6f}, {side * half, y - 0.6f, high - 2}, 2.9f, mast.canvas);
        }
        addSail(sail.unfolded, {-half, y, high - 1}, {half, y, high - 1}, {below, y - 1, low}, {-below, y - 1, low},
                {0, -(high - low) * 0.34f, 0}, mast.canvas);
    }
    return sails;
}

/// One sail on a boom, up to a gaff or, without one, to a point.
Sail boomSail(const Mast& mast, float foot, float throatHeight, float peakHeight, bool hasTopsail) {
    Sail sail;
    const vec3 tack(0, 2, foot), clew(0, mast.reach, foot + 3), throat(0, 2, throatHeight),
        wind(mast.reach * 0.16f, 0, 0);
    const vec3 peak = peakHeight > throatHeight ? vec3(0, mast.reach * 0.78f, peakHeight) : throat;
    addSpar(sail, tack, clew);
    if (peak != throat) addSpar(sail.unfolded, throat, peak);
    addSail(sail.unfolded, throat, peak, clew + vec3(0, -2, 1.2f), tack + vec3(0, 0, 1.2f), wind, mast.canvas);
    if (const vec3 head(0, 2, mast.height - 4), above(0, 0, 2); hasTopsail)
        addSail(sail.unfolded, head, head, peak + above, throat + above, wind * 0.3f, {SAIL, SAIL});
    addRoll(sail.folded, tack + vec3(0, 0, 2.8f), clew + vec3(0, -3, 2.2f), std::min(mast.height / 24, 3.6f),
            mast.canvas);
    return sail;
}

Sail lateenSail(const Mast& mast, float foot) {
    Sail sail;
    const vec3 tack(3, -mast.reach * 0.85f, foot + 4), peak(3, mast.reach * 0.8f, mast.height * 1.3f);
    const vec3 middle = mix(tack, peak, 0.5f), below(0, 1.5f, -1.8f);
    for (const vec3& end : {tack, peak}) {
        addSpar(sail, middle, end);
        addRoll(sail.folded, middle + below, mix(middle, end, 0.92f) + below, 3, mast.canvas);
    }
    addSail(sail.unfolded, peak, peak, {5, mast.reach, foot}, tack, {mast.reach * 0.2f, 0, 0}, mast.canvas);
    return sail;
}

Sail battenedSail(const Mast& mast, float foot) {
    constexpr int PANELS = 6, COLUMNS = 5;
    // The higher a batten, the steeper it stands.
    const auto batten = [&](float up) {
        const float length = mast.reach * (1.22f + 0.16f * std::sin(PI * up) - 0.14f * up),
                    slope = 0.04f + 0.62f * up * up;
        const vec3 luff(3, -mast.reach * (0.26f - 0.06f * up), std::lerp(foot, mast.height * 0.8f, up));
        return std::pair(luff, luff + vec3(0, std::cos(slope), std::sin(slope)) * length);
    };
    Sail sail;
    Mesh::Grid grid;
    for (int row = 0; row <= 2 * PANELS; ++row) {
        const auto [luff, leech] = batten(float(row) / (2 * PANELS));
        const float slack = float(row % 2);  // between two battens the cloth swells, and its edge is hollow
        auto& points = grid.emplace_back();
        for (int column = 0; column <= COLUMNS; ++column) {
            const float across = float(column) / COLUMNS;
            points.push_back(mix(luff, leech, across * (1 - 0.05f * slack)) +
                             vec3(slack * 3 * std::sin(PI * (0.1f + 0.8f * across)), 0, 0));
        }
        if (row % 2) continue;
        sail.unfolded.beam(luff, mix(luff, leech, 1.03f), 0.9f, 0.8f, TAN, 4);
    }
    sail.unfolded.cloth(grid, [&](int row, int) { return row / 2 % 2 ? mast.canvas.seam : mast.canvas.cloth; });

    const auto [luff, leech] = batten(0);
    for (const float z : {0.f, 5.f, 10.f}) {
        sail.folded.beam(luff + vec3(0, 0, z), leech + vec3(0, 0, z * 1.3f), 0.9f, 0.8f, TAN, 4);
        if (z > 0)
            sail.folded.beam(luff + vec3(0, 1, z - 2.5f), leech + vec3(0, -2, z * 1.3f - 3), 2.3f, 2.9f,
                             mast.canvas.cloth);
    }
    return sail;
}

/// Two ropes to each side: more would fray into dots from afar.
void addShrouds(const Slip& slip, const Mast& mast, vec3 head) {
    for (const int side : {-1, 1}) {
        const auto foot = [&](float back) {
            const float along = std::min(slip.lines.along(mast.y + back), 1.f);
            const vec3 rail = slip.lines.planks(along, 1, side);
            return vec3(rail.x, rail.y, slip.lines.top(along));
        };
        slip.addRope(foot(3), head);
        slip.addRope(foot(13), head);
    }
}

}  // namespace

void Slip::addRope(vec3 from, vec3 to) const { ropes.tube(from, to, 0.6f, 0.6f, ROPE, 3); }

void addMast(const Slip& slip, const Mast& mast) {
    const Lines& lines = slip.lines;
    const float along = lines.along(mast.y), girth = std::min(mast.height / 42, 2.5f), height = mast.height;
    slip.hull.beam(mast.at(lines.deck(along) - 1), mast.at(height + 5), girth, girth * 0.45f, TIMBER_LIGHT, 6);
    slip.hull.ball(mast.at(height + 5), vec3(girth * 0.65f), BRASS, 6);
    addPennant(slip.hull, mast.at(height + 4), 6 + height * 0.1f, mast.pennant);
    if (height > 60) addShrouds(slip, mast, mast.at(height * 0.67f));

    // A sail clears what stands below it.
    const float foot = lines.top(along) + lines.height * 0.5f;
    const float boom = std::max(foot, lines.top(std::min(lines.along(mast.y + mast.reach), 1.f)) + lines.height * 0.4f);
    switch (mast.rig) {
        case Mast::BARE:
            return;
        case Mast::SQUARE:
            hoist(slip, mast, slip.brace, squareSails(mast, foot, lines.beam));
            if (mast.reach > 0) hoist(slip, mast, SHEET, {boomSail(mast, boom, height * 0.52f, height * 0.66f, false)});
            return;
        case Mast::GAFF:
            if (mast.sails > 1)
                return hoist(slip, mast, SHEET, {boomSail(mast, boom, height * 0.64f, height * 0.8f, true)});
            return hoist(slip, mast, SHEET, {boomSail(mast, boom, height * 0.74f, height * 0.96f, false)});
        case Mast::TRIANGLE:
            return hoist(slip, mast, SHEET, {boomSail(mast, boom, height - 3, 0, false)});
        case Mast::LATEEN:
            return hoist(slip, mast, SHEET, {lateenSail(mast, boom)});
        case Mast::BATTENED:
            return hoist(slip, mast, SHEET, {battenedSail(mast, boom)});
    }
}

void addJibs(const Slip& slip, const Mast& first, int count, const Canvas& canvas) {
    const Lines& lines = slip.lines;
    const vec3 stem(0, lines.y(0), lines.top(0));
    const vec3 tip = stem + vec3(0, -1, 0.36f) * lines.length * (0.11f + 0.03f * float(count));
    slip.hull.beam(stem + vec3(0, 8, -3), tip, lines.beam / 24, 0.7f, TIMBER, 6);
    slip.addRope(tip, lines.planks(0, 0.3f, 1));
    if (count == 0) return slip.addRope(tip, first.at(first.height * 0.67f));

    Sail& jibs = slip.sails.emplace_back();
    addRoll(jibs.folded, stem + vec3(0, 2, 2), mix(stem, tip, 0.85f) + vec3(0, 0, 1.6f), 2.1f, canvas);
    for (int i = 0; i < count; ++i) {
        const float inner = float(i) / float(count);
        const vec3 foot = mix(tip, stem, inner * 1.25f), top = first.at(first.height * (0.93f - 0.36f * inner));
        slip.addRope(foot, top);
        const vec3 tack = mix(foot, top, 0.05f), head = mix(foot, top, first.rig == Mast::SQUARE ? 0.72f : 0.88f);
        const vec3 clew(lines.beam * (0.1f + 0.1f * inner),
                        std::lerp(foot.y, first.y, count > 1 ? 0.62f + 0.3f * inner : 0.9f),
                        foot.z + (count > 1 ? 9 : -3));
        addSail(jibs.unfolded, head, head, clew, tack, {lines.beam * 0.14f, 0, 0}, canvas);
    }
}

}  // namespace brinvale::tools
