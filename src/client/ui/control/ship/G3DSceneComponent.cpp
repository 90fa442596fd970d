/*
 * Draws a ship's scene on top of the interface and turns it frame by frame. Each render() first
 * lets the attached transform move the component, then writes matrix and light into the scene and
 * draws it within an optional mask. The transform only changes the component's angles, so its step
 * has to come before the matrix is built. The component holds the transform strongly and is held
 * weakly in return, which avoids a cycle.
 */
#include "client/ui/control/ship/G3DSceneComponent.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/settings/LightSettings.h"
#include "client/render/Space.h"
#include "engine/Batcher.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale {

void G3DFrameTransform::setTarget(const Ref<G3DSceneComponent>& target) {
    // Clearing the old component's link may drop the last reference to this object, so one is held
    // until the end.
    const auto self = refOf(this);
    if (const auto before = _target.lock()) before->_frameUpdate = nullptr;
    _target = target;
    if (!target) return;
    target->_frameUpdate = self;
    update();
}

void G3DSceneComponent::setScene(Ref<Scene3D> scene) {
    _scene = std::move(scene);
    // The sails belong to one scene and are made anew with it, so they exist exactly when a scene
    // does.
    _sails.reset();
    if (_scene) _sails.emplace(*_scene);
}

void G3DSceneComponent::render(const Camera&, Batcher& batcher) {
    if (!_scene || !visible) return;
    if (_frameUpdate) _frameUpdate->update();

    _sails->show(0, rotationZ);
    for (const auto& part : _scene->opaqueModels())
        if (part->name().find("Model::upgrade") != std::string::npos) part->setVisible(true);
    // Written in reverse: the ship turns about its own mast before it is tilted.
    glm::mat4 matrix = glm::translate(glm::mat4(1), glm::vec3(posX, posY, 0));
    matrix = glm::rotate(matrix, glm::radians(float(rotationX)), {1, 0, 0});
    matrix = glm::rotate(matrix, glm::radians(float(rotationY)), {0, 1, 0});
    matrix = glm::rotate(matrix, glm::radians(float(rotationZ)), {0, 0, 1});
    _scene->setMatrix(glm::scale(matrix, glm::vec3(float(scale))));

    const LightSettings& light = context().lightSettings();
    _scene->setAmbientColor(light.ambientColor());
    _scene->setLightColor(light.lightColor());
    _scene->setLightDirection(light.direction());
    _scene->setTint(glm::vec4(1));

    // Lives until the end of the function, so the mask covers both the clearing of the depth and
    // the drawing.
    std::optional<MaskScope> mask;
    if (renderMask) mask.emplace(batcher, *renderMask);
    Scene3D::clearDepth(batcher);
    _scene->draw(batcher, space::cameraMatrix());
}

void G3DSceneRotation::setTarget(const Ref<G3DSceneComponent>& target) {
    // The base makes a first step with the old values, so the reset has to follow it.
    G3DFrameTransform::setTarget(target);
    setRotationZ(START_ANGLE_Z);
    _state = MuseumRotationState::STOPPED;
    _step = START_ROTATION_Z;
    _startSpeed = 0;
    _frame = 0;
    _orientation = 1;
}

void G3DSceneRotation::update() {
    if (_state != MuseumRotationState::STOPPED) setRotationZ(rotationZ() + _step);
    if (_state == MuseumRotationState::SPIN) {
        // The speed falls steeply at first and reaches 0 at frame 60. With a start speed of 2,
        // frame 0 gives a step of 2.1, frame 15 about 0.69 and frame 60 exactly 0.1, where inertia
        // takes over. Multiplying by the orientation twice lets a spin to the left use the same
        // lower limit.
        const double speed = _startSpeed - _startSpeed * std::pow(double(_frame++) / MAX_TIME, 0.25);
        _step = std::max(MIN_ROTATION_Z, MIN_ROTATION_Z + speed * _orientation) * _orientation;
        if (std::abs(_step) <= MIN_ROTATION_Z) startInertia();
    }
    setRotationZ(rotationZ() + _step);
}

void G3DSceneRotation::setRotationX(double degrees) {
    if (target()) target()->rotationX = degrees;
}

void G3DSceneRotation::setRotationZ(double degrees) {
    if (target()) target()->rotationZ = degrees;
}

void G3DSceneRotation::startSpin(double startSpeed) {
    // Rounded to hundredths, so a tiny flick such as 0.004 becomes 0 and is ignored.
    const double speed = roundHalfUp(startSpeed * 100) / 100;
    if (_state == MuseumRotationState::SPIN || speed == 0) return;
    _state = MuseumRotationState::SPIN;
    _startSpeed = speed;
    _frame = 0;
    _orientation = speed < 0 ? -1 : 1;
}

void G3DSceneRotation::clicked() { _state == MuseumRotationState::STOPPED ? startInertia() : stop(); }

void G3DSceneRotation::stop() {
    _state = MuseumRotationState::STOPPED;
    // update() adds the step in every state, so the state alone would not halt the model. After
    // setTarget() the state is STOPPED too, but the step of -0.15 keeps it turning.
    _step = 0;
}

void G3DSceneRotation::startInertia() {
    _state = MuseumRotationState::INERTIA;
    _step = MIN_ROTATION_Z * _orientation;
}

}  // namespace brinvale
