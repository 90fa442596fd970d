#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <map>
#include <tuple>

#include "content/tools/models/Mesh.h"

namespace brinvale::tools {

namespace {

/// Whether a ray meets a triangle closer than a distance.
bool meets(glm::vec3 from, glm::vec3 way, const Mesh::Corner* triangle, float distance) {
    const glm::vec3 start = triangle[0].position, first = triangle[1].position - start,
                    second = triangle[2].position - start, across = glm::cross(way, second);
    const float volume = glm::dot(first, across);
    if (std::abs(volume) < 1e-7f) return false;
    const glm::vec3 offset = from - start;
    const float u = glm::dot(offset, across) / volume;
    if (u < 0 || u > 1) return false;
    const glm::vec3 turned = glm::cross(offset, first);
    const float v = glm::dot(way, turned) / volume, at = glm::dot(second, turned) / volume;
    return v >= 0 && u + v <= 1 && at > 0.05f && at < distance;
}

/// Even directions over the half of the sky that a face looks at, more of them near its normal.
std::vector<glm::vec3> raysAround(glm::vec3 normal) {
    constexpr int RAYS = 24;
    const glm::vec3 side =
        glm::normalize(glm::cross(normal, std::abs(normal.z) < 0.9f ? glm::vec3(0, 0, 1) : glm::vec3(1, 0, 0)));
    const glm::vec3 other = glm::cross(normal, side);
    std::vector<glm::vec3> rays;
    for (int i = 0; i < RAYS; ++i) {
        const float reach = std::sqrt((float(i) + 0.5f) / RAYS), angle = float(i) * 2.39996f;
        rays.push_back(side * (reach * std::cos(angle)) + other * (reach * std::sin(angle)) +
                       normal * std::sqrt(1 - reach * reach));
    }
    return rays;
}

}  // namespace

void Model::shade() {
    constexpr float REACH = 45;
    const auto isOneOf = [](const Mesh& mesh) { return mesh.name.starts_with("Model::"); };
    for (Mesh& mesh : meshes) {
        std::vector<const Mesh::Corner*> around;
        for (const Mesh& other : meshes)
            if (&other == &mesh || !isOneOf(other))
                for (std::size_t i = 0; i < other.corners.size(); i += 3) around.push_back(&other.corners[i]);

        std::map<std::tuple<float, float, float, float, float, float>, float> known;
        for (Mesh::Corner& corner : mesh.corners) {
            const glm::vec3 &p = corner.position, &n = corner.normal;
            const auto [place, isNew] = known.try_emplace({p.x, p.y, p.z, n.x, n.y, n.z}, 0.f);
            if (isNew) {
                int open = 0, all = 0;
                for (const glm::vec3& ray : raysAround(n)) {
                    ++all;
                    open += std::ranges::none_of(around, [&](const Mesh::Corner* triangle) {
                        return meets(p + n * 0.3f, ray, triangle, REACH);
                    });
                }
                place->second = float(open) / float(all);
            }
            corner.light = place->second;
        }
    }
}

}  // namespace brinvale::tools
