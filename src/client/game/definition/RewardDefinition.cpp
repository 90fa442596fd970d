#include "client/game/definition/RewardDefinition.h"

#include "client/game/definition/Definition.h"

namespace brinvale {

RewardDefinition::RewardDefinition(const Item& reward)
    : defId(Definition::getValueString(reward, "id")),
      objectType(Definition::getValueType(reward, "type")),
      amount(Definition::getValueInt(reward, "amount")) {}

}  // namespace brinvale
