#pragma once

#include "client/render/LayerRenderer.h"

namespace brinvale {

/// A layer of the city, of one of the types that its themes name.
class CityLayerRenderer : public LayerRenderer {
public:
    static constexpr std::string_view CLOUD = "cloud";
    static constexpr std::string_view GROUND = "ground";
    static constexpr std::string_view WATER = "water";
    static constexpr std::string_view BUILDINGS = "buildings";
    static constexpr std::string_view VESSELS = "vessels";

    using LayerRenderer::LayerRenderer;
};

}  // namespace brinvale
