#include "client/game/definition/Item.h"

#include <algorithm>

#include "client/game/utils/Texts.h"

namespace brinvale {

XmlNode Item::child(FieldName field) const { return XmlNode(pugi::xml_node(find(field))); }

std::string_view Item::textOf(FieldName field) const { return trimmed(contentOf(field)); }

const char* Item::contentOf(FieldName field) const {
    pugi::xml_node_struct* const found = find(field);
    return found ? pugi::xml_node(found).child_value() : "";
}

std::size_t Item::countChildren(pugi::xml_node parent) {
    std::size_t count = 0;
    for (pugi::xml_node child = parent.first_child(); child.internal_object(); child = child.next_sibling()) ++count;
    return count;
}

pugi::xml_node_struct* Item::find(FieldName field) const {
    if (onAsked) [[unlikely]]
        onAsked(field.text);
    if (!_isIndexed) index();
    for (auto slot = slotOf(field.hash); isTaken(slot); slot = (slot + 1) % SLOTS)
        if (_hashes[slot] == field.hash) return _fields[slot];
    return _count < MOST ? nullptr : _node.raw().child(field.text).internal_object();
}

void Item::index() const {
    _isIndexed = true;
    _count = 0;
    std::fill(std::begin(_taken), std::end(_taken), 0);
    pugi::xml_node field = _node.raw().first_child();
    for (; pugi::xml_node_struct* const object = field.internal_object(); field = field.next_sibling()) {
        if (_count == MOST) break;
        const std::uint64_t hash = FieldName::hashOf(field.name());
        auto slot = slotOf(hash);
        while (isTaken(slot) && _hashes[slot] != hash) slot = (slot + 1) % SLOTS;
        if (isTaken(slot)) continue;  // of several fields with one name the first counts
        _taken[slot / 64] |= std::uint64_t(1) << slot % 64;
        _hashes[slot] = hash;
        _fields[slot] = object;
        ++_count;
    }
}

}  // namespace brinvale
