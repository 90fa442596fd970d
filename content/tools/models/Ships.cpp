#include "content/tools/models/Ships.h"

#include <cmath>

namespace brinvale::tools {

namespace {

using glm::vec3;

constexpr float DRAUGHT = 0.55f;  // of the height above the water

/// The lines of a hull: how wide and how high it is between the stem (0) and the stern (1).
struct Lines {
    float length, beam, height;

    float y(float along) const { return (along - 0.5f) * length; }
    float along(float y) const { return y / length + 0.5f; }
    float halfBeam(float along) const {
        const float bow = std::min(along / 0.42f, 1.f), stern = std::max((along - 0.6f) / 0.4f, 0.f);
        return beam / 2 * (0.04f + 0.96f * (1 - std::pow(1 - bow, 2.1f))) * (1 - 0.3f * stern * stern);
    }
    float rail(float along) const {
        const float bow = std::max(1 - along / 0.45f, 0.f), stern = std::max((along - 0.55f) / 0.45f, 0.f);
        return height * (1 + 0.75f * bow * bow + 0.5f * stern * stern);
    }
    float deck(float along) const { return rail(along) - height * 0.28f; }
};

void addHull(Mesh& mesh, const Lines& lines, const ShipPlan& plan) {
    constexpr int STATIONS = 16;
    struct Strip {
        float width, height;  // of the beam there, and of the rail; below the water of the draught
        Colour colour;        // up to the next one
    };
    const Strip strips[] = {
        {0.10f, -1.0f, plan.bottom}, {0.62f, -0.62f, plan.bottom}, {0.90f, 0.0f, plan.bottom},
        {0.94f, 0.16f, CREAM},       {0.95f, 0.25f, plan.hull},    {1.0f, 0.62f, plan.stripe},
        {1.0f, 0.76f, plan.hull},    {0.98f, 1.0f, TIMBER_LIGHT},  {0.88f, 1.0f, TIMBER_DARK},
    };
    const auto point = [&](float along, const Strip& strip, int side) {
        // The stem leans forward and the stern back.
        const float lean = (1 - strip.height) * (along < 0.5f ? 1.f : -0.6f) * lines.height * 0.55f *
                           std::pow(std::abs(along - 0.5f) * 2, 6.f);
        const float z = strip.height * (strip.height < 0 ? lines.height * DRAUGHT : lines.rail(along));
        return vec3(float(side) * lines.halfBeam(along) * strip.width, lines.y(along) + lean, z);
    };
    for (const int side : {-1, 1}) {
        for (std::size_t strip = 0; strip + 1 < std::size(strips); ++strip) {
            Mesh::Grid grid;
            for (int i = 0; i <= STATIONS; ++i) {
                const float along = float(i) / STATIONS;
                grid.push_back({point(along, strips[strip], side), point(along, strips[strip + 1], side)});
            }
            const bool isRail = strip + 2 == std::size(strips);
            mesh.surface(grid, [&](int, int) { return strips[strip].colour; }, {0, 0, isRail ? -1e3f : 10.f});
        }
        Mesh::Grid bulwark;
        for (int i = 0; i <= STATIONS; ++i) {
            const float along = float(i) / STATIONS, x = float(side) * lines.halfBeam(along) * 0.88f;
            bulwark.push_back({{x, lines.y(along), lines.rail(along)}, {x, lines.y(along), lines.deck(along)}});
        }
        mesh.surface(bulwark, [](int, int) { return TIMBER; }, {float(side) * 1e3f, 0, 0});
    }

    constexpr int PLANKS = 8;
    Mesh::Grid deck;
    for (int i = 0; i <= STATIONS; ++i) {
        const float along = float(i) / STATIONS, half = lines.halfBeam(along) * 0.88f;
        auto& row = deck.emplace_back();
        for (int plank = 0; plank <= PLANKS; ++plank)
            row.push_back({half * (2 * float(plank) / PLANKS - 1), lines.y(along), lines.deck(along)});
    }
    mesh.surface(deck, [](int, int plank) { return plank % 2 ? DECK : DECK_SEAM; }, {0, 0, -1e3f});

    // The stern is closed by planks of its own, with the cabin's windows.
    std::vector<vec3> stern;
    for (const auto& strip : strips)
        if (&strip != std::end(strips) - 1) stern.push_back(point(1, strip, 1));
    for (std::size_t i = stern.size(); i-- > 0;) stern.push_back(vec3(-stern[i].x, stern[i].y, stern[i].z));
    mesh.face(stern, plan.hull, {0, 0, 0});
    const float half = lines.halfBeam(1), top = lines.rail(1), y = lines.y(1) + 0.4f;
    mesh.face({{-half * 0.9f, y, top * 0.78f},
               {half * 0.9f, y, top * 0.78f},
               {half * 0.9f, y, top * 0.9f},
               {-half * 0.9f, y, top * 0.9f}},
              BRASS, {0, 0, 0});
    for (const float x : {-0.55f, 0.f, 0.55f})
        mesh.face({{half * (x - 0.16f), y, top * 0.5f},
                   {half * (x + 0.16f), y, top * 0.5f},
                   {half * (x + 0.16f), y, top * 0.7f},
                   {half * (x - 0.16f), y, top * 0.7f}},
                  OCHRE, {0, 0, 0});
    mesh.box({-0.9f, lines.y(1) - 1, -lines.height * DRAUGHT}, {0.9f, lines.y(1) + 5, top * 0.5f}, TIMBER_DARK,
             TIMBER_DARK);
}

/// The line of foam where the hull meets the water.
void addFoam(Mesh& mesh, const Lines& lines) {
    constexpr int STEPS = 26;
    for (const int side : {-1, 1}) {
        Mesh::Grid foam;
        for (int i = 0; i <= STEPS; ++i) {
            const float along = float(i) / STEPS, half = lines.halfBeam(along) * 0.9f;
            const float width = 1.6f + 0.9f * std::sin(float(i) * 2.1f) + 2.5f * along * along;
            const float y = lines.y(along) + (along < 0.5f ? 1.f : -0.6f) * lines.height * 0.5f *
                                                 std::pow(std::abs(along - 0.5f) * 2, 6.f);
            foam.push_back({{float(side) * half, y, 1.6f}, {float(side) * (half + width), y, 1.6f}});
        }
        mesh.surface(foam, [](int, int) { return FOAM; }, {0, 0, -1e3f});
    }
}

/// A low house with a lighter roof that reaches over its walls.
void addCabin(Mesh& mesh, vec3 low, vec3 high, Colour walls, Colour roof) {
    mesh.box(low, high, walls, walls);
    mesh.box({low.x - 1.5f, low.y - 1.5f, high.z}, {high.x + 1.5f, high.y + 1.5f, high.z + 2}, roof, roof);
    const float middle = (low.z + high.z) / 2, size = (high.z - low.z) * 0.24f;
    for (const int side : {-1, 1}) {
        const float x = (side < 0 ? low.x : high.x) + float(side) * 0.3f;
        for (float y = low.y + 5; y < high.y - 3; y += 8)
            mesh.face({{x, y - size, middle - size},
                       {x, y + size, middle - size},
                       {x, y + size, middle + size},
                       {x, y - size, middle + size}},
                      WINDOW, {0, y, middle});
    }
    const float y = high.y + 0.3f;
    mesh.face({{-2.5f, y, low.z}, {2.5f, y, low.z}, {2.5f, y, high.z - 1.5f}, {-2.5f, y, high.z - 1.5f}}, TIMBER_DARK,
              {0, low.y, middle});
}

/// A sail between four corners that the wind fills.
void addSail(Mesh& mesh, vec3 topLeft, vec3 topRight, vec3 bottomRight, vec3 bottomLeft, vec3 wind, Colour seam) {
    constexpr int ROWS = 6, COLUMNS = 6;
    Mesh::Grid grid;
    for (int row = 0; row <= ROWS; ++row) {
        auto& points = grid.emplace_back();
        const float down = float(row) / ROWS;
        for (int column = 0; column <= COLUMNS; ++column) {
            const float across = float(column) / COLUMNS;
            const vec3 top = topLeft + (topRight - topLeft) * across;
            const vec3 bottom = bottomLeft + (bottomRight - bottomLeft) * across;
            const float belly = std::sin(3.14159f * across) * std::sin(3.14159f * (0.12f + 0.8f * down));
            // The lower edge is cut in an arc.
            const vec3 arc(0, 0, down * std::sin(3.14159f * across) * 0.07f * (topLeft.z - bottomLeft.z));
            points.push_back(top + (bottom - top) * down + wind * belly + arc);
        }
    }
    mesh.cloth(grid, [&](int, int column) { return column % 2 ? seam : SAIL; });
}

void addRope(Mesh& mesh, vec3 from, vec3 to) { mesh.beam(from, to, 0.45f, 0.45f, ROPE, 3); }

void addPennant(Mesh& mesh, vec3 top, Colour colour) {
    Mesh::Grid grid;
    for (int i = 0; i <= 5; ++i) {
        const float along = float(i) / 5, half = 3.6f * (1 - along * 0.85f), wave = std::sin(along * 6) * 1.6f;
        grid.push_back({top + vec3(wave, along * 20, half - 3), top + vec3(wave, along * 20, -half - 3)});
    }
    mesh.cloth(grid, [&](int, int) { return colour; });
}

struct Rig {
    Mesh &hull, &folded, &unfolded;
    const Lines& lines;
};

/// Two or three square sails, each on its yard.
void addYards(const Rig& rig, const ShipPlan::Mast& mast, float foot) {
    const int count = mast.height > 105 ? 3 : 2;
    const float step = (mast.height - foot - 8) / float(count);
    for (int i = 0; i < count; ++i) {
        const float z = foot + 6 + step * float(i + 1), half = rig.lines.beam * (0.86f - 0.17f * float(i));
        const float below = rig.lines.beam * (0.86f - 0.17f * float(i - 1)) * 0.96f, y = mast.y - 2.5f;
        rig.hull.beam({0, y, z}, {half + 2, y, z}, 1.3f, 0.8f, TIMBER_DARK, 5);
        rig.hull.beam({0, y, z}, {-half - 2, y, z}, 1.3f, 0.8f, TIMBER_DARK, 5);
        addSail(rig.unfolded, {-half, y, z - 1}, {half, y, z - 1}, {below, y, z - step + 4}, {-below, y, z - step + 4},
                {0, -step * 0.34f, 0}, mast.seam);
        // Rolled up below the yard, and tied.
        for (const int side : {-1, 1}) {
            rig.folded.beam({0, y - 0.6f, z - 2.6f}, {float(side) * half, y - 0.6f, z - 2}, 2.9f, 1.7f, SAIL, 7);
            for (const float place : {0.3f, 0.7f}) {
                const float x = float(side) * half * place;
                rig.folded.beam({x - 0.7f, y - 0.6f, z - 2.4f}, {x + 0.7f, y - 0.6f, z - 2.4f}, 3.1f - place,
                                3.1f - place, ROPE, 7);
            }
        }
    }
}

/// One large sail behind the mast, between a boom and a gaff.
void addGaff(const Rig& rig, const ShipPlan::Mast& mast, float foot, float reach) {
    const float low = foot + 9, high = mast.height * 0.74f, peak = mast.height * 0.93f;
    const vec3 tack(0, mast.y + 2, low), clew(0, mast.y + reach, low + 3), throat(0, mast.y + 2, high),
        tip(0, mast.y + reach * 0.72f, peak);
    rig.hull.beam(tack, clew, 1.3f, 0.9f, TIMBER_DARK, 5);
    rig.unfolded.beam(throat, tip, 1.2f, 0.8f, TIMBER_DARK, 5);
    addSail(rig.unfolded, throat, tip, clew + vec3(0, -2, 1.5f), tack + vec3(0, 0, 1.5f), {reach * 0.2f, 0, 0},
            mast.seam);
    rig.folded.beam(tack + vec3(0, 0, 3), clew + vec3(0, -3, 2.4f), 3.4f, 2, SAIL, 7);
    rig.folded.beam(tack + vec3(0, 0, 6), clew + vec3(0, -reach * 0.25f, 5), 1.1f, 0.8f, TIMBER_DARK, 5);
    for (const float place : {0.25f, 0.5f, 0.75f}) {
        const vec3 at = tack + vec3(0, 0, 2.8f) + (clew - tack) * place;
        rig.folded.beam(at - vec3(0, 0.7f, 0), at + vec3(0, 0.7f, 0), 3.6f - place, 3.6f - place, ROPE, 7);
    }
}

/// A three-cornered sail on the stay from the bowsprit to the first mast.
void addJib(const Rig& rig, vec3 tip, vec3 mastHead, float foot, Colour seam) {
    addRope(rig.hull, tip, mastHead);
    const vec3 tack = tip + (mastHead - tip) * 0.08f, head = tip + (mastHead - tip) * 0.86f;
    const vec3 clew(rig.lines.beam * 0.22f, mastHead.y - 9, foot + 9);
    constexpr int ROWS = 6;
    Mesh::Grid grid;
    for (int row = 0; row <= ROWS; ++row) {
        const float down = float(row) / ROWS;
        auto& points = grid.emplace_back();
        for (int column = 0; column <= 4; ++column) {
            const float across = float(column) / 4;
            const vec3 luff = head + (tack - head) * down, leech = head + (clew - head) * down;
            points.push_back(luff + (leech - luff) * across +
                             vec3(rig.lines.beam * 0.22f * std::sin(3.14159f * across) * down, 0, 0));
        }
    }
    rig.unfolded.cloth(grid, [&](int row, int) { return row % 2 ? seam : SAIL; });
    const vec3 stem(0, rig.lines.y(0) + 4, rig.lines.rail(0) + 2);
    rig.folded.beam(tip + vec3(0, 2, 2), stem, 1.1f, 2, SAIL, 6);
}

void addMasts(const Rig& rig, const ShipPlan& plan) {
    const Lines& lines = rig.lines;
    for (std::size_t i = 0; i < plan.masts.size(); ++i) {
        const auto& mast = plan.masts[i];
        const float foot = lines.deck(lines.along(mast.y));
        rig.hull.beam({0, mast.y, foot - 1}, {0, mast.y, mast.height}, 2.4f, 1.1f, TIMBER, 7);
        rig.hull.beam({0, mast.y, mast.height * 0.66f}, {0, mast.y, mast.height * 0.66f + 3}, 3.4f, 4, TIMBER_DARK, 7);
        // The last sail reaches over the stern, but never into the smoke.
        const float end = plan.hasPaddles ? -10 : lines.length * 0.53f;
        const float next = i + 1 < plan.masts.size() ? plan.masts[i + 1].y - 4 : end;
        if (mast.hasYards)
            addYards(rig, mast, foot);
        else
            addGaff(rig, mast, foot, next - mast.y);
        for (const int side : {-1, 1})
            for (const float back : {2.f, 9.f}) {
                const float along = lines.along(mast.y + back);
                addRope(rig.hull, {float(side) * lines.halfBeam(along) * 0.97f, mast.y + back, lines.rail(along)},
                        {0, mast.y, mast.height * 0.67f});
            }
        addPennant(rig.hull, {0, mast.y, mast.height + 3}, i ? TEAL : CORAL);
        rig.hull.beam({0, mast.y, mast.height}, {0, mast.y, mast.height + 4}, 0.6f, 0.6f, BRASS, 5);
    }

    const float bow = lines.y(0), top = lines.rail(0);
    const vec3 tip(0, bow - lines.length * 0.17f, top + lines.length * 0.075f);
    rig.hull.beam({0, bow + 8, top - 1}, tip, 1.8f, 0.8f, TIMBER, 6);
    const auto& first = plan.masts.front();
    addJib(rig, tip, {0, first.y, first.height * 0.9f}, lines.deck(lines.along(first.y)), first.seam);
}

/// A wheel of paddles about an axle along x.
void addWheel(Mesh& mesh, vec3 axle, float radius, float width) {
    mesh.beam(axle - vec3(width / 2 + 1, 0, 0), axle + vec3(width / 2 + 1, 0, 0), 2, 2, IRON, 6);
    constexpr int PADDLES = 10;
    for (int i = 0; i < PADDLES; ++i) {
        const float angle = 6.2831853f * float(i) / PADDLES, next = 6.2831853f * float(i + 1) / PADDLES;
        const auto out = [&](float at, float distance) {
            return vec3(0, std::cos(at) * distance, std::sin(at) * distance);
        };
        for (const float side : {-0.5f, 0.5f}) {
            const vec3 rim = axle + vec3(side * width, 0, 0);
            mesh.beam(rim, rim + out(angle, radius), 0.6f, 0.6f, CORAL, 3);
            mesh.beam(rim + out(angle, radius * 0.86f), rim + out(next, radius * 0.86f), 0.7f, 0.7f, CORAL, 3);
        }
        const vec3 half(width / 2, 0, 0), inner = axle + out(angle, radius * 0.68f), outer = axle + out(angle, radius);
        mesh.cloth({{inner - half, inner + half}, {outer - half, outer + half}}, [](int, int) { return TIMBER_LIGHT; });
    }
}

/// A steamship's middle: the funnel, the bridge and the boxes over the wheels.
void addSteam(Model& model, Mesh& hull, const Lines& lines) {
    const float deck = lines.deck(0.6f), rail = lines.rail(0.5f);
    addCabin(hull, {-14, -6, deck}, {14, 50, deck + 15}, WHITE, CREAM);
    addCabin(hull, {-9, -2, deck + 17}, {9, 14, deck + 28}, WHITE, TERRACOTTA);
    hull.beam({0, 29, deck + 16}, {0, 31, 84}, 7, 6.2f, CORAL, 12);
    hull.beam({0, 30.4f, 70}, {0, 30.7f, 76}, 6.9f, 6.8f, CREAM, 12);
    hull.beam({0, 31, 84}, {0, 31.1f, 88}, 7, 7, NAVY, 12);

    const float radius = 21, width = 11;
    for (const int side : {-1, 1}) {
        const float x = float(side) * (lines.beam / 2 + width / 2 + 1);
        addWheel(model.add(side < 0 ? "wheel_left" : "wheel_right"), {x, 0, 12}, radius, width);
        // Half a drum over each wheel, open below.
        Mesh::Grid drum, face;
        for (int i = 0; i <= 10; ++i) {
            const float angle = 3.14159f * float(i) / 10;
            const vec3 rim(0, std::cos(angle) * (radius + 4), 14 + std::sin(angle) * (radius + 4));
            const float outside = x + float(side) * (width / 2 + 2.5f);
            drum.push_back({rim + vec3(float(side) * lines.beam * 0.46f, 0, 0), rim + vec3(outside, 0, 0)});
            face.push_back({vec3(outside, std::cos(angle) * 13, 14 + std::sin(angle) * 13), rim + vec3(outside, 0, 0)});
        }
        hull.surface(drum, [](int row, int) { return row % 2 ? WHITE : CREAM; }, {x, 0, 0});
        hull.surface(face, [](int row, int) { return row % 2 ? TEAL : WHITE; }, {0, 0, 14});
        hull.box({std::min(x, 0.f), -radius - 6, rail - 3}, {std::max(x, 0.f), -radius - 3, rail}, TIMBER,
                 TIMBER_LIGHT);
        hull.box({std::min(x, 0.f), radius + 3, rail - 3}, {std::max(x, 0.f), radius + 6, rail}, TIMBER, TIMBER_LIGHT);
    }
}

void addCargo(Mesh& mesh, const Lines& lines, float y, int level) {
    const float deck = lines.deck(lines.along(y)), size = lines.beam * 0.13f;
    if (level == 1) {
        for (const int side : {-1, 1}) {
            const float x = float(side) * lines.beam * 0.24f;
            mesh.box({x - size, y - size, deck}, {x + size, y + size, deck + 2 * size}, TIMBER_LIGHT, OCHRE);
            mesh.beam({x, y + size * 2.4f, deck}, {x, y + size * 2.4f, deck + size * 2}, size * 0.8f, size * 0.8f,
                      TERRACOTTA, 8);
        }
        return;
    }
    // The oldest ships carry lanterns at the stern and a golden figure at the stem.
    const float stern = lines.y(1), top = lines.rail(1), half = lines.halfBeam(1) * 0.8f;
    for (const float x : {-half, half}) {
        mesh.beam({x, stern, top}, {x, stern + 1, top + 8}, 0.7f, 0.7f, IRON, 5);
        mesh.beam({x, stern + 1, top + 7}, {x, stern + 1, top + 13}, 2.2f, 2.8f, BRASS, 6);
        mesh.beam({x, stern + 1, top + 13}, {x, stern + 1, top + 16}, 3, 0.4f, NAVY, 6);
    }
    mesh.beam({0, lines.y(0) + 6, lines.rail(0) * 0.6f}, {0, lines.y(0) - 6, lines.rail(0) * 0.9f}, 2.8f, 1.2f, BRASS,
              6);
}

}  // namespace

const std::vector<ShipPlan>& fleet() {
    static const std::vector<ShipPlan> ships = {
        {"SLOOP", 108, 34, 13, TIMBER, CREAM, KEEL, {{-12, 98, false, SAIL_SEAM}}},
        {"CUTTER", 112, 36, 13, TEAL, WHITE, KEEL, {{-14, 100, false, CORAL}}},
        {"BRIG", 152, 44, 17, NAVY, OCHRE, KEEL, {{-30, 126, true, SAIL_SEAM}, {28, 134, true, SAIL_SEAM}}},
        {"SCHOONER",
         176,
         46,
         18,
         GREEN,
         CREAM,
         KEEL,
         {{-44, 142, true, SAIL_SEAM}, {6, 152, false, SAIL_SEAM}, {50, 138, false, SAIL_SEAM}}},
        {"STEAMER", 196, 50, 19, NAVY, WHITE, KEEL, {{-58, 112, false, SAIL_SEAM}}, true},
        {"CLIPPER",
         200,
         42,
         17,
         SLATE,
         BRASS,
         KEEL,
         {{-52, 150, true, SAIL}, {2, 164, true, SAIL}, {54, 140, true, SAIL}}},
        {"BARQUE",
         210,
         52,
         20,
         TERRACOTTA,
         CREAM,
         KEEL,
         {{-56, 156, true, SAIL_SEAM}, {2, 170, true, SAIL_SEAM}, {58, 136, false, SAIL_SEAM}}},
        {"COLLIER", 212, 50, 19, IRON, CORAL, KEEL, {{-66, 104, false, SLATE}}, true},
        {"LANTERN_JUNK",
         160,
         48,
         19,
         CORAL,
         BRASS,
         KEEL,
         {{-36, 132, false, TERRACOTTA}, {24, 118, false, TERRACOTTA}}},
        {"FLUYT", 160, 52, 19, TIMBER_LIGHT, GREEN, KEEL, {{-32, 124, true, CREAM}, {26, 132, true, CREAM}}},
        {"CARRACK",
         168,
         56,
         23,
         TIMBER_DARK,
         OCHRE,
         KEEL,
         {{-42, 118, true, CORAL}, {4, 146, true, CORAL}, {48, 104, false, CORAL}}},
        {"XEBEC", 176, 40, 15, WHITE, TEAL, KEEL, {{-40, 138, false, TEAL}, {22, 128, false, TEAL}}},
    };
    return ships;
}

Model cityShip(const ShipPlan& plan) {
    const Lines lines{plan.length, plan.beam, plan.height};
    Model model;
    model.meshes.reserve(8);  // the parts refer to each other while they grow
    Mesh& hull = model.add("hull");
    Mesh& folded = model.add("Model::folded");
    Mesh& unfolded = model.add("Model::unfolded");
    addHull(hull, lines, plan);
    addFoam(hull, lines);
    addMasts({hull, folded, unfolded, lines}, plan);
    if (plan.hasPaddles) {
        addSteam(model, hull, lines);
    } else {
        const float stern = lines.y(0.76f), deck = lines.deck(0.84f), half = lines.halfBeam(0.9f) * 0.62f;
        addCabin(hull, {-half, stern, deck - 2}, {half, lines.y(0.92f), deck + plan.height * 0.62f}, CREAM,
                 plan.stripe);
    }
    addCargo(model.add("Model::upgrade1"), lines, lines.y(0.29f), 1);
    addCargo(model.add("Model::upgrade2"), lines, 0, 2);
    model.shade();
    return model;
}

Model mapShip(const ShipPlan& plan, const Model& ship) {
    Model small;
    small.meshes.push_back(ship.joined({"Model::folded", "Model::upgrade"}));
    small.meshes.back().place({0, 0, 0}, 0, 44 / plan.length);
    return small;
}

Model fishingBoat() {
    const ShipPlan plan{"", 52, 22, 7, CORAL, WHITE, NAVY, {}};
    const Lines lines{plan.length, plan.beam, plan.height};
    Model model;
    model.meshes.reserve(8);
    Mesh& hull = model.add("hull");
    Mesh& folded = model.add("Model::folded");
    Mesh& unfolded = model.add("Model::unfolded");
    addHull(hull, lines, plan);
    addFoam(hull, lines);
    const float deck = lines.deck(0.5f);
    addCabin(hull, {-5, 6, deck}, {5, 17, deck + 10}, WHITE, TEAL);
    hull.beam({0, -4, deck}, {0, -4, 42}, 1.2f, 0.7f, TIMBER, 6);
    addPennant(hull, {0, -4, 44}, OCHRE);

    hull.beam({0, -3, deck + 6}, {0, 5, deck + 13}, 0.8f, 0.5f, TIMBER_DARK, 5);
    addSail(unfolded, {0, -3, 38}, {0, 1, 37}, {0, 21, 21}, {0, -3, 15}, {5, 0, 0}, OCHRE);
    folded.beam({0, -2, 14}, {0, -3, 35}, 1.9f, 1.1f, SAIL, 6);
    // The nets and the catch lie before the mast.
    hull.box({-4, -14, deck}, {4, -8, deck + 3.5f}, TIMBER_LIGHT, FISH);
    hull.beam({-3, -17, deck + 1}, {3, -17, deck + 1}, 2, 2, GREEN, 7);
    model.shade();
    return model;
}

}  // namespace brinvale::tools
