/*
 * Draws signs on an upright face in units of their radius, so that one number sizes a whole
 * figure. The entry point scales the face, then picks the figure by its word. Each figure lays
 * down a body with some depth first and then the flat details that sit on it, so the order of
 * calls within a figure matters.
 */
#include "Kit.h"

namespace brinvale::tools {

namespace {

/// The face of an emblem, on which 1 is its radius.
struct Emblem : Face {
    // Only the two directions in the plane are scaled: the point (1, 0) lands one radius from the
    // origin, while the normal is passed on as it is.
    Emblem(const Face& wall, double radius)
        : Face{wall.picture, wall.origin, wall.across * radius, wall.up * radius, wall.normal} {}

    void thick(const Outline& points, Colour colour, double depth = 2) const {
        // Dark copies .7 apart, from -depth towards 0, make the edge; the face itself has to come
        // after them.
        for (const double out : steps(-depth, 0, .7)) polygon(points, Paint(tone(colour, -.38)).out(out));
        polygon(points, Paint(tone(colour, normal.v > 0 ? 0 : -.08)).shining());
    }
    void dot(double s, double t, double r, const Paint& paint) const { polygon(circle({s, t}, r, 24), paint); }
};

/// A tooth is told in points of (share of its turn, radius).
Outline toothed(int count, const Outline& tooth) {
    Outline points;
    // The share is added to the number of the tooth: with 10 teeth, the point {.12, 1} of tooth 3
    // lies at .312 of a turn, on the full radius. Shares must rise within 0 to 1, or neighbouring
    // teeth would cross.
    for (int i = 0; i < count; ++i)
        for (const Point& q : tooth) points.push_back(heading(TAU * (i + q.x) / count) * q.y);
    return points;
}

void saw(const Emblem& e) {
    e.thick(toothed(16, {{0, .8}, {.05, 1}, {.55, .92}}), STEEL, 1.4);
    e.dot(0, 0, .66, 0xAFC0CE);
    e.dot(0, 0, .6, STEEL);
    // A scale of -1 turns the wedge half round the middle, so {-.7, .35} has its twin at {.7,
    // -.35}.
    for (const double side : {-1, 1}) e.polygon(moved({{0, 0}, {-.7, .35}, {-.35, .7}}, {}, side), WHITE);
    e.dot(0, 0, .2, RED);
    e.dot(0, 0, .08, IRON);
}

void gear(const Emblem& e, Colour colour) {
    e.thick(toothed(10, {{0, .78}, {.12, 1}, {.42, 1}, {.54, .78}}), colour, 4);
    e.dot(0, 0, .6, tone(colour, -.55));
    // The five points of a coarse circle are the ends of the spokes. At .66 they reach past the
    // dark disc of .6 into the rim, so no gap shows.
    for (const Point& spoke : circle({}, .66, 5)) e.bar({}, spoke, .18, Paint(colour).shining());
    e.dot(0, 0, .24, Paint(colour).shining());
    e.dot(0, 0, .1, IRON);
}

void fish(const Emblem& e) {
    e.thick({{-.25, .3}, {.1, .62}, {.35, .2}, {.3, -.2}, {.15, -.5}, {-.05, -.3}}, CORAL);
    e.thick({{.5, 0}, {1.05, .45}, {.9, 0}, {1.05, -.45}}, CORAL);
    // The body follows the fins and the tail to cover their roots: the tail starts at .5, but the
    // body runs on to .85.
    e.thick(rounded({{-1.15, 0}, {-.55, .48}, {.2, .4}, {.85, 0}, {.2, -.4}, {-.55, -.46}}), 0x58B9DD, 3);
    e.polygon(rounded({{-1, -.06}, {0, -.02}, {.7, -.04}, {.2, -.37}, {-.55, -.42}}), Paint(WHITE).shining());
    e.dot(-.66, .1, .11, Paint(WHITE).shining());
    e.dot(-.68, .1, .06, NAVY);
}

void mug(const Emblem& e) {
    const Paint white = Paint(WHITE).shining(), navy = Paint(NAVY).shining();
    e.bar({-1.9, 1.4}, {1.1, 1.4}, .11, IRON);
    e.bar({-1.9, .5}, {-1, 1.4}, .08, IRON);
    for (const double s : {-.5, .5}) e.bar({s, .7}, {s, 1.4}, .06, IRON);
    e.thick(circle({}, 1.08, 20), BRASS);
    e.dot(0, 0, .93, navy);
    e.rect(.2, -.35, .45, .58, white);
    // Leaves a white handle .15 thick on three sides. The body drawn next ends at .3, so the hole
    // stays open from there to .5.
    e.rect(.2, -.2, .3, .28, navy);
    e.rect(-.5, -.6, .8, 1, Paint(BRASS).shining());
    for (const double s : {-.42, -.1, .22}) e.dot(s, .42, .23, white);
}

void anchor(const Emblem& e) {
    const Outline arms = part(closed(oval({0, -.25}, .75, .72, 20)), 10, 21);
    // The first shape is a crescent: the outer arc, then a smaller copy run backwards. Without the
    // reversal the outline would cross itself.
    for (const Outline& shape :
         {arms + moved(reversed(arms), {0, -.05}, .74), rectangle(-.1, -.85, .2, 1.6), rectangle(-.45, .4, .9, .17),
          circle({0, .88}, .22, 10), Outline{{-.92, -.34}, {-.68, .08}, {-.42, -.34}},
          Outline{{.92, -.34}, {.68, .08}, {.42, -.34}}})
        e.thick(shape, BRASS, 3);
    e.dot(0, .88, .09, BEAM);
}

/// The one thing that tells a building apart, drawn twice as large as life.
void emblem(Picture& p, std::string_view kind, double u, double v, double z, double r, Side side) {
    // The point given is the middle of the sign, as the figures are drawn around (0, 0).
    const Emblem e(upright(p, side, {u, v, z}), r);
    if (kind == "saw") return saw(e);
    if (kind == "gear") return gear(e, BRASS);
    if (kind == "cog") return gear(e, 0x9FB0C2);
    if (kind == "fish") return fish(e);
    if (kind == "mug") return mug(e);
    if (kind == "anchor") return anchor(e);
    refuseWord(kind, "emblem: there are saw, gear, cog, fish, mug and anchor");
}

}  // namespace

void addEmblems(Words& words) { words.add("emblem kind u v z r side=left", emblem); }

}  // namespace brinvale::tools
