#include "client/game/definition/Item.h"

#include <algorithm>
#include <cstring>

#include "client/game/utils/Texts.h"

namespace brinvale {

XmlNode Item::child(FieldName field) const { return XmlNode(find(field)); }

std::string_view Item::textOf(FieldName field) const { return trimmed(contentOf(field)); }

pugi::xml_node Item::find(FieldName field) const {
    if (!_isIndexed) {
        pugi::xml_node near = _node.raw().first_child();
        for (int passed = 0; near && passed < NEAR; near = near.next_sibling(), ++passed)
            if (const char* name = near.name(); *name == *field.text && std::strcmp(name, field.text) == 0) return near;
        if (!near) return {};
        index();
    }
    for (auto slot = slotOf(field.hash); isTaken(slot); slot = (slot + 1) % SLOTS)
        if (_hashes[slot] == field.hash) return pugi::xml_node(_fields[slot]);
    return _count < MOST ? pugi::xml_node() : _node.raw().child(field.text);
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
