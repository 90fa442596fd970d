#pragma once

#include <string>

#include "client/render/map/MapLayerRenderer.h"
#include "client/render/map/MapLocationView.h"
#include "client/render/map/RouteDots.h"

namespace brinvale {

/// The places of the map with their padlocks, but for those that stand above the fog; beneath them the routes to all.
class MapLocationLayerRenderer : public MapLayerRenderer {
public:
    MapLocationLayerRenderer() : MapLayerRenderer(DESTINATION) { addRoutesTo(_views); }

    void swapTheme(const XmlNode& element) override;
    void render(const RenderData& data) override;

    /// Where two overlap, the one that came first, which is drawn underneath.
    MapLocationModel* mapLocationAtIsoPos(const Point& iso) const { return _views.placeAt(iso); }
    const MapLocationViews& views() const { return _views; }
    /// Draws the routes to these places, too.
    void addRoutesTo(const MapLocationViews& places) { _routes.add(places); }

protected:
    void onDispose() override { _views.clear(); }

private:
    void followModels();
    template <class Model>
    void add(const std::vector<Ref<Model>>& places);
    template <class Model>
    void remove(const std::vector<Ref<Model>>& places);

    MapLocationViews _views;
    RouteDots _routes;
    std::string _atlas;
    Ref<Texture> _pathDot, _padlock;
    bool _isFollowing = false;  // views need an atlas, so they begin with the first theme
};

}  // namespace brinvale
