#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// The places at which a video may be offered, as definitions and the server write them.
struct VideoRewardPlacement {
    static constexpr std::string_view WRECK_REWARD = "wreck_reward";
    static constexpr std::string_view TREASURE_REWARD = "treasure_reward";
    static constexpr std::string_view LOST_TREASURE = "lost_treasure";
    static constexpr std::string_view PAYMENT_WINDOW = "payment_window";
    static constexpr std::string_view DAILY_QUEST_REWARD = "daily_quest_reward";
    static constexpr std::string_view CONTRACTOR_QUEST = "contractor_quest";
    static constexpr std::string_view CONTRACTOR_FINAL_REWARD = "contractor_final_reward";
    static constexpr std::string_view BUY_CAPTAIN_AT_SHOP = "buy_captain_at_shop";
    static constexpr std::string_view PLAYER_LEVEL_REWARD = "player_level_reward";
    static constexpr std::string_view ACHIEVEMENT_REWARD = "achievement_reward";
};

/// What watching a video does to the reward at one placement, and how often.
class VideoRewardDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& placementType() const { return _placementType; }
    /// Within one cooldown.
    std::int32_t maxWatchableTimes() const { return _maxWatchableTimes; }
    double rewardMultiplier() const { return _rewardMultiplier; }

private:
    std::string _placementType;
    std::int32_t _maxWatchableTimes = 0;
    double _rewardMultiplier = 1;
};

}  // namespace brinvale
