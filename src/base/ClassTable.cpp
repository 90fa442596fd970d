/*
 * Starts a class's table with a copy of its parent's properties and answers kinship by climbing
 * the parents.
 */
#include "base/ClassTable.h"

namespace brinvale {

ClassTable::ClassTable(std::string name, const ClassTable* parent) : _name(std::move(name)), _parent(parent) {
    if (parent) _properties = parent->_properties;
}

bool ClassTable::isA(const ClassTable& other) const {
    // Tables match by name, so a copy at another address still counts.
    for (const ClassTable* table = this; table; table = table->_parent)
        if (table->_name == other._name) return true;
    return false;
}

}  // namespace brinvale
