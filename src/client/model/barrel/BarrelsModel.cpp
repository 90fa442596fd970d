/*
 * Spawns barrels at random intervals on free spots and takes them away when their lifespan is
 * over. One trigger on the clock drives it: each spawn sets the next, while a spot moves from the
 * free list to a barrel and back again. The start call must come first, as it fetches the clock,
 * and nothing spawns until a definition is set up.
 */
#include "client/model/barrel/BarrelsModel.h"

#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/rules/CityRules.h"
#include "client/game/utils/Utils.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void BarrelsModel::start(double lastBarrelSeed) {
    _barrels.clear();
    _freePositions.clear();
    _lastBarrelSeed = lastBarrelSeed;
    _clock = refOf(&context().synchronizedTime());
}

void BarrelsModel::setupBarrel(std::string_view defId, std::int32_t playerLevel) {
    if (defId == "0") defId = DEFAULT_BARREL_DEF_ID;
    // The same definition again changes nothing, and the trigger isn't set here even if the level
    // has risen since.
    if (_definition && _definition->defId() == defId) return;
    const auto definition = context().definitions().getDefinition<BarrelDefinition>(ObjectType::BARREL, defId);
    if (!definition) return;
    // The old barrels are sent down early but stay in the map until their lifespan event removes
    // them.
    for (const auto& barrel : getBarrels()) barrel->setClicked();
    _definition = definition;
    _freePositions = definition->positions();
    if (playerLevel >= definition->playerLevel()) setTrigger();
}

std::int32_t BarrelsModel::getRequiredPlayerLevel() const {
    // Without a definition the largest number is returned, which in practice no player's level
    // reaches.
    return _definition ? _definition->playerLevel() : std::numeric_limits<std::int32_t>::max();
}

void BarrelsModel::setTrigger() {
    if (!_definition) return;
    const Vector2D& pause = _definition->spawnTime();
    // Removing the pending trigger first keeps a single spawn scheduled, however often this is
    // called.
    _clock->removeTrigger(on<&BarrelsModel::spawn>(this));
    _clock->addTrigger(on<&BarrelsModel::spawn>(this), Utils::randomNumber(toInt32(pause.x), toInt32(pause.y)));
}

void BarrelsModel::spawn() {
    if (!_freePositions.empty()) {
        const auto spot = _freePositions.begin() + Utils::randomNumber(0, static_cast<int>(_freePositions.size()) - 1);
        const auto barrel = make<BarrelModel>(toText(_nextId++), *spot, _definition);
        // Only after the barrel was made from the spot, because erasing invalidates the iterator.
        _freePositions.erase(spot);
        barrel->addEventListener(BarrelModelEvent::LIFESPAN_OVER, on<&BarrelsModel::onLifespanOver>(this));
        _barrels.set(barrel->objectId(), barrel);
        dispatchEvent(BarrelsModelEvent(BarrelsModelEvent::BARRELS_SPAWNED, barrel));
    }
    // Set again even when no spot was free, otherwise spawning would stop for good once the
    // harbour was full.
    setTrigger();
}

void BarrelsModel::onLifespanOver(const Event& event) {
    removeBarrel(static_cast<const BarrelModel*>(event.target)->objectId());
}

void BarrelsModel::removeBarrel(std::string_view objectId) {
    const Ref<BarrelModel>* known = _barrels.find(objectId);
    if (!known) return;
    // Holds the barrel by a reference of its own, since the pointer leads into the map and the
    // entry is erased below, while the barrel is still needed for its position and the event.
    const Ref<BarrelModel> barrel = *known;
    barrel->removeEventListener(BarrelModelEvent::LIFESPAN_OVER, on<&BarrelsModel::onLifespanOver>(this));
    _barrels.erase(barrel->objectId());
    // Other barrels begin with every spot free, also with those where the last of the old ones still sink.
    if (std::ranges::find(_freePositions, barrel->pos()) == _freePositions.end())
        _freePositions.push_back(barrel->pos());
    dispatchEvent(BarrelsModelEvent(BarrelsModelEvent::BARRELS_REMOVED, barrel));
}

std::vector<Ref<BarrelModel>> BarrelsModel::getBarrels() const {
    std::vector<Ref<BarrelModel>> barrels;
    for (const auto& [id, barrel] : _barrels) barrels.push_back(barrel);
    return barrels;
}

std::optional<BarrelMaterial> BarrelsModel::getNextBarrellMaterial() {
    if (!_definition) return std::nullopt;
    const std::int32_t level = context().playerModel().level();
    const auto draw = drawFromBarrel(*_definition, level, _lastBarrelSeed);
    if (!draw) return std::nullopt;
    // The level goes along with the result, so the caller knows which one the draw was made for.
    return BarrelMaterial{draw->material, draw->amount, level};
}

}  // namespace brinvale
