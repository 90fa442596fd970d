#pragma once

#include "../kit/Kit.h"

/// Water, shores, cliffs and woods, for the town and for the chart. Points are on the screen.
namespace brinvale::tools {

/// Evenly, but never in rows.
Outline scatter(Picture& p, const Area& area, double gap);
/// Soft-edged patches of other greens.
void patches(Picture& p, const Outline& land, std::initializer_list<Colour> colours, double gap, double size);

struct Cliff {
    Outline foot;    ///< from left to right
    Outline behind;  ///< closes the plateau, from right to left
    double height, swell = 0;
    double step;  ///< how wide a buttress is
    Colour rock = CRAG, turf = GRASS;
    std::optional<double> gap;  ///< an x before which no pillar stands
};
/// Buttresses and clefts with pillars before them. Returns the plateau.
Outline cliff(Picture& p, const Cliff& cliff);

/// What stands about on one picture. It is painted from the back, and all its shadows lie under all of it.
class Things {
public:
    using Draw = std::function<void(Picture& p, double u, double v)>;

    void add(Point foot, Draw draw) { _things.emplace_back(foot, std::move(draw)); }
    /// A tree of the kind that grows there: kinds come in drifts. Pines, from -1 to 1.5, says how much they are liked.
    void addWoodland(Point foot, double size = 1, double pines = 0);
    void addBush(Point foot, double low, double high);
    void addRock(Point foot, double r, Colour colour = CRAG);
    Outline feet() const;
    void plant(Picture& p);

private:
    std::vector<std::pair<Point, Draw>> _things;
};

/// How far the water is from land; on land it is negative.
class Depth {
public:
    struct Shore {
        Point at;
        double width;  ///< beaches have wide shallows, quays narrow ones
    };

    Depth(const Area& area, const std::vector<Shore>& shore, const std::vector<Outline>& lands, double cell);

    double at(Point point) const;
    /// Closed loops around all that is shallower.
    std::vector<Outline> contours(double depth) const;

    /// The water's bands of colour, from the given depth up to the shore.
    void paintBands(Picture& p, double deepest) const;
    /// Broken lines that swell and thin out.
    void paintSurf(Picture& p, double depth, double width, double alpha, double length) const;

private:
    Point placeOf(int index) const;

    Point _origin;
    double _cell;
    int _columns, _rows;
    std::vector<double> _depths;
};

void wavelet(Picture& p, Point middle, double width, Colour colour, double alpha);
/// A wavelet with its trough; the highest have a white crest.
void ripple(Picture& p, Point middle, double size, bool hasCrest);

}  // namespace brinvale::tools
