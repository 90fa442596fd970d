/*
 * Collects the rewards of achievements, daily quests and lost treasures. A collecting command
 * queues its task, pays the rewards out through Grants, and only then moves the model on, so the
 * payout belongs to the step being closed. Achievement and quest rewards arrive with the video's
 * share included, while a lost treasure's are multiplied here. A lost treasure has two earlier
 * commands, one to activate it and one to start its unlocking.
 */
#include "client/command/live/RewardCommands.h"

#include "client/command/Grants.h"
#include "client/config/GameContext.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/game/rules/Chests.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/service/connection/task/RewardList.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/video_rewards/IVideoRewardsService.h"

namespace brinvale {

namespace {

// Carries no rewards, only the achievement and whether a video was watched.
struct ConfirmAchievementTask : Task {
    ConfirmAchievementTask(std::string_view defId, bool isVideoRewarded) : Task("confirm_achievement") {
        set("def_id", defId);
        // Without a video the field is left out altogether instead of being sent as "0".
        if (isVideoRewarded) set("watched_video", "1");
    }
};

// The level is a parameter because the rewards were rolled for it; the player's present level may
// differ.
struct ConfirmDailyQuestRewardTask : Task {
    ConfirmDailyQuestRewardTask(const DailyQuestModel& quest, std::int32_t playerLevel,
                                std::span<const Ref<GeneratedRewardData>> rewards, bool isVideoRewarded)
        : Task("confirm_quest_reward") {
        set("quest_id", quest.defId()).set("questline_id", quest.questlineId()).set("player_level", playerLevel);
        set("rewards", RewardList::of(RewardList::Form::TYPE_ID, rewards));
        if (isVideoRewarded) set("watched_video", "1");
    }
};

// The three actions share one shape and differ only in the task's name. Collecting adds its own
// fields afterwards.
struct LostTreasureTask : Task {
    static constexpr const char* ACTIVATE = "activate_lost_treasure";
    static constexpr const char* UNLOCK = "unlock_lost_treasure";
    static constexpr const char* COLLECT = "collect_lost_treasure";

    LostTreasureTask(const char* action, const LostTreasureModel& treasure) : Task(action) {
        set("def_id", treasure.defId());
    }
};

}  // namespace

ConfirmAchievementCommand::ConfirmAchievementCommand(const AchievementModel& model,
                                                     std::span<const RewardDefinition> finalReward,
                                                     bool isVideoRewarded)
    : BaseCommand("ConfirmAchievementCommand") {
    addTask(ConfirmAchievementTask(model.defId(), isVideoRewarded));
    // Paid before the confirmation below, while the achievement still stands at the level these
    // rewards belong to.
    for (const RewardDefinition& reward : finalReward)
        Grants{.xp = true, .sailors = true}.give(reward.objectType, reward.defId, reward.amount);
    context().achievements().confirmAchievement(model.defId());
}

DailyQuestsCollectCommand::DailyQuestsCollectCommand(const DailyQuestModel& quest, std::int32_t playerLevel,
                                                     std::span<const Ref<GeneratedRewardData>> rewards,
                                                     bool isVideoRewarded)
    : BaseCommand("DailyQuestsCollectCommand") {
    addTask(ConfirmDailyQuestRewardTask(quest, playerLevel, rewards, isVideoRewarded));
    // The task above has already listed these same rewards, so what is given and what is reported
    // must stay one list.
    Grants{.xp = true, .sailors = true, .captains = true}.give(rewards);
    context().dailyQuests().confirmDailyQuestLine(quest.questlineId(), quest.defId());
}

LostTreasureActivateCommand::LostTreasureActivateCommand(const LostTreasureModel& treasure)
    : BaseCommand("LostTreasureActivateCommand") {
    addTask(LostTreasureTask(LostTreasureTask::ACTIVATE, treasure));
}

LostTreasureUnlockCommand::LostTreasureUnlockCommand(const LostTreasureModel& treasure)
    : BaseCommand("LostTreasureUnlockCommand") {
    addTask(LostTreasureTask(LostTreasureTask::UNLOCK, treasure));
    // The start is taken from the synchronized clock, the time source that the unlocking has to be
    // measured against.
    context().lostTreasures().startUnlocking(treasure.defId(), context().synchronizedTime().timestamp());
}

LostTreasureCollectCommand::LostTreasureCollectCommand(const LostTreasureModel& treasure,
                                                       std::span<const Ref<GeneratedRewardData>> rewards,
                                                       bool isVideoRewarded)
    : BaseCommand("LostTreasureCollectCommand") {
    const std::string placement(VideoRewardPlacement::LOST_TREASURE);
    // The service is asked for its factor only after a video; otherwise the factor is 1.
    const double multiplier = isVideoRewarded ? context().videoService().getRewardMultiplierFor(placement) : 1;
    // Ships and captains are counted in pieces. Their rolled amount is ignored, and the multiplier
    // works on 1.
    const auto comesOneByOne = [](const GeneratedRewardData& reward) {
        return reward.objectType() == ObjectType::SHIP || reward.objectType() == ObjectType::CAPTAIN;
    };
    // Builds new reward objects, so the caller's rolled ones keep their amounts. With a factor of
    // 2, a material rolled as 50 goes into multiplied() as 50 and 2, but a ship rolled as 5 goes
    // in as 1 and 2.
    Chests::Rewards finalRewards;
    for (const auto& reward : rewards)
        finalRewards.push_back(
            make<GeneratedRewardData>(reward->objectType(), reward->defId(),
                                      Chests::multiplied(comesOneByOne(*reward) ? 1 : reward->amount(), multiplier)));

    LostTreasureTask task(LostTreasureTask::COLLECT, treasure);
    // Reports the multiplied rewards, the same list that is given out below, so both sides book
    // equal amounts.
    task.set("rewards", RewardList::of(RewardList::Form::OBJECT_TYPE, finalRewards));
    if (isVideoRewarded) task.set("watched_video", "1");
    addTask(task);

    constexpr Grants ALL{
        .xp = true, .sailors = true, .captains = true, .ships = true, .shipSource = SourceType::LOST_TREASURE};
    // A ship or captain whose final amount is 2 takes two calls, and one with 0 takes none.
    // Anything else takes a single call that carries the whole amount.
    for (const auto& reward : finalRewards)
        for (std::int32_t times = comesOneByOne(*reward) ? reward->amount() : 1; times > 0; --times)
            ALL.give(reward->objectType(), reward->defId(), reward->amount());
    context().lostTreasures().collect(treasure.defId());
}

}  // namespace brinvale
