#pragma once

#include <array>
#include <string>

#include "client/render/map/MapLayerRenderer.h"
#include "client/render/map/MapLocationView.h"

namespace brinvale {

class FogModel;
class FogView;
class OutpostModel;
class ShiptreasureModel;
struct OutpostsModelEvent;

/// The fog, and what stands above it: outposts, treasures and the map editor's places.
class MapFogLayerRenderer : public MapLayerRenderer {
public:
    MapFogLayerRenderer() : MapLayerRenderer(FOG) {}

    void swapTheme(const XmlNode& element) override;
    void render(const RenderData& data) override;

    /// Those to which ships sail.
    std::array<const MapLocationViews*, 2> destinations() const { return {&_outposts, &_treasures}; }

    /// Fades the clouds that an outpost will lift.
    void tweenFogAlpha(const OutpostModel& outpost, double endAlpha, double seconds);

    // What lies at a point of the world, or nullptr. A cloud is found also while it fades or is switched off.
    MapLocationModel* outpostAtIsoPos(const Point& iso) const { return _outposts.placeAt(iso); }
    MapLocationModel* treasureAtIsoPos(const Point& iso) const { return _treasures.placeAt(iso); }
    MapLocationModel* editorLocationAtIsoPos(const Point& iso) const { return _editorLocations.placeAt(iso); }
    FogModel* fogAtIsoPos(const Point& iso) const;

    /// nullptr when that cell is clear.
    FogView* fogViewOf(std::string_view key) const;

protected:
    void onDispose() override;

private:
    void followModels();
    void addOutposts(const std::vector<Ref<OutpostModel>>& outposts);
    void onOutpostsHidden(const OutpostsModelEvent& event);
    void onOutpostsConfirmed(const OutpostsModelEvent& event);
    void addTreasures(const std::vector<Ref<ShiptreasureModel>>& treasures);
    void removeTreasures(const std::vector<Ref<ShiptreasureModel>>& treasures);
    void addEditorLocations(const std::vector<Ref<MapLocationModel>>& places);
    void removeEditorLocations(const std::vector<Ref<MapLocationModel>>& places);
    void addFog(const std::vector<Ref<FogModel>>& cells);
    void liftUnlockedFog();

    std::vector<Ref<FogView>> _fog;  // one a cell, in the order of the cells
    MapLocationViews _outposts, _treasures, _editorLocations;
    std::string _atlas;
    Ref<Texture> _cloud;
    bool _isFollowing = false;  // views need an atlas, so they begin with the first theme
};

}  // namespace brinvale
