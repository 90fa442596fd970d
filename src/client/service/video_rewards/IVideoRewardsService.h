#pragma once

#include <string>

#include "base/Signal.h"

namespace brinvale {

class VideoRewardData;
class VideoRewardsModel;

/// Lets the player multiply a reward by watching a video. A window offers one while isEnabled(), isAvailable() and not
/// isWatched() hold.
class IVideoRewardsService : public Object {
public:
    BrinvaleSignal<> onAvailabilityChanged;

    /// Takes the player's limits, and starts the network of videos where there is one.
    virtual void initialize(const Ref<VideoRewardsModel>& model) = 0;
    /// The game goes to the background, and comes back.
    virtual void setActive(bool active) = 0;

    virtual bool isEnabled() const = 0;
    virtual bool isAvailable(const std::string& placement) const = 0;
    virtual double getRewardMultiplierFor(const std::string& placement) const = 0;

    /// The callback hears once whether the reward is earned.
    virtual void play(const VideoRewardData& data, const Callback<bool>& callback) = 0;
    /// In this run.
    virtual bool isWatched(const VideoRewardData& data) const = 0;
    virtual void markWatched(const VideoRewardData& data) = 0;
};

}  // namespace brinvale
