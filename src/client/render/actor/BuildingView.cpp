/*
 * Draws a building with its construction site over it, both shifted by the selection hop and
 * tinted by the same filter while it is being placed. Taking a finished upgrade requests the atlas
 * of the new look; when it arrives, onAtlas() replaces the picture and lets the site fade away.
 * The site's signals drive the building's own alpha, so the two cross-fade over the same time.
 */
#include "client/render/actor/BuildingView.h"

#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/render/actor/BuildingConstructionView.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "engine/Filter.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double HOP_HEIGHT = 2, HOP_TIME = 0.1;

/// What a building that is being placed is drawn with.
struct CollisionFilters {
    static Ref<TintFilter> of(int color) {
        const Tint tint = Tint::of(color);
        const auto filter = make<TintFilter>();
        filter->set(tint.red, tint.green, tint.blue, 0.5);
        return filter;
    }

    const Filter* at(BuildingModel::Collision type) const {
        if (type == BuildingModel::NONE_COLLISION) return nullptr;
        // Null means that no filter is used. A type other than NONE_COLLISION and COLLIDING counts
        // as free.
        return (type == BuildingModel::COLLIDING ? blocked : free).get();
    }

    Ref<TintFilter> blocked = of(0xFF0000), free = of(0x12940C);
};

}  // namespace

void BuildingView::init() {
    _model->addEventListener(BuildingModelStateEvent::STATE_CHANGED, on<&BuildingView::onStateChanged>(this));
    _model->addEventListener(BuildingModelEvent::SELECTION_CHANGED, on<&BuildingView::playSelectionAnimation>(this));
    _construction = make<BuildingConstructionView>(_model);
    _construction->signalFadeOutOriginalTexture.add(on(this, "out", [this] { fadeTo(0); }));
    _construction->signalFadeInOriginalTexture.add(on(this, "in", [this] { fadeTo(1); }));
    requestAtlas();
}

void BuildingView::onDispose() { _construction->dispose(); }

void BuildingView::onStateChanged(const BuildingModelStateEvent& event) {
    // The new picture is requested only when the finished upgrade is taken; until then the site
    // covers the change.
    if (event.prevState == BuildingModel::UPGRADE_FINISHED && event.newState == BuildingModel::IDLE) requestAtlas();
}

void BuildingView::requestAtlas() {
    const Ref<AssetHandle> atlas = context().assetStorage().getBuildingAtlas(_model->look().texture);
    // At most two handles are kept. If B is loading in place of A and C is requested, A loses its
    // observer, B becomes the previous one and C the current one.
    if (atlas != _atlas) {
        if (_previousAtlas) _previousAtlas->removeObserver(this);
        _previousAtlas = std::exchange(_atlas, atlas);
    }
    _atlas->addObserver(this, on<&BuildingView::onAtlas>(this));
}

void BuildingView::onAtlas() {
    if (!_atlas->success()) return;  // an earlier level's has come late
    _texture = atlasPiece(_atlas->key(), "main");
    // The negated pivot puts that point of the picture on the building's place: a pivot of (40,
    // 70) sets the corner at (-40, -70) before trimming.
    if (_texture) _picture = trimmedArea(*_texture, -_model->look().pivotX, -_model->look().pivotY);
    // The member is already null when the observer is removed, and the temporary holds the handle
    // until that call is done.
    if (_previousAtlas) std::exchange(_previousAtlas, nullptr)->removeObserver(this);
    // Comes after the new picture is set, so that is the one that fades in.
    _construction->fadeToNormal();
}

// Starts from the present alpha, so turning back halfway through a fade causes no jump.
void BuildingView::fadeTo(double alpha) {
    tweens().to(tweened(this, "alpha", _alpha), alpha, BuildingConstructionView::FADE_TIME, easing::linear);
}

void BuildingView::playSelectionAnimation() {
    // The event also comes on deselection, and a building that is being placed must not hop.
    if (!_model->isSelected() || _model->collisionType() != BuildingModel::NONE_COLLISION) return;
    const TweenProperty hop = tweened(this, "hop", _animationY);
    // Two units up and back again, 0.1 s each way. Only the drawn place moves, not the model's
    // position.
    tweens().sequence({{{{hop, -HOP_HEIGHT}}, HOP_TIME, easing::sineOut}, {{{hop, 0}}, HOP_TIME, easing::sineIn}});
}

Rect BuildingView::bounds() const { return _model->bounds(); }

bool BuildingView::isSeenIn(const Rect& view) const {
    // Shadows and scaffolding reach beyond the box that takes taps.
    const Rect around{view.x - _model->isoX(), view.y - _model->isoY() - _animationY, view.width, view.height};
    // Both areas are relative to the building's place, so the view was shifted to match: a view
    // starting at x 500 starts at 20 for a building at 480.
    return _picture.overlaps(around) || _construction->area().overlaps(around);
}

void BuildingView::render(Batcher& batcher) const {
    const Filter* filter = ProcessState::of<CollisionFilters>().at(_model->collisionType());
    const Point place{_model->isoX(), _model->isoY() + _animationY};
    // In the CONSTRUCTION state the site alone is drawn; during a fade the building comes first
    // and the site goes over it.
    if (_texture && _construction->renderBuildingTexture())
        drawOver(batcher, *_texture, {place.x + _picture.x, place.y + _picture.y, _picture.width, _picture.height},
                 {.alpha = _alpha}, filter);
    _construction->render(batcher, place, filter);
}

}  // namespace brinvale
