#include "Kit.h"

namespace brinvale::tools {

namespace {

struct Clump {
    double dx, dy, size;
};

void crown(Picture& p, Point middle, double r, Colour colour, std::initializer_list<Clump> clumps) {
    if (p.isWinter()) colour = LIME;  // which the snow covers
    const double shift = p.any(-.05, .1);
    for (const auto& [dx, dy, size] : clumps) {
        const Point at = middle + (Point{dx, dy} + p.anyPoint(.08, .08)) * r;
        const double s = size * r, away = std::max(0., .2 * dx + .2 * dy + .1);
        tuft(p, at, s, s * .88, p.isWinter() ? 0x93A9CE : tone(cool(colour, .36 + away * .7), shift));
        tuft(p, at - Point{.13, .2} * s, s * .8, s * .66, tone(cool(colour, away), shift), 8);
        if (away >= .2) continue;
        tuft(p, at - Point{.28, .4} * s, s * .45, s * .33, tone(colour, shift + .24 - away), 6);
        p.spot(at + Point{.25, -.15} * s, {s * .12, s * .08}, tone(colour, shift + .22 - away));
    }
}

void willow(Picture& p, double u, double v, double h) {
    tree(p, u, v, h, LIME);
    for (int i = 0; i < 34; ++i) {
        const double t = p.any(1);
        const Point at = p.onGround(u, v) + Point{t * .42, t * t * .08 - p.any(.45, .72)} * h;
        p.stroke(moved({{-t * 3, -4}, {0, 4}, {t * 2, h * p.any(.22, .38)}}, at), tone(LIME, .1 - .25 * t + p.any(.12)),
                 h * .04);
    }
}

void hedge(Picture& p, double u0, double v0, double u1, double v1, MaybeColour bloom, double r) {
    const int count = int(partsOf(distance({u0, v0}, {u1, v1}), r * 1.2));
    for (int i = 0; i <= count; ++i)
        bush(p, u0 + (u1 - u0) * i / count, v0 + (v1 - v0) * i / count, r, LEAF, i % 2 ? bloom : std::nullopt);
}

void reeds(Picture& p, double u, double v) {
    for (int i = 0; i < 9; ++i) {
        const Point foot = p.onGround(u, v) + p.anyPoint(13, 3), head = foot + Point{p.any(4), -p.any(14, 26)};
        p.stroke({foot, head}, p.pick({LEAF, LIME}), 2);
        p.spot(head, {1.6, 3.5}, BEAM);
    }
}

void haystack(Picture& p, double u, double v) {
    const double g = p.ground;
    lathe(p, u, v, {{9, g}, {10, g + 6}, {7, g + 14, p.isWinter() ? WHITE : 0xEBC35A}, {0, g + 21}}, 0xEBC35A, 12, .08);
}

void heron(Picture& p, double u, double v) {
    const Point at = p.onGround(u, v);
    for (const double dx : {-2, 3}) p.stroke(moved({{dx, 0}, {dx / 2, -20}}, at), BEAM, 1.5);
    p.fill(moved(rounded({{-16, -16}, {-4, -34}, {12, -32}, {6, -17}}), at), STEEL);
    p.stroke(moved(smoothed({{6, -28}, {12, -36}, {3, -44}, {8, -50}}), at), WHITE, 4);
    p.fill(moved({{9, -52}, {22, -48}, {9, -48}}, at), BRASS);
}

/// Open, with its pearl.
void oyster(Picture& p, double u, double v, double r) {
    const Point hinge = p.onGround(u, v) - Point{0, r * .22};
    const auto shell = [&](double high, Colour rim, Colour inside) {
        for (const auto& [k, colour] : {std::pair{1., rim}, {.86, inside}}) {
            for (const double rib : steps(0, 7)) {
                const auto edge = [&](double share, double out) {
                    const Point way = heading(PI * ((rib + share) / 7 * 1.1 - .05));
                    return hinge + Point{way.x, way.y * high} * (r * k * out);
                };
                p.fill({hinge, edge(0, .93), edge(.25, 1), edge(.75, 1), edge(1, .93)},
                       tone(colour, int(rib) % 2 * .16 - .06), 1, .5);
            }
        }
    };
    shell(-1.1, 0xB584B8, 0xF3C6D8);
    shell(.66, 0x9C6CA6, 0xFBE0E4);
    p.glow(unproject(hinge), r * .7);
    p.spot(hinge + Point{0, r * .06}, r * .29, 0xCBD3EE);
    p.spot(hinge + Point{-.04, .02} * r, r * .23, 0xFFFFFF);
}

void sheep(Picture& p, double u, double v, double size) {
    const Point at = p.onGround(u, v);
    p.spot(at + Point{3, 0} * size, Point{8, 2.6} * size, INK, .2);
    for (const double dx : {-3, 3}) p.stroke(moved({{dx, 0}, {dx, -4}}, at, size), DARK, 1.4 * size);
    tuft(p, at - Point{0, 6} * size, 6.5 * size, 4 * size, WHITE, 7);
    p.spot(at + Point{p.pick<double>({-6.5, 6.5}), -5.5} * size, 2.3 * size, DARK);
}

void snowman(Picture& p, double u, double v) {
    const Point at = p.onGround(u, v);
    p.castShadow(oval(at + Point{8, 1}, 15, 5, 12));
    for (const auto& [y, r] : {std::pair{-8., 10.}, {-21, 7.5}, {-31, 5.5}}) {
        p.spot(at + Point{0, y}, r, 0xB9CAE6);
        p.spot(at + Point{-r * .14, y - r * .12}, r * .84, 0xFFFFFF);
    }
    p.stroke(moved({{-5, -26}, {4, -26}, {6, -19}}, at), RED, 2.6);
    p.fill(moved({{-2, -32}, {-10, -30}, {-2, -29.5}}, at), CORAL);
    p.fill(moved({{-7, -34}, {7, -35}, {4, -37}, {3.5, -43}, {-4.5, -42.5}, {-4, -36}}, at), DARK);
}

/// A pine hung with lights.
void festiveTree(Picture& p, double u, double v, double h) {
    pine(p, u, v, h, PINE);
    for (const double t : steps(.2, .9, .022)) {
        const Point at = p.onGround(u, v) + Point{std::sin(t * 44) * (1 - t) * .27, -t + .05} * h;
        p.glow(unproject(at), 6);
        p.spot(at, 2, p.pick({LAMP, LAMP, CORAL, WHITE}));
    }
    p.glow({u, v, p.ground + h}, 18);
    p.spot(project({u, v, p.ground + h}), 4, LAMP);
}

}  // namespace

void tuft(Picture& p, Point middle, double rx, double ry, Colour colour, int lobes, double alpha) {
    const double turn = p.any(0, TAU);
    Outline ring, outline;
    for (int i = 0; i < lobes; ++i) {
        const Point way = heading(turn + TAU * i / lobes) * p.any(.86, 1.04);
        ring.push_back(middle + Point{rx * way.x, ry * way.y});
    }
    const int points = 2 + int(std::sqrt(rx) * .6);
    outline.reserve(lobes * points);
    for (int i = 0; i < lobes; ++i) {
        const Point a = ring[i], b = ring[(i + 1) % lobes], bulge{b.y - a.y, a.x - b.x};
        for (double k = 0; k < points; ++k)
            outline.push_back(lerp(a, b, k / points) + bulge * (.92 * k / points * (1 - k / points)));
    }
    p.fill(std::move(outline), colour, alpha);
}

void tree(Picture& p, double u, double v, double h, Colour colour, MaybeColour fruit) {
    const Point at = p.onGround(u, v);
    const double r = h * .44, w = h * .045;
    p.castShadow(oval(at + Point{.75, .16} * r, r * 1.15, r * .5, 16));
    p.fill(moved({{-w * 1.7, 1}, {-w, -h * .1}, {-w, -h * .5}, {w, -h * .5}, {w, -h * .1}, {w * 1.7, 1}, {0, w}}, at),
           0x5E3F30);
    p.fill(moved({{-w * 1.7, 1}, {-w, -h * .1}, {-w, -h * .22}, {0, -h * .18}, {0, w}}, at), 0x96663F);
    crown(p, at - Point{0, h * .57}, r, colour,
          {{.5, .2, .52}, {.05, .38, .52}, {-.52, .2, .5}, {.35, -.3, .52}, {-.08, -.52, .5}, {-.28, -.12, .55}});
    for (int i = 0; fruit && !p.isWinter() && i < 11; ++i)
        p.spot(at - Point{0, h * .58} + p.anyPoint(r * .75, r * .6), h * .032, *fruit);
}

void bush(Picture& p, double u, double v, double r, Colour colour, MaybeColour bloom) {
    const Point at = p.onGround(u, v);
    p.castShadow(oval(at + Point{r * .5, 0}, r * 1.3, r * .55, 12));
    crown(p, at - Point{0, r * .5}, r, colour, {{.45, .05, .65}, {-.25, -.1, .8}});
    for (int i = 0; bloom && !p.isWinter() && i < 7; ++i)
        p.spot(at - Point{0, r * .6} + p.anyPoint(r * .8, r * .45), 1.3, *bloom);
}

void pine(Picture& p, double u, double v, double h, Colour colour) {
    const Point at = p.onGround(u, v);
    const double lean = p.any(.03);
    colour = tone(p.isWinter() ? 0x2A7058 : colour, p.any(-.1, .12));
    p.castShadow(hull(oval(at + Point{h * .08, 0}, h * .25, h * .12, 8) + Outline{at + Point{.66, .19} * h}));
    p.fill(rectangle(at.x - h * .03, at.y - h * .2, h * .06, h * .22), 0x6B4630);
    for (int tier = 0; tier < 5; ++tier) {
        const double lift = h * (.17 + .155 * tier), r = h * (.27 - .046 * tier);
        const Point base = at + Point{lean * lift, -lift}, apex = base - Point{0, h * (.33 - .028 * tier)};
        Outline skirt{apex}, under{apex};
        for (int j = 0; j < 9; ++j) {
            const Point way = heading(PI * j / 8) * (r * p.any(.93, 1.07) * (j % 2 ? .86 : 1));
            const Point hem{-way.x, way.y * .42 - (j % 2) * h * .018};
            skirt.push_back(base + hem);
            under.push_back(base + Point{hem.x * .92, hem.y + h * .028});
        }
        const Colour needles = tone(colour, tier * .035);
        p.fill(under, mix(needles, 0x0F3340, .62));
        p.fill(skirt, mix(needles, 0x143F4A, .42));
        p.fill(part(skirt, 0, 7), needles);
        if (p.isWinter()) {
            const Outline snow = moved(skirt, apex * .2, .8);
            p.fill(snow, 0xB9CAE6);
            p.fill(part(snow, 0, 7), SNOW);
        } else {
            p.fill(part(skirt, 0, 4), mix(needles, 0xC4DC6A, .3));
        }
    }
}

void palm(Picture& p, double u, double v, double h) {
    const Point at = p.onGround(u, v), top = at + Point{p.any(.25), -.8} * h;
    const Outline stem = smoothed({at, {at.x, at.y - h * .45}, top});
    p.castShadow(oval(at + Point{h * .4, h * .08}, h * .34, h * .14, 12));
    p.stroke(stem, 0x8A6238, h * .075);
    p.stroke(moved(stem, {-h * .015, 0}), 0xC29560, h * .035);
    for (const double angle : {-1.9, -1.2, -2.6, -.5, 3., .15, 2.3, .9}) {
        const Point way = heading(angle + p.any(.15)) * (h * .44);
        const Point bend = top + Point{way.x * .55, way.y * .5 - h * .13},
                    tip = top + Point{way.x, way.y * .6 + h * .1};
        const Outline rib = smoothed({top, bend, tip});
        const Colour leaf = tone(0x3F9A5C, way.x < 0 ? .12 : -.08);
        p.fill(rib + smoothed({tip, bend + Point{0, h * .16}, top}), cool(leaf, .25));
        p.fill(rib + smoothed({tip, bend - Point{0, h * .09}, top}), mix(leaf, LIME, .5));
    }
    for (const double dx : {-.035, .035}) p.spot(top + Point{dx, .04} * h, h * .04, BEAM);
}

void rock(Picture& p, double u, double v, double r, double h, Colour colour, MaybeColour top, double taper) {
    const double turn = p.any(0, TAU);
    const int sides = p.pick<int>({5, 6, 6, 7});
    Corners foot, waist, head, turf;
    for (int i = 0; i < sides; ++i) {
        const Point ray = heading(turn + TAU * (i + p.any(.22)) / sides) * (r * p.any(.82, 1.12));
        foot.push_back(lifted(Point{u, v} + ray, p.ground));
        waist.push_back(lifted(Point{u, v} + ray * (.65 + taper * .36), p.ground + h * (.6 + p.any(.16))));
        head.push_back(lifted(Point{u, v} + ray * taper, p.ground + h * (1 + p.any(std::min(.08, 2 / h)))));
        turf.push_back(head.back() - UP * std::min(3., r * .16));
    }
    Corners solid = foot;
    solid.insert(solid.end(), head.begin(), head.end());
    p.shadow(solid);
    colour = tone(colour, p.any(.06));
    const auto belt = [&](const Corners& low, const Corners& high, double light) {
        for (int i = 0, j = 1; i < sides; j = (++i + 1) % sides)
            p.facet({low[i], low[j], high[j], high[i]}, tone(colour, p.any(.04) + light), Vec{u, v, p.ground + h * .3});
    };
    belt(foot, waist, -.08);
    belt(waist, head, .02);
    if (!top) return p.polygon(head, p.isWinter() ? SNOW : tone(colour, .3), 1, .5);
    p.polygon(turf, cool(*top, .28), 1, r * .14);
    p.polygon(head, *top, 1, r * .12);
}

/// A mountain: ridges and gullies in turn, up to one point.
void peak(Picture& p, double u, double v, double r, double h, Colour colour, MaybeColour cap) {
    constexpr int SIDES = 10;
    const double turn = p.any(0, TAU);
    std::vector<Corners> rings;
    for (const auto& [k, height, rough] : {Clump{1, 0, 0}, {.66, .3, .1}, {.3, .68, .08}, {.01, 1, 0}}) {
        rings.emplace_back();
        for (int i = 0; i < SIDES; ++i)
            rings.back().push_back(
                lifted(Point{u, v} + heading(turn + TAU * i / SIDES) * (r * k * p.any(.9, 1.1) * (i % 2 ? .78 : 1.05)),
                       p.ground + h * (height + p.any(rough))));
    }
    Corners solid = rings.front();
    solid.push_back(rings.back().front());
    p.shadow(solid);
    std::vector<double> order = steps(0, SIDES);
    std::ranges::stable_sort(order, {}, [&](double i) { return std::sin(turn + TAU * (i + .5) / SIDES + TAU / 8); });
    const Colour belts[] = {mix(colour, LEAF, .75), p.isWinter() ? mix(colour, WHITE, .6) : colour,
                            p.isWinter() ? WHITE : cap.value_or(tone(colour, .2))};
    for (const double side : order) {
        const int i = int(side), j = (i + 1) % SIDES;
        for (int k = 0; k < 3; ++k) {
            p.facet({rings[k][i], rings[k][j], rings[k + 1][j]}, belts[k]);
            p.facet({rings[k][i], rings[k + 1][j], rings[k + 1][i]}, belts[k]);
        }
    }
}

void flowers(Picture& p, Point middle, Colour colour, int count, double spread) {
    for (int i = 0; i < count; ++i) {
        const Point at = middle + p.anyPoint(spread, spread / 2);
        if (p.isWinter()) continue;
        p.spot(at + Point{.4, 1.2}, {1.9, 1.3}, cool(LEAF, .1));
        p.spot(at, 1.4, colour);
    }
}

void blades(Picture& p, Point foot, Colour colour, double h) {
    p.fill(moved({{-3, 0}, {-4.5, -h * .7}, {-1.2, -1.5}, {0, -h}, {1.2, -1.5}, {4.5, -h * .8}, {3, 0}}, foot), colour);
}

void addNature(Words& words) {
    words.add("tree u v h=60 colour=leaf fruit=", tree);
    words.add("pine u v h=80 colour=pine", pine);
    words.add("festive_tree u v h", festiveTree);
    words.add("willow u v h=80", willow);
    words.add("palm u v h=80", palm);
    words.add("bush u v r=8 colour=leaf bloom=", bush);
    words.add("hedge u0 v0 u1 v1 bloom= r=6", hedge);
    words.add("reeds u v", reeds);
    words.add("rock u v r=14 h=14 colour=rock top= taper=.6", rock);
    words.add("peak u v r h colour=B8AC9E cap=", peak);
    words.add("haystack u v", haystack);
    words.add("heron u v", heron);
    words.add("oyster u v r", oyster);
    words.add("sheep u v size=1", sheep);
    words.add("snowman u v", snowman);
}

}  // namespace brinvale::tools
