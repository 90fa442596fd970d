/*
 * Sends ships out to the different kinds of place on the map. Each command builds three things
 * from its destination: a task for the server, a Voyage for the fleet model and a cost in sailors
 * and goods, and passes them to SendShipCommand::send(). That one method decides whether the ship
 * may leave, and then books the voyage, takes the cost and tells the map view. Task, voyage and
 * cost describe the same trip, so a changed amount has to be changed in all that carry it.
 */
#include "client/command/fleet/SendShipCommands.h"

#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/fleet/ShipTask.h"
#include "client/config/GameContext.h"
#include "client/game/rules/map/VoyageActions.h"
#include "client/model/contractors/ContractorModel.h"
#include "client/model/global_contractor/GlobalContractorModel.h"
#include "client/model/map/DealerModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractorModel.h"
#include "client/model/vessels/Destinations.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/wreck_and_treasure/ShiptreasureModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/IMapView.h"

namespace brinvale {

namespace {

/// The server's word for a voyage to such a place.
const char* sendActionFor(const MapLocationModel& place) { return VoyageActions::to(place.objectType()).send; }

// The player level is the one the contractor holds, not the player's present one. The amount is
// the voyage's progress, which send() also books on the contractor.
struct SendShipContractorTask : ShipTask {
    SendShipContractorTask(const ShipModel& ship, const ContractorModel& contractor, std::int32_t amount)
        : ShipTask(sendActionFor(contractor), ship.objectId()) {
        set("contractor_id", contractor.defId()).set("quest_id", contractor.contractId());
        set("material_id", contractor.objectiveDefId()).set("amount", amount);
        set("player_level", contractor.playerLevel());
    }
};

// Uses Task directly because this message names the ship ship_inst_id instead of the inst_id that
// ShipTask writes. It also carries the objective's goal and the seed along with the load.
struct SendShipGlobalContractorTask : Task {
    SendShipGlobalContractorTask(const ShipModel& ship, const GlobalContractorModel& contractor, std::int32_t amount)
        : Task(sendActionFor(contractor)) {
        set("ship_inst_id", ship.objectId()).set("global_contractor_id", contractor.defId());
        set("material_id", contractor.objectiveDefId()).set("amount", amount);
        set("objective_id", contractor.objectiveInstId()).set("objective_type", contractor.objectiveType().toString());
        set("objective_amount", contractor.objectiveGoalProgress()).set("debug_seed", contractor.seed());
    }
};

// Here the level is read from the player model when the task is built. The site's goal, material
// factor and sailors go along as they stand at that moment.
struct SendShipUpgradeableTask : ShipTask {
    SendShipUpgradeableTask(const ShipModel& ship, const UpgradeableModel& site, std::int32_t amount)
        : ShipTask(sendActionFor(site), ship.objectId()) {
        set("dest_id", site.defId()).set("dest_amount", site.goalProgress());
        set("dest_material_koef", site.materialKoef()).set("dest_sailors", site.sailors());
        set("player_level", context().playerModel().level()).set("amount", amount);
    }
};

struct SendShipSocialContractorTask : ShipTask {
    SendShipSocialContractorTask(const ShipModel& ship, const SocialContractorModel& contractor, std::int32_t amount)
        : ShipTask(sendActionFor(contractor), ship.objectId()) {
        set("dest_id", contractor.objectId()).set("material_id", contractor.materialId()).set("amount", amount);
    }
};

// The crew is itself what the outpost receives, so there is no amount or material. The level sent
// is the outpost's median level.
struct OutpostSendShipTask : ShipTask {
    OutpostSendShipTask(const ShipModel& ship, const OutpostModel& outpost, std::int32_t crew)
        : ShipTask(sendActionFor(outpost), ship.objectId()) {
        set("outpost_id", outpost.defId()).set("crew", crew).set("player_level", outpost.medianLevel());
    }
};

// A wreck is named by its object id, whereas the treasure task below uses the definition id. The
// two aren't interchangeable.
struct SendShipwreckTask : ShipTask {
    SendShipwreckTask(const ShipModel& ship, const ShipwreckModel& wreck)
        : ShipTask(sendActionFor(wreck), ship.objectId()) {
        set("dest_id", wreck.objectId());
    }
};

struct SendShiptreasureTask : ShipTask {
    SendShiptreasureTask(const ShipModel& ship, const ShiptreasureModel& treasure)
        : ShipTask(sendActionFor(treasure), ship.objectId()) {
        set("dest_id", treasure.defId());
    }
};

// Besides the dealer, the message names the trade by its own definition id, since the dealer alone
// doesn't tell which goods are swapped.
struct SendShipDealerTask : ShipTask {
    SendShipDealerTask(const ShipModel& ship, const DealerModel& dealer, const DealerTradeDefinition& trade,
                       std::int32_t amount)
        : ShipTask(sendActionFor(dealer), ship.objectId()) {
        set("dest_id", dealer.defId()).set("def_id", trade.defId).set("amount", amount);
    }
};

struct SendShipMarketplaceTask : ShipTask {
    SendShipMarketplaceTask(const ShipModel& ship, const MarketplaceModel& marketplace,
                            const MarketplaceOutputDefinition& output, std::int32_t amount)
        : ShipTask(sendActionFor(marketplace), ship.objectId()) {
        set("dest_id", marketplace.defId()).set("def_id", output.defId).set("amount", amount);
    }
};

// Costs are changes to the stock, so what leaves is negative: 5 sailors become -5.
OneResourceChangeData sailorsWhoLeave(std::int32_t sailors) { return {ObjectType::SAILOR, "", -sailors}; }

/// None when the captain needs nobody.
BaseChangeData costOfFetching(std::int32_t sailors) {
    // The empty value holds no change at all, and send() then skips the resource command.
    return sailors > 0 ? BaseChangeData(sailorsWhoLeave(sailors)) : BaseChangeData();
}

// The load is always part of the cost, the sailors only when there are some. A load of 40 with 5
// sailors gives the pair -40 and -5; with 0 sailors it gives just -40.
BaseChangeData costOfBringing(const std::string& materialId, std::int32_t amount, std::int32_t sailors) {
    const OneResourceChangeData load{ObjectType::MATERIAL, materialId, -amount};
    return sailors > 0 ? BaseChangeData(TwoResourcesChangeData{load, sailorsWhoLeave(sailors)}) : load;
}

// For contractors, whose objective decides what is paid. A sailor objective takes the sailors
// alone and ignores the load, a material objective takes load and sailors, and other types leave
// the cost empty.
BaseChangeData costOfObjective(ObjectType type, const std::string& defId, std::int32_t load, std::int32_t sailors) {
    if (type == ObjectType::SAILOR) return sailorsWhoLeave(sailors);
    return type == ObjectType::MATERIAL ? costOfBringing(defId, load, sailors) : BaseChangeData();
}

}  // namespace

// The caller builds the task before this runs, but nothing is sent or booked until the check on
// the first line has passed. Leaving there drops the task, the voyage and the cost together, so a
// refused ship costs the player nothing.
void SendShipCommand::send(ShipModel& ship, Task task, Voyage voyage, const BaseChangeData& cost) const {
    if (!VesselsModel::maySend(ship)) return;
    addTask(std::move(task));
    // The callers leave the start time open; it is set here so that every voyage uses the
    // synchronized clock.
    voyage.sentTimestamp = context().synchronizedTime().timestamp();
    // Must come before the next step, which moves the voyage away. CancelShipCommand later takes
    // back the same progressOf() figure, so both have to use the same measure.
    voyage.destination->addProgressOnTheWay(progressOf(voyage));
    context().vesselsModel().sendShipToMapLocation(ship.objectId(), std::move(voyage));
    // The command does its work when constructed, so the temporary object is enough. An empty cost
    // creates none.
    if (!std::holds_alternative<std::monostate>(cost)) ResourcesAndXpChangeCommand{cost};
    // There may be no map view, and the voyage is valid without one; the view only gets the cost
    // to show.
    if (IMapView* map = context().mapView()) map->sailShip(cost);
}

// The voyage is built first because the task's amount is worked out from it. The load arrives as a
// double and is turned into a whole number once; the cost reads that converted value, so the stock
// loses exactly what the voyage records.
ContractorSendShipCommand::ContractorSendShipCommand(ShipModel& ship, ContractorModel& contractor, double capacityUsed,
                                                     std::int32_t sailorsUsed)
    : SendShipCommand("ContractorSendShipCommand") {
    // For a contractor the voyage's level field holds the contract id, which ties the trip to the
    // contract that was open at departure.
    const Voyage voyage{.destination = refOf(&contractor),
                        .level = contractor.contractId(),
                        .capacityUsed = toInt32(capacityUsed),
                        .sailorsUsed = sailorsUsed};
    send(ship, SendShipContractorTask(ship, contractor, progressOf(voyage)), voyage,
         costOfObjective(contractor.objectiveTypeId(), contractor.objectiveDefId(), voyage.capacityUsed, sailorsUsed));
}

// Follows the same steps as ContractorSendShipCommand: voyage first, then the task from its
// progress, then the cost from the converted load.
GlobalContractorSendShipCommand::GlobalContractorSendShipCommand(ShipModel& ship, GlobalContractorModel& contractor,
                                                                 double capacityUsed, std::int32_t sailorsUsed)
    : SendShipCommand("GlobalContractorSendShipCommand") {
    // The objective's id is text while the level is a number, so parseLeadingInt() supplies it.
    // The task still sends the id whole.
    const Voyage voyage{.destination = refOf(&contractor),
                        .level = parseLeadingInt(contractor.objectiveInstId()),
                        .capacityUsed = toInt32(capacityUsed),
                        .sailorsUsed = sailorsUsed};
    send(ship, SendShipGlobalContractorTask(ship, contractor, progressOf(voyage)), voyage,
         costOfObjective(contractor.objectiveType(), contractor.objectiveDefId(), voyage.capacityUsed, sailorsUsed));
}

UpgradeableSendShipCommand::UpgradeableSendShipCommand(ShipModel& ship, UpgradeableModel& upgradeable,
                                                       std::int32_t capacityUsed, std::int32_t sailorsUsed)
    : SendShipCommand("UpgradeableSendShipCommand") {
    // The load is what the ship will fetch, so it goes into the task and the voyage but not into
    // the cost; only sailors are taken.
    send(ship, SendShipUpgradeableTask(ship, upgradeable, capacityUsed),
         {.destination = refOf(&upgradeable),
          .level = upgradeable.level(),
          .capacityUsed = capacityUsed,
          .sailorsUsed = sailorsUsed},
         costOfFetching(sailorsUsed));
}

// Goods are brought here, so the load leaves the stock at departure. The contractor's object id is
// stored in the voyage as well as the reference to the contractor.
SendShipSocialContractorCommand::SendShipSocialContractorCommand(ShipModel& ship,
                                                                 SocialContractorModel& socialContractor,
                                                                 std::int32_t capacityUsed, std::int32_t sailorsUsed)
    : SendShipCommand("SendShipSocialContractorCommand") {
    send(ship, SendShipSocialContractorTask(ship, socialContractor, capacityUsed),
         {.destination = refOf(&socialContractor),
          .capacityUsed = capacityUsed,
          .sailorsUsed = sailorsUsed,
          .socialContractorId = socialContractor.objectId()},
         costOfBringing(socialContractor.materialId(), capacityUsed, sailorsUsed));
}

OutpostSendShipCommand::OutpostSendShipCommand(ShipModel& ship, OutpostModel& outpost, std::int32_t sailorsUsed)
    : SendShipCommand("OutpostSendShipCommand") {
    // The cost is passed without a test for zero, unlike costOfFetching(): the sailors are the
    // delivery itself and not just hands for the ship.
    send(ship, OutpostSendShipTask(ship, outpost, sailorsUsed),
         {.destination = refOf(&outpost), .sailorsUsed = sailorsUsed}, sailorsWhoLeave(sailorsUsed));
}

SendShipWreckCommand::SendShipWreckCommand(ShipModel& ship, ShipwreckModel& wreck, std::int32_t sailorsUsed)
    : SendShipCommand("SendShipWreckCommand") {
    // Nothing is carried out to a wreck, so the voyage has no load and only the sailors are paid.
    send(ship, SendShipwreckTask(ship, wreck), {.destination = refOf(&wreck), .sailorsUsed = sailorsUsed},
         costOfFetching(sailorsUsed));
}

SendShiptreasureCommand::SendShiptreasureCommand(ShipModel& ship, ShiptreasureModel& treasure, std::int32_t sailorsUsed)
    : SendShipCommand("SendShiptreasureCommand") {
    send(ship, SendShiptreasureTask(ship, treasure), {.destination = refOf(&treasure), .sailorsUsed = sailorsUsed},
         costOfFetching(sailorsUsed));
}

// The goods handed over are recorded as tradeAmount and not as capacityUsed, and goodsAboard()
// relies on that when a voyage is cancelled. The voyage keeps the address of the trade definition,
// so the definition must live at least as long as the voyage.
DealerSendShipCommand::DealerSendShipCommand(ShipModel& ship, DealerModel& dealer,
                                             const DealerTradeDefinition& dealerTradeDef, std::int32_t inputAmount,
                                             std::int32_t sailorsUsed)
    : SendShipCommand("DealerSendShipCommand") {
    send(ship, SendShipDealerTask(ship, dealer, dealerTradeDef, inputAmount),
         {.destination = refOf(&dealer),
          .sailorsUsed = sailorsUsed,
          .dealerTradeDef = &dealerTradeDef,
          .tradeAmount = inputAmount},
         costOfBringing(dealerTradeDef.inputId, inputAmount, sailorsUsed));
}

MarketplaceSendShipCommand::MarketplaceSendShipCommand(ShipModel& ship, MarketplaceModel& marketplace,
                                                       const MarketplaceOutputDefinition& mktOutputDef,
                                                       std::int32_t capacityUsed, std::int32_t sailorsUsed)
    : SendShipCommand("MarketplaceSendShipCommand") {
    // The load goes into tradeAmount, as for a dealer, even though the parameter is called
    // capacityUsed. The output is kept by address too and has to outlive the voyage.
    send(ship, SendShipMarketplaceTask(ship, marketplace, mktOutputDef, capacityUsed),
         {.destination = refOf(&marketplace),
          .sailorsUsed = sailorsUsed,
          .mkpOutputDef = &mktOutputDef,
          .tradeAmount = capacityUsed},
         costOfBringing(mktOutputDef.inputId, capacityUsed, sailorsUsed));
}

}  // namespace brinvale
