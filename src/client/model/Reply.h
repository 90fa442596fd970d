#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/Numbers.h"
#include "base/Time.h"
#include "platform/Xml.h"

// How the models read the fields of a login reply. What is absent, empty or no number at all is 0.

namespace brinvale::reply {

inline double real(const XmlNode& parent, std::string_view field) {
    const double value = parseReal(parent.textOf(field));
    return std::isfinite(value) ? value : 0;
}
inline std::int32_t integer(const XmlNode& parent, std::string_view field) { return toInt32(real(parent, field)); }
inline bool flag(const XmlNode& parent, std::string_view field) { return integer(parent, field) == 1; }
inline std::string text(const XmlNode& parent, std::string_view field) { return std::string(parent.textOf(field)); }

// A count of things, and a second of the server's time. One that can't be is told of, and taken for the nearest that
// can.
std::int32_t count(const XmlNode& parent, std::string_view field);
std::int64_t time(const XmlNode& parent, std::string_view field);

// The same of what is pushed; nothing for what can't be.
inline std::optional<std::int32_t> amountIn(std::string_view text) {
    const double value = parseReal(text);
    return value >= 0 && value <= INT32_MAX ? std::optional(toInt32(value)) : std::nullopt;
}
inline std::optional<std::int64_t> timeIn(std::string_view text) {
    const double value = parseReal(text);
    return value >= 0 && value <= END_OF_TIME ? std::optional(toTime(value)) : std::nullopt;
}

}  // namespace brinvale::reply
