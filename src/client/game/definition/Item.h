#pragma once

#include <cstdint>
#include <string_view>

#include "platform/Xml.h"

namespace brinvale {

/// The name of a field, hashed while the program is compiled. With 64 bits no two names share a hash.
struct FieldName {
    consteval FieldName(const char* name) : text(name), hash(hashOf(name)) {}

    /// Eight letters at a time: names are hashed more often than anything else is done here.
    static constexpr std::uint64_t hashOf(const char* name) {
        constexpr std::uint64_t PRIME = 0x9e3779b97f4a7c15;
        std::uint64_t hash = PRIME, letters = 0;
        for (int count = 1; *name; ++name, ++count) {
            letters = letters << 8 | static_cast<std::uint8_t>(*name);
            if (count % 8 == 0) hash = (hash ^ letters) * PRIME, letters = 0;
        }
        return (hash ^ letters) * PRIME;
    }

    const char* text;
    std::uint64_t hash;
};

/// An item of a definition file, or an entry in one. Its child elements are its fields. It reads like its node; but
/// when many fields are asked for, they come from an index, since looking through all children each time takes far
/// longer than everything else.
class Item {
public:
    Item(XmlNode node) : _node(node) {}
    Item(const XmlDocument& document) : Item(document.root()) {}

    /// The first child of that name.
    XmlNode child(FieldName field) const;
    /// The text of a field, without the white space around it.
    std::string_view textOf(FieldName field) const;
    std::string_view attribute(const char* name) const { return _node.attribute(name); }

private:
    static constexpr int FEW = 2;  ///< questions that aren't worth an index
    static constexpr std::uint64_t SLOTS = 128;
    static constexpr std::uint32_t MOST = 96;  ///< fields that the index takes

    static std::uint64_t slotOf(std::uint64_t hash) { return hash >> 57; }  // its upper bits are the best
    void index() const;
    pugi::xml_node find(FieldName field) const;

    XmlNode _node;
    // Left as they are until there is an index: most items have few fields.
    mutable int _questions = 0;
    mutable std::uint32_t _count;
    mutable std::uint64_t _hashes[SLOTS];  ///< 0 for a free slot
    mutable pugi::xml_node_struct* _fields[SLOTS];
};

}  // namespace brinvale
