/*
 * Books the rewards of places that have reached their goal: contractors, outposts, upgradeables,
 * social contracts and global contractors. The usual path is to queue the task while the model
 * still describes the finished goal, pay out, and let the model move on; the order shifts where a
 * value is needed from before or after that move. Some tasks list the rewards, others send only
 * ids. Since experience can raise the player's level, a level that goes to the server is read
 * before any is added.
 */
#include "client/command/map/ConfirmCommands.h"

#include "base/Numbers.h"
#include "client/command/Grants.h"
#include "client/config/GameContext.h"
#include "client/game/enum/SourceType.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/Admission.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/service/connection/task/RewardList.h"

namespace brinvale {

namespace {

// Which kinds of reward a place may pay. Captains and ships aren't switched on here, so a place
// that begins to offer them needs another set.
constexpr Grants PLACE_GOODS{.xp = true, .sailors = true};
constexpr Grants QUEST_REWARDS{.xp = true, .sailors = true, .captains = true, .ships = true};
// Differs from QUEST_REWARDS only in the source that its ships are booked under.
constexpr Grants MILESTONE_REWARDS{
    .xp = true, .sailors = true, .captains = true, .ships = true, .shipSource = SourceType::GLOBAL_CONTRACTOR};

struct ConfirmContractTask : Task {
    ConfirmContractTask(const ContractorModel& contractor, std::int32_t playerLevel, const PlaceRewards& rewards)
        : Task("confirm_contractor_quest") {
        set("def_id", contractor.defId()).set("quest_id", contractor.contractId());
        set("player_level", playerLevel).set("rewards", RewardList::of(RewardList::Form::TYPE_ID, rewards));
    }
};

struct OutpostConfirmTask : Task {
    explicit OutpostConfirmTask(std::string_view defId) : Task("confirm_outpost") { set("def_id", defId); }
};

struct ConfirmUpgradeableTask : Task {
    ConfirmUpgradeableTask(std::string_view defId, std::int32_t playerLevel) : Task("confirm_upgradeable") {
        set("def_id", defId).set("player_level", playerLevel);
    }
};

struct ConfirmSocialContractTask : Task {
    explicit ConfirmSocialContractTask(std::string_view objectId) : Task("confirm_social_contract") {
        set("inst_id", objectId);
    }
};

// Joins the ids with commas: a, b and c become "a,b,c". The first report is known by its address,
// so the loop must run over references into the vector. With no reports the loop never runs and
// front() isn't called.
struct ConfirmSocialContractRewardsTask : Task {
    explicit ConfirmSocialContractRewardsTask(const std::vector<SocialContractRewardModel>& reports)
        : Task("confirm_social_contract_rewards") {
        std::string ids;
        for (const auto& report : reports) ids += (&report == &reports.front() ? "" : ",") + report.objectId();
        set("inst_ids", ids);
    }
};

// Must be built before confirmObjective(), because the quest id and the rewards are read from the
// contractor's current objective.
struct ConfirmGlobalContractorObjectiveTask : Task {
    explicit ConfirmGlobalContractorObjectiveTask(const GlobalContractorModel& contractor)
        : Task("confirm_global_contractor_quest") {
        set("def_id", contractor.defId()).set("quest_id", contractor.objectiveInstId());
        set("rewards", RewardList::of(RewardList::Form::TYPE_ID, contractor.rewards()));
    }
};

struct ConfirmGlobalContractorMilestoneTask : Task {
    ConfirmGlobalContractorMilestoneTask(const GlobalContractorModel& contractor, std::int32_t playerLevel,
                                         const PlaceRewards& rewards)
        : Task("confirm_global_contractor_milestone") {
        set("player_level", playerLevel).set("global_contractor_def_id", contractor.defId());
        set("milestone_def_id", contractor.milestoneDefId())
            .set("rewards", RewardList::of(RewardList::Form::TYPE_ID, rewards));
    }
};

struct UpdateGlobalContractorLevelTask : Task {
    UpdateGlobalContractorLevelTask(std::string_view defId, std::int32_t playerLevel)
        : Task("update_global_contractor_level") {
        set("def_id", defId).set("player_level", playerLevel);
    }
};

}  // namespace

ConfirmContractCommand::ConfirmContractCommand(ContractorModel& contractor) : BaseCommand("ConfirmContractCommand") {
    // Drawn once and kept, so that the task and the payout use the same rewards.
    const PlaceRewards rewards = contractor.generateRewards();
    // Both the contract id and the level have to be read now: the payout may raise the level, and
    // the confirmation moves the contractor on.
    addTask(ConfirmContractTask(contractor, context().playerModel().level(), rewards));
    QUEST_REWARDS.give(rewards);
    // After this call done() tells whether that was the last quest, and generateRewards() then
    // draws the final rewards. So `contractor` has to be the very object that the model changes
    // under this id.
    context().contractorsModel().confirmContract(contractor.defId());
    // The server finds the final rewards itself.
    if (contractor.done()) QUEST_REWARDS.give(contractor.generateRewards());
}

OutpostConfirmCommand::OutpostConfirmCommand(OutpostModel& outpost) : BaseCommand("OutpostConfirmCommand") {
    addTask(OutpostConfirmTask(outpost.defId()));
    context().outpostsModel().confirmOutpost(outpost.defId());
    // Unlike an upgradeable's, this experience is read after the confirmation, so the outpost must
    // still be there and hold it.
    context().playerModel().updateXp(outpost.getXp());
}

UpgradeableConfirmCommand::UpgradeableConfirmCommand(UpgradeableModel& upgradeable)
    : BaseCommand("UpgradeableConfirmCommand") {
    PlayerModel& player = context().playerModel();
    // Takes the level before updateXp() below can raise it.
    addTask(ConfirmUpgradeableTask(upgradeable.defId(), player.level()));
    // Has to stay ahead of confirmLocation(), which moves the site on; asked later, getXp() would
    // speak of another level.
    const std::int32_t xp = upgradeable.getXp(Admission::playerScale().xpToShare());  // of the level that is left
    context().mapModel().confirmLocation(upgradeable.defId(), ObjectType::UPGRADEABLE);
    player.updateXp(xp);
}

ConfirmSocialContractCommand::ConfirmSocialContractCommand(SocialContractorModel& socialContractor)
    : BaseCommand("ConfirmSocialContractCommand") {
    addTask(ConfirmSocialContractTask(socialContractor.objectId()));
    // Read and paid before the model confirms the contract. The server gets only the object id and
    // no amount.
    PLACE_GOODS.give(socialContractor.rewardType(), socialContractor.rewardId(), socialContractor.rewardAmount());
    context().socialContracts().confirmContract(socialContractor.uniqueId());
    context().socialContracts().setTrigger(0);
}

ConfirmSocialContractRewardsCommand::ConfirmSocialContractRewardsCommand()
    : BaseCommand("ConfirmSocialContractRewardsCommand") {
    // This is a vector of its own, so it stays whole for the task even when the model's reports
    // are removed at the end.
    const auto reports = context().socialContracts().getRewards();
    MaterialModel& materials = context().materialModel();
    // Summed as a double so that many reports can't overflow: two of 2,000,000,000 make
    // 4,000,000,000, while a 32-bit integer ends at 2,147,483,647. saturated() narrows the sum
    // only once, at the end.
    double xp = 0;
    bool hasMaterials = false;
    // Experience is only summed here and materials are added at once. A report of another type
    // changes neither, but it is still sent with the others and removed.
    for (const SocialContractRewardModel& report : reports) {
        if (report.objType() == ObjectType::XP) xp += report.amount();
        if (report.objType() != ObjectType::MATERIAL) continue;
        materials.addMaterialPlayer(report.defId(), report.amount(), false);
        hasMaterials = true;
    }
    // One update after the loop covers all the materials, and there is none if no report brought
    // any.
    if (hasMaterials) materials.dispatchUpdate();
    addTask(ConfirmSocialContractRewardsTask(reports));
    context().playerModel().updateXp(saturated(xp));
    context().socialContracts().removeAllRewards();
}

ConfirmGlobalContractorObjectiveCommand::ConfirmGlobalContractorObjectiveCommand(GlobalContractorModel& contractor)
    : BaseCommand("ConfirmGlobalContractorObjectiveCommand") {
    addTask(ConfirmGlobalContractorObjectiveTask(contractor));
    // The task lists the same contractor.rewards(), so both uses must come before
    // confirmObjective().
    PLACE_GOODS.give(contractor.rewards());
    context().globalContractorsModel().confirmObjective(contractor.defId());
}

ConfirmGlobalContractorMilestoneCommand::ConfirmGlobalContractorMilestoneCommand(GlobalContractorModel& contractor,
                                                                                 std::int32_t playerLevel,
                                                                                 const PlaceRewards& rewards)
    : BaseCommand("ConfirmGlobalContractorMilestoneCommand") {
    // Level and rewards come from the caller because they were drawn together. Reading the
    // player's present level here could pair the rewards with a level they weren't drawn for.
    addTask(ConfirmGlobalContractorMilestoneTask(contractor, playerLevel, rewards));
    MILESTONE_REWARDS.give(rewards);
    context().globalContractorsModel().confirmMilestone(contractor.uniqueId());
}

UpdateGlobalContractorLevelCommand::UpdateGlobalContractorLevelCommand(GlobalContractorModel& contractor)
    : BaseCommand("UpdateGlobalContractorLevelCommand") {
    // Read once, so that the model and the server are sure to get the same level for the next
    // draw.
    const std::int32_t level = context().playerModel().level();
    context().globalContractorsModel().updateContractorLevel(contractor.defId(), level);
    addTask(UpdateGlobalContractorLevelTask(contractor.defId(), level));
}

}  // namespace brinvale
