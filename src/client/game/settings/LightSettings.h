#pragma once

#include <glm/vec4.hpp>

#include "base/Object.h"

namespace brinvale {

class DefinitionsDatabase;

/// The light on the 3D models, from the definition "1".
class LightSettings : public Object {
public:
    explicit LightSettings(const DefinitionsDatabase& definitions);

    /// As long as the diagonal of a unit cube.
    const glm::vec4& direction() const { return _direction; }
    const glm::vec4& lightColor() const { return _lightColor; }
    const glm::vec4& ambientColor() const { return _ambientColor; }

private:
    glm::vec4 _direction;
    glm::vec4 _lightColor;
    glm::vec4 _ambientColor;
};

}  // namespace brinvale
