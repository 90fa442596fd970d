#pragma once

#include <algorithm>

#include "client/game/enum/ObjectType.h"

namespace brinvale {

/// What an answer brings of these counts from when the client hears of it, and the client then tells so by a heartbeat.
/// Until then sailors are born, and ships and captains bought that get the next ids: none travels, both sides count.
inline constexpr ObjectType ARRIVING[] = {ObjectType::SAILOR, ObjectType::SHIP, ObjectType::CAPTAIN};

inline bool isArriving(ObjectType type) { return std::ranges::count(ARRIVING, type) > 0; }

}  // namespace brinvale
