#pragma once

#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Xml.h"

namespace brinvale {

/// How named parts of a ship's 3D model move.
struct ModelAnimationDefinition {
    static constexpr std::string_view NONE = "none";
    static constexpr std::string_view PADDLE = "paddle";
    static constexpr std::string_view WHEEL = "wheel";
    static constexpr std::string_view PADDLE_NEW = "paddle_new";

    virtual ~ModelAnimationDefinition() = default;
    virtual std::string_view type() const { return NONE; }

    /// Reads an animation from the text of a child element: "wheel,w1,0,5,2,z,15". None for a text that names no kind.
    static std::shared_ptr<const ModelAnimationDefinition> parse(const XmlNode& data, const char* name);

    std::vector<std::string> models;  ///< names of the parts
};

/// Paddles that swing, each about its own pivot.
struct PaddleAnimationDefition : ModelAnimationDefinition {
    std::string_view type() const override { return PADDLE; }

    // How far they swing about the y and z axes, in degrees.
    double rotationY = 0;
    double rotationZ = 0;
    std::vector<glm::vec3> offsets;  ///< the pivot of the part at the same place in the list
};

/// A wheel that turns about its pivot.
struct WheelAnimationDefition : ModelAnimationDefinition {
    std::string_view type() const override { return WHEEL; }

    std::vector<glm::vec3> offsets;
    std::string axisOfRotation = "x";
    double rotationSpeed = 0;  ///< 0: it turns with the way that the ship makes
};

/// Paddles whose motion the model itself knows.
struct PaddleNewAnimationDefinition : ModelAnimationDefinition {
    std::string_view type() const override { return PADDLE_NEW; }
};

}  // namespace brinvale
