#include "client/render/actor/Sails.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene3d/Scene3D.h"

namespace brinvale {

namespace {

/// How far the yards are swung, in radians. Straight across a ship that passes from side to side, they would be seen
/// edge-on.
float bracing(double rotationZ) {
    constexpr double MOST = 34, EAGERNESS = 2;
    const double side = -std::sin(2 * glm::radians(rotationZ));
    return float(glm::radians(MOST) * std::clamp(EAGERNESS * side, -1.0, 1.0));
}

/// Swings every yard about its own mast, since all masts stand amidships.
glm::mat4 swung(float angle) {
    glm::mat4 matrix(1);
    matrix[0] = {std::cos(angle), std::sin(angle), 0, 0};
    return matrix;
}

float middleOf(Model3D& part) {
    const auto [low, high] = std::ranges::minmax(part.positions(), {}, &glm::vec3::z);
    return (low.z + high.z) / 2;
}

}  // namespace

Sails::Sails(const Scene3D& scene) {
    const auto isCalled = [](const Model3D& part, std::string_view name) {
        return part.name().find(name) != std::string::npos && !part.shape().positions.empty();
    };
    for (const auto& part : scene.opaqueModels())
        if (isCalled(*part, "Model::folded")) _folded.push_back(part);
    for (const auto& part : scene.opaqueModels())
        if (const std::size_t index = _unfolded.size(); isCalled(*part, "Model::unfolded"))
            _unfolded.push_back({part, index < _folded.size() ? middleOf(*_folded[index]) : 0});
}

void Sails::show(double takenIn, double rotationZ) const {
    // At a berth the yards lie across the ship.
    const glm::mat4 braced = swung(bracing(rotationZ) * float(1 - takenIn));
    for (const auto& part : _folded) {
        part->setVisible(takenIn > 0);
        part->setMatrix(braced);
    }
    for (const Sail& sail : _unfolded) {
        const glm::vec3 height(0, 0, takenIn > 0 ? sail.height : 0);
        sail.part->setVisible(takenIn < 1);
        sail.part->setMatrix(
            glm::translate(glm::scale(glm::translate(braced, height), glm::vec3(1, 1, 1 - takenIn)), -height));
    }
}

}  // namespace brinvale
