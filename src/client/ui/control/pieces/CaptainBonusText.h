#pragma once

#include <string>
#include <string_view>

namespace brinvale {

/// What a captain's bonus is good for, in the words that follow its amount; empty for a kind that has none.
std::string captainBonusText(std::string_view bonusType, std::string_view bonusObjectId);

}  // namespace brinvale
