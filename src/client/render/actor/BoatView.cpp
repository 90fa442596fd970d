/*
 * Draws a boat and the catch beside its berth from the state of their models. The boat's heading
 * changes on arrival events, while update() feeds its steps to VesselView and setupModel() picks
 * the parts to show. The catch turns steadily in its own update() and shows the crate part that
 * matches its fill level.
 */
#include "client/render/actor/BoatView.h"

#include <cmath>

#include "client/config/GameContext.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale {

void BoatView::init() {
    const auto turnAtBerth = [this] { _rotationZ = _model->dockRotation(); };
    const auto turnAtSpot = [this] { _rotationZ = _model->spotRotation(); };
    _model->addEventListener(BoatModelEvent::LEVEL_UP, on<&BoatView::requestLevel>(this));
    _model->addEventListener(BoatModelEvent::AT_DOCKING_SPOT, on(this, "berth", turnAtBerth));
    _model->addEventListener(BoatModelEvent::AT_FISHING_SPOT, on(this, "spot", turnAtSpot));
    // The condition covers the whole choice: only a boat that is heading to the dock and isn't
    // idle starts with the spot's rotation. The events do the rest from then on.
    _model->todock() && !_model->isIdle() ? turnAtSpot() : turnAtBerth();
    requestLevel();
}

// Also runs on LEVEL_UP, when modelName() may name another scene; requestScene() lets go of the
// one before.
void BoatView::requestLevel() { requestScene(context().assetStorage().getBoatScene3d(_model->modelName())); }

double BoatView::isoX() const { return _model->isoX(); }
double BoatView::isoY() const { return _model->isoY(); }
double BoatView::scale() const { return _model->scale(); }
glm::vec3 BoatView::minBounds() const { return _model->definition().minBounds(); }
glm::vec3 BoatView::maxBounds() const { return _model->definition().maxBounds(); }
// Truncates toward zero, so 0.8 counts as 0 and 2.7 as 2.
double BoatView::distanceTraveled() const { return std::trunc(VesselView::distanceTraveled()); }

void BoatView::update() { takeStep(_model->isoX() - _model->lastIsoX(), _model->isoY() - _model->lastIsoY()); }

void BoatView::setupModel(int) {
    const auto folded = scene3d()->find("Model::folded"), unfolded = scene3d()->find("Model::unfolded");
    // Without both parts neither is touched, so a model that lacks this pair is drawn as it is.
    // With both, a boat that is going neither way shows neither.
    if (!folded || !unfolded) return;
    folded->setVisible(_model->tofishing());
    unfolded->setVisible(_model->todock());
}

void BoatCargoView::init() { requestScene(context().assetStorage().getScene3d(_model->modelName())); }

double BoatCargoView::isoX() const { return _model->isoX(); }
double BoatCargoView::isoY() const { return _model->isoY(); }
double BoatCargoView::scale() const { return _model->scale(); }
glm::vec3 BoatCargoView::minBounds() const { return _model->minBounds(); }
glm::vec3 BoatCargoView::maxBounds() const { return _model->maxBounds(); }

// The floor of 1 avoids a division by zero when nothing is to be collected. The bounds are
// exclusive: 5 of 10 gives step 2, 7 of 10 gives step 3, and exactly 0.3 is still step 1.
int BoatCargoView::fillLevel() const {
    const double ratio = double(_model->collected()) / std::max(_model->toCollect(), 1);
    return ratio > 0.6 ? 3 : ratio > 0.3 ? 2 : 1;
}

// One degree for each 30 of deltaTime, so a full turn takes 10800. The remainder keeps the angle
// below 360: 359.5 plus 1 becomes 0.5.
void BoatCargoView::update(int deltaTime) { _rotationZ = std::fmod(_rotationZ + deltaTime / 30.0, 360); }

void BoatCargoView::setupModel(int) {
    const int level = fillLevel();
    // Parts whose name holds no upgrade number keep their visibility.
    for (const auto& part : scene3d()->opaqueModels())
        if (const auto upgrade = upgradeOf(part->name())) part->setVisible(*upgrade == level);
}

}  // namespace brinvale
