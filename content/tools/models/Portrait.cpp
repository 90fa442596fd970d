/*
 * Paints a picture of a vessel without a graphics card. The mesh is drawn into two depth rasters,
 * one seen from the eye and one from the sun; for each sample the eye sees, the point is looked up
 * in the sun's raster to find whether something shades it. Several samples are then averaged into
 * each pixel, with the share that hit the vessel as its opacity. Both rasters point into the
 * mesh's corners, so the mesh must not change while they are in use.
 */
#include "content/tools/models/Portrait.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec4.hpp>
#include <limits>

namespace brinvale::tools {

namespace {

using glm::vec3;

constexpr int WIDTH = 420, HEIGHT = 320, MARGIN = 6;
constexpr int SAMPLES = 3;  // across a pixel, and down
// Directions from the vessel towards the viewer and the sun. They need not have length 1, but must
// not be vertical, or Sight finds no sideways axis.
constexpr vec3 EYE{0.92f, -0.36f, 0.15f}, SUN{0.5f, -0.62f, 0.62f};
constexpr float FAR = std::numeric_limits<float>::max();

/// What is seen of a mesh from far away in one direction: the nearest triangle at every point of a raster.
class Sight {
public:
    struct Spot {
        float depth = FAR;
        // Null where nothing was drawn; blend may not be called then.
        const Mesh::Corner* triangle = nullptr;
        vec3 weights{0};

        /// Something of the triangle's corners, at this spot.
        template <class T>
        T blend(T Mesh::Corner::*field) const {
            return triangle[0].*field * weights.x + triangle[1].*field * weights.y + triangle[2].*field * weights.z;
        }
    };

    /// The mesh stands at the lower edge, in the middle, as large as the margin and `fill` allow.
    Sight(const Mesh& mesh, vec3 from, int width, int height, int margin, float fill)
        : _back(glm::normalize(from)), _width(width), _height(height), _spots(std::size_t(width * height)) {
        // With z up, this puts the bow on the left when the view is from +x.
        _right = glm::normalize(glm::cross({0, 0, 1}, _back));
        _down = glm::cross(_right, _back);
        vec3 low(FAR), high(-FAR);
        for (const Mesh::Corner& corner : mesh.corners) {
            // Corners under water count as lying at its surface, so a deep keel doesn't make the
            // vessel smaller in its picture.
            const vec3 seen = project({corner.position.x, corner.position.y, std::max(corner.position.z, 0.f)});
            low = glm::min(low, seen), high = glm::max(high, seen);
        }
        const vec3 size = high - low;
        // Until here project ran with a scale of 1 and no offset, which is how the size was
        // measured. A view 100 wide and 60 high in a raster of 1260 by 960 with a margin of 18
        // gets min(12.24, 15.4) = 12.24, times `fill`.
        _scale = fill * std::min(float(width - 2 * margin) / size.x, float(height - 2 * margin) / size.y);
        _offset = {float(width) / 2 - (low.x + high.x) / 2 * _scale, float(height - margin) - high.y * _scale};
        for (std::size_t i = 0; i < mesh.corners.size(); i += 3) draw(&mesh.corners[i]);
    }

    /// Across and down the raster, and the depth in the mesh's units.
    vec3 project(vec3 point) const {
        return {glm::dot(point, _right) * _scale + _offset.x, glm::dot(point, _down) * _scale + _offset.y,
                -glm::dot(point, _back)};
    }

    const Spot& at(int x, int y) const {
        // Clamped, so neighbours of a spot at the border can be asked for without a check.
        return _spots[std::size_t(std::clamp(y, 0, _height - 1) * _width + std::clamp(x, 0, _width - 1))];
    }

private:
    void draw(const Mesh::Corner* triangle) {
        const vec3 a = project(triangle[0].position), b = project(triangle[1].position),
                   c = project(triangle[2].position);
        const auto area = [](vec3 p, vec3 q, vec3 r) { return (q.y - p.y) * (r.x - p.x) - (q.x - p.x) * (r.y - p.y); };
        const float whole = area(a, b, c);
        // The sign follows the order of the corners, so a triangle wound the wrong way would
        // vanish from the picture.
        if (whole <= 0) return;  // its back
        const vec3 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
        for (int y = std::max(int(low.y), 0); y <= std::min(int(high.y), _height - 1); ++y)
            for (int x = std::max(int(low.x), 0); x <= std::min(int(high.x), _width - 1); ++x) {
                const vec3 point(float(x) + 0.5f, float(y) + 0.5f, 0);
                const vec3 weights = vec3(area(point, b, c), area(a, point, c), area(a, b, point)) / whole;
                // The small tolerance stops pinholes along edges that two triangles share.
                if (std::min({weights.x, weights.y, weights.z}) < -1e-4f) continue;
                const Spot spot{glm::dot(weights, {a.z, b.z, c.z}), triangle, weights};
                Spot& nearest = _spots[std::size_t(y * _width + x)];
                // What lies below the water is left out spot by spot, which cuts the hull cleanly
                // at z = 0.
                if (spot.depth < nearest.depth && spot.blend(&Mesh::Corner::position).z >= 0) nearest = spot;
            }
    }

