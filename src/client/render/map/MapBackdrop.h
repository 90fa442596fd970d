#pragma once

#include <vector>

#include "client/render/BaseTileView.h"
#include "client/render/map/MapLayerRenderer.h"

/// The three layers of the map that can't be tapped.
namespace brinvale {

/// The sea: one picture, tinted and stretched over all that is seen.
class MapWaterLayerRenderer : public MapLayerRenderer {
public:
    MapWaterLayerRenderer() : MapLayerRenderer(WATER) {}

    void swapTheme(const XmlNode& element) override;
    void render(const RenderData& data) override;

private:
    Ref<Texture> _texture;
};

/// A net of faint diamonds, the same in every theme.
class MapGridLayerRenderer : public MapLayerRenderer {
public:
    static constexpr int TILE_WIDTH = 64, TILE_HEIGHT = 32;

    /// The size of the map.
    MapGridLayerRenderer(int width, int height) : MapLayerRenderer(GRID), _area{0, 0, double(width), double(height)} {}
    void init() override;

    void render(const RenderData& data) override;

private:
    Rect _area;
    Ref<Texture> _texture;
};

/// Islands, shallows and ripples: pieces of atlases, laid out by the theme.
class MapGroundLayerRenderer : public MapLayerRenderer {
public:
    MapGroundLayerRenderer() : MapLayerRenderer(GROUND) {}

    void swapTheme(const XmlNode& element) override;
    void render(const RenderData& data) override;

private:
    std::vector<Ref<TileView>> _pieces;
};

}  // namespace brinvale
