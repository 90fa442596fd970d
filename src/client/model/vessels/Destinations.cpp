/*
 * Links a ship's voyage with the place it goes to. A login item becomes a Voyage here, a ship's
 * voyage becomes the cargo that it will bring, and an arrival becomes progress in the model that
 * keeps the place. The kind of place picks the branch each time, by ObjectType or by dynamic_cast.
 * createShipCargo and deliver read the destination from the ship without a null check, so they
 * must run before setToDefault() clears it.
 */
#include "client/model/vessels/Destinations.h"

#include "base/Error.h"
#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/rules/VoyageRules.h"
#include "client/game/rules/map/VoyageActions.h"
#include "client/model/GameValue.h"
#include "client/model/Reply.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/DealerModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/map/Places.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

namespace {

/// What the log calls it.
std::string_view logNameOf(ObjectType kind) {
    // These three kinds have log names of their own; the others use toString().
    if (kind == ObjectType::SHIPWRECK) return "shipwreck";
    if (kind == ObjectType::SOCIAL_CONTRACTOR) return "social contractor";
    return kind == ObjectType::GLOBAL_CONTRACTOR ? "globalContractor" : kind.toString();
}

// For a load of 40 and a crew of 12, FETCH and DELIVER count 40, CREW counts 12 and SALVAGE counts
// 1. Barter and sale move goods but add no progress, so they give 0.
std::int32_t progressFor(Errand::Kind errand, const Voyage& voyage) {
    switch (errand) {
        case Errand::FETCH:
        case Errand::DELIVER:
            return voyage.capacityUsed;
        case Errand::CREW:
            return voyage.sailorsUsed;
        case Errand::SALVAGE:
            return 1;
        case Errand::NONE:
        case Errand::BARTER:
        case Errand::SELL:
            break;
    }
    return 0;
}

}  // namespace

std::optional<Voyage> restoreVoyage(const XmlNode& item) {
    // Warns and yields nullopt in one go, so that each failed lookup below can leave with a single
    // return.
    const auto missing = [&](std::string_view what, std::string_view id) {
        log.warnVerbose("Ship id {0} {1} id {2} doesn't exist!", {item.textOf("inst_id"), what, id},
                        {"VesselsModel.initShips"});
        return std::nullopt;
    };
    // A type text that ObjectType doesn't know becomes NULL_TYPE instead of stopping the restore.
    const ObjectType kind = ObjectType::from(item.textOf("type")).value_or(ObjectType::NULL_TYPE);
    const std::string_view targetId = item.textOf("target_id"), tradeId = item.textOf("material_id");
    // The place is looked up only for kinds that have a voyage action; for others it stays null
    // and the item is reported as missing.
    const Ref<MapLocationModel> place = VoyageActions::find(kind) ? findPlace(kind, targetId) : nullptr;
    // For NULL_TYPE the raw text is logged, because the kind no longer tells what the item said.
    if (!place) return missing(kind == ObjectType::NULL_TYPE ? item.textOf("type") : logNameOf(kind), targetId);

    Voyage voyage{.destination = place,
                  .level = reply::integer(item, "target_level"),
                  .sentTimestamp = reply::time(item, "sent"),
                  .halfwayPassed = item.textOf("loaded") == "1",
                  .sailorsUsed = reply::count(item, "crew")};
    // The same number means different things by destination: units of a trade at a marketplace or
    // dealer, load elsewhere.
    const std::int32_t cargo = reply::count(item, "cargo");
    if (const auto* marketplace = dynamic_cast<const MarketplaceModel*>(place.get())) {
        voyage.mkpOutputDef = marketplace->definition().getOutputByDefId(tradeId);
        if (!voyage.mkpOutputDef) return missing("marketplace trade", tradeId);
        // capacityUsed stays unset for a trade, since setMapLocation() fills it with the ship's
        // whole capacity.
        voyage.tradeAmount = cargo;
    } else if (const auto* dealer = dynamic_cast<const DealerModel*>(place.get())) {
        voyage.dealerTradeDef = dealer->getTradeByDefId(tradeId);
        if (!voyage.dealerTradeDef) return missing("dealer trade", tradeId);
        // For outposts, wrecks and treasures the number is left out, and the voyage keeps its
        // default load.
        voyage.tradeAmount = cargo;
    } else if (kind != ObjectType::OUTPOST && kind != ObjectType::SHIPWRECK && kind != ObjectType::SHIPTREASURE) {
        voyage.capacityUsed = cargo;
    }
    // createShipCargo needs this id later to ask the place for the crew of this one contractor.
    if (kind == ObjectType::SOCIAL_CONTRACTOR) voyage.socialContractorId = targetId;
    return voyage;
}

