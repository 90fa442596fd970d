#include "Kit.h"

namespace brinvale::tools {

namespace {

Vec sunk(Vec q, double by) { return q - UP * by; }

/// The corners are both ends of the eave, then the top. Every tile has its own tone; rows get lighter upwards.
Plane slope(Picture& p, const Corners& corners, Colour colour, double tile = 7.5) {
    const Vec origin = corners[0], across = unit(corners[1] - origin);
    Vec normal = unit(cross(across, corners[3] - origin));
    const Vec up = cross(normal, across);
    if (normal.z < 0) normal = normal * -1;
    if (!facesUs(normal)) return {origin, normal};

    Face f{p, origin, across, up, normal};
    for (const Vec& q : corners) f.outline.push_back({dot(q - origin, across), dot(q - origin, up)});
    f.polygon(f.outline, Paint(tone(colour, -.2)).seamed());
    const Area area = areaOf(f.outline);
    const double high = f.outline[3].y, rise = high / partsOf(high, tile * .92);
    int row = 0;
    for (const double t : steps(0, high, rise)) {
        for (const double s : steps(area.left - tile * (row++ % 2) / 2, area.right, tile)) {
            const double k = p.any(.07) + .13 * t / high - .04 + (p.chance(1 / 7.) ? p.pick<double>({.14, -.13}) : 0);
            const Outline shape{{s, t + rise + 2},        {s, t + 1.7},
                                {s + tile * .22, t},      {s + tile * .78, t},
                                {s + tile - .3, t + 1.7}, {s + tile - .3, t + rise + 2}};
            f.polygon(moved(shape, {0, -1.3}), tone(colour, -.3));
            f.polygon(shape, tone(colour, k));
        }
    }
    if (p.isWinter()) f.rect(area.left, high * .22, area.width(), high, Paint(SNOW, .9).shining());
    return {origin, normal};
}

void gableEnd(Picture& p, Axis axis, const Outline& outline, double rise, std::string_view bays) {
    const Picture::Block b = p.block;
    const double width = outline.back().x;
    const Face f = upright(p, axis == Axis::U ? Side::RIGHT : Side::LEFT,
                           {b.u + (axis == Axis::U ? b.du : 0), b.v + b.dv, b.z + b.h}, outline);
    surface(f, width, rise, b.wall == Wall::TIMBER || b.wall == Wall::PLASTER ? Wall::FLAT : b.wall, b.colour);
    if (b.wall == Wall::TIMBER) {
        const auto bar = [&](double s0, double t0, double s1, double t1) {
            f.bar({s0 * width, t0}, {s1 * width, t1}, 2, BEAM);
        };
        for (const double t : {1., rise * .62}) bar(0, t, 1, t);
        bar(.5, bays.empty() ? 0 : rise * .62, .5, rise);
        for (const double side : {-1, 1}) {
            bar(.5 + side * .2, 0, .5 + side * .2, rise);
            bar(.5 + side * .2, 0, .5 + side * .38, rise * .4);
        }
    }
    openings(f, width, rise * .72, bays, b.trim);
    for (const double size : {5, 10, 14})
        for (std::size_t i = 1; i < outline.size(); ++i) f.bar(outline[i - 1], outline[i], size, {INK, .08});
}

/// Covers the last block; the ridge runs along the axis. A knee breaks each slope in two, as on a barn.
void gable(Picture& p, Axis axis, double rise, Colour colour, std::string_view end, double over, bool knee,
           Colour board) {
    const Picture::Block b = p.block;
    const bool isU = axis == Axis::U;
    const double start = isU ? b.u : b.v, wall = start + (isU ? b.du : b.dv);
    const double side = isU ? b.v : b.u, width = isU ? b.dv : b.du;
    const double front = wall + over, back = start - over * .6;
    const auto at = [&](double along, Point q) { return isU ? Vec{along, q.x, q.y} : Vec{q.x, along, q.y}; };

    Outline outline{{0, 0}, {width / 2, rise}, {width, 0}};
    if (knee) outline = {{0, 0}, {width * .17, rise * .66}, {width / 2, rise}, {width * .83, rise * .66}, {width, 0}};
    const double pitch = outline[1].y / outline[1].x, drop = std::min(over * pitch, 5.);
    Outline profile = outline;
    profile.front() = {-drop / pitch, -drop};
    profile.back() = {width + drop / pitch, -drop};
    profile = moved(profile, {side, b.z + b.h + 2});

    Corners solid;
    for (const Point& q : profile) solid.insert(solid.end(), {at(front, q), at(back, q)});
    p.shadow(solid);
    gableEnd(p, axis, outline, rise, end);

    Picture::Roof roof;
    const std::size_t slopes = profile.size() - 1;
    for (std::size_t i = 0; i < slopes; ++i) {
        const bool isBehind = 2 * i < slopes;
        const Point low = profile[isBehind ? i : i + 1], high = profile[isBehind ? i + 1 : i];
        const Corners corners{at(back, low), at(front, low), at(front, high), at(back, high)};
        if (isBehind) p.polygon({at(wall, low), corners[1], corners[2], at(wall, high)}, tone(BEAM, -.45));
        roof.planes.insert(roof.planes.begin(), slope(p, corners, colour, width > 28 ? 7.5 : 5.5));
        roof.front = project(corners);
    }
    const double thick = width > 28 ? 3.4 : 2.2;
    for (std::size_t i = 0; i < slopes; ++i) {
        const Vec a = at(front, profile[i]), c = at(front, profile[i + 1]);
        p.facet({a, c, sunk(c, thick * 1.25), sunk(a, thick * 1.25)}, board);
        p.polygon({a, c, at(front - 2, profile[i + 1]), at(front - 2, profile[i])}, tone(colour, .25));
    }
    const Vec a = at(back, profile.back()), c = at(front, profile.back());
    p.facet({a, c, sunk(c, thick * .7), sunk(a, thick * .7)}, tone(colour, -.4));
    const Point top = profile[slopes / 2] + Point{-.5, 1.6}, foot = profile[slopes / 2] + Point{2, -1};
    for (const double from : steps(back, front, 6)) {
        const double to = std::min(from + 5.6, front);
        p.polygon({at(from, top), at(to, top), at(to, foot), at(from, foot)}, tone(colour, p.any(.2, .36)));
    }
    if (p.isJoined) return;
    roof.planes.push_back({at(0, {side + width, 0}), at(0, {1, 0})});
    roof.planes.push_back({at(wall, {}), at(1, {})});
    p.roof = roof;
}

/// One slope on two posts.
void leanto(Picture& p, double u, double v, double du, double dv, double low, double high, Colour colour, Side falls) {
    const double z0 = p.ground + low, z1 = p.ground + high;
    const Corners c = falls == Side::LEFT ? Corners{{u, v + dv, z0}, {u + du, v + dv, z0}, {u + du, v, z1}, {u, v, z1}}
                                          : Corners{{u + du, v, z0}, {u + du, v + dv, z0}, {u, v + dv, z1}, {u, v, z1}};
    p.shadow({c[0], c[1], c[2], c[3], {u, v, p.ground + 2}});
    for (const int i : {0, 1}) box(p, std::max(u + 1, c[i].u - 5), std::max(v + 1, c[i].v - 5), 3, 3, low, BEAM);
    slope(p, c, colour);
    for (const int i : {0, 1}) p.facet({c[i], c[i + 1], sunk(c[i + 1], 3), sunk(c[i], 3)}, BEAM);
}

/// The point is the middle of the foot of its front.
void dormer(Picture& p, double u, double v, double z, Axis axis, Colour colour, std::string_view bay) {
    constexpr double SIZE = 16, DEPTH = 24;
    const Picture::Block main = p.block;
    const Picture::Roof roof = p.roof;
    p.roof.planes.resize(1);  // only the front slope, or it comes out again behind the ridge
    if (axis == Axis::V) block(p, u - SIZE / 2, v - DEPTH, SIZE, DEPTH, 15, Wall::FLAT, CREAM, z);
    if (axis == Axis::U) block(p, u - DEPTH, v - SIZE / 2, DEPTH, SIZE, 15, Wall::FLAT, CREAM, z);
    window(upright(p, axis == Axis::V ? Side::LEFT : Side::RIGHT, {u, v, z}), 0, 4, 7, 9, bay == "l" ? 'l' : 'w');
    gable(p, axis, SIZE * .55, colour, "", 2.5, false, WHITE);
    p.block = main;
    p.roof = roof;
}

void chimney(Picture& p, double u, double v, double z, double h, double size) {
    const Picture::Block main = p.block;
    block(p, u, v, size, size, h, Wall::BRICK, BRICK, z);
    cornice(p, SANDSTONE, 1.3, 2.6);
    lathe(p, u + size / 2, v + size / 2, {{size * .3, z + h + 2.6}, {size * .26, z + h + 8}}, TERRACOTTA, 12, 0, DARK);
    p.chimneys.push_back(project({u + size / 2, v + size / 2, z + h + 9}));
    p.block = main;
}

void awning(Picture& p, Side side, double start, double length, double z, Colour colour) {
    const Picture::Block b = p.block;
    const Face f = upright(p, side, {b.u + (side == Side::RIGHT ? b.du : 0), b.v + b.dv, p.ground + z});
    f.rect(start, -14, length, 14, {INK, .2});
    canopy(f, start, length, 13, colour);
}

}  // namespace

void hip(Picture& p, double rise, Colour colour, double over, bool spire, std::string_view tip) {
    const Picture::Block b = p.block;
    const double u = b.u - over, v = b.v - over, du = b.du + 2 * over, dv = b.dv + 2 * over, z = b.z + b.h - 1;
    const double most = std::min(du, dv) / 2 - .1;
    std::vector<Corners> rings;
    const auto addRing = [&](double in, double height) {
        rings.emplace_back();
        for (const Point& q : rectangle(u + in, v + in, du - 2 * in, dv - 2 * in))
            rings.back().push_back(lifted(q, z + height));
    };
    addRing(0, 0);
    if (spire) addRing(most * .42, rise * .2);
    addRing(most, rise);
    const Corners eaves = rings.front(), ridge = rings.back();

    p.shadow({eaves[0], eaves[1], eaves[2], eaves[3], ridge[0], ridge[2]});
    for (const int i : {1, 2})
        p.facet({eaves[i], eaves[i + 1], sunk(eaves[i + 1], 2.5), sunk(eaves[i], 2.5)}, tone(colour, -.4));
    Plane planes[4];
    Corners corners;
    for (const int i : {0, 3, 1, 2}) {
        for (std::size_t k = 1; k < rings.size(); ++k) {
            corners = {rings[k - 1][i], rings[k - 1][(i + 1) % 4], rings[k][(i + 1) % 4], rings[k][i]};
            planes[i] = slope(p, corners, colour, most > 24 ? 7.5 : 5.5);
        }
    }
    for (const int i : {1, 2, 3}) {
        Corners edge;
        for (const Corners& ring : rings) edge.push_back(ring[i]);
        p.line(edge, tone(colour, i > 1 ? .3 : 0), 1.8);
    }
    p.line({ridge[0], ridge[2]}, tone(colour, .35), 2.6);
    finial(p, {u + du / 2, v + dv / 2, z + rise}, tip);
    if (p.isJoined) return;
    p.roof = {
        {planes[2], planes[1], planes[0], planes[3], {{0, b.v + b.dv, 0}, LEFTWARD}, {{b.u + b.du, 0, 0}, RIGHTWARD}},
        project(corners)};
}

void canopy(const Face& f, double start, double length, double depth, Colour colour) {
    Picture& p = f.picture;
    const int stripes = int(length / 11) * 2 + 1;
    const double fall = depth * .45, end = start + length;
    p.shadow({f.at(start, 0), f.at(end, 0), f.at(start, -fall, depth), f.at(end, -fall, depth)});
    for (int i = 0; i < stripes; ++i) {
        const double a = start + length * i / stripes, b = a + length / stripes;
        const Colour cloth = i % 2 ? WHITE : colour;
        const Vec bendA = f.at(a, -fall * .3, depth * .55), bendB = f.at(b, -fall * .3, depth * .55);
        p.facet({f.at(a, 0), f.at(b, 0), bendB, bendA}, tone(cloth, .08));
        p.facet({f.at(a, -fall, depth), f.at(b, -fall, depth), bendB, bendA}, cloth);
        f.polygon(moved({{a, 0}, {b, 0}, {b, -2.6}, {lerp(a, b, .7), -4}, {lerp(a, b, .3), -4}, {a, -2.6}}, {0, -fall}),
                  Paint(tone(cloth, -.12)).out(depth));
    }
}

void addRoofs(Words& words) {
    words.add("gable axis rise colour=terracotta end= over=5 knee=0 board=beam", gable);
    words.add("hip rise colour=slate over=5 spire=0 tip=", hip);
    words.add("leanto u v du dv low high colour=ochre falls=left", leanto);
    words.add("dormer u v z axis=v colour=terracotta bay=w", dormer);
    words.add("chimney u v z h size=9", chimney);
    words.add("awning side start length z colour=red", awning);
}

}  // namespace brinvale::tools
