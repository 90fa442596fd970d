/*
 * Runs the construction site through its states as the building's model changes. A change goes
 * through enter(), which observes the atlas, and onAtlas() then starts the fade that the state
 * calls for. The two signals tell the building to fade the opposite way at the same moment. The
 * way back to NORMAL usually waits for fadeToNormal(), which the building calls once its picture
 * is there.
 */
#include "client/render/actor/BuildingConstructionView.h"

#include "client/config/GameContext.h"
#include "client/game/settings/GridSettings.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/render/BaseTileView.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/Texture.h"
#include "tween/Tweens.h"

namespace brinvale {

void BuildingConstructionView::init() {
    _model->addEventListener(BuildingModelStateEvent::STATE_CHANGED,
                             on<&BuildingConstructionView::onStateChanged>(this));
    // A building that is already in upgrade shows its site at once, with no fade and no signal.
    if (_model->isInUpgrade()) enter(CONSTRUCTION);
}

void BuildingConstructionView::onStateChanged(const BuildingModelStateEvent& event) {
    if (event.newState == event.prevState) return;
    if (event.newState == BuildingModel::UPGRADING) return enter(FADE_TO_CONSTRUCTION);
    if (event.newState == BuildingModel::UPGRADE_FINISHED) return enter(CONSTRUCTION);
    // After a finished upgrade the site stays up until fadeToNormal() is called. With the state at
    // NORMAL there is nothing to take down.
    if (event.prevState == BuildingModel::UPGRADE_FINISHED || _state == NORMAL) return;

    // The building is put to work before it has faded back in, perhaps before its picture has come.
    tweens().stop(this);
    _state = NORMAL;
    signalFadeInOriginalTexture.dispatch();
}

void BuildingConstructionView::fadeToNormal() {
    // The building calls this whenever its atlas arrives, also on first load, so both checks are
    // needed to let through only a site whose upgrade has been taken.
    if (_state == CONSTRUCTION && _model->state() == BuildingModel::IDLE) enter(FADE_TO_NORMAL);
}

void BuildingConstructionView::enter(State state) {
    _state = state;
    if (!_atlas) _atlas = context().assetStorage().getBuildingSiteAtlas(_model->constructionTexture());
    // Fades start only in onAtlas(), so observing again is what sets off a new state's fade, even
    // when the atlas is kept from an earlier one.
    _atlas->addObserver(this, on<&BuildingConstructionView::onAtlas>(this));
}

void BuildingConstructionView::onAtlas() {
    if (!_texture && (_texture = atlasPiece(_atlas->key(), "main"))) {
        // On the grid the site stands on the building's near corner; elsewhere it hangs from the building's place.
        const double left = -_model->constructionTileWidth() * context().gridSettings().tileWidthHalf();
        // The frame's height counts if the texture has one, otherwise the region's. Sideways, a
        // site 3 tiles wide with a half tile width of 20 starts at -60.
        const double height = _texture->frame().value_or(_texture->region()).height * _texture->scaleFactor();
        _area = _model->isOnGrid() ? trimmedArea(*_texture, left, -height) : trimmedArea(*_texture, 0, 0);
    }
    if (_state == FADE_TO_CONSTRUCTION) {
        signalFadeOutOriginalTexture.dispatch();
        fade(0, 1, CONSTRUCTION);
    } else if (_state == FADE_TO_NORMAL) {
        signalFadeInOriginalTexture.dispatch();
        fade(1, 0, NORMAL);
    }
}

// The state changes to the next one only when the tween completes, so both pictures are drawn
// throughout the fade.
void BuildingConstructionView::fade(double from, double to, State then) {
    _alpha = from;
    tweens().to(tweened(this, "alpha", _alpha), to, FADE_TIME, easing::linear,
                {.onComplete = on(this, "faded", [this, then] { _state = then; })});
}

void BuildingConstructionView::render(Batcher& batcher, const Point& place, const Filter* filter) const {
    if (!_texture || _state == NORMAL) return;
    // CONSTRUCTION ignores _alpha, which may still be 0 from an earlier fade to normal or be
    // partway through a fade when the upgrade finishes.
    drawOver(batcher, *_texture, {place.x + _area.x, place.y + _area.y, _area.width, _area.height},
             {.alpha = _state == CONSTRUCTION ? 1 : _alpha}, filter);
}

}  // namespace brinvale
