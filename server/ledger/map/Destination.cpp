/*
 * Carries a ship's voyage through departure, arrival and return. departTo must come first: it
 * checks the place and writes its name into the ship's row, and destinationOf later rebuilds the
 * whole Destination from that row, the definitions and the state. arriveAt then books the load at
 * the place, and bringHomeFrom pays out what a wreck or treasure held. Between these steps no
 * Destination is stored, so the answer can change while the ship is at sea: `errand` looks to what
 * the ship left for, `current` to what the place wants now.
 */
#include "server/ledger/map/Destination.h"

#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/definition/map/DealerDefinition.h"
#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "server/ledger/map/PlaceRows.h"

namespace brinvale {

namespace {

/// A place that wants the same of every ship.
Destination constantDestination(const MapLocationDefinition& place, Errand errand) {
    // `current` begins as a copy of the errand. The builders for contractors and social
    // contractors overwrite it afterwards, since their wishes may have moved on.
    return {.errand = errand, .sailors = errand.sailors, .travelTime = place.getTravelTime(), .current = errand};
}

// Mixes two sources. The rules reckon koef and sailors for the level the ship left for, while the
// row holds the figures the site has now. If a ship left for level 2 and the site has since been
// confirmed to level 3, travel time and the errand's koef are those of level 2, but `current` and
// the sailors of both errands come from the row, which is scaled to level 3.
Destination siteDestination(const Ledger& ledger, const std::string& id, std::int32_t level) {
    const auto& site = ledger.definition<UpgradeableDefiniton>(ObjectType::UPGRADEABLE, id);
    const std::string pid = ledger.state().text("pid");
    const UpgradeableRules rules(ledger.definitions(), site, level, pid, ledger.level());
    const Row row = placeRow(ledger, ObjectType::UPGRADEABLE, id);
    const std::int32_t cost = row.integer("sailors");
    return {.errand = {Errand::FETCH, cost, rules.materialKoef()},
            .sailors = rules.sailors(),
            .travelTime = site.getTravelTime(level),
            .current = {Errand::FETCH, cost, row.integer("material_koef")},
            .outputType = ObjectType::MATERIAL,
            .outputId = site.materialId()};
}

// `questId` is the quest the ship left for, and the row tells where the contractor stands now. For
// a ship sent to quest 3 when the contractor is at 4, the errand and its sailors follow quest 3,
// but `current` and the material follow quest 4.
Destination contractorDestination(const Ledger& ledger, const std::string& id, std::int32_t questId) {
    const auto& contractor = ledger.definition<ContractorDefinition>(ObjectType::CONTRACTOR, id);
    Destination destination = constantDestination(contractor, contractor.getErrand(questId));
    const std::int32_t currentId = placeRow(ledger, ObjectType::CONTRACTOR, id).integer("quest_id");
    destination.current = contractor.getErrand(currentId);
    // A quest for crew brings no material, so `inputId` stays empty for it, as it does when the
    // contractor has no such contract.
    if (const ContractDefinition* quest = contractor.getContract(currentId);
        quest && destination.current.kind != Errand::CREW)
        destination.inputId = quest->objectiveDefId;
    return destination;
}

Destination globalDestination(const Ledger& ledger, const std::string& id, std::int32_t objectiveId) {
    const Row row = placeRow(ledger, ObjectType::GLOBAL_CONTRACTOR, id);
    // The objective the ship was sent for is found by its number, because a newer one may have
    // been appended since; the current one is the last in the block.
    const Row current = currentObjectiveOf(row), sent = row.child("objectives").find("quest_id", toText(objectiveId));
    // Kind and koef come from the objective that is passed in, but the sailors of both errands
    // from the current one. Only the field `sailors` below keeps the number of the objective that
    // the ship was sent for.
    const auto errandOf = [&](const Row& objective) {
        return Errand::delivery(objective.kind("objective_type"), current.integer("sailors"),
                                objective.integer("material_koef"));
    };
    return {.errand = errandOf(sent),
            .sailors = sent.integer("sailors"),
            .travelTime = ledger.definition<MapLocationDefinition>(ObjectType::GLOBAL_CONTRACTOR, id).getTravelTime(),
            .current = errandOf(current),
            .inputId = errandOf(current).kind == Errand::CREW ? "" : current.text("objective_def_id")};
}

// `id` names one contract of the player, not the contractor. The contract's "def_id" leads to the
// place's definition and to the contract that is open there now.
Destination socialDestination(const Ledger& ledger, const std::string& id) {
    const auto errandOf = [](const Row& contract) {
        return Errand{Errand::DELIVER, contract.integer("sailors"), contract.integer("material_koef")};
    };
    const Row sent = ledger.instance("social_contract", id), open = currentSocialContract(ledger, sent.text("def_id"));
    // When the contractor has no open contract left, the one the ship was sent for stands in, so a
    // ship still under way gets an answer after its contract is done.
    const Row current = open ? open : sent;
    Destination destination = constantDestination(
        ledger.definition<MapLocationDefinition>(ObjectType::SOCIAL_CONTRACTOR, sent.text("def_id")), errandOf(sent));
    destination.current = errandOf(current);
    destination.inputId = current.text("material_id");
    return destination;
}

// Reads definitions alone and no row of the player, so `current` stays equal to the errand for the
// whole voyage. `tradeId` comes from the "material_id" that departTo wrote into the ship's row.
Destination dealerDestination(const Ledger& ledger, const std::string& id, const std::string& tradeId) {
    const auto& dealer = ledger.definition<DealerDefinition>(ObjectType::DEALER, id);
    const DealerTradeDefinition* trade = dealer.getTradeByDefId(tradeId);
    if (!trade) refuseTask("the dealer " + id + " has no trade " + tradeId);
    Destination destination = constantDestination(dealer, {Errand::BARTER, dealer.getSailors(), trade->inputAmount});
    destination.inputId = trade->inputId;
    destination.outputType = trade->outputType;
    destination.outputId = trade->outputId;
    return destination;
}

// Works as for a dealer, but also passes on the `ratio` of the trade, which a dealer leaves at 1.
Destination marketDestination(const Ledger& ledger, const std::string& id, const std::string& outputId) {
    const auto& market = ledger.definition<MarketplaceDefinition>(ObjectType::MARKETPLACE, id);
    const MarketplaceOutputDefinition* output = market.getOutputByDefId(outputId);
    if (!output) refuseTask("the marketplace " + id + " has no trade " + outputId);
    Destination destination = constantDestination(market, {Errand::SELL, market.getSailors(), output->inputKoef});
    destination.inputId = output->inputId;
    destination.outputType = output->outputType;
    destination.outputId = output->outputId;
    destination.ratio = output->ratio;
    return destination;
}

// The two kinds are named differently: a wreck by the id of its instance, a treasure by its
// definition. A treasure without a row is refused here, where placeRow would have added one and so
// let a ship sail to a treasure that was never found.
Row salvageRow(const Ledger& ledger, ObjectType type, const std::string& id) {
    if (type == ObjectType::SHIPWRECK) return ledger.instance("wreck", id);
    const Row treasure = findPlaceRow(ledger, type, id);
    if (!treasure) refuseTask("the player hasn't found the treasure " + id);
    return treasure;
}

/// The field that says that a ship has emptied it.
const char* emptiedField(ObjectType type) { return type == ObjectType::SHIPWRECK ? "status" : "done"; }

// Names the field of the send task, not of a row. Sites, social contractors, trades and salvage
// share "dest_id".
const char* fieldThatNamesPlace(ObjectType type) {
    if (type == ObjectType::CONTRACTOR) return "contractor_id";
    if (type == ObjectType::GLOBAL_CONTRACTOR) return "global_contractor_id";
    return type == ObjectType::OUTPOST ? "outpost_id" : "dest_id";
}

/// Takes over the figures that the client has scaled the place to, and answers the level of the voyage.
std::int32_t expectShip(Ledger& ledger, ObjectType type, const std::string& id, const Entry& task) {
    // Refuses a row whose mark of completion is above zero, and otherwise hands the row back so
    // that the caller can go on writing to it in the same expression.
    const auto open = [&](const Row& row, const char* field) {
        if (row.integer(field) > 0) refuseTask("the " + std::string(type.toString()) + " " + id + " is finished");
        return row;
    };
    switch (type) {
        case ObjectType::UPGRADEABLE:
            // These figures must be in the row before departTo calls destinationOf, because
            // siteDestination reads "sailors" and "material_koef" back from it. "level" isn't
            // taken from the task.
            return open(placeRow(ledger, type, id), "done")
                .set("amount", task.whole("dest_amount"))
                .set("material_koef", task.whole("dest_material_koef"))
                .set("sailors", task.whole("dest_sailors"))
                .integer("level");
        case ObjectType::CONTRACTOR: {
            // The level is kept for later: confirmContractorQuest reckons the contractor's final
            // rewards by it.
            const Row row = open(placeRow(ledger, type, id), "done").set("player_level", task.whole("player_level"));
            if (task.whole("quest_id") != row.integer("quest_id"))
                refuseTask("the contractor " + id + " stands at quest " + row.text("quest_id"));
            return row.integer("quest_id");
        }
        case ObjectType::GLOBAL_CONTRACTOR: {
            const Row objective = currentObjectiveOf(open(placeRow(ledger, type, id), "done"));
            if (task.text("objective_id") != objective.text("quest_id"))
                refuseTask("the global contractor " + id + " doesn't ask for objective " + task.text("objective_id"));
            return objective.integer("quest_id");
        }
        case ObjectType::OUTPOST:
            open(placeRow(ledger, type, id), "done").set("player_level", task.whole("player_level"));
            // No level is needed: destinationOf passes "target_level" on for sites, contractors
            // and global contractors only. The same holds for the zeros below.
            return 0;
        case ObjectType::SOCIAL_CONTRACTOR:
            open(ledger.instance("social_contract", id), "done");
            return 0;
        case ObjectType::SHIPWRECK:
        case ObjectType::SHIPTREASURE:
            open(salvageRow(ledger, type, id), emptiedField(type));
            return 0;
        // Dealers and marketplaces have no row that could be finished. A type that is no place
        // passes here too, but departTo ends in destinationOf, which refuses it.
        default:
            return 0;
    }
}

}  // namespace

Destination departTo(Ledger& ledger, const Row& ship, ObjectType type, const Entry& task) {
    const std::string id = task.text(fieldThatNamesPlace(type));
    const bool isTrade = type == ObjectType::DEALER || type == ObjectType::MARKETPLACE;
    ship.set("type", type.toString()).set("target_id", id).set("target_level", expectShip(ledger, type, id, task));
    // The "0" fills the field for voyages that trade nothing; destinationOf reads it for dealers
    // and marketplaces alone.
    ship.set("material_id", isTrade ? task.text("def_id") : "0");
    // Reads the row back, so that the send is reckoned in the same way as the later steps of the
    // voyage.
    return destinationOf(ledger, ship);
}

Destination destinationOf(const Ledger& ledger, const Row& ship) {
    const ObjectType type = ship.kind("type");
    const std::string id = ship.text("target_id");
    switch (type) {
        case ObjectType::UPGRADEABLE:
            return siteDestination(ledger, id, ship.integer("target_level"));
        case ObjectType::CONTRACTOR:
            return contractorDestination(ledger, id, ship.integer("target_level"));
        case ObjectType::GLOBAL_CONTRACTOR:
            return globalDestination(ledger, id, ship.integer("target_level"));
        case ObjectType::SOCIAL_CONTRACTOR:
            return socialDestination(ledger, id);
        case ObjectType::DEALER:
            return dealerDestination(ledger, id, ship.text("material_id"));
        case ObjectType::MARKETPLACE:
            return marketDestination(ledger, id, ship.text("material_id"));
        case ObjectType::OUTPOST: {
            const auto& outpost = ledger.definition<MapLocationDefinition>(type, id);
            return constantDestination(outpost, {Errand::CREW, outpost.getSailors()});
        }
        case ObjectType::SHIPWRECK:
        case ObjectType::SHIPTREASURE: {
            // The definition is found by the row's "def_id", since the "target_id" of a wreck
            // names an instance. The sailors too are the row's own and not the definition's.
            const Row row = salvageRow(ledger, type, id);
            return constantDestination(ledger.definition<MapLocationDefinition>(type, row.text("def_id")),
                                       {Errand::SALVAGE, row.integer("sailors")});
        }
        default:
            // refuseTask doesn't return, so nothing has to be answered after the switch.
            refuseTask("the ship " + ship.text("inst_id") + " sails to no place");
    }
}

// Chooses the number to book by the place's present wish. If a ship with 40 cargo and 5 crew left
// for a contractor who has since moved on to a quest for crew, the progress grows by 5 and not by
// 40. Dealers and marketplaces match none of the cases, so their arrival changes no row here.
void arriveAt(Ledger& ledger, const Row& ship) {
    const ObjectType type = ship.kind("type");
    const std::string id = ship.text("target_id");
    // It counts for what the place wants by now.
    const double amount = ship.real(destinationOf(ledger, ship).current.kind == Errand::CREW ? "crew" : "cargo");
    if (type == ObjectType::UPGRADEABLE || type == ObjectType::CONTRACTOR)
        placeRow(ledger, type, id).add("progress", amount);
    if (type == ObjectType::OUTPOST) placeRow(ledger, type, id).add("crew", amount);
    if (type == ObjectType::GLOBAL_CONTRACTOR) currentObjectiveOf(placeRow(ledger, type, id)).add("progress", amount);
    // The load goes to the contract that is open now, which need not be the one whose id the ship
    // carries.
    if (type == ObjectType::SOCIAL_CONTRACTOR)
        currentSocialContract(ledger, ledger.instance("social_contract", id).text("def_id")).add("progress", amount);
    // Sets the mark that expectShip tests, so no further ship can be sent. The row stays, because
    // bringHomeFrom still has to read the rewards from it.
    if (type == ObjectType::SHIPWRECK || type == ObjectType::SHIPTREASURE)
        salvageRow(ledger, type, id).set(emptiedField(type), 1);
}

void bringHomeFrom(Ledger& ledger, const Row& ship, double rewardMultiplier) {
    const ObjectType type = ship.kind("type");
    if (type != ObjectType::SHIPWRECK && type != ObjectType::SHIPTREASURE) return;
    const Row row = salvageRow(ledger, type, ship.text("target_id"));
    for (const auto& reward : readPlaceRewards(row, "rewards")) {
        // The multiplier can leave a fraction: 5 times 1.5 is 7.5. Goods are granted with it, but
        // experience is first made whole by toInt32.
        const double amount = reward->amount() * rewardMultiplier;
        ledger.grantGoods(reward->objectType(), reward->defId(),
                          reward->objectType() == ObjectType::XP ? toInt32(amount) : amount);
    }
    // Must follow the loop, which reads the rewards from this row. A treasure's row is kept with
    // "done" set, and that is what stops a second voyage to it.
    if (type == ObjectType::SHIPWRECK) row.remove();
}

}  // namespace brinvale
