#pragma once

#include <cstdint>
#include <span>

#include "base/Object.h"
#include "client/command/BaseCommand.h"

// Achievements, quests and lost treasures. With `isVideoRewarded` the player has watched a video for more.

namespace brinvale {

class AchievementModel;
class DailyQuestModel;
class GeneratedRewardData;
class LostTreasureModel;
struct RewardDefinition;

/// Collects the current level. The rewards are the level's, with what the video adds.
struct ConfirmAchievementCommand : BaseCommand {
    ConfirmAchievementCommand(const AchievementModel& model, std::span<const RewardDefinition> finalReward,
                              bool isVideoRewarded);
};

/// Collects a quest's chest. The rewards are those rolled for that level, with what the video adds.
struct DailyQuestsCollectCommand : BaseCommand {
    DailyQuestsCollectCommand(const DailyQuestModel& quest, std::int32_t playerLevel,
                              std::span<const Ref<GeneratedRewardData>> rewards, bool isVideoRewarded);
};

/// Tells the server of a treasure that has floated up.
struct LostTreasureActivateCommand : BaseCommand {
    explicit LostTreasureActivateCommand(const LostTreasureModel& treasure);
};

/// Begins to unlock the current chest.
struct LostTreasureUnlockCommand : BaseCommand {
    explicit LostTreasureUnlockCommand(const LostTreasureModel& treasure);
};

/// Collects the current chest. The rewards are as they were rolled: what the video adds is reckoned here.
struct LostTreasureCollectCommand : BaseCommand {
    LostTreasureCollectCommand(const LostTreasureModel& treasure, std::span<const Ref<GeneratedRewardData>> rewards,
                               bool isVideoRewarded);
};

}  // namespace brinvale
