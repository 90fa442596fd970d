/*
 * Spreads work on places over the models that keep them, choosing the model by the kind of place.
 * At login the finished places are read first, then the ones that may appear are added, and last
 * come the timers and figures that need the full set. Later, a finished place hands over its
 * unlocks, which go through the same choice by kind. Nothing is stored here; the models are
 * reached through the context on every call.
 */
#include "client/model/map/Places.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/Reply.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"

namespace brinvale {

namespace {

/// What MapModel keeps, in the order in which a login adds it.
constexpr ObjectType KINDS_OF_MAP[] = {ObjectType::HOMETOWN, ObjectType::DEALER, ObjectType::MARKETPLACE,
                                       ObjectType::UPGRADEABLE, ObjectType::CROSSROAD};

}  // namespace

// Kinds without a case of their own fall to MapModel, so a new kind kept by another model needs
// its case here.
Ref<MapLocationModel> findPlace(ObjectType kind, std::string_view uniqueId) {
    const GameContext& run = context();
    switch (kind) {
        case ObjectType::OUTPOST:
            return run.outpostsModel().getOutpost(uniqueId);
        case ObjectType::SHIPTREASURE:
            return run.outpostsModel().getShiptreasure(uniqueId);
        case ObjectType::CONTRACTOR:
            return run.contractorsModel().getContractor(uniqueId);
        case ObjectType::SOCIAL_CONTRACTOR:
            return run.socialContracts().getContractor(uniqueId);
        case ObjectType::GLOBAL_CONTRACTOR:
            return run.globalContractorsModel().getContractor(uniqueId);
        default:
            return run.mapModel().getLocation(uniqueId, kind);
    }
}

// Must run once the player, the events and the buildings are there: the site figures depend on the
// player, and the lighthouse check at the end on the buildings.
void fillPlaces(const XmlNode& reply) {
    OutpostsModel& outposts = context().outpostsModel();
    GlobalContractorsModel& globalContractors = context().globalContractorsModel();
    ContractorsModel& contractors = context().contractorsModel();
    MapModel& map = context().mapModel();

    // First all that the player has finished, since new places ask for that.
    outposts.initFog();
    outposts.initOutposts(reply);
    outposts.initShiptreasures(reply);
    globalContractors.initContractors(reply);
    contractors.initContractors(reply);
    map.initLocations(reply);
    map.initShipwrecks(reply);

    // No ids means every place of the kind is considered.
    outposts.addOutposts(std::nullopt, false);
    globalContractors.addContractors(std::nullopt, false);
    contractors.addContractors(std::nullopt, false);
    for (const ObjectType kind : KINDS_OF_MAP) map.addLocations(std::nullopt, kind, false);
    // Timer and figures come after the loop, because a place added later would be missing from
    // both.
    map.updateNearestRefresh();
    map.updateLocationStats();

    // Leaves the whole function, so anything that doesn't depend on the lighthouse belongs above
    // this line.
    if (!context().buildablesModel().existBuildingType(BuildingType::LIGHTHOUSE)) return;
    SocialContractsModel& social = context().socialContracts();
    social.initContractors(reply);
    social.initRewards(reply);
    social.setNextSocialContract(reply::time(reply, "next_social_contract"));
    social.setTrigger();
}

void unlockLocations(const std::vector<UnlockedLocationsDefinition>& unlocked) {
    for (const auto& [kind, ids] : unlocked) {
        // The list that drives the login also decides here what goes to MapModel; a kind put into
        // it never reaches the switch below.
        if (std::ranges::count(KINDS_OF_MAP, kind)) {
            context().mapModel().addLocations(ids, kind);
            continue;
        }
        switch (kind) {
            case ObjectType::CONTRACTOR:
                context().contractorsModel().addContractors(ids);
                break;
            case ObjectType::OUTPOST:
                context().outpostsModel().addOutposts(ids);
                break;
            case ObjectType::SHIPTREASURE:
                context().outpostsModel().addShiptreasures(ids);
                break;
            case ObjectType::GLOBAL_CONTRACTOR:
                // Global contractors are unhidden rather than added, unlike the other kinds.
                context().globalContractorsModel().unhideContractors(ids);
                break;
            default:
                log.warn("No model lets a {0} appear", {kind.toString()});
        }
    }
}

}  // namespace brinvale
