#pragma once

#include <optional>
#include <vector>

#include "base/EventDispatcher.h"
#include "client/render/map/MapLayerRenderer.h"

namespace brinvale {

class ShipMapView;
class ShipModel;

/// The ships that are on a voyage.
class MapShipsLayerRenderer : public MapLayerRenderer {
public:
    MapShipsLayerRenderer() : MapLayerRenderer(SHIP) {}
    void init() override;

    void render(const RenderData& data) override;

    /// The ship that has got the focus lies over the others, and grows after so many seconds.
    void updateFocus(double delay);
    /// All but the one that has the focus.
    void hideShips(bool hides) { _hidesShips = hides; }

    // None for a ship that isn't on the map.
    ShipMapView* viewOf(std::string_view objectId) const;
    std::optional<Point> getShipPosition(std::string_view objectId) const;
    /// The first one near a point of the world, drawn or not; or nullptr.
    ShipMapView* getShipAtIso(const Point& iso) const;

protected:
    void onDispose() override { _views.clear(); }

private:
    void addShips(const std::vector<Ref<ShipModel>>& ships);
    void onStateChanged(const Event& event);
    void handleState(ShipModel& ship);
    void launch(ShipModel& ship);

    std::vector<Ref<ShipMapView>> _views;
    bool _hidesShips = false;
};

}  // namespace brinvale
