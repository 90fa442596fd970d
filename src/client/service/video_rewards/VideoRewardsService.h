#pragma once

#include <memory>
#include <set>
#include <string>

#include "client/service/video_rewards/IVideoRewardsService.h"
#include "platform/Timers.h"

namespace brinvale {

class VideoExtension;

/// Plays the device's rewarded videos, and tells the server how each has begun and ended.
class VideoRewardsService : public IVideoRewardsService {
public:
    /// Players below it are offered no videos.
    static constexpr int FIRST_LEVEL = 5;
    /// How long after a video has closed its reward may still come.
    static constexpr int GRACE_MS = 2000;

    void initialize(const Ref<VideoRewardsModel>& model) override;
    void setActive(bool active) override;

    bool isEnabled() const override;
    bool isAvailable(const std::string& placement) const override;
    double getRewardMultiplierFor(const std::string& placement) const override;

    void play(const VideoRewardData& data, const Callback<bool>& callback) override;
    bool isWatched(const VideoRewardData& data) const override;
    void markWatched(const VideoRewardData& data) override;

protected:
    void onDispose() override;

private:
    struct Request;

    void connectNetwork(bool connect);
    void onAvailability(bool available);
    void onOpened();
    void onRewarded();
    void onClosed();
    void onShowFailed(const std::string& code, const std::string& description);
    void complete();
    /// Ends the request with that report.
    void end(std::string_view action, bool rewarded);
    void forgetRequest();

    Ref<VideoRewardsModel> _model;
    Ref<VideoExtension> _network;  // once it is started
    bool _isAvailable = false;
    std::shared_ptr<Request> _request;
    TimerId _grace = 0;
    std::set<std::string> _watched;
};

}  // namespace brinvale
