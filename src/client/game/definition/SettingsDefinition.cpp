/*
 * Reads four kinds of settings from their items: named values, the city's grid, the light and the
 * content version. Each lets the base class read first and then assigns its own fields. The named
 * values stay texts, and whoever asks for one converts it.
 */
#include "client/game/definition/SettingsDefinition.h"

namespace brinvale {

void SettingsDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    for (const XmlNode pair : item.child("pairs").children("pair"))
        _pairs.set(getValueString(pair, "key"), getValueString(pair, "value"));
}

std::string_view SettingsDefinition::getPair(std::string_view key) const {
    const std::string* value = _pairs.find(key);
    // The view points into the stored text, so it must not outlive this definition or a change of
    // that value.
    return value ? *value : std::string_view();
}

void GridSettingsDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    // The height of a tile is derived from this by whole-number division: a width of 101 gives 50.
    _tileWidth = getValueInt(item, "tile_width");
    _offsetX = getValueInt(item, "offset_x");
    _offsetY = getValueInt(item, "offset_y");
}

void LightSettingsDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    // Every field is assigned below, so the header's default light lasts only in an object that
    // was never read.
    Definition::initBy(item, objectType, defId);
    _rotationX = getValueInt(item, "rotation_x");
    _rotationY = getValueInt(item, "rotation_y");
    _rotationZ = getValueInt(item, "rotation_z");
    _ambientR = getValueInt(item, "ambient_r");
    _ambientG = getValueInt(item, "ambient_g");
    _ambientB = getValueInt(item, "ambient_b");
    _ambientA = getValueInt(item, "ambient_a");
    // The colour is read as real numbers, since its range of 0 to 1 needs fractions such as 0.75;
    // the ambient channels above are whole numbers.
    _colorR = getValueNumber(item, "color_r");
    _colorG = getValueNumber(item, "color_g");
    _colorB = getValueNumber(item, "color_b");
    _colorA = getValueNumber(item, "color_a");
}

void ContentSettingsDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _contentVersion = getValueInt(item, "content_version");
    _newInShop = getValueBoolean(item, "new_in_shop");
}

}  // namespace brinvale
