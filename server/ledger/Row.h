#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Numbers.h"
#include "base/Time.h"
#include "client/game/enum/ObjectType.h"
#include "platform/Xml.h"

namespace brinvale {

/// One element of a player's document, whose children are its fields: the whole game, a block such as "ship", or one of
/// a block's items. As cheap as a pointer. A row that isn't there is false, reads as "" and 0, and takes nothing.
///
///     if (Row ship = state.block("ship").find("inst_id", id)) ship.set("sent", now).add("cargo", 5);
class Row {
public:
    Row() = default;
    explicit Row(pugi::xml_node node) : _node(node) {}

    explicit operator bool() const { return static_cast<bool>(_node); }
    bool operator==(const Row& other) const { return _node == other._node; }
    operator XmlNode() const { return XmlNode(_node); }

    bool has(std::string_view field) const { return static_cast<bool>(child(field)); }
    std::string text(std::string_view field) const;
    double real(std::string_view field) const;
    std::int32_t integer(std::string_view field) const { return toInt32(real(field)); }
    /// Seconds since 1970.
    std::int64_t time(std::string_view field) const { return toTime(real(field)); }
    bool flag(std::string_view field) const { return real(field) == 1; }
    /// NULL_TYPE for a field that names no kind of thing.
    ObjectType kind(std::string_view field) const {
        return ObjectType::from(text(field)).value_or(ObjectType::NULL_TYPE);
    }

    /// A truth is written as 1 or 0.
    Row set(std::string_view field, std::string_view value) const;
    template <class Number>
    requires std::is_arithmetic_v<Number> Row set(std::string_view field, Number value)
    const { return set(field, toText(static_cast<double>(value))); }
    Row add(std::string_view field, double amount) const { return set(field, real(field) + amount); }
    Row erase(std::string_view field) const;

    /// A field that holds a list, "1,4,7".
    bool lists(std::string_view field, std::string_view entry) const;
    /// Adds the entry to such a list unless it stands there.
    Row enlist(std::string_view field, std::string_view entry) const;

    /// The first child of that name, if there is one.
    Row child(std::string_view name) const { return Row(XmlNode(_node).child(name).raw()); }
    /// The same, made when there is none.
    Row block(std::string_view name) const;
    /// A copy of the list, so rows may be removed on the way.
    std::vector<Row> items(std::string_view name = "item") const;
    /// The first item whose field says so.
    Row find(std::string_view field, std::string_view value) const;
    /// The same, added with that one field when there is none.
    Row findOrAdd(std::string_view field, std::string_view value) const;

    /// A new last child.
    Row append(std::string_view name = "item") const;
    Row appendCopy(const XmlNode& element) const { return Row(pugi::xml_node(_node).append_copy(element.raw())); }
    /// Takes the row out of the document. No copy of it may be used afterwards.
    void remove() const { _node.parent().remove_child(_node); }

private:
    pugi::xml_node _node;
};

}  // namespace brinvale
