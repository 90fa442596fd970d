/*
 * Keeps the ships on show in the museum and counts the production turns that have ended since the
 * cycle began. The museum's level sets how many turns a cycle has, how long they last and what
 * they yield; the start time and the clock then give the number of ended turns. When that number
 * changes, the building's production state is brought into line and listeners are told. Reading
 * the login reply comes first, since it fetches the clock and the city that the other methods use.
 */
#include "client/model/museum/MuseumModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/command/city/MuseumCommands.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/city/MuseumLevelDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/rules/CityRules.h"
#include "client/game/utils/Utils.h"
#include "client/model/Reply.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

bool isMuseum(const Ref<BuildingModel>& building) { return building->buildingType() == BuildingType::MUSEUM; }

}  // namespace

// The order matters: clock and city are needed by everything below, and the ships and the level's
// turn figures must be in place before the start time is set, because that counts the ended turns
// at once.
void MuseumModel::read(const XmlNode& reply) {
    _clock = refOf(&context().synchronizedTime());
    _city = refOf(&context().buildablesModel());
    const DefinitionsDatabase& definitions = context().definitions();
    _levels = museumLevels(definitions);

    _items.clear();
    for (const XmlNode item : reply.child("museum").children("item")) {
        const std::string_view defId = item.textOf("def_id");
        const auto definition = definitions.getDefinition<ShipDefinition>(ObjectType::SHIP, defId);
        if (!definition) {
            log.warnVerbose("parse: Ship definition defId{0} doesn't exist!", {defId}, {"MuseumModel.parse"});
            // A ship without a definition is skipped, and the rest are still read.
            continue;
        }
        const auto ship =
            make<ShipModel>(definition, reply::text(item, "inst_id"), reply::count(item, "capacity_level"),
                            reply::count(item, "sailors_level"), item.textOf("source_type"));
        _items.push_back({ship->objectId(), ship, reply::time(item, "stored")});
    }
    updateLevel();

    const auto slots = reply.child("slot").children("item");
    const auto slot = std::ranges::find_if(slots.begin(), slots.end(), [](const XmlNode& item) {
        return item.textOf("type") == ObjectType(ObjectType::MUSEUM_SHIP).toString();
    });
    if (slot != slots.end()) {
        // The number for the next ship added here; addShip() counts it up.
        _nextInstanceId = reply::integer(*slot, "ai");
        setStartTime(reply::time(*slot, "last_used"));
    }

    // Listening starts after the first updateLevel(), which has already looked at the buildings
    // that exist.
    for (const auto event : {BuildablesModelEvent::BUILDINGS_ADDED, BuildablesModelEvent::BUILDINGS_UPGRADED,
                             BuildablesModelEvent::BUILDINGS_REMOVED})
        _city->addEventListener(event, on<&MuseumModel::onBuildingsChanged>(this));
    _clock->addTrigger(on<&MuseumModel::updatePassedTurns>(this), 1, true);
}

void MuseumModel::onBuildingsChanged(const BuildablesModelEvent& event) {
    // Changes to other buildings can't alter the level, so they are ignored.
    if (std::ranges::any_of(event.buildings, isMuseum)) updateLevel();
}

// Takes the highest level and the highest slot count among the museum buildings, each on its own;
// without a museum both are 0 and production yields nothing.
void MuseumModel::updateLevel() {
    std::int32_t level = 0, capacity = 0;
    for (const auto& building : _city->getBuildings()) {
        if (!isMuseum(building)) continue;
        level = std::max(level, building->level());
        capacity = std::max(capacity, building->museumSlots());
    }
    log.debug("New level: {0}", {level});
    // Stopping here also spares the count of ended turns, which is reset below.
    if (level == _museumLevel && capacity == _capacity) return;
    _museumLevel = level;
    _capacity = capacity;

    auto definition = getLevelDefinition();
    if (!definition && level > 0) {
        log.warn("The museum's level {0} has no definition, the last one stands in", {level});
        // Turn figures of the last known level serve a level beyond the table, while the museum's
        // level itself keeps its real value.
        if (!_levels.empty()) definition = _levels.back();
    }
    // The start time is left alone, so the next updatePassedTurns() counts again from it with the
    // new turn length.
    _passedTurns = 0;
    _turnCount = definition ? definition->turnsCount() : 0;
    _turnTime = definition ? definition->turnTime() : 0;
    _outputPerTurn = definition ? definition->outputAmount() : 0;
    dispatchEvent(MuseumModelEvent(MuseumModelEvent::MUSEUM_UPGRADE));
}

