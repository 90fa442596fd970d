#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string_view>

#include "Colour.h"

namespace brinvale::tools {

struct Mark;
/// Marks in the order in which they are painted.
using Coat = std::vector<Mark>;

/// One touch of the brush. Pictures are kept as marks until they are painted, so that it is cheap to learn how large
/// one is and whether it has changed.
struct Mark {
    enum Kind {
        FILL,    ///< a polygon; a width grows it
        STROKE,  ///< a line with round ends
        GLOW,    ///< lamplight, as large as the area
        HAZE,    ///< the colour at the area's top, fading to nothing at its bottom
        GROUP,   ///< the coat at the one point, scaled by the width
        CUTOUT,  ///< the coat inside the polygon
        STAIN,   ///< the coat's silhouette in one colour, blurred by the width
        HOLE,    ///< clear where the coat would be
    };

    Kind kind;
    Colour colour;
    double alpha = 1, width = 0;
    Outline points;
    Area area;  ///< all that it touches
    std::shared_ptr<const Coat> coat;
};

Area areaOf(const Coat& coat);
Mark placed(Coat coat, Point at, double scale = 1, double alpha = 1);
Mark cutOut(Coat coat, Outline outline);
Mark stain(Coat coat, Colour colour, double alpha, double blur);
Mark hole(Coat coat);

enum class Season { SUMMER, WINTER };
enum class Side { LEFT, RIGHT };
enum class Wall { FLAT, PLASTER, TIMBER, STONE, BRICK, PLANKS, BOARDS };

/// What shapes are drawn on, back to front and bottom to top. It has four coats: floor, contact shade, cast shadow and
/// body. Shadows are filled solid and faded as one, so that they don't blacken where they overlap.
class Picture {
public:
    struct Block {
        double u = 0, v = 0, du = 0, dv = 0, z = 0, h = 0;
        Wall wall = Wall::FLAT;
        Colour colour, trim;
    };
    struct Roof {
        std::vector<Plane> planes;  ///< the front slope first
        Outline front;
    };

    /// The same name gives the same chances.
    explicit Picture(std::string_view name = "", Season season = Season::SUMMER);

    double any(double low, double high);
    double any(double reach) { return any(-reach, reach); }
    Point anyPoint(double reachX, double reachY) { return {any(reachX), any(reachY)}; }
    bool chance(double share) { return any(0, 1) < share; }
    template <typename T = Colour>
    T pick(std::initializer_list<std::type_identity_t<T>> choices) {
        return choices.begin()[std::size_t(any(0, double(choices.size())))];
    }

    void add(Mark mark) { coat().push_back(std::move(mark)); }
    void add(Picture&& other) { add(placed(std::move(other).finished(), {})); }

    /// On the screen. A seam grows the polygon a little, so that no hairline shows between neighbours.
    void fill(Outline points, Colour colour, double alpha = 1, double seam = 0);
    void stroke(Outline points, Colour colour, double width, double alpha = 1);
    void spot(Point middle, double r, Colour colour, double alpha = 1) { spot(middle, {r, r}, colour, alpha); }
    void spot(Point middle, Point radii, Colour colour, double alpha = 1);
    void castShadow(Outline points);

    /// In space. A joined shape loses what lies inside the roof: that makes valleys, dormers and chimneys fit.
    void polygon(Corners corners, Colour colour, double alpha = 1, double seam = 0);
    /// A shaded polygon; with the centre of its solid given, it is left out when it faces away.
    void facet(Corners corners, Colour colour, std::optional<Vec> centre = {});
    void line(const Corners& corners, Colour colour, double width, double alpha = 1);
    void glow(Vec middle, double radius);
    /// Lays the shadow of a convex solid on the ground and, if it is joined, on the roof.
    void shadow(const Corners& solid);

    Point onGround(double u, double v) const { return project({u, v, ground}); }
    bool isWinter() const { return season == Season::WINTER; }

    Coat finished() &&;
    /// For what stands in the water.
    Coat withoutShadows() &&;

    Season season;
    double ground = 0;       ///< the height on which things stand and shadows fall
    bool isOnFloor = false;  ///< what is drawn now lies under the shadows
    bool isJoined = false;   ///< what is drawn now sticks out of the roof
    Block block;             ///< the last one: storeys, roofs and awnings refer to it
    Roof roof;               ///< the last that wasn't joined
    Outline chimneys;        ///< their mouths, where the game lets smoke rise

private:
    Coat& coat() { return isOnFloor ? _floor : _body; }
    Colour inSeason(Colour colour) const { return isWinter() ? snowedOn(colour) : colour; }

    Coat _floor, _contact, _cast, _body;
    std::uint64_t _chance;
};

/// How something is put on a face.
struct Paint {
    Paint(Colour paint, double opacity = 1) : colour(paint), alpha(opacity) {}
    Paint(int rgb) : colour(rgb) {}

    /// In front of the face, and so not held to its outline.
    Paint out(double by) const;
    /// Lights and emblems escape the shading.
    Paint shining(bool doesShine = true) const;
    Paint seamed(double width = .5) const;

    Colour colour;
    double alpha = 1, depth = 0, seam = 0;
    bool shines = false;
};

/// A plane to draw on in its own coordinates: s across, t up. All on it takes the plane's light.
struct Face {
    Vec at(double s, double t, double out = 0) const { return origin + across * s + up * t + normal * out; }

    void polygon(Outline points, const Paint& paint) const;
    void rect(double s, double t, double width, double height, const Paint& paint) const;
    /// Standing on the middle of its foot.
    void arch(double s, double t, double width, double height, const Paint& paint) const;
    void disc(double s, double t, double r, const Paint& paint) const;
    void bar(Point a, Point b, double width, const Paint& paint) const;

    Picture& picture;
    Vec origin, across, up, normal;
    Outline outline;  ///< convex; none is endless
};

/// The plane of a left or right wall through a point; s runs to the right on the screen.
Face upright(Picture& p, Side side, Vec origin, Outline outline = {});
/// A floor: s is u and t is v.
Face level(Picture& p, double z = 0, Outline outline = {});

}  // namespace brinvale::tools
