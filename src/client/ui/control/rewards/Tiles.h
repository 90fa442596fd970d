#pragma once

#include <string>
#include <vector>

#include "base/Object.h"
#include "client/game/rules/Chests.h"

namespace brinvale {

class IView;
class ListControl;

/// Makes lists that stand side by side as wide as their items, and their window wide enough for them. An empty list is
/// hidden; what the narrowest screen has no room for is reached by dragging.
void fitTiles(const IView& window, const std::vector<Ref<ListControl>>& lists);

/// The state for so many rewards, of the states for one, for two and so on; "default" when there is none.
std::string countState(const std::vector<std::string>& states, std::size_t count);

/// Those of the chests whose rewards are rolled.
inline std::vector<std::string> rolledCountStates() { return {"ONE", "TWO", "default", "FOUR", "FIVE"}; }

/// Ships first, then captains, then the rest.
Chests::Rewards inShownOrder(Chests::Rewards rewards);

}  // namespace brinvale
