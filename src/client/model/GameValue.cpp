/*
 * Works out the city's boat level, ship slots and storage from the login's values and from what
 * each building has added since. Building events change a building's share, and update() then
 * combines all shares anew and announces what differs. For boat level and slots the highest
 * counts, while storage is summed up.
 */
#include "client/model/GameValue.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/model/Reply.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/player/PlayerModel.h"

namespace brinvale {

void GameValue::read(const XmlNode& reply) {
    _atLogin = {.boatLevel = reply::integer(reply, "boat_level"),
                .shipSlots = reply::integer(reply, "ship_slot_max"),
                .storageCapacity = reply::integer(reply, "mat_slot_max")};
    _values = _atLogin;
    _xpMultiplier = reply::real(reply, "xp_multiplier");

    BuildablesModel& city = context().buildablesModel();
    city.addEventListener(BuildablesModelEvent::BUILDINGS_ADDED, on<&GameValue::onBuilt>(this));
    city.addEventListener(BuildablesModelEvent::BUILDINGS_UPGRADED, on<&GameValue::onBuilt>(this));
    city.addEventListener(BuildablesModelEvent::BUILDINGS_REMOVED, on<&GameValue::onRemoved>(this));
}

void GameValue::onBuilt(const BuildablesModelEvent& event) {
    for (const auto& building : event.buildings) {
        // A building seen for the first time starts with zeros; its address serves only as the
        // key.
        Values& its = _since[building.get()];
        its.boatLevel = std::max(its.boatLevel, building->boatLevel());
        its.shipSlots = std::max(its.shipSlots, building->shipSlots());
        const auto* below = building->definition().getLevelDefinition(building->level() - 1);
        // Only the gain over the level below is added. A building made with 100 and upgraded to
        // 250 adds 100, then 150, and so has 250 in all.
        its.storageCapacity += building->storageCapacity() - (below ? below->storageCapacity : 0);
    }
    update();
}

void GameValue::onRemoved(const BuildablesModelEvent& event) {
    for (const auto& building : event.buildings) _since.erase(building.get());
    update();
}

void GameValue::update() {
    // Starts over from the login's values, because a maximum can't be taken back: with 3 slots at
    // login and a building of 5 given up, 3 remain.
    const Values before = std::exchange(_values, _atLogin);
    for (const auto& [building, its] : _since) {
        _values.boatLevel = std::max(_values.boatLevel, its.boatLevel);
        _values.shipSlots = std::max(_values.shipSlots, its.shipSlots);
        _values.storageCapacity = toInt32(static_cast<double>(_values.storageCapacity) + its.storageCapacity);
    }
    // The events come after all three values are set, so a listener never reads a half-updated
    // state.
    if (_values.shipSlots != before.shipSlots) dispatch(GameValueEvent::SHIP_SLOTS_CHANGED);
    if (_values.boatLevel != before.boatLevel) dispatch(GameValueEvent::BOAT_LEVEL_CHANGED);
    if (_values.storageCapacity != before.storageCapacity) dispatch(GameValueEvent::STORAGE_CAPACITY_CHANGED);
}

bool GameValue::showDepotButton(std::int32_t totalShips) const {
    return context().playerModel().level() > DEPOT_BUTTON_LEVEL || totalShips > shipSlots();
}

}  // namespace brinvale
