#pragma once

#include <glm/mat4x4.hpp>

#include "engine/Geometry.h"

/// The space of the 3D models, which lie over the flat world as if it were their ground. What stands at the world's
/// (x, y), z high, is at (x, -2y, z) here and is seen at (x, y - 0.866z).
namespace brinvale::space {

inline constexpr int CAMERA_ANGLE = 120;  ///< degrees about x
inline constexpr float WATER_HEIGHT = 1;
inline constexpr double COMPENSATION_FACTOR = 0.5;  ///< what that tilt leaves of a length along y

/// From this space to the world.
glm::mat4 cameraMatrix();

/// The same for what swims. Its depths are counted from the water, which is the far plane: what lies below isn't drawn.
glm::mat4 swimmersCameraMatrix();

inline glm::vec3 positionOf(double isoX, double isoY, double isoZ = 0) {
    return glm::vec3(isoX, -isoY / COMPENSATION_FACTOR, isoZ);
}

/// The turn about z, in degrees, that points a bow along a step in the world.
double headingOf(double stepX, double stepY);

/// The line that a tap draws through this space.
struct PickLine {
    explicit PickLine(const Point& iso);

    glm::vec3 point1, point2;
};

}  // namespace brinvale::space
