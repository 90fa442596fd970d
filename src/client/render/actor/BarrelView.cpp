/*
 * Starts a barrel leaning at random, lets it float at once and asks for its scene by the
 * definition's model name. The model's SINK event later ends the motion, with an extra nod if the
 * barrel was clicked.
 */
#include "client/render/actor/BarrelView.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/barrel/BarrelModel.h"
#include "client/render/Chance.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "tween/Tweens.h"

namespace brinvale {

void BarrelView::init() {
    _model->addEventListener(BarrelModelEvent::SINK, on<&BarrelView::onSink>(this));
    // One draw sets both tilts, so they grow together: 0.5 gives 8 degrees about x and 7 about y.
    const double tilt = chance();
    _rotationX = roundHalfUp(3 + 10 * tilt);
    _rotationY = roundHalfUp(3 + 8 * tilt);
    // The motion below has no turn, so rock() keeps this angle.
    _rotationZ = roundHalfUp(30 * chance());
    animate({.bottomPos = 25, .topPos = 30, .tilt = {3, 10}, .turn = std::nullopt});
    requestScene(context().assetStorage().getScene3d(_model->definition().modelName()));
}

double BarrelView::isoX() const { return _model->pos().x; }
double BarrelView::isoY() const { return _model->pos().y; }
glm::vec3 BarrelView::minBounds() const { return _model->definition().minBounds(); }
glm::vec3 BarrelView::maxBounds() const { return _model->definition().maxBounds(); }
bool BarrelView::interactable() const { return !_model->clicked(); }

void BarrelView::onSink() {
    if (!_model->clicked()) return sink(BarrelModel::UP_DOWN_TIME);
    sink(BarrelModel::SINK_TIME, 0.3);
    const TweenProperty x = tweened(this, "rotationX", _rotationX), y = tweened(this, "rotationY", _rotationY);
    // Must follow sink(), which stops the view's running tweens. The nod takes 0.5 s, so its last
    // 0.2 s overlap the descent that starts after 0.3 s.
    tweens().sequence({{{{x, -20}, {y, 0}}, 0.2, easing::sineIn}, {{{x, 0}}, 0.3, easing::sineOut}});
}

}  // namespace brinvale
