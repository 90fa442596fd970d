#pragma once

#include <bitset>

#include "client/render/city/CityLayerRenderer.h"

namespace brinvale {

class AssetHandle;
class Texture;

/// One faint picture of clouds that drifts over the city, unless the player has switched them off.
class CloudLayerRenderer : public CityLayerRenderer {
public:
    CloudLayerRenderer() : CityLayerRenderer(CLOUD) {}
    void init() override;

    void render(const RenderData& data) override;

private:
    static constexpr int CELLS = 16;  // along a side of the picture; most are clear sky, and aren't drawn

    Rect cell(int column, int row) const;
    void onTexture();

    Ref<AssetHandle> _handle;
    Ref<Texture> _texture;
    std::bitset<CELLS * CELLS> _isCloudy;
    Point _drift;
};

}  // namespace brinvale
