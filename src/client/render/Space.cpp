#include "client/render/Space.h"

#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/Engine.h"

namespace brinvale::space {

namespace {

glm::mat4 tilted(const glm::mat4& matrix) { return glm::rotate(matrix, glm::radians(float(CAMERA_ANGLE)), {1, 0, 0}); }

}  // namespace

glm::mat4 cameraMatrix() {
    return tilted(glm::translate(glm::mat4(1), glm::vec3(0, 0, Engine::instance().farPlane())));
}

glm::mat4 swimmersCameraMatrix() {
    constexpr float ROOM = 0.01f;  // for the water itself
    glm::mat4 matrix = cameraMatrix();
    // Along a line of sight, what is higher is nearer.
    const float depths[] = {0, 0, -1, float(Engine::instance().farPlane()) + WATER_HEIGHT - ROOM};
    for (int column = 0; column < 4; ++column) matrix[column][2] = depths[column];
    return matrix;
}

double headingOf(double stepX, double stepY) {
    return 90 + glm::degrees(std::atan2(-stepY / COMPENSATION_FACTOR, stepX));
}

// This is the line of sight mirrored in the water. Utils::checkLineAndBox mirrors the boxes, too: change both or
// neither.
PickLine::PickLine(const Point& iso)
    : point1(positionOf(iso.x, iso.y)), point2(point1 + glm::vec3(tilted(glm::mat4(1)) * glm::vec4(0, 0, 1, 0))) {}

}  // namespace brinvale::space
