/*
 * Moves a ship along its route by tweens, one for the way out and one for the way home. sail
 * starts a leg, update turns the bow at each step, and onLegFinished starts the way home or ends
 * in IDLE. The growth in focus is a tween of its own, which leaves the voyage alone.
 */
#include "client/render/map/ShipMapView.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/model/vessels/ShipModel.h"
#include "client/render/Space.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double FOCUS_GROWTH_TIME = 1;

}  // namespace

ShipMapView::ShipMapView(Ref<ShipModel> model)
    : _model(std::move(model)),
      _path(*_model->getPath()),
      _legTime(_model->travelTime() / 2.0),
      _wasFocused(_model->isFocusedIn()) {}

void ShipMapView::init() { requestScene(context().assetStorage().getMapShipScene3d(_model->modelNameMap())); }

void ShipMapView::setSailToDestination(double timePassed) { sail(TO_DESTINATION, _path.fromCity(), timePassed); }

void ShipMapView::setSailToCity(double timePassed) { sail(TO_CITY, _path.toCity(), timePassed); }

void ShipMapView::sail(State state, const PathLeg& leg, double timePassed) {
    log.debug("Ship {0} sails {1} on the map, {2} s in",
              {_model->objectId(), state == TO_CITY ? "home" : "out", timePassed});
    _state = state;
    // Both points begin at the start of the leg, so the first step of a leg that is partly over
    // gives a heading too.
    _iso = _lastIso = {leg.start.x, leg.start.y};
    tweens().to({{tweened(this, "x", _iso.x), leg.x}, {tweened(this, "y", _iso.y), leg.y}}, _legTime, easing::linear,
                {.passed = timePassed,
                 .onUpdate = on<&ShipMapView::update>(this),
                 .onComplete = on<&ShipMapView::onLegFinished>(this)});
}

/// Turns the bow along the last step.
void ShipMapView::update() {
    // Without a step there is no direction, and the old heading stays.
    if (_iso != _lastIso) _rotationZ = space::headingOf(_iso.x - _lastIso.x, _iso.y - _lastIso.y);
    _lastIso = _iso;
}

void ShipMapView::onLegFinished() {
    log.debug("Ship {0} has ended its leg on the map", {_model->objectId()});
    if (_state == TO_DESTINATION) return setSailToCity();
    _state = IDLE;
}

void ShipMapView::updateFocus(double delay) {
    const bool isFocused = _model->isFocusedIn();
    // Notes the new focus and goes on only if it differs from the old one, so repeated calls don't
    // start the growth again.
    if (std::exchange(_wasFocused, isFocused) == isFocused) return;
    const TweenProperty size = tweened(this, "scale", _scale);
    // A growth that still runs would overwrite the scale set below.
    tweens().stop(size);
    _scale = DEFAULT_SCALE;
    // The delay is passed as negative time: with 0.5, the growth begins half a second from now.
    if (isFocused) tweens().to(size, FOCUS_SCALE, FOCUS_GROWTH_TIME, easing::elasticOut, {.passed = -delay});
}

}  // namespace brinvale
