#pragma once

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
    void onTexture();

    Ref<AssetHandle> _handle;
    Ref<Texture> _texture;
    Point _drift;  // in the picture's units
};

}  // namespace brinvale
