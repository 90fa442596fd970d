#pragma once

#include <string_view>
#include <vector>

#include "base/Object.h"

// Whom the tavern lists.

namespace brinvale {

class CaptainModel;

using Captains = std::vector<Ref<CaptainModel>>;

/// Those who may take that ship: its own captain first, then all who have none.
Captains getUsableCaptains(Captains captains, std::string_view shipId);
/// Those with that kind of bonus; all for an empty one.
Captains filterCaptains(Captains captains, std::string_view bonusType);

}  // namespace brinvale
