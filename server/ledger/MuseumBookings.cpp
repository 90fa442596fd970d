#include <algorithm>

#include "client/game/definition/city/MuseumLevelDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/game/rules/CityRules.h"
#include "server/ledger/CityBookings.h"
#include "server/ledger/Ledger.h"

namespace brinvale {

namespace {

/// Holds the museum's counter of ids, and the time at which its turns began.
Row museumSlot(const Ledger& ledger) {
    return ledger.state().block("slot").findOrAdd("type", ObjectType(ObjectType::MUSEUM_SHIP).toString());
}

/// The first claim comes before the first ship, and only sets the turns going.
void claimMuseum(Ledger& ledger, const Entry& task) {
    const Row museum = buildingOfType(ledger, BuildingType::MUSEUM);
    const auto levels = museumLevels(ledger.definitions());
    if (!museum || levels.empty()) refuseTask("the city has no museum");
    const auto& level = *levels[std::clamp<std::size_t>(museum.integer("level"), 1, levels.size()) - 1];
    const std::int32_t turns = task.whole("turns");
    if (turns > level.turnsCount()) refuseTask("the museum has only " + toText(level.turnsCount()) + " turns");

    const auto ships = static_cast<std::int32_t>(ledger.state().child("museum").items().size());
    const std::int32_t coins = museumOutput(turns, level.outputAmount(), ships);
    ledger.addMaterial(Material::COIN, coins);
    const Row slot = museumSlot(ledger);
    slot.set("last_used",
             nextMuseumStart(slot.time("last_used"), turns, level.turnsCount(), level.turnTime(), ledger.now()));
    if (coins > 0) ledger.count("collect", ObjectType::MUSEUM_SHIP, "0", coins);
}

void storeShipInMuseum(Ledger& ledger, const Entry& task) {
    const Row ship = ledger.instance("ship", task.text("inst_id"));
    if (ship.time("sent") > 0) refuseTask("the ship " + task.text("inst_id") + " is under way");
    const auto& kind = ledger.definition<ShipDefinition>(ObjectType::SHIP, ship.text("def_id"));
    const Row slot = museumSlot(ledger);
    ledger.state()
        .block("museum")
        .appendCopy(ship)
        .set("inst_id", slot.integer("ai"))
        .set("stored", ledger.now())
        .erase("captain_id");
    slot.add("ai", 1);
    ledger.state().child("captain").find("ship_id", task.text("inst_id")).set("ship_id", 0);
    ship.remove();
    ledger.addXp(kind.museumXp());
    ledger.count("store", ObjectType::SHIP, kind.defId());
}

}  // namespace

void addMuseumBookings(Bookings& bookings) {
    bookings.actions.insert({{"confirm_museum", claimMuseum}, {"store_ship_museum", storeShipInMuseum}});
}

}  // namespace brinvale
