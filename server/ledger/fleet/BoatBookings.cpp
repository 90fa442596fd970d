#include <algorithm>

#include "client/game/definition/fleet/BoatDefinition.h"
#include "server/ledger/Ledger.h"

// A boat's turns follow each other from "prod_start" on, and a claim doesn't break their rhythm. When the pier grows, a
// boat that is out keeps its level until its turn ends; then the client claims the catch. No task tells that claim from
// the player's own, so the books note in "boat_level_since" when the client learnt of the level.

namespace brinvale {

namespace {

const BoatDefinition& kindOfBoat(const Ledger& ledger, const Row& boat) {
    return ledger.definition<BoatDefinition>(ObjectType::BOAT, boat.text("def_id"));
}

void raiseBoat(const Ledger& ledger, const Row& boat) {
    boat.set("level", std::max(boat.integer("level"), ledger.state().integer("boat_level")));
}

void noteBoatLevel(const Ledger& ledger) {
    ledger.own().set("boat_level", ledger.state().integer("boat_level")).set("boat_level_since", ledger.now());
}

/// Times are whole seconds, and the client's may be off by one. So a turn that has ended at about the time of the new
/// level came after it only if the catch was claimed at once.
bool hasEndedTurnSinceLevelRose(const Ledger& ledger, const Row& boat, const BoatLevelDefinition& level) {
    const std::int64_t now = ledger.now(), roseAt = ledger.own().time("boat_level_since");
    const std::int64_t latestEnd = now + 1 - (now + 1 - boat.time("prod_start")) % level.turnLength();
    return latestEnd > roseAt + 1 || (latestEnd + 1 >= roseAt && now <= latestEnd + 1);
}

void buyBoat(Ledger& ledger, const Entry& task) {
    const auto& kind = ledger.definition<BoatDefinition>(ObjectType::BOAT, task.text("def_id"));
    const Row boats = ledger.state().block("boat");
    const auto* price = kind.price().getMaterialPrice(static_cast<std::int32_t>(boats.items().size()));
    if (!price) refuseTask("no further boat is sold");
    ledger.pay(*price);
    raiseBoat(ledger, boats.append().set("def_id", kind.defId()).set("inst_id", ledger.nextId("ai_boat")));
    ledger.count("purchase", ObjectType::BOAT, kind.defId());
}

void startFishing(Ledger& ledger, const Entry& task) {
    const Row boat = ledger.instance("boat", task.text("inst_id"));
    raiseBoat(ledger, boat.set("prod_start", ledger.now()).erase("turn"));
}

void claimCatch(Ledger& ledger, const Entry& task) {
    const Row boat = ledger.instance("boat", task.text("inst_id"));
    if (boat.time("prod_start") <= 0) refuseTask("the boat " + task.text("inst_id") + " hasn't been fishing");
    // No turn is that short: the claim that raised the boat was the player's, a moment before the turn's end.
    const bool isFromBefore = boat.has("level_before") && ledger.now() <= boat.time("prod_start") + 2;
    const BoatLevelDefinition& level =
        kindOfBoat(ledger, boat).nearestLevel(boat.integer(isFromBefore ? "level_before" : "level"));
    boat.erase("level_before");
    const std::int32_t turns = task.whole("turns");
    if (turns > level.turnsCount) refuseTask("a boat makes only " + toText(level.turnsCount) + " turns");
    const double amount = static_cast<double>(turns) * level.outputAmount;
    ledger.addMaterial(level.outputId, amount);
    ledger.count("fish", ObjectType::MATERIAL, level.outputId, amount);

    const bool isHome = turns >= level.turnsCount - boat.integer("turn");
    boat.erase("turn");
    if (isHome) return raiseBoat(ledger, boat.set("prod_start", 0));
    const std::int32_t before = boat.integer("level");
    if (hasEndedTurnSinceLevelRose(ledger, boat, level)) raiseBoat(ledger, boat);
    const bool hasRisen = boat.integer("level") > before;
    if (hasRisen) boat.set("level_before", before);
    // A boat that is still out begins to count anew, with the turn that is under way.
    const std::int64_t turnBegan = boat.time("prod_start") + std::int64_t{turns} * level.turnLength();
    boat.set("prod_start", hasRisen || isFromBefore ? ledger.now() : turnBegan);
}

/// The client puts every boat where its "prod_start" says.
void resumeBoats(Ledger& ledger) {
    noteBoatLevel(ledger);
    for (const Row& boat : ledger.state().child("boat").items()) {
        boat.erase("level_before");
        if (boat.integer("level") <= 0) raiseBoat(ledger, boat);
    }
}

}  // namespace

void addBoatBookings(Bookings& bookings) {
    bookings.purchases["boat"] = buyBoat;
    bookings.actions.insert({{"start_boat_prod", startFishing}, {"finish_boat_prod", claimCatch}});
    bookings.atLogin.push_back(resumeBoats);
    bookings.counters.push_back([](Ledger& ledger, const Deed&) {
        if (ledger.state().integer("boat_level") > ledger.own().integer("boat_level")) noteBoatLevel(ledger);
    });
}

}  // namespace brinvale
