/*
 * Shows one fog cell as a cloud whose opacity is the only thing animated: fading, lifting and
 * covering all work on that number, and a lift that has begun keeps other fades out until the
 * cloud is covered again.
 */
#include "client/render/map/FogView.h"

#include "client/model/outposts/FogModel.h"
#include "client/render/Chance.h"
#include "client/render/map/MapLocationView.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double FOG_LIFT_TIME = 1;

}  // namespace

FogView::FogView(Ref<FogModel> model) : _model(std::move(model)), _isFlipped(roundHalfUp(100 * chance()) < 50) {}

void FogView::fadeTo(double alpha, double seconds) {
    if (!_isLifting) tweens().to(tweened(this, "alpha", _alpha), alpha, seconds, easing::linear);
}

void FogView::lift(Callback<> onLifted) {
    // A second call returns here and its callback is dropped, so only the first caller hears of
    // the end.
    if (std::exchange(_isLifting, true)) return;
    tweens().to(tweened(this, "alpha", _alpha), 0, FOG_LIFT_TIME, easing::linear, {.onComplete = std::move(onLifted)});
}

void FogView::cover() {
    // Stopped first, or a running tween would go on writing over the opacity set below.
    tweens().stop(this);
    _alpha = COVERED_ALPHA;
    _isLifting = false;
}

void FogView::render(const RenderData& data, const Texture& cloud) const {
    if (_model->visible()) drawIfSeen(data, cloud, {_model->isoX(), _model->isoY()}, _isFlipped ? -1 : 1, 1, _alpha);
}

}  // namespace brinvale
