#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <map>
#include <memory>
#include <span>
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

/// Triangles in a box, which is halved until each holds a few: a ray need only try those on its way.
class Obstacles {
public:
    explicit Obstacles(std::span<const Mesh::Corner*> triangles) : _triangles(triangles) {
        for (const Mesh::Corner* triangle : triangles)
            for (const Mesh::Corner& corner : std::span(triangle, 3))
                _low = glm::min(_low, corner.position), _high = glm::max(_high, corner.position);
        if (triangles.size() <= 4) return;

        const glm::vec3 size = _high - _low;
        const int axis = size.x > std::max(size.y, size.z) ? 0 : size.y > size.z ? 1 : 2;
        const std::size_t half = triangles.size() / 2;
        std::ranges::nth_element(triangles, triangles.begin() + std::ptrdiff_t(half), {}, [axis](const auto* corners) {
            return corners[0].position[axis] + corners[1].position[axis] + corners[2].position[axis];
        });
        _first = std::make_unique<Obstacles>(triangles.first(half));
        _second = std::make_unique<Obstacles>(triangles.subspan(half));
    }

    bool stop(glm::vec3 from, glm::vec3 way, float distance) const {
        const glm::vec3 toLow = (_low - from) / way, toHigh = (_high - from) / way;
        const glm::vec3 enters = glm::min(toLow, toHigh), leaves = glm::max(toLow, toHigh);
        if (std::max({enters.x, enters.y, enters.z, 0.f}) > std::min({leaves.x, leaves.y, leaves.z, distance}))
            return false;
        if (_first) return _first->stop(from, way, distance) || _second->stop(from, way, distance);
        return std::ranges::any_of(_triangles, [&](const auto* one) { return meets(from, way, one, distance); });
    }

private:
    std::span<const Mesh::Corner*> _triangles;
    glm::vec3 _low{1e9f}, _high{-1e9f};
    std::unique_ptr<Obstacles> _first, _second;
};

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
        const Obstacles obstacles(around);

        std::map<std::tuple<float, float, float, float, float, float>, float> known;
        for (Mesh::Corner& corner : mesh.corners) {
            const glm::vec3 &p = corner.position, &n = corner.normal;
            const auto [place, isNew] = known.try_emplace({p.x, p.y, p.z, n.x, n.y, n.z}, 0.f);
            if (isNew) {
                int open = 0, all = 0;
                for (const glm::vec3& ray : raysAround(n)) {
                    ++all;
                    open += !obstacles.stop(p + n * 0.3f, ray, REACH);
                }
                place->second = float(open) / float(all);
            }
            corner.light = place->second;
        }
    }
}

}  // namespace brinvale::tools
