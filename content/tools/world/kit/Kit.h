#pragma once

#include <algorithm>
#include <utility>

#include "Description.h"

/// The shapes that other shapes and the scenes are made of. Each file of the kit ends with the words that it gives to
/// descriptions, which are many more.
namespace brinvale::tools {

constexpr double SEA = -26;  ///< the water lies this far below the grid

void addWalls(Words& words);
void courses(const Face& f, Point from, double w, double h, Colour colour, Point stone, double spread = .1);
/// Covers a face's outline. Bays are a letter each: see content/world/README.md.
void surface(const Face& f, double w, double h, Wall wall, Colour colour, std::string_view bays = "");
void openings(const Face& f, double w, double h, std::string_view bays, Colour trim);
void window(const Face& f, double s, double t, double w, double h, char bay = 'w', MaybeColour shutters = {});
void door(const Face& f, double s, double w, double h, Colour colour);
void block(Picture& p, double u, double v, double du, double dv, double h, Wall wall, Colour colour, Height z = {},
           std::string_view left = "", std::string_view right = "", Colour trim = TEAL, bool eaves = false);
void cornice(Picture& p, Colour colour, double jut, double h);
void box(Picture& p, double u, double v, double du, double dv, double h, Colour colour = TIMBER, Height z = {});

void addRoofs(Words& words);
void hip(Picture& p, double rise, Colour colour, double over, bool spire = false, std::string_view tip = "");
/// Striped cloth that juts from a face.
void canopy(const Face& f, double start, double length, double depth, Colour colour);

void addSolids(Words& words);
struct Ring {
    double r, z;
    MaybeColour colour;  ///< from here up
};
/// Turned from rings, from the bottom up.
void lathe(Picture& p, double u, double v, const std::vector<Ring>& profile, Colour colour, int sides = 18,
           double rough = 0, MaybeColour cap = {});
void cylinder(Picture& p, double u, double v, double r, double h, Colour colour, Height z = {},
              std::optional<double> top = {}, MaybeColour cap = {}, MaybeColour band = {});
void cone(Picture& p, double u, double v, double r, double h, double z, Colour colour, std::string_view tip = "");
/// A "ball", a flag of the colour named, or nothing.
void finial(Picture& p, Vec foot, std::string_view tip);
/// A stick with a lit edge.
void beam(Picture& p, Vec a, Vec b, double width, Colour colour = TIMBER);
void trunk(Picture& p, double u, double v, double z, double length, double r, Axis axis);
void wheel(const Face& f, double r, Colour colour, double width);

void addFloors(Words& words);
void paving(const Face& f, double u, double v, double du, double dv, Colour colour, double size);
void yard(Picture& p, std::string_view kind, double u, double v, double du, double dv);
void deck(Picture& p, double u, double v, double du, double dv, double z, double water = SEA);

void addNature(Words& words);
/// A scalloped blob.
void tuft(Picture& p, Point middle, double rx, double ry, Colour colour, int lobes = 9, double alpha = 1);
void tree(Picture& p, double u, double v, double h, Colour colour = LEAF, MaybeColour fruit = {});
void pine(Picture& p, double u, double v, double h, Colour colour = PINE);
void palm(Picture& p, double u, double v, double h);
void bush(Picture& p, double u, double v, double r, Colour colour = LEAF, MaybeColour bloom = {});
void rock(Picture& p, double u, double v, double r, double h, Colour colour = ROCK, MaybeColour top = {},
          double taper = .6);
void peak(Picture& p, double u, double v, double r, double h, Colour colour, MaybeColour cap = {});
void flowers(Picture& p, Point middle, Colour colour, int count = 7, double spread = 12);
void blades(Picture& p, Point foot, Colour colour, double h);

void addGoods(Words& words);
void crate(Picture& p, double u, double v, double size, Colour colour, Height z = {});
void barrel(Picture& p, double u, double v, double size = 1);
void boards(Picture& p, double u, double v, double du, double dv, int layers = 4);
void stack(Picture& p, double u, double v, Colour colour, double du = 13, double dv = 10, double h = 8);
void heap(Picture& p, double u, double v, double r, Colour colour);
void tray(Picture& p, double u, double v, Height z, Colour goods);

void addStreetProps(Words& words);
void fence(Picture& p, double u0, double v0, double u1, double v1, Colour colour, double gap, double h = 9);
void person(Picture& p, double u, double v, MaybeColour colour = {}, Height z = {});

void addWorks(Words& words);
void addEmblems(Words& words);
void addSeamarks(Words& words);
/// The foam around what stands in the water.
void wash(Picture& p, Point middle, double r);

}  // namespace brinvale::tools
