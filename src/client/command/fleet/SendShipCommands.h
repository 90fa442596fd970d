#pragma once

#include <cstdint>

#include "client/command/BaseCommand.h"
#include "client/model/ChangeData.h"

// One command for each kind of place. Load and sailors are what the window has worked out, the captain's bonus
// included.

namespace brinvale {

class ContractorModel;
class DealerModel;
class GlobalContractorModel;
class MarketplaceModel;
class OutpostModel;
class ShipModel;
class ShiptreasureModel;
class ShipwreckModel;
class SocialContractorModel;
class UpgradeableModel;
struct Voyage;

/// What all of them do once they know the voyage. A ship that still has its last cargo stays where it is.
class SendShipCommand : public BaseCommand {
protected:
    using BaseCommand::BaseCommand;

    /// The voyage begins now.
    void send(ShipModel& ship, Task task, Voyage voyage, const BaseChangeData& cost) const;
};

struct ContractorSendShipCommand : SendShipCommand {
    ContractorSendShipCommand(ShipModel& ship, ContractorModel& contractor, double capacityUsed,
                              std::int32_t sailorsUsed);
};

struct GlobalContractorSendShipCommand : SendShipCommand {
    GlobalContractorSendShipCommand(ShipModel& ship, GlobalContractorModel& contractor, double capacityUsed,
                                    std::int32_t sailorsUsed);
};

struct UpgradeableSendShipCommand : SendShipCommand {
    UpgradeableSendShipCommand(ShipModel& ship, UpgradeableModel& upgradeable, std::int32_t capacityUsed,
                               std::int32_t sailorsUsed);
};

struct SendShipSocialContractorCommand : SendShipCommand {
    SendShipSocialContractorCommand(ShipModel& ship, SocialContractorModel& socialContractor, std::int32_t capacityUsed,
                                    std::int32_t sailorsUsed);
};

struct OutpostSendShipCommand : SendShipCommand {
    OutpostSendShipCommand(ShipModel& ship, OutpostModel& outpost, std::int32_t sailorsUsed);
};

struct SendShipWreckCommand : SendShipCommand {
    SendShipWreckCommand(ShipModel& ship, ShipwreckModel& wreck, std::int32_t sailorsUsed);
};

struct SendShiptreasureCommand : SendShipCommand {
    SendShiptreasureCommand(ShipModel& ship, ShiptreasureModel& treasure, std::int32_t sailorsUsed);
};

/// The trade is one of the dealer's own.
struct DealerSendShipCommand : SendShipCommand {
    DealerSendShipCommand(ShipModel& ship, DealerModel& dealer, const DealerTradeDefinition& dealerTradeDef,
                          std::int32_t inputAmount, std::int32_t sailorsUsed);
};

/// The output is one of the marketplace's own.
struct MarketplaceSendShipCommand : SendShipCommand {
    MarketplaceSendShipCommand(ShipModel& ship, MarketplaceModel& marketplace,
                               const MarketplaceOutputDefinition& mktOutputDef, std::int32_t capacityUsed,
                               std::int32_t sailorsUsed);
};

}  // namespace brinvale
