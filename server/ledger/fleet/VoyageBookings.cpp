/*
 * Books a ship's voyage from the send through the half-way point to the claim, with cancelling and
 * hurrying on the way. The voyage lives in fields of the ship's row: sendShip fills them,
 * arriveOnce marks the arrival, claimCargo works out the gain from them, and endVoyage erases
 * them. Destination tells what the place takes and gives, and VoyageRules does the sums.
 * addVoyageBookings enters the same functions for each kind of place that VoyageActions lists.
 */
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/game/rules/VoyageRules.h"
#include "client/game/rules/map/VoyageActions.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/fleet/FleetBookings.h"
#include "server/ledger/live/LiveBookings.h"
#include "server/ledger/map/Destination.h"

// A ship has its voyage, "sent" above 0, from the send until its cargo is claimed; "loaded" from half way on.

namespace brinvale {

namespace {

[[noreturn]] void refuseShip(const Row& ship, const std::string& why) {
    refuseTask("the ship " + ship.text("inst_id") + " " + why);
}

/// With a kind, it must sail to such a place.
Row shipUnderWay(const Ledger& ledger, const Entry& task, ObjectType kind = {}) {
    const Row ship = ledger.instance("ship", task.text("inst_id"));
    if (ship.time("sent") <= 0) refuseShip(ship, "has no voyage");
    if (kind != ObjectType::NULL_TYPE && kind != ship.kind("type")) refuseShip(ship, "sails to a " + ship.text("type"));
    return ship;
}

/// The client settles the cargo at the send, and again at every login: with the captain who is aboard then, and the
/// sailors for whom the place asks then.
void settleCargo(const Ledger& ledger, const Row& ship) {
    // The results are kept on the ship, and claimCargo counts with them, so a change of captain
    // between this and the claim doesn't alter the bonus.
    const CaptainBonus bonus = bonusOf(ledger, captainOf(ledger, ship));
    ship.set("bonus_type", bonus.type).set("bonus_amount", bonus.amount);
    ship.set("wanted_sailors", destinationOf(ledger, ship).errand.sailors);
}

std::int32_t sailorsForVoyage(const Ledger& ledger, const Row& ship, const Errand& errand) {
    return VoyageRules::sailorsCost(errand.sailors, bonusOf(ledger, captainOf(ledger, ship)));
}

void endVoyage(const Row& ship) {
    for (const char* field : {"sent", "type", "target_id", "target_level", "material_id", "cargo", "crew", "loaded",
                              "bonus_type", "bonus_amount", "wanted_sailors"})
        ship.erase(field);
    // Works only once "sent" is erased, since levels aren't applied to a ship that has a voyage.
    applyBoughtLevels(ship);
}

void sendShip(Ledger& ledger, const Entry& task, ObjectType kind) {
    const Row ship =
        ledger.instance("ship", task.text(kind == ObjectType::GLOBAL_CONTRACTOR ? "ship_inst_id" : "inst_id"));
    if (ship.time("sent") > 0) refuseShip(ship, "is under way");
    if (ship.time("activated") <= 0) refuseShip(ship, "is in the depot");

    const Destination place = departTo(ledger, ship, kind, task);
    // The task's number means crew on such an errand and cargo on the others. With 40, the first
    // sends 40 sailors and no cargo; an ordinary one sends 40 of cargo and as many sailors as the
    // errand and the captain's bonus call for. A salvage takes no cargo but still needs its
    // sailors.
    const bool bringsCrew = place.current.kind == Errand::CREW;
    const std::int32_t amount =
        place.current.kind == Errand::SALVAGE ? 0 : task.whole(kind == ObjectType::OUTPOST ? "crew" : "amount");
    const std::int32_t cargo = bringsCrew ? 0 : amount;
    const std::int32_t crew = bringsCrew ? amount : sailorsForVoyage(ledger, ship, place.current);
    ship.set("sent", ledger.now()).set("cargo", cargo).set("crew", crew).set("loaded", false);
    settleCargo(ledger, ship);
    // A place with no input takes nothing from the stock.
    if (!place.inputId.empty()) ledger.addMaterial(place.inputId, -cargo);
    ledger.addSailors(-crew);
}

// The half-way task, a speed-up and the claim all come through here, and "loaded" keeps the
// delivery from being booked twice. Kinds that don't deliver half way just get the mark.
void arriveOnce(Ledger& ledger, const Row& ship) {
    if (!ship.flag("loaded") && VoyageRules::deliversHalfway(ship.kind("type"))) arriveAt(ledger, ship);
    ship.set("loaded", true);
}

void passHalfway(Ledger& ledger, const Entry& task, ObjectType kind) {
    const Row ship = shipUnderWay(ledger, task, kind);
    // A repeated half-way task is refused here, whereas the claim and the speed-up simply go on.
    if (ship.flag("loaded")) refuseShip(ship, "has been there already");
    arriveOnce(ledger, ship);
}

void cancelVoyage(Ledger& ledger, const Entry& task) {
    const Row ship = shipUnderWay(ledger, task);
    // The mark alone doesn't forbid it: a ship that delivers nothing half way can still be called
    // back after "loaded" is set.
    if (ship.flag("loaded") && VoyageRules::deliversHalfway(ship.kind("type"))) refuseShip(ship, "has delivered");
    const Destination place = destinationOf(ledger, ship);
    if (!place.inputId.empty()) ledger.addMaterial(place.inputId, ship.integer("cargo"));
    ledger.addSailors(place.current.kind == Errand::CREW ? ship.integer("crew")
                                                         : sailorsForVoyage(ledger, ship, place.current));
    endVoyage(ship);
}

void hurryVoyage(Ledger& ledger, const Entry& task) {
    const Row ship = shipUnderWay(ledger, task);
    const std::int32_t travelTime = destinationOf(ledger, ship).travelTime;
    // The price depends on the time still to go, so it is taken before "sent" is moved.
    ledger.payGemsUnlessFree(VoyageRules::speedupCost(ship.time("sent"), travelTime, ledger.now()));
    arriveOnce(ledger, ship);
    // Makes the voyage look just finished: at 10000, with a travel time of 600, "sent" becomes
    // 9400. The cargo still waits for its claim.
    ship.set("sent", ledger.now() - travelTime);
}

VoyageGoods goodsOfVoyage(const Destination& place, std::int32_t cargo) {
    const std::int32_t koef = place.errand.koef;
    // In a barter the koef is how much cargo buys one piece, and the remainder is lost: 50 at a
    // koef of 20 bring 2. A koef of 0 brings nothing instead of dividing by zero.
    if (place.errand.kind == Errand::BARTER) return {place.outputType, place.outputId, koef > 0 ? cargo / koef : 0};
    return {place.outputType, place.outputId, cargo, koef, place.ratio};
}

void spendCharge(const Ledger& ledger, const Row& ship) {
    const Row captain = captainOf(ledger, ship);
    // The charge is taken and read back in one go. A captain with 2 stays on with 1; one with 1
    // falls to 0, leaves the ship and is removed.
    if (!captain || captain.add("charges", -1).integer("charges") > 0) return;
    freeCaptainOf(ledger, ship);
    captain.remove();
}

void claimCargo(Ledger& ledger, const Entry& task, ObjectType kind) {
    const Row ship = shipUnderWay(ledger, task, kind);
    // A ship whose half-way task never came still delivers, before its gain is worked out.
    arriveOnce(ledger, ship);
    const Destination place = destinationOf(ledger, ship);
    const std::int32_t cargo = ship.integer("cargo"), crew = ship.integer("crew");

    // Levels that were bought during a voyage take effect later in the client than here, so it says what the ship was.
    const Errand::Ship hull{task.whole("debug_capacity"), task.whole("debug_sailors")};
    // Bonus and sailors are those of the last settling, not of the captain who is aboard now or of
    // what the place asks now.
    const CaptainBonus bonus{ship.text("bonus_type"), ship.integer("bonus_amount")};
    Errand errand = place.errand;
    errand.sailors = ship.integer("wanted_sailors");
    // One answer decides two things: whether the bonus counts in the gain, and whether the captain
    // loses a charge for it. A voyage that doesn't use the captain costs them nothing.
    const bool chargesCaptain = errand.chargesCaptain(bonus.type, hull, cargo, crew);
    const ShipCargoChangeData gain = VoyageRules::createCargoData(
        {.goods = goodsOfVoyage(place, cargo),
         .sailors = place.sailors,
         .travelTime = place.travelTime,
         .capacity = hull.capacity,
         .slotUsage = ledger.definition<ShipDefinition>(ObjectType::SHIP, ship.text("def_id")).slotUsage(),
         .playerLevel = ledger.level(),
         .xpMultiplier = ledger.state().real("xp_multiplier"),
         .captain = chargesCaptain ? bonus : CaptainBonus()});

    const ObjectType goods = gain.objectType;
    ledger.grantGoods(goods, gain.defId, gain.totalAmount());
    ledger.addXp(gain.totalXp());
    if (chargesCaptain) spendCharge(ledger, ship);

    // The counts, and bringHomeFrom below, need the ship's voyage fields, so endVoyage has to stay
    // last.
    ledger.count("send", kind, ship.text("target_id"));
    if (crew > 0) ledger.count("use", ObjectType::SAILOR, "0", crew);
    if (goods == ObjectType::MATERIAL) ledger.count("unload", goods, gain.defId, gain.totalAmount());
    const auto placement =
        kind == ObjectType::SHIPWRECK ? VideoRewardPlacement::WRECK_REWARD : VideoRewardPlacement::TREASURE_REWARD;
    bringHomeFrom(ledger, ship, videoMultiplier(ledger, task, placement));
    endVoyage(ship);
}

}  // namespace

void addVoyageBookings(Bookings& bookings) {
    for (const VoyageActions& actions : VoyageActions::all()) {
        // Ties a kind to a booking function, so that one sendShip, passHalfway and claimCargo
        // serve all the kinds, each under its own action name.
        const auto there = [kind = actions.kind](auto book) {
            return [kind, book](Ledger& ledger, const Entry& task) { book(ledger, task, kind); };
        };
        bookings.actions[actions.send] = there(sendShip);
        // Some kinds may have no half-way action; for them arriveOnce sets the mark at the claim
        // or the speed-up.
        if (actions.halfway) bookings.actions[actions.halfway] = there(passHalfway);
        bookings.actions[actions.claim] = there(claimCargo);
    }
    bookings.actions.insert({{"cancel_ship", cancelVoyage}, {"speedup_ship", hurryVoyage}});
    bookings.atLogin.push_back([](Ledger& ledger) {
        for (const Row& ship : ledger.state().child("ship").items())
            if (ship.time("sent") > 0) settleCargo(ledger, ship);
    });
}

}  // namespace brinvale
