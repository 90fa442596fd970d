#pragma once

#include <cstdint>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <span>
#include <string>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class Texture;

/// One named part of a 3D scene: a hull, a folded sail, a wheel.
class Model3D : public Object {
public:
    /// Triangles are triples of corners, counted from 0, that run anticlockwise when seen from outside.
    struct Shape {
        std::vector<glm::vec3> positions, normals;
        std::vector<glm::vec2> texels;
        std::vector<std::uint32_t> triangles;
    };

    /// The texture is a place in the scene's list of textures; -1 for none.
    Model3D(std::string name, Shape shape, int textureNode, bool isTransparent)
        : _name(std::move(name)), _shape(std::move(shape)), _textureNode(textureNode), _isTransparent(isTransparent) {}

    const std::string& name() const { return _name; }
    bool isTransparent() const { return _isTransparent; }
    const Shape& shape() const { return _shape; }

    bool isVisible() const { return _isVisible; }
    void setVisible(bool visible) { _isVisible = visible; }

    /// Moves this part alone, before the scene is placed as a whole.
    const glm::mat4& matrix() const { return _matrix; }
    void setMatrix(const glm::mat4& matrix) { _matrix = matrix; }

    /// The corners, in the scene's coordinates. Whoever moves some says so, or the change isn't seen.
    std::span<glm::vec3> positions() { return _shape.positions; }
    void markChanged() { _hasChanged = true; }

private:
    friend class Scene3D;

    const std::string _name;
    Shape _shape;
    const int _textureNode;
    const bool _isTransparent;
    bool _isVisible = true, _hasChanged = false;
    glm::mat4 _matrix{1};
    Ref<Texture> _texture;
    std::uint32_t _firstCorner = 0, _firstIndex = 0;  // among those of the whole scene
};

}  // namespace brinvale