Ref<MuseumLevelDefinition> MuseumModel::getLevelDefinition(std::int32_t level) const {
    if (level == -1) level = _museumLevel;
    // Levels count from 1 and the table from 0: of three levels, 3 is found at index 2, while 0
    // and 4 give none. The default -1 has been replaced by the current level before this check.
    if (level < 1 || static_cast<std::size_t>(level) > _levels.size()) return nullptr;
    return _levels[static_cast<std::size_t>(level) - 1];
}

std::int32_t MuseumModel::getShipDefIdCount(std::string_view defId,
                                            const std::optional<std::vector<std::string>>& sourceTypes) const {
    return static_cast<std::int32_t>(
        std::ranges::count_if(_items, [&](const MuseumVO& item) { return item.ship->isOf(defId, sourceTypes); }));
}

void MuseumModel::addShip(Ref<ShipModel> ship) {
    // No stored time is given for a ship added here, unlike those read at login.
    _items.push_back({toText(_nextInstanceId++), std::move(ship)});
    MuseumModelEvent event(MuseumModelEvent::SHIPS_ADDED);
    event.ships = {_items.back()};
    dispatchEvent(event);
    // Only the first ship does this; with others already on show the running cycle goes on
    // unchanged.
    if (_items.size() == 1) ClaimMuseumProductionCommand{true};
}

/// Only the turns that were claimed are used up; one that has ended since the last poll is still to be had.
void MuseumModel::startCycles() {
    // Without ships there is no cycle, and 0 stands for that.
    if (_items.empty()) return setStartTime(0);
    const std::int64_t now = _clock->timestamp();
    const std::int64_t start = nextMuseumStart(_startTime, _passedTurns, _turnCount, _turnTime, now);
    if (start != now)
        log.debug("Start cycles, remaining from previous: {0}", {Utils::createEventTimeString(start, now)});
    // A start before now keeps the time already spent on a turn that hasn't been claimed.
    setStartTime(start);
}

void MuseumModel::setStartTime(std::int64_t startTime) {
    // The same start again would change nothing, so the recount is left out.
    if (startTime == _startTime) return;
    _startTime = startTime;
    if (startTime > 0) log.debug("Museum production started: {0}", {startTime});
    updatePassedTurns();
}

void MuseumModel::updatePassedTurns() {
    if (_items.empty()) return;
    const std::int64_t now = _clock->timestamp();
    // Whole turns only: started at 1000 with turns of 600 seconds, 2900 gives 1900 / 600 = 3. The
    // check for a turn time of 0 also prevents a division by zero.
    const std::int64_t passed = _startTime == 0 || _turnTime <= 0 ? 0 : (now - _startTime) / _turnTime;
    // Production stops at the last turn of the cycle, so with 4 turns a result of 13 becomes 4. A
    // start that lies ahead of the clock counts as 0.
    const auto turns = static_cast<std::int32_t>(std::clamp<std::int64_t>(passed, 0, std::max(_turnCount, 0)));
    // Most polls end here, so the building and the listeners are touched only when the count
    // changes.
    if (turns == _passedTurns) return;
    log.info("Update passed turns: old {0}, new {1}", {_passedTurns, turns});
    _passedTurns = turns;

    if (const auto museum = _city->getBuildingByType(BuildingType::MUSEUM)) {
        const auto state = museum->state();
        // Back at 0 after a claim, the building's production is ended; the first ended turn starts
        // it on an idle building. Other states are left as they are.
        if (turns == 0 && (state == BuildingModel::PRODUCING || state == BuildingModel::PRODUCTION_FINISHED))
            _city->finishBuildingProduction(museum->objectId());
        else if (turns > 0 && state == BuildingModel::IDLE)
            _city->startBuildingProduction(museum->objectId(), static_cast<double>(now), 1);
    }
    dispatchEvent(MuseumModelEvent(MuseumModelEvent::PRODUCTION_UPDATE));
}

std::int32_t MuseumModel::outputOf(std::int32_t turns) const {
    return museumOutput(turns, _outputPerTurn, itemsCount());
}

std::int64_t MuseumModel::remainingSeconds() const {
    // Counts to the end of the whole cycle, not of the current turn: started at 1000 with 4 turns
    // of 600 seconds, 500 remain at 2900. After the end it goes below 0, so 4000 gives -600. The
    // turn count is widened first so that the product is worked out in 64 bits.
    return _startTime == 0 ? 0 : _startTime + std::int64_t{_turnCount} * _turnTime - _clock->timestamp();
}

}  // namespace brinvale
