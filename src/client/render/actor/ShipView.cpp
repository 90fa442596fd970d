#include "client/render/actor/ShipView.h"

#include "client/config/GameContext.h"
#include "client/game/enum/SourceType.h"
#include "client/model/vessels/ShipModel.h"
#include "client/render/Space.h"
#include "client/render/actor/ShipViewAnim.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/scene3d/Scene3D.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double SELECTION_TILT = 6, SELECTION_TILT_TIME = 0.2;

}  // namespace

ShipView::ShipView(Ref<ShipModel> model) : _model(std::move(model)) {}

ShipView::~ShipView() = default;

void ShipView::init() {
    _model->addEventListener(ShipModelEvent::STATE_CHANGED, on<&ShipView::onStateChanged>(this));
    _model->addEventListener(ShipModelEvent::SELECTED, on<&ShipView::onSelected>(this));
    _rotationZ = _model->dockingRotation();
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

bool ShipView::isFolded() const {
    return (_model->state() == ShipModel::AT_DOCKS || _model->state() == ShipModel::TO_DEPOT) &&
           !isOfferOf(SourceType::MERCHANT_OFFER);
}

void ShipView::onStateChanged() {
    if (_model->state() == ShipModel::AT_DOCKS) _rotationZ = _model->dockingRotation();
    if (!rendered()) {
        _animations.clear();
        dropScene();
    } else if (!hasRequestedScene() && !isOfferOf(SourceType::ITEMS_OFFER)) {  // of those, only the chest is seen
        requestScene(context().assetStorage().getCityShipScene3d(_model->modelName()));
    }
}

void ShipView::onScene() {
    for (const auto& definition : _model->definition().animations())
        if (auto animation = definition ? ShipViewAnim::of(*scene3d(), *definition) : nullptr)
            _animations.push_back(std::move(animation));
}

void ShipView::onSelected() {
    const TweenProperty tilt = tweened(this, "tilt", _rotationY);
    tweens().sequence({{{{tilt, SELECTION_TILT}}, SELECTION_TILT_TIME, easing::sineOut},
                       {{{tilt, 0}}, SELECTION_TILT_TIME, easing::sineOut}});
}

void ShipView::update() {
    if (!_model->isMoving()) return takeStep(0, 0);
    takeStep(_model->distanceX(), _model->distanceY());
    _rotationZ = space::headingOf(_model->distanceX(), _model->distanceY());
}

void ShipView::setupModel(int deltaTime) {
    const bool folded = isFolded();
    for (const auto& part : scene3d()->opaqueModels()) {
        const std::string& name = part->name();
        if (name.find("Model::unfolded") != name.npos)
            part->setVisible(!folded);
        else if (name.find("Model::folded") != name.npos)
            part->setVisible(folded);
        else if (const auto upgrade = upgradeOf(name))
            part->setVisible(_model->level() > *upgrade);
    }
    for (const auto& animation : _animations) animation->update(distanceTraveled(), deltaTime);
}

}  // namespace brinvale
