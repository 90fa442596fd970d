#include "server/ledger/Entry.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/game/protocol/ErrorCode.h"
#include "server/Wire.h"

namespace brinvale {

namespace {

constexpr std::size_t LONGEST_FIELD = 2000;
constexpr double LARGEST_AMOUNT = 1e15;  // below it, sums of whole numbers are exact

}  // namespace

void refuseTask(const std::string& why) { throw Refusal(ErrorCode::TASK_NOT_BOOKED, why); }

std::string Entry::text(std::string_view field) const {
    const std::string_view value = _element.textOf(field);
    if (value.empty()) refuseTask("it has no " + std::string(field));
    if (value.size() > LONGEST_FIELD) refuseTask("its " + std::string(field) + " is too long");
    return std::string(value);
}

std::int32_t Entry::integer(std::string_view field) const {
    const double value = parseReal(text(field));
    if (value != toInt32(value)) refuseTask("its " + std::string(field) + " is no whole number");
    return toInt32(value);
}

std::int32_t Entry::whole(std::string_view field) const {
    const std::int32_t value = integer(field);
    if (value < 0) refuseTask("its " + std::string(field) + " is negative");
    return value;
}

double Entry::amount(std::string_view field) const {
    const double value = parseReal(text(field));
    if (!(std::abs(value) <= LARGEST_AMOUNT)) refuseTask("its " + std::string(field) + " is no amount");
    if (value < 0) refuseTask("its " + std::string(field) + " is negative");
    return value;
}

ObjectType Entry::kind(std::string_view field) const {
    return ObjectType::from(_element.textOf(field)).value_or(ObjectType::NULL_TYPE);
}

std::vector<Entry> Entry::rewards() const {
    std::vector<Entry> rewards;
    for (const XmlNode reward : _element.child("rewards").children("reward")) rewards.emplace_back(reward);
    return rewards;
}

bool Entry::flag(std::string_view field) const {
    const std::string_view value = _element.textOf(field);
    return value == "1" || value == "true";
}

}  // namespace brinvale
