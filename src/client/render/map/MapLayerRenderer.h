#pragma once

#include "client/render/LayerRenderer.h"

namespace brinvale {

/// A layer of the map, of one of the types that its themes name.
class MapLayerRenderer : public LayerRenderer {
public:
    static constexpr std::string_view WATER = "mapWater";
    static constexpr std::string_view GRID = "mapGrid";
    static constexpr std::string_view GROUND = "mapGround";
    static constexpr std::string_view DESTINATION = "mapDestination";
    static constexpr std::string_view SHIP = "mapShip";
    static constexpr std::string_view FOG = "mapFog";

    using LayerRenderer::LayerRenderer;
};

}  // namespace brinvale
