#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/game/enum/ObjectType.h"
#include "platform/Xml.h"

namespace brinvale {

/// Refuses the task that is being booked, and with it its collection. The sentence is put behind the task's number and
/// action: refuseTask("the ship 7 is under way").
[[noreturn]] void refuseTask(const std::string& why);

/// A task as it arrives, or a piece of one. It comes from outside: a field that is missing or malformed refuses the
/// task.
class Entry {
public:
    explicit Entry(XmlNode element) : _element(element) {}

    /// Whether the field is there and says something.
    bool has(std::string_view field) const { return !_element.textOf(field).empty(); }

    std::string text(std::string_view field) const;
    /// Any whole number of 32 bits.
    std::int32_t integer(std::string_view field) const;
    /// A whole number that isn't negative.
    std::int32_t whole(std::string_view field) const;
    /// A real that isn't negative.
    double amount(std::string_view field) const;
    /// "1" or "true"; a flag may be missing.
    bool flag(std::string_view field) const;
    /// NULL_TYPE for a field that is missing or names no kind of thing.
    ObjectType kind(std::string_view field) const;
    /// Whether its "payment_type" is "gem".
    bool paysGems() const { return _element.textOf("payment_type") == "gem"; }

    /// Each "reward" of its "rewards".
    std::vector<Entry> rewards() const;

    /// For what else lies inside it.
    const XmlNode& element() const { return _element; }

private:
    XmlNode _element;
};

}  // namespace brinvale
