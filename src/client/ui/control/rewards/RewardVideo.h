#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "client/model/video_rewards/VideoRewardsModel.h"

namespace brinvale {

class IView;

/// A view's offer to multiply a reward for a video: it works "btnReward" and "btnRewardLabel", and keeps the view in
/// "REWARD_ON" while there is a video to be had. It does nothing for a player who gets no videos.
class RewardVideo : public Object {
public:
    /// Whoever hears of the press calls play().
    RewardVideo(const Ref<IView>& view, std::string_view placement, Callback<> onPress)
        : _view(view), _placement(placement), _onPress(std::move(onPress)) {}
    void init() override;

    /// Nothing while one plays, or after one was watched. A video that is watched to its end is told even when the
    /// view has gone by then.
    void play(std::string_view defId, std::string_view instId, const Callback<>& onWatched);
    bool isWatched() const;
    double multiplier() const;

    void updateAvailability();
    /// The watched video is spent: the next may be offered.
    void forgetRequest();

private:
    void onVideoComplete(bool isRewarded, const Callback<>& onWatched);

    const Weak<IView> _view;
    const std::string _placement;
    const Callback<> _onPress;
    std::optional<VideoRewardData> _request;
    bool _isPlaying = false;
};

}  // namespace brinvale
