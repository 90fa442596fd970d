#include "AskedFields.h"

#include "client/game/definition/Item.h"

namespace brinvale {

std::set<std::string_view>& tools::askedFields() {
    static std::set<std::string_view> fields;
    return fields;
}

/// Linked in place of the game's.
pugi::xml_node_struct* Item::find(FieldName field) const {
    tools::askedFields().insert(field.text);
    return _node.raw().child(field.text).internal_object();
}

}  // namespace brinvale
