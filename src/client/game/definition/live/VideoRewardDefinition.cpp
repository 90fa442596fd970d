/*
 * Reads at which placement a video is offered, how often it may be watched and by what it
 * multiplies the reward.
 */
#include "client/game/definition/live/VideoRewardDefinition.h"

namespace brinvale {

void VideoRewardDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _placementType = getValueString(item, "placement_type");
    _maxWatchableTimes = getValueInt(item, "max_watchable_times");
    _rewardMultiplier = getValueNumber(item, "reward_multiplier");
}

}  // namespace brinvale
