#pragma once

#include <vector>

#include "client/game/utils/Vector2D.h"

namespace brinvale {

class MapLocationViews;
class Texture;
struct RenderData;

/// The routes that are shown, as dots. Routes share much of their way, so a dot is left out where there is one already.
class RouteDots {
public:
    /// The places outlive this, or are cleared with it.
    void add(const MapLocationViews& places) { _places.push_back(&places); }
    void render(const RenderData& data, const Texture& dot);

private:
    template <class Visit>
    void forEachRoute(Visit visit) const;
    bool haveRoutesChanged() const;
    void placeDots();

    std::vector<const MapLocationViews*> _places;
    std::vector<const Vector2D*> _routes;  // where the points begin of those that the dots are made of
    std::vector<Vector2D> _dots;
};

}  // namespace brinvale
