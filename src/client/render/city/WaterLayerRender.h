#pragma once

#include "client/render/city/TileLayerRenderer.h"

namespace brinvale {

class AssetBulk;
class DisplacementFilter;

/// The sea: pieces that waver, and two patterns of waves that drift and fade into each other. Until its three pictures
/// have arrived it lies still.
class WaterLayerRender : public TileLayerRenderer {
public:
    WaterLayerRender() : TileLayerRenderer(WATER) {}
    void init() override;

    void swapTheme(const XmlNode& element) override;
    void render(const RenderData& data) override;

protected:
    void onDispose() override;

private:
    void onTextures();
    void drawWaves(const RenderData& data, Texture& pattern, double strength, double slant) const;

    Ref<AssetBulk> _bulk;
    Ref<DisplacementFilter> _filter;
    Ref<Texture> _pattern1, _pattern2;
    std::vector<Point> _seaWaves;  // top left corners of the patterns
    double _drift = 0;
    int _fadeTime = 0;  // milliseconds
    bool _isFirstFadingIn = true;
};

}  // namespace brinvale
