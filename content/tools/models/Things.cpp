#include "content/tools/models/Things.h"

#include <cmath>

namespace brinvale::tools {

namespace {

using glm::vec3;

/// Boards on a frame of beams, with a lid. It isn't shaded: between beams, boards would look like holes.
void addCrate(Mesh& mesh, vec3 half, float bottom, Colour boards, Colour frame, Colour lid) {
    const float height = half.z * 2, beam = std::min(half.x, half.y) * 0.2f;
    mesh.box({-half.x + 1, -half.y + 1, bottom}, {half.x - 1, half.y - 1, bottom + height - 1}, boards, lid);
    for (const float x : {-half.x, half.x - beam})
        for (const float y : {-half.y, half.y - beam})
            mesh.box({x, y, bottom}, {x + beam, y + beam, bottom + height}, frame, frame);
    for (const float z : {bottom, bottom + height - beam}) {
        for (const float y : {-half.y, half.y - beam})
            mesh.box({-half.x, y, z}, {half.x, y + beam, z + beam}, frame, frame);
        for (const float x : {-half.x, half.x - beam})
            mesh.box({x, -half.y, z}, {x + beam, half.y, z + beam}, frame, frame);
    }
    const float plank = (half.y - beam) / 2;
    for (int i = -2; i < 2; ++i)
        mesh.box({-half.x + beam, float(i) * plank, bottom + height - 1},
                 {half.x - beam, float(i + 1) * plank, bottom + height + 0.4f}, frame, i % 2 ? frame : lid);
    // A brace across each side.
    for (const float side : {-1.f, 1.f})
        for (const bool isLong : {true, false}) {
            const float reach = (isLong ? half.x : half.y) - beam, out = side * ((isLong ? half.y : half.x) - 0.4f);
            const auto at = [&](float along, float z) { return isLong ? vec3(along, out, z) : vec3(out, along, z); };
            const float low = bottom + beam, high = bottom + height - beam, width = 1.4f * beam;
            mesh.face({at(-reach, low), at(width - reach, low), at(reach, high), at(reach - width, high)}, frame,
                      {0, 0, bottom + half.z});
        }
}

void addFish(Mesh& mesh, vec3 at, float turn, float size) {
    Mesh fish("");
    fish.tube({0, -size, 0}, {0, 0, 0}, size * 0.12f, size * 0.36f, FISH, 5);
    fish.tube({0, 0, 0}, {0, size, 0}, size * 0.36f, size * 0.08f, TEAL, 5);
    fish.cloth(
        {{{-size * 0.35f, size * 1.5f, 0}, {0, size * 0.9f, 0}}, {{size * 0.35f, size * 1.5f, 0}, {0, size * 0.9f, 0}}},
        [](int, int) { return SLATE; });
    fish.place(at, turn);
    mesh.add(fish);
}

/// Hovers over a catch, which without it would pass for one of the pier's props. It lies on its side, to be seen from
/// above.
void addFishEmblem(Mesh& mesh, float z) {
    mesh.ball({-40, 0, z}, {140, 76, 36}, CORAL, 10);
    mesh.face({{80, 0, z}, {205, 88, z}, {172, 0, z}}, CORAL, {0, 0, 0});
    mesh.face({{80, 0, z}, {172, 0, z}, {205, -88, z}}, CORAL, {0, 0, 0});
    mesh.face({{-80, 60, z}, {10, 120, z}, {35, 50, z}}, OCHRE, {0, 0, 0});
    mesh.ball({-115, 14, z + 26}, {26, 26, 10}, WHITE, 6);
    mesh.ball({-118, 14, z + 34}, {13, 13, 8}, BLACK, 6);
}

/// Closed, with a round lid and bands of brass.
void addChest(Mesh& mesh, Colour boards, Colour darker) {
    mesh.box({-30, -13, -22}, {30, 13, 4}, boards, boards);
    Mesh::Grid lid;
    std::vector<vec3> ends[2];
    for (int i = 0; i <= 8; ++i) {
        const float angle = 3.14159f * float(i) / 8, y = std::cos(angle) * 13.6f, z = 5 + std::sin(angle) * 13;
        lid.push_back({{-30.6f, y, z}, {30.6f, y, z}});
        ends[0].push_back({-30.6f, y, z});
        ends[1].push_back({30.6f, y, z});
    }
    mesh.surface(lid, [&](int row, int) { return row % 2 ? boards : darker; }, {0, 0, 4});
    for (const auto& end : ends) mesh.face(end, darker, {0, 0, 8});
    for (const float x : {-22.f, 0.f, 22.f}) {
        mesh.box({x - 2.4f, -13.8f, -22}, {x + 2.4f, 13.8f, 5}, BRASS, BRASS);
        Mesh::Grid band;
        for (const auto& row : lid) {
            const vec3 out = (row[0] - vec3(row[0].x, 0, 4)) * 1.05f;
            band.push_back({vec3(x - 2.4f, out.y, 4 + out.z), vec3(x + 2.4f, out.y, 4 + out.z)});
        }
        mesh.surface(band, [](int, int) { return BRASS; }, {0, 0, 4});
    }
    mesh.box({-31, -14, 2}, {31, 14, 5}, BRASS, BRASS);
    mesh.box({-4, -15.4f, -4}, {4, -13, 6}, OCHRE, OCHRE);
    mesh.box({-4, 13, -4}, {4, 15.4f, 6}, OCHRE, OCHRE);
}

}  // namespace

Model barrel() {
    Model model;
    Mesh& mesh = model.add("barrel");
    constexpr int STAVES = 14, RINGS = 8;
    constexpr float BOTTOM = -38, HEIGHT = 28, RADIUS = 11;
    const auto radius = [](float up) { return RADIUS * (0.8f + 0.2f * std::sin(3.14159f * up)); };
    Mesh::Grid grid;
    for (int ring = 0; ring <= RINGS; ++ring) {
        const float up = float(ring) / RINGS;
        auto& row = grid.emplace_back();
        for (int stave = 0; stave <= STAVES; ++stave) {
            const float angle = 6.2831853f * float(stave) / STAVES;
            row.push_back({std::cos(angle) * radius(up), std::sin(angle) * radius(up), BOTTOM + HEIGHT * up});
        }
    }
    // Half a barrel at a time: a surface must have an outside.
    for (const int start : {0, STAVES / 2}) {
        Mesh::Grid half;
        for (const auto& row : grid) half.emplace_back(row.begin() + start, row.begin() + start + STAVES / 2 + 1);
        mesh.surface(half,
                     [](int ring, int stave) {
                         return ring == 1 || ring == 6 ? IRON : stave % 2 ? TIMBER : TIMBER_LIGHT;
                     },
                     {0, 0, BOTTOM + HEIGHT / 2});
    }
    std::vector<vec3> lid;
    for (int stave = 0; stave < STAVES; ++stave) lid.push_back(grid.back()[std::size_t(stave)] - vec3(0, 0, 1.4f));
    mesh.face(lid, DECK, {0, 0, BOTTOM});
    mesh.beam({3, 0, BOTTOM + HEIGHT - 1.4f}, {3, 0, BOTTOM + HEIGHT}, 1.5f, 1.5f, TIMBER_DARK, 6);
    model.shade();
    return model;
}

Model crate() {
    Model model;
    addCrate(model.add("crate"), {15, 15, 12}, -3, TIMBER, TIMBER_LIGHT, DECK);
    return model;
}

Model shipwreckCrate() {
    Model model;
    Mesh& mesh = model.add("crate");
    addCrate(mesh, {24, 16, 13}, -16, TERRACOTTA, TIMBER_DARK, OCHRE);
    mesh.beam({-9, 0, 9}, {12, 6, 14}, 2.4f, 1.8f, BRASS, 6);
    return model;
}

Model itemsOfferCrate() {
    Model model;
    addChest(model.add("chest"), CORAL, TERRACOTTA);
    model.shade();
    return model;
}

Model lostTreasure() {
    Model model;
    addChest(model.add("Model::CLOSED"), TIMBER, TIMBER_DARK);
    Mesh& open = model.add("Model::OPEN");
    open.box({-30, -13, -22}, {30, 13, 4}, TIMBER, TIMBER);
    open.box({-31, -14, 2}, {31, 14, 5}, BRASS, BRASS);
    open.box({-27, -10, 5}, {27, 10, 8}, OCHRE, OCHRE);
    open.box({-30, 13, 5}, {30, 18, 31}, TIMBER_DARK, TIMBER);
    model.shade();
    return model;
}

Model fishCrate() {
    Model model;
    Mesh& mesh = model.add("crate");
    constexpr float X = 150, Y = 105, Z = 85;
    for (const int side : {-1, 1}) {
        for (const float z : {0.f, 46.f}) {
            const float x = float(side) * X, y = float(side) * Y;
            mesh.box({std::min(x, x - float(side) * 10), -Y, z}, {std::max(x, x - float(side) * 10), Y, z + 38},
                     TIMBER_LIGHT, DECK);
            mesh.box({-X, std::min(y, y - float(side) * 10), z}, {X, std::max(y, y - float(side) * 10), z + 38},
                     TIMBER_LIGHT, DECK);
        }
        for (const int end : {-1, 1})
            mesh.box({float(side) * (X - 14) - 12, float(end) * (Y - 14) - 12, 0},
                     {float(side) * (X - 14) + 12, float(end) * (Y - 14) + 12, Z + 8}, TIMBER, TIMBER);
    }
    mesh.box({-X + 5, -Y + 5, 0}, {X - 5, Y - 5, 16}, TIMBER_DARK, TIMBER_DARK);
    for (int level = 1; level <= 3; ++level) {
        Mesh& filling = model.add("Model::upgrade" + std::to_string(level));
        const float top = 20 + 22 * float(level);
        filling.box({-X + 12, -Y + 12, 8}, {X - 12, Y - 12, top}, SLATE, FISH);
        for (int i = 0; i < 5 + 2 * level; ++i)
            addFish(filling, {-105 + 52 * float(i % 5), -58 + 55 * float(i / 5), top + 8}, 35 + 67 * float(i), 42);
    }
    addFishEmblem(model.add("emblem"), Z + 110);
    for (Mesh& part : model.meshes) part.place({0, 0, 0}, 0, 0.66f);
    model.shade();
    return model;
}

Model water() {
    Model model;
    model.repeat = 80;
    Mesh& mesh = model.add("water");
    mesh.face({{-1600, -1500, 0}, {1600, -1500, 0}, {1600, 500, 0}, {-1600, 500, 0}}, TIMBER, {0, 0, -1});
    return model;
}

Pixels clearWater() { return {1, 1, {0, 0, 0, 0}}; }

}  // namespace brinvale::tools
