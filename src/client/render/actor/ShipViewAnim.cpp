/*
 * Poses the moving parts of a ship's model: wheels that spin, oars that swing as a whole, and oars
 * of which only the lowest corners are shifted. The factory picks the kind by the dynamic type of
 * the definition, and the constructors look up the parts by name. An update advances a phase that
 * belongs to one ship and writes the full pose from it, so nothing is left of another ship that
 * shares the parts. Wheels and swinging oars are posed by matrix, the third kind by rewriting
 * vertices, whose rest positions are kept for the process.
 */
#include "client/render/actor/ShipViewAnim.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <map>
#include <numbers>

#include "base/ProcessState.h"
#include "client/game/definition/ModelAnimationDefinition.h"
#include "client/render/Equation.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale {

namespace {

constexpr double FULL_TURN = 2 * std::numbers::pi;

glm::mat4 turnAbout(const glm::vec3& axis, double degrees) {
    return glm::rotate(glm::mat4(1), float(glm::radians(degrees)), axis);
}

/// A part that turns about a point of its own.
struct HingedPart {
    Ref<Model3D> model;
    glm::vec3 offset;

    static std::vector<HingedPart> find(const Scene3D& scene, const std::vector<std::string>& names,
                                        const std::vector<glm::vec3>& offsets) {
        std::vector<HingedPart> parts;
        // Names and offsets belong together by index, so a part that is not found skips its offset
        // too.
        for (std::size_t i = 0; i < std::min(names.size(), offsets.size()); ++i)
            if (auto model = scene.find(names[i])) parts.push_back({std::move(model), offsets[i]});
        return parts;
    }

    void turn(const glm::mat4& rotation) const {
        // Read from the right: the hinge moves to the origin, the part turns, the hinge moves
        // back. With the hinge at (5, 0, 0) and 90 degrees about z, the point (6, 0, 0) goes to
        // (1, 0, 0), (0, 1, 0) and (5, 1, 0).
        model->setMatrix(glm::translate(glm::translate(glm::mat4(1), offset) * rotation, -offset));
    }
};

class WheelAnim : public ShipViewAnim {
public:
    WheelAnim(const Scene3D& scene, const WheelAnimationDefition& definition)
        : _wheels(HingedPart::find(scene, definition.models, definition.offsets)), _speed(definition.rotationSpeed) {
        _axis[definition.axisOfRotation == "z" ? 2 : definition.axisOfRotation == "y" ? 1 : 0] = 1;
    }

    void update(double distanceTraveled, double deltaTime) override {
        // Without a speed of its own the wheel follows the ship: a step of 1.4 in 20 ms turns it
        // by 20 * 0.2 = 4 degrees. Otherwise it turns even while the ship stands.
        _rotation = std::fmod(_rotation + deltaTime * (_speed == 0 ? distanceTraveled / 7 : _speed / 10), 360);
        for (const HingedPart& wheel : _wheels) wheel.turn(turnAbout(_axis, _rotation));
    }

private:
    std::vector<HingedPart> _wheels;
    glm::vec3 _axis{0};
    double _speed;
    double _rotation = 0;  // degrees
};

/// Oars that swing as a whole: slowly through the water, quickly back above it.
class PaddleAnim : public ShipViewAnim {
public:
    PaddleAnim(const Scene3D& scene, const PaddleAnimationDefition& definition)
        : _paddles(HingedPart::find(scene, definition.models, definition.offsets)),
          _rotationY(definition.rotationY),
          _rotationZ(definition.rotationZ) {}

    void update(double distanceTraveled, double deltaTime) override {
        if (distanceTraveled > 0) {
            // The half circle with a negative cosine passes about three times as fast: 17 ms at a
            // step of 1 add 0.1 radians there and 0.034 in the other half. Steps beyond 1.2 row no
            // faster.
            _angle += deltaTime * std::min(distanceTraveled, 1.2) / (std::cos(_angle) < 0 ? 170 : 500);
            _angle = std::fmod(_angle, FULL_TURN);
        } else if (_angle != 0) {  // the stroke is finished
            _angle += deltaTime / 450;
            if (_angle >= FULL_TURN) _angle = 0;
        }
        const double lift = std::max(0.0, _rotationY * std::cos(_angle)), sweep = _rotationZ * std::sin(_angle);
        for (const HingedPart& paddle : _paddles) {
            const double side = paddle.offset.x > 1 ? 1 : -1;
            paddle.turn(turnAbout({0, 1, 0}, lift * side) * turnAbout({0, 0, 1}, sweep * side));
        }
    }

private:
    std::vector<HingedPart> _paddles;
    double _rotationY, _rotationZ;
    double _angle = 0;
};

/// Oars of which only the blades move, their lowest corners.
class PaddleNewAnim : public ShipViewAnim {
public:
    PaddleNewAnim(const Scene3D& scene, const PaddleNewAnimationDefinition& definition) {
        for (const std::string& name : definition.models)
            if (const auto model = scene.find(name)) _paddles.push_back({model, bladesOf(model)});
    }

