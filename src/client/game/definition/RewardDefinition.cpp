/*
 * Reads the fixed lines of rewards and the candidates of rolled ones. Two ways of writing a
 * candidate share one reader, which is told the element names that differ between them. Computed
 * amounts are later rounded by the candidate's own step.
 */
#include "client/game/definition/RewardDefinition.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/game/definition/Definition.h"
#include "client/game/utils/Utils.h"

namespace brinvale {

namespace {

// The three names are passed in because "id" means the line in one form and the thing in the
// other; the numbers are named alike in both.
GeneratedRewardDefinition readCandidate(const Item& reward, FieldName line, FieldName thing, FieldName type) {
    return {.id = Definition::getValueString(reward, line),
            .defId = Definition::getValueString(reward, thing),
            .type = Definition::getValueString(reward, type),
            .amount = Definition::getValueInt(reward, "amount"),
            .bonus = Definition::getValueNumber(reward, "bonus"),
            .chance = Definition::getValueInt(reward, "chance"),
            .round = Definition::getValueInt(reward, "round"),
            .minXpPct = Definition::getValueNumber(reward, "min_xp_pct"),
            .maxXpPct = Definition::getValueNumber(reward, "max_xp_pct")};
}

}  // namespace

// The fields not listed here keep the header's zeros until an owner fills them.
RewardDefinition::RewardDefinition(const Item& reward)
    : defId(Definition::getValueString(reward, "id")),
      objectType(Definition::getValueType(reward, "type")),
      amount(Definition::getValueInt(reward, "amount")) {}

GeneratedRewardDefinition GeneratedRewardDefinition::ofContract(const Item& reward) {
    return readCandidate(reward, "id", "object_def_id", "object_type");
}

GeneratedRewardDefinition GeneratedRewardDefinition::ofChest(const Item& reward) {
    return readCandidate(reward, "def_id", "id", "type");
}

GeneratedRewardDefinition GeneratedRewardDefinition::withWholeXpPcts() && {
    minXpPct = toInt32(minXpPct);
    maxXpPct = toInt32(maxXpPct);
    // Inside the method the object is an lvalue even though it was called on a temporary, so
    // without the move its strings would be copied.
    return std::move(*this);
}

std::int32_t GeneratedRewardDefinition::roundedUp(double computed) const {
    // A step of 0 or less means no step: 12.1 then simply becomes 13.
    return round > 0 ? Utils::roundTo(computed, round) : toInt32(std::ceil(computed));
}

}  // namespace brinvale
