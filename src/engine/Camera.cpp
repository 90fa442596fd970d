/*
 * Maps the scene to stage pixels by a zoom and a shift, which place the position at the stage's
 * centre or, after setViewport, in its top left corner.
 */
#include "engine/Camera.h"

#include <algorithm>

#include "engine/Engine.h"

namespace brinvale {

void Camera::setViewport(double width, double height) {
    const EngineContext& stage = Engine::instance().context();
    _isTopLeft = true;
    _position = {};
    // The smaller ratio keeps the whole area in view: 400 by 300 on a stage of 800 by 900 gives
    // min(2, 3) = 2.
    _zoom = std::min(stage.width() / width, stage.height() / height);
}

Transform Camera::toStage() const {
    const EngineContext& stage = Engine::instance().context();
    const double centreX = _isTopLeft ? 0 : stage.width() / 2.0, centreY = _isTopLeft ? 0 : stage.height() / 2.0;
    return {_zoom, 0, 0, _zoom, centreX - _position.x * _zoom, centreY - _position.y * _zoom};
}

}  // namespace brinvale
