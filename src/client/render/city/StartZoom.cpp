#include "client/render/city/StartZoom.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/render/BaseScreen.h"
#include "engine/Camera.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double START_ZOOM_BEGIN = 0.48, START_ZOOM_END = 0.78;
constexpr double START_ZOOM_DELAY = 1, START_ZOOM_DURATION = 3;

}  // namespace

void StartZoom::start() {
    // From so far above, a large stage would show where the world ends.
    _camera.setZoom(std::max(START_ZOOM_BEGIN, _screen.minScale()));
    _screen.tweenCameraToPosition(_screen.cameraX(), _screen.cameraY(), 0, easing::linear);
    tweens().to(tweened<&Camera::zoom, &Camera::setZoom>(&_camera), START_ZOOM_END, START_ZOOM_DURATION,
                easing::sineOut,
                {.passed = -START_ZOOM_DELAY,
                 .onUpdate = on<&StartZoom::onStep>(this),
                 .onComplete = on<&StartZoom::finish>(this)});
    context().sharedDispatcher().interactableClicked.addOnce(on<&StartZoom::finish>(this));
}

/// The screen holds zoom and camera within their limits, and saves the zoom.
void StartZoom::onStep() { _screen.zoom(1, 0, _screen.defaultCameraFocusX(), _screen.defaultCameraFocusY()); }

void StartZoom::finish() {
    dispose();
    context().sharedDispatcher().startZoomFinished.dispatch();
}

void StartZoom::onDispose() { tweens().stop(&_camera); }

}  // namespace brinvale
