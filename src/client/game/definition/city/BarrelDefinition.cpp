/*
 * Reads the barrels of the city: their model, sound, timing and the materials they may hold. The
 * places where they float are not kept in each definition but in one list in the process state,
 * which all definitions share. Definitions should therefore be read before the places are asked
 * for.
 */
#include "client/game/definition/city/BarrelDefinition.h"

#include "base/ProcessState.h"

namespace brinvale {

namespace {

// Unset means that no list has been stored yet, which an empty list could not tell.
struct BarrelSpots {
    std::optional<std::vector<Vector2D>> positions;
};

}  // namespace

BarrelMaterialDefinition::BarrelMaterialDefinition(const Item& material)
    : defId(Definition::getValueString(material, "id")),
      type(Definition::getValueType(material, "type")),
      koef(Definition::getValueNumber(material, "koef")),
      exponentMin(Definition::getValueNumber(material, "exponent_min")),
      exponentMax(Definition::getValueNumber(material, "exponent_max")),
      offsetMin(Definition::getValueInt(material, "offset_min")),
      offsetMax(Definition::getValueInt(material, "offset_max")) {}

void BarrelDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _playerLevel = getValueInt(item, "player_level");
    _modelName = getValueString(item, "model_name");
    _minBounds = getValueVector3D(item, "bounds_min") * 2.f;  // the model is drawn at twice its size
    _maxBounds = getValueVector3D(item, "bounds_max") * 2.f;
    _sound = getValueString(item, "sound");
    _lifespan = getValueInt(item, "lifespan");
    _spawnTime = getVector2D(item, "spawn_time");
    _materials = item.list<BarrelMaterialDefinition>("materials", "material");

    auto& positions = ProcessState::of<BarrelSpots>().positions;
    // Once a list is stored, definitions read later leave it alone, whatever their own "positions"
    // say.
    if (!positions) positions = getVector2Array(item, "positions");
}

const std::vector<Vector2D>& BarrelDefinition::positions() const {
    auto& positions = ProcessState::of<BarrelSpots>().positions;
    // Makes sure there is a list to refer to. An empty list set here counts as stored, so initBy
    // won't fill it afterwards.
    if (!positions) positions.emplace();
    return *positions;
}

const std::vector<ParticleData>& BarrelDefinition::particles() const {
    // Built at the first call and shared by all barrels, so the returned reference stays valid.
    static const std::vector<ParticleData> WAVES{ParticleData("5")};
    return WAVES;
}

const BarrelMaterialDefinition* BarrelDefinition::getMaterialDefinition(std::int32_t index) const {
    // With three materials, 0 to 2 give an entry, and -1 or 3 give null. The pointer leads into
    // this definition's own list, so reading the definition again makes it invalid.
    return index >= 0 && index < totalMaterials() ? &_materials[index] : nullptr;
}

}  // namespace brinvale
