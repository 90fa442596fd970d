/*
 * Reads a material's look, name and two flags from its item, after the base class has read its
 * part.
 */
#include "client/game/definition/MaterialDefinition.h"

namespace brinvale {

void MaterialDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _color = getValueUint(item, "color");
    _texture = getValueString(item, "texture");
    _nameLoc = getValueString(item, "name_loc");
    // Only the number 1 sets this.
    _limited = getValueUint(item, "limited") == 1;
    _disposable = getValueBoolean(item, "disposable");
}

}  // namespace brinvale
