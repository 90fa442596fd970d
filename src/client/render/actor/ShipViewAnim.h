#pragma once

#include <memory>

namespace brinvale {

class Scene3D;
struct ModelAnimationDefinition;

/// Moves the wheels or the oars of one ship. The scene is shared, so it poses them anew before every drawing.
class ShipViewAnim {
public:
    /// None for a kind that moves nothing. Parts that the scene lacks are left out.
    static std::unique_ptr<ShipViewAnim> of(const Scene3D& scene, const ModelAnimationDefinition& definition);

    virtual ~ShipViewAnim() = default;
    /// With the ship's step in this frame, and the frame's milliseconds.
    virtual void update(double distanceTraveled, double deltaTime) = 0;
};

}  // namespace brinvale
