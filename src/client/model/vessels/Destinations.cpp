#include "client/model/vessels/Destinations.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/rules/VoyageRules.h"
#include "client/model/GameValue.h"
#include "client/model/Reply.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/DealerModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

namespace {

struct FoundDestination {
    Ref<MapLocationModel> place;
    std::string_view kindName;  ///< for the log
};

FoundDestination findDestination(ObjectType kind, std::string_view id) {
    const GameContext& run = context();
    switch (kind) {
        case ObjectType::UPGRADEABLE:
            return {run.mapModel().getLocation(id, kind), "upgradeable"};
        case ObjectType::MARKETPLACE:
            return {run.mapModel().getLocation(id, kind), "marketplace"};
        case ObjectType::DEALER:
            return {run.mapModel().getLocation(id, kind), "dealer"};
        case ObjectType::SHIPWRECK:
            return {run.mapModel().getLocation(id, kind), "shipwreck"};
        case ObjectType::OUTPOST:
            return {run.outpostsModel().getOutpost(id), "outpost"};
        case ObjectType::SHIPTREASURE:
            return {run.outpostsModel().getShiptreasure(id), "treasure"};
        case ObjectType::CONTRACTOR:
            return {run.contractorsModel().getContractor(id), "contractor"};
        case ObjectType::SOCIAL_CONTRACTOR:
            return {run.socialContracts().getContractor(id), "social contractor"};
        case ObjectType::GLOBAL_CONTRACTOR:
            return {run.globalContractorsModel().getContractor(id), "globalContractor"};
        default:
            return {};
    }
}

/// The same as wantsSailors(), for the quest or objective that a ship left for.
bool wantedSailorsAt(const MapLocationModel& place, std::int32_t level) {
    if (const auto* contractor = dynamic_cast<const ContractorModel*>(&place))
        return contractor->definition().getObjectiveTypeId(level) == ObjectType::SAILOR;
    if (const auto* contractor = dynamic_cast<const GlobalContractorModel*>(&place))
        return contractor->getObjectiveType(toText(level)) == ObjectType::SAILOR;
    return wantsSailors(place);
}

std::int32_t progressOfKind(const Voyage& voyage, bool isOfSailors) {
    const ObjectType kind = voyage.destination->objectType();
    if (!VoyageRules::deliversHalfway(kind)) return 0;
    if (kind == ObjectType::SHIPWRECK || kind == ObjectType::SHIPTREASURE) return 1;
    return isOfSailors ? voyage.sailorsUsed : voyage.capacityUsed;
}

}  // namespace

std::optional<Voyage> restoreVoyage(const XmlNode& item) {
    const auto missing = [&](std::string_view what, std::string_view id) {
        log.warnVerbose("Ship id {0} {1} id {2} doesn't exist!", {item.textOf("inst_id"), what, id},
                        {"VesselsModel.initShips"});
        return std::nullopt;
    };
    const ObjectType kind = ObjectType::from(item.textOf("type")).value_or(ObjectType::NULL_TYPE);
    const std::string_view targetId = item.textOf("target_id"), tradeId = item.textOf("material_id");
    const auto [place, kindName] = findDestination(kind, targetId);
    if (!place) return missing(kindName.empty() ? item.textOf("type") : kindName, targetId);

    Voyage voyage{.destination = place,
                  .level = reply::integer(item, "target_level"),
                  .sentTimestamp = reply::time(item, "sent"),
                  .halfwayPassed = item.textOf("loaded") == "1",
                  .sailorsUsed = reply::count(item, "crew")};
    const std::int32_t cargo = reply::count(item, "cargo");
    if (const auto* marketplace = dynamic_cast<const MarketplaceModel*>(place.get())) {
        voyage.mkpOutputDef = marketplace->definition().getOutputByDefId(tradeId);
        if (!voyage.mkpOutputDef) return missing("marketplace trade", tradeId);
        voyage.tradeAmount = cargo;
    } else if (const auto* dealer = dynamic_cast<const DealerModel*>(place.get())) {
        voyage.dealerTradeDef = dealer->getTradeByDefId(tradeId);
        if (!voyage.dealerTradeDef) return missing("dealer trade", tradeId);
        voyage.tradeAmount = cargo;
    } else if (kind != ObjectType::OUTPOST && kind != ObjectType::SHIPWRECK && kind != ObjectType::SHIPTREASURE) {
        voyage.capacityUsed = cargo;
    }
    if (kind == ObjectType::SOCIAL_CONTRACTOR) voyage.socialContractorId = targetId;

    if (!voyage.halfwayPassed)
        place->addProgressOnTheWay(progressOfKind(voyage, wantedSailorsAt(*place, voyage.level)));
    return voyage;
}

Ref<ShipCargoModel> createShipCargo(ShipModel& ship) {
    MapLocationModel* place = ship.mapLocation();
    const std::int32_t level = ship.mapLocationLevel();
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
        terms.sailors = contractor->getSailorsForObjective(toText(level));
    } else if (ship.mkpOutputDef()) {
        terms.goods = VoyageGoods::ofMarketplace(*ship.mkpOutputDef(), ship.tradeAmount());
    } else if (ship.dealerTradeDef()) {
        terms.goods = VoyageGoods::ofDealer(*ship.dealerTradeDef(), ship.tradeAmount());
    }
    return make<ShipCargoModel>(ship, refOf(place), terms.playerLevel, VoyageRules::createCargoData(terms),
                                chargesCaptain);
}

bool wantsSailors(const MapLocationModel& place) {
    if (const auto* contractor = dynamic_cast<const ContractorModel*>(&place))
        return contractor->objectiveTypeId() == ObjectType::SAILOR;
    if (const auto* contractor = dynamic_cast<const GlobalContractorModel*>(&place))
        return contractor->objectiveType() == ObjectType::SAILOR;
    return place.objectType() == ObjectType::OUTPOST;
}

std::int32_t progressOf(const Voyage& voyage) { return progressOfKind(voyage, wantsSailors(*voyage.destination)); }

void deliver(const ShipModel& ship) {
    const GameContext& run = context();
    const ObjectType kind = ship.mapLocationType();
    const std::string id = ship.mapLocation()->uniqueId();
    const std::int32_t amount = progressOf(ship.voyage());
    ship.mapLocation()->addProgressOnTheWay(-amount);
    switch (kind) {
        case ObjectType::UPGRADEABLE:
            return run.mapModel().updateLocation(id, kind, amount);
        case ObjectType::SHIPWRECK:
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
            return;
    }
}

}  // namespace brinvale
