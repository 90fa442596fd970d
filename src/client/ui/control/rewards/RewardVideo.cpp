/*
 * Offers a rewarded video through a view's button. init() hooks up the press and the service's
 * availability signal, the press reaches the owner's callback, and the owner calls play(). The
 * request made there stays in _request after the video ends, because isWatched() asks the service
 * about it; forgetRequest() drops it so that another video can be played.
 */
#include "client/ui/control/rewards/RewardVideo.h"

#include "client/config/GameContext.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/video_rewards/IVideoRewardsService.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

void RewardVideo::init() {
    if (!context().videoService().isEnabled()) return;
    context().videoService().onAvailabilityChanged.add(on<&RewardVideo::updateAvailability>(this));
    const FactSheet sheet(*_view.lock());
    if (const auto button = sheet.find<IHaveInteraction>("btnReward")) button->onTriggered().add(_onPress);
    sheet.fill("btnRewardLabel", {multiplier()});
    updateAvailability();
}

void RewardVideo::play(std::string_view defId, std::string_view instId, const Callback<>& onWatched) {
    if (_isPlaying || isWatched()) return;
    _isPlaying = true;
    _request.emplace(_placement, defId, instId, context().synchronizedTime().timestamp());
    // The lambda holds a reference to this control, so it is still alive when the video ends, even
    // if its view is not.
    context().videoService().play(*_request, unowned([self = refOf(this), onWatched](bool isRewarded) {
        self->onVideoComplete(isRewarded, onWatched);
    }));
}

void RewardVideo::onVideoComplete(bool isRewarded, const Callback<>& onWatched) {
    _isPlaying = false;
    // Marked before updateAvailability(), which would otherwise still see an unwatched video and
    // could show "REWARD_ON" again.
    if (isRewarded) context().videoService().markWatched(*_request);
    updateAvailability();
    if (isRewarded) onWatched();
}

bool RewardVideo::isWatched() const { return _request && context().videoService().isWatched(*_request); }

double RewardVideo::multiplier() const { return context().videoService().getRewardMultiplierFor(_placement); }

void RewardVideo::updateAvailability() {
    const IVideoRewardsService& videos = context().videoService();
    const auto view = _view.lock();
    // _view is weak, and a video may end after the view has gone.
    if (!view || !view->root() || !videos.isEnabled()) return;
    view->setCurrentState(videos.isAvailable(_placement) && !isWatched() ? "REWARD_ON" : "REWARD_OFF");
}

void RewardVideo::forgetRequest() {
    _request.reset();
    updateAvailability();
}

}  // namespace brinvale
