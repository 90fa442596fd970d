/*
 * Books the purchase, upgrade and activation of ships and the purchase of sailors, and adds ships
 * for whoever gives them away. A ship carries two pairs of levels: the "next_" fields hold what
 * has been bought, the plain ones what is in effect. Upgrades write the first pair, and
 * applyBoughtLevels copies it to the second unless the ship has a voyage. A ship is in service
 * while "activated" is above 0, for which it needs free slots.
 */
#include <algorithm>

#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/BussinessEquation.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/fleet/FleetBookings.h"

namespace brinvale {

namespace {

const ShipDefinition& kindOfShip(const Ledger& ledger, const Row& ship) {
    return ledger.definition<ShipDefinition>(ObjectType::SHIP, ship.text("def_id"));
}

/// The client tells of an activation that found no slots, too.
void putIntoService(const Ledger& ledger, const Row& ship) {
    // A ship already in service keeps its first time and isn't counted against itself below.
    if (ship.time("activated") > 0) return;
    // Starts with the slots this ship needs and adds those of the ships in service. If it needs 2
    // and 5 of 6 are taken, the sum of 7 is too much and it stays in the depot, without a refusal.
    // Ships whose definition is unknown take no slots.
    double slots = kindOfShip(ledger, ship).slotUsage();
    for (const Row& other : ledger.state().child("ship").items())
        if (other.time("activated") > 0 && ledger.definitions().hasDefinition(ObjectType::SHIP, other.text("def_id")))
            slots += kindOfShip(ledger, other).slotUsage();
    if (slots <= ledger.state().real("ship_slot_max")) ship.set("activated", ledger.now());
}

// A price of materials alone refuses gems, and one of gems alone refuses materials. If both parts
// are empty, neither way is refused.
void payForShip(Ledger& ledger, const Entry& task, const PriceDefinition& price) {
    // An empty price is that of a way in which it isn't sold.
    if (task.paysGems() ? price.gemPrice <= 0 && !price.materialPrice.empty()
                        : price.gemPrice > 0 && price.materialPrice.empty())
        refuseTask("it isn't sold for " + std::string(task.paysGems() ? "gems" : "materials"));
    task.paysGems() ? ledger.payGems(price.gemPrice) : ledger.pay(price.materialPrice);
}

void buyShip(Ledger& ledger, const Entry& task) {
    const ShipDefinition& kind = kindOfShip(ledger, addShip(ledger, task.text("def_id"), SourceType::SHOP));
    payForShip(ledger, task, kind.shopPrice());
    ledger.addXp(kind.shopPrice().xp);
    ledger.count("purchase", ObjectType::SHIP, kind.defId());
}

void upgradeShip(Ledger& ledger, const Entry& task) {
    const Row ship = ledger.instance("ship", task.text("inst_id"));
    const ShipDefinition& kind = kindOfShip(ledger, ship);
    const std::string track = task.text("upgrade_type");
    // Any other word than these two means both tracks.
    const auto type = track == "capacity"  ? ShipLevelDefinition::CAPACITY
                      : track == "sailors" ? ShipLevelDefinition::SAILORS
                                           : ShipLevelDefinition::BOTH;
    // Counts from the bought levels, not those in effect, so that a second upgrade during one
    // voyage goes on from the first. A missing field reads as 0 and is lifted to the start level.
    const auto bought = [&](std::string_view field) { return std::max(ship.integer(field), kind.startLevel()); };
    const std::int32_t capacity = bought("next_capacity_level"), sailors = bought("next_sailors_level");
    const std::int32_t shipLevel = kind.levelOf(capacity, sailors);
    if (shipLevel >= kind.totalLevels()) refuseTask("the ship " + task.text("inst_id") + " has its last level");

    // With capacity 3 and sailors 2, a step in capacity asks for the price of level 4 and leaves
    // sailors at 2. A step on both tracks goes by the sailors' level and writes the result to
    // both.
    const std::int32_t level = (type == ShipLevelDefinition::CAPACITY ? capacity : sailors) + 1;
    const PriceDefinition* price = kind.getPrice(level, type);
    // A step on either track teaches what the hold's list says for the ship's next level.
    const PriceDefinition* lesson =
        type == ShipLevelDefinition::BOTH ? price : kind.getPrice(shipLevel + 1, ShipLevelDefinition::CAPACITY);
    // Checked before the payment, so that an upgrade that doesn't exist costs nothing.
    if (!price || !lesson) refuseTask("the ship " + task.text("inst_id") + " has no such upgrade");
    payForShip(ledger, task, *price);
    ledger.addXp(lesson->xp);

    ship.set("next_capacity_level", type == ShipLevelDefinition::SAILORS ? capacity : level);
    ship.set("next_sailors_level", type == ShipLevelDefinition::CAPACITY ? sailors : level);
    applyBoughtLevels(ship);
    ledger.count("upgrade", ObjectType::SHIP, kind.defId());
}

void activateShip(Ledger& ledger, const Entry& task) {
    putIntoService(ledger, ledger.instance("ship", task.text("inst_id")));
}

void deactivateShip(Ledger& ledger, const Entry& task) {
    // A ship that goes to the depot lets its captain go, who can then serve elsewhere.
    freeCaptainOf(ledger, ledger.instance("ship", task.text("inst_id")).set("activated", 0));
}

void buySailors(Ledger& ledger, const Entry& task) {
    ledger.payGems(BussinessEquation::gemsForSailors(task.whole("amount")));
    ledger.addSailors(task.whole("amount"));
}

}  // namespace

Row addShip(Ledger& ledger, std::string_view defId, std::string_view sourceType) {
    const auto& kind = ledger.definition<ShipDefinition>(ObjectType::SHIP, defId);
    const Row ship = ledger.state().block("ship").append();
    ship.set("def_id", defId).set("inst_id", ledger.nextId("ai_ship")).set("source_type", sourceType);
    // Bought and effective levels start out equal, so there is nothing to apply yet.
    for (const char* level : {"capacity_level", "next_capacity_level", "sailors_level", "next_sailors_level"})
        ship.set(level, kind.startLevel());
    putIntoService(ledger, ship.set("captain_id", 0));
    return ship;
}

void applyBoughtLevels(const Row& ship) {
    // With 2 in effect and 4 bought, a ship at sea stays at 2 until its voyage ends.
    if (ship.time("sent") > 0) return;
    // Taking the larger value means that a missing or smaller "next_" field never lowers a level.
    for (const std::string track : {"capacity_level", "sailors_level"})
        ship.set(track, std::max(ship.integer(track), ship.integer("next_" + track)));
}

void addShipBookings(Bookings& bookings) {
    bookings.purchases.insert({{"ship", buyShip}, {"sailors", buySailors}});
    bookings.actions.insert(
        {{"upgrade_ship", upgradeShip}, {"activate_ship", activateShip}, {"deactivate_ship", deactivateShip}});
    bookings.grants[ObjectType::SHIP] = [](Ledger& ledger, std::string_view defId) {
        addShip(ledger, defId, SourceType::REWARD);
    };
}

}  // namespace brinvale
