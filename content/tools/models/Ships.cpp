#include "content/tools/models/Ships.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

namespace brinvale::tools {

namespace {

using glm::vec3;

// What several ships have

/// From one place along the ship to another, and so high above its rail.
void addDeckhouse(const Slip& slip, float from, float to, float rise, Colour walls, Colour roof) {
    const Lines& lines = slip.lines;
    const float half = std::min(lines.planks(from, 1, 1).x, lines.planks(to, 1, 1).x) * 0.58f;
    addCabin(slip.hull, {-half, lines.y(from), lines.deck(0.5f)}, {half, lines.y(to), lines.rail(to) + rise}, walls,
             roof, NAVY);
}

void addLifebuoys(const Slip& slip, float along) {
    for (const int side : {-1, 1}) {
        const vec3 middle = slip.lines.planks(along, 0.72f, side) + vec3(float(side), 0, 0);
        const auto rim = [&](int i) {
            return middle +
                   vec3(0, std::cos(0.7854f * float(i)), std::sin(0.7854f * float(i))) * slip.lines.height * 0.27f;
        };
        for (int i = 0; i < 8; ++i) slip.hull.tube(rim(i), rim(i + 1), 1.1f, 1.1f, i % 2 ? WHITE : RED, 4);
    }
}

/// A roof with four slopes.
void addRoof(Mesh& mesh, vec3 middle, vec3 size, Colour first, Colour second) {
    for (const float side : {-1.f, 1.f}) {
        Mesh::Grid slope, end;
        for (const float out : {0.f, 0.5f, 1.f}) {
            const float z = size.z * (1 - out) * (1 - out * 0.6f), half = size.y * (0.55f + 0.45f * out);
            auto& row = slope.emplace_back();
            for (int i = -3; i <= 3; ++i) row.push_back(middle + vec3(side * size.x * out, half * float(i) / 3, z));
            end.push_back({middle + vec3(-size.x * out, side * half, z), middle + vec3(size.x * out, side * half, z)});
        }
        mesh.cloth(slope, [&](int, int strip) { return strip % 2 ? second : first; });
        mesh.cloth(end, [&](int, int) { return first; });
    }
}

/// A wheel of paddles about an axle along x.
void addWheel(Mesh& mesh, vec3 axle, float radius, float width, Colour colour) {
    mesh.beam(axle - vec3(width / 2 + 1, 0, 0), axle + vec3(width / 2 + 1, 0, 0), 2, 2, IRON, 6);
    constexpr int PADDLES = 10;
    for (int i = 0; i < PADDLES; ++i) {
        const float angle = 6.2831853f * float(i) / PADDLES, next = 6.2831853f * float(i + 1) / PADDLES;
        const auto out = [&](float at, float distance) {
            return vec3(0, std::cos(at) * distance, std::sin(at) * distance);
        };
        for (const float side : {-0.5f, 0.5f}) {
            const vec3 rim = axle + vec3(side * width, 0, 0);
            mesh.tube(rim, rim + out(angle, radius), 0.6f, 0.6f, colour, 3);
            mesh.tube(rim + out(angle, radius * 0.86f), rim + out(next, radius * 0.86f), 0.7f, 0.7f, colour, 3);
        }
        const vec3 half(width / 2, 0, 0), inner = axle + out(angle, radius * 0.68f), outer = axle + out(angle, radius);
        mesh.cloth({{inner - half, inner + half}, {outer - half, outer + half}}, [](int, int) { return TIMBER_LIGHT; });
    }
}

/// A wheel on each side, where the definitions turn it, under half a drum.
void addPaddles(const Slip& slip, Colour spokes, Colour drum, Colour rays) {
    constexpr float RADIUS = 21, WIDTH = 11;
    const float beam = slip.lines.beam;
    for (const float side : {-1.f, 1.f}) {
        const float x = side * (beam / 2 + WIDTH / 2 + 1), outside = x + side * (WIDTH / 2 + 2.5f);
        addWheel(slip.model.add(side < 0 ? "wheel_left" : "wheel_right"), {x, 0, 12}, RADIUS, WIDTH, spokes);
        Mesh::Grid round, face;
        for (int i = 0; i <= 11; ++i) {
            const vec3 way(0, std::cos(3.14159f * float(i) / 11), std::sin(3.14159f * float(i) / 11));
            const vec3 rim = vec3(0, 0, 14) + way * (RADIUS + 4);
            round.push_back({rim + vec3(side * beam * 0.3f, 0, 0), rim + vec3(outside, 0, 0)});
            face.push_back({vec3(outside, 0, 14) + way * 17.f, rim + vec3(outside, 0, 0)});
        }
        slip.hull.cloth(round, [&](int, int) { return drum; });
        slip.hull.cloth(face, [&](int row, int) { return row % 2 ? rays : drum; });
    }
}

void addFunnel(Mesh& mesh, vec3 mouth, float foot, float radius, Colour colour, Colour ring) {
    const auto at = [&](float z) { return vec3(0, mouth.y - (mouth.z - z) * 0.05f, z); };
    mesh.beam(at(foot), at(mouth.z - 5), radius, radius, colour, 12);
    mesh.beam(at(mouth.z - 21), at(mouth.z - 12), radius + 0.4f, radius + 0.4f, ring, 12);
    mesh.beam(at(mouth.z - 7), at(mouth.z - 2), radius + 0.4f, radius + 1.4f, BLACK, 12);
}

void addLantern(Mesh& mesh, vec3 hook, float size, Colour colour) {
    mesh.ball(hook - vec3(0, 0, size * 1.2f), {size, size, size * 1.15f}, colour, 6);
    mesh.beam(hook, hook - vec3(0, 0, size * 2.7f), size * 0.35f, size * 0.2f, BRASS, 4);
}

// What each has of its own

constexpr vec3 STEAMER_FUNNEL{0, 31, 90}, COLLIER_FUNNEL{0, 52, 92};

void fitSloop(const Slip& slip) {
    addDeckhouse(slip, 0.56f, 0.76f, 3, CREAM, TERRACOTTA);
    addLifebuoys(slip, 0.8f);
}

void fitCutter(const Slip& slip) {
    addDeckhouse(slip, 0.66f, 0.88f, 3, CREAM, TEAL);
    addPorts(slip.hull, slip.lines, 4, true);
}

void fitBrig(const Slip& slip) { addPorts(slip.hull, slip.lines, 6, false); }

void fitSchooner(const Slip& slip) {
    addDeckhouse(slip, 0.55f, 0.7f, 4, WHITE, GREEN);
    addPorts(slip.hull, slip.lines, 7, true);
}

void fitClipper(const Slip& slip) {
    addDeckhouse(slip, 0.35f, 0.46f, 5, WHITE, TIMBER);
    addDeckhouse(slip, 0.58f, 0.7f, 5, WHITE, TIMBER);
}

void fitBarque(const Slip& slip) {
    addDeckhouse(slip, 0.54f, 0.68f, 6, CREAM, NAVY);
    addPorts(slip.hull, slip.lines, 9, true);
}

void fitSteamer(const Slip& slip) {
    const float deck = slip.lines.deck(0.5f);
    addCabin(slip.hull, {-16, -34, deck}, {16, 76, deck + 21}, WHITE, CREAM, NAVY);
    addCabin(slip.hull, {-11, -26, deck + 23}, {11, 14, deck + 37}, WHITE, TERRACOTTA, NAVY);
    addRoof(slip.hull, {0, 60, deck + 35}, {16, 16, 5}, TEAL, WHITE);
    for (const float x : {-14.f, 14.f})
        for (const float y : {46.f, 74.f}) slip.hull.beam({x, y, deck + 23}, {x, y, deck + 35}, 0.7f, 0.7f, WHITE, 4);
    addFunnel(slip.hull, STEAMER_FUNNEL, deck + 22, 7.5f, CORAL, WHITE);
    addPaddles(slip, CORAL, WHITE, TEAL);
    addLifebuoys(slip, 0.8f);
}

void fitCollier(const Slip& slip) {
    const Lines& lines = slip.lines;
    const float deck = lines.deck(0.5f);
    addCabin(slip.hull, {-15, 28, deck}, {15, 84, deck + 19}, SLATE, IRON, GLOW);
    addCabin(slip.hull, {-10, 22, deck + 21}, {10, 38, deck + 35}, STONE, RED, GLOW);
    addFunnel(slip.hull, COLLIER_FUNNEL, deck + 20, 9.5f, IRON, RED);
    addPaddles(slip, RED, IRON, RED);
    for (const float y : {-74.f, -42.f, -6.f}) {
        const float radius = lines.halfBeam(lines.along(y)) * 0.84f, top = deck + 8 + radius;
        slip.hull.beam({0, y, deck}, {0, y, top}, radius, 3, BLACK, 7);
        for (int i = 0; i < 9; ++i) {
            const float up = float(i) / 9, angle = float(i) * 2.4f, out = radius * (1 - up) * 0.8f;
            slip.hull.ball({std::cos(angle) * out, y + std::sin(angle) * out, std::lerp(deck + 7, top + 1, up)},
                           vec3(4.6f), i % 3 ? BLACK : IRON, 4);
        }
    }
    // A derrick with its bucket.
    const vec3 tip(8, -14, 82);
    slip.hull.beam({0, -58, deck + 22}, tip, 1.7f, 1.1f, OCHRE, 5);
    slip.addRope({0, -58, 92}, tip);
    slip.addRope(tip, tip - vec3(0, 0, 16));
    slip.hull.beam(tip - vec3(0, 0, 25), tip - vec3(0, 0, 16), 4, 5.5f, RED, 8);
}

void fitJunk(const Slip& slip) {
    const Lines& lines = slip.lines;
    const float floor = lines.top(0.9f) - 4;
    addCabin(slip.hull, {-10, 54, floor}, {10, 76, floor + 14}, RED, BRASS, GLOW);
    addRoof(slip.hull, {0, 65, floor + 16}, {16, 17, 10}, GREEN, TEAL);
    for (const int side : {-1, 1}) {
        // It has eyes, to find its way.
        const vec3 eye = lines.planks(0.15f, 0.62f, side), out(float(side), 0, 0);
        addDisc(slip.hull, eye + out * 1.6f, 4.6f, WHITE);
        addDisc(slip.hull, eye + out * 2.f - vec3(0, 1, 0), 2.5f, BLACK);

        vec3 post = lines.planks(0.06f, 1, side) + vec3(0, 0, 12);
        for (const float along : {0.06f, 0.28f, 0.5f, 0.72f}) {
            const vec3 rail = lines.planks(along, 1, side), next = rail + vec3(float(side) * 3, 0, 14);
            slip.hull.beam(rail, next, 0.8f, 0.6f, BRASS, 4);
            if (along > 0.1f) {
                const vec3 first = glm::mix(post, next, 0.3f) - vec3(0, 0, 2),
                           second = glm::mix(post, next, 0.7f) - vec3(0, 0, 2);
                for (const auto& [from, to] : {std::pair{post, first}, {first, second}, {second, next}})
                    slip.addRope(from, to);
                addLantern(slip.hull, first, 3.2f, GLOW);
                addLantern(slip.hull, second, 3.2f, GLOW);
            }
            post = next;
        }
    }
    const vec3 stem(0, lines.y(0), lines.top(0)), tip = stem + vec3(0, -14, 20);
    slip.hull.beam(stem, tip, 1.6f, 0.8f, BRASS, 5);
    addLantern(slip.hull, tip - vec3(0, 1, 0), 5, GLOW);
}

void fitFluyt(const Slip& slip) {
    // Its narrow deck has no room for the barrels.
    for (const int side : {-1, 1})
        for (const float along : {0.4f, 0.48f, 0.56f}) {
            const vec3 foot = slip.lines.planks(along, 0.62f, side) + vec3(float(side) * 2, 0, 0);
            slip.hull.beam(foot, foot + vec3(0, 0, 10), 4, 4, TIMBER, 8);
            for (const float z : {1.5f, 7.5f})
                slip.hull.beam(foot + vec3(0, 0, z), foot + vec3(0, 0, z + 1), 4.3f, 4.3f, IRON, 8);
        }
}

void fitCarrack(const Slip& slip) {
    for (const int side : {-1, 1})
        for (int i = 0; i < 6; ++i) {
            const vec3 out(float(side), 0, 0),
                shield = slip.lines.planks(0.3f + 0.07f * float(i), 0.9f, side) + out * 1.6f;
            addDisc(slip.hull, shield, 4.6f, i % 2 ? WHITE : RED);
            addDisc(slip.hull, shield + out * 0.4f, 1.6f, BRASS);
        }
    slip.hull.beam({0, 6, 141}, {0, 6, 149}, 4.5f, 7.5f, TIMBER_DARK, 8);  // the crow's nest
}

void fitXebec(const Slip& slip) {
    const Lines& lines = slip.lines;
    const vec3 stem = lines.planks(0, 0.8f, 1);
    slip.hull.beam(stem + vec3(0, 10, -3), stem + vec3(0, -24, 5), 3.4f, 0.7f, TEAL, 5);  // the beak
    const float floor = lines.top(0.95f);
    addRoof(slip.hull, {0, 80, floor + 9}, {12, 13, 4}, OCHRE, WHITE);
    for (const float x : {-9.f, 9.f})
        for (const float y : {70.f, 87.f})
            slip.hull.beam({x, y, floor - 5}, {x, y, floor + 9.5f}, 0.7f, 0.7f, BRASS, 4);
    addPorts(slip.hull, lines, 8, false);
}

void fitFishingBoat(const Slip& slip) {
    const float deck = slip.lines.deck(0.5f);
    addCabin(slip.hull, {-5, 9, deck}, {5, 19, deck + 8}, WHITE, TEAL, NAVY);
    // The nets and the catch lie before the mast, and floats hang over the side.
    slip.hull.box({-3.5f, -17, deck}, {3.5f, -11, deck + 5}, TIMBER_LIGHT, FISH);
    slip.hull.ball({0, 2, deck + 1}, {6, 5, 4}, GREEN);
    for (const int side : {-1, 1})
        for (const float along : {0.4f, 0.55f, 0.7f}) {
            const vec3 middle = slip.lines.planks(along, 0.66f, side), half(0, 0, 1.7f);
            slip.hull.beam(middle - half, middle + half, 1.4f, 1.4f, OCHRE, 5);
        }
}

// What comes with the levels

void addCargo(Mesh& mesh, const Lines& lines) {
    const float y = lines.y(0.29f), deck = lines.deck(0.29f), size = lines.planks(0.29f, 1, 1).x * 0.27f;
    for (const float x : {-1.9f * size, 1.9f * size}) {
        mesh.box({x - size, y - size, deck}, {x + size, y + size, deck + 2 * size}, TIMBER_LIGHT, OCHRE);
        mesh.beam({x, y + size * 2.4f, deck}, {x, y + size * 2.4f, deck + size * 2}, size * 0.8f, size * 0.8f,
                  TERRACOTTA, 8);
    }
}

/// Lanterns at the stern and a golden figure at the stem.
void addFinery(Mesh& mesh, const Lines& lines) {
    const float stern = lines.y(1), top = lines.top(1), half = lines.planks(1, 1, 1).x * 0.8f;
    for (const float x : {-half, half}) {
        mesh.tube({x, stern, top}, {x, stern + 1, top + 5}, 0.7f, 0.7f, IRON, 3);
        mesh.tube({x, stern + 1, top + 4}, {x, stern + 1, top + 9}, 1.8f, 2.4f, GLOW, 5);
        mesh.tube({x, stern + 1, top + 9}, {x, stern + 1, top + 12}, 2.8f, 0.4f, NAVY, 5);
    }
    const vec3 head(0, lines.y(0) - 4, lines.rail(0) * 0.84f);
    mesh.beam({0, lines.y(0) + 7, lines.rail(0) * 0.5f}, head, 2.6f, 1.6f, BRASS, 6);
    mesh.ball(head, vec3(2.4f), BRASS, 6);
}

}  // namespace

const std::vector<ShipPlan>& fleet() {
    using enum Mast::Rig;
    constexpr Canvas PLAIN, SNOW{WHITE, SAIL}, BANDED{SAIL, SAIL, TEAL}, BARK{TERRACOTTA, RUST},
        TANNED{TAN, TAN, MAHOGANY}, BAMBOO{RUST, TERRACOTTA}, LEAFY{CREAM, SAIL, GREEN}, STRIPED{RED, SAIL},
        LAGOON{TEAL, WHITE};
    // clang-format off
    static const std::vector<ShipPlan> ships = {
        {"SLOOP", {104, 34, 13}, {TIMBER, CREAM},
         {{-10, 102, TRIANGLE, 1, {SAIL, SAIL, CORAL}, 60}}, 1, fitSloop},
        {"CUTTER", {112, 36, 14}, {TEAL, WHITE},
         {{-10, 104, GAFF, 2, BARK, 62, 0, OCHRE}}, 2, fitCutter},
        {"BRIG", {.length = 152, .beam = 44, .height = 19, .poop = 10}, {NAVY, OCHRE},
         {{-28, 126, SQUARE, 3, BANDED}, {28, 138, SQUARE, 3, BANDED, 50, 0, TEAL}}, 1, fitBrig},
        {"SCHOONER", {176, 46, 18}, {GREEN, CREAM, TIMBER_LIGHT, KEEL, 0.1f},
         {{-44, 138, GAFF, 2, PLAIN, 42, 0.05f}, {2, 150, GAFF, 2, PLAIN, 42, 0.05f, OCHRE},
          {48, 140, GAFF, 2, PLAIN, 48, 0.05f, TEAL}}, 2, fitSchooner},
        {"STEAMER", {.length = 196, .beam = 50, .height = 19, .bowSheer = 0.5f, .sternSheer = 0.2f}, {NAVY, WHITE},
         {{-58, 106, GAFF, 1, SNOW, 26, 0.05f}}, -1, fitSteamer, STEAMER_FUNNEL},
        {"CLIPPER", {.length = 200, .beam = 40, .height = 16, .sternSheer = 0.35f, .entry = 0.55f}, {BLACK, BRASS, TIMBER_LIGHT, TERRACOTTA, 0.09f},
         {{-46, 152, SQUARE, 4, SNOW, 0, 0.06f}, {6, 170, SQUARE, 4, SNOW, 0, 0.06f, BRASS},
          {56, 144, SQUARE, 4, SNOW, 42, 0.06f}}, 3, fitClipper},
        {"BARQUE", {.length = 210, .beam = 52, .height = 22, .bowSheer = 0.5f, .sternSheer = 0.3f, .forecastle = 5, .poop = 6},
         {MAHOGANY, CREAM, TIMBER_LIGHT, BLACK, 0.07f},
         {{-54, 156, SQUARE, 3, TANNED, 0, 0, NAVY}, {4, 172, SQUARE, 3, TANNED, 0, 0, NAVY},
          {56, 148, GAFF, 2, TANNED, 54, 0, NAVY}}, 2, fitBarque},
        {"COLLIER", {.length = 212, .beam = 50, .height = 22, .bowSheer = 0.35f, .sternSheer = 0.15f, .entry = 0.26f, .forecastle = 5},
         {IRON, RED, STONE, BLACK}, {{-58, 96, BARE, 0, {}, 0, 0, RED}}, -1, fitCollier, COLLIER_FUNNEL, STONE},
        {"LANTERN_JUNK", {.length = 160, .beam = 50, .height = 18, .bowSheer = 0.9f, .sternSheer = 0.9f, .entry = 0.26f,
                          .transom = 0.8f, .poop = 11}, {RED, BRASS, BRASS, BLACK, 0.12f},
         {{-52, 104, BATTENED, 1, BAMBOO, 36, -0.08f, GLOW}, {-2, 138, BATTENED, 1, BAMBOO, 52, 0, GLOW}}, -1, fitJunk},
        {"FLUYT", {.length = 156, .beam = 62, .height = 24, .bowSheer = 0.4f, .entry = 0.28f, .transom = 0.5f,
                   .tumblehome = 0.36f, .poop = 13}, {TIMBER_LIGHT, GREEN, TIMBER_DARK},
         {{-38, 118, SQUARE, 2, LEAFY, 0, 0, GREEN}, {22, 138, SQUARE, 2, LEAFY, 0, 0, OCHRE}}, 0, fitFluyt},
        {"CARRACK", {.length = 164, .beam = 58, .height = 24, .bowSheer = 0.5f, .entry = 0.3f, .tumblehome = 0.1f,
                     .forecastle = 15, .poop = 21}, {TIMBER_DARK, OCHRE, RED, BLACK, 0.1f},
         {{-54, 120, SQUARE, 1, STRIPED, 0, 0, OCHRE}, {6, 152, SQUARE, 2, STRIPED, 0, 0, RED},
          {62, 104, LATEEN, 1, STRIPED, 28, 0, OCHRE}}, 0, fitCarrack},
        {"XEBEC", {.length = 176, .beam = 38, .height = 13, .sternSheer = 0.8f, .entry = 0.5f, .poop = 5}, {WHITE, TEAL, BRASS, NAVY},
         {{-46, 104, LATEEN, 1, LAGOON, 44, -0.16f, OCHRE}, {14, 116, LATEEN, 1, LAGOON, 50, -0.05f, OCHRE}}, -1, fitXebec},
    };
    // clang-format on
    return ships;
}

const ShipPlan& fishingBoat() {
    static const ShipPlan boat{"fishing_boat",
                               {52, 22, 7},
                               {CORAL, WHITE, TIMBER_LIGHT, NAVY},
                               {{-9, 40, Mast::GAFF, 1, {OCHRE, TAN}, 19, 0, TEAL}},
                               -1,
                               fitFishingBoat};
    return boat;
}

Model cityShip(const ShipPlan& plan, bool hasLevels, float brace) {
    Model model;
    std::vector<Sail> sails;
    const Slip slip{plan.lines, model, model.add("hull"), model.add("ropes"), sails, brace};
    addHull(slip.hull, plan.lines, plan.paint);
    for (const Mast& mast : plan.masts) addMast(slip, mast);
    if (plan.jibs >= 0) addJibs(slip, plan.masts.front(), plan.jibs, {WHITE, SAIL});
    plan.fitOut(slip);
    // Parts that show together stand side by side, which draws them in one call.
    for (Mesh Sail::*state : {&Sail::folded, &Sail::unfolded})
        for (std::size_t i = 0; i < sails.size(); ++i) {
            const Mesh& mesh = sails[i].*state;
            model.add(mesh.name + (i > 0 ? std::to_string(i + 1) : "")).add(mesh);
        }
    if (hasLevels) {
        addCargo(model.add("Model::upgrade1"), plan.lines);
        addFinery(model.add("Model::upgrade2"), plan.lines);
    }
    model.shade();
    // A rope is thinner than a pixel: its lit side and its dark one would fray into dots.
    for (Mesh::Corner& corner : slip.ropes.corners) corner.normal = {0, 0, 1}, corner.light = 1;
    return model;
}

Model mapShip(const ShipPlan& plan, const Model& ship) {
    Model small;
    small.add("ship").add(ship.joined({"ropes", "Model::"}));
    Mesh& sails = small.add("Model::unfolded");
    for (const Mesh& part : ship.meshes)
        if (part.name.starts_with(sails.name)) sails.add(part);
    for (Mesh& part : small.meshes) {
        // The map has no plane of water to hide a keel.
        for (Mesh::Corner& corner : part.corners) corner.position.z = std::max(corner.position.z, 0.f);
        part.place({0, 0, 0}, 0, (33 + plan.lines.length / 10) / plan.lines.length);
    }
    return small;
}

Mesh posedShip(const ShipPlan& plan, const Model& ship, bool isUnderWay) {
    Mesh posed = ship.joined({isUnderWay ? "Model::folded" : "Model::unfolded"});
    const float size = plan.lines.length / 100;
    constexpr int WAVES = 15;
    for (int i = 0; i <= WAVES; ++i) {
        const float along = float(i) / WAVES, bow = isUnderWay ? std::max(1 - along * 5, 0.f) : 0;
        const float swell = 1.6f + 0.6f * std::sin(float(i) * 2.3f) + 2 * bow;
        posed.ball(plan.lines.planks(along, 0, 1) + vec3(size, 0, 0), vec3(2.6f, 5, swell) * size, WHITE, 12);
    }
    for (int i = 0; plan.funnel && i < 7; ++i) {
        const float drift = float(i);
        posed.ball(
            *plan.funnel + vec3(0, drift * drift * 0.7f + drift * 5, 4 + std::sqrt(drift) * 9 + float(i % 2) * 3),
            vec3(5 + drift * 1.2f), plan.smoke, 16);
    }
    return posed;
}

}  // namespace brinvale::tools
