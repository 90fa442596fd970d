#include "client/game/definition/Item.h"

#include <algorithm>

namespace brinvale {

// The packer is linked with a find() of its own in place of this one.

pugi::xml_node_struct* Item::find(FieldName field) const {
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
