#pragma once

#include <cstdint>

#include "client/command/BaseCommand.h"
#include "client/game/rules/map/PlaceRules.h"

// A place has reached its goal, and the player takes the reward.

namespace brinvale {

class ContractorModel;
class GlobalContractorModel;
class OutpostModel;
class SocialContractorModel;
class UpgradeableModel;

/// The last quest also brings the contractor's final rewards.
struct ConfirmContractCommand : BaseCommand {
    explicit ConfirmContractCommand(ContractorModel& contractor);
};

struct OutpostConfirmCommand : BaseCommand {
    explicit OutpostConfirmCommand(OutpostModel& outpost);
};

struct UpgradeableConfirmCommand : BaseCommand {
    explicit UpgradeableConfirmCommand(UpgradeableModel& upgradeable);
};

struct ConfirmSocialContractCommand : BaseCommand {
    explicit ConfirmSocialContractCommand(SocialContractorModel& socialContractor);
};

/// Takes all trade reports at once.
struct ConfirmSocialContractRewardsCommand : BaseCommand {
    ConfirmSocialContractRewardsCommand();
};

struct ConfirmGlobalContractorObjectiveCommand : BaseCommand {
    explicit ConfirmGlobalContractorObjectiveCommand(GlobalContractorModel& contractor);
};

/// Takes what the contractor's generateMilestoneRewards() has drawn for that level.
struct ConfirmGlobalContractorMilestoneCommand : BaseCommand {
    ConfirmGlobalContractorMilestoneCommand(GlobalContractorModel& contractor, std::int32_t playerLevel,
                                            const PlaceRewards& rewards);
};

/// Comes before every new objective: the server draws the same one, for the player's level.
struct UpdateGlobalContractorLevelCommand : BaseCommand {
    explicit UpdateGlobalContractorLevelCommand(GlobalContractorModel& contractor);
};

}  // namespace brinvale