    // Rowing goes by speed: a step of 0.8 in 16 ms gives 0.4 / 16 = 0.025. A frame of no time is
    // kept out, as it would divide by zero.
    void update(double distanceTraveled, double deltaTime) override {
        if (distanceTraveled <= 0)
            rest(deltaTime / 200);
        else if (deltaTime > 0)
            row(std::min(0.5 * distanceTraveled, 0.5) / deltaTime);

        for (const auto& [model, blades] : _paddles) {
            for (const auto& [index, atRest] : blades) {
                // Computed from the corners at rest, not from the current ones, so the shifts of
                // several frames or ships don't add up. A corner at x = 10 with offsetY at -20
                // moves inwards by 4, to 6.
                const double inwards = glm::sign(atRest.x) * std::abs(_stroke.offsetY) * SKEW_COEFFICIENT;
                model->positions()[index] = atRest + glm::vec3(-inwards, _stroke.offsetY, _stroke.offsetZ);
            }
            model->markChanged();
        }
    }

private:
    // A stroke is a pull and a return along y. Each ends with the blades dropping or rising along z.
    static constexpr double TIMING_Y1 = 0.5, TIMING_Y2 = 1.2, TIMING_Z = 0.2;
    // Along y a stroke lasts 0.5 + 1.2, and along z 0.3 + 0.2 + 1 + 0.2. Both come to 1.7, which
    // keeps the two motions in step, so a change to one sum needs the same in the other.
    static constexpr double DELAY_Z1 = 0.3, DELAY_Z2 = 1;
    static constexpr double REACH_Y = 20, REACH_Z = 8;
    static constexpr double SKEW_COEFFICIENT = 0.2;

    struct Stroke {
        double offsetY = 0, timeY = 0;
        double offsetZ = 0, timeZ = 0, delayZ = DELAY_Z1;
        bool isPulling = true, isRising = false;
    };
    struct Corner {
        std::size_t index;
        glm::vec3 atRest;
    };
    /// A part is bent from its first use on, whichever ship that was: its corners at rest are noted then.
    struct RestPoses {
        // Ordered by owner, so that entries whose model is gone keep their place until bladesOf
        // erases them.
        std::map<Weak<Model3D>, std::vector<Corner>, std::owner_less<>> blades;
    };

    static std::vector<Corner> bladesOf(const Ref<Model3D>& model) {
        auto& known = ProcessState::of<RestPoses>().blades;
        std::erase_if(known, [](const auto& entry) { return entry.first.expired(); });
        const auto [entry, isFirstUse] = known.try_emplace(model);
        const std::span corners = model->positions();
        // The corners are read from a model just once, since it may be bent later on. An empty
        // model leaves here too, as it has no minimum.
        if (!isFirstUse || corners.empty()) return entry->second;
        const float lowest = std::ranges::min(corners, {}, [](const glm::vec3& corner) { return corner.z; }).z;
        for (std::size_t i = 0; i < corners.size(); ++i)
            if (corners[i].z == lowest) entry->second.push_back({i, corners[i]});
        return entry->second;
    }

    void row(double step) {
        Stroke& s = _stroke;
        s.timeY += step;
        s.timeZ += step;

        const double timingY = s.isPulling ? TIMING_Y1 : TIMING_Y2, fromY = s.isPulling ? REACH_Y : -REACH_Y;
        s.offsetY = Equation::easeOutQuad(s.timeY, fromY, -2 * fromY, timingY);
        if (s.timeY >= timingY) {
            // What goes beyond the end is carried into the next phase, so uneven frames don't slow
            // the stroke.
            s.timeY = std::fmod(s.timeY, timingY);
            s.isPulling = !s.isPulling;
        }

        if (s.delayZ > 0) {
            s.delayZ -= step;
            if (s.delayZ <= 0) s.timeZ = std::fmod(s.timeZ, s.isRising ? DELAY_Z2 : DELAY_Z1);
            return;
        }
        s.offsetZ = Equation::easeInQuad(s.timeZ, s.isRising ? 0 : REACH_Z, s.isRising ? REACH_Z : -REACH_Z, TIMING_Z);
        if (s.timeZ < TIMING_Z) return;
        s.timeZ = std::fmod(s.timeZ, TIMING_Z);
        s.delayZ = s.isRising ? DELAY_Z1 : DELAY_Z2;
        s.isRising = !s.isRising;
    }

    void rest(double step) {
        _stroke.offsetY = std::max(0.0, _stroke.offsetY - step);
        _stroke.offsetZ = std::max(0.0, _stroke.offsetZ - step);
        // The phase and its delays start afresh only once both offsets are at 0. At 1 unit in 200
        // ms, a blade 20 units out along y needs 4 seconds for that.
        if (_stroke.offsetY == 0 && _stroke.offsetZ == 0) _stroke = {};
    }

    std::vector<std::pair<Ref<Model3D>, std::vector<Corner>>> _paddles;
    Stroke _stroke;
};

}  // namespace

std::unique_ptr<ShipViewAnim> ShipViewAnim::of(const Scene3D& scene, const ModelAnimationDefinition& definition) {
    if (const auto* wheel = dynamic_cast<const WheelAnimationDefition*>(&definition))
        return std::make_unique<WheelAnim>(scene, *wheel);
    if (const auto* paddle = dynamic_cast<const PaddleAnimationDefition*>(&definition))
        return std::make_unique<PaddleAnim>(scene, *paddle);
    if (const auto* paddle = dynamic_cast<const PaddleNewAnimationDefinition*>(&definition))
        return std::make_unique<PaddleNewAnim>(scene, *paddle);
    return nullptr;
}

}  // namespace brinvale
