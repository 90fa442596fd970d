#include "client/command/map/ConfirmCommands.h"

#include "base/Numbers.h"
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
#include "client/model/sailors/SailorsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/task/RewardList.h"

namespace brinvale {

namespace {

Markup placeRewardsField(const PlaceRewards& rewards) {
    RewardList list(RewardList::Form::TYPE_ID);
    for (const auto& reward : rewards) list.add(reward->objectTypeStr(), reward->defId(), reward->amount());
    return list.markup();
}

struct ConfirmContractTask : Task {
    ConfirmContractTask(const ContractorModel& contractor, std::int32_t playerLevel, const PlaceRewards& rewards)
        : Task("confirm_contractor_quest") {
        set("def_id", contractor.defId()).set("quest_id", contractor.contractId());
        set("player_level", playerLevel).set("rewards", placeRewardsField(rewards));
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

struct ConfirmSocialContractRewardsTask : Task {
    explicit ConfirmSocialContractRewardsTask(const std::vector<SocialContractRewardModel>& reports)
        : Task("confirm_social_contract_rewards") {
        std::string ids;
        for (const auto& report : reports) ids += (&report == &reports.front() ? "" : ",") + report.objectId();
        set("inst_ids", ids);
    }
};

struct ConfirmGlobalContractorObjectiveTask : Task {
    explicit ConfirmGlobalContractorObjectiveTask(const GlobalContractorModel& contractor)
        : Task("confirm_global_contractor_quest") {
        set("def_id", contractor.defId()).set("quest_id", contractor.objectiveInstId());
        set("rewards", placeRewardsField(contractor.rewards()));
    }
};

struct ConfirmGlobalContractorMilestoneTask : Task {
    ConfirmGlobalContractorMilestoneTask(const GlobalContractorModel& contractor, std::int32_t playerLevel,
                                         const PlaceRewards& rewards)
        : Task("confirm_global_contractor_milestone") {
        set("player_level", playerLevel).set("global_contractor_def_id", contractor.defId());
        set("milestone_def_id", contractor.milestoneDefId()).set("rewards", placeRewardsField(rewards));
    }
};

struct UpdateGlobalContractorLevelTask : Task {
    UpdateGlobalContractorLevelTask(std::string_view defId, std::int32_t playerLevel)
        : Task("update_global_contractor_level") {
        set("def_id", defId).set("player_level", playerLevel);
    }
};

/// Materials, experience and sailors; anything else is left to the server.
void takePlaceGoods(ObjectType type, std::string_view defId, std::int32_t amount) {
    if (type == ObjectType::MATERIAL) context().materialModel().addMaterialPlayer(defId, amount);
    if (type == ObjectType::XP) context().playerModel().updateXp(amount);
    if (type == ObjectType::SAILOR) context().sailorsModel().addSailors(amount);
}

/// The same, and ships and captains, one of each whatever the amount.
void takePlaceRewards(const PlaceRewards& rewards, std::string_view shipSource) {
    for (const auto& reward : rewards) {
        const ObjectType type = reward->objectType();
        takePlaceGoods(type, reward->defId(), reward->amount());
        if (type == ObjectType::SHIP) context().vesselsModel().addShip(reward->defId(), shipSource);
        if (type == ObjectType::CAPTAIN) context().vesselsModel().addCaptain(reward->defId(), SourceType::REWARD);
    }
}

}  // namespace

ConfirmContractCommand::ConfirmContractCommand(ContractorModel& contractor) : BaseCommand("ConfirmContractCommand") {
    const PlaceRewards rewards = contractor.generateRewards();
    addTask(ConfirmContractTask(contractor, context().playerModel().level(), rewards));
    takePlaceRewards(rewards, SourceType::REWARD);
    context().contractorsModel().confirmContract(contractor.defId());
    // The server finds the final rewards itself.
    if (contractor.done()) takePlaceRewards(contractor.generateRewards(), SourceType::REWARD);
}

OutpostConfirmCommand::OutpostConfirmCommand(OutpostModel& outpost) : BaseCommand("OutpostConfirmCommand") {
    addTask(OutpostConfirmTask(outpost.defId()));
    context().outpostsModel().confirmOutpost(outpost.defId());
    context().playerModel().updateXp(outpost.getXp());
}

UpgradeableConfirmCommand::UpgradeableConfirmCommand(UpgradeableModel& upgradeable)
    : BaseCommand("UpgradeableConfirmCommand") {
    PlayerModel& player = context().playerModel();
    addTask(ConfirmUpgradeableTask(upgradeable.defId(), player.level()));
    const std::int32_t xp = upgradeable.getXp(Admission::playerScale().xpToShare());  // of the level that is left
    context().mapModel().confirmLocation(upgradeable.defId(), ObjectType::UPGRADEABLE);
    player.updateXp(xp);
}

ConfirmSocialContractCommand::ConfirmSocialContractCommand(SocialContractorModel& socialContractor)
    : BaseCommand("ConfirmSocialContractCommand") {
    addTask(ConfirmSocialContractTask(socialContractor.objectId()));
    takePlaceGoods(socialContractor.rewardType(), socialContractor.rewardId(), socialContractor.rewardAmount());
    context().socialContracts().confirmContract(socialContractor.uniqueId());
    context().socialContracts().setTrigger(0);
}

ConfirmSocialContractRewardsCommand::ConfirmSocialContractRewardsCommand()
    : BaseCommand("ConfirmSocialContractRewardsCommand") {
    const auto reports = context().socialContracts().getRewards();
    MaterialModel& materials = context().materialModel();
    double xp = 0;
    bool hasMaterials = false;
    for (const SocialContractRewardModel& report : reports) {
        if (report.objType() == ObjectType::XP) xp += report.amount();
        if (report.objType() != ObjectType::MATERIAL) continue;
        materials.addMaterialPlayer(report.defId(), report.amount(), false);
        hasMaterials = true;
    }
    if (hasMaterials) materials.dispatchUpdate();
    addTask(ConfirmSocialContractRewardsTask(reports));
    context().playerModel().updateXp(saturated(xp));
    context().socialContracts().removeAllRewards();
}

ConfirmGlobalContractorObjectiveCommand::ConfirmGlobalContractorObjectiveCommand(GlobalContractorModel& contractor)
    : BaseCommand("ConfirmGlobalContractorObjectiveCommand") {
    addTask(ConfirmGlobalContractorObjectiveTask(contractor));
    const PlaceRewards rewards = contractor.rewards();
    for (const auto& reward : rewards) takePlaceGoods(reward->objectType(), reward->defId(), reward->amount());
    context().globalContractorsModel().confirmObjective(contractor.defId());
}

ConfirmGlobalContractorMilestoneCommand::ConfirmGlobalContractorMilestoneCommand(GlobalContractorModel& contractor,
                                                                                 std::int32_t playerLevel,
                                                                                 const PlaceRewards& rewards)
    : BaseCommand("ConfirmGlobalContractorMilestoneCommand") {
    addTask(ConfirmGlobalContractorMilestoneTask(contractor, playerLevel, rewards));
    takePlaceRewards(rewards, SourceType::GLOBAL_CONTRACTOR);
    context().globalContractorsModel().confirmMilestone(contractor.uniqueId());
}

UpdateGlobalContractorLevelCommand::UpdateGlobalContractorLevelCommand(GlobalContractorModel& contractor)
    : BaseCommand("UpdateGlobalContractorLevelCommand") {
    const std::int32_t level = context().playerModel().level();
    context().globalContractorsModel().updateContractorLevel(contractor.defId(), level);
    addTask(UpdateGlobalContractorLevelTask(contractor.defId(), level));
}

}  // namespace brinvale
