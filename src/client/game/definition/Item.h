#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

#include "client/game/utils/Texts.h"
#include "platform/Xml.h"

namespace brinvale {

/// The name of a field, hashed while the program is compiled. With 64 bits no two names share a hash.
struct FieldName {
    consteval FieldName(const char* name) : text(name), hash(hashOf(name)) {}

    /// Several letters at a time: names are hashed more often than anything else is done here.
    static constexpr std::uint64_t hashOf(std::string_view name) {
        constexpr std::uint64_t PRIME = 0x9e3779b97f4a7c15;
        const char* const text = name.data();
        const std::size_t size = name.size();
        std::uint64_t hash = PRIME ^ size, end = 0;
        if (size >= 8) {
            for (std::size_t i = 0; i + 8 < size; i += 8) hash = (hash ^ letters<8>(text + i)) * PRIME;
            end = letters<8>(text + size - 8);  // may overlap what is in already
        } else if (size >= 4) {
            end = letters<4>(text) << 32 | letters<4>(text + size - 4);
        } else if (size > 0) {
            end = letters<1>(text) << 16 | letters<1>(text + size / 2) << 8 | letters<1>(text + size - 1);
        }
        return (hash ^ end) * PRIME;
    }

    const char* text;
    std::uint64_t hash;

private:
    /// Written so that it becomes a single load.
    template <int COUNT>
    static constexpr std::uint64_t letters(const char* text) {
        std::uint64_t letters = 0;
        for (int i = 0; i < COUNT; ++i) letters |= std::uint64_t(static_cast<std::uint8_t>(text[i])) << 8 * i;
        return letters;
    }
};

/// An item of a definition file, or an entry in one. Its child elements are its fields. It reads like its node; but
/// the fields come from an index, since looking through all children each time takes far longer than everything else.
class Item {
public:
    Item(XmlNode node) : _node(node) {}
    Item(const XmlDocument& document) : Item(document.root()) {}

    /// The first child of that name.
    XmlNode child(FieldName field) const { return XmlNode(pugi::xml_node(find(field))); }
    /// The text of a field, without the white space around it.
    std::string_view textOf(FieldName field) const { return trimmed(contentOf(field)); }
    /// The same as it stands in the file, ending with a zero.
    const char* contentOf(FieldName field) const {
        pugi::xml_node_struct* const found = find(field);
        return found ? pugi::xml_node(found).child_value() : "";
    }
    std::string_view attribute(const char* name) const { return _node.attribute(name); }

    /// What the entries of a list say, in their order: list("rewards", "reward", read) for
    /// <rewards><reward/>…</rewards>.
    template <class Read>
    auto list(FieldName field, const char* entryName, Read read) const {
        return gather<decltype(read(*this))>(field, entryName, read);
    }
    /// The same for what is made from its entry.
    template <class T>
    std::vector<T> list(FieldName field, const char* entryName) const {
        return gather<T>(field, entryName, std::identity());
    }

private:
    template <class T, class Read>
    std::vector<T> gather(FieldName field, const char* entryName, Read read) const {
        std::vector<T> values;
        pugi::xml_node_struct* const found = find(field);
        if (!found) return values;
        const pugi::xml_node list(found);
        values.reserve(countChildren(list));
        for (auto entry = list.child(entryName); !entry.empty(); entry = entry.next_sibling(entryName))
            values.emplace_back(read(Item(XmlNode(entry))));
        return values;
    }

    static constexpr std::uint64_t SLOTS = 128;
    static constexpr std::uint32_t MOST = 96;  ///< fields that the index takes

    static std::uint64_t slotOf(std::uint64_t hash) { return hash >> 57; }  // its upper bits are the best
    static std::size_t countChildren(pugi::xml_node parent) {
        std::size_t count = 0;
        for (auto child = parent.first_child(); child.internal_object(); child = child.next_sibling()) ++count;
        return count;
    }
    bool isTaken(std::uint64_t slot) const { return _taken[slot / 64] >> slot % 64 & 1; }
    void index() const;
    pugi::xml_node_struct* find(FieldName field) const;

    XmlNode _node;
    mutable bool _isIndexed = false;
    // Left as they are until a field is asked for; and of the slots only the taken ones are ever written.
    mutable std::uint32_t _count;
    mutable std::uint64_t _taken[SLOTS / 64];  ///< a bit a slot
    mutable std::uint64_t _hashes[SLOTS];
    mutable pugi::xml_node_struct* _fields[SLOTS];
};

}  // namespace brinvale
