/*
 * Loads a kind of boat from its item and finds its levels and prices. BoatDefinition::initBy runs
 * the base class first, then reads the prices and the levels, and brings turn numbers that are out
 * of range back into it. Lookups count levels from 1 but prices from 0.
 */
#include "client/game/definition/fleet/BoatDefinition.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"

namespace brinvale {

BoatLevelDefinition::BoatLevelDefinition(const Item& level)
    : levelId(toInt32(parseReal(level.attribute("id")))),
      turnsCount(Definition::getValueInt(level, "turn_count")),
      turnTime(Definition::getValueInt(level, "turn_time")),
      outputId(Definition::getValueString(level, "output_id")),
      outputAmount(Definition::getValueInt(level, "output_amount")),
      modelName(Definition::getValueString(level, "model_name")),
      mass(Definition::getValueInt(level, "mass")) {}

// A temporary PriceDefinition parses each element, and only its materials are kept. The order of
// the elements decides which boat each price is for.
void BoatPriceDefinition::updateMaterialPrice(const Item& item) {
    _prices = item.list("prices", "price", [](const Item& element) {
        PriceDefinition price;
        price.updateMaterialPrice(element);
        return price.materialPrice;
    });
}

// With three prices, a player with two boats pays the last one, at index 2; index 3 gives nullptr.
const std::vector<PriceData>* BoatPriceDefinition::getMaterialPrice(std::int32_t index) const {
    return index >= 0 && index < std::ssize(_prices) ? &_prices[index] : nullptr;
}

void BoatDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _hide = getValueBoolean(item, "hide");
    _texture = getValueString(item, "texture");
    _minBounds = getValueVector3D(item, "bounds_min");
    _maxBounds = getValueVector3D(item, "bounds_max");
    _price.requirementTypeId = getValueType(item, "req_type");
    _price.requirementDefId = getValueString(item, "req_id");
    _price.requirementLevel = getValueInt(item, "req_level");
    _price.updateMaterialPrice(item);

    constexpr std::int32_t MOST_TURNS = 10'000;  // a crate keeps a record of each
    _levels = item.list<BoatLevelDefinition>("levels", "level");
    for (BoatLevelDefinition& level : _levels) {
        if (level.turnTime >= 1 && level.turnsCount >= 0 && level.turnsCount <= MOST_TURNS) continue;
        log.warn("Level {0} of the boat {1} can't have {2} turns of {3} seconds",
                 {level.levelId, defId, level.turnsCount, level.turnTime});
        // The warning shows the numbers as written, so they are corrected only after it: 0 seconds
        // become 1, 12,000 turns become 10,000 and -3 turns become 0.
        level.turnTime = std::max(level.turnTime, 1);
        level.turnsCount = std::clamp(level.turnsCount, 0, MOST_TURNS);
    }
}

const std::vector<ParticleData>& BoatDefinition::particles() const {
    static const std::vector<ParticleData> WAKE{ParticleData("6")};
    return WAKE;
}

const BoatLevelDefinition* BoatDefinition::getLevelDefinition(std::int32_t levelId) const {
    return levelId >= 1 && levelId <= std::ssize(_levels) ? &_levels[levelId - 1] : nullptr;
}

const BoatLevelDefinition& BoatDefinition::nearestLevel(std::int32_t levelId) const {
    static const BoatLevelDefinition NO_LEVEL;
    // This must come before the clamp, whose upper bound of 0 would lie below its lower bound of
    // 1, which std::clamp doesn't allow.
    if (_levels.empty()) return NO_LEVEL;
    // Of three levels, 7 gives the third and 0 the first.
    return _levels[std::clamp<std::ptrdiff_t>(levelId, 1, std::ssize(_levels)) - 1];
}

}  // namespace brinvale
