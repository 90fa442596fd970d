#include "client/render/actor/Sails.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene3d/Scene3D.h"

namespace brinvale {

namespace {

/// To where the yards of a ship on this course are swung, in degrees. Straight across one that passes from side to
/// side, they would be seen edge-on; there, they stay on the side on which they are for as long as it makes no
/// difference.
double bracing(double rotationZ, double before) {
    constexpr double MOST = 34, EAGERNESS = 2, LITTLE = 0.1;
    const double angle = glm::radians(rotationZ), side = -std::sin(2 * angle);
    if (std::abs(std::cos(angle)) > std::abs(std::sin(angle))) return MOST * std::clamp(EAGERNESS * side, -1.0, 1.0);
    return std::copysign(MOST, std::abs(side) < LITTLE ? before : side);
}

/// Swings every yard about its own mast, since all masts stand amidships.
glm::mat4 swung(double degrees) {
    const float angle = glm::radians(float(degrees));
    glm::mat4 matrix(1);
    matrix[0] = {std::cos(angle), std::sin(angle), 0, 0};
    return matrix;
}

/// 0 without such a part.
float middleOf(const Ref<Model3D>& part) {
    if (!part || part->positions().empty()) return 0;
    const auto [low, high] = std::ranges::minmax(part->positions(), {}, &glm::vec3::z);
    return (low.z + high.z) / 2;
}

}  // namespace

Sails::Sails(const Scene3D& scene) {
    constexpr std::string_view FURLED = "Model::folded", SET = "Model::unfolded";
    for (const auto& part : scene.opaqueModels()) {
        std::string name = part->name();
        if (name.find(FURLED) != std::string::npos) _folded.push_back(part);
        if (const std::size_t at = name.find(SET); at != std::string::npos)
            _unfolded.push_back({part, middleOf(scene.find(name.replace(at, SET.size(), FURLED)))});
    }
}

void Sails::show(double takenIn, double rotationZ) {
    constexpr double SWING = 9;
    // At a berth the yards lie across the ship.
    const double wanted = takenIn < 1 ? bracing(rotationZ, _brace.value_or(0)) : 0, brace = _brace.value_or(wanted);
    _brace = brace + std::clamp(wanted - brace, -SWING, SWING);
    const glm::mat4 braced = swung(*_brace);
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
