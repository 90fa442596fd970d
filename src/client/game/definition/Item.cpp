#include "client/game/definition/Item.h"

#include <cstring>

#include "client/utils/Texts.h"

namespace brinvale {

XmlNode Item::child(FieldName field) const { return XmlNode(find(field)); }

std::string_view Item::textOf(FieldName field) const { return trimmed(find(field).child_value()); }

pugi::xml_node Item::find(FieldName field) const {
    if (_questions < FEW) {
        ++_questions;
        return _node.raw().child(field.text);
    }
    if (_questions == FEW) index();
    for (auto slot = slotOf(field.hash); _hashes[slot]; slot = (slot + 1) % SLOTS)
        if (_hashes[slot] == field.hash) return pugi::xml_node(_fields[slot]);
    return _count < MOST ? pugi::xml_node() : _node.raw().child(field.text);
}

void Item::index() const {
    ++_questions;
    _count = 0;
    std::memset(_hashes, 0, sizeof _hashes);
    for (pugi::xml_node field = _node.raw().first_child(); field && _count < MOST; field = field.next_sibling()) {
        const std::uint64_t hash = FieldName::hashOf(field.name());
        auto slot = slotOf(hash);
        while (_hashes[slot] && _hashes[slot] != hash) slot = (slot + 1) % SLOTS;
        if (_hashes[slot]) continue;  // of several fields with one name the first counts
        _hashes[slot] = hash;
        _fields[slot] = field.internal_object();
        ++_count;
    }
}

}  // namespace brinvale