    vec3 _back, _right{}, _down{};
    float _scale = 1;
    glm::vec2 _offset{0};
    int _width, _height;
    std::vector<Spot> _spots;
};

/// How much of the sun reaches a point; shadows have soft edges.
float sunAt(const Sight& sun, vec3 point) {
    const vec3 seen = sun.project(point);
    int lit = 0;
    for (const int down : {-2, 0, 2})
        for (const int across : {-2, 0, 2}) lit += sun.at(int(seen.x) + across, int(seen.y) + down).depth > seen.z - 2;
    return float(lit) / 9;
}

/// The rim of something broad that stands before something else. Ropes are too thin to have one.
bool isOutline(const Sight& eye, int x, int y) {
    const auto isBehind = [&](int across, int down) {
        return eye.at(x + across * SAMPLES, y + down * SAMPLES).depth > eye.at(x, y).depth + 5;
    };
    // Exactly one side must fall away. A rope has the background on both sides, so the two tests
    // agree and it gets no rim.
    return isBehind(1, 0) != isBehind(-1, 0) || isBehind(0, 1) != isBehind(0, -1);
}

vec3 colourAt(const Sight& eye, const Sight& sun, int x, int y) {
    const Sight::Spot& spot = eye.at(x, y);
    const vec3 normal = glm::normalize(spot.blend(&Mesh::Corner::normal));
    const float facing = glm::smoothstep(0.05f, 0.95f, glm::dot(normal, glm::normalize(SUN)));
    // The point is lifted 0.8 off its surface before the sun is asked. A shaded point keeps 0.35
    // of its direct light.
    const float direct = facing * (0.35f + 0.65f * sunAt(sun, spot.blend(&Mesh::Corner::position) + normal * 0.8f));
    // Under open sky, facing the sun, this gives 1.12, and 0.85 in a cast shadow.
    const float light = 0.46f + 0.24f * spot.blend(&Mesh::Corner::light) + 0.42f * direct;
    return shadeOf(spot.triangle->colour, isOutline(eye, x, y) ? light - 0.4f : light);
}

}  // namespace

Pixels portraitOf(const Mesh& vessel, float fill, int scale) {
    const int width = WIDTH * scale, height = HEIGHT * scale;
    // Raster sizes and margin grow with SAMPLES, so the vessel fills the same part of the final
    // picture.
    const Sight eye(vessel, EYE, width * SAMPLES, height * SAMPLES, MARGIN * SAMPLES, fill);
    const Sight sun(vessel, SUN, 512 * scale, 512 * scale, 4, 1);
    Pixels pixels{width, height, {}};
    for (int y = 0; y < height * SAMPLES; y += SAMPLES)
        for (int x = 0; x < width * SAMPLES; x += SAMPLES) {
            vec3 sum(0);
            float covered = 0;
            for (int down = y; down < y + SAMPLES; ++down)
                for (int across = x; across < x + SAMPLES; ++across)
                    if (eye.at(across, down).triangle) sum += colourAt(eye, sun, across, down), ++covered;
            // The colour averages covered samples alone, so edges don't darken: 4 of 9 give the
            // full colour at an opacity of 113. The max avoids dividing by zero where a pixel is
            // empty.
            const glm::vec4 pixel(sum / std::max(covered, 1.f), 255 * covered / (SAMPLES * SAMPLES));
            for (int channel = 0; channel < 4; ++channel)
                pixels.rgba.push_back(std::uint8_t(std::min(pixel[channel] + 0.5f, 255.f)));
        }
    return pixels;
}

}  // namespace brinvale::tools
