#pragma once

#include <vector>

#include "engine/NodeComponent.h"

namespace brinvale {

class AssetHandle;
class Texture;

/// One flake, in stage pixels.
struct SnowflakeData {
    double scale = 1;               ///< large ones are near: faster, and blurred to a fainter white
    double speedX = 0, speedY = 0;  ///< of its sway and of its fall
    double degrees = 0;             ///< of its sway
    double defX = 0;                ///< what it sways about
    double x = 0, y = 0;
};

/// Snow that falls before city and map, in a season that has it and while the player wants it.
class SnowflakeScreen : public NodeComponent {
public:
    /// Needs the city, whose camera the flakes follow a little.
    void onAttach() override;

    void start() { _isStarted = true; }
    void stop() { _isStarted = false; }
    void render(const Camera& camera, Batcher& batcher) override;

    const std::vector<SnowflakeData>& flakes() const { return _flakes; }

private:
    void onTexture();
    void onResize();

    Ref<Camera> _camera;
    Ref<AssetHandle> _handle;
    Ref<Texture> _texture;
    std::vector<SnowflakeData> _flakes;
    double _wrapWidth = 1, _wrapHeight = 1;
    double _lastCameraY = 0;
    bool _isStarted = false;
};

}  // namespace brinvale