Ref<ShipCargoModel> createShipCargo(ShipModel& ship) {
    MapLocationModel* place = ship.mapLocation();
    const std::int32_t level = ship.mapLocationLevel();
    // Asked once, so that the bonus in the terms and the flag in the cargo agree. True also
    // implies that the ship has a captain, which makes the bonus() call below valid.
    const bool chargesCaptain = ship.chargeCaptain();
    VoyageTerms terms{.goods = {},
                      .sailors = place->sailors(),
                      .travelTime = ship.travelTime(),
                      .capacity = ship.capacity(),
                      .slotUsage = ship.slotUsage(),
                      .playerLevel = context().playerModel().level(),
                      .xpMultiplier = context().gameValue().xpMultiplier(),
                      .captain = chargesCaptain ? ship.captain()->bonus() : CaptainBonus()};

    // A place may have moved on since the ship left.
    if (const auto* site = dynamic_cast<const UpgradeableModel*>(place)) {
        terms.sailors = UpgradeableModel::getSailors(site->definition(), level);
        terms.goods = VoyageGoods::ofSite(site->materialId(), ship.capacityUsed(),
                                          UpgradeableModel::getMaterialKoef(site->definition(), level));
    } else if (const auto* friends = dynamic_cast<const SocialContractorModel*>(place)) {
        terms.sailors = friends->getSailorsForContractor(ship.socialContractorId());
    } else if (const auto* contractor = dynamic_cast<const GlobalContractorModel*>(place)) {
        // The voyage's level serves as the objective's key here, turned into text.
        terms.sailors = contractor->getSailorsForObjective(toText(level));
    } else if (ship.mkpOutputDef()) {
        terms.goods = VoyageGoods::ofMarketplace(*ship.mkpOutputDef(), ship.tradeAmount());
    } else if (ship.dealerTradeDef()) {
        terms.goods = VoyageGoods::ofDealer(*ship.dealerTradeDef(), ship.tradeAmount());
    }
    // The cargo gets the same player level that the experience was reckoned with, even if the
    // player rises before the claim.
    return make<ShipCargoModel>(ship, refOf(place), terms.playerLevel, VoyageRules::createCargoData(terms),
                                chargesCaptain);
}

std::int32_t progressOf(const Voyage& voyage) { return progressFor(voyage.destination->errandKind(), voyage); }

std::int32_t progressOfVoyage(const ShipModel& ship) {
    return progressFor(ship.mapLocation()->errandKindOf(ship), ship.voyage());
}

void deliver(const ShipModel& ship) {
    const GameContext& run = context();
    const ObjectType kind = ship.mapLocationType();
    // A copy, which stays valid whatever the calls below do to the place.
    const std::string id = ship.mapLocation()->uniqueId();
    const std::int32_t amount = progressOf(ship.voyage());
    // The amount leaves the count of what is on the way before the owning model books it as
    // arrived: with 40, first -40 here, then 40 there.
    ship.mapLocation()->addProgressOnTheWay(-amount);
    switch (kind) {
        case ObjectType::UPGRADEABLE:
            return run.mapModel().updateLocation(id, kind, amount);
        case ObjectType::SHIPWRECK:
            // Wrecks and treasures are hidden whole, so the amount isn't passed on.
            return run.mapModel().hideLocations({id}, kind);
        case ObjectType::OUTPOST:
            return run.outpostsModel().updateOutpost(id, amount);
        case ObjectType::SHIPTREASURE:
            return run.outpostsModel().hideShiptreasures({id});
        case ObjectType::CONTRACTOR:
            return run.contractorsModel().updateContract(id, amount);
        case ObjectType::SOCIAL_CONTRACTOR:
            return run.socialContracts().updateContract(id, amount);
        case ObjectType::GLOBAL_CONTRACTOR:
            return run.globalContractorsModel().updateObjective(id, amount);
        default:
            // Callers must ask first whether the kind takes deliveries, as hasDelivered() does
            // with VoyageRules, because a kind without a case ends here.
            throw Error("Nothing is delivered to a " + std::string(kind.toString()));
    }
}

}  // namespace brinvale
