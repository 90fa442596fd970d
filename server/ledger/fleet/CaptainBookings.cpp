/*
 * Books the purchase, sale, posting and tavern rotation of captains, and offers the other bookings
 * a way to add a captain, find a ship's captain and read their bonus. Who serves where is written
 * twice, in the ship's "captain_id" and the captain's "ship_id", with 0 for nobody. Changes of
 * post therefore go through freeCaptainOf, which clears both sides.
 */
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/fleet/FleetBookings.h"

namespace brinvale {

namespace {

void buyCaptain(Ledger& ledger, const Entry& task) {
    const auto& kind = ledger.definition<CaptainDefinition>(ObjectType::CAPTAIN, task.text("def_id"));
    const Row rotation = ledger.state().block("aux_captain");
    // Price and bonus both follow the level saved with the rotation, so a player who has since
    // risen still pays for what the tavern showed.
    const std::int32_t level = rotation.has("rotation_level") ? rotation.integer("rotation_level") : ledger.level();
    const PriceData price = kind.shopPrice(level);
    ledger.pay({&price, 1});
    // The client sees for itself which of an event's captains it has.
    if (price.defId != Material::GEM && !kind.isOfEvent()) rotation.enlist("soldout_def_ids", kind.defId());
    // The bonus is handed over because addCaptain would otherwise take that of the player's
    // present level.
    addCaptain(ledger, kind.defId(), SourceType::SHOP, kind.getBonusAmount(level));
    ledger.count("purchase", ObjectType::CAPTAIN, kind.defId());
}

// For a captain without a ship the search finds no row, and freeing that changes nothing.
void takeOffShip(const Ledger& ledger, const Row& captain) {
    freeCaptainOf(ledger, ledger.state().child("ship").find("captain_id", captain.text("inst_id")));
}

void sellCaptain(Ledger& ledger, const Entry& task) {
    const Row captain = ledger.instance("captain", task.text("inst_id"));
    // Comes before the removal, or the ship would keep the id of a captain who is gone.
    takeOffShip(ledger, captain);
    captain.remove();
}

void assignCaptain(Ledger& ledger, const Entry& task) {
    const Row captain = ledger.instance("captain", task.text("captain_inst_id"));
    const Row ship = ledger.instance("ship", task.text("ship_inst_id"));
    // Both old ties are cut before the new one is made. If captain A leaves ship 1 for ship 2,
    // where B serves, ship 1 and B are both left with 0, and then A and ship 2 are joined.
    takeOffShip(ledger, captain);
    freeCaptainOf(ledger, ship);
    ship.set("captain_id", captain.text("inst_id"));
    captain.set("ship_id", ship.text("inst_id"));
}

void removeCaptain(Ledger& ledger, const Entry& task) {
    freeCaptainOf(ledger, ledger.instance("ship", task.text("inst_id")));
}

void saveCaptainRotation(Ledger& ledger, const Entry& task) {
    constexpr std::size_t LONGEST_LIST = 1000;
    const std::string_view defIds = task.element().textOf("def_ids");
    // The limit is on the characters of the list, not on the number of ids.
    if (defIds.size() > LONGEST_LIST) refuseTask("no tavern offers that many captains");
    const Row rotation = ledger.state().block("aux_captain");
    rotation.set("rotation_level", task.whole("level")).set("rotation_time", task.amount("rotation_time"));
    rotation.set("rotation_pseudo_random_seed", task.integer("seed")).set("rotation_def_ids", defIds);
    // A new rotation starts with nobody sold out.
    rotation.erase("soldout_def_ids");
}

}  // namespace

Row addCaptain(Ledger& ledger, std::string_view defId, std::string_view sourceType, std::int32_t bonusAmount) {
    const auto& kind = ledger.definition<CaptainDefinition>(ObjectType::CAPTAIN, defId);
    const Row captain = ledger.state().block("captain").append();
    captain.set("def_id", defId).set("inst_id", ledger.nextId("ai_captain")).set("source_type", sourceType);
    captain.set("charges", kind.charges()).set("created", ledger.now()).set("ship_id", 0);
    return captain.set("bonus_amount", bonusAmount != 0 ? bonusAmount : kind.getBonusAmount(ledger.level()));
}

Row captainOf(const Ledger& ledger, const Row& ship) {
    return ledger.state().child("captain").find("inst_id", ship.text("captain_id"));
}

CaptainBonus bonusOf(const Ledger& ledger, const Row& captain) {
    const auto* kind = ledger.findDefinition<CaptainDefinition>(ObjectType::CAPTAIN, captain.text("def_id"));
    if (!kind) return {};
    const std::int32_t amount = captain.integer("bonus_amount");
    // A captain whose row holds no bonus, or 0, gets that of the player's present level.
    return {kind->bonusType(), amount != 0 ? amount : kind->getBonusAmount(ledger.level()), kind->bonusObjectId()};
}

void freeCaptainOf(const Ledger& ledger, const Row& ship) {
    // The captain is found through "captain_id", so this must come before that field is cleared.
    captainOf(ledger, ship).set("ship_id", 0);
    ship.set("captain_id", 0);
}

void addCaptainBookings(Bookings& bookings) {
    bookings.purchases["captain"] = buyCaptain;
    bookings.actions.insert({
        {"sell_captain", sellCaptain},
        {"assign_ship_captain", assignCaptain},
        {"remove_ship_captain", removeCaptain},
        {"save_captain_rotation", saveCaptainRotation},
    });
    bookings.grants[ObjectType::CAPTAIN] = [](Ledger& ledger, std::string_view defId) {
        addCaptain(ledger, defId, SourceType::REWARD);
    };
}

}  // namespace brinvale
