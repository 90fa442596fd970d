/*
 * Draws one harbour ship from the state of its model. State changes decide whether it holds a
 * scene and whether its sails start out furled. The frame's update then turns the model's step
 * into a bow angle and a share of furling, and setupModel writes both into the scene at drawing.
 * The update must therefore come first in a frame, or the ship is drawn with the pose of the frame
 * before.
 */
#include "client/render/actor/ShipView.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/game/enum/SourceType.h"
#include "client/model/vessels/ShipDock.h"
#include "client/model/vessels/ShipModel.h"
#include "client/render/Space.h"
#include "client/render/actor/ShipViewAnim.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/scene3d/Scene3D.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double SELECTION_TILT = 6, SELECTION_TILT_TIME = 0.2;
// Degrees, and degrees a millisecond.
constexpr double STRAIGHT = 8, TURNING_SPEED = 0.07;
// World units and milliseconds: a frame of 22 ms takes the sails in or out by 22 / 2200 = 0.01.
constexpr double FURLING_DISTANCE = 330, FURLING_TIME = 2200;

/// From -180 to 180.
double turnBetween(double from, double to) { return std::remainder(to - from, 360); }

}  // namespace

ShipView::ShipView(Ref<ShipModel> model) : _model(std::move(model)) {}

ShipView::~ShipView() = default;

void ShipView::init() {
    _model->addEventListener(ShipModelEvent::STATE_CHANGED, on<&ShipView::onStateChanged>(this));
    _model->addEventListener(ShipModelEvent::SELECTED, on<&ShipView::onSelected>(this));
    _rotationZ = _model->dockingRotation();
    // Run once by hand, so that the state which the ship already has takes effect without a
    // change.
    onStateChanged();
}

double ShipView::isoX() const { return _model->isoX(); }
double ShipView::isoY() const { return _model->isoY(); }
double ShipView::scale() const { return _model->scale(); }
double ShipView::alpha() const { return _model->alpha(); }
glm::vec3 ShipView::minBounds() const { return _model->definition().minBounds(); }
glm::vec3 ShipView::maxBounds() const { return _model->definition().maxBounds(); }

bool ShipView::rendered() const { return interactable() || _model->state() == ShipModel::TO_DEPOT; }

bool ShipView::interactable() const {
    const ShipModel::State state = _model->state();
    return state == ShipModel::AT_DOCKS || state == ShipModel::TO_DOCKS || state == ShipModel::FROM_DOCKS;
}

bool ShipView::isOfferOf(std::string_view sourceType) const {
    return _model->isOffer() && _model->sourceType() == sourceType;
}

void ShipView::onStateChanged() {
    const ShipModel::State state = _model->state();
    if (state == ShipModel::AT_DOCKS) _rotationZ = _model->dockingRotation();
    if (state == ShipModel::AT_DOCKS || state == ShipModel::TO_DOCKS) {
        // A docked ship has the course of its berth and later turns away from it by degrees. One
        // sailing in has none yet, so its first step sets the bow outright. FROM_DOCKS changes
        // neither this nor the sails.
        _hasCourse = state == ShipModel::AT_DOCKS;
        _furled = state == ShipModel::AT_DOCKS && !isOfferOf(SourceType::MERCHANT_OFFER) ? 1 : 0;
    }
    if (!rendered()) {
        // Both hold on to parts of the scene, so they go before it does.
        _animations.clear();
        _sails.reset();
        dropScene();
    } else if (!hasRequestedScene() && !isOfferOf(SourceType::ITEMS_OFFER)) {  // of those, only the chest is seen
        requestScene(context().assetStorage().getCityShipScene3d(_model->modelName()));
    }
}

void ShipView::onScene() {
    _sails.emplace(*scene3d());
    for (const auto& definition : _model->definition().animations())
        if (auto animation = definition ? ShipViewAnim::of(*scene3d(), *definition) : nullptr)
            _animations.push_back(std::move(animation));
}

void ShipView::onSelected() {
    const TweenProperty tilt = tweened(this, "tilt", _rotationY);
    tweens().sequence({{{{tilt, SELECTION_TILT}}, SELECTION_TILT_TIME, easing::sineOut},
                       {{{tilt, 0}}, SELECTION_TILT_TIME, easing::sineOut}});
}

void ShipView::update(int deltaTime) {
    if (!_model->isMoving()) return takeStep(0, 0);
    takeStep(_model->distanceX(), _model->distanceY());
    const double heading = space::headingOf(_model->distanceX(), _model->distanceY());
    // Astern means that the bow, opposite to the heading, still points nearly as it did at the
    // berth. Docked at 90 with a heading of 265, the bow would be at 445, which is -5 from 90 and
    // within the 8 allowed.
    _isAstern = _model->state() == ShipModel::FROM_DOCKS &&
                std::abs(turnBetween(_model->dockingRotation(), heading + 180)) < STRAIGHT;
    turnTo(_isAstern ? heading + 180 : heading, deltaTime);

    // She turns out before she sets them, or they would be seen edge-on.
    const bool isTurningOut = _furled == 1 && std::abs(turnBetween(_rotationZ, heading)) > STRAIGHT;
    // Turning out counts only while the sails are fully furled, so a later bend in the course
    // doesn't stop them from being set.
    const bool isTakenIn = _isAstern || isTurningOut || isNearBerth();
    const double work = deltaTime / FURLING_TIME;
    if (!isOfferOf(SourceType::MERCHANT_OFFER)) _furled = std::clamp(_furled + (isTakenIn ? work : -work), 0.0, 1.0);
}

bool ShipView::isNearBerth() const {
    if (_model->state() != ShipModel::TO_DOCKS || !_model->dock()) return false;
    const Vector2D& berth = _model->dock()->entrance().end;
    return std::hypot(berth.x - isoX(), berth.y - isoY()) < FURLING_DISTANCE;
}

void ShipView::turnTo(double heading, int deltaTime) {
    // The shorter way round, at most 1.4 degrees in a frame of 20 ms. _rotationZ may grow past
    // 180, which turnBetween evens out.
    const double turn = turnBetween(_rotationZ, heading), most = TURNING_SPEED * deltaTime;
    _rotationZ += std::exchange(_hasCourse, true) ? std::clamp(turn, -most, most) : turn;
}

void ShipView::setupModel(int deltaTime) {
    _sails->show(_furled, _rotationZ);
    for (const auto& part : scene3d()->opaqueModels())
        if (const auto upgrade = upgradeOf(part->name())) part->setVisible(_model->level() > *upgrade);
    // Going astern counts as a negative way: wheels driven by the ship's step turn backwards,
    // while oars come to rest.
    const double way = _isAstern ? -distanceTraveled() : distanceTraveled();
    for (const auto& animation : _animations) animation->update(way, deltaTime);
}

}  // namespace brinvale
