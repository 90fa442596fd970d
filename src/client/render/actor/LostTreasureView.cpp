/*
 * Shows a treasure chest that is open or closed by its model's state, and passes that state on to
 * the HUD. updateVisuals() runs at the start, on each STATE_CHANGE event and again when the scene
 * arrives, because the earlier calls may have found no parts to switch. Floating begins only with
 * the scene.
 */
#include "client/render/actor/LostTreasureView.h"

#include "client/config/GameContext.h"
#include "client/model/lost_treasures/LostTreasureModel.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/screens/IHud.h"
#include "engine/scene3d/Scene3D.h"

namespace brinvale {

void LostTreasureView::init() {
    _model->addEventListener(LostTreasureModelEvent::STATE_CHANGE, on<&LostTreasureView::updateVisuals>(this));
    // Sinking doesn't wait for the scene. If it arrives afterwards, animate() does nothing and the
    // chest stays on its way down.
    _model->addEventListener(LostTreasureModelEvent::SINK, on(this, "sink", [this] { sink(); }));
    updateVisuals();
    requestScene(context().assetStorage().getScene3d(_model->definition().modelName()));
}

double LostTreasureView::isoX() const { return _model->isoX(); }
double LostTreasureView::isoY() const { return _model->isoY(); }
double LostTreasureView::scale() const { return _model->scale(); }
glm::vec3 LostTreasureView::minBounds() const { return _model->definition().minBounds(); }
glm::vec3 LostTreasureView::maxBounds() const { return _model->definition().maxBounds(); }
bool LostTreasureView::interactable() const { return !_model->collectedAll(); }

void LostTreasureView::onScene() {
    updateVisuals();
    animate({.bottomPos = 5, .topPos = 10, .tilt = {3, 10}, .turn = Range{20, 40}});
}

void LostTreasureView::updateVisuals() {
    // The mark is set before the scene check, so the HUD follows the state even while the chest
    // can't be drawn. There may be no HUD.
    if (IHud* hud = context().hud()) hud->markSpecialBox(_model->state());
    if (!scene3d()) return;
    // Any state but COLLECTABLE shows the closed chest.
    const bool isOpen = _model->state() == LostTreasureModel::COLLECTABLE;
    if (const auto closed = scene3d()->find("Model::CLOSED")) closed->setVisible(!isOpen);
    if (const auto open = scene3d()->find("Model::OPEN")) open->setVisible(isOpen);
}

}  // namespace brinvale
