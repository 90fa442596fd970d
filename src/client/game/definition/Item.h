#pragma once

#include <cstdint>
#include <iterator>
#include <string_view>
#include <vector>

#include "platform/Xml.h"

namespace brinvale {

/// The name of a field, hashed while the program is compiled. With 64 bits no two names share a hash.
struct FieldName {
    consteval FieldName(const char* name) : text(name), hash(hashOf(name)) {}

    /// Eight letters at a time: names are hashed more often than anything else is done here.
    static constexpr std::uint64_t hashOf(std::string_view name) {
        constexpr std::uint64_t PRIME = 0x9e3779b97f4a7c15;
        std::uint64_t hash = PRIME ^ name.size();
        for (; name.size() > 8; name.remove_prefix(8)) hash = (hash ^ eightLetters(name.data())) * PRIME;
        std::uint64_t rest = 0;
        for (const char letter : name) rest = rest << 8 | static_cast<std::uint8_t>(letter);
        return (hash ^ rest) * PRIME;
    }

    const char* text;
    std::uint64_t hash;

private:
    /// Written so that it becomes a single load.
    static constexpr std::uint64_t eightLetters(const char* text) {
        std::uint64_t letters = 0;
        for (int i = 0; i < 8; ++i) letters |= std::uint64_t(static_cast<std::uint8_t>(text[i])) << 8 * i;
        return letters;
    }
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

    /// What the entries of a list say, in their order: list("rewards", "reward", read) for
    /// <rewards><reward/>…</rewards>.
    template <class Read>
    auto list(FieldName field, const char* entryName, Read read) const {
        const auto entries = find(field).children(entryName);
        std::vector<decltype(read(*this))> values;
        values.reserve(std::distance(entries.begin(), entries.end()));
        for (const pugi::xml_node entry : entries) values.push_back(read(Item(XmlNode(entry))));
        return values;
    }
    /// The same for what is made from its entry.
    template <class T>
    std::vector<T> list(FieldName field, const char* entryName) const {
        const auto entries = find(field).children(entryName);
        std::vector<T> values;
        values.reserve(std::distance(entries.begin(), entries.end()));
        for (const pugi::xml_node entry : entries) values.emplace_back(Item(XmlNode(entry)));
        return values;
    }

private:
    static constexpr int FEW = 3;  ///< questions that aren't worth an index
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
