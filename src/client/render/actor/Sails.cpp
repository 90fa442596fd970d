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

}  // namespace

Sails::Sails(const Scene3D& scene) {
    std::vector<Ref<Model3D>> folded, unfolded;
    for (const auto& part : scene.opaqueModels()) {
        if (part->positions().empty()) continue;
        if (part->name().find("Model::folded") != std::string::npos) folded.push_back(part);
        if (part->name().find("Model::unfolded") != std::string::npos) unfolded.push_back(part);
    }
    for (std::size_t i = 0; i < std::min(folded.size(), unfolded.size()); ++i) {
        const auto [low, high] = std::ranges::minmax(folded[i]->positions(), {}, &glm::vec3::z);
        _sails.push_back({folded[i], unfolded[i], (low.z + high.z) / 2});
    }
}

void Sails::show(double takenIn, double rotationZ) const {
    // At a berth the yards lie across the ship.
    const glm::mat4 braced = swung(bracing(rotationZ) * float(1 - takenIn));
    for (const Sail& sail : _sails) {
        sail.folded->setVisible(takenIn > 0);
        sail.folded->setMatrix(braced);
        sail.unfolded->setVisible(takenIn < 1);
        const glm::vec3 height(0, 0, takenIn > 0 ? sail.height : 0);
        sail.unfolded->setMatrix(
            glm::translate(glm::scale(glm::translate(braced, height), glm::vec3(1, 1, 1 - takenIn)), -height));
    }
}

}  // namespace brinvale
