/*
 * Draws small pictures around the origin and square ones that repeat. The particles are a list of
 * names, some of which share a helper at different sizes. Patterns that must join at their edges
 * either pass through repeating, which lays nine copies, or, like the swell, are made of whole
 * waves.
 */
#include "Effects.h"

#include "Terrain.h"

namespace brinvale::tools {

namespace {

/// What leaves a square on one side comes in on the other.
Coat repeating(Picture&& p, double size) {
    // Finished once and then laid nine times, so that all copies match; drawing anew would take
    // other random values. A shape may overhang by up to one size.
    const Coat once = std::move(p).finished();
    Coat all;
    for (const double y : {-size, 0., size})
        for (const double x : {-size, 0., size}) all.push_back(placed(once, {x, y}));
    return all;
}

/// Thirty of them lie over each other above a chimney.
Coat smoke(Colour dark, Colour light, double size, double alpha) {
    Picture p("smoke");
    tuft(p, {}, 26, 23, dark, 7);
    tuft(p, {-4, -5}, 19, 16, light, 6);
    return {placed(std::move(p).finished(), {}, size, alpha)};
}

/// The curls that a bow throws to both sides, and the foam between them. The bow is at the picture's middle, heading
/// right.
Coat wake(double length) {
    // Laid out in shares of the length, with the bow at 0, and scaled on painting. Curl 3 starts
    // at -.485, .128 to each side, with an alpha of .57.
    Picture p("wake");
    for (const double side : {-1, 1}) {
        for (const double i : steps(0, 6)) {
            const Point head{-.08 - i * .135, side * (.05 + i * .026)};
            const Outline curl{{0, 0}, {-.05, side * .036}, {-.17, side * .05}, {-.07, side * .01}};
            p.fill(moved(rounded(moved(curl, head)), {}, length), FOAM, .9 - i * .11);
        }
    }
    for (int i = 0; i < 46; ++i) {
        const double behind = p.any(.25, .95);
        p.spot(Point{-behind, p.any(.03 + behind * .07)} * length, Point{p.any(.012, .035), .005} * length, FOAM,
               p.any(.5, .9) * (1.15 - behind));
    }
    return std::move(p).finished();
}

/// Streaks of foam along a vessel's way, in a patch that reaches so far.
Coat churn(Point reach, int streaks) {
    Picture p("churn");
    for (int i = 0; i < streaks; ++i) {
        // The reach scales across and down separately, so the disc becomes an ellipse: 260 by 38
        // puts streaks up to 208 sideways and 30 up or down.
        const Point at = heading(p.any(0, TAU)) * p.any(.1, .8);
        p.spot({at.x * reach.x, at.y * reach.y}, {reach.x * p.any(.08, .24), p.any(1, 2.2)}, FOAM, p.any(.7, 1));
    }
    return std::move(p).finished();
}

// Half as high as wide, as a circle lying on the water looks from here.
Coat ring(double r, double width) {
    Picture p;
    p.stroke(closed(oval({}, r, r / 2, 48)), FOAM, width, .9);
    p.stroke(closed(oval({}, r * .68, r * .34, 48)), FOAM, width * .6, .45);
    return std::move(p).finished();
}

/// The Z of a workshop that sleeps, as the boats' bubbles write it.
Coat doze() {
    Picture p;
    const Outline letter{{-7, -10}, {7, -10}, {-7, 10}, {8, 10}};
    p.stroke(letter, NAVY, 10);
    p.stroke(letter, WHITE, 5);
    return std::move(p).finished();
}

}  // namespace

std::vector<std::pair<std::string_view, Coat>> particles() {
    return {{"smoke", smoke(0xB9C0D6, 0xF2F4FA, 1.1, .42)},
            {"soot", smoke(0x9AA0B4, 0xE8EAF2, 1.9, .7)},
            {"foam", wake(360)},
            {"churn", churn({260, 38}, 54)},
            {"boat_foam", churn({38, 14}, 14)},
            {"ring", ring(34, 2.6)},
            {"splash", ring(15, 1.1)},
            {"doze", doze()}};
}

Coat snowflake() {
    Picture ball;
    ball.spot({}, 9, WHITE);
    return {stain(std::move(ball).finished(), 0xFFFFFF, 1, 2)};
}

Coat gridTile(Colour colour, double alpha) {
    // A tile is 100 wide and 50 high; at .92 neighbours keep a narrow gap.
    const Outline diamond = moved({{0, -25}, {50, 0}, {0, 25}, {-50, 0}}, {}, .92);
    Picture p;
    p.fill(diamond, colour, alpha);
    p.stroke(closed(diamond), colour, 1.6, alpha * 2.6);
    return std::move(p).finished();
}

// Even numbers never get a white crest, odd ones get theirs by chance.
Coat ripples(int number, double size) {
    Picture p("ripples " + std::to_string(number));
    for (const Point& at : {Point{-34, -12}, {30, -4}, {-6, 14}})
        ripple(p, (at + p.anyPoint(18, 5)) * size, size, number % 2 == 1 && p.chance(.7));
    return std::move(p).finished();
}

Coat wavePattern(std::string_view name) {
    Picture p(name);
    for (const Point& at : scatter(p, {0, 0, WAVE_PATTERN_SIZE, WAVE_PATTERN_SIZE}, 64))
        if (p.chance(.3)) wavelet(p, at, p.any(12, 26), 0xE4FAFF, p.any(.6, 1));
    return repeating(std::move(p), WAVE_PATTERN_SIZE);
}

Coat swell() {
    Picture p;
    for (const double y : steps(0, SWELL_SIZE)) {
        for (const double x : steps(0, SWELL_SIZE)) {
            const auto wave = [&](int across, int down) {
                // across and down must be whole numbers, or the tile's edges wouldn't meet. The
                // two waves add up to at most 125 either way, so each colour stays within 3 to
                // 253.
                return std::sin(TAU * (across * x + down * y) / SWELL_SIZE);
            };
            p.fill(rectangle(x, y, 1, 1),
                   {128 + 70 * wave(3, 13) + 55 * wave(-5, 16), 128 + 70 * wave(14, 3) + 55 * wave(9, -17), 128});
        }
    }
    return std::move(p).finished();
}

Coat clouds() {
    // The tufts go into a picture of their own, so that stain takes them as one. The last cloud
    // can reach past 512, which repeating brings in on the other side.
    Picture p("clouds"), shapes("cloud shapes");
    for (const Point& middle : {Point{90, 70}, {360, 170}, {170, 320}, {440, 430}})
        for (int i = 0; i < 7; ++i)
            tuft(shapes, middle + shapes.anyPoint(60, 14), shapes.any(20, 44), shapes.any(7, 15), WHITE);
    p.add(stain(std::move(shapes).finished(), 0x0C2654, .65, 5));
    return repeating(std::move(p), CLOUDS_SIZE);
}

}  // namespace brinvale::tools
