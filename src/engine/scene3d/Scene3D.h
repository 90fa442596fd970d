#pragma once

#include <glm/vec4.hpp>
#include <memory>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/scene3d/Model3D.h"

namespace brinvale {

class Batcher;

/// A lit 3D model, made of named parts. Its x runs to the right, y away from the viewer and z up. All ships of a kind
/// share one scene, so whoever draws it sets its place, light and parts each time.
///
/// The camera matrix leads to the world that the 2D camera shows: x and y are world units, z is the depth, from 0 at
/// the viewer to the engine's far plane. So a scene moves and zooms with the pictures around it:
///
///     const glm::mat4 camera = glm::translate(glm::mat4(1), {0, 0, engine.farPlane()}) *
///                              glm::rotate(glm::mat4(1), glm::radians(120.f), {1, 0, 0});
class Scene3D : public Object {
public:
    enum Mode {
        LIT = 1,
        ADDED = 4,  ///< lightens what lies below, as glitter on water does
    };

    /// A picture that the parts ask for. Whoever loads it writes the id of its texture here.
    struct TextureNode {
        std::string path;
    };

    Scene3D(std::vector<Ref<Model3D>> models, std::vector<TextureNode> textures);
    ~Scene3D() override;

    std::vector<TextureNode>& textures() { return _textures; }

    /// Makes the scene ready to draw: every part takes the texture whose id is its path, or plain white. Until then it
    /// has no models.
    void finalise();
    const std::vector<Ref<Model3D>>& opaqueModels() const { return _opaque; }
    const std::vector<Ref<Model3D>>& transparentModels() const { return _transparent; }
    /// The first opaque model of this name, or none.
    Ref<Model3D> find(std::string_view name) const;

    void setMatrix(const glm::mat4& matrix) { _matrix = matrix; }
    void setAmbientColor(const glm::vec4& color) { _ambientColor = color; }
    void setLightColor(const glm::vec4& color) { _lightColor = color; }
    /// The way that the light takes. A longer one shines brighter.
    void setLightDirection(const glm::vec3& direction) { _lightDirection = direction; }
    /// Multiplies everything, alpha included: half of each is a scene that has half faded.
    void setTint(const glm::vec4& tint) { _tint = tint; }

    /// Draws over all that has been drawn so far, in the batcher's view and mask. Scenes hide each other by depth.
    void draw(Batcher& batcher, const glm::mat4& camera, Mode mode = LIT);

    /// Lets the next scene be drawn over all others, in the batcher's mask.
    static void clearDepth(Batcher& batcher);

    /// What it takes in memory, without its textures.
    std::size_t bytes() const;

protected:
    void onDispose() override;

private:
    class Geometry;
    void drawModels(const std::vector<Ref<Model3D>>& models, const glm::mat4& toStage);

    std::vector<Ref<Model3D>> _models, _opaque, _transparent;
    std::vector<TextureNode> _textures;
    std::unique_ptr<Geometry> _geometry;
    glm::mat4 _matrix{1};
    glm::vec4 _ambientColor{1}, _lightColor{1}, _tint{1};
    glm::vec3 _lightDirection{0, 0, -1};
};

/// Where a point of a placed scene appears in the world of the 2D camera: smoke rises from a funnel.
Point worldPoint(const glm::vec3& point, const glm::mat4& scene, const glm::mat4& camera);

}  // namespace brinvale
