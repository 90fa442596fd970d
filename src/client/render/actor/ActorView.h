#pragma once

#include <glm/mat4x4.hpp>
#include <optional>
#include <string_view>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

class AssetHandle;
class Batcher;
class Scene3D;
namespace space {
struct PickLine;
}

/// Something that is drawn as a 3D model. All views of one model share its scene, so each sets everything anew before
/// it draws. Until the scene has arrived a view isn't seen, and until it has been drawn it isn't hit.
class ActorView : public Object {
public:
    virtual double isoX() const = 0;
    virtual double isoY() const = 0;
    virtual double scale() const { return 1; }
    virtual double alpha() const { return 1; }

    /// Above the water.
    double isoZ() const { return _isoZ; }
    // Degrees.
    double rotationX() const { return _rotationX; }
    double rotationY() const { return _rotationY; }
    double rotationZ() const { return _rotationZ; }
    void setRotationZ(double degrees) { _rotationZ = degrees; }

    /// None until it has arrived.
    const Ref<Scene3D>& scene3d() const { return _scene; }
    std::string_view modelName() const;
    /// Whether it has been drawn since it got its scene, and where.
    bool isPlaced() const { return _isPlaced; }
    const glm::mat4& sceneMatrix() const { return _sceneMatrix; }
    /// The point of the world at which its middle was seen then.
    std::optional<Point> drawnCenter(const glm::mat4& cameraMatrix) const;

    /// Puts it where it is now, and answers the part of the world that holds all of it; an empty one without a scene.
    Rect place(const glm::mat4& cameraMatrix);
    /// With the part of the world that is seen, a model that lies outside is placed but not drawn.
    void render(Batcher& batcher, const glm::mat4& cameraMatrix, int deltaTime,
                const std::optional<Rect>& view = std::nullopt);

    // The box that takes taps, in the model's own space.
    virtual glm::vec3 minBounds() const { return {}; }
    virtual glm::vec3 maxBounds() const { return {}; }
    virtual bool interactable() const { return true; }
    bool isHit(const space::PickLine& line) const;

protected:
    /// Lets go of the scene before.
    void requestScene(Ref<AssetHandle> handle);
    void dropScene();
    bool hasRequestedScene() const { return _handle != nullptr; }

    /// The scene has arrived, perhaps inside requestScene().
    virtual void onScene() {}
    /// Shows, hides and moves the scene's parts, right before it is drawn.
    virtual void setupModel(int /*deltaTime*/) {}
    /// The number in the name of a part "Model::upgrade2"; none for other parts.
    static std::optional<int> upgradeOf(std::string_view partName);

    void onDispose() override;

    double _isoZ = 0;
    double _rotationX = 0, _rotationY = 0, _rotationZ = 0;

private:
    void takeScene();

    Ref<AssetHandle> _handle;
    Ref<Scene3D> _scene;
    glm::vec3 _low{0}, _high{0};  // the box that holds the scene, with some room
    glm::mat4 _sceneMatrix{1};
    bool _isPlaced = false;
};

}  // namespace brinvale
