#include "client/game/definition/RewardDefinition.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/game/definition/Definition.h"
#include "client/game/utils/Utils.h"

namespace brinvale {

RewardDefinition::RewardDefinition(const Item& reward)
    : defId(Definition::getValueString(reward, "id")),
      objectType(Definition::getValueType(reward, "type")),
      amount(Definition::getValueInt(reward, "amount")) {}

std::int32_t GeneratedRewardDefinition::roundedUp(double computed) const {
    return round > 0 ? Utils::roundTo(computed, round) : toInt32(std::ceil(computed));
}

}  // namespace brinvale
