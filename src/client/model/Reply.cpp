/*
 * Reads counts and times from a login reply, forcing each into its range and warning when it had
 * to.
 */
#include "client/model/Reply.h"

#include <algorithm>

#include "base/Log.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale::reply {

namespace {

std::int64_t wholeUpTo(double most, const XmlNode& parent, std::string_view field) {
    const double value = parseReal(parent.textOf(field));
    // The value is clamped while still a double, since casting one beyond the target's range is
    // undefined. A count of "-3" becomes 0.
    const auto whole = static_cast<std::int64_t>(std::min(NumberUtils::maxFast(value, 0), most));
    // Written as a negation so that NaN, which fails every comparison, is reported too.
    if (!(value >= 0 && value <= most))
        log.warn("The {0} of {1} {2} can't be \"{3}\", and counts as {4}",
                 {field, parent.parent().name(), parent.textOf("def_id"), parent.textOf(field).substr(0, 40), whole});
    return whole;
}

}  // namespace

std::int32_t count(const XmlNode& parent, std::string_view field) {
    return static_cast<std::int32_t>(wholeUpTo(INT32_MAX, parent, field));
}

std::int64_t time(const XmlNode& parent, std::string_view field) { return wholeUpTo(END_OF_TIME, parent, field); }

}  // namespace brinvale::reply
