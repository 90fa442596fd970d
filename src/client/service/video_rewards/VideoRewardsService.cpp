/*
 * Shows rewarded videos through the device's extension and tells the asker whether the reward is
 * earned. initialize() takes the model and, where videos are enabled, starts the network and
 * listens to it. play() keeps a single request, which the network's signals then mark as rewarded
 * or closed, in either order. complete() settles it as soon as the result is known or the grace
 * time is over, and end() reports it and calls back.
 */
#include "client/service/video_rewards/VideoRewardsService.h"

#include "base/Log.h"
#include "client/command/player/AppCommands.h"
#include "client/config/GameContext.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/video_rewards/VideoRewardsModel.h"
#include "ext/VideoExtension.h"
#include "platform/Extension.h"
#include "platform/Platform.h"

namespace brinvale {

// The video being shown. Both flags are only ever raised, each by its own signal.
struct VideoRewardsService::Request {
    VideoRewardData data;
    Callback<bool> callback;
    bool isRewarded = false;
    bool isClosed = false;
};

void VideoRewardsService::initialize(const Ref<VideoRewardsModel>& model) {
    _model = model;
    // A later call still swaps the model, but doesn't start the network a second time.
    if (_network || !isEnabled() || appConfig().isAmazon() || isDisposed()) return;
    _network = extension<VideoExtension>();
    if (!_network) return;

    // The listeners go on before start(), so nothing that it signals is missed. isReady() then
    // gives the state to begin with.
    connectNetwork(true);
    _network->start(appConfig().setting(appConfig().isIos() ? "video_ios_key" : "video_android_key"));
    log.debug("SDK Version {0}, ", {_network->version()});
    _isAvailable = _network->isReady();
}

// Adding and removing share one list, so that no listener is left behind. Needs _network, which is
// why onDispose() clears it only afterwards.
void VideoRewardsService::connectNetwork(bool connect) {
    const auto link = [connect](auto& signal, auto listener) {
        connect ? signal.add(listener) : signal.remove(listener);
    };
    link(_network->onAvailabilityChanged, on<&VideoRewardsService::onAvailability>(this));
    link(_network->onOpened, on<&VideoRewardsService::onOpened>(this));
    link(_network->onRewarded, on<&VideoRewardsService::onRewarded>(this));
    link(_network->onClosed, on<&VideoRewardsService::onClosed>(this));
    link(_network->onShowFailed, on<&VideoRewardsService::onShowFailed>(this));
}

void VideoRewardsService::onDispose() {
    if (_network) connectNetwork(false);
    _network = nullptr;
    forgetRequest();
}

void VideoRewardsService::setActive(bool active) {
    if (_network) _network->setActive(active);
}

bool VideoRewardsService::isEnabled() const { return _model && _model->isEnabled(); }

bool VideoRewardsService::isAvailable(const std::string& placement) const {
    // The network is started only after isEnabled() has found a model, so _model isn't checked
    // here.
    return _network && _isAvailable && context().playerModel().level() >= FIRST_LEVEL && _model->isAvailable(placement);
}

double VideoRewardsService::getRewardMultiplierFor(const std::string& placement) const {
    // Without a model the reward stays as it is.
    return _model ? _model->getRewardMultiplierFor(placement) : 1;
}

bool VideoRewardsService::isWatched(const VideoRewardData& data) const { return _watched.contains(data.hash()); }
void VideoRewardsService::markWatched(const VideoRewardData& data) { _watched.insert(data.hash()); }

void VideoRewardsService::onAvailability(bool available) {
    log.debug("A video is ready: {0}", {available});
    // Set before the dispatch, so that listeners who ask isAvailable() get the new answer.
    _isAvailable = available;
    onAvailabilityChanged.dispatch();
}

// One video

void VideoRewardsService::play(const VideoRewardData& data, const Callback<bool>& callback) {
    if (!_network) return callback(false);
    // Also cancels the grace timer of the video before, which would otherwise settle the new
    // request.
    forgetRequest();
    _request = std::make_shared<Request>(Request{data, callback});
    _network->show(data.placement());
}

void VideoRewardsService::onOpened() {
    if (_request) VideoRewardsTrackingCommand(VideoRewardsTrackingCommand::START, _request->data);
}

void VideoRewardsService::onRewarded() {
    if (!_request) return;
    _request->isRewarded = true;
    // The reward came after the close but within the grace time, so there is no need to wait for
    // the timer.
    if (_request->isClosed) complete();
}

void VideoRewardsService::onClosed() {
    if (!_request) return;
    // A close after the reward settles the request at once, and so does a second close. Otherwise
    // the reward has 2000 ms to arrive before the request ends without one.
    if (std::exchange(_request->isClosed, true) || _request->isRewarded) return complete();
    _grace = platform().timers().after(GRACE_MS, on<&VideoRewardsService::complete>(this));
}

void VideoRewardsService::onShowFailed(const std::string& code, const std::string& description) {
    if (!_request) return;
    log.warn("Failed to show video add: {0} {1}", {code, description});
    end(VideoRewardsTrackingCommand::ERROR, false);
}

void VideoRewardsService::complete() {
    // There is a request here: the signals check for it, and forgetRequest() cancels the timer
    // together with it. Only an earned reward marks the placement as seen.
    if (!_request->isRewarded) return end(VideoRewardsTrackingCommand::CLOSE, false);
    _model->setSeenFor(_request->data.placement());
    end(VideoRewardsTrackingCommand::FINISH, true);
}

void VideoRewardsService::end(std::string_view action, bool rewarded) {
    // The local reference keeps the request alive until the callback has run. _request is cleared
    // first, so a callback that calls play() again doesn't lose its new request.
    const auto request = _request;
    forgetRequest();
    VideoRewardsTrackingCommand(action, request->data);
    request->callback(rewarded);
}

void VideoRewardsService::forgetRequest() {
    platform().timers().cancel(_grace);
    _request = nullptr;
}

}  // namespace brinvale
