/*
 * Shows floating cargo at the place its model gives, and takes it away on the model's SINK event.
 * The two kinds differ in starting angle and motion, which they set once the scene has arrived.
 */
#include "client/render/actor/CargoView.h"

#include "client/config/GameContext.h"
#include "client/model/vessels/CargoModel.h"
#include "client/service/asset_storage/AssetStorage.h"

namespace brinvale {

void CargoView::init() {
    _model->addEventListener(CargoModelEvent::SINK, on<&CargoView::onSink>(this));
    requestScene(context().assetStorage().getScene3d(_model->modelName()));
}

double CargoView::isoX() const { return _model->isoX(); }
double CargoView::isoY() const { return _model->isoY(); }
double CargoView::scale() const { return _model->scale(); }
glm::vec3 CargoView::minBounds() const { return _model->minBounds(); }
glm::vec3 CargoView::maxBounds() const { return _model->maxBounds(); }
bool CargoView::interactable() const { return _model->interactable(); }

// Without a scene there is nothing to see sink, so the view ends at once, as it does for an
// instant sink.
void CargoView::onSink(const CargoModelEvent& event) { scene3d() && !event.instantSink ? sink() : end(); }

void ShipCargoView::onScene() {
    // Set before animate(), whose first rock reads it: from 40 the crate turns to between -20 and
    // -40.
    _rotationZ = 40;
    animate({.bottomPos = 5, .topPos = 10, .tilt = {3, 10}, .turn = Range{20, 40}});
}

void ItemsOfferCargoView::onScene() {
    _rotationZ = 25;
    animate({.bottomPos = 5, .topPos = 10, .tilt = {5, 10}, .turn = Range{20, 60}});
}

}  // namespace brinvale
